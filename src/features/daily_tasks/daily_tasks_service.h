#pragma once

#include <functional>

#include "base/clock.h"
#include "contracts/economy/reward_bundle.h"
#include "contracts/services.h"
#include "features/daily_tasks/daily_tasks_data.h"
#include "framework/context/starting_service.h"
#include "framework/persistence/persisted.h"
#include "kit/past_occurrences.h"

namespace daily_tasks {

// A new cycle or tier has begun, or a deck has moved.
struct DailyTasksChangedEvent {};

// The kind of a milestone that a cycle had reached when it ran out.
inline constexpr char owedMilestone[] = "DailyTasksMilestone";

class DailyTasksService final : public framework::StartingService,
                                private framework::ServiceWithPersistedData<DailyTasksUserData> {
 public:
  struct Claimed {
    int32_t tokens = 0;
    // What each milestone that they reached has granted.
    std::vector<economy::RewardBundle> milestones{};
  };

  DailyTasksService(framework::Persisted<DailyTasksUserData> data, const DailyTasksSettings& settings,
                    const base::ITimeProvider& time)
      : ServiceWithPersistedData(data), settings(settings), time(time), past(data) {}

  bool IsFeatureAvailable() const;
  int32_t DayIndex() const { return Data().DayIndex; }
  // Absent before the first. It stays when it has run out, until the next begins.
  const std::optional<DailyTaskCycleData>& ActiveCycle() const { return Data().ActiveCycle; }
  base::TimeSpan RemainingTime() const;
  // Or a wrong date had interrupted today's, and it may go on.
  bool HasCycleExpired() const {
    return ActiveCycle() && (RemainingTime() == base::TimeSpan::Zero() || past.MayGoOn(Today()));
  }
  bool IsGoldTierUnlocked() const { return ActiveCycle() && ActiveCycle()->currentTier == DailyTaskTier::Gold; }
  bool AreAllTasksCompleted() const { return ActiveCycle() && ActiveCycle()->AreAllDecksCompleted(); }
  // Every deck and the last milestone are claimed.
  bool IsTierFinished() const;
  bool IsTaskClaimable(size_t deckIndex) const;
  int32_t UnclaimedTaskCount() const;

  // Starts a cycle if one is due, and answers whether it did. What the last had reached is then owed.
  bool TryStartNewDay();
  // Once for a cycle and a run of the game.
  void TrackEventStartIfNeeded();

  // Both pass over a variant without a deck, a completed deck, and a cycle that has run out.
  void TrackProgress(TaskVariant variant, int64_t amount);
  void UndoTrackProgress(TaskVariant variant, int32_t amount);

  // Takes one level's tokens, and grants the milestones that they reach. Nothing for a deck that isn't claimable.
  Claimed ClaimTask(size_t deckIndex);
  // From the basic tier, once all its decks are completed.
  void CheckTierTransition();

  // For cheats and tests.
  void Tamper(const std::function<void(DailyTasksUserData&)>& change);
  // Due or not.
  void ForceStartNewDay() { StartNewCycle(); }

 private:
  base::Routine Start() override;
  int64_t Today() const { return time.Now().Date().ToUnixSeconds(); }
  void StartNewCycle();
  void LeaveCycle();
  void OweWhatWasReached();
  void BackfillTargets();
  std::optional<size_t> OpenDeckOf(TaskVariant variant) const;
  void AnnounceCompletion(size_t deckIndex) const;
  economy::RewardBundle ClaimMilestone(int32_t index);
  void SaveAndTell();

  const DailyTasksSettings& settings;
  const base::ITimeProvider& time;
  kit::PastOccurrences past;
  bool hasTrackedEventStart = false;
};

}  // namespace daily_tasks

SERVICE_GETTER(DailyTasks, daily_tasks::DailyTasksService)
