#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "base/singletons.h"
#include "combat/unit_records.h"
#include "engine/scene/event.h"

namespace proto {
class BuffData;
}

namespace game {

// The buffs that the server itself gives the current role, from two lists with a version each. They
// add to the attributes of the player's heroes but are no part of any unit's buffs.
class BuffManager : public LazySingleton<BuffManager> {
 public:
  // Asks for whatever is newer than what we hold.
  void PollVersions();
  void OnBuffData32003(const proto::BuffData& data);
  void OnBuffData32004(const proto::BuffData& data);

  // After every list that comes, changed or not.
  void AddStatesListener(engine::Action<const StateArray&> listener) {
    onStatesChanged_.Add(std::move(listener));
  }

  const std::vector<std::shared_ptr<CombatBuffData>>& buffs() const { return buffs_; }
  // What they add to the attributes.
  const StateArray& states() const { return states_; }

 private:
  void RebuildBuffs();
  void Append(const proto::BuffData& data, const UnitRef& creator);
  void RecalculateStates();

  // As they came; none before the first.
  std::shared_ptr<const proto::BuffData> buffData32003_;
  std::shared_ptr<const proto::BuffData> buffData32004_;
  std::vector<std::shared_ptr<CombatBuffData>> buffs_;
  StateArray states_{};
  engine::Event<const StateArray&> onStatesChanged_;
};

}  // namespace game
