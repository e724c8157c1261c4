/*
 * Checks that a record read back still says what was saved, and builds the paths that the log
 * names for it.
 */
#include "server/base/notes.h"

#include "engine/text/format.h"
#include "engine/text/log.h"

namespace game::server {

using nlohmann::json;

bool HoldsAll(const std::string& place, const json& saved, const json& read) {
  std::string lost;
  int count = 0;
  // The diff leads from saved to read: {day, old} read as {day, made} adds /made, which is passed
  // over, and removes /old, which counts as lost.
  for (const json& change : json::diff(saved, read)) {
    if (change.at("op") == "add") continue;  // an earlier program knew less
    if (count++ == 0) lost = change.at("path");
  }
  if (count == 0) return true;
  engine::LogError(engine::Format("{0}{1} was saved, but cannot be read", place, lost) +
                   (count > 1 ? engine::Format("; {0} more like it", count - 1) : ""));
  return false;
}

// Ends with a slash because NoteOf appends the record's name.
std::string PlaceOf(const World&) {
  return "/notes/";
}
std::string PlaceOf(const Account& account) {
  return engine::Format("/accounts/{0}/notes/", account.id);
}
std::string PlaceOf(const Role& role) {
  return engine::Format("/roles/{0}/notes/", role.id());
}

}  // namespace game::server
