#pragma once

#include <filesystem>
#include <fstream>
#include <mutex>
#include <string>

namespace stand_ins {

// A file of one JSON text a line that never outgrows its limit: a full one becomes NAME.old, in place of the last.
class JsonLines {
 public:
  JsonLines(std::filesystem::path file, size_t maxSize) : file(std::move(file)), maxSize(maxSize) {}

  // Safe on any thread. Answers whether the line was written.
  bool Append(std::string json);
  const std::filesystem::path& File() const { return file; }

 private:
  std::filesystem::path file;
  size_t maxSize;
  std::mutex mutex;
  std::ofstream stream;
};

}  // namespace stand_ins
