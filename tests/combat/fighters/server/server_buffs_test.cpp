/*
 * Checks the requests a TestClient sends on its own as time passes: asking for buff lists by
 * version, and using items whose buff is missing. Server messages are fed in through Receive or
 * the managers' handlers, Steps lets the timers run, and the values sent are read back by message
 * id. The managers are singletons, so each test sets up the data it relies on.
 */
#include "combat/fighters/server_buffs.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <utility>

#include "combat/ai/auto_buff_items.h"
#include "core/data/buff_template.h"
#include "core/data/data_store.h"
#include "core/data/data_template.h"
#include "core/data/item_template.h"
#include "proto/game_data.pb.h"
#include "proto/message_ids.h"
#include "stores/inventory.h"
#include "support/test_client.h"

namespace game {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

// Gathers the values in sending order. Reading does not empty the record, so a later call returns
// the earlier values too, as the growing list of used items below shows.
std::vector<std::int64_t> Values(TestClient& client, std::int32_t id) {
  std::vector<std::int64_t> values;
  for (const auto& message : client.Sent<proto::Int64Data>(id)) values.push_back(message.value());
  return values;
}

TEST(ServerBuffs, AreAskedForByTheVersionHeld) {
  TestClient client;
  client.game().syncStatus = true;
  proto::BuffData list;
  for (const int version : {0, 7, 3}) {  // a lower one counts too
    list.set_version(version);
    // Version 0 stands for the state before a list has arrived, so nothing is received in the
    // first round. Each round of 251 steps sends one request per list. The role's own list is
    // never delivered, and its version stays 0.
    if (version > 0) client.Receive(ERoleGlobalBuffList, list);
    client.Steps(251);
  }
  EXPECT_THAT(Values(client, ERoleGlobalBuffList), ElementsAre(0, 7, 3));
  EXPECT_THAT(Values(client, ERoleBuffList), ElementsAre(0, 0, 0));
}

TEST(AutoBuffItems, AreUsedOneASecondWhileTheirBuffIsMissing) {
  TestClient client;
  auto data = std::make_unique<DataTemplate>();
  for (int i = 0; i < 4; ++i) {
    data->buffTemplates.push_back(std::make_unique<BuffTemplate>());
    data->buffTemplates.back()->index = i;
  }
  ScriptObjectManager::GetInstance().SetDataTemplate(std::move(data));
  // The choices below hold pointers to these locals, which must therefore live until the last
  // Steps.
  ItemTemplate potion, tonic, elixir;
  potion.index = 9001;
  tonic.index = 9002;
  elixir.index = 9003;

  proto::RoleInventoryItemData supplies;
  // Two stacks, 1 and 2, share the potion's index, to show which of them is used up first.
  for (const auto& [id, index] : {std::pair{1, 9001}, {2, 9001}, {3, 9002}, {4, 9003}}) {
    proto::ItemData& item = *supplies.add_itemdata();
    item.set_id(id);
    item.set_itemindex(index);
  }
  InventoryManager::GetInstance().OnRoleInventoryItemData60007(supplies);

  auto& choices = AutoBuffItemManager::GetInstance().buffItemChoices;
  choices[1] = &potion;
  choices[2] = &tonic;
  choices[3] = &elixir;

  proto::BuffData held;
  // The choices are keyed by buff index, so holding buff 3 keeps the elixir from being used at
  // all.
  held.add_buffvalues()->set_buffindex(3);  // the elixir can wait
  BuffManager::GetInstance().OnBuffData32004(held);
  BuffManager::GetInstance().OnBuffData32004(held);
  client.Steps(49);
  EXPECT_THAT(Values(client, EUseItem), IsEmpty());
  client.Steps(2);
  EXPECT_THAT(Values(client, EUseItem), ElementsAre(2));  // the last stack
  // The tonic follows the potion. The potion is not used again within these 200 steps, although no
  // list has reported its buff.
  client.Steps(200);
  EXPECT_THAT(Values(client, EUseItem), ElementsAre(2, 3));
}

}  // namespace
}  // namespace game
