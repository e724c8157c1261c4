/*
 * Checks how both kinds of singleton come to life and end. The component kind lives in a scene, so
 * each of its tests gets a fresh runtime; the lazy kind lives until ReleaseSingletons, and its
 * classes log their beginning and end in told.
 */
#include "base/singletons.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <memory>
#include <stdexcept>
#include <string>
#include <utility>
#include <vector>

#include "base/id_flag_store.h"
#include "engine/data/views.h"
#include "engine/scene/runtime.h"

namespace game {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

// Shared by the lazy classes below, whose destructors run outside the test's own objects; the test
// empties it first.
std::vector<std::string> told;

class Manager : public SingletonComponent<Manager> {
 public:
  int set_up = 0;

 protected:
  void InitSingleton() override {
    ++set_up;
    // Asking for the instance during its own setup must give this object and not start a second
    // setup.
    EXPECT_EQ(&GetInstance(), this);
  }
};

// Has a creation step of its own.
class Late : public SingletonComponent<Late> {
 public:
  // Replaces the base's creation step, so creation alone doesn't register this component.
  void OnCreate() override { created = true; }
  bool created = false;
  int set_up = 0;

 protected:
  void InitSingleton() override { ++set_up; }
};

// Needs the manager before the scene has brought it to life.
struct Early : engine::Component {
  void OnCreate() override { Manager::GetInstance(); }
};

class SingletonComponentTest : public testing::Test {
 protected:
  engine::Runtime runtime;
  engine::Scene& scene = runtime.scene;
};

struct Placed : SingletonComponent<Placed> {
  static constexpr bool kHasPlace = true;
};

TEST_F(SingletonComponentTest, OneThatHasAPlaceIsOnlyFound) {
  // With kHasPlace set, a missing instance is an error and none is made.
  EXPECT_THROW(Placed::GetInstance(), std::logic_error);
  const Placed& placed = scene.Make("placed").Add<Placed>();
  EXPECT_EQ(&Placed::GetInstance(), &placed);
}

TEST_F(SingletonComponentTest, IsMadeWhenTheSceneHasNone) {
  EXPECT_FALSE(Manager::IsInitialized());
  Manager& manager = Manager::GetInstance();
  EXPECT_EQ(manager.object().name(), "Manager(Instance)");
  EXPECT_EQ(manager.set_up, 1);
  EXPECT_EQ(&Manager::GetInstance(), &manager);
  // Asking again has added no second object to the scene.
  EXPECT_EQ(scene.tops().size(), 1u);
}

TEST_F(SingletonComponentTest, ASecondOneTakesOverOnlyOnceTheFirstIsGone) {
  Manager& first = scene.Make("first").Add<Manager>();
  Manager& second = scene.Make("second").Add<Manager>();
  EXPECT_EQ(&Manager::GetInstance(), &first);
  // The second one exists but isn't set up while the first holds the place.
  EXPECT_EQ(second.set_up, 0);

  first.object().Destroy();
  // Destroy takes effect with the next step, so until then the first is still the instance.
  EXPECT_EQ(&Manager::GetInstance(), &first);
  runtime.Step();
  EXPECT_FALSE(Manager::IsInitialized());
  EXPECT_EQ(&Manager::GetInstance(), &second);
  EXPECT_EQ(second.set_up, 1);
}

TEST_F(SingletonComponentTest, IsSetUpOnceWhenAskedForDuringTheLoad) {
  auto tree = std::make_unique<engine::Object>("root");
  // Early sits on the root and asks for the manager while the tree is being added. The one further
  // down must be found then, not a new one made, and its own creation must not set it up again.
  tree->Add<Early>();
  Manager& manager = tree->Adopt(std::make_unique<engine::Object>("manager")).Add<Manager>();
  scene.Add(std::move(tree));
  EXPECT_EQ(&Manager::GetInstance(), &manager);
  EXPECT_EQ(manager.set_up, 1);
}

TEST_F(SingletonComponentTest, OneWithItsOwnCreationStepRegistersWhenAskedFor) {
  Late& late = scene.Make("late").Add<Late>();
  EXPECT_TRUE(late.created);
  EXPECT_FALSE(Late::IsInitialized());
  EXPECT_EQ(&Late::GetInstance(), &late);
  EXPECT_EQ(late.set_up, 1);
}

TEST_F(SingletonComponentTest, ComesFromItsViewWhenThereIsOne) {
  engine::Views views;
  views.Register<Manager>();
  views.Parse("Manager", R"({"name": "from the view", "shown": false, "Manager": {}})");
  Manager& manager = Manager::GetInstance();
  EXPECT_EQ(manager.object().name(), "from the view");
  // The view starts hidden; showing it later must not repeat the setup.
  manager.object().SetShown(true);
  EXPECT_EQ(manager.set_up, 1);
}

class Plain : public LazySingleton<Plain> {
 public:
  ~Plain() override { told.push_back("plain ends"); }

 protected:
  void Init() override {
    told.push_back("plain begins");
    EXPECT_EQ(&GetInstance(), this);
  }
};

class Failing : public LazySingleton<Failing> {
 public:
  ~Failing() override { told.push_back("failing ends"); }

 protected:
  void Init() override { throw std::runtime_error("on purpose"); }
};

TEST(LazySingleton, LivesUntilTheClientEnds) {
  told.clear();
  Plain& plain = Plain::GetInstance();
  EXPECT_EQ(&Plain::GetInstance(), &plain);
  // The first call passes the exception on but keeps the object, so the second call returns it
  // without running Init again.
  EXPECT_THROW(Failing::GetInstance(), std::runtime_error);
  EXPECT_NO_THROW(Failing::GetInstance());  // half set up, but there
  IdFlagStore::GetInstance().SetFlag(7, true);
  EXPECT_TRUE(IdFlagStore::GetInstance().GetFlag(7));

  ReleaseSingletons();
  // The end comes in reverse order of creation, and the half set up one is destroyed too.
  EXPECT_THAT(std::exchange(told, {}), ElementsAre("plain begins", "failing ends", "plain ends"));
  ReleaseSingletons();
  EXPECT_THAT(told, IsEmpty());
  // This call makes a new store, without the flag set before, which is why one more release
  // follows.
  EXPECT_FALSE(IdFlagStore::GetInstance().GetFlag(7));
  ReleaseSingletons();
}

}  // namespace
}  // namespace game
