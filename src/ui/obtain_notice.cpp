#include "ui/obtain_notice.h"

#include <algorithm>
#include <cstdint>
#include <string>
#include <utility>

#include "base/value_animation.h"
#include "core/game_manager.h"
#include "engine/scene/object.h"
#include "engine/ui/screen.h"
#include "ui/base_panel.h"
#include "ui/kept_rows.h"
#include "ui/scene_curtain.h"

namespace game {

namespace {

// Another number whenever something else is open: the map comes as the HUD goes. All screens stand
// beside the lines or beside what they stand in.
std::uint32_t WhatIsOpenAround(const engine::Object& lines) {
  std::uint32_t open = 0;
  for (const engine::Object* in = lines.parent(); in; in = in->parent()) {
    for (std::size_t i = 0; i < in->child_count(); ++i) open = open * 31 + in->child(i).shown();
  }
  return open;
}

// The map of the world hides the HUD, panels and dialogs lie over it.
bool LooksCovered() {
  const auto& hud = GameManager::GetInstance().menuPanel;
  return (hud && !hud->shown()) || OpenPanelRegistry::GetInstance().ActivePanelCount() > 1 ||
         engine::Screen::Get().Find({0, 0}).anything;
}

}  // namespace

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
  if (obtainDialogItems_.size() == kMost && std::ranges::all_of(obtainDialogItems_, isShown)) {
    // The first of them gives way.
    std::ranges::rotate(obtainDialogItems_, obtainDialogItems_.begin() + 1);
    obtainDialogItems_.back()->object().MoveToLast();
    return *obtainDialogItems_.back();
  }
  return ShowRow(obtainDialogItems_, obtainDialogItemTemplate_, MoveLines());
}

void ObtainDialog::OnFrame() {
  const bool isHidden = UiSwitchScene::GetInstance().IsShown();
  const std::uint32_t open = WhatIsOpenAround(object()) * 2 + isHidden;
  if (std::exchange(openAround_, open) != open) MoveLines();
  if (!isHidden) return;
  for (const auto& item : obtainDialogItems_) {
    if (item->object().shown()) item->StartTime();
  }
}

engine::Object& ObtainDialog::MoveLines() {
  isHudCovered_ = LooksCovered();
  // A dialog or a panel has the middle of the screen, and nothing at its lower edge.
  engine::Object& place = isHudCovered_ ? lower_->object() : content->object();
  engine::Object& before = isHudCovered_ ? content->object() : lower_->object();
  while (before.child_count() > 0) before.child(0).SetParent(&place);
  return place;
}

}  // namespace game
