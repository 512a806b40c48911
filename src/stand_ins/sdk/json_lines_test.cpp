#include "stand_ins/sdk/json_lines.h"

#include <gtest/gtest.h>

#include "base/digest.h"

namespace stand_ins {
namespace {

std::string ContentOf(const std::filesystem::path& file) {
  std::ifstream stream(file);
  return {std::istreambuf_iterator<char>(stream), {}};
}

TEST(JsonLines, KeepsTheNewestLinesWithinItsLimitOverRestarts) {
  const std::filesystem::path folder = testing::TempDir() + base::NewGuid();
  EXPECT_FALSE(JsonLines(folder / "lines", 8).Append("100"));

  std::filesystem::create_directory(folder);
  for (const char* line : {"100", "200", "300", "400", "500"}) EXPECT_TRUE(JsonLines(folder / "lines", 8).Append(line));
  EXPECT_FALSE(JsonLines(folder / "lines", 8).Append("123456789"));
  EXPECT_EQ(ContentOf(folder / "lines.old"), "300\n400\n");
  EXPECT_EQ(ContentOf(folder / "lines"), "500\n");
  std::filesystem::remove_all(folder);
}

}  // namespace
}  // namespace stand_ins
