#pragma once

#include <gtest/gtest.h>

#include <cstdint>
#include <string>
#include <string_view>

#include "evening/together/taps.h"
#include "screens/team/other_player.h"
#include "support/together.h"

namespace game {

class UiChatItem;

// Four players who have just entered the world, each under the name of his account.
class Evening : public testing::Test {
 protected:
  Evening();

  // All players, to the same soul power and strength.
  void Raise(int soul_power, int strength);
  // By which the server knows the player's role.
  std::int64_t NumberOf(std::string_view name);

  Together together{{"Alba", "Bruno", "Cleo", "Dora"}};
};

// --- What several of these tests tap.

void SayInChat(Guest& guest, std::string_view text);
// The first line with this text; none: nobody has said it yet.
UiChatItem* FindInChat(Guest& guest, std::string_view text);
// Of whoever has said this in the chat.
OtherPlayerInfoDialog& OpenCard(Guest& guest, std::string_view said);
// Back on the own map, free for something else.
void AwaitHome(Guest& guest);

}  // namespace game
