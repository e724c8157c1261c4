/*
 * Writes the world as JSON text and reads it back. Both directions use the same keys, so one added
 * to WriteWorld needs its counterpart in LoadWorld. Accounts are converted by the macro, roles by
 * hand, and notes pass through as text under their names, whatever they hold. LoadWorld fills the
 * world as it reads, so after an exception part of the file may already be in it.
 */
#include "server/world_file.h"

#include <algorithm>
#include <filesystem>
#include <nlohmann/json.hpp>
#include <stdexcept>

#include "engine/data/files.h"
#include "server/notes.h"

namespace game::server {

namespace {

using nlohmann::json;

json WriteNotes(const Notes& notes) {
  json saved = json::object();
  for (const auto& [name, note] : notes.saved) {
    // A note without a writer still has the text it was loaded with, which goes back as it was;
    // otherwise the live record is written.
    const std::string text = note.write ? note.write(note.record) : note.saved;
    // An empty text is no JSON, and parsing it would throw.
    if (!text.empty()) saved[name] = json::parse(text);
  }
  return saved;
}

Notes ReadNotes(const json& saved) {
  Notes notes;
  // Where the file has no notes, the result is empty and not an error.
  const auto texts = saved.value("notes", std::map<std::string, json>());
  for (const auto& [name, text] : texts) notes.saved[name].saved = text.dump();
  return notes;
}

}  // namespace

// What a file does not name keeps its default: an earlier program knew less.
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE_WITH_DEFAULT(Account, id, token, pass, gems, skins,
                                                roleDeletedAt)

std::string WriteWorld(const World& world) {
  json saved = {{"lastAccountId", world.lastAccountId},
                {"lastRoleId", world.lastRoleId},
                {"lastNumber", world.lastNumber},
                {"notes", WriteNotes(world.notes)},
                {"accounts", json::array()},
                {"roles", json::array()}};
  for (const auto& [id, account] : world.accounts) {
    saved["accounts"].push_back(account);
    // The macro does not name the notes, so they are added to the entry just pushed.
    saved["accounts"].back()["notes"] = WriteNotes(account.notes);
  }
  for (const auto& [id, role] : world.roles) {
    saved["roles"].push_back({{"accountId", role.accountId},
                              {"data", role.data},
                              {"teamVersion", role.teamVersion},
                              {"heardAt", role.heardAt},
                              {"news", role.news},
                              {"notes", WriteNotes(role.notes)}});
  }
  // Broken UTF-8 in a text is replaced by U+FFFD; by default dump would throw, and one bad name
  // would stop the whole save.
  return saved.dump(1, ' ', false, json::error_handler_t::replace);
}

void LoadWorld(World& world, const std::string& file) try {
  // Empty is what a power cut leaves where nothing had reached the disk.
  if (!std::filesystem::exists(file) || std::filesystem::is_empty(file)) return;
  const json saved = json::parse(engine::Files::ReadWhole(file));
  // The present value serves as the default, so a missing counter changes nothing.
  world.lastAccountId = saved.value("lastAccountId", world.lastAccountId);
  world.lastRoleId = saved.value("lastRoleId", world.lastRoleId);
  world.lastNumber = saved.value("lastNumber", world.lastNumber);
  world.notes = ReadNotes(saved);
  // Unlike the counters, the two lists are required: `at` throws when one is missing.
  for (const json& source : saved.at("accounts")) {
    Account account = source;
    account.notes = ReadNotes(source);
    // Of two entries with the same id, the later one stays.
    world.accounts[account.id] = account;
  }
  for (const json& source : saved.at("roles")) {
    Role role;
    role.accountId = source.value("accountId", role.accountId);
    source.at("data").get_to(role.data);
    role.teamVersion = source.value("teamVersion", role.teamVersion);
    // The clock may have run ahead then.
    role.heardAt = std::min(source.value("heardAt", role.heardAt), world.Now());
    role.news = source.value("news", role.news);
    role.notes = ReadNotes(source);
    world.roles[role.id()] = role;
  }
} catch (const std::exception&) {
  // What it says could quote a pass.
  throw std::runtime_error(file + ": the file cannot be read. Move it away to begin a new world.");
}

}  // namespace game::server
