/*
 * Lets the player sort picked-up map pieces into slots and reports the result to the server.
 * waiting_ and filled_ are working copies of the manager's picked list; CollectPicked starts them
 * afresh, with every piece waiting, when the dialog opens or that list changes. Taps move pieces
 * through MoveAt, and RefreshFragments then redraws both rows. The piece that fills the last slot
 * decides at once whether the map is used or destroyed.
 */
#include "world/fragments/fragment_puzzle.h"

#include <span>

#include "core/rules.h"
#include "core/text/language.h"
#include "engine/scene/object.h"
#include "engine/scene/runtime.h"
#include "engine/ui/input.h"
#include "net/api_client.h"
#include "net/reliable_requests.h"
#include "proto/default_data.pb.h"
#include "proto/message_ids.h"
#include "ui/notice_dialog.h"
#include "world/mobs/mob_counter.h"
#include "world/mobs/mob_spawner.h"
#include "world/travel/map_entry.h"

namespace game {

namespace {

// Piece indexes count from 0. The order 0, 2, 1, 3 fails at i = 1, where the index is 2; two
// pieces with the same index can't pass either.
bool IsInOrder(const CombineMapDialog::Fragments& fragments) {
  for (std::size_t i = 0; i < fragments.size(); ++i) {
    if (fragments[i].index() != static_cast<int>(i)) return false;
  }
  return true;
}

// The pieces behind it move up, and mustn't take a second tap that is meant for it.
void MoveAt(CombineMapDialog::Fragments& from, std::size_t place, CombineMapDialog::Fragments& to,
            std::span<const engine::Handle<engine::Button>> buttons) {
  // A row can have more buttons than pieces; a tap on an empty place changes nothing.
  if (place >= from.size()) return;
  to.push_back(from[place]);
  from.erase(from.begin() + static_cast<std::ptrdiff_t>(place));
  // A piece taken from place 1 holds back the buttons from 1 on; button 0 still has the same piece
  // and stays free. The place is a button's own number in this row, so subspan stays within it.
  for (const auto& button : buttons.subspan(place)) {
    engine::Input::Get().HoldBack(button->object());
  }
}

}  // namespace

void CombineMapDialog::InitDialog() {
  for (std::size_t i = 0; i < btFilledImages.size(); ++i) {
    // The button's number serves as the position in the list, so buttons, images and pieces of a
    // row must keep the same order.
    btFilledImages[i]->on_click.Add([this, i] { OnFragmentRemoved(i); });
  }
  for (std::size_t i = 0; i < btWaitFillImages.size(); ++i) {
    btWaitFillImages[i]->on_click.Add([this, i] { OnFragmentPlaced(i); });
  }
  AdventureMapFragmentManager::GetInstance().AddOnPickListener(
      {this, &CombineMapDialog::OnPickedListChanged});
}

void CombineMapDialog::SetupDialog() {
  MobSpawnManager::GetInstance().onSwitched.Add({this, [this](bool on) { on ? Show() : Hide(); }});
}

void CombineMapDialog::Show() {
  BaseDialog::Show();
  Tilt();
  CollectPicked();
}

void CombineMapDialog::Tilt() {
  const auto turn = [](engine::Object& object, int from, int below) {
    object.SetTurn(static_cast<float>(engine::Chance().Whole(from, below)));
  };
  turn(*main, -60, 60);
  for (const auto& image : waitFillItem) turn(image->object(), 0, 360);
}

void CombineMapDialog::CollectPicked() {
  filled_.clear();
  waiting_ = AdventureMapFragmentManager::GetInstance().GetPickedList();
  RefreshFragments();
}

void CombineMapDialog::OnPickedListChanged(const Fragments& picked) {
  if (picked.empty()) {
    // No return here: CollectPicked below still has to empty both rows and set the counter.
    Hide();
  } else if (!object().shown()) {
    // Show collects the pieces itself.
    return Show();
  }
  CollectPicked();
}

void CombineMapDialog::OnFragmentPlaced(std::size_t place) {
  if (MapEntryManager::GetInstance().IsBusy()) return Notify(Word("无法操作!"), 2000);
  MoveAt(waiting_, place, filled_, btWaitFillImages);
  RefreshFragments();
  if (filled_.size() != kTreasureMapPieces) return;
  if (!IsInOrder(filled_)) {
    Notify(Word("拼接失败,碎片销毁"));
    // The rows stay as they are for now; they start afresh when the manager's picked list changes.
    SendForPlayer(EDestroyMapFragment);
    return;
  }
  proto::Int64Array2Data map;
  for (const proto::AdventureMapFragmentValue& fragment : filled_) {
    // The version tells pieces apart, as in the manager's IsPicked; the index only gives the place
    // in the map.
    map.add_values(fragment.version());
  }
  ReliableRequestManager::GetInstance().SendReliable(map, EUseMapFragment, EAdventureStatus, 10);
  combinePanel->SetShown(false);
  CollectPicked();  // in the hand until the server takes them
}

void CombineMapDialog::OnFragmentRemoved(std::size_t slot) {
  MoveAt(filled_, slot, waiting_, btFilledImages);
  RefreshFragments();
}

void CombineMapDialog::RefreshFragments() {
  ShowFragments(filledImages, filled_);
  ShowFragments(waitFillItem, waiting_);
  // Counts all picked pieces, so moving one between the rows doesn't change the number.
  UiSpawnMobNumController::GetInstance().RefreshPickNumber(
      AdventureMapFragmentManager::GetInstance().GetPickedList().size());
}

void CombineMapDialog::ShowFragments(const Images& images, const Fragments& fragments) {
  const AdventureMapFragmentManager& manager = AdventureMapFragmentManager::GetInstance();
  // Goes by the images: with three pieces and four images the fourth is hidden, and pieces beyond
  // the last image aren't drawn.
  for (std::size_t i = 0; i < images.size(); ++i) {
    if (i < fragments.size()) images[i]->SetSprite(manager.GetPicture(fragments[i].index()));
    images[i]->object().SetShown(i < fragments.size());
  }
}

}  // namespace game
