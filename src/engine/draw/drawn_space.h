#pragma once

#include "engine/scene/object.h"

namespace engine {

class Canvas;

// Where an object is seen. What goes in steps is drawn on its way between the last two, and so that
// it lies on whole pixels with all that hangs on it: else its parts would tremble.
Object::Space DrawnSpace(const Object& object, const Canvas& canvas);

}  // namespace engine
