#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/draw/clip.h"
#include "engine/draw/sprite.h"

namespace engine {

class Source;

// The name of a parameter as a number, made once and cheap to look up:
//   constexpr ParameterId kAttack = "Attack";
class ParameterId {
 public:
  constexpr ParameterId(std::string_view name) {
    for (const char letter : name) {
      number_ = (number_ ^ static_cast<unsigned char>(letter)) * 16777619u;
    }
  }
  constexpr ParameterId(const char* name) : ParameterId(std::string_view(name)) {}
  ParameterId(const std::string& name) : ParameterId(std::string_view(name)) {}

  friend constexpr bool operator==(ParameterId, ParameterId) = default;

 private:
  std::uint32_t number_ = 2166136261u;
};

// The motions of a kind of figure and the rules by which one follows the other. Loaded once from
// art/machines and shared by all figures of the kind:
//
//   {
//     "floats": {"MoveSpeed": 0, "AttackSpeed": 1}, "ints": {"MoveType": 0},
//     "flags": {"ForceMove": false}, "triggers": ["Attack", "Dead", "GetDamage"],
//     "clips": {
//       "attack": {
//         "length": 0.6, "loop": false,
//         "parts": {"body": {"frames": ["attack_0", "attack_1"], "position": [[0, [0, 0]], ...]}},
//         "events": [[0.3, "OnAttackEvent", 0], [0.6, "OnAnimationOver"]]
//       }
//     },
//     "entry": "idle",
//     "states": {
//       "idle": {
//         "clip": "idle",
//         "next": [{"to": "attack", "when": ["Attack"]}, {"to": "walk", "when": ["MoveSpeed > 0"]}]
//       },
//       "walk": {"clip": {"by": "MoveType", "of": ["crawl", "float"]}, "next": [...]},
//       "attack": {
//         "clip": "attack", "speed": "AttackSpeed", "next": [{"to": "idle", "when": ["end"]}]
//       },
//       "death": {"clip": "death", "final": true}
//     },
//     "any": [{"to": "death", "when": ["Dead"]}],
//     "overlays": [{"clip": "hurt", "when": ["GetDamage"]}]
//   }
//
// A part is a child of the animated object, by name; "." is the object itself. All conditions of a
// transition must hold: "ForceMove", "!ForceMove", "MoveSpeed > 0", "MoveType == 2", a trigger, or
// "end" for a clip that has played to its end. The first transition that may be taken is taken,
// those from "any" state before the others; nothing leaves a final state. An overlay plays once on
// top of what goes on below it.
struct Machine {
  enum class Kind { kFloat, kInt, kFlag, kTrigger };
  struct Parameter {
    ParameterId id;
    Kind kind;
    double start;
  };

  struct Condition {
    enum class Test { kEqual, kUnequal, kAbove, kBelow, kAtLeast, kAtMost, kEnd };
    Test test = Test::kEqual;
    std::size_t parameter = 0;
    double value = 0;
  };
  struct Transition {
    std::size_t to = 0;
    std::vector<Condition> when;
    bool on_trigger = false;
  };
  struct Speed {
    double factor = 1;
    int parameter = -1;  // in place of the factor
  };
  struct State {
    std::string name;
    std::vector<std::size_t> clips;
    int choice = -1;  // the parameter that tells which of them
    Speed speed;
    std::string sheet;  // in place of the figure's own
    std::vector<Transition> next;
    bool final = false;
  };
  struct Overlay {
    std::size_t clip = 0;
    std::vector<Condition> when;
  };

  // By the stem of its file; none when there is no such file.
  static std::shared_ptr<const Machine> Named(const std::string& stem);
  // `file` stands in messages.
  static std::shared_ptr<const Machine> FromText(const std::string& file, std::string_view json);

  // None when the figure does not have it.
  const Parameter* Find(ParameterId id) const;

  // The sprites of all frames, taken from a sheet.
  const std::vector<Sprite>& FramesOf(const std::string& sheet) const;

  std::vector<Parameter> parameters;
  std::vector<std::string> parts;
  std::vector<std::string> frames;
  std::vector<MotionClip> clips;
  std::size_t entry = 0;
  std::vector<State> states;
  std::vector<Transition> any;
  std::vector<Overlay> overlays;

 private:
  mutable std::map<std::string, std::vector<Sprite>, std::less<>> sheets_;
};

void Read(const Source& source, std::shared_ptr<const Machine>& value);  // its file's stem

}  // namespace engine
