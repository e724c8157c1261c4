#pragma once

#include "engine/data/members.h"
#include "engine/text/colour.h"

namespace engine {

// What a text stands on: a dark panel or a light card.
enum class Ground { kPanel, kCard };

constexpr auto Members(Ground) {
  return std::to_array<Member<Ground>>({{"panel", Ground::kPanel}, {"card", Ground::kCard}});
}

// Some colours that texts carry can't be read on every ground. art/tones.json gives the tone of
// each for both; any other colour stays as it is.
Colour ToneOn(Ground ground, const Colour& colour);

}  // namespace engine
