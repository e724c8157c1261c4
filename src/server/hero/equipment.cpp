/*
 * Moves equipment between the bag and the body, and forges and repairs the pieces in the bag. A
 * handler finds the piece by the id the client sent, checks what can be refused, and only then
 * takes payment or changes anything. Wearing and taking off end in ChangeLooks, which works out
 * anew what others see. Forging and repairing share the state of a piece: its present level in
 * itemextravalue, its best level in itemextravalue2, and whether it is broken.
 */
#include "server/hero/equipment.h"

#include <algorithm>

#include "core/data/item_rules.h"
#include "core/data/item_template.h"
#include "core/data/item_texts.h"
#include "core/rules.h"
#include "engine/text/numbers.h"
#include "proto/meanings.h"
#include "proto/numbers.h"
#include "server/base/members.h"
#include "server/hero/inventory.h"

namespace game::server {

namespace {

using Worn = google::protobuf::RepeatedPtrField<proto::RoleEquipmentValue>;

Worn& WornBy(Role& role) {
  return *role.data.mutable_roleequipmentdata()->mutable_equipmentvalue();
}

Worn::iterator FindWorn(Role& role, std::int64_t id) {
  return std::ranges::find(WornBy(role), id, [](const proto::RoleEquipmentValue& worn) {
    return worn.equipmentdata().id();
  });
}

// Searches the bag only; a worn piece has to be found with FindWorn. That is why forging and
// repairing refuse what the role is wearing.
proto::ItemData* FindPiece(Role& role, std::int64_t id) {
  return FindItem(role, static_cast<int>(ItemType::Equipment), id);
}

const EquipmentTemplate* KindOf(const World& world, const proto::ItemData& piece) {
  return FindTemplate(world.data->equipmentTemplates, piece.itemindex());
}

// --- Wearing.

// What others see and ask of the role follows from what it wears.
void ChangeLooks(World& world, Role& role) {
  // Both values are summed up from nothing each time, so a piece taken off leaves no trace, and
  // the pet index falls back to 0 when no pet is worn.
  int hunting = 0;
  int pet = 0;
  for (const proto::RoleEquipmentValue& worn : WornBy(role)) {
    const EquipmentTemplate* kind = KindOf(world, worn.equipmentdata());
    if (!kind) continue;
    // The value follows the best level the piece has had, not its present one, so a repair that
    // sets the level to 0 does not lower it.
    hunting +=
        engine::ToInt(ItemTexts::GetHuntingValue(*kind, worn.equipmentdata().itemextravalue2()));
    if (kind->equipmentType == EquipmentSlotType::Pet) pet = kind->index.Value();
  }
  role.state().set_attackpower(hunting);
  role.state().set_petindex(pet);
  SendMember(world, role);
}

// Whoever plays the role must see that a piece only changes its place: it comes to the new one
// before it leaves the old one.

// Back into the bag, from which the piece that takes its place is about to go.
void PutBack(World& world, Role& role, Worn::iterator worn) {
  // Copied first, because erasing the worn entry ends the life of the original. No free slot is
  // looked for here: OnTakeOff checks beforehand, and OnWear frees one right after.
  const proto::ItemData piece = worn->equipmentdata();
  WornBy(role).erase(worn);
  *role.data.mutable_inventoryequipmentdata()->add_itemdata() = piece;
  world.Send(role, EInventoryItemAdd, piece);
  world.Send(role, EUnInstallEquipment, LongNumber(piece.id()));
}

void OnWear(Player player, const proto::ItemData& wanted) {
  World& world = player.world;
  Role& role = player.role;
  const proto::ItemData* piece = FindPiece(role, wanted.id());
  const EquipmentTemplate* kind = piece ? KindOf(world, *piece) : nullptr;
  if (!kind || kind->equipmentType == EquipmentSlotType::UnKnow) {
    return player.client.Tell(Notice::kGone);
  }
  if (kind->level.Value() > role.state().level()) {
    return player.client.Tell(Notice::kConditionUnmet);
  }
  // A full copy is made before the bag changes, so the later steps no longer depend on the pointer
  // into it.
  proto::RoleEquipmentValue worn;
  worn.set_equipmenttype(static_cast<int>(kind->equipmentType));
  *worn.mutable_equipmentdata() = *piece;
  // There is one piece for each equipment type, so a piece of the same type has to go back first.
  const auto former = std::ranges::find(
      WornBy(role), worn.equipmenttype(),
      [](const proto::RoleEquipmentValue& other) { return other.equipmenttype(); });
  if (former != WornBy(role).end()) PutBack(world, role, former);
  *WornBy(role).Add() = worn;
  player.client.Send(EEquipmentAdd, worn);
  // With a full bag of 20 slots, PutBack has made 21 entries of it, and this brings it back to 20.
  // The entry is found by the id in the copy, and a lock does not keep it from being worn.
  TakeFrom(world, role, worn.equipmentdata(), 1);
  ChangeLooks(world, role);
}

void OnTakeOff(Player player, const proto::Int64Data& id) {
  const auto worn = FindWorn(player.role, id.value());
  if (worn == WornBy(player.role).end()) return player.client.Tell(Notice::kGone);
  // Unlike a change of pieces, this leaves one more entry in the bag for good, so it needs a slot.
  if (CountFreeSlots(player.role, ItemType::Equipment) < 1) {
    return player.client.Tell(Notice::kBagFull);
  }
  PutBack(player.world, player.role, worn);
  ChangeLooks(player.world, player.role);
}

// Each request turns the lock over. The lock is part of the item data and goes along when the
// piece returns to the bag, where it keeps the piece from being used up as material.
void OnLockWorn(Player player, const proto::Int64Data& id) {
  const auto worn = FindWorn(player.role, id.value());
  if (worn == WornBy(player.role).end()) return player.client.Tell(Notice::kGone);
  proto::ItemData& piece = *worn->mutable_equipmentdata();
  piece.set_islocked(!piece.islocked());
  player.client.Send(EEquipmentUpdate, *worn);
}

// --- Forging.

void OnForge(Player player, const proto::ForgeV2& wanted) {
  World& world = player.world;
  Role& role = player.role;
  const std::int64_t id = wanted.itemdata().id();
  const proto::ItemData* piece = FindPiece(role, id);
  const EquipmentTemplate* kind = piece ? KindOf(world, *piece) : nullptr;
  if (!kind) return player.client.Tell(Notice::kGone);
  const int level = piece->itemextravalue();
  const ForgeStep step = ItemTexts::GetForgeStep(kind->equipmentType, level);
  const ItemTemplate* material =
      FindTemplate(world.data->itemTemplates, ItemTexts::GetForgeMaterial(kind->level.Value()));
  const ItemTemplate* scroll = wanted.forgetype() == kScrollForge
                                   ? FindTemplate(world.data->itemTemplates,
                                                  ItemTexts::GetEnchantScroll(kind->level.Value()))
                                   : nullptr;
  // A broken piece has to be repaired before it is forged again, and a scroll forge without a
  // scroll for this level is refused rather than done as a plain one.
  if (!material || piece->isbroken() || level >= kHighestForgeLevel ||
      (wanted.forgetype() == kScrollForge && !scroll)) {
    return player.client.Tell(Notice::kConditionUnmet);
  }
  // The scroll is checked before the material is taken, so that a missing scroll costs nothing. It
  // is taken itself only once the material is paid.
  if (scroll && !HasEnough(world, role, *scroll, 1)) return;
  if (!TakeItems(world, role, *material, step.forgeNumber)) return;
  if (scroll) TakeItems(world, role, *scroll, 1);

  // Looked up anew, since the bag may have changed while the costs were taken.
  proto::ItemData& forged = *FindPiece(role, id);
  const bool isEvent = std::ranges::count(world.events.int32values(), kForgeEvent) > 0;
  const bool succeeds = world.random.Between(0, 1) < step.GetChance(scroll != nullptr, isEvent);
  if (succeeds) {
    forged.set_itemextravalue(level + 1);
    // The best level never sinks: a piece once at 7 and now forged from 0 to 1 keeps 7, and only a
    // step to 8 raises it.
    forged.set_itemextravalue2(std::max(forged.itemextravalue2(), level + 1));
  } else {
    forged.set_isbroken(true);
  }
  player.client.Send(EInventoryItemUpdate, forged);
  // A step that has a full rate without help is not announced. The others are announced whether
  // they succeed or fail, with the level that was tried for.
  if (step.forgeRate >= 1) return;  // no news for anybody else
  proto::ForgeNotice notice;
  notice.set_rolename(role.state().name());
  notice.set_success(succeeds);
  notice.set_equipmentindex(forged.itemindex());
  notice.set_forgelevel(level + 1);
  world.SendToAll(EServerForgeNoticeMsg, notice);
}

// --- Repairing.

using Payment = bool (*)(World&, Role&, int price);

// Does the work for both kinds of repair; they differ only in how the price is paid. The first
// value is the id of the piece, the second that of a spare piece, or 0 for none.
void Repair(Player player, const proto::Int64Array2Data& pieceAndMaterial, Payment pay) {
  if (pieceAndMaterial.values_size() < 2) return;
  World& world = player.world;
  Role& role = player.role;
  const std::int64_t id = pieceAndMaterial.values(0);
  const std::int64_t materialId = pieceAndMaterial.values(1);
  const proto::ItemData* piece = FindPiece(role, id);
  const proto::ItemData* material = materialId != 0 ? FindPiece(role, materialId) : nullptr;
  const EquipmentTemplate* kind = piece ? KindOf(world, *piece) : nullptr;
  if (!kind || (materialId != 0 && !material)) return player.client.Tell(Notice::kGone);
  const bool isFit = !material || IsSpareFor(*piece, *material);
  // The price depends on whether a spare is given, and there may be none at all, in which case the
  // repair is refused.
  const auto price = ItemTexts::GetRepairPrice(*kind, material != nullptr);
  if (!piece->isbroken() || !isFit || !price) return player.client.Tell(Notice::kConditionUnmet);
  // Comes after all other checks, so a refused repair costs nothing, and before the spare is
  // taken, so a failed payment leaves it in the bag.
  if (!pay(world, role, *price)) return;
  if (material) TakeFrom(world, role, *material, 1);
  // The spare was erased from the same bag, so the earlier pointer is not used any more.
  proto::ItemData& repaired = *FindPiece(role, id);
  repaired.set_isbroken(false);
  repaired.set_itemextravalue(0);  // it keeps the values of its best level
  player.client.Send(EInventoryItemUpdate, repaired);
}

void OnRepair(Player player, const proto::Int64Array2Data& pieceAndMaterial) {
  Repair(player, pieceAndMaterial,
         [](World& world, Role& role, int price) { return PayGems(world, role, price); });
}

void OnStoneRepair(Player player, const proto::Int64Array2Data& pieceAndMaterial) {
  // Here the price is a number of stones, not of gems.
  Repair(player, pieceAndMaterial, [](World& world, Role& role, int price) {
    const ItemTemplate* stone = FindTemplate(world.data->itemTemplates, kStoneGem);
    return stone && TakeItems(world, role, *stone, price);
  });
}

}  // namespace

Topic EquipmentTopic() {
  return {.routes = {{EInstallEquipment, &OnWear},
                     {EUnInstallEquipment, &OnTakeOff},
                     {ELockEquipment, &OnLockWorn},
                     {EForgeEquipmentV2, &OnForge},
                     {ERepairEquipment, &OnRepair},
                     {EStoneRepairEquipment, &OnStoneRepair}}};
}

}  // namespace game::server
