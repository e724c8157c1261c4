#pragma once

#include <concepts>
#include <cstddef>
#include <functional>
#include <memory>
#include <type_traits>
#include <typeinfo>
#include <utility>

#include "engine/scene/handle.h"

namespace engine {

// A callback that knows who it is. Two made from the same object and operation are equal, so an
// equal one can be refused or removed:
//   button->onClick.Add({this, &ShopDialog::Buy});
// One that carries values equals only its own copies:
//   tab->onClick.Add({this, [this, i] { ShowTab(i); }});
// It keeps no scene object alive: once its object is gone, calling it does nothing.
template <class... Args>
class Action {
 public:
  Action() = default;
  Action(std::nullptr_t) {}

  template <class T, class R, class Base>
    requires std::derived_from<T, Base>
  Action(T* object, R (Base::*operation)(Args...))
      : call_(std::make_shared<Operation<T, R (Base::*)(Args...)>>(object, operation)) {}

  template <class T, class F>
    requires std::invocable<F&, Args...>
  Action(T* owner, F call) : call_(std::make_shared<Owned<T, F>>(owner, std::move(call))) {}

  template <class F>
    requires(std::invocable<F&, Args...> && !std::same_as<std::remove_cvref_t<F>, Action>)
  Action(F call) : call_(std::make_shared<Free<F>>(std::move(call))) {}

  explicit operator bool() const { return call_ != nullptr; }

  void operator()(Args... args) const {
    if (!call_) return;
    const std::shared_ptr<Call> kept = call_;  // what it carries lives until it has returned
    kept->Run(static_cast<Args&&>(args)...);
  }

  friend bool operator==(const Action& a, const Action& b) {
    return a.call_ == b.call_ || (a.call_ && b.call_ && a.call_->Equals(*b.call_));
  }

 private:
  struct Call {
    virtual ~Call() = default;
    virtual void Run(Args... args) = 0;
    virtual bool Equals(const Call&) const { return false; }
  };

  template <class T>
  static constexpr bool kInScene = requires(T& object) { object.life(); };
  // Plain services live as long as the client; scene objects may go at any time.
  template <class T>
  struct Plain {
    T* object;
    T* get() const { return object; }
  };
  template <class T>
  using Reference = std::conditional_t<kInScene<T>, Handle<T>, Plain<T>>;

  template <class T, class M>
  struct Operation final : Call {
    Operation(T* object, M operation) : object(object), target{object}, operation(operation) {}
    void Run(Args... args) override {
      if (T* alive = target.get()) (alive->*operation)(static_cast<Args&&>(args)...);
    }
    bool Equals(const Call& other) const override {
      if (typeid(other) != typeid(*this)) return false;
      const auto& same = static_cast<const Operation&>(other);
      return same.object == object && same.operation == operation;
    }
    T* object;
    Reference<T> target;
    M operation;
  };

  template <class T, class F>
  struct Owned final : Call {
    Owned(T* object, F call) : target{object}, call(std::move(call)) {}
    void Run(Args... args) override {
      if (target.get()) call(static_cast<Args&&>(args)...);
    }
    Reference<T> target;
    F call;
  };

  template <class F>
  struct Free final : Call {
    explicit Free(F call) : call(std::move(call)) {}
    void Run(Args... args) override { call(static_cast<Args&&>(args)...); }
    bool Equals(const Call& other) const override {
      if constexpr (std::is_function_v<std::remove_pointer_t<F>>) {
        return typeid(other) == typeid(*this) && static_cast<const Free&>(other).call == call;
      }
      return false;
    }
    F call;
  };

  std::shared_ptr<Call> call_;
};

}  // namespace engine
