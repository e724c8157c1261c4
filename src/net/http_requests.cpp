/*
 * Puts the host before each path and the configured timeout on each request. PostJson, which
 * PostForm calls, wraps the encoded JSON in a form field and turns the raw answer into a record
 * before it calls back.
 */
#include "net/http_requests.h"

#include <chrono>
#include <utility>

#include "core/game_manager.h"
#include "engine/text/format.h"

namespace game {

namespace {

std::string Url(std::string_view path) {
  return engine::Format("http://{0}{1}", GameManager::GetInstance().GetHttpHost(), path);
}

std::chrono::milliseconds Timeout() {
  // Multiplies before the cast, so 1.5 seconds become 1500 milliseconds and not 1000.
  return std::chrono::milliseconds(
      static_cast<std::int64_t>(GameManager::config().requestTimeout * 1000));
}

}  // namespace

void HttpRequestManager::Get(std::string_view path, engine::HttpFields headers,
                             engine::Http::Done done) {
  http_.Get(Url(path), std::move(headers), Timeout(), std::move(done));
}

void HttpRequestManager::Post(std::string_view path, engine::HttpForm form,
                              engine::Http::Done done) {
  http_.Post(Url(path), std::move(form), Timeout(), std::move(done));
}

void HttpRequestManager::PostJson(std::string_view path, const std::string& json, Answer callback) {
  engine::HttpForm form;
  form.texts = {{"data", EncodeFormData(json)}};
  Post(path, std::move(form), [callback = std::move(callback)](const engine::HttpAnswer& answer) {
    // Stays empty when the request fails or its text can't be decoded. The callback then gets 0,
    // so only the record's presence tells this from a record whose code is 0.
    std::optional<ResponseData> response;
    if (answer.Succeeded()) {
      if (const auto json = DecodeResponseText(answer.body)) {
        response = FromJson<ResponseData>(*json);
      }
    }
    callback(response ? response->code : 0, response);
  });
}

}  // namespace game
