#pragma once

#include <vector>

#include "base/key_values.h"
#include "core/enums.h"
#include "engine/data/fields.h"
#include "engine/draw/sprite.h"
#include "engine/scene/action.h"
#include "engine/scene/handle.h"
#include "engine/scene/object.h"
#include "engine/scene/template.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "engine/ui/label.h"
#include "ui/base_dialog.h"

namespace game {

// A language under its own name, so that a player finds it whatever the current one is.
class UiLanguageItem : public engine::Component {
 public:
  engine::Handle<engine::Button> btClick;
  engine::Handle<engine::Image> icon;
  engine::Handle<engine::Label> txName;

  void SetData(LanguageType language, const engine::Sprite& picture,
               engine::Action<LanguageType> onPicked);

  void OnCreate() override;

  FIELDS(btClick, icon, txName)

 private:
  void OnItemClick() { pickCallback_(language_); }

  LanguageType language_{};
  engine::Action<LanguageType> pickCallback_;
};

// The languages to choose from. A tap switches the whole game at once.
class UiLanguageDialog : public BaseDialog<UiLanguageDialog> {
 public:
  std::vector<KeyValue<LanguageType, engine::Sprite>> settingsData;  // in the order shown
  engine::Template languageItemTemplate;
  engine::Handle<engine::Object> parent;

  FIELDS(settingsData, languageItemTemplate, parent, btClose)

 protected:
  void SetupDialog() override;

 private:
  void OnLanguageSelected(LanguageType language);
};

}  // namespace game
