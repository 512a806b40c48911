#pragma once

#include <optional>
#include <string>

#include "base/clock.h"
#include "contracts/economy/reward_bundle.h"
#include "contracts/services.h"
#include "features/quests/quests_settings.h"
#include "framework/context/starting_service.h"
#include "framework/persistence/persisted.h"
#include "kit/flows.h"
#include "kit/past_occurrences.h"
#include "rules/economy/item_transaction_context.h"

namespace economy {
struct Granted;
}

namespace quests {

struct QuestCycleData {
  static void Describe(base::Describing<QuestCycleData>& type);

  // A local midnight.
  base::DateTime startTime{};
  int32_t milestoneIndex = 0;
  int32_t amountCollected = 0;
  // Scaled rewards keep the worth that they had then.
  int32_t levelIndexAtQuestStart = 0;
  bool rewardGiven = false;
};

struct QuestsUserData {
  static void Describe(base::Describing<QuestsUserData>& type);

  int32_t CycleIndex = -1;
  std::optional<QuestCycleData> ActiveCycle{};
  // What a full milestone had no room for. It waits for the next one, and only this device knows of it.
  int32_t Overflow = 0;
};

// The kind of a reward whose quest has run out before it was handed out.
inline constexpr char owedMilestone[] = "QuestMilestone";

class QuestsService final : public framework::StartingService,
                            public framework::ITickable,
                            private framework::ServiceWithPersistedData<QuestsUserData> {
 public:
  QuestsService(framework::Persisted<QuestsUserData> data, const QuestsSettings& settings,
                const base::ITimeProvider& time);

  bool IsFeatureAvailable() const;
  // There is a cycle, and the settings know its quest. It may be complete, or have run out.
  bool HasQuest() const;
  // One that there is something to collect for.
  bool HasActiveQuest() const { return IsFeatureAvailable() && HasQuest() && !IsQuestCompleted(); }
  base::TimeSpan RemainingTime() const;
  int32_t QuestOrdinal() const { return Data().CycleIndex + 1; }

  // All of these need a quest.
  const QuestSettings& Quest() const;
  const QuestCycleData& ActiveCycle() const { return Data().ActiveCycle.value(); }
  int32_t AmountToCollect() const;
  int32_t RemainToCollectForCurrentMilestone() const;
  bool IsMilestoneComplete() const { return RemainToCollectForCurrentMilestone() == 0; }
  bool IsQuestCompleted() const { return IsLastMilestone() && IsMilestoneComplete(); }
  // As it is shown and paid.
  economy::RewardBundle RewardOf(int32_t milestone) const;
  std::string GetTrackingDetails() const;
  void TrackQuestMenuVisited() const;

  // Starts a cycle if one is due. At home that happens by itself.
  void MarkAsLoggedIn();
  // Takes in what a win has brought.
  void TrackCollection(int32_t amount);

  bool IsMilestoneRewardDue() const;
  economy::Granted GrantMilestoneReward();
  // Goes on from a milestone that is paid, and fills the next with the overflow.
  void OnMilestoneRewardsHandedOut();

  // For developers.
  void FastForward(base::TimeSpan span);
  void DeleteData();

  void Tick() override;

  // In the level that is played, or was played last.
  int32_t CollectedInGameplay = 0;

 private:
  base::Routine Start() override;
  bool HasCutAnotherShort() const;
  void StartNewRewardCycle();
  void LeaveQuest();
  bool GoOnWithAnEarlierQuest();
  void StartNewMilestone();
  bool IsLastMilestone() const;
  bool IsPaidAndNotLast() const;
  rules::ItemTransactionContext RewardContext() const;
  void TrackQuestStarted() const;
  void TrackProgress(int32_t taken) const;

  const QuestsSettings& settings;
  const base::ITimeProvider& time;
  kit::PastOccurrences past;
  kit::HomeFlow handOut;
  base::Subscription levelEnds;
  int64_t lastGameRoundId = 0;
  std::optional<int32_t> lastLevelOrdinal;
  bool hasMissedAQuest = false;
};

}  // namespace quests

SERVICE_GETTER(Quests, quests::QuestsService)
