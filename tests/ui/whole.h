#pragma once

#include <gtest/gtest.h>

#include "engine/scene/object.h"
#include "engine/ui/box.h"
#include "engine/ui/button.h"
#include "engine/ui/label.h"
#include "engine/ui/screen.h"

namespace game {

// Every text of a view has room, nothing leaves the screen, and a finger hits every button.
inline void ExpectWhole(const engine::Object& view) {
  constexpr float kSmallestTarget = 96;
  constexpr float kRounding = 0.1f;
  const auto fits = [](const engine::Rect& inner, const engine::Rect& outer) {
    return inner.x >= outer.x - kRounding && inner.y >= outer.y - kRounding &&
           inner.x + inner.width <= outer.x + outer.width + kRounding &&
           inner.y + inner.height <= outer.y + outer.height + kRounding;
  };
  const engine::Box* box = view.Find<engine::Box>();
  if (!view.shown() || !box) return;
  EXPECT_TRUE(fits(box->world_rect(), engine::Screen::Get().rect())) << view.name();
  if (const auto* label = view.Find<engine::Label>()) {
    const engine::Vec2 text = label->layout().size();
    EXPECT_LE(text.x, box->size().x + kRounding) << label->text();
    EXPECT_LE(text.y, box->size().y + kRounding) << label->text();
  }
  if (view.Find<engine::Button>()) {
    EXPECT_GE(std::min(box->size().x, box->size().y), kSmallestTarget) << view.name();
  }
  if (box->clips()) return;  // what is scrolled may be of any height
  for (std::size_t i = 0; i < view.child_count(); ++i) ExpectWhole(view.child(i));
}

}  // namespace game
