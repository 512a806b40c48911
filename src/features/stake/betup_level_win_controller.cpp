/*
 * Stamps the bet's factor onto the win screen and then counts the reward tiles up to their
 * multiplied amounts. The shake and the stamp start together, and the counting waits until the
 * stamp has settled. The tiles still show the old amounts at that point, and the entries bring the
 * new ones.
 */
#include "features/stake/betup_level_win_controller.h"

#include <fmt/core.h>

#include "base/numbers.h"
#include "contracts/audio/audio_settings.h"
#include "engine/core/registry.h"
#include "engine/widgets/label.h"
#include "rewards/hand_out/reward_controller.h"
#include "ui/animation/ui_animations_helper.h"
#include "ui/controls/state_root.h"

namespace stake {
namespace {

using economy::RewardType;
using engine::Tweens;

constexpr float shakeStrength = 15;
constexpr float shakeSeconds = 0.3f;
constexpr float stampHeight = 1.9f;
constexpr float stampSeconds = 1;
constexpr float countSeconds = 1;
constexpr float tileSwell = 1.3f;

void WarnOfZero(std::string_view which, RewardType type, int32_t current, int32_t target) {
  framework::Log::Warning(
      fmt::format("[BetupLevelWinController] {} is 0! {}: {} -> {}", which, base::TextOf(type), current, target));
}

// Counts from the amount on the tile to the target. An origin of 0 is only logged and still counts
// up, while a target below 1 leaves the tile alone.
void CountUp(RewardType type, rewards::RewardController& tile, int32_t target) {
  const int32_t current = tile.Amount();
  if (current == 0) WarnOfZero("Origin", type, current, target);
  if (target < 1) return WarnOfZero("Target", type, current, target);

  const bool isCoins = type == RewardType::Coins;
  // Comes after the early return, so no coin sound starts without a count to end it.
  if (isCoins) Settings::AudioSettings().CoinBurstStartedEvent.Trigger();
  // Beside the full amount, the factor would promise as much again.
  tile.SetMultiplier(1, false);
  const auto show = [type, current, target, label = tile.RewardAmountLabel()](float share) {
    // From 100 to 300, a share of 0.5 shows 200, and a share of 1 lands on the target itself. The
    // double keeps large amounts exact where a float would round them.
    const int32_t amount = current + base::RoundToInt(double{share} * (target - current));
    label->SetText(ui::Format(economy::ToItemType(type), amount, ui::ItemFormat::ThousandsK));
  };
  // Bound to the tile, whose label it writes to.
  Tweens::Value(0, 1, countSeconds, show).Bind(&tile).Then([isCoins] {
    if (isCoins) Settings::AudioSettings().CoinBurstEndedEvent.Trigger();
  });
  ui::UiAnimationsHelper::AnimateBounce(tile.Place(), engine::Vec3(tileSwell), countSeconds);
}

void AnimateRewardsValue(const rewards::RewardEntries& rewards) {
  for (const auto& [type, entry] : rewards) {
    // Energy isn't counted up, and an entry without a controller has no tile to animate.
    if (type != RewardType::Energy && entry.controller) CountUp(type, *entry.controller, entry.amount);
  }
}

}  // namespace

DESCRIBE(BetupLevelWinController) {
  type.FIELD(betupRoot).FIELD(stampLabel);
}
COMPONENT(BetupLevelWinController);

void BetupLevelWinController::PlayAnimations(int32_t multiplier, rewards::RewardEntries rewards) {
  Tweens::Shake(Owner().Parent()->Place(), {shakeStrength, shakeStrength, 0}, shakeSeconds);
  // One text serves as both state and label: a multiplier of 3 gives "x3", so betupRoot needs a
  // state of that name.
  const std::string factor = fmt::format("x{}", multiplier);
  betupRoot->SetState(factor);
  stampLabel->SetText(factor);
  // Set before the tween, which shrinks the stamp from here to its normal size.
  Place().SetLocalScale(stampHeight);
  // The callback runs after this method has returned, so it takes the entries with it.
  Tweens::Scale(Place(), 1, stampSeconds).Ease(engine::Easing::OutElastic).Then([rewards = std::move(rewards)] {
    AnimateRewardsValue(rewards);
  });
}

}  // namespace stake
