/*
 * Looks up single files and whole folders under two roots, trying `own` before `shipped`. A file
 * that cannot be read is merely absent for a single read, but makes the reading of a folder fail.
 */
#include "stand_ins/server/server_files.h"

#include <fstream>
#include <sstream>

#include "base/errors.h"
#include "base/text.h"

namespace stand_ins {

namespace fs = std::filesystem;

std::optional<std::string> ReadTextFile(const fs::path& file) {
  const std::ifstream stream(file, std::ios::binary);
  if (!stream) return std::nullopt;
  std::ostringstream text;
  text << stream.rdbuf();
  return std::string(base::WithoutByteOrderMark(text.str()));
}

Texts TextsIn(const fs::path& folder, std::string_view extension) {
  Texts texts;
  // A missing folder counts as an empty one; the iterator below would throw on it.
  if (!fs::is_directory(folder)) return texts;
  for (const fs::directory_entry& entry : fs::directory_iterator(folder)) {
    if (!entry.is_regular_file() || entry.path().extension() != extension) continue;
    const auto text = ReadTextFile(entry.path());
    if (!text) throw base::IoError("Cannot read " + entry.path().filename().string());
    texts[entry.path().stem()] = *text;
  }
  return texts;
}

std::optional<std::string> ServerFiles::Read(const fs::path& file) const {
  if (auto text = ReadTextFile(own / file)) return text;
  return ReadTextFile(shipped / file);
}

Texts ServerFiles::JsonIn(const fs::path& folder) const {
  Texts texts = TextsIn(own / folder, ".json");
  // `merge` moves over only those names that the map lacks, so the own texts stay.
  texts.merge(TextsIn(shipped / folder, ".json"));
  return texts;
}

}  // namespace stand_ins
