#pragma once

#include <string_view>

#include "engine/data/fields.h"
#include "engine/scene/component.h"
#include "engine/scene/handle.h"
#include "engine/scene/object.h"
#include "engine/ui/box.h"
#include "engine/ui/label.h"
#include "engine/ui/scroll_view.h"

namespace game {

// Says how a list is: asked for, empty, or with more below. It looks at the list by itself; what
// becomes of a request, ReliableRequestManager tells. Stands in the parts "ScrollList" and
// "GridList".
class ListState : public engine::Component {
 public:
  // True when the request goes out, false when its answer has come.
  void SetAsking(bool asking);
  // The answer will be another page, to be read from its first row. The last one goes out of sight.
  void TurnPage();
  // The request had no answer: an empty list is no news then.
  void GiveUp();
  // In place of what its view says of an empty list.
  void SayWhenEmpty(std::string_view text);

  void OnActive(bool) override { isLong_ = false; }
  void OnFrame() override;

  FIELDS(list_, asking_, empty_, failed_, bar_, knob_)

 private:
  engine::Object& rows() const { return list_->content()->object(); }

  bool awaited_ = false;
  double askedAt_ = 0;  // by the real clock
  bool hasFailed_ = false;
  bool isLong_ = false;  // what has just opened may not be laid out yet, and only seem so
  engine::Handle<engine::ScrollView> list_;
  engine::Handle<engine::Object> asking_;
  engine::Handle<engine::Label> empty_;
  engine::Handle<engine::Object> failed_;
  engine::Handle<engine::Object> bar_;
  engine::Handle<engine::Box> knob_;
};

}  // namespace game
