/*
 * Tidies a typed gift code, sends it to the server and closes without waiting for the answer.
 */
#include "screens/settings/gift_code.h"

#include <string>

#include "engine/text/texts.h"
#include "net/api_client.h"
#include "net/orders.h"
#include "proto/default_data.pb.h"
#include "proto/message_ids.h"
#include "ui/notice_dialog.h"

namespace game {

void UseCdKeyDialog::InitDialog() {
  btDone->on_click.Add({this, &UseCdKeyDialog::OnDoneClick});
}

void UseCdKeyDialog::OnDoneClick() {
  constexpr std::size_t kLongest = 32;
  constexpr int kCopies = 10;  // the server counts one
  if (OrderManager::GetInstance().MustWait(EUseCdKey)) return;
  std::string code = inputCdKey->text();
  // Comes before the check of the length, so blanks do not count towards the 32 UTF-16 units: "AB
  // 12" becomes "AB12", which counts as 4.
  std::erase_if(code, [](char c) { return c == '\n' || c == ' '; });
  if (code.empty() || engine::Utf16Length(code) > kLongest) {
    return RequestTextDialog::GetInstance().ShowFixedMsg(Notice::kFaultyCode);
  }
  inputCdKey->SetText({});  // for the next one
  proto::StringArrayData message;
  message.add_values(code);
  // Starts at 1, so nine copies go out here and the Send below makes the tenth.
  for (int i = 1; i < kCopies; ++i) {
    HttpApiClient::GetInstance().SendServerMessage(message, EUseCdKey);
  }
  OrderManager::GetInstance().Send(message, EUseCdKey);  // which tells if all may be lost
  Hide();
}

}  // namespace game
