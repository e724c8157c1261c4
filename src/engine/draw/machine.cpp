/*
 * Turns the JSON of an animation machine into a Machine in which indices have taken the place of
 * names. FromText first reads the document into the structs ending in Text, which still hold
 * names; Linker then looks these up, and throws a DataError for a parameter, clip or state that
 * does not exist. Named keeps finished machines by file, and FramesOf keeps the sprites of each
 * sheet once they have been asked for.
 */
#include "engine/draw/machine.h"

#include <algorithm>
#include <charconv>

#include "engine/data/fields.h"
#include "engine/data/files.h"
#include "engine/data/read.h"
#include "engine/text/log.h"
#include "engine/text/texts.h"

namespace engine {
namespace {

using Names = std::vector<std::string>;

// A record whose members have names of their own, in the order of the file.
template <class T>
struct Named {
  // The place in this vector becomes the index in the Machine, so the order must stay as it was
  // read.
  std::vector<std::pair<std::string, T>> all;
};

template <class T>
void Read(const Source& source, Named<T>& named) {
  for (std::size_t i = 0; i < source.size(); ++i) {
    auto& added = named.all.emplace_back(source.MemberName(i), T());
    engine::Read(source.MemberAt(i), added.second);
  }
}

// What stands in the file, before the names in it have become places.
struct MotionText {
  Names frames;
  MotionClip::Motion motion;

  template <class F>
  void Fields(F&& field) {
    field("frames", frames);
    field("position", motion.position);
    field("turn", motion.turn);
    field("scale", motion.scale);
    field("colour", motion.colour);
  }
};

struct ClipText {
  float length = 0;
  bool loop = false;
  Named<MotionText> parts;
  std::vector<MotionClip::Call> events;

  FIELDS(length, loop, parts, events)
};

struct TransitionText {
  std::string to;
  Names when;

  FIELDS(to, when)
};

struct SpeedText {
  double factor = 1;
  std::string parameter;
};

struct ChoiceText {
  std::string by;
  Names of;

  FIELDS(by, of)
};

struct StateText {
  ChoiceText clip;
  SpeedText speed;
  std::string sheet;
  std::vector<TransitionText> next;
  bool final = false;

  FIELDS(clip, speed, sheet, next, final)
};

struct OverlayText {
  std::string clip;
  Names when;

  FIELDS(clip, when)
};

struct MachineText {
  Named<double> floats;
  Named<int> ints;
  Named<bool> flags;
  Names triggers;
  Named<ClipText> clips;
  std::string entry;
  Named<StateText> states;
  std::vector<TransitionText> any;
  std::vector<OverlayText> overlays;

  FIELDS(floats, ints, flags, triggers, clips, entry, states, any, overlays)
};

}  // namespace

// [time, operation] or [time, operation, value]
void Read(const Source& source, MotionClip::Call& call) {
  // Without a third item the value keeps its default.
  Read(source.Item(0), call.time);
  Read(source.Item(1), call.operation);
  if (source.size() > 2) Read(source.Item(2), call.value);
}

namespace {

void Read(const Source& source, ChoiceText& choice) {
  // A plain text is short for a list of one clip, with no parameter to choose by.
  if (source.IsText()) {
    choice.of = {source.Text()};
  } else {
    // Naming the template argument picks the general reader; a plain call would come back to this
    // overload without end.
    engine::Read<ChoiceText>(source, choice);
  }
}

void Read(const Source& source, SpeedText& speed) {
  // A text names the parameter that gives the speed, and a number is a fixed factor.
  if (source.IsText()) {
    speed.parameter = source.Text();
  } else {
    speed.factor = source.Number();
  }
}

// Turns the names of a file into places.
class Linker {
 public:
  Linker(const std::string& file, const MachineText& text) : file_(file), text_(text) {}

  std::shared_ptr<Machine> Link() {
    // Parameters come first because the conditions of states, of `any` and of overlays are looked
    // up among those already added. States and clips are looked up in text_ instead, so a
    // transition may lead to a state that stands further down in the file.
    for (const auto& [name, start] : text_.floats.all) AddParameter(name, Kind::kFloat, start);
    for (const auto& [name, start] : text_.ints.all) AddParameter(name, Kind::kInt, start);
    for (const auto& [name, start] : text_.flags.all) AddParameter(name, Kind::kFlag, start);
    for (const std::string& name : text_.triggers) AddParameter(name, Kind::kTrigger, 0);
    for (const auto& [name, clip] : text_.clips.all) AddClip(name, clip);
    for (const auto& [name, state] : text_.states.all) AddState(name, state);
    for (const TransitionText& any : text_.any) machine_->any.push_back(ToTransition(any));
    for (const OverlayText& overlay : text_.overlays) {
      machine_->overlays.push_back(
          {PlaceOf(overlay.clip, text_.clips), ToConditions(overlay.when)});
    }
    machine_->entry = PlaceOf(text_.entry, text_.states);
    return machine_;
  }

 private:
  using Kind = Machine::Kind;
  using Test = Machine::Condition::Test;

  [[noreturn]] void Fail(const std::string& what) const { throw DataError(file_ + ": " + what); }

  void AddParameter(const std::string& name, Kind kind, double start) {
    // Parameters are compared by the number made from their name, so two different names that
    // yield the same number are refused as well.
    if (machine_->Find(name)) Fail("the name \"" + name + "\" stands for two parameters");
    machine_->parameters.push_back({name, kind, start});
  }

  void AddClip(const std::string& name, const ClipText& text) {
    if (text.loop && text.length < 0.01f) Fail("the clip \"" + name + "\" is too short to loop");
    MotionClip& clip = machine_->clips.emplace_back();
    clip.length = text.length;
    clip.loops = text.loop;
    clip.events = text.events;
    // Events at the same time keep the order of the file. Once they are sorted, only the last one
    // has to be compared with the length.
    std::stable_sort(clip.events.begin(), clip.events.end(),
                     [](const auto& a, const auto& b) { return a.time < b.time; });
    if (!clip.events.empty() && clip.events.back().time > clip.length) {
      Fail("the clip \"" + name + "\" ends before its last event");
    }
    for (const auto& [part, motion] : text.parts.all) {
      clip.parts.push_back(motion.motion);
      // Parts and frames are numbered across all clips, so a name that two clips use has the same
      // index in both.
      clip.parts.back().part = PlaceIn(machine_->parts, part);
      for (const std::string& frame : motion.frames) {
        clip.parts.back().frames.push_back(static_cast<int>(PlaceIn(machine_->frames, frame)));
      }
    }
  }

  void AddState(const std::string& name, const StateText& text) {
    Machine::State& state = machine_->states.emplace_back();
    state.name = name;
    // Ensures that a state has at least one clip to play.
    if (text.clip.of.empty()) Fail("the state \"" + name + "\" has no clip");
    for (const std::string& clip : text.clip.of) {
      state.clips.push_back(PlaceOf(clip, text_.clips));
    }
    state.choice = PlaceOrNone(text.clip.by);
    state.speed = {text.speed.factor, PlaceOrNone(text.speed.parameter)};
    state.sheet = text.sheet;
    state.final = text.final;
    for (const TransitionText& next : text.next) state.next.push_back(ToTransition(next));
  }

  Machine::Transition ToTransition(const TransitionText& text) const {
    Machine::Transition transition = {PlaceOf(text.to, text_.states), ToConditions(text.when)};
    // Marks a transition if at least one of its conditions tests a trigger. "end" is left out
    // because it names no parameter: its index is just the default 0 and would point at whichever
    // parameter comes first, or at none.
    for (const Machine::Condition& condition : transition.when) {
      transition.on_trigger |= condition.test != Test::kEnd &&
                               machine_->parameters[condition.parameter].kind == Kind::kTrigger;
    }
    return transition;
  }

  std::vector<Machine::Condition> ToConditions(const Names& texts) const {
    std::vector<Machine::Condition> conditions;
    for (const std::string& text : texts) conditions.push_back(ToCondition(text));
    return conditions;
  }

  Machine::Condition ToCondition(const std::string& text) const {
    // "end" is taken before any lookup, so a parameter of that name cannot be tested by its name
    // alone.
    if (text == "end") return {Test::kEnd};
    // Flags and numbers are tested alike: "!ForceMove" becomes ForceMove equal to 0, and
    // "ForceMove" alone becomes unequal to 0.
    if (text.starts_with('!')) return {Test::kEqual, PlaceOfParameter(text.substr(1)), 0};
    const std::vector<std::string_view> words = Split(text, ' ');
    const std::size_t parameter = PlaceOfParameter(words[0]);
    if (words.size() == 1) return {Test::kUnequal, parameter, 0};

    constexpr std::pair<std::string_view, Test> kTests[] = {
        {"==", Test::kEqual}, {"!=", Test::kUnequal}, {">", Test::kAbove},
        {"<", Test::kBelow},  {">=", Test::kAtLeast}, {"<=", Test::kAtMost},
    };
    // "MoveSpeed > 0" splits into three words and becomes kAbove with the value 0. The number must
    // fill its whole word, so "MoveType == 2x" matches no test and ends in Fail, as does an
    // unknown sign.
    for (const auto& [sign, test] : kTests) {
      if (words.size() != 3 || words[1] != sign) continue;
      double value = 0;
      const char* end = words[2].data() + words[2].size();
      if (std::from_chars(words[2].data(), end, value).ptr == end) return {test, parameter, value};
    }
    Fail("\"" + text + "\" is no condition");
  }

  std::size_t PlaceOfParameter(std::string_view name) const {
    const Machine::Parameter* found = machine_->Find(name);
    if (!found) Fail("there is no parameter \"" + std::string(name) + "\"");
    // Find returns a pointer into the vector, so its distance from the start is the index.
    return static_cast<std::size_t>(found - machine_->parameters.data());
  }

  int PlaceOrNone(std::string_view name) const {
    // -1 tells that no parameter was named, while a name that is unknown still fails.
    return name.empty() ? -1 : static_cast<int>(PlaceOfParameter(name));
  }

  template <class T>
  std::size_t PlaceOf(const std::string& name, const Named<T>& named) const {
    // If a name occurs twice, the first one is found.
    for (std::size_t i = 0; i < named.all.size(); ++i) {
      if (named.all[i].first == name) return i;
    }
    Fail("there is no state or clip \"" + name + "\"");
  }

  // Unlike PlaceOf this cannot fail: a new name is added at the end, which leaves the indices
  // given out before as they are.
  static std::size_t PlaceIn(Names& names, const std::string& name) {
    const auto found = std::find(names.begin(), names.end(), name);
    if (found != names.end()) return static_cast<std::size_t>(found - names.begin());
    names.push_back(name);
    return names.size() - 1;
  }

  // Only references are kept, so the file name and the text must outlive the Linker; FromText uses
  // it within a single statement.
  const std::string& file_;
  const MachineText& text_;
  std::shared_ptr<Machine> machine_ = std::make_shared<Machine>();
};

}  // namespace

std::shared_ptr<const Machine> Machine::FromText(const std::string& file, std::string_view json) {
  MachineText text;
  // The Document is gone after this statement, which is why the structs hold strings of their own.
  Read(Document(file, json).source(), text);
  return Linker(file, text).Link();
}

std::shared_ptr<const Machine> Machine::Named(const std::string& stem) {
  static std::map<std::string, std::shared_ptr<const Machine>> machines;  // by file
  const std::string file = Files::Get().Find("art", stem, ".json");
  if (file.empty()) return nullptr;
  std::shared_ptr<const Machine>& machine = machines[file];
  // If reading throws, the entry stays empty and the next call tries again.
  if (!machine) machine = FromText(file, Files::ReadWhole(file));
  return machine;
}

const Machine::Parameter* Machine::Find(ParameterId id) const {
  for (const Parameter& parameter : parameters) {
    if (parameter.id == id) return &parameter;
  }
  return nullptr;
}

const std::vector<Sprite>& Machine::FramesOf(const std::string& sheet) const {
  // Filled at the first request for a sheet. The reference handed out stays good when other sheets
  // follow, since a map does not move its elements.
  const auto [known, added] = sheets_.try_emplace(sheet);
  if (added) {
    for (const std::string& frame : frames) {
      // The frame "attack_0" of a sheet "crab" is looked up as "crab/attack_0".
      const std::string name = sheet.empty() ? frame : sheet + "/" + frame;
      known->second.push_back(Sprite::Find(name));
      // The empty sprite stays in the list, so that the indices in the clips still fit the frames
      // after it.
      if (!known->second.back()) LogError("there is no frame \"" + name + "\"");
    }
  }
  return known->second;
}

void Read(const Source& source, std::shared_ptr<const Machine>& value) {
  value = Machine::Named(source.Text());
  // Named returns null only when no file is found; errors inside the file are thrown before this
  // point.
  if (!value) source.Fail("there is no animation \"" + source.Text() + "\"");
}

}  // namespace engine
