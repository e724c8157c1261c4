#pragma once

#include "engine/data/fields.h"
#include "engine/scene/component.h"
#include "engine/scene/handle.h"
#include "engine/scene/object.h"
#include "engine/ui/box.h"
#include "engine/ui/scroll_view.h"

namespace game {

// Says how a list is: asked for, empty, or with more below. It looks at the list by itself; only
// that an answer is awaited must be told. Stands in the parts "ScrollList" and "GridList".
class ListState : public engine::Component {
 public:
  // True when the request goes out, false when its answer has come.
  void SetAsking(bool asking) { awaited_ = asking; }
  // Another page is read from its first row.
  void ScrollToTop() { list_->SetPosition(1); }

  void OnFrame() override;

  FIELDS(list_, asking_, empty_, bar_, knob_)

 private:
  bool awaited_ = false;
  engine::Handle<engine::ScrollView> list_;
  engine::Handle<engine::Object> asking_;
  engine::Handle<engine::Object> empty_;
  engine::Handle<engine::Object> bar_;
  engine::Handle<engine::Box> knob_;
};

}  // namespace game
