/*
 * Uses up the supplies of one kind, with a request every 1.25 seconds from a fixed-step tick.
 * AutoUse sets the kind and registers the tick, and Hide takes it off again, so the stop button
 * needs no handler of its own. The bag is searched anew for each box, so changes made to it
 * meanwhile count.
 */
#include "screens/items/box_opening.h"

#include "core/data/data_store.h"
#include "core/data/item_template.h"
#include "core/game_manager.h"
#include "core/sound/sound_effects.h"
#include "engine/scene/clocks.h"
#include "engine/text/format.h"
#include "net/api_client.h"
#include "proto/message_ids.h"
#include "proto/numbers.h"
#include "stores/inventory.h"

namespace game {

namespace {

constexpr float kSecondsPerBox = 1.25f;

}  // namespace

void AutoOpenBoxDialog::InitDialog() {
  btStop->on_click.Add({this, &AutoOpenBoxDialog::Hide});
}

void AutoOpenBoxDialog::AutoUse(int itemIndex) {
  boxItemIndex_ = itemIndex;
  useTimer_ = kSecondsPerBox;  // the first one at once
  const ItemTemplate* box = ScriptObjectManager::GetInstance().GetItemTemplate(itemIndex);
  if (box) image->SetItem(*box);
  Show();
  GameManager::GetInstance().AddFixedUpdateEvent({this, &AutoOpenBoxDialog::UseNextBox});
}

void AutoOpenBoxDialog::Hide() {
  GameManager::GetInstance().RemoveFixedUpdateEvent({this, &AutoOpenBoxDialog::UseNextBox});
  BaseDialog::Hide();
}

void AutoOpenBoxDialog::UseNextBox() {
  useTimer_ += engine::Clocks::kFixedStep;
  if (useTimer_ <= kSecondsPerBox) return;
  useTimer_ = 0;

  ItemSnapshot next;
  IntValue count;
  // The kind may be spread over several entries. The first is used, but all are counted: entries
  // of 3 and 4 show "x6", which already leaves out the box now being opened.
  for (const ItemSnapshot& entry : InventoryManager::GetInstance().GetSupplies()) {
    if (entry->ItemIndex.Value() != boxItemIndex_) continue;
    if (!next) next = entry;
    count = count + entry->ItemParam;
  }
  if (!next) return Hide();
  txNumber->SetText(engine::Format("x{0}", count - 1));
  HttpApiClient::GetInstance().SendServerMessage(LongNumber(next->Id.Value()), EUseItem);
  AudioManager::GetInstance().PlayOnce(kBoxSound);
  // This request takes the last box, so there is no need to wait for a tick that finds nothing.
  if (count.Value() == 1) Hide();
}

}  // namespace game
