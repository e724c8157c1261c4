#pragma once

#include <string_view>

#include "engine/data/fields.h"
#include "engine/draw/sprite.h"
#include "engine/scene/component.h"
#include "engine/scene/handle.h"
#include "engine/text/colour.h"
#include "engine/text/vectors.h"

namespace engine {

class Image;
class Label;

enum class Key { kConfirm, kErase, kDelete, kLeft, kRight, kHome, kEnd };

// What the player can press. Input calls the hooks, and only while the control is interactable and
// active; points are those of the interface.
class Control : public Component {
 public:
  bool interactable() const { return interactable_; }
  void SetInteractable(bool interactable);
  // Whether it takes part at the moment.
  bool usable() const;

  virtual void OnDown(Vec2) {}
  virtual void OnDrag(Vec2) {}  // the held pointer has moved
  virtual void OnLeave() {}     // it is held, but no longer over this control
  virtual void OnUp(Vec2) {}
  virtual void OnClick() {}  // down and up on this control
  virtual void OnSelected(bool) {}
  virtual void OnKey(Key) {}
  virtual void OnText(std::string_view) {}
  virtual void OnComposing(std::string_view) {}  // all that an input method has not settled yet

  // False lets a press go through to what lies behind.
  virtual bool TakesPointer() const { return true; }
  // A slider keeps the pointer where a list would otherwise begin to scroll.
  virtual bool KeepsPointer() const { return false; }

  void ShowHeld(bool held);

  void OnCreate() override { ShowState(); }
  void OnActive(bool active) override;

  // How its image looks in a state; what is left out stays as it is.
  struct Look {
    Sprite sprite;
    Colour tint;
    Colour caption = {0, 0, 0, 0};
    Colour icon;

    FIELDS(sprite, tint, caption, icon)
  };

  template <class F>
  void Fields(F&& field) {
    field("interactable", interactable_);
    field("image", image_);
    field("caption", caption_);
    field("icon", icon_);
    field("pressed", pressed_look_);
    field("off", off_look_);
  }

 protected:
  void ShowState();
  virtual const Look& usual_look() const;

 private:
  bool interactable_ = true;
  bool held_ = false;
  Handle<Image> image_;  // when none is named, the one beside it
  Handle<Label> caption_;
  Handle<Image> icon_;  // on that image
  Look pressed_look_;
  Look off_look_;
};

}  // namespace engine
