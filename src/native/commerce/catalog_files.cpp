/*
 * Reads a catalog folder into memory and joins its files into one text, in which a marker line
 * with the file's name precedes each part. Read fills the struct and Joined only formats it, so
 * the disk is touched once.
 */
#include "native/commerce/catalog_files.h"

#include <fmt/core.h>

#include <fstream>
#include <sstream>

#include "base/errors.h"
#include "base/text.h"

namespace native {
namespace {

namespace fs = std::filesystem;

// Binary mode keeps line endings as they are. An empty file gives an empty string.
std::string TextOfFile(const fs::path& file) {
  const std::ifstream stream(file, std::ios::binary);
  if (!stream) throw base::IoError("Cannot read " + file.string());
  std::ostringstream text;
  text << stream.rdbuf();
  return text.str();
}

// A byte order mark is dropped because it would end up in the middle of the joined text.
std::string Marked(std::string_view name, std::string_view text) {
  return fmt::format("{} {}.txt\n{}\n", catalogFileMark, name, base::WithoutByteOrderMark(text));
}

}  // namespace

CatalogFiles CatalogFiles::Read(const fs::path& folder) {
  CatalogFiles files{TextOfFile(folder / "bundle_catalog.txt"), TextOfFile(folder / "items.txt")};
  std::error_code noFolder;
  // With the error code, a missing groups folder yields no entries instead of throwing; the two
  // files above are required.
  for (const fs::directory_entry& entry : fs::directory_iterator(folder / "groups", noFolder)) {
    if (entry.path().extension() == ".txt") files.groups[entry.path().stem()] = TextOfFile(entry.path());
  }
  return files;
}

std::string CatalogFiles::Joined() const {
  std::string text = Marked("bundle_catalog", head) + Marked("items", items);
  for (const auto& [name, lines] : groups) text += Marked(name, lines);
  return text;
}

}  // namespace native
