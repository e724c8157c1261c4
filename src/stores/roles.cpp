/*
 * Keeps a profile for each role of the account and one for the role being played, and tells
 * separate sets of listeners when the list, a role or the current role changes. SetRoleList and
 * OnRoleStateData leave the played role's place in the list and currentRole_ pointing to one
 * object. Level and experience messages rely on that: they write into the list's profile in place,
 * and the change shows through both.
 */
#include "stores/roles.h"

#include <algorithm>
#include <utility>

#include "core/data/data_store.h"
#include "core/text/language.h"
#include "engine/text/format.h"
#include "ui/obtain_notice.h"

namespace game {

namespace {

// The message has no targetMapId, so a caller that must keep it copies it over from the former
// profile.
RoleProfile MakeProfile(const proto::RoleStateData& data) {
  return std::make_shared<RoleProfileData>(RoleProfileData{
      .name = data.name(),
      .id = data.id(),
      .job = data.jobid(),
      .level = data.level(),
      .unlockLevel = data.unlock_level(),
      .states = {{StateType::Strength, data.strength()},
                 {StateType::Dexterity, data.dexterity()},
                 {StateType::Intelligence, data.intelligence()},
                 {StateType::Mana, data.mana()},
                 {StateType::Constitution, data.constitution()}},
      .exp = data.exp(),
      .soulExp = data.soulexp(),
      .mapId = data.mapindex(),
      .skinIndex = data.skinindex(),
  });
}

void ShowGain(std::string_view word, std::int64_t gain, ObtainIconType icon) {
  // A negative gain brings its own minus, so -200 reads -200 while 200 reads +200. A gain of 0 is
  // shown too, as +0.
  const std::string text =
      engine::Format(gain < 0 ? "{0} {1:N0}" : "{0} +{1:N0}", Word(word), gain);
  ObtainDialog::GetInstance().Create(text, {}, icon);
}

}  // namespace

int RoleProfileData::GetState(StateType type) const {
  const auto own = states.find(type);
  return own == states.end() ? 0 : own->second.Value();
}

void RoleStateManager::SetRoleList(const proto::RoleList& list) {
  roleList_ = list;
  // Roles that are not being played get new profiles, so whoever holds an old one keeps the former
  // state.
  roleProfiles_.clear();
  for (const proto::RoleData& role : roleList_.roles()) {
    roleProfiles_.push_back(MakeProfile(role.statedata()));
  }
  // The role in play keeps its record, which others hold as well, and the way it is on.
  if (RoleProfile* const played = currentRole_ ? FindProfile(currentRole_->id.Value()) : nullptr) {
    (*played)->targetMapId = currentRole_->targetMapId;
    *currentRole_ = **played;
    *played = currentRole_;
  }
  onRoleListChanged_.Fire(roleProfiles_);
}

// The pointer leads into roleList_ and must not be kept beyond the next SetRoleList.
const proto::RoleData* RoleStateManager::FindRoleData(std::int64_t roleId) const {
  const auto found = std::ranges::find(
      roleList_.roles(), roleId, [](const proto::RoleData& role) { return role.statedata().id(); });
  return found == roleList_.roles().end() ? nullptr : &*found;
}

// Points at the place in the list, not at the profile itself, so the caller can put another
// profile there. It holds until roleProfiles_ is rebuilt.
RoleProfile* RoleStateManager::FindProfile(std::int64_t roleId) {
  const auto found = std::ranges::find(
      roleProfiles_, roleId, [](const RoleProfile& profile) { return profile->id.Value(); });
  return found == roleProfiles_.end() ? nullptr : &*found;
}

void RoleStateManager::AddRoleListListener(
    engine::Action<const std::vector<RoleProfile>&> listener) {
  onRoleListChanged_.Add(std::move(listener));
}

void RoleStateManager::AddRoleChangedListener(engine::Action<const RoleProfile&> listener) {
  onRoleChanged_.Add(std::move(listener));
}

void RoleStateManager::AddCurrentRoleListener(engine::Action<const RoleProfile&> listener) {
  onCurrentRoleChanged_.Add(std::move(listener));
  // The role may still be none here, so a listener has to test it first; using an empty
  // RoleProfile throws.
  onCurrentRoleChanged_.Fire(currentRole_);
}

void RoleStateManager::OnRoleStateData(const proto::RoleStateData& data) {
  RoleProfile* const listed = FindProfile(data.id());
  if (!listed) return;
  // A new object rather than a write in place, so a screen that holds the old profile does not see
  // it change halfway through its work.
  const RoleProfile profile = MakeProfile(data);
  // Where it stands and where it travels to, the map's messages tell.
  profile->mapId = (*listed)->mapId;
  profile->targetMapId = (*listed)->targetMapId;
  *listed = profile;
  // currentRole_ has to move to the new object along with the list, or later level and experience
  // messages would no longer reach the played role.
  if (currentRole_ && currentRole_->id.Value() == data.id()) {
    currentRole_ = profile;
    onCurrentRoleChanged_.Fire(profile);
  }
  onRoleChanged_.Fire(profile);
}

void RoleStateManager::OnIntArrayData32000(const proto::IntArrayData& data) {
  if (!SetLevel(data, &RoleProfileData::level)) return;
  ObtainDialog::GetInstance().Create(Word("等级提升"), {}, ObtainIconType::None);
}

void RoleStateManager::OnIntArrayData32002(const proto::IntArrayData& data) {
  if (!SetLevel(data, &RoleProfileData::unlockLevel)) return;
  ObtainDialog::GetInstance().Create(Word("魂力提升"), {}, ObtainIconType::None);
}

void RoleStateManager::OnInt64Array2Data32001(const proto::Int64Array2Data& data) {
  // SetExp is true only for exactly three values, which makes reading the third one valid. They
  // are the role's id, the new total and the gain: 7, 1200, 200 sets role 7 to 1200 and shows
  // +200.
  if (SetExp(data, &RoleProfileData::exp)) ShowGain("经验", data.values(2), ObtainIconType::Exp);
}

void RoleStateManager::OnInt64Array2Data32007(const proto::Int64Array2Data& data) {
  if (SetExp(data, &RoleProfileData::soulExp)) {
    ShowGain("魂", data.values(2), ObtainIconType::SoulExp);
  }
}

// The level comes in the 32-bit array and the role's id in the 64-bit one, one value each. The
// member pointer lets both level messages share this code.
bool RoleStateManager::SetLevel(const proto::IntArrayData& data, IntValue RoleProfileData::*level) {
  if (data.int32values_size() != 1 || data.int64values_size() != 1) return false;
  const RoleProfile* const listed = FindProfile(data.int64values(0));
  if (!listed) return false;
  // A second handle to the same profile: the write reaches the list, and the profile stays alive
  // even if a listener has the list rebuilt, which would leave `listed` dangling.
  const RoleProfile profile = *listed;
  (*profile).*level = data.int32values(0);
  onRoleChanged_.Fire(profile);
  return true;
}

bool RoleStateManager::SetExp(const proto::Int64Array2Data& data, LongValue RoleProfileData::*exp) {
  if (data.values_size() != 3) return false;
  const RoleProfile* const listed = FindProfile(data.values(0));
  if (!listed) return false;
  const RoleProfile profile = *listed;
  (*profile).*exp = data.values(1);
  onRoleChanged_.Fire(profile);
  // Fires for any role of the list, yet passes the current role, which may be none.
  onCurrentRoleChanged_.Fire(currentRole_);
  return true;
}

const MapNodeTemplate* CurrentNode() {
  const RoleProfile& role = RoleStateManager::GetInstance().CurrentRole();
  return role ? ScriptObjectManager::GetInstance().GetMapNodeTemplate(role->mapId.Value())
              : nullptr;
}

}  // namespace game
