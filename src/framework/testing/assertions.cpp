#include "framework/testing/assertions.h"

#include "base/digest.h"

namespace framework {

TemporaryFolder::TemporaryFolder() : path(std::filesystem::temp_directory_path() / ("ostrel-" + base::NewGuid())) {
  std::filesystem::create_directories(path);
}

TemporaryFolder::~TemporaryFolder() {
  std::error_code ignored;
  std::filesystem::remove_all(path, ignored);
}

}  // namespace framework
