#pragma once

#include <map>
#include <optional>
#include <vector>

#include "combat/fwd.h"
#include "core/data/role_snapshots.h"
#include "core/enums.h"
#include "engine/data/fields.h"
#include "engine/draw/animator.h"
#include "engine/scene/handle.h"
#include "engine/scene/object.h"
#include "engine/ui/button.h"
#include "engine/ui/label.h"
#include "engine/ui/toggle.h"
#include "proto/game_data.pb.h"
#include "screens/items/inventory_cell.h"
#include "ui/base_panel.h"
#include "ui/item_cell.h"
#include "ui/list_state.h"

namespace game {

// All that the role owns: what it wears, and what lies in its pockets, one pocket at a time. It
// follows the stores also while it is hidden, but fills the grid only while it is shown.
class InventoryPanel : public BasePanel {
 public:
  engine::Handle<engine::Label> txGem;
  engine::Handle<engine::Label> txGold;  // soul stones
  engine::Handle<engine::Button> btOpenGemAdd;
  engine::Handle<engine::Label> txSlotNum;
  engine::Handle<engine::Animator> animator;
  engine::Handle<engine::Animator> petAnimator;

  engine::Handle<engine::Label> txLevel;
  engine::Handle<engine::Label> txMaxHp;
  engine::Handle<engine::Label> txMaxMana;
  engine::Handle<engine::Label> txAttack;
  engine::Handle<engine::Label> txDefence;
  engine::Handle<engine::Label> txCritical;

  std::vector<engine::Handle<engine::Toggle>> tabButtons;  // by ItemType
  engine::Handle<UiInventoryAdapter> inventoryAdapter;
  engine::Handle<ListState> gridState;
  engine::Handle<engine::Object> bagPanel;             // the worn bags, beside the last pocket
  std::vector<engine::Handle<ItemCell>> btBags;        // in the order worn; buttons
  std::vector<engine::Handle<ItemCell>> btEquipments;  // by EquipmentSlotType; buttons

  engine::Handle<engine::Button> btChangeSkin;
  engine::Handle<engine::Button> btState;
  engine::Handle<engine::Button> btStateClose;
  engine::Handle<engine::Object> statePanel;  // every attribute of the hero
  engine::Handle<engine::Label> txFullState;

  void Show() override;

  FIELDS(btClose, txGem, txGold, btOpenGemAdd, txSlotNum, animator, petAnimator, txLevel, txMaxHp,
         txMaxMana, txAttack, txDefence, txCritical, tabButtons, inventoryAdapter, gridState,
         bagPanel, btBags, btEquipments, btChangeSkin, btState, btStateClose, statePanel,
         txFullState)

 protected:
  void InitPanel() override;

 private:
  void ListenToStores();
  void OnCurrencyChanged();
  void FollowEntries();
  void ShowTab(ItemType pocket);

  void OnWornEquipmentChanged();
  void OpenWornEquipment(int slot) const;
  void OnBagDataChanged();
  void OpenBag(std::size_t place) const;

  void RefreshFigure();
  void ChangeSkin();
  void OnSkinChanged();
  void OnHeroChanged(CombatModule* hero);
  void ShowState(const CombatUnit& unit);
  void ShowFullState();

  ItemType currentTab_ = ItemType::Equipment;
  bool isOld_ = false;                          // what the tab shows
  std::optional<int> shownRoom_;                // places of the grid, once its list has come
  std::map<int, ItemSnapshot> wornEquipments_;  // by slot
};

}  // namespace game
