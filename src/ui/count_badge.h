#pragma once

#include "engine/data/fields.h"
#include "engine/scene/component.h"
#include "engine/scene/handle.h"
#include "engine/scene/object.h"
#include "engine/text/format.h"
#include "engine/ui/label.h"

namespace game {

// How much waits behind a button or a tab; hidden while nothing does. Part "CountBadge".
class CountBadge : public engine::Component {
 public:
  void SetCount(int count) {
    number_->SetText(count > 99 ? "99+" : engine::Format("{0}", count));
    object().SetShown(count > 0);
  }

  FIELDS(number_)

 private:
  engine::Handle<engine::Label> number_;
};

}  // namespace game
