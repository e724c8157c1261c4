#pragma once

#include <vector>

#include "base/singletons.h"
#include "engine/data/fields.h"
#include "engine/draw/light.h"
#include "engine/scene/component.h"
#include "engine/scene/handle.h"
#include "engine/text/colour.h"

namespace game {

// A lamp, a fire or a glow of a map that shines only at night.
class CombatLightModule : public engine::Component {
 public:
  void TurnOn();
  void TurnOff();

  void OnStart() override;
};

struct LightValue {
  float lightIntensity = 1;
  engine::Colour lightColor;

  FIELDS(lightIntensity, lightColor)
};

// Makes day or night, as each map wants it: the light on everything, and all lamps on or off.
class CombatLightManager : public SingletonComponent<CombatLightManager> {
 public:
  void TurnOn();   // night
  void TurnOff();  // day
  // Until the next change between day and night.
  void SetGlobalLight(const engine::Colour& colour, float intensity);

  // The lamp follows from now on, beginning with what holds.
  void Add(CombatLightModule& light);
  void Remove(const CombatLightModule& light);

  engine::Handle<engine::Light> light2D;
  LightValue dayLight;
  LightValue nightLight;

  FIELDS(light2D, dayLight, nightLight)

 private:
  enum class LightMode { Day, Night };

  void SetLightMode(LightMode mode);
  void Follow(CombatLightModule& light) const;

  std::vector<engine::Handle<CombatLightModule>> combatLightModules_;
  LightMode lightMode_ = LightMode::Day;
};

}  // namespace game
