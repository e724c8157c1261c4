#include "screens/guild/guild_member_actions.h"

#include <algorithm>
#include <utility>

#include "core/text/language.h"
#include "net/api_client.h"
#include "proto/message_ids.h"
#include "proto/numbers.h"
#include "screens/social/private_chats.h"
#include "stores/roles.h"
#include "ui/confirm_dialog.h"
#include "world/party/team.h"

namespace game {

void GuildMemberActionDialog::SetupDialog() {
  Wire(*btCheckInfo, [this] { Send(ECheckOtherPlayerInfo); });
  Wire(*btTeamInvite, [this] { TeamManager::GetInstance().InviteToTeam(memberValue_.roleid()); });
  Wire(*btRemove, [this] { AskFirst("确定要将他踢出公会吗?", 3000, EGuildKick); });
  Wire(*btTransferLeader, [this] { AskFirst("确定要转让公会吗?", 15000, ETransferGuildLeader); });
  Wire(*btPrivate, [this] {
    PrivateMessageManager::GetInstance().Open(memberValue_.rolename(), memberValue_.roleid());
  });
  // Makes a manager, and takes the office back.
  Wire(*btSetManager, [this] { Send(ESetGuildManager); });
  Wire(*btCancelManager, [this] { Send(ESetGuildManager); });
}

void GuildMemberActionDialog::Wire(engine::Button& button, engine::Action<> act) {
  button.on_click.Add([this, act = std::move(act)] {
    act();
    Hide();
  });
}

void GuildMemberActionDialog::Send(int message) {
  HttpApiClient::GetInstance().SendServerMessage(LongNumber(memberValue_.roleid()), message);
}

void GuildMemberActionDialog::AskFirst(std::string_view question, int delay, int message) {
  const auto ok = [role = memberValue_.roleid(), message] {
    HttpApiClient::GetInstance().SendServerMessage(LongNumber(role), message);
  };
  Ask(Word(question), ok, delay);
}

void GuildMemberActionDialog::Show(const proto::RoleGuildInfo& guild,
                                   const proto::GuildMemberValue& member) {
  constexpr int kMostManagers = 4;
  memberValue_ = member;
  const auto isManager = [&](std::int64_t role) {
    return std::ranges::count(guild.managerroleids(), role) > 0;
  };
  const std::int64_t own = RoleStateManager::GetInstance().CurrentRole()->id.Value();
  const bool isOther = member.roleid() != own;
  const bool leads = own == guild.leaderroleid();
  const bool canLead = leads && isOther;
  const bool isAbove =
      isManager(own) && !isManager(member.roleid()) && member.roleid() != guild.leaderroleid();
  btTransferLeader->object().SetShown(canLead);
  btRemove->object().SetShown(leads ? isOther : isAbove);
  btCancelManager->object().SetShown(canLead && isManager(member.roleid()));
  btSetManager->object().SetShown(canLead && !isManager(member.roleid()) &&
                                  guild.managerroleids_size() < kMostManagers);
  btPrivate->object().SetShown(isOther);
  btTeamInvite->object().SetShown(isOther);
  Show();
}

}  // namespace game
