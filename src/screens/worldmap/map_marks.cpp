/*
 * Fills in the marks of the world map: places, dungeon entrances and team members. ObstacleTo
 * compares what the role holds with what a place needs, and UiMapMobMark::SetData lets its answer
 * override the kind that KindOf finds. A mark is a snapshot: it changes when SetData runs again,
 * not when the role's values do. Marks of places and dungeons keep the address of their template,
 * which therefore has to outlive them.
 */
#include "screens/worldmap/map_marks.h"

#include <algorithm>

#include "combat/fighters/combat_unit.h"
#include "combat/fighters/local_hero.h"
#include "combat/fighters/unit_equipment.h"
#include "core/data/content_templates.h"
#include "core/data/data_store.h"
#include "core/data/map_node_template.h"
#include "core/text/language.h"
#include "engine/scene/object.h"
#include "engine/text/format.h"
#include "stores/roles.h"
#include "world/duels/map_battle.h"

namespace game {

namespace {

int HuntingValue() {
  const UnitRef& hero = LocalHeroManager::GetInstance().GetHeroUnit();
  return hero ? hero->equipmentComponent->huntingValue() : 0;
}

// The order of the tests matters: a place without waves is a village whatever else it has, and a
// battle place stays one even with an adventure.
PlaceKind KindOf(const MapNodeTemplate& node) {
  if (node.spawnDetail.turnValues.empty()) return PlaceKind::kVillage;
  if (node.mapPvpType != MapPvpType::Normal) return PlaceKind::kBattle;
  return node.adventureTemplate ? PlaceKind::kAdventure : PlaceKind::kMonsters;
}

// As large as the rim has room for.
float ScaleOf(const engine::Sprite& picture) {
  constexpr float kRoom = 0.72f;
  // The longer side decides, and the 1 keeps an empty picture from dividing by zero. At 100 pixels
  // a unit, 200 by 100 gives 0.36, which makes the picture 0.72 units wide.
  const int size = std::max({picture.width(), picture.height(), 1});
  return kRoom * picture.pixels_per_unit() / static_cast<float>(size);
}

engine::Sprite Pick(const std::vector<engine::Sprite>& sprites, PlaceKind kind) {
  const auto place = static_cast<std::size_t>(kind);
  // A list shorter than the kinds gives an empty sprite instead of a read past its end.
  return place < sprites.size() ? sprites[place] : engine::Sprite();
}

}  // namespace

std::string ObstacleTo(const MapNodeTemplate& node) {
  const RoleProfile& role = RoleStateManager::GetInstance().CurrentRole();
  const struct {
    std::string_view what;
    int held;
    IntValue needed;
  } kNeeds[] = {
      {"魂力", role ? role->unlockLevel.Value() : 0, node.unlockLevel},
      {"挑战点", MapBattleManager::GetInstance().GetChallengeValue().Value(), node.challengeValue},
      {"狩猎值", HuntingValue(), node.attackPower},
  };
  // Stops at the first need that isn't met, so the order of kNeeds decides which one is named.
  // Holding exactly the needed value is enough.
  for (const auto& [what, held, needed] : kNeeds) {
    if (held < needed.Value()) return engine::Format("{0}:{1}", Word(what), needed);
  }
  return {};
}

void UiMapMobMark::SetData(const MapNodeTemplate& node, const engine::Sprite& picture) {
  mapNodeTemplate_ = &node;
  spriteRenderer->sprite = picture;
  const float scale = ScaleOf(picture);
  spriteRenderer->object().SetScale({scale, scale});
  const std::string obstacle = ObstacleTo(node);
  const PlaceKind kind = obstacle.empty() ? KindOf(node) : PlaceKind::kLocked;
  spriteRenderer->colour =
      kind == PlaceKind::kLocked ? engine::Colour{0.4f, 0.4f, 0.5f, 1} : engine::Colour();
  rim->sprite = Pick(rims, kind);
  badge->sprite = Pick(badges, kind);
  txName->SetText(kind == PlaceKind::kLocked
                      ? engine::Format("{0}\n<color=#b22424>{1}</color>", node.GetName(), obstacle)
                      : node.GetName());
}

void UiMapDungeonMark::SetData(const DungeonTemplate& dungeon, const engine::Sprite& picture) {
  dungeonTemplate_ = &dungeon;
  spriteRenderer->sprite = picture;
}

void UiRoleHero::SetData(const EncryptionTeamMemberValue& member, int index) {
  constexpr float kStep = 0.25f;
  const EncryptionRoleStateData& role = member.encryptionRoleStateData;
  animator->SetTrigger("Change");
  animator->SetInt("JobIndex", role.jobId.Value());
  animator->SetInt("SkinIndex", role.skinIndex.Value());

  const MapNodeTemplate* node =
      ScriptObjectManager::GetInstance().GetMapNodeTemplate(role.mapIndex.Value());
  if (!node) return object().SetShown(false);
  engine::Vec2 place = node->mapNodePosition;
  // Index 2 is moved by +0.5 in x and 0.25 in y, 3 by -0.75 and 0.25, and 4 by +1 in x alone.
  if (index >= 2) {
    place.x += static_cast<float>(index % 2 == 0 ? index : -index) * kStep;
    if (index / 2 % 2 == 1) place.y += kStep;
  }
  object().SetPosition({place.x, place.y, 0});
}

}  // namespace game
