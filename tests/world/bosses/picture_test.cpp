/*
 * Brings up the dialogs of boss fights, dungeons and duels and hands them to See under a name,
 * together with a function that fills them from fixed values. The fixture holds the values for
 * bosses and dungeons; those tests enter the fight by a call or a message and let four seconds
 * pass first. Two checks go beyond the pictures: a boss must stay below its dialog, and taps must
 * get past the chat while a boss is there.
 */
#include "../../screens/hud/hud_test.h"
#include "base/time_helper.h"
#include "combat/effects/ground_order.h"
#include "combat/fighters/combat_module.h"
#include "combat/fighters/combat_targets.h"
#include "combat/fighters/combat_unit.h"
#include "engine/draw/camera.h"
#include "engine/draw/painter.h"
#include "support/see.h"
#include "world/bosses/boss_health_dialog.h"
#include "world/bosses/guild_boss_state.h"
#include "world/bosses/time_left_dialog.h"
#include "world/bosses/world_boss_state.h"
#include "world/duels/duel_loading.h"
#include "world/duels/duel_result.h"
#include "world/dungeons/dungeon_progress.h"
#include "world/travel/map_entry.h"

namespace game {
namespace {

// What stands over a fight beside the HUD.
class FightPictureTest : public HudTest {
 protected:
  FightPictureTest() {
    engine::Click(*Enter(Map(kGrassland, {2}), 4).btShowDamage);
    summoned_.set_id(1);
    summoned_.set_index(2);
    summoned_.set_maxhp(2000000);
    summoned_.set_currenthp(1234567);
    // Seconds that are left: 299 are 4:59, and the 3599 of the guild boss are 59:59.
    summoned_.set_lifetime(299);
    guild_.set_index(3);
    guild_.set_maxhp(2000000);
    guild_.set_currenthp(1234567);
    guild_.set_lefttime(3599);
    dungeon_.set_dungeonindex(1);
    // Unlike the two times above, this one is a moment and not a span, so it is counted from now:
    // 252 seconds make 4:12.
    dungeon_.set_dungeonendtime(TimeHelper::GetInstance().UnixNowSeconds() + 252);
    for (const int kind : {5, 3, 6}) {
      proto::MobDamage& mob = *dungeon_.add_mobdamages();
      mob.set_mobindex(kind);
      mob.set_mobleftnum(kind == 6 ? 1 : 2);
    }
  }

  proto::SummonWorldBossValue summoned_;
  proto::GuildBossValue guild_;
  proto::DungeonState dungeon_;
};

TEST_F(FightPictureTest, ASummonedBoss) {
  MapEntryManager::GetInstance().EnterSummonWorldBossBattle(summoned_);
  client.Steps(200);
  WorldBossStateDialog& state = WorldBossStateDialog::GetInstance();
  LeftTimeDialog& time = LeftTimeDialog::GetInstance();
  // The fight goes on, and its clock with it. Setting both dialogs from the same values brings hp
  // and time back to what the fixture says.
  const auto renew = [&] {
    state.RefreshState(summoned_);
    time.RefreshState(summoned_.lifetime());
  };
  See("fight_boss", state, renew);
  // What tells of it hides no part of it.
  constexpr CombatTag kMobs[] = {CombatTag::Mob};
  const UnitRef boss = CombatTargetManager::GetInstance().GetUnitsOfTags(kMobs).at(0);
  // Twice the middle is taken for the top of the boss. On the screen y grows upwards, so that top
  // must have a smaller y than the box of the dialog.
  const float height = 2 * boss->combatModule->GetGroundOrder()->middle;
  const engine::Vec3 place = boss->combatModule->GetFigure().world_position();
  const engine::Box& box = *state.slHp->object().parent()->Find<engine::Box>();
  EXPECT_LT(engine::Painter::Get().main_camera()->ToScreen({place.x, place.y + height}).y,
            client.screen.ToPixels({0, box.world_rect().y}).y);
  See("fight_boss_time", time, renew);
}

TEST_F(FightPictureTest, TakesTapsBehindTheChatWhileABossIsThere) {
  const InGamePanel& hud = *engine::Scene::Get().FindFirst<InGamePanel>();
  const auto takesTaps = [&] {
    // The lines are measured after the layout, so that the press lands on them and not where they
    // were before.
    client.screen.LayOut();
    const engine::Rect lines = hud.chatScroll->viewport().world_rect();
    client.input.PressAt(client.screen.ToPixels({lines.x + 300, lines.y + 30}));
    client.Step();
    client.input.MoveTo({});  // not to open the line
    client.input.Release();
    client.Step();
    return !client.input.on_interface();
  };
  // Gives the chat a line to be tapped. The same tap belongs to the interface before and after the
  // fight, and to the scene during it.
  Say(2, 1, "!");
  EXPECT_FALSE(takesTaps());
  client.Receive(EGuildBossDamage, guild_);
  client.Steps(200);
  EXPECT_TRUE(takesTaps());
  client.Receive(EGuildBossDead);
  client.Steps(100);
  EXPECT_FALSE(takesTaps());
}

TEST_F(FightPictureTest, AGuildBoss) {
  client.Receive(EGuildBossDamage, guild_);
  client.Steps(200);
  GuildBossStateDialog& state = GuildBossStateDialog::GetInstance();
  See("fight_guild_boss", state, [&] { state.RefreshState(guild_); });
}

TEST_F(FightPictureTest, ADungeon) {
  client.Receive(EDungeonRefreshState, dungeon_);
  client.Steps(200);
  DungeonProgressDialog& progress = DungeonProgressDialog::GetInstance();
  CommonBossStateDialog& boss = CommonBossStateDialog::GetInstance();
  const auto renew = [&] {
    progress.Refresh(dungeon_);
    boss.RefreshUi();
  };
  See("fight_dungeon", progress, renew);
  See("fight_dungeon_boss", boss, renew);
}

TEST_F(FightPictureTest, TheWayToADuelAndItsEnd) {
  FriendPkDialog& loading = FriendPkDialog::GetInstance();
  See("duel_loading", loading, [&] {
    loading.Show();
    loading.SetProgress(0.5f);
  });
  // Hidden first, so that it doesn't stand in the picture of the banner.
  loading.Hide();
  DuelResultDialog& result = DuelResultDialog::GetInstance();
  See("duel_result", result, [&] { result.Show(true); });
}

}  // namespace
}  // namespace game
