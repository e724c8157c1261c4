/*
 * Registers the view classes of the item screens with the engine, one call for each.
 */
#include "screens/items/register.h"

#include "engine/data/views.h"
#include "screens/items/batch_sell.h"
#include "screens/items/boss_summon.h"
#include "screens/items/box_opening.h"
#include "screens/items/equipment_slot.h"
#include "screens/items/forge_dialog.h"
#include "screens/items/inventory_cell.h"
#include "screens/items/inventory_panel.h"
#include "screens/items/item_dialog.h"
#include "screens/items/item_pick.h"
#include "screens/items/offer_dialogs.h"
#include "screens/items/repair_dialog.h"
#include "screens/items/sell_confirm.h"
#include "screens/items/weapon_scale.h"

namespace game {

// Dialogs, their adapters and the cells in their lists are separate entries: the pick dialog comes
// with UiInventoryPickAdapter and UiInventoryPickItem. A new class that view files should know
// needs its own line, and its header above.
void RegisterItems(engine::Views& views) {
  views.Register<InventoryPanel>();
  views.Register<UiInventoryAdapter>();
  views.Register<UiInventoryItem>();
  views.Register<EquipmentSlotView>();
  views.Register<ItemDialog>();
  views.Register<WeaponScale>();
  views.Register<ForgeConfirmDialog>();
  views.Register<RepairEquipmentDialog>();
  views.Register<UiChooseItem>();
  views.Register<InventoryItemPickDialog>();
  views.Register<UiInventoryPickAdapter>();
  views.Register<UiInventoryPickItem>();
  views.Register<AutoOpenBoxDialog>();
  views.Register<SellConfirmDialog>();
  views.Register<DeleteListDialog>();
  views.Register<UiDeleteItemAdapter>();
  views.Register<UiDeleteItem>();
  // OfferDialog is an abstract template, so its concrete dialogs are registered in its place.
  views.Register<ExchangePutDialog>();
  views.Register<GemExchangePutDialog>();
  views.Register<SummonBossInfoDialog>();
}

}  // namespace game
