#pragma once

#include "contracts/audio/audio_event_id.h"
#include "engine/core/component.h"

namespace audio {

// Gives a screen music of its own, for as long as its object is active. Fields: start, stop.
class Interlude final : public engine::Component {
 public:
  static void Describe(base::Describing<Interlude>& type);

 private:
  void OnEnabled() override;
  void OnDisabled() override;

  SoundEventReference start;
  SoundEventReference stop;
};

}  // namespace audio
