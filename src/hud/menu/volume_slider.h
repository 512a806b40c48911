#pragma once

#include "contracts/audio/audio_event_id.h"
#include "engine/widgets/slider.h"

namespace hud {

// A slider that plays a sample of what it sets for as long as it is held. Fields: loopStart, loopEnd.
class VolumeSlider final : public engine::Slider {
 public:
  static void Describe(base::Describing<VolumeSlider>& type);

  // After a drag, and after a mere tap.
  base::Signal<> Released;

  void EndSoundLoop();
  void OnPointer(const engine::PointerEvent& event) override;

 private:
  void OnDisabled() override { EndSoundLoop(); }

  audio::SoundEventReference loopStart;
  audio::SoundEventReference loopEnd;
  bool isHeld = false;
};

}  // namespace hud
