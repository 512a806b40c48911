#pragma once
// The chase as its screens see it: a weekly event, and within it one chase after another through the next levels.

#include "base/id.h"
#include "base/time.h"
#include "contracts/economy/rank_reward.h"
#include "contracts/levels/level_progression_service.h"
#include "contracts/services.h"
#include "framework/calendar/timed_event.h"
#include "kit/competition/standings.h"

namespace chase {

ENUM(EpisodeChaseStatus, EventNotAvailable = 0, EventLocked = 1, EventNotJoined = 2, ChaseNeverJoined = 3,
     ChaseNotJoined = 4, ChaseOngoing = 5, ChaseWon = 6, EventOver = 7)

// After the last level, the ordinals are those of rounds.
struct CurrentEpisodeChaseData {
  int32_t NumLevelsToWin() const { return EndLevelOrdinal - StartLevelOrdinal + 1; }

  int32_t StartLevelOrdinal = 0;
  int32_t EndLevelOrdinal = 0;
  levels::LevelProgressionType LevelProgressionType = levels::LevelProgressionType::Main;
};

class IEpisodeChaseService : public virtual framework::IGameService {
 public:
  virtual bool FeatureEnabled() const = 0;
  // Both are 0 while there is none.
  virtual base::Id EventId() const = 0;
  virtual base::Id ChaseId() const = 0;
  // Switched on, the level is reached, and a chase is under way or there are levels enough for one.
  virtual bool Unlocked() const = 0;
  virtual bool IsEventAvailable() const = 0;
  virtual EpisodeChaseStatus Status() const = 0;
  // The event's.
  virtual const framework::ITimedEvent& Time() const = 0;
  virtual base::DateTime NextActivation() const = 0;
  virtual base::DateTime NextDeactivation() const = 0;

  // A chase runs, and the player is not through yet.
  virtual bool HasJoinedChase() const = 0;
  virtual bool PlayerFinishedChase() const = 0;
  virtual CurrentEpisodeChaseData CurrentChase() const = 0;
  // A value is the levels won. That of a bot which has finished is far above them, and the higher the earlier.
  virtual const kit::ITournamentParticipants& Participants() const = 0;
  int32_t PlayerRank() const { return Participants().Rank(kit::playerId); }
  int32_t PlayerValue() const { return Participants().Participant(kit::playerId).value; }
  economy::RankReward RewardByRank(int32_t rank) const;

  // Does nothing while one runs.
  virtual void JoinChase() = 0;
  // Of a finished one. Its prize is owed from the same step on.
  virtual void LeaveChase() = 0;

  // Whether the first chase of an event is put before the player.
  bool SettingForceJoinEnabled = true;
};

struct EpisodeChaseUnlockedEvent {};
struct EpisodeChaseJoinedEvent {};
struct EpisodeChaseStoppedEvent {};
struct EpisodeChaseTournamentStartedEvent {};

// The kind of reward that is owed for a finished chase. Its details are a ChaseResult.
inline constexpr char owedPrize[] = "EpisodeChase";

struct ChaseResult {
  static void Describe(base::Describing<ChaseResult>& type);

  int32_t rank = 0;
  int64_t eventId = 0;
  int64_t chaseId = 0;
};

}  // namespace chase

SERVICE_GETTER(EpisodeChase, chase::IEpisodeChaseService)
