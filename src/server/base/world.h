#pragma once

#include <any>
#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <nlohmann/json_fwd.hpp>
#include <optional>
#include <set>
#include <string>
#include <typeindex>
#include <utility>
#include <vector>

#include "core/data/data_template.h"
#include "core/text/text_tables.h"
#include "engine/text/random.h"
#include "engine/text/vectors.h"
#include "proto/default_data.pb.h"
#include "proto/game_data.pb.h"
#include "proto/message_ids.h"
#include "server/base/client.h"

namespace game::server {

// All moments are Unix milliseconds; messages mostly tell them in seconds.
constexpr std::int64_t kSecond = 1000;

// What topics remember, as notes.h reads and writes it. Whatever else lasts from one run to the
// next is named in world_file.cpp, too.
struct SavedNote {
  std::any record;    // nothing until the topic asks for it
  std::string saved;  // by an earlier run, until then
  nlohmann::json (*write)(const std::any& record) = nullptr;
};
struct Notes {
  std::map<std::string, SavedNote> byName;
  bool isFaulty = false;  // not all that an earlier run had saved could be read
};
using PassingNotes = std::map<std::type_index, std::any>;  // gone when the server ends

struct Account {
  std::int64_t id = 0;
  std::string token;                       // its player signs in with this
  std::int64_t pass = 0;                   // proves the login from then on; never 0
  std::vector<std::int64_t> formerPasses;  // good until a newer login enters the world
  std::int64_t gems = 100;
  std::map<int, std::vector<int>> skins;  // bought, by job
  std::int64_t roleDeletedAt = 0;
  Notes notes;
};

// What a role keeps from one run to the next.
struct SavedRole {
  std::int64_t accountId = 0;  // 0: a comrade's
  // As the messages carry it. Gems belong to the account. Roles with the same team id are a team,
  // named after its leader; a role without one is alone.
  proto::RoleData data;
  std::int64_t teamVersion = 0;  // of what was last told of the team
  std::int64_t heardAt = 0;      // the last word of its player
  // What he hears once he is back, in its order: a notice, and what it is about.
  std::vector<std::pair<Notice, std::string>> news;
  Notes notes;
};

struct Role : SavedRole {
  std::optional<engine::Vec2> position;  // on a peaceful map, once it is known
  proto::RoleArtifactData artifacts;     // what those of the account add
  std::int64_t lastReport = 0;           // its version; they rise while the game runs
  std::set<std::int64_t> team;           // whom it leads, itself among them
  PassingNotes passing;

  std::int64_t id() const { return data.statedata().id(); }
  // One of the made-up companions, whom nobody plays.
  bool IsComrade() const { return accountId == 0; }
  // Whose level and soul power the viewer sees: a comrade fights as strong as he is.
  const Role& MeasureFor(const Role& viewer) const { return IsComrade() ? viewer : *this; }
  // Only where it is: the monsters of that map come when its player does.
  void SetMap(int index);
  proto::RoleStateData& state() { return *data.mutable_statedata(); }
  const proto::RoleStateData& state() const { return data.statedata(); }
};

// A login that one device asks for and another one grants.
struct QrLogin {
  std::int64_t createTime = 0;
  std::int64_t accountId = 0;  // 0 until it is granted
};

struct Topic;

// All that the server knows: plain records, which the topics read and change.
class World {
 public:
  using Clock = std::function<std::int64_t()>;

  World(const std::vector<Topic>& topics, std::unique_ptr<DataTemplate> templates, Clock clock,
        std::uint64_t seed);

  const std::vector<Topic>& topics;

  // --- Kept from one run to the next.
  std::map<std::int64_t, Account> accounts;
  std::map<std::int64_t, Role> roles;
  std::int64_t lastAccountId = 0;
  std::int64_t lastRoleId = 10000;
  std::int64_t lastNumber = 0;
  Notes notes;

  // --- What the operator sets.
  proto::AnnouncementData announcement;
  std::string link;
  proto::BuffData buffs;       // everybody's
  proto::IntArrayData events;  // numbers of those that run, and the version of the list

  std::vector<Client*> clients;
  // Time passes for these roles alone: where nothing has been heard for hours, nothing is due.
  std::set<std::int64_t> awake;
  std::map<std::int64_t, QrLogin> qrLogins;  // by device code

  const std::unique_ptr<const DataTemplate> data;
  const MinTemplate minTemplate = MinTemplate::Load();
  engine::Random random;
  PassingNotes passing;

  // Never goes back, whatever the machine's clock is set to: all waits go by it.
  std::int64_t Now() const;
  // What the machine's clock says, by which players count down to the moments that they are told.
  std::int64_t DeviceTime() const { return clock_(); }
  // Whether a wait is over. If the clock ran ahead when it began, it ends after its usual time.
  bool IsDue(std::int64_t& moment, std::int64_t wait) const;
  // Counts the days: what is given once a day compares it.
  std::int64_t Today() const { return Now() / 86'400'000; }

  // Higher than any before, also those of earlier runs: for ids, and for versions, of which clients
  // drop lower ones.
  std::int64_t NextNumber();

  // None unless the pass is the account's.
  Account* FindAccount(std::int64_t id, std::int64_t pass);
  Role* FindRole(std::int64_t id);
  // All who may be in the world, comrades among them.
  std::vector<Role*> AwakeRoles();
  std::vector<Role*> RolesOf(const Account& account);
  // The leader first.
  std::vector<Role*> TeamOf(Role& role);
  // Named after its leader; 0 for none.
  void SetTeam(Role& role, std::int64_t team);

  Client* ClientOf(const Role& role) const;
  // Made-up roles always are.
  bool IsPresent(const Role& role) const;
  // Nothing has been heard of its player for a minute, though the line may still stand.
  bool IsSilent(const Role& role) const;
  // Its player is in the world, and has been heard so lately that his line surely stands.
  bool IsHeard(const Role& role) const;
  // Only whoever is signed in gets it, also while the role fights somewhere else.
  void Send(const Role& role, std::int32_t id, const google::protobuf::MessageLite& body) const;
  void Send(const Role& role, std::int32_t id) const;
  void Tell(const Role& role, Notice notice) const;
  // To all players in the world.
  void SendToAll(std::int32_t id, const google::protobuf::MessageLite& body) const;

 private:
  std::vector<Role*> Find(const std::set<std::int64_t>& ids);

  Clock clock_;
  mutable std::int64_t lastNow_ = 0;
  mutable std::int64_t ahead_ = 0;  // of a clock that was set back, until it is right again
};

}  // namespace game::server
