/*
 * Presents one dungeon with its rare drops, tries, price, record and ranking, and sends the
 * player's orders for it. Show stores the dungeon in dungeonTemplate_, fills in what the template
 * tells and asks the server for the rest; the Refresh methods complete the page as the answers
 * come in. askedDungeon_ remembers whose times were requested, so that an answer for a dungeon no
 * longer shown is dropped. While a run is under way, the AskOnceOver routine waits for its end and
 * asks again; StopRoutines ends it before another state is shown.
 */
#include "screens/dungeon/dungeon_dialog.h"

#include <algorithm>
#include <string>

#include "base/time_helper.h"
#include "core/data/content_templates.h"
#include "core/data/data_store.h"
#include "core/data/item_template.h"
#include "core/rules.h"
#include "core/text/language.h"
#include "engine/text/format.h"
#include "engine/text/markup.h"
#include "net/api_client.h"
#include "net/list_request.h"
#include "net/orders.h"
#include "net/reliable_requests.h"
#include "proto/message_ids.h"
#include "proto/numbers.h"
#include "screens/dungeon/match_dialog.h"
#include "stores/inventory.h"
#include "stores/roles.h"
#include "ui/confirm_dialog.h"
#include "ui/item_pool.h"
#include "ui/notice_dialog.h"
#include "ui/picture_size.h"
#include "ui/reward_row.h"
#include "world/dungeons/team_match.h"
#include "world/travel/map_entry.h"

namespace game {

namespace {

using Items = std::vector<const ItemTemplate*>;

// Each item once, where it comes first, and only what is worth a dungeon.
void Collect(const DropDetail& drops, Items& items) {
  for (const DropInfoValue& group : drops.dropInfoValues) {
    for (const DropInfoWeightValue& candidate : group.dropInfoWeightValues) {
      const ItemTemplate* item = candidate.itemTemplate;
      if (!item || item->rarity < ItemRarity::SuperRare) continue;
      // Templates are compared by address. Searching the list itself keeps the order in which the
      // items were found.
      if (std::ranges::count(items, item) == 0) items.push_back(item);
    }
  }
}

Items RareDropsOf(const DungeonTemplate& dungeon) {
  Items items;
  for (const TurnValue& turn : dungeon.spawnDetail.turnValues) {
    // Within a turn the drops of the mobs come before those of the turn itself, and this is the
    // order of the rewards on the page.
    for (const MobInfoValue& mob : turn.mobInfoValues) Collect(mob.dropDetail, items);
    Collect(turn.dropDetail, items);
  }
  return items;
}

// Of one entry, or empty.
std::string PriceOf(const DungeonTemplate& dungeon) {
  // Soul stones take precedence if both costs are set. ShowPrice tests in the same order, so the
  // price shown and the check whether the player can pay concern the same currency.
  if (dungeon.soulStoneCost > 0) {
    return engine::Format("{0}: {1}<sprite=20>", Word("消耗"), dungeon.soulStoneCost);
  }
  if (dungeon.gemCost > 0) {
    return engine::Format("{0}: {1}<sprite=23>", Word("消耗"), dungeon.gemCost);
  }
  return {};
}

}  // namespace

void UiDungeonRankItem::SetData(int place, const proto::DungeonRankValue& run) {
  jobIcon->SetSprite(
      ScriptObjectManager::GetInstance().GetRolePicture(run.jobindex(), run.skinindex()));
  txRank->SetText(engine::Format("{0}", place));
  // Labels read markup tags, so the name of a role goes through Inert before it becomes part of
  // the text.
  txName->SetText(engine::Format("L{0} {1}", run.roleunlocklevel(), engine::Inert(run.rolename())));
  txCostTime->SetText(engine::Format("{0}s", run.costtime()));
}

void DungeonDialog::InitDialog() {
  btRank->on_click.Add({this, &DungeonDialog::OnShowRankClick});
  btCloseRank->on_click.Add([this] { rankPanel->SetShown(false); });
  btChallenge->on_click.Add({this, &DungeonDialog::OnChallengeClick});
  btReset->on_click.Add({this, &DungeonDialog::OnResetClick});
  btGiveUp->on_click.Add({this, &DungeonDialog::OnGiveUpClick});
}

// Needs dungeonTemplate_ to be set. Without a current role the dungeon counts as locked; a level
// equal to the required one is enough.
bool DungeonDialog::IsUnlocked() const {
  const RoleProfile& role = RoleStateManager::GetInstance().CurrentRole();
  return role && !(role->unlockLevel < dungeonTemplate_->unlockLevel);
}

void DungeonDialog::Show(const DungeonTemplate& dungeon) {
  dungeonTemplate_ = &dungeon;
  // The challenge button stays off until RefreshLeftTimes learns from the server whether a run is
  // possible.
  ShowButtons("开始挑战", false);
  rankPanel->SetShown(false);
  txTile->SetText(engine::Format("Lv.{0} {1}", dungeon.unlockLevel, dungeon.GetName()));
  ShowAtHeight(*dungeonIcon, Drawing(dungeon.sprite, "large"), 160);
  ShowRows<UiBossRewardsItem>(uiBossRewardsItemPrefab, *rewardsTransform, RareDropsOf(dungeon),
                              [](auto& row, const ItemTemplate* item) { row.SetData(*item); });

  const bool isUnlocked = IsUnlocked();
  txUnlockCover->object().parent()->SetShown(!isUnlocked);
  if (!isUnlocked) {
    txUnlockCover->SetText(engine::Format("{0}:{1}", Word("魂力"), dungeon.unlockLevel));
  }
  txLeftTimes->object().SetShown(false);
  StopRoutines();  // of the run shown before
  if (isUnlocked) AskForTimes();
  txChallengeRecord->object().SetShown(false);
  // The record is requested for locked dungeons too, unlike the times. Its label stays hidden
  // until RefreshChallengeCostTime has something to show.
  Send(Number(dungeon.index.Value()), EDungeonCostTime);

  Show();
  // The boxes are laid out again after the texts and reward rows above have been replaced.
  for (const auto& part : rectTransforms) part->Rebuild();
  MatchDialog::GetInstance().Show(dungeon);
  MatchManager::GetInstance().ShowMatch();
}

void DungeonDialog::Hide() {
  // Show opens MatchDialog along with this page, so closing has to go through here;
  // OnChallengeClick and GiveUpDungeon do so as well.
  BaseDialog::Hide();
  MatchDialog::GetInstance().CheckClose();
}

// --- What the server answers.

// The answer doesn't say which dungeon it is about: the next one is asked about after it.
void DungeonDialog::AskForTimes() {
  ReliableRequestManager& requests = ReliableRequestManager::GetInstance();
  // If dungeon B is opened while the request for A is pending, nothing is sent and askedDungeon_
  // stays A. When that answer comes, RefreshLeftTimes sees the difference, ignores the numbers and
  // calls this again for B.
  if (requests.IsPending(EDungeonTimesCheck)) return;
  askedDungeon_ = dungeonTemplate_;
  requests.SendForPage(object(), EDungeonTimesCheck, Number(askedDungeon_->index.Value()));
}

// Who taps "continue" after the end pays for another run.
engine::Routine DungeonDialog::AskOnceOver(std::int64_t secondsLeft) {
  constexpr int kMargin = 3;  // seconds, for the way to the server
  // With 125 seconds left this waits 122, turns the button off, waits 4 more and asks at 126, one
  // second after the end.
  co_yield engine::Wait::RealSeconds(static_cast<double>(secondsLeft - kMargin));
  btChallenge->SetInteractable(false);
  co_yield engine::Wait::RealSeconds(kMargin + 1);
  AskForTimes();
}

void DungeonDialog::ShowTimes(const std::string& text) {
  txLeftTimes->object().SetShown(true);
  txLeftTimes->SetText(text);
}

void DungeonDialog::ShowButtons(std::string_view challenge, bool canChallenge) {
  // Takes the untranslated text and looks it up here. Callers that want the reset or give-up
  // button must show it after this call, which hides both.
  txButton->SetText(Word(challenge));
  btChallenge->SetInteractable(canChallenge);
  btReset->object().SetShown(false);
  btGiveUp->object().SetShown(false);
}

// About a locked dungeon nothing is asked: such an answer is late, and means another one.
void DungeonDialog::RefreshLeftTimes(const proto::IntArrayData& answer) {
  if (!dungeonTemplate_ || !IsUnlocked()) return;
  if (askedDungeon_ != dungeonTemplate_) return AskForTimes();
  // Ends the countdown of an earlier answer, so that no two run side by side.
  StopRoutines();
  // The answer has three readable forms: an end time in Unix seconds, which wins over any counts;
  // a first count of 0 or more, the tries left; or -1 twice, where the price alone decides.
  const auto& counts = answer.int32values();
  if (!answer.int64values().empty()) {  // one runs already, until this moment
    const std::int64_t left = answer.int64values(0) - TimeHelper::GetInstance().UnixNowSeconds();
    // Minutes are not split into hours: 125 seconds read 02:05 and 3725 read 62:05.
    ShowTimes(engine::Format("{0}:{1:D2}:{2:D2}", Word("剩余时间"), left / 60, left % 60));
    ShowButtons("继续挑战", true);
    btGiveUp->object().SetShown(true);
    Run(AskOnceOver(left));
  } else if (!counts.empty() && counts[0] >= 0) {
    ShowTries(counts[0], answer);
  } else if (counts.size() >= 2 && counts[0] == -1 && counts[1] == -1) {
    ShowPrice();
  } else {
    txLeftTimes->SetText("???");
  }
}

void DungeonDialog::ShowTries(int left, const proto::IntArrayData& answer) {
  const std::string price = PriceOf(*dungeonTemplate_);
  ShowTimes((price.empty() ? "" : price + "\n") +
            engine::Format("{0}:{1}", Word("剩余次数"), left));
  ShowButtons("开始挑战", left >= 1);
  // An answer with a single count never offers a reset, since MayResetTries needs the second one.
  const bool canReset =
      answer.int32values_size() > 1 &&
      MayResetTries(dungeonTemplate_->defaultTimes.Value(), left, answer.int32values(1));
  btReset->object().SetShown(canReset);
}

void DungeonDialog::ShowPrice() {
  const std::string price = PriceOf(*dungeonTemplate_);
  // Without a price the page stays as it was, with the challenge button in its former state.
  if (price.empty()) return;
  const proto::RoleInventoryData& held = InventoryManager::GetInstance().roleInventoryData();
  const int stones = dungeonTemplate_->soulStoneCost.Value();
  const bool canPay =
      stones >= 1 ? held.spritestones() > stones : held.gem() > dungeonTemplate_->gemCost.Value();
  ShowTimes(price);
  ShowButtons("开始挑战", canPay);
}

void DungeonDialog::RefreshChallengeCostTime(const proto::Int32Array2Data& record) {
  if (!dungeonTemplate_ || record.values_size() < 2) return;
  // This answer names its dungeon, so a late one about another is simply dropped. A time of 0
  // hides the label.
  if (record.values(0) != dungeonTemplate_->index.Value()) return;
  txChallengeRecord->object().SetShown(record.values(1) > 0);
  txChallengeRecord->SetText(engine::Format("{0}:{1}s", Word("历史记录"), record.values(1)));
}

void DungeonDialog::RefreshChallengeRank(const proto::DungeonRankData& ranking) {
  if (!dungeonTemplate_) return;
  // Places are counted from 1 in the order of the message, which is taken to be sorted already.
  int place = 0;
  ShowRows<UiDungeonRankItem>(UiDungeonRankItemPrefab, *rankContent, ranking.dungeonrankvalues(),
                              [&](auto& row, const auto& run) { row.SetData(++place, run); });
}

// --- What the player asks for.

void DungeonDialog::OnShowRankClick() {
  if (!dungeonTemplate_) return;
  rankPanel->SetShown(true);
  rankState->TurnPage();
  AskForList(*rankState, EDungeonCostTimeRank, Number(dungeonTemplate_->index.Value()));
}

void DungeonDialog::OnChallengeClick() {
  if (MapEntryManager::GetInstance().IsBusy()) return Notify(Word("无法操作!"), 2000);
  if (!dungeonTemplate_) return;
  const proto::Int32Data order = Number(dungeonTemplate_->index.Value());
  // If the order can't be sent, the page stays open and the listeners hear nothing.
  if (!OrderManager::GetInstance().Send(order, EDungeonRefreshState)) return;
  Hide();
  onCloseClick_.Fire();
}

void DungeonDialog::OnResetClick() {
  // Checked before the question, so that the player isn't asked to confirm an order that would
  // have to wait.
  if (OrderManager::GetInstance().MustWait(EDungeonTimesReset)) return;
  Ask(*this,
      engine::Format("{0}: <sprite=23><color=#849BE4> x{1}</color>", Word("重置消耗"),
                     dungeonTemplate_->resetGem),
      [dungeon = dungeonTemplate_] {
        // The lambda holds its own copy of the pointer, so the reset goes to the dungeon the
        // question was about even if the page has changed since.
        OrderManager::GetInstance().Send(Number(dungeon->index.Value()), EDungeonTimesReset);
      });
}

void DungeonDialog::OnGiveUpClick() {
  Ask(*this, Word("确定要放弃副本吗?"), {this, &DungeonDialog::GiveUpDungeon});
}

void DungeonDialog::GiveUpDungeon() {
  // The order carries no dungeon index, so the server has to know which run is meant.
  if (OrderManager::GetInstance().Send(proto::Int32Data(), EDungeonGiveUp)) Hide();
}

}  // namespace game
