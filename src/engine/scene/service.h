#pragma once

#include <stdexcept>

namespace engine {

// Something of which the running client has exactly one (its scene, its clocks, its settings ...)
// and which everybody reaches with Get(). Whoever makes the object owns it; it is known from its
// making to its end.
template <class T>
class Service {
 public:
  static T& Get() {
    if (!current_) throw std::logic_error("a service is used before it was made");
    return static_cast<T&>(*current_);
  }
  static bool exists() { return current_ != nullptr; }

  Service(const Service&) = delete;
  Service& operator=(const Service&) = delete;

 protected:
  Service() {
    if (current_) throw std::logic_error("a service was made twice");
    current_ = this;
  }
  ~Service() { current_ = nullptr; }

 private:
  static inline Service* current_ = nullptr;
};

}  // namespace engine
