#include "combat/register.h"

#include "base/read_values.h"
#include "combat/actors/actor_spawner.h"
#include "combat/actors/animation.h"
#include "combat/actors/body_collision.h"
#include "combat/actors/combat_module.h"
#include "combat/actors/damage_meter.h"
#include "combat/actors/figure_spacing.h"
#include "combat/actors/ground_order.h"
#include "combat/actors/health_bar.h"
#include "combat/actors/movement.h"
#include "combat/actors/pets.h"
#include "combat/actors/state_text.h"
#include "combat/actors/unit_ai.h"
#include "combat/areas/area_effects.h"
#include "combat/effects/damage_numbers.h"
#include "combat/effects/lines.h"
#include "combat/effects/visual_effects.h"
#include "engine/data/views.h"
#include "engine/ui/label.h"

namespace game {

void RegisterCombat(engine::Views& views) {
  views.Register<CombatModule>();
  views.Register<MovementModule>();
  views.Register<AiModule>();
  views.Register<AnimationModule>();
  views.Register<AnimationEvent>();
  views.Register<GroundOrder>();
  views.Register<FigureSpacing>();
  views.Register<HpBarModule>();
  views.Register<MoveLineModule>();
  views.Register<PetModule>();
  views.Register<CombatSpawner>();
  views.Register<ColliderSystem>();
  views.Register<AOEManager>();
  views.Register<AnimationEffect>();
  views.Register<EffectManager>();
  views.Register<DamageBubble>();
  views.Register<DamageBubbleManager>();
  views.Register<RunningManager>();
  views.Register<ShootLineModule>();
  views.Register<ShootLineManager>();
  views.Register<DpsModule>();
  views.Register<UiShowPlayerState>();
}

}  // namespace game
