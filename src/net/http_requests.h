#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <utility>

#include "base/singletons.h"
#include "engine/net/http.h"
#include "engine/scene/action.h"
#include "engine/scene/runtime.h"
#include "proto/web_records.h"

namespace game {

// Requests to the web port of the game server. A path is appended to the host as it is. Each
// request calls back once, on the main thread; a silent server counts as a failure after a while.
class HttpRequestManager : public LazySingleton<HttpRequestManager> {
 public:
  // The code of the record that came back, and the record; 0 and none when the request failed.
  using Answer = engine::Action<int, const std::optional<ResponseData>&>;

  // Takes a record of proto/web_records.h:
  //   PostForm("/Login", HttpRequestLoginData{...}, {this, &TitlePanel::OnLogin});
  template <class Record>
  void PostForm(std::string_view path, const Record& record, Answer callback) {
    PostJson(path, ToJson(record), std::move(callback));
  }

  void Get(std::string_view path, engine::HttpFields headers, engine::Http::Done done);
  void Post(std::string_view path, engine::HttpForm form, engine::Http::Done done);

 private:
  void PostJson(std::string_view path, const std::string& json, Answer callback);

  engine::Http http_{engine::Runtime::Get().main_thread};
};

}  // namespace game
