/*
 * Compares two ways of bringing the same burst of 10,000 envelopes to typed messages. DispatchOurs
 * cuts a stream of frames, passes it through the dispatcher and ends in registered handlers;
 * DispatchBare parses each envelope and picks the type in a switch. Both end in Take, so the
 * difference lies in the way there and not in the bodies.
 */
#include <benchmark/benchmark.h>

#include <algorithm>
#include <string>
#include <string_view>
#include <vector>

#include "base/singletons.h"
#include "engine/data/settings.h"
#include "engine/scene/runtime.h"
#include "goal.h"
#include "net/dispatcher.h"
#include "proto/mixed_messages.h"
#include "proto/parse.h"

// What the way from the received bytes to the handler adds to the work of the message library, when
// the server sends very much at once.

namespace game {
namespace {

// Each kind is built once and repeated in turn, which gives 3334 of the first and 3333 of each
// other.
std::vector<std::string> MakeBurst() {
  constexpr int kEnvelopes = 10'000;
  const Bodies bodies = MakeBodies();
  const std::string kinds[] = {BuildEnvelope(EHeartBeat, bodies.numbers),
                               BuildEnvelope(EInventoryItemList, bodies.items),
                               BuildEnvelope(ERefreshTeamAllMember, bodies.team)};
  std::vector<std::string> burst;
  for (int i = 0; i < kEnvelopes; ++i) burst.push_back(kinds[i % 3]);
  return burst;
}

template <class Body>
void Take(const proto::CommonData& envelope) {
  // Without this the compiler could drop a result that nobody uses.
  benchmark::DoNotOptimize(Parse<Body>(envelope.data()));
}

void DispatchOurs(benchmark::State& state) {
  std::string stream;
  // Built before the timing starts. The frames follow each other without regard to the blocks read
  // later.
  for (const std::string& envelope : MakeBurst()) stream += BuildFrame(envelope);

  engine::Runtime runtime;
  engine::Settings settings;
  CommonDataDispatcher& dispatcher = CommonDataDispatcher::GetInstance();
  dispatcher.SetHandler(EHeartBeat, &Take<proto::Int32Array2Data>);
  dispatcher.SetHandler(EInventoryItemList, &Take<proto::RoleInventoryItemData>);
  dispatcher.SetHandler(ERefreshTeamAllMember, &Take<proto::TeamData>);

  constexpr std::size_t kRead = 65536;  // what the socket hands over at once
  // One cutter serves all reads, since a frame may begin in one block and end in the next. The
  // last block is shorter where fewer than 65536 bytes are left.
  FrameCutter cutter;
  for (auto _ : state) {
    for (std::size_t at = 0; at < stream.size(); at += kRead) {
      dispatcher.EnqueueFrames(cutter, std::string_view(stream).substr(at, kRead));
    }
    dispatcher.DrainQueue();
  }
  // Runs while the runtime and the settings still exist, as these locals go only after it.
  ReleaseSingletons();
}
BENCHMARK(DispatchOurs)->Name("dispatch/ours")->Unit(benchmark::kMillisecond);

void DispatchBare(benchmark::State& state) {
  const std::vector<std::string> burst = MakeBurst();
  for (auto _ : state) {
    for (const std::string& bytes : burst) {
      proto::CommonData envelope;
      envelope.ParseFromString(bytes);
      switch (envelope.data_type()) {
        case EHeartBeat:
          Take<proto::Int32Array2Data>(envelope);
          break;
        case EInventoryItemList:
          Take<proto::RoleInventoryItemData>(envelope);
          break;
        // Stands for ERefreshTeamAllMember, the one kind left in the burst.
        default:
          Take<proto::TeamData>(envelope);
      }
    }
  }
}
BENCHMARK(DispatchBare)->Name("dispatch/bare")->Unit(benchmark::kMillisecond);
const Goal kDispatch = Goal::Ratio("dispatch", "dispatch/ours", "dispatch/bare", 1.5);

}  // namespace
}  // namespace game
