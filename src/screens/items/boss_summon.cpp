/*
 * Fills a dialog with a boss's picture, figures and rewards, and sends the order that summons it.
 * Show keeps a pointer to the template, which the button's handler reads later, so a boss has to
 * be shown before SummonBoss can run. The player's level unlocks the button, and the player's team
 * and guild decide which guests can be chosen.
 */
#include "screens/items/boss_summon.h"

#include <algorithm>

#include "core/data/boss_templates.h"
#include "core/data/item_template.h"
#include "core/text/language.h"
#include "engine/text/format.h"
#include "net/orders.h"
#include "proto/meanings.h"
#include "proto/message_ids.h"
#include "proto/numbers.h"
#include "stores/roles.h"
#include "ui/item_pool.h"
#include "ui/picture_size.h"
#include "ui/reward_row.h"
#include "world/party/team.h"

namespace game {

void SummonBossInfoDialog::SetupDialog() {
  btSummon->on_click.Add({this, &SummonBossInfoDialog::SummonBoss});
}

void SummonBossInfoDialog::Show(const BossSummonDetail& details) {
  if (!details.worldBossTemplate) return;
  boss_ = details.worldBossTemplate;
  ShowAtHeight(*icon, Drawing(boss_->sprite, "large"), 150);
  txName->SetText(engine::Format("Lv.{0} {1}", boss_->level, boss_->GetName()));
  txHp->SetText(engine::Format("{0:N0}", boss_->GetStateValue(StateType::MaxHp)));
  txChallengeTime->SetText(
      engine::Format("{0}: <color=#f33><b>{1}s</b></color>", Word("限时"), boss_->summonLifeTime));
  ShowRows<UiBossRewardsItem>(
      uiBossRewardsItemModel, *rewardsTransform, DropsOf(*boss_),
      [](UiBossRewardsItem& row, const ItemTemplate* item) { row.SetData(*item); });
  ShowWhoMayJoin();
  Show();
}

void SummonBossInfoDialog::ShowWhoMayJoin() {
  const RoleProfile& role = RoleStateManager::GetInstance().CurrentRole();
  // The boss's own level is enough: at level 30 a boss of level 30 can be called, one of level 31
  // can't.
  const bool isStrong = !(role->unlockLevel < boss_->level);
  btSummon->SetInteractable(isStrong);
  // The parent is switched, so that whatever surrounds the text goes with it.
  txUnlockCover->object().parent()->SetShown(!isStrong);
  txUnlockCover->SetText(engine::Format("{0}:{1}", Word("魂力"), boss_->level));

  const auto& members = TeamManager::GetInstance().Team().teamMemberValues;
  const auto own = std::ranges::find(members, role->id.Value(), [](const MemberSnapshot& member) {
    return member->encryptionRoleStateData.id.Value();
  });
  // A player who isn't among the team's members gets a default state here instead of reading past
  // the end.
  const EncryptionRoleStateData state =
      own == members.end() ? EncryptionRoleStateData() : (*own)->encryptionRoleStateData;
  tgTeam->SetInteractable(state.teamId.Value() > 0);
  tgGuild->SetInteractable(!state.guildName.empty());
}

void SummonBossInfoDialog::SummonBoss() {
  // The chosen groups are added up into one number, 0 if no toggle is on. If the order isn't sent,
  // the dialog stays open with the choice as it was.
  const int guests = (tgTeam->on() ? kTeamGuests : 0) + (tgGuild->on() ? kGuildGuests : 0) +
                     (tgAll->on() ? kAllGuests : 0);
  const proto::Int32Array2Data order = Numbers({boss_->index.Value(), guests});
  if (OrderManager::GetInstance().Send(order, ERoleSummonWorldBoss)) Hide();
}

}  // namespace game
