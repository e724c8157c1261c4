#pragma once

#include <google/protobuf/util/json_util.h>

#include <nlohmann/json.hpp>
#include <stdexcept>

#include "engine/text/log.h"
#include "server/world.h"

// Messages stand in saved records like any other field.
template <class T>
requires std::is_base_of_v<google::protobuf::Message, T>
struct nlohmann::adl_serializer<T> {
  static void to_json(json& target, const T& message) {
    std::string text;
    if (!google::protobuf::util::MessageToJsonString(message, &text).ok()) {
      throw std::runtime_error("a message cannot be written");
    }
    target = json::parse(text);
  }
  static void from_json(const json& source, T& message) {
    google::protobuf::util::JsonParseOptions options;
    options.ignore_unknown_fields = true;
    if (!google::protobuf::util::JsonStringToMessage(source.dump(), &message, options).ok()) {
      throw std::runtime_error("a message cannot be read");
    }
  }
};

namespace game::server {

// What a topic remembers, in a record of its own, which is made when it is first asked for:
//
//   struct Challenges {
//     static constexpr char kName[] = "challenges";
//     std::int64_t day = 0;
//     int made = 0;
//     NLOHMANN_DEFINE_TYPE_INTRUSIVE_WITH_DEFAULT(Challenges, day, made)
//   };
//   ++NoteOf<Challenges>(role).made;
//
// A record with a name is saved under it. Fields may be added later on: they then begin with their
// defaults. A record without one needs neither name nor JSON, and lasts until the server ends.
template <class T, class Owner>
T& NoteOf(Owner& owner) {
  if constexpr (requires { T::kName; }) {
    SavedNote& note = owner.notes.saved[T::kName];
    if (!note.record.has_value()) {
      T record;
      try {
        if (!note.saved.empty()) nlohmann::json::parse(note.saved).get_to(record);
      } catch (const std::exception&) {
        engine::LogCaught("reading what the game server had saved");
        record = T();
      }
      note.record = std::move(record);
      note.write = [](const std::any& record) {
        return nlohmann::json(std::any_cast<const T&>(record))
            .dump(-1, ' ', false, nlohmann::json::error_handler_t::replace);
      };
    }
    return std::any_cast<T&>(note.record);
  } else {
    std::any& record = owner.notes.passing[typeid(T)];
    if (!record.has_value()) record = T();
    return std::any_cast<T&>(record);
  }
}

}  // namespace game::server
