/*
 * Covers how CombatSpawner builds heroes, enemies and mobs from templates and reuses their actors,
 * and how LocalHeroManager follows the player's own hero. The fixture supplies one job with one
 * skin, a mob figure and a current role with id 7. That id decides which spawned hero becomes the
 * local one. Actors outlive the units playing them, so the later tests check what a reused actor
 * brings along.
 */
#include <gtest/gtest.h>

#include "../fight_test.h"
#include "combat/fighters/actor_spawner.h"
#include "combat/fighters/local_hero.h"
#include "core/data/data_store.h"
#include "engine/draw/sprite_view.h"
#include "stores/roles.h"

namespace game {
namespace {

using engine::Vec3;

constexpr int kJob = 1;
constexpr int kSkin = 3;

// Builds an actor with its sprite on a child object. The sprite is linked to the CombatModule
// before the child is handed over, because body is empty after the move; the sprite itself stays
// where it is, so the link holds.
engine::Template Figure(const char* name) {
  return {name, [name] {
            auto object = std::make_unique<engine::Object>(name);
            object->Add<AnimationEvent>();
            object->Add<AnimationModule>();
            object->Add<MovementModule>();
            object->Add<AiModule>();
            auto body = std::make_unique<engine::Object>("body");
            engine::SpriteView& sprite = body->Add<engine::SpriteView>();
            object->Add<CombatModule>().gfxSpriteRenderer = sprite;
            object->Adopt(std::move(body));
            return object;
          }};
}

class SpawningTest : public UnitTest {
 protected:
  // The spawner reference has a default initialiser and is ready before this body runs, although
  // it is declared further down. The data is filled in first, since SetDataTemplate takes it over.
  SpawningTest() {
    auto data = std::make_unique<DataTemplate>();
    JobTemplate& job = Put(data->jobTemplates, kJob);
    job.combatModulePrefab = Figure("guard");
    job.skins.resize(1);
    job.skins[0].index = kSkin;
    job.skins[0].combatModulePrefab = Figure("festive guard");
    ScriptObjectManager::GetInstance().SetDataTemplate(std::move(data));
    auto current = std::make_shared<RoleProfileData>();
    current->id = 7;
    RoleStateManager::GetInstance().SetCurrentRole(current);
    spawner.mobCombatPrefab = Figure("slime");
  }

  static EncryptionTeamMemberValue Member(std::int64_t id, int skin = 0, int job = kJob) {
    EncryptionTeamMemberValue member;
    member.encryptionRoleStateData.id = id;
    member.encryptionRoleStateData.jobId = job;
    member.encryptionRoleStateData.skinIndex = skin;
    member.encryptionRoleStateData.strength = 20;
    return member;
  }

  CombatSpawner& spawner = CombatSpawner::GetInstance();
  LocalHeroManager& tracker = LocalHeroManager::GetInstance();
};

TEST_F(SpawningTest, HeroesWearTheFigureOfTheirSkin) {
  const struct {
    int skin;
    // Skin 9 does not exist: the hero falls back to the job's figure but keeps the number 9 in its
    // setup.
    const char* figure;
  } cases[] = {{0, "guard"}, {kSkin, "festive guard"}, {9, "guard"}};
  for (const auto& [skin, figure] : cases) {
    const CombatModule* hero = spawner.SpawnHero(Member(1, skin), 0, 0);
    EXPECT_EQ(hero->object().name(), figure);
    EXPECT_EQ(hero->GetCombat()->setup.stateSkinIndex.Value(), skin);
    EXPECT_EQ(hero->GetCombat()->GetCombatTag(), CombatTag::PlayerHero);
    EXPECT_EQ(hero->GetCombat()->setup.states.Find(StateType::Strength)->Value(), 20);
    EXPECT_EQ(hero->GetCombatRoleId(), 1);
    // On the other side only the look counts.
    const CombatModule* enemy = spawner.SpawnEnemy(Member(1, skin), 0, 0);
    EXPECT_EQ(enemy->object().name(), figure);
    EXPECT_EQ(enemy->GetCombat()->setup.stateSkinIndex.Value(), 0);
    EXPECT_EQ(enemy->GetCombat()->GetCombatTag(), CombatTag::EnemyHero);
  }
  // A job without a template, beyond the list or negative, yields no actor instead of a default
  // one.
  EXPECT_EQ(spawner.SpawnHero(Member(1, 0, 99), 0, 0), nullptr);
  EXPECT_EQ(spawner.SpawnEnemy(Member(1, 0, -1), 0, 0), nullptr);
}

TEST_F(SpawningTest, MembersStandAroundTheirPlace) {
  // The numbers fit an offset of half the disc point, with the second draw taken from y: 3 + 0.5 =
  // 3.5 and 4 - 0.25 - 2 = 1.75.
  runtime.random.ScriptDisc({{1, -0.5f}});
  runtime.random.ScriptBetween({2});
  EXPECT_EQ(spawner.SpawnHero(Member(1), 3, 4)->object().world_position(), Vec3(3.5f, 1.75f, 0));
}

TEST_F(SpawningTest, ActorsServeAgainTheLongestIdleFirst) {
  const auto spawn = [&] {
    return spawner.SpawnCombat({}, {.combatTag = CombatTag::Mob}, {}, {1, 2, 0},
                               DamageElementType::Magic);
  };
  CombatModule* first = spawn();
  CombatModule* second = spawn();
  EXPECT_EQ(first->object().name(), "slime");
  EXPECT_NE(first, second);
  // Leaves the sprite faded and turned, as a reused actor must come back opaque and upright.
  first->GetGfxSpriteRenderer()->colour.a = 0;
  first->GetGfxSpriteRenderer()->object().SetTurn(90);
  first->GetCombat()->ReleaseAndDestroy();
  second->GetCombat()->ReleaseAndDestroy();
  // The actor is already idle. A second entry in the pool would hand it to two units at once,
  // which the last spawn below would reveal.
  spawner.Recycle(*first);  // once more
  EXPECT_FALSE(first->object().shown());

  EXPECT_EQ(spawn(), first);
  EXPECT_TRUE(first->object().shown());
  EXPECT_EQ(first->GetGfxSpriteRenderer()->colour.a, 1);
  EXPECT_EQ(first->GetGfxSpriteRenderer()->object().turn(), 0);
  EXPECT_EQ(spawn(), second);
  EXPECT_NE(spawn(), first);
}

TEST_F(SpawningTest, TheLocalHeroIsFollowedAsLongAsItsActorIsItsOwn) {
  std::vector<CombatModule*> heroes;
  std::vector<Vec3> moves;
  tracker.AddHeroChangedListener([&](CombatModule* hero) { heroes.push_back(hero); });
  tracker.AddHeroMoveListener([&](const Vec3& place) { moves.push_back(place); });
  // A new listener is called at once with the present hero, here none.
  EXPECT_EQ(heroes, std::vector<CombatModule*>{nullptr});

  CombatModule* hero = spawner.SpawnHero(Member(7), 0, 0);
  CombatModule* other = spawner.SpawnHero(Member(8), 0, 0);
  EXPECT_EQ(tracker.GetLocalHero(), hero);
  // Drops what spawning itself reported, so that just the two moves below count. The other hero's
  // move is not passed on.
  moves.clear();
  hero->GetMovementModule()->SetPosition(1, 0, 0);
  other->GetMovementModule()->SetPosition(2, 0, 0);
  EXPECT_EQ(moves, std::vector<Vec3>({{1, 0, 0}}));

  heroes.clear();
  tracker.SetLocalHero(other);
  // On a change the listener hears the old hero first, then the new one.
  EXPECT_EQ(heroes, std::vector<CombatModule*>({hero, other}));
  tracker.SetLocalHero(hero);

  // After its death its actor plays somebody else.
  const UnitRef unit = hero->GetCombat();
  unit->ReleaseAndDestroy();
  // Role 9 is not the current role, so getting the same actor back must not make it the local hero
  // again.
  EXPECT_EQ(spawner.SpawnHero(Member(9), 0, 0), hero);
  moves.clear();
  hero->GetMovementModule()->SetPosition(3, 0, 0);
  EXPECT_TRUE(moves.empty());
  EXPECT_EQ(tracker.GetLocalHero(), nullptr);
  EXPECT_EQ(tracker.GetHeroUnit(), unit);  // whose numbers stay
}

TEST(LevelUpExp, StandsForLevels1To70) {
  // Levels below 1 count as level 1, and beyond 70 the largest value makes a further level
  // unreachable. The figure for 70 already exceeds a signed 32-bit integer.
  const std::pair<int, std::int64_t> cases[] = {
      {-1, 24},   {0, 24},          {1, 24},
      {12, 2385}, {70, 2293944892}, {71, std::numeric_limits<std::int64_t>::max()}};
  for (const auto& [level, exp] : cases) {
    EXPECT_EQ(LocalHeroManager::GetLevelUpExp(level), exp) << level;
  }
}

}  // namespace
}  // namespace game
