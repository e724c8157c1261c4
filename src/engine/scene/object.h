#pragma once

#include <cstddef>
#include <memory>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>
#include <vector>

#include "engine/scene/component.h"
#include "engine/scene/handle.h"
#include "engine/text/vectors.h"

namespace engine {

class Scene;

// A named thing with a place, children and components. It is active when its own flag and those of
// all its parents are set and it stands in the scene; an inactive one is not drawn and not clicked
// and gets no steps, while its operations and listeners go on working.
class Object {
 public:
  // Outside the scene until Scene::Add or SetParent takes it in.
  explicit Object(std::string name);
  ~Object();
  Object(const Object&) = delete;
  Object& operator=(const Object&) = delete;

  const std::string& name() const { return name_; }
  // Identity, the same for all its components. Never 0, never used again.
  std::uint32_t number() const { return life_.number; }
  Life life() const { return life_; }

  bool shown() const { return shown_; }  // its own flag
  bool active() const { return active_; }
  void SetShown(bool shown);

  // Takes effect at the end of the frame; until then the object works on.
  void Destroy();
  bool destroyed() const { return destroyed_; }

  // --- Family. The order of the children is the order of drawing.
  Object* parent() const { return parent_; }
  std::size_t child_count() const { return children_.size(); }
  Object& child(std::size_t place) const { return *children_.at(place); }
  // None: to the top of the scene. The place in the world stays as it is.
  void SetParent(Object* parent);
  // Takes a tree that stands outside the scene and keeps its local place.
  Object& Adopt(std::unique_ptr<Object> child);
  void MoveToFirst();
  void MoveToLast();
  // The first below it with this name, depth first; none when there is none.
  Object* FindChild(std::string_view name) const;

  // --- Components.
  template <class T, class... A>
  T& Add(A&&... arguments) {
    auto component = std::make_unique<T>(std::forward<A>(arguments)...);
    T& added = *component;
    Component& base = added;
    base.fixed_steps_ = !std::is_same_v<decltype(&T::OnFixedStep), void (Component::*)()>;
    base.frames_ = !std::is_same_v<decltype(&T::OnFrame), void (Component::*)()>;
    base.moves_ = !std::is_same_v<decltype(&T::OnMove), void (Component::*)()>;
    Attach(std::move(component));
    return added;
  }

  // On the object itself; none when it has none.
  template <class T>
  T* Find() const {
    for (const auto& component : components_) {
      if (T* found = dynamic_cast<T*>(component.get())) return found;
    }
    return nullptr;
  }

  // On itself, or else the first below it, depth first among shown children.
  template <class T>
  T* FindBelow() const {
    if (T* found = Find<T>()) return found;
    for (const auto& child : children_) {
      if (!child->shown_) continue;
      if (T* found = child->FindBelow<T>()) return found;
    }
    return nullptr;
  }

  // On itself, or else on the nearest parent that has one.
  template <class T>
  T* FindAbove() const {
    for (const Object* object = this; object; object = object->parent_) {
      if (T* found = object->Find<T>()) return found;
    }
    return nullptr;
  }

  const std::vector<std::unique_ptr<Component>>& components() const { return components_; }

  // --- Place: x to the right, y up. A turn is about the screen's normal, in degrees,
  // counter-clockwise; a scale of (-1, 1) mirrors everything below.
  const Vec3& position() const { return position_; }
  float turn() const { return turn_; }
  const Vec2& scale() const { return scale_; }
  void SetPosition(const Vec3& position);
  void SetTurn(float degrees);
  void SetScale(const Vec2& scale);

  Vec3 world_position() const { return space().origin; }
  void SetWorldPosition(const Vec3& position);

  // For what goes in fixed steps: until the next one, pictures show it on its way there, with all
  // that hangs on it. Whoever is placed by any other call leaps.
  void MoveTo(const Vec3& world_position);
  // That its place has just changed by such a step.
  void SetWay(const Vec2& way);
  Vec2 way() const;  // none once a step has passed without one
  // The nearest that goes in steps, from itself upwards.
  const Object* walker() const;

  // How this object's own coordinates lie in the world.
  struct Space {
    float a = 1, b = 0, c = 0, d = 1;  // x' = a x + c y, y' = b x + d y, from the origin
    Vec3 origin;

    Vec3 ToWorld(const Vec3& own) const;
    Vec3 FromWorld(const Vec3& world) const;
  };
  const Space& space() const;

 private:
  friend class Scene;

  void Attach(std::unique_ptr<Component> component);
  std::unique_ptr<Object> Leave();
  std::vector<std::unique_ptr<Object>>& Siblings();
  void EnterScene(Scene* scene);
  void SetActiveBelow(bool parent_active);
  void ForgetSpace();

  std::string name_;
  Life life_;
  Scene* scene_ = nullptr;
  Object* parent_ = nullptr;
  std::vector<std::unique_ptr<Object>> children_;
  std::vector<std::unique_ptr<Component>> components_;
  bool shown_ = true;
  bool active_ = false;
  bool destroyed_ = false;
  bool ending_ = false;  // its destruction steps have begun, so it stays hidden

  Vec3 position_;
  float turn_ = 0;
  Vec2 scale_ = {1, 1};
  Vec2 way_;
  int way_step_ = 0;  // in which step; 0 for what has never gone in steps
  mutable Space space_;
  mutable const Object* walker_ = nullptr;  // known with the space
  mutable bool space_known_ = false;
};

}  // namespace engine
