/*
 * Tests the chat of the in-game panel from both ends: lines arrive as server messages, while typed
 * text and clicks go in as simulated input. Each test finds the panel already entered in the
 * village, because the fixture does that while it is being built. Results are read from the texts
 * of the visible rows, from the input field, or from the messages that the client has sent.
 * Waiting means stepping the client, so cooldowns and notices run out without real time passing.
 */
#include <gmock/gmock.h>

#include <string>
#include <vector>

#include "core/data/data_store.h"
#include "core/data/item_template.h"
#include "core/text/language.h"
#include "engine/text/format.h"
#include "engine/text/texts.h"
#include "engine/ui/input.h"
#include "hud_test.h"
#include "proto/meanings.h"
#include "screens/social/chat_row.h"
#include "screens/social/chat_sender.h"
#include "stores/chat_channel.h"

namespace game {
namespace {

using engine::Click;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::SizeIs;

class ChatTest : public HudTest {
 protected:
  // What the list shows, without the joiners that make markup inert.
  std::vector<std::string> Shown() {
    std::vector<std::string> lines;
    const engine::Object& list = hud.chatParent->object();
    for (std::size_t i = 0; i < list.child_count(); ++i) {
      if (!list.child(i).shown()) continue;
      lines.push_back(
          engine::Replace(list.child(i).Find<UiChatItem>()->txMsg->text(), "\u2060", ""));
    }
    return lines;
  }
  // The clicked tab stays chosen afterwards, so a later Shown() reads the same list.
  std::vector<std::string> ShownIn(int tab) {
    Click(*hud.chatToggles.at(static_cast<std::size_t>(tab)));
    return Shown();
  }

  // Takes the player's way: click the field, type, confirm, then one step in which the panel can
  // react. Nothing here checks that the field accepts input; the cooldown test relies on that.
  void Type(const std::string& text) {
    Click(*hud.inputChat);
    client.input.Type(text);
    client.input.PressKey(engine::Key::kConfirm);
    client.Step();
  }
  // Fifty steps make a second. The added half rounds to the nearest step, so that 10.1 seconds
  // give 505 steps even if the product falls just below that.
  void Seconds(double seconds) { client.Steps(static_cast<int>(seconds * 50 + 0.5)); }

  // Members are initialised in the order they are declared, so the map is entered before the two
  // singletons below are fetched.
  InGamePanel& hud = Enter(Map(kVillage));
  const ChatSettings& chosen = ChatSettingsHolder::GetInstance().settings;
  PrivateMessageManager& partners = PrivateMessageManager::GetInstance();
};

TEST_F(ChatTest, EachLineStandsInTheListsOfItsKind) {
  // This gives id 5 a name. Nobody opens 6, so the line to 6 has to show the bare id.
  partners.Open("Bob", 5);
  Say(2, kWorldChat, "<b>hi</b>");
  Say(2, kTeamChat, "team");
  Say(1, kPrivateChat, "to Bob", 5);
  Say(1, kPrivateChat, "to somebody", 6);
  Say(2, kPrivateChat, "to nobody");
  Say(2, kGuildChat, "guild");
  // A type without a list of its own: tabs 2 to 4 must leave it out, and in tab 0 it is the line
  // that the wildcard stands for.
  Say(2, 7, "nowhere");
  // It carries the team's type but is expected under tab 2 and not under tab 3: the sender -1
  // outweighs the type.
  Say(-1, kTeamChat, "<b>news</b>");

  const std::string world = "<color=#A8CEFF>[Role 2]</color><b>hi</b>";
  const std::string team = "<color=#A8CEFF>[Role 2]team</color>";
  const std::string toBob = "<color=#FF66FF>>>[Bob]to Bob</color>";
  const std::string toSomebody = "<color=#FF66FF>>>[6]to somebody</color>";
  const std::string toNobody = "<color=#FF66FF>[Role 2]to nobody</color>";
  const std::string guild = "<color=#33FF33>[Role 2]guild</color>";
  const std::string news = "<color=#FFD500>[Role -1]</color><b>news</b>";
  EXPECT_THAT(ShownIn(4), ElementsAre(guild));
  EXPECT_THAT(ShownIn(3), ElementsAre(team, toBob, toSomebody));
  EXPECT_THAT(ShownIn(2), ElementsAre(news));
  EXPECT_THAT(ShownIn(1), SizeIs(7));
  EXPECT_THAT(ShownIn(0),
              ElementsAre(world, team, toBob, toSomebody, toNobody, guild, testing::_, news));
}

TEST_F(ChatTest, MarkupOfPlayersIsNone) {
  Say(2, kWorldChat, "<size=900>BIG</size>");
  const auto& row = *hud.chatParent->object().child(0).Find<UiChatItem>();
  // If the tag took effect, letters of size 900 would make the text far taller than this.
  EXPECT_LT(row.txMsg->layout().size().y, 100);
}

TEST_F(ChatTest, AListKeepsItsNewest27Lines) {
  // With the 27 lines that follow this makes 28, so it drops out of the first list. Tab 2 still
  // has it, since each list counts its own lines.
  Say(-1, kWorldChat, "news");
  for (int i = 1; i <= 27; ++i) Say(2, kWorldChat, std::to_string(i));
  EXPECT_THAT(Shown(), SizeIs(27));
  // The closing tag belongs to the pattern because a bare 1 would also match the end of 11 or 21.
  EXPECT_THAT(Shown().front(), testing::EndsWith("</color>1"));
  EXPECT_THAT(ShownIn(2), SizeIs(1));
}

TEST_F(ChatTest, TheNewestLineStaysInSightUnlessThePlayerReadsOlderOnes) {
  for (int i = 0; i < 27; ++i) Say(2, kWorldChat, "line");
  // Position 0 is the end with the newest line, 1 the end with the oldest.
  EXPECT_EQ(hud.chatScroll->position(), 0);
  hud.chatScroll->SetPosition(0.5f);
  // Row 13 is the middle one of 27. The two lines added below push out the two oldest, so this row
  // remains and its place on the screen can be compared.
  const engine::Box& line = engine::Box::Of(*hud.chatParent->object().child(13).Find<UiChatItem>());
  const float place = line.world_rect().y;
  // The extra line breaks make this row taller than those it displaces, so a correction that took
  // all rows for equally high would fail here.
  Say(2, kWorldChat, "one that takes more room than others:\n\n\n\n");
  Say(2, kWorldChat, "line");
  EXPECT_NEAR(line.world_rect().y, place, 1);
  hud.chatScroll->SetPosition(1);
  Say(2, kWorldChat, "line");
  EXPECT_EQ(hud.chatScroll->position(), 1);
}

TEST_F(ChatTest, AnItemStandsInPlaceOfTheText) {
  struct Case {
    int type, index, param, extra;
    std::string shown;
  };
  const std::string name = "<color=#A8CEFF>[Role 2]</color>";
  // Type 1 shows its param as a count, type 0 its extra value as a plus, which is left out at 0.
  // An index that names no template, such as 9999 or -1, falls back to the sender and the plain
  // text.
  for (const Case& item :
       {Case{1, 1, 1, 0, "x1]"}, Case{0, 1, 0, 0, "[柳木剑]"}, Case{0, 1, 0, 5, "[柳木剑 +5]"},
        Case{1, 9999, 1, 0, name + "look"}, Case{0, -1, 0, 0, name + "look"}}) {
    proto::RoleChatData line = Line(2, kWorldChat, "look");
    proto::ItemData& link = *line.add_items();
    link.set_itemtype(item.type);
    link.set_itemindex(item.index);
    link.set_itemparam(item.param);
    link.set_itemextravalue(item.extra);
    client.Receive(ERoleChat, line);
    EXPECT_THAT(Shown().back(), testing::HasSubstr(item.shown));
  }
}

TEST_F(ChatTest, WhatIsTypedGoesToTheChosenChannel) {
  Click(*hud.btOpenChatType);
  Click(*hud.btGuildChat);
  EXPECT_FALSE(hud.chatTypeTransform->shown());
  EXPECT_EQ(hud.txChatTypeText->text(), "公会");
  Type("Hi<color=#ff0000>x</color> <b>you</b>");

  const auto sent = client.Sent<proto::RoleChatData>(ERoleChat);
  ASSERT_THAT(sent, SizeIs(1));
  // Just the pieces "<color=#" and "</color>" are cut out, so the rest of the colour tag and the
  // bold tags go out as typed.
  EXPECT_EQ(sent[0].chatmsg(), "Hiff0000>x <b>you</b>");
  EXPECT_EQ(sent[0].chattype(), kGuildChat);
  EXPECT_EQ(sent[0].targetroleid(), 0);
  // A sent line is not shown on the client's own account; it appears when the server sends it
  // back.
  EXPECT_THAT(Shown(), IsEmpty());
  EXPECT_EQ(hud.inputChat->text(), "");
}

TEST_F(ChatTest, ThePlayerWritesAgainAfterThreeSeconds) {
  // An empty text is not sent and starts no cooldown.
  Type("");
  EXPECT_TRUE(hud.inputChat->interactable());
  Type("one");
  EXPECT_EQ(hud.inputChat->placeholder()->text(), "输入冷却中...(3s)");
  client.EndOrder();
  Seconds(2);
  // Typed during the cooldown, so it must not go out: the two messages counted at the end are
  // "one" and "three".
  Type("two");
  EXPECT_EQ(hud.inputChat->placeholder()->text(), "输入冷却中...(1s)");
  Seconds(1.1);
  EXPECT_EQ(hud.inputChat->placeholder()->text(), "请输入...");
  Type("three");
  EXPECT_THAT(client.Sent(ERoleChat), SizeIs(2));
}

TEST_F(ChatTest, WhatWasRefusedStaysInItsField) {
  for (const bool isHeard : {true, false}) {
    Type("Are you there?");
    // Role 1 is the player, so this is his own line coming back before the order ends. Without it
    // the order counts as refused and the text returns to the field.
    if (isHeard) Say(1, kWorldChat, "Are you there?");
    client.EndOrder();
    EXPECT_EQ(hud.inputChat->text(), isHeard ? "" : "Are you there?");
    // Outlasts the cooldown of three seconds, or the second round could not type.
    Seconds(3.1);
  }
}

TEST_F(ChatTest, NobodyIsInvitedToTheTeamThatHeIsIn) {
  Join(Map(kVillage), 2);
  const engine::Object& lines = hud.chatParent->object();
  for (const int role : {2, 5}) {
    Say(role, kWorldChat, "hi");
    // New lines are added at the end, so the last child is the line just said.
    Click(*lines.child(lines.child_count() - 1).Find<UiChatItem>()->button);
    EXPECT_EQ(UnKnowRoleDialog::GetInstance().btTeamInvite->object().shown(), role == 5);
  }
}

TEST_F(ChatTest, APrivatePartnerHasATabUntilItIsClosed) {
  partners.Open("Ann", 123456789);
  partners.Open("Bob", 5);
  // The id is taken already, so the partner keeps his first name, Bob.
  partners.Open("Robert", 5);
  EXPECT_EQ(hud.txChatTypeText->text(), "Bob");
  EXPECT_EQ(chosen.targetRoleId, 5);

  Click(*hud.btOpenChatType);
  // Use this for open partners only: once a tab is closed, FindPartner gives null.
  const auto tab = [&](std::int64_t id) { return partners.FindPartner(id)->uiPrivateMsgItem; };
  // The label adds the last three digits of the id, padded with zeros: 123456789 gives 789 and 5
  // gives 005.
  EXPECT_EQ(tab(123456789)->txRoleName->text(), "Ann(*789)");
  EXPECT_EQ(tab(5)->txRoleName->text(), "Bob(*005)");
  Click(*tab(123456789)->btClick);
  EXPECT_FALSE(hud.chatTypeTransform->shown());
  Type("psst");
  EXPECT_EQ(client.Sent<proto::RoleChatData>(ERoleChat).at(0).targetroleid(), 123456789);

  Click(*hud.btOpenChatType);
  // Bob is not the chosen partner, so closing his tab leaves the channel alone. Closing Ann's, the
  // chosen one, falls back to the world channel and clears the target.
  Click(*tab(5)->btDelete);
  EXPECT_EQ(chosen.chatType, kPrivateChat);
  Click(*tab(123456789)->btDelete);
  EXPECT_EQ(chosen.chatType, kWorldChat);
  EXPECT_EQ(chosen.targetRoleId, 0);
  EXPECT_EQ(partners.FindPartner(5), nullptr);
  // The name outlives the tab.
  EXPECT_EQ(*partners.GetName(5), "Bob");
}

TEST_F(ChatTest, NewsOfFriendsAndTheGuildAreLinesOfTheSystem) {
  proto::StringArrayData names;
  // The list of names is still empty here, and such a message must add no line.
  client.Receive(EServerFriendOnline, names);
  names.add_values("Ann");
  client.Receive(EServerFriendOnline, names);
  client.Receive(EGuildInviteAccept, names);
  EXPECT_THAT(ShownIn(2), ElementsAre("<color=#FFD500>[系统]</color>Ann 上线了",
                                      "<color=#FFD500>[系统]</color>Ann 加入了公会"));
}

TEST_F(ChatTest, NoticesStandBelowThePartyAndInTheChat) {
  const auto shown = [&] {
    return hud.txNotice->object().shown() ? engine::Replace(hud.txNotice->text(), "\u2060", "")
                                          : "";
  };
  proto::ForgeNotice forged;
  forged.set_rolename("<b>Ann");
  forged.set_equipmentindex(1);
  forged.set_forgelevel(3);
  client.Receive(EServerForgeNoticeMsg, forged);
  // A failed attempt is told in the chat alone; a success also appears as a notice.
  EXPECT_EQ(shown(), "");
  EXPECT_THAT(ShownIn(2), ElementsAre(testing::EndsWith("<b>Ann的 柳木剑 强化+3 失败!")));
  forged.set_success(true);
  client.Receive(EServerForgeNoticeMsg, forged);
  EXPECT_EQ(shown(), "<b>Ann的 柳木剑 强化+3 成功!");
  Seconds(10.1);
  EXPECT_EQ(shown(), "");

  proto::NoticeData notice;
  // The tag is replaced by the name of equipment 1.
  notice.set_noticecontent("[eq:1] for all");
  client.Receive(EServerNoticeMsg, notice);
  EXPECT_EQ(shown(), "柳木剑 for all");

  proto::ObtainItemNotice obtained;
  obtained.set_rolename("Ann");
  obtained.set_fromitemindex(1);
  obtained.set_fromitemtype(1);
  obtained.set_obtainitemindex(1);
  const std::string box = ScriptObjectManager::GetInstance().GetItemTemplate(1)->name;
  client.Receive(EServerObtainItem, obtained);
  EXPECT_EQ(shown(), "Ann从[" + box + "]中获得了[柳木剑]!");
  // The Italian sentence leaves out the box that the item came from, so more than the words
  // depends on the language.
  LanguageManager::GetInstance().SetLanguageType(LanguageType::IT);
  client.Receive(EServerObtainItem, obtained);
  EXPECT_EQ(shown(), "Ann ha ottenuto Spada di salice!");

  obtained.set_fromitemindex(9999);
  forged.set_equipmentindex(9999);
  proto::SummonNotice summoned;
  summoned.set_bossindex(9999);
  // Tab 2 is still chosen from above. It holds far fewer than 27 lines, so an added line would
  // change the count rather than push out an old one.
  const std::size_t lines = Shown().size();
  client.Receive(EServerObtainItem, obtained);
  client.Receive(EServerForgeNoticeMsg, forged);
  client.Receive(EServerSummonNoticeMsg, summoned);
  EXPECT_THAT(Shown(), SizeIs(lines));
}

}  // namespace
}  // namespace game
