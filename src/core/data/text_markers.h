#pragma once

#include <string>
#include <string_view>

#include "base/singletons.h"

namespace game {

// Takes white space off both sides of a text that ends with a line end; leaves any other as it is.
std::string TrimOpenEnd(std::string text);

// Replaces what notices and skill descriptions only point at.
class NoticeTextFormatter : public LazySingleton<NoticeTextFormatter> {
 public:
  // "[eq:12]" becomes the name of equipment 12 in the player's language. A marker that names none
  // stays as it is written.
  std::string ExpandNoticeMarkers(std::string_view text) const;

  // Fills in the values of a skill level: "Deals {dmg} damage~dmg:10,15,20" reads
  // "Deals 15 damage" at level 2. A level beyond the table takes its last value.
  std::string FormatLevelText(std::string_view text, int level) const;
};

}  // namespace game
