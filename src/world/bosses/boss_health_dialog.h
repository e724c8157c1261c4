#pragma once

#include <vector>

#include "combat/fwd.h"
#include "combat/unit_records.h"
#include "core/data/fwd.h"
#include "engine/data/fields.h"
#include "engine/ui/image.h"
#include "engine/ui/label.h"
#include "engine/ui/slider.h"
#include "ui/base_dialog.h"

namespace game {

// What is left of a boss among the monsters of a dungeon or adventure: of several the weakest. It
// hides itself when none lives. Hits only ask for a look, of which there are two in a second.
class CommonBossStateDialog : public BaseDialog<CommonBossStateDialog> {
 public:
  // One that is known already changes nothing.
  void AddBossCombat(const MonsterTemplate& record, CombatModule& boss);
  void RefreshUi();
  void Show() override;
  void Hide() override;

  engine::Handle<engine::Label> txName;
  engine::Handle<engine::Image> imgIcon;
  engine::Handle<engine::Label> txHp;
  engine::Handle<engine::Slider> slHp;

  FIELDS(txName, imgIcon, txHp, slHp)

 private:
  struct Boss {
    UnitRef unit;
    const MonsterTemplate* record;
  };

  void OnBossDamaged(CombatModule*, const UnitRef&, int, int) { looksDue_ = 5; }
  // The server may end one that nobody has hit here.
  void OnBossState(CombatModule*, ActionState state) {
    if (state == ActionState::Dead) looksDue_ = 5;
  }
  void TickBossRefresh();
  const Boss* FindWeakest() const;

  std::vector<Boss> bosses_;  // in the order of coming
  int looksDue_ = 0;
  float timer_ = 0;  // seconds towards the next
};

}  // namespace game
