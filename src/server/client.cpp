/*
 * Packs messages for one client into envelopes that carry a number and, if there is one, the
 * serialized body. Tell sends a notice the same way. Word looks up a text in the client's
 * language.
 */
#include "server/client.h"

#include <algorithm>

#include "core/text/text_tables.h"
#include "proto/default_data.pb.h"
#include "proto/message_ids.h"

namespace game::server {

void Client::Send(std::int32_t id, const google::protobuf::MessageLite& body) {
  proto::CommonData envelope;
  envelope.set_data_type(id);
  body.SerializeToString(envelope.mutable_data());
  Send(envelope);
}

void Client::Send(std::int32_t id) {
  proto::CommonData envelope;
  envelope.set_data_type(id);
  Send(envelope);
}

void Client::Tell(Notice notice) {
  proto::Int32Data message;
  message.set_value(static_cast<std::int32_t>(notice));
  Send(EServerTargetMsg, message);
}

std::string Client::Word(std::string_view key) const {
  // Loaded at the first call and shared by all clients from then on.
  static const LangTemplate words = LangTemplate::Load();
  // The client's languages count from 1, those of the table from 0. A key or a translation that is
  // not found gives back the key itself.
  const auto word = std::ranges::find(words.globalWords, key, &GlobalWord::keyString);
  const std::string* text = word == words.globalWords.end()
                                ? nullptr
                                : FindText(word->values, static_cast<LanguageType>(language - 1));
  return text ? *text : std::string(key);
}

}  // namespace game::server
