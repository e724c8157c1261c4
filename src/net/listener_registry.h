#pragma once

#include <cstdint>
#include <string_view>
#include <typeindex>
#include <unordered_map>
#include <utility>

#include "base/singletons.h"
#include "engine/scene/event.h"
#include "proto/parse.h"

namespace game {

// For messages that several screens want, or screens that come and go. They listen for a class of
// messages, whatever its id, or for an id. Listeners stay for good, and each gets a message of its
// own; bytes that are no such message reach none.
//   registry.AddTypeListener<proto::RoleMail>({this, &MailPanel::OnMail});
class MessageListenerRegistry : public LazySingleton<MessageListenerRegistry> {
 public:
  template <class T>
  void AddTypeListener(engine::Action<const T&> listener) {
    typeListeners_[typeid(T)].Add(Parsing<T>(std::move(listener)));
  }
  template <class T>
  void AddIdListener(std::int32_t id, engine::Action<const T&> listener) {
    idListeners_[id].Add(Parsing<T>(std::move(listener)));
  }
  // For messages without a body.
  void AddSignalListener(std::int32_t id, engine::Action<> listener) {
    signalListeners_[id].Add(std::move(listener));
  }

  template <class T>
  void DispatchByType(std::string_view bytes) const {
    Fire(typeListeners_, std::type_index(typeid(T)), bytes);
  }
  template <class T>
  requires requires(const T& message) { message.SerializeAsString(); }
  void DispatchByType(const T& message) const {
    DispatchByType<T>(std::string_view(message.SerializeAsString()));
  }
  void Dispatch(std::int32_t id, std::string_view bytes) const { Fire(idListeners_, id, bytes); }
  void Dispatch(std::int32_t id) const { Fire(signalListeners_, id); }

 private:
  using BytesEvent = engine::Event<std::string_view>;

  template <class T>
  static BytesEvent::Listener Parsing(engine::Action<const T&> listener) {
    return [listener = std::move(listener)](std::string_view bytes) {
      if (const auto message = Parse<T>(bytes)) listener(*message);
    };
  }

  template <class Table, class Key, class... Bytes>
  static void Fire(const Table& table, const Key& key, Bytes... bytes) {
    const auto found = table.find(key);
    if (found != table.end()) found->second.Fire(bytes...);
  }

  std::unordered_map<std::type_index, BytesEvent> typeListeners_;
  std::unordered_map<std::int32_t, engine::Event<>> signalListeners_;
  std::unordered_map<std::int32_t, BytesEvent> idListeners_;
};

}  // namespace game
