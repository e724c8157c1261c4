/*
 * Draws a world boss with its health and rewards, and decides whether it can be challenged. An
 * empty reason stands for no obstacle: LacksPower returns one when the role is strong enough, and
 * ShowReason then enables the button. MayLeave is a separate check that tells the player itself
 * when it refuses.
 */
#include "screens/worldmap/boss_dialog.h"

#include <vector>

#include "core/data/boss_templates.h"
#include "core/text/language.h"
#include "engine/text/format.h"
#include "stores/roles.h"
#include "ui/item_pool.h"
#include "ui/notice_dialog.h"
#include "ui/picture_size.h"
#include "ui/reward_row.h"
#include "world/travel/map_entry.h"

namespace game {

void BossPage::ShowBoss(const WorldBossTemplate& boss, std::int64_t hp, std::int64_t max_hp) {
  txName->SetText(engine::Format("Lv.{0} {1}", boss.level, boss.GetName()));
  ShowHp(hp, max_hp);
  ShowAtHeight(*icon, Drawing(boss.sprite, "large"), 150);
}

void BossPage::ShowHp(std::int64_t hp, std::int64_t max_hp) {
  txHp->SetText(engine::Format("{0:N0}", hp));
  // A maximum of 0 gives an empty bar instead of a division by zero.
  slHp->SetValue(max_hp > 0 ? static_cast<float>(hp) / static_cast<float>(max_hp) : 0);
}

void BossPage::ShowRewards(const WorldBossTemplate& boss, const ItemTemplate* extra) {
  std::vector<const ItemTemplate*> rewards = DropsOf(boss);
  if (extra) rewards.push_back(extra);
  ShowRows<UiBossRewardsItem>(
      uiBossRewardsItemPrefab, *rewardsTransform, rewards,
      [](UiBossRewardsItem& row, const ItemTemplate* item) { row.SetData(*item); });
}

void BossPage::ShowReason(const std::string& reason) {
  btChallenge->SetInteractable(reason.empty());
  // The parent is switched, so whatever else it holds goes with the text.
  txUnlockCover->object().parent()->SetShown(!reason.empty());
  if (!reason.empty()) txUnlockCover->SetText(reason);
}

std::string BossPage::LacksPower(const WorldBossTemplate& boss) {
  // An equal level is enough: for a boss of level 50, an unlockLevel of 49 gives a reason and 50
  // gives none.
  const bool suffices = !(RoleStateManager::GetInstance().CurrentRole()->unlockLevel < boss.level);
  return suffices ? "" : engine::Format("{0}:{1}", Word("魂力"), boss.level);
}

bool BossPage::MayLeave() {
  // The next map of a journey would end the fight.
  const bool isTravelling = RoleStateManager::GetInstance().CurrentRole()->targetMapId.Value() > 0;
  // Either a journey under way or a busy map entry is enough to refuse.
  if (!isTravelling && !MapEntryManager::GetInstance().IsBusy()) return true;
  Notify(Word("无法操作!"), 2000);
  return false;
}

}  // namespace game
