#pragma once

#include <vector>

#include "contracts/services.h"
#include "features/on_fire/on_fire_tracking.h"
#include "framework/context/starting_service.h"
#include "framework/disposables.h"
#include "framework/persistence/persisted.h"
#include "kit/past_occurrences.h"
#include "kit/weekly_event.h"
#include "player_data/settings/features/on_fire_settings.h"

namespace session {
struct GameStartEvent;
struct GameEndEvent;
}  // namespace session

namespace on_fire {

using player_data::OnFireSettings;

inline constexpr char onFireTutorialId[] = "OnFireMetaButtonTutorial";

struct OnFireUserData {
  static void Describe(base::Describing<OnFireUserData>& type);

  int32_t Stage = 0;
  // Of the weekend in which the stage was earned.
  int64_t EventId = 0;
};

struct OnFireStartedEvent {
  int64_t EventId = 0;
};

struct OnFireEndedEvent {
  int64_t EventId = 0;
};

struct OnFireLostEvent {
  int64_t EventId = 0;
  int32_t RequiredMultiplier = 0;
  int32_t Stage = 0;
  int32_t BetupMultiplier = 0;
  OnFireLostReason Reason{};
};

// A run of wins at the top stake. Each raises the stage, and the stage decides the free boosters of the next level.
class IOnFireService : public virtual base::Object {
 public:
  // The player takes part, if only with a pause. This changes at home alone, so a level is never disturbed.
  virtual bool Unlocked() const = 0;
  // The next level is a bonus or a lesson, and neither raises nor breaks the streak.
  virtual bool Paused() const = 0;
  // Unlocked, switched on, and its days are not over.
  virtual bool IsEventAvailable() const = 0;
  virtual int64_t EventId() const = 0;
  virtual base::TimeSpan Remaining() const = 0;

  // 0 unless it is unlocked.
  virtual int32_t Stage() const = 0;
  // None during a pause.
  virtual std::vector<rules::InventoryItem> Boosters() const = 0;

  OnFireStanding Standing() const;
};

class OnFireService final : public IOnFireService,
                            public framework::StartingService,
                            public framework::ITickable,
                            private framework::ServiceWithPersistedData<OnFireUserData> {
 public:
  OnFireService(framework::Persisted<OnFireUserData> data, OnFireSettings& settings, const base::ITimeProvider& time);

  bool Unlocked() const override { return phase == Phase::Unlocked || phase == Phase::Paused; }
  bool Paused() const override { return phase == Phase::Paused; }
  bool IsEventAvailable() const override { return settings.enabled && schedule.IsActiveNow() && Unlocked(); }
  int64_t EventId() const override { return schedule.Id(); }
  base::TimeSpan Remaining() const override { return schedule.Remaining(); }
  int32_t Stage() const override { return Unlocked() ? Data().Stage : 0; }
  std::vector<rules::InventoryItem> Boosters() const override;
  const kit::WeeklySchedule& Schedule() const { return schedule; }

  // For this weekend, and within the stages that there are.
  void SetStage(int32_t stage);
  // While the lesson runs, the event unlocks without waiting for its end.
  void ForceShowDuringTutorial(bool isForced) { isForcedByTutorial = isForced; }

  void Tick() override;

 private:
  enum class Phase { Disabled, Locked, Unlocked, Paused };

  base::Routine Start() override;
  void CheckTheRequiredMultiplier();

  void EndOldEvent();
  bool MayUnlock() const;
  void Unlock();

  void OnGameStart(const session::GameStartEvent& event);
  void OnGameEnd(const session::GameEndEvent& event);
  void OnApplicationQuit();
  void SaveStage(int32_t stage);
  void LoseTheStreak(OnFireLostReason reason);

  OnFireSettings& settings;
  kit::WeeklySchedule schedule;
  kit::PastOccurrences past;
  Phase phase = Phase::Disabled;
  bool isForcedByTutorial = false;
  bool gameIsStarted = false;
  // Of the level that was started last.
  int32_t betupMultiplier = 1;
  framework::CompositeDisposable subscriptions;
};

// Such a level offers no stake.
bool IsNextLevelABonusOrALesson();

}  // namespace on_fire

SERVICE_GETTER(OnFire, on_fire::OnFireService)
