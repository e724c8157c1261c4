#pragma once

#include <vector>

#include "base/singletons.h"
#include "combat/effects/visual_effects.h"
#include "combat/fwd.h"
#include "engine/text/vectors.h"

namespace game {

// Fighters are far wider than the ground they stand on, and would hide one another. So they are
// drawn apart, a little beside their places, as long as what the ground shows stays true: a hero
// stands where the player sends it, and whoever is in an area is drawn in it.
class FigureSpacing : public SingletonComponent<FigureSpacing> {
 public:
  void OnFixedStep() override;
  int FixedStepRank() const override { return 2; }  // after everybody has a place

 private:
  struct Figure {
    GroundOrder* order;
    engine::Vec2 place;
    engine::Vec2 beside;
    float yields;  // its part of a push, beside that of the other
  };

  void Collect();
  void PushApart();
  void StepBack();
  void KeepToAreas();

  std::vector<UnitRef> units_;
  std::vector<Figure> figures_;
  std::vector<GroundArea> areas_;
};

}  // namespace game
