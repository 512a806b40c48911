#pragma once
// For code that runs without the streak's service or its settings.

#include "features/on_fire/on_fire_service.h"

namespace on_fire {

// Answers what it is told. It has no days, so its event is available while it is unlocked.
class OnFireServiceMock final : public IOnFireService {
 public:
  using Mock = OnFireServiceMock;

  Mock& AsUnlocked(bool value) { return Set(isUnlocked, value); }
  Mock& AsPaused(bool value) { return Set(isPaused, value); }
  Mock& WithStage(int32_t value) { return Set(stage, value); }
  Mock& WithBoosters(const std::vector<rules::InventoryItem>& value) { return Set(boosters, value); }
  Mock& WithRemainingTime(base::TimeSpan value) { return Set(remaining, value); }

  bool Unlocked() const override { return isUnlocked; }
  bool Paused() const override { return isPaused; }
  bool IsEventAvailable() const override { return isUnlocked; }
  int64_t EventId() const override { return 0; }
  base::TimeSpan Remaining() const override { return remaining; }
  int32_t Stage() const override { return stage; }
  std::vector<rules::InventoryItem> Boosters() const override { return boosters; }

 private:
  template <class T>
  Mock& Set(T& field, const T& value) {
    field = value;
    return *this;
  }

  bool isUnlocked = false;
  bool isPaused = false;
  base::TimeSpan remaining;
  int32_t stage = 0;
  std::vector<rules::InventoryItem> boosters;
};

// Switched off and without stages at first. Every stage has the same boosters.
class OnFireSettingsMock final : public OnFireSettings {
 public:
  OnFireSettingsMock() {
    availableFromLevel = 0;
    numberOfStages = 0;
    requiredBetupMultiplier = 0;
    schedule = {};
  }

  OnFireSettingsMock& WithNumberOfStages(int32_t count) {
    numberOfStages = count;
    return *this;
  }
  OnFireSettingsMock& WithBoosters(std::vector<rules::InventoryItem> items) {
    boosters = std::move(items);
    return *this;
  }

  std::vector<rules::InventoryItem> GetBoostersForStage(int32_t /*stage*/) const override { return boosters; }
  void SetBoostersForStage(int32_t /*stage*/, const std::vector<rules::InventoryItem>& /*items*/) override {}

 private:
  std::vector<rules::InventoryItem> boosters;
};

}  // namespace on_fire
