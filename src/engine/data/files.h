#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/scene/service.h"

namespace engine {

// Where everything that the client loads lies: pictures, sounds, views and texts are asked for by
// file stem, whatever folder they stand in.
class Files : public Service<Files> {
 public:
  // The folder that holds art/, data/ and views/. Lists once all files of the kinds that anybody
  // asks for; two of one kind with the same stem stop with a DataError.
  explicit Files(std::string root);

  const std::string& root() const { return root_; }

  // The path of "views/**/ConfirmDialog.json" for ("views", "ConfirmDialog", ".json"); empty when
  // there is none.
  std::string Find(std::string_view folder, std::string_view stem, std::string_view ending) const;

  // All stems of a kind, always in the same order.
  std::vector<std::string> Stems(std::string_view folder, std::string_view ending) const;

  // Stops with a DataError when the file cannot be read.
  static std::string ReadWhole(const std::string& path);
  // Puts a text in a file's place once all of it has reached the disk: whatever happens meanwhile,
  // the old one or the new one stands there. For the owner's eyes only. Stops with a DataError when
  // that cannot be done.
  static void ReplaceWhole(const std::string& path, std::string_view text);

 private:
  struct Entry {
    std::string key;  // "views/ConfirmDialog.json", whatever lies between
    std::string path;
  };

  std::string root_;
  std::vector<Entry> entries_;  // sorted by key
};

// Keeps a file to one holder at a time, among all programs that ask for it. It ends with its
// program, however that ends.
class FileLock {
 public:
  // Stops with a DataError while somebody else holds the file. Where nothing can be written beside
  // it, nobody can replace it either, and it is everybody's.
  explicit FileLock(const std::string& path);
  ~FileLock();
  FileLock(const FileLock&) = delete;
  FileLock& operator=(const FileLock&) = delete;

 private:
  const int lock_;  // a file of its own, which stays: the other one may be replaced at any time
};

}  // namespace engine
