#pragma once

namespace engine {

class Views;

// Makes the components of the interface known to view files.
void RegisterInterface(Views& views);

}  // namespace engine
