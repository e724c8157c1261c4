/*
 * Turns marked-up game text into what the player reads. Notice markers are replaced by equipment
 * names looked up by number, and skill descriptions get their values from a table written behind a
 * "~" in the same text. Nothing is kept between calls.
 */
#include "core/data/text_markers.h"

#include <algorithm>
#include <optional>
#include <utility>

#include "core/data/data_store.h"
#include "core/data/item_template.h"
#include "engine/text/numbers.h"
#include "engine/text/texts.h"

namespace game {

namespace {

// What "eq:12" names; none when it names nothing.
const EquipmentTemplate* FindEquipment(std::string_view marker) {
  constexpr std::string_view kKind = "eq:";
  if (!marker.starts_with(kKind)) return nullptr;
  const std::optional<std::int32_t> index = engine::ParseInt(marker.substr(kKind.size()));
  return index ? ScriptObjectManager::GetInstance().GetEquipmentTemplate(*index) : nullptr;
}

}  // namespace

std::string TrimOpenEnd(std::string text) {
  // A text without a line end at its back keeps even its leading spaces.
  if (!text.ends_with('\n') && !text.ends_with('\r')) return text;
  return std::string(engine::Trim(text));
}

std::string NoticeTextFormatter::ExpandNoticeMarkers(std::string_view text) const {
  std::string expanded;
  for (;;) {
    const std::size_t open = text.find('[');
    // Without a "[", open is npos and this search fails too, so one check ends both cases. A "]"
    // before the "[" is passed over as plain text.
    const std::size_t close = text.find(']', open);
    if (close == std::string_view::npos) return expanded.append(text);
    expanded += text.substr(0, open);
    const std::string_view marker = text.substr(open, close + 1 - open);
    if (const EquipmentTemplate* named = FindEquipment(marker.substr(1, marker.size() - 2))) {
      expanded += named->GetName();
    } else {
      expanded += marker;
    }
    // The inserted name is never searched for markers itself.
    text.remove_prefix(close + 1);
  }
}

std::string NoticeTextFormatter::FormatLevelText(std::string_view text, int level) const {
  std::string result(text);
  const std::vector<std::string_view> parts = engine::Split(text, '~');
  // With no "~", or more than one, the text is not treated as having a table.
  if (parts.size() == 2) {
    const std::string_view body = parts[0];
    result = body.substr(0, body.find_last_not_of('\n') + 1);
    for (const std::string_view line : engine::Split(parts[1], '\n')) {
      const std::vector<std::string_view> row = engine::Split(line, ':');
      if (row.size() < 2) continue;
      const std::vector<std::string_view> values = engine::Split(row[1], ',');
      // Level 2 gives place 1, the second value. Level 0 counts as 1, and level 9 with three
      // values is held to place 2 below.
      const auto place = static_cast<std::size_t>(std::max(level, 1) - 1);
      const std::string placeholder = "{" + std::string(row[0]) + "}";
      result = engine::Replace(result, placeholder, values[std::min(place, values.size() - 1)]);
    }
  }
  return TrimOpenEnd(std::move(result));
}

}  // namespace game
