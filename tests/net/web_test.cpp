/*
 * Checks the requests that go over the web: login, role list, single messages and the login by QR
 * code. A test first gives the server an answer for a path, then makes the call and waits until a
 * callback, a dialog or a stored value shows the result. Two layers of failure are kept apart, the
 * HTTP status and the code inside an encoded body. The player meets a failure as a notice or as a
 * question, which the fixture reads from the shared dialogs.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <atomic>
#include <memory>
#include <optional>
#include <string>
#include <thread>
#include <vector>

#include "engine/ui/input.h"
#include "net/api_client.h"
#include "net/qr_login_requests.h"
#include "proto/frames.h"
#include "proto/message_ids.h"
#include "stores/account.h"
#include "stores/roles.h"
#include "support/test_client.h"
#include "ui/confirm_dialog.h"
#include "ui/notice_dialog.h"

namespace game {
namespace {

using testing::AllOf;
using testing::Contains;
using testing::ElementsAre;
using testing::Pair;

using WebAnswer = TestServer::WebAnswer;
using WebRequest = TestServer::WebRequest;

// The scrambling is its own inverse: the server side of a later test calls the same function on a
// request to get the plain bytes back.
std::string Scrambled(const google::protobuf::MessageLite& message) {
  std::string bytes = message.SerializeAsString();
  ScramblePayload(bytes);
  return bytes;
}

std::string Encoded(int code, const std::string& data) {
  return EncodeFormData(ToJson(ResponseData{code, data}));
}

proto::RoleList RoleListOf(std::int64_t roleId) {
  proto::RoleList list;
  list.add_roles()->mutable_statedata()->set_id(roleId);
  return list;
}

class WebTest : public testing::Test {
 protected:
  // A hidden dialog gives an empty text, whatever it said last, so waiting for a text that isn't
  // empty means waiting for the dialog to show.
  static std::string Notice() {
    RequestTextDialog& notice = RequestTextDialog::GetInstance();
    return notice.object().shown() ? std::string(notice.txMsg->text()) : "";
  }
  static std::string Question() {
    ConfirmDialog& question = ConfirmDialog::GetInstance();
    return question.object().shown() ? std::string(question.txContent->text()) : "";
  }

  // As the title screen does it.
  void LogIn() { HttpApiClient::GetInstance().HttpLoginTapTap({"token", "key"}); }

  TestClient client;
  HttpApiClient& api = HttpApiClient::GetInstance();
};

TEST_F(WebTest, ALoginOpensTheAccountAndBringsItsRoles) {
  AccountManager::GetInstance().Prepare();
  std::string login;
  client.server.Answer("/Login", [&](const WebRequest& request) {
    login = DecodeResponseText(request.data).value();
    return WebAnswer{200, Encoded(200, ToJson(LoginData{7, 1234567890123}))};
  });
  std::multimap<std::string, std::string> headers;
  client.server.Answer("//OnRequestRoleList", [&](const WebRequest& request) {
    headers = request.headers;
    return WebAnswer{200, Scrambled(RoleListOf(10001))};
  });

  LogIn();
  const auto& profiles = RoleStateManager::GetInstance().roleProfiles();
  client.WaitFor([&] { return !profiles.empty(); });

  EXPECT_EQ(login, R"({"platform":1,"accessToken":"token","macKey":"key"})");
  // The headers take over what the login has just returned: account 7, and its pass as Time.
  // RoleId is 0 because no role has been chosen yet.
  EXPECT_THAT(headers,
              AllOf(Contains(Pair("AccountId", "7")), Contains(Pair("Platform", "0")),
                    Contains(Pair("VersionCode", "1")), Contains(Pair("Time", "1234567890123")),
                    Contains(Pair("RoleId", "0")), Contains(Pair("Lang", "1"))));
  EXPECT_EQ(profiles.at(0)->id.Value(), 10001);
  EXPECT_EQ(Notice(), "");
  EXPECT_EQ(client.settings.GetText("_currentAccountId"), "7");

  client.game().heartBeat = true;
  // Just over five seconds at fifty steps a second, enough for exactly one heartbeat, which has to
  // bear the account and pass of the login.
  client.Steps(251);
  const auto beats = client.Sent(EHeartBeat);
  ASSERT_EQ(beats.size(), 1u);
  EXPECT_EQ(beats[0].accountid(), 7);
  EXPECT_EQ(beats[0].pass(), 1234567890123);

  // It finds back by itself once the server has been away.
  client.server.Stop();
  client.server.Start();
  client.WaitFor([&] {
    client.Step();
    return client.server.Received(EHeartBeat).size() > 1;
  });
}

TEST_F(WebTest, ARefusedLoginIsExplained) {
  // The first four answers have status 200 and fail by the code or data inside the body; only 501
  // brings its own text to the player. The fifth can't be decoded. The last has a perfect body,
  // but status 500 alone makes it fail.
  const struct {
    WebAnswer answer;
    std::string notice;
  } cases[] = {
      {{200, Encoded(401, "")}, "账号数据异常"},
      {{200, Encoded(501, "closed until noon")}, "closed until noon"},
      {{200, Encoded(0, "")}, "登录失败"},
      {{200, Encoded(200, "no login")}, "登录失败"},
      {{200, "not encoded at all"}, "登录失败"},
      {{500, Encoded(200, ToJson(LoginData{7, 1}))}, "登录失败"},
  };
  for (const auto& [answer, notice] : cases) {
    RequestTextDialog::GetInstance().Hide();
    client.server.Answer("/Login", [&](const WebRequest&) { return answer; });
    LogIn();
    client.WaitFor([&] { return Notice() != ""; });
    EXPECT_EQ(Notice(), notice);
    EXPECT_EQ(api.GetPass(), 0);
  }
}

TEST_F(WebTest, ANewLoginHoldsAlsoAfterTheClockWasSetBack) {
  AccountManager::GetInstance().Prepare();
  api.EnqueueLogin(7, 1);
  client.Step();
  // This moment lies in 2001, so by the clock the second login is older than the first. It still
  // has to win, which leaves the order of arrival to decide.
  client.runtime.clocks.SetUnixMillis(1'000'000'000'000);
  api.EnqueueLogin(8, 2);
  client.Step();
  EXPECT_EQ(api.GetCurrentAccountId(), 8);
}

TEST_F(WebTest, AnUnreadableRoleListIsAskedForAgainOrEndsTheClient) {
  // The answers are used up in this order. The failed status and the unreadable body each lead to
  // a question whose OK asks again, the third answer delivers role 5, and the 401 ends in a
  // question without another try.
  std::vector<WebAnswer> answers = {
      {500, ""}, {200, "no list"}, {200, Scrambled(RoleListOf(5))}, {401, "who?"}};
  std::size_t asked = 0;
  client.server.Answer("//OnRequestRoleList",
                       [&](const WebRequest&) { return answers.at(asked++); });
  std::int64_t role = 0;
  api.RequestRoleList([&](const proto::RoleList& list) { role = list.roles(0).statedata().id(); });
  for (int i = 0; i < 2; ++i) {
    client.WaitFor([&] { return Question() != ""; });
    EXPECT_EQ(Question(), "网络不佳,是否重新尝试?");
    EXPECT_EQ(role, 0);
    engine::Click(*ConfirmDialog::GetInstance().btOk);
  }
  client.WaitFor([&] { return role == 5; });

  // Trying again would never help.
  api.RequestRoleList([](const proto::RoleList&) { ADD_FAILURE() << "nobody answered"; });
  client.WaitFor([&] { return Question() != ""; });
  EXPECT_EQ(Question(), "已断开连接");
  ConfirmDialog::GetInstance().Hide();

  api.DeleteAccount([](const proto::Int32Data&) { ADD_FAILURE() << "nobody answered"; });
  client.WaitFor([&] { return Question() != ""; });
  engine::Click(*ConfirmDialog::GetInstance().btCancel);
  EXPECT_TRUE(client.runtime.quitting());
}

TEST_F(WebTest, AnOldRoleListThatComesLateIsForgotten) {
  struct Requests {
    std::atomic<int> asked = 0;
    std::atomic<bool> isLate = false;
  };
  const auto requests = std::make_shared<Requests>();  // the late one may outlast the test
  client.server.Answer("//OnRequestRoleList", [requests](const WebRequest&) {
    // Request number n is answered with role n. The first is held back until isLate is set, while
    // the second delivers role 2. Once let go, role 1 must not replace it.
    const int role = ++requests->asked;
    while (role == 1 && !requests->isLate) std::this_thread::yield();
    return WebAnswer{200, Scrambled(RoleListOf(role))};
  });
  AccountManager& account = AccountManager::GetInstance();
  const auto& profiles = RoleStateManager::GetInstance().roleProfiles();
  account.LoadRoleList();
  client.WaitFor([&] { return requests->asked == 1; });
  account.LoadRoleList();
  client.WaitFor([&] { return !profiles.empty(); });
  requests->isLate = true;
  bool isOver = false;
  // Asks past the account manager, so role 3 doesn't reach the profiles; the round trip only gives
  // the late answer time to arrive.
  api.RequestRoleList([&](const proto::RoleList&) { isOver = true; });
  client.WaitFor([&] { return isOver; });
  EXPECT_EQ(profiles.at(0)->id.Value(), 2);
}

TEST_F(WebTest, WhatAFormerLoginIsRefusedIsAskedForAgain) {
  client.server.Answer("//OnRequestRoleList", [](const WebRequest& request) {
    // Time carries the pass of the login, so the request made with pass 1 gets a 401. As pass 2 is
    // in force by then, the client has to repeat it by itself.
    const bool isNew = request.headers.find("Time")->second == "2";
    return isNew ? WebAnswer{200, Scrambled(RoleListOf(5))} : WebAnswer{401, "who?"};
  });
  std::int64_t role = 0;
  proto::ResponseLoginData login;
  login.set_pass(1);
  api.SetLoginData(login);
  api.RequestRoleList([&](const proto::RoleList& list) { role = list.roles(0).statedata().id(); });
  login.set_pass(2);
  api.SetLoginData(login);
  // Also stops at a question, so that a wrong one is reported by the check below.
  client.WaitFor([&] { return role == 5 || Question() != ""; });
  EXPECT_EQ(Question(), "");
}

TEST_F(WebTest, AMessageOverTheWebCallsBackOnceWithTheReason) {
  constexpr int kBrokenOff = 0;
  // A 400 may carry its reason as a number: "3" calls back with 3, while "three" can't be read and
  // leaves 400. A 503 and a broken connection both arrive as 500 with a notice. An empty body is
  // handed on as no body at all.
  const struct {
    WebAnswer answer;
    int code;
    std::optional<std::string> body;
    std::string told;
  } cases[] = {
      {{200, ""}, 200, std::nullopt, ""},
      {{200, Scrambled(RoleListOf(5))}, 200, RoleListOf(5).SerializeAsString(), ""},
      {{400, "3"}, 3, std::nullopt, ""},
      {{400, "three"}, 400, std::nullopt, ""},
      {{402, "wait"}, 402, std::nullopt, ""},
      {{401, "who?"}, 401, std::nullopt, "已断开连接"},
      {{503, ""}, 500, std::nullopt, "网络不好,请重新尝试"},
      {{kBrokenOff, ""}, 500, std::nullopt, "网络不好,请重新尝试"},
  };
  proto::RoleStateData role;
  role.set_name("Wanderer");
  for (const auto& [answer, code, body, told] : cases) {
    proto::CommonData sent;
    client.server.Answer("/ApiHttp2Udp", [&](const WebRequest& request) {
      std::string bytes = request.data;
      ScramblePayload(bytes);
      sent = Parse<proto::CommonData>(bytes).value();
      return answer;
    });
    // The port stays changed for the rest of the test, so this case has to be the last.
    if (answer.status == kBrokenOff) GameManager::config().http_port = 1;  // nobody listens there
    int calls = 0;
    api.PostHttp2Udp(
        &role, ERoleCreate,
        [&](int got, const std::optional<std::string>& bytes) {
          ++calls;
          EXPECT_EQ(got, code);
          EXPECT_EQ(bytes, body);
        },
        42);
    client.WaitFor([&] { return calls > 0; });
    // One more step, in which a second call of the callback would show up.
    client.Step();
    EXPECT_EQ(calls, 1);
    EXPECT_EQ(Notice() + Question(), told);
    if (answer.status != kBrokenOff) {
      EXPECT_EQ(sent.data_type(), ERoleCreate);
      EXPECT_EQ(sent.roleid(), 42);
      EXPECT_EQ(sent.data(), role.SerializeAsString());
    }
    RequestTextDialog::GetInstance().Hide();
    ConfirmDialog::GetInstance().Hide();
  }
}

TEST_F(WebTest, ADeviceAuthorisesTheLoginOfAnother) {
  proto::ResponseLoginData login;
  login.set_account_id(7);
  login.set_pass(99);
  api.SetLoginData(login);
  std::vector<std::string> sent;
  for (const char* path : {"/ApiQrLogin", "/ApiGetQrLoginCode"}) {
    client.server.Answer(path, [&](const WebRequest& request) {
      sent.push_back(DecodeResponseText(request.data).value());
      return WebAnswer{200, Encoded(200, "granted")};
    });
  }
  int answers = 0;
  const auto count = [&](int code, const std::optional<ResponseData>& response) {
    EXPECT_EQ(code, 200);
    EXPECT_EQ(response->data, "granted");
    ++answers;
  };
  RequestQrLoginCode({}, count);
  client.WaitFor([&] { return answers == 1; });
  // Only the device code is passed in; account 7 and pass 99 come from the login set above. The
  // request for a code sends zeros for both instead, although the same login is in force.
  AuthoriseQrLogin(555, count);
  client.WaitFor([&] { return answers == 2; });
  EXPECT_THAT(sent, ElementsAre(R"({"accountId":0,"pass":0,"deviceCode":0,"createTime":0})",
                                R"({"accountId":7,"pass":99,"deviceCode":555,"createTime":0})"));
}

}  // namespace
}  // namespace game
