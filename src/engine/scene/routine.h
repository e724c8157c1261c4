#pragma once

#include <coroutine>
#include <cstdint>
#include <exception>
#include <functional>
#include <utility>

namespace engine {

// What a routine waits for. The wait is over in the first frame at which its time has passed, the
// next frame at the earliest.
struct Wait {
  enum class For { kRealTime, kGameTime, kFrameEnd, kCondition };

  For what = For::kFrameEnd;
  double seconds = 0;
  std::function<bool()> done;

  static Wait RealSeconds(double seconds) { return {For::kRealTime, seconds, {}}; }
  static Wait GameSeconds(double seconds) { return {For::kGameTime, seconds, {}}; }
  static Wait FrameEnd() { return {}; }
  // For the answer of a service: asked once in every frame. Give it a name before it is yielded,
  // since the compiler destroys a function made within co_yield twice.
  static Wait Until(std::function<bool()> done) { return {For::kCondition, 0, std::move(done)}; }
};

// Work in several parts with waits between them, written as one function:
//   Routine Door::Open() {
//     animator->Trigger("open");
//     co_yield Wait::GameSeconds(0.5);
//     light->SetShown(true);
//   }
// A component starts it with Run(Open()).
class Routine {
 public:
  struct promise_type {
    Wait wait;
    std::exception_ptr failure;

    Routine get_return_object() { return Routine(Part::from_promise(*this)); }
    std::suspend_always initial_suspend() noexcept { return {}; }
    std::suspend_always final_suspend() noexcept { return {}; }
    std::suspend_always yield_value(const Wait& next) {
      wait = next;
      return {};
    }
    void return_void() {}
    void unhandled_exception() { failure = std::current_exception(); }
  };

  Routine(Routine&& other) noexcept : part_(std::exchange(other.part_, nullptr)) {}
  Routine& operator=(Routine&& other) noexcept {
    std::swap(part_, other.part_);
    return *this;
  }
  ~Routine() {
    if (part_) part_.destroy();
  }

  // Runs the next part. False when that was the last one.
  bool Continue();
  const Wait& wait() const { return part_.promise().wait; }

 private:
  using Part = std::coroutine_handle<promise_type>;

  explicit Routine(Part part) : part_(part) {}

  Part part_;
};

// Names a running routine; one that has ended is passed over.
enum class RoutineId : std::uint64_t { kNone = 0 };

}  // namespace engine
