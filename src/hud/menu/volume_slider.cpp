/*
 * Wraps the base slider's pointer handling so that a sample sounds from press to release.
 */
#include "hud/menu/volume_slider.h"

#include "engine/core/registry.h"

namespace hud {

using engine::PointerEvent;

DESCRIBE(VolumeSlider) {
  type.From<Slider>().FIELD(loopStart).FIELD(loopEnd);
}
COMPONENT(VolumeSlider);

void VolumeSlider::OnPointer(const PointerEvent& event) {
  Slider::OnPointer(event);
  if (event.kind == PointerEvent::Down && IsUsable()) {
    isHeld = true;
    loopStart.Trigger(Owner());
  } else if (event.kind == PointerEvent::Up && isHeld) {
    EndSoundLoop();
    Released.Emit();
  }
}

void VolumeSlider::EndSoundLoop() {
  // The exchange ends a loop just once, however release, disabling and closing follow each other.
  if (std::exchange(isHeld, false)) loopEnd.Trigger(Owner());
}

}  // namespace hud
