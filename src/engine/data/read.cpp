/*
 * Reads vectors, colours, object references and bound calls from a source, and reports surplus
 * record fields. Fail doesn't return, so the code after a check can rely on the shape it has
 * tested. A bound call is resolved to its object and checked while loading, but its operation is
 * looked up again at each call.
 */
#include "engine/data/read.h"

#include "engine/data/fields.h"
#include "engine/data/operations.h"

namespace engine {

namespace {

struct BoundCall {
  std::string call;
  int value = 0;

  FIELDS(call, value)
};

}  // namespace

void FailUnknownField(const Source& source, const std::vector<std::string_view>& known) {
  for (std::size_t i = 0; i < source.size(); ++i) {
    const Source member = source.MemberAt(i);
    if (std::find(known.begin(), known.end(), source.MemberName(i)) == known.end()) {
      member.Fail("unknown field");
    }
  }
  // All names are known, so one is repeated: with "price" given twice, the size is 2 but
  // FieldReader counts off only one.
  source.Fail("a field stands twice");
}

void Read(const Source& source, Vec2& value) {
  if (!source.IsList() || source.size() != 2) source.Fail("a list of two numbers is wanted");
  Read(source.Item(0), value.x);
  Read(source.Item(1), value.y);
}

void Read(const Source& source, Vec3& value) {
  if (!source.IsList() || source.size() < 2 || source.size() > 3) {
    source.Fail("a list of two or three numbers is wanted");
  }
  Read(source.Item(0), value.x);
  Read(source.Item(1), value.y);
  value.z = 0;
  if (source.size() == 3) Read(source.Item(2), value.z);
}

void Read(const Source& source, Colour& value) {
  const std::string_view text = source.Text();
  const auto colour = text.starts_with('#') ? Colour::FromHex(text.substr(1)) : std::nullopt;
  if (!colour) source.Fail("a colour like \"#rrggbb\" is wanted");
  value = *colour;
}

void Read(const Source& source, Handle<Object>& value) {
  value = source.IsNull() ? nullptr : &source.NamedObject();
}

void Read(const Source& source, Action<>& value) {
  value = nullptr;
  if (source.IsNull()) return;
  BoundCall bound;
  if (source.IsText()) {
    bound.call = source.Text();
  } else {
    Read(source, bound);
  }
  // The last dot separates, so object names may contain dots: "menu.top.Open" calls "Open" on
  // "menu.top".
  const std::size_t dot = bound.call.rfind('.');
  if (dot == std::string::npos) source.Fail("a text like \"object.Operation\" is wanted");
  const Object& object = source.NamedObject(bound.call.substr(0, dot));
  const std::string operation = bound.call.substr(dot + 1);
  // Checked now, so that a misspelt name stops the load instead of doing nothing when called.
  if (!HasOperation(object, operation)) {
    source.Fail("the object has no operation \"" + operation + "\"");
  }
  // The operation name is copied because bound ends with this function; the object is only
  // referred to.
  value = {&object, [&object, operation, number = bound.value] {
             CallOperation(object, operation, number);
           }};
}

}  // namespace engine
