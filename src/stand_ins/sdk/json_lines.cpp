#include "stand_ins/sdk/json_lines.h"

#include <algorithm>

namespace stand_ins {

bool JsonLines::Append(std::string json) {
  // In JSON a raw line break can only be a blank.
  std::ranges::replace(json, '\n', ' ');
  std::ranges::replace(json, '\r', ' ');
  json += '\n';
  if (json.size() > maxSize) return false;

  const std::lock_guard lock(mutex);
  if (!stream.is_open()) stream.open(file, std::ios::app | std::ios::ate);
  if (stream && static_cast<size_t>(stream.tellp()) + json.size() > maxSize) {
    stream.close();
    std::error_code ignored;
    std::filesystem::rename(file, file.string() + ".old", ignored);
    stream.open(file, std::ios::trunc);
  }
  if (stream << json << std::flush) return true;
  stream = std::ofstream();
  return false;
}

}  // namespace stand_ins
