/*
 * Runs the menu that opens on one guild member. Show copies that member and works out from both
 * offices which buttons appear, while the handlers bound in SetupDialog read the copy when
 * pressed, so they act on whoever was shown last. Removal and handing over the lead pass through
 * AskFirst; the manager's office goes through Appoint, which looks at the guild's current record
 * before it sends.
 */
#include "screens/guild/guild_member_actions.h"

#include <algorithm>
#include <utility>

#include "core/rules.h"
#include "core/text/language.h"
#include "engine/text/markup.h"
#include "net/api_client.h"
#include "net/orders.h"
#include "proto/message_ids.h"
#include "proto/numbers.h"
#include "screens/social/private_chats.h"
#include "stores/own_guild.h"
#include "stores/roles.h"
#include "ui/confirm_dialog.h"
#include "world/party/team.h"

namespace game {

// The leader is tested first and stays Leader even if the managers' list names him too. A role
// that the record doesn't name counts as Member, with no check that it belongs to the guild.
GuildOffice OfficeOf(const proto::RoleGuildInfo& guild, std::int64_t role) {
  if (role == guild.leaderroleid()) return GuildOffice::Leader;
  const bool isManager = std::ranges::count(guild.managerroleids(), role) > 0;
  return isManager ? GuildOffice::Manager : GuildOffice::Member;
}

void GuildMemberActionDialog::SetupDialog() {
  Wire(*btCheckInfo,
       [this] { SendForPlayer(LongNumber(memberValue_.roleid()), ECheckOtherPlayerInfo); });
  Wire(*btTeamInvite, [this] { TeamManager::GetInstance().InviteToTeam(memberValue_.roleid()); });
  Wire(*btRemove, [this] { AskFirst("确定要将他踢出公会吗?", 3000, EGuildKick); });
  Wire(*btTransferLeader, [this] { AskFirst("确定要转让公会吗?", 15000, ETransferGuildLeader); });
  Wire(*btPrivate, [this] {
    PrivateMessageManager::GetInstance().Open(memberValue_.rolename(), memberValue_.roleid());
  });
  // These two aren't bound through Wire, since Appoint must be able to leave the dialog open when
  // the order has to wait.
  btSetManager->on_click.Add([this] { Appoint(GuildOffice::Manager); });
  btCancelManager->on_click.Add([this] { Appoint(GuildOffice::Member); });
}

void GuildMemberActionDialog::Wire(engine::Button& button, engine::Action<> act) {
  button.on_click.Add([this, act = std::move(act)] {
    act();
    Hide();
  });
}

// The same request takes the office back, should it have been given since the dialog was opened.
void GuildMemberActionDialog::Appoint(GuildOffice office) {
  const std::int64_t role = memberValue_.roleid();
  OrderManager& orders = OrderManager::GetInstance();
  if (orders.MustWait(ESetGuildManager)) return;
  const proto::RoleGuildInfo* guild = OwnGuild::GetInstance().GetRoleGuildInfo();
  // Without a guild record nothing can be compared, and the request goes out.
  const bool isDone = guild && OfficeOf(*guild, role) == office;
  if (!isDone) orders.Send(LongNumber(role), ESetGuildManager);
  Hide();
}

void GuildMemberActionDialog::AskFirst(std::string_view question, int delay, int message) {
  // The role id is copied into the answer, so a later Show for somebody else can't change whom it
  // concerns.
  const auto ok = [role = memberValue_.roleid(), message] {
    OrderManager::GetInstance().Send(LongNumber(role), message);
  };
  Ask(Word(question), ok, delay);
}

void GuildMemberActionDialog::Show(const proto::RoleGuildInfo& guild,
                                   const proto::GuildMemberValue& member) {
  memberValue_ = member;
  txName->SetText(engine::Inert(member.rolename()));
  const std::int64_t ownId = RoleStateManager::GetInstance().CurrentRole()->id.Value();
  const bool isOther = member.roleid() != ownId;
  const GuildOffice own = OfficeOf(guild, ownId);
  const GuildOffice other = OfficeOf(guild, member.roleid());
  const bool leads = own == GuildOffice::Leader && isOther;
  btTransferLeader->object().SetShown(leads);
  // Offices compare in the order of the enum: a leader may remove managers and members, a manager
  // members alone. Equal offices fail, which also rules out the player himself.
  btRemove->object().SetShown(own > other);
  btCancelManager->object().SetShown(leads && other == GuildOffice::Manager);
  btSetManager->object().SetShown(leads && other == GuildOffice::Member &&
                                  guild.managerroleids_size() < kMostGuildManagers);
  btPrivate->object().SetShown(isOther);
  btTeamInvite->object().SetShown(isOther);
  Show();
}

}  // namespace game
