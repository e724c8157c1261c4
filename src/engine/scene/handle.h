#pragma once

#include <concepts>
#include <cstddef>
#include <cstdint>
#include <stdexcept>
#include <typeinfo>
#include <vector>

namespace engine {

// The life of one scene object. `number` is its identity: never 0 and never used again.
struct Life {
  std::uint32_t place = 0;
  std::uint32_t number = 0;
};

// The numbers of the living objects by place.
inline std::vector<std::uint32_t> living;

Life BeginLife();
void EndLife(Life life);
inline bool IsAlive(Life life) {
  return life.number != 0 && living[life.place] == life.number;
}

// What using something that isn't there throws: an empty handle, an unset template.
class MissingObject : public std::logic_error {
  using std::logic_error::logic_error;
};

// For an empty handle to that class, and the life that it has known.
[[noreturn]] void FailMissing(const std::type_info& wanted, Life life);

// Knows a scene object or one of its components without owning it, and reads as none once it is
// destroyed. Cheap to copy, on any thread; ask it on the main thread only.
template <class T>
class Handle {
 public:
  Handle() = default;
  Handle(std::nullptr_t) {}
  Handle(T* target) : target_(target), life_(target ? target->life() : Life()) {}
  Handle(T& target) : Handle(&target) {}
  template <class U>
  requires std::convertible_to<U*, T*> Handle(const Handle<U>& other)
      : Handle(static_cast<T*>(other.get())) {}

  T* get() const { return target_ && IsAlive(life_) ? target_ : nullptr; }
  explicit operator bool() const { return get() != nullptr; }

  T* operator->() const { return &**this; }
  T& operator*() const {
    if (T* target = get()) return *target;
    FailMissing(typeid(T), life_);
  }

  friend bool operator==(const Handle& a, const Handle& b) { return a.get() == b.get(); }
  friend bool operator==(const Handle& a, const T* b) { return a.get() == b; }

 private:
  T* target_ = nullptr;
  Life life_;
};

}  // namespace engine
