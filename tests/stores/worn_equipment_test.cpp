/*
 * Checks that the store of worn equipment follows the server's messages for whole sets and for
 * single pieces, and that the bag store passes on what it receives. The tests send messages
 * through the test client, then compare the pieces held and the calls of the listeners.
 */
#include "stores/worn_equipment.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <cstdint>
#include <vector>

#include "proto/message_ids.h"
#include "support/test_client.h"

namespace game {
namespace {

using testing::ElementsAre;

proto::RoleEquipmentValue Piece(std::int64_t id, int forgeLevel = 0) {
  proto::RoleEquipmentValue piece;
  piece.mutable_equipmentdata()->set_id(id);
  piece.mutable_equipmentdata()->set_itemextravalue(forgeLevel);
  return piece;
}

std::vector<std::int64_t> WornIds() {
  std::vector<std::int64_t> ids;
  for (const ItemSnapshot& piece : EquipmentManager::GetInstance().wornEquipments()) {
    ids.push_back(piece->Id.Value());
  }
  return ids;
}

TEST(WornEquipment, FollowsTheServerPieceByPiece) {
  TestClient client;
  EquipmentManager& worn = EquipmentManager::GetInstance();
  int changes = 0;
  worn.AddWornEquipmentsListener([&] { ++changes; });

  client.Receive(EEquipmentAdd, Piece(9));  // before the whole set
  EXPECT_THAT(WornIds(), ElementsAre(9));

  proto::RoleEquipmentData all;
  *all.add_equipmentvalue() = Piece(1);
  *all.add_equipmentvalue() = Piece(2);
  // The whole set replaces what was there, so piece 9 is gone from here on.
  client.Receive(EEquipmentList, all);
  client.Receive(EEquipmentAdd, Piece(3));
  proto::Int64Data off;
  off.set_value(1);
  client.Receive(EUnInstallEquipment, off);
  // Taking off a piece that is no longer worn leaves the others alone, and the update of piece 1
  // below does not put it back on.
  client.Receive(EUnInstallEquipment, off);
  client.Receive(EEquipmentUpdate, Piece(2, 5));
  client.Receive(EEquipmentUpdate, Piece(1, 5));
  EXPECT_THAT(WornIds(), ElementsAre(2, 3));
  EXPECT_EQ(worn.wornEquipments()[0]->ItemExtraValue.Value(), 5);
  // Seven messages were received and seven calls are expected, although two of the messages left
  // the pieces as they were.
  EXPECT_EQ(changes, 7);
}

TEST(Bags, AreHandedOnAsTheyCome) {
  TestClient client;
  std::vector<int> rooms;
  BagManager::GetInstance().AddBagDataListener(
      [&](const proto::BagData& bags) { rooms.push_back(bags.bagvalue(0).bagitemslot()); });
  proto::BagData bags;
  bags.add_bagvalue()->set_bagitemslot(12);
  client.Receive(EInventoryBagList, bags);
  // The one entry shows that adding the listener did not call it, as no bags had come by then.
  EXPECT_THAT(rooms, ElementsAre(12));
  EXPECT_EQ(BagManager::GetInstance().bagData().bagvalue_size(), 1);
}

}  // namespace
}  // namespace game
