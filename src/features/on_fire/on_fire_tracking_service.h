#pragma once

#include <vector>

#include "features/on_fire/on_fire_service.h"

namespace on_fire {

// The figures of one weekend.
struct OnFireTrackingEventData {
  static void Describe(base::Describing<OnFireTrackingEventData>& type);
  void SetCurrentWinStreak(int32_t wins);

  int64_t eventId = 0;
  int32_t currentWinStreak = 0;
  int32_t highestWinStreak = 0;
  std::vector<rules::ItemType> maxStageBoosters{};
  bool trackedStart = false;
};

struct OnFireTrackingUserData : framework::IClientOnlyData {
  static void Describe(base::Describing<OnFireTrackingUserData>& type);

  // Unlike the stage it has no top, and is also counted while the event is locked or paused.
  int32_t winStreak = 0;
  OnFireTrackingEventData eventData;
};

// Tracks the event's start and end, every lost streak, and every level with the streak before and after it.
class OnFireTrackingService final : public virtual base::Object,
                                    private framework::ServiceWithPersistedData<OnFireTrackingUserData> {
 public:
  OnFireTrackingService(framework::Persisted<OnFireTrackingUserData> data, const IOnFireService& onFire,
                        framework::IEventBus& bus);

 private:
  // Those of another weekend are replaced.
  OnFireTrackingEventData& FiguresOf(int64_t eventId);
  OnFireStanding StandingIn(int64_t eventId, int32_t stage) const;

  void OnStarted(const OnFireStartedEvent& event);
  void OnEnded(const OnFireEndedEvent& event);
  void OnLost(const OnFireLostEvent& event);
  void OnGameStart(const session::GameStartEvent& event);
  void OnGameEnd(const session::GameEndEvent& event);

  const IOnFireService& onFire;
  int32_t betupMultiplier = 1;
  framework::CompositeDisposable subscriptions;
};

}  // namespace on_fire
