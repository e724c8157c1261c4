/*
 * Moves the same crowd of circles through ColliderSystem and through Box2D and compares the time
 * of one collision step. MakeHomes places the bodies and Walk decides their next move for both
 * sides, so the two differ only in how they resolve contacts. In both loops the wishes are set
 * while the timer is paused, and only the step itself is measured.
 */
#include <benchmark/benchmark.h>
#include <box2d/box2d.h>

#include <cmath>
#include <vector>

#include "combat/jobs/body_collision.h"
#include "engine/scene/clocks.h"
#include "engine/text/random.h"
#include "goal.h"

// What keeping the bodies of a crowded fight apart costs, beside a physics library that does the
// same for the same circles. Everybody walks after a point that circles around its home, so that
// the crowd stays as dense as it is.

namespace game {
namespace {

using engine::Vec2;
using engine::Vec3;

constexpr float kStep = engine::Clocks::kFixedStep;
constexpr float kRadius = 0.3f;
constexpr float kBodiesPerUnit = 2;  // on a square unit
constexpr float kSpeed = 3;

// The square grows with the count, so density stays the same: 1000 bodies need 500 square units, a
// side of about 22.4 and a half of about 11.2. The fixed seed gives both sides the same homes.
std::vector<Vec2> MakeHomes(int count) {
  engine::Random random(1);
  const float half = std::sqrt(static_cast<float>(count) / kBodiesPerUnit) / 2;
  std::vector<Vec2> homes(static_cast<std::size_t>(count));
  for (Vec2& home : homes) home = {random.Between(-half, half), random.Between(-half, half)};
  return homes;
}

// How far a body goes in that step.
Vec2 Walk(Vec2 home, Vec2 position, int step) {
  // The target circles at distance 1 from home, one radian per second. The home's x shifts the
  // phase, so that the crowd does not move in step.
  const float angle = static_cast<float>(step) * kStep + home.x * 100;
  const Vec2 way = home + Vec2{std::cos(angle), std::sin(angle)} - position;
  const float length = Length(way);
  const float longest = kSpeed * kStep;
  // Shortens a way that is too long to what kSpeed allows in one step. The division is reached
  // only when length exceeds a positive number, so a way of zero does no harm.
  return length > longest ? way * (longest / length) : way;
}

class Walker : public ICollisionBody {
 public:
  explicit Walker(Vec2 home) : home_(home), position_{home.x, home.y, 0} {}

  // Only states a wish; position_ changes when one of the two move callbacks is called.
  void Step(int step) {
    const Vec2 way = Walk(home_, {position_.x, position_.y}, step);
    wish_ = position_ + Vec3{way.x, way.y, 0};
  }

  Vec3 GetPosition() const override { return position_; }
  float GetBodyRadius() const override { return kRadius; }
  Vec3 GetBodyOffset() const override { return {}; }
  Vec3 GetMovePosition() const override { return wish_; }
  bool IsMoved() const override { return true; }
  bool IsSkillMoved() const override { return false; }
  bool IsActive() const override { return true; }
  void OnMovePosition(const Vec3& position) override { position_ = position; }
  void OnPushMovePosition(const Vec3& position) override { position_ = position; }
  bool IsIgnoreCollider() const override { return false; }
  CombatTag GetCombatTag() const override { return CombatTag::Mob; }

 private:
  Vec2 home_;
  Vec3 position_;
  Vec3 wish_;
};

void CollisionOurs(benchmark::State& state) {
  std::vector<Walker> walkers;
  for (const Vec2 home : MakeHomes(static_cast<int>(state.range(0)))) walkers.emplace_back(home);
  ColliderSystem system;
  // Added in a second loop, once the vector has stopped growing: emplace_back can move the walkers
  // to other addresses.
  for (Walker& walker : walkers) system.Add(walker);
  for (auto _ : state) {
    state.PauseTiming();
    for (Walker& walker : walkers) walker.Step(system.steps());
    state.ResumeTiming();
    system.CollisionStep();
  }
}

void CollisionBox2d(benchmark::State& state) {
  const std::vector<Vec2> homes = MakeHomes(static_cast<int>(state.range(0)));
  b2World world({0, 0});
  // Sleeping bodies would be skipped by the solver and make its step cheaper.
  world.SetAllowSleeping(false);
  b2CircleShape circle;
  circle.m_radius = kRadius;
  std::vector<b2Body*> bodies;
  for (const Vec2 home : homes) {
    b2BodyDef definition;
    definition.type = b2_dynamicBody;
    definition.position.Set(home.x, home.y);
    bodies.push_back(world.CreateBody(&definition));
    // The fixture gets its own copy of the shape, so one circle serves all bodies. The density of
    // 1 gives them mass.
    bodies.back()->CreateFixture(&circle, 1);
  }
  int step = 0;
  for (auto _ : state) {
    state.PauseTiming();
    for (std::size_t i = 0; i < bodies.size(); ++i) {
      const b2Vec2 position = bodies[i]->GetPosition();
      const Vec2 way = Walk(homes[i], {position.x, position.y}, step);
      // Box2D takes a velocity, not a target: way divided by kStep covers exactly that way in one
      // step if nothing blocks it.
      bodies[i]->SetLinearVelocity({way.x / kStep, way.y / kStep});
    }
    ++step;
    state.ResumeTiming();
    world.Step(kStep, 8, 3);
  }
}

// The argument is not part of the name that goals look up, so the count is written into the name
// too.
BENCHMARK(CollisionOurs)->Name("collision_1000/ours")->Arg(1000);
BENCHMARK(CollisionBox2d)->Name("collision_1000/box2d")->Arg(1000);
const Goal kCollision1000 =
    Goal::Ratio("collision_1000", "collision_1000/ours", "collision_1000/box2d", 0.2);

BENCHMARK(CollisionOurs)->Name("collision_4000/ours")->Arg(4000);
BENCHMARK(CollisionBox2d)->Name("collision_4000/box2d")->Arg(4000);
const Goal kCollision4000 =
    Goal::Ratio("collision_4000", "collision_4000/ours", "collision_4000/box2d", 0.1);
// Four times the bodies take about four times as long.
const Goal kCollisionGrowth =
    Goal::Ratio("collision_growth", "collision_4000/ours", "collision_1000/ours", 5);

}  // namespace
}  // namespace game
