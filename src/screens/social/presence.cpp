/*
 * Colours a player's row by whether he is online, with white-grey tones in place of full colour
 * when he is not.
 */
#include "screens/social/presence.h"

#include "engine/scene/object.h"

namespace game {

void ShowPresence(bool isOnline, engine::Image& lamp, engine::Image& picture, engine::Button& row) {
  // The hue is a fraction of the circle, about 0.22. Offline, saturation 0 turns the lamp grey.
  constexpr float kGreen = 80 / 360.0f;
  lamp.SetColour(isOnline ? engine::Colour::FromHsv(kGreen, 0.8f, 1)
                          : engine::Colour::FromHsv(kGreen, 0, 0.8f));
  picture.SetColour(isOnline ? engine::Colour() : engine::Colour{0.55f, 0.55f, 0.6f, 1});
  row.object().Find<engine::Image>()->SetColour(isOnline ? engine::Colour()
                                                         : engine::Colour{0.9f, 0.79f, 0.66f, 1});
}

}  // namespace game
