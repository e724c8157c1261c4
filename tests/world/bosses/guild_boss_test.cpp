/*
 * Plays both kinds of guild boss fight from the server's first word to its last. Values and
 * endings come in through client.Receive, client.Steps lets time pass, and the tests then read the
 * dialogs, the units on the map and what the client has sent. No call enters the fight: a value
 * message opens it, and later ones under the same number renew it. Both tests run once for each
 * Kind listed at the end.
 */
#include <gmock/gmock.h>

#include "../world_test.h"
#include "combat/battle_modes.h"
#include "combat/fighters/combat_targets.h"
#include "combat/fighters/combat_unit.h"
#include "engine/scene/object.h"
#include "proto/numbers.h"
#include "ui/confirm_dialog.h"
#include "ui/notice_dialog.h"
#include "world/bosses/guild_boss_state.h"
#include "world/bosses/guild_bosses.h"
#include "world/travel/map_entry.h"

namespace game {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;
using testing::SizeIs;

// The two kinds of guild boss differ in their messages alone.
struct Kind {
  BattleMode mode;
  std::int32_t value;  // both ways
  std::int32_t over;
};

class GuildBossTest : public WorldTest, public testing::WithParamInterface<Kind> {
 protected:
  GuildBossTest() { Join(Map(kGrassland, {2}), 2); }

  static proto::GuildBossValue Boss(int hp, int version) {
    proto::GuildBossValue boss;
    boss.set_index(1);
    boss.set_version(version);
    boss.set_maxhp(1000);
    boss.set_currenthp(hp);
    boss.set_lefttime(3600);
    return boss;
  }
  void Tell(const proto::GuildBossValue& boss) { client.Receive(GetParam().value, boss); }
  static std::vector<UnitRef> Units(CombatTag tag) {
    return CombatTargetManager::GetInstance().GetUnitsOfTags({&tag, 1});
  }

  MapEntryManager& entry = MapEntryManager::GetInstance();
  GuildBossStateDialog& state = GuildBossStateDialog::GetInstance();
};

TEST_P(GuildBossTest, IsFoughtAsLongAsTheServerTellsOfIt) {
  Tell(Boss(1000, 7));
  EXPECT_TRUE(BattleModes::GetInstance().IsBusyWith(GetParam().mode));
  client.Steps(150);
  ASSERT_THAT(Units(CombatTag::Mob), SizeIs(1));
  EXPECT_EQ(state.txName->text(), "Lv.5 霜桩");
  Tell(Boss(250, 8));
  EXPECT_EQ(state.txHp->text(), "250(25.00%)");
  EXPECT_EQ(state.txLeftTime->text(), "剩余时间:01:00:00");
  // At 50 steps a second, 52 steps are 1.04 seconds, enough to bring the clock from 3600 to 3599
  // without a new message.
  client.Steps(52);
  EXPECT_EQ(state.txLeftTime->text(), "剩余时间:59:59");

  client.Steps(100);
  const UnitRef boss = Units(CombatTag::Mob).at(0);
  boss->TakeDamage(Units(CombatTag::PlayerHero).at(0), 0, 30);
  const auto reports = client.Sent<proto::Int64Array2Data>(GetParam().value);
  ASSERT_FALSE(reports.empty());
  // The report carries the version of the last value told, 8 and not 7, and then the damage. The
  // heroes aren't held back here, so the sum may exceed the blow of 30.
  EXPECT_THAT(reports.back().values(), ElementsAre(8, testing::Ge(30)));

  client.Receive(GetParam().over);
  EXPECT_FALSE(entry.IsBusy());
  EXPECT_FALSE(state.object().shown());
  EXPECT_TRUE(boss->IsReleased());
  EXPECT_EQ(RequestTextDialog::GetInstance().txMsg->text(), "时间到了，霜桩还剩25%");
  EXPECT_THAT(client.Sent(EChangeMap), SizeIs(1));
  // A repeated end must not ask for the way home again, so the count stays at one.
  client.Receive(GetParam().over);
  EXPECT_THAT(client.Sent(EChangeMap), SizeIs(1));
}

TEST_P(GuildBossTest, BeginsWithNoBossThatIsDeadOrUnknown) {
  proto::GuildBossValue dead = Boss(0, 7);
  dead.set_isdead(true);
  proto::GuildBossValue unknown = Boss(1000, 7);
  unknown.set_index(999);
  Tell(dead);
  Tell(unknown);
  EXPECT_FALSE(entry.IsBusy());

  Tell(Boss(1000, 7));
  client.Steps(150);
  // An unknown index must not disturb a running fight either: the hp stay as they were.
  Tell(unknown);
  EXPECT_EQ(state.txHp->text(), "1,000(100.00%)");
  Units(CombatTag::Mob).at(0)->TakeDamage(Units(CombatTag::PlayerHero).at(0), 0, 30);
  engine::Click(*state.btExitChallenge);
  engine::Click(*ConfirmDialog::GetInstance().btOk);
  // Leaving sends the damage that is still unreported; otherwise the last 30 would be lost.
  const auto reports = client.Sent<proto::Int64Array2Data>(GetParam().value);
  ASSERT_FALSE(reports.empty());
  EXPECT_GE(reports.back().values(1), 30);
  EXPECT_FALSE(entry.IsBusy());
  EXPECT_THAT(Units(CombatTag::Mob), IsEmpty());
  Tell(Boss(900, 7));  // sent before the server knew
  EXPECT_FALSE(entry.IsBusy());
  client.Receive(EMapLoad, Map(kGrassland));
  client.Steps(100);  // behind the curtain
  // The very value that was refused above opens a fight again once the role has come home.
  Tell(Boss(900, 7));
  EXPECT_TRUE(entry.IsBusy());
}

INSTANTIATE_TEST_SUITE_P(Kinds, GuildBossTest,
                         testing::Values(Kind{BattleMode::kGuildHunterBoss, EGuildBossDamage,
                                              EGuildBossDead},
                                         Kind{BattleMode::kGuildShareBoss, EGuildHunterBossDamage,
                                              EGuildHunterBossDead}));

}  // namespace
}  // namespace game
