/*
 * Checks how a unit builds its skill list from what it is told of its role, and when a skill is
 * ready to be picked. The tests fill a DataTemplate with skills, jobs and equipment, call
 * SetSkills, and read the list or ask PickReadySkill. The templates must be in place before
 * SetSkills, which looks the numbers up in them. Counters fall as Steps moves time on by 0.02 s a
 * step.
 */
#include "combat/fighters/unit_skills.h"

#include <gmock/gmock.h>

#include "../unit_test.h"
#include "core/data/data_template.h"

namespace game {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;
using testing::Pair;

class UnitSkillsTest : public UnitTest {
 protected:
  // The manager takes ownership, so the plain pointer must be fetched before the move, after which
  // made is null. It is good only as long as the manager keeps this template.
  UnitSkillsTest() {
    auto made = std::make_unique<DataTemplate>();
    data = made.get();
    ScriptObjectManager::GetInstance().SetDataTemplate(std::move(made));
  }

  // Tests hold several of these references while adding further skills, so Put must not move
  // entries it made before.
  SkillTemplate& AddSkill(int index, float coolTime) {
    SkillTemplate& skill = Put(data->skillTemplates, index);
    skill.coolTime = {coolTime};
    return skill;
  }
  // Number and level of each, in order.
  static std::vector<std::pair<int, int>> Skills(const UnitRef& unit) {
    std::vector<std::pair<int, int>> skills;
    for (const auto& skill : unit->skillComponent->combatSkills()) {
      skills.emplace_back(skill->skillTemplate->index.Value(), skill->skillLevel.Value());
    }
    return skills;
  }

  DataTemplate* data;
};

// The list runs from the longest cool time to the shortest: 20, 5, 5, 1. Of the two with 5 s, the
// one that reaches three targets goes first. Dropped are skills of another job or weapon, those at
// level 0, disabled ones, and numbers without a template. Skill 6 is not among the told skills: it
// comes from job 1, whose 25 passes the marks 10 and 20 and so gives level 2.
TEST_F(UnitSkillsTest, OfARoleFitItsJobAndWeapon) {
  const SkillTemplate& slow = AddSkill(1, 20);
  const SkillTemplate& quick = AddSkill(2, 5);
  SkillTemplate& wide = AddSkill(3, 5);
  wide.skillTargetDetail.influenceNumber = {3};
  SkillTemplate& shot = AddSkill(4, 30);
  shot.weaponTypes = {WeaponType::Bow};
  AddSkill(5, 40);  // of another job
  SkillTemplate& shared = AddSkill(6, 1);
  shared.learnLevels = {10, 20, 30};

  JobTemplate job;
  // A braced list needs a single element type, and the references here are partly const and partly
  // not, hence the casts.
  for (const SkillTemplate* skill : {&slow, &quick, (const SkillTemplate*)&wide,
                                     (const SkillTemplate*)&shot, (const SkillTemplate*)&shared}) {
    job.skillTemplates.push_back({0, skill});
  }
  Put(data->jobTemplates, 1).shareSkills = {&shared};
  EquipmentTemplate& bow = Put(data->equipmentTemplates, 1);
  bow.weaponType = WeaponType::Bow;

  const UnitRef hero = Make({.combatTag = CombatTag::PlayerHero}, &job);
  hero->SetSkills(
      {.roleSkillValues = {{.skillIndex = 2, .skillLearnLevel = 1},
                           {.skillIndex = 3, .skillLearnLevel = 1},
                           {.skillIndex = 1, .skillLearnLevel = 2},
                           {.skillIndex = 4, .skillLearnLevel = 1},
                           {.skillIndex = 5, .skillLearnLevel = 1},
                           {.skillIndex = 1, .skillLearnLevel = 0},
                           {.skillIndex = 2, .skillLearnLevel = 1, .skillDisable = true},
                           {.skillIndex = 99, .skillLearnLevel = 1},
                           {.skillIndex = -1, .skillLearnLevel = 1}},
       .roleJobValues = {{1, 25}, {99, 25}}});
  EXPECT_THAT(Skills(hero), ElementsAre(Pair(1, 2), Pair(3, 1), Pair(2, 1), Pair(6, 2)));

  EncryptionItemData item;
  item.ItemIndex = 1;
  // SetSkills is not called again: the unit has to keep what it was told and build the list anew
  // when its weapon changes. The bow lets in skill 4, which leads with its 30 s.
  hero->SetEquipmentData({{{0, std::make_shared<const EncryptionItemData>(item)}}});
  EXPECT_THAT(Skills(hero),
              ElementsAre(Pair(4, 1), Pair(1, 2), Pair(3, 1), Pair(2, 1), Pair(6, 2)));
}

// The level is the number of marks passed in a row from the front. With {10, 5} a power of 7 gives
// nothing, because the first mark already fails and the 5 behind it is not looked at. If the skill
// was also learned, the higher level counts: power 20 gives 2, so learned 3 stays 3 and learned 1
// becomes 2.
TEST_F(UnitSkillsTest, SharedOnesRiseWithTheJob) {
  const struct {
    std::vector<IntValue> learnLevels;
    int power;
    int learned;
    int level;  // 0: not there
  } kCases[] = {
      {{10, 20, 30}, 9, 0, 0}, {{10, 20, 30}, 10, 0, 1}, {{10, 20, 30}, 99, 0, 3},
      {{10, 5}, 7, 0, 0},      {{10, 20, 30}, 20, 3, 3}, {{10, 20, 30}, 20, 1, 2},
  };
  for (const auto& [learnLevels, power, learned, level] : kCases) {
    SkillTemplate& shared = AddSkill(1, 10);
    shared.learnLevels = learnLevels;
    Put(data->jobTemplates, 1).shareSkills = {&shared};
    const UnitRef unit = MakeMonster();
    unit->SetSkills({.roleSkillValues = {{.skillIndex = 1, .skillLearnLevel = learned}},
                     .roleJobValues = {{1, power}}});
    if (level == 0) {
      EXPECT_THAT(Skills(unit), IsEmpty());
    } else {
      EXPECT_THAT(Skills(unit), ElementsAre(Pair(1, level)));
    }
  }
}

// The 500 hidden steps are ten seconds, enough for the whole cool time, yet they must not count. A
// new skill starts at half its cool time, so 5 s or 250 steps remain, and the test expects it
// ready one step later.
TEST_F(UnitSkillsTest, CoolDownWhileTheirActorIsShown) {
  SkillTemplate& skill = AddSkill(1, 10);
  // Aimed at its own unit, the skill needs no enemy, and being ready hangs on the counter alone.
  skill.skillTargetDetail.pickTargetType = PickTargetType::Own;
  const UnitRef unit = MakeMonster();
  unit->SetSkills({.roleSkillValues = {{.skillIndex = 1, .skillLearnLevel = 1}}});
  engine::Object& actor = unit->combatModule->object();
  actor.SetShown(false);
  Steps(500);
  actor.SetShown(true);

  int steps = 0;
  // The bound ends the loop if the skill never gets ready; the count of 500 then fails the check
  // below.
  while (!unit->skillComponent->PickReadySkill().skill && steps < 500) {
    Steps(1);
    ++steps;
  }
  EXPECT_EQ(steps, 251);  // half of the ten seconds
  EXPECT_EQ(unit->skillComponent->PickReadySkill().target, unit);
}

// Being told again, even with another level, must not restart a counter that has run down. Skill 1
// starts at 5 s and is ready after the 6 s of steps; skill 2 is new and starts at half of 6, which
// is 3.
TEST_F(UnitSkillsTest, StayReadyWhenTheRoleIsToldAnew) {
  AddSkill(1, 10);
  AddSkill(2, 6);
  const UnitRef unit = MakeMonster();
  const auto tell = [&](std::vector<int> skills, int level) {
    EncryptionRoleSkillData data;
    for (const int skill : skills) {
      data.roleSkillValues.push_back({.skillIndex = skill, .skillLearnLevel = level});
    }
    unit->SetSkills(data);
  };
  // The place is that in the sorted list. Skill 1 with 10 s stays ahead of skill 2 with 6 s, so it
  // is at 0 both times.
  const auto left = [&](int place) {
    return unit->skillComponent->combatSkills()[place]->skillCoolDownCounter.Value();
  };
  tell({1}, 1);
  Steps(300);
  ASSERT_LE(left(0), 0);
  tell({1, 2}, 2);
  EXPECT_LE(left(0), 0);
  EXPECT_EQ(left(1), 3);  // a new one
}

// With 3.5 s of the buff left, a skill that does nothing but give it again is held back; with 3 s
// left it may go. A skill that also heals has a use of its own and does not wait.
TEST_F(UnitSkillsTest, ThatOnlyRenewABuffWaitForItsEnd) {
  BuffTemplate blessing;
  SkillTemplate bless;
  bless.skillTargetDetail.pickTargetType = PickTargetType::Own;
  bless.ownerSkillBuffDetails = {{.buffTemplate = &blessing}};
  const struct {
    float left;
    bool heals;
    bool ready;
  } kCases[] = {{3.5f, false, false}, {3, false, true}, {3.5f, true, true}};
  for (const auto& [left, heals, ready] : kCases) {
    bless.skillHealDetails.resize(heals ? 1 : 0);
    const UnitRef unit = MakeMonster();
    // Handed over ready made and not by number, the skill has no first cool time, so it can be
    // picked without a step.
    unit->SetSkills({std::make_shared<CombatSkillData>(CombatSkillData{&bless, 1})});
    Give(unit, blessing, 1, 1, left);
    EXPECT_EQ(unit->skillComponent->PickReadySkill().skill != nullptr, ready);
  }
}

}  // namespace
}  // namespace game
