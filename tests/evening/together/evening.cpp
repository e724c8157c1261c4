/*
 * Brings four players into the world and gives the tests their common steps: raising the roles,
 * speaking and searching in the chat, opening a player's card and waiting until the own map is
 * free. Changes are made on the server and then awaited on the clients, since a message needs some
 * steps to arrive. The card is reached through a line of chat, so somebody must have said the text
 * before OpenCard looks for it.
 */
#include "evening/together/evening.h"

#include "proto/message_ids.h"
#include "screens/social/chat_row.h"
#include "screens/social/chat_sender.h"
#include "server/base/members.h"
#include "stores/roles.h"
#include "world/travel/map_entry.h"

namespace game {

Evening::Evening() {
  together.All(&EnterWorld);
}

void Evening::Raise(int soul_power, int strength) {
  together.Serve([=](GameServer& server) {
    server.With([=](server::World& world) {
      for (auto& [id, role] : world.roles) {
        // Roles without an account keep their values.
        if (role.accountId == 0) continue;
        role.state().set_level(10);
        role.state().set_unlock_level(soul_power);
        role.state().set_strength(strength);
        world.Send(role, ERoleAddAbility, role.state());
        server::SendMember(world, role);
      }
    });
  });
  together.All([=](Guest& guest) {
    // The soul power travels as the unlock level, and its arrival shows that the client has the
    // message.
    guest.Await([=] {
      return RoleStateManager::GetInstance().CurrentRole()->unlockLevel.Value() == soul_power;
    });
    guest.Steps(150);  // the heroes change behind the curtain
  });
}

std::int64_t Evening::NumberOf(std::string_view name) {
  // Tell hands back text, so the number goes through a string and is parsed again here.
  return std::stoll(together.Tell(name, [](Guest&) {
    return std::to_string(RoleStateManager::GetInstance().CurrentRole()->id.Value());
  }));
}

void SayInChat(Guest& guest, std::string_view text) {
  guest.Tap(*guest.Find<InGamePanel>().inputChat);
  guest.Type(text);
}

UiChatItem* FindInChat(Guest& guest, std::string_view text) {
  const engine::Object& lines = guest.Find<InGamePanel>().chatParent->object();
  for (std::size_t i = 0; i < lines.child_count(); ++i) {
    auto* line = lines.child(i).Find<UiChatItem>();
    // Children that are not chat lines give null and are passed over; the text may be a part of
    // the line.
    if (line && line->txMsg->text().find(text) != std::string::npos) return line;
  }
  return nullptr;
}

OtherPlayerInfoDialog& OpenCard(Guest& guest, std::string_view said) {
  const auto find = [&] { return FindInChat(guest, said); };
  guest.Await([&] { return find() && guest.CanTap(*find()->button); });
  guest.Tap(*find()->button);
  guest.Steps(2);
  guest.Tap(*UnKnowRoleDialog::GetInstance().btCheckInfo);
  OtherPlayerInfoDialog& card = OtherPlayerInfoDialog::GetInstance();
  guest.Await([&] { return card.object().shown(); });
  guest.Steps(2);
  return card;
}

void AwaitHome(Guest& guest) {
  const engine::Control& anything = *guest.Find<InGamePanel>().btRelation;
  int quiet = 0;  // the server's answer and the curtain may still come
  guest.AwaitLong([&] {
    const bool isFree = !MapEntryManager::GetInstance().IsBusy() && guest.CanTap(anything);
    // Counts checks in a row: a single busy one sets it back to 0, and only the 251st free one
    // ends the wait.
    quiet = isFree ? quiet + 1 : 0;
    return quiet > 250;
  });
}

}  // namespace game
