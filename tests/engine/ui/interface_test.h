/*
 * Gives interface tests a runtime, views, a screen and an input of their own, with helpers that
 * build a tree from JSON, find its parts and press on them. Pressing and letting go take one step
 * each.
 */
#pragma once

#include <gtest/gtest.h>

#include <string>

#include "engine/data/files.h"
#include "engine/data/views.h"
#include "engine/scene/runtime.h"
#include "engine/ui/box.h"
#include "engine/ui/input.h"
#include "engine/ui/register.h"
#include "engine/ui/screen.h"

namespace engine {

constexpr char kField[] = R"({"name": "field", "Box": {"size": [600, 96]},
    "TextInput": {"label": "text", "placeholder": "hint", "caret": "caret"}, "children": [
      {"name": "hint", "Box": {"anchors": "fill"}, "Label": {"text": "name"}},
      {"name": "text", "Box": {"anchors": "fill"}, "Label": {"markup": false, "wrap": false},
       "children": [{"name": "caret", "Box": {"size": [3, 48]}}]}]})";

// An interface without a canvas, on a screen of 1080 x 1920, so that a design pixel is a pixel.
class InterfaceTest : public testing::Test {
 protected:
  InterfaceTest() { RegisterInterface(views); }

  Object& Show(const std::string& json) { return views.Parse("Test", json).Copy(); }

  template <class T>
  static T& Part(const Object& root, std::string_view name) {
    // Name and type must both be there in the tree, as the pointers are followed directly.
    return *root.FindChild(name)->Find<T>();
  }

  static Vec2 PixelOf(const Object& object) {
    // This is where its pivot lies, which need not be the middle.
    const Vec3 at = object.world_position();
    return Screen::Get().ToPixels({at.x, at.y});
  }
  void PressOn(const Object& object) {
    input.PressAt(PixelOf(object));
    runtime.Step();
  }
  void Release() {
    input.Release();
    runtime.Step();
  }

  // Built in this order and taken down in reverse; the constructor's body runs once all five
  // exist.
  Files files{GAME_ROOT};
  Runtime runtime;
  Views views;
  Screen screen;
  Input input;
};

}  // namespace engine
