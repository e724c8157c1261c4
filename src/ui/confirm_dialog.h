#pragma once

#include <cstdint>
#include <deque>
#include <optional>
#include <string>
#include <string_view>

#include "engine/data/fields.h"
#include "engine/scene/event.h"
#include "engine/scene/handle.h"
#include "engine/ui/box.h"
#include "engine/ui/button.h"
#include "engine/ui/label.h"
#include "ui/base_dialog.h"

namespace game {

// Asks the player for a yes or no, in one chain:
//   ConfirmDialog::GetInstance()
//       .Create()
//       .SetTitle(language.GetWord("提示"))
//       .SetContent(language.GetWord("确定要退出公会吗?"))
//       .AddOkButton({this, &GuildInfoDialog::Leave}, 3000)
//       .Show();
// Each chain is a question of its own; one asked while another is open waits until that one is
// closed, and one that is open or waiting already is not asked again. An action may ask the next
// question. Texts come in the player's language.
template <class T>
class QuestionDialog : public BaseDialog<T> {
 public:
  engine::Handle<engine::Label> txTitle;
  engine::Handle<engine::Label> txContent;
  engine::Handle<engine::Button> btOk;
  engine::Handle<engine::Label> txOk;
  engine::Handle<engine::Button> btCancel;
  engine::Handle<engine::Box> content;

  T& Create();
  T& SetTitle(std::string_view text);
  T& SetContent(std::string_view text);
  // OK can be pressed only after the delay, which is counted down on the button.
  T& AddOkButton(engine::Action<> action, int delayMs);
  T& AddCancelButton(engine::Action<> action);
  // It is about what this screen shows, and closes with it.
  T& SetScreen(const engine::Object& screen);
  // Another player asks, by the message of this id. Such a question waits behind all those of the
  // game itself. The answer names nobody and so means who asked last: his question closes the one
  // before.
  T& SetInvitation(std::int32_t messageId);

  void Show() override;
  // Closes the open question without an answer.
  void Hide() override;
  void CloseThoseAbout(const engine::Object& screen);

  FIELDS(txTitle, txContent, btOk, txOk, btCancel, content)

 protected:
  void InitDialog() override;

 private:
  struct Question {
    std::string title;
    std::string text;
    engine::Event<> okEvent;
    engine::Event<> cancelEvent;
    int okDelay = 0;
    engine::Handle<const engine::Object> screen;
    std::int32_t invitation = 0;

    bool IsSame(const Question& other) const;
  };

  void OnOkClicked() { Answer(&Question::okEvent); }
  void OnCancelClicked() { Answer(&Question::cancelEvent); }
  void OnCountDownStep(float seconds);
  void Answer(engine::Event<> Question::*actions);
  // The start step may have hidden one that was asked before it.
  bool IsOpen() const { return open_ && this->object().shown(); }
  void Open(Question question);
  void Queue(Question question);
  void OpenNext();
  template <class IsOver>
  void CloseAll(IsOver isOver);
  void Close();
  T& self() { return static_cast<T&>(*this); }

  Question asked_;  // being put together
  std::deque<Question> waiting_;
  std::optional<Question> open_;
};

class ConfirmDialog : public QuestionDialog<ConfirmDialog> {};

// The same in a look that warns, for what can't be undone.
class WaringConfirmDialog : public QuestionDialog<WaringConfirmDialog> {};

// The everyday question, with nothing to do on "no".
void Ask(std::string_view question, engine::Action<> ok, int delayMs = 0);
// The same about what a screen shows, such as the fight that it tells of.
void Ask(const engine::Component& screen, std::string_view question, engine::Action<> ok,
         int delayMs = 0);

extern template class QuestionDialog<ConfirmDialog>;
extern template class QuestionDialog<WaringConfirmDialog>;

}  // namespace game
