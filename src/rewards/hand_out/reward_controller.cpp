/*
 * Shows one reward as a picture, an amount and an optional multiplier, and animates its arrival
 * and its end. The reward and its format are kept, and both the label and the count-up read them,
 * so set a reward before PopIn. The running count is kept as well, so that the next reward can
 * stop it.
 */
#include "rewards/hand_out/reward_controller.h"

#include <fmt/core.h>

#include "base/numbers.h"
#include "contracts/audio/audio_event_id.h"
#include "engine/canvas/ui_transform.h"
#include "engine/core/registry.h"
#include "engine/widgets/image.h"
#include "engine/widgets/label.h"
#include "engine_support/screen/ui_rects.h"
#include "ui/animation/animation_extensions.h"
#include "ui/bursts/reward_presentation_settings.h"
#include "ui/controls/state_root.h"

namespace rewards {
namespace {

using engine::Tweens;

constexpr float streaksIconHeight = 185;
constexpr float popSeconds = 0.3f;
constexpr float countSeconds = 0.6f;
constexpr int32_t leastAmountToCount = 20;
constexpr audio::AudioCue popSound{"PLAY_SMALL_ITEM_APPEAR"};

}  // namespace

DESCRIBE(RewardController) {
  type.FIELD(rewardImage).FIELD(rewardAmountLabel).FIELD(animationPlayer).FIELD(multiplierLabel).FIELD(betupRoot);
}
COMPONENT(RewardController);

void RewardController::SetReward(const economy::SingleReward& reward, int32_t newMultiplier, bool activeAtOne,
                                 ui::ItemFormat format) {
  SetSingleReward(reward, format);
  SetMultiplier(newMultiplier, activeAtOne);
}

void RewardController::SetSingleReward(const economy::SingleReward& reward, ui::ItemFormat format) {
  const auto& visuals = Settings::RewardPresentation().rewardPopupVisualSettings.RewardVisualDateByRewardType;
  // The lookup comes first, so a type without a picture fails before the old reward is touched.
  SetPicture(visuals.At(reward.type).SpritePath.Path());
  // A count that is still running would write over the new amount at its next step.
  counting.Kill();
  shown = reward;
  shownFormat = format;
  ShowAmount(reward.amount);
  if (reward.type == economy::RewardType::StreaksQuest) {
    engine_support::SetHeight(engine::UiTransform::Of(*rewardImage), streaksIconHeight);
  }
}

// The value is kept even without a label. The text is also the name of the state: a multiplier of
// 3 shows "x3" and asks `betupRoot` for the state "x3".
void RewardController::SetMultiplier(int32_t newMultiplier, bool activeAtOne) {
  multiplier = newMultiplier;
  if (!multiplierLabel) return;
  const std::string text = fmt::format("x{}", multiplier);
  multiplierLabel->Owner().SetActive(multiplier > 1 || activeAtOne);
  multiplierLabel->SetText(text);
  if (betupRoot) betupRoot->SetState(text);
}

void RewardController::SetPicture(std::string_view path) {
  rewardImage->SetSprite(Load<engine::Sprite>(path));
}

void RewardController::HideText() {
  rewardAmountLabel->Owner().SetActive(false);
}

// Changes the label only; Amount() gives the full amount even during a count.
void RewardController::ShowAmount(int32_t amount) {
  rewardAmountLabel->SetText(ui::Format(economy::ToItemType(shown.type), amount, shownFormat));
}

void RewardController::PopIn(float delay) {
  Place().SetLocalScale(0);
  Tweens::Scale(Place(), 1, popSeconds).Ease(engine::Easing::OutBack).Delay(delay).OnStart([] { popSound.Trigger(); });
  // An amount of 19 stands there at once, while 50 counts up and shows 25 at a share of 0.5. Both
  // tweens have the same delay, and until then the scale of 0 hides the full amount.
  if (shown.amount < leastAmountToCount) return;
  // As a float, the product would lose whole units above 16,777,216.
  const auto count = [this](float share) { ShowAmount(base::RoundToInt(double{share} * shown.amount)); };
  counting = Tweens::Value(0, 1, countSeconds, count).Delay(delay).Bind(this);
}

// Without a positive duration no clip is played, and the answer is finished already.
framework::IAsync<> RewardController::PlayConsumeAnimation(float duration) {
  if (duration <= 0) return framework::Async<>::Finished();
  const framework::Async<> played;
  ui::Play(*animationPlayer, duration, {}, [played] { played.Finish(); });
  return played;
}

}  // namespace rewards
