/*
 * Turns a chat message into one line of colour markup and reacts to a tap on it. SetData keeps a
 * copy of the message for the later tap; TextOf picks the layout from the attached item, the
 * sender and the channel, and LinkTo names the item. A negative role number marks a line of the
 * system, whose markup is let through, while the names and words of players pass through
 * engine::Inert first.
 */
#include "screens/social/chat_row.h"

#include <array>
#include <optional>
#include <string>
#include <string_view>

#include "core/data/data_store.h"
#include "core/data/item_template.h"
#include "core/data/item_texts.h"
#include "core/data/role_snapshots.h"
#include "engine/text/format.h"
#include "engine/text/markup.h"
#include "engine/text/texts.h"
#include "engine/ui/box.h"
#include "proto/meanings.h"
#include "screens/items/item_detail.h"
#include "screens/social/chat_sender.h"
#include "screens/social/private_chats.h"
#include "stores/roles.h"

namespace game {

namespace {

// Indexed by the message's chattype, so the order must follow the channel numbers. A player's
// plain line in a channel beyond the table gets no text at all.
constexpr std::array<std::string_view, 4> kNameColours = {"#A8CEFF", "#A8CEFF", "#FF66FF",
                                                          "#33FF33"};

// None when the data has no such item.
std::optional<std::string> LinkTo(const proto::ItemData& item) {
  const ScriptObjectManager& data = ScriptObjectManager::GetInstance();
  const ItemTexts& texts = ItemTexts::GetInstance();
  // The item type decides which table the index belongs to. Equipment shows its forge level, other
  // items their count, as in [Name x3].
  if (item.itemtype() != static_cast<int>(ItemType::Equipment)) {
    const ItemTemplate* known = data.GetItemTemplate(item.itemindex());
    if (!known) return {};
    return texts.ColorizeByRarity(known->rarity,
                                  engine::Format("[{0} x{1}]", known->GetName(), item.itemparam()));
  }
  const EquipmentTemplate* known = data.GetEquipmentTemplate(item.itemindex());
  if (!known) return {};
  const std::string forged =
      texts.FormatForgeLevel(*RoleSnapshotBuilder::GetInstance().FromItemData(item));
  // Trim removes the space that stays behind the name when the forge level is empty.
  return texts.ColorizeByRarity(
      known->rarity,
      engine::Format("[{0}]", engine::Trim(engine::Format("{0} {1}", known->GetName(), forged))));
}

bool IsOwn(const proto::RoleChatData& message) {
  return RoleStateManager::GetInstance().IsPlayed(message.roleid());
}

// To whom the player wrote a private line: the name, or the number of a role without one.
std::string PartnerOf(const proto::RoleChatData& message) {
  const std::string* name = PrivateMessageManager::GetInstance().GetName(message.targetroleid());
  return name ? engine::Inert(*name) : engine::Format("{0}", message.targetroleid());
}

// None for a channel that is none.
std::optional<std::string> TextOf(const proto::RoleChatData& message) {
  const bool fromSystem = message.roleid() < 0;
  const std::string name = fromSystem ? message.chatname() : engine::Inert(message.chatname());
  const std::string text = fromSystem ? message.chatmsg() : engine::Inert(message.chatmsg());
  // A negative channel would become a huge number here and so count as unknown.
  const auto channel = static_cast<std::size_t>(message.chattype());
  const bool known = channel < kNameColours.size();

  constexpr char kNamed[] = "<color={0}>[{1}]</color>{2}";
  constexpr char kColoured[] = "<color={0}>[{1}]{2}</color>";
  // Items are tested first, so such a line is shown for any sender and channel, with a colour of
  // its own for unknown channels. Only the first item is linked; if the data lacks it, the
  // message's text takes its place.
  if (message.items_size() > 0) {
    return engine::Format(kNamed, known ? kNameColours[channel] : "#AbCEFF", name,
                          LinkTo(message.items(0)).value_or(text));
  }
  if (fromSystem) return engine::Format(kNamed, "#FFD500", name, text);
  if (!known) return {};
  if (channel == kWorldChat) return engine::Format(kNamed, kNameColours[channel], name, text);
  // The player's own private line names the receiver instead of the writer. In the pattern the
  // first > closes the tag and the other two are shown: "hi" to role 42, whose name is not known,
  // reads >>[42]hi. A private line from somebody else falls through to the last return.
  if (channel == kPrivateChat && IsOwn(message)) {
    return engine::Format("<color={0}>>>[{1}]{2}</color>", kNameColours[channel],
                          PartnerOf(message), text);
  }
  return engine::Format(kColoured, kNameColours[channel], name, text);
}

}  // namespace

void UiChatItem::OnCreate() {
  button->on_click.Add({this, &UiChatItem::OnClick});
}

// An item opens its details, somebody else's words what can be done with him.
void UiChatItem::OnClick() {
  // The item is tested before the sender, so items in the player's own lines and in those of the
  // system open as well.
  if (chatData_.items_size() > 0) {
    ItemDetailManager::GetInstance().ShowChatItemDetail(
        RoleSnapshotBuilder::GetInstance().FromItemData(chatData_.items(0)));
  } else if (chatData_.roleid() >= 0 && !IsOwn(chatData_)) {
    UnKnowRoleDialog::GetInstance().Show(chatData_);
  }
}

void UiChatItem::SetData(const proto::RoleChatData& message) {
  chatData_ = message;
  if (const auto text = TextOf(message)) txMsg->SetText(*text);
  // Comes after SetText, because the height has to follow the new text.
  engine::Box::Of(*this).Rebuild();
}

}  // namespace game
