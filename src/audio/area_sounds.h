#pragma once
// Which of the settings' sounds an area has. One without an entry has the generic ones; an entry without an ambience
// is silent.

#include <string>
#include <string_view>
#include <vector>

#include "contracts/audio/audio_settings.h"

namespace audio {

// Names are compared without regard to case and outer blanks. With `honorEndOfContent`, the postcard that follows the
// last level has its own sounds.
const SoundEventReference& GetAreaPlayAmbienceSound(std::string_view areaName, bool honorEndOfContent);
const SoundEventReference& GetAreaStopAmbienceSound(std::string_view areaName, bool honorEndOfContent);
std::vector<std::string> GetAreaIdentifiers();
const SoundEventReference& TryGetAreaAddItemSound(int areaIndex, std::string_view taskId);

}  // namespace audio
