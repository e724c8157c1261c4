#pragma once

#include "engine/data/fields.h"
#include "engine/scene/component.h"
#include "engine/scene/handle.h"
#include "engine/ui/fitted.h"

namespace engine {

class Box;

// Makes a window onto a list or a long text as high as what it shows. Without a limit of its own it
// gets as high as its board, which grows with it, has room for.
class ContentHeight final : public Component, public Fitted {
 public:
  void FitContent() override;

  FIELDS(content_, least_, most_)

 private:
  // By how much its board may still grow.
  float RoomLeft() const;

  Handle<Box> content_;
  float least_ = 0;
  float most_ = 0;  // 0: no limit of its own
};

}  // namespace engine
