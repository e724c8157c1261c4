#pragma once

#include <string_view>
#include <vector>

#include "base/singletons.h"
#include "engine/data/fields.h"
#include "engine/draw/sprite.h"
#include "engine/scene/handle.h"
#include "engine/scene/template.h"
#include "engine/ui/box.h"
#include "engine/ui/image.h"
#include "engine/ui/label.h"

namespace game {

enum class ObtainIconType { Exp, SpriteStone, Gem, GuildExp, SoulExp, None };

// One line of the notice below.
class ObtainDialogItem : public engine::Component {
 public:
  engine::Handle<engine::Image> image;
  engine::Handle<engine::Label> txContent;

  // Hides itself so many seconds of game time later.
  void SetData(std::string_view text, const engine::Sprite& sprite, float seconds);
  // As many as at first.
  void StartTime();

  FIELDS(image, txContent)

 private:
  void HideEntry() { object().SetShown(false); }

  float seconds_ = 0;
};

// Tells in short lines what the player has just gained or lost. Experience and money come with
// every kill; whatever else there is to tell comes before them and stays longer. What a curtain has
// hidden can be read when it is open again.
class ObtainDialog : public SingletonComponent<ObtainDialog> {
 public:
  engine::Handle<engine::Box> content;

  // The text comes in the player's language, with markup if need be; an empty one tells nothing.
  // Without a sprite the line gets the picture of its type.
  void Create(std::string_view text, const engine::Sprite& sprite, ObtainIconType type);

  // Whether there is a line now.
  bool IsTelling() const;

  void OnFrame() override;

  FIELDS(content, lower_, obtainDialogItemTemplate_, sprites_)

 private:
  ObtainDialogItem& CreateItem();
  // To where they cover nothing now.
  engine::Object& MoveLines();

  engine::Handle<engine::Box> lower_;  // the lines' place while a dialog covers the field
  engine::Template obtainDialogItemTemplate_;
  std::vector<engine::Handle<ObtainDialogItem>> obtainDialogItems_;  // told last: last
  std::vector<engine::Sprite> sprites_;                              // by ObtainIconType
  bool isLow_ = false;
};

}  // namespace game
