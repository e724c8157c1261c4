/*
 * Sends guild donations and shows what they cost beside what the player holds. A click only sends
 * an order; the labels change when the inventory reports new data to RefreshPurses.
 */
#include "screens/guild/donation.h"

#include "core/rules.h"
#include "engine/text/format.h"
#include "net/orders.h"
#include "proto/meanings.h"
#include "proto/message_ids.h"
#include "proto/numbers.h"
#include "stores/inventory.h"
#include "stores/roles.h"
#include "ui/price.h"

namespace game {

void GuildDonateDialog::InitDialog() {
  const auto wire = [](engine::Button& button, GiftType gift) {
    // The gift is captured by value because the handler outlives this call; the button is needed
    // only while wiring.
    button.on_click.Add([gift] { OrderManager::GetInstance().Send(Number(gift), EGuildDonate); });
  };
  wire(*btDonateSoulStone, kStoneGift);
  wire(*btDonateGem, kGemGift);
  InventoryManager::GetInstance().AddInventoryDataListener(
      {this, &GuildDonateDialog::RefreshPurses});
}

void GuildDonateDialog::RefreshPurses() {
  const RoleProfile& role = RoleStateManager::GetInstance().CurrentRole();
  // The price in stones depends on the role's level, and level 1 stands in while there is no role.
  // The price in gems is fixed.
  const int stones = GetStonesForGuild(role ? role->level.Value() : 1);
  const proto::RoleInventoryData& held = InventoryManager::GetInstance().roleInventoryData();
  txStones->SetText(engine::Format("{0:N0}", held.spritestones()));
  txGems->SetText(engine::Format("{0:N0}", held.gem()));
  txStoneCost->SetText(engine::Format("{0:N0}", stones));
  txGemCost->SetText(engine::Format("{0:N0}", kGemsForGuild));
  // A purse that holds exactly the price counts as enough: 500 stones pay for a cost of 500, 499
  // don't.
  ShowPayable(*txStoneCost, held.spritestones() >= stones);
  ShowPayable(*txGemCost, held.gem() >= kGemsForGuild);
}

}  // namespace game
