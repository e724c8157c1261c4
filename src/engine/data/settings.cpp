/*
 * Holds typed values in a map that is filled from a JSON object at construction and written back
 * by Save. Getters share one lookup that falls back to the caller's value. Setters and Remove
 * change memory alone, so a change reaches the disk only with a later Save.
 */
#include "engine/data/settings.h"

#include <filesystem>
#include <nlohmann/json.hpp>

#include "engine/data/files.h"
#include "engine/data/source.h"
#include "engine/text/log.h"

namespace engine {

using Json = nlohmann::ordered_json;

Settings::Settings(std::string file) : file_(std::move(file)) {
  try {
    if (file_.empty() || !std::filesystem::exists(file_)) return;
    const Json stored = Json::parse(Files::ReadWhole(file_));
    for (const auto& [key, value] : stored.get_ref<const Json::object_t&>()) {
      // Flags, nulls, lists and records are passed over, so the next Save drops them from the
      // file.
      if (value.is_string()) {
        // Integers are asked for first, since is_number holds for them too: 3 becomes an int, 3.0
        // a float.
        values_[key] = value.get<std::string>();
      } else if (value.is_number_integer()) {
        values_[key] = value.get<int>();
      } else if (value.is_number()) {
        values_[key] = value.get<float>();
      }
    }
  } catch (const std::exception&) {
    // The message could quote a token.
    LogError("the settings cannot be read and start afresh: " + file_);
    // With an error code a failed rename does not throw out of the constructor.
    std::error_code ignored;
    std::filesystem::rename(file_, file_ + ".unreadable", ignored);
  }
}

// The kind must match exactly: after SetInt("zoom", 2), GetFloat("zoom", 0.5f) gives 0.5.
template <class T>
T Settings::Stored(const std::string& key, const T& otherwise) const {
  const auto found = values_.find(key);
  const T* value = found == values_.end() ? nullptr : std::get_if<T>(&found->second);
  return value ? *value : otherwise;
}

int Settings::GetInt(const std::string& key, int otherwise) const {
  return Stored(key, otherwise);
}
float Settings::GetFloat(const std::string& key, float otherwise) const {
  return Stored(key, otherwise);
}
std::string Settings::GetText(const std::string& key, const std::string& otherwise) const {
  return Stored(key, otherwise);
}

void Settings::SetInt(const std::string& key, int value) {
  values_[key] = value;
}
void Settings::SetFloat(const std::string& key, float value) {
  values_[key] = value;
}
void Settings::SetText(const std::string& key, std::string value) {
  values_[key] = std::move(value);
}
void Settings::Remove(const std::string& key) {
  values_.erase(key);
}

void Settings::Save() {
  if (file_.empty()) return;
  Json stored = Json::object();
  for (const auto& [key, value] : values_) {
    std::visit([&](const auto& plain) { stored[key] = plain; }, value);
  }
  try {
    // Broken UTF-8 is replaced, because dump would otherwise throw an exception that the handler
    // below does not catch.
    Files::ReplaceWhole(file_, stored.dump(2, ' ', false, Json::error_handler_t::replace));
  } catch (const DataError& failure) {
    LogError(std::string("the settings cannot be saved: ") + failure.what());
  }
}

}  // namespace engine
