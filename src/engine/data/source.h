#pragma once

#include <cstddef>
#include <cstdint>
#include <limits>
#include <memory>
#include <nlohmann/json_fwd.hpp>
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

// What a caller hands along with a file, for the Read functions that look up in it what the file
// only names:
//   void Read(const Source& source, const Item*& item) {
//     item = source.Lookup<Items>().Find(source.Text());
//     if (!item) source.Fail("there is no such item");
//   }
class Registry {
 public:
  virtual ~Registry() = default;
};

// The objects of the tree that a view file builds.
class ObjectNames : public Registry {
 public:
  struct Found {
    Object* object = nullptr;  // none as well when there are several
    bool hasTwins = false;
  };
  // A path ("row/label") goes down step by step.
  virtual Found Find(std::string_view path) const = 0;
};

// One value of a JSON file that knows where it stands. Lends from its file and from the value above
// it, so it is used on the spot and never kept.
class Source {
 public:
  // A whole file, or the part of it that stands at `place` ("children[1].Label").
  Source(const nlohmann::ordered_json& node, std::string_view file, std::string_view place = {},
         const Registry* registry = nullptr)
      : node_(&node), file_(file), start_(place), registry_(registry) {}

  bool IsText() const;
  bool IsList() const;
  bool IsRecord() const;
  bool IsNull() const;

  // Each stops with a DataError when the value is of another kind or out of range.
  std::int64_t Whole(std::int64_t lowest, std::int64_t highest) const;
  double Number(double highest = std::numeric_limits<double>::max()) const;
  bool Flag() const;
  const std::string& Text() const;

  // Lists and records keep the order of the file. Asking another kind of value stops as well.
  std::size_t size() const;
  Source Item(std::size_t place) const;
  std::optional<Source> Member(std::string_view name) const;
  std::string_view MemberName(std::size_t place) const;
  Source MemberAt(std::size_t place) const;

  // What the caller has handed along.
  template <class T>
  const T& Lookup() const {
    if (const auto* found = dynamic_cast<const T*>(registry_)) return *found;
    Fail("this file has nothing to look it up in");
  }

  // The object of the same view that this text, or a part of it, names.
  Object& NamedObject() const { return NamedObject(Text()); }
  Object& NamedObject(std::string_view path) const;

  const nlohmann::ordered_json& node() const { return *node_; }
  std::string_view file() const { return file_; }
  std::string Path() const;  // "items[3].price"
  [[noreturn]] void Fail(std::string_view what) const;

 private:
  Source(const Source& above, const nlohmann::ordered_json& node, std::string_view name,
         std::size_t place)
      : node_(&node),
        file_(above.file_),
        start_(above.start_),
        registry_(above.registry_),
        above_(&above),
        name_(name),
        place_(place) {}

  const nlohmann::ordered_json* node_;
  std::string_view file_;
  std::string_view start_;
  const Registry* registry_;
  const Source* above_ = nullptr;
  std::string_view name_;  // in the record above, or else
  std::size_t place_ = 0;  // in the list above
};

// A parsed JSON file. Its sources lend from it.
class Document {
 public:
  // `file` stands in messages. Stops with a DataError when the text is no JSON.
  Document(std::string file, std::string_view text);
  static Document Load(const std::string& path);

  Source source(const Registry* registry = nullptr) const {
    return Source(*root_, file_, {}, registry);
  }

 private:
  std::string file_;
  std::shared_ptr<const nlohmann::ordered_json> root_;
};

}  // namespace engine
