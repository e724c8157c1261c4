/*
 * Compares a message's whole trip, from body to bytes and back, with frames and without. Ours
 * builds an envelope, frames it, cuts it out again and parses in two steps; Bare leaves out the
 * frame and the cutter. Building the envelope is timed on both sides, while the bodies are made
 * beforehand.
 */
#include <benchmark/benchmark.h>

#include <optional>
#include <string>

#include "goal.h"
#include "proto/frames.h"
#include "proto/mixed_messages.h"
#include "proto/parse.h"

// What the frames add to the work of the message library. Both ways send the same three envelopes.

namespace game {
namespace {

template <class Body>
void Ours(MessageIds id, const Body& body, FrameCutter& cutter) {
  cutter.Add(BuildFrame(BuildEnvelope(id, body)));
  // Next must yield an envelope here: exactly one whole frame has just gone in. Taking it out
  // leaves the shared cutter empty for the next message.
  const std::optional<proto::CommonData> envelope = Parse<proto::CommonData>(*cutter.Next());
  benchmark::DoNotOptimize(Parse<Body>(envelope->data()));
}

template <class Body>
void Bare(MessageIds id, const Body& body) {
  proto::CommonData envelope;
  envelope.ParseFromString(BuildEnvelope(id, body));
  Body received;
  // The body lies as bytes inside the envelope, so it can be parsed only after that.
  received.ParseFromString(envelope.data());
  benchmark::DoNotOptimize(received);
}

void EnvelopeOurs(benchmark::State& state) {
  const Bodies bodies = MakeBodies();
  FrameCutter cutter;
  for (auto _ : state) {
    Ours(EHeartBeat, bodies.numbers, cutter);
    Ours(EInventoryItemList, bodies.items, cutter);
    Ours(ERefreshTeamAllMember, bodies.team, cutter);
  }
}
BENCHMARK(EnvelopeOurs)->Name("envelope/ours");

void EnvelopeBare(benchmark::State& state) {
  const Bodies bodies = MakeBodies();
  for (auto _ : state) {
    Bare(EHeartBeat, bodies.numbers);
    Bare(EInventoryItemList, bodies.items);
    Bare(ERefreshTeamAllMember, bodies.team);
  }
}
BENCHMARK(EnvelopeBare)->Name("envelope/bare");
const Goal kEnvelope = Goal::Ratio("envelope", "envelope/ours", "envelope/bare", 1.3);

}  // namespace
}  // namespace game
