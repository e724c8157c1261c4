#pragma once

#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/data/operations.h"
#include "engine/data/read.h"
#include "engine/scene/class_name.h"
#include "engine/scene/object.h"
#include "engine/scene/service.h"
#include "engine/scene/template.h"

namespace engine {

// Builds object trees from view files. A view file is one object:
//
//   {
//     "name": "root",             what others of this view call it
//     "shown": false,             its own flag; true when left out
//     "at": [0, 10], "turn": 90, "scale": [1, 1],
//     "Box": {"size": [900, 600]},         a component by its class, with its authored fields
//     "ConfirmDialog": {"btOk": "ok"},     a field may name another object of this view
//     "children": [
//       {"name": "ok", "view": "Button", "with": {"text": "确定"}}
//     ]
//   }
//
// "view" puts another view file in this place; what stands beside it holds over that file, and its
// children come after those of that file. "with" gives values to its "takes", which it lists with
// their defaults and uses as "$text": alone for a value of any kind, or inside a text.
// A view names its own objects, and those of a nested one by path: "ok/label". A name that the
// nested view does not have is looked for around it, so that "with" can hand one in.
// A field of type Template holds the stem of a view file or an object written out.
class Views : public Service<Views> {
 public:
  using Service::Get;

  Views();
  ~Views();

  // Makes a component class and its operations known. Each floor has one function that does so for
  // all of its own.
  template <class T>
  void Register(std::string name = ClassName<T>()) {
    kinds_[std::move(name)] = Kind{
        [](Object& object) -> Component& { return object.Add<T>(); },
        [](const Source& source, Component& component) {
          if constexpr (Record<T>) {
            Read(source, static_cast<T&>(component));
          } else if (source.size() != 0) {
            source.Fail("the component has no fields");
          }
        },
        [](Component& component, HandleNames& handles) {
          if constexpr (Record<T>) static_cast<T&>(component).Fields(handles);
        },
    };
    if constexpr (Operable<T>) KnowOperations<T>();
  }

  bool Has(std::string_view view) const;
  // The view of a name, as often as one likes. Stops with a DataError when it is faulty or missing.
  Template Get(const std::string& view);
  // From text that is no file, for tests and small pieces. Known by its name from then on.
  Template Parse(const std::string& name, const std::string& json);
  // For a view that is not copied again: frees its plan, and the files that have been read. Any of
  // them is read again when it is needed.
  void Forget(const std::string& view);
  // One written out in a field of another view.
  static Template Inner(const Source& source);

  // Builds every view file once and tells all that is wrong with them, a line each.
  std::vector<std::string> FindFaults();
  // The handles that a component declares and no view file ever sets, as "Class.field". Using one
  // stops only when a player gets there.
  std::vector<std::string> FindUnsetHandles();

 private:
  // Notes for each handle of a component whether it is set.
  struct HandleNames {
    std::map<std::string, bool, std::less<>> set;

    template <class V, class... Rest>
    void operator()(std::string_view, V&, Rest&&...) {}
    template <class V, class... Rest>
    void operator()(std::string_view name, Handle<V>& value, Rest&&...) {
      set[std::string(name)] |= static_cast<bool>(value);
    }
  };
  struct Kind {
    Component& (*add)(Object&);
    void (*read)(const Source&, Component&);
    void (*list_handles)(Component&, HandleNames&);
  };
  class Plan;

  // None when there is no such view.
  const Document* Load(const std::string& view);
  std::shared_ptr<Plan> MakePlan(const std::string& view);

  std::map<std::string, Kind, std::less<>> kinds_;
  std::map<std::string, Document, std::less<>> documents_;
  std::map<std::string, Template, std::less<>> views_;
};

void Read(const Source& source, Template& value);

}  // namespace engine
