/*
 * Finds files by name below the root, reads them whole and replaces them in one step. The
 * constructor lists the folders once and sorts the entries by key; the binary search in Find and
 * the fixed order of Stems depend on that, and files added later are not seen. ReplaceWhole and
 * FileLock both open their files through OpenForOwner, which creates missing folders and gives new
 * files to the owner alone.
 */
#include "engine/data/files.h"

#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

#include <algorithm>
#include <cerrno>
#include <filesystem>
#include <fstream>
#include <iterator>

#include "engine/data/source.h"

namespace engine {

namespace {

// Whatever else lies about, such as notes and backups, may share its name.
constexpr std::string_view kKinds[] = {".json", ".ogg", ".png", ".txt", ".wav"};

std::string Key(std::string_view folder, std::string_view stem, std::string_view ending) {
  std::string key(folder);
  key += '/';
  return key.append(stem).append(ending);
}

// Below 0 when that cannot be done.
int OpenForOwner(const std::string& path, int flags) {
  std::error_code ignored;
  const std::filesystem::path folder = std::filesystem::path(path).parent_path();
  // A failure here needs no report of its own, since open then fails as well.
  if (!folder.empty()) std::filesystem::create_directories(folder, ignored);
  // Programs started from this one don't inherit the descriptor; an inherited one would keep a
  // FileLock held after its holder has closed it.
  return open(path.c_str(), O_WRONLY | O_CREAT | O_CLOEXEC | flags, 0600);
}

// Down to the disk.
bool WriteWhole(const std::string& path, std::string_view text) {
  const int file = OpenForOwner(path, O_TRUNC);
  if (file < 0) return false;
  // A short write counts as a failure. The sync must come before the rename in ReplaceWhole, or a
  // crash could leave the new name on incomplete contents.
  const bool written = write(file, text.data(), text.size()) == static_cast<ssize_t>(text.size()) &&
                       fsync(file) == 0;
  // Close comes first in the condition, so that it also runs after a failed write.
  return close(file) == 0 && written;
}

}  // namespace

Files::Files(std::string root) : root_(std::move(root)) {
  for (const char* folder : {"art", "data", "views"}) {
    const std::filesystem::path top = std::filesystem::path(root_) / folder;
    if (!std::filesystem::is_directory(top)) continue;
    for (const auto& file : std::filesystem::recursive_directory_iterator(top)) {
      const std::string kind = file.path().extension().string();
      if (std::ranges::find(kKinds, kind) == std::end(kKinds) || !file.is_regular_file()) continue;
      // The folders between are left out of the key: "views/menu/ConfirmDialog.json" is stored as
      // "views/ConfirmDialog.json".
      entries_.push_back({Key(folder, file.path().filename().string(), {}), file.path().string()});
    }
  }
  const auto by_key = [](const Entry& a, const Entry& b) { return a.key < b.key; };
  std::sort(entries_.begin(), entries_.end(), by_key);
  // Sorting has made equal keys neighbours, so one pass finds them.
  const auto twice =
      std::adjacent_find(entries_.begin(), entries_.end(),
                         [](const Entry& a, const Entry& b) { return a.key == b.key; });
  if (twice != entries_.end()) {
    throw DataError(twice->path + ": the name is taken by " + std::next(twice)->path);
  }
}

std::string Files::Find(std::string_view folder, std::string_view stem,
                        std::string_view ending) const {
  const std::string key = Key(folder, stem, ending);
  const auto found =
      std::lower_bound(entries_.begin(), entries_.end(), key,
                       [](const Entry& entry, const std::string& key) { return entry.key < key; });
  // The search yields the first key that is not smaller, which may be a different one.
  return found != entries_.end() && found->key == key ? found->path : std::string();
}

std::vector<std::string> Files::Stems(std::string_view folder, std::string_view ending) const {
  const std::string start = Key(folder, {}, {});
  std::vector<std::string> stems;
  for (const Entry& entry : entries_) {
    if (entry.key.starts_with(start) && entry.key.ends_with(ending)) {
      // For "data/words.json" that is 15 - 5 - 5 = 5 characters from place 5: "words".
      stems.push_back(
          entry.key.substr(start.size(), entry.key.size() - start.size() - ending.size()));
    }
  }
  return stems;
}

std::string Files::ReadWhole(const std::string& path) {
  std::error_code failure;
  const std::uintmax_t size = std::filesystem::file_size(path, failure);
  // On failure the size is no real length and must not be used to allocate.
  std::string text(failure ? 0 : size, '\0');
  std::ifstream file(path, std::ios::binary);
  if (failure || !file.read(text.data(), static_cast<std::streamsize>(size))) {
    throw DataError(path + ": the file cannot be read");
  }
  return text;
}

void Files::ReplaceWhole(const std::string& path, std::string_view text) {
  // Beside the target, so both are normally on one file system and the rename can replace it in a
  // single step.
  const std::string fresh = path + ".new";
  std::error_code failure;
  const bool written = WriteWhole(fresh, text);
  if (written) std::filesystem::rename(fresh, path, failure);
  if (!written || failure) throw DataError(path + ": the file cannot be written");
}

FileLock::FileLock(const std::string& path) : lock_(OpenForOwner(path + ".lock", 0)) {
  // The lock is asked for without waiting, and only one held elsewhere leads to the error.
  if (lock_ < 0 || flock(lock_, LOCK_EX | LOCK_NB) == 0 || errno != EWOULDBLOCK) return;
  // The destructor doesn't run when the constructor throws.
  close(lock_);
  throw DataError(path + ": another program uses this file");
}

FileLock::~FileLock() {
  if (lock_ >= 0) close(lock_);
}

}  // namespace engine
