/*
 * Tests the scene through a Runtime that is advanced by hand, in whole steps or in frames of a
 * chosen length. Components write their hooks into one shared list of strings, and the tests
 * compare that list with the order they expect. Objects enter as trees, get their creation step
 * when first shown, and are freed some time after Destroy(), so a Handle is used to see when they
 * are really gone. Routines, timers, fixed steps and templates are tested on the same base.
 */
#include "engine/scene/scene.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <functional>
#include <string>
#include <vector>

#include "engine/scene/runtime.h"
#include "engine/scene/template.h"

namespace engine {
namespace {

using testing::ElementsAre;

// Shared by all tellers and workers, so the fixture clears it before and after a test.
std::vector<std::string> told;

// Says which hooks it gets.
struct Teller : Component {
  explicit Teller(std::string name) : name(std::move(name)) {}
  void OnCreate() override { told.push_back(name + " create"); }
  void OnStart() override { told.push_back(name + " start"); }
  void OnFixedStep() override { told.push_back(name + " step"); }
  void OnFrame() override { told.push_back(name + " frame"); }
  void OnDestroy() override { told.push_back(name + " destroy"); }
  std::string name;
};

struct LateTeller : Teller {
  using Teller::Teller;
  // The higher rank steps later: in the first test the parent steps after its child, though it
  // starts and draws its frame before it.
  int FixedStepRank() const override { return 1; }
};

std::string FaultOf(const std::function<void()>& use) {
  try {
    use();
  } catch (const MissingObject& fault) {
    return fault.what();
  }
  // Empty means that nothing was missing.
  return {};
}

class SceneTest : public testing::Test {
 protected:
  SceneTest() { told.clear(); }
  ~SceneTest() override { told.clear(); }

  // Empties the list as it reads it, so an expectation sees just what came since the one before.
  std::vector<std::string> Told() { return std::exchange(told, {}); }

  Runtime runtime;
  Scene& scene = runtime.scene;
};

TEST_F(SceneTest, LoadsWholeTreesBeforeTheirCreationSteps) {
  auto tree = std::make_unique<Object>("parent");
  tree->Add<LateTeller>("parent");
  Object& child = tree->Adopt(std::make_unique<Object>("child"));
  child.Add<Teller>("child");
  Object& hidden = tree->Adopt(std::make_unique<Object>("hidden"));
  hidden.Add<Teller>("hidden");
  // Hidden before it enters, so its creation step is held back until it is first shown.
  hidden.SetShown(false);
  EXPECT_THAT(Told(), ElementsAre());

  Object& added = scene.Add(std::move(tree));
  EXPECT_THAT(Told(), ElementsAre("parent create", "child create"));
  runtime.Step();
  EXPECT_THAT(Told(), ElementsAre("parent start", "child start", "child step", "parent step",
                                  "parent frame", "child frame"));

  hidden.SetShown(true);
  EXPECT_THAT(Told(), ElementsAre("hidden create"));
  // Hiding the root silences the whole tree. The child shown a moment ago does not even get its
  // start.
  added.SetShown(false);
  runtime.Step();
  EXPECT_THAT(Told(), ElementsAre());

  const Handle<Object> handle = child;
  added.Destroy();
  // Destroy() just marks the object. The handle stays set until the step frees the tree.
  EXPECT_TRUE(handle);
  runtime.Step();
  EXPECT_FALSE(handle);
  EXPECT_EQ(FaultOf([&] { handle->name(); }), "the Object is gone");
  EXPECT_EQ(FaultOf([] { Handle<Teller>()->OnStart(); }), "no Teller is set");
  // Hidden objects get their destruction step too, as they had been created.
  EXPECT_THAT(Told(), ElementsAre("parent destroy", "child destroy", "hidden destroy"));
}

TEST_F(SceneTest, KeepsThePlaceInTheWorldWhenTheParentChanges) {
  Object& far = scene.Make("far");
  far.SetPosition({10, 5, 0});
  far.SetTurn(90);
  // Moved, turned and mirrored at once, so a parent change that ignores any of these shifts the
  // figure. The tip one unit along its x axis reveals a lost turn, which the position alone would
  // not.
  far.SetScale({-1, 1});
  Object& figure = scene.Make("figure");
  figure.SetPosition({1, 2, 3});
  figure.SetTurn(30);
  const Vec3 tip = figure.space().ToWorld({1, 0, 0});

  figure.SetParent(&far);
  EXPECT_NEAR(figure.world_position().x, 1, 1e-5);
  EXPECT_NEAR(figure.world_position().y, 2, 1e-5);
  EXPECT_NEAR(figure.space().ToWorld({1, 0, 0}).x, tip.x, 1e-5);
  EXPECT_NEAR(figure.space().ToWorld({1, 0, 0}).y, tip.y, 1e-5);

  // The parent moves by 1 in the world, so the figure goes from x = 1 to 2, whatever the parent's
  // turn and scale.
  far.SetPosition({11, 5, 0});
  EXPECT_NEAR(figure.world_position().x, 2, 1e-5);
}

struct Worker : Component {
  Routine Work() {
    told.push_back("first");
    co_yield Wait::RealSeconds(0.05);
    told.push_back("second");
    co_yield Wait::FrameEnd();
    told.push_back("third");
    throw std::runtime_error("on purpose");
  }
};

TEST_F(SceneTest, RunsRoutinesInParts) {
  Worker& worker = scene.Make("worker").Add<Worker>();
  worker.Run(worker.Work());
  // Run() carries out the first part at once, before any step.
  EXPECT_THAT(Told(), ElementsAre("first"));
  runtime.Step();
  runtime.Step();
  EXPECT_THAT(Told(), ElementsAre());
  // Two steps fall short of the 0.05 seconds and the third passes them. The frame end belongs to
  // that same step, so "third" follows directly, and the exception after it stops the routine
  // without reaching the test.
  runtime.Step();
  EXPECT_THAT(Told(), ElementsAre("second", "third"));

  worker.Run(worker.Work());
  // Hiding ends the routine for good. Showing the object again does not resume it, so just "first"
  // is told.
  worker.object().SetShown(false);
  worker.object().SetShown(true);
  for (int i = 0; i < 5; ++i) runtime.Step();
  EXPECT_THAT(Told(), ElementsAre("first"));
}

// Hides itself in its creation step, after it has begun to work.
struct ShyWorker : Worker {
  void OnCreate() override {
    Run(Work());
    object().SetShown(false);
  }
};

TEST_F(SceneTest, RoutinesEndWhereTheirObjectIsHiddenOrTheirQuestionFails) {
  scene.Make("shy").Add<ShyWorker>();
  Worker& worker = scene.Make("worker").Add<Worker>();
  // The lambda must capture nothing: its closure is gone after this statement while the routine
  // lives on. The failing question ends this routine alone, so "answered" never comes and the next
  // one runs through.
  worker.Run([]() -> Routine {
    co_yield Wait::Until([]() -> bool { throw std::runtime_error("on purpose"); });
    told.push_back("answered");
  }());
  worker.Run(worker.Work());
  for (int i = 0; i < 5; ++i) runtime.Step();
  EXPECT_THAT(Told(), ElementsAre("first", "first", "second", "third"));
}

// Saves what lies below it when it goes, and is busy to the last.
struct Saver : Component {
  void OnDestroy() override {
    // Child 0 is "saved", made before "lost". Without a parent it no longer belongs to the tree
    // being destroyed.
    object().child(0).SetParent(nullptr);
    // Adding a component and showing the object in its last moments must neither revive it nor
    // upset the walk through its components.
    object().Add<Component>();
    object().SetShown(true);
  }
};

TEST_F(SceneTest, WhatADestructionStepMovesOutLivesOn) {
  Object& going = scene.Make("going");
  going.Add<Teller>("going");
  const Handle<Object> saved = scene.Make("saved", &going);
  saved->Add<Teller>("saved");
  const Handle<Object> lost = scene.Make("lost", &going);
  lost->Add<Teller>("lost");
  going.Add<Saver>();
  going.Destroy();
  scene.FreeDestroyed();
  EXPECT_TRUE(saved);
  EXPECT_FALSE(lost);
  saved->Destroy();
  scene.FreeDestroyed();
  EXPECT_FALSE(saved);
  // The saved object's destruction step comes last, from its own Destroy(), and not with its
  // former parent.
  EXPECT_THAT(Told(), ElementsAre("going create", "saved create", "lost create", "going destroy",
                                  "lost destroy", "saved destroy"));
}

TEST_F(SceneTest, WhatIsDestroyedBeforeItEntersGoesWithTheFrame) {
  auto tree = std::make_unique<Object>("tree");
  tree->Destroy();
  const Handle<Object> entered = scene.Add(std::move(tree));
  EXPECT_TRUE(entered);
  scene.FreeDestroyed();
  EXPECT_FALSE(entered);
}

// Is busy while others walk over it, and when everything ends.
struct Restless : Component {
  void OnMove() override {
    ++moves;
    // Grows the list of components while the move is being reported to them. The second Restless
    // must still be told exactly once.
    object().Add<Component>();
  }
  void OnDestroy() override {
    // The test destroys nothing itself, so this runs when the fixture's runtime ends, and setting
    // a timer must still work then.
    Runtime::Get().After(0, [] {});
  }
  int moves = 0;
};

TEST_F(SceneTest, HooksMayAddComponentsAndSetTimers) {
  Object& object = scene.Make("restless");
  object.Add<Restless>();
  const Restless& second = object.Add<Restless>();
  object.SetPosition({1, 0, 0});
  EXPECT_EQ(second.moves, 1);
}

TEST_F(SceneTest, FixedStepsFollowGameTime) {
  scene.Make("teller").Add<Teller>("t");
  const auto steps = [&](double seconds) {
    runtime.Frame(seconds, 0);
    const auto all = Told();
    return std::count(all.begin(), all.end(), "t step");
  };
  // A fixed step is 0.02 seconds: 0.05 gives 2 and leaves 0.01, and 0.011 more makes 0.021, enough
  // for 1.
  EXPECT_EQ(steps(0.05), 2);
  EXPECT_EQ(steps(0.011), 1);  // the rest is carried over
  EXPECT_EQ(steps(10), 16);    // a stall does not pile up
  runtime.clocks.game_speed = 0;
  EXPECT_EQ(steps(0.1), 0);
  // Real time counts the stall in full and ignores the game speed: 0.05 + 0.011 + 10 + 0.1.
  EXPECT_DOUBLE_EQ(runtime.clocks.RealTime(), 10.161);
}

// Nobody sees such a window, and whoever covers it leaves the game running.
TEST_F(SceneTest, KeepsUpWithTheClockWhileItsWindowIsCovered) {
  scene.Make("teller").Add<Teller>("t");
  int pictures = 0;
  runtime.on_drawing.Add([&pictures] { ++pictures; });
  constexpr double kLate = 0.98;
  for (int i = 1; i <= 10; ++i) runtime.Frame(kLate, 1000 * i);
  const auto all = Told();
  // 9.8 seconds at 0.02 each make 490 steps, or 49 a frame, well over the 16 that the 10 second
  // stall got. The margin of 1 allows for rounding in what is carried over.
  EXPECT_NEAR(std::count(all.begin(), all.end(), "t step"), 490, 1);
  EXPECT_NEAR(runtime.clocks.GameTime(), 10 * kLate, 1e-9);
  EXPECT_EQ(pictures, 10);
}

TEST_F(SceneTest, CopiesTemplates) {
  int built = 0;
  const Template row("row", [&built] {
    ++built;
    auto tree = std::make_unique<Object>("row");
    tree->Adopt(std::make_unique<Object>("label")).Add<Teller>("label");
    return tree;
  });
  EXPECT_EQ(row.model().child_count(), 1u);
  EXPECT_THAT(Told(), ElementsAre());
  // The model lives outside the scene, so it gets no creation step and a search does not find it.
  EXPECT_EQ(scene.FindFirst<Teller>(), nullptr);

  Object& list = scene.Make("list");
  Teller& label = row.Copy<Teller>(&list);
  // The label hangs below the copied row, which hangs below the list, hence two parents up.
  EXPECT_EQ(label.object().parent()->parent(), &list);
  EXPECT_THAT(Told(), ElementsAre("label create"));
  // The function ran once for the model and once for the copy.
  EXPECT_EQ(built, 2);
  EXPECT_NE(row.number(), list.number());
}

}  // namespace
}  // namespace engine
