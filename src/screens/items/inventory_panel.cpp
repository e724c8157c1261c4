/*
 * Keeps the bag screen in step with the stores for items, worn pieces, bags, skins and the hero.
 * InitPanel wires buttons and listeners; Show refreshes the figure and attributes and asks for the
 * lists anew. The grid is filled in ShowTab, which copies the entries of the current pocket, sorts
 * them, pads them with empty places and hands them to the adapter. Changes to entries reach it
 * through FollowEntries, which gathers them first. Worn pieces go into a map by slot, which serves
 * both the cells and the taps on them.
 */
#include "screens/items/inventory_panel.h"

#include <algorithm>
#include <array>
#include <string>

#include "combat/fighters/combat_module.h"
#include "combat/fighters/combat_unit.h"
#include "combat/fighters/local_hero.h"
#include "combat/fighters/unit_equipment.h"
#include "core/data/data_store.h"
#include "core/data/item_template.h"
#include "core/data/item_texts.h"
#include "core/data/job_template.h"
#include "core/text/language.h"
#include "engine/scene/runtime.h"
#include "engine/text/format.h"
#include "engine/text/texts.h"
#include "engine/ui/box.h"
#include "net/api_client.h"
#include "net/list_request.h"
#include "proto/meanings.h"
#include "proto/message_ids.h"
#include "proto/numbers.h"
#include "screens/character/skin_dialog.h"
#include "screens/items/batch_sell.h"
#include "screens/items/item_detail.h"
#include "screens/items/item_dialog.h"
#include "screens/store/gem_store.h"
#include "stores/inventory.h"
#include "stores/roles.h"
#include "stores/skins.h"
#include "stores/worn_equipment.h"
#include "ui/notice_dialog.h"
#include "ui/tabs.h"
#include "world/party/team.h"
#include "world/travel/map_entry.h"

namespace game {

namespace {

constexpr auto kPockets =
    std::to_array({ItemType::Equipment, ItemType::Item, ItemType::Supplies, ItemType::Special});

// Whether everything would still find room without the bag.
bool CanTakeOff(const ItemTemplate& bag) {
  const InventoryManager& inventory = InventoryManager::GetInstance();
  // The slots of the store count this bag too, so its share is taken off before comparing. With 60
  // places, 20 of them from the bag, 40 entries still fit, but 41 keep the bag on. One pocket that
  // is too full is enough to refuse.
  return std::ranges::all_of(kPockets, [&](ItemType pocket) {
    IntValue room = inventory.GetSlots(pocket);
    for (const auto& [type, slots] : bag.bagState) {
      if (type == pocket) room = room - slots;
    }
    return room.Value() >= static_cast<int>(inventory.GetEntries(pocket).size());
  });
}

// A piece without a known template counts as UnKnow, so all such pieces share one number, in the
// sorting as well as in the map of worn pieces.
int SlotOf(const EncryptionItemData& piece) {
  const EquipmentTemplate* known =
      ScriptObjectManager::GetInstance().GetEquipmentTemplate(piece.ItemIndex.Value());
  return static_cast<int>(known ? known->equipmentType : EquipmentSlotType::UnKnow);
}

// What is locked comes first, then pieces of equipment by where they are worn; newer kinds and
// larger stacks before others.
bool ComesFirst(const ItemSnapshot& a, const ItemSnapshot& b) {
  if (a->IsLocked != b->IsLocked) return a->IsLocked;
  const int equipment = static_cast<int>(ItemType::Equipment);
  if (a->ItemType.Value() == equipment && b->ItemType.Value() == equipment) {
    const int slot = SlotOf(*a);
    const int other = SlotOf(*b);
    if (slot != other) return slot < other;
  }
  if (a->ItemIndex.Value() != b->ItemIndex.Value()) return a->ItemIndex > b->ItemIndex;
  // Two entries alike in everything compared give false both ways, as a sort needs; stable_sort
  // then leaves them in the order of the store.
  return a->ItemParam > b->ItemParam;
}

// The blows of one kind. Accuracy raises the weakest.
struct Attack {
  float lowest;
  int highest;

  Attack(const CombatUnit& unit, StateType min, StateType max) : highest(unit.GetState(max)) {
    const auto low = static_cast<float>(unit.GetState(min));
    const auto high = static_cast<float>(highest);
    const float accuracy = static_cast<float>(unit.GetState(StateType::Accuracy)) / 100;
    // Accuracy is a percentage of the gap between the two ends: with 100 to 200 and accuracy 30,
    // the lowest is 0.3 * 100 + 100 = 130. From accuracy 100 on, the cap holds it at the highest,
    // 200.
    lowest = std::min(accuracy * (high - low) + low, high);
  }
};

Attack Melee(const CombatUnit& unit) {
  return {unit, StateType::MeleeMinAttack, StateType::MeleeMaxAttack};
}
Attack Range(const CombatUnit& unit) {
  return {unit, StateType::RangeMinAttack, StateType::RangeMaxAttack};
}
Attack Magic(const CombatUnit& unit) {
  return {unit, StateType::MagicMinAttack, StateType::MagicMaxAttack};
}

// Attributes that the full list leaves out, because others are made from them.
bool IsListed(StateType type) {
  // Everything not named here is listed, so a new StateType appears in the full list unless it is
  // added to these cases.
  switch (type) {
    case StateType::Strength:
    case StateType::Dexterity:
    case StateType::Intelligence:
    case StateType::Mana:
    case StateType::Constitution:
    case StateType::MinAttack:
    case StateType::MaxAttack:
    case StateType::MoveSpeedPercent:
    case StateType::AttackDistance:
    case StateType::AttackSpeed:
    case StateType::MeleeMinAttack:
    case StateType::MeleeMaxAttack:
    case StateType::RangeMinAttack:
    case StateType::RangeMaxAttack:
    case StateType::MagicMinAttack:
    case StateType::MagicMaxAttack:
    case StateType::MeleeAttack:
    case StateType::RangeAttack:
    case StateType::MagicAttack:
      return false;
    default:
      return true;
  }
}

std::string FullStateOf(const CombatUnit& unit) {
  std::string text;
  const auto addAttack = [&](std::string_view kind, const Attack& attack) {
    text += engine::Format("- {0}: {1:0}-{2}\n", Word(kind), attack.lowest, attack.highest);
  };
  addAttack("近战", Melee(unit));
  addAttack("远程", Range(unit));
  addAttack("魔法", Magic(unit));
  for (std::size_t i = 0; i < kStateTypeCount; ++i) {
    const auto type = static_cast<StateType>(i);
    const int value = unit.GetState(type);
    // Attributes at zero are left out, so the number of lines differs from hero to hero.
    if (value == 0 || !IsListed(type)) continue;
    text += "- " + ItemTexts::GetInstance().FormatRoleStateLine(type, value) + "\n";
  }
  return text +
         engine::Format("- {0}: {1}", Word("狩猎值"), unit.equipmentComponent->huntingValue());
}

// A place where nothing is worn shows what belongs there.
void ShowFree(ItemCell& cell, int flag) {
  cell.Clear();
  ItemDialog::GetInstance().SetFlag(*cell.icon, flag);
}

// Takes the data of a worn piece as well as the template of a bag. ShowFree tints the same icon
// through SetFlag, so the colour is set again here; otherwise a piece put into a free place could
// keep the faint look of the empty one.
void ShowWorn(ItemCell& cell, const auto& item) {
  cell.SetItem(item);
  cell.icon->SetColour({});
}

}  // namespace

void InventoryPanel::InitPanel() {
  BasePanel::InitPanel();
  DeleteListDialog::GetInstance().BindUiInventoryAdapter(*inventoryAdapter);
  // The index of the tab is used as the ItemType itself, so the buttons must stand in the order of
  // that enum. Scrolling to the top belongs here and not in ShowTab, which also runs for mere
  // refreshes and would then throw the player back to the start of the list.
  OnTabPicked(tabButtons, {this, [this](int tab) {
                             ShowTab(static_cast<ItemType>(tab));
                             inventoryAdapter->GetRecyclerView().ScrollToTop();
                           }});
  // Each handler copies its index, since the loop is long over when a tap comes. The index is also
  // the slot under which the piece is looked up.
  for (std::size_t i = 0; i < btEquipments.size(); ++i) {
    btEquipments[i]->object().Find<engine::Button>()->on_click.Add(
        {this, [this, i] { OpenWornEquipment(static_cast<int>(i)); }});
  }
  for (std::size_t i = 0; i < btBags.size(); ++i) {
    btBags[i]->object().Find<engine::Button>()->on_click.Add({this, [this, i] { OpenBag(i); }});
  }
  btOpenGemAdd->on_click.Add([] { GemStoreDialog::GetInstance().Show(); });
  btChangeSkin->on_click.Add({this, &InventoryPanel::ChangeSkin});
  btState->on_click.Add({this, &InventoryPanel::ShowFullState});
  btStateClose->on_click.Add({this, [this] { statePanel->SetShown(false); }});
  ListenToStores();
}

void InventoryPanel::ListenToStores() {
  InventoryManager& inventory = InventoryManager::GetInstance();
  inventory.AddInventoryDataListener({this, &InventoryPanel::OnCurrencyChanged});
  // Changes in a pocket that is not on view can be ignored, because ShowTab reads the store afresh
  // when its tab is picked.
  for (const ItemType pocket : kPockets) {
    inventory.AddEntriesListener(pocket, {this, [this, pocket] {
                                            if (pocket == currentTab_) FollowEntries();
                                          }});
  }
  EquipmentManager::GetInstance().AddWornEquipmentsListener(
      {this, &InventoryPanel::OnWornEquipmentChanged});
  BagManager::GetInstance().AddBagDataListener(
      {this, [this](const proto::BagData&) { OnBagDataChanged(); }});
  SkinManager::GetInstance().AddListener(
      {this, [this](const proto::IntArrayData&) { OnSkinChanged(); }});
  LocalHeroManager::GetInstance().AddHeroChangedListener({this, &InventoryPanel::OnHeroChanged});
  // Fills the slots from what the store holds already, without waiting for a change.
  OnWornEquipmentChanged();
}

// Once for all that a frame brings: whoever puts a piece on gets back the one that he wore, and
// nothing else moves.
void InventoryPanel::FollowEntries() {
  // The first change sets the flag and books one refresh; those that follow return here until it
  // has run. Three changes in a row thus cost one ShowTab.
  if (std::exchange(isOld_, true)) return;
  engine::Runtime::Get().After(0, {this, [this] {
                                     // Cleared before the refresh, and also when ShowTab returns
                                     // early because the panel is hidden. If it stayed set, no
                                     // later change would book a refresh.
                                     isOld_ = false;
                                     ShowTab(currentTab_);
                                   }});
}

void InventoryPanel::Show() {
  BasePanel::Show();
  RefreshFigure();
  // Soul power and language change without the hero.
  if (const UnitRef& hero = LocalHeroManager::GetInstance().GetHeroUnit()) ShowState(*hero);
  // With no room on record, OnCurrencyChanged leaves the grid alone until ShowTab has filled it
  // again.
  shownRoom_.reset();
  // The bags come behind all that is in them.
  AskForList(*gridState, EInventoryInfo, proto::Int32Data(), EInventoryBagList);
  Send(Number(static_cast<int>(Card::kAutoUse)), EGetRoleVipLeftTimes);
}

void InventoryPanel::OnCurrencyChanged() {
  const proto::RoleInventoryData& purse = InventoryManager::GetInstance().roleInventoryData();
  txGold->SetText(engine::Format("{0:N0}", purse.spritestones()));
  txGem->SetText(engine::Format("{0:N0}", purse.gem()));
  // A bag that is put on or taken off changes the room, and so which bags can go.
  const int room = InventoryManager::GetInstance().GetSlots(currentTab_);
  // A change of gold or gems alone leaves the room as it was and does not rebuild the grid. If 60
  // places were shown and there are now 80, it is rebuilt.
  if (shownRoom_ && room != *shownRoom_) ShowTab(currentTab_);
  // Runs even if the room of this tab is unchanged, since a bag can also be held on by another
  // pocket.
  if (bagPanel->shown()) OnBagDataChanged();
}

void InventoryPanel::ShowTab(ItemType pocket) {
  // A hidden panel keeps its tab and its old grid; even currentTab_ stays as it is.
  if (!object().shown()) return;
  currentTab_ = pocket;
  const InventoryManager& inventory = InventoryManager::GetInstance();
  std::vector<ItemSnapshot> entries = inventory.GetEntries(pocket);
  const int room = inventory.GetSlots(pocket);
  shownRoom_ = room;
  // Counted before the padding below, so that empty places are not taken for items.
  txSlotNum->SetText(engine::Format("{0}<#c5c8d0>/{1}", entries.size(), room));
  // Must come before the padding: ComesFirst looks into both entries and cannot deal with empty
  // ones.
  std::ranges::stable_sort(entries, ComesFirst);
  constexpr int kMostPlaces = 2000;  // shown; nobody has as many
  const int places = std::clamp(room, 0, kMostPlaces);
  // Adds empty snapshots, which the cells show as free places: 12 entries and a room of 30 give 18
  // of them. The larger of the two sizes is used so that entries beyond the room are not cut off:
  // 35 entries in a room of 30 stay 35. A negative room has become 0 above, before the cast to an
  // unsigned size.
  entries.resize(std::max(entries.size(), static_cast<std::size_t>(places)));
  inventoryAdapter->datas = std::move(entries);
  inventoryAdapter->NotifyDataChanged();
  bagPanel->SetShown(pocket == ItemType::Special);
  if (pocket == ItemType::Special) OnBagDataChanged();
}

void InventoryPanel::OnWornEquipmentChanged() {
  constexpr int kPet = static_cast<int>(EquipmentSlotType::Pet);
  wornEquipments_.clear();
  for (const ItemSnapshot& piece : EquipmentManager::GetInstance().wornEquipments()) {
    // If two pieces claim the same slot, the later one in the store's list stays.
    wornEquipments_[SlotOf(*piece)] = piece;
  }
  for (std::size_t i = 0; i < btEquipments.size(); ++i) {
    const int slot = static_cast<int>(i);
    const auto worn = wornEquipments_.find(slot);
    if (worn == wornEquipments_.end()) {
      // Picture 0 stands for no equipment and is used for the bags, so slot 0 asks for picture 1,
      // slot 1 for picture 2.
      ShowFree(*btEquipments[i], slot + 1);
    } else {
      ShowWorn(*btEquipments[i], *worn->second);
    }
  }
  const auto pet = wornEquipments_.find(kPet);
  // The pet has a figure of its own besides the cells; its parent object is hidden when none is
  // worn.
  petAnimator->object().parent()->SetShown(pet != wornEquipments_.end());
  if (pet != wornEquipments_.end()) {
    petAnimator->SetInt("PetIndex", pet->second->ItemIndex.Value());
  }
}

void InventoryPanel::OpenWornEquipment(int slot) const {
  const auto worn = wornEquipments_.find(slot);
  // A tap on a free slot does nothing.
  if (worn == wornEquipments_.end()) return;
  ItemDetailManager::GetInstance().ShowWornEquipmentDetail(worn->second);
}

void InventoryPanel::OnBagDataChanged() {
  constexpr int kBagFlag = 0;
  const proto::BagData& bags = BagManager::GetInstance().bagData();
  for (std::size_t i = 0; i < btBags.size(); ++i) {
    const auto place = static_cast<int>(i);
    // A place beyond the end of the list and a bag without a template both give null, and both are
    // shown as free.
    const ItemTemplate* bag =
        place < bags.bagvalue_size()
            ? ScriptObjectManager::GetInstance().GetItemTemplate(bags.bagvalue(place).bagindex())
            : nullptr;
    if (!bag) {
      ShowFree(*btBags[i], kBagFlag);
      continue;
    }
    ShowWorn(*btBags[i], *bag);
    // The lock marks a bag whose places are still needed. It depends on the entries of all
    // pockets, not only on the bag itself.
    btBags[i]->ShowLocked(!CanTakeOff(*bag));
  }
}

void InventoryPanel::OpenBag(std::size_t place) const {
  const proto::BagData& bags = BagManager::GetInstance().bagData();
  if (static_cast<int>(place) >= bags.bagvalue_size()) return;
  const proto::BagValue& worn = bags.bagvalue(static_cast<int>(place));
  const ItemTemplate* bag = ScriptObjectManager::GetInstance().GetItemTemplate(worn.bagindex());
  // Worked out again at the tap, so the detail does not depend on the lock drawn earlier.
  if (bag) ItemDetailManager::GetInstance().ShowBagDetail(worn, CanTakeOff(*bag));
}

void InventoryPanel::RefreshFigure() {
  const RoleProfile& role = RoleStateManager::GetInstance().CurrentRole();
  if (!role) return;
  animator->SetTrigger("Change");
  animator->SetInt("JobIndex", role->job.Value());
  animator->SetInt("SkinIndex", role->skinIndex.Value());
}

void InventoryPanel::ChangeSkin() {
  // The dialog stays shut while a map change is under way; the player gets a notice instead.
  if (MapEntryManager::GetInstance().IsBusy()) return Notify(Word("无法操作!"), 2000);
  const RoleProfile& role = RoleStateManager::GetInstance().CurrentRole();
  const JobTemplate* job = ScriptObjectManager::GetInstance().GetJobTemplate(role->job.Value());
  const std::int64_t gems = InventoryManager::GetInstance().roleInventoryData().gem();
  if (job) ChangeSkinDialog::GetInstance().Show(role, *job, gems);
}

void InventoryPanel::OnSkinChanged() {
  RefreshFigure();
  TeamManager::GetInstance().ReapplyAfterSceneSwitch();
}

void InventoryPanel::OnHeroChanged(CombatModule* hero) {
  // Without a hero the last numbers stay in place.
  if (hero) ShowState(*hero->GetCombat());
}

void InventoryPanel::ShowState(const CombatUnit& unit) {
  const RoleProfile& role = RoleStateManager::GetInstance().CurrentRole();
  txLevel->SetText(
      engine::Format("{0}:{1}\n{2}", Word("等级"), role->level,
                     LocalHeroManager::GetInstance().FormatSoulPower(role->unlockLevel.Value())));
  txMaxHp->SetText(engine::Format("{0}", unit.GetState(StateType::MaxHp)));
  txMaxMana->SetText(engine::Format("{0}", unit.GetState(StateType::MaxMp)));
  // Only the kind with the highest top end is shown. Melee 90 to 120 against range 50 to 150 shows
  // range, though its lowest blow is weaker. On a tie the earlier kind stays, in the order melee,
  // range, magic.
  Attack best = Melee(unit);
  for (const Attack& other : {Range(unit), Magic(unit)}) {
    if (other.highest > best.highest) best = other;
  }
  txAttack->SetText(engine::Format("{0:0}-{1}", best.lowest, best.highest));
  txDefence->SetText(engine::Format("{0}", unit.GetState(StateType::Defence)));
  txCritical->SetText(engine::Format("{0}%", unit.GetState(StateType::Critical)));
}

void InventoryPanel::ShowFullState() {
  statePanel->SetShown(true);
  const UnitRef& hero = LocalHeroManager::GetInstance().GetHeroUnit();
  // The panel is open by now, so without a hero it shows the text it had before.
  if (!hero) return;
  txFullState->SetText(FullStateOf(*hero));
  // The text may have become longer or shorter, so its box is laid out again once the text is set.
  engine::Box::Of(*txFullState).Rebuild();
}

}  // namespace game
