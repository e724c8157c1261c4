/*
 * Checks what the game tells the player unasked: a single notice that goes after a delay or waits
 * for its End, the lines about gains, a stack of boxes at the top, and two dialogs with longer
 * texts. The tests call the dialogs directly, let time pass with Seconds, which steps the runtime
 * until the real-time clock has moved far enough, and then read what is shown. The gain lines
 * belong to a singleton, so their fixture reaches them through GetInstance instead of opening a
 * view.
 */
#include <gmock/gmock.h>

#include <string>
#include <vector>

#include "ui/confirm_dialog.h"
#include "ui/notice_dialog.h"
#include "ui/obtain_notice.h"
#include "ui/reading_dialogs.h"
#include "ui/scene_curtain.h"
#include "ui_test.h"

namespace game {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

using NoticeTest = UiTest;

// The second call brings no text, so "first" stays, but the delay starts over: the notice is now
// due at 1.5 + 2 = 3.5 s, still there at 3.0 and gone at 3.6.
TEST_F(NoticeTest, GoesByItselfAfterTheLastDelay) {
  RequestTextDialog& notice = Open<RequestTextDialog>();
  notice.ShowWithAutoHide("first", 2000);
  Seconds(1.5);
  notice.ShowWithAutoHide(std::nullopt, 2000);
  Seconds(1.5);
  EXPECT_TRUE(notice.object().shown());
  EXPECT_EQ(notice.txMsg->text(), "first");
  Seconds(0.6);
  EXPECT_FALSE(notice.object().shown());

  // A delay of 0 leaves the notice hidden without a step of the runtime in between.
  notice.ShowWithAutoHide("at once", 0);
  EXPECT_FALSE(notice.object().shown());
}

// A text shown with a number stays until End gets that number, and a later one covers an earlier
// one. A timed text lies on top for its delay only: End(2) changes nothing in sight while "news"
// is there, and after it "login" is back. ShowBehind adds a text without covering the current one.
TEST_F(NoticeTest, StandsUntilNothingIsAwaited) {
  RequestTextDialog& notice = Open<RequestTextDialog>();
  const auto seen = [&] { return notice.object().shown() ? notice.txMsg->text() : ""; };
  notice.ShowWithAutoHide("refused", 2000);
  notice.Show("login", 1);
  Seconds(10);
  EXPECT_EQ(seen(), "login");
  notice.Show("connection", 2);
  EXPECT_EQ(seen(), "connection");
  notice.ShowWithAutoHide("news", 2000);
  notice.End(2);
  EXPECT_EQ(seen(), "news");
  Seconds(2.1);
  EXPECT_EQ(seen(), "login");
  notice.ShowBehind("connection", 2);
  EXPECT_EQ(seen(), "login");
  notice.End(1);
  EXPECT_EQ(seen(), "connection");
  notice.End(2);
  EXPECT_EQ(seen(), "");
}

TEST_F(NoticeTest, TellsWhatTheServerKnowsByNumber) {
  RequestTextDialog& notice = Open<RequestTextDialog>();
  notice.ShowFixedMsg(-1);
  EXPECT_FALSE(notice.object().shown());
  notice.ShowFixedMsg(1);
  EXPECT_EQ(notice.txMsg->text(), "魂石不足");
  LanguageManager::GetInstance().SetLanguageType(LanguageType::EN);
  notice.ShowFixedMsg(1);
  EXPECT_EQ(notice.txMsg->text(), "Not enough soul stones");
}

class ObtainTest : public UiTest {
 protected:
  // Texts are listed by their place in the content, not by age, and hidden children are skipped
  // because a line that has run out stays there for reuse.
  std::vector<std::string> Lines() const {
    std::vector<std::string> lines;
    const engine::Object& content = notices.content->object();
    for (std::size_t i = 0; i < content.child_count(); ++i) {
      const engine::Object& line = content.child(i);
      if (line.shown()) lines.push_back(line.Find<ObtainDialogItem>()->txContent->text());
    }
    return lines;
  }
  // The empty sprite leaves the choice of the picture to the kind.
  void Tell(const std::string& text) { notices.Create(text, {}, ObtainIconType::Gem); }

  ObtainDialog& notices = ObtainDialog::GetInstance();
};

TEST_F(ObtainTest, EachLineStaysForTwoSeconds) {
  Tell("a");
  Tell("");
  Seconds(1);
  Tell("b");
  Tell("c");
  EXPECT_THAT(Lines(), ElementsAre("a", "b", "c"));
  Seconds(1.1);
  EXPECT_THAT(Lines(), ElementsAre("b", "c"));
  Tell("d");  // takes the free line
  EXPECT_THAT(Lines(), ElementsAre("d", "b", "c"));
  Seconds(1);
  // Lines age by game time: "d" is 1 s old when the game stops, gets no older in 3 s of real time
  // and goes 1.1 s after the restart.
  runtime.clocks.game_speed = 0;
  Seconds(3);
  EXPECT_THAT(Lines(), ElementsAre("d"));
  runtime.clocks.game_speed = 1;
  Seconds(1.1);
  EXPECT_THAT(Lines(), IsEmpty());
  // Four texts needed only three children, as "d" reused the place of "a" and the empty text took
  // none.
  EXPECT_EQ(notices.content->object().child_count(), 3u);
}

TEST_F(ObtainTest, KeepsTheNewestOfMany) {
  for (int i = 0; i < 1000; ++i) Tell(std::to_string(i));
  EXPECT_EQ(Lines().size(), 12u);
  EXPECT_EQ(Lines().back(), "999");

  // Also when the first place has been free in the meantime.
  Seconds(2.1);
  // "old" takes the first place and the eleven others fill the rest. After 2.1 s only "old" has
  // run out, so "newest" gets the first place; the next text must then replace "0", the oldest,
  // and not whatever stands first.
  Tell("old");
  Seconds(1);
  for (int i = 0; i < 11; ++i) Tell(std::to_string(i));
  Seconds(1.1);
  Tell("newest");
  Tell("one too many");
  EXPECT_THAT(Lines(), testing::Not(testing::Contains("0")));
  EXPECT_THAT(Lines(), testing::Contains("newest"));
}

TEST_F(ObtainTest, ShowsTheItemOrTheKind) {
  const engine::Sprite item = engine::Sprite::Named("icon_skill_1");
  notices.Create("item", item, ObtainIconType::Gem);
  Tell("gem");
  const auto icon = [&](std::size_t line) {
    return notices.content->object().child(line).Find<ObtainDialogItem>()->image->sprite();
  };
  EXPECT_EQ(icon(0), item);
  EXPECT_EQ(icon(1).name(), "text_23");
}

TEST_F(ObtainTest, CoversNoDialog) {
  RequestTextDialog& notice = Open<RequestTextDialog>();
  ConfirmDialog& question = Open<ConfirmDialog>();
  Tell("a");
  notice.ShowWithAutoHide("leaves the field in sight", 2000);
  runtime.Step();
  EXPECT_THAT(Lines(), ElementsAre("a"));
  question.object().SetShown(true);
  runtime.Step();
  EXPECT_THAT(Lines(), IsEmpty());
  // Lines() reads the content alone, so it is empty while a question is open and the line is
  // looked up in "lower_lines" instead. Its upper edge may be at most 48 above the bottom of the
  // screen.
  const engine::Object& line = notices.object().FindChild("lower_lines")->child(0);
  constexpr float kMargin = 48;  // below the buttons of a screen
  const engine::Rect rect = line.Find<engine::Box>()->world_rect();
  EXPECT_LE(rect.y + rect.height, engine::Screen::Get().rect().y + kMargin);
  question.object().SetShown(false);
  runtime.Step();
  EXPECT_THAT(Lines(), ElementsAre("a"));
}

// A new level, among what every kill brings.
TEST_F(ObtainTest, WhatIsRareComesFirstAndStaysLonger) {
  Tell("a");
  // With neither a sprite nor a kind the line goes ahead of "a", which came earlier, and outlives
  // the usual two seconds: it is there at 2.1 s and gone at 4.1 s.
  notices.Create("rare", {}, ObtainIconType::None);
  Tell("b");
  EXPECT_THAT(Lines(), ElementsAre("rare", "a", "b"));
  Seconds(2.1);
  EXPECT_THAT(Lines(), ElementsAre("rare"));
  Seconds(2);
  EXPECT_THAT(Lines(), IsEmpty());
}

TEST_F(ObtainTest, CanBeReadWhenTheCurtainIsOpenAgain) {
  UiSwitchScene& curtain = UiSwitchScene::GetInstance();
  runtime.Step();
  Tell("before");
  Seconds(1.5);
  curtain.StartAnimation([this] { Tell("behind"); });
  while (curtain.IsShown()) runtime.Step();
  // "before" had only half a second left when the curtain started, yet both lines last about two
  // seconds from the moment it is open again.
  Seconds(1.9);
  EXPECT_THAT(Lines(), ElementsAre("before", "behind"));
  Seconds(0.2);
  EXPECT_THAT(Lines(), IsEmpty());
}

TEST_F(UiTest, TheTopIsOneStack) {
  // Each row begins below the tallest shown box of the row before, plus the spacing: a ends at 10
  // + 20, so b is at 32; b ends at 62, so c and d share 64; c is the taller with 40, so e is at
  // 106. A row with nothing shown takes no room, spacing included.
  engine::Object& top = Show(R"({
    "Box": {"anchors": "fill"},
    "TopStack": {"spacing": 2, "rows": [[0, "a"], [1, "b"], [2, "c"], [2, "d"], [3, "e"]]},
    "children": [{"name": "a", "Box": {"anchors": "top", "at": [0, -10], "size": [9, 20]}},
                 {"name": "b", "Box": {"anchors": "top", "size": [9, 30]}},
                 {"name": "c", "Box": {"anchors": "top", "size": [9, 40]}},
                 {"name": "d", "Box": {"anchors": "top", "size": [9, 10]}},
                 {"name": "e", "Box": {"anchors": "top", "size": [9, 5]}}]})");
  const auto tops = [&] {
    engine::Screen::Get().LayOut();
    std::vector<float> tops;
    for (std::size_t i = 0; i < top.child_count(); ++i) {
      if (top.child(i).shown()) tops.push_back(-top.child(i).Find<engine::Box>()->position().y);
    }
    return tops;
  };
  EXPECT_THAT(tops(), ElementsAre(10, 32, 64, 64, 106));
  top.child(1).SetShown(false);
  EXPECT_THAT(tops(), ElementsAre(10, 32, 32, 74));
  top.child(2).SetShown(false);
  EXPECT_THAT(tops(), ElementsAre(10, 32, 44));
}

TEST_F(UiTest, AnAnnouncementIsShownAsItIsWritten) {
  AnnouncementDialog& announcement = Open<AnnouncementDialog>();
  const auto width = [&](std::string_view text) {
    announcement.Show("", text);
    return announcement.txContent->layout().size().x;
  };
  // Were the tags read as markup, both widths would be equal.
  EXPECT_GT(width("<#fff>5</color>"), width("5"));
}

TEST_F(UiTest, TheAgreementComesInEveryLanguage) {
  UserAgreementDialog& agreement = Open<UserAgreementDialog>();
  std::vector<std::string> texts;
  for (int language = 0; language < 8; ++language) {
    LanguageManager::GetInstance().SetLanguageType(static_cast<LanguageType>(language));
    agreement.Show();
    texts.push_back(agreement.txContent->text());
    Click(*agreement.btClose);
    EXPECT_EQ(agreement.txContent->text(), "");
  }
  EXPECT_THAT(texts, testing::Each(testing::HasSubstr("\n\n5. ")));
  // Sorting puts equal texts side by side, so unique finds nothing to drop only if no two
  // languages share a text.
  std::sort(texts.begin(), texts.end());
  EXPECT_EQ(std::unique(texts.begin(), texts.end()), texts.end());
}

}  // namespace
}  // namespace game
