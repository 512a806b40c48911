/*
 * Shows shares and counts as bars. Linear and radial bars differ in how they read and write their
 * share, and the animation in their base class works through those two methods. The collection bar
 * turns an amount and a maximum into a share, hands it to such a bar, and keeps its label and
 * claim button in step.
 */
#include "rewards/widgets/progress_bars.h"

#include <cmath>

#include "base/numbers.h"
#include "engine/core/registry.h"
#include "engine/widgets/button.h"
#include "engine/widgets/image.h"
#include "engine/widgets/label.h"
#include "engine/widgets/slider.h"
#include "framework/guards.h"
#include "ui/formatting/share_format.h"

namespace rewards {
namespace {

engine_support::StandAlonePlayer AnimateForASecond(engine::Component& on, double from, double to,
                                                   std::function<void(double)> show) {
  engine_support::TweenAnimation tween(std::move(show), 1);
  tween.StartValue = from;
  tween.EndValue = to;
  return engine_support::Start(tween, on);
}

}  // namespace

DESCRIBE(ProgressBar) {
  type.FIELD(minimumValueToShowFill);
}

engine_support::StandAlonePlayer ProgressBar::AnimateValueTo(float newValue) {
  // Each step goes through the virtual SetValue, so the limits of the actual bar hold during the
  // animation too.
  return AnimateForASecond(*this, GetValue(), newValue, [this](double value) { SetValue(static_cast<float>(value)); });
}

DESCRIBE(LinearProgressBar) {
  type.From<ProgressBar>().FIELD(progressBar).FIELD(fill).FIELD(minFill).FIELD(maxFill);
}
COMPONENT(LinearProgressBar);

float LinearProgressBar::GetValue() const {
  return progressBar->Value();
}

void LinearProgressBar::SetValue(float value) {
  // Only a true 0 or 1 passes unchanged. With limits of 0.1 and 0.9, a value of 0.05 becomes 0.1
  // and 0.95 becomes 0.9.
  if (value != 0 && !base::NearlyEqual(value, 1)) value = std::min(std::max(value, minFill), maxFill);
  if (base::NearlyEqual(value, GetValue())) return;
  progressBar->SetValue(value);
  fill->SetActive(value >= minimumValueToShowFill);
}

DESCRIBE(RadialProgressBar) {
  type.From<ProgressBar>().FIELD(progressBar);
}
COMPONENT(RadialProgressBar);

float RadialProgressBar::GetValue() const {
  // A fill that is not a number reads as 0, which gives an animation a usable start.
  return std::isnan(progressBar->Fill()) ? 0 : progressBar->Fill();
}

void RadialProgressBar::SetValue(float value) {
  if (base::NearlyEqual(value, progressBar->Fill())) return;
  progressBar->SetFill(value);
  progressBar->SetEnabled(value >= minimumValueToShowFill);
}

DESCRIBE(CollectionProgressBar) {
  type.FIELD(progressBar).FIELD(progressLabel).FIELD(iconImage).FIELD(rewardIconImage).FIELD(claimButton);
  type.FIELD(maxAmount).FIELD(currentAmount).FIELD(fullProgressBarText);
}
COMPONENT(CollectionProgressBar);

void CollectionProgressBar::OnStarted() {
  OnClick(claimButton,
          [this] { Services::EventBus().Publish(ProgressBarClaimClickedEvent{currentAmount, maxAmount}); });
}

void CollectionProgressBar::SetAmount(int32_t amount) {
  if (std::exchange(currentAmount, amount) != amount) Refresh();
}

void CollectionProgressBar::SetMaxAmount(int32_t amount) {
  // The guard throws before the assignment, so a refused amount leaves the old maximum, and
  // Refresh never divides by zero.
  maxAmount = framework::Guard::Against.NegativeOrZero(amount, "MaxAmount");
  Refresh();
}

void CollectionProgressBar::SetFullProgressBarText(std::string text) {
  fullProgressBarText = std::move(text);
  Refresh();
}

engine_support::StandAlonePlayer CollectionProgressBar::AnimateAmountTo(int32_t newAmount) {
  // Steps that round to the same whole number change nothing and don't refresh.
  return AnimateForASecond(*this, currentAmount, newAmount,
                           [this](double value) { SetAmount(base::RoundToInt(value)); });
}

void CollectionProgressBar::Refresh() {
  const bool isFull = currentAmount >= maxAmount;
  const bool saysSo = isFull && !fullProgressBarText.empty();
  // The casts matter: 7 of 10 is 0.7, where whole numbers would give 0.
  progressBar->SetValue(static_cast<float>(currentAmount) / static_cast<float>(maxAmount));
  progressLabel->SetText(saysSo ? fullProgressBarText : ui::FormatProgress(currentAmount, maxAmount));
  if (claimButton) claimButton->Owner().SetActive(isFull);
}

}  // namespace rewards
