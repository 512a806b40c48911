#include "contracts/audio/audio_settings.h"

#include <algorithm>

#include "base/text.h"
#include "base/type.h"
#include "contracts/audio/game_situation.h"

namespace audio {

DESCRIBE(PlayListTrack) {
  type.FIELD(startEvent).FIELD(stopEvent);
}

DESCRIBE(AddItemSound) {
  type.FIELD(taskId).FIELD(addItemSound);
}

DESCRIBE(AreaSounds) {
  type.FIELD(areaIdentifier).FIELD(playAmbienceSound).FIELD(stopAmbienceSound).FIELD(addItemSounds);
}

DESCRIBE(GameplayStartStopSounds) {
  type.FIELD(difficulty).FIELD(startSound).FIELD(stopSound);
}

DESCRIBE(CustomTrack) {
  type.FIELD(Key).FIELD(Value);
}

DESCRIBE(AudioSettings) {
  type.FIELD(EventCooldownSeconds);
  type.FIELD(CoinBurstStartedEvent).FIELD(CoinBurstEndedEvent);
  type.FIELD(StarBurstStartedEvent).FIELD(StarBurstEndedEvent);
  type.FIELD(CardBurstStartedEvent).FIELD(CardBurstEndedEvent);
  type.FIELD(EnergyBurstStartedEvent).FIELD(EnergyBurstEndedEvent);
  type.FIELD(SeasonPassPointBurstStartedEvent).FIELD(SeasonPassPointBurstEndedEvent);
  type.FIELD(EndOfContentCrownsStartedEvent).FIELD(EndOfContentCrownsEndedEvent);
  type.FIELD(DiggingEventStartedEvent).FIELD(DiggingEventEndedEvent);
  type.FIELD(TugOfWarStartedEvent).FIELD(TugOfWarEndedEvent);
  type.FIELD(BubblegumStartedEvent).FIELD(BubblegumEndedEvent);
  type.FIELD(VuDaZuzuroTokensStartedEvent).FIELD(VuDaZuzuroTokensEndEvent);
  type.FIELD(DiceRollStartedEvent).FIELD(DiceRollEndedEvent);
  type.FIELD(GlobeTrottingStartedEvent).FIELD(GlobeTrottingEndedEvent);
  type.FIELD(RavUriroTournamentTokenBurstStartedEvent).FIELD(RavUriroTournamentTokenBurstEndedEvent);
  type.FIELD(DailyTasksTokenBurstStartedEvent).FIELD(DailyTasksTokenBurstEndedEvent);
  type.FIELD(TreatTrailTokenBurstStartedEvent).FIELD(TreatTrailTokenBurstEndedEvent);
  type.FIELD(endOfContentAreaSounds).FIELD(areaSounds);
  type.FIELD(genericPlayAmbienceSound).FIELD(genericStopAmbienceSound).FIELD(genericAddItemSound);
  type.FIELD(BonusTrack).FIELD(PlayList).FIELD(customTracks);
  type.FIELD(DefaultOstrelButtonPressed).FIELD(DefaultOstrelButtonReleased);
  type.FIELD(DefaultOstrelPopupShown).FIELD(DefaultOstrelPopupHidden);
  type.FIELD(DefaultTooltipShownSound).FIELD(DefaultTutorialShownSound);
  type.FIELD(gameplayStartStopSounds);
}
SETTINGS_SECTION(AudioSettings);

bool AudioSettings::EocPostcardShown() {
  return GameSituation::Get().showsEndOfContentPostcard();
}

bool AudioSettings::AreEqualIgnoreCase(std::string_view a, std::string_view b) {
  return base::EqualsAnyCase(base::Trim(a), base::Trim(b));
}

const AreaSounds* AudioSettings::FindArea(std::string_view areaName, bool honorEndOfContent) const {
  if (honorEndOfContent && EocPostcardShown()) return &endOfContentAreaSounds;
  for (const AreaSounds& area : areaSounds) {
    if (AreEqualIgnoreCase(area.areaIdentifier, areaName)) return &area;
  }
  return nullptr;
}

const SoundEventReference& AudioSettings::GetAreaPlayAmbienceSound(std::string_view areaName,
                                                                   bool honorEndOfContent) const {
  const AreaSounds* area = FindArea(areaName, honorEndOfContent);
  return area ? area->playAmbienceSound : genericPlayAmbienceSound;
}

const SoundEventReference& AudioSettings::GetAreaStopAmbienceSound(std::string_view areaName,
                                                                   bool honorEndOfContent) const {
  const AreaSounds* area = FindArea(areaName, honorEndOfContent);
  return area ? area->stopAmbienceSound : genericStopAmbienceSound;
}

std::vector<std::string> AudioSettings::GetAreaIdentifiers() const {
  std::vector<std::string> identifiers;
  for (const AreaSounds& area : areaSounds) {
    if (!area.areaIdentifier.empty()) identifiers.push_back(area.areaIdentifier);
  }
  return identifiers;
}

const SoundEventReference& AudioSettings::TryGetAreaAddItemSound(int areaIndex, std::string_view taskId) const {
  const auto index = static_cast<size_t>(areaIndex);
  if (index >= areaSounds.size() || GameSituation::Get().hasReachedEndOfContent()) return genericAddItemSound;
  const std::vector<AddItemSound>& sounds = areaSounds[index].addItemSounds;
  const auto task = std::ranges::find(sounds, taskId, &AddItemSound::taskId);
  return task != sounds.end() && !task->addItemSound.IsEmpty() ? task->addItemSound : genericAddItemSound;
}

SoundEventReference AudioSettings::TryGetGameplayStartSound(levels::LevelDifficulty difficulty) const {
  const auto entry = std::ranges::find(gameplayStartStopSounds, difficulty, &GameplayStartStopSounds::difficulty);
  return entry != gameplayStartStopSounds.end() ? entry->startSound : SoundEventReference();
}

SoundEventReference AudioSettings::TryGetGameplayStopSound(levels::LevelDifficulty difficulty) const {
  const auto entry = std::ranges::find(gameplayStartStopSounds, difficulty, &GameplayStartStopSounds::difficulty);
  return entry != gameplayStartStopSounds.end() ? entry->stopSound : SoundEventReference();
}

std::optional<PlayListTrack> AudioSettings::TryGetCustomTrack(std::string_view key) const {
  const auto entry = std::ranges::find(customTracks, key, &CustomTrack::Key);
  return entry != customTracks.end() ? std::optional(entry->Value) : std::nullopt;
}

}  // namespace audio
