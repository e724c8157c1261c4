#include <filesystem>
#include <functional>
#include <string>

#include "../../screens/hud/hud_test.h"
#include "../../ui/whole.h"
#include "base/time_helper.h"
#include "core/text/language.h"
#include "engine/draw/canvas.h"
#include "world/bosses/boss_health_dialog.h"
#include "world/bosses/guild_boss_state.h"
#include "world/bosses/guild_bosses.h"
#include "world/bosses/summoned_boss.h"
#include "world/bosses/time_left_dialog.h"
#include "world/bosses/world_boss_state.h"
#include "world/duels/duel_loading.h"
#include "world/dungeons/dungeon_progress.h"
#include "world/dungeons/dungeon_run.h"
#include "world/maps/map_entry.h"

namespace game {
namespace {

// What stands over a fight beside the HUD.
class FightPictureTest : public HudTest {
 protected:
  FightPictureTest() {
    Enter(Map(kGrassland, {2}), 4);
    summoned_.set_id(1);
    summoned_.set_index(2);
    summoned_.set_maxhp(2000000);
    summoned_.set_currenthp(1234567);
    summoned_.set_lifetime(299);
    guild_.set_index(3);
    guild_.set_maxhp(2000000);
    guild_.set_currenthp(1234567);
    guild_.set_lefttime(3599);
    dungeon_.set_dungeonindex(1);
    dungeon_.set_dungeonendtime(TimeHelper::GetInstance().UnixNowSeconds() + 252);
    for (const int kind : {5, 3, 6}) {
      proto::MobDamage& mob = *dungeon_.add_mobdamages();
      mob.set_mobindex(kind);
      mob.set_mobleftnum(kind == 6 ? 1 : 2);
    }
  }

  // Each as its fight brings it up.
  const std::function<void()> fights_[4] = {
      [this] { MapEntryManager::GetInstance().EnterSummonWorldBossBattle(summoned_); },
      [this] { client.Receive(EGuildBossDamage, guild_); },
      [this] { client.Receive(EDungeonRefreshState, dungeon_); },
      [] { FriendPkDialog::GetInstance().Show(); },
  };
  proto::SummonWorldBossValue summoned_;
  proto::GuildBossValue guild_;
  proto::DungeonState dungeon_;
};

TEST_F(FightPictureTest, IsWholeOnEveryScreenInEveryLanguage) {
  for (const int height : {174, 192, 240}) {
    const auto canvas = engine::Canvas::InMemory(108, height);
    for (int i = 0; i < 8; ++i) {
      SCOPED_TRACE(testing::Message() << "height " << height << "0, language " << i);
      LanguageManager::GetInstance().SetLanguageType(static_cast<LanguageType>(i));
      WorldBossStateDialog::GetInstance().RefreshState(summoned_);
      WorldBossStateDialog::GetInstance().Show();
      LeftTimeDialog::GetInstance().RefreshState(summoned_.lifetime());
      LeftTimeDialog::GetInstance().Show();
      GuildBossStateDialog::GetInstance().RefreshState(guild_);
      GuildBossStateDialog::GetInstance().Show();
      DungeonProgressDialog::GetInstance().Refresh(dungeon_);
      client.Step();
      ExpectWhole(WorldBossStateDialog::GetInstance().object());
      ExpectWhole(LeftTimeDialog::GetInstance().object());
      ExpectWhole(GuildBossStateDialog::GetInstance().object());
      ExpectWhole(DungeonProgressDialog::GetInstance().object());
      FriendPkDialog::GetInstance().Show();
      ExpectWhole(FriendPkDialog::GetInstance().object());
    }
  }
}

// For the eye, in build/pictures.
TEST_F(FightPictureTest, Pictures) {
  std::filesystem::create_directories("build/pictures");
  const char* const names[] = {"fight_boss", "fight_guild_boss", "fight_dungeon", "duel_loading"};
  const std::pair<LanguageType, const char*> languages[] = {
      {LanguageType::CN, "_cn"}, {LanguageType::EN, "_en"}, {LanguageType::RU, "_ru"}};
  for (int i = 0; i < 4; ++i) {
    for (const auto& [language, end] : languages) {
      LanguageManager::GetInstance().SetLanguageType(language);
      fights_[i]();
      client.Steps(240);
      const auto canvas = engine::Canvas::InMemory(1080, 1920);
      client.Step();
      canvas->SavePicture(std::string("build/pictures/") + names[i] + end + ".png");
      client.Receive(EMapLoad, Map(kGrassland, {2}));
      client.Steps(60);
      SummonWorldBossManager::GetInstance().LeaveBattle(false);
      FriendPkDialog::GetInstance().Hide();
    }
  }
}

}  // namespace
}  // namespace game
