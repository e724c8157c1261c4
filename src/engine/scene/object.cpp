/*
 * Keeps a tree in which each object owns its children and components. Activity is pushed down at
 * once: SetActiveBelow settles the flags of a whole tree, and only then does the scene tell the
 * components. Place works the other way: a change merely marks the spaces below as unknown, and
 * space() works them out again from the parent when asked. Moving within the tree hands ownership
 * from Leave to Adopt or Scene::Add, while Destroy only queues the object for the scene.
 */
#include "engine/scene/object.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "engine/scene/scene.h"

namespace engine {
namespace {

auto PlaceOf(const Object& object, std::vector<std::unique_ptr<Object>>& siblings) {
  return std::find_if(siblings.begin(), siblings.end(),
                      [&](const auto& sibling) { return sibling.get() == &object; });
}

}  // namespace

Object::Object(std::string name) : name_(std::move(name)), life_(BeginLife()) {}

Object::~Object() {
  // What lies below goes first, so that components never outlive the object they stand on.
  children_.clear();
  components_.clear();
  // Does nothing when the scene has already ended this life, as it does before it frees a
  // destroyed tree.
  EndLife(life_);
}

void Object::SetShown(bool shown) {
  if (shown_ == shown || (shown && ending_)) return;
  shown_ = shown;
  // Outside the scene only the flag is kept; Adopt or Scene::Add works out the activity from it
  // later.
  if (!scene_) return;
  SetActiveBelow(!parent_ || parent_->active_);
  scene_->TellActivity(*this);
}

void Object::SetActiveBelow(bool parent_active) {
  active_ = scene_ && shown_ && parent_active;
  for (const auto& child : children_) child->SetActiveBelow(active_);
}

void Object::Destroy() {
  if (destroyed_) return;
  destroyed_ = true;
  if (scene_) scene_->destroyed_.push_back(this);
}

std::vector<std::unique_ptr<Object>>& Object::Siblings() {
  return parent_ ? parent_->children_ : scene_->tops_;
}

std::unique_ptr<Object> Object::Leave() {
  std::vector<std::unique_ptr<Object>>& siblings = Siblings();
  const auto place = PlaceOf(*this, siblings);
  // Moved out first, so that the erasing drops an empty pointer and not the object.
  std::unique_ptr<Object> self = std::move(*place);
  siblings.erase(place);
  parent_ = nullptr;
  return self;
}

void Object::SetParent(Object* parent) {
  if (parent == parent_ || (!parent && !scene_)) return;
  // Checked before anything changes, so a refused move leaves the tree as it was.
  for (const Object* above = parent; above; above = above->parent_) {
    if (above == this) throw std::logic_error("an object cannot stand below itself");
  }
  // Read before Leave clears the parent, from which it may still have to be worked out.
  const Space old = space();
  std::unique_ptr<Object> self = Leave();

  // The same place, turn and size in the world, told in the new parent's terms.
  const Space outer = parent ? parent->space() : Space();
  const float determinant = outer.a * outer.d - outer.b * outer.c;
  // An outer space squeezed to nothing cannot be inverted; the local values then stay as they are.
  // Otherwise an unturned object of world size 1 that goes below a parent of scale 2 gets a = 2 *
  // 1 / 4 = 0.5.
  if (determinant != 0) {
    const float a = (outer.d * old.a - outer.c * old.b) / determinant;
    const float b = (outer.a * old.b - outer.b * old.a) / determinant;
    const float c = (outer.d * old.c - outer.c * old.d) / determinant;
    const float d = (outer.a * old.d - outer.b * old.c) / determinant;
    const float width = std::hypot(a, b);
    const float height = std::hypot(c, d);
    // A mirrored one keeps its mirror on x, where figures have it.
    const float mirror = a * d - b * c < 0 ? -1.0f : 1.0f;
    // Without the mirror, a = -1, b = 0, c = 0, d = 1 would read as a turn of 180 degrees; with
    // it, the scale is (-1, 1) and the turn 0.
    scale_ = {width * mirror, height};
    turn_ = std::atan2(b * mirror, a * mirror) * 180.0f / std::numbers::pi_v<float>;
    position_ = outer.FromWorld(old.origin);
  }

  if (parent) {
    parent->Adopt(std::move(self));
  } else {
    scene_->Add(std::move(self));
  }
}

Object& Object::Adopt(std::unique_ptr<Object> child) {
  Object& added = *child;
  added.parent_ = this;
  children_.push_back(std::move(child));
  // The scene comes first, since SetActiveBelow counts nothing without a scene as active.
  added.EnterScene(scene_);
  added.ForgetSpace();
  added.SetActiveBelow(active_);
  if (scene_) scene_->TellActivity(added);
  return added;
}

void Object::EnterScene(Scene* scene) {
  if (scene_ == scene) return;
  scene_ = scene;
  // Destroyed while still outside, when there was no scene to queue it in.
  if (destroyed_) scene_->destroyed_.push_back(this);
  for (const auto& child : children_) child->EnterScene(scene);
}

void Object::MoveToFirst() {
  auto& siblings = Siblings();
  const auto place = PlaceOf(*this, siblings);
  // Of A, B, C, moving C gives C, A, B: the others keep their order.
  std::rotate(siblings.begin(), place, place + 1);
}

void Object::MoveToLast() {
  auto& siblings = Siblings();
  const auto place = PlaceOf(*this, siblings);
  std::rotate(place, place + 1, siblings.end());
}

Object* Object::FindChild(std::string_view name) const {
  for (const auto& child : children_) {
    if (child->name_ == name) return child.get();
    if (Object* found = child->FindChild(name)) return found;
  }
  return nullptr;
}

void Object::Attach(std::unique_ptr<Component> component) {
  component->object_ = this;
  components_.push_back(std::move(component));
  // Outside the scene nobody is told yet; TellActivity reaches the component when its tree comes
  // in.
  if (scene_) scene_->Tell(*components_.back());
}

void Object::SetPosition(const Vec3& position) {
  position_ = position;
  way_ = {};
  ForgetSpace();
  // By place, since a hook may add components.
  for (std::size_t i = 0; i < components_.size(); ++i) {
    if (components_[i]->moves_) components_[i]->OnMove();
  }
}

void Object::SetTurn(float degrees) {
  turn_ = degrees;
  ForgetSpace();
}

void Object::SetScale(const Vec2& scale) {
  scale_ = scale;
  ForgetSpace();
}

void Object::SetWorldPosition(const Vec3& position) {
  SetPosition(parent_ ? parent_->space().FromWorld(position) : position);
}

void Object::MoveTo(const Vec3& world_position) {
  const Vec3 way = world_position - this->world_position();
  SetWorldPosition(world_position);
  // Last, because SetPosition clears the way.
  SetWay({way.x, way.y});
}

void Object::SetWay(const Vec2& way) {
  // The first way turns this object into a walker, and those below have kept their old walker
  // along with their space.
  if (way_step_ == 0) ForgetSpace();
  way_ = way;
  way_step_ = Scene::Get().step();
}

Vec2 Object::way() const {
  // A way from an earlier step reads as none, so nobody has to reset it after each step.
  return way_step_ == Scene::Get().step() ? way_ : Vec2();
}

const Object* Object::walker() const {
  // Called for its side effect: it brings walker_ up to date.
  space();
  return walker_;
}

void Object::ForgetSpace() {
  // What lies below a place that is not known is not known either.
  if (!space_known_) return;
  space_known_ = false;
  for (const auto& child : children_) child->ForgetSpace();
}

const Object::Space& Object::space() const {
  if (space_known_) return space_;
  Space own;
  if (turn_ != 0) {
    const float angle = turn_ * std::numbers::pi_v<float> / 180.0f;
    const float cosine = std::cos(angle);
    const float sine = std::sin(angle);
    // A turn of 90 degrees with scale (2, 1) gives about a = 0, b = 2, c = -1, d = 0: the own x
    // axis points up and is twice as long.
    own = {cosine * scale_.x, sine * scale_.x, -sine * scale_.y, cosine * scale_.y, {}};
  } else {
    own = {scale_.x, 0, 0, scale_.y, {}};
  }
  if (parent_) {
    // Asking the parent first makes every space above known too, which ForgetSpace relies on when
    // it stops early, and makes the parent's walker_ valid below.
    const Space& outer = parent_->space();
    space_ = {outer.a * own.a + outer.c * own.b, outer.b * own.a + outer.d * own.b,
              outer.a * own.c + outer.c * own.d, outer.b * own.c + outer.d * own.d,
              outer.ToWorld(position_)};
  } else {
    space_ = own;
    space_.origin = position_;
  }
  walker_ = way_step_ > 0 ? this : parent_ ? parent_->walker_ : nullptr;
  space_known_ = true;
  return space_;
}

Vec3 Object::Space::ToWorld(const Vec3& own) const {
  return {a * own.x + c * own.y + origin.x, b * own.x + d * own.y + origin.y, own.z + origin.z};
}

Vec3 Object::Space::FromWorld(const Vec3& world) const {
  const float determinant = a * d - b * c;
  // No inverse exists, so every point reads as the local origin. With a = d = 2 and the origin at
  // x = 1, a world x of 5 gives 2 * 4 / 4 = 2.
  if (determinant == 0) return {};
  const float x = world.x - origin.x;
  const float y = world.y - origin.y;
  return {(d * x - c * y) / determinant, (a * y - b * x) / determinant, world.z - origin.z};
}

}  // namespace engine
