/*
 * Checks how questions to the player are queued, answered and dropped. Callbacks made by Note
 * write into a list, and Told hands that list out, so a test sees both which answers ran and in
 * what order. Most of the tests press buttons with Click; the one about double taps goes through
 * the input at the button's place on the screen, where a short wait applies that Click does not
 * meet.
 */
#include <gmock/gmock.h>

#include <string>
#include <utility>
#include <vector>

#include "engine/ui/input.h"
#include "ui/confirm_dialog.h"
#include "ui/reading_dialogs.h"
#include "ui_test.h"

namespace game {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

class QuestionTest : public UiTest {
 protected:
  auto Note(std::string what) {
    return [this, what] { told.push_back(what); };
  }
  // Empties the list as well, so each check sees only what was told since the one before.
  std::vector<std::string> Told() { return std::exchange(told, {}); }

  std::vector<std::string> told;
  // Opened after the base constructor has registered the views, which Open needs.
  ConfirmDialog& dialog = Open<ConfirmDialog>();
};

TEST_F(QuestionTest, AreAskedOneAfterTheOther) {
  // Both callbacks belong to one question and run in the order they were added, on a single click.
  dialog.SetTitle("first").AddOkButton(Note("first"), 0).AddOkButton(Note("again"), 0).Show();
  dialog.Create().SetTitle("second").AddOkButton(Note("second"), 1000).Show();
  dialog.Create().SetTitle("third").AddCancelButton(Note("no")).Show();
  EXPECT_EQ(dialog.txTitle->text(), "first");
  Seconds(2);
  Click(*dialog.btOk);
  EXPECT_THAT(Told(), ElementsAre("first", "again"));

  // Its count-down has begun with it.
  EXPECT_EQ(dialog.txTitle->text(), "second");
  Seconds(0.5);
  Click(*dialog.btOk);
  EXPECT_THAT(Told(), IsEmpty());
  // Hide drops the current question without running its callback and brings up the next.
  dialog.Hide();
  EXPECT_THAT(Told(), IsEmpty());

  // Nothing is left of the one before.
  EXPECT_EQ(dialog.txTitle->text(), "third");
  EXPECT_EQ(dialog.txOk->text(), "确定");
  Click(*dialog.btCancel);
  EXPECT_THAT(Told(), ElementsAre("no"));
  EXPECT_FALSE(dialog.object().shown());
}

TEST_F(QuestionTest, AnAnswerMayAskTheNextOne) {
  dialog.SetTitle("buy")
      .AddOkButton(
          [this] {
            // The dialog is already closed when the callback runs, so the question asked here is
            // shown at once, ahead of "invitation", which was waiting before it.
            EXPECT_FALSE(dialog.object().shown());
            dialog.Create().SetTitle("sure").AddOkButton(Note("bought"), 0).Show();
          },
          0)
      .Show();
  dialog.Create().SetTitle("invitation").Show();
  Click(*dialog.btOk);
  EXPECT_EQ(dialog.txTitle->text(), "sure");
  Click(*dialog.btOk);
  EXPECT_THAT(Told(), ElementsAre("bought"));
  EXPECT_EQ(dialog.txTitle->text(), "invitation");
}

TEST_F(QuestionTest, ADoubleTapAnswersOnlyTheFirst) {
  const auto tap = [this] {
    const engine::Vec3 ok = dialog.btOk->object().world_position();
    input.PressAt(screen.ToPixels({ok.x, ok.y}));
    input.Release();
    runtime.Step();
  };
  for (const char* title : {"first", "second", "third"}) {
    dialog.Create().SetTitle(title).AddOkButton(Note(title), 0).Show();
  }
  // A tap right after a question appears does nothing. Half a second later one tap answers
  // "first", and the next falls on "second" too early; that one needs its own half second.
  tap();
  EXPECT_THAT(Told(), IsEmpty()) << "of a tap that was meant for what lay there";
  Seconds(0.5);
  tap();
  tap();
  EXPECT_THAT(Told(), ElementsAre("first"));
  Seconds(0.5);
  tap();
  EXPECT_THAT(Told(), ElementsAre("second"));
}

TEST_F(QuestionTest, AreAskedOnceAndTheGamesOwnFirst) {
  const auto invite = [&](const std::string& sender, const std::string& guild) {
    dialog.Create().SetTitle(sender + " " + guild).SetInvitation(1).Show();
  };
  // Of 1200 requests three remain. The same question is not asked twice, but the two "again?"
  // differ in their cancel button and both stay; of the invitations only the last is left, and it
  // comes after the game's own questions.
  for (int i = 0; i < 300; ++i) {
    invite("Ann", "Red");
    invite("Bea", std::to_string(i));
    dialog.Create().SetTitle("again?").Show();
    dialog.Create().SetTitle("again?").AddCancelButton(Note("quit")).Show();
  }
  std::vector<std::string> asked;
  while (dialog.object().shown()) {
    asked.push_back(dialog.txTitle->text());
    Click(*dialog.btCancel);
    Seconds(0.5);
  }
  EXPECT_THAT(asked, ElementsAre("again?", "again?", "Bea 299"));
  EXPECT_THAT(Told(), ElementsAre("quit"));
}

TEST_F(QuestionTest, AreOverWithTheScreenThatTheyAreAbout) {
  AnnouncementDialog& fight = Open<AnnouncementDialog>();
  const auto ask = [&] {
    fight.Show("", "");
    Ask(fight, "leave?", Note("left"));
    Ask("buy?", Note("bought"));
    Ask(fight, "more time?", Note("paid"));
  };
  ask();
  EXPECT_EQ(dialog.txContent->text(), "leave?");
  // Hiding the fight drops both questions tied to it, the one on show and the one waiting, while
  // "buy?" has no owner and stays. Showing the fight again right away does not bring them back.
  fight.Hide();
  fight.Show();  // the next one
  EXPECT_EQ(dialog.txContent->text(), "buy?");
  Click(*dialog.btOk);
  EXPECT_FALSE(dialog.object().shown());
  EXPECT_THAT(Told(), ElementsAre("bought"));

  ask();
  for (int i = 0; i < 3; ++i) Click(*dialog.btOk);
  EXPECT_THAT(Told(), ElementsAre("left", "bought", "paid"));
}

TEST_F(QuestionTest, CountsDownBeforeOkCanBePressed) {
  // The second call must neither end the count-down of the first nor fail on the empty callback.
  dialog.AddOkButton(Note("ok"), 2000).AddOkButton(nullptr, 0).Show();
  // The seconds left are rounded up: after 0.1 and 0.6 s there are 1.9 and 1.4 left, shown as 2;
  // after 1.1 and 1.6 s it is 1; after 2.1 s the number is gone.
  const std::pair<double, std::string> captions[] = {
      {0.1, "确定(2)"}, {0.5, "确定(2)"}, {0.5, "确定(1)"}, {0.5, "确定(1)"}, {0.5, "确定"}};
  for (const auto& [seconds, caption] : captions) {
    Click(*dialog.btOk);
    EXPECT_THAT(Told(), IsEmpty());
    Seconds(seconds);
    EXPECT_EQ(dialog.txOk->text(), caption);
  }
  Click(*dialog.btOk);
  EXPECT_THAT(Told(), ElementsAre("ok"));
}

// The two do not share a queue: both are open at once, each with its own count-down, so at 1.1 s
// only the first can be answered.
TEST_F(QuestionTest, TheWarningIsADialogOfItsOwn) {
  WaringConfirmDialog& warning = Open<WaringConfirmDialog>();
  dialog.AddOkButton(Note("ok"), 1000).Show();
  warning.AddOkButton(Note("delete"), 2000).Show();
  Seconds(1.1);
  Click(*dialog.btOk);
  Click(*warning.btOk);
  EXPECT_THAT(Told(), ElementsAre("ok"));
  Seconds(1);
  Click(*warning.btOk);
  EXPECT_THAT(Told(), ElementsAre("delete"));
}

}  // namespace
}  // namespace game
