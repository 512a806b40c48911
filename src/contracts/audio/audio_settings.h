/*
 * Holds the sounds that are chosen by data and not by code: those of bursts, areas, music tracks,
 * default interface elements and level difficulties. Most are SoundEventReference members, which
 * start out empty and then trigger nothing, so a setting that is left out means silence and not an
 * error. Lists hold what depends on an area, a task, a difficulty or a key, and the lookups of
 * AudioSettings search two of them.
 */
#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "contracts/audio/audio_service.h"
#include "contracts/levels/level_difficulty.h"
#include "contracts/settings.h"

namespace audio {

// Ties one task to the sound of adding its item.
struct AddItemSound {
  static void Describe(base::Describing<AddItemSound>& type);

  std::string taskId;
  SoundEventReference addItemSound;
};

struct AreaSounds {
  static void Describe(base::Describing<AreaSounds>& type);

  // Names the area in the data itself, while the position in areaSounds follows the order of the
  // areas. Moving an entry therefore matters even if its identifier stays the same.
  std::string areaIdentifier;
  SoundEventReference playAmbienceSound;
  SoundEventReference stopAmbienceSound;
  std::vector<AddItemSound> addItemSounds;
};

struct GameplayStartStopSounds {
  static void Describe(base::Describing<GameplayStartStopSounds>& type);

  // Initialized so that an entry without a difficulty still has a definite value to be compared.
  levels::LevelDifficulty difficulty = {};
  SoundEventReference startSound;
  SoundEventReference stopSound;
};

// The extra track of a seasonal skin.
struct CustomTrack {
  static void Describe(base::Describing<CustomTrack>& type);

  // Compared as a whole and with regard to case by TryGetCustomTrack.
  std::string Key;
  PlayListTrack Value;
};

// Ties situations of the game to sound events.
struct AudioSettings : base::Object {
  static void Describe(base::Describing<AudioSettings>& type);

  // Empty for a difficulty without an entry.
  SoundEventReference TryGetGameplayStartSound(levels::LevelDifficulty difficulty) const;
  // Looks for the same entry as the start sound does, so pass the difficulty that the level was
  // started with to get the matching stop.
  SoundEventReference TryGetGameplayStopSound(levels::LevelDifficulty difficulty) const;
  // Has no value for an unknown key, so check it before use.
  std::optional<PlayListTrack> TryGetCustomTrack(std::string_view key) const;

  // In seconds: the default of 0.1 is 100 milliseconds.
  float EventCooldownSeconds = 0.1f;

  // A burst plays the one when it begins, and the other when its first particle arrives.
  SoundEventReference CoinBurstStartedEvent;
  SoundEventReference CoinBurstEndedEvent;
  SoundEventReference StarBurstStartedEvent;
  SoundEventReference StarBurstEndedEvent;
  SoundEventReference CardBurstStartedEvent;
  SoundEventReference CardBurstEndedEvent;
  SoundEventReference EnergyBurstStartedEvent;
  SoundEventReference EnergyBurstEndedEvent;
  SoundEventReference SeasonPassPointBurstStartedEvent;
  SoundEventReference SeasonPassPointBurstEndedEvent;
  SoundEventReference EndOfContentCrownsStartedEvent;
  SoundEventReference EndOfContentCrownsEndedEvent;
  SoundEventReference DiggingEventStartedEvent;
  SoundEventReference DiggingEventEndedEvent;
  SoundEventReference TugOfWarStartedEvent;
  SoundEventReference TugOfWarEndedEvent;
  SoundEventReference BubblegumStartedEvent;
  SoundEventReference BubblegumEndedEvent;
  SoundEventReference VuDaZuzuroTokensStartedEvent;
  SoundEventReference VuDaZuzuroTokensEndEvent;
  SoundEventReference DiceRollStartedEvent;
  SoundEventReference DiceRollEndedEvent;
  SoundEventReference GlobeTrottingStartedEvent;
  SoundEventReference GlobeTrottingEndedEvent;
  SoundEventReference RavUriroTournamentTokenBurstStartedEvent;
  SoundEventReference RavUriroTournamentTokenBurstEndedEvent;
  SoundEventReference DailyTasksTokenBurstStartedEvent;
  SoundEventReference DailyTasksTokenBurstEndedEvent;
  SoundEventReference TreatTrailTokenBurstStartedEvent;
  SoundEventReference TreatTrailTokenBurstEndedEvent;

  // Kept out of areaSounds, so it doesn't take up a position in that list.
  AreaSounds endOfContentAreaSounds;
  // In the order of the areas.
  std::vector<AreaSounds> areaSounds;
  // These three belong to no area and have no identifier or task.
  SoundEventReference genericPlayAmbienceSound;
  SoundEventReference genericStopAmbienceSound;
  SoundEventReference genericAddItemSound;

  // A single track outside PlayList, so going through the list doesn't come upon it.
  PlayListTrack BonusTrack;
  std::vector<PlayListTrack> PlayList;
  std::vector<CustomTrack> customTracks;

  SoundEventReference DefaultOstrelButtonPressed;
  SoundEventReference DefaultOstrelButtonReleased;
  SoundEventReference DefaultOstrelPopupShown;
  SoundEventReference DefaultOstrelPopupHidden;
  SoundEventReference DefaultTooltipShownSound;
  SoundEventReference DefaultTutorialShownSound;
  // Should have one entry for a difficulty, as the lookups take the first that matches.
  std::vector<GameplayStartStopSounds> gameplayStartStopSounds;
};

}  // namespace audio

SETTINGS_GETTER(AudioSettings, audio::AudioSettings)
