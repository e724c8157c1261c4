/*
 * Leads from a sign-in to the account's list of roles. The sign-in methods hand what they got to
 * the HTTP client; a login result is picked up from the buffered messages, put in force and
 * followed by a request for the roles. A list may come as the answer to that request or as a
 * message, and both ways end in OnRoleListLoaded.
 */
#include "stores/account.h"

#include "base/debug_log.h"
#include "core/text/language.h"
#include "engine/text/format.h"
#include "net/api_client.h"
#include "net/buffered_messages.h"
#include "proto/message_ids.h"
#include "stores/roles.h"
#include "ui/notice_dialog.h"

namespace game {

void AccountManager::Init() {
  BufferedMessageManager& messages = BufferedMessageManager::GetInstance();
  messages.AddMessageListener(EAccountLogin, {this, &AccountManager::OnLoginResult});
  messages.AddMessageListener(ERoleGetList, {this, &AccountManager::OnBufferedRoleList});
}

void AccountManager::LoginWithGoogle(const std::string& idToken) {
  HttpApiClient::GetInstance().HttpLoginGoogle(idToken);
}

void AccountManager::LoginWithApple(const std::string& identityToken,
                                    const std::string& authorisationCode) {
  HttpApiClient::GetInstance().HttpLoginApple(identityToken, authorisationCode);
}

void AccountManager::LoginWithQooApp(const std::string& signature, const std::string& data) {
  HttpApiClient::GetInstance().HttpLoginQooApp(signature, data);
}

void AccountManager::LoadRoleList() {
  RequestTextDialog::GetInstance().Show(Word("加载角色中..."), ERoleGetList);
  // Each request keeps its own number. If a second is sent before the first is answered, the first
  // finds 2 where it holds 1, and its list is dropped.
  HttpApiClient::GetInstance().RequestRoleList(
      {this, [this, request = ++lastListRequest_](const proto::RoleList& list) {
         if (request == lastListRequest_) OnRoleListLoaded(list);
       }});
}

void AccountManager::OnLoginResult() {
  const auto* login =
      BufferedMessageManager::GetInstance().GetBufferedMessage<proto::ResponseLoginData>(
          EAccountLogin);
  constexpr std::int64_t kRefused = -1;
  // A refusal leaves the state of the last accepted login untouched.
  if (!login || login->account_id() == kRefused) return;
  // Comes before LoadRoleList, so that the client has the new login when it asks for the roles.
  HttpApiClient::GetInstance().SetLoginData(*login);
  loginState_ = {login->account_id(), login->pass(), login->role_count()};
  DebugLog::Log(engine::Format("登陆验证成功:{0}", login->account_id()));
  LoadRoleList();
}

void AccountManager::OnBufferedRoleList() {
  const auto* list =
      BufferedMessageManager::GetInstance().GetBufferedMessage<proto::RoleList>(ERoleGetList);
  if (list) OnRoleListLoaded(*list);
}

void AccountManager::OnRoleListLoaded(const proto::RoleList& list) {
  RoleStateManager::GetInstance().SetRoleList(list);
  // The same id as in Show, so a list that came as a message ends the notice too.
  RequestTextDialog::GetInstance().End(ERoleGetList);
}

}  // namespace game
