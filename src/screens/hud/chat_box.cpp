/*
 * Holds the chat of the panel: what is read, to whom the player writes and what is sent. Messages
 * from the server and lines made here all pass through AddChatMessage, which files them under the
 * tabs they belong to and redraws the chosen tab if it is concerned. SelectChat stores channel and
 * partner in ChatSettingsHolder, from where ShowChannel draws them and SubmitChat addresses the
 * message. A sent line waits in unheard_ until it comes back as the player's own message or is
 * refused.
 */
#include <cstddef>
#include <string>
#include <string_view>

#include "base/value_animation.h"
#include "core/rules.h"
#include "core/text/language.h"
#include "engine/text/format.h"
#include "engine/text/markup.h"
#include "engine/text/texts.h"
#include "net/listener_registry.h"
#include "net/orders.h"
#include "proto/meanings.h"
#include "proto/message_ids.h"
#include "screens/guild/guild_dialog.h"
#include "screens/hud/in_game_panel.h"
#include "screens/social/chat_row.h"
#include "stores/chat_channel.h"
#include "stores/roles.h"
#include "ui/folding.h"
#include "ui/screen_fit.h"
#include "ui/tabs.h"

namespace game {

namespace {

// Counted for each tab by itself, so a busy channel can't push lines out of a tab that doesn't
// show it.
constexpr std::size_t kLongestChat = 27;

// The values are the numbers of the toggles and also the places in chatLists_, so all three must
// keep the same order.
enum ChatTab { kEverything, kPlayers, kSystem, kTeam, kGuild };

bool BelongsTo(int tab, const proto::RoleChatData& message) {
  // Lines that no player typed carry a negative role id, such as the -1 from AddSystemLine.
  const bool typed = message.roleid() >= 0;
  const std::int32_t channel = message.chattype();
  switch (tab) {
    case kEverything:
      return true;
    case kPlayers:
      return typed;
    case kSystem:
      return !typed;
    case kTeam:
      // Private messages have no tab of their own. One with a target above 0 stands under
      // everything, players and team.
      return typed &&
             (channel == kTeamChat || (channel == kPrivateChat && message.targetroleid() > 0));
    case kGuild:
      return typed && channel == kGuildChat;
    default:
      return false;
  }
}

}  // namespace

void InGamePanel::SetUpChat() {
  OnTabPicked(chatToggles, {this, &InGamePanel::OnChatTabChanged});
  btOpenChatType->on_click.Add({this, [this] { ShowOrHide(*chatTypeTransform); }});
  btGlobalChat->on_click.Add({this, [this] { SelectChat(kWorldChat, {}); }});
  btTeamChat->on_click.Add({this, [this] { SelectChat(kTeamChat, {}); }});
  btGuildChat->on_click.Add({this, [this] { SelectChat(kGuildChat, {}); }});
  inputChat->limit = kLongestChatLine;
  inputChat->on_submit.Add({this, &InGamePanel::SubmitChat});
  // The higher camera shows the field behind the lines, too, and heroes are sent there.
  ScreenFit::GetInstance().onRaise.Add(
      {this, [this](bool isRaised) { chatScroll->SetInteractable(!isRaised); }});

  PrivateMessageManager& partners = PrivateMessageManager::GetInstance();
  partners.SetTabContainer(*btGlobalChat->object().parent(), uiPrivateMsgItemPrefab);
  partners.onPartnerSelected = {this, &InGamePanel::OnPrivateChatOpened};
  partners.onPartnerClosed = {this, &InGamePanel::OnPrivateChatClosed};

  // The channel's name is a translated word, so it has to be written again in the new language.
  LanguageManager::GetInstance().AddChangeLanguageTypeListener(
      {this, [this](LanguageType) { ShowChannel(); }});
  ShowChannel();

  MessageListenerRegistry& messages = MessageListenerRegistry::GetInstance();
  messages.AddTypeListener<proto::RoleChatData>({this, &InGamePanel::AddChatMessage});
  // The listener keeps just a view of the news, which holds because the calls below pass literals.
  // The word is looked up on arrival and so follows the language of that moment.
  const auto listenForNews = [&](std::int32_t id, std::string_view news) {
    messages.AddIdListener<proto::StringArrayData>(
        id,
        {this, [this, news](const proto::StringArrayData& names) { AddNewsLine(names, news); }});
  };
  listenForNews(EServerFriendOnline, "上线了");
  listenForNews(EGuildInviteAccept, "加入了公会");
}

// --- What is read.

void InGamePanel::AddChatMessage(const proto::RoleChatData& message) {
  const bool isOwn = RoleStateManager::GetInstance().IsPlayed(message.roleid());
  // The server's echo settles the line that was waiting, so there is nothing left to give back.
  if (isOwn && message.chatmsg() == unheard_) unheard_.clear();
  for (std::size_t tab = 0; tab < chatLists_.size(); ++tab) {
    if (!BelongsTo(static_cast<int>(tab), message)) continue;
    ChatList& list = chatLists_[tab];
    list.lines.push_back(message);
    if (list.lines.size() <= kLongestChat) continue;
    list.lines.pop_front();
    // The number of the oldest line moves on as that line goes. When the 28th arrives, the other
    // 27 keep their numbers and with them their rows.
    ++list.first;
  }
  if (!BelongsTo(selectedChatTab_, message)) return;
  const engine::Object& lines = chatParent->object();
  if (chatScroll->at_end() || lines.child_count() == 0) return RefreshChatList();
  // Who reads older lines keeps them where they are while the first one goes.
  const auto& latest = *lines.child(lines.child_count() - 1).Find<engine::Box>();
  // The row that was last before the refresh serves as the mark. If it moves from 100 to 60, the
  // list is scrolled by 40. Dropping the oldest line can't remove it, as it is the newest of a
  // full list.
  const float place = latest.world_rect().y;
  RefreshChatList();
  chatScroll->ScrollBy(place - latest.world_rect().y);
}

void InGamePanel::AddSystemLine(std::string text) {
  proto::RoleChatData line;
  line.set_chatname(std::string(Word("系统")));
  line.set_chatmsg(std::move(text));
  // The channel can stay unset, because BelongsTo asks for a typed line before it looks at the
  // channel.
  line.set_roleid(-1);
  AddChatMessage(line);
}

void InGamePanel::AddNewsLine(const proto::StringArrayData& names, std::string_view news) {
  // News is about one person; a message with no name or with several is dropped.
  if (names.values_size() != 1) return;
  AddSystemLine(engine::Format("{0} {1}", engine::Inert(names.values(0)), Word(news)));
}

void InGamePanel::OnChatTabChanged(int tab) {
  selectedChatTab_ = tab;
  // The place reached in the old tab means nothing in the new one.
  chatScroll->SetPosition(0);
  RefreshChatList();
}

void InGamePanel::RefreshChatList() {
  const ChatList& list = chatLists_.at(static_cast<std::size_t>(selectedChatTab_));
  std::int64_t number = list.first;
  {
    // The block ends the life of rows before the layout is rebuilt, so what it does on leaving is
    // still taken in.
    RowRefresh rows(uiChatItemPrefab, &chatParent->object());
    for (const auto& message : list.lines) rows.Row<UiChatItem>(number++).SetData(message);
  }
  // AddChatMessage measures a row as soon as this method returns, so the layout must be up to date
  // by then.
  chatParent->Rebuild();
  chatScroll->Settle();
}

// --- To whom the player writes.

void InGamePanel::SelectChat(int channel, const PrivateChatEntry& partner) {
  // Channel and target are replaced together, so an earlier private partner isn't carried over to
  // another channel.
  ChatSettingsHolder::GetInstance().settings = {channel, partner.roleId};
  ShowChannel();
  chatTypeTransform->SetShown(false);
}

// From the list of friends or the guild, too, which would cover it.
void InGamePanel::OnPrivateChatOpened(const PrivateChatEntry& partner) {
  SelectChat(kPrivateChat, partner);
  GuildInfoDialog::GetInstance().Hide();
  OpenPanelRegistry::GetInstance().Uncover(*this);
}

void InGamePanel::OnPrivateChatClosed(const PrivateChatEntry& partner) {
  const ChatSettings& chosen = ChatSettingsHolder::GetInstance().settings;
  // Closing the chat with somebody else leaves the choice as it is; losing the chosen partner
  // falls back to the world channel.
  if (chosen.chatType == kPrivateChat && chosen.targetRoleId == partner.roleId) {
    SelectChat(kWorldChat, {});
  }
}

void InGamePanel::ShowChannel() {
  struct Look {
    std::size_t picture;
    std::string_view name;
  };
  // The chat type is the index, so the order must follow the channels' numbers. The entry without
  // a name relies on the partner found below.
  constexpr Look kLooks[] = {{0, "全部"}, {1, "队伍"}, {2, {}}, {1, "公会"}};

  const ChatSettings& chosen = ChatSettingsHolder::GetInstance().settings;
  const Look& look = kLooks[chosen.chatType];
  imgChatIcon->SetSprite(sprites.at(look.picture));
  const PrivateChatEntry* partner =
      PrivateMessageManager::GetInstance().FindPartner(chosen.targetRoleId);
  txChatTypeText->SetText(partner ? engine::Inert(partner->roleName)
                                  : std::string(Word(look.name)));
}

// --- What is written.

void InGamePanel::SubmitChat(const std::string& typed) {
  if (typed.empty()) return;
  std::string text = typed;
  // Players can't bring their own line breaks, colours or sizes. Just the listed parts go:
  // "<color=#f00>hi</color>" is sent as "f00>hi".
  for (const char* part : {"\r", "\n", "<color=#", "</color>", "<size=", "</size>"}) {
    text = engine::Replace(text, part, "");
  }
  const ChatSettings& chosen = ChatSettingsHolder::GetInstance().settings;
  proto::RoleChatData message;
  message.set_chatmsg(text);
  message.set_chattype(chosen.chatType);
  message.set_targetroleid(chosen.targetRoleId);
  // If the order isn't taken, the typed text stays in the field to be edited, and no cooldown
  // starts.
  if (!OrderManager::GetInstance().Send(message, ERoleChat, {this, &InGamePanel::ReturnUnheard})) {
    return inputChat->Edit();
  }

  // This must be the text as sent, not as typed, or the echo wouldn't match it in AddChatMessage.
  unheard_ = text;
  inputChat->SetText("");
  chatTypeTransform->SetShown(false);  // it would cover what comes
  // Stays locked until OnChatCooldown is told 0.
  inputChat->SetInteractable(false);
  ValueAnimationSupport::GetInstance().Value2Value(
      3, 0, 0.5f, 3, {this, &InGamePanel::OnChatCooldown}, "ChatCooldown");
}

// Whoever is refused can send it again, or to others.
void InGamePanel::ReturnUnheard() {
  // Anything the player has begun to write since then goes before the refused line.
  if (inputChat->text().empty()) inputChat->SetText(unheard_);
  unheard_.clear();
}

void InGamePanel::OnChatCooldown(float seconds) {
  // The comparison is exact, so the countdown has to end on 0 itself; 0.4 still counts as waiting.
  const bool over = seconds == 0;
  if (over) inputChat->SetInteractable(true);
  if (engine::Label* hint = inputChat->placeholder()) {
    hint->SetText(over ? std::string(Word("请输入..."))
                       : engine::Format("{0}({1:0}s)", Word("输入冷却中..."), seconds));
  }
}

}  // namespace game
