/*
 * Ties the device's ways out to SDL and derives the system language from the user's preferred
 * locales.
 */
#include "engine/device/device.h"

#include <SDL.h>

#include <algorithm>
#include <array>
#include <memory>
#include <string_view>

#include "engine/text/texts.h"

namespace engine {

Device::Device()
    : browser([](const std::string& address) { SDL_OpenURL(address.c_str()); }),
      copy_text([](const std::string& text) { SDL_SetClipboardText(text.c_str()); }),
      stay_awake(SDL_DisableScreenSaver) {}

void Device::OpenWebAddress(const std::string& address) const {
  const std::string lower = ToLower(address);
  if (lower.starts_with("http://") || lower.starts_with("https://")) browser(address);
}

std::string SystemLanguage() {
  const std::unique_ptr<SDL_Locale, decltype(&SDL_free)> locales(SDL_GetPreferredLocales(),
                                                                 SDL_free);
  // SDL returns null when it has no locales, and its list ends with an entry whose language is
  // null.
  if (!locales || !locales->language) return {};
  const std::string language = locales->language;
  const std::string_view country = locales->country ? locales->country : "";
  constexpr std::array<std::string_view, 3> kTraditional = {"TW", "HK", "MO"};
  // Only the first locale counts: "zh" with "HK" gives "zh-Hant", "zh" with "CN" stays "zh".
  const bool traditional = std::ranges::find(kTraditional, country) != kTraditional.end();
  return language == "zh" && traditional ? "zh-Hant" : language;
}

}  // namespace engine
