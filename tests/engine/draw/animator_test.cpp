/*
 * Runs animation machines on a small figure, with one sprite below it and a witness component that
 * notes the key frames it is called for. The tests set numbers, flags and triggers on the
 * animator, let frames of 0.02 s pass, and compare the state, the sprite shown and the calls
 * heard. They cover speed, interruption, hiding, switching off and the movement of parts, and at
 * the end the loading of machines and the message for a wrong name.
 */
#include "engine/draw/animator.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <string>
#include <vector>

#include "engine/data/files.h"
#include "engine/data/operations.h"
#include "engine/data/source.h"
#include "engine/data/views.h"
#include "engine/draw/register.h"
#include "engine/draw/sprite_view.h"
#include "engine/scene/runtime.h"

namespace engine {
namespace {

using testing::ElementsAre;

// Writes down the key frames.
struct Witness : Component {
  void OnAttackAudio(int value) { Note("audio", value); }
  void OnAttackEvent(int value) { Note("hit", value); }
  void OnAnimationOver(int value) {
    Note("over", value);
    // Hides the figure from within a call that the animator itself makes, so the animator has to
    // bear being made inactive halfway through a step.
    if (hides) object().SetShown(false);
  }
  void Note(const std::string& what, int value) {
    calls.push_back(what + " " + std::to_string(value));
  }

  template <class F>
  void Operations(F&& operation) {
    operation("OnAttackAudio", &Witness::OnAttackAudio);
    operation("OnAttackEvent", &Witness::OnAttackEvent);
    operation("OnAnimationOver", &Witness::OnAnimationOver);
  }

  std::vector<std::string> calls;
  bool hides = false;
};

class AnimatorTest : public testing::Test {
 protected:
  Object& MakeFigure() {
    // The types must be registered before the parse, which looks them up by the names in the text.
    RegisterDrawing(views);
    views.Register<Witness>();
    return views
        .Parse("figure", R"({
          "Animator": {"machine": "hero", "sheet": "hero_1"},
          "Witness": {},
          "children": [{"name": "body", "SpriteView": {}}]
        })")
        .Copy();
  }
  void Steps(int count) {
    for (int i = 0; i < count; ++i) runtime.Step();
  }

  // The order of these members counts: MakeFigure runs as an initializer and needs the views made
  // before it, and the references after it look into the finished figure.
  Files files{GAME_ROOT};
  Runtime runtime;
  Views views;
  Object& figure = MakeFigure();
  SpriteView& view = *figure.FindBelow<SpriteView>();
  Animator& animator = *figure.Find<Animator>();
  Witness& witness = *figure.Find<Witness>();
};

TEST_F(AnimatorTest, PlaysAnAttackAtItsSpeed) {
  EXPECT_EQ(view.sprite.name(), "hero_1/idle_0");
  animator.SetFloat("AttackSpeed", 2);
  animator.SetTrigger("Attack");
  // A name that the machine doesn't have is passed over without an error.
  animator.SetTrigger("NoSuchName");
  Steps(7);  // at 0.28 of 0.6 s
  EXPECT_EQ(animator.state(), "attack");
  EXPECT_EQ(view.sprite.name(), "hero_1/attack_2");
  EXPECT_THAT(witness.calls, ElementsAre("audio 0"));
  // The eighth step leads to 8 x 0.02 x 2 = 0.32 s, past the hit. Seven more make 15 x 0.04 = 0.6
  // s, the end of the clip, where the machine goes back to idle.
  Steps(1);
  EXPECT_THAT(witness.calls, ElementsAre("audio 0", "hit 0"));
  Steps(7);
  EXPECT_THAT(witness.calls, ElementsAre("audio 0", "hit 0", "over 0"));
  EXPECT_EQ(animator.state(), "idle");
}

TEST_F(AnimatorTest, SkipsNoKeyFrameInALongFrame) {
  animator.SetTrigger("Attack");
  // One advance beyond the whole clip of 0.6 s must still report the three key frames, in their
  // order.
  animator.Advance(0.65);
  EXPECT_THAT(witness.calls, ElementsAre("audio 0", "hit 0", "over 0"));
  EXPECT_EQ(animator.state(), "idle");
}

TEST_F(AnimatorTest, OnlyDeathAndAForcedMoveCutAnAttackShort) {
  animator.SetTrigger("Attack");
  Steps(1);
  // None of these three may end the attack, though the damage still shows as a flash of colour,
  // which is gone five steps later.
  animator.SetTrigger("GetDamage");
  animator.SetTrigger("UseSkill");
  animator.SetFloat("MoveSpeed", 1);
  Steps(1);
  EXPECT_EQ(animator.state(), "attack");
  EXPECT_LT(view.animated_colour.g, 0.5f);  // the flash lies over it
  Steps(5);
  EXPECT_EQ(view.animated_colour, Colour());
  animator.SetFlag("ForceMove", true);
  Steps(1);
  EXPECT_EQ(animator.state(), "walk");

  animator.SetTrigger("Dead");
  animator.SetTrigger("Attack");
  Steps(1);
  animator.SetTrigger("Birth");
  // Neither a birth nor another death starts anything after the first one: a hundred steps bring a
  // single "over 999". The attack was cut before its first key frame, so nothing of it is in the
  // list either.
  animator.SetTrigger("Dead");
  Steps(100);
  EXPECT_EQ(animator.state(), "death");
  EXPECT_THAT(witness.calls, ElementsAre("over 999"));
}

TEST_F(AnimatorTest, AHiddenFigureKeepsNumbersAndLosesTriggers) {
  witness.hides = true;
  animator.SetTrigger("Dead");
  Steps(50);
  EXPECT_FALSE(figure.active());
  // Set while the figure is hidden, this trigger is lost, but the number below is kept. If the
  // trigger had waited, the figure would die again during the last 50 steps instead of walking.
  animator.SetTrigger("Dead");
  animator.SetFloat("MoveSpeed", 1);
  figure.SetShown(true);
  EXPECT_EQ(animator.state(), "walk");  // at once, from the entry state on
  EXPECT_EQ(view.sprite.name(), "hero_1/walk_0");
  Steps(50);
  EXPECT_EQ(animator.state(), "walk");
}

TEST_F(AnimatorTest, SwitchedOffItKeepsItsState) {
  animator.SetTrigger("Attack");
  // An advance by no time takes the transition into the attack without moving its clip on.
  animator.Advance(0);
  animator.SetSwitchedOn(false);
  Steps(50);
  EXPECT_EQ(animator.state(), "attack");
  EXPECT_TRUE(witness.calls.empty());
  animator.SetSwitchedOn(true);
  // The 50 steps while switched off don't count. These 15 add 0.3 s, which reaches the hit but not
  // the end at 0.6 s.
  Steps(15);
  EXPECT_THAT(witness.calls, ElementsAre("audio 0", "hit 0"));
}

TEST_F(AnimatorTest, TracksMovePartsFromWhereTheyStand) {
  const auto machine = Machine::FromText("test", R"({
    "ints": {"Look": 0},
    "triggers": ["Change"],
    "clips": {
      "rest": {"length": 1, "loop": true},
      "hop": {"length": 1, "parts": {"body": {"position": [[0, [0, 0]], [0.2, [0, 2]]]}}}
    },
    "entry": "rest",
    "states": {
      "rest": {"clip": "rest", "next": [{"to": "hop", "when": ["Change", "Look == 2"]}]},
      "hop": {"clip": "hop", "next": [{"to": "rest", "when": ["end"]}]}
    }
  })");
  auto tree = std::make_unique<Object>("other");
  Object& body = tree->Adopt(std::make_unique<Object>("body"));
  body.SetPosition({0, 1, 0});
  Animator& hopper = tree->Add<Animator>();
  hopper.SetMachine(machine);
  runtime.scene.Add(std::move(tree));
  // The transition needs both conditions. They are looked at in the step, so the order of the two
  // calls before it makes no difference.
  hopper.SetTrigger("Change");  // before the number that it goes with
  hopper.SetInt("Look", 2);
  Steps(5);
  // Five steps are 0.1 s, half of the track's 0.2 s, so the track gives 1 of its 2 units. Added to
  // the 1 where the body stood, that makes 2.
  EXPECT_FLOAT_EQ(body.position().y, 2);
  Steps(50);
  EXPECT_EQ(hopper.state(), "rest");
  // After 55 steps the clip of one second has ended, and the body is back at its own place, not at
  // the end of the track.
  EXPECT_FLOAT_EQ(body.position().y, 1);
}

TEST(Machine, EveryOneOfTheGameLoads) {
  const Files files(GAME_ROOT);
  for (const char* name : {"hero", "mob"}) EXPECT_TRUE(Machine::Named(name)) << name;
  // An entry state that isn't among the states is refused on loading rather than at the first
  // step.
  EXPECT_THROW(Machine::FromText("test", R"({"entry": "none"})"), DataError);

  Runtime runtime;
  Views views;
  RegisterDrawing(views);
  EXPECT_THAT([&] { views.Parse("Test", R"({"Animator": {"machine": "nobody"}})"); },
              testing::ThrowsMessage<DataError>(
                  "Test.json: Animator.machine: there is no animation \"nobody\""));
}

}  // namespace
}  // namespace engine
