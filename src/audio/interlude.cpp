#include "audio/interlude.h"

#include "engine/core/registry.h"
#include "engine/sound/sound.h"

namespace audio {

DESCRIBE(Interlude) {
  type.FIELD(start).FIELD(stop);
}
COMPONENT(Interlude);

// A screen may outlive the audio service, so its music is posted without it.
void Interlude::OnEnabled() {
  engine::Sound::Post(start.Name());
}

void Interlude::OnDisabled() {
  engine::Sound::Post(stop.Name());
}

}  // namespace audio
