#pragma once

#include <memory>
#include <stdexcept>
#include <string>

#include "engine/scene/class_name.h"
#include "engine/scene/component.h"
#include "engine/scene/scene.h"
#include "engine/scene/template.h"

namespace game {

// What ReleaseSingletons knows of the plain ones.
class OwnedSingleton {
 public:
  OwnedSingleton() = default;
  OwnedSingleton(const OwnedSingleton&) = delete;
  OwnedSingleton& operator=(const OwnedSingleton&) = delete;
  virtual ~OwnedSingleton() = default;

 protected:
  static void Keep(std::unique_ptr<OwnedSingleton> instance);
};

// Ends a client: frees every LazySingleton, the last made first.
void ReleaseSingletons();

// Base of a service that stands on no scene object and comes to life at its first use:
//   class TimeHelper : public LazySingleton<TimeHelper> { ...
// A service sets itself up in Init, where it can already be reached, not in its constructor.
template <class T>
class LazySingleton : public OwnedSingleton {
 public:
  ~LazySingleton() override { instance_ = nullptr; }

  // Once made, it can be reached from any thread.
  static T& GetInstance() {
    if (!instance_) {
      auto made = std::make_unique<T>();
      LazySingleton& base = *made;
      instance_ = made.get();
      Keep(std::move(made));
      base.Init();
    }
    return *instance_;
  }

 protected:
  virtual void Init() {}

 private:
  static inline T* instance_ = nullptr;
};

// The view file that bears the name of a class; unset when there is none.
engine::Template ViewOfClass(const std::string& name);

// Base of a component that the scene has once, such as a manager or a dialog. The first one created
// is the instance; others stay inert until it is gone. A class with an OnCreate of its own becomes
// the instance at its first GetInstance. One is made where the scene has none, unless the class
// names a kHasPlace: it works only where a view has put it.
template <class T>
class SingletonComponent : public engine::Component {
 public:
  // Finds one in the scene when none is known yet, or else makes one.
  static T& GetInstance() {
    if (T* known = instance_.get()) return *known;
    T* found = engine::Scene::Get().FindFirst<T>();
    if (!found) found = &Make();
    found->BecomeInstance();
    return *instance_;
  }

  static bool IsInitialized() { return static_cast<bool>(instance_); }

  void OnCreate() override { BecomeInstance(); }

 protected:
  // Once for each instance, when GetInstance already gives it.
  virtual void InitSingleton() {}

 private:
  static T& Make() {
    const std::string name = engine::ClassName<T>();
    if constexpr (requires { T::kHasPlace; }) {
      throw std::logic_error(name + " stands in no view of the scene");
    }
    if (const engine::Template view = ViewOfClass(name)) return view.Copy<T>();
    return engine::Scene::Get().Make(name + "(Instance)").template Add<T>();
  }

  void BecomeInstance() {
    if (instance_) return;
    instance_ = static_cast<T*>(this);
    InitSingleton();
  }

  static inline engine::Handle<T> instance_;
};

// For components with tables in their authored data.
template <class T>
using SingletonSerializedComponent = SingletonComponent<T>;

}  // namespace game
