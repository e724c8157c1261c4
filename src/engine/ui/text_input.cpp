/*
 * Edits a text in UTF-8 and shows it with a caret, a placeholder and what an input method is
 * composing. caret_place_ counts bytes and has to stand at the start of a character or at the end
 * of text_. Composed text stays apart in composed_ until Settle() puts it in. OnClick() begins the
 * editing; confirming or losing the selection ends it. Handlers change this state first and then
 * call ShowText(), which derives the whole picture from it.
 */
#include "engine/ui/text_input.h"

#include <algorithm>
#include <utility>

#include "engine/scene/object.h"
#include "engine/text/texts.h"
#include "engine/ui/box.h"
#include "engine/ui/image.h"
#include "engine/ui/input.h"
#include "engine/ui/label.h"

namespace engine {

namespace {

// In UTF-8, the bytes after the first of a character have the form 10xxxxxx.
bool ContinuesCharacter(char byte) {
  return (static_cast<unsigned char>(byte) & 0xC0) == 0x80;
}

// In "aé", which has three bytes, this steps from 3 over 2 to 1. At 0 it stays.
std::size_t Before(const std::string& text, std::size_t place) {
  while (place > 0 && ContinuesCharacter(text[--place])) {
  }
  return place;
}

std::size_t Behind(const std::string& text, std::size_t place) {
  if (place < text.size()) ++place;
  while (place < text.size() && ContinuesCharacter(text[place])) ++place;
  return place;
}

// The full-width ones of East Asian keyboards, too.
std::string DigitsOf(std::string_view text) {
  constexpr char32_t kFullWidth = U'０' - U'0';
  std::string digits;
  for (char32_t character : Characters(text)) {
    if (character >= U'０' && character <= U'９') character -= kFullWidth;
    if (character >= U'0' && character <= U'9') AppendCharacter(digits, character);
  }
  return digits;
}

}  // namespace

void TextInput::OnCreate() {
  Control::OnCreate();
  if (caret_) caret_width_ = caret_->size().x;
  ShowText();
}

void TextInput::SetText(std::string_view text) {
  text_ = text;
  caret_place_ = text_.size();
  // A number set during editing is marked as a whole, so the next digit replaces it.
  marked_ = number_ && editing_;
  ShowText();
}

void TextInput::OnClick() {
  // The first tap marks a number, a second one during editing takes the mark away.
  marked_ = number_ && !editing_;
  if (editing_) return ShowText();
  editing_ = true;
  caret_place_ = text_.size();
  ShowText();
  Input::Get().StartTyping(Box::Of(*this).world_rect());
}

void TextInput::Edit() {
  Input::Get().Select(this);
  OnClick();
}

void TextInput::OnSelected(bool selected) {
  // StopEditing() is false if confirming has ended the editing already, so the end isn't told
  // twice.
  if (!selected && StopEditing()) on_end_editing.Fire(std::string(text_));
}

bool TextInput::StopEditing() {
  if (!editing_) return false;
  // Must come before editing_ is cleared, since OnText() ignores what comes after that.
  Settle();
  editing_ = marked_ = false;
  ShowText();
  Input::Get().StopTyping();
  return true;
}

void TextInput::Settle() {
  // Emptied before OnText() runs, or ShowText() would show the composed part twice.
  if (!composed_.empty()) OnText(std::exchange(composed_, {}));
}

bool TextInput::EraseMarked() {
  if (!std::exchange(marked_, false)) return false;
  text_.clear();
  caret_place_ = 0;
  return true;
}

void TextInput::OnText(std::string_view typed) {
  if (!editing_) return;
  const std::string digits = number_ ? DigitsOf(typed) : std::string();
  std::string_view text = number_ ? digits : typed;
  // Leaves before the mark is erased: a letter typed into a number field doesn't clear the number.
  if (text.empty()) return;
  EraseMarked();
  // With a limit of 5 and 3 units there, 2 more fit. The inner min keeps the difference from
  // falling below zero, as SetText() may have set a longer text.
  if (limit > 0) text = Utf16Prefix(text, limit - std::min(limit, Utf16Length(text_)));
  text_.insert(caret_place_, text);
  caret_place_ += text.size();
  ShowText();
  on_change.Fire(std::string(text_));
}

void TextInput::OnComposing(std::string_view text) {
  if (!editing_) return;
  composed_ = number_ ? DigitsOf(text) : text;
  if (!composed_.empty()) EraseMarked();
  ShowText();
}

void TextInput::OnKey(Key key) {
  if (!editing_) return;
  const std::string before = text_;
  switch (key) {
    case Key::kConfirm:
      // Comes first so that on_submit hears the composed part, too.
      StopEditing();
      on_submit.Fire(std::string(text_));
      // A listener to on_submit may have begun editing again, and then it hasn't ended.
      if (!editing_) on_end_editing.Fire(std::string(text_));
      return;
    case Key::kErase: {
      if (EraseMarked()) break;
      const std::size_t from = Before(text_, caret_place_);
      text_.erase(from, caret_place_ - from);
      caret_place_ = from;
      break;
    }
    case Key::kDelete:
      if (EraseMarked()) break;
      text_.erase(caret_place_, Behind(text_, caret_place_) - caret_place_);
      break;
    case Key::kLeft:
      caret_place_ = Before(text_, caret_place_);
      break;
    case Key::kRight:
      caret_place_ = Behind(text_, caret_place_);
      break;
    case Key::kHome:
      caret_place_ = 0;
      break;
    case Key::kEnd:
      caret_place_ = text_.size();
      break;
  }
  // Moving the caret lifts the mark but keeps the number.
  marked_ = false;
  ShowText();
  if (text_ != before) on_change.Fire(std::string(text_));
}

void TextInput::ShowText() {
  std::string text = text_;
  text.insert(caret_place_, composed_);
  if (placeholder_) placeholder_->object().SetShown(text.empty());
  if (!label_) return;
  label_->SetText(text);
  if (!caret_) return;
  caret_->object().SetShown(editing_);
  Box& room = Box::Of(*label_);
  Vec2 aside;
  if (editing_) {
    const Vec2 caret = label_->PlaceOf(caret_place_ + composed_.size());
    const Vec2 from = label_->PlaceOf(marked_ ? 0 : caret_place_);
    // The caret widens to cover what is marked or composed. If that began on an earlier line, it
    // covers the caret's line from the text's left edge.
    const float marked = caret.x - (from.y == caret.y ? from.x : label_->corner().x);
    caret_->SetSize({std::max(caret_width_, marked), caret_->size().y});
    caret_->SetCorner(caret - Vec2{marked, 0});
    if (Image* image = caret_->object().Find<Image>()) {
      image->ShowState({}, {1, 1, 1, marked > 0 ? 0.35f : 1});
    }
    // The text moves aside where the caret would leave the room.
    const Rect& rect = room.rect();
    const Vec2 size = {caret_width_, caret_->size().y};
    // In a room from 0 to 300, a caret 4 wide at 310 moves the text by -14.
    aside = {
        std::min(0.0f, rect.x + rect.width - size.x - caret.x),
        std::max(0.0f, rect.y - caret.y) + std::min(0.0f, rect.y + rect.height - size.y - caret.y)};
  }
  room.SetPosition(aside);
}

}  // namespace engine
