#pragma once

#include "contracts/audio/audio_event_id.h"

namespace audio {
struct AudioSettings;
}

namespace ui {

// Plays a control's own sound if that is valid, and else the usual one of the settings.
void TriggerAudioEvent(const audio::SoundEventReference& own, audio::SoundEventReference audio::AudioSettings::* usual);

}  // namespace ui
