/*
 * Plays the state machines of figures: one function on the runtime's animation event advances the
 * animators of active objects by game time. A step runs the overlay, takes the transitions that
 * hold, plays the clip with its key-frame calls and at last writes the pose to the parts. A key
 * frame may change the state or hide the object in mid-step, so entries_ counts such changes and
 * playing stops once it differs. Poses are applied relative to the placement that the parts had at
 * creation.
 */
#include "engine/draw/animator.h"

#include <algorithm>

#include "engine/data/operations.h"
#include "engine/scene/contain.h"
#include "engine/scene/object.h"
#include "engine/scene/runtime.h"

namespace engine {
namespace {

constexpr double kTolerance = MotionClip::kTolerance;

// More transitions than this at one moment go in a circle.
constexpr int kMostTransitions = 8;

// Bounds how much clip time one frame can use, and so how often a short loop goes round within it.
constexpr double kHighestSpeed = 100;

// The active ones. While they are moved, one that leaves becomes none, and one that enters waits
// for the next frame.
std::vector<Animator*> animators;
bool moving = false;

void MoveAll() {
  const double seconds = Clocks::Get().game_delta();
  moving = true;
  // Counted beforehand and walked by index, because an advance may activate another object, and
  // its push_back can move the vector's storage.
  const std::size_t count = animators.size();
  for (std::size_t i = 0; i < count; ++i) {
    Animator* animator = animators[i];
    if (!animator || !animator->switched_on()) continue;
    Contain(animator->object().name(), [&] { animator->Advance(seconds); });
  }
  moving = false;
  std::erase(animators, nullptr);
}

}  // namespace

const std::string& Animator::state() const {
  static const std::string none;
  return machine_ ? running().name : none;
}

std::vector<double>& Animator::Values() const {
  // Filled on first use, so values set before the object first becomes active are kept.
  if (values_.empty()) {
    for (const Machine::Parameter& parameter : machine_->parameters) {
      values_.push_back(parameter.start);
    }
  }
  return values_;
}

void Animator::Set(ParameterId id, Machine::Kind kind, double value) {
  const Machine::Parameter* parameter = machine_ ? machine_->Find(id) : nullptr;
  // A parameter of another kind is passed over just like an unknown name.
  if (!parameter || parameter->kind != kind) return;
  Values()[static_cast<std::size_t>(parameter - machine_->parameters.data())] = value;
}

double Animator::Get(ParameterId id) const {
  const Machine::Parameter* parameter = machine_ ? machine_->Find(id) : nullptr;
  if (!parameter) return 0;
  return Values()[static_cast<std::size_t>(parameter - machine_->parameters.data())];
}

void Animator::OnCreate() {
  if (!machine_) return;
  for (const std::string& name : machine_->parts) {
    Object* object = name == "." ? &this->object() : this->object().FindChild(name);
    // A missing child still gets its entry, because Show uses the index in this list as the part's
    // number in the clip.
    Part& part = parts_.emplace_back();
    if (!object) continue;
    part.object = object;
    part.drawn = object->Find<Drawn>();
    part.position = object->position();
    part.turn = object->turn();
    part.scale = object->scale();
  }
}

void Animator::OnActive(bool active) {
  if (!machine_) return;
  if (active) {
    Restart();
    animators.push_back(this);
    Event<>& on_animation = Runtime::Get().on_animation;
    // One hook serves all animators; a second would advance each of them twice a frame.
    if (!on_animation.Has(&MoveAll)) on_animation.Add(&MoveAll);
  } else {
    // Tells CallEvents, which may be running further up the stack, that its key frame has hidden
    // the figure.
    ++entries_;
    std::replace(animators.begin(), animators.end(), this, static_cast<Animator*>(nullptr));
    if (!moving) std::erase(animators, nullptr);
  }
}

// Numbers and flags hold from one life to the next; triggers are lost.
void Animator::Restart() {
  // This call also fills values_, which Enter and Holds read directly.
  std::vector<double>& values = Values();
  for (std::size_t i = 0; i < values.size(); ++i) {
    if (machine_->parameters[i].kind == Machine::Kind::kTrigger) values[i] = 0;
  }
  overlay_ = nullptr;
  Enter(machine_->entry);
  Settle();
  Show();
}

void Animator::Enter(std::size_t state) {
  state_ = state;
  const std::vector<std::size_t>& clips = running().clips;
  // A negative index means that no parameter picks the clip, and the first is used. Otherwise the
  // value is clamped and cut to a whole number: with three clips, 1.7 picks clip 1 and 5 picks
  // clip 2. A state needs at least one clip.
  const double choice =
      running().choice < 0 ? 0 : values_[static_cast<std::size_t>(running().choice)];
  const double last = static_cast<double>(clips.size() - 1);
  clip_ = &machine_->clips[clips[static_cast<std::size_t>(std::clamp(choice, 0.0, last))]];
  time_ = 0;
  next_event_ = 0;
  ++entries_;
  UseSheet();
}

void Animator::UseSheet() {
  // The state's own sheet goes before the animator's.
  const std::vector<Sprite>* frames =
      &machine_->FramesOf(running().sheet.empty() ? sheet_ : running().sheet);
  if (frames == frames_) return;
  frames_ = frames;
  // The same frame number now means another picture, so Show must not take it for already shown.
  for (Part& part : parts_) part.shown.frame = -1;
}

void Animator::Advance(double seconds) {
  if (!machine_ || !object().active()) return;
  // Overlays come before transitions and so have the first claim on a trigger that both wait for.
  PlayOverlay(seconds);
  Settle();
  // What is left of the time when a clip ends goes to the next one.
  for (int i = 0; i < kMostTransitions && Play(seconds) && Settle(); ++i) {
  }
  Show();
}

bool Animator::Settle() {
  // The limit ends a circle of transitions that all hold; the next frame goes on from wherever it
  // stopped.
  int taken = 0;
  while (taken < kMostTransitions && Judge()) ++taken;
  return taken > 0;
}

bool Animator::Judge() {
  // A final state is left only through Restart. Elsewhere the transitions from any state go before
  // the state's own.
  if (running().final) return false;
  return Take(machine_->any, true) || Take(running().next, false);
}

bool Animator::Take(const std::vector<Machine::Transition>& transitions, bool from_any) {
  for (const Machine::Transition& transition : transitions) {
    // Numbers alone don't start the running state over.
    if (from_any && transition.to == state_ && !transition.on_trigger) continue;
    if (!Holds(transition.when)) continue;
    // Only now that all conditions hold; a trigger whose transition fails on another condition
    // stays set.
    UseTriggers(transition.when);
    Enter(transition.to);
    return true;
  }
  return false;
}

bool Animator::Holds(const std::vector<Machine::Condition>& conditions) const {
  using Test = Machine::Condition::Test;
  // An empty list holds at once.
  return std::all_of(conditions.begin(), conditions.end(), [this](const auto& condition) {
    // A looping clip has no end, so this never holds for one.
    if (condition.test == Test::kEnd) return !clip_->loops && time_ + kTolerance >= clip_->length;
    const double value = values_[condition.parameter];
    switch (condition.test) {
      case Test::kEqual:
        return value == condition.value;
      case Test::kUnequal:
        return value != condition.value;
      case Test::kAbove:
        return value > condition.value;
      case Test::kBelow:
        return value < condition.value;
      case Test::kAtLeast:
        return value >= condition.value;
      case Test::kAtMost:
        return value <= condition.value;
      case Test::kEnd:
        break;
    }
    return false;
  });
}

void Animator::UseTriggers(const std::vector<Machine::Condition>& conditions) {
  for (const Machine::Condition& condition : conditions) {
    // An end condition is skipped before its parameter index is looked at, as in Holds.
    if (condition.test == Machine::Condition::Test::kEnd) continue;
    if (machine_->parameters[condition.parameter].kind != Machine::Kind::kTrigger) continue;
    values_[condition.parameter] = 0;
  }
}

void Animator::PlayOverlay(double seconds) {
  overlay_time_ += seconds;
  if (overlay_ && overlay_time_ + kTolerance >= overlay_->length) overlay_ = nullptr;
  // When several hold, each uses up its triggers and the last in the list is played.
  for (const Machine::Overlay& overlay : machine_->overlays) {
    if (!Holds(overlay.when)) continue;
    UseTriggers(overlay.when);
    overlay_ = &machine_->clips[overlay.clip];
    overlay_time_ = 0;
  }
}

// Uses up the time or plays to the end of the clip; true when it has ended.
bool Animator::Play(double& seconds) {
  const Machine::Speed& chosen = running().speed;
  const double wanted =
      chosen.parameter >= 0 ? values_[static_cast<std::size_t>(chosen.parameter)] : chosen.factor;
  const double speed = std::max(0.0, std::min(wanted, kHighestSpeed));
  while (true) {
    const double left = clip_->length - time_;
    if (seconds * speed + kTolerance < left) {
      time_ += seconds * speed;
      CallEvents();
      return false;
    }
    // Gives back the time not needed, in game seconds: with 0.1 left in the clip, speed 2 and 0.1
    // seconds, the end takes 0.05 and 0.05 remains. At speed 0 there is nothing to divide by, and
    // no time is carried over.
    seconds = speed > 0 ? std::max(0.0, seconds - left / speed) : 0;
    time_ = clip_->length;
    // After a change of state, clip_ and time_ belong to the new state and must not be touched
    // here.
    if (!CallEvents()) return false;
    if (!clip_->loops) return true;
    time_ = 0;
    next_event_ = 0;
  }
}

// False when one of them has led elsewhere or hidden the figure.
bool Animator::CallEvents() {
  const MotionClip& clip = *clip_;
  while (next_event_ < clip.events.size() && clip.events[next_event_].time <= time_ + kTolerance) {
    // Moves on before the call, since the call may enter a state and reset next_event_; counting
    // afterwards would skip that state's first key frame.
    const MotionClip::Call& call = clip.events[next_event_++];
    const unsigned before = entries_;
    CallOperation(object(), call.operation, call.value);
    if (entries_ != before) return false;
  }
  return true;
}

void Animator::Show() {
  for (std::size_t i = 0; i < parts_.size(); ++i) {
    Part& part = parts_[i];
    Object* object = part.object.get();
    if (!object) continue;
    Pose pose;
    clip_->Move(pose, i, time_);
    // Works on the pose that the clip has just filled, so it has the last word.
    if (overlay_) overlay_->Move(pose, i, overlay_time_);

    // Compared with the last pose, not with the object, so a position set by other code stays
    // while the clip holds still.
    if (pose.shift != part.shown.shift) {
      object->SetPosition(part.position + Vec3{pose.shift.x, pose.shift.y, 0});
    }
    if (pose.turn != part.shown.turn) object->SetTurn(part.turn + pose.turn);
    if (pose.scale != part.shown.scale) {
      object->SetScale({part.scale.x * pose.scale.x, part.scale.y * pose.scale.y});
    }
    if (part.drawn) {
      part.drawn->animated_colour = pose.colour;
      // Below 0 the clip names no frame and the last one stays. If that is also -1, the two are
      // equal and the sheet is not indexed.
      if (pose.frame < 0) pose.frame = part.shown.frame;
      if (pose.frame != part.shown.frame) {
        const Sprite& frame = (*frames_)[static_cast<std::size_t>(pose.frame)];
        if (frame) part.drawn->ShowFrame(frame);
      }
    }
    part.shown = pose;
  }
}

}  // namespace engine
