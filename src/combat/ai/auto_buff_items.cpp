/*
 * Uses items again for chosen buffs that have run out. A change of buff states leads to
 * QueueMissingBuffItems, which compares the choices with the buffs and puts the id of a fitting
 * stack in the queue. UseTick, hooked to the fixed update, sends the ids to the server from the
 * front and unhooks itself when none is left.
 */
#include "combat/ai/auto_buff_items.h"

#include <algorithm>
#include <ranges>

#include "combat/fighters/server_buffs.h"
#include "core/data/buff_template.h"
#include "core/data/item_template.h"
#include "core/game_manager.h"
#include "engine/scene/clocks.h"
#include "net/api_client.h"
#include "proto/message_ids.h"
#include "stores/inventory.h"

namespace game {

bool BuffItemChoiceMatcher::IsOtherBuff(const CombatBuffData& buff) const {
  return buff.buffTemplate->index.Value() != buffIndex;
}

bool BuffItemChoiceMatcher::IsChosenItem(const EncryptionItemData& supply) const {
  return supply.ItemIndex.Value() == item->index.Value();
}

void AutoBuffItemManager::Init() {
  BuffManager::GetInstance().AddStatesListener({this, &AutoBuffItemManager::OnBuffStatesChanged});
}

void AutoBuffItemManager::OnBuffStatesChanged(const StateArray&) {
  QueueMissingBuffItems();
}

void AutoBuffItemManager::QueueMissingBuffItems() {
  const auto& buffs = BuffManager::GetInstance().buffs();
  const auto& supplies = InventoryManager::GetInstance().GetSupplies();
  for (const auto& [buffIndex, item] : buffItemChoices) {
    const BuffItemChoiceMatcher choice = {buffIndex, item};
    // all_of holds for an empty list, so without any buffs the chosen one counts as missing.
    if (!std::ranges::all_of(buffs, [&](const auto& buff) { return choice.IsOtherBuff(*buff); })) {
      continue;
    }
    // The stack that came last.
    const auto reversed = supplies | std::views::reverse;
    const auto found = std::ranges::find_if(
        reversed, [&](const ItemSnapshot& supply) { return choice.IsChosenItem(*supply); });
    if (found == reversed.end()) continue;
    const std::int64_t id = (*found)->Id.Value();
    // States can change again before the request goes out; a waiting id is not queued twice.
    if (std::ranges::find(useQueue_, id) != useQueue_.end()) continue;
    useQueue_.push_back(id);
    GameManager::GetInstance().AddFixedUpdateEvent({this, &AutoBuffItemManager::UseTick});
  }
}

void AutoBuffItemManager::UseTick() {
  useTimer_ += engine::Clocks::kFixedStep;
  if (useTimer_ <= 1) return;
  // Back to 0 with each request, so the first item of a later queue waits too.
  useTimer_ = 0;
  proto::Int64Data item;
  item.set_value(useQueue_.front());
  useQueue_.pop_front();
  HttpApiClient::GetInstance().SendServerMessage(item, EUseItem);
  if (useQueue_.empty()) {
    GameManager::GetInstance().RemoveFixedUpdateEvent({this, &AutoBuffItemManager::UseTick});
  }
}

}  // namespace game
