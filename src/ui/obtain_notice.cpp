/*
 * Tells gains in at most twelve lines copied from one template and used again once hidden. Create
 * gets a line from CreateItem, fills it and starts its time, after which the line hides itself.
 * The lines hang under content or, while the HUD is covered, under lower_; MoveLines carries them
 * across. The order in obtainDialogItems_ is that of telling and can differ from the order on
 * screen.
 */
#include "ui/obtain_notice.h"

#include <algorithm>
#include <string>

#include "base/value_animation.h"
#include "engine/scene/object.h"
#include "ui/base_panel.h"
#include "ui/kept_rows.h"
#include "ui/scene_curtain.h"

namespace game {

void ObtainDialogItem::SetData(std::string_view text, const engine::Sprite& sprite, float seconds) {
  txContent->SetText(text);
  image->SetSprite(sprite);  // none keeps its place in the line
  seconds_ = seconds;
  StartTime();
}

void ObtainDialogItem::StartTime() {
  ValueAnimationSupport::GetInstance().WaitExecute(seconds_, {this, &ObtainDialogItem::HideEntry},
                                                   std::to_string(object().number()), false);
}

void ObtainDialog::Create(std::string_view text, const engine::Sprite& sprite,
                          ObtainIconType type) {
  constexpr float kUsualTime = 2;
  constexpr float kLongTime = 4;
  if (text.empty()) return;
  const bool isRare = type == ObtainIconType::None;
  ObtainDialogItem& item = CreateItem();
  // None has the value 5, so such a line without a sprite of its own needs a sixth entry in
  // sprites_.
  item.SetData(text, sprite ? sprite : sprites_.at(static_cast<std::size_t>(type)),
               isRare ? kLongTime : kUsualTime);
  if (isRare) item.object().MoveToFirst();
  content->Rebuild();
  lower_->Rebuild();
}

bool ObtainDialog::IsTelling() const {
  return std::ranges::any_of(obtainDialogItems_,
                             [](const auto& item) { return item->object().shown(); });
}

ObtainDialogItem& ObtainDialog::CreateItem() {
  constexpr std::size_t kMost = 12;
  const auto isShown = [](const auto& item) { return item->object().shown(); };
  auto& items = obtainDialogItems_;
  const bool isFull = items.size() == kMost && std::ranges::all_of(items, isShown);
  // When all twelve are shown, the front one, told longest ago, is taken over before its time is
  // up.
  ObtainDialogItem& item =
      isFull ? *items.front() : ShowRow(items, obtainDialogItemTemplate_, MoveLines());
  if (isFull) item.object().MoveToLast();
  const auto place = std::find(items.begin(), items.end(), &item);
  // Moves the line to the back and keeps the order of the rest: a, b, c with b told again becomes
  // a, c, b.
  std::rotate(place, place + 1, items.end());
  return item;
}

void ObtainDialog::OnFrame() {
  if (OpenPanelRegistry::GetInstance().IsHudCovered() != isLow_) MoveLines();
  if (!UiSwitchScene::GetInstance().IsShown()) return;
  for (const auto& item : obtainDialogItems_) {
    // Under the curtain the time starts anew each frame, so a line has all of it left when the
    // curtain goes.
    if (item->object().shown()) item->StartTime();
  }
}

engine::Object& ObtainDialog::MoveLines() {
  isLow_ = OpenPanelRegistry::GetInstance().IsHudCovered();
  // A dialog or a panel has the middle of the screen, and nothing at its lower edge.
  engine::Object& place = isLow_ ? lower_->object() : content->object();
  engine::Object& before = isLow_ ? content->object() : lower_->object();
  while (before.child_count() > 0) before.child(0).SetParent(&place);
  return place;
}

}  // namespace game
