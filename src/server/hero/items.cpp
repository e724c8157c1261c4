/*
 * Lets a player use, sell, lock and craft items. Each handler looks up what the client names,
 * refuses with a notice before anything is taken, then takes the item or the materials and gives
 * what comes of it. Boxes and sales both gather a Reward and hand it to GiveReward, while buffs go
 * to AddBuff and lessons to UnlockSkill. MayUse is shared with the potions that are drunk by
 * themselves.
 */
#include "server/hero/items.h"

#include <algorithm>

#include "core/data/item_rules.h"
#include "core/data/item_template.h"
#include "server/hero/buffs.h"
#include "server/hero/inventory.h"
#include "server/hero/rewards.h"
#include "server/hero/roles.h"

namespace game::server {

namespace {

// --- Using.

bool HasRoomFor(Role& role, const SuppliesDetail& use) {
  // The contents of a box are rolled only after it is gone, so the room cannot be worked out from
  // them. The item itself says how many slots must be free in each pocket.
  return CountFreeSlots(role, ItemType::Equipment) >= use.useEquipmentSlotRequire &&
         CountFreeSlots(role, ItemType::Item) >= use.useItemSlotRequire &&
         CountFreeSlots(role, ItemType::Supplies) >= use.useSuppliesSlotRequire &&
         CountFreeSlots(role, ItemType::Special) >= use.useSpecialSlotRequire;
}

// Everybody hears of what is rare enough.
void Open(World& world, Role& role, const ItemTemplate& box) {
  Reward contents;
  // Each group is rolled by itself with its own rate, so one box may yield something from several
  // groups.
  for (const ObtainInfoValue& group : box.suppliesDetail.dropItemValues) {
    DropInfoValue drop;
    drop.dropValue = group.obtainRateValue;
    drop.dropInfoWeightValues = group.dropInfoWeightValues;
    contents.Roll({drop}, world.random);
  }
  GiveReward(world, role, contents);
  for (const Reward::Item& content : contents.items) {
    // Relies on the order of ItemRarity: whatever stands before Epic is passed over.
    if (content.item->rarity < ItemRarity::Epic) continue;
    proto::ObtainItemNotice notice;
    notice.set_rolename(role.state().name());
    notice.set_fromitemindex(box.index.Value());
    notice.set_fromitemtype(static_cast<int>(box.itemType));
    notice.set_obtainitemindex(content.item->index.Value());
    notice.set_obtainitemtype(static_cast<int>(TypeOf(*content.item)));
    world.SendToAll(EServerObtainItem, notice);
  }
}

void OnUse(Player player, const proto::Int64Data& id) {
  World& world = player.world;
  Role& role = player.role;
  const proto::ItemData* entry = FindItem(role, static_cast<int>(ItemType::Supplies), id.value());
  const ItemTemplate* item = entry ? TemplateOf(world, *entry) : nullptr;
  if (!item) return player.client.Tell(Notice::kGone);
  const SuppliesDetail& use = item->suppliesDetail;
  // An item that has no buff, no contents and no lesson is refused, so it is not used up for
  // nothing.
  const bool isOfUse = !use.buffAttackDetails.empty() || !use.dropItemValues.empty() ||
                       !use.skillUnlockDetails.empty();
  // An item without lessons passes. A book needs at least one lesson that the role may learn now,
  // or it is kept.
  const bool teaches = use.skillUnlockDetails.empty() ||
                       std::ranges::any_of(use.skillUnlockDetails, [&](const auto& lesson) {
                         return lesson.skillTemplate &&
                                MayUnlock(world, role, *lesson.skillTemplate, lesson.skillLevel);
                       });
  if (!isOfUse || !teaches || !MayUse(role, *item)) {
    return player.client.Tell(Notice::kConditionUnmet);
  }
  if (!HasRoomFor(role, use)) return player.client.Tell(Notice::kBagFull);

  // The entry may be erased here and is not touched again; the item and its details belong to the
  // templates and remain.
  TakeFrom(world, role, *entry, 1);
  for (const BuffAttackDetail& buff : use.buffAttackDetails) AddBuff(world, role, buff);
  for (const SkillUnlockDetail& lesson : use.skillUnlockDetails) {
    // With a rate of 30, a draw of 29 succeeds and a draw of 30 fails. The book is gone either
    // way.
    const bool succeeds = world.random.Whole(0, 100) < lesson.successRate;
    if (lesson.skillTemplate && succeeds) {
      UnlockSkill(world, role, *lesson.skillTemplate, lesson.skillLevel);
      player.client.Tell(Notice::kDone);  // else he reads only that the book is gone
    }
  }
  if (!use.dropItemValues.empty()) Open(world, role, *item);
}

// --- Selling.

Reward PriceOf(const World& world, const ItemTemplate& item, int count) {
  // A price is a Reward, so that soul stones and items are paid out together through GiveReward.
  Reward price;
  price.soulStones = GetSellPrice(item, count);
  for (const ItemSellReward& reward : GetSellRewards(*world.data, item, count)) {
    price.items.push_back({reward.itemTemplate, reward.number.Value(), reward.isBand});
  }
  return price;
}

void OnSell(Player player, const proto::Int64Array2Data& idAndType) {
  if (idAndType.values_size() < 2) return;
  World& world = player.world;
  const proto::ItemData* entry =
      FindItem(player.role, static_cast<int>(idAndType.values(1)), idAndType.values(0));
  const ItemTemplate* item = entry ? TemplateOf(world, *entry) : nullptr;
  if (!item) return player.client.Tell(Notice::kGone);
  if (entry->islocked()) return player.client.Tell(Notice::kConditionUnmet);
  // A stack is sold whole. The itemparam of a piece holds its attributes and would be a wrong
  // number here.
  const int count = TypeOf(*item) == ItemType::Equipment ? 1 : entry->itemparam();
  const Reward price = PriceOf(world, *item, count);
  // What is sold whole leaves a slot of its own kind.
  const bool hasRoom = std::ranges::all_of(price.items, [&](const Reward::Item& paid) {
    // The slot that is left makes room for payment of the same type; items of another type must
    // find room in their own pocket.
    return TypeOf(*paid.item) == TypeOf(*item) ||
           HasRoom(player.role, *paid.item, paid.count, paid.isBound);
  });
  if (!hasRoom) return player.client.Tell(Notice::kBagFull);
  // The price was worked out before this, since the entry is gone afterwards.
  TakeFrom(world, player.role, *entry, count);
  GiveReward(world, player.role, price);
}

// Turns the lock over for an entry of any type. A locked entry cannot be sold, and a locked potion
// is not drunk by itself. A locked piece is no material either, but a locked stack still counts as
// such.
void OnLock(Player player, const proto::Int64Array2Data& idAndType) {
  if (idAndType.values_size() < 2) return;
  proto::ItemData* entry =
      FindItem(player.role, static_cast<int>(idAndType.values(1)), idAndType.values(0));
  if (!entry) return player.client.Tell(Notice::kGone);
  entry->set_islocked(!entry->islocked());
  player.client.Send(EInventoryItemUpdate, *entry);
}

// --- Crafting.

// A weapon leaves its place to the better one that is made of it.
int CountPiecesUsed(const CombineTargetDetail& recipe) {
  // Expects each material to have a template, which OnCraft has checked before it calls this.
  int count = 0;
  for (const MaterialItem& material : recipe.materialItems) {
    if (TypeOf(*material.itemTemplate) == ItemType::Equipment) count += material.requireNum.Value();
  }
  return count;
}

void OnCraft(Player player, const proto::Int32Data& index) {
  World& world = player.world;
  Role& role = player.role;
  // The recipe is named by its place in the list. A negative number becomes a very large one here
  // and fails the comparison of sizes below.
  const auto place = static_cast<std::size_t>(index.value());
  const std::vector<CombineTargetDetail>& recipes = world.data->combineTargetDetails;
  const CombineTargetDetail* recipe = place < recipes.size() ? &recipes[place] : nullptr;
  if (!recipe || !recipe->targetItemTemplate || recipe->craftHide) {
    return player.client.Tell(Notice::kGone);
  }
  // HasEnough tells the player what is short, and the search stops at the first such material, so
  // there is one message and no further notice is needed.
  const bool hasAll = std::ranges::all_of(recipe->materialItems, [&](const MaterialItem& material) {
    return material.itemTemplate &&
           HasEnough(world, role, *material.itemTemplate, material.requireNum.Value());
  });
  if (!hasAll) return;
  const ItemTemplate& product = *recipe->targetItemTemplate;
  const int count = std::max(recipe->craftNum.Value(), 1);
  // If one weapon is made of another, 1 - 1 = 0 slots are needed and a full bag will do. Only
  // equipment is reckoned this way; other materials may leave part of a stack behind.
  const int freed = TypeOf(product) == ItemType::Equipment ? CountPiecesUsed(*recipe) : 0;
  if (!HasRoom(role, product, count - freed, /*isBound=*/false)) {
    return player.client.Tell(Notice::kBagFull);
  }
  // The last step that can refuse. It stands before the materials are taken, so that a lack of
  // soul stones leaves them in place.
  if (!PaySoulStones(world, role, recipe->cost.Value())) return;
  for (const MaterialItem& material : recipe->materialItems) {
    TakeItems(world, role, *material.itemTemplate, material.requireNum.Value());
  }
  // The number left over is not looked at, since HasRoom was asked about the same unbound product.
  GiveItem(world, role, product, count, /*isBound=*/false);
}

}  // namespace

bool MayUse(const Role& role, const ItemTemplate& item) {
  return item.suppliesDetail.requireLevel.Value() <= role.state().level();
}

// EDeleteItem from the client is a wish to sell; in the other direction, TakeFrom uses it to
// report an entry that is gone.
Topic ItemTopic() {
  return {.routes = {{EUseItem, &OnUse},
                     {EDeleteItem, &OnSell},
                     {ELockItem, &OnLock},
                     {ECombineItem, &OnCraft}}};
}

}  // namespace game::server
