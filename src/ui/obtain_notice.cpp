#include "ui/obtain_notice.h"

#include <string>

#include "base/value_animation.h"
#include "engine/scene/object.h"
#include "ui/kept_rows.h"

namespace game {

void ObtainDialogItem::SetData(std::string_view text, const engine::Sprite& sprite) {
  constexpr float kShownFor = 2;
  txContent->SetText(text);
  image->SetSprite(sprite);  // none keeps its place in the line
  ValueAnimationSupport::GetInstance().WaitExecute(kShownFor, {this, &ObtainDialogItem::HideEntry},
                                                   std::to_string(object().number()), false);
}

void ObtainDialog::Create(std::string_view text, const engine::Sprite& sprite,
                          ObtainIconType type) {
  if (text.empty()) return;
  CreateItem().SetData(text, sprite ? sprite : sprites_.at(static_cast<std::size_t>(type)));
  content->Rebuild();
}

ObtainDialogItem& ObtainDialog::CreateItem() {
  return ShowRow(obtainDialogItems_, obtainDialogItemTemplate_, content->object());
}

}  // namespace game
