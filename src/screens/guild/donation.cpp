#include "screens/guild/donation.h"

#include "engine/text/format.h"
#include "proto/message_ids.h"
#include "proto/numbers.h"
#include "stores/inventory.h"
#include "stores/orders.h"
#include "ui/price.h"

namespace game {

void GuildDonateDialog::InitDialog() {
  enum Kind { kSoulStones = 1, kGems };
  const auto donate = [](Kind kind) {
    const auto owned = [kind] {
      const proto::RoleInventoryData& purse = InventoryManager::GetInstance().roleInventoryData();
      return kind == kGems ? purse.gem() : purse.spritestones();
    };
    OrderManager::GetInstance().Send(Number(kind), EGuildDonate,
                                     [owned, before = owned()] { return owned() != before; });
  };
  btDonateSoulStone->on_click.Add([donate] { donate(kSoulStones); });
  btDonateGem->on_click.Add([donate] { donate(kGems); });
  InventoryManager::GetInstance().AddInventoryDataListener(
      {this, &GuildDonateDialog::RefreshPurses});
}

void GuildDonateDialog::RefreshPurses() {
  constexpr int kStones = 1000;
  constexpr int kGemCount = 10;
  const proto::RoleInventoryData& held = InventoryManager::GetInstance().roleInventoryData();
  txStones->SetText(engine::Format("{0:N0}", held.spritestones()));
  txGems->SetText(engine::Format("{0:N0}", held.gem()));
  txStoneCost->SetText(engine::Format("{0:N0}", kStones));
  txGemCost->SetText(engine::Format("{0:N0}", kGemCount));
  ShowPayable(*txStoneCost, held.spritestones() >= kStones);
  ShowPayable(*txGemCost, held.gem() >= kGemCount);
}

}  // namespace game
