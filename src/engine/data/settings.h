#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <variant>

#include "engine/scene/service.h"

namespace engine {

// What the device keeps from one start to the next, by key. A write can be read at once; Save
// brings all of them to disk.
class Settings : public Service<Settings> {
 public:
  // Reads the file when there is one; an unreadable one is put aside and counts as empty. Without a
  // name (tests) nothing is ever written.
  explicit Settings(std::string file = {});

  int GetInt(const std::string& key, int otherwise = 0) const;
  float GetFloat(const std::string& key, float otherwise = 0) const;
  std::string GetText(const std::string& key, const std::string& otherwise = {}) const;

  void SetInt(const std::string& key, int value);
  void SetFloat(const std::string& key, float value);
  void SetText(const std::string& key, std::string value);
  void Remove(const std::string& key);

  // Replaces the file whole, so that a crash leaves the old or the new one. A disk that refuses is
  // logged; the values hold until the client ends.
  void Save();

 private:
  using Value = std::variant<int, float, std::string>;

  template <class T>
  T Stored(const std::string& key, const T& otherwise) const;

  std::string file_;
  std::map<std::string, Value> values_;
};

}  // namespace engine
