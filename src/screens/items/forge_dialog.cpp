/*
 * Works out what one more forge step does to a piece, how likely it is and what it takes, and asks
 * before anything is sent. Callers chain Create, AddOkButton, SetData and Show; Create comes first
 * because it drops the actions of whoever asked before. ForgeAgainPrompt builds such a chain with
 * an action that sends the order. When the inventory reports a raised level, AskAgain opens that
 * prompt anew and locks the OK button for a second if the chance has dropped. The scroll toggle
 * feeds both the chance shown and the forge type sent.
 */
#include "screens/items/forge_dialog.h"

#include <algorithm>
#include <utility>

#include "base/value_animation.h"
#include "core/data/data_store.h"
#include "core/data/item_template.h"
#include "core/rules.h"
#include "core/text/language.h"
#include "engine/text/format.h"
#include "engine/text/numbers.h"
#include "engine/ui/input.h"
#include "net/orders.h"
#include "proto/game_data.pb.h"
#include "proto/message_ids.h"
#include "stores/forge_status.h"
#include "stores/inventory.h"
#include "world/guide/newbie_guide.h"

namespace game {

namespace {

constexpr char kReading[] = "ForgeConfirmDialog";  // the pause before a step that is less sure

// The main states at a forge level, one line each. Those that forging would bring are marked.
std::vector<std::string> StateLines(const EquipmentTemplate& piece, int forgeLevel, bool isMarked) {
  const ForgeStep step = ItemTexts::GetForgeStep(piece.equipmentType, forgeLevel);
  const std::string mark = isMarked ? engine::Format("({0})", Word("强化后")) : "";
  const char* form = isMarked ? "<color=#3bf>{0}{1}</color>\n" : "{0}{1}\n";
  std::vector<std::string> lines;
  // A main-hand piece gets a single line, with its first two main values as a range. Other pieces
  // get a line for each main state.
  if (piece.equipmentType == EquipmentSlotType::MainHands) {
    const std::string line =
        engine::Format("{0}: {1:0}-{2:0}", Word("攻击力"), step.Raise(piece.GetMainStateValue(0)),
                       step.Raise(piece.GetMainStateValue(1)));
    lines.push_back(engine::Format(form, line, mark));
    return lines;
  }
  for (const EquipmentMainState& state : piece.mainState) {
    const int value = engine::ToInt(engine::RoundEven(step.Raise(state.fixedValue.Value())));
    const std::string line = ItemTexts::GetInstance().FormatStateLine(state.stateType, value);
    lines.push_back(engine::Format(form, line, mark));
  }
  return lines;
}

// A repaired piece is as good as at its best level until it is forged beyond that.
std::string Compare(const EquipmentTemplate& piece, int forgeLevel, int bestLevel) {
  // At level 3 with a best level of 7, both sides use 7 and show the same values. At level 7 with
  // a best level of 7, the second side uses 8 and shows the gain.
  const std::vector<std::string> before = StateLines(piece, std::max(forgeLevel, bestLevel), false);
  const std::vector<std::string> after =
      StateLines(piece, std::max(forgeLevel + 1, bestLevel), true);
  std::string text;
  // Both lists come from the same piece and so have the same length, which lets one index serve
  // both. Each present value is followed by its forged one.
  for (std::size_t i = 0; i < before.size(); ++i) text += before[i] + after[i];
  return text;
}

}  // namespace

void ForgeConfirmDialog::InitDialog() {
  btOk->on_click.Add({this, &ForgeConfirmDialog::OnOkClick});
  btCancel->on_click.Add({this, &ForgeConfirmDialog::OnCancelClick});
  tgEnchantScroll->on_change.Add({this, [this](bool) { OnEnchantScrollToggle(); }});
  ForgeStatusManager::GetInstance().AddListener(
      {this, [this](const proto::IntArrayData& status) { forgeStatus_ = status; }});
  InventoryManager::GetInstance().onForgeLevelRaised.Add({this, &ForgeConfirmDialog::AskAgain});
}

ForgeConfirmDialog& ForgeConfirmDialog::Create() {
  okEvent_.Clear();
  cancelEvent_.Clear();
  return *this;
}

ForgeConfirmDialog& ForgeConfirmDialog::AddOkButton(engine::Action<> action) {
  // Empty actions are left out, so a caller may pass none and the button still closes the dialog.
  if (action) okEvent_.Add(std::move(action));
  return *this;
}

ForgeConfirmDialog& ForgeConfirmDialog::AddCancelButton(engine::Action<> action) {
  if (action) cancelEvent_.Add(std::move(action));
  return *this;
}

ForgeConfirmDialog& ForgeConfirmDialog::SetData(const EquipmentTemplate& piece,
                                                const EncryptionItemData& item) {
  const int level = item.ItemExtraValue.Value();
  equipmentTemplate_ = &piece;
  step_ = ItemTexts::GetForgeStep(piece.equipmentType, level);
  // ShowRate compares with this. At 0 no chance counts as a drop, so a piece opened by hand shows
  // its chance alone; AskAgain sets it afterwards if there is a drop to show.
  rateBefore_ = 0;
  for (const auto& [cell, shownLevel] :
       {std::pair{&image1, level}, std::pair{&image2, level + 1}}) {
    (*cell)->SetItem(piece);
    (*cell)->SetNumber(engine::Format("<color=#fdea8e>+{0}</color>", shownLevel));
  }
  // Done quietly, since OnEnchantScrollToggle would store this reset as the player's choice for
  // the new piece.
  tgEnchantScroll->SetQuietly(false);

  const ItemTemplate* material = ScriptObjectManager::GetInstance().GetItemTemplate(
      ItemTexts::GetForgeMaterial(piece.level.Value()));
  // A pause left from the step before would otherwise unlock the button later, even if this piece
  // has no material.
  ValueAnimationSupport::GetInstance().StopExecute(kReading);
  btOk->SetInteractable(material != nullptr);
  enchant->SetShown(material && step_.forgeRate < 1);
  txForgeRate->SetText({});
  txForgeDetail->SetText({});
  txContent->SetText({});
  txNumber->SetText({});
  imgItem->Clear();
  // The texts stay blank and the button locked, but the chain goes on, so the dialog still opens.
  if (!material) return *this;

  std::string detail = Compare(piece, level, item.ItemExtraValue2.Value());
  if (step_.forgeRate < 1) {
    detail += engine::Format("\n<color=#f33>* {0}</color>",
                             Word("失败后,强化等级保留,装备副属性失效,无法交易,无法强化"));
    ShowScroll();
  }
  // Has to follow ShowScroll, because the chance depends on whether the toggle is on.
  ShowRate();
  txForgeDetail->SetText(detail);
  ShowMaterial(*material);
  return *this;
}

void ForgeConfirmDialog::ShowScroll() {
  const ItemTemplate* scroll = ScriptObjectManager::GetInstance().GetItemTemplate(
      ItemTexts::GetEnchantScroll(equipmentTemplate_->level.Value()));
  const int held = scroll ? InventoryManager::GetInstance().GetItemCount(*scroll) : 0;
  if (scroll) enchantScrollIcon->SetItem(*scroll);
  tgEnchantScroll->SetInteractable(held > 0);
  // The remembered choice returns only while a scroll is held. A piece without one yet gets false
  // from the map.
  if (held > 0 && enchantScrollChoice_[equipmentTemplate_->index.Value()]) {
    tgEnchantScroll->SetOn(true);
  }
  txEnchantScrollNumber->SetColour(
      ItemTexts::GetInstance().GetRarityColor(held > 0 ? ItemRarity::Normal : ItemRarity::Ancient));
}

void ForgeConfirmDialog::ShowMaterial(const ItemTemplate& material) {
  // Adds up all entries of the material. If a step takes 5 and the bag has entries of 3 and 1, the
  // label reads "x5(4)" with the 4 in red; with 5 or more it is green.
  IntValue owned;
  for (const ItemSnapshot& entry : InventoryManager::GetInstance().GetItems()) {
    if (entry->ItemIndex.Value() == material.index.Value()) owned = owned + entry->ItemParam;
  }
  txContent->SetText(engine::Format("{0}: {1}", Word("消耗"), material.GetColoredName()));
  imgItem->SetItem(material);
  txNumber->SetText(engine::Format(owned < IntValue(step_.forgeNumber)
                                       ? "x{0}(<color=#f33>{1}</color>)"
                                       : "x{0}(<color=#9e0>{1}</color>)",
                                   step_.forgeNumber, owned));
}

float ForgeConfirmDialog::GetRate(const ForgeStep& step) const {
  const bool isEvent = std::ranges::count(forgeStatus_.int32values(), kForgeEvent) > 0;
  return step.GetChance(tgEnchantScroll->on(), isEvent);
}

void ForgeConfirmDialog::ShowRate() {
  const float rate = GetRate(step_);
  // After a step at 1, a next one at 0.8 is shown in red as a change from 1 to 0.8. If the step
  // before was at 0.8 too, only the new chance is shown, in yellow.
  const char* form = rate < rateBefore_ ? "{0}: <color=#f33>{2:P} → {1:P}</color>"
                     : rate < 1         ? "{0}: <color=#FFBB33>{1:P}</color>"
                                        : "{0}: <color=#60CC29>{1:P}</color>";
  txForgeRate->SetText(engine::Format(form, Word("成功率"), engine::RoundEven(rate, 2),
                                      engine::RoundEven(rateBefore_, 2)));
}

void ForgeConfirmDialog::OnEnchantScrollToggle() {
  ShowRate();
  enchantScrollChoice_[equipmentTemplate_->index.Value()] = tgEnchantScroll->on();
}

// Who forges on and on with a tap a second has read how sure the last step was. Who has opened
// something else meanwhile goes on reading.
void ForgeConfirmDialog::AskAgain(const ItemSnapshot& item) {
  constexpr float kTimeToRead = 1;  // seconds
  if (OpenPanelRegistry::GetInstance().IsDialogOpen()) return;
  // Has to be read before Open, which replaces the step and resets the toggle through SetData.
  const float before = GetRate(step_);
  ForgeAgainPrompt::Open(item);
  engine::Input& input = engine::Input::Get();
  // The same question is foreseen, unless he has tapped on since for want of the answer.
  if (!(GetRate(step_) < before)) return input.HoldBack(object(), input.LastPressOn(*btOk) > 0);
  // A button that SetData has locked must stay so; the delayed call below would unlock it.
  if (!btOk->usable()) return;
  // Only now, as SetData has just set it to 0 while the prompt was opening. ShowRate then draws
  // the line again with the drop.
  rateBefore_ = before;
  ShowRate();
  btOk->SetInteractable(false);
  ValueAnimationSupport::GetInstance().DelayCall(
      kTimeToRead, {this, [this] { btOk->SetInteractable(true); }}, kReading);
}

void ForgeConfirmDialog::Show() {
  BaseDialog::Show();
  content->Rebuild();
}

void ForgeConfirmDialog::Hide() {
  BaseDialog::Hide();
  // A closed dialog keeps no actions, so those of this caller can't run for the next one.
  Create();
}

void ForgeConfirmDialog::OnOkClick() {
  // The tap has no effect while a forge order must wait, and the dialog stays open for another
  // try.
  if (OrderManager::GetInstance().MustWait(EForgeEquipmentV2)) return;
  // Has to come before Hide, which clears the event.
  okEvent_.Fire();
  NewbieGuideManager::GetInstance().TriggerEvent(GuideStep::Forge);
  Hide();
}

void ForgeConfirmDialog::OnCancelClick() {
  cancelEvent_.Fire();
  Hide();
}

void ForgeAgainPrompt::Open(const ItemSnapshot& item) {
  const EquipmentTemplate* piece =
      ScriptObjectManager::GetInstance().GetEquipmentTemplate(item->ItemIndex.Value());
  if (!piece) return;
  ForgeConfirmDialog& dialog = ForgeConfirmDialog::GetInstance();
  // Runs at the tap, long after Open has returned, so it holds the item by value. The forge type
  // is read only then, so that a toggle changed in the meantime counts.
  const auto forge = [item] {
    proto::ForgeV2 message;
    message.set_forgetype(ForgeConfirmDialog::GetInstance().GetForgeType());
    *message.mutable_itemdata() = *item->origin;
    OrderManager::GetInstance().Send(message, EForgeEquipmentV2);
  };
  dialog.Create().AddOkButton(forge).SetData(*piece, *item).Show();
}

}  // namespace game
