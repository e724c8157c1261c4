/*
 * Runs the game world for game connections and web requests. One thread loops in Serve: it waits
 * for the sockets, then reads requests, passes time, renews the list of clients and saves when
 * due. Each web connection has its own thread, which answers from the same world. Both take mutex_
 * before they touch the world or the planned answers, as do the public calls that use them. Saving
 * copies the world under that lock and writes the copy on another thread, one save at a time.
 */
#include "server/net/game_server.h"

#include <httplib.h>

#include <functional>
#include <stdexcept>
#include <system_error>
#include <utility>

#include "engine/scene/contain.h"
#include "engine/text/unix_time.h"
#include "proto/parse.h"
#include "server/base/notes.h"
#include "server/base/world_file.h"
#include "server/hero/artifacts.h"
#include "server/net/form_field.h"
#include "server/net/requests.h"
#include "server/people/comrades.h"
#include "server/trade/purchases.h"

namespace game {

using server::Line;
using std::chrono::steady_clock;

namespace {

constexpr int kStep = 10;  // milliseconds; so late may come what is due at a moment

// A thread for each web connection while it lasts: a slow one keeps nobody else waiting.
class ConnectionThreads : public httplib::TaskQueue {
 public:
  // Nothing in some releases of the library, in others whether the connection is taken.
  using Taken = decltype(std::declval<httplib::TaskQueue&>().enqueue({}));

  Taken enqueue(std::function<void()> serve) override {
    // Threads that are done are only cleared away when the next connection comes. A wait of zero
    // seconds asks without waiting.
    std::erase_if(threads_, [](const std::future<void>& thread) {
      return thread.wait_for(std::chrono::seconds(0)) == std::future_status::ready;
    });
    try {
      threads_.push_back(std::async(std::launch::async, serve));
    } catch (const std::system_error&) {  // there are too many
      // Serves on the calling thread, so the connection is answered all the same, but new ones
      // wait until it is done.
      serve();
    }
    // Fits both releases: where Taken is void, the cast drops the value.
    return Taken(true);
  }

  void shutdown() override { threads_.clear(); }  // waits for each

 private:
  std::vector<std::future<void>> threads_;
};

}  // namespace

// Members are set in the order the class declares them. file_ comes first, since the lock is made
// from it and options.file is empty once moved from. The lock and the game port are taken before
// any data is loaded, so a second server fails early.
GameServer::GameServer(const std::vector<server::Topic>& topics, Options options)
    : file_(std::move(options.file)),
      fileLock_(file_.empty() ? nullptr : std::make_unique<engine::FileLock>(file_)),
      betweenSaves_(options.betweenSaves),
      lines_(options.tcpPort),
      world_(topics, options.data ? std::move(options.data) : LoadData(),
             options.clock ? std::move(options.clock) : engine::UnixMillisNow, options.seed) {
  if (!file_.empty()) server::LoadWorld(world_, file_);
  server::NoteOf<server::Receipts>(world_).areGood = options.areReceiptsGood;
  server::AddComrades(world_);
  for (auto& [id, role] : world_.roles) server::ApplyArtifacts(world_, role);
  // From here on other threads use world_, so whatever prepares it without the lock must come
  // before.
  StartWeb(options.httpPort);
  thread_ = std::thread([this] { Serve(); });
}

// The order matters: first no web request can come in, then Serve ends, and only then is the last
// state saved, when no other thread changes the world. The future from std::async waits in its
// destructor, so that save is finished before the server is gone.
GameServer::~GameServer() {
  web_->stop();
  webThread_.join();
  isEnding_ = true;
  thread_.join();
  Save();
}

void GameServer::StartWeb(std::uint16_t port) {
  web_ = std::make_unique<httplib::Server>();
  web_->new_task_queue = [] { return new ConnectionThreads; };
  const auto answer = [this](const httplib::Request& request, httplib::Response& response) {
    // Only a browser says where the page comes from that asks. Such a page may even pass off this
    // machine's address as its own.
    if (request.has_header("Origin")) {
      response.status = 403;
      return;
    }
    // Made before the lock is taken, so copying a large request doesn't hold up the game.
    const server::WebRequest asked{request.method,
                                   request.path,
                                   {request.headers.begin(), request.headers.end()},
                                   server::ReadFormField(request, "data")};
    const std::lock_guard lock(mutex_);
    // Taking the entry out makes a planned answer serve once; the next request to the path reaches
    // AnswerWeb again.
    const auto planned = nextWebAnswers_.extract(request.path);
    const server::WebAnswer answered =
        planned ? planned.mapped() : server::AnswerWeb(world_, asked);
    response.status = answered.status;
    response.set_content(answered.body, "application/octet-stream");
  };
  web_->Get(".*", answer);
  web_->Post(".*", answer);
  web_->set_payload_max_length(1 << 20);
  // One request for each connection, so its thread ends instead of waiting for another.
  web_->set_keep_alive_max_count(1);
  // Its own choice would let two servers listen on one port.
  web_->set_socket_options([](socket_t socket) {
    const int on = 1;
    setsockopt(socket, SOL_SOCKET, SO_REUSEADDR, &on, sizeof on);
  });
  // Bound here and not on the web thread, so that a taken port throws from the constructor and
  // httpPort_ is known when it returns.
  const int bound = port == 0                               ? web_->bind_to_any_port("127.0.0.1")
                    : web_->bind_to_port("127.0.0.1", port) ? port
                                                            : -1;
  if (bound < 0) throw std::runtime_error("port " + std::to_string(port) + " is taken");
  httpPort_ = static_cast<std::uint16_t>(bound);
  webThread_ = std::thread([this] { web_->listen_after_bind(); });
  while (!web_->is_running()) std::this_thread::yield();
}

void GameServer::Serve() {
  steady_clock::time_point lastSave = steady_clock::now();
  bool isSaveDue = false;
  while (!isEnding_) {
    // Waits without the lock, which is when web threads and the public calls get their turn.
    lines_.Wait(kStep);
    const std::lock_guard lock(mutex_);
    for (const auto& line : lines_.all()) {
      line->Read([&](std::string_view payload) { Take(*line, payload); });
      line->Flush();
    }
    server::PassTime(world_);
    // Refresh destroys lines that are gone, while world_.clients still points to them. The list
    // must be made anew before anything else looks at it or the lock is released.
    lines_.Refresh();
    const bool wasEmpty = world_.clients.empty();
    world_.clients.clear();
    for (const auto& line : lines_.all()) world_.clients.push_back(line.get());

    TellWhetherSaved();

    const steady_clock::time_point now = steady_clock::now();
    const bool isEmpty = world_.clients.empty();
    // Also true in the round in which the last client goes, which makes a save due at once. With
    // 10 seconds between saves, somebody connected from second 0 to 25 brings saves just after 10
    // and 20 and one more at 25. While nobody is there, nothing is saved.
    if (!isEmpty || !wasEmpty) {
      lastClientAt_ = now;
      isSaveDue = isSaveDue || isEmpty || now - lastSave > betweenSaves_;
    }
    const bool isSaving =
        saving_.valid() && saving_.wait_for(std::chrono::seconds(0)) != std::future_status::ready;
    // While a save is still being written, isSaveDue stays set and a later round makes up for it;
    // Save would otherwise wait with the lock held.
    if (!isSaveDue || isSaving) continue;
    isSaveDue = false;
    lastSave = now;
    Save();
  }
}

void GameServer::Take(Line& line, std::string_view payload) {
  const auto envelope = Parse<proto::CommonData>(payload);
  if (!envelope) return;
  server::PassTime(world_);  // what is due comes first
  const auto planned = nextAnswers_.extract(envelope->data_type());
  // While muted, the line drops what Receive sends it, though other clients still hear theirs. It
  // must be off again before the planned answers go out.
  line.isMuted = !planned.empty();
  engine::Contain("a request", [&] { server::Receive(world_, line, *envelope); });
  line.isMuted = false;
  if (!planned) return;
  for (const proto::CommonData& answer : planned.mapped()) line.Send(answer);
}

// Here the world is only copied: while its text is made and written, the game goes on.
void GameServer::Save() {
  if (file_.empty()) return;
  // Keeps two writers from overlapping, so isKept_ needs no lock: only one of them runs at a time.
  if (saving_.valid()) saving_.wait();
  static constexpr char kWhere[] = "saving the game server's file";
  const auto write = [this](server::SavedWorld world) {
    bool isDone = false;
    engine::Contain(kWhere, [&] {
      const std::string text = server::WriteWorld(world);
      // The copy must be made before ReplaceWhole overwrites the file. If it throws, the file is
      // left alone and the next save tries again.
      if (world.isFaulty && !isKept_) server::KeepFile(file_);
      isKept_ = isKept_ || world.isFaulty;
      engine::Files::ReplaceWhole(file_, text);
      isDone = true;
    });
    isSaved_ = isDone;
  };
  // The copy of the world is an argument, so it is made on this thread before the writer starts.
  // Serve calls this with the lock held.
  engine::Contain(
      kWhere, [&] { saving_ = std::async(std::launch::async, write, server::SavedWorld(world_)); });
}

// Each player once that it fails, and once that it works again.
void GameServer::TellWhetherSaved() {
  const bool isUnsaved = !isSaved_;
  for (server::Client* client : world_.clients) {
    // A client not yet in the world keeps its old flag, so it is told once it has entered.
    if (!client->isInWorld || client->isUnsaved == isUnsaved) continue;
    client->isUnsaved = isUnsaved;
    client->Announce(isUnsaved ? Notice::kNotSaved : Notice::kSavedAgain);
  }
}

void GameServer::Push(std::int64_t roleId, std::int32_t id,
                      const google::protobuf::MessageLite& message) {
  const std::lock_guard lock(mutex_);
  // Throws std::out_of_range for a role that doesn't exist.
  world_.Send(world_.roles.at(roleId), id, message);
}

void GameServer::AnswerNext(std::int32_t id, std::vector<proto::CommonData> answers) {
  const std::lock_guard lock(mutex_);
  nextAnswers_[id] = std::move(answers);
}

void GameServer::AnswerNext(const std::string& path, server::WebAnswer answer) {
  const std::lock_guard lock(mutex_);
  nextWebAnswers_[path] = std::move(answer);
}

void GameServer::Disconnect() {
  const std::lock_guard lock(mutex_);
  // Only begins the end: a line stays in the list until Read finds it gone and Refresh drops it.
  for (const auto& line : lines_.all()) line->Cut();
}

int GameServer::GetIdleSeconds() {
  const std::lock_guard lock(mutex_);
  return static_cast<int>(
      std::chrono::duration_cast<std::chrono::seconds>(steady_clock::now() - lastClientAt_)
          .count());
}

}  // namespace game
