/*
 * Drives the game's messaging through a test client and its server: incoming messages are fed in
 * with Receive, and outgoing ones are looked up in what was sent. The subjects are singletons, so
 * each test makes its TestClient before it takes a reference to one. Time moves as the client is
 * stepped or waits for a condition, so timed expectations follow such calls. Dialog texts,
 * recorded callbacks and the server's count of connections are the evidence.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <stdexcept>
#include <string>
#include <vector>

#include "engine/ui/input.h"
#include "net/announcements.h"
#include "net/api_client.h"
#include "net/buffered_messages.h"
#include "net/connection.h"
#include "net/dispatcher.h"
#include "net/listener_registry.h"
#include "net/reliable_requests.h"
#include "proto/game_data.pb.h"
#include "proto/message_ids.h"
#include "screens/social/friend_panel.h"
#include "screens/team/other_player.h"
#include "support/quiet.h"
#include "support/test_client.h"
#include "ui/confirm_dialog.h"
#include "ui/notice_dialog.h"
#include "ui/reading_dialogs.h"

namespace game {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;
using testing::StartsWith;

proto::Int32Data Number(int value) {
  proto::Int32Data number;
  number.set_value(value);
  return number;
}

proto::CommonData Envelope(std::int32_t id, const google::protobuf::MessageLite& message,
                           std::int64_t version = 0) {
  proto::CommonData envelope;
  envelope.set_data_type(id);
  envelope.set_data(message.SerializeAsString());
  envelope.set_version(version);
  return envelope;
}

TEST(Envelopes, NameWhoAsks) {
  TestClient client([] {
    engine::Settings::Get().SetText("_currentRoleId", "42");
    engine::Settings::Get().SetInt("Reopen", 1);  // the language was chosen earlier
    engine::Settings::Get().SetInt("LanguageType", 1);
    engine::Device::Get().platform = engine::Device::Platform::kAndroid;
    GameManager::config().versionCode = 12;
  });
  HttpApiClient& api = HttpApiClient::GetInstance();
  api.SendServerMessage(Number(5), ECheckGems);
  api.SendServerCommand(ECheckGems, 77);
  api.SetCurrentRoleId(43);
  api.SendServerCommand(ECheckGems);

  const auto sent = client.Sent(ECheckGems);
  ASSERT_EQ(sent.size(), 3u);
  EXPECT_EQ(sent[0].data(), Number(5).SerializeAsString());
  EXPECT_EQ(sent[0].roleid(), 42);
  EXPECT_EQ(sent[0].platform(), 1);
  EXPECT_EQ(sent[0].versioncode(), 12);
  // The envelope's language is one above the stored LanguageType: 1 in the settings is 2 here.
  EXPECT_EQ(sent[0].lang(), 2);
  EXPECT_EQ(sent[0].accountid(), 0);
  EXPECT_EQ(sent[1].roleid(), 77);
  EXPECT_EQ(sent[2].roleid(), 43);
  EXPECT_EQ(client.settings.GetText("_currentRoleId"), "43");
}

TEST(Dispatcher, HandlesEverythingOfAStepInOrderAndGoesOnAfterAFailure) {
  TestClient client;
  CommonDataDispatcher& dispatcher = CommonDataDispatcher::GetInstance();
  std::vector<std::string> ran;
  dispatcher.EnqueueAction([&] {
    ran.push_back("first");
    // Queued while the step is under way, this still runs in the same step, but behind the actions
    // that were already waiting.
    dispatcher.EnqueueAction([&] { ran.push_back("added"); });
  });
  dispatcher.EnqueueAction([&] { ran.push_back("second"); });
  client.Step();
  EXPECT_THAT(ran, ElementsAre("first", "second", "added"));

  ran.clear();
  dispatcher.EnqueueAction([] { throw std::runtime_error("on purpose"); });
  dispatcher.EnqueueAction([&] { ran.push_back("rest"); });
  // The exception ends the step early without leaving it, so the action behind it stays in the
  // queue for the next step instead of being lost.
  client.Step();
  EXPECT_THAT(ran, IsEmpty());
  client.Step();
  EXPECT_THAT(ran, ElementsAre("rest"));
}

TEST(Routes, ShowWhatTheServerSays) {
  TestClient client;
  RequestTextDialog& notice = RequestTextDialog::GetInstance();
  proto::CommonResponse text;
  text.set_msgstring("The gates are open");
  client.Receive(EServerMsg, text);
  EXPECT_EQ(notice.txMsg->text(), "The gates are open");

  proto::CommonData broken;
  broken.set_data_type(EServerMsg);
  // Both bytes have the continuation bit set, so they start a number that has no end and the
  // message can't be parsed. The notice has to keep its former text.
  broken.set_data("\xff\xff");
  client.Receive(broken);
  client.Receive(99999, text);
  EXPECT_EQ(notice.txMsg->text(), "The gates are open");

  client.Receive(ENotLogin);
  EXPECT_EQ(ConfirmDialog::GetInstance().txContent->text(), "已断开连接");
  engine::Click(*ConfirmDialog::GetInstance().btOk);
  EXPECT_TRUE(client.runtime.quitting());
}

TEST(Routes, AskWhetherToAcceptAnInvitation) {
  TestClient client;
  ConfirmDialog& question = ConfirmDialog::GetInstance();
  proto::GuildInviteData invitation;
  invitation.set_inviterolename("<b>Eve");
  invitation.set_inviteguildname("Moss");
  client.Receive(EGuildInvite, invitation);
  // A word joiner, U+2060, is expected behind the angle bracket of the role name, so that a name
  // with a tag in it is shown as plain text.
  EXPECT_THAT(question.txContent->text(), StartsWith("<\u2060b>Eve 邀请你加入公会[Moss],"));
  engine::Click(*question.btCancel);
  EXPECT_THAT(client.Sent(EGuildInviteAccept), IsEmpty());
  client.Receive(EGuildInvite, invitation);
  engine::Click(*question.btOk);
  EXPECT_EQ(client.Sent(EGuildInviteAccept).size(), 1u);
}

// The question has closed by then, and whoever has asked waits.
TEST(Routes, TellWhoeverSaysYesWithoutAConnection) {
  TestClient client;
  for (const int invitation : {ETeamInviteMember, EGuildInvite}) {
    client.WaitFor([] { return TcpSocketClient::GetInstance().IsConnected(); });
    // Blanks the notice, since both rounds expect the same text and one left over from the first
    // would hide a failure in the second.
    Notify("", 0);
    client.Receive(invitation);
    TcpSocketClient::GetInstance().SocketQuit();
    engine::Click(*ConfirmDialog::GetInstance().btOk);
    EXPECT_EQ(RequestTextDialog::GetInstance().txMsg->text(), "网络不好,请重新尝试");
  }
}

// The page closes all the same, as if it had been done.
TEST(Requests, OfThePlayerAreNotLostInSilence) {
  TestClient client;
  FriendActionDialog& mate = FriendActionDialog::GetInstance();
  OtherPlayerInfoDialog& card = OtherPlayerInfoDialog::GetInstance();
  proto::OtherPlayerInfo stranger;
  stranger.set_isinviteguild(true);
  for (const auto& button : {mate.btCheckInfo, mate.btTeamInvite, mate.btRemove, card.btAddFriend,
                             card.btGuildInvite, card.btPk}) {
    client.WaitFor([] { return TcpSocketClient::GetInstance().IsConnected(); });
    Notify("", 0);
    TcpSocketClient::GetInstance().SocketQuit();
    mate.Show(proto::FriendValue());
    card.Show(stranger);
    engine::Click(*button);
    EXPECT_EQ(RequestTextDialog::GetInstance().txMsg->text(), "网络不好,请重新尝试")
        << button->object().name();
  }
}

// Listeners can be bound to a message class, to an id with its payload, or to an id alone as a
// signal. What the expected list lacks matters too: the signal listener of ECheckGems stays
// silent, though a message with that id has come.
TEST(Listeners, HearOnlyTheirOwnClassOrId) {
  TestClient client;
  MessageListenerRegistry& registry = MessageListenerRegistry::GetInstance();
  std::vector<std::string> heard;
  for (const std::string name : {"a", "b"}) {
    registry.AddTypeListener<proto::RoleMail>(
        [&heard, name](const proto::RoleMail&) { heard.push_back("mail " + name); });
  }
  registry.AddIdListener<proto::Int64Data>(ECheckGems, [&](const proto::Int64Data& gems) {
    heard.push_back("gems " + std::to_string(gems.value()));
  });
  registry.AddSignalListener(ECheckGems, [&] { heard.push_back("signal"); });
  registry.AddSignalListener(EExRefresh, [&] { heard.push_back("refresh"); });

  client.Receive(ERoleMail, proto::RoleMail());
  proto::Int64Data gems;
  gems.set_value(100);
  client.Receive(ECheckGems, gems);
  client.Receive(EChangeSkin, gems);
  client.Receive(EExRefresh);
  registry.DispatchByType(proto::RoleMail());
  registry.DispatchByType<proto::RoleMail>("\xff\xff");
  EXPECT_THAT(heard, ElementsAre("mail a", "mail b", "gems 100", "refresh", "mail a", "mail b"));
}

TEST(BufferedMessages, KeepTheNewestOfEachId) {
  TestClient client;
  BufferedMessageManager& messages = BufferedMessageManager::GetInstance();
  int told = 0;
  messages.AddMessageListener(ERoleCreate, [&] { ++told; });
  const auto held = [&] {
    const auto* message = messages.GetBufferedMessage<proto::CommonResponse>(ERoleCreate);
    return message ? message->msgstring() : "none";
  };
  EXPECT_EQ(held(), "none");

  // With nothing held, even version -3 is taken. Then 5 replaces -3, 4 is below 5 and is dropped
  // without telling the listener, and an equal 5 replaces the text and is told. So the count goes
  // 1, 2, 2, 3.
  const struct {
    std::int64_t version;
    std::string text;
    std::string held;
    int told;
  } cases[] = {{-3, "first", "first", 1},
               {5, "newer", "newer", 2},
               {4, "older", "newer", 2},
               {5, "equal", "equal", 3}};
  for (const auto& [version, text, expected, times] : cases) {
    proto::CommonResponse answer;
    answer.set_msgstring(text);
    client.Receive(Envelope(ERoleCreate, answer, version));
    EXPECT_EQ(held(), expected);
    EXPECT_EQ(told, times);
  }
  // Version 9 would beat the 5 that is held, so only the unreadable bytes can keep the old text in
  // place.
  proto::CommonData broken = Envelope(ERoleCreate, proto::CommonResponse(), 9);
  broken.set_data("\xff\xff");
  client.Receive(broken);
  EXPECT_EQ(held(), "equal");
  EXPECT_EQ(messages.GetBufferedMessage<proto::RoleList>(ERoleCreate), nullptr);
}

// Ids that the game does not know.
constexpr std::int32_t kRequest = 99001;
constexpr std::int32_t kBareRequest = 99002;
constexpr std::int32_t kReply = 99003;

// Records in told how a reliable request fares: the number left at a retry, and 0 from the end
// listener. The client is declared first because members are built in that order and the manager
// is fetched after it.
class ReliableRequestsTest : public testing::Test {
 protected:
  ReliableRequestsTest() {
    requests.AddRetryListener(kReply, [this](int left) { told.push_back(left); });
    requests.AddEndListener(kReply, [this] { told.push_back(0); });
  }

  std::vector<int> Sent() {
    std::vector<int> values;
    for (const auto& message : client.Sent<proto::Int32Data>(kRequest)) {
      values.push_back(message.value());
    }
    return values;
  }
  // Fifty steps make a second, so Seconds(6) is 300 steps.
  void Seconds(int count) { client.Steps(count * 50); }

  TestClient client;
  ReliableRequestManager& requests = ReliableRequestManager::GetInstance();
  std::vector<int> told;
};

TEST_F(ReliableRequestsTest, GoOutAgainUntilTheyAreGivenUp) {
  requests.SendReliable(Number(57), kRequest, kReply, 3);
  Seconds(5);
  EXPECT_EQ(Sent().size(), 1u);
  Seconds(1);
  EXPECT_EQ(Sent().size(), 2u);
  Seconds(6);
  EXPECT_EQ(Sent().size(), 3u);
  WaitForQuiet();  // the connection ends with the last one, and takes along what has to wait
  Seconds(24);
  // The count of 3 is for repeats, so 57 goes out four times in all. The retry listener hears 2
  // and 1, and the end adds the 0.
  EXPECT_THAT(Sent(), ElementsAre(57, 57, 57, 57));
  EXPECT_THAT(told, ElementsAre(2, 1, 0));
}

TEST_F(ReliableRequestsTest, EndWithAnythingThatBearsTheExpectedId) {
  requests.SendReliable(Number(57), kRequest, kReply, 3);
  // This message has no payload, so the id alone settles the request. An answer doesn't call the
  // end listener, which is why told stays empty.
  client.Receive(kReply);
  Seconds(10);
  EXPECT_THAT(Sent(), ElementsAre(57));
  EXPECT_THAT(told, IsEmpty());
}

TEST_F(ReliableRequestsTest, ANewOneTakesThePlaceOfTheOldOne) {
  requests.SendReliable(Number(57), kRequest, kReply, 3);
  Seconds(4);
  // Both requests expect kReply, and that is what makes the second replace the first. The wait
  // starts anew as well: had the first stayed, 57 would have gone out again within two seconds.
  requests.SendReliable(Number(58), kRequest, kReply, 3);
  Seconds(6);
  EXPECT_THAT(Sent(), ElementsAre(57, 58, 58));
  // Ending by hand stops the repeats as an answer does, but it also calls the end listener, hence
  // the 0 after the 2.
  requests.EndRequest(kReply);
  Seconds(10);
  EXPECT_EQ(Sent().size(), 3u);
  EXPECT_THAT(told, ElementsAre(2, 0));
}

TEST_F(ReliableRequestsTest, CanBeAskedAnewByWhoeverHearsOfTheirEnd) {
  requests.AddEndListener(kReply, [this] {
    // The fixture's listener was added earlier and has put its 0 into told by now. The size is 1
    // only at the first end, so the request made here isn't followed by yet another when it ends
    // too.
    if (told.size() == 1) requests.SendReliableEmpty(kBareRequest, kReply, 1);
  });
  Seconds(5);
  requests.SendReliable(Number(57), kRequest, kReply, 1);
  Seconds(6);
  // Not over the connection that was silent.
  client.WaitFor([&] { return !client.server.Received(kBareRequest).empty(); });
  EXPECT_EQ(client.server.connections(), 2);
  Seconds(6);
  // Sent once and repeated once, since its count is 1; its own end then adds the second 0.
  EXPECT_EQ(client.Sent(kBareRequest).size(), 2u);
  EXPECT_THAT(told, ElementsAre(0, 0));
}

// Before the role is in the world, nothing else notices that the connection is dead.
TEST_F(ReliableRequestsTest, OfAPageDontWaitForADeadConnection) {
  requests.SendForPage(client.runtime.scene.Make("page"), kReply);
  Seconds(30);
  client.WaitFor([this] { return client.server.connections() == 2; });
}

TEST(Announcements, AreKeptAndShown) {
  TestClient client([] { engine::Settings::Get().SetInt("NoticeId", 7); });
  AnnouncementManager& announcements = AnnouncementManager::GetInstance();
  announcements.RequestAnnouncement();
  const auto asked = client.Sent<proto::Int32Array2Data>(ENotice);
  ASSERT_FALSE(asked.empty());
  EXPECT_THAT(asked.back().values(), ElementsAre(7, 0));

  proto::AnnouncementData news;
  news.set_noticeid(8);
  news.set_noticetitle("News");
  news.set_noticecontent("The bridge is repaired");
  client.Receive(ENotice, news);
  EXPECT_EQ(AnnouncementDialog::GetInstance().txContent->text(), "The bridge is repaired");
  EXPECT_EQ(client.settings.GetText("NoticeTitle"), "News");

  // Id 0 counts as no announcement even though title and content are still filled in: the player
  // gets a notice and the stored id becomes 0.
  news.set_noticeid(0);
  client.Receive(ENotice, news);
  EXPECT_EQ(RequestTextDialog::GetInstance().txMsg->text(), "暂无公告");
  EXPECT_EQ(client.settings.GetInt("NoticeId"), 0);
}

TEST(Announcements, OpenTheFirstLinkThatThePlayerAsksFor) {
  TestClient client;
  std::vector<std::string> opened;
  client.device.browser = [&](const std::string& address) { opened.push_back(address); };
  const std::vector<std::vector<std::string>> lists = {
      {}, {"https://first.example", "https://second.example"}, {"file:///etc/passwd"}};
  for (const auto& list : lists) {
    proto::StringArrayData links;
    links.mutable_values()->Assign(list.begin(), list.end());
    // One request allows one opening. Each list is received twice, so without that rule the first
    // address of the middle list would be opened again. The empty list and the file address open
    // nothing.
    AnnouncementManager::GetInstance().RequestServerLink();
    client.Receive(EDiscord, links);
    client.Receive(EDiscord, links);  // unasked
  }
  EXPECT_THAT(opened, ElementsAre("https://first.example"));
}

}  // namespace
}  // namespace game
