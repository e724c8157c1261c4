/*
 * Parses envelopes by their id, keeps the newest message of each id and then tells the listeners
 * of that id. The version decides what is newest, not the order of arrival. Listeners are handed
 * nothing and fetch the message themselves.
 */
#include "net/buffered_messages.h"

#include <utility>

#include "proto/game_data.pb.h"
#include "proto/message_ids.h"

namespace game {

namespace {

// GetBufferedMessage must be asked for the class made here, or its cast gives null. An id without
// a case of its own is read as CommonResponse.
std::unique_ptr<google::protobuf::MessageLite> MakeMessage(std::int32_t id) {
  switch (id) {
    case EAccountLogin:
      return std::make_unique<proto::ResponseLoginData>();
    case ERoleGetList:
      return std::make_unique<proto::RoleList>();
    default:
      return std::make_unique<proto::CommonResponse>();
  }
}

}  // namespace

void BufferedMessageManager::OnBufferedMessage(const proto::CommonData& envelope) {
  Buffered& buffered = buffered_[envelope.data_type()];
  // AddMessageListener may have made the entry already, hence the test for a message: the first
  // one is taken whatever its version. With 5 held, 4 is dropped and 5 replaces it.
  if (buffered.message && envelope.version() < buffered.version) return;
  auto message = MakeMessage(envelope.data_type());
  // Parsed into a new object first, so bytes that fail leave the held message and its version
  // untouched.
  if (!message->ParseFromString(envelope.data())) return;
  buffered.version = envelope.version();
  buffered.message = std::move(message);
  // Comes last, because listeners may read the new message and version at once.
  buffered.stored.Fire();
}

void BufferedMessageManager::AddMessageListener(std::int32_t id, engine::Action<> listener) {
  buffered_[id].stored.Add(std::move(listener));
}

std::int64_t BufferedMessageManager::GetVersion(std::int32_t id) const {
  const auto found = buffered_.find(id);
  return found == buffered_.end() ? 0 : found->second.version;
}

}  // namespace game
