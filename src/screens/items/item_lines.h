#pragma once

#include <string>
#include <string_view>

#include "core/data/fwd.h"

namespace proto {
class ItemData;
}

namespace game {

// The name, and for a piece of equipment also its level before and how it is forged behind it.
std::string TitleWithLevel(const ItemTemplate& item, int forgeLevel, std::string_view between);

// What texts about items are made of. Each is one or more lines with their line breaks, or nothing
// where there is nothing to say; a detail adds up those that it shows.

// What a piece of equipment gives by itself, raised by being forged so often.
std::string MainStateLines(const EquipmentTemplate& piece, int forgeLevel);
// What it gives by its roll; grey while it is broken and these are lost.
std::string RolledStateLines(const EquipmentTemplate& piece, int rollCode, bool isBroken);
std::string DescriptionLine(const ItemTemplate& item);
// A short mark in brackets, in the player's language.
std::string TagLine(std::string_view colour, std::string_view word);
std::string HuntingValueLine(const EquipmentTemplate& piece, int forgeLevel);
// Red while the player's level is too low.
std::string LevelLine(int level);
bool IsLevelReached(int level);

// The whole text on a piece that somebody owns. `about`, its description and marks, stands between
// what it gives and what it is worth and needs.
std::string OwnedPieceText(const EquipmentTemplate& piece, const proto::ItemData& owned,
                           const std::string& about, bool hasHuntingValue = true);

inline constexpr std::string_view kGreyTag = "#ccc";
inline constexpr std::string_view kRedTag = "#f33";

}  // namespace game
