/*
 * Switches the scene between day and night. The stored mode picks one of two light values for the
 * global light, and the registered lamps are shown or hidden to match. A lamp registers itself
 * when it starts and is set to the present mode at once, so it doesn't matter whether it comes
 * before or after the switch.
 */
#include "world/maps/combat_lights.h"

#include <algorithm>

namespace game {

void CombatLightModule::TurnOn() {
  object().SetShown(true);
}

void CombatLightModule::TurnOff() {
  object().SetShown(false);
}

void CombatLightModule::OnStart() {
  CombatLightManager::GetInstance().Add(*this);
}

void CombatLightManager::TurnOn() {
  SetLightMode(LightMode::Night);
}

void CombatLightManager::TurnOff() {
  SetLightMode(LightMode::Day);
}

void CombatLightManager::SetLightMode(LightMode mode) {
  lightMode_ = mode;
  const LightValue& light = mode == LightMode::Night ? nightLight : dayLight;
  SetGlobalLight(light.lightColor, light.lightIntensity);
  // Those of closed maps are gone.
  std::erase(combatLightModules_, nullptr);
  // Each handle is dereferenced here, so the empty ones must have been erased first.
  for (const auto& lamp : combatLightModules_) Follow(*lamp);
}

void CombatLightManager::SetGlobalLight(const engine::Colour& colour, float intensity) {
  light2D->colour = colour;
  light2D->intensity = intensity;
}

void CombatLightManager::Add(CombatLightModule& light) {
  Follow(light);
  // A lamp added twice is listed once.
  if (std::ranges::find(combatLightModules_, &light) == combatLightModules_.end()) {
    combatLightModules_.emplace_back(light);
  }
}

void CombatLightManager::Remove(const CombatLightModule& light) {
  std::erase(combatLightModules_, &light);
}

void CombatLightManager::Follow(CombatLightModule& light) const {
  if (lightMode_ == LightMode::Night) {
    light.TurnOn();
  } else {
    light.TurnOff();
  }
}

}  // namespace game
