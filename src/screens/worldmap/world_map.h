#pragma once

#include <cstdint>
#include <vector>

#include "base/singletons.h"
#include "core/data/fwd.h"
#include "engine/data/fields.h"
#include "engine/draw/camera.h"
#include "engine/draw/sprite.h"
#include "engine/scene/handle.h"
#include "engine/scene/template.h"
#include "engine/text/ordered_map.h"
#include "engine/text/vectors.h"
#include "proto/game_data.pb.h"
#include "screens/worldmap/map_marks.h"
#include "ui/base_panel.h"
#include "world/bosses/summoned_boss.h"
#include "world/bosses/world_boss.h"

namespace game {

class UiWorldBossMapFlag;

// The map of one world: its places, dungeons and roads, where the team is, which bosses wander
// there, and the journey under way. The player drags it and taps what it shows. Each opening makes
// a new one, which is gone when it closes.
class WorldMapPanel : public BasePanel {
 public:
  void Show() override;
  void Hide() override;
  void MoveToTargetMap(const MapNodeTemplate& node);
  MapType world() const { return world_; }

  void OnFixedStep() override;

  engine::Handle<engine::Object> chooseMark;
  engine::Handle<engine::Camera> worldMapCamera;
  engine::Template uiRoleHeroModel;
  engine::Template mapMobMarkModel;
  engine::Template mapDungeonMarkModel;
  engine::Sprite defaultMapNodeFlag;  // of a place without monsters
  engine::Template uiMapRoadModel;

  FIELDS(chooseMark, worldMapCamera, uiRoleHeroModel, mapMobMarkModel, mapDungeonMarkModel,
         defaultMapNodeFlag, uiMapRoadModel)

 protected:
  void InitPanel() override;

 private:
  using Road = std::vector<const MapNodeTemplate*>;
  // By boss.
  using Flags = engine::OrderedMap<std::int64_t, engine::Handle<UiWorldBossMapFlag>>;
  // The one under way.
  struct Press {
    engine::Vec3 way;      // that it has drawn the map
    bool isNoTap = false;  // it was too far for one
  };

  void OnMapIndexChanged(int);
  void OnWorldBossesChanged(WorldBossChangeType, const proto::WorldBossValue*);
  void OnSummonedBossesChanged(WorldBossChangeType, const proto::SummonWorldBossValue*);
  void OnWorldMapTap(engine::Vec3 point);
  void OnWorldMapDrag(engine::Vec3, engine::Vec3 delta);

  void CentreOn(const MapNodeTemplate& node);
  void Choose(engine::Vec2 place);
  void RefreshMarks();
  void RefreshTeamRole();
  void RefreshWorldBossFlags();
  // One for each boss of this world.
  template <class Boss>
  void RefreshFlags(Flags& flags, const google::protobuf::RepeatedPtrField<Boss>& bosses) const;

  void ShowRoads();
  static void DealRoad(std::vector<Road>& roads, bool& isNew, const MapNodeTemplate& node,
                       const MapNodeTemplate* branch);

  MapType world_{};
  std::vector<const MapNodeTemplate*> mapNodeTemplates_;
  std::vector<const DungeonTemplate*> dungeonTemplates_;
  std::vector<engine::Handle<UiMapMobMark>> mapMobMarks_;
  std::vector<engine::Handle<UiMapDungeonMark>> mapDungeonMarks_;
  Flags worldBossFlags_;
  Flags summonWorldBossFlags_;
  engine::Vec3 viewCenter_;  // marks exist only around it
  Press press_;
  bool isDragged_ = false;  // since the last refresh
  float dragTimer_ = 0;     // seconds towards the next one
};

// The map that is open.
class WorldMap : public LazySingleton<WorldMap> {
 public:
  // That of the world in which the role stands, unless one is open already.
  void Open();
  // Whether the role has gone to another world since.
  bool IsLeftBehind() const;
  void MoveTo(const MapNodeTemplate& node);

 private:
  engine::Handle<WorldMapPanel> panel_;
};

}  // namespace game
