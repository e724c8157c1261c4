#pragma once

#include <string>
#include <vector>

#include "base/key_values.h"
#include "core/data/fwd.h"
#include "core/enums.h"
#include "engine/data/fields.h"
#include "engine/scene/handle.h"
#include "engine/scene/object.h"
#include "engine/scene/template.h"
#include "engine/ui/button.h"
#include "engine/ui/label.h"
#include "ui/base_dialog.h"
#include "ui/item_cell.h"

namespace game {

// An artifact in the list. A tap opens its page in place of the list.
class UiArtifactItem : public engine::Component {
 public:
  engine::Handle<engine::Button> btClick;
  engine::Handle<ItemCell> icon;
  engine::Handle<engine::Label> txName;

  void SetData(const ArtifactTemplate* artifact);

  void OnStart() override;

  FIELDS(btClick, icon, txName)

 private:
  void OnClick();

  const ArtifactTemplate* artifactTemplate_ = nullptr;
};

// All artifacts, with what they are for and what those of the player give him.
class ArtifactDialog : public BaseDialog<ArtifactDialog> {
 public:
  std::vector<const ArtifactTemplate*> artifactTemplates;  // in the order shown
  engine::Template uiArtifactItemPrefab;
  engine::Handle<engine::Object> rectTransform;
  engine::Handle<engine::Button> btHelp;
  engine::Handle<engine::Button> btHelpClose;
  engine::Handle<engine::Object> helpPanel;
  engine::Handle<engine::Label> txHelp;
  engine::Handle<engine::Button> btTotalState;
  engine::Handle<engine::Button> btTotalStateClose;
  engine::Handle<engine::Object> totalStatePanel;
  engine::Handle<engine::Label> txTotalState;
  engine::Handle<engine::Object> noBonusHint;
  std::string description;  // in Chinese
  std::vector<KeyValue<LanguageType, std::string>> globalDescriptions;

  void Show() override;

  FIELDS(btClose, artifactTemplates, uiArtifactItemPrefab, rectTransform, btHelp, btHelpClose,
         helpPanel, txHelp, btTotalState, btTotalStateClose, totalStatePanel, txTotalState,
         noBonusHint, description, globalDescriptions)

 protected:
  void InitDialog() override;
};

}  // namespace game
