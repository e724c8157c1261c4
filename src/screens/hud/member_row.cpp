/*
 * Fills one row of the party list with a member's picture, name, level, mark, vitals and the time
 * until it returns. SetData stores the member and its hero, writes the row once and then
 * subscribes RefreshState: at TeamManager if there is a team, together with OnReviveTime, or else
 * at the hero's own combat unit. Vitals pass through Show, which drops values equal to those
 * written last. The online status takes a path of its own, by the listener that OnCreate adds.
 */
#include "screens/hud/member_row.h"

#include "combat/fighters/combat_module.h"
#include "combat/fighters/combat_unit.h"
#include "core/data/data_store.h"
#include "core/data/job_template.h"
#include "engine/text/format.h"
#include "engine/text/markup.h"
#include "engine/text/texts.h"
#include "screens/team/other_player.h"
#include "screens/team/team_member_actions.h"
#include "stores/roles.h"

namespace game {

namespace {

// A job without a template gives an empty sprite.
engine::Sprite PictureOf(const EncryptionRoleStateData& role) {
  const JobTemplate* job = ScriptObjectManager::GetInstance().GetJobTemplate(role.jobId.Value());
  return job ? job->PictureOf(role.skinIndex.Value()) : engine::Sprite();
}

// False while no role is current, so no row is then marked as the player's own.
bool IsPlayer(const EncryptionRoleStateData& role) {
  const RoleProfile& current = RoleStateManager::GetInstance().CurrentRole();
  return current && current->id.Value() == role.id.Value();
}

void Show(std::pair<int, int> vital, std::pair<int, int>& shown, engine::Slider& bar,
          engine::Label& text) {
  // The fields start at {-1, -1}, so even a first {0, 0} counts as a change and is written.
  if (vital == shown) return;
  shown = vital;
  const auto [current, highest] = vital;
  // A maximum of 0 leaves the bar empty instead of dividing by zero; 150 of 600 gives 0.25.
  bar.SetValue(highest > 0 ? static_cast<float>(current) / static_cast<float>(highest) : 0);
  // Two longer numbers would hide the bar, which tells the rest.
  constexpr int kLong = 10000;
  // With a maximum of 9999 the text is "350/9999", from 10000 on just "350".
  text.SetText(engine::Format(highest < kLong ? "{0}/{1}" : "{0}", current, highest));
}

}  // namespace

void UiTeamMemberItem::OnCreate() {
  SetSwitchedOn(false);
  btClick->on_click.Add({this, &UiTeamMemberItem::OnClick});
  TeamManager::GetInstance().AddMemberStatusListener({this, &UiTeamMemberItem::OnMemberStatus});
}

void UiTeamMemberItem::SetData(const EncryptionTeamData* team, MemberSnapshot member,
                               CombatModule* hero, std::int64_t reviveTime) {
  teamData_ = team;
  memberValue_ = std::move(member);
  combatModule_ = hero;
  // Read from the stored snapshot, because member has been moved from by now.
  const EncryptionRoleStateData& role = memberValue_->encryptionRoleStateData;
  ShowRole(role);

  const bool leads = team && team->leaderId.Value() == role.id.Value();
  teamMark->SetColour(leads ? engine::Colour{1, 1, 1, 1} : engine::Colour{0, 0, 0, 0.25f});
  // Comes before the check of the hero below, which may show the cover again after a time of 0 has
  // hidden it.
  OnReviveTime(reviveTime);
  if (hero) {
    txTeamIndex->SetText(engine::Format("{0}", hero->GetTeamIndex() + 1));
    if (reviveTime <= 0) RefreshState();
    if (!hero->object().active()) {
      // A hero that is inactive is covered whatever the time says; the text is emptied because
      // OnReviveTime has just written a number such as "0s".
      rebornCover->SetShown(true);
      txReborn->SetText("");
    }
  }

  if (team) {
    TeamManager& manager = TeamManager::GetInstance();
    manager.SetMemberRefreshAction(*memberValue_, {this, &UiTeamMemberItem::RefreshState});
    manager.SetReviveCountdownAction(*memberValue_, {this, &UiTeamMemberItem::OnReviveTime});
  } else if (hero) {
    hero->GetCombat()->AddStateChangedListener({this, &UiTeamMemberItem::RefreshState});
  }
}

void UiTeamMemberItem::OnClick() {
  const std::int64_t role = memberValue_->encryptionRoleStateData.id.Value();
  // Asked at the click, since the team may have changed after SetData. Whoever has left it gets
  // the general player view, provided the snapshot has an origin.
  if (teamData_ && TeamManager::GetInstance().IsMember(role)) {
    TeamActionDialog::GetInstance().Show(*teamData_, memberValue_);
  } else if (memberValue_->origin) {
    OtherPlayerInfoDialog::GetInstance().ShowMember(*memberValue_->origin);
  }
}

void UiTeamMemberItem::ShowRole(const EncryptionRoleStateData& role) {
  icon->SetSprite(PictureOf(role));
  txLevel->SetText(engine::Format("L{0}", role.unlockLevel));
  constexpr int kColumns = 13;
  // Shortened first, so that the columns are counted on the name itself.
  txRoleName->SetText(engine::Inert(engine::Shorten(role.name, kColumns)));
  background->SetSprite(sprites.at(IsPlayer(role) ? 0 : 1));
  ShowStatus(TeamManager::GetInstance().GetMemberStatus(role.id.Value()));
}

void UiTeamMemberItem::RefreshState() {
  if (!combatModule_) {
    // Without a hero there is nothing to read: the row takes back its refresh action and keeps the
    // last vitals.
    TeamManager::GetInstance().RemoveMemberRefreshAction(*memberValue_);
    return;
  }
  const CombatUnit& unit = *combatModule_->GetCombat();
  Show({unit.vitals.hp.Value(), unit.GetState(StateType::MaxHp)}, shownHp_, *sliderHp, *txHp);
  Show({unit.vitals.mp.Value(), unit.GetState(StateType::MaxMp)}, shownMp_, *sliderMp, *txMp);
}

void UiTeamMemberItem::OnReviveTime(std::int64_t milliseconds) {
  rebornCover->SetShown(milliseconds > 0);
  // Whole seconds, rounded down: 1500 gives "1s", and 999 gives "0s" while the cover is still
  // shown.
  txReborn->SetText(engine::Format("{0:0}s", milliseconds / 1000));
}

void UiTeamMemberItem::OnMemberStatus(const TeamManager::MemberStatusTable& statuses) {
  if (!memberValue_) return;
  const auto own = statuses.find(memberValue_->encryptionRoleStateData.id.Value());
  // A member that is missing from the table keeps its present icons.
  if (own != statuses.end()) ShowStatus(own->second);
}

void UiTeamMemberItem::ShowStatus(std::int64_t status) {
  statusIcon->object().SetShown(status > 0);
  onlineIcon->object().SetShown(status <= 0);
  constexpr float kGreen = 1 / 3.0f;
  // With a saturation of 0 the hue has no effect, so status 0 is light grey and a negative one
  // green. Above 0 this icon is hidden.
  onlineIcon->SetColour(status == 0 ? engine::Colour::FromHsv(kGreen, 0, 0.9f)
                                    : engine::Colour::FromHsv(kGreen, 0.6f, 1));
}

}  // namespace game
