/*
 * Takes a player from the title screen through sign-in, role list, role creation and deletion to
 * joining the world, against a server in the same test. The fixture's SignIn ends with an empty
 * role list on screen; tests then add roles behind the client's back with AddRole and fetch them
 * with LoadRoles. Lost or failed answers are produced with AnswerNext, which affects the next
 * matching request, so that the retry after it can succeed. Most checks read the text of the one
 * shared notice dialog through Notice.
 */
#include <gtest/gtest.h>

#include <string>
#include <utility>

#include "core/data/job_template.h"
#include "engine/data/settings.h"
#include "net/api_client.h"
#include "net/dispatcher.h"
#include "net/reliable_requests.h"
#include "proto/message_ids.h"
#include "screens/character/skin_dialog.h"
#include "screens/login/qr_login.h"
#include "screens/login/role_creation.h"
#include "screens/login/role_deletion.h"
#include "screens/login/role_list.h"
#include "screens/login/title_panel.h"
#include "server/hero/roles.h"
#include "stores/account.h"
#include "stores/skins.h"
#include "support/player.h"
#include "ui/confirm_dialog.h"
#include "ui/notice_dialog.h"

namespace game {
namespace {

class LoginTest : public testing::Test {
 protected:
  // The player has signed in before. A first time is answered twice, and the second list of roles
  // could come at any moment.
  LoginTest() { player.tap_tap.stored = player.tap_tap.player.token; }

  // Empty when the dialog is hidden, even though its label may still hold the last text.
  static std::string Notice() {
    RequestTextDialog& notice = RequestTextDialog::GetInstance();
    return notice.object().shown() ? notice.txMsg->text() : "";
  }

  // The agreement comes first, as a login without it is turned down with a notice. The account
  // must have no roles yet.
  void SignIn() {
    player.Tap(*title.tgUserAgreement);
    player.Tap(*title.btTapTapLogin);
    AwaitRoles(0);
  }

  // Until the list has come and everything about it has been said.
  void AwaitRoles(std::size_t count) {
    const RoleStateManager& store = RoleStateManager::GetInstance();
    player.Await([&] {
      // An empty store already has zero profiles, so for a count of 0 it is the number of slots
      // that tells whether the list has come.
      return roles.object().shown() && store.GetRoleList().roleslot() > 0 &&
             store.roleProfiles().size() == count && Notice() == "";
    });
  }

  // Types into the field as it stands, so a test that calls this twice clears the field in
  // between. It does not wait for an answer.
  void Create(const std::string& name) {
    player.Tap(*creation.inputName);
    player.Type(name);
    player.Tap(*creation.btCreate);
  }

  // As if it had been created elsewhere.
  void AddRole(const std::string& name, int job = 1) {
    // Changes the server alone; the client learns of the role when it next gets the list. Account
    // 1 is the one that SignIn uses, so it has to have signed in if the role is to be seen.
    player.server.With([&](server::World& world) {
      server::AddRole(world, ++world.lastRoleId, *FindTemplate(world.data->jobTemplates, job), name)
          .accountId = 1;
    });
  }

  // The count should differ from the one on screen, or the old list would satisfy the wait at
  // once.
  void LoadRoles(std::size_t count) {
    AccountManager::GetInstance().LoadRoleList();
    AwaitRoles(count);
  }

  // Declared first because the panels below are found through it.
  Player player;
  MainPenal& title = player.Find<MainPenal>();
  RoleListPanel& roles = player.Find<RoleListPanel>();
  RoleCreatePanel& creation = player.Find<RoleCreatePanel>();
};

TEST_F(LoginTest, ANewPlayerIsInTheWorldAfterAFewTaps) {
  player.Tap(*title.btTapTapLogin);
  EXPECT_EQ(Notice(), "您必须要同意用户协议才能继续游戏");
  SignIn();
  EXPECT_FALSE(title.object().shown());
  EXPECT_EQ(roles.txRoleName->text(), "无角色");
  EXPECT_EQ(roles.txRoleSlots->text(), "-- / --");
  EXPECT_FALSE(roles.btJoinGame->usable());

  player.Tap(*roles.btCreate);
  // The choice starts at the first job and two steps to the right reach the last, so there are
  // three; one step back is the middle one.
  EXPECT_FALSE(creation.btLeft->interactable());
  player.Tap(*creation.btRight);
  player.Tap(*creation.btRight);
  EXPECT_FALSE(creation.btRight->interactable());
  player.Tap(*creation.btLeft);
  EXPECT_EQ(creation.txJobName->text(), "烬术士");
  // The spaces are dropped, within the name as well as around it: the list shows "Alba".
  Create(" Al ba ");
  AwaitRoles(1);
  EXPECT_FALSE(creation.object().shown());
  EXPECT_EQ(roles.txRoleName->text(), "Alba\n等级:1 / 魂力:1");
  EXPECT_EQ(roles.txRoleSlots->text(), "1 / 4");
  EXPECT_EQ(roles.txRoleState->text(), "力量:4\n敏捷:6\n智力:18\n精神:10\n体质:3\n");
  EXPECT_EQ(roles.animator->state(), "mage");

  player.Tap(*roles.btJoinGame);
  EXPECT_EQ(Notice(), "进入游戏...");
  player.Await([&] { return roles.inGamePanel->shown(); });
  EXPECT_FALSE(roles.object().shown());
  EXPECT_EQ(Notice(), "");

  // The sign-in is answered a second time.
  const AccountLoginState login = AccountManager::GetInstance().loginState();
  HttpApiClient::GetInstance().EnqueueLogin(login.accountId.Value(), login.pass.Value());
  player.Await([] { return Notice() == "加载角色中..."; });
  EXPECT_FALSE(roles.object().shown());
}

TEST_F(LoginTest, WhatTheServerSaysOfANewRoleGoesByItself) {
  creation.Show();
  player.Steps(1);
  proto::CommonResponse answer;
  answer.set_isok(true);
  answer.set_msgstring("Welcome");
  // The answer travels as bytes within an envelope whose type says what it answers. Putting it
  // into the dispatcher takes the place of a server message.
  proto::CommonData envelope;
  envelope.set_data_type(ERoleCreate);
  answer.SerializeToString(envelope.mutable_data());
  CommonDataDispatcher::GetInstance().EnqueueCommonData(std::move(envelope));
  player.Await([] { return Notice() == "Welcome"; });
  EXPECT_FALSE(creation.object().shown());
  // Nobody taps here: the notice has to leave without help.
  player.Await([] { return Notice() == ""; });
}

TEST_F(LoginTest, ARefusedNameIsExplained) {
  SignIn();
  // Added after the list was loaded, so the client does not know of it and the server has to
  // refuse "Ta ken", which is "Taken" without its space.
  AddRole("Taken");
  player.Tap(*roles.btCreate);
  const struct {
    std::string name;
    std::string notice;
  } cases[] = {{"A", "昵称太短"}, {"snorgle", "不能使用该昵称"}, {"Ta ken", "昵称重复"}};
  for (const auto& [name, notice] : cases) {
    creation.inputName->SetText("");
    Create(name);
    player.Await([&, &notice = notice] { return Notice() == notice; });
  }
  // These are refused at once, without a step in which a server could answer. U+3000 is the wide
  // space, so the second name is empty once spaces are dropped. "Dark Lords" has nine letters, one
  // more than the "Dark Lord" that another test creates.
  constexpr std::pair<const char*, const char*> kFaults[] = {
      {"", "昵称太短"}, {"\u3000 \u3000", "昵称太短"}, {"Dark Lords", "昵称太长"}};
  for (const auto& [name, notice] : kFaults) {
    // Two cases expect the same text, so the notice of the first must not be left for the second.
    RequestTextDialog::GetInstance().Hide();
    creation.inputName->SetText("");
    Create(name);
    EXPECT_EQ(Notice(), notice) << name;
  }
  // With "Taken" this makes four roles, which fills the four slots.
  for (const char* name : {"Two", "Three", "Four"}) AddRole(name);
  creation.inputName->SetText("");
  Create("Five");
  player.Await([&] { return Notice() == "角色栏位不足"; });
  EXPECT_TRUE(creation.object().shown());
}

TEST_F(LoginTest, ADoubleTapOnCreateEndsInTheRoleList) {
  SignIn();
  player.Tap(*roles.btCreate);
  Create("Dark Lord");
  // A second tap before the answer to the first. One role must come of it, as the count of 1 below
  // checks.
  player.Tap(*creation.btCreate);
  player.Await([&] { return !creation.object().shown(); });
  player.Tap(*roles.btCreate);
  // Creation stays shut while the new list is still on its way.
  EXPECT_FALSE(creation.object().shown());
  AwaitRoles(1);
  EXPECT_EQ(roles.txRoleName->text().substr(0, 9), "DarkLord\n");
  // Taps again on each try, because the step from which the button works once more is not fixed.
  player.Await([&] {
    player.Tap(*roles.btCreate);
    return creation.object().shown();
  });
}

TEST_F(LoginTest, ARoleWhoseAnswerIsLostIsThereAllTheSame) {
  SignIn();
  player.Tap(*roles.btCreate);
  // Stands for a creation that the server carried out although its answer, replaced by an error
  // below, never reached the client.
  AddRole("Alba");
  player.server.AnswerNext("/ApiHttp2Udp", {500, ""});
  Create("Alba");
  AwaitRoles(1);
  EXPECT_FALSE(creation.object().shown());
}

TEST_F(LoginTest, RolesAreShownOneAtATime) {
  SignIn();
  AddRole("<b>One");
  AddRole("Two", 2);
  AddRole("Three");
  LoadRoles(3);
  // A word joiner after "<" keeps the name from being read as markup. It takes three bytes in
  // UTF-8, so "<", the joiner, "b", ">" and "O" make up the seven bytes compared.
  EXPECT_EQ(roles.txRoleName->text().substr(0, 7), "<\u2060b>O");
  EXPECT_FALSE(roles.btLeft->interactable());
  player.Tap(*roles.btRight);
  player.Tap(*roles.btRight);
  EXPECT_EQ(roles.txRoleSlots->text(), "3 / 4");
  EXPECT_FALSE(roles.btRight->interactable());

  // Removes "Three", which is on screen, and "Two". The place that was selected no longer exists,
  // and the panel has to return to the role that is left.
  player.server.With([](server::World& world) {
    world.roles.erase(world.lastRoleId);
    world.roles.erase(world.lastRoleId - 1);
  });
  LoadRoles(1);
  EXPECT_EQ(roles.txRoleSlots->text(), "1 / 4");
}

TEST_F(LoginTest, ASkinCanBePaidBeforeTheRoleHasPlayed) {
  SignIn();
  AddRole("One");
  LoadRoles(1);
  player.server.With([](server::World& world) { world.accounts.at(1).gems = 1500; });
  // The gems were changed on the server only, so the client has to ask for them.
  HttpApiClient::GetInstance().SendServerCommand(ECheckGems);
  player.Await([&] { return roles.txGems->text() == "1,500"; });
  player.Tap(*roles.btChangeSkin);
  const ChangeSkinDialog& skins = ChangeSkinDialog::GetInstance();
  EXPECT_EQ(skins.txGem->text(), "1,500");
  const engine::Object& dearest = skins.listContent->child(skins.listContent->child_count() - 1);
  const engine::Label& price = *dearest.Find<ChangeSkinItem>()->txPrice;
  EXPECT_EQ(price.text(), "1280");
  // A price beyond the player's means is drawn in red. 1280 is within 1500, so the red part of its
  // colour has to be low.
  EXPECT_LT(price.layout().runs().front().colour.r, 0.4f) << "red: too dear";
}

TEST_F(LoginTest, SkinsStayBoughtThoughTheirListWasLost) {
  SignIn();
  AddRole("One");
  player.server.With([](server::World& world) { world.accounts.at(1).skins[1] = {3}; });
  // Without an answer to give, the request for the skins is left unanswered, and the skin can
  // arrive only when it is asked for again.
  player.server.AnswerNext(EGetJobUnlockSkins);
  LoadRoles(1);
  player.AwaitLong([] { return SkinManager::GetInstance().GetOwnedSkinCount() == 1; });
}

TEST_F(LoginTest, ARoleIsDeletedOnlyByItsNumber) {
  SignIn();
  AddRole("One");
  AddRole("Two");
  LoadRoles(2);
  DeleteRoleDialog& dialog = DeleteRoleDialog::GetInstance();
  // Clears the field first, since typing adds to what is there.
  const auto type = [&](const std::string& number) {
    dialog.inputRoleId->SetText("");
    player.Tap(*dialog.inputRoleId);
    player.Type(number);
  };
  player.Tap(*roles.btDeleteRole);
  // A copy, as the label shows another number once the dialog opens for the next role.
  const std::string number = dialog.txRoleId->text();
  for (const std::string& wrong : {std::string(), number + "0", "1" + number}) {
    type(wrong);
    EXPECT_FALSE(dialog.btOk->interactable()) << wrong;
  }
  // The input is compared as a number, so a plus sign, a leading zero and spaces around it do no
  // harm: for role 12 this types " +012 ".
  type(" +0" + number + " ");
  player.Tap(*dialog.btOk);
  EXPECT_EQ(Notice(), "删除角色中...");
  AwaitRoles(1);
  EXPECT_EQ(roles.txRoleName->text().substr(0, 3), "Two");

  player.Tap(*roles.btDeleteRole);
  // The number typed for the deleted role must not unlock the button for this one.
  EXPECT_FALSE(dialog.btOk->interactable());
  type(dialog.txRoleId->text());
  player.Tap(*dialog.btOk);
  // The second deletion follows at once, and the server allows one in two hours.
  player.Await([&] { return Notice() == "每2小时内只能删除1个角色"; });
}

TEST_F(LoginTest, AJoinWithoutAnAnswerCanBeTriedAgainAtOnce) {
  SignIn();
  AddRole("One");
  LoadRoles(1);
  player.server.AnswerNext(ERoleJoinGame);
  player.Tap(*roles.btJoinGame);
  // Ends the wait for the lost answer now instead of after its timeout, which brings up the
  // question.
  ReliableRequestManager::GetInstance().EndRequest(ERoleJoinGame);
  ConfirmDialog& question = ConfirmDialog::GetInstance();
  EXPECT_EQ(Notice(), "");
  EXPECT_EQ(question.txContent->text(), "网络不佳,是否重新尝试?");
  // AnswerNext swallowed one request only, so this one is answered.
  player.Tap(*question.btOk);
  player.Await([&] { return roles.inGamePanel->shown(); });
}

TEST_F(LoginTest, WhatWasOpenedDuringTheJoinStaysBehind) {
  SignIn();
  AddRole("One");
  LoadRoles(1);
  player.server.AnswerNext(ERoleJoinGame);  // so it is asked for once more
  player.Tap(*roles.btJoinGame);
  player.Tap(*roles.btCreate);
  EXPECT_TRUE(creation.object().shown());
  // The longer wait leaves time for the join to be sent again.
  player.AwaitLong([&] { return roles.inGamePanel->shown(); });
  EXPECT_FALSE(creation.object().shown());
}

TEST_F(LoginTest, AnotherDeviceChangesNoAccountThatIsInUse) {
  const QrLoginDialog& dialog = QrLoginDialog::GetInstance();
  player.Tap(*title.tgUserAgreement);
  player.Tap(*title.btQrCodeLogin);
  player.Await([&] { return static_cast<bool>(dialog.rawImage->sprite()); });
  // Fired directly, because the dialog with the code is open in front of the title.
  title.btTapTapLogin->on_click.Fire();
  AwaitRoles(0);
  EXPECT_FALSE(dialog.object().shown());
  const std::int64_t own = AccountManager::GetInstance().loginState().accountId.Value();
  // Another account confirms the code after this device has signed in by itself. A late look at
  // the code must not switch accounts.
  player.server.With([](server::World& world) {
    world.accounts[7] = {.id = 7, .token = "other", .pass = 77};
    world.qrLogins.begin()->second.accountId = 7;
  });
  player.Steps(500);
  EXPECT_EQ(AccountManager::GetInstance().loginState().accountId.Value(), own);
}

TEST_F(LoginTest, AnotherDeviceLogsThisOneIn) {
  QrLoginDialog& dialog = QrLoginDialog::GetInstance();
  // The first two requests for a code fail, one on opening and one on retrying. The button may be
  // used only after a failure, not while a request is under way.
  player.server.AnswerNext("/ApiGetQrLoginCode", {500, "closed"});
  player.Tap(*title.tgUserAgreement);
  player.Tap(*title.btQrCodeLogin);
  player.Await([&] { return dialog.btRetry->usable(); });
  player.server.AnswerNext("/ApiGetQrLoginCode", {500, "closed"});
  player.Tap(*dialog.btRetry);
  EXPECT_FALSE(dialog.btRetry->usable());
  player.AwaitLong([&] { return dialog.btRetry->usable(); });
  player.Tap(*dialog.btClose);
  // Opening the dialog anew asks for a code by itself, and this time gets one.
  player.Tap(*title.btQrCodeLogin);
  player.Await([&] { return static_cast<bool>(dialog.rawImage->sprite()); });
  EXPECT_FALSE(dialog.btRetry->usable());

  // Does what the other device would do: it ties the waiting code to account 7, which has no
  // roles.
  player.server.With([](server::World& world) {
    world.accounts[7] = {.id = 7, .token = "other", .pass = 77};
    world.qrLogins.begin()->second.accountId = 7;
  });
  player.AwaitLong([&] { return roles.object().shown(); });  // it asks every six seconds
  AwaitRoles(0);
  EXPECT_FALSE(dialog.object().shown());
  EXPECT_EQ(AccountManager::GetInstance().loginState().accountId.Value(), 7);
}

}  // namespace
}  // namespace game
