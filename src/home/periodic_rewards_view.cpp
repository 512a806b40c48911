/*
 * Writes the reward with a plus sign and grouped digits, and switches between a running countdown
 * and the glowing ready message.
 */
#include "home/periodic_rewards_view.h"

#include <algorithm>

#include "base/culture.h"
#include "contracts/services.h"
#include "engine/core/registry.h"
#include "engine/widgets/label.h"
#include "ui/countdowns/remaining_time_label.h"

namespace home {

DESCRIBE(PeriodicRewardsView) {
  type.FIELD(remainingTimeLabel).FIELD(rewardAmountText).FIELD(timer).FIELD(timerTlbIcon).FIELD(glow);
  type.FIELD(readyToCollectMessage);
}
COMPONENT(PeriodicRewardsView);

void PeriodicRewardsView::SetReward(rules::Currency reward) {
  rewardAmountText->SetText("+" + base::Culture::Current().Grouped(reward.Amount()));
}

void PeriodicRewardsView::SetTimeRemained(base::TimeSpan remaining) {
  // Fractions are cut off and negative time becomes zero: 59.9 seconds count as 59, and 0.9 as 0,
  // which is ready.
  const int64_t seconds = std::max<int64_t>(0, remaining.ticks / base::ticksPerSecond);
  // Called every frame, but redraws only when the whole second changes. The initial -1 matches no
  // clamped value, so the first call gets through.
  if (std::exchange(secondsRemain, seconds) == seconds) return;
  glow->SetActive(IsReadyForCollection());
  readyToCollectMessage->SetActive(IsReadyForCollection());
  timer->SetActive(!IsReadyForCollection());
  if (!IsReadyForCollection()) remainingTimeLabel->StartTicking(Services::TimeProvider(), remaining);
}

}  // namespace home
