/*
 * Gathers the topics of the whole server into one list, which holds what each topic's function
 * returned. The list is built at the first call of AllTopics and stays the same from then on, so
 * what a topic function does while it builds its topic happens once. A new topic needs its header
 * here and its line in the list.
 */
#include "server/topics.h"

#include "server/fights/adventures.h"
#include "server/fights/duels.h"
#include "server/fights/dungeons.h"
#include "server/fights/guild_bosses.h"
#include "server/fights/map_battles.h"
#include "server/fights/maps.h"
#include "server/fights/world_bosses.h"
#include "server/hero/artifacts.h"
#include "server/hero/bags.h"
#include "server/hero/buffs.h"
#include "server/hero/cards.h"
#include "server/hero/equipment.h"
#include "server/hero/inventory.h"
#include "server/hero/items.h"
#include "server/hero/mail.h"
#include "server/hero/roles.h"
#include "server/people/accounts.h"
#include "server/people/chat.h"
#include "server/people/friends.h"
#include "server/people/guilds.h"
#include "server/people/matching.h"
#include "server/people/recruiting.h"
#include "server/people/team.h"
#include "server/trade/markets.h"
#include "server/trade/shops.h"

namespace game::server {

// One a line, so that several people can add theirs at a time.
// clang-format off
const std::vector<Topic>& AllTopics() {
  // Built on first use, so it doesn't depend on the order in which the files' globals are set up.
  // The vector copies out of the braces, so a Topic must remain copyable.
  static const std::vector<Topic> topics = {
      AccountTopic(),
      AdventureTopic(),
      ArtifactTopic(),
      BagTopic(),
      BuffTopic(),
      CardTopic(),
      ChatTopic(),
      DuelTopic(),
      DungeonTopic(),
      EquipmentTopic(),
      FriendTopic(),
      GuildBossTopic(),
      GuildTopic(),
      InventoryTopic(),
      ItemTopic(),
      MailTopic(),
      MapBattleTopic(),
      MapTopic(),
      MarketTopic(),
      MatchingTopic(),
      RecruitingTopic(),
      RoleTopic(),
      ShopTopic(),
      TeamTopic(),
      WorldBossTopic(),
  };
  return topics;
}
// clang-format on

}  // namespace game::server
