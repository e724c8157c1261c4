#include "ui/obtain_notice.h"

#include <string>
#include <utility>

#include "base/value_animation.h"
#include "engine/scene/object.h"
#include "engine/ui/screen.h"
#include "ui/base_panel.h"
#include "ui/kept_rows.h"

namespace game {

namespace {

// All screens stand beside the lines or beside what they stand in.
int CountOpenAround(const engine::Object& lines) {
  int open = 0;
  for (const engine::Object* in = lines.parent(); in; in = in->parent()) {
    for (std::size_t i = 0; i < in->child_count(); ++i) open += in->child(i).shown() ? 1 : 0;
  }
  return open;
}

}  // namespace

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
  item.object().SetParent(&FindPlace());
  return item;
}

// What opens or closes now may change the place of lines that still show.
void ObtainDialog::OnFrame() {
  const int open = CountOpenAround(object());
  if (std::exchange(openAround_, open) == open) return;
  engine::Object* place = nullptr;
  for (const auto& item : obtainDialogItems_) {
    if (!item->object().shown()) continue;
    if (!place) place = &FindPlace();
    item->object().SetParent(place);
  }
}

// A dialog or a panel has the middle of the screen, and nothing at its lower edge. Else they stand
// below what a fight tells, where a whole line has room.
engine::Object& ObtainDialog::FindPlace() {
  constexpr float kStep = 6;
  constexpr float kLine = 48;
  const bool isHudCovered = OpenPanelRegistry::GetInstance().ActivePanelCount() > 1;
  if (isHudCovered || engine::Screen::Get().Find({0, 0}).anything) return lower_->object();
  if (!top_) top_ = content->position().y;
  const engine::Rect around = engine::Box::Of(*this).world_rect();
  const float edge = around.y + around.height;
  float top = *top_;
  const auto taken = [&](float from_edge) {
    return engine::Screen::Get().Find({0, edge + from_edge}).anything;
  };
  while (edge + top > 0 && (taken(top) || taken(top - kLine))) top -= kStep;
  content->SetPosition({content->position().x, top});
  return content->object();
}

}  // namespace game
