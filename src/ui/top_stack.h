#pragma once

#include <vector>

#include "base/key_values.h"
#include "engine/data/fields.h"
#include "engine/scene/component.h"
#include "engine/scene/handle.h"
#include "engine/ui/box.h"
#include "engine/ui/fitted.h"

namespace game {

// What the top of the screen tells over a fight: the party, how the fight stands, what was gained.
// Each belongs to a screen of its own; here they are rows of one stack. A row stands right below
// what is shown of the rows before it, and the first one stays where its view has put it.
class TopStack : public engine::Component, public engine::Fitted {
 public:
  void FitContent() override;

  FIELDS(spacing_, rows_)

 private:
  float spacing_ = 0;
  // From the top. Those with the same number stand in the same row.
  std::vector<KeyValue<int, engine::Handle<engine::Box>>> rows_;
};

}  // namespace game
