#pragma once

#include <google/protobuf/message_lite.h>

#include <cstdint>
#include <string>
#include <string_view>

#include "core/data/fwd.h"
#include "core/enums.h"
#include "proto/meanings.h"
#include "proto/proto_data.pb.h"

namespace game::server {

// The other end of a game connection.
class Client {
 public:
  Client() = default;
  Client(const Client&) = delete;
  Client& operator=(const Client&) = delete;
  virtual ~Client() = default;

  void Send(std::int32_t id, const google::protobuf::MessageLite& body);
  void Send(std::int32_t id);
  virtual void Send(const proto::CommonData& envelope) = 0;
  // Goes by quickly: for whoever has just asked for something.
  void Tell(Notice notice);
  void Tell(const std::string& text);
  // Something can be done at that place alone.
  void TellPlace(const IndexTemplate& place);
  // The chat keeps it: for what comes while nobody may be looking. It names what it is about, if
  // anything, or that stands behind it; clients read "[eq:12]" as the name of equipment 12.
  void Announce(Notice notice, std::string_view about = {});
  void Announce(const std::string& text);
  // A Chinese key of the words in the language that is spoken here.
  std::string Word(std::string_view key) const;
  std::string NameOf(const IndexTemplate& thing) const;

  int language = 0;         // of the last envelope: one above LanguageType
  std::int64_t pass = 0;    // that of the login that speaks here; 0 before one does
  std::int64_t roleId = 0;  // the role that speaks here; 0 before one does

  // What this connection has carried for that role. Nobody asks again for what another one lost.
  bool hasInventory = false;
  bool hasSkills = false;
  bool isInWorld = false;

  bool isMuted = false;  // what it is sent gets lost

  bool isUnsaved = false;  // its player was told so

 private:
  LanguageType spoken() const;
};

}  // namespace game::server
