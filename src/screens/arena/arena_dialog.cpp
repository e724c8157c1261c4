/*
 * Shows the ranking of one duel tier at a time and sends the role into a duel. Opening the dialog
 * or clicking an arrow leads to View, which asks the server for a tier; RefreshStatus then fills
 * the rows and the role's standing from one message. viewedTier_ carries the choice from click to
 * click. Enter closes the dialog once the order has gone out.
 */
#include "screens/arena/arena_dialog.h"

#include <algorithm>
#include <cstddef>

#include "base/time_helper.h"
#include "core/rules.h"
#include "core/text/language.h"
#include "engine/text/format.h"
#include "engine/text/markup.h"
#include "net/list_request.h"
#include "net/orders.h"
#include "proto/meanings.h"
#include "proto/message_ids.h"
#include "proto/numbers.h"
#include "stores/roles.h"
#include "ui/item_pool.h"
#include "ui/notice_dialog.h"
#include "world/travel/map_entry.h"

namespace game {

namespace {

constexpr int kHighestTier = std::size(kDuelTiers);

int OwnTier() {
  const int power = RoleStateManager::GetInstance().CurrentRole()->unlockLevel.Value();
  return std::max(GetDuelTier(power), 1);
}

// Tries are derived from a time stamp: each full kDuelTryTime since challengetime is worth one, so
// two and a half of them give 2. The clamp caps the savings and turns a stamp ahead of the clock
// into 0.
std::int64_t CountTries(const proto::PkRoleStatus& status) {
  const std::int64_t passed = TimeHelper::GetInstance().UnixNowSeconds() - status.challengetime();
  return std::clamp<std::int64_t>(passed / kDuelTryTime, 0, kMostDuelTries);
}

}  // namespace

void UiPkRankItem::SetData(int place, const std::string& name, int soulPower, int points) {
  constexpr int kFirst = 3;
  // Places 0 to 2 take the colour of their number; after that odd places take 4 and even ones 3.
  // colours therefore needs five entries, or at() throws.
  const int colour = place < kFirst ? place : kFirst + place % 2;
  ground->SetColour(colours.at(static_cast<std::size_t>(colour)));
  txRank->SetText(engine::Format("{0}", place + 1));
  txLevel->SetText(engine::Format("L{0}", soulPower));
  txName->SetText(engine::Inert(name));
  txPoints->SetText(engine::Format("{0}", points));
}

void PkDialog::InitDialog() {
  btSingle->on_click.Add([this] { Enter(kSingleDuel); });
  btTeam->on_click.Add([this] { Enter(kTeamDuel); });
  btLeft->on_click.Add([this] { View(viewedTier_ - 1); });
  btRight->on_click.Add([this] { View(viewedTier_ + 1); });
}

void PkDialog::Show() {
  // Clears the standing from the last visit, which would otherwise show until the answer comes.
  txStatus->SetText("");
  BaseDialog::Show();
  View(OwnTier());
}

void PkDialog::View(int tier) {
  // The arrows pass the neighbouring tier unchecked; this clamp keeps it within the table.
  viewedTier_ = std::clamp(tier, 1, kHighestTier);
  txTitle->SetText(engine::Format("{0}[Tier {1}]", Word("积分排名"), viewedTier_));
  btLeft->SetInteractable(viewedTier_ > 1);
  btRight->SetInteractable(viewedTier_ < kHighestTier);
  loading->TurnPage();
  AskForList(*loading, EPkStatus, Number(viewedTier_));
}

void PkDialog::RefreshStatus(const proto::PkRankData& data) {
  // The names decide how many rows there are. The other lists run parallel to them, and a figure
  // missing from a shorter one shows as 0.
  const auto at = [](const auto& numbers, int i) { return i < numbers.size() ? numbers[i] : 0; };
  int place = 0;
  ShowRows<UiPkRankItem>(
      uiPkRankItemPrefab, *rankContent, data.name(), [&](UiPkRankItem& row, const auto& name) {
        row.SetData(place, name, at(data.soulpower(), place), at(data.score(), place));
        ++place;
      });

  const proto::PkRoleStatus& own = data.pkrolestatus();
  std::string status;
  // Tiers count from 1 and the table from 0, so tier 1 reads entry 0. A role without a tier gets
  // no such line.
  if (own.tier() >= 1 && own.tier() <= kHighestTier) {
    const DuelTier& tier = kDuelTiers[own.tier() - 1];
    status += engine::Format("- Tier {0}[{1}-{2}]\n", own.tier(), tier.from, tier.to);
  }
  status += engine::Format("- {0}:{1}\n", Word("积分"), own.score());
  status += engine::Format("- {0}:{1}", Word("剩余次数"), CountTries(own));
  txStatus->SetText(status);
}

void PkDialog::Enter(int way) {
  if (MapEntryManager::GetInstance().IsBusy()) return Notify(Word("无法操作!"), 2000);
  // If the order is not sent, the dialog stays open for another try.
  if (OrderManager::GetInstance().Send(Number(way), EPk)) Hide();
}

}  // namespace game
