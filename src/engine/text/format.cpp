#include "engine/text/format.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <iterator>
#include <type_traits>

namespace engine {
namespace {

struct NumberForm {
  std::string_view name;
  int wholeDigits = 1;  // at least
  int decimals = 0;
  bool grouped = false;
  bool percent = false;
};

constexpr NumberForm kNumberForms[] = {
    {.name = "N0", .grouped = true},
    {.name = "N", .decimals = 2, .grouped = true},
    {.name = "P0", .grouped = true, .percent = true},
    {.name = "P", .decimals = 2, .grouped = true, .percent = true},
    {.name = "P2", .decimals = 2, .grouped = true, .percent = true},
    {.name = "0"},
    {.name = "00", .wholeDigits = 2},
    {.name = "000", .wholeDigits = 3},
    {.name = "D2", .wholeDigits = 2},
};

// The shortest decimal number that stands for a value. Rounding this one gives what a reader
// expects, also where the binary value lies a hair below the half.
struct Decimal {
  bool negative = false;
  std::string digits;  // from the first that is not 0; empty for zero
  int point = 0;       // how many of the digits stand before the decimal point

  // With zeros on both sides of what is stored.
  char Digit(int index) const {
    return index >= 0 && index < std::ssize(digits) ? digits[index] : '0';
  }
};

template <class T>
Decimal ToDecimal(T value) {
  char buffer[32];
  char* end;
  if constexpr (std::integral<T>) {
    end = std::to_chars(buffer, std::end(buffer), value).ptr;
  } else {
    end = std::to_chars(buffer, std::end(buffer), value, std::chars_format::scientific).ptr;
  }
  const char* exponent = std::find(buffer, end, 'e');
  const char* point = std::find<const char*>(buffer, exponent, '.');

  Decimal number;
  for (const char* at = buffer; at != exponent; ++at) {
    if (*at == '-') number.negative = true;
    if (*at < '0' || (*at == '0' && number.digits.empty())) continue;
    number.digits += *at;
    if (at < point) ++number.point;
  }
  if (exponent != end) {
    int shift = 0;
    std::from_chars(exponent + (exponent[1] == '+' ? 2 : 1), end, shift);
    number.point += shift;
  }
  return number;
}

// Halves go away from zero.
void Round(Decimal& number, int decimals) {
  const int kept = number.point + decimals;
  if (kept >= std::ssize(number.digits)) return;
  const bool up = number.Digit(kept) >= '5';
  number.digits.resize(std::max(kept, 0));
  if (!up) return;
  while (number.digits.ends_with('9')) number.digits.pop_back();
  if (number.digits.empty()) {
    number.digits = "1";
    ++number.point;
  } else {
    ++number.digits.back();
  }
}

void AppendDecimal(std::string& text, Decimal number, const NumberForm& form) {
  if (form.percent && !number.digits.empty()) number.point += 2;
  Round(number, form.decimals);
  if (number.negative && !number.digits.empty()) text += '-';
  for (int left = std::max(number.point, form.wholeDigits); left > 0; --left) {
    text += number.Digit(number.point - left);
    if (form.grouped && left > 1 && left % 3 == 1) text += ',';
  }
  if (form.decimals > 0) text += '.';
  for (int i = 0; i < form.decimals; ++i) text += number.Digit(number.point + i);
  if (form.percent) text += '%';
}

// A text has no forms of its own and stands as it is in all of them.
bool AppendValue(std::string& text, std::string_view value, std::string_view) {
  text += value;
  return true;
}

bool AppendValue(std::string& text, const DateTime& value, std::string_view form) {
  if (!form.empty() && form != "g" && form != "yyyy-M-d HH:mm") return false;
  text += FormatDate(value);
  return true;
}

template <class T>
requires std::is_arithmetic_v<T>
bool AppendValue(std::string& text, T value, std::string_view name) {
  const auto* form = std::ranges::find(kNumberForms, name, &NumberForm::name);
  if (!name.empty() && form == std::end(kNumberForms)) return false;
  if constexpr (std::floating_point<T>) {
    if (!std::isfinite(value)) {
      text += std::isnan(value) ? "NaN" : value < 0 ? "-Infinity" : "Infinity";
      return true;
    }
  }
  const Decimal number = ToDecimal(value);
  if (name.empty()) {
    const int decimals = std::max<int>(std::ssize(number.digits) - number.point, 0);
    AppendDecimal(text, number, {.decimals = decimals});
  } else {
    AppendDecimal(text, number, *form);
  }
  return true;
}

// Fills in the placeholder at the start of the pattern and gives its length; 0 when there is none.
std::size_t AppendPlaceholder(std::string& text, std::string_view pattern,
                              std::span<const FormatArg> args) {
  const std::size_t close = pattern.find('}');
  if (close == std::string_view::npos) return 0;
  const char* end = pattern.data() + close;
  std::size_t index = 0;
  const auto [stop, error] = std::from_chars(pattern.data() + 1, end, index);
  if (error != std::errc{} || index >= args.size()) return 0;
  if (stop != end && *stop != ':') return 0;
  const std::string_view form(stop == end ? end : stop + 1, end);
  return args[index].AppendTo(text, form) ? close + 1 : 0;
}

}  // namespace

bool FormatArg::AppendTo(std::string& text, std::string_view form) const {
  return std::visit([&](const auto& value) { return AppendValue(text, value, form); }, value_);
}

std::string FormatList(std::string_view pattern, std::span<const FormatArg> args) {
  std::string text;
  while (!pattern.empty()) {
    const std::size_t open = std::min(pattern.find('{'), pattern.size());
    text += pattern.substr(0, open);
    pattern.remove_prefix(open);
    if (pattern.empty()) break;
    const std::size_t length = AppendPlaceholder(text, pattern, args);
    if (length == 0) text += '{';
    pattern.remove_prefix(std::max<std::size_t>(length, 1));
  }
  return text;
}

}  // namespace engine
