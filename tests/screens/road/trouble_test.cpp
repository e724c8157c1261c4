/*
 * Drives a new player from the title to his first experience points while the connection is cut,
 * falls silent or stays away for a while, and checks that tapping on gets him there. Stubborn
 * looks at the screens, taps at most one thing a round and lets game time run, while BadLine
 * counts messages and makes the trouble. The other two tests go on inside the world: one compares
 * the HUD with the server after a reconnect, the other types while offline and expects the whole
 * text to arrive later.
 */
#include <gtest/gtest.h>

#include <chrono>
#include <cstddef>
#include <cstdlib>
#include <functional>
#include <string>
#include <thread>
#include <utility>

#include "engine/text/format.h"
#include "net/connection.h"
#include "screens/guild/guild_dialog.h"
#include "screens/hud/in_game_panel.h"
#include "screens/login/role_creation.h"
#include "screens/login/role_list.h"
#include "screens/login/title_panel.h"
#include "screens/social/chat_row.h"
#include "server/base/members.h"
#include "support/bad_line.h"
#include "support/player.h"
#include "ui/confirm_dialog.h"
#include "ui/notice_dialog.h"
#include "world/travel/map_entry.h"

namespace game {
namespace {

enum class Trouble { kCuts, kSilence, kAbsence };

// A new player who wants to win a fight, and taps what can be tapped.
class Stubborn : public Player {
 public:
  // It begins after so many messages.
  Stubborn(BadLine& line, Trouble trouble, int messages)
      : Player([&line] { line.StepBetween(GameManager::config()); }),
        line_(line),
        trouble_(trouble) {
    if (trouble == Trouble::kSilence) {
      line_.FallSilentAfter(messages);
    } else {
      // Only kCuts breaks the line three times; in kAbsence the single cut is the signal for Wait
      // to take the line away.
      line_.CutAfter(messages, trouble == Trouble::kCuts ? 3 : 1);
    }
  }

  // False after a minute on a real clock, hours on his own.
  bool EntersTheWorld(bool isPatient) {
    return TriesUntil([&] { return hud_.object().shown() && !IsToldToWait(); }, isPatient);
  }
  bool WinsAFight() {
    // Experience on the server isn't enough: the HUD has to have caught up with it too.
    return TriesUntil([&] { return GetRole().exp() > 0 && IsUpToDate(); }, true);
  }
  bool IsInTrouble() { return line_.BreaksLeft() == 0; }

  // A second is 5 rounds of 10 steps. In kAbsence the line goes away at the end of the first wait
  // that finds the break done, and returns once absence_ passes 30. With waits of 2 seconds
  // absence_ runs 2, 4 and so on to 32, so he is away for 15 further waits, and it doesn't happen
  // again.
  void Wait(int seconds) {
    for (int i = 0; i < seconds * 5; ++i) {
      Steps(10);
      std::this_thread::sleep_for(std::chrono::microseconds(500));  // for the other threads
    }
    if (trouble_ != Trouble::kAbsence || !IsInTrouble() || absence_ > 30) return;
    if (absence_ == 0) line_.SetAway(true);
    absence_ += seconds;
    if (absence_ > 30) line_.SetAway(false);
  }

  // Whether the HUD says what the server knows.
  bool IsUpToDate() {
    const auto [money, gems] = server.With([](const server::World& world) {
      return std::pair(world.roles.at(world.lastRoleId).data.roleinventorydata().spritestones(),
                       world.accounts.begin()->second.gems);
    });
    const proto::RoleStateData role = GetRole();
    // What follows the slash isn't compared: level 7, unlock level 0 and 5 experience need a text
    // that starts with "Lv.7[0](5/".
    return hud_.txGold->text() == engine::Format("{0:N0}", money) &&
           hud_.txGem->text() == std::to_string(gems) &&
           hud_.txExp->text().starts_with(
               engine::Format("Lv.{0}[{1}]({2}/", role.level(), role.unlock_level(), role.exp()));
  }

  // For whoever wonders why he doesn't arrive.
  std::string Sight() {
    std::string sight = title_.object().shown()      ? "title"
                        : creation_.object().shown() ? "creation"
                        : roles_.object().shown()    ? "roles"
                                                     : hud_.txGold->text() + hud_.txExp->text();
    if (question_.object().shown()) sight += ", question: " + question_.txContent->text();
    if (notice_.object().shown()) sight += ", notice: " + notice_.txMsg->text();
    return sight;
  }

 private:
  // Looks before it taps, so nothing is tapped once the goal is reached. A patient player holds
  // still under a notice unless a question is open as well; an impatient one taps in every round.
  template <class F>
  bool TriesUntil(F&& isSo, bool isPatient) {
    const auto deadline = std::chrono::steady_clock::now() + std::chrono::minutes(1);
    while (std::chrono::steady_clock::now() < deadline) {
      if (isSo()) return true;  // it may change again at once
      if (!isPatient || !IsToldToWait() || question_.object().shown()) TapOn();
      Wait(2);
    }
    return false;
  }

  // The name is typed only into an empty field, or repeated rounds would lengthen it. Among the
  // buttons the question's OK comes first.
  void TapOn() {
    if (CanTap(*title_.tgUserAgreement) && !title_.tgUserAgreement->on()) {
      return Tap(*title_.tgUserAgreement);
    }
    if (CanTap(*creation_.inputName) && creation_.inputName->text().empty()) {
      Tap(*creation_.inputName);
      return Type("Alba");
    }
    const engine::Control* const controls[] = {question_.btOk.get(), creation_.btCreate.get(),
                                               roles_.btJoinGame.get(), roles_.btCreate.get(),
                                               title_.btTapTapLogin.get()};
    for (const engine::Control* control : controls) {
      if (CanTap(*control)) return Tap(*control);
    }
  }

  bool IsToldToWait() const { return notice_.object().shown(); }

  proto::RoleStateData GetRole() {
    return server.With(
        [](const server::World& world) { return world.roles.at(world.lastRoleId).state(); });
  }

  BadLine& line_;
  const Trouble trouble_;
  int absence_ = 0;  // seconds

  const MainPenal& title_ = Find<MainPenal>();
  const RoleListPanel& roles_ = Find<RoleListPanel>();
  const RoleCreatePanel& creation_ = Find<RoleCreatePanel>();
  const InGamePanel& hud_ = Find<InGamePanel>();
  const ConfirmDialog& question_ = Find<ConfirmDialog>();
  const RequestTextDialog& notice_ = Find<RequestTextDialog>();
};

// Whatever goes wrong on the first road, a player who taps on arrives. With EVERY_MESSAGE=1 in the
// environment it goes wrong after each message in turn, else after some.
class RoadInTrouble : public testing::TestWithParam<std::pair<Trouble, bool>> {};

TEST_P(RoadInTrouble, LeadsToTheFirstFight) {
  const auto [trouble, isPatient] = GetParam();
  // Trouble starts after message 1, 10, 19 and so on. The first run that arrives before its
  // trouble has fully come ends the loop, since the road is too short for later starts.
  const int step = std::getenv("EVERY_MESSAGE") ? 1 : 9;
  bool isInTrouble = true;
  for (int message = 1; isInTrouble && !HasFailure(); message += step) {
    SCOPED_TRACE(testing::Message() << "after message " << message);
    // Declared before the player, whose step callback refers to it, so that it outlives him.
    BadLine line;
    Stubborn player(line, trouble, message);
    ASSERT_TRUE(player.EntersTheWorld(isPatient)) << player.Sight();
    EXPECT_TRUE(player.WinsAFight()) << player.Sight();
    isInTrouble = player.IsInTrouble();
  }
}

TEST(Trouble, AfterAReconnectTheHudIsTheServers) {
  BadLine line;
  // With so high a count the line doesn't break by itself; the Disconnect below does it at a known
  // moment.
  Stubborn player(line, Trouble::kCuts, 1'000'000);
  ASSERT_TRUE(player.EntersTheWorld(true));
  constexpr int kVillage = 57;
  MapEntryManager::GetInstance().RequestMapChange(kVillage);
  player.Wait(10);
  player.server.With([](server::World& world) {
    world.accounts.begin()->second.gems = 42;
    server::Role& role = world.roles.at(world.lastRoleId);
    role.state().set_level(7);
    role.state().set_exp(5);
    role.data.mutable_roleinventorydata()->set_spritestones(77);
  });
  player.server.Disconnect();
  player.AwaitLong([&] { return player.IsUpToDate(); });
}

TEST(Trouble, LeavesWhatWasTypedToTheNextEnter) {
  BadLine line;
  Player player([&line] { line.StepBetween(GameManager::config()); });
  const InGamePanel& hud = player.EnterWorld();
  player.server.With([](server::World& world) {
    server::Role& role = world.roles.at(world.lastRoleId);
    const std::string own = std::to_string(role.id());
    // For a role with id 12 this gives one guild, number 1, with 12 as its leader and sole member.
    world.notes.byName["guilds"].saved =
        R"({"guilds": [[1, {"leader": )" + own + R"(, "members": [[)" + own + ", {}]]}]]}";
    role.state().set_guildname("Lanterns");
    server::SendMember(world, role);
  });
  // "Hello" is typed with no connection and has to stay in the field. The "!" typed after the
  // reconnect is added to it, so one text "Hello!" arrives instead of two.
  const auto sends = [&](const engine::Control& start, const std::function<std::string()>& said) {
    player.Tap(start);
    line.SetAway(true);
    player.AwaitLong([] { return !TcpSocketClient::GetInstance().IsConnected(); });
    player.Type("Hello");
    line.SetAway(false);
    player.AwaitLong([] { return TcpSocketClient::GetInstance().IsConnected(); });
    player.Type("!");
    player.AwaitLong([&] { return said().ends_with("Hello!"); });
  };
  sends(*hud.inputChat, [&] {
    // Without the check for an empty list, count - 1 would wrap round to a huge index.
    const engine::Object& lines = hud.chatParent->object();
    const std::size_t count = lines.child_count();
    return count == 0 ? "" : lines.child(count - 1).Find<UiChatItem>()->txMsg->text();
  });

  GuildInfoDialog& guild = GuildInfoDialog::GetInstance();
  guild.AskForGuild();
  player.AwaitLong([&] { return guild.object().shown(); });
  sends(*guild.btEditNotice, [&] { return guild.txNotice->text(); });
}

INSTANTIATE_TEST_SUITE_P(All, RoadInTrouble,
                         testing::Values(std::pair(Trouble::kCuts, true),
                                         std::pair(Trouble::kSilence, true),
                                         std::pair(Trouble::kSilence, false),
                                         std::pair(Trouble::kAbsence, false)));

}  // namespace
}  // namespace game
