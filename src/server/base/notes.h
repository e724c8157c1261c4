#pragma once

#include <google/protobuf/util/json_util.h>

#include <nlohmann/json.hpp>
#include <stdexcept>
#include <string>
#include <string_view>
#include <utility>

#include "engine/data/fields.h"
#include "server/base/world.h"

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

template <class T>
concept NamesFields = requires(T& record, nlohmann::json& field) {
  record.Fields(field);
};

}  // namespace game::server

// So do records that name their fields. One that is missing or cannot be read keeps its default.
template <game::server::NamesFields T>
struct nlohmann::adl_serializer<T> {
  static void to_json(nlohmann::json& target, const T& record) {
    target = nlohmann::json::object();
    const_cast<T&>(record).Fields(  // which only shows them here
        [&](std::string_view name, const auto& value) { target[std::string(name)] = value; });
  }
  static void from_json(const nlohmann::json& source, T& record) {
    record.Fields([&]<class Field>(std::string_view name, Field& field) {
      const auto value = source.find(name);
      if (value == source.end()) return;
      try {
        field = value->template get<Field>();
      } catch (const std::exception&) {  // whoever reads the whole sees it: HoldsAll
      }
    });
  }
};

namespace game::server {

// Whether what was read still says all that was saved. If not, the log names what is lost.
bool HoldsAll(const std::string& place, const nlohmann::json& saved, const nlohmann::json& read);

// Where it stands, for the log.
std::string PlaceOf(const World& world);
std::string PlaceOf(const Account& account);
std::string PlaceOf(const Role& role);

// What a topic remembers, in a record of its own, which is made when it is first asked for:
//
//   struct Challenges {
//     static constexpr char kName[] = "challenges";
//     std::int64_t day = 0;
//     int made = 0;
//     FIELDS(day, made)
//   };
//   ++NoteOf<Challenges>(role).made;
//
// A record with a name is saved under it: a copy is written while the game goes on, so copies share
// nothing. Fields may be added later on: they then begin with their defaults. One that is dropped
// counts as lost, and the log says so. A record without a name needs no fields either, and lasts
// until the server ends.
template <class T, class Owner>
T& NoteOf(Owner& owner) {
  if constexpr (requires { T::kName; }) {
    static_assert(NamesFields<T>);
    SavedNote& note = owner.notes.byName[T::kName];
    if (!note.record.has_value()) {
      T record;
      if (!note.saved.empty()) {
        const auto saved = nlohmann::json::parse(note.saved);
        saved.get_to(record);
        if (!HoldsAll(PlaceOf(owner) + T::kName, saved, record)) owner.notes.isFaulty = true;
        note.saved.clear();
      }
      note.record = std::move(record);
      note.write = [](const std::any& record) {
        return nlohmann::json(std::any_cast<const T&>(record));
      };
    }
    return std::any_cast<T&>(note.record);
  } else {
    std::any& record = owner.passing[typeid(T)];
    if (!record.has_value()) record = T();
    return std::any_cast<T&>(record);
  }
}

}  // namespace game::server
