/*
 * Holds the source that copies of a Template share, so a name, number and kept model belong to all
 * of them, while Copy builds a fresh tree and hands it to the scene.
 */
#include "engine/scene/template.h"

#include "engine/scene/scene.h"

namespace engine {

struct Template::Source {
  std::string name;
  std::function<std::unique_ptr<Object>()> build;
  Life life = BeginLife();
  std::unique_ptr<Object> model;

  ~Source() { EndLife(life); }
};

Template::Template(std::string name, std::function<std::unique_ptr<Object>()> build)
    : source_(new Source{std::move(name), std::move(build)}) {}

const std::string& Template::name() const {
  static const std::string kNone;
  return source_ ? source_->name : kNone;
}

std::uint32_t Template::number() const {
  return source_ ? source_->life.number : 0;
}

const Object& Template::model() const {
  if (!source_) throw MissingObject("no view is set");
  // Built at the first call and kept, so later calls give the same object.
  if (!source_->model) source_->model = source_->build();
  return *source_->model;
}

Object& Template::Copy(Object* parent) const {
  if (!source_) throw MissingObject("no view is set");
  return Scene::Get().Add(source_->build(), parent);
}

}  // namespace engine
