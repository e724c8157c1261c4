#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/data/fields.h"
#include "engine/draw/drawn.h"
#include "engine/draw/machine.h"
#include "engine/scene/component.h"
#include "engine/scene/handle.h"

namespace engine {

// Moves a figure by the rules of its machine, in game time. It plays while its object is active and
// it is switched on; it needs neither pictures nor a canvas, so that key frames come either way.
class Animator : public Component {
 public:
  // A name that the figure does not have is passed over.
  void SetFloat(ParameterId id, float value) { Set(id, Machine::Kind::kFloat, value); }
  void SetInt(ParameterId id, int value) { Set(id, Machine::Kind::kInt, value); }
  void SetFlag(ParameterId id, bool value) { Set(id, Machine::Kind::kFlag, value); }
  // Stays set until a transition uses it, or until the object becomes active again.
  void SetTrigger(ParameterId id) { Set(id, Machine::Kind::kTrigger, 1); }
  // 0 for a name that the figure does not have.
  double Get(ParameterId id) const;

  // Before the object first becomes active.
  void SetMachine(std::shared_ptr<const Machine> machine) { machine_ = std::move(machine); }

  // The running state; empty without a machine.
  const std::string& state() const;

  // What each frame does, also for a machine that is switched off. With 0 only what was set takes
  // effect.
  void Advance(double seconds);

  void OnCreate() override;
  void OnActive(bool active) override;

  FIELDS(machine_, sheet_)

 private:
  struct Part {
    Handle<Object> object;
    Drawn* drawn = nullptr;
    Vec3 position;
    float turn = 0;
    Vec2 scale;
    Pose shown;
  };

  void Set(ParameterId id, Machine::Kind kind, double value);
  std::vector<double>& Values() const;

  void Restart();
  void Enter(std::size_t state);
  void UseSheet();
  bool Settle();
  bool Judge();
  bool Take(const std::vector<Machine::Transition>& transitions, bool from_any);
  bool Holds(const std::vector<Machine::Condition>& conditions) const;
  void UseTriggers(const std::vector<Machine::Condition>& conditions);
  void PlayOverlay(double seconds);
  bool Play(double& seconds);
  bool CallEvents();
  void Show();

  const Machine::State& running() const { return machine_->states[state_]; }

  std::shared_ptr<const Machine> machine_;
  std::string sheet_;
  const std::vector<Sprite>* frames_ = nullptr;
  mutable std::vector<double> values_;  // of the machine's parameters
  std::vector<Part> parts_;

  std::size_t state_ = 0;
  const MotionClip* clip_ = nullptr;
  double time_ = 0;  // in the clip
  std::size_t next_event_ = 0;
  unsigned entries_ = 0;  // tells whether a key frame has changed the state

  const MotionClip* overlay_ = nullptr;
  double overlay_time_ = 0;
};

}  // namespace engine
