#include "ui/obtain_notice.h"

#include <string>

#include "base/value_animation.h"
#include "engine/scene/object.h"
#include "engine/ui/screen.h"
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
  lower_->Rebuild();
}

ObtainDialogItem& ObtainDialog::CreateItem() {
  ObtainDialogItem& item =
      ShowRow(obtainDialogItems_, obtainDialogItemTemplate_, content->object());
  // A dialog or a panel has the middle of the screen, and nothing at its lower edge.
  const bool covered = engine::Screen::Get().Find({0, 0}).anything;
  item.object().SetParent(covered ? &lower_->object() : &content->object());
  if (!covered) FindPlace();
  return item;
}

// Below what a fight tells there, where a whole line has room.
void ObtainDialog::FindPlace() {
  constexpr float kStep = 6;
  constexpr float kLine = 48;
  if (!top_) top_ = content->position().y;
  const engine::Rect around = engine::Box::Of(*this).world_rect();
  const float edge = around.y + around.height;
  float top = *top_;
  const auto taken = [&](float from_edge) {
    return engine::Screen::Get().Find({0, edge + from_edge}).anything;
  };
  while (edge + top > 0 && (taken(top) || taken(top - kLine))) top -= kStep;
  content->SetPosition({content->position().x, top});
}

}  // namespace game
