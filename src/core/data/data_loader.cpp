#include <map>

#include "base/read_values.h"
#include "core/data/data_lists.h"
#include "engine/data/files.h"
#include "engine/data/read.h"

namespace game {

namespace {

using engine::Source;

// Far above any number in use: a slip of the pen shall not ask for gigabytes.
constexpr int kHighestIndex = 99999;

// Records name one another, so all templates are made before the first one is read.
class Loader {
 public:
  explicit Loader(DataTemplate& data) : data_(data) {}

  void MakeTemplates() {
    ForEachList(data_, [this](const char* stem, auto& list) { Make(Open(stem), list); });
  }

  void ReadTemplates() {
    ForEachList(data_, [this](const char* stem, auto& list) {
      const Source records = Open(stem);
      for (std::size_t i = 0; i < records.size(); ++i) {
        const Source record = records.Item(i);
        const std::size_t index = IndexOf(record);
        const std::string place = std::to_string(index);  // by which everybody knows the record
        Fill(Source(record.node(), record.file(), place), *list[index]);
      }
    });
    const Source recipes = Open("recipes");
    Fill(recipes, data_.combineTargetDetails);
    for (std::size_t i = 0; i < recipes.size(); ++i) {
      const auto index = static_cast<std::size_t>(data_.combineTargetDetails[i].index.Value());
      if (index != i) recipes.Item(i).Fail("recipes count up from 0 without a gap");
    }
  }

 private:
  // A list without a file is empty.
  Source Open(const std::string& stem) {
    const auto known = documents_.find(stem);
    if (known != documents_.end()) return known->second.source();
    const std::string path = engine::Files::Get().Find("data", stem, ".json");
    engine::Document document =
        path.empty() ? engine::Document(stem, "[]") : engine::Document::Load(path);
    return documents_.emplace(stem, std::move(document)).first->second.source();
  }

  static std::size_t IndexOf(const Source& record) {
    const auto index = record.Member("index");
    if (!index) record.Fail("the record has no index");
    return static_cast<std::size_t>(index->Whole(1, kHighestIndex));
  }

  template <class T>
  static void Make(const Source& records, TemplateList<T>& list) {
    for (std::size_t i = 0; i < records.size(); ++i) {
      const Source record = records.Item(i);
      const std::size_t index = IndexOf(record);
      if (index >= list.size()) list.resize(index + 1);
      if (list[index]) record.Fail("another record has the index " + std::to_string(index));
      list[index] = std::make_unique<T>();
    }
  }

  // The common reader of data files would look up at once what a record refers to. Here a template
  // is found in the lists being read, and pictures and views wait for a client that has any.
  template <class T>
  void Fill(const Source& source, T& value) {
    if constexpr (engine::Record<T>) {
      std::vector<std::string_view> known;
      std::size_t given = 0;
      value.Fields([&](std::string_view name, auto& field) {
        known.push_back(name);
        const auto member = source.Member(name);
        if (!member) return;
        ++given;
        if (!member->IsNull()) Fill(*member, field);
      });
      if (given != source.size()) engine::FailUnknownField(source, known);
    } else {
      using engine::Read;
      Read(source, value);
    }
  }
  template <class T>
  void Fill(const Source& source, std::vector<T>& list) {
    if (!source.IsList()) source.Fail("a list is wanted");
    list.clear();
    list.reserve(source.size());  // `assets` knows fields by address
    for (std::size_t i = 0; i < source.size(); ++i) Fill(source.Item(i), list.emplace_back());
  }
  template <class K, class V>
  void Fill(const Source& source, KeyValue<K, V>& pair) {
    if (!source.IsList() || source.size() != 2) source.Fail("a list of key and value is wanted");
    Fill(source.Item(0), pair.key);
    Fill(source.Item(1), pair.value);
  }
  template <class T>
  void Fill(const Source& source, const T*& reference) {
    ReadReference(source, data_, reference);
  }
  void Fill(const Source& source, engine::Sprite& sprite) { AddAsset(source, sprite); }
  void Fill(const Source& source, engine::Template& view) { AddAsset(source, view); }
  void Fill(const Source& source, engine::Clip& clip) { AddAsset(source, clip); }

  void AddAsset(const Source& source, auto& field) {
    std::string where(source.file());
    data_.assets.push_back({&field, source.Text(), where.append(": ").append(source.Path())});
  }

  DataTemplate& data_;
  std::map<std::string, engine::Document> documents_;
};

}  // namespace

DataTemplate::DataTemplate() = default;
DataTemplate::~DataTemplate() = default;

std::unique_ptr<DataTemplate> LoadData() {
  auto data = std::make_unique<DataTemplate>();
  Loader loader(*data);
  loader.MakeTemplates();
  loader.ReadTemplates();
  return data;
}

}  // namespace game
