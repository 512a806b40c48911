/*
 * Passes a cue to the service that the global context holds at that moment; nothing is kept
 * between calls.
 */
#include "framework/cues.h"

#include "framework/context/global_context.h"

namespace framework {

void AudioEventId::Trigger() const {
  GlobalContext::GetService<IAudioService>().TriggerEvent(*this);
}

void HapticsEventId::Trigger() const {
  if (auto* haptics = GlobalContext::TryGetService<IHapticsService>()) {
    haptics->TriggerEvent(*this);
  } else {
    Log::Warning("Haptics service is not found in the global context.");
  }
}

}  // namespace framework
