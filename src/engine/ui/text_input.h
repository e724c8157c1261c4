#pragma once

#include <cstddef>
#include <string>
#include <string_view>

#include "engine/data/fields.h"
#include "engine/scene/event.h"
#include "engine/ui/control.h"

namespace engine {

class Box;
class Label;

// A text that the player types. It is edited from a press on it until the confirm key or until
// another control is selected. A number takes digits alone; it is marked at first, and the first
// key takes its place.
class TextInput : public Control {
 public:
  Event<const std::string&> on_change;       // with each key that changes it
  Event<const std::string&> on_submit;       // by the confirm key
  Event<const std::string&> on_end_editing;  // however it ended

  // Without what an input method is still composing: that becomes text when it is settled or the
  // field is left.
  const std::string& text() const { return text_; }
  // Tells nobody; any characters will do.
  void SetText(std::string_view text);

  bool editing() const { return editing_; }
  // Lets the player type without a tap on it. A listener of on_submit that has no use for the text
  // yet lets him type on.
  void Edit();

  // Most characters that can be typed, those beyond 16 bits counting twice; 0 for any number.
  std::size_t limit = 0;

  // What stands there while the text is empty.
  Label* placeholder() const { return placeholder_.get(); }

  void OnClick() override;
  void OnSelected(bool selected) override;
  void OnKey(Key key) override;
  void OnText(std::string_view text) override;
  void OnComposing(std::string_view text) override;
  void OnCreate() override;

  FIELDS_OF(Control, text_, number_, label_, placeholder_, caret_)

 private:
  bool StopEditing();  // if it was edited; tells nobody
  void Settle();
  bool EraseMarked();
  void ShowText();

  std::string text_;
  std::size_t caret_place_ = 0;  // in bytes, between whole characters
  std::string composed_;         // shown there
  bool editing_ = false;
  bool number_ = false;
  bool marked_ = false;  // all of it
  float caret_width_ = 0;
  Handle<Label> label_;
  Handle<Label> placeholder_;
  Handle<Box> caret_;
};

}  // namespace engine
