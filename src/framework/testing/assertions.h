#pragma once

#include <gmock/gmock.h>

#include <filesystem>
#include <string>

#include "base/errors.h"

// The statement throws that kind of error, with a message that matches.
#define EXPECT_FAILS(statement, Kind, message) \
  EXPECT_THAT([&] { static_cast<void>(statement); }, ::testing::ThrowsMessage<Kind>(message))

namespace framework {

// An empty folder that goes with all that is in it.
class TemporaryFolder {
 public:
  TemporaryFolder();
  TemporaryFolder(const TemporaryFolder&) = delete;
  ~TemporaryFolder();

  const std::filesystem::path& Path() const { return path; }

 private:
  std::filesystem::path path;
};

}  // namespace framework
