/*
 * Reads a clip as its bare name, and reports one that has neither a .wav nor an .ogg; while no
 * Files exists the name goes unchecked.
 */
#include "engine/sound/clip.h"

#include "engine/data/files.h"
#include "engine/data/source.h"

namespace engine {

void Read(const Source& source, Clip& value) {
  const std::string& name = source.Text();
  const auto has = [&](std::string_view ending) {
    return !Files::Get().Find("art", name, ending).empty();
  };
  if (Files::exists() && !has(".wav") && !has(".ogg")) {
    source.Fail("there is no sound \"" + name + "\"");
  }
  value.name = name;
}

}  // namespace engine
