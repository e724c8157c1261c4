/*
 * Turns items into the text of their details, and takes in the server's count for automatic use.
 * Unowned items are described from their template alone, with values not yet rolled shown as
 * unknown; owned ones add what holds for that single item, such as being bound or broken. A cast
 * to EquipmentTemplate decides between the two layouts, for equipment and for everything else.
 */
#include "screens/items/item_detail.h"

#include "core/data/data_store.h"
#include "core/data/item_template.h"
#include "core/data/item_texts.h"
#include "core/data/recipes.h"
#include "core/data/text_markers.h"
#include "core/text/enum_names.h"
#include "core/text/language.h"
#include "engine/text/format.h"
#include "screens/items/item_lines.h"

namespace game {

namespace {

std::string PieceText(const EquipmentTemplate& piece) {
  std::string text = MainStateLines(piece, 0);
  const ItemTexts& texts = ItemTexts::GetInstance();
  for (const EquipmentSubState& state : piece.subState) {
    // Any extra value other than zero means that the attribute is not fixed yet, so its line names
    // the kind without a number.
    const bool isOpen = state.extraValue.Value() != 0;
    text += "- ";
    text += isOpen ? texts.FormatUnknownStateLine(state.stateType)
                   : texts.FormatStateLine(state.stateType, state.fixedValue.Value());
    text += "\n";
  }
  return text + piece.GetFullDescription() + "\n" + LevelLine(piece.level.Value());
}

// What a bag adds to the room for each kind of item.
std::string BagLines(const ItemTemplate& bag) {
  std::string lines;
  for (const auto& [type, slots] : bag.bagState) {
    lines +=
        engine::Format("[{0}-{1}] {2}+{3}\n", Word("背包"),
                       LocalizedEnumNames::GetInstance().GetEnumName(type), Word("格子"), slots);
  }
  return lines;
}

std::string CraftLines(const ItemTemplate& material) {
  constexpr std::size_t kMost = 10;
  const auto products = CombineManager::GetInstance().GetCraftList(material.index.Value());
  if (products.empty()) return {};
  std::string lines = std::string(Word("用于打造")) + "\n";
  for (std::size_t i = 0; i < products.size(); ++i) {
    // Reached only if there is an eleventh product: ten are listed in full, while twelve give ten
    // names and the dots.
    if (i == kMost) return lines + " -[......]\n";
    std::string name = products[i]->GetColoredName();
    if (const auto* piece = dynamic_cast<const EquipmentTemplate*>(products[i])) {
      name = ItemTexts::GetInstance().ColorizeByRarity(
          piece->rarity, engine::Format("Lv.{0} {1}", piece->level, piece->GetName()));
    }
    lines += " -[" + name + "]\n";
  }
  return lines;
}

}  // namespace

std::string ItemDetailManager::GetItemTemplateText(const ItemTemplate* item) const {
  if (!item) return {};
  if (const auto* piece = dynamic_cast<const EquipmentTemplate*>(item)) {
    return TrimOpenEnd(PieceText(*piece));
  }
  std::string text;
  if (item->itemType == ItemType::Special) text += BagLines(*item);
  if (const IntValue level = item->suppliesDetail.requireLevel;
      item->itemType == ItemType::Supplies && level > 1) {
    text += "\n" + LevelLine(level.Value());
  }
  text += item->GetFullDescription();
  // What can be crafted from it fills in only where there is nothing else to say; a description,
  // level or bag line keeps it out.
  if (text.empty()) text += CraftLines(*item);
  return TrimOpenEnd(std::move(text));
}

std::string ItemDetailManager::GetItemDataText(const ItemSnapshot& item) const {
  if (!item) return {};
  const ItemTemplate* known = ScriptObjectManager::GetInstance().GetItemTemplate(*item);
  if (!known) return {};
  const auto* piece = dynamic_cast<const EquipmentTemplate*>(known);
  if (!piece) {
    // Goods of a kind that cannot be traded are marked as bound even if this one does not carry
    // the mark itself.
    const bool isBound = item->IsBinding || known->cantTrade;
    return GetItemTemplateText(known) + (isBound ? "\n" + TagLine(kGreyTag, "已绑定") : "");
  }
  const std::string about = DescriptionLine(*piece) +
                            (item->IsBinding ? TagLine(kGreyTag, "已绑定") : "") +
                            (item->IsBroken ? TagLine(kGreyTag, "已损坏") : "");
  return OwnedPieceText(*piece, *item->origin, about, /*hasHuntingValue=*/false);
}

void ItemDetailManager::OnInt32Array2Data(const proto::Int32Array2Data& data) {
  // Other answers arrive here too; only a pair that starts with 1 carries this count, and the rest
  // leave it unchanged.
  if (data.values_size() == 2 && data.values(0) == 1) autoUseCount = data.values(1);
}

}  // namespace game
