#pragma once

#include <vector>

#include "base/singletons.h"
#include "core/data/fwd.h"
#include "engine/data/fields.h"
#include "engine/scene/event.h"
#include "engine/scene/handle.h"
#include "engine/scene/template.h"
#include "engine/text/vectors.h"

namespace game {

class BaseMapModule;

// Owns the one map that is open. Every change of maps goes through it, that of fights and dungeons
// too.
class MapManager : public SingletonSerializedComponent<MapManager> {
 public:
  // In place of the one that is open. Without a template the default map opens.
  void OpenMap(const engine::Template& map);
  void CloseMap();

  // None before the first one.
  BaseMapModule* GetCurrentMap() const { return currentMapModule_.get(); }

  // The hero has come to somebody who sells: all goods of the shop, unless only some are given.
  engine::Event<const ShopTemplate&, const std::vector<ShopItemDetail>*> onNpcShop;

  // Tapped by the player. The nearest hero is on the way there; a door may call the own one to it.
  engine::Event<const engine::Vec3&> onGroundTapped;

  engine::Template defaultMapModule;

  FIELDS(defaultMapModule)

 private:
  engine::Handle<BaseMapModule> currentMapModule_;
};

}  // namespace game
