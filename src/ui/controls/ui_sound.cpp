/*
 * Chooses the sound that a control triggers; without a valid one of its own or a settings
 * provider, it triggers nothing.
 */
#include "ui/controls/ui_sound.h"

#include "contracts/audio/audio_settings.h"
#include "contracts/services.h"

namespace ui {

void TriggerAudioEvent(const audio::SoundEventReference& own,
                       audio::SoundEventReference audio::AudioSettings::* usual) {
  if (own.IsValid()) {
    own.Trigger();
  } else if (Services::TryGetService<framework::ISettingsProvider>() != nullptr) {
    (Settings::Get<audio::AudioSettings>().*usual).Trigger();
  }
}

}  // namespace ui
