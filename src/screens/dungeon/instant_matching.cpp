/*
 * Follows the matching for an instant dungeon: RefreshStatus takes each state, lists the members
 * and sets the player's own buttons by his status. matchingData_ holds the latest state while
 * matching goes on, and the manager's isMatching callback reads it.
 */
#include "screens/dungeon/instant_matching.h"

#include <algorithm>

#include "core/data/data_store.h"
#include "core/text/language.h"
#include "engine/text/format.h"
#include "engine/text/markup.h"
#include "stores/roles.h"
#include "ui/folding.h"
#include "ui/item_pool.h"
#include "world/dungeons/instant_dungeon.h"

namespace game {

namespace {

// Compared directly with the status numbers in the messages, so the order of the names must not
// change.
enum MatchStatus { kUndecided, kWaiting, kStarting };

constexpr int kPause = 1000;  // milliseconds from one click to the next

}  // namespace

void UiMatchingMemberItem::SetData(const proto::MatchRoleInfo& member) {
  txName->SetText(engine::Format("Lv.{0} {1}", member.level(), engine::Inert(member.rolename())));
  jobIcon->SetSprite(
      ScriptObjectManager::GetInstance().GetRolePicture(member.jobindex(), member.skinindex()));
  // A negative value hides the label.
  txHunterValue->object().SetShown(member.attackpower() >= 0);
  txHunterValue->SetText(engine::Format("{0}:{1}", Word("狩猎值"), member.attackpower()));
  switch (member.matchstatus()) {
    case kUndecided:
      return txMatchingStatus->SetText("");
    case kWaiting:
      return txMatchingStatus->SetText(Word("等人齐"));
    case kStarting:
      return txMatchingStatus->SetText(Word("直接开始"));
    default:
      // An unknown status leaves the former text in place.
      break;
  }
}

void InstantDungeonMatchingDialog::InitDialog() {
  // Nothing tells the server of the first two: it asks for them with its next state.
  btReady->on_click.Add([this] { clickPause_.Begin(kPause); });
  btStart->on_click.Add([this] { clickPause_.Begin(kPause); });
  btGiveUp->on_click.Add({this, &InstantDungeonMatchingDialog::OnGiveUpClick});
  btOpenMatchingDetail->on_click.Add([this] { ShowOrHide(*detailContent); });
  InstantDungeonManager::GetInstance().isMatching = [this] { return matchingData_.has_value(); };
}

void InstantDungeonMatchingDialog::OnGiveUpClick() {
  // The three buttons share one clickPause_, so a click on btReady or btStart can hold this one
  // back too.
  if (clickPause_.Begin(kPause)) InstantDungeonManager::GetInstance().CancelInstantMatching();
}

void InstantDungeonMatchingDialog::RefreshStatus(
    const proto::InstantDungeonMatchingData& matching) {
  // Status 0 ends the matching. The data is dropped before Hide, so isMatching is already false by
  // then.
  if (matching.matchingstatus() == 0) {
    HideRows(uiMatchingMemberItemModel, *matchingMemberContent);
    matchingData_.reset();
    btOpenMatchingDetail->object().SetShown(false);
    return Hide();
  }
  matchingData_ = matching;
  btOpenMatchingDetail->object().SetShown(true);
  const auto& members = matchingData_->matchroleinfos();
  ShowRows<UiMatchingMemberItem>(uiMatchingMemberItemModel, *matchingMemberContent, members);

  const RoleProfile& role = RoleStateManager::GetInstance().CurrentRole();
  const auto own = std::ranges::find_if(members, [&](const proto::MatchRoleInfo& member) {
    return role && member.roleid() == role->id.Value();
  });
  // Without a current role, or if he isn't among the members, the buttons stay as they were.
  if (own != members.end()) ShowOwnButtons(own->matchstatus());
}

void InstantDungeonMatchingDialog::ShowOwnButtons(int status) {
  // Undecided shows btReady, waiting shows btStart, and starting hides both.
  btReady->object().SetShown(status == kUndecided);
  btStart->object().SetShown(status == kWaiting);
  if (status == kWaiting || status == kStarting) btStart->SetInteractable(status == kWaiting);
}

}  // namespace game
