#pragma once

namespace engine {

class Views;

// Makes the components that draw and move the world known to view files.
void RegisterDrawing(Views& views);

}  // namespace engine
