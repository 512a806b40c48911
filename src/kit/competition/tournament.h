#pragma once
// What every competition against bots has: a state, a clock, participants, and perhaps a table with prizes.

#include <functional>
#include <string>
#include <vector>

#include "base/enum.h"
#include "contracts/economy/reward_bundle.h"
#include "framework/calendar/timed_event.h"
#include "framework/context/starting_service.h"
#include "kit/competition/standings.h"
#include "rewards/feature_hook.h"

namespace kit {

struct RankEntry;

ENUM(TournamentState, NotStarted = 0, Started = 1, Ongoing = 2, Finished = 3)

class ITournament : public virtual base::Object {
 public:
  // Of the current one, or else of the last.
  virtual int64_t Id() const = 0;
  virtual const framework::ITimedEvent& Time() const = 0;
  virtual bool IsTournamentStarted() const = 0;
  virtual const ITournamentParticipants& Participants() const = 0;
  virtual int32_t PlayerRank() const { return Participants().Rank(playerId); }
  virtual int32_t PlayerValue() const { return Participants().Participant(playerId).value; }

  virtual void StartTournament() {}
  virtual void StopTournament() {}
  // See TournamentTurn.
  virtual void UpdateTournament() {}
};

// A tournament that shows a table of ranks.
class ILeaderboard : public virtual ITournament {
 public:
  virtual bool CanShowLeaderboardWidget() const = 0;
  virtual bool IsWithinTournamentPeriod() const { return true; }
  // With the chest that it comes in, if any. Empty for a rank that wins nothing.
  virtual economy::RewardBundle GetRewardByRank(int32_t rank) const = 0;
};

// For kit::Leaderboard and other lists of kit::RankRow. The standings are in their order already.
std::vector<RankEntry> RankEntriesOf(const Standings& standings);
// With the prizes, whose tooltips are tracked under the click source. None while it can't be shown.
std::vector<RankEntry> RankEntriesOf(const ILeaderboard& leaderboard, const std::string& clickSource = {});
// The chest in which a weekly competition pays that place.
economy::ChestType GetChestForPosition(int32_t rank);
// As the player would get it now: scaled coins are coins.
economy::RewardBundle ShownRewardOf(const ILeaderboard& leaderboard, int32_t rank);
// For a competition that has ended before its time: what the prize has beyond the one that was paid then.
economy::RewardBundle WhatIsLeftOf(economy::RewardBundle prize, const economy::RewardBundle& paid);

// A clock that follows a saved record.
class StoredTimedEvent : public framework::TimedEvent {
 public:
  // In Unix seconds.
  struct Period {
    int64_t start = 0;
    int64_t end = 0;
  };

  StoredTimedEvent(const base::ITimeProvider& timeProvider, std::function<Period()> period)
      : TimedEvent(timeProvider), period(std::move(period)) {}

  int64_t StartSecond() const override { return period().start; }
  int64_t EndSecond() const { return period().end; }
  base::TimeSpan Duration() const override;
  // Never more than the whole.
  base::TimeSpan Remaining() const override { return std::min(TimedEvent::Remaining(), Duration()); }
  // By a clock that has been set back. What has not begun owes nothing.
  bool IsStillToCome() const { return TimedEvent::Elapsed() < base::TimeSpan{}; }
  // By more than a day, so the date is wrong, or was when it began. A smaller slip changes nothing.
  bool IsFromAWrongDate() const { return TimedEvent::Elapsed() < base::TimeSpan::FromDays(-1); }
  bool IsOver() const { return Remaining() <= base::TimeSpan{}; }
  // In Unix seconds; see framework::DateTimeInterval. After another end the same period may go on.
  bool MayHaveEndedAt(int64_t second) const;

 private:
  std::function<Period()> period;
};

// The bots' time in such a competition. It is 0 before the start too, or the player would be alone on the list.
class BotsTime : public StoredTimedEvent {
 public:
  // Where the bots stand still before the end, `shownFor` answers the time that holds instead.
  using ShownFor = std::function<base::TimeSpan(base::TimeSpan elapsed)>;

  BotsTime(const base::ITimeProvider& timeProvider, std::function<Period()> period, ShownFor shownFor = {})
      : StoredTimedEvent(timeProvider, std::move(period)), shownFor(std::move(shownFor)) {}

  base::TimeSpan Elapsed() const override;

 private:
  ShownFor shownFor;
};

enum class TournamentPlace { Star, Race, TugOfWar, Leagues };

// Has the tournament updated in each frame in which the player is idle at home, so that nothing ends under a popup or
// a lesson. A member of the tournament:
//
//   kit::TournamentTurn turn{kit::TournamentPlace::Race, *this};
class TournamentTurn final : public rewards::FeatureHook<TournamentTurn, TournamentPlace> {
 public:
  TournamentTurn(TournamentPlace place, ITournament& tournament) : FeatureHook(place), tournament(tournament) {}

  ITournament& tournament;
};

// Gives out the turns.
class TournamentService final : public framework::StartingService, public framework::ITickable {
 public:
  void Tick() override;

 private:
  base::Routine Start() override;
};

}  // namespace kit
