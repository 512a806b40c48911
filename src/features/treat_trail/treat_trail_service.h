#pragma once

#include <functional>
#include <memory>

#include "base/clock.h"
#include "base/subscription.h"
#include "contracts/economy/reward_bundle.h"
#include "contracts/services.h"
#include "features/treat_trail/treat_trail_data.h"
#include "features/treat_trail/treat_trail_settings.h"
#include "framework/context/starting_service.h"
#include "framework/persistence/persisted.h"
#include "kit/past_occurrences.h"
#include "rules/economy/item_transaction_context.h"

namespace treat_trail {

class TreatTrailProgressTracker;

// The trail has begun, or a step has moved or was claimed.
struct TreatTrailChangedEvent {};

// Both count from 0.
struct StepId {
  int32_t day = 0;
  int32_t step = 0;
};

// A new player's first week. Its days are those of UTC, and the first is the one on which it began.
// The settings may change under a running trail: a step that only they or only the record have never moves.
class TreatTrailService final : public framework::StartingService,
                                private framework::ServiceWithPersistedData<TreatTrailUserData> {
 public:
  struct GrantedMilestone {
    int32_t index = 0;
    economy::RewardBundle rewards{};
  };

  TreatTrailService(framework::Persisted<TreatTrailUserData> data, const TreatTrailSettings& settings,
                    const base::ITimeProvider& time);
  ~TreatTrailService() override;

  bool IsFeatureAvailable() const;
  bool IsActive() const;
  int64_t StartTimestampSeconds() const { return Data().startTimestampSeconds; }
  int32_t DayCount() const { return static_cast<int32_t>(settings.days.size()); }
  // How many days are unlocked. None before the start.
  int32_t CurrentDayIndex() const;
  // Also after the end.
  bool WasDayUnlocked(int32_t day) const { return day < CurrentDayIndex(); }
  base::TimeSpan RemainingTime() const;

  // Empty for a day that there isn't.
  const std::vector<TreatTrailStepDefinition>& GetStepsForDay(int32_t day) const;
  // Untouched for a step that the record doesn't have.
  TreatTrailStepData StateOf(StepId id) const;
  bool IsStepClaimable(StepId id) const;
  bool HasAnyClaimableStep(int32_t day) const;
  int32_t UnclaimedStepCount() const;
  // Whether the day has steps, and each has the flag.
  bool AreAllStepsOf(int32_t day, bool TreatTrailStepData::* flag) const;
  // These three ask for claims.
  bool IsDayCompleted(int32_t day) const;
  bool AreAllUnlockedDaysClaimed() const;
  bool AreAllStepsCompleted() const;

  int32_t TokensCollected() const { return Data().tokensCollected; }
  int32_t MilestoneCount() const { return static_cast<int32_t>(settings.milestones.size()); }
  economy::RewardBundle GetMilestoneRewards(int32_t index) const;
  bool IsMilestoneClaimed(int32_t index) const;
  bool IsLastMilestoneClaimed() const { return IsMilestoneClaimed(MilestoneCount() - 1); }

  // Once in a player's life.
  void StartFeature();
  // These four do nothing unless the trail is active. A login counts once a day.
  void RecordDailyLogin();
  void SyncLevelProgress();
  // Moves every open step of the type.
  void ShowProgress(TreatTrailStepType type, int64_t amount);
  // A step that is done keeps its progress.
  void ResetStepProgress(TreatTrailStepType type);

  // Takes the tokens of a claimable step, and grants the milestones that they reach.
  std::vector<GrantedMilestone> ClaimStep(StepId id);

  // Notices that the last day is over.
  void SnapshotFeatureEndIfNeeded();
  bool HasPendingEndRewards() const { return Data().hasPendingEndRewards; }
  // Claims all that is done, grants the milestones that this reaches, and ends the trail for good.
  std::vector<GrantedMilestone> WindUp();
  void ClearPendingEndRewards();

  // For cheats and tests.
  void Tamper(const std::function<void(TreatTrailUserData&)>& change);

 private:
  // A step that both the settings and the record have.
  struct Step {
    bool IsReached() const { return state.cumulativeProgress >= definition.CompletionAmount(); }

    StepId id;
    const TreatTrailStepDefinition& definition;
    TreatTrailStepData& state;
  };
  using ContextOfMilestone = rules::ItemTransactionContext (*)(int32_t index, int32_t tokensRequired);

  base::Routine Start() override;
  int64_t DaysElapsed() const;
  // A trail that began then would have days left.
  bool WouldBeOn(int64_t startSeconds) const;
  // One that a wrong date has replaced or ended, and whose trail would be on.
  std::optional<int64_t> EarlierStart() const;
  bool HasEnded() const { return Data().featureCompleted || HasPendingEndRewards(); }
  // After a date that was wrong it goes on.
  void PutRightTheEnd() const;
  void PutRightTheStart() const;
  std::optional<Step> Find(StepId id) const;
  std::vector<Step> Steps() const;
  std::vector<Step> UnclaimedStepsOf(TreatTrailStepType type) const;
  void SetProgress(const Step& step, int64_t progress);
  void SetReachLevelProgress();
  void TakeTokensOf(const Step& step);
  std::vector<GrantedMilestone> GrantReachedMilestones(ContextOfMilestone contextOf);
  void SaveAndTell();

  const TreatTrailSettings& settings;
  const base::ITimeProvider& time;
  // By their starts. There is only one, but a wrong date may move it.
  kit::PastOccurrences past;
  std::unique_ptr<TreatTrailProgressTracker> tracker;
  base::Subscription focusChanges;
};

inline TreatTrailService& Trail() {
  return Services::GetService<TreatTrailService>();
}

}  // namespace treat_trail

SERVICE_GETTER(TreatTrail, treat_trail::TreatTrailService)
