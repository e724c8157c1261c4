/*
 * Holds what the server last told of the team and passes changes on to heroes and listeners.
 * Requests only send a message; state changes when an answer reaches one of the On methods.
 * OnTeamData replaces the whole team and is ordered by version, while OnTeamMemberValue swaps one
 * member's snapshot wherever it is held and updates the hero in place. Both prune memberSnapshots_
 * to those who fight now. Recruiting messages are handed to their listeners without being stored.
 */
#include "world/party/team.h"

#include <algorithm>
#include <utility>

#include "combat/fighters/combat_module.h"
#include "combat/fighters/combat_unit.h"
#include "core/game_manager.h"
#include "core/text/language.h"
#include "engine/text/format.h"
#include "engine/text/markup.h"
#include "net/api_client.h"
#include "net/orders.h"
#include "proto/message_ids.h"
#include "proto/numbers.h"
#include "stores/roles.h"
#include "ui/confirm_dialog.h"

namespace game {

void TeamManager::Init() {
  GameManager::GetInstance().AddFixedUpdateEvent({this, &TeamManager::ReviveTick});
}

std::int64_t TeamManager::GetMemberStatus(std::int64_t roleId) const {
  // Looked up with find, because operator[] would add an entry for each unknown role and doesn't
  // work on a const table.
  const auto found = memberStatuses_.find(roleId);
  return found == memberStatuses_.end() ? 0 : found->second;
}

// --- Requests

void TeamManager::InviteToTeam(std::int64_t roleId) {
  SendForPlayer(LongNumber(roleId), ETeamInviteMember);
}

void TeamManager::PostRecruit(const proto::TeamRecruitValue& post) {
  SendForPlayer(post, ETeamStartRecruit);
}

void TeamManager::CancelRecruit() {
  SendForPlayer(ETeamCancelRecruit);
}

void TeamManager::ApplyToRecruit(const proto::TeamRecruitValue& post) {
  // Of the whole post only the role id is sent.
  SendForPlayer(LongNumber(post.roleid()), EJoinRecruitTeam);
}

void TeamManager::PollVersion() {
  // Sends the version held here for the server to compare. Before the first team there is none, so
  // nothing is asked.
  if (hasTeam_) Send(LongNumber(team_.version.Value()), ECheckTeamData);
}

// --- Listeners

void TeamManager::AddTeamChangedListener(engine::Action<> listener) {
  onTeamChanged_.Add(std::move(listener));
  onTeamChanged_.Fire();
}

void TeamManager::RemoveTeamChangedListener(const engine::Action<>& listener) {
  onTeamChanged_.Remove(listener);
}

void TeamManager::AddRecruitDataListener(engine::Action<const proto::TeamRecruitData&> listener) {
  // Unlike the team listeners, this one isn't called on adding; no recruit data is kept here, so
  // it waits for the next message.
  onRecruitData_.Add(std::move(listener));
}

void TeamManager::RemoveRecruitDataListener(
    const engine::Action<const proto::TeamRecruitData&>& listener) {
  onRecruitData_.Remove(listener);
}

void TeamManager::AddRecruitStateListener(engine::Action<bool> listener) {
  onRecruitState_.Add(std::move(listener));
}

void TeamManager::RemoveRecruitStateListener(const engine::Action<bool>& listener) {
  onRecruitState_.Remove(listener);
}

void TeamManager::AddMemberStatusListener(engine::Action<const MemberStatusTable&> listener) {
  // Not called on adding either; what is known by then can be read through GetMemberStatus.
  onMemberStatuses_.Add(std::move(listener));
}

// --- Messages

void TeamManager::OnTeamData(const proto::TeamData& data) {
  if (!RoleStateManager::GetInstance().CurrentRole()) return;
  // Read before team_ is replaced, as the comparisons below need the old version. With 7 held, 6
  // is dropped, 7 replaces the data but moves no heroes and calls no listeners, and 8 goes all the
  // way.
  const std::int64_t held = team_.version.Value();
  if (hasTeam_ && data.version() < held) return;
  // Puts the new team in place and keeps the old members, from which FollowChange can tell who
  // left and who came.
  const Members before =
      std::exchange(team_, RoleSnapshotBuilder::GetInstance().FromTeamData(data)).teamMemberValues;
  // The first team has no earlier one to compare with, so the whole party is brought in.
  if (!std::exchange(hasTeam_, true)) {
    SpawnPartyInFormation(0, 0, 0);
  } else if (data.version() == held) {
    return;
  } else {
    FollowChange(before);
  }
  // Follows the change of team_, since Fighters() must already give the new members.
  PruneSnapshots();
  onTeamChanged_.Fire();
}

void TeamManager::OnTeamMemberValue(const proto::TeamMemberValue& value) {
  if (!hasTeam_) return;
  const MemberSnapshot member = RoleSnapshotBuilder::GetInstance().FromTeamMember(value);
  const std::int64_t roleId = RoleId(*member);
  LongKeyValueListExtensions::SetValue(memberSnapshots_, roleId, member);
  // The same role can stand in the team and in its company, and both must show the new snapshot.
  for (Members* members : {&team_.teamMemberValues, &company_}) {
    const int place = PlaceIn(*members, roleId);
    if (place >= 0) (*members)[static_cast<std::size_t>(place)] = member;
  }
  // Drops the snapshot stored above again if the role isn't among the present fighters.
  PruneSnapshots();

  CombatModule* hero = FindHero(roleId);
  // Without a hero the new snapshot is kept for later, but the team listeners aren't called.
  if (!hero) return;
  CombatUnit& unit = *hero->GetCombat();
  unit.SetArtifactData(member->encryptionRoleArtifactData);  // the others count it in
  unit.SetRoleState(member->encryptionRoleStateData);
  unit.SetSkills(member->encryptionRoleSkillData);
  unit.SetEquipmentData(member->encryptionRoleEquipmentData);
  // The new data can say that the player now stands elsewhere, so whether the hero shows is
  // decided again.
  PlaceMember(*member, *hero);
  onTeamChanged_.Fire();
}

void TeamManager::PruneSnapshots() {
  // Measured against Fighters(), not the team: while company fights, team members outside it lose
  // their snapshots here.
  std::erase_if(memberSnapshots_,
                [&](const auto& pair) { return PlaceIn(Fighters(), pair.key.Value()) < 0; });
}

std::int64_t TeamManager::RoleId(const EncryptionTeamMemberValue& member) {
  return member.encryptionRoleStateData.id.Value();
}

int TeamManager::PlaceIn(const Members& members, std::int64_t roleId) {
  const auto found = std::ranges::find_if(
      members, [roleId](const MemberSnapshot& member) { return RoleId(*member) == roleId; });
  return found == members.end() ? -1 : static_cast<int>(found - members.begin());
}

void TeamManager::OnTeamInviteData(const proto::TeamInviteData& invitation) {
  const LanguageManager& language = LanguageManager::GetInstance();
  // Only the OK button sends an answer from here. It carries an empty Int32Data, so the message id
  // alone says that the invitation is accepted.
  ConfirmDialog::GetInstance()
      .Create()
      .SetTitle(language.GetWord("提示"))
      .SetContent(engine::Format("{0} {1}", engine::Inert(invitation.inviterolename()),
                                 language.GetWord("邀请你加入队伍,是否接受?")))
      .AddOkButton([] { OrderManager::GetInstance().Send(proto::Int32Data(), EAcceptTeamInvite); },
                   0)
      .SetInvitation(ETeamInviteMember)
      .Show();
}

void TeamManager::OnTeamRecruitData(const proto::TeamRecruitData& data) {
  onRecruitData_.Fire(data);
}

void TeamManager::OnInt64Data(const proto::Int64Data& recruiting) {
  // The number is reduced to yes or no: 0 or less means that the team isn't recruiting.
  onRecruitState_.Fire(recruiting.value() > 0);
}

void TeamManager::OnInt64Array2Data(const proto::Int64Array2Data& statuses) {
  const auto& values = statuses.values();
  // The list holds role id and status by turns: 11, 2, 12, 0 sets role 11 to 2 and role 12 to 0.
  // An odd last value is skipped, and roles not named keep their earlier status.
  for (int i = 0; i + 1 < values.size(); i += 2) memberStatuses_[values[i]] = values[i + 1];
  // Listeners get the whole table, not just the roles that this message named.
  onMemberStatuses_.Fire(memberStatuses_);
}

}  // namespace game
