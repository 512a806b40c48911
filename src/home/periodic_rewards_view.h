#pragma once

#include <cstdint>

#include "base/time.h"
#include "engine/core/component.h"
#include "rules/economy/currency.h"

namespace engine {
class Label;
}
namespace ui {
class RemainingTimeLabel;
}

namespace home {

// The coin chest as it is seen: what it holds, and how long it stays shut.
class PeriodicRewardsView : public engine::Component {
 public:
  static void Describe(base::Describing<PeriodicRewardsView>& type);

  void SetReward(rules::Currency reward);
  void SetTimeRemained(base::TimeSpan remaining);
  bool IsReadyForCollection() const { return secondsRemain < 1; }
  // Shows that a time-limited booster fills it faster.
  void ToggleTlbEffect(bool isBoosted) { timerTlbIcon->SetActive(isBoosted); }

 private:
  engine::Ref<ui::RemainingTimeLabel> remainingTimeLabel;
  engine::Ref<engine::Label> rewardAmountText;
  engine::Ref<engine::SceneObject> timer;
  engine::Ref<engine::SceneObject> timerTlbIcon;
  engine::Ref<engine::SceneObject> glow;
  engine::Ref<engine::SceneObject> readyToCollectMessage;
  int64_t secondsRemain = -1;
};

}  // namespace home
