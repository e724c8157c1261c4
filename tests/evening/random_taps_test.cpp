/*
 * Lets a Monkey loose on a role with plenty of everything, then holds what the server knows of the
 * role against what the client shows. Both sides are turned into maps of plain strings, so the two
 * functions that build them must use the same keys and the same format. The test plays in rounds,
 * each with pushed invitations and chat and, at its end, a cut line and a way back into the world.
 * It passes only if the pictures agree in the end and the monkey has noted no fault.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <cstdint>
#include <cstdlib>
#include <map>
#include <sstream>
#include <string>

#include "core/data/item_template.h"
#include "engine/text/format.h"
#include "evening/monkey.h"
#include "proto/message_ids.h"
#include "server/hero/inventory.h"
#include "stores/inventory.h"
#include "stores/roles.h"
#include "stores/skills.h"
#include "stores/worn_equipment.h"
#include "world/party/team.h"

namespace game {
namespace {

using Picture = std::map<std::string, std::string>;

std::string Say(std::int64_t number) {
  return std::to_string(number);
}

// What the server holds of the role that plays.
Picture PictureOf(server::World& world, std::int64_t id) {
  server::Role& role = world.roles.at(id);
  Picture picture;
  picture["level"] = Say(role.state().level());
  picture["stones"] = Say(role.data.roleinventorydata().spritestones());
  picture["gems"] = Say(world.accounts.at(role.accountId).gems);
  picture["map"] = Say(role.state().mapindex());
  // A companion counts by the key alone, which holds the id.
  for (const server::Role* member : world.TeamOf(role)) picture["with " + Say(member->id())] = "";
  // The key is the id of the single item, the value its index and parameter: id 41 with index 25
  // and parameter 3 becomes "item 41" = "25x3".
  const auto entry = [&](const std::string& place, const proto::ItemData& item) {
    picture[place + Say(item.id())] = Say(item.itemindex()) + "x" + Say(item.itemparam());
  };
  // The four lists share one prefix, so it does not matter in which of them an item lies, while a
  // worn one is kept apart from a carried one.
  for (const auto* list : {&role.data.inventoryitemdata(), &role.data.inventoryequipmentdata(),
                           &role.data.inventorysuppliesdata(), &role.data.inventoryspecialdata()}) {
    for (const proto::ItemData& item : list->itemdata()) entry("item ", item);
  }
  for (const auto& worn : role.data.roleequipmentdata().equipmentvalue()) {
    entry("worn ", worn.equipmentdata());
  }
  for (const auto& skill : role.data.skilldata().roleskillvalues()) {
    picture["skill " + Say(skill.skillindex())] = Say(skill.skilllearnlevel());
  }
  return picture;
}

// The same as the client has it.
Picture PictureOfClient() {
  const InventoryManager& bag = InventoryManager::GetInstance();
  Picture picture;
  picture["level"] = Say(RoleStateManager::GetInstance().CurrentRole()->level.Value());
  picture["stones"] = Say(bag.GetSoulStones());
  picture["gems"] = Say(bag.roleInventoryData().gem());
  for (const MemberSnapshot& member : TeamManager::GetInstance().Team().teamMemberValues) {
    const EncryptionRoleStateData& role = member->encryptionRoleStateData;
    picture["with " + Say(role.id.Value())] = "";
    // The client's map is read from the player's own entry in the team. Without that entry the
    // picture has no map, and the comparison reports it.
    if (role.id.Value() == RoleStateManager::GetInstance().CurrentRole()->id.Value()) {
      picture["map"] = Say(role.mapIndex.Value());
    }
  }
  const auto entry = [&](const std::string& place, const EncryptionItemData& item) {
    picture[place + Say(item.Id.Value())] =
        Say(item.ItemIndex.Value()) + "x" + Say(item.ItemParam.Value());
  };
  for (const auto* list :
       {&bag.GetItems(), &bag.GetEquipments(), &bag.GetSupplies(), &bag.GetSpecials()}) {
    for (const ItemSnapshot& item : *list) entry("item ", *item);
  }
  for (const ItemSnapshot& worn : EquipmentManager::GetInstance().wornEquipments()) {
    entry("worn ", *worn);
  }
  for (const auto& [index, slot] : SkillManager::GetInstance().GetSkillSlots()) {
    picture["skill " + Say(index)] = Say(slot.SkillLearnLevel.Value());
  }
  return picture;
}

// Goes both ways, so that an entry missing on either side is found. A level of 12 against 11 gives
// two lines, "level is 12 on the server" and "level is 11 on the screen"; an entry that only one
// side has gives one.
std::string Difference(const Picture& server, const Picture& client) {
  std::string text;
  const auto compare = [&](const Picture& some, const Picture& others, const char* where) {
    for (const auto& [name, value] : some) {
      const auto other = others.find(name);
      if (other != others.end() && other->second == value) continue;
      text += "\n  " + name + " is " + value + where;
    }
  };
  compare(server, client, " on the server");
  compare(client, server, " on the screen");
  return text;
}

// Enough for most buttons to do what they say.
void MakeRich(GameServer& server) {
  server.With([](server::World& world) {
    for (auto& [id, role] : world.roles) {
      if (role.accountId == 0) continue;
      server::GiveSoulStones(world, role, 5'000'000);
      server::GiveGems(world, role, 5'000);
      for (const auto& item : world.data->itemTemplates) {
        // The list of templates can hold null entries, which are skipped.
        if (item) server::GiveItem(world, role, *item, 3, /*isBound=*/false);
      }
    }
    return 0;
  });
}

// What others send while he plays.
void Disturb(Monkey& monkey) {
  proto::TeamInviteData team;
  // Markup here and in the chat line, which also has a line break, goes through the client's
  // displays; whatever that makes it log counts as a fault.
  team.set_inviterolename("<size=900>Moss");
  proto::GuildInviteData guild;
  guild.set_inviterolename("Wren");
  proto::RoleChatData line;
  line.set_chatname("Flint");
  line.set_chatmsg("<sprite=20> Anybody here?\n");
  const std::int64_t role = RoleStateManager::GetInstance().CurrentRole()->id.Value();
  GameServer& server = monkey.player.server;
  server.Push(role, ETeamInviteMember, team);
  server.Push(role, EGuildInvite, guild);
  server.Push(role, ERoleChat, line);
}

// TAPS=100000 SEED=7 plays longer, and differently.
int Wanted(const char* name, int usual) {
  const char* value = std::getenv(name);
  // A value that is no number becomes 0, and with TAPS at 0 no round is played.
  return value ? std::atoi(value) : usual;
}

TEST(RandomTaps, FindNoFaultAndNoDeadEnd) {
  const int seed = Wanted("SEED", 1);
  Monkey monkey(static_cast<std::uint64_t>(seed));
  MakeRich(monkey.player.server);
  // The usual 1500 make five rounds of 300; 700 would make rounds of 300, 300 and 100. A full
  // round is disturbed five times, at whims 0, 60, 120, 180 and 240.
  for (int left = Wanted("TAPS", 1500); left > 0; left -= 300) {
    for (int i = 0; i < std::min(left, 300); ++i) {
      if (i % 60 == 0) Disturb(monkey);
      monkey.Play();
    }
    monkey.line.CutAfter(10);
    // These whims go on while the line is cut, so ComeBack may have to start from the login
    // screens.
    for (int i = 0; i < 20; ++i) monkey.Play();
    monkey.ComeBack();
  }
  const std::int64_t id = RoleStateManager::GetInstance().CurrentRole()->id.Value();
  std::string difference;
  monkey.player.AwaitLong([&] {  // the line may have been cut just now
    // Both pictures are taken anew at each try, since the client may still be catching up. The
    // result is kept outside the lambda, so that the check below prints what still differed at the
    // last try.
    difference =
        Difference(monkey.player.server.With([&](auto& world) { return PictureOf(world, id); }),
                   PictureOfClient());
    return difference.empty();
  });
  EXPECT_EQ(difference, "");
  EXPECT_THAT(monkey.faults, testing::IsEmpty());
}

}  // namespace
}  // namespace game
