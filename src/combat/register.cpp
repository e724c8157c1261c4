/*
 * One call adds the combat modules, managers, effects and UI parts to the registry through which
 * view files find component types by name or kind.
 */
#include "combat/register.h"

#include "base/read_values.h"
#include "combat/ai/unit_ai.h"
#include "combat/display/damage_meter.h"
#include "combat/display/figure_spacing.h"
#include "combat/display/health_bar.h"
#include "combat/display/state_text.h"
#include "combat/effects/animation.h"
#include "combat/effects/damage_numbers.h"
#include "combat/effects/ground_order.h"
#include "combat/effects/lines.h"
#include "combat/effects/visual_effects.h"
#include "combat/fighters/actor_spawner.h"
#include "combat/fighters/combat_module.h"
#include "combat/fighters/movement.h"
#include "combat/fighters/pets.h"
#include "combat/jobs/body_collision.h"
#include "combat/skills/area_effects.h"
#include "engine/data/views.h"
#include "engine/ui/label.h"

namespace game {

// Each line hands over a type and nothing else: no object, no name, no settings. The registry
// passed in must be the one that later serves the view files, and the call has to come before a
// view that holds one of these components is loaded. A new combat component that views are to hold
// needs its own line here.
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
