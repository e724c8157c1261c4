#pragma once

#include <string>
#include <vector>

#include "core/data/fwd.h"
#include "core/data/role_snapshots.h"
#include "engine/data/fields.h"
#include "engine/draw/animator.h"
#include "engine/draw/sprite_view.h"
#include "engine/scene/component.h"
#include "engine/scene/handle.h"
#include "engine/ui/label.h"

namespace game {

// What waits at a place of the world map; its mark has a rim for each.
enum class PlaceKind { kMonsters, kVillage, kBattle, kAdventure, kLocked };

// What the role lacks to enter a place, first things first; empty when he lacks nothing.
std::string ObstacleTo(const MapNodeTemplate& node);

// A place that a role can travel to: its picture in a rim, and its name.
class UiMapMobMark : public engine::Component {
 public:
  void SetData(const MapNodeTemplate& node, const engine::Sprite& picture);
  const MapNodeTemplate* GetMapNodeTemplate() const { return mapNodeTemplate_; }

  void OnCreate() override { SetSwitchedOn(false); }

  engine::Handle<engine::SpriteView> spriteRenderer;
  engine::Handle<engine::SpriteView> rim;
  engine::Handle<engine::SpriteView> badge;  // what a rim alone wouldn't say
  std::vector<engine::Sprite> rims;          // by PlaceKind, as are the badges
  std::vector<engine::Sprite> badges;
  engine::Handle<engine::Label> txName;

  FIELDS(spriteRenderer, rim, badge, rims, badges, txName)

 private:
  const MapNodeTemplate* mapNodeTemplate_ = nullptr;
};

// The entrance of a dungeon.
class UiMapDungeonMark : public engine::Component {
 public:
  void SetData(const DungeonTemplate& dungeon, const engine::Sprite& picture);
  const DungeonTemplate* GetDungeonTemplate() const { return dungeonTemplate_; }

  engine::Handle<engine::SpriteView> spriteRenderer;

  FIELDS(spriteRenderer)

 private:
  const DungeonTemplate* dungeonTemplate_ = nullptr;
};

// A member of the team at the place where it is.
class UiRoleHero : public engine::Component {
 public:
  // Those at one place count from 0 and leave out 1, and so stand side by side.
  void SetData(const EncryptionTeamMemberValue& member, int index);

  void OnCreate() override { SetSwitchedOn(false); }

  engine::Handle<engine::Animator> animator;

  FIELDS(animator)
};

}  // namespace game
