/*
 * Gives a test a new, empty directory to write files into, and deletes it with all its contents
 * when the object goes.
 */
#pragma once

#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <string>

namespace engine {

// A folder of a test's own, gone with the test.
class ScratchFolder {
 public:
  ScratchFolder() {
    std::string name = testing::TempDir() + "data_XXXXXX";
    // mkdtemp replaces the six X in place, so it needs a buffer that can be written to.
    path_ = mkdtemp(name.data());
  }
  ~ScratchFolder() { std::filesystem::remove_all(path_); }

  std::string Path(const std::string& name) const { return (path_ / name).string(); }

  void Write(const std::string& name, const std::string& text) const {
    // Lets a test name a file several folders deep without making these first.
    std::filesystem::create_directories((path_ / name).parent_path());
    std::ofstream(path_ / name) << text;
  }

 private:
  std::filesystem::path path_;
};

}  // namespace engine
