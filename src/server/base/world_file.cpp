/*
 * Turns the world into JSON text and fills a world from such text. SavedWorld copies what is kept
 * out of a live World, and WriteWorld works on that copy alone. LoadWorld goes the other way: it
 * brings old roles up to date, fills counters, accounts and roles, compares the result with what
 * was read, and only then sets up the teams. Notes pass through as raw JSON, so what is in them
 * does not matter here.
 */
#include "server/base/world_file.h"

#include <algorithm>
#include <filesystem>
#include <nlohmann/json.hpp>
#include <stdexcept>

#include "engine/data/files.h"
#include "engine/text/format.h"
#include "engine/text/log.h"
#include "server/base/notes.h"

namespace game::server {

// What a file does not name keeps its default: an earlier program knew less.
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE_WITH_DEFAULT(Account, id, token, pass, gems, skins,
                                                roleDeletedAt)

namespace {

using nlohmann::json;

// A note with a writer is written from its record. One without goes back as the text that was
// loaded, so what no topic has asked for in this run is not lost at the next save. A note with
// neither is left out.
json WriteNotes(const Notes& notes) {
  json saved = json::object();
  for (const auto& [name, note] : notes.byName) {
    if (note.write) {
      saved[name] = note.write(note.record);
    } else if (!note.saved.empty()) {
      saved[name] = json::parse(note.saved);
    }
  }
  return saved;
}

// Each note is kept as text and not interpreted. A source without "notes" gives an empty set.
Notes ReadNotes(const json& saved) {
  Notes notes;
  const auto texts = saved.value("notes", std::map<std::string, json>());
  for (const auto& [name, text] : texts) notes.byName[name].saved = text.dump();
  return notes;
}

json ToJson(const SavedWorld& world) {
  json saved = {{"lastAccountId", world.lastAccountId},
                {"lastRoleId", world.lastRoleId},
                {"lastNumber", world.lastNumber},
                {"notes", WriteNotes(world.notes)},
                {"accounts", json::array()},
                {"roles", json::array()}};
  for (const Account& account : world.accounts) {
    saved["accounts"].push_back(account);
    // The macro above does not name the notes, so they are added by hand. It leaves out
    // formerPasses as well: these last no longer than the run.
    saved["accounts"].back()["notes"] = WriteNotes(account.notes);
  }
  for (const SavedRole& role : world.roles) {
    saved["roles"].push_back({{"accountId", role.accountId},
                              {"data", role.data},
                              {"teamVersion", role.teamVersion},
                              {"heardAt", role.heardAt},
                              {"news", role.news},
                              {"notes", WriteNotes(role.notes)}});
  }
  return saved;
}

// Until January 2027 no role had a place: each fight knew for itself who was in it.
void GivePlace(json& role) {
  // Each pair is a note's name and the spot in it that is other than 0 while that fight goes on.
  // An adventure note with a status id of 7 gives the place "adventure". If several match, the
  // last in this list wins.
  constexpr std::pair<const char*, const char*> kFights[] = {{"adventure", "/status/id"},
                                                             {"bossFight", "/boss/0"},
                                                             {"guildBossFight", "/boss/index"},
                                                             {"rankedDuel", "/data/pkId"}};
  json& notes = role["notes"];
  // A role that has a place already is left as it is, so newer files pass through unchanged.
  if (notes.contains("place")) return;
  std::string place;
  for (const auto& [name, sign] : kFights) {
    const auto fight = notes.find(name);
    if (fight == notes.end() || !fight->is_object()) continue;  // its topic says what is wrong
    const bool isLeft = fight->contains("isLeft") && fight->at("isLeft") == true;
    fight->erase("isLeft");
    const json::json_pointer mark(sign);
    if (!isLeft && fight->contains(mark) && fight->at(mark) != 0) place = name;
  }
  // Without a fight the role has arrived unless a change of map is under way. With one, only a
  // bossFight counts as arrived.
  const bool isTravelling = role["data"].contains("/mapData/changeMapIndexes"_json_pointer);
  const bool hasArrived = place.empty() ? !isTravelling : place == "bossFight";
  notes["place"] = {{"place", place}, {"hasArrived", hasArrived}};
}

}  // namespace

SavedWorld::SavedWorld(const World& world)
    : lastAccountId(world.lastAccountId),
      lastRoleId(world.lastRoleId),
      lastNumber(world.lastNumber),
      notes(world.notes),
      isFaulty(world.notes.isFaulty) {
  accounts.reserve(world.accounts.size());
  for (const auto& [id, account] : world.accounts) {
    accounts.push_back(account);
    isFaulty |= account.notes.isFaulty;
  }
  roles.reserve(world.roles.size());
  for (const auto& [id, role] : world.roles) {
    // Only the SavedRole part is copied: position, artifacts, team and passing notes stay behind.
    roles.push_back(role);
    isFaulty |= role.notes.isFaulty;
  }
}

// Bytes that are not valid UTF-8 are replaced, as dump would otherwise throw and one bad name
// would keep the whole world from being saved.
std::string WriteWorld(const SavedWorld& world) {
  return ToJson(world).dump(1, ' ', false, json::error_handler_t::replace);
}

void LoadWorld(World& world, const std::string& file) try {
  // Empty is what a power cut leaves where nothing had reached the disk.
  if (!std::filesystem::exists(file) || std::filesystem::is_empty(file)) return;
  // Parsed before anything is changed, so broken JSON leaves the world untouched. An error further
  // down may leave it partly filled.
  json saved = json::parse(engine::Files::ReadWhole(file));
  // This changes the parsed file itself, so both the loading and the comparison below see the new
  // place.
  for (json& role : saved.at("roles")) GivePlace(role);
  world.lastAccountId = saved.value("lastAccountId", world.lastAccountId);
  world.lastRoleId = saved.value("lastRoleId", world.lastRoleId);
  world.lastNumber = saved.value("lastNumber", world.lastNumber);
  world.notes = ReadNotes(saved);
  for (const json& source : saved.at("accounts")) {
    Account account = source;
    account.notes = ReadNotes(source);
    world.accounts[account.id] = account;
  }
  for (const json& source : saved.at("roles")) {
    Role role;
    role.accountId = source.value("accountId", role.accountId);
    source.at("data").get_to(role.data);
    role.teamVersion = source.value("teamVersion", role.teamVersion);
    role.heardAt = source.value("heardAt", role.heardAt);
    role.news = source.value("news", role.news);
    role.notes = ReadNotes(source);
    world.roles[role.id()] = role;
    world.awake.insert(role.id());  // something may have ended while the server was down
  }
  // A later program may have saved more than this one knows.
  world.notes.isFaulty = !HoldsAll(file, saved, ToJson(SavedWorld(world)));
  // The clock may have run ahead then.
  for (auto& [id, role] : world.roles) role.heardAt = std::min(role.heardAt, world.Now());
  // Role::team is not saved. It needs all roles to be loaded first, since a member may come before
  // his leader in the map.
  for (auto& [id, role] : world.roles) world.SetTeam(role, role.state().teamid());
} catch (const std::exception&) {
  // What it says could quote a pass.
  throw std::runtime_error(file + ": the file cannot be read. Move it away to begin a new world.");
}

void KeepFile(const std::string& file) {
  if (!std::filesystem::exists(file)) return;  // its owner has moved it away
  // Takes the lowest number that is free: beside copies 1 and 2 the new one becomes 3.
  int number = 1;
  while (std::filesystem::exists(engine::Format("{0}.{1}", file, number))) ++number;
  const std::string kept = engine::Format("{0}.{1}", file, number);
  engine::Files::ReplaceWhole(kept, engine::Files::ReadWhole(file));
  engine::LogError(kept + " holds what could not be read");
}

}  // namespace game::server
