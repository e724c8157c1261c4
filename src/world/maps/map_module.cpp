/*
 * Runs an open map. InitMap registers colliders and the hero listener and sets music and light;
 * DestroyMap takes colliders and listener back before the object goes. In between, moves of the
 * local hero decide whom he stands with, kept in currentNpc_. Each frame reads the pointer: a
 * press picks and sends a hero, and steeredHero_, sentTo_ and lastDragTime_ carry the drag on
 * until the release. Both paths can end in Meet, which offers goods or journeys.
 */
#include "world/maps/map_module.h"

#include <algorithm>
#include <cmath>
#include <limits>

#include "base/debug_log.h"
#include "base/time_helper.h"
#include "combat/ai/unit_ai.h"
#include "combat/battle_modes.h"
#include "combat/effects/ground_order.h"
#include "combat/effects/lines.h"
#include "combat/effects/visual_effects.h"
#include "combat/fighters/combat_module.h"
#include "combat/fighters/combat_targets.h"
#include "combat/fighters/combat_unit.h"
#include "combat/fighters/local_hero.h"
#include "core/data/content_templates.h"
#include "core/data/data_store.h"
#include "core/data/job_template.h"
#include "core/game_manager.h"
#include "core/sound/music.h"
#include "engine/draw/camera.h"
#include "engine/draw/painter.h"
#include "engine/text/format.h"
#include "engine/ui/input.h"
#include "stores/roles.h"
#include "ui/base_panel.h"
#include "world/maps/combat_lights.h"
#include "world/maps/map_manager.h"

namespace game {
namespace {

// Of those whose figures the pointer is on, the nearest to the hero.
UnitRef FindEnemy(const CombatUnit& hero, engine::Vec2 pointer) {
  const CombatTargetManager& targets = CombatTargetManager::GetInstance();
  std::vector<UnitRef> others = targets.GetUnitsOfTags(hero.enemyTags);
  // The list begins with all enemies and loses those under the pointer. The rest goes to
  // FindNearest as the units to pass over, among them any without an actor or a ground order.
  std::erase_if(others, [pointer](const UnitRef& unit) {
    const CombatModule* actor = unit->combatModule.get();
    return actor && actor->GetGroundOrder() && actor->GetGroundOrder()->Covers(pointer);
  });
  return targets.FindNearest(hero.enemyTags, hero.GetPosition(), std::numeric_limits<float>::max(),
                             others);
}

}  // namespace

const BaseMapModule* BaseMapModule::Find(const engine::Template& map) {
  return map ? map.model().FindBelow<BaseMapModule>() : nullptr;
}

void BaseMapModule::InitMap() {
  ColliderSystem& colliders = ColliderSystem::GetInstance();
  colliders.Add(tileBodyColliders);
  colliders.Add(fullTileColliders);
  BGMManager::GetInstance().Play(backGround);
  // DestroyMap asks the same question before it removes the listener, so npcInfos must not become
  // empty while the map is open.
  if (!npcInfos.empty()) {
    LocalHeroManager::GetInstance().AddHeroMoveListener({this, &BaseMapModule::OnHeroMoved});
  }

  CombatLightManager& lights = CombatLightManager::GetInstance();
  if (!needTurnOnCombatLight) return lights.TurnOff();
  lights.TurnOn();
  // Has to follow TurnOn, which would overwrite it with the usual night light.
  if (diyLightValue) lights.SetGlobalLight(lightColor, lightIntensity);
}

void BaseMapModule::DestroyMap() {
  // It points into npcInfos, which goes with the object.
  currentNpc_ = nullptr;
  ColliderSystem& colliders = ColliderSystem::GetInstance();
  colliders.Remove(tileBodyColliders);
  colliders.Remove(fullTileColliders);
  if (!npcInfos.empty()) {
    LocalHeroManager::GetInstance().RemoveHeroMoveListener({this, &BaseMapModule::OnHeroMoved});
  }
  object().Destroy();
}

// Squares are compared, which spares the root: an area of radius 2 is entered below 4 and left
// above 4, and at exactly 4 nothing changes. Leaving one person and meeting the next takes two
// calls, as the search runs only while nobody is current.
void BaseMapModule::OnHeroMoved(const engine::Vec3& position) {
  const auto distance = [&](const NpcInfo& npc) { return DistanceSquared(position, npc.position); };
  const auto reach = [](const NpcInfo& npc) { return npc.areaRadius * npc.areaRadius; };
  if (!currentNpc_) {
    for (const NpcInfo& npc : npcInfos) {
      if (distance(npc) < reach(npc)) Meet(npc);
    }
  } else if (distance(*currentNpc_) > reach(*currentNpc_)) {
    DebugLog::Log(engine::Format("已离开NPC{0}范围", currentNpc_->npcName));
    currentNpc_ = nullptr;
  }
}

void BaseMapModule::Meet(const NpcInfo& npc) {
  // Ends the drag; otherwise a pointer still held would send the hero on in a later frame.
  steeredHero_.reset();
  currentNpc_ = &npc;
  CombatModule& hero = *LocalHeroManager::GetInstance().GetLocalHero();
  const engine::Vec3 here = hero.GetCombat()->GetPosition();
  // His own place becomes the target, in place of wherever he was going.
  hero.GetAiModule()->ForceMove(here.x, here.y, here.z);
  // Whatever the player has opened on the way comes first; then a tap opens this one's page.
  if (OpenPanelRegistry::GetInstance().IsHudCovered()) return;
  MapManager& maps = MapManager::GetInstance();
  switch (npc.npcType) {
    case NpcType::ShopNpc:
      if (npc.shopTemplate) maps.onNpcShop.Fire(*npc.shopTemplate, nullptr);
      break;
    case NpcType::JobSkillNpc: {
      const int index = RoleStateManager::GetInstance().CurrentRole()->job.Value();
      const JobTemplate* job = ScriptObjectManager::GetInstance().GetJobTemplate(index);
      if (job && job->shopTemplate) {
        maps.onNpcShop.Fire(*job->shopTemplate, &job->shopTemplate->shopItemDetails);
      }
      break;
    }
    case NpcType::TansNpc:
      GameManager::GetInstance().OpenMap();
      break;
  }
}

// A tap sends the nearest hero; while the pointer is held, that one follows it.
void BaseMapModule::OnFrame() {
  if (OpenPanelRegistry::GetInstance().ActivePanelCount() > 1) return;
  const engine::Camera* camera = engine::Painter::Get().main_camera();
  if (!camera) return;
  const engine::Input& input = engine::Input::Get();
  // A selection or a pointer on the interface ends the drag, while the other early returns only
  // skip the frame and leave steeredHero_ as it is.
  if (input.selected() || input.on_interface()) return steeredHero_.reset();
  if (BattleModes::GetInstance().IsBusyWith(BattleMode::kMapBattle)) return;

  const engine::Vec2 pointer = camera->ToWorld(input.position());
  if (input.pressed()) PickHero(pointer);
  constexpr int kInterval = 100;
  // PickHero has sent the hero at once and set lastDragTime_, so the first LeadHero comes more
  // than 100 ms after the press, and each further one more than 100 ms after the last.
  if (!steeredHero_.expired() &&
      TimeHelper::GetInstance().ElapsedMillis() - lastDragTime_ > kInterval) {
    LeadHero(pointer);
  }
  if (input.released()) steeredHero_.reset();
}

void BaseMapModule::PickHero(engine::Vec2 pointer) {
  // Below it lies what the interface covers.
  constexpr float kLowestTap = -5;
  constexpr CombatTag kOwnHeroes[] = {CombatTag::PlayerHero};
  constexpr int kTapEffect = 2;

  if (pointer.y <= kLowestTap) return;
  const engine::Vec3 target = OnField(pointer);
  const UnitRef hero = CombatTargetManager::GetInstance().FindNearest(
      kOwnHeroes, target, std::numeric_limits<float>::max());
  if (!hero) return;
  EffectManager::GetInstance().CreateEffect(kTapEffect, target, target, {}, 0, 0, nullptr);
  steeredHero_ = hero;
  if (MoveLineModule* line = hero->combatModule->GetMoveLineModule()) {
    line->SetMoveLineColor(chooseFlagColor);
  }
  isLed_ = false;
  SendHero(pointer);
  // Listeners get the point as tapped, while the effect stands at the one clamped to the field.
  MapManager::GetInstance().onGroundTapped.Fire({pointer.x, pointer.y, 0});
  // Who is tapped again serves the hero again.
  if (currentNpc_ && FindNpc(pointer) == currentNpc_) Meet(*currentNpc_);
}

void BaseMapModule::LeadHero(engine::Vec2 pointer) {
  // Units by which a finger may stray: one that taps, and one that rests on its way.
  constexpr float kTap = 0.6f;
  constexpr float kTremble = 0.2f;
  // The distance counts from the last order. A pointer that strays by 0.3 after the press is still
  // a tap; once the hero is led, the same 0.3 sends him anew.
  if (Distance(pointer, sentTo_) > (isLed_ ? kTremble : kTap)) {
    isLed_ = true;
    return SendHero(pointer);
  }
  lastDragTime_ = TimeHelper::GetInstance().ElapsedMillis();
  const UnitRef hero = steeredHero_.lock();
  if (!hero->IsReleased()) hero->combatModule->GetAiModule()->RepeatForceMove();
}

void BaseMapModule::SendHero(engine::Vec2 pointer) {
  lastDragTime_ = TimeHelper::GetInstance().ElapsedMillis();
  sentTo_ = pointer;
  // PickHero has just set the hero and OnFrame has tested him before LeadHero, so the lock gives a
  // unit. It may have been released all the same.
  const UnitRef hero = steeredHero_.lock();
  if (hero->IsReleased()) return;
  AiModule& ai = *hero->combatModule->GetAiModule();
  // An enemy under the pointer comes before a trader, and a trader before bare ground. The
  // trader's own position is the target, since the tap may lie well above it on his figure.
  if (const UnitRef enemy = FindEnemy(*hero, pointer)) return ai.ForceMoveTo(enemy);
  const NpcInfo* const npc = FindNpc(pointer);
  const engine::Vec3 target = npc ? npc->position : OnField(pointer);
  if (!ai.FightsAt(target)) ai.ForceMove(target.x, target.y, 0);
}

const NpcInfo* BaseMapModule::FindNpc(engine::Vec2 pointer) const {
  constexpr float kHalfWidth = 0.9f;
  constexpr float kHeight = 2.2f;
  constexpr float kBelow = 0.3f;  // the feet, and their shadow
  // For a position of (4, 1) the box spans x from 3.1 to 4.9 and y from 0.7 to 3.2. Where two
  // boxes overlap, the first in npcInfos wins.
  const auto npc = std::find_if(npcInfos.begin(), npcInfos.end(), [pointer](const NpcInfo& npc) {
    const float above = pointer.y - npc.position.y;
    return std::abs(pointer.x - npc.position.x) < kHalfWidth && above > -kBelow && above < kHeight;
  });
  return npc == npcInfos.end() ? nullptr : &*npc;
}

engine::Vec3 BaseMapModule::OnField(engine::Vec2 place) const {
  // y grows upwards, so the bottom is the lower bound; clamp needs its bounds in that order.
  return {std::clamp(place.x, leftTop.x, rightBottom.x),
          std::clamp(place.y, rightBottom.y, leftTop.y), 0};
}

}  // namespace game
