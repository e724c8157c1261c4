/*
 * Turns the two flags of a control, interactable and held, into the looks of its caption, icon and
 * image. Every change of a flag here ends in ShowState, which chooses afresh from both.
 */
#include "engine/ui/control.h"

#include "engine/scene/object.h"
#include "engine/ui/image.h"
#include "engine/ui/input.h"
#include "engine/ui/label.h"

namespace engine {

void Control::SetInteractable(bool interactable) {
  interactable_ = interactable;
  ShowState();
}

bool Control::usable() const {
  return interactable_ && object().active();
}

void Control::OnActive(bool active) {
  if (active) return;
  ShowHeld(false);
  if (Input::exists()) Input::Get().Forget(*this);
}

void Control::ShowHeld(bool held) {
  held_ = held;
  ShowState();
}

const Control::Look& Control::usual_look() const {
  static const Look kPlain;
  return kPlain;
}

void Control::ShowState() {
  const Look& usual = usual_look();
  // Off wins over held. A caption of alpha 0 or an empty sprite counts as not given and comes from
  // the usual look.
  const Look& look = !interactable_ ? off_look_ : held_ ? pressed_look_ : usual;
  if (caption_) caption_->ShowState(look.caption.a > 0 ? look.caption : usual.caption);
  if (icon_) icon_->ShowState({}, look.icon);
  Image* image = image_ ? image_.get() : object().Find<Image>();
  if (image) image->ShowState(look.sprite ? look.sprite : usual.sprite, look.tint);
}

}  // namespace engine
