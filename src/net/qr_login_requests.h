#pragma once

#include <cstdint>

#include "net/http_requests.h"

namespace game {

// A device without a login takes over that of another one: it shows a code, the other one reads and
// authorises it.

// Asked again and again by the new device, each time with the record that came last (an empty one
// at first). The account id of the answer is below 1 until somebody has authorised its device code.
void RequestQrLoginCode(const TempLoginInfo& last, HttpRequestManager::Answer callback);

// From the device that is logged in.
void AuthoriseQrLogin(std::int64_t deviceCode, HttpRequestManager::Answer callback);

}  // namespace game
