/*
 * Checks which step of the beginners' guide is shown, and what is stored so that the guide goes on
 * after a restart. Most tests use Guide, which starts a client and puts four steps of its own into
 * the manager. Enter sets a role and lets the manager check it; after that, events, skips and
 * delays move the guide on to the first step that is still open. A finished step leaves a key of
 * its own in the settings, and the end of the guide leaves one for the whole. The last two tests
 * look at the steps that the client itself brings along.
 */
#include "world/guide/newbie_guide.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <initializer_list>
#include <memory>
#include <string>
#include <vector>

#include "combat/battle_modes.h"
#include "core/text/language.h"
#include "engine/ui/input.h"
#include "stores/roles.h"
#include "support/test_client.h"
#include "world/maps/map_manager.h"

namespace game {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

// One start of the client, with four steps; the second and the last one ask for the same thing.
struct Guide {
  // The stored keys are set by the function handed to the client and not after it is built, so
  // that the client starts with them as it would after a restart.
  explicit Guide(std::initializer_list<std::string> stored = {})
      : client([&] {
          for (const std::string& key : stored) engine::Settings::Get().SetInt(key, 1);
        }) {
    manager.newbieGuideModules.clear();
    for (const GuideStep step : {GuideStep::Wear, GuideStep::BuyEquipment,
                                 GuideStep::RaiseSoulPower, GuideStep::BuyEquipment}) {
      steps.push_back(&client.views.Get("NewbieGuideModule").Copy<NewbieGuideModule>());
      manager.newbieGuideModules.push_back({step, steps.back()});
    }
  }

  // The defaults are what a new guide needs: level 1 on map 56. The role is set before Check,
  // which looks at the current one, and a new object is made each time, so only the id tells
  // whether it is the same role.
  void Enter(int level = 1, int map = 56, int id = 1) {
    const auto role = std::make_shared<RoleProfileData>();
    role->id = id;
    role->level = level;
    role->mapId = map;
    RoleStateManager::GetInstance().SetCurrentRole(role);
    manager.Check();
    client.Step();
  }

  // By place.
  std::vector<int> Shown() const {
    // Gives places and not steps, because BuyEquipment stands at 1 and at 3 and could not be told
    // apart.
    std::vector<int> shown;
    for (int i = 0; i < 4; ++i) {
      if (steps[static_cast<std::size_t>(i)]->object().shown()) shown.push_back(i);
    }
    return shown;
  }

  bool IsStored(const std::string& key) const { return client.settings.GetInt(key) == 1; }

  // Declared before manager, so that the client is built before the manager's instance is asked
  // for.
  TestClient client;
  NewbieGuideManager& manager = NewbieGuideManager::GetInstance();
  std::vector<NewbieGuideModule*> steps;
};

TEST(NewbieGuide, GoesOnWithTheRoleThatBeganIt) {
  Guide guide;
  guide.Enter();
  guide.manager.TriggerEvent(GuideStep::Wear);
  // At level 5 on map 57 no guide would begin, but role 1 is already in one and goes on at place
  // 1. The same values with id 2 show nothing.
  guide.Enter(5, 57);
  EXPECT_THAT(guide.Shown(), ElementsAre(1));
  guide.Enter(5, 57, /*id=*/2);
  EXPECT_THAT(guide.Shown(), IsEmpty());
}

TEST(NewbieGuide, IsForNewRolesOnTheStartMap) {
  const struct {
    int level, map;
    bool runs;
  } cases[] = {{1, 56, true}, {2, 56, false}, {1, 55, false}};
  for (const auto& [level, map, runs] : cases) {
    Guide guide;
    guide.Enter(level, map);
    EXPECT_EQ(guide.Shown().size(), runs ? 1u : 0u) << level << " " << map;
    // A role that does not fit ends the guide at once and for good: the key is stored, so the
    // fitting role that enters next sees nothing either.
    EXPECT_EQ(guide.IsStored("NewbieGuideManager"), !runs);
    guide.Enter();
    EXPECT_EQ(guide.Shown().size(), runs ? 1u : 0u) << "it is over for good";
  }
}

TEST(NewbieGuide, ShowsTheFirstStepThatIsNotDone) {
  Guide guide;
  guide.manager.TriggerEvent(GuideStep::Wear);  // not running yet
  guide.Enter();
  EXPECT_THAT(guide.Shown(), ElementsAre(0));
  // Done ahead of its turn: place 0 stays on show, but the step is stored and counts for places 1
  // and 3. The event after it belongs to none of the four steps and changes nothing.
  guide.manager.TriggerEvent(GuideStep::BuyEquipment);
  guide.manager.TriggerEvent(GuideStep::RaiseSkill);
  EXPECT_THAT(guide.Shown(), ElementsAre(0));
  EXPECT_TRUE(guide.IsStored("NewbieGuide2"));
  EXPECT_FALSE(guide.IsStored("NewbieGuide7"));
  // Place 1 is already done, so the guide goes from 0 straight to 2. When that is done as well, 3
  // needs no showing and the guide is over.
  Click(*guide.steps[0]->btSkip);
  EXPECT_THAT(guide.Shown(), ElementsAre(2));
  EXPECT_FALSE(guide.IsStored("NewbieGuideManager"));
  guide.manager.TriggerEvent(GuideStep::RaiseSoulPower);
  EXPECT_THAT(guide.Shown(), IsEmpty());
  EXPECT_TRUE(guide.IsStored("NewbieGuideManager"));
}

TEST(NewbieGuide, IsNotOverWhileAStepIsPutOff) {
  Guide guide;
  guide.Enter();
  // Only the step on show can be put off, so this call does nothing while Wear is shown. The next
  // one hides Wear and brings up place 1.
  guide.manager.PutOff(GuideStep::BuyEquipment);  // not in hand yet
  guide.manager.PutOff(GuideStep::Wear);
  EXPECT_THAT(guide.Shown(), ElementsAre(1));
  guide.manager.TriggerEvent(GuideStep::BuyEquipment);
  guide.manager.TriggerEvent(GuideStep::RaiseSoulPower);
  EXPECT_THAT(guide.Shown(), IsEmpty());
  // Places 1, 2 and 3 are done and only the delayed Wear is open. Nothing is shown, yet the guide
  // ends only when that event comes, too.
  EXPECT_FALSE(guide.IsStored("NewbieGuideManager"));
  guide.manager.TriggerEvent(GuideStep::Wear);
  EXPECT_TRUE(guide.IsStored("NewbieGuideManager"));
}

TEST(NewbieGuide, GoesOnAfterARestart) {
  // These keys mark Wear and BuyEquipment as done, which covers places 0, 1 and 3. Only 2 is left,
  // and skipping it ends the guide.
  Guide guide({"NewbieGuide4", "NewbieGuide2"});
  guide.Enter();
  EXPECT_THAT(guide.Shown(), ElementsAre(2));
  guide.manager.Skip();
  EXPECT_THAT(guide.Shown(), IsEmpty());
  EXPECT_TRUE(guide.IsStored("NewbieGuideManager"));
}

TEST(NewbieGuide, HearsWhereTheHeroGoes) {
  TestClient client;
  const auto role = std::make_shared<RoleProfileData>();
  role->level = 1;
  role->mapId = 56;
  RoleStateManager::GetInstance().SetCurrentRole(role);
  NewbieGuideManager& guide = NewbieGuideManager::GetInstance();
  guide.Check();
  MapManager::GetInstance().onGroundTapped.Fire({});
  BattleModes& fights = BattleModes::GetInstance();
  for (const BattleMode mode : {BattleMode::kDungeon, BattleMode::kAdventure}) {
    // The signal carries no mode, so the fight has to be registered as busy before it is fired.
    // The dungeon is still busy when the adventure comes, and both steps must be counted.
    fights.Register(mode, {.keepsBusy = [] { return true; }});
    fights.onFightComes.Fire();
  }
  std::vector<GuideStep> done;
  for (const auto& [key, step] : guide.newbieGuideModules) {
    if (step->IsDone()) done.push_back(key);
  }
  EXPECT_THAT(done,
              ElementsAre(GuideStep::Walk, GuideStep::EnterDungeon, GuideStep::GoOnAdventure));
}

// Where a screen lies over the HUD.
TEST(NewbieGuide, SaysEachStepInOneLineToo) {
  TestClient client;
  const NewbieGuideManager& guide = NewbieGuideManager::GetInstance();
  engine::Label& line = *guide.object().FindChild("line")->Find<engine::Label>();
  line.SetText("1");
  // The height of a single digit is that of one line; a text that wraps is taller. The check runs
  // over all eight languages of a step.
  const float height = line.layout().size().y;
  for (const auto& [key, step] : guide.newbieGuideModules) {
    EXPECT_EQ(step->specialContentStrings.size(), 8u) << step->object().name();
    for (const auto& [language, text] : step->specialContentStrings) {
      line.SetText(text);
      EXPECT_EQ(line.layout().size().y, height) << text;
    }
  }
}

}  // namespace
}  // namespace game
