/*
 * Asks the server to delete a role once the player has repeated its id. Showing the dialog stores
 * the id and empties the field, the end of an edit decides whether OK can be pressed, and a
 * confirmed click sends the request and closes the dialog. The answer comes to a static callback,
 * which uses no state of the dialog.
 */
#include "screens/login/role_deletion.h"

#include "core/rules.h"
#include "core/text/language.h"
#include "engine/text/format.h"
#include "engine/text/numbers.h"
#include "net/api_client.h"
#include "proto/message_ids.h"
#include "stores/account.h"
#include "ui/notice_dialog.h"

namespace game {

void DeleteRoleDialog::SetupDialog() {
  btCancel->on_click.Add({this, &DeleteRoleDialog::Hide});
  btOk->on_click.Add({this, &DeleteRoleDialog::OnConfirmDelete});
  inputRoleId->on_end_editing.Add({this, &DeleteRoleDialog::OnRoleIdEndEdit});
}

void DeleteRoleDialog::Show(std::int64_t roleId) {
  deleteRoleId_ = roleId;
  inputRoleId->SetText("");
  txRoleId->SetText(std::to_string(roleId));  // no other screen tells it
  btOk->SetInteractable(false);
  Show();
  content->Rebuild();
}

bool DeleteRoleDialog::IsRoleId(const std::string& text) const {
  const auto id = engine::ParseLong(text);
  // The lower bound keeps 0, the stored id before the first showing, from matching anything. With
  // 1207 stored, "1207" passes and "1208" does not.
  return id && *id >= 1 && *id == deleteRoleId_;
}

void DeleteRoleDialog::OnRoleIdEndEdit(const std::string& text) {
  btOk->SetInteractable(IsRoleId(text));
}

void DeleteRoleDialog::OnConfirmDelete() {
  // Checked again because the button only reflects the text as it was when an edit last ended.
  if (!IsRoleId(inputRoleId->text())) return;
  RequestTextDialog::GetInstance().Show(Word("删除角色中..."), ERoleDelete);
  HttpApiClient::GetInstance().PostHttp2Udp(nullptr, ERoleDelete, &DeleteRoleDialog::OnDeleteResult,
                                            deleteRoleId_);
  Hide();
}

void DeleteRoleDialog::OnDeleteResult(int code, const std::optional<std::string>&) {
  constexpr int kDeleted = 200;
  constexpr int kTooSoon = 402;
  constexpr int kNoAnswer = 500;  // it may be gone all the same
  RequestTextDialog& notice = RequestTextDialog::GetInstance();
  notice.End(ERoleDelete);
  // After a 500 the outcome is unknown, so the list is loaded again and the failure is announced
  // as well.
  if (code == kDeleted || code == kNoAnswer) AccountManager::GetInstance().LoadRoleList();
  if (code == kDeleted) return;
  notice.ShowWithAutoHide(code == kTooSoon
                              ? engine::Format(Word("每{0}小时内只能删除1个角色"), kDeletionPause)
                              : std::string(Word("失败")),
                          3000);
}

}  // namespace game
