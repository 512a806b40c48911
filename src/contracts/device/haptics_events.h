#pragma once

#include "contracts/services.h"
#include "framework/cues.h"

// Vibrations. A machine without a haptics service stays still.
namespace device::HapticsEvents {

struct HapticsCue {
  void Trigger() const {
    if (auto* haptics = Services::TryGetService<framework::IHapticsService>()) {
      haptics->TriggerEvent(framework::HapticsEventId(Id));
    }
  }

  const char* Id;
};

inline constexpr HapticsCue Light{"Light"};
inline constexpr HapticsCue Heavy{"Heavy"};
inline constexpr HapticsCue Double{"Double"};

}  // namespace device::HapticsEvents
