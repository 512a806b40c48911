#pragma once

#include "base/enum.h"
#include "base/signal.h"

namespace device {

ENUM(ResolutionSettings, FullRes = 0, HalfRes = 1)
// Animations: the postcard's camera draws only while a part is being built, and ambient sprites stand still.
ENUM(UpdatePolicySettings, Always = 0, Animations = 1)

// How much the postcard on the home screen may cost. The quality profile sets it.
class PostcardSettings {
 public:
  // For postcards that are made from now on.
  static inline ResolutionSettings Resolution = ResolutionSettings::FullRes;
  static inline base::Signal<> UpdatePolicyChanged;

  static UpdatePolicySettings UpdatePolicy();
  static void SetUpdatePolicy(UpdatePolicySettings policy);

  // The side of the texture, in pixels.
  static int ConvertResolution(ResolutionSettings resolution) {
    return resolution == ResolutionSettings::HalfRes ? 512 : 1024;
  }
  static bool IsAlwaysUpdated() { return UpdatePolicy() == UpdatePolicySettings::Always; }
};

}  // namespace device
