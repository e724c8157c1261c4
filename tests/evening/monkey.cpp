/*
 * Plays the game at random from a seed and keeps a list of what goes wrong. A whim looks up what
 * can be reached, then taps, types or drags and lets some frames pass; ComeBack afterwards works
 * its way from any screen to the world. Both choose from Reachable, which asks the screen which
 * control a pointer would really hit. The log sink and TapTwice add to faults and name last_, so
 * that has to be set before each touch.
 */
#include "evening/monkey.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <array>
#include <chrono>
#include <string_view>
#include <thread>

#include "core/text/language.h"
#include "engine/text/log.h"
#include "engine/ui/box.h"
#include "engine/ui/scroll_view.h"
#include "engine/ui/text_input.h"
#include "screens/hud/in_game_panel.h"
#include "screens/login/role_creation.h"
#include "screens/login/role_list.h"
#include "screens/login/title_panel.h"
#include "support/see.h"

namespace game {

namespace {

engine::Vec2 MiddleOf(const engine::Control& control) {
  const engine::Rect rect = engine::Box::Of(control).world_rect();
  return {rect.x + rect.width / 2, rect.y + rect.height / 2};
}

// A hidden object ends the search for its whole branch, while a control that is merely unusable is
// passed over and its children are still looked at.
void Collect(const engine::Object& object, std::vector<engine::Control*>& found) {
  if (!object.shown()) return;
  if (auto* control = object.Find<engine::Control>()) {
    if (control->usable() && control->TakesPointer()) found.push_back(control);
  }
  for (std::size_t i = 0; i < object.child_count(); ++i) Collect(object.child(i), found);
}

std::string PathOf(const engine::Object& object) {
  return object.parent() ? PathOf(*object.parent()) + "/" + object.name() : object.name();
}

}  // namespace

Monkey::Monkey(std::uint64_t seed) : taste_(seed) {
  const auto languages = Members(LanguageType());
  LanguageManager::GetInstance().SetLanguageType(languages.at(seed % languages.size()).value);
  constexpr std::array<int, 4> kHeights = {0, 144, 174, 240};  // the usual phone need not be drawn
  // The seed is split so that language and height vary independently: with 3 languages, seed 7
  // takes language 7 % 3 = 1 and height 7 / 3 % 4 = 2, which is 174. Height 0 leaves phone_ empty.
  const int height = kHeights.at(seed / languages.size() % kHeights.size());
  if (height > 0) phone_ = TakePhone(108, height);
  player.EnterWorld();
  player.input.on_click.Add(
      [this](const engine::Control& control) { clicked_ = &control.object(); });
  // Set only after the world is entered, so that lines logged on the way in are no faults.
  engine::SetLogSink([this](std::string_view line) {
    faults.push_back(std::string(line) + " (after " + last_ + ")");
  });
}

Monkey::~Monkey() {
  // The sink holds this object, and the player, which is torn down after this body, may still log.
  engine::SetLogSink({});
}

std::vector<engine::Control*> Monkey::Reachable() {
  player.screen.LayOut();
  std::vector<engine::Control*> all;
  for (const auto& top : player.runtime.scene.tops()) Collect(*top, all);
  // Keeps a control only if a press on its middle would land on it, so a button under an open
  // dialog drops out. Positions must be fresh for that, hence the layout first.
  std::erase_if(all, [&](engine::Control* control) {
    return player.screen.FindControl(MiddleOf(*control)) != control;
  });
  return all;
}

void Monkey::Tap(engine::Control& control) {
  // Noted before the press, because whatever the tap logs is reported with this path.
  last_ = PathOf(control.object());
  player.input.PressAt(player.screen.ToPixels(MiddleOf(control)));
  player.Steps(1);
  player.input.Release();
  player.Steps(1);
}

void Monkey::TapTwice(engine::Control& control) {
  const engine::Object* tapped = &control.object();
  clicked_ = nullptr;
  Tap(control);
  // clicked_ was cleared before, so this holds only if the first tap really clicked the control;
  // otherwise there is no second tap to judge.
  if (clicked_ != tapped) return;
  player.Steps(taste_.Whole(0, 12));  // sooner than he can see what has come of it
  // Presses the same spot again, whatever lies there by now.
  player.input.PressAt(player.input.position());
  player.Steps(1);
  player.input.Release();
  player.Steps(1);
  // clicked_ is not cleared in between: a second tap that clicks nothing leaves it at the first
  // control and passes.
  if (clicked_ == tapped || clicked_->Find<engine::ScrollView>()) return;
  faults.push_back(PathOf(*clicked_) + " took the second tap on " + last_);
}

void Monkey::Play() {
  const std::vector<engine::Control*> all = Reachable();
  // Whole leaves out its upper end, so this is 0 to 19: 0 and 1 drag, even numbers from 2 tap
  // once, odd ones from 3 twice. Text inputs are tapped once at any number, then typed into.
  const int whim = taste_.Whole(0, 20);
  if (!all.empty() && whim > 1) {
    engine::Control& control =
        *all[static_cast<std::size_t>(taste_.Whole(0, static_cast<int>(all.size())))];
    const bool types = dynamic_cast<engine::TextInput*>(&control) != nullptr;
    if (types || whim % 2 == 0) {
      Tap(control);
    } else {
      TapTwice(control);
    }
    constexpr std::array<std::string_view, 5> kTexts = {"3", "-1", "<size=900>木", "99999999999",
                                                        ""};
    if (types) player.Type(kTexts.at(static_cast<std::size_t>(taste_.Whole(0, 5))));
  } else {
    const engine::Rect all_over = player.screen.rect();
    const auto anywhere = [&] {
      return player.screen.ToPixels({all_over.x + all_over.width * taste_.Between(0, 1),
                                     all_over.y + all_over.height * taste_.Between(0, 1)});
    };
    last_ = "a drag";
    player.input.PressAt(anywhere());
    player.Steps(1);
    player.input.MoveTo(anywhere());
    player.Steps(2);
    player.input.Release();
    player.Steps(1);
  }
  // Frames alone give the server no real time to answer.
  std::this_thread::sleep_for(std::chrono::milliseconds(1));
  player.Steps(taste_.Whole(1, 12));
}

void Monkey::EnterAgain() {
  const MainPenal& title = player.Find<MainPenal>();
  if (title.object().active() && player.CanTap(*title.btTapTapLogin)) {
    if (!title.tgUserAgreement->on()) Tap(*title.tgUserAgreement);
    Tap(*title.btTapTapLogin);
  }
  const RoleListPanel& roles = player.Find<RoleListPanel>();
  if (!roles.object().active()) return;
  // An existing role is joined before a new one is made. A panel that is not ready yet ends the
  // call, and the next round of ComeBack tries again.
  if (player.CanTap(*roles.btJoinGame)) return Tap(*roles.btJoinGame);
  if (player.CanTap(*roles.btCreate)) Tap(*roles.btCreate);
  const RoleCreatePanel& creation = player.Find<RoleCreatePanel>();
  if (!player.CanTap(*creation.inputName)) return;
  Tap(*creation.inputName);
  player.Type("Again" + std::to_string(taste_.Whole(0, 10000)));
  if (player.CanTap(*creation.btCreate)) Tap(*creation.btCreate);
}

void Monkey::ComeBack() {
  // Tried in this order, one tap a round: with both "no" and "yes" in reach, "no" is taken.
  constexpr std::array<std::string_view, 10> kWaysOut = {
      "close", "cancel", "no", "back", "ok", "skip", "yes", "done", "leave", "stop"};
  std::string seen;
  for (int i = 0; i < 600; ++i) {
    const InGamePanel& hud = player.Find<InGamePanel>();
    if (hud.object().active() && player.CanTap(*hud.btOpenInventory)) return;
    EnterAgain();
    const std::vector<engine::Control*> all = Reachable();
    for (const std::string_view name : kWaysOut) {
      const auto way = std::ranges::find(all, name, [](const engine::Control* control) {
        return std::string_view(control->object().name());
      });
      if (way == all.end()) continue;
      Tap(**way);
      break;
    }
    // Only the last of the 600 rounds is written down, for the failure message.
    if (i == 599) {
      for (const engine::Control* control : all) seen += "\n  " + PathOf(control->object());
    }
    std::this_thread::sleep_for(std::chrono::milliseconds(3));
    player.Steps(20);
  }
  ADD_FAILURE() << "no way back into the world after " << last_ << "; what can be tapped:" << seen;
}

}  // namespace game
