#pragma once

#include <cstdint>

#include "base/describe_fwd.h"
#include "base/object.h"

namespace kit {

struct MetaUISettings : base::Object {
  static void Describe(base::Describing<MetaUISettings>& type);

  int32_t primaryUnlockLevel = 20;
};

// Which of the home screen's two layouts the player has reached.
class MetaUIService final : public virtual base::Object {
 public:
  bool IsPrimaryUI() const;
  bool IsInitialUI() const { return !IsPrimaryUI(); }
};

}  // namespace kit
