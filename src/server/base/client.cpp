/*
 * Packs what the server has to say into CommonData envelopes and picks texts in the client's
 * language. The other Send overloads, Tell and Announce all end in the virtual Send, which a
 * subclass provides. The language is read from the client at each call, so a change takes effect
 * with the next text.
 */
#include "server/base/client.h"

#include <algorithm>

#include "core/data/index_template.h"
#include "core/text/text_tables.h"
#include "engine/text/format.h"
#include "proto/default_data.pb.h"
#include "proto/game_data.pb.h"
#include "proto/message_ids.h"

namespace game::server {

void Client::Send(std::int32_t id, const google::protobuf::MessageLite& body) {
  proto::CommonData envelope;
  envelope.set_data_type(id);
  body.SerializeToString(envelope.mutable_data());
  Send(envelope);
}

// The envelope carries no data: the id alone is the message.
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

void Client::Tell(const std::string& text) {
  proto::CommonResponse message;
  message.set_msgstring(text);
  Send(EServerMsg, message);
}

void Client::TellPlace(const IndexTemplate& place) {
  Tell(engine::Format(Word("在这里做不到，去{0}试试"), NameOf(place)));
}

void Client::Announce(Notice notice, std::string_view about) {
  // Loaded at the first announcement and shared by all clients from then on.
  static const FixedMsgTemplate texts = FixedMsgTemplate::Load();
  const MsgData& own = texts.fixedMsgArray[static_cast<std::size_t>(spoken())];
  const std::string& text = own.msgValues[static_cast<std::size_t>(notice)];
  // With "[eq:12]", a text "Lost {0}" becomes "Lost [eq:12]" and a plain "Lost" becomes "Lost:
  // [eq:12]". An empty subject adds nothing.
  const bool isBehind = !about.empty() && text.find("{0}") == std::string::npos;
  Announce(engine::Format(isBehind ? text + ": {0}" : text, about));
}

void Client::Announce(const std::string& text) {
  proto::NoticeData message;
  message.set_noticecontent(text);
  Send(EServerNoticeMsg, message);
}

std::string Client::Word(std::string_view key) const {
  static const LangTemplate words = LangTemplate::Load();
  const auto word = std::ranges::find(words.globalWords, key, &GlobalWord::keyString);
  const std::string* text =
      word == words.globalWords.end() ? nullptr : FindText(word->values, spoken());
  // A missing word or translation falls back on the key itself.
  return text ? *text : std::string(key);
}

std::string Client::NameOf(const IndexTemplate& thing) const {
  const auto name =
      std::ranges::find(thing.globalNames, spoken(), &KeyValue<LanguageType, std::string>::key);
  return name == thing.globalNames.end() ? thing.name : name->value;
}

LanguageType Client::spoken() const {
  // 1 stands for the first LanguageType, so 2 gives value 1. 0, negative numbers and those beyond
  // the last member fall back on CN.
  const bool isKnown = language > 0 && language <= std::ssize(Members(LanguageType()));
  return isKnown ? static_cast<LanguageType>(language - 1) : LanguageType::CN;
}

}  // namespace game::server
