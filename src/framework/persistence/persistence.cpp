/*
 * Reads, replaces, moves and deletes files under a root folder. ReadTextFile and ReplaceFile take
 * full paths and throw; the Persistence methods join their path to the root and swallow file
 * system errors, which Count reports. A write goes to a temporary file that is then renamed over
 * the target, is tried once more if the disk reserve could make room, and ends by calling the
 * watchers.
 */
#include "framework/persistence/persistence.h"

#include <fmt/core.h>

#include <array>
#include <cerrno>
#include <cstdio>
#include <map>
#include <memory>
#include <mutex>

#include "base/errors.h"
#include "base/handlers.h"
#include "base/text.h"
#include "framework/logging.h"
#include "framework/persistence/disk_reserve.h"
#include "framework/persistence/replaced_files.h"

namespace framework {
namespace {

namespace fs = std::filesystem;

using RootFinder = fs::path (*)();
constinit RootFinder defaultRoot = [] { return fs::current_path(); };

fs::path& ChosenRoot() {
  static fs::path root;
  return root;
}

// One list for each thread: a watcher hears only of files replaced on the thread where it
// subscribed.
base::Handlers<>& Watchers() {
  static thread_local base::Handlers<> watchers;
  return watchers;
}

struct CloseFile {
  void operator()(std::FILE* file) const { std::fclose(file); }
};
using File = std::unique_ptr<std::FILE, CloseFile>;

// Reads errno, so call it straight after the failed call, before anything else can change it.
[[noreturn]] void FailOn(const fs::path& path, const char* what) {
  throw fs::filesystem_error(what, path, std::error_code(errno, std::generic_category()));
}

// The file is released before the last fclose, so that its result can be checked without the
// deleter closing the file a second time.
void WriteAll(const fs::path& path, std::string_view content) {
  File file(std::fopen(path.c_str(), "wb"));
  if (!file) FailOn(path, "cannot create");
  if (std::fwrite(content.data(), 1, content.size(), file.get()) != content.size()) FailOn(path, "cannot write");
  // A full disk may only show when the buffer is emptied.
  if (std::fclose(file.release()) != 0) FailOn(path, "cannot write");
}

void WriteAndRename(const fs::path& path, std::string_view content) {
  fs::create_directories(path.parent_path());
  // The temporary file lies beside the target, so the rename stays within one file system and a
  // reader finds either the old content or the new.
  const fs::path temporary = path.string() + ".tmp";
  try {
    WriteAll(temporary, content);
    fs::rename(temporary, path);
  } catch (...) {
    // What there is of it takes room that others may need.
    std::error_code ignored;
    // An error of the removal is ignored, so that the caller gets the one that made the write
    // fail.
    fs::remove(temporary, ignored);
    throw;
  }
}

void Count(const fs::filesystem_error& error) {
  static std::mutex lock;
  static std::map<std::string, int> exceptions;
  const std::string kind = error.code().message();
  const std::lock_guard guard(lock);
  // Only the first error of each kind is reported, so a write that fails again and again doesn't
  // flood the console.
  if (++exceptions[kind] > 1) return;
  const base::Error report(fmt::format("[Persistence] {}", kind), std::current_exception());
  ConsoleLog::Exception(std::make_exception_ptr(report));
}

template <class Action>
void Guarded(Action action) {
  try {
    action();
  } catch (const fs::filesystem_error& error) {
    Count(error);
  }
}

}  // namespace

std::optional<std::string> ReadTextFile(const fs::path& path) {
  if (!fs::is_regular_file(path)) return std::nullopt;
  const File file(std::fopen(path.c_str(), "rb"));
  if (!file) FailOn(path, "cannot open");
  std::string text;
  std::array<char, 16384> block;
  while (const size_t count = std::fread(block.data(), 1, block.size(), file.get())) text.append(block.data(), count);
  if (std::ferror(file.get())) FailOn(path, "cannot read");
  return std::string(base::WithoutByteOrderMark(text));
}

void ReplaceFile(const fs::path& path, std::string_view content) {
  try {
    WriteAndRename(path, content);
  } catch (const fs::filesystem_error&) {
    // Without new room the first error goes on. The second attempt stands outside the try block,
    // so its error goes to the caller and there is no third.
    if (!DiskReserve::MakeRoom()) throw;
    WriteAndRename(path, content);
  }
  Watchers()();
}

base::Subscription AfterEachReplacedFile(std::function<void()> watcher) {
  return Watchers().Subscribe(std::move(watcher));
}

fs::path Persistence::Root() {
  // The default is asked anew at each call until a root is chosen. Choosing an empty path brings
  // the default back.
  return ChosenRoot().empty() ? defaultRoot() : ChosenRoot();
}

void Persistence::SetRoot(Path root) {
  ChosenRoot() = std::move(root);
}

void Persistence::SetDefaultRoot(Path (*root)()) {
  defaultRoot = root;
}

bool Persistence::FileExists(const Path& path) {
  std::error_code ignored;
  // Joining an absolute path replaces the root, so such a path is taken as it is.
  return fs::is_regular_file(Root() / path, ignored);
}

bool Persistence::DirectoryExists(const Path& path) {
  std::error_code ignored;
  return fs::is_directory(Root() / path, ignored);
}

std::optional<std::string> Persistence::ReadAllText(const Path& path) {
  std::optional<std::string> text;
  // After an error the text stays absent, so the caller can't tell an unreadable file from a
  // missing one.
  Guarded([&] { text = ReadTextFile(Root() / path); });
  return text;
}

void Persistence::WriteAllText(const Path& path, std::string_view contents) {
  Guarded([&] { ReplaceFile(Root() / path, contents); });
}

void Persistence::Move(const Path& source, const Path& target, bool overrideTarget) {
  // A missing source or an unwanted overwrite ends quietly, without a report.
  if (!FileExists(source) || (FileExists(target) && !overrideTarget)) return;
  Guarded([&] { fs::rename(Root() / source, Root() / target); });
}

void Persistence::FileDelete(const Path& path) {
  // Removing what isn't there is no error for the library, so nothing is counted.
  Guarded([&] { fs::remove(Root() / path); });
}

void Persistence::DirectoryDelete(const Path& path) {
  Guarded([&] { fs::remove_all(Root() / path); });
}

}  // namespace framework
