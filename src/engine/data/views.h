#pragma once

#include <functional>
#include <map>
#include <memory>
#include <string>
#include <string_view>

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
// "view" puts another view file in this place; what stands beside it holds over that file. "with"
// gives values to its "takes", which it lists with their defaults and uses as "$text".
// A field of type Template holds the stem of a view file or an object written out.
class Views : public Service<Views> {
 public:
  Views();
  ~Views();

  // Makes a component class known. Each floor has one function that does so for all of its own.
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
    };
  }

  bool Has(std::string_view view) const;
  // The view of a name, as often as one likes. Stops with a DataError when it is faulty or missing.
  Template Get(const std::string& view);
  // From text that is no file, for tests and small pieces.
  Template Parse(const std::string& name, const std::string& json);
  // One written out inside another view.
  Template Inner(const Source& source);

 private:
  struct Kind {
    std::function<Component&(Object&)> add;
    std::function<void(const Source&, Component&)> read;
  };
  struct Document;
  class Builder;

  std::map<std::string, Kind, std::less<>> kinds_;
  std::map<std::string, Template, std::less<>> views_;
};

void Read(const Source& source, Template& value);

}  // namespace engine
