/*
 * Opens a map by closing the old one, recycling the fallen, copying the template or else the
 * default one, and only then starting the copy.
 */
#include "world/maps/map_manager.h"

#include "combat/fighters/actor_spawner.h"
#include "world/maps/map_module.h"

namespace game {

void MapManager::OpenMap(const engine::Template& map) {
  CloseMap();
  CombatSpawner::GetInstance().RecycleFallen();
  BaseMapModule& opened = (map ? map : defaultMapModule).Copy<BaseMapModule>();
  currentMapModule_ = opened;
  opened.InitMap();
}

void MapManager::CloseMap() {
  if (currentMapModule_) currentMapModule_->DestroyMap();
  currentMapModule_ = nullptr;
}

}  // namespace game
