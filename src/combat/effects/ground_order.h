#pragma once

#include <vector>

#include "engine/data/fields.h"
#include "engine/draw/sprite_view.h"
#include "engine/scene/component.h"
#include "engine/scene/handle.h"
#include "engine/text/vectors.h"

namespace game {

// Gives something that stands on the map its place among all others: what stands lower is drawn
// over what stands higher. The draw orders of the world, from below: the ground at -1000, shadows
// and marks on it up to -600, then all that stands, around 0, with its bar; effects from 1000,
// labels from 3000 and numbers from 9000, which no night darkens.
class GroundOrder : public engine::Component {
 public:
  void OnCreate() override { OnMove(); }
  void OnMove() override;

  // Draws the figure beside its place, which stays what it is.
  void SetBeside(engine::Vec2 beside);
  engine::Vec2 beside() const { return beside_; }
  // Whether its figure covers the point.
  bool Covers(engine::Vec2 point) const;

  // Draws it as if it stood so much higher, behind somebody who really does.
  void StepBack(float height);

  // Draws its marks over the feet of those right before it, but over no face.
  void SetMarksForward(bool forward);

  engine::Handle<engine::SpriteView> drawn;
  std::vector<engine::Handle<engine::SpriteView>> marks;  // over it, one on the other, as its bar
  engine::Handle<engine::Object> figure;  // what moves with it; none for who is always in place
  engine::Vec2 room = {1, 0.95f};         // how far from its middle no other should be drawn
  float middle = 0;                       // how high that is above its place

  float back = 0;  // how far it steps back, so that it hides nobody

  FIELDS(drawn, marks, figure, room, middle, back)

 private:
  engine::Vec2 beside_;
  float steppedBack_ = 0;
  bool marksForward_ = false;
};

}  // namespace game
