#include "engine/platform/files.h"

#include <fcntl.h>
#include <fmt/core.h>
#include <pwd.h>
#include <sys/stat.h>
#include <unistd.h>

#include <algorithm>
#include <atomic>
#include <cerrno>
#include <cstdlib>
#include <mutex>

#include "base/errors.h"
#include "base/text.h"
#include "engine/platform/app.h"

namespace engine {
namespace {

namespace fs = std::filesystem;

std::mutex dataFolderMutex;
fs::path chosenDataFolder;
fs::path chosenShippedFolder;

void Check(std::error_code error, std::string_view doing, const fs::path& path) {
  if (error) {
    throw base::IoError(fmt::format("Cannot {} {}: {}", doing, path.string(), error.message()));
  }
}

class OpenFile {
 public:
  OpenFile(fs::path file, int flags) : path(std::move(file)), descriptor(open(path.c_str(), flags | O_CLOEXEC, 0644)) {
    Require(descriptor >= 0, "open");
  }
  OpenFile(const OpenFile&) = delete;
  ~OpenFile() { close(descriptor); }

  std::string ReadAll() const {
    std::string content;
    char buffer[1 << 16];
    while (ssize_t count = read(descriptor, buffer, sizeof buffer)) {
      Require(count > 0 || errno == EINTR, "read");
      content.append(buffer, static_cast<size_t>(std::max<ssize_t>(count, 0)));
    }
    return content;
  }

  void WriteAll(std::string_view content) const {
    while (!content.empty()) {
      ssize_t count = write(descriptor, content.data(), content.size());
      Require(count >= 0 || errno == EINTR, "write");
      content.remove_prefix(static_cast<size_t>(std::max<ssize_t>(count, 0)));
    }
  }

  void Flush() const { Require(fdatasync(descriptor) == 0, "write"); }

 private:
  void Require(bool succeeded, std::string_view doing) const {
    if (!succeeded) {
      Check({errno, std::generic_category()}, doing, path);
    }
  }

  fs::path path;
  int descriptor;
};

void MakeFolder(const fs::path& folder) {
  std::error_code error;
  if (!folder.empty()) {
    fs::create_directories(folder, error);
  }
  Check(error, "create", folder);
}

fs::path Variable(const char* name) {
  const char* value = std::getenv(name);
  return value == nullptr ? "" : value;
}

fs::path CustomSubfolder() {
  const fs::path name = base::Trim(App::Option("-customDataFolder").value_or(""));
  if (name.is_absolute() || std::find(name.begin(), name.end(), "..") != name.end()) {
    throw base::ArgumentError(
        "-customDataFolder",
        "-customDataFolder takes the name of a folder inside the data folder, not " + name.string());
  }
  return name;
}

fs::path HomeFolder() {
  const fs::path home = Variable("HOME");
  if (home.is_absolute()) return home;
  const passwd* user = getpwuid(geteuid());
  if (user == nullptr) throw base::IoError("There is no home folder, and so no place for the player's data.");
  return user->pw_dir;
}

fs::path UsualDataFolder() {
  const fs::path shared = Variable("XDG_DATA_HOME");
  const fs::path folder = (shared.is_absolute() ? shared : HomeFolder() / ".local/share") / "ostrel";
  const fs::path subfolder = CustomSubfolder();
  return subfolder.empty() ? folder : folder / subfolder;
}

}  // namespace

fs::path Files::Data() {
  fs::path folder = DataPath();
  struct stat found{};
  if (stat(folder.c_str(), &found) == 0 && (found.st_mode & 07777) == S_IRWXU) return folder;
  MakeFolder(folder);
  // Another's folder can't be changed.
  chmod(folder.c_str(), S_IRWXU);
  return folder;
}

fs::path Files::DataPath() {
  std::lock_guard lock(dataFolderMutex);
  return chosenDataFolder.empty() ? UsualDataFolder() : chosenDataFolder;
}

void Files::SetData(Path folder) {
  std::lock_guard lock(dataFolderMutex);
  chosenDataFolder = std::move(folder);
}

fs::path Files::ProgramFolder() {
  return fs::read_symlink("/proc/self/exe").parent_path();
}

fs::path Files::Shipped() {
  return chosenShippedFolder.empty() ? ProgramFolder() / "assets" : chosenShippedFolder;
}

void Files::SetShipped(Path folder) {
  chosenShippedFolder = std::move(folder);
}

bool Files::Exists(const Path& path) {
  std::error_code ignored;
  return fs::exists(path, ignored);
}

std::optional<std::string> Files::Read(const Path& file) {
  if (access(file.c_str(), F_OK) != 0 && (errno == ENOENT || errno == ENOTDIR)) {
    return std::nullopt;
  }
  return OpenFile(file, O_RDONLY).ReadAll();
}

void Files::Replace(const Path& file, std::string_view content) {
  static std::atomic<int> written = 0;
  MakeFolder(file.parent_path());
  fs::path draft = fmt::format("{}.{}-{}.tmp", file.string(), getpid(), ++written);
  try {
    OpenFile out(draft, O_WRONLY | O_CREAT | O_TRUNC);
    out.WriteAll(content);
    out.Flush();
    Move(draft, file);
  } catch (...) {
    unlink(draft.c_str());
    throw;
  }
}

void Files::Append(const Path& file, std::string_view content) {
  MakeFolder(file.parent_path());
  OpenFile(file, O_WRONLY | O_CREAT | O_APPEND).WriteAll(content);
}

void Files::Copy(const Path& from, const Path& to) {
  Replace(to, OpenFile(from, O_RDONLY).ReadAll());
}

void Files::Move(const Path& from, const Path& to) {
  MakeFolder(to.parent_path());
  std::error_code error;
  fs::rename(from, to, error);
  Check(error, "move a file to", to);
}

void Files::Delete(const Path& path) {
  std::error_code error;
  fs::remove_all(path, error);
  Check(error, "delete", path);
}

std::vector<fs::path> Files::List(const Path& folder, bool withSubfolders) {
  std::vector<fs::path> files;
  std::error_code ignored;
  for (fs::recursive_directory_iterator each(folder, ignored), end; each != end; each.increment(ignored)) {
    if (!withSubfolders) {
      each.disable_recursion_pending();
    }
    if (each->is_regular_file(ignored)) {
      files.push_back(each->path());
    }
  }
  std::ranges::sort(files);
  return files;
}

}  // namespace engine
