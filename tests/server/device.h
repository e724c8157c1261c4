#pragma once

#include <asio.hpp>
#include <cstdint>
#include <functional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/net/http.h"
#include "engine/scene/main_thread.h"
#include "proto/frames.h"
#include "proto/parse.h"
#include "proto/proto_data.pb.h"
#include "proto/web_records.h"
#include "server/net/game_server.h"

namespace game {

// A player's device, as far as the server sees it: it says what the test says, over a real
// connection.
class Device {
 public:
  using Body = google::protobuf::MessageLite;
  using Nothing = proto::CommonData;

  Device(const GameServer& server, const std::string& token);

  // A role of job 1, which speaks from then on.
  void CreateRole(const std::string& name);
  // Leaves the connection as it is and takes a new one.
  void Reconnect();

  // The ids of all that the server says until it has carried out the request, but for the news of
  // who is present and who fights.
  std::vector<int> Ask(std::int32_t id, const Body& body = Nothing(), std::int64_t version = 0);
  std::vector<int> Hear();

  // The last message with this id.
  template <class T>
  T Last(std::int32_t id) const {
    const auto found = std::find_if(heard_.rbegin(), heard_.rend(),
                                    [id](const auto& heard) { return heard.data_type() == id; });
    return found != heard_.rend() ? Parse<T>(found->data()).value() : T();
  }

  void Send(std::int32_t id, const Body& body = Nothing(), std::int64_t version = 0);
  // None once the server has ended the connection.
  std::optional<proto::CommonData> Next();

  proto::CommonData Envelope(std::int32_t id, const Body& body = Nothing()) const;
  engine::HttpAnswer Post(const std::string& path, engine::HttpForm form);
  engine::HttpAnswer PostEnvelope(const proto::CommonData& envelope);
  engine::HttpAnswer Get(const std::string& path);
  // The code of the answer, and the record in it.
  template <class Answer, class Record>
  std::pair<int, Answer> PostRecord(const std::string& path, const Record& record) {
    const engine::HttpAnswer answer = Post(path, {{{"data", EncodeFormData(ToJson(record))}}, {}});
    const auto response = FromJson<ResponseData>(DecodeResponseText(answer.body).value()).value();
    return {response.code, FromJson<Answer>(response.data).value_or(Answer())};
  }

  LoginData login;
  std::int64_t roleId = 0;
  int language = 0;  // one above LanguageType

 private:
  engine::HttpAnswer Await(const std::function<void(engine::Http::Done)>& start);

  const std::string web_;
  const asio::ip::tcp::endpoint game_;
  engine::MainThread mainThread_;
  engine::Http http_{mainThread_};
  asio::io_context context_;
  asio::ip::tcp::socket socket_{context_};
  FrameCutter cutter_;
  std::vector<proto::CommonData> heard_;
};

}  // namespace game
