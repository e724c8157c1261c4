/*
 * Runs web requests through libcurl's multi interface on one worker thread. Get and Post only
 * queue a request and wake that thread, which makes a Transfer of it, drives all transfers
 * together and posts each finished answer to the main thread. Callers and worker share just the
 * queue, under its lock, the ending flag and the wake-up.
 */
#include "engine/net/http.h"

#include <curl/curl.h>

#include <atomic>
#include <mutex>
#include <optional>
#include <thread>
#include <unordered_map>

#include "engine/text/free_with.h"

namespace engine {
namespace {

using MultiHandle = std::unique_ptr<CURLM, FreeWith<curl_multi_cleanup>>;
using EasyHandle = std::unique_ptr<CURL, FreeWith<curl_easy_cleanup>>;
using HeaderList = std::unique_ptr<curl_slist, FreeWith<curl_slist_free_all>>;
using Multipart = std::unique_ptr<curl_mime, FreeWith<curl_mime_free>>;

struct Request {
  std::string url;
  HttpFields headers;
  // None makes it a GET; a form, even an empty one, makes it a POST.
  std::optional<HttpForm> form;
  std::chrono::milliseconds timeout;
  Http::Done done;
};

// An answer without end would take all memory.
constexpr size_t kLargestBody = 16 << 20;

size_t AppendBody(const char* bytes, size_t, size_t count, std::string* body) {
  // The subtraction can't wrap, as the body never grows past the limit. With 100 bytes left, a
  // piece of 101 is refused whole.
  if (count > kLargestBody - body->size()) {
    return 0;  // ends the transfer as failed
  }
  body->append(bytes, count);
  return count;
}

// A request in libcurl's hands.
class Transfer {
 public:
  // The request ends with this constructor. libcurl copies the strings it is given, but not the
  // header list or the multipart, so those two are kept as members.
  Transfer(CURLM* multi, Request request) : multi_(multi), done_(std::move(request.done)) {
    CURL* easy = easy_.get();
    curl_easy_setopt(easy, CURLOPT_URL, request.url.c_str());
    curl_easy_setopt(easy, CURLOPT_PATH_AS_IS, 1L);
    curl_easy_setopt(easy, CURLOPT_PROTOCOLS_STR, "http,https");
    // The game's own connection knows no proxy either, and the server may be on this machine.
    curl_easy_setopt(easy, CURLOPT_NOPROXY, "*");
    curl_easy_setopt(easy, CURLOPT_TIMEOUT_MS, static_cast<long>(request.timeout.count()));
    // Without this libcurl may use signals for time-outs, which does not go with several threads.
    curl_easy_setopt(easy, CURLOPT_NOSIGNAL, 1L);
    // A host lookup that hangs beyond the time-out would hold up all other requests.
    curl_easy_setopt(easy, CURLOPT_QUICK_EXIT, 1L);
    curl_easy_setopt(easy, CURLOPT_WRITEFUNCTION, AppendBody);
    curl_easy_setopt(easy, CURLOPT_WRITEDATA, &body_);
    SetHeaders(request.headers);
    if (request.form) {
      SetForm(*request.form);
    }
    curl_multi_add_handle(multi_, easy);
  }

  // Runs before the members go, so the handle has left the multi handle by the time it is cleaned
  // up.
  ~Transfer() { curl_multi_remove_handle(multi_, easy_.get()); }

  CURL* Handle() const { return easy_.get(); }

  void End(CURLcode result, MainThread& main_thread) {
    HttpAnswer answer;
    if (result == CURLE_OK) {
      long status = 0;
      curl_easy_getinfo(easy_.get(), CURLINFO_RESPONSE_CODE, &status);
      answer = {static_cast<int>(status), std::move(body_)};
    }
    // The posted call owns both callback and answer, since the transfer is destroyed right after
    // End.
    main_thread.Post([done = std::move(done_), answer = std::move(answer)]() mutable {
      done(std::move(answer));
    });
  }

 private:
  void SetHeaders(const HttpFields& headers) {
    for (const auto& [name, value] : headers) {
      // libcurl's way to write a header without a value.
      const std::string line = value.empty() ? name + ";" : name + ": " + value;
      // The list is released first because libcurl returns the same head after appending; reset
      // would otherwise free the list it is about to keep.
      headers_.reset(curl_slist_append(headers_.release(), line.c_str()));
    }
    curl_easy_setopt(easy_.get(), CURLOPT_HTTPHEADER, headers_.get());
  }

  void SetForm(const HttpForm& form) {
    if (form.bytes.empty()) {
      std::string text;
      for (const auto& [name, value] : form.texts) {
        // The texts a = "x y" and b = "2" become a=x%20y&b=2.
        text += (text.empty() ? "" : "&") + Escape(name) + "=" + Escape(value);
      }
      // The size has to be set before the copy is made, as it tells libcurl how many bytes to
      // take.
      curl_easy_setopt(easy_.get(), CURLOPT_POSTFIELDSIZE, static_cast<long>(text.size()));
      curl_easy_setopt(easy_.get(), CURLOPT_COPYPOSTFIELDS, text.c_str());
      return;
    }
    multipart_.reset(curl_mime_init(easy_.get()));
    for (const auto& [name, value] : form.texts) {
      AddPart(name, value);
    }
    for (const auto& [name, value] : form.bytes) {
      // Servers take a part without a file name for text.
      curl_mime_filename(AddPart(name, value), name.c_str());
    }
    curl_easy_setopt(easy_.get(), CURLOPT_MIMEPOST, multipart_.get());
  }

  curl_mimepart* AddPart(const std::string& name, const std::string& value) {
    curl_mimepart* part = curl_mime_addpart(multipart_.get());
    curl_mime_name(part, name.c_str());
    // Given with its size, so a value may contain zero bytes.
    curl_mime_data(part, value.data(), value.size());
    return part;
  }

  std::string Escape(const std::string& text) const {
    // For a length of 0 libcurl measures the text itself, which gives the same for an empty
    // string.
    const std::unique_ptr<char, FreeWith<curl_free>> escaped(
        curl_easy_escape(easy_.get(), text.data(), static_cast<int>(text.size())));
    return escaped.get();
  }

  CURLM* multi_;
  Http::Done done_;
  std::string body_;
  HeaderList headers_;
  Multipart multipart_;
  // Declared last and so destroyed first, while the headers and the multipart that it points to
  // still exist.
  EasyHandle easy_{curl_easy_init()};
};

}  // namespace

class Http::Worker {
 public:
  explicit Worker(MainThread& main_thread) : main_thread_(main_thread) {}

  ~Worker() {
    // Set before the wake-up, so the thread sees it when its poll returns. After the join the
    // remaining transfers are destroyed without their callbacks being called.
    ending_ = true;
    curl_multi_wakeup(multi_.get());
    thread_.join();
  }

  void Add(Request request) {
    {
      std::lock_guard lock(mutex_);
      added_.push_back(std::move(request));
    }
    // A wake-up that comes while the thread is not polling ends its next poll at once, so a
    // request added at that moment is not left waiting.
    curl_multi_wakeup(multi_.get());
  }

 private:
  void Run() {
    while (!ending_) {
      StartAdded();
      int running = 0;
      curl_multi_perform(multi_.get(), &running);
      EndFinished();
      // Sleeps until the network, a time-out or a wake-up calls.
      curl_multi_poll(multi_.get(), nullptr, 0, 60'000, nullptr);
    }
  }

  void StartAdded() {
    std::vector<Request> added;
    {
      std::lock_guard lock(mutex_);
      // Swapped out, so the transfers are set up without the lock and Add is not held up.
      added.swap(added_);
    }
    for (Request& request : added) {
      auto transfer = std::make_unique<Transfer>(multi_.get(), std::move(request));
      CURL* handle = transfer->Handle();
      transfers_.emplace(handle, std::move(transfer));
    }
  }

  void EndFinished() {
    int left = 0;
    while (const CURLMsg* message = curl_multi_info_read(multi_.get(), &left)) {
      // The extracted entry destroys the transfer at the end of each round. That removes its
      // handle and makes the message invalid, so the result is read before.
      const auto finished = transfers_.extract(message->easy_handle);
      finished.mapped()->End(message->data.result, main_thread_);
    }
  }

  MainThread& main_thread_;
  // Declared before the transfers, so it outlives them: each one's destructor still needs it.
  MultiHandle multi_{curl_multi_init()};
  std::atomic<bool> ending_ = false;

  std::mutex mutex_;
  std::vector<Request> added_;

  // Only the thread touches these while it runs.
  std::unordered_map<CURL*, std::unique_ptr<Transfer>> transfers_;

  // Last, because Run starts at once and uses the members above.
  std::thread thread_{[this] { Run(); }};
};

Http::Http(MainThread& main_thread) {
  // A static local is initialised once, even with several Http objects, and before a worker makes
  // its first handle.
  static const CURLcode ready = curl_global_init(CURL_GLOBAL_DEFAULT);
  static_cast<void>(ready);
  worker_ = std::make_unique<Worker>(main_thread);
}

// Defined here, where Worker is complete, as the unique_ptr must be able to delete it.
Http::~Http() = default;

void Http::Get(std::string url, HttpFields headers, std::chrono::milliseconds timeout, Done done) {
  worker_->Add({std::move(url), std::move(headers), std::nullopt, timeout, std::move(done)});
}

void Http::Post(std::string url, HttpForm form, std::chrono::milliseconds timeout, Done done) {
  worker_->Add({std::move(url), {}, std::move(form), timeout, std::move(done)});
}

}  // namespace engine
