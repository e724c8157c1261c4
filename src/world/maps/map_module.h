#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "combat/fwd.h"
#include "combat/jobs/body_collision.h"
#include "core/data/fwd.h"
#include "engine/data/fields.h"
#include "engine/data/members.h"
#include "engine/scene/component.h"
#include "engine/scene/template.h"
#include "engine/sound/clip.h"
#include "engine/text/colour.h"
#include "engine/text/vectors.h"

namespace game {

// What happens when the hero comes near: a shop opens, the skill shop of the hero's own job, or the
// choice of a journey.
ENUMERATION(NpcType, ShopNpc, JobSkillNpc, TansNpc)

struct NpcSkillShopInfo {
  const JobTemplate* jobTemplate = nullptr;
  const ShopTemplate* shopTemplate = nullptr;
  int minSkillLevel = 0;
  int maxSkillLevel = 0;

  FIELDS(jobTemplate, shopTemplate, minSkillLevel, maxSkillLevel)
};

// A journey that somebody on the map sells.
struct TransInfo {
  const MapNodeTemplate* target = nullptr;
  int cost = 0;  // soul stones

  FIELDS(target, cost)
};

struct NpcInfo {
  NpcType npcType{};
  std::string npcName;
  engine::Vec3 position;
  float areaRadius = 0;  // how near the hero must come
  const ShopTemplate* shopTemplate = nullptr;
  std::vector<NpcSkillShopInfo> skillShopInfos;
  std::vector<TransInfo> transInfos;

  FIELDS(npcType, npcName, position, areaRadius, shopTemplate, skillShopInfos, transInfos)
};

// The scene of one map: its ground and everything on it stand below, what the game must know of it
// here. While it is open the player steers heroes by tapping and dragging on it, and whoever stands
// on it to trade serves the hero that comes near. MapManager opens and closes maps.
class BaseMapModule : public engine::Component {
 public:
  // The one on a map's template, to read its places from; none for an unset template.
  static const BaseMapModule* Find(const engine::Template& map);

  void InitMap();
  // Also destroys its object.
  void DestroyMap();

  const std::vector<NpcInfo>& GetNpcInfos() const { return npcInfos; }

  void OnFrame() override;

  engine::Clip backGround;  // its music
  std::vector<TileCell> fullTileColliders;
  std::vector<TileBodyCollider> tileBodyColliders;
  std::vector<engine::Vec3> spawnPoints;  // of monsters
  std::vector<engine::Vec3> villageHeroSpawnPoints;
  engine::Vec3 heroSpawnPoint;     // in dungeons
  engine::Colour chooseFlagColor;  // of the line to where the player sends a hero
  // As far as heroes can be sent.
  engine::Vec2 leftTop;
  engine::Vec2 rightBottom;
  std::vector<NpcInfo> npcInfos;
  bool needTurnOnCombatLight = false;
  // Its own light in place of the usual one of the night.
  bool diyLightValue = false;
  engine::Colour lightColor;
  float lightIntensity = 1;

  FIELDS(backGround, fullTileColliders, tileBodyColliders, spawnPoints, villageHeroSpawnPoints,
         heroSpawnPoint, chooseFlagColor, leftTop, rightBottom, npcInfos, needTurnOnCombatLight,
         diyLightValue, lightColor, lightIntensity)

 private:
  void OnHeroMoved(const engine::Vec3& position);
  void Meet(const NpcInfo& npc);

  void PickHero(engine::Vec2 pointer);
  void LeadHero(engine::Vec2 pointer);
  void SendHero(engine::Vec2 pointer);
  // Whose figure the pointer is on, of those who trade.
  const NpcInfo* FindNpc(engine::Vec2 pointer) const;
  // The nearest point to which heroes can be sent.
  engine::Vec3 OnField(engine::Vec2 place) const;

  std::weak_ptr<CombatUnit> steeredHero_;  // whom the pointer holds
  std::int64_t lastDragTime_ = 0;          // when it was last sent, in elapsed milliseconds
  engine::Vec2 sentTo_;                    // where the pointer was then
  bool isLed_ = false;                     // it has moved too far since for a tap
  const NpcInfo* currentNpc_ = nullptr;    // whom the local hero stands with
};

// The places of a dungeon, for who builds its scene.
class BaseDungeon : public engine::Component {
 public:
  engine::Vec3 startPosition;
  engine::Vec3 endPosition;

  FIELDS(startPosition, endPosition)
};

}  // namespace game
