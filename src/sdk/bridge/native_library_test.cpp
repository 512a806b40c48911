/*
 * Checks that the error names whichever is missing, the library or the entry point.
 */
#include "sdk/bridge/native_library.h"

#include <gmock/gmock.h>

#include "base/errors.h"

namespace sdk {
namespace {

using testing::HasSubstr;
using testing::ThrowsMessage;

TEST(NativeLibrary, NamesWhatIsMissing) {
  EXPECT_THAT([] { NativeLibrary("nowhere").EntryPoint("ystra_logger_free"); },
              ThrowsMessage<base::Error>(HasSubstr("Unable to load the library libnowhere")));
  // The library itself must open here, or the error would be the one about loading.
  EXPECT_THAT([] { NativeLibrary::Sdk().EntryPoint("ystra_libzip_instantiate"); },
              ThrowsMessage<base::Error>(HasSubstr("libystra-all-bundle has no entry point ystra_libzip_instantiate")));
}

}  // namespace
}  // namespace sdk
