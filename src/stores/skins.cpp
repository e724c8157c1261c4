/*
 * Keeps the skins owned per job and passes on which skin a role now wears. Both come from server
 * messages: one replaces the whole list of a job, the other is written into the role profiles
 * first, so that listeners find them up to date when the event fires.
 */
#include "stores/skins.h"

#include <cstdint>

#include "net/listener_registry.h"
#include "proto/message_ids.h"
#include "stores/roles.h"

namespace game {

void SkinManager::Init() {
  MessageListenerRegistry::GetInstance().AddIdListener<proto::IntArrayData>(
      EChangeSkin, {this, &SkinManager::OnSkinWorn});
}

int SkinManager::GetOwnedSkinCount() const {
  std::size_t count = 0;
  for (const auto& [job, skins] : ownedSkins_) count += skins.size();
  return static_cast<int>(count);
}

// The first value is the job, the rest its skins: 2, 201, 202 leaves job 2 with exactly 201 and
// 202, whatever it had before.
void SkinManager::OnInt32Array2Data(const proto::Int32Array2Data& data) {
  const auto& values = data.values();
  if (values.empty()) return;
  ownedSkins_[values[0]].assign(values.begin() + 1, values.end());
}

void SkinManager::OnSkinWorn(const proto::IntArrayData& data) {
  // Checked before anything is read by index. A message that is too short changes no role and
  // reaches no listener.
  if (data.int64values_size() < 1 || data.int32values_size() < 2) return;
  const std::int64_t roleId = data.int64values(0);
  const int skin = data.int32values(1);  // after the job

  const RoleStateManager& roles = RoleStateManager::GetInstance();
  const auto wear = [&](const RoleProfile& role) {
    if (role->id.Value() == roleId) role->skinIndex = skin;
  };
  for (const RoleProfile& role : roles.roleProfiles()) wear(role);
  // A newer role list may have left it out.
  if (!roles.CurrentRole()) return;
  wear(roles.CurrentRole());
  onSkinWorn_.Fire(data);
}

}  // namespace game
