/*
 * Builds the pieces of text that make up an item's title and detail. The line functions return
 * finished lines, so that callers can join them with plus; OwnedPieceText does this for a whole
 * piece, reading forge level and roll code from the server's item data. Forging works through a
 * ForgeStep, which raises the main values and switches on the Highlight colour, while rolled
 * values are decoded from one code and stay unraised here.
 */
#include "screens/items/item_lines.h"

#include "core/data/item_template.h"
#include "core/data/item_texts.h"
#include "core/text/language.h"
#include "engine/text/format.h"
#include "engine/text/numbers.h"
#include "proto/game_data.pb.h"
#include "stores/roles.h"

namespace game {

namespace {

// The colour of what forging has raised.
struct Highlight {
  // Both views point at string literals, so they stay valid for as long as anyone holds them.
  // Below forge level 1 both are empty, and callers can insert them without asking.
  std::string_view open;
  std::string_view close;

  explicit Highlight(int forgeLevel)
      : open(forgeLevel >= 1 ? "<color=#3bf>" : ""), close(forgeLevel >= 1 ? "</color>" : "") {}
};

int Rounded(float value) {
  return engine::ToInt(engine::RoundAway(static_cast<double>(value)));
}

// Both ends of a weapon's blow, and the blows of a second.
std::string AttackLine(const EquipmentTemplate& weapon, const ForgeStep& step,
                       const Highlight& highlight) {
  // The template holds the speed in hundredths: a stored 150 becomes 1.5 in the brackets.
  const float speed = static_cast<float>(weapon.mainAttackSpeed.Value()) / 100;
  // The speed stands outside the highlight because forging raises only the two ends of the blow.
  return engine::Format("{0}: {1}{2:0}-{3:0}{4}[{5}]\n", Word("攻击力"), highlight.open,
                        step.Raise(weapon.GetMainStateValue(0)),
                        step.Raise(weapon.GetMainStateValue(1)), highlight.close,
                        engine::RoundEven(speed, 1));
}

}  // namespace

std::string TitleWithLevel(const ItemTemplate& item, int forgeLevel, std::string_view between) {
  const auto* piece = dynamic_cast<const EquipmentTemplate*>(&item);
  if (!piece) return item.GetName();
  const std::string title = engine::Format("Lv.{0}{1}{2}", piece->level, between, piece->GetName());
  return forgeLevel < 1 ? title : engine::Format("{0} +{1}", title, forgeLevel);
}

std::string MainStateLines(const EquipmentTemplate& piece, int forgeLevel) {
  const ForgeStep step = ItemTexts::GetForgeStep(piece.equipmentType, forgeLevel);
  const Highlight highlight(forgeLevel);
  // A main-hand weapon leaves here with its one attack line, so the breakdown into base and bonus
  // below is for the other slots.
  if (piece.equipmentType == EquipmentSlotType::MainHands) {
    return AttackLine(piece, step, highlight);
  }
  std::string lines;
  for (const EquipmentMainState& state : piece.mainState) {
    const int base = state.fixedValue.Value();
    const int total = Rounded(step.Raise(base));
    lines += highlight.open;
    lines += ItemTexts::GetInstance().FormatStateLine(state.stateType, total);
    lines += highlight.close;
    if (forgeLevel >= 1) {
      // With a base of 100, a scale of 0.25 and a fixed value of 3 the bonus is 28, shown as
      // "(100+28)". Total and bonus are rounded separately, and a change to the forge formula has
      // to reach both.
      const float bonus = step.addForgeScale * static_cast<float>(base) + step.forgeFixedValue;
      lines +=
          engine::Format("({0}{1}+{2}{3})", base, highlight.open, Rounded(bonus), highlight.close);
    }
    lines += "\n";
  }
  return lines;
}

std::string RolledStateLines(const EquipmentTemplate& piece, int rollCode, bool isBroken) {
  const std::vector<int> values = ItemTexts::DecodeSubStateValues(piece, rollCode);
  std::string lines;
  for (std::size_t i = 0; i < values.size(); ++i) {
    // A value below 1 is left out, but the index still advances, because values and subState are
    // matched by position.
    if (values[i] < 1) continue;
    lines += engine::Format(
        isBroken ? "<color=#ddd>- {0}</color>\n" : "- {0}\n",
        ItemTexts::GetInstance().FormatStateLine(piece.subState[i].stateType, values[i]));
  }
  return lines;
}

std::string DescriptionLine(const ItemTemplate& item) {
  const std::string description = item.GetFullDescription();
  return description.empty() ? description : description + "\n";
}

std::string TagLine(std::string_view colour, std::string_view word) {
  return engine::Format("<color={0}>[{1}]</color>\n", colour, Word(word));
}

std::string HuntingValueLine(const EquipmentTemplate& piece, int forgeLevel) {
  return engine::Format("{0}:{1:0}\n", Word("狩猎值"),
                        ItemTexts::GetHuntingValue(piece, forgeLevel));
}

bool IsLevelReached(int level) {
  // Equality is enough: level 30 meets a need of 30. A current role must exist, since its pointer
  // is followed at once.
  return !(RoleStateManager::GetInstance().CurrentRole()->level < level);
}

std::string LevelLine(int level) {
  return engine::Format(IsLevelReached(level) ? "{0}:{1}\n" : "<color=#f33>{0}:{1}</color>\n",
                        Word("等级需求"), level);
}

std::string OwnedPieceText(const EquipmentTemplate& piece, const proto::ItemData& owned,
                           const std::string& about, bool hasHuntingValue) {
  const int forgeLevel = owned.itemextravalue2();
  // The line break after `about` is added even when `about` already ends with one or is empty,
  // which leaves a gap before the closing lines.
  return MainStateLines(piece, forgeLevel) +
         RolledStateLines(piece, owned.itemparam(), owned.isbroken()) + about + "\n" +
         (hasHuntingValue ? HuntingValueLine(piece, forgeLevel) : "") +
         LevelLine(piece.level.Value());
}

}  // namespace game
