#pragma once

#include <functional>
#include <memory>
#include <string>

#include "engine/draw/canvas.h"
#include "engine/scene/component.h"

namespace game {

// Looks at a screen as the players do: opens it in every language on low, usual, high and squat
// phones, and writes what it looks like to build/pictures (name_cn.png, name_en.png, name_ru.png):
//
//   See("skins", dialog, [&] { dialog.Show(role, job); });
//
// Fails for a text that leaves its place or lies under another text or a button, and for a control
// that is too small for a finger or can't be reached; what lies under a board ("blocks": true) is
// meant to. `open` runs again each time; what needs more
// time than two steps takes it itself.
void See(
    const std::string& name, const engine::Component& screen,
    const std::function<void()>& open = [] {});

// From now on the game plays on a phone of this shape, which lives as long as the canvas.
std::unique_ptr<engine::Canvas> TakePhone(int width, int height);

}  // namespace game
