#include "screens/guild/donation.h"

#include "core/rules.h"
#include "engine/text/format.h"
#include "net/orders.h"
#include "proto/message_ids.h"
#include "proto/numbers.h"
#include "stores/inventory.h"
#include "stores/roles.h"
#include "ui/price.h"

namespace game {

void GuildDonateDialog::InitDialog() {
  enum Kind { kSoulStones = 1, kGems };
  const auto wire = [](engine::Button& button, Kind kind) {
    button.on_click.Add([kind] { OrderManager::GetInstance().Send(Number(kind), EGuildDonate); });
  };
  wire(*btDonateSoulStone, kSoulStones);
  wire(*btDonateGem, kGems);
  InventoryManager::GetInstance().AddInventoryDataListener(
      {this, &GuildDonateDialog::RefreshPurses});
}

void GuildDonateDialog::RefreshPurses() {
  const RoleProfile& role = RoleStateManager::GetInstance().CurrentRole();
  const int stones = GetGuildGift(role ? role->level.Value() : 1);
  const proto::RoleInventoryData& held = InventoryManager::GetInstance().roleInventoryData();
  txStones->SetText(engine::Format("{0:N0}", held.spritestones()));
  txGems->SetText(engine::Format("{0:N0}", held.gem()));
  txStoneCost->SetText(engine::Format("{0:N0}", stones));
  txGemCost->SetText(engine::Format("{0:N0}", kGuildGemGift));
  ShowPayable(*txStoneCost, held.spritestones() >= stones);
  ShowPayable(*txGemCost, held.gem() >= kGuildGemGift);
}

}  // namespace game
