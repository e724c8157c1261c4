#pragma once

#include <concepts>
#include <cstddef>
#include <cstdint>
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
  requires std::derived_from<T, Base> Action(T* object, R (Base::*operation)(Args...))
      : call_(std::make_shared<Operation<Base, R (Base::*)(Args...)>>(object, operation)) {}

  template <class T, class F>
  requires std::invocable<F&, Args...> Action(T* owner, F call)
      : call_(std::make_shared<Owned<F>>(owner, std::move(call))) {}

  template <class F>
  requires(std::invocable<F&, Args...> && !std::same_as<std::remove_cvref_t<F>, Action>)
      Action(F call)
      : call_(std::make_shared<Free<F>>(std::move(call))) {}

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

  // Who must be there for the call: scene objects may go at any time, plain services live as long
  // as the client.
  class Owner {
   public:
    template <class T>
    explicit Owner(const T* object) {
      if constexpr (requires { object->life(); }) {
        in_scene_ = true;
        if (object) life_ = object->life();
      }
    }
    bool IsThere() const { return !in_scene_ || IsAlive(life_); }
    // Also tells an object from one that stood in its place in memory before.
    friend bool operator==(const Owner& a, const Owner& b) {
      return a.life_.number == b.life_.number;
    }

   private:
    bool in_scene_ = false;
    Life life_;
  };

  // The same whether the object was given as its own class or as the base that has the operation.
  template <class Base, class M>
  struct Operation final : Call {
    template <class T>
    Operation(T* object, M operation) : object(object), owner(object), operation(operation) {}
    void Run(Args... args) override {
      if (owner.IsThere()) (object->*operation)(static_cast<Args&&>(args)...);
    }
    bool Equals(const Call& other) const override {
      if (typeid(other) != typeid(*this)) return false;
      const auto& same = static_cast<const Operation&>(other);
      return same.object == object && same.owner == owner && same.operation == operation;
    }
    Base* object;
    Owner owner;
    M operation;
  };

  template <class F>
  struct Owned final : Call {
    template <class T>
    Owned(const T* owner, F call) : owner(owner), call(std::move(call)) {}
    void Run(Args... args) override {
      if (owner.IsThere()) call(static_cast<Args&&>(args)...);
    }
    Owner owner;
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
