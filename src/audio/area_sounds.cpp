/*
 * Looks up the sounds of an area in the audio settings and falls back to a generic one. The two
 * ambience lookups share one search by name, while the sound of an added item is found by the
 * area's position in the settings list and then by its task. What comes back refers into the
 * settings, so it is good only as long as their lists stay unchanged.
 */
#include "audio/area_sounds.h"

#include <algorithm>

#include "base/text.h"
#include "contracts/audio/game_situation.h"

namespace audio {
namespace {

const AreaSounds* FindArea(std::string_view areaName, bool honorEndOfContent) {
  const AudioSettings& settings = Settings::AudioSettings();
  // The postcard wins before the name is looked at; after that, the first entry with a matching
  // name is taken.
  if (honorEndOfContent && GameSituation::Get().showsEndOfContentPostcard()) return &settings.endOfContentAreaSounds;
  for (const AreaSounds& area : settings.areaSounds) {
    if (base::EqualsAnyCase(base::Trim(area.areaIdentifier), base::Trim(areaName))) return &area;
  }
  return nullptr;
}

}  // namespace

const SoundEventReference& GetAreaPlayAmbienceSound(std::string_view areaName, bool honorEndOfContent) {
  const AreaSounds* area = FindArea(areaName, honorEndOfContent);
  return area ? area->playAmbienceSound : Settings::AudioSettings().genericPlayAmbienceSound;
}

const SoundEventReference& GetAreaStopAmbienceSound(std::string_view areaName, bool honorEndOfContent) {
  const AreaSounds* area = FindArea(areaName, honorEndOfContent);
  return area ? area->stopAmbienceSound : Settings::AudioSettings().genericStopAmbienceSound;
}

std::vector<std::string> GetAreaIdentifiers() {
  std::vector<std::string> identifiers;
  for (const AreaSounds& area : Settings::AudioSettings().areaSounds) {
    if (!area.areaIdentifier.empty()) identifiers.push_back(area.areaIdentifier);
  }
  return identifiers;
}

const SoundEventReference& TryGetAreaAddItemSound(int areaIndex, std::string_view taskId) {
  const AudioSettings& settings = Settings::AudioSettings();
  const auto index = static_cast<size_t>(areaIndex);
  // A negative index turns into a huge unsigned number, so one comparison covers both ends: -1
  // gets the generic sound just as an index past the list does.
  if (index >= settings.areaSounds.size() || GameSituation::Get().hasReachedEndOfContent()) {
    return settings.genericAddItemSound;
  }
  const std::vector<AddItemSound>& sounds = settings.areaSounds[index].addItemSounds;
  // Unlike area names, task ids must match exactly, case and blanks included.
  const auto task = std::ranges::find(sounds, taskId, &AddItemSound::taskId);
  return task != sounds.end() && !task->addItemSound.IsEmpty() ? task->addItemSound : settings.genericAddItemSound;
}

}  // namespace audio
