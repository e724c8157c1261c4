#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

#include "engine/data/fields.h"

namespace game {

// What the web API takes and answers, as JSON. The keys are the names of the fields.

// Wraps every answer.
struct ResponseData {
  std::int32_t code = 0;  // 200 when the request was granted
  std::string data;       // often JSON again

  FIELDS(code, data)
};

struct HttpRequestLoginData {
  std::int32_t platform = 0;  // sign-in provider
  std::string accessToken;
  std::string macKey;

  FIELDS(platform, accessToken, macKey)
};

struct LoginData {
  std::int64_t accountId = 0;
  std::int64_t pass = 0;

  FIELDS(accountId, pass)
};

// A login that one device asks for and another one grants.
struct TempLoginInfo {
  std::int64_t accountId = 0;  // below 1 until it is granted
  std::int64_t pass = 0;
  std::int64_t deviceCode = 0;  // shown as a QR code
  std::int64_t createTime = 0;

  FIELDS(accountId, pass, deviceCode, createTime)
};

struct ApplePayData {
  std::int64_t accountId = 0;
  std::int64_t roleId = 0;
  std::string receipt;

  FIELDS(accountId, roleId, receipt)
};

struct GooglePayment {
  std::string productId;
  std::string token;
  std::string orderID;
  std::int64_t accountId = 0;
  std::int64_t roleId = 0;

  FIELDS(productId, token, orderID, accountId, roleId)
};

// Both are there for the records above.
template <class Record>
std::string ToJson(Record record);

// Missing keys leave the defaults, unknown ones are passed over. None when the text is no JSON
// object or a value does not fit its field.
template <class Record>
std::optional<Record> FromJson(std::string_view json);

// JSON travels as Base64 behind two more characters, in requests and in answers.
std::string EncodeFormData(std::string_view json);

// None for a text that was not encoded so.
std::optional<std::string> DecodeResponseText(std::string_view text);

}  // namespace game
