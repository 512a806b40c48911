#pragma once
// The race as its screens see it: an event in weekly windows, and within it one race after another, tier by tier.

#include "contracts/services.h"
#include "features/race/race_settings.h"
#include "kit/competition/tournament.h"

namespace race {

class IEpisodeRaceEventService : public virtual framework::IGameService {
 public:
  // The Unix second at which the window opened; 0 between windows.
  virtual int64_t Id() const = 0;
  virtual const framework::ITimedEvent& Time() const = 0;
  virtual bool Unlocked() const = 0;
  // Unlocked, and a window is open.
  virtual bool IsEventAvailable() const = 0;
  virtual bool HasPlayerJoinedEvent() const = 0;
  virtual void JoinEvent() = 0;
};

// A participant's value is their wins in a row.
class IEpisodeRaceTournament : public virtual kit::ITournament {
 public:
  virtual int32_t NumberOfTiers() const = 0;
  // In this tier.
  virtual int32_t NumberOfRacesStarted() const = 0;
  virtual const EpisodeRaceTierSettingsData& TierSettings() const = 0;
  virtual const EpisodeRaceTierSettingsData& NextOrLastTierSettings() const = 0;
  // After the last one, that again.
  virtual void StartNextTier() = 0;
  virtual void ResetTier() = 0;
  // For a window that closes: a streak that is complete wins, though the player has not been home since.
  virtual void FinishIfWon() = 0;
};

struct EpisodeRaceEventStartedEvent {};
struct EpisodeRaceEventStoppedEvent {};

struct EpisodeRaceTournamentStartedEvent {
  const IEpisodeRaceTournament* Tournament = nullptr;
};

struct EpisodeRacePlayerRankUpdatedEvent {
  int32_t OldRank = 0;
  int32_t NewRank = 0;
};

enum class EpisodeRacePopupStatus { RaceOngoing, RaceLost, RaceWonNotLastTier, RaceWonLastTier };

EpisodeRacePopupStatus StatusOf(const IEpisodeRaceTournament& race);
// By the end of a level. A complete one has won, though the race ends only at home.
bool CanStreakChange(const IEpisodeRaceTournament& race);
economy::ChestType GetChestTypeForTier(int32_t tier);
// Only the winner is paid.
economy::RewardBundle ChestOfTier(int32_t tier);

// The kind of reward that is owed from the finish of a won race on. Its details are the race's id.
inline constexpr char owedChest[] = "EpisodeRace";

}  // namespace race

SERVICE_GETTER(EpisodeRaceEvent, race::IEpisodeRaceEventService)
SERVICE_GETTER(EpisodeRaceTournament, race::IEpisodeRaceTournament)
