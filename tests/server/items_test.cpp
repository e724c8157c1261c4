/*
 * Checks what a hero can do with his belongings: using, selling, crafting, wearing, forging and
 * repairing them, and receiving them as rewards, mail or gifts for a code. Each test starts with
 * one raised hero, puts things into his bags straight through the server's own functions, then
 * sends requests as his client would and compares the kinds and contents of the replies. Helpers
 * that give things fetch the resulting messages at once, so these don't mix with the replies under
 * test. The clock `now` is in milliseconds, while times inside messages are in seconds. Start
 * restarts the server, after which a device has to reconnect.
 */
#include <vector>

#include "core/data/item_template.h"
#include "server/hero/inventory.h"
#include "server/hero/rewards.h"
#include "server_test.h"

namespace game {
namespace {

using testing::AllOf;
using testing::Contains;
using testing::ElementsAre;
using testing::IsSupersetOf;
using testing::Not;
using testing::Pair;

// Indexes into itemTemplates.
constexpr int kPotion = 1;
constexpr int kStone = 5;
constexpr int kFeather = 20;
constexpr int kBox = 24;
constexpr int kBag = 26;
constexpr int kFirstBook = 577;
constexpr int kStoneGem = 792;

// Indexes into equipmentTemplates, a table of its own: 1 is a sword here and a potion above, so a
// number alone doesn't tell what is meant.
constexpr int kSword = 1;
constexpr int kPet = 6;
constexpr int kNecklace = 11;  // never sure to be forged
constexpr int kBetterSword = 15;

class ItemsTest : public ServerTest {
 protected:
  void SetUp() override {
    ServerTest::SetUp();
    ann = Join("Ann");
    Raise(*ann);
  }

  // Goes past requests and their conditions, and then empties the queue, so that a following Ask
  // returns just its own replies.
  void Give(int item, int count = 1) {
    WithRole(*ann, [&](server::World& world, server::Role& role) {
      server::GiveItem(world, role, *world.data->itemTemplates[item], count, false);
    });
    ann->Hear();
  }
  // Returns its entry.
  proto::ItemData GivePiece(int piece) {
    // The piece just given is the newest EInventoryItemAdd, which the Hear below has to fetch
    // before Last can read it.
    WithRole(*ann, [&](server::World& world, server::Role& role) {
      server::GiveItem(world, role, *world.data->equipmentTemplates[piece], 1, false);
    });
    ann->Hear();
    return ann->Last<proto::ItemData>(EInventoryItemAdd);
  }

  int Count(int item) {
    return WithRole(*ann, [&](server::World& world, server::Role& role) {
      return server::CountItem(role, *world.data->itemTemplates[item]);
    });
  }

  // The entry of an item that is no equipment.
  proto::ItemData Find(int item) {
    // Looks through the three pockets for the first entry with this index. Equipment is left out,
    // since its indexes overlap with those of items. The result is a copy that doesn't follow
    // later changes, and an empty entry if nothing is found.
    return WithRole(*ann, [&](server::World&, server::Role& role) {
      const proto::RoleData& data = role.data;
      for (const auto* pocket : {&data.inventoryitemdata(), &data.inventorysuppliesdata(),
                                 &data.inventoryspecialdata()}) {
        for (const proto::ItemData& entry : pocket->itemdata()) {
          if (entry.itemindex() == item) return entry;
        }
      }
      return proto::ItemData();
    });
  }

  // Looks the entry up anew each time, because the request names an id and not a kind of item.
  std::vector<int> Use(int item) { return ann->Ask(EUseItem, LongNumber(Find(item).id())); }
  // The entry may be older than what the server holds: tests forge the same piece repeatedly with
  // the entry they got when it was given.
  std::vector<int> Forge(const proto::ItemData& piece, int type = 1) {
    proto::ForgeV2 wanted;
    wanted.set_forgetype(type);
    *wanted.mutable_itemdata() = piece;
    return ann->Ask(EForgeEquipmentV2, wanted);
  }

  std::unique_ptr<Device> ann;
};

TEST_F(ItemsTest, ANewRoleHasSomethingToBeginWith) {
  // Other tests count on these ten stones, for example when forging leaves 7 of them.
  EXPECT_EQ(Count(kStone), 10);
  EXPECT_EQ(Count(kFirstBook), 1);
  ann->Ask(EInventoryInfo);
  const auto pieces = ann->Last<proto::RoleInventoryItemData>(EInventoryEquipmentList);
  ASSERT_EQ(pieces.itemdata_size(), 1);
  EXPECT_EQ(pieces.itemdata(0).itemindex(), kSword);
}

TEST_F(ItemsTest, UsesWhatIsOfUse) {
  // The book was the only one, so its entry is deleted and not updated; the skill and the notice
  // follow.
  EXPECT_THAT(Use(kFirstBook), ElementsAre(EDeleteItem, ERoleAddSkill, EServerTargetMsg));
  EXPECT_EQ(ann->Last<proto::RoleSkillValue>(ERoleAddSkill).skillunlocklevel(), 2);
  Give(kFirstBook);
  EXPECT_THAT(Use(kFirstBook), ElementsAre(EServerTargetMsg));  // nothing left to learn from it
  EXPECT_THAT(Use(kStone), ElementsAre(EServerTargetMsg));

  Give(kBox);
  EXPECT_THAT(Use(kBox), AllOf(Contains(EDeleteItem), Contains(EInventoryItemAdd)));
  // Ten stones from the beginning and at least five from the box.
  EXPECT_GE(Count(kStone), 15);
}

TEST_F(ItemsTest, PotionsEndAndAreDrunkAgain) {
  Give(kPotion, 4);
  // Three of the four potions remain, so the entry is updated and not deleted.
  EXPECT_THAT(Use(kPotion), ElementsAre(EInventoryItemUpdate, ERoleBuffList, ERefreshTeamMember));
  Use(kPotion);
  const auto buffs = ann->Last<proto::BuffData>(ERoleBuffList);
  ASSERT_EQ(buffs.buffvalues_size(), 1);
  // Two potions make one buff of twice the length: 600 seconds each, 1200 together.
  EXPECT_EQ(buffs.buffvalues(0).buffovertime(), now / 1000 + 1200);
  // Back to milliseconds, and exactly to the end: at that moment the buff is already over.
  now = buffs.buffvalues(0).buffovertime() * 1000;
  EXPECT_THAT(ann->Hear(), ElementsAre(ERoleBuffList, ERefreshTeamMember));
  EXPECT_EQ(ann->Last<proto::BuffData>(ERoleBuffList).buffvalues_size(), 0);
  EXPECT_GT(ann->Last<proto::BuffData>(ERoleBuffList).version(), buffs.version());

  ann->Ask(EGetRoleVipLeftTimes, Number(1));
  // The reply pairs the number asked for with the days left, 7 here; below, the clock passes these
  // to end the card.
  EXPECT_THAT(ann->Last<proto::Int32Array2Data>(EGetRoleVipLeftTimes).values(), ElementsAre(1, 7));
  ann->Ask(ERoleAddAutoBuffPotion, Number(kPotion));
  // Of four potions two were drunk by hand, and choosing the potion for automatic use drinks a
  // third at once.
  EXPECT_EQ(Count(kPotion), 1);
  // One second more than a potion lasts. The first hearing after such a jump drinks nothing, the
  // second drinks the last potion.
  now += 601'000;
  EXPECT_THAT(ann->Hear(), Not(Contains(EDeleteItem))) << "nobody may have been there";
  EXPECT_THAT(ann->Hear(), Contains(EDeleteItem));
  EXPECT_EQ(Count(kPotion), 0);
  EXPECT_EQ(Count(kFirstBook), 1) << "which is no potion";

  now += 7 * 86'400'000;  // the card is over
  Give(kPotion);
  // Automatic drinking took the second hearing above, so this gives it the same chance before
  // checking that the potion is still there.
  for (int i = 0; i < 2; ++i) ann->Hear();
  EXPECT_EQ(Count(kPotion), 1);
}

// Time doesn't pass for a hero who sleeps, so it does before he hears anything.
TEST_F(ItemsTest, APotionThatEndsWhileNobodyIsThereEndsUnheard) {
  // Bea's requests keep the server busy while Ann is away.
  const auto bea = Join("Bea");
  Give(kPotion, 30);
  for (int i = 0; i < 30; ++i) Use(kPotion);  // for five hours
  Cut(*ann);
  for (int i = 0; i < 2; ++i) {
    // Two steps of three hours go past the five hours that 30 potions of 600 seconds last.
    now += 3 * 3'600'000;
    bea->Hear();
  }
  EXPECT_THAT(ann->Ask(ERoleJoinGame, Number(kStart)), Not(Contains(ERoleBuffList)));
  ann->Ask(ERoleBuffList, LongNumber(0));
  EXPECT_EQ(ann->Last<proto::BuffData>(ERoleBuffList).buffvalues_size(), 0);
}

TEST_F(ItemsTest, PotionsAreDrunkByThemselvesUnlessLockedAndUntilToldOtherwise) {
  Give(kPotion, 3);
  // Locks or, when called again, unlocks, and then hears what follows from it.
  const auto lock = [&] {
    ann->Ask(ELockItem, LongNumbers({Find(kPotion).id(), Find(kPotion).itemtype()}));
    ann->Hear();
  };
  lock();
  // A locked potion can be chosen, but none is drunk, so three remain.
  EXPECT_THAT(ann->Ask(ERoleAddAutoBuffPotion, Number(kPotion)), ElementsAre(EServerMsg));
  EXPECT_THAT(ann->Last<proto::CommonResponse>(EServerMsg).msgstring(),
              testing::HasSubstr("自动使用: "));
  EXPECT_EQ(Count(kPotion), 3);
  lock();
  // Unlocking is enough for the first one to be drunk, with no further request.
  EXPECT_EQ(Count(kPotion), 2);
  // Choosing the same potion again ends its automatic use; that is why two are left after the next
  // 601 seconds.
  EXPECT_THAT(ann->Ask(ERoleAddAutoBuffPotion, Number(kPotion)), ElementsAre(EServerTargetMsg));
  now += 601'000;
  for (int i = 0; i < 2; ++i) ann->Hear();
  EXPECT_EQ(Count(kPotion), 2);
}

TEST_F(ItemsTest, RewardsThatAFullBagCannotTakeGatherInOneMail) {
  // One reward is a pet and two feathers, given straight to the role.
  const auto win = [&] {
    WithRole(*ann, [](server::World& world, server::Role& role) {
      server::Reward reward;
      reward.items = {{world.data->equipmentTemplates[kPet].get(), 1, false},
                      {world.data->itemTemplates[kFeather].get(), 2, false}};
      server::GiveReward(world, role, reward);
    });
  };
  // Counts free slots from what is held at the time of the call, so it has to be called again
  // after the bags change.
  const auto leaveRoom = [&](int pieces, int items) {
    WithRole(*ann, [&](server::World&, server::Role& role) {
      proto::RoleInventoryData& slots = *role.data.mutable_roleinventorydata();
      slots.set_equipmentslot(role.data.inventoryequipmentdata().itemdata_size() + pieces);
      slots.set_itemslot(role.data.inventoryitemdata().itemdata_size() + items);
    });
  };
  // How much of what waits in the mail, which is claimed then.
  const auto claim = [&] {
    // Lists what waited before it was claimed. What a claim took is therefore seen in the next
    // call.
    ann->Ask(ERoleMail);
    const auto mailbox = ann->Last<proto::RoleMail>(ERoleMail);
    std::vector<std::pair<int, int>> waiting;
    for (const proto::RoleMailValue& mail : mailbox.rolemailvalues()) {
      // The title is in Italian because of the language set below. Other mails, such as the
      // welcome, are neither counted nor claimed.
      if (mail.mailtitle() != "Ricompense") continue;
      for (const auto& item : mail.rolemailitemvalue()) {
        waiting.emplace_back(item.itemindex(), item.itemnum());
      }
      ann->Ask(ERoleObtainMail, LongNumber(mail.id()));
    }
    return waiting;
  };
  ann->language = static_cast<int>(LanguageType::IT) + 1;
  leaveRoom(0, 0);
  // Three rewards on three days, with a restart after each, gather as 3 pets and 6 feathers in a
  // single mail.
  for (int day = 0; day < 3; ++day) {
    win();
    now += 86'400'000;
    Start();
    ann->Reconnect();
  }
  leaveRoom(2, 0);
  // With two free slots for pieces and none for items, this claim takes two pets; one pet and the
  // feathers stay, as the next call shows.
  EXPECT_THAT(claim(), ElementsAre(Pair(kPet, 3), Pair(kFeather, 6)));
  EXPECT_THAT(claim(), ElementsAre(Pair(kPet, 1), Pair(kFeather, 6)));
  leaveRoom(0, 1);
  win();  // one slot takes all feathers
  // The new pet joined the one waiting, while the two new feathers went into the bag. This claim
  // adds the six to their stack, which makes 8.
  EXPECT_THAT(claim(), ElementsAre(Pair(kPet, 2), Pair(kFeather, 6)));
  EXPECT_EQ(Count(kFeather), 8);
  leaveRoom(2, 0);
  EXPECT_THAT(claim(), ElementsAre(Pair(kPet, 2)));
  EXPECT_THAT(claim(), testing::IsEmpty());
  leaveRoom(0, 0);
  // Though no item slot is free, the feathers go onto the stack in the bag, so the pet alone is
  // mailed.
  win();
  EXPECT_THAT(claim(), ElementsAre(Pair(kPet, 1)));
}

TEST_F(ItemsTest, TellsOfEachPieceThatGoesToTheMail) {
  WithRole(*ann, [](server::World&, server::Role& role) {
    role.data.mutable_roleinventorydata()->set_equipmentslot(0);
    role.data.mutable_roleinventorydata()->set_itemslot(0);
  });
  const auto win = [this](int piece) {
    WithRole(*ann, [piece](server::World& world, server::Role& role) {
      server::Reward reward;
      // With 0 the reward is a feather alone.
      if (piece > 0) reward.items = {{world.data->equipmentTemplates[piece].get(), 1, false}};
      reward.items.push_back({world.data->itemTemplates[kFeather].get(), 1, false});
      server::GiveReward(world, role, reward);
    });
    return ann->Hear();
  };
  const std::string text = "背包已满，奖励已寄到邮箱";
  const auto told = [this] {
    return ann->Last<proto::NoticeData>(EServerNoticeMsg).noticecontent();
  };
  EXPECT_THAT(win(0), ElementsAre(EServerNoticeMsg));
  EXPECT_EQ(told(), text);
  // Another feather shortly after the first notice goes to the mail silently.
  EXPECT_THAT(win(0), testing::IsEmpty());
  // Pieces are told of even so, by an index that is added to the text.
  for (const int piece : {kPet, kBetterSword}) {
    EXPECT_THAT(win(piece), ElementsAre(EServerNoticeMsg));
    EXPECT_EQ(told(), text + ": [eq:" + std::to_string(piece) + "]");
  }
  // Five minutes later a mere feather is worth a notice again.
  now += 300'000;
  EXPECT_THAT(win(0), ElementsAre(EServerNoticeMsg));
}

TEST_F(ItemsTest, SellsWhatIsNotLocked) {
  const proto::ItemData stones = Find(kStone);
  // The same pair of id and type names the stones for locking and for selling. Locking again
  // unlocks, which is what makes the second sale succeed.
  const auto named = LongNumbers({stones.id(), stones.itemtype()});
  EXPECT_THAT(ann->Ask(ELockItem, named), ElementsAre(EInventoryItemUpdate));
  EXPECT_THAT(ann->Ask(EDeleteItem, named), ElementsAre(EServerTargetMsg));
  ann->Ask(ELockItem, named);
  EXPECT_THAT(ann->Ask(EDeleteItem, named), ElementsAre(EDeleteItem, EInventoryInfo));
  EXPECT_EQ(ann->Last<proto::RoleInventoryData>(EInventoryInfo).spritestones(), 1'000'020);

  const proto::ItemData pet = GivePiece(kPet);
  const auto setSlots = [&](int slots) {
    WithRole(*ann, [&](server::World&, server::Role& role) {
      role.data.mutable_roleinventorydata()->set_itemslot(slots);
    });
  };
  // A pet is paid for in feathers, which need a slot of their own. The sale is refused as a whole,
  // so the pet is still there to be sold after slots are added.
  setSlots(0);
  EXPECT_THAT(ann->Ask(EDeleteItem, LongNumbers({pet.id(), 0})), ElementsAre(EServerTargetMsg))
      << "no room for what is paid";
  setSlots(30);
  ann->Ask(EDeleteItem, LongNumbers({pet.id(), 0}));
  EXPECT_EQ(Count(kFeather), 3);
}

TEST_F(ItemsTest, CraftsFromWhatIsThere) {
  // Reads the first recipe from the server's own data as pairs of index and count, so the test
  // follows changes to that recipe.
  const auto recipe = server->With([](server::World& world) {
    const CombineTargetDetail& first = world.data->combineTargetDetails[0];
    std::vector<std::pair<int, int>> materials;
    for (const MaterialItem& material : first.materialItems) {
      materials.emplace_back(material.itemTemplate->index.Value(), material.requireNum.Value());
    }
    return materials;
  });
  EXPECT_THAT(ann->Ask(ECombineItem, Number(0)), ElementsAre(EServerMsg));
  EXPECT_EQ(ann->Last<proto::CommonResponse>(EServerMsg).msgstring(), "柳枝不足");
  // Gives the amounts for crafting once, which is why a second attempt lacks material again.
  for (const auto& [item, count] : recipe) Give(item, count);
  EXPECT_THAT(ann->Ask(ECombineItem, Number(0)),
              IsSupersetOf({EInventoryInfo, EDeleteItem, EInventoryItemAdd}));
  EXPECT_THAT(ann->Ask(ECombineItem, Number(0)), ElementsAre(EServerMsg));
}

TEST_F(ItemsTest, ABetterWeaponTakesThePlaceOfTheOldOne) {
  // Counts recipes, not pieces: recipe 5 yields kBetterSword, whose own index is 15.
  constexpr int kHeronSword = 5;  // a recipe
  GivePiece(kSword);
  Give(6, 12);
  Give(906);
  WithRole(*ann, [](server::World&, server::Role& role) {
    // As many slots as pieces, so the bag is full. The new sword fits because the old one is used
    // up as material.
    role.data.mutable_roleinventorydata()->set_equipmentslot(
        role.data.inventoryequipmentdata().itemdata_size());
  });
  ann->Ask(ECombineItem, Number(kHeronSword));
  EXPECT_EQ(ann->Last<proto::ItemData>(EInventoryItemAdd).itemindex(), kBetterSword);
}

TEST_F(ItemsTest, SaysWhichLimitIsReached) {
  constexpr int kNoRoom = 19;
  constexpr int kSoldOut = 20;
  const auto notice = [this] { return ann->Last<proto::Int32Data>(EServerTargetMsg).value(); };
  // The eleventh offer is one too many. The notice is read after the loop, so it belongs to the
  // last request.
  for (int i = 0; i < 11; ++i) {
    proto::ExPutOnTheShelfData offer;
    *offer.mutable_itemdata() = GivePiece(kPet);
    offer.set_price(1);
    ann->Ask(EExPutOnTheShelf, offer);
  }
  EXPECT_EQ(notice(), kNoRoom);
  for (int i = 0; i < 4; ++i) ann->Ask(EShopBuyItem, Numbers({5, kPotion, 2}));
  EXPECT_EQ(notice(), kSoldOut);
  for (int i = 0; i < 5; ++i) {
    Give(kBag);
    // Each bag has an id of its own, so it is looked up again after it was given. The last one
    // meets the same notice as the full shelf.
    ann->Ask(EWearBag, LongNumber(Find(kBag).id()));
  }
  EXPECT_EQ(notice(), kNoRoom);
}

TEST_F(ItemsTest, CraftingTakesTheLeastForgedPieceThatIsFree) {
  std::vector<std::int64_t> swords;
  // The piece at level 0 is the lowest but gets locked. Of the other two, 9 and 3, the lower has
  // to go, which is swords[2].
  for (const int level : {9, 0, 3}) {
    swords.push_back(GivePiece(kBetterSword).id());
    WithRole(*ann, [&](server::World&, server::Role& role) {
      auto& pieces = *role.data.mutable_inventoryequipmentdata()->mutable_itemdata();
      // The piece just given is the last in the list.
      pieces.rbegin()->set_itemextravalue2(level);
      pieces.rbegin()->set_islocked(level == 0);
    });
  }
  WithRole(*ann, [](server::World& world, server::Role& role) {
    EXPECT_TRUE(server::TakeItems(world, role, *world.data->equipmentTemplates[kBetterSword], 1));
  });
  ann->Hear();
  EXPECT_EQ(ann->Last<proto::Int64Array2Data>(EDeleteItem).values(0), swords[2]);
}

TEST_F(ItemsTest, BagsAddSlotsWhileTheyAreWorn) {
  Give(kBag);
  // Kept, because a worn bag is no longer among the items that Find searches, while the same id
  // serves to take it off.
  const std::int64_t id = Find(kBag).id();
  EXPECT_THAT(ann->Ask(EWearBag, LongNumber(id)),
              ElementsAre(EDeleteItem, EInventoryBagList, EInventoryInfo));
  EXPECT_EQ(ann->Last<proto::RoleInventoryData>(EInventoryInfo).equipmentslot(), 30);
  // With the sword from the beginning these make 26 pieces. They fit into 30 slots but not into
  // the 20 that would remain without the bag, so it can't be taken off until they are gone.
  for (int i = 0; i < 25; ++i) GivePiece(kSword);
  EXPECT_THAT(ann->Ask(EUnWearBag, LongNumber(id)), ElementsAre(EServerTargetMsg));
  WithRole(*ann, [](server::World&, server::Role& role) {
    role.data.mutable_inventoryequipmentdata()->clear_itemdata();
  });
  EXPECT_THAT(ann->Ask(EUnWearBag, LongNumber(id)),
              ElementsAre(EInventoryItemAdd, EInventoryBagList, EInventoryInfo));
  EXPECT_EQ(ann->Last<proto::RoleInventoryData>(EInventoryInfo).equipmentslot(), 20);
}

TEST_F(ItemsTest, OnePieceIsWornInEachSlot) {
  const proto::ItemData sword = GivePiece(kSword);
  const proto::ItemData better = GivePiece(kBetterSword);
  // The piece is added to what is worn before it is deleted from the bag.
  EXPECT_THAT(ann->Ask(EInstallEquipment, sword),
              ElementsAre(EEquipmentAdd, EDeleteItem, ERefreshTeamMember));
  const int hunting =
      ann->Last<proto::TeamMemberValue>(ERefreshTeamMember).statedata().attackpower();
  // The old sword goes back into the bag first, and then the new one takes its place.
  EXPECT_THAT(ann->Ask(EInstallEquipment, better),
              ElementsAre(EInventoryItemAdd, EUnInstallEquipment, EEquipmentAdd, EDeleteItem,
                          ERefreshTeamMember));
  const auto member = ann->Last<proto::TeamMemberValue>(ERefreshTeamMember);
  ASSERT_EQ(member.roleequipmentdata().equipmentvalue_size(), 1);
  EXPECT_GT(member.statedata().attackpower(), hunting);
  EXPECT_THAT(ann->Ask(ELockEquipment, LongNumber(better.id())), ElementsAre(EEquipmentUpdate));
  // The lock doesn't keep a worn piece from being taken off. A second attempt finds it no longer
  // worn.
  EXPECT_THAT(ann->Ask(EUnInstallEquipment, LongNumber(better.id())),
              ElementsAre(EInventoryItemAdd, EUnInstallEquipment, ERefreshTeamMember));
  EXPECT_THAT(ann->Ask(EUnInstallEquipment, LongNumber(better.id())),
              ElementsAre(EServerTargetMsg));
}

TEST_F(ItemsTest, ForgingTakesMaterialAndMayBreakAPiece) {
  const proto::ItemData sword = GivePiece(kSword);
  // The first update is the stones and the second the sword, so Last reads the sword below.
  EXPECT_THAT(Forge(sword), ElementsAre(EInventoryItemUpdate, EInventoryItemUpdate));
  EXPECT_EQ(ann->Last<proto::ItemData>(EInventoryItemUpdate).itemextravalue(), 1);
  // One forging took three of the ten stones.
  EXPECT_EQ(Count(kStone), 7);

  // Only what is rare is news for everybody.
  WithRole(*ann, [](server::World&, server::Role& role) {
    // Lifts the sword to 6, so that the next forging reaches a level that is announced.
    role.data.mutable_inventoryequipmentdata()->mutable_itemdata()->rbegin()->set_itemextravalue(6);
  });
  EXPECT_THAT(Forge(sword), Contains(EServerForgeNoticeMsg));

  const proto::ItemData necklace = GivePiece(kNecklace);
  EXPECT_THAT(Forge(necklace), ElementsAre(EServerMsg));  // wants another material
  Give(6, 100);
  proto::ItemData forged = necklace;
  // Ends with the first break, or after 40 tries, so that a necklace that doesn't break fails the
  // test instead of holding it up.
  for (int tries = 0; !forged.isbroken() && tries < 40; ++tries) {
    Forge(necklace);
    forged = ann->Last<proto::ItemData>(EInventoryItemUpdate);
  }
  ASSERT_TRUE(forged.isbroken());
  EXPECT_THAT(Forge(necklace), ElementsAre(EServerTargetMsg));

  // Another piece of its kind makes the repair cheap; level 12 and the third rarity cost 11 then.
  const proto::ItemData other = GivePiece(kNecklace);
  // The broken piece comes first, then the one that is given up for it.
  const auto repair = LongNumbers({necklace.id(), other.id()});
  EXPECT_THAT(ann->Ask(EStoneRepairEquipment, repair), ElementsAre(EServerMsg));
  Give(kStoneGem, 11);
  // Both the gems and the other necklace are used up, hence two deletions before the repaired
  // piece is updated.
  EXPECT_THAT(ann->Ask(EStoneRepairEquipment, repair),
              ElementsAre(EDeleteItem, EDeleteItem, EInventoryItemUpdate));
  EXPECT_FALSE(ann->Last<proto::ItemData>(EInventoryItemUpdate).isbroken());
}

TEST_F(ItemsTest, SoulPowerCostsSoulPointsAndThenSoulStones) {
  WithRole(*ann, [](server::World&, server::Role& role) {
    role.state().set_unlock_level(10);
    // One soul point isn't enough, so the first unlocking takes it and pays the rest otherwise.
    // The second finds no points left and has no ERoleGainSoulExp among its replies.
    role.state().set_soulexp(1);
  });
  EXPECT_THAT(ann->Ask(ERoleUnlockLevel),
              ElementsAre(ERoleGainSoulExp, EInventoryInfo, ERoleUnlockLevel, ERefreshTeamMember));
  EXPECT_THAT(ann->Last<proto::IntArrayData>(ERoleUnlockLevel).int32values(), ElementsAre(11));
  EXPECT_THAT(ann->Ask(ERoleUnlockLevel),
              ElementsAre(EInventoryInfo, ERoleUnlockLevel, ERefreshTeamMember));
  // At 66 there is nothing further to unlock.
  WithRole(*ann, [](server::World&, server::Role& role) { role.state().set_unlock_level(66); });
  EXPECT_THAT(ann->Ask(ERoleUnlockLevel), ElementsAre(EServerTargetMsg));
}

TEST_F(ItemsTest, ArtifactsTakeWhatEachLevelWants) {
  constexpr int kWillow = 22;
  // Offers an entry for one fixed row of one artifact, so the tests differ only in what is
  // offered.
  const auto submit = [&](const proto::ItemData& entry) {
    proto::ArtifactSubmitMaterial wanted;
    wanted.set_artifactindex(1);
    wanted.set_artifactrowindex(1);
    wanted.set_itemindex(entry.itemindex());
    wanted.set_itemtype(entry.itemtype());
    wanted.set_itemid(entry.id());
    return ann->Ask(EAccountArtifactSubmitMaterial, wanted);
  };
  Give(kWillow, 25);
  EXPECT_THAT(submit(Find(kWillow)), ElementsAre(EInventoryItemUpdate, EAccountCompleteArtifactInfo,
                                                 EAccountInProgressArtifactInfo));
  // The row wanted 20 of the 25. More of the same is refused, though the row still lacks stones.
  EXPECT_EQ(Count(kWillow), 5);
  EXPECT_THAT(submit(Find(kWillow)), ElementsAre(EServerTargetMsg));
  EXPECT_THAT(submit(Find(kStone)), AllOf(Contains(ERefreshTeamMember), Contains(EServerTargetMsg)))
      << "the row is done";
  const auto member = ann->Last<proto::TeamMemberValue>(ERefreshTeamMember);
  EXPECT_EQ(member.roleartifactdata().roleartifactvalues_size(), 2);
  // What was completed has to outlast a restart, and the team data must show it again.
  Start();
  ann->Reconnect();
  EXPECT_THAT(ann->Ask(ECheckTeamData), Contains(ERefreshTeamMember));
  EXPECT_EQ(ann->Last<proto::TeamMemberValue>(ERefreshTeamMember)
                .roleartifactdata()
                .roleartifactvalues_size(),
            2);

  // The next level wants a sword that was forged once.
  const proto::ItemData sword = GivePiece(kSword);
  EXPECT_THAT(submit(sword), ElementsAre(EServerTargetMsg));
  // New stones, since the row may have used the earlier ones and forging needs them.
  Give(kStone, 10);
  Forge(sword);
  // `sword` still describes the piece before it was forged. The server goes by its own entry and
  // accepts it.
  EXPECT_THAT(submit(sword), Contains(EDeleteItem));
  // Both answers end with a notice, so it is ERefreshTeamMember that tells success from refusal.
  EXPECT_THAT(ann->Ask(ERoleSetShowArtifact, Numbers({1, 2})), ElementsAre(EServerTargetMsg));
  EXPECT_THAT(ann->Ask(ERoleSetShowArtifact, Numbers({1, 1})),
              ElementsAre(ERefreshTeamMember, EServerTargetMsg));
}

TEST_F(ItemsTest, AGiftCodeCountsOnceForAnAccount) {
  const auto use = [](Device& device, const std::string& text) {
    proto::StringArrayData code;
    code.add_values(text);
    // Nine copies go out before the one that is asked, ten in all, and yet the replies below are
    // those to a single use.
    for (int copy = 1; copy < 10; ++copy) device.Send(EUseCdKey, code);
    return device.Ask(EUseCdKey, code);
  };
  const auto notice = [this] { return ann->Last<proto::Int32Data>(EServerTargetMsg).value(); };
  constexpr int kGiftMailed = 26;
  constexpr int kFaulty = 22;
  EXPECT_THAT(use(*ann, "FairDeal"), ElementsAre(EGetRoleVipLeftTimes, EServerTargetMsg));
  EXPECT_EQ(notice(), kGiftMailed);
  // Thirty days of the second card, in the same form of pair as with the first.
  EXPECT_THAT(ann->Last<proto::Int32Array2Data>(EGetRoleVipLeftTimes).values(), ElementsAre(2, 30));
  EXPECT_THAT(use(*ann, "fair deal?"), ElementsAre(EServerTargetMsg));
  EXPECT_EQ(notice(), kFaulty);
  now += 1000;
  use(*ann, "acorn");  // the one that the welcome names
  ann->CreateRole("Abe");
  // A new role on the same account can't use the code again, and the notice is the same as for a
  // code that doesn't exist.
  EXPECT_THAT(use(*ann, "FAIRDEAL"), Contains(EServerTargetMsg));
  EXPECT_EQ(notice(), kFaulty);
  ann->Ask(ERoleMail);
  // The account has used the code that the welcome would name, so Abe's greeting comes without
  // that line.
  EXPECT_EQ(ann->Last<proto::RoleMail>(ERoleMail).rolemailvalues(0).mailcontent(), "(^_^)/");
}

TEST_F(ItemsTest, TheCodeInTheWelcomeOutlastsTheMail) {
  const auto setSlots = [this](int slots) {
    WithRole(*ann, [slots](server::World&, server::Role& role) {
      // Emptied first, so that the slots set next are all free and nothing can be stacked onto
      // what was there.
      role.data.mutable_inventoryitemdata()->clear_itemdata();
      role.data.mutable_roleinventorydata()->set_itemslot(slots);
    });
  };
  const std::string code = "Settings > Gift code: ACORN";
  ann->language = static_cast<int>(LanguageType::EN) + 1;
  ann->Ask(ERoleMail);
  const auto welcome = [this] { return ann->Last<proto::RoleMail>(ERoleMail).rolemailvalues(0); };
  const proto::Int64Data id = LongNumber(welcome().id());
  setSlots(0);
  // Nothing fits, so the mail stays and still shows the code; a notice isn't needed yet.
  EXPECT_THAT(ann->Ask(ERoleObtainMail, id), Not(Contains(EServerNoticeMsg)));
  EXPECT_EQ(welcome().mailcontent(), "(^_^)/\n" + code) << "what found no room waits there";

  setSlots(20);
  server->AnswerNext(ERoleObtainMail);  // which gets lost
  ann->Ask(ERoleObtainMail, id);
  ann->Reconnect();
  // The first claim reached the server but its answer didn't reach the client. Asking again for
  // the same mail must still bring the code, or the player would not learn it.
  EXPECT_THAT(ann->Ask(ERoleObtainMail, id), Contains(EServerNoticeMsg));
  EXPECT_EQ(ann->Last<proto::NoticeData>(EServerNoticeMsg).noticecontent(), code);
}

TEST_F(ItemsTest, KeepsWhatTopicsRemember) {
  Give(kBag);
  ann->Ask(EWearBag, LongNumber(Find(kBag).id()));
  Give(kPotion);
  Use(kPotion);
  Start();
  ann->Reconnect();
  // Joining brings the list of worn bags unasked, while the buffs have to be asked for.
  ann->Ask(ERoleJoinGame, Number(kStart));
  EXPECT_EQ(ann->Last<proto::BagData>(EInventoryBagList).bagvalue_size(), 1);
  ann->Ask(ERoleBuffList, LongNumber(0));
  EXPECT_EQ(ann->Last<proto::BuffData>(ERoleBuffList).buffvalues_size(), 1);
}

}  // namespace
}  // namespace game
