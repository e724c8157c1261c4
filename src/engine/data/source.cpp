/*
 * Reads parsed JSON through small views that check kind and range and throw a DataError that tells
 * the place. Item, Member and MemberAt give a child that points back to the source it came from.
 * The place is put together from that chain only when it is asked for. Document owns the parsed
 * values that the sources point into.
 */
#include "engine/data/source.h"

#include <filesystem>
#include <nlohmann/json.hpp>

#include "engine/data/files.h"

namespace engine {

using Json = nlohmann::ordered_json;

bool Source::IsText() const {
  return node_->is_string();
}
bool Source::IsList() const {
  return node_->is_array();
}
bool Source::IsRecord() const {
  return node_->is_object();
}
bool Source::IsNull() const {
  return node_->is_null();
}

std::int64_t Source::Whole(std::int64_t lowest, std::int64_t highest) const {
  // The parser keeps 3.0 as a floating-point number, so it is refused here.
  if (!node_->is_number_integer()) Fail("a whole number is wanted");
  const auto value = node_->get<std::int64_t>();
  // What only an unsigned number can hold reads as negative.
  const bool too_large = node_->is_number_unsigned() && value < 0;
  // 18446744073709551615 would read as -1 and pass a range that begins at -1 without the first
  // test.
  if (too_large || value < lowest || value > highest) Fail("the number is out of range");
  return value;
}

double Source::Number(double highest) const {
  if (!node_->is_number()) Fail("a number is wanted");
  const auto value = node_->get<double>();
  if (value > highest || value < -highest) Fail("the number is out of range");
  return value;
}

bool Source::Flag() const {
  if (!node_->is_boolean()) Fail("true or false is wanted");
  return node_->get<bool>();
}

const std::string& Source::Text() const {
  if (!IsText()) Fail("a text is wanted");
  return node_->get_ref<const std::string&>();
}

std::size_t Source::size() const {
  // The library gives null the size 0 and a text the size 1, so other kinds are refused first.
  if (!node_->is_structured()) Fail("a list or record is wanted");
  return node_->size();
}

Source Source::Item(std::size_t place) const {
  if (!IsList()) Fail("a list is wanted");
  if (place >= node_->size()) Fail("the list is too short");
  // The empty name makes Path write the place. The child points to this source, which must outlive
  // it.
  return Source(*this, (*node_)[place], {}, place);
}

std::optional<Source> Source::Member(std::string_view name) const {
  if (!IsRecord()) Fail("a record is wanted");
  for (const auto& [key, value] : node_->get_ref<const Json::object_t&>()) {
    if (key == name) return Source(*this, value, key, 0);
  }
  return std::nullopt;
}

std::string_view Source::MemberName(std::size_t place) const {
  // The name lies in the parsed record, so it outlasts the temporary source.
  return MemberAt(place).name_;
}

Source Source::MemberAt(std::size_t place) const {
  if (!IsRecord()) Fail("a record is wanted");
  // The ordered record is a vector of pairs whose own at() takes a key; seen as its base, at()
  // takes a place. Past the end that throws std::out_of_range, not a DataError.
  const Json::object_t::Container& members = node_->get_ref<const Json::object_t&>();
  const auto& [key, value] = members.at(place);
  return Source(*this, value, key, 0);
}

Object& Source::NamedObject(std::string_view path) const {
  const ObjectNames::Found found = Lookup<ObjectNames>().Find(path);
  if (found.object) return *found.object;
  Fail((found.hasTwins ? "the view has several objects \"" : "the view has no object \"") +
       std::string(path) + "\"");
}

std::string Source::Path() const {
  // The outermost source begins the path: from "children[1].Label", member "size" and item 0 give
  // "children[1].Label.size[0]".
  if (!above_) return std::string(start_);
  std::string path = above_->Path();
  if (name_.empty()) return path + "[" + std::to_string(place_) + "]";
  if (!path.empty()) path += '.';
  return path.append(name_);
}

void Source::Fail(std::string_view what) const {
  std::string line(file_);
  // At the root the path is empty and left out: "shop.json: a record is wanted".
  if (const std::string path = Path(); !path.empty()) line += ": " + path;
  throw DataError(line.append(": ").append(what));
}

Document::Document(std::string file, std::string_view text) : file_(std::move(file)) {
  try {
    // Copies of a document share the parsed values, so node addresses stay the same.
    root_ = std::make_shared<const Json>(Json::parse(text));
  } catch (const Json::exception& failure) {
    // The library's own number of the message tells a reader nothing.
    const std::string_view what = failure.what();
    throw DataError(file_ + ": " + std::string(what.substr(what.find("] ") + 2)));
  }
}

Document Document::Load(const std::string& path) {
  return Document(std::filesystem::path(path).filename().string(), Files::ReadWhole(path));
}

}  // namespace engine
