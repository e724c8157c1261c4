#pragma once

#include <memory>
#include <string>
#include <vector>

#include "base/singletons.h"
#include "combat/fwd.h"
#include "combat/unit_records.h"
#include "engine/data/fields.h"
#include "engine/scene/handle.h"

namespace engine {
class Label;
}

namespace game {

// Shows the plain numbers of one unit: vitals, attributes and buffs. A tool for tuning the fight.
class UiShowPlayerState : public SingletonComponent<UiShowPlayerState> {
 public:
  // Later ones change what is shown; it goes on listening to the first.
  void BindPlayer(CombatModule* module);

  void OnStart() override;

  engine::Handle<engine::Label> txText;

  FIELDS(txText)

 private:
  void Listen();
  void RefreshText();
  void OnBuffsChanged(BuffChangeKind kind,
                      const std::vector<std::shared_ptr<CombatBuffData>>& buffs);

  engine::Handle<CombatModule> combatModule_;
  std::string buffText_;  // a line for each buff
  bool started_ = false;
  bool listening_ = false;
};

}  // namespace game
