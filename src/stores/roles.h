#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "base/singletons.h"
#include "base/values.h"
#include "core/data/fwd.h"
#include "core/enums.h"
#include "engine/scene/event.h"
#include "engine/scene/handle.h"
#include "proto/default_data.pb.h"
#include "proto/game_data.pb.h"

namespace game {

// One role of the account.
struct RoleProfileData {
  // What the role has of one of the five itself; 0 of any other.
  int GetState(StateType type) const;

  std::string name;
  LongValue id;
  IntValue job;  // of the job template
  IntValue level;
  IntValue unlockLevel;                  // soul power
  std::map<StateType, IntValue> states;  // the five that points are spent on
  LongValue exp;
  LongValue soulExp;
  IntValue mapId;        // where the role stands
  IntValue targetMapId;  // where it travels to; 0: nowhere
  IntValue skinIndex;
  IntValue skinNumber;
};
// Shared, because a screen may hold one while the server's next message replaces it in the list.
// There may be none; like an empty handle, it then throws when it is used.
class RoleProfile : public std::shared_ptr<RoleProfileData> {
 public:
  using shared_ptr::shared_ptr;
  RoleProfile(std::shared_ptr<RoleProfileData> profile) : shared_ptr(std::move(profile)) {}

  RoleProfileData& operator*() const {
    if (!get()) throw engine::MissingObject("there is no role");
    return *get();
  }
  RoleProfileData* operator->() const { return &**this; }
};

// The account's roles as the server last told us, and the one being played. Messages about a role
// that is not in the list are passed over.
class RoleStateManager : public LazySingleton<RoleStateManager> {
 public:
  void SetRoleList(const proto::RoleList& list);
  // Empty before the first one.
  const proto::RoleList& GetRoleList() const { return roleList_; }
  const std::vector<RoleProfile>& roleProfiles() const { return roleProfiles_; }
  // As the role list brought it; later messages do not touch it. None for another account's role.
  const proto::RoleData* FindRoleData(std::int64_t roleId) const;

  // None before a role enters the world.
  const RoleProfile& CurrentRole() const { return currentRole_; }
  void SetCurrentRole(RoleProfile role) { currentRole_ = std::move(role); }
  // Whether it is the one being played.
  bool IsPlayed(std::int64_t roleId) const {
    return currentRole_ && currentRole_->id.Value() == roleId;
  }

  void AddRoleListListener(engine::Action<const std::vector<RoleProfile>&> listener);
  void AddRoleChangedListener(engine::Action<const RoleProfile&> listener);
  // Also calls all of them at once, so that a screen that comes late draws the current role.
  void AddCurrentRoleListener(engine::Action<const RoleProfile&> listener);

  void OnRoleStateData(const proto::RoleStateData& data);
  void OnIntArrayData32000(const proto::IntArrayData& data);        // level
  void OnIntArrayData32002(const proto::IntArrayData& data);        // soul power
  void OnInt64Array2Data32001(const proto::Int64Array2Data& data);  // experience
  void OnInt64Array2Data32007(const proto::Int64Array2Data& data);  // soul experience

 private:
  RoleProfile* FindProfile(std::int64_t roleId);
  // Both say whether the message held what they want and named a role of the list.
  bool SetLevel(const proto::IntArrayData& data, IntValue RoleProfileData::*level);
  bool SetExp(const proto::Int64Array2Data& data, LongValue RoleProfileData::*exp);

  proto::RoleList roleList_;
  std::vector<RoleProfile> roleProfiles_;
  RoleProfile currentRole_;

  engine::Event<const std::vector<RoleProfile>&> onRoleListChanged_;
  engine::Event<const RoleProfile&> onRoleChanged_;
  engine::Event<const RoleProfile&> onCurrentRoleChanged_;
};

// Where the role that is played stands; none without a role, or on a map that the data doesn't
// have.
const MapNodeTemplate* CurrentNode();

}  // namespace game
