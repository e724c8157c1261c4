/*
 * Turns the server's messages into four lists of entries, one for each item type, and one record
 * of currencies and slot counts. A message finds its pocket by the type number, changes the
 * entries and fires that pocket's listeners; the notices come from setting the old entry against
 * the new. A change puts a new snapshot in place of the old one instead of writing into it, so a
 * copy held elsewhere still shows the former state.
 */
#include "stores/inventory.h"

#include <algorithm>
#include <string>
#include <string_view>
#include <unordered_map>
#include <utility>

#include "core/data/data_store.h"
#include "core/data/item_template.h"
#include "core/rules.h"
#include "core/text/language.h"
#include "engine/text/format.h"
#include "stores/worn_equipment.h"
#include "ui/obtain_notice.h"

namespace game {

namespace {

// `form` puts the name of the item and the number together.
void Tell(std::string_view form, ItemType type, IntValue itemIndex, std::int64_t number) {
  const ItemTemplate* const item =
      ScriptObjectManager::GetInstance().GetItemTemplate(type, itemIndex.Value());
  if (!item) return;
  ObtainDialog::GetInstance().Create(engine::Format(form, item->GetColoredName(), number),
                                     item->sprite, ObtainIconType::None);
}

void TellCurrency(std::string_view form, std::string_view word, std::int64_t change,
                  ObtainIconType icon) {
  if (change == 0) return;
  // A negative number brings its own minus, so only a gain needs a sign: 50 reads +50, and -50
  // reads -50.
  const std::string text = engine::Format(form, Word(word), change > 0 ? "+" : "", change);
  ObtainDialog::GetInstance().Create(text, {}, icon);
}

// A lost part of a stack bears its sign only among the plain items.
void TellNewCount(ItemType type, const EncryptionItemData& before, const EncryptionItemData& now) {
  // Widened before the subtraction, so that the difference of two 32-bit counts cannot overflow.
  const std::int64_t change = std::int64_t{now.ItemParam.Value()} - before.ItemParam.Value();
  if (change > 0) {
    Tell("{0} +{1}", type, before.ItemIndex, change);
  } else if (change < 0) {
    // From 10 to 7 the change is -3: a plain item reads -3, while supplies and specials read 3.
    Tell("{0} {1}", type, before.ItemIndex, type == ItemType::Item ? change : -change);
  }
}

// Between the bag and the body nothing is gained or lost.
bool IsChangingPlace(ItemType type, const EncryptionItemData& entry) {
  // This depends on what EquipmentManager lists when the bag's message comes. A piece put on must
  // already be known there, and one taken off must still be known, or the move is told as a loss
  // or a gain.
  return type == ItemType::Equipment && EquipmentManager::GetInstance().IsWorn(entry.Id.Value());
}

// ItemParam is a stack size only outside equipment; a piece counts as one whatever its ItemParam
// holds.
int PieceCount(ItemType type, const EncryptionItemData& entry) {
  return type == ItemType::Equipment ? 1 : entry.ItemParam.Value();
}

auto FindEntry(auto& entries, std::int64_t id) {
  return std::ranges::find(entries, id,
                           [](const ItemSnapshot& entry) { return entry->Id.Value(); });
}

}  // namespace

// The reference leads to the held record or to protobuf's static default instance, so it is valid
// even before the first message.
const proto::RoleInventoryData& InventoryManager::roleInventoryData() const {
  return roleInventoryData_ ? *roleInventoryData_ : proto::RoleInventoryData::default_instance();
}

// The id alone ties the old entry to the present one, so the caller may pass a snapshot that has
// been replaced since.
ItemSnapshot InventoryManager::GetNow(const EncryptionItemData& entry) const {
  const auto place = static_cast<std::size_t>(entry.ItemType.Value());
  if (place >= pockets_.size()) return nullptr;  // a list may hold what belongs into none
  const auto& entries = pockets_[place].entries;
  const auto now = FindEntry(entries, entry.Id.Value());
  return now != entries.end() ? *now : nullptr;
}

int InventoryManager::GetSlots(ItemType type) const {
  const proto::RoleInventoryData& data = roleInventoryData();
  switch (type) {
    case ItemType::Equipment:
      return data.equipmentslot();
    case ItemType::Item:
      return data.itemslot();
    case ItemType::Supplies:
      return data.supplyslot();
    case ItemType::Special:
      return data.specialslot();
  }
  return 0;
}

// Stacks of 30 and 12 count as 42; two unlocked pieces of equipment and a locked one count as 2.
int InventoryManager::GetItemCount(const ItemTemplate& item) const {
  IntValue count = 0;
  for (const ItemSnapshot& entry : GetEntries(item.itemType)) {
    if (entry->ItemIndex.Value() != item.index.Value()) continue;
    if (item.itemType == ItemType::Equipment && entry->IsLocked) continue;
    count = count + PieceCount(item.itemType, *entry);
  }
  return count.Value();
}

// Unlike GetItemCount, this takes in locked pieces and leaves out broken ones.
int InventoryManager::CountEquipment(int itemIndex, int forgeLevel) const {
  const auto fits = [&](const ItemSnapshot& piece) {
    return !piece->IsBroken && piece->ItemIndex.Value() == itemIndex &&
           piece->ItemExtraValue.Value() == forgeLevel;
  };
  return static_cast<int>(std::ranges::count_if(GetEquipments(), fits));
}

void InventoryManager::AddInventoryDataListener(engine::Action<> listener) {
  onInventoryDataChanged_.Add(std::move(listener));
  // Runs even before any data has come, so a listener must cope with a record of zeros.
  onInventoryDataChanged_.Fire();
}

void InventoryManager::AddEntriesListener(ItemType type, engine::Action<> listener) {
  // Nothing is called at once here, so a screen has to draw the present entries itself. The type
  // goes straight in as an index and must be one of the four.
  pockets_[static_cast<std::size_t>(type)].onChanged.Add(std::move(listener));
}

void InventoryManager::AddEntriesListener(const engine::Action<>& listener) {
  for (Pocket& pocket : pockets_) pocket.onChanged.Add(listener);
}

void InventoryManager::OnRoleInventoryData(const proto::RoleInventoryData& data) {
  // The first message only sets the starting amounts; without this test the whole balance would be
  // told as a gain.
  if (roleInventoryData_) {
    TellCurrency("<color=#59C134>{0} {1}{2:N0}</color>", "魂石",
                 data.spritestones() - roleInventoryData_->spritestones(),
                 ObtainIconType::SpriteStone);
    TellCurrency("<color=#849BE4>{0} {1}{2:N0}</color>", "宝石",
                 data.gem() - roleInventoryData_->gem(), ObtainIconType::Gem);
  }
  // Stored after the comparison, which needs the old amounts, and before the event, whose
  // listeners read the new ones.
  roleInventoryData_ = data;
  onInventoryDataChanged_.Fire();
}

void InventoryManager::OnItemData60004(const proto::ItemData& data) {
  Pocket* const pocket = FindPocket(data.itemtype());
  if (!pocket) return;
  // Held by value, so the notice below can still use it if a listener changes the list.
  const ItemSnapshot entry = RoleSnapshotBuilder::GetInstance().FromItemData(data);
  pocket->entries.push_back(entry);
  pocket->onChanged.Fire();
  const auto type = static_cast<ItemType>(data.itemtype());
  if (IsChangingPlace(type, *entry)) return;
  Tell("{0} +{1}", type, entry->ItemIndex, PieceCount(type, *entry));
}

void InventoryManager::OnItemData60005(const proto::ItemData& data) {
  Pocket* const pocket = FindPocket(data.itemtype());
  if (!pocket) return;
  const auto entry = FindEntry(pocket->entries, data.id());
  // A change to an id that is not held is dropped; it does not add an entry.
  if (entry == pocket->entries.end()) return;
  // Taken out before the place in the list is overwritten; otherwise both sides of the comparison
  // would be the same.
  const ItemSnapshot before = *entry;
  const ItemSnapshot now = RoleSnapshotBuilder::GetInstance().FromItemData(data);
  *entry = now;

  const auto type = static_cast<ItemType>(data.itemtype());
  if (type != ItemType::Equipment) TellNewCount(type, *before, *now);
  pocket->onChanged.Fire();
  if (type == ItemType::Equipment) TellForged(*before, now);
}

void InventoryManager::TellForged(const EncryptionItemData& before, const ItemSnapshot& now) {
  // Only a rise that ends below kHighestForgeLevel counts. The step onto that level stays silent,
  // as do a drop and an unchanged level.
  if (now->ItemExtraValue > before.ItemExtraValue && now->ItemExtraValue < kHighestForgeLevel) {
    onForgeLevelRaised.Fire(now);
  }
}

void InventoryManager::OnInt64Array2Data(const proto::Int64Array2Data& data) {
  if (data.values_size() < 2) return;
  Pocket* const pocket = FindPocket(data.values(1));
  if (!pocket) return;
  const auto entry = FindEntry(pocket->entries, data.values(0));
  if (entry == pocket->entries.end()) return;
  // Copied first, because erasing destroys the element while the notice still needs its index and
  // count.
  const ItemSnapshot lost = *entry;
  pocket->entries.erase(entry);

  const auto type = static_cast<ItemType>(data.values(1));
  if (!IsChangingPlace(type, *lost)) {
    Tell("{0} -{1}", type, lost->ItemIndex, PieceCount(type, *lost));
  }
  pocket->onChanged.Fire();
}

InventoryManager::Pocket* InventoryManager::FindPocket(std::int64_t itemType) {
  // A negative number turns into a huge unsigned one, -1 into the largest of all, so a single
  // comparison turns away both negative types and those from 4 up.
  const auto place = static_cast<std::uint64_t>(itemType);
  return place < pockets_.size() ? &pockets_[place] : nullptr;
}

void InventoryManager::Replace(ItemType type, const proto::RoleInventoryItemData& data) {
  Pocket& pocket = pockets_[static_cast<std::size_t>(type)];
  // The old list is kept for the forge comparison below. Other differences bring no notice, and on
  // the first list there is nothing to compare with.
  const auto before = std::exchange(
      pocket.entries, RoleSnapshotBuilder::GetInstance().FromItemDataList(data.itemdata()));
  pocket.onChanged.Fire();
  if (type != ItemType::Equipment) return;
  // The news of one that came back from the forge may have been lost.
  std::unordered_map<std::int64_t, ItemSnapshot> known;
  for (const ItemSnapshot& piece : before) known.emplace(piece->Id.Value(), piece);
  // Walks over a copy, since a listener to onForgeLevelRaised may change the pocket and so
  // invalidate the iterators.
  for (const ItemSnapshot& piece : std::vector(pocket.entries)) {
    const auto old = known.find(piece->Id.Value());
    if (old != known.end()) TellForged(*old->second, piece);
  }
}

}  // namespace game
