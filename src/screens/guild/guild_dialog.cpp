/*
 * Shows the player's guild and its members, and sends what the player decides about them. The
 * guild record lives in OwnGuild: Show(guild) and GainExp replace it there, the other methods read
 * it back. AskForGuild raises a flag that lets the next record open the dialog; without it, a
 * record refreshes an open dialog or opens it for a new guild. Member pages travel apart from
 * this, with AskFor requesting and RefreshGuildMember filling the rows.
 */
#include "screens/guild/guild_dialog.h"

#include <algorithm>
#include <cstdint>
#include <utility>

#include "base/time_helper.h"
#include "combat/battle_modes.h"
#include "core/data/data_store.h"
#include "core/rules.h"
#include "core/text/language.h"
#include "engine/text/format.h"
#include "engine/text/markup.h"
#include "net/api_client.h"
#include "net/list_request.h"
#include "net/orders.h"
#include "proto/message_ids.h"
#include "proto/numbers.h"
#include "screens/guild/donation.h"
#include "screens/guild/guild_member_actions.h"
#include "screens/guild/hunter_boss.h"
#include "screens/guild/shared_boss.h"
#include "screens/social/presence.h"
#include "screens/trade/map_shop.h"
#include "stores/own_guild.h"
#include "stores/roles.h"
#include "ui/confirm_dialog.h"
#include "ui/folding.h"
#include "ui/item_pool.h"
#include "ui/notice_dialog.h"
#include "world/party/team.h"

namespace game {

namespace {

GuildOffice OwnOffice(const proto::RoleGuildInfo& guild) {
  return OfficeOf(guild, RoleStateManager::GetInstance().CurrentRole()->id.Value());
}

// A guild that others have ended, or that has sent the player away, is told by his role alone.
bool IsInGuild() {
  // Teammates' guilds don't count, since one member must pass both tests. An empty team gives
  // false.
  return std::ranges::any_of(
      TeamManager::GetInstance().Team().teamMemberValues, [](const MemberSnapshot& member) {
        const EncryptionRoleStateData& role = member->encryptionRoleStateData;
        return RoleStateManager::GetInstance().IsPlayed(role.id.Value()) && !role.guildName.empty();
      });
}

}  // namespace

// --- A member.

void UiGuildMemberItem::OnStart() {
  btClick->on_click.Add([this] {
    // Read at the tap, as the record may have been replaced since the row was filled. Without a
    // guild the tap does nothing.
    const proto::RoleGuildInfo* guild = OwnGuild::GetInstance().GetRoleGuildInfo();
    if (guild) GuildMemberActionDialog::GetInstance().Show(*guild, guildMemberValue_);
  });
}

void UiGuildMemberItem::SetData(const proto::RoleGuildInfo& guild,
                                const proto::GuildMemberValue& member) {
  // Kept as a copy, because the tap comes long after the page's message is gone.
  guildMemberValue_ = member;
  jobIcon->SetSprite(ScriptObjectManager::GetInstance().GetRolePicture(member.rolejobindex(),
                                                                       member.roleskinindex()));
  txLevel->SetText(engine::Format("Lv.{0}", member.rolelevel()));
  txRoleName->SetText(engine::Format("{0}({1}|{2})", engine::Inert(member.rolename()),
                                     member.contributiondaily(), member.contribution()));
  // A time below 1 means none is known, so the label is hidden instead of showing a meaningless
  // date. The conversion takes the value times 1000: 5 becomes 5000.
  const bool hasTime = member.recentonlinetime() >= 1;
  txRecentOnlineTime->object().SetShown(hasTime);
  if (hasTime) {
    const auto seen = TimeHelper::GetInstance().UnixToLocalDate(member.recentonlinetime() * 1000);
    txRecentOnlineTime->SetText(engine::Format("{0:yyyy-M-d HH:mm}", seen));
  }
  ShowPresence(member.isonline(), *onlineIcon, *jobIcon, *btClick);
  // The office comes from the guild's record, not from the member's entry, so rows need a current
  // record to show the right icon.
  const GuildOffice office = OfficeOf(guild, member.roleid());
  iconLeader->SetShown(office == GuildOffice::Leader);
  iconManager->SetShown(office == GuildOffice::Manager);
}

// --- The dialog.

void GuildInfoDialog::SetupDialog() {
  // Starts hidden, because ToggleNoticeEditor flips whatever state it finds.
  inputGuildNotice->object().SetShown(false);
  inputGuildNotice->limit = kLongestGuildNotice;
  btEditNotice->on_click.Add({this, &GuildInfoDialog::ToggleNoticeEditor});
  inputGuildNotice->on_submit.Add({this, &GuildInfoDialog::SubmitNotice});
  btDonate->on_click.Add([] { GuildDonateDialog::GetInstance().Show(); });
  btGuildShop->on_click.Add([this] { MapShopDialog::GetInstance().Show(*guildShopTemplate_); });
  btHunter->on_click.Add([] { GuildHunterBossDialog::GetInstance().Show(); });
  btShareBoss->on_click.Add([] { GuildShareBossDialog::GetInstance().Show(); });
  btMemberList->on_click.Add([this] {
    // Asks for the page last looked at, which need not be the first.
    AskFor(memberPage_);
    ShowMembers(true);
  });
  btCloseMemberList->on_click.Add([this] { ShowMembers(false); });
  btLeft->on_click.Add([this] { AskFor(std::max(memberPage_ - 1, 1)); });
  // No upper bound is needed here: RefreshGuildMember disables this button on the last page.
  btRight->on_click.Add([this] { AskFor(memberPage_ + 1); });
  btExitGuild->on_click.Add([this] { AskToLeave("确定要离开公会吗?", 3000, EExitGuild); });
  btDisbandGuild->on_click.Add([this] { AskToLeave("确定要解散公会吗?", 30000, EDisbandGuild); });
  BattleModes::GetInstance().onFightComes.Add({this, &GuildInfoDialog::Hide});
  const auto hideWithoutGuild = [this] {
    // Team changes come for many reasons; only the loss of the guild closes an open dialog.
    if (object().shown() && !IsInGuild()) Hide();
  };
  TeamManager::GetInstance().AddTeamChangedListener({this, hideWithoutGuild});
}

void GuildInfoDialog::AskForGuild() {
  // Raised only if the request went out. Show(guild) lowers it on use, and the handler below does
  // so otherwise.
  isAskedFor_ = SendForPlayer(ECheckGuildInfo);
  // By then the guild has come, or is lost: what comes later is only news.
  if (isAskedFor_) OrderManager::GetInstance().Ask({this, [this] { isAskedFor_ = false; }});
}

void GuildInfoDialog::Show(const proto::RoleGuildInfo& guild) {
  const proto::RoleGuildInfo* known = OwnGuild::GetInstance().GetRoleGuildInfo();
  // Compared before SetRoleGuildInfo below, which replaces the record that known refers to. Having
  // no earlier record also counts as new.
  const bool isNew = !known || known->guildid() != guild.guildid();
  // Cleared on every path, so that one request opens the dialog at most once.
  const bool isAskedFor = std::exchange(isAskedFor_, false);
  // Another guild or another notice makes the draft stale; the editor loads the new text when next
  // opened.
  if (isNew || known->guildnotice() != guild.guildnotice()) hasDraft_ = false;
  OwnGuild::GetInstance().SetRoleGuildInfo(guild);
  const bool leads = OwnOffice(guild) == GuildOffice::Leader;
  btDisbandGuild->object().SetShown(leads);
  btExitGuild->object().SetShown(!leads);
  txName->SetText(engine::Inert(guild.guildname()));
  txNotice->SetText(guild.guildnotice().empty() ? std::string(Word("暂无公告"))
                                                : engine::Inert(guild.guildnotice()));
  txMemberInfo->SetText(engine::Format("{0} <color=#ccc>/</color> <b>{1}</b>",
                                       guild.guildmembernumber(), guild.guildslots()));
  txRankInfo->SetText(guild.guildrank() < 1 ? "--" : engine::Format("{0}", guild.guildrank()));
  ShowLevel(guild);
  if (object().shown()) {  // what the player looks at stays, and follows
    // Offices may have changed with the record, so the visible page of members is asked for again.
    if (memberListPanel->shown()) AskFor(memberPage_);
    return;
  }
  if (!isNew && !isAskedFor) return;  // the player has closed it meanwhile
  ShowMembers(false);
  Show();
}

void GuildInfoDialog::GainExp(int gain) {
  const proto::RoleGuildInfo* known = OwnGuild::GetInstance().GetRoleGuildInfo();
  if (!known) return;
  // The store hands out a const record, so the gain is added to a copy that then replaces it.
  proto::RoleGuildInfo guild = *known;
  guild.set_guildexp(guild.guildexp() + gain);
  OwnGuild::GetInstance().SetRoleGuildInfo(guild);
  ShowLevel(guild);
  // What the next level brings stands in a new record.
  const bool isFull = slExpBar->value() >= 1;
  // Sent without raising isAskedFor_, so an answer that comes after the player has closed the
  // dialog doesn't open it again.
  if (isFull && object().shown()) HttpApiClient::GetInstance().SendServerCommand(ECheckGuildInfo);
}

void GuildInfoDialog::ShowLevel(const proto::RoleGuildInfo& guild) {
  const std::int64_t level = guild.guildlevel();
  const std::int64_t exp = guild.guildexp();
  // Levels outside the table have no known need, so only the plain experience is shown, with the
  // bar empty below level 1 and full above the last level.
  if (level < 1 || level > static_cast<std::int64_t>(kGuildLevelExp.size())) {
    txLevelInfo->SetText(engine::Format("Lv.{0}({1})", level, exp));
    slExpBar->SetValue(level < 1 ? 0 : 1);
    return;
  }
  // Entry 0 belongs to level 1, so level 3 reads entry 2. With 250 experience and a need of 1000,
  // the ratio is 0.25.
  const std::int64_t need = kGuildLevelExp.at(static_cast<std::size_t>(level - 1));
  const float ratio = static_cast<float>(exp) / static_cast<float>(need);
  txLevelInfo->SetText(engine::Format("Lv.{0}({1}/{2} {3:P})", level, exp, need, ratio));
  slExpBar->SetValue(ratio);
}

void GuildInfoDialog::Hide() {
  BaseDialog::Hide();
  // The editor closes too, but hasDraft_ is left alone, so unsent text is still there at the next
  // opening.
  inputGuildNotice->object().SetShown(false);
}

void GuildInfoDialog::AskToLeave(std::string_view question, int delay, int message) {
  const auto leave = [this, message] {
    // Hides only once the order is out; otherwise the player stays where the button is.
    if (OrderManager::GetInstance().Send(proto::Int32Data(), message)) Hide();
  };
  Ask(*this, Word(question), leave, delay);
}

// --- The notice.

void GuildInfoDialog::ToggleNoticeEditor() {
  const proto::RoleGuildInfo* guild = OwnGuild::GetInstance().GetRoleGuildInfo();
  if (!guild) return;
  if (OwnOffice(*guild) == GuildOffice::Member)
    return Notify(Word("只有会长和管理员能修改公告"), 2000);
  const std::string& notice = guild->guildnotice();
  ShowOrHide(inputGuildNotice->object());
  // Read after the flip: hidden now means that the player has just closed the editor, and text
  // that differs from the notice is still unsent.
  if (!inputGuildNotice->object().shown()) {
    if (inputGuildNotice->text() != notice) Notify(Word("公告还没保存，请点铅笔再按回车键"), 3000);
    return;
  }
  // Loads the notice only for the first opening since it changed. Opened with "A", edited to "AB"
  // and closed, the editor shows "AB" again; once a record brings notice "C", it loads "C".
  if (!std::exchange(hasDraft_, true)) inputGuildNotice->SetText(notice);
  inputGuildNotice->Edit();
}

void GuildInfoDialog::SubmitNotice(const std::string& notice) {
  proto::StringArrayData texts;
  texts.add_values(notice);
  // If the order can't go out, the editor takes the focus back with the text intact.
  if (!OrderManager::GetInstance().Send(texts, EEditGuildNotice)) return inputGuildNotice->Edit();
  inputGuildNotice->object().SetShown(false);
}

// --- The members.

void GuildInfoDialog::ShowMembers(bool members) {
  // The two panels exclude each other, so they are switched together.
  actionPanel->SetShown(!members);
  memberListPanel->SetShown(members);
}

void GuildInfoDialog::AskFor(int page) {
  // Compared before memberPage_ is overwritten. Asking again for the page in view doesn't turn the
  // list state's page.
  if (page != memberPage_) loading->TurnPage();
  memberPage_ = page;
  AskForList(*loading, EGetGuildMember, Number(page));
}

void GuildInfoDialog::RefreshGuildMember(const proto::GuildMemberListData& page) {
  // The answer's page number wins over the one asked for, so the arrows continue from what is
  // really shown.
  memberPage_ = page.pageindex();
  txPageText->SetText(engine::Format("{0}/{1}", page.pageindex(), page.pagemax()));
  // On page 2 of 3 both arrows work; on page 3 of 3 only the left one does.
  btLeft->SetInteractable(page.pageindex() > 1);
  btRight->SetInteractable(page.pageindex() < page.pagemax());
  const proto::RoleGuildInfo* guild = OwnGuild::GetInstance().GetRoleGuildInfo();
  ShowRows<UiGuildMemberItem>(
      uiGuildMemberItemTemplate_, *listParent, page.guildmembervalues(),
      [guild](UiGuildMemberItem& row, const proto::GuildMemberValue& member) {
        // Without a guild an empty record stands in. It is a temporary that ends with this
        // statement, so SetData must not keep a reference to it.
        row.SetData(guild ? *guild : proto::RoleGuildInfo(), member);
      });
}

}  // namespace game
