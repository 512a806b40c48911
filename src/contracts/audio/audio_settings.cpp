/*
 * Lists the described fields of the audio settings and answers the lookups in them. The small
 * types are described one by one, and AudioSettings takes them up as single fields and as lists.
 * The lookups search those lists from the front and hand out copies, so a result doesn't depend on
 * the settings staying alive.
 */
#include "contracts/audio/audio_settings.h"

#include <algorithm>

#include "base/type.h"

namespace audio {

// Declared beside the audio service, but described here, where the settings use it for the
// playlist, the bonus track and the custom tracks.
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
  // A new member of AudioSettings needs a FIELD in this function too; being declared in the header
  // doesn't make it described.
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
  // The second name has End, not Ended as in the other pairs.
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

SoundEventReference AudioSettings::TryGetGameplayStartSound(levels::LevelDifficulty difficulty) const {
  // The first entry for the difficulty wins, so a second one for the same difficulty is never
  // reached.
  const auto entry = std::ranges::find(gameplayStartStopSounds, difficulty, &GameplayStartStopSounds::difficulty);
  return entry != gameplayStartStopSounds.end() ? entry->startSound : SoundEventReference();
}

SoundEventReference AudioSettings::TryGetGameplayStopSound(levels::LevelDifficulty difficulty) const {
  const auto entry = std::ranges::find(gameplayStartStopSounds, difficulty, &GameplayStartStopSounds::difficulty);
  // An entry may exist and still have no stop sound. The caller gets an empty reference in both
  // cases, and triggering that does nothing.
  return entry != gameplayStartStopSounds.end() ? entry->stopSound : SoundEventReference();
}

std::optional<PlayListTrack> AudioSettings::TryGetCustomTrack(std::string_view key) const {
  const auto entry = std::ranges::find(customTracks, key, &CustomTrack::Key);
  // No value means that the key isn't listed. That differs from a listed track whose two events
  // are empty, which is returned as it is.
  return entry != customTracks.end() ? std::optional(entry->Value) : std::nullopt;
}

}  // namespace audio
