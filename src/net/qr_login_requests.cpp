/*
 * Both calls post a TempLoginInfo and pass the callback on. One sends the caller's record
 * unchanged; the other fills a new one with the account id and pass that HttpApiClient holds now,
 * and the given device code.
 */
#include "net/qr_login_requests.h"

#include <utility>

#include "net/api_client.h"

namespace game {

void RequestQrLoginCode(const TempLoginInfo& last, HttpRequestManager::Answer callback) {
  HttpRequestManager::GetInstance().PostForm("/ApiGetQrLoginCode", last, std::move(callback));
}

void AuthoriseQrLogin(std::int64_t deviceCode, HttpRequestManager::Answer callback) {
  const HttpApiClient& client = HttpApiClient::GetInstance();
  const TempLoginInfo login{.accountId = client.GetCurrentAccountId(),
                            .pass = client.GetPass(),
                            .deviceCode = deviceCode};
  HttpRequestManager::GetInstance().PostForm("/ApiQrLogin", login, std::move(callback));
}

}  // namespace game
