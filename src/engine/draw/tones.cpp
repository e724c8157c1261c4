/*
 * Swaps a colour for the tone listed for it on a panel or a card. ToneOn looks it up in a table
 * that LoadTones reads once; without a file or an entry the colour stays.
 */
#include "engine/draw/tones.h"

#include <map>
#include <string>
#include <utility>

#include "engine/data/files.h"
#include "engine/data/read.h"

namespace engine {
namespace {

using Tones = std::pair<Colour, Colour>;  // on a panel, on a card

std::map<std::string, Tones> LoadTones(const std::string& file) {
  std::map<std::string, Tones> tones;
  const Document document = Document::Load(file);
  const Source source = document.source();
  for (std::size_t i = 0; i < source.size(); ++i) {
    Read(source.MemberAt(i), tones[std::string(source.MemberName(i))]);
  }
  return tones;
}

}  // namespace

Colour ToneOn(Ground ground, const Colour& colour) {
  if (!Files::exists()) return colour;
  const std::string file = Files::Get().Find("art", "tones", ".json");
  if (file.empty()) return colour;
  static const std::map<std::string, Tones> tones = LoadTones(file);
  // The key is six hex digits without alpha, so one entry serves every transparency, and the
  // caller's alpha is put back below.
  const auto known = tones.find(Colour{colour.r, colour.g, colour.b}.ToHex().substr(0, 6));
  if (known == tones.end()) return colour;
  Colour tone = ground == Ground::kCard ? known->second.second : known->second.first;
  tone.a = colour.a;
  return tone;
}

}  // namespace engine
