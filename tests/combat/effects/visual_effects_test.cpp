/*
 * Asks the shared effect manager for effects and checks where they stand, how long they stay and
 * who holds them. Copies are pooled for each template, so a raw pointer from Show may later belong
 * to somebody else; tests compare addresses to see which copy was served. EffectShowing notices
 * when its copy is taken over, and a Handle becomes empty when the object is destroyed.
 */
#include "combat/effects/visual_effects.h"

#include <gmock/gmock.h>

#include <set>
#include <string>

#include "../effects_test.h"
#include "combat/effects/effect_showing.h"
#include "engine/scene/object.h"

namespace game {
namespace {

using engine::Object;
using engine::Vec3;
using testing::ElementsAre;

class VisualEffectsTest : public EffectsTest {
 protected:
  AnimationEffect* Show(const engine::Template& effect, const Vec3& user, const Vec3& target,
                        Object* parent = nullptr, float bodySize = 0, const Vec3& centre = {}) {
    return manager.CreateEffect(effect, user, target, centre, 0, bodySize, parent, 1, 1);
  }
  // One that stays until somebody ends it.
  engine::Template Make(const std::string& name, const std::string& fields) {
    // The fields are pasted into the JSON object as they are: pairs separated by commas, without
    // outer braces, or nothing at all for the defaults.
    return views.Parse(name, R"({"SpriteView": {}, "AnimationEffect": {)" + fields + "}}");
  }

  EffectManager& manager = EffectManager::GetInstance();
};

TEST_F(VisualEffectsTest, EveryEffectEndsByItselfAndServesAgain) {
  for (const char* name : {"effect_hit", "effect_blocked", "effect_tap", "effect_move",
                           "effect_strike", "effect_ember", "effect_heal", "effect_warning"}) {
    const engine::Template effect = views.Get(name);
    AnimationEffect* shown = Show(effect, {}, {});
    Steps(10);
    EXPECT_TRUE(shown->object().active()) << name;
    Steps(50);
    EXPECT_FALSE(shown->object().active()) << name;
    EXPECT_EQ(Show(effect, {}, {}), shown) << name;
  }
}

TEST_F(VisualEffectsTest, BuiltInEffectsAreAskedForByNumber) {
  EXPECT_TRUE(manager.CreateEffect(3, {}, {}, {}, 0, 0, nullptr));
  EXPECT_FALSE(manager.CreateEffect(4, {}, {}, {}, 0, 0, nullptr));
  EXPECT_FALSE(Show({}, {}, {}));
}

TEST_F(VisualEffectsTest, SeveralComeInTurn) {
  const auto count = [&] {
    std::size_t shown = 0;
    for (const auto& top : runtime.scene.tops()) {
      shown += top->active() && top->Find<AnimationEffect>();
    }
    return shown;
  };
  // The second effect comes between 80 and 120 milliseconds after the first. The -1 shows nothing,
  // yet it does not keep the entry behind it from coming.
  manager.CreateEffect(std::vector{2, -1, 0}, {}, {}, {}, 0, 0, nullptr);
  EXPECT_EQ(count(), 1u);
  Steps(4);
  EXPECT_EQ(count(), 1u);
  Steps(2);
  EXPECT_EQ(count(), 2u);
}

// With all copies in use the next requests take them over, one after the other.
TEST_F(VisualEffectsTest, PoolsHaveALimit) {
  const engine::Template effect = Make("Spark", "");
  std::vector<AnimationEffect*> copies;
  for (int i = 0; i < 7; ++i) copies.push_back(Show(effect, {}, {}));
  EXPECT_EQ(std::set(copies.begin(), copies.end()).size(), 7u);
  // A template that sets no limit gets 7 copies. Once they are all busy, the takeover begins with
  // the last one and goes on from the first. A recycled copy comes before any takeover, which is
  // why copies[4] is served next although it is not its turn.
  EXPECT_EQ(Show(effect, {}, {}), copies[6]);
  EXPECT_EQ(Show(effect, {}, {}), copies[0]);
  manager.Recycle(copies[4]);
  EXPECT_EQ(Show(effect, {}, {}), copies[4]);
}

TEST_F(VisualEffectsTest, OneThatWasTakenOverBelongsToItsNewHolder) {
  const engine::Template effect = Make("Flame", R"("maxEffectCount": 1)");
  EffectShowing first(Show(effect, {}, {}));
  EffectShowing second(Show(effect, {}, {}));
  EXPECT_EQ(first.get(), nullptr);
  // Both holders were given the same copy, since the pool has just one. Ending the first must do
  // nothing, or it would end the effect that now belongs to the second.
  first.End();
  ASSERT_TRUE(second.get());
  EXPECT_TRUE(second.get()->object().active());
  second.End();
  EXPECT_EQ(second.get(), nullptr);
}

TEST_F(VisualEffectsTest, ACopyGoesWithTheUnitItIsAttachedTo) {
  const engine::Template effect = Make("Glow", R"("maxEffectCount": 1)");
  Object& unit = runtime.scene.Make("unit");
  const engine::Handle<AnimationEffect> lost = Show(effect, {}, {}, &unit);
  unit.Destroy();
  Steps(1);
  ASSERT_FALSE(lost);
  // Recycling a lost copy has to be harmless. The pool of one must also stop counting the
  // destroyed copy, or the next request would get a dead object instead of a new one.
  manager.Recycle(lost);
  EXPECT_TRUE(Show(effect, {}, {1, 2, 0})->object().active());
}

TEST_F(VisualEffectsTest, StandsAtItsAnchor) {
  const Vec3 user = {3, 0, 0};
  const Vec3 target = {1, 1, 0};
  const Vec3 centre = {0, 0.5f, 0};
  // Center adds the centre to the target: 1 + 0.5 = 1.5. TopLeft also moves by the body size, to 1
  // - 0.4 and 1.5 + 0.4, but under a parent it lies 2 to the side and 2 above the centre.
  // BottomCenter leaves the centre out and adds its own offset. A user effect starts at the user,
  // whose offset points towards the target, 3 - 0.5 = 2.5; under a parent it stands at the centre.
  const struct {
    const char* fields;
    Vec3 alone;  // in the world
    Vec3 held;   // in the parent's coordinates
  } kCases[] = {
      {R"("effectAnchor": "Center")", {1, 1.5f, 0}, {0, 0.5f, 0}},
      {R"("effectAnchor": "TopLeft")", {0.6f, 1.9f, 0}, {-2, 2.5f, 0}},
      {R"("effectAnchor": "BottomRight")", {1.4f, 1.5f, 0}, {2, 0.5f, 0}},
      {R"("effectAnchor": "Left")", {1.4f, 1.7f, 0}, {0.4f, 0.7f, 0}},
      {R"("effectAnchor": "BottomCenter", "centerOffset": [1, 2])", {2, 3, 0}, {1, 2, 0}},
      {R"("IsUserEffect": true, "userOffset": [0.5, 0.2])", {2.5f, 0.18f, 0}, {0, 0.5f, 0}},
  };
  Object& parent = runtime.scene.Make("parent");
  // The parent stands away from the origin, so that world places and places within the parent
  // cannot be mistaken for each other.
  parent.SetWorldPosition({5, 5, 0});
  for (const auto& [fields, alone, held] : kCases) {
    const engine::Template effect = Make(fields, fields);
    AnimationEffect* shown = Show(effect, user, target, nullptr, 0.4f, centre);
    EXPECT_LT(Distance(shown->object().world_position(), alone), 1e-5f) << fields;
    EXPECT_TRUE(shown->object().Find<engine::SpriteView>()->flip) << "the user stands to the right";
    shown = Show(effect, user, target, &parent, 0.4f, centre);
    EXPECT_EQ(shown->object().parent(), &parent);
    EXPECT_LT(Distance(shown->object().position(), held), 1e-5f) << fields;
  }
}

TEST_F(VisualEffectsTest, SomeTrailBehindTheirUnit) {
  const engine::Template effect =
      Make("Wisp", R"("IsFollowEffect": true, "centerOffset": [0.3, 1], "followDistance": 1)");
  Object& unit = runtime.scene.Make("unit");
  unit.SetScale({-1, 1});
  // The unit given as parent is merely followed: the effect stays a top object and starts at the
  // offset as written, without the mirroring of the unit.
  Object& wisp = Show(effect, {}, {}, &unit)->object();
  EXPECT_EQ(wisp.parent(), nullptr);
  EXPECT_EQ(wisp.world_position(), (Vec3{0.3f, 1, 0}));

  Steps(1);  // its goal lies 0.6 away, on the mirrored side
  EXPECT_EQ(wisp.world_position(), (Vec3{0.3f, 1, 0}));
  unit.SetWorldPosition({3.6f, 0, 0});
  Steps(1);  // 3 from its goal: by a twentieth of the way to the point 1 short of it
  EXPECT_NEAR(wisp.world_position().x, 0.4f, 1e-5f);
  unit.SetWorldPosition({-5, 0, 0});
  Steps(1);
  EXPECT_LT(wisp.scale().x, 0);

  // Used again elsewhere, it follows nobody.
  manager.Recycle(*wisp.Find<AnimationEffect>());
  ASSERT_EQ(&Show(effect, {}, {9, 0, 0})->object(), &wisp);
  const Vec3 place = wisp.world_position();
  Steps(5);
  EXPECT_EQ(wisp.world_position(), place);
}

TEST_F(VisualEffectsTest, ClearingEndsEverything) {
  const engine::Template effect = views.Get("effect_hit");
  const engine::Handle<AnimationEffect> shown = Show(effect, {}, {});
  std::vector<std::string> told;
  shown->AddListener([&](AnimationEffect* over) {
    EXPECT_EQ(over, shown.get());
    told.push_back("over");
  });
  manager.ClearCache();
  // Listeners are told during ClearCache itself, while the effect can still be reached; the object
  // is gone after the next step.
  EXPECT_THAT(told, ElementsAre("over"));
  Steps(1);
  EXPECT_FALSE(shown);
  EXPECT_TRUE(Show(effect, {}, {}));
}

}  // namespace
}  // namespace game
