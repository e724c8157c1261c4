/*
 * Leads a player through the game by taps and typing, from signing in to the settings, and checks
 * what the screens show. SignIn, NameRole, AwaitRole and Join are the stages of entering the world
 * and are called in that order, with a tap on the creation panel's btCreate before AwaitRole; a
 * role that exists already needs no NameRole. They wait for conditions instead of fixed times. The
 * long journey uses two players in turn on one folder to see what is kept, and two shorter tests
 * cover a server that can't be reached and unruly chat text.
 */
#include <gtest/gtest.h>
#include <unistd.h>

#include <filesystem>
#include <string>
#include <utility>

#include "combat/fighters/combat_module.h"
#include "combat/fighters/local_hero.h"
#include "core/data/level_table.h"
#include "core/game_manager.h"
#include "engine/draw/canvas.h"
#include "engine/scene/object.h"
#include "screens/hud/in_game_panel.h"
#include "screens/login/role_creation.h"
#include "screens/login/role_list.h"
#include "screens/login/title_panel.h"
#include "screens/settings/language_dialog.h"
#include "screens/settings/settings_dialog.h"
#include "screens/social/chat_row.h"
#include "support/player.h"
#include "ui/notice_dialog.h"

namespace game {
namespace {

// An empty string stands for no notice, so callers can wait for one to be gone by comparing with
// it.
std::string Notice() {
  const RequestTextDialog& notice = RequestTextDialog::GetInstance();
  return notice.object().shown() ? notice.txMsg->text() : "";
}

void SignIn(Player& player) {
  const MainPenal& title = player.Find<MainPenal>();
  // Tapped only while it is off, since at a second sign-in another tap would take the agreement
  // back.
  if (!title.tgUserAgreement->on()) player.Tap(*title.tgUserAgreement);
  player.Tap(*title.btTapTapLogin);
}

// Stops before btCreate is tapped, so that a caller can still take a picture of the page with the
// name on it.
void NameRole(Player& player) {
  const RoleListPanel& roles = player.Find<RoleListPanel>();
  player.Await([&] { return roles.object().shown(); });
  player.Tap(*roles.btCreate);
  player.Tap(*player.Find<RoleCreatePanel>().inputName);
  player.Type("Alba");
}

void AwaitRole(Player& player) {
  const RoleListPanel& roles = player.Find<RoleListPanel>();
  // A usable button alone isn't enough, as a notice may still be showing.
  player.Await([&] { return roles.btJoinGame->usable() && Notice() == ""; });
}

// The panel returned is found in player and must not be used after player is gone.
InGamePanel& Join(Player& player) {
  player.Tap(*player.Find<RoleListPanel>().btJoinGame);
  InGamePanel& hud = player.Find<InGamePanel>();
  player.Await([&] { return hud.object().shown() && Notice() == ""; });
  return hud;
}

struct Choice {
  std::string language;  // the device speaks another one
  std::string ending;    // of the pictures' names
};

// A new player's first day, with taps and typing alone, and the next morning. Every screen on the
// way goes to build/pictures.
class Road : public testing::TestWithParam<Choice> {
 protected:
  // Runs after each language, so the second one starts as a new player too, though the folder has
  // the same name throughout one process.
  ~Road() override { std::filesystem::remove_all(folder_); }

  // Japanese is neither of the choices, so the language has to be picked by hand, and on the next
  // day it can't come from the device.
  static void StartInJapanese() { engine::Device::Get().language = "ja"; }

  static void See(Player& player, const std::string& name) {
    player.Steps(30);  // until what opens is open
    // The canvas is made only once the screen has settled, and the single step after it draws what
    // is then saved.
    const auto canvas = engine::Canvas::InMemory(1080, 1920);
    player.Steps(1);
    std::filesystem::create_directories("build/pictures");
    // The title in Chinese, for example, becomes build/pictures/road_title_cn.png.
    canvas->SavePicture("build/pictures/road_" + name + GetParam().ending);
    player.Steps(1);
  }

  static void PickLanguage(Player& player) {
    player.Tap(*player.Find<MainPenal>().btLanguage);
    See(player, "languages");
    const engine::Object& languages = *player.Find<UiLanguageDialog>().parent;
    for (std::size_t i = 0; i < languages.child_count(); ++i) {
      const auto& item = *languages.child(i).Find<UiLanguageItem>();
      if (item.txName->text() == GetParam().language) return player.Tap(*item.btClick);
    }
    // Reached only if no row bears the name. It ends this function but not the test.
    FAIL() << GetParam().language;
  }

  // The process id keeps tests that run at the same time out of each other's folder.
  const std::string folder_ = testing::TempDir() + "road_" + std::to_string(getpid());
};

// The inner block ends the first player before the second is made on the same folder. frameRate
// and volume live outside it, to carry what was set over to the comparison.
TEST_P(Road, LeadsFromTheTitleToTheFirstLevelAndOnTheNextDay) {
  std::string frameRate;
  float volume = 0;
  {
    Player player(&StartInJapanese, folder_);
    PickLanguage(player);
    See(player, "title");
    SignIn(player);

    NameRole(player);
    See(player, "creation");
    player.Tap(*player.Find<RoleCreatePanel>().btCreate);
    AwaitRole(player);
    See(player, "roles");

    const InGamePanel& hud = Join(player);
    See(player, "world");
    player.PassOverGuide();
    const CombatModule& hero = *LocalHeroManager::GetInstance().GetLocalHero();
    const engine::Vec3 place{-4, 2, 0};
    player.TapGround({place.x, place.y});
    See(player, "walk");
    // He needn't stop exactly on the place; within 0.3 of it is enough.
    player.Await([&] { return Distance(hero.object().world_position(), place) < 0.3f; });

    EXPECT_EQ(hud.txGold->text(), "1,000");
    // Nothing is tapped here: he fights by himself, and both gold and experience must have moved.
    player.AwaitLong([&] { return hud.txGold->text() != "1,000" && hud.slExp->value() > 0; });
    See(player, "fight");
    player.server.With([](server::World& world) {
      // One point short of the next level, so the next gain brings Lv.2 without a long row of
      // fights.
      world.roles.at(world.lastRoleId).state().set_exp(GetLevelUpExp(1) - 1);
    });
    player.AwaitLong([&] { return hud.txExp->text().starts_with("Lv.2"); });
    See(player, "level_up");

    player.Tap(*hud.inputChat);
    player.Type("Level 2!");
    player.Await([&] { return hud.chatParent->object().child_count() > 0; });
    // Searches within the row's text, which may hold more than the words typed.
    EXPECT_NE(player.Find<UiChatItem>().txMsg->text().find("Level 2!"), std::string::npos);
    See(player, "chat");

    player.Tap(*hud.btSettings);
    const auto& settings = player.Find<SettingsDialog>();
    frameRate = settings.txFrameRate->text();
    player.Tap(*settings.btFrameRate);
    EXPECT_NE(settings.txFrameRate->text(), frameRate);
    player.Tap(*settings.musicAudio);
    // Read again after the change, because it is the new value that has to be there the next day.
    frameRate = settings.txFrameRate->text();
    volume = settings.musicAudio->value();
    EXPECT_GT(volume, 0);
    See(player, "settings");
    player.Tap(*settings.btClose);
  }

  // Neither the language nor a role is chosen again, so both have to come back from the first day.
  Player player(&StartInJapanese, folder_);
  SignIn(player);
  AwaitRole(player);
  const InGamePanel& hud = Join(player);
  EXPECT_TRUE(hud.txExp->text().starts_with("Lv.2")) << hud.txExp->text();
  player.Tap(*hud.btSettings);
  const auto& settings = player.Find<SettingsDialog>();
  EXPECT_EQ(settings.txLanguage->text(), GetParam().language);
  EXPECT_EQ(settings.txFrameRate->text(), frameRate);
  EXPECT_EQ(settings.musicAudio->value(), volume);
}

INSTANTIATE_TEST_SUITE_P(Languages, Road,
                         testing::Values(Choice{"简体中文", "_cn.png"},
                                         Choice{"English", "_en.png"}));

TEST(Trouble, WithoutAServerThePlayerTriesAgain) {
  Player player;
  // No server is expected to answer on port 1; exchange keeps the real port for the second try.
  const std::uint16_t port = std::exchange(GameManager::config().http_port, 1);
  SignIn(player);
  player.Await([] { return Notice() == "登录失败"; });
  GameManager::config().http_port = port;
  // The same player goes on without starting over. The agreement is on by now, so only the login
  // button is tapped.
  SignIn(player);
  player.Await([&] { return player.Find<RoleListPanel>().object().shown(); });
}

TEST(Trouble, TheChatStandsWhateverIsTyped) {
  Player player;
  SignIn(player);
  NameRole(player);
  player.Tap(*player.Find<RoleCreatePanel>().btCreate);
  AwaitRole(player);
  const InGamePanel& hud = Join(player);
  player.PassOverGuide();
  const auto say = [&](const std::string& text) {
    // The field may not be usable yet after the line before, so this waits before tapping it.
    player.Await([&] { return hud.inputChat->usable(); });
    player.Tap(*hud.inputChat);
    player.Type(text);
  };

  const engine::Object& lines = hud.chatParent->object();
  say(std::string(10'000, 'x'));
  player.Await([&] { return lines.child_count() == 1; });  // what the field has taken of it
  // The size and colour tags are never closed. If the size were obeyed, the row would be far
  // taller than the 32 of one line that is checked below.
  say("<size=900><sprite=3><b>A</b><color=red>");
  player.Await([&] { return lines.child_count() == 2; });
  constexpr float kOneLine = 32;
  EXPECT_EQ(lines.child(1).Find<UiChatItem>()->txMsg->layout().size().y, kOneLine);
}

}  // namespace
}  // namespace game
