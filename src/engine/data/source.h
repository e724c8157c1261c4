#pragma once

#include <cstddef>
#include <cstdint>
#include <optional>
#include <stdexcept>
#include <string>
#include <string_view>

namespace engine {

class Object;

// What is wrong with a data or view file: one line with file, place and field.
class DataError : public std::runtime_error {
  using std::runtime_error::runtime_error;
};

// Finds what a view file names: the objects of its own tree.
class ObjectNames {
 public:
  virtual ~ObjectNames() = default;
  // None when the tree has no such object. A path ("row/label") goes down step by step.
  virtual Object* Find(std::string_view name) const = 0;
};

// One value of a JSON file that knows where it stands. Lends from its file and from the value above
// it, so it is used on the spot and never kept.
class Source {
 public:
  // The whole file. `node` is the parsed JSON.
  Source(const void* node, std::string_view file, const ObjectNames* names = nullptr)
      : node_(node), file_(file), names_(names) {}

  bool IsText() const;
  bool IsList() const;
  bool IsRecord() const;
  bool IsNull() const;

  // Each stops with a DataError when the value is of another kind or out of range.
  std::int64_t Whole(std::int64_t lowest, std::int64_t highest) const;
  double Number() const;
  bool Flag() const;
  const std::string& Text() const;

  std::size_t size() const;  // of a list or record
  Source Item(std::size_t place) const;
  std::optional<Source> Member(std::string_view name) const;
  std::string_view MemberName(std::size_t place) const;
  Source MemberAt(std::size_t place) const;

  // The object of the same view that this text names.
  Object& NamedObject() const;
  const ObjectNames* names() const { return names_; }
  const void* node() const { return node_; }
  std::string_view file() const { return file_; }

  std::string Place() const;  // "items.json: items[3].price"
  [[noreturn]] void Fail(std::string_view what) const;

 private:
  Source(const Source& above, const void* node, std::string_view name, std::size_t place)
      : node_(node), file_(above.file_), names_(above.names_), above_(&above), name_(name),
        place_(place) {}

  const void* node_;
  std::string_view file_;
  const ObjectNames* names_;
  const Source* above_ = nullptr;
  std::string_view name_;
  std::size_t place_ = 0;
};

}  // namespace engine
