#pragma once

#include <map>

#include "contracts/audio/audio_event_id.h"
#include "framework/events/bus_decorators.h"

namespace audio {

// Plays the cue that belongs to the type of a published event, so the basic card sounds need no view.
class AudioEventsForwarderService final : public framework::IBusPostProcessor {
 public:
  explicit AudioEventsForwarderService(framework::IAudioService* audioService);

  bool IsInitialized() const { return audioService != nullptr; }
  void PostProcess(framework::AnyEvent event) override;

 private:
  std::map<const framework::EventType*, AudioCue> eventsToForward;
  framework::IAudioService* audioService;
};

}  // namespace audio
