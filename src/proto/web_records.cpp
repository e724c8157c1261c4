/*
 * Turns web records into JSON and back, and wraps JSON text for the way to the server. Both
 * directions walk a record with its Fields visitor, so a member takes part once FIELDS lists it;
 * reading picks the Read overload by the member's type. The templates are defined here, not in the
 * header, so a new record also needs its instantiations below.
 */
#include "proto/web_records.h"

#include <algorithm>
#include <concepts>
#include <nlohmann/json.hpp>
#include <utility>

namespace game {
namespace {

bool Read(const nlohmann::json& value, std::string& field) {
  if (!value.is_string()) return false;
  field = value.get<std::string>();
  return true;
}

template <std::integral T>
bool Read(const nlohmann::json& value, T& field) {
  if (!value.is_number_integer()) return false;
  // The parser stores numbers from 0 up as unsigned, so each kind is compared in its own type.
  // 3000000000 does not fit an std::int32_t: it is refused, not cut, and the field stays as it
  // was.
  const bool fits = value.is_number_unsigned() ? std::in_range<T>(value.get<std::uint64_t>())
                                               : std::in_range<T>(value.get<std::int64_t>());
  if (fits) field = value.get<T>();
  return fits;
}

constexpr std::string_view kBase64Digits =
    "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/";

std::string ToBase64(std::string_view bytes) {
  std::string text;
  for (; !bytes.empty(); bytes.remove_prefix(std::min<std::size_t>(3, bytes.size()))) {
    std::uint32_t group = 0;
    for (std::size_t i = 0; i < 3; ++i) {
      group = group << 8 | (i < bytes.size() ? static_cast<unsigned char>(bytes[i]) : 0);
    }
    for (std::size_t i = 0; i < 4; ++i) {
      // n bytes fill n + 1 digits and '=' takes the rest: "M" becomes "TQ==".
      text += i <= bytes.size() ? kBase64Digits[group >> (18 - 6 * i) & 63] : '=';
    }
  }
  return text;
}

std::optional<std::string> FromBase64(std::string_view text) {
  // With nothing but '=', or no text, npos + 1 wraps to 0 and digits is empty.
  const std::string_view digits = text.substr(0, text.find_last_not_of('=') + 1);
  if (text.size() % 4 != 0 || text.size() - digits.size() > 2) return std::nullopt;
  std::string bytes;
  std::uint32_t bits = 0;
  int pending = 0;
  for (const char digit : digits) {
    const std::size_t value = kBase64Digits.find(digit);
    if (value == std::string_view::npos) return std::nullopt;
    // Older bits may run out at the top, since only the lowest pending ones are still due. For
    // "TQ==", 19 and 16 make 1232 with 12 pending; shifted by the 4 left over, that is 77, "M".
    bits = bits << 6 | static_cast<std::uint32_t>(value);
    pending += 6;
    if (pending < 8) continue;
    pending -= 8;
    bytes += static_cast<char>(bits >> pending);
  }
  return bytes;
}

}  // namespace

template <class Record>
std::string ToJson(Record record) {
  nlohmann::ordered_json json;
  record.Fields([&](std::string_view name, const auto& value) { json[std::string(name)] = value; });
  // Bytes that are not valid UTF-8 are replaced; the default handler would throw.
  return json.dump(-1, ' ', false, nlohmann::ordered_json::error_handler_t::replace);
}

template <class Record>
std::optional<Record> FromJson(std::string_view text) {
  // Without exceptions a syntax error yields a discarded value, which is no object either.
  const auto json = nlohmann::json::parse(text, nullptr, /*allow_exceptions=*/false);
  if (!json.is_object()) return std::nullopt;
  Record record;
  bool fits = true;
  record.Fields([&](std::string_view name, auto& field) {
    const auto value = json.find(name);
    if (value != json.end() && !value->is_null()) fits = fits && Read(*value, field);
  });
  return fits ? std::optional(std::move(record)) : std::nullopt;
}

template std::string ToJson(ResponseData);
template std::string ToJson(HttpRequestLoginData);
template std::string ToJson(LoginData);
template std::string ToJson(TempLoginInfo);
template std::string ToJson(ApplePayData);
template std::string ToJson(GooglePayment);
template std::optional<ResponseData> FromJson(std::string_view);
template std::optional<HttpRequestLoginData> FromJson(std::string_view);
template std::optional<LoginData> FromJson(std::string_view);
template std::optional<TempLoginInfo> FromJson(std::string_view);
template std::optional<ApplePayData> FromJson(std::string_view);
template std::optional<GooglePayment> FromJson(std::string_view);

std::string EncodeFormData(std::string_view json) {
  const std::string base64 = ToBase64(json);
  // The two leading characters are copied from a third and from half of the way through the Base64
  // text: "{}" gives "e30=", sent as "30e30=".
  return std::string{base64[base64.size() / 3], base64[base64.size() / 2]} + base64;
}

std::optional<std::string> DecodeResponseText(std::string_view text) {
  // A text of just two characters passes and decodes to an empty string, not to none.
  if (text.size() < 2) return std::nullopt;
  return FromBase64(text.substr(2));
}

}  // namespace game
