#pragma once

#include <concepts>
#include <cstdint>
#include <span>
#include <string>
#include <string_view>
#include <variant>

#include "engine/text/dates.h"

namespace engine {

// One value to be put into a text. It lends texts, so it lives no longer than the call it is made
// for. A type of another floor takes part by saying what it is shown as:
//
//   operator engine::FormatArg() const { return value_; }
class FormatArg {
 public:
  template <std::integral T>
  FormatArg(T value) {
    if constexpr (std::same_as<T, bool>) {
      value_ = std::string_view(value ? "True" : "False");
    } else {
      value_ = static_cast<int64_t>(value);
    }
  }
  FormatArg(float value) : value_(value) {}
  FormatArg(double value) : value_(value) {}
  FormatArg(const char* text) : value_(std::string_view(text ? text : "")) {}
  FormatArg(std::string_view text) : value_(text) {}
  FormatArg(const std::string& text) : value_(std::string_view(text)) {}
  FormatArg(const DateTime& date) : value_(date) {}

  // Adds the value in one of the forms that Format lists. False, with nothing added, when the
  // value has no such form.
  bool AppendTo(std::string& text, std::string_view form) const;

 private:
  std::variant<int64_t, float, double, std::string_view, DateTime> value_;
};

// `pattern` with its numbered placeholders filled in:
//
//   {0}                         1234, 0.5, True, the text itself
//   {0:N0} {0:N}                1,235 and 1,234.50
//   {0:P0} {0:P} {0:P2}         46%, 45.67% and 45.67% for 0.4567
//   {0:0} {0:00} {0:000} {0:D2} a whole number with at least so many digits
//   {0:g} {0:yyyy-M-d HH:mm}    a date
//
// Halves are rounded away from zero. Patterns come from translators: what is no placeholder, or
// one without a value, stays as it is written. Values are never searched for placeholders.
std::string FormatList(std::string_view pattern, std::span<const FormatArg> args);

template <class... Args>
std::string Format(std::string_view pattern, const Args&... args) {
  if constexpr (sizeof...(args) == 0) {
    return FormatList(pattern, {});
  } else {
    const FormatArg list[] = {args...};
    return FormatList(pattern, list);
  }
}

}  // namespace engine
