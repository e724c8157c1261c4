/*
 * Turns view files into templates that build object trees. A view is first filled in, its "$name"
 * texts replaced by values, and then laid out as a Plan with the views it contains put in. A
 * template runs its plan's Build, which makes objects, then components, then reads the fields,
 * with the tree itself as the registry in which fields look up objects. Views keeps parsed
 * documents and finished templates by name, and tries a view once before handing it out.
 */
#include "engine/data/views.h"

#include <algorithm>
#include <deque>
#include <nlohmann/json.hpp>

#include "engine/data/files.h"
#include "engine/text/texts.h"

namespace engine {

using Json = nlohmann::ordered_json;

namespace {

// What an object of a view has besides components.
constexpr std::string_view kOwnFields[] = {"name",  "shown", "at",   "turn",
                                           "scale", "view",  "with", "children"};
constexpr std::string_view kFolder = "views";
constexpr std::string_view kEnding = ".json";

bool IsLetter(char c) {
  return (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || c == '_';
}
bool IsDigit(char c) {
  return c >= '0' && c <= '9';
}

// The length of "$name" at the beginning of a text; 0 when it begins otherwise.
std::size_t NameLength(std::string_view text) {
  // "$size2, x" gives 6, while "$5" and a lone "$" give 0 and stay plain text.
  if (text.size() < 2 || text[0] != '$' || !IsLetter(text[1])) return 0;
  std::size_t length = 2;
  while (length < text.size() && (IsLetter(text[length]) || IsDigit(text[length]))) ++length;
  return length;
}

// With count = 3, "$count" becomes the number 3 and "x$count" the text "x3". Values put in are not
// searched for further names.
Json FillText(const Source& source, const Json& values) {
  std::string_view text = source.Text();
  std::string filled;
  while (!text.empty()) {
    const std::size_t length = NameLength(text);
    if (length == 0) {
      filled += text.front();
      text.remove_prefix(1);
      continue;
    }
    const std::string name(text.substr(1, length - 1));
    const auto value = values.find(name);
    if (value == values.end()) source.Fail("the view takes no \"" + name + "\"");
    // The lengths agree only when the name is the whole text; the value then keeps its kind, be it
    // a list or a record.
    if (length == source.Text().size()) return *value;
    // A text goes in as it is, since dump would put quotes around it.
    filled += value->is_string() ? value->get<std::string>() : value->dump();
    text.remove_prefix(length);
  }
  return filled;
}

// A copy with every "$name" replaced by its value.
Json Fill(const Source& source, const Json& values) {
  if (source.IsText()) return FillText(source, values);
  if (source.IsList()) {
    Json list = Json::array();
    for (std::size_t i = 0; i < source.size(); ++i) list.push_back(Fill(source.Item(i), values));
    return list;
  }
  if (source.IsRecord()) {
    Json record = Json::object();
    for (std::size_t i = 0; i < source.size(); ++i) {
      // Values are filled, member names stay as they are.
      record[std::string(source.MemberName(i))] = Fill(source.MemberAt(i), values);
    }
    return record;
  }
  return source.node();
}

// The view of a file with what it takes filled in; `with` holds over its defaults.
Json FillView(const std::string& name, const Source& view, const std::optional<Source>& with) {
  // With takes {"text": "OK", "size": 20} and with {"text": "Buy"}, the values are "Buy" and 20.
  // What `with` holds was filled along with the view around it, so a "$text" there has already
  // become that view's value.
  const auto takes = view.Member("takes");
  Json values = takes ? takes->node() : Json::object();
  for (std::size_t i = 0; with && i < with->size(); ++i) {
    const Source value = with->MemberAt(i);
    const auto taken = values.find(std::string(with->MemberName(i)));
    if (taken == values.end()) value.Fail("the view takes no such value");
    *taken = value.node();
  }
  Json filled = Fill(view, values);
  // Left in, "takes" would be taken for a component, as it is not among kOwnFields.
  filled.erase("takes");
  // The name of the view serves as the name of its root object unless the file gives one.
  if (!filled.contains("name")) filled["name"] = name;
  return filled;
}

std::string FileOf(const std::string& view) {
  return view + ".json";
}

// Empty when there is none.
std::string FindFile(std::string_view view) {
  return Files::exists() ? Files::Get().Find(kFolder, view, kEnding) : std::string();
}

}  // namespace

// What a view comes to once those that it contains are put in: flat lists from which trees are
// quickly made. First all objects, then all components, then the fields of these.
class Views::Plan {
 public:
  // `files` are those that the view stands in, its own last; `place` is where in that one.
  Plan(Views& views, Json view, std::vector<std::string> files, std::string_view place = {})
      : views_(views) {
    AddView(std::move(view), std::move(files), place, kNone, kNone);
  }

  // Stops at the first fault, unless it is given a list to collect them.
  std::unique_ptr<Object> Build(std::vector<std::string>* faults = nullptr) {
    std::vector<Component*> components;
    return Build(components, faults);
  }

  void ListHandles(std::map<std::string, HandleNames>& handles);

  class Tree;

 private:
  std::unique_ptr<Object> Build(std::vector<Component*>& components,
                                std::vector<std::string>* faults);

  // Both are negative, so they cannot be mistaken for a place in one of the lists.
  static constexpr int kNone = -1;
  static constexpr int kSeveral = -2;

  // Within what a name holds: one view of those that stand in one another.
  struct Scope {
    // The chain from the outermost view to this one, used to find a view that contains itself; the
    // last entry stands in messages.
    std::vector<std::string> files;
    // The scope in which a name is looked for next, kNone for the outermost.
    int around;
    // From a name to its place in objects_, or kSeveral when it was given more than once.
    std::map<std::string, int, std::less<>> objects = {};
  };
  struct PlannedObject {
    // A smaller place than the object's own, as parents are planned before their children; kNone
    // for the root.
    int parent;
    std::string name = {};
    bool shown = true;
    Vec3 at = {};
    float turn = 0;
    Vec2 scale = {1, 1};
  };
  struct PlannedComponent {
    int object;
    const Kind* kind;
  };
  // One component can have several: those of a nested view, then what holds over them.
  struct Fields {
    int component;
    int scope;
    // Points into texts_.
    const Json* values;
    // Kept as text, since the sources used in planning are gone when Build reads the fields.
    std::string place;
  };

  // Each gives the place of the new object.
  int AddView(Json view, std::vector<std::string> files, std::string_view place, int parent,
              int around);
  int AddNested(const Source& name, const std::optional<Source>& with, int parent, int scope);
  int AddObject(const Source& node, int parent, int scope);
  void AddFields(const Source& fields, std::string_view kind, int object, int scope);

  Views& views_;
  // Deques, because appending leaves their elements where they are: fields_ points into the texts,
  // and sources borrow file names from the scopes.
  std::deque<Json> texts_;
  std::deque<Scope> scopes_;
  std::vector<PlannedObject> objects_;
  std::vector<PlannedComponent> components_;
  std::vector<Fields> fields_;
  // By the address of the node where the template is written out, which lasts as long as texts_.
  std::map<const Json*, Template> inner_;
};

int Views::Plan::AddView(Json view, std::vector<std::string> files, std::string_view place,
                         int parent, int around) {
  const Json& text = texts_.emplace_back(std::move(view));
  const Scope& scope = scopes_.emplace_back(Scope{std::move(files), around});
  return AddObject(Source(text, scope.files.back(), place), parent,
                   static_cast<int>(scopes_.size()) - 1);
}

int Views::Plan::AddNested(const Source& name, const std::optional<Source>& with, int parent,
                           int scope) {
  const std::string& view = name.Text();
  std::vector<std::string> files = scopes_[scope].files;
  // Within the chain a.json, b.json the view "a" is refused. The same view twice side by side is
  // fine, since each gets its own copy of the chain.
  if (std::find(files.begin(), files.end(), FileOf(view)) != files.end()) {
    name.Fail("the view would contain itself");
  }
  const Document* document = views_.Load(view);
  if (!document) name.Fail("there is no view \"" + view + "\"");
  files.push_back(FileOf(view));
  // The nested view gets a scope of its own with this one around it, and its place starts empty
  // because it begins a new file.
  return AddView(FillView(view, document->source(), with), std::move(files), {}, parent, scope);
}

int Views::Plan::AddObject(const Source& node, int parent, int scope) {
  const auto view = node.Member("view");
  const auto with = node.Member("with");
  if (with && !view) with->Fail("there is no view to take it");
  // The place the new object will take. For a nested view it is that view's root, so what stands
  // beside "view" changes that same object and adds no other.
  int self = static_cast<int>(objects_.size());
  if (view) {
    self = AddNested(*view, with, parent, scope);
  } else {
    objects_.push_back({parent});
  }

  // Valid only until the children are added, as they can make the vector move its elements.
  PlannedObject& object = objects_[self];
  const auto own = [&](std::string_view name, auto& value) {
    const auto member = node.Member(name);
    // A null leaves the value as it was, from the nested view or the default.
    if (member && !member->IsNull()) Read(*member, value);
  };
  own("name", object.name);
  own("shown", object.shown);
  own("at", object.at);
  own("turn", object.turn);
  own("scale", object.scale);
  // A nested root is known in two scopes: inside by the name from its file, here by the name that
  // holds in the end. A second object of the same name turns the entry into kSeveral.
  const auto [named, first] = scopes_[scope].objects.emplace(object.name, self);
  if (!first) named->second = kSeveral;

  for (std::size_t i = 0; i < node.size(); ++i) {
    const std::string_view name = node.MemberName(i);
    if (std::find(std::begin(kOwnFields), std::end(kOwnFields), name) == std::end(kOwnFields)) {
      // These come after the fields that the nested view added, so Build reads them later and they
      // hold over those.
      AddFields(node.MemberAt(i), name, self, scope);
    }
  }
  const auto children = node.Member("children");
  for (std::size_t i = 0; children && i < children->size(); ++i) {
    AddObject(children->Item(i), self, scope);
  }
  return self;
}

// Adds one set of fields, and the component too unless the object already has one of that class,
// as when a nested view brought it.
void Views::Plan::AddFields(const Source& fields, std::string_view kind, int object, int scope) {
  const auto known = views_.kinds_.find(kind);
  if (known == views_.kinds_.end())
    fields.Fail("neither a field of objects nor a registered component");
  const auto same = std::find_if(components_.begin(), components_.end(), [&](const auto& other) {
    return other.object == object && other.kind == &known->second;
  });
  // When none was found this equals the size of the list, which is the place the new component
  // gets.
  const auto component = static_cast<int>(same - components_.begin());
  if (same == components_.end()) components_.push_back({object, &known->second});
  fields_.push_back({component, scope, &fields.node(), fields.Path()});
}

// A tree being built, in which its fields find one another.
class Views::Plan::Tree : public ObjectNames {
 public:
  explicit Tree(Plan& plan) : plan_(plan) { objects_.reserve(plan.objects_.size()); }

  Found Find(std::string_view path) const override;

  // A template written out in a field; the same one for every tree.
  Template Inner(const Source& source) const;

 private:
  friend class Plan;

  Plan& plan_;
  // Where Find and Inner begin; Build sets it before it reads each set of fields.
  int scope_ = 0;
  std::vector<Object*> objects_;
};

// The first step picks the scope, going outward from the current one; further steps go down from
// the object found. For "ok/label" the nearest scope that knows "ok" decides: if that object has
// no "label", the scopes farther out are not tried.
ObjectNames::Found Views::Plan::Tree::Find(std::string_view path) const {
  const std::vector<std::string_view> steps = Split(path, '/');
  for (int scope = scope_; scope != kNone; scope = plan_.scopes_[scope].around) {
    const auto& names = plan_.scopes_[scope].objects;
    const auto named = names.find(steps.front());
    if (named == names.end()) continue;
    if (named->second == kSeveral) return {.hasTwins = true};
    Object* found = objects_[named->second];
    for (std::size_t i = 1; found && i < steps.size(); ++i) found = found->FindChild(steps[i]);
    return {found};
  }
  return {};
}

Template Views::Plan::Tree::Inner(const Source& source) const {
  // Stays empty when the trial below throws, so a later call tries again.
  Template& known = plan_.inner_[&source.node()];
  if (!known) {
    // The new plan has no scope around it, so its fields cannot name objects of the enclosing
    // view. It does inherit the chain of files, so a "view" in it that names one of them is
    // refused.
    const auto plan = std::make_shared<Plan>(plan_.views_, source.node(),
                                             plan_.scopes_[scope_].files, source.Path());
    plan->Build();
    // The function shares ownership of the plan, which thus lives as long as the function does.
    known = Template(plan->objects_.front().name, [plan] { return plan->Build(); });
  }
  return known;
}

std::unique_ptr<Object> Views::Plan::Build(std::vector<Component*>& components,
                                           std::vector<std::string>* faults) {
  Tree tree(*this);
  std::unique_ptr<Object> root;
  // One pass is enough, because a parent stands before its children. The tree notes plain pointers
  // while ownership goes to the parent or to root.
  for (const PlannedObject& planned : objects_) {
    auto object = std::make_unique<Object>(planned.name);
    object->SetShown(planned.shown);
    object->SetPosition(planned.at);
    object->SetTurn(planned.turn);
    object->SetScale(planned.scale);
    tree.objects_.push_back(object.get());
    if (planned.parent == kNone) {
      root = std::move(object);
    } else {
      tree.objects_[planned.parent]->Adopt(std::move(object));
    }
  }

  // Components are added before any field is read, so a field can refer to an object further down
  // that already has its components.
  components.reserve(components_.size());
  for (const PlannedComponent& planned : components_) {
    components.push_back(&planned.kind->add(*tree.objects_[planned.object]));
  }

  for (const Fields& fields : fields_) {
    // Names in a field are looked up from the view that wrote it, even when the component sits on
    // an object of a nested view.
    tree.scope_ = fields.scope;
    const Source source(*fields.values, scopes_[fields.scope].files.back(), fields.place, &tree);
    try {
      components_[fields.component].kind->read(source, *components[fields.component]);
    } catch (const DataError& fault) {
      // Without a list the first fault ends the build and the unfinished tree is destroyed. With
      // one, reading goes on with the next set of fields.
      if (!faults) throw;
      faults->push_back(fault.what());
    }
  }
  return root;
}

void Views::Plan::ListHandles(std::map<std::string, HandleNames>& handles) {
  // Collected only so that Build goes on past them; they are not passed on.
  std::vector<std::string> faults;
  std::vector<Component*> components;
  // Must live until the loop ends, as it owns the components pointed to.
  const std::unique_ptr<Object> root = Build(components, &faults);
  for (std::size_t i = 0; i < components.size(); ++i) {
    const Kind* kind = components_[i].kind;
    // A planned component knows its class by address alone, so the name is searched for by that
    // address.
    const auto named =
        std::ranges::find(views_.kinds_, kind, [](auto& known) { return &known.second; });
    kind->list_handles(*components[i], handles[named->first]);
  }
}

Views::Views() = default;
Views::~Views() = default;

// The pointer stays good while other views are added, since map entries do not move; Parse of the
// same name replaces the content, and Forget can remove it.
const Document* Views::Load(const std::string& view) {
  if (const auto known = documents_.find(view); known != documents_.end()) return &known->second;
  const std::string path = FindFile(view);
  if (path.empty()) return nullptr;
  return &documents_.emplace(view, Document::Load(path)).first->second;
}

// Does not parse the file, so a faulty view counts as there.
bool Views::Has(std::string_view view) const {
  return documents_.contains(view) || !FindFile(view).empty();
}

std::shared_ptr<Views::Plan> Views::MakePlan(const std::string& view) {
  const Document* document = Load(view);
  if (!document) throw DataError("there is no view \"" + view + "\"");
  return std::make_shared<Plan>(*this, FillView(view, document->source(), {}),
                                std::vector{FileOf(view)});
}

Template Views::Get(const std::string& view) {
  if (const auto known = views_.find(view); known != views_.end()) return known->second;
  const std::shared_ptr<Plan> plan = MakePlan(view);
  // Known before it is tried, since a view may hold templates of itself.
  const Template made =
      views_.emplace(view, Template(view, [plan] { return plan->Build(); })).first->second;
  try {
    // A field that asks for this same view during the trial gets the entry made above instead of
    // starting another trial without end.
    plan->Build();
  } catch (...) {
    // A faulty view is not kept, so the next Get plans it anew.
    views_.erase(view);
    throw;
  }
  return made;
}

Template Views::Parse(const std::string& name, const std::string& json) {
  // Load looks here first, so this text hides a view file of the same name until Forget.
  documents_.insert_or_assign(name, Document(FileOf(name), json));
  views_.erase(name);
  return Get(name);
}

void Views::Forget(const std::string& view) {
  views_.erase(view);
  // Clears the documents of other views too. One that came from Parse and has no file stays, as it
  // could not be read again.
  std::erase_if(documents_, [](const auto& document) { return !FindFile(document.first).empty(); });
}

Template Views::Inner(const Source& source) {
  // Works only while a plan reads its fields; with another registry or none, Lookup fails at the
  // place of the source.
  return source.Lookup<Plan::Tree>().Inner(source);
}

std::vector<std::string> Views::FindFaults() {
  std::vector<std::string> faults;
  for (const std::string& view : Files::Get().Stems(kFolder, kEnding)) {
    try {
      // Faulty fields are gathered one by one, but a fault in planning ends that view with a
      // single line.
      MakePlan(view)->Build(&faults);
    } catch (const DataError& fault) {
      faults.push_back(fault.what());
    }
  }
  // A fault shows again in every view that contains the faulty one.
  std::sort(faults.begin(), faults.end());
  // unique drops only equal neighbours, which is why the lines are sorted first.
  faults.erase(std::unique(faults.begin(), faults.end()), faults.end());
  return faults;
}

std::vector<std::string> Views::FindUnsetHandles() {
  std::map<std::string, HandleNames> handles;  // by class
  for (const std::string& view : Files::Get().Stems(kFolder, kEnding)) {
    // A view that cannot be planned stops the whole search with a DataError; faulty fields do not.
    MakePlan(view)->ListHandles(handles);
  }
  std::vector<std::string> unset;
  for (const auto& [kind, names] : handles) {
    for (const auto& [name, set] : names.set) {
      // One view that sets the handle is enough, since the notes of all views are joined by class
      // and field.
      if (!set) unset.push_back(kind + "." + name);
    }
  }
  return unset;
}

void Read(const Source& source, Template& value) {
  if (source.IsNull()) {
    value = {};
  } else if (source.IsText()) {
    // Asked beforehand so that the message names the field; the one from Get would tell only the
    // name of the view.
    if (!Views::Get().Has(source.Text())) {
      source.Fail("there is no view \"" + source.Text() + "\"");
    }
    value = Views::Get().Get(source.Text());
  } else {
    // Anything else is planned as an object written out, so a number or a list fails there as not
    // being a record.
    value = Views::Inner(source);
  }
}

}  // namespace engine
