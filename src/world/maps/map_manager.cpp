#include "world/maps/map_manager.h"

#include "world/maps/map_module.h"

namespace game {

void MapManager::OpenMap(const engine::Template& map) {
  CloseMap();
  BaseMapModule& opened = (map ? map : defaultMapModule).Copy<BaseMapModule>();
  currentMapModule_ = opened;
  opened.InitMap();
}

void MapManager::CloseMap() {
  if (currentMapModule_) currentMapModule_->DestroyMap();
  currentMapModule_ = nullptr;
}

}  // namespace game
