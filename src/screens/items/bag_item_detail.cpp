/*
 * Builds the item dialog for something in the bag. ShowBagItemDetail begins it, adds the buttons
 * group by group, then the lock, sharing and a bag listener, and shows it last. Equipment and
 * other items differ in their first buttons; trading and selling are decided alike for both. A
 * button either sends an order or leads to a further dialog, working with the snapshot it was
 * built from. When the bag changes, FollowEntry compares that snapshot with the present entry and
 * closes or rebuilds the dialog.
 */
#include <algorithm>
#include <utility>
#include <vector>

#include "core/data/item_rules.h"
#include "core/data/item_template.h"
#include "core/rules.h"
#include "core/sound/sound_effects.h"
#include "core/text/language.h"
#include "engine/text/format.h"
#include "engine/text/texts.h"
#include "net/orders.h"
#include "proto/message_ids.h"
#include "proto/numbers.h"
#include "screens/items/batch_sell.h"
#include "screens/items/boss_summon.h"
#include "screens/items/box_opening.h"
#include "screens/items/forge_dialog.h"
#include "screens/items/item_detail.h"
#include "screens/items/item_dialog.h"
#include "screens/items/item_lines.h"
#include "screens/items/offer_dialogs.h"
#include "screens/items/repair_dialog.h"
#include "screens/items/sell_confirm.h"
#include "stores/chat_channel.h"
#include "stores/inventory.h"
#include "ui/notice_dialog.h"
#include "world/guide/newbie_guide.h"

// What the player can do with something in the bag. The server decides whether it may be done;
// here nothing is checked but the level for the gem market.

namespace game {

namespace {

void Hide() {
  ItemDialog::GetInstance().Hide();
}

// A button that gives one of these orders, or leads to it.
void AddOrder(ItemDialog& dialog, std::string_view label, ItemAction meaning,
              const std::vector<int>& orders, engine::Action<> act) {
  const auto mustWait = [](int order) { return OrderManager::GetInstance().MustWait(order); };
  // Captures by value, because orders refers to a list that ends with the caller's statement.
  dialog.AddButton(label, meaning, [=] {
    // Checked at the click, not when the button is made. One waiting order is enough to block it:
    // repair lists two, and either of them stops the click.
    if (std::ranges::none_of(orders, mustWait)) act();
  });
}

void Use(const ItemSnapshot& item, const ItemTemplate& known) {
  // If the order isn't sent, the dialog stays open and neither the sound nor the guide follows.
  if (!OrderManager::GetInstance().Send(LongNumber(item->Id.Value()), EUseItem)) return;
  AudioManager::GetInstance().PlayOnce(kBoxSound);
  Hide();
  NewbieGuideManager& guide = NewbieGuideManager::GetInstance();
  // The two steps don't exclude each other; a first book that unlocks a skill triggers both.
  if (!known.suppliesDetail.skillUnlockDetails.empty()) guide.TriggerEvent(GuideStep::LearnSkill);
  if (known.index.Value() == kFirstBook) guide.TriggerEvent(GuideStep::ReadFirstPage);
}

void Equip(const ItemSnapshot& item) {
  // Sends the whole entry as the server gave it, where Use sends just its id.
  if (!OrderManager::GetInstance().Send(*item->origin, EInstallEquipment)) return;
  Hide();
  NewbieGuideManager::GetInstance().TriggerEvent(GuideStep::Wear);
}

void OfferForGems(const ItemSnapshot& item) {
  constexpr int kNeededLevel = 40;
  // Closes in either case, also when only the notice about the level follows.
  Hide();
  if (IsLevelReached(kNeededLevel)) return GemExchangePutDialog::GetInstance().Show(item);
  Notify(engine::Format("Lv.{0} {1}", kNeededLevel, Word("解锁")));
}

void AddSuppliesButtons(ItemDialog& dialog, const ItemSnapshot& item, const ItemTemplate& known,
                        int autoUseCount) {
  const SuppliesDetail& supplies = known.suppliesDetail;
  // An item that summons a boss gets this button instead of the one for using it, and only its
  // first boss is offered.
  if (!supplies.bossSummonDetails.empty()) {
    // Holds the template by reference, as do other buttons below, so templates must outlive the
    // dialog.
    AddOrder(dialog, Word("召唤准备"), ItemAction::Main, {ERoleSummonWorldBoss}, [&supplies] {
      SummonBossInfoDialog::GetInstance().Show(supplies.bossSummonDetails.front());
      Hide();
    });
  } else {
    // Learning and using are the same order; only the label differs.
    AddOrder(dialog, Word(supplies.skillUnlockDetails.empty() ? "使用" : "学习"), ItemAction::Main,
             {EUseItem}, [item, &known] { Use(item, known); });
  }
  // Without a count of at least 1 there is no button for automatic use.
  if (autoUseCount < 1) return;
  const std::string label = engine::Format("{0}({1})", Word("自动使用"), autoUseCount);
  // Potions come first: an item with both buffs and drops gets only the potion's button.
  if (!supplies.buffAttackDetails.empty()) {
    AddOrder(dialog, label, ItemAction::Plain, {ERoleAddAutoBuffPotion}, [item] {
      // Names the kind of potion by its index, not this entry by its id.
      const proto::Int32Data potion = Number(item->ItemIndex.Value());
      if (OrderManager::GetInstance().Send(potion, ERoleAddAutoBuffPotion)) Hide();
    });
  } else if (!supplies.dropItemValues.empty()) {
    dialog.AddButton(label, ItemAction::Plain, [&known] {
      AutoOpenBoxDialog::GetInstance().AutoUse(known.index.Value());
      Hide();
    });
  }
}

// Types other than these two get no button of their own, and a special item gets one only if its
// bagState isn't empty.
void AddItemButtons(ItemDialog& dialog, const ItemSnapshot& item, const ItemTemplate& known,
                    int autoUseCount) {
  if (known.itemType == ItemType::Supplies) {
    AddSuppliesButtons(dialog, item, known, autoUseCount);
  } else if (known.itemType == ItemType::Special && !known.bagState.empty()) {
    dialog.AddButton(Word("佩戴"), ItemAction::Main, [item] {
      if (OrderManager::GetInstance().Send(LongNumber(item->Id.Value()), EWearBag)) Hide();
    });
  }
}

void AddPieceButtons(ItemDialog& dialog, const ItemSnapshot& item, const EquipmentTemplate& piece) {
  // Below the level of the piece only this button is missing; repair or forging is still offered.
  if (IsLevelReached(piece.level.Value())) {
    dialog.AddButton(Word("装备"), ItemAction::Main, [item] { Equip(item); });
  }
  // A broken piece can be repaired but not forged, whatever its level. A whole one at
  // kHighestForgeLevel gets neither button.
  if (item->IsBroken) {
    AddOrder(dialog, Word("修复"), ItemAction::Plain, {ERepairEquipment, EStoneRepairEquipment},
             [item] {
               Hide();
               RepairEquipmentDialog::GetInstance().Show(item);
             });
  } else if (item->ItemExtraValue < kHighestForgeLevel) {
    AddOrder(dialog, Word("强化"), ItemAction::Plain, {EForgeEquipmentV2}, [item] {
      Hide();
      ForgeAgainPrompt::Open(item);
    });
  }
}

bool IsGemGoods(const ItemTemplate& item) {
  // A set gemTradeBand keeps the item off the gem market; the rarities count from Legend to
  // Special, both included.
  return !item.gemTradeBand && item.rarity >= ItemRarity::Legend &&
         item.rarity <= ItemRarity::Special;
}

void AddTradeButtons(ItemDialog& dialog, const ItemSnapshot& item, const ItemTemplate& known) {
  // Applies to both markets. After it each is decided by itself, so an item may get two buttons,
  // one or none.
  if (!MayTrade(known, *item->origin)) return;
  const auto label = [](std::string_view currency) {
    // No-break spaces keep a currency of several words, such as "Soul Stone", on one line within
    // the label.
    return engine::Format("{0}({1})", Word("交易"), engine::Replace(Word(currency), " ", "\u00a0"));
  };
  if (!known.soulStoneTradeBand) {
    AddOrder(dialog, label("魂石"), ItemAction::Plain, {EExPutOnTheShelf, EExPutOnTheShelfV2},
             [item] {
               Hide();
               ExchangePutDialog::GetInstance().Show(item);
             });
  }
  if (IsGemGoods(known)) {
    AddOrder(dialog, label("宝石"), ItemAction::Plain, {EExGemPutOnTheShelf},
             [item] { OfferForGems(item); });
  }
}

void AddSellButtons(ItemDialog& dialog, const ItemSnapshot& item) {
  // A locked item has no way to be sold. When the lock changes, FollowEntry rebuilds the dialog
  // and this is decided anew.
  if (item->origin->islocked()) return;
  AddOrder(dialog, Word("出售"), ItemAction::Risky, {EDeleteItem}, [item] {
    SellConfirmDialog::GetInstance().Show(item);
    Hide();
  });
  dialog.AddButton(Word("多选出售"), ItemAction::Plain, [item] {
    Hide();
    DeleteListDialog::GetInstance().AddItem(item);
  });
}

void AddLockAndShare(ItemDialog& dialog, const ItemSnapshot& item, const ItemTemplate& known) {
  dialog.SetLock(item->IsLocked);
  dialog.AddLockListener([item, type = static_cast<int>(known.itemType)](bool locked) {
    // Looks the entry up again at the click, since the captured snapshot is as old as the dialog.
    ItemDetailManager::OrderLock(LongNumbers({item->Id.Value(), type}), ELockItem, locked,
                                 InventoryManager::GetInstance().GetNow(*item));
  });
  // Copies the chat settings while the dialog is built, so channel and receiver are those of that
  // moment.
  dialog.AddShareListener([item, chat = ChatSettingsHolder::GetInstance().settings] {
    const proto::IntArrayData order = IdsAndNumbers({item->Id.Value(), chat.targetRoleId},
                                                    {item->ItemType.Value(), chat.chatType});
    // The bag covers the chat.
    if (OrderManager::GetInstance().Send(order, EInventoryShowItem2Other)) {
      Notify(Word("已发到聊天"), 1500);
    }
  });
}

// What can be done with it changes with the answer to what the player has done last. If some of it
// has been used, he may be about to order that once more for want of the answer.
void FollowEntry(const ItemSnapshot& item) {
  const ItemSnapshot now = InventoryManager::GetInstance().GetNow(*item);
  // The entry has left the bag, for instance because it was sold or used up.
  if (!now) return Hide();
  // ItemParam may grow without a rebuild, but not shrink: from 5 to 6 the dialog stays, from 5 to
  // 4 it is built again.
  const bool isSame = now->IsLocked == item->IsLocked && now->IsBroken == item->IsBroken &&
                      now->ItemExtraValue.Value() == item->ItemExtraValue.Value() &&
                      now->ItemParam.Value() >= item->ItemParam.Value();
  // The new dialog captures the new snapshot, so the next change is compared with that one.
  if (!isSame) ItemDetailManager::GetInstance().ShowBagItemDetail(now);
}

}  // namespace

void ItemDetailManager::ShowBagItemDetail(const ItemSnapshot& item) const {
  const ItemTemplate* known = BeginOwned(item);
  // Without a template nothing can be offered, and the dialog isn't shown.
  if (!known) return;
  ItemDialog& dialog = ItemDialog::GetInstance();
  // The class of the template decides here, not the item type; AddPieceButtons needs the level
  // that equipment has.
  if (const auto* piece = dynamic_cast<const EquipmentTemplate*>(known)) {
    AddPieceButtons(dialog, item, *piece);
  } else {
    AddItemButtons(dialog, item, *known, autoUseCount);
  }
  AddTradeButtons(dialog, item, *known);
  AddSellButtons(dialog, item);
  AddLockAndShare(dialog, item, *known);
  dialog.AddBagListener([item] { FollowEntry(item); });
  dialog.Show();
}

}  // namespace game
