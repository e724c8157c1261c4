#pragma once

#include <unordered_map>
#include <utility>

#include "base/singletons.h"
#include "core/data/charge_records.h"
#include "engine/scene/event.h"
#include "proto/game_data.pb.h"

namespace game {

// The skills that the current role has learned. Heroes in a fight take theirs from their snapshots.
class SkillManager : public LazySingleton<SkillManager> {
 public:
  using SkillSlots = std::unordered_map<int, RoleSkillSlot>;  // by number of the skill

  const SkillSlots& GetSkillSlots() const { return skillSlots_; }
  void AddSkillsListener(engine::Action<const SkillSlots&> listener) {
    onSkillsChanged_.Add(std::move(listener));
  }

  // What a book of this level is to the role. 2: read already; 1: still to be read; 0: not for its
  // job.
  int GetSkillLearnStatus(int skillIndex, int level) const;
  // Whether a book of this level would open anything new. Any does for a skill not learned yet.
  bool CanUnlockSkillLevel(int skillIndex, int level) const;

  void OnRoleSkillData(const proto::RoleSkillData& data);
  void OnRoleSkillValue(const proto::RoleSkillValue& value);

 private:
  void Put(const proto::RoleSkillValue& value);

  SkillSlots skillSlots_;
  engine::Event<const SkillSlots&> onSkillsChanged_;
};

}  // namespace game
