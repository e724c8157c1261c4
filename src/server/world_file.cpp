#include "server/world_file.h"

#include <google/protobuf/util/json_util.h>

#include <filesystem>
#include <fstream>
#include <nlohmann/json.hpp>
#include <stdexcept>

#include "engine/data/files.h"

namespace game::server {

namespace {

using nlohmann::json;
namespace fs = std::filesystem;

json ToJson(const google::protobuf::Message& message) {
  std::string text;
  if (!google::protobuf::util::MessageToJsonString(message, &text).ok()) {
    throw std::runtime_error("a role cannot be written");
  }
  return json::parse(text);
}

void FromJson(const json& source, google::protobuf::Message& message) {
  if (!google::protobuf::util::JsonStringToMessage(source.dump(), &message).ok()) {
    throw std::runtime_error("a role cannot be read");
  }
}

}  // namespace

void SaveWorld(const World& world, const std::string& file) {
  json accounts = json::array();
  for (const auto& [id, account] : world.accounts) {
    accounts.push_back({{"id", id},
                        {"token", account.token},
                        {"pass", account.pass},
                        {"gems", account.gems},
                        {"skins", account.skins},
                        {"roleDeletedAt", account.roleDeletedAt}});
  }
  json roles = json::array();
  for (const auto& [id, role] : world.roles) {
    roles.push_back({{"accountId", role.accountId}, {"data", ToJson(role.data)}});
  }
  const json saved = {{"lastAccountId", world.lastAccountId},
                      {"lastRoleId", world.lastRoleId},
                      {"lastNumber", world.lastNumber},
                      {"accounts", accounts},
                      {"roles", roles}};

  const fs::path folder = fs::path(file).parent_path();
  if (!folder.empty()) fs::create_directories(folder);
  const std::string fresh = file + ".new";
  std::ofstream out(fresh, std::ios::binary | std::ios::trunc);
  fs::permissions(fresh, fs::perms::owner_read | fs::perms::owner_write);
  out << saved.dump(1, ' ', false, json::error_handler_t::replace);
  out.close();
  if (!out) throw std::runtime_error(fresh + ": the file cannot be written");
  fs::rename(fresh, file);
}

void LoadWorld(World& world, const std::string& file) try {
  if (!fs::exists(file)) return;
  const json saved = json::parse(engine::Files::ReadWhole(file));
  saved.at("lastAccountId").get_to(world.lastAccountId);
  saved.at("lastRoleId").get_to(world.lastRoleId);
  saved.at("lastNumber").get_to(world.lastNumber);
  for (const json& source : saved.at("accounts")) {
    Account account;
    source.at("id").get_to(account.id);
    source.at("token").get_to(account.token);
    source.at("pass").get_to(account.pass);
    source.at("gems").get_to(account.gems);
    source.at("skins").get_to(account.skins);
    source.at("roleDeletedAt").get_to(account.roleDeletedAt);
    world.accounts[account.id] = account;
  }
  for (const json& source : saved.at("roles")) {
    Role role;
    source.at("accountId").get_to(role.accountId);
    FromJson(source.at("data"), role.data);
    world.roles[role.id()] = role;
  }
} catch (const json::exception&) {
  // What it says could quote a pass.
  throw std::runtime_error(file + ": the file cannot be read");
}

}  // namespace game::server
