#pragma once

#include <optional>

#include "base/enum.h"
#include "contracts/economy/reward_bundle.h"
#include "contracts/services.h"
#include "features/troll_hunt/troll_settings.h"
#include "framework/calendar/wait.h"
#include "framework/context/starting_service.h"
#include "framework/persistence/persisted.h"
#include "kit/weekly_event.h"

namespace economy {
struct Granted;
}

namespace troll_hunt {

// An outcome stays until the player has been shown it.
ENUM(CatchTheTrollHuntState, Cooldown = 0, Active = 1, Succeeded = 2, Failed = 3);
using HuntState = CatchTheTrollHuntState;

struct CatchTheTrollHuntUserData {
  static void Describe(base::Describing<CatchTheTrollHuntUserData>& type);

  // The Unix second at which it began.
  int64_t currentId = 0;
  int32_t targetDistance = 0;
  // At first one more than the distance, for the win that starts the hunt is counted too.
  int32_t targetDistanceLeft = 0;
  base::SerializableDateTimeUtc activationDateTime{};
  base::SerializableDateTimeUtc deactivationDateTime{};
  bool hasSeenActivation = false;
  HuntState currentState{};
};

struct CatchTheTrollUserData {
  static void Describe(base::Describing<CatchTheTrollUserData>& type);

  int64_t currentEventId = 0;
  bool hasPublishedEndedEvent = false;
  int32_t totalHunts = 0;
  std::optional<CatchTheTrollHuntUserData> currentHuntUserData{};
};

struct CatchTheTrollEndedEvent {};

inline constexpr char tutorialId[] = "CatchTheTrollTutorial";
// The kind of a chest that was won, but not shown before its event ended.
inline constexpr char owedChest[] = "CatchTheTrollChest";

class CatchTheTrollService final : public framework::StartingService,
                                   public kit::WeeklyEvent,
                                   private framework::ServiceWithPersistedData<CatchTheTrollUserData> {
 public:
  CatchTheTrollService(framework::Persisted<CatchTheTrollUserData> data, const CatchTheTrollSettings& settings,
                       const base::ITimeProvider& time);

  bool IsUnlocked() const override;
  bool IsEventActive() const { return IsUnlocked() && IsRunning(); }
  int64_t CurrentEventId() const { return Data().currentEventId; }
  int32_t CurrentEventTotalHunts() const { return Data().totalHunts; }

  // Cooldown outside the event, and before its first hunt.
  HuntState CurrentHuntState() const;
  // The latest of the last event; all zeros before its first.
  CatchTheTrollHuntUserData Hunt() const { return Data().currentHuntUserData.value_or(CatchTheTrollHuntUserData()); }
  // From the activation to the deadline.
  base::TimeSpan CurrentHuntTotalTime() const { return TimeFor(Hunt().targetDistance); }
  base::TimeSpan CurrentHuntRemainingTime() const;
  // Unresolved, and empty if no tier holds the hunt's distance.
  economy::RewardBundle Chest() const;

  bool IsHunting() const { return CurrentHuntState() == HuntState::Active; }
  bool CanShowChestFound() const { return IsHunting() && !Hunt().hasSeenActivation; }
  bool CanShowHuntActivationAsSeen() const { return IsHunting() && Hunt().hasSeenActivation; }
  // There is a new hunt or an outcome to show.
  bool CanTriggerRewardsPopupController() const;

  // At a win, before the level number rises. Whether a hunt has begun.
  bool TryNewHuntActivation();
  void MarkHuntActivationAsSeen();
  // The outcome has been shown.
  void MarkHuntStateAsCooldown();
  // With that mark. Nothing unless the hunt has succeeded.
  economy::Granted GrantTheChest();

  // For developers: the event that is on is joined anew.
  void ForgetEvent();
  void Tick() override;

 private:
  base::Routine Start() override;
  Participation Stored() const override;
  void StartEvent(int64_t eventId) override;
  void EndEvent(int64_t rememberedId) override;
  void OweThePrizes() override;
  bool MayChangeNow() const override { return true; }

  base::TimeSpan TimeFor(int32_t distance) const;
  // Until so long after the deadline.
  framework::Wait WaitBeyondTheDeadline(base::TimeSpan span) const;
  bool HasCooledDown() const;
  std::optional<int32_t> DrawDistance() const;
  void CountAWin();
  void SetHuntState(HuntState state);

  const CatchTheTrollSettings& settings;
  const base::ITimeProvider& time;
  base::Subscription mainWins;
  base::Subscription endOfContentWins;
};

}  // namespace troll_hunt

SERVICE_GETTER(CatchTheTroll, troll_hunt::CatchTheTrollService)
