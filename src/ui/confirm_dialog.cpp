/*
 * Collects yes-or-no questions, shows them one at a time and runs the action of the answer. A
 * chain fills asked_; Show takes it out and either opens it or puts it into waiting_. The question
 * on screen lives in open_, and closing or answering it brings up the next one. Both buttons go
 * through Answer, which closes the question before its action runs.
 */
#include "ui/confirm_dialog.h"

#include <algorithm>

#include "base/value_animation.h"
#include "core/text/language.h"
#include "engine/scene/class_name.h"
#include "engine/text/format.h"
#include "engine/ui/input.h"

namespace game {

template <class T>
void QuestionDialog<T>::InitDialog() {
  btOk->on_click.Add({this, &QuestionDialog::OnOkClicked});
  btCancel->on_click.Add({this, &QuestionDialog::OnCancelClicked});
}

// Starts from an empty question, so that nothing is left over from a chain that never reached
// Show.
template <class T>
T& QuestionDialog<T>::Create() {
  asked_ = {};
  return self();
}

template <class T>
T& QuestionDialog<T>::SetTitle(std::string_view text) {
  asked_.title = text;
  return self();
}

template <class T>
T& QuestionDialog<T>::SetContent(std::string_view text) {
  asked_.text = text;
  return self();
}

// An empty action is not added and its delay is dropped with it, so OK can then be pressed at
// once.
template <class T>
T& QuestionDialog<T>::AddOkButton(engine::Action<> action, int delayMs) {
  if (action) {
    asked_.okEvent.Add(std::move(action));
    asked_.okDelay = delayMs;
  }
  return self();
}

template <class T>
T& QuestionDialog<T>::AddCancelButton(engine::Action<> action) {
  if (action) asked_.cancelEvent.Add(std::move(action));
  return self();
}

template <class T>
T& QuestionDialog<T>::SetScreen(const engine::Object& screen) {
  asked_.screen = screen;
  return self();
}

template <class T>
T& QuestionDialog<T>::SetInvitation(std::int32_t messageId) {
  asked_.invitation = messageId;
  return self();
}

template <class T>
void QuestionDialog<T>::Show() {
  Question question = std::exchange(asked_, {});
  // An earlier invitation by the same message has to go, unless it is the very same question. That
  // one is spared, and while a question is open Queue drops the new copy instead.
  if (question.invitation != 0) {
    CloseAll([&](const Question& other) {
      return other.invitation == question.invitation && !other.IsSame(question);
    });
  }
  if (IsOpen()) {
    Queue(std::move(question));
  } else {
    Open(std::move(question));
  }
}

// What an answer does can't be compared; the same words with the same choice mean the same.
template <class T>
bool QuestionDialog<T>::Question::IsSame(const Question& other) const {
  return title == other.title && text == other.text && screen == other.screen &&
         cancelEvent.empty() == other.cancelEvent.empty();
}

// Needs an open question, as it reads open_ unchecked. Invitations go to the end, others before
// the first invitation: with A, B and invitation X waiting, a new C gives A, B, C, X.
template <class T>
void QuestionDialog<T>::Queue(Question question) {
  const auto isSame = [&](const Question& other) { return question.IsSame(other); };
  if (isSame(*open_) || std::ranges::any_of(waiting_, isSame)) return;
  const auto isInvitation = [](const Question& other) { return other.invitation != 0; };
  const auto place =
      isInvitation(question) ? waiting_.end() : std::ranges::find_if(waiting_, isInvitation);
  waiting_.insert(place, std::move(question));
}

template <class T>
template <class IsOver>
void QuestionDialog<T>::CloseAll(IsOver isOver) {
  // The waiting ones go first. Otherwise Hide could open one of them that is over as well.
  std::erase_if(waiting_, isOver);
  if (open_ && isOver(*open_)) Hide();
}

template <class T>
void QuestionDialog<T>::CloseThoseAbout(const engine::Object& screen) {
  CloseAll([&screen](const Question& question) { return question.screen == &screen; });
}

template <class T>
void QuestionDialog<T>::Hide() {
  if (!open_) return;
  Close();
  OpenNext();
}

template <class T>
void QuestionDialog<T>::Answer(engine::Event<> Question::*actions) {
  if (!open_) return;
  // Moved out because Close destroys the question that holds it. The action fires while nothing is
  // open, so a question that it asks opens at once, and OpenNext then leaves the waiting ones
  // where they are.
  const engine::Event<> chosen = std::move((*open_).*actions);
  Close();
  chosen.Fire();
  OpenNext();
}

// The question is dropped before the object hides, because hiding calls CloseQuestionsAbout, which
// can lead back into CloseAll. With open_ empty, that finds nothing to close a second time.
template <class T>
void QuestionDialog<T>::Close() {
  open_.reset();
  BaseDialog<T>::Hide();
}

template <class T>
void QuestionDialog<T>::OpenNext() {
  // The action of an answer may have opened a question of its own, which must not be replaced.
  if (IsOpen() || waiting_.empty()) return;
  Question next = std::move(waiting_.front());
  waiting_.pop_front();
  Open(std::move(next));
  engine::Input::Get().HoldBack(this->object(), /*is_foreseen=*/false);
}

template <class T>
void QuestionDialog<T>::Open(Question question) {
  open_ = std::move(question);
  txTitle->SetText(open_->title);
  txContent->SetText(open_->text);

  constexpr float kStep = 0.5f;
  // From milliseconds: 3000 gives a countdown that starts at 3 seconds.
  const float seconds = static_cast<float>(open_->okDelay) / 1000;
  ValueAnimationSupport& animations = ValueAnimationSupport::GetInstance();
  if (seconds > 0) {
    animations.Value2Value(seconds, 0, kStep, seconds, {this, &QuestionDialog::OnCountDownStep},
                           engine::ClassName<T>());
  } else {
    // A countdown left from an earlier question would go on calling OnCountDownStep and lock OK
    // again.
    animations.StopExecute(engine::ClassName<T>());
    OnCountDownStep(0);
  }

  BaseDialog<T>::Show();
  // Comes last, when both texts are set and the dialog is shown.
  content->Rebuild();
}

// Only a value of exactly 0 unlocks OK and shows the bare word; at 3 the button reads 确定(3).
template <class T>
void QuestionDialog<T>::OnCountDownStep(float seconds) {
  const std::string_view word = Word("确定");
  btOk->SetInteractable(seconds == 0);
  txOk->SetText(seconds == 0 ? std::string(word) : engine::Format("{0}({1:0})", word, seconds));
}

static ConfirmDialog& Prepare(std::string_view question, engine::Action<> ok, int delayMs) {
  return ConfirmDialog::GetInstance()
      .Create()
      .SetTitle(Word("提示"))
      .SetContent(question)
      .AddOkButton(std::move(ok), delayMs);
}

void Ask(std::string_view question, engine::Action<> ok, int delayMs) {
  Prepare(question, std::move(ok), delayMs).Show();
}

void Ask(const engine::Component& screen, std::string_view question, engine::Action<> ok,
         int delayMs) {
  Prepare(question, std::move(ok), delayMs).SetScreen(screen.object()).Show();
}

// Every dialog that hides comes through here, so it asks first whether a ConfirmDialog exists at
// all.
void CloseQuestionsAbout(const engine::Object& screen) {
  if (ConfirmDialog::IsInitialized()) ConfirmDialog::GetInstance().CloseThoseAbout(screen);
}

// The members are defined in this file and the header declares both instances extern, so they have
// to be instantiated here.
template class QuestionDialog<ConfirmDialog>;
template class QuestionDialog<WaringConfirmDialog>;

}  // namespace game
