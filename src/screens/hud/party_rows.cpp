/*
 * Keeps two lists: the fighters on the player's side and the damage they deal. RefreshTeamMembers
 * fills the first whenever the team or the party of a fight changes. CycleDamageView opens,
 * switches and closes the second, and has RefreshDamageView listen to the figures only while it is
 * open. Both lists reuse row templates, and damageViewMode_ goes to each damage row along with
 * both figures.
 */
#include <algorithm>
#include <cstdint>
#include <string>

#include "base/key_values.h"
#include "base/time_helper.h"
#include "combat/fighters/combat_module.h"
#include "engine/text/format.h"
#include "engine/text/markup.h"
#include "engine/text/texts.h"
#include "engine/ui/input.h"
#include "screens/hud/damage_row.h"
#include "screens/hud/in_game_panel.h"
#include "screens/hud/member_row.h"
#include "world/party/team.h"

namespace game {

void InGamePanel::SetUpParty() {
  TeamManager::GetInstance().AddTeamChangedListener({this, &InGamePanel::RefreshTeamMembers});
  PartyCombatMembers::GetInstance().AddPartyChangedListener(
      {this, &InGamePanel::RefreshTeamMembers});
  btShowDamage->on_click.Add({this, &InGamePanel::CycleDamageView});
}

// The team, unless a fight has a party of its own.
void InGamePanel::RefreshTeamMembers() {
  RowRefresh rows(uiTeamMemberItemPrefab, &*uiTeamMemberTransform);
  const PartyCombatMembers::Members& party = PartyCombatMembers::GetInstance().members();
  for (const PartyMemberCombat& member : party) {
    const MemberSnapshot& known = member.encryptionTeamMemberValue;
    // Both loops ask for rows by role id, so a member has the same key whichever list it comes
    // from.
    rows.Row<UiTeamMemberItem>(known->encryptionRoleStateData.id.Value())
        .SetData(nullptr, known, member.combatModule.get(), 0);
  }
  // The team counts only while the party is empty; the two are not mixed.
  if (!party.empty()) return;
  const TeamManager& team = TeamManager::GetInstance();
  // Read once, so that all rows measure their wait from the same moment.
  const std::int64_t now = TimeHelper::GetInstance().ElapsedMillis();
  for (const MemberSnapshot& member : team.Fighters()) {
    using Lists = LongKeyValueListExtensions;
    const std::int64_t roleId = member->encryptionRoleStateData.id.Value();
    CombatModule* hero = Lists::GetValue(team.MemberModules(), roleId).get();
    const std::int64_t returns = Lists::GetValue(team.ReviveQueue(), roleId);
    // Neither on the map nor waiting to return: no row.
    if (!hero && returns == 0) continue;
    // The queue holds the moment of return, the row wants what is left: 12000 at 9500 gives 2500.
    // If the moment has passed but the entry is still queued, 1 keeps the row waiting, as 0 would
    // mean that it doesn't wait.
    rows.Row<UiTeamMemberItem>(roleId).SetData(
        &team.Team(), member, hero, returns > 0 ? std::max<std::int64_t>(1, returns - now) : 0);
  }
}

// From closed to the whole damage, to the damage per second, and back.
void InGamePanel::CycleDamageView() {
  engine::Input::Get().HoldBackClicked();
  damageViewMode_ = (damageViewMode_ + 1) % 3;
  UiTeamMemberDamageTransform->SetShown(damageViewMode_ > 0);
  CombatStatsManager& stats = CombatStatsManager::GetInstance();
  // Removed on each click, so that going from mode 1 to 2 doesn't subscribe a second time.
  stats.RemoveStatsListener({this, &InGamePanel::RefreshDamageView});
  if (damageViewMode_ > 0) {
    stats.AddStatsListener({this, &InGamePanel::RefreshDamageView});
  } else {
    // No more figures arrive once the view is closed, so the rows are put away here.
    HideRows(uiTeamMemberDamagePrefab, *UiTeamMemberDamageTransform);
  }
}

void InGamePanel::RefreshDamageView(const CombatStatsManager::Figures& figures) {
  std::int64_t sum = 0;
  // The shares need the whole sum before the first row is written.
  for (const auto& [name, dealt] : figures) sum += dealt.damageTotal;
  ShowRows<UiTeamMemberDamage>(
      uiTeamMemberDamagePrefab, *UiTeamMemberDamageTransform, figures,
      [&](UiTeamMemberDamage& row, const auto& combatant) {
        const auto& [name, dealt] = combatant;
        // 300 of 1200 gives 0.25, which P0 writes as a percentage. As long as nobody has dealt
        // damage, the 1 prevents a division by zero and each share is 0.
        const float share = static_cast<float>(dealt.damageTotal) /
                            static_cast<float>(std::max<std::int64_t>(1, sum));
        constexpr int kColumns = 8;  // beside the share
        row.SetData(
            engine::Format("{0}({1:P0}) ", engine::Inert(engine::Shorten(name, kColumns)), share),
            damageViewMode_, dealt.damageTotal, dealt.damagePerSecond);
      });
}

}  // namespace game
