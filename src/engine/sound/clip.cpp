#include "engine/sound/clip.h"

#include "engine/data/source.h"

namespace engine {

void Read(const Source& source, Clip& value) {
  value.name = source.Text();
}

}  // namespace engine
