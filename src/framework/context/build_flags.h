#pragma once

namespace framework {

// What kind of build this is, beside GlobalContext::IsReleaseBuild.
struct BuildFlags {
  // A test may turn it off.
  static inline bool ShouldUseCheats = !OSTREL_RELEASE;
  static constexpr bool IsIOS = false;
  // The build for the alternative store.
  static constexpr bool IsQuillant = false;
};

}  // namespace framework
