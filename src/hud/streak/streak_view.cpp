/*
 * Runs the streak meter: its steps, the picture of the next reward, the multiplier seal and the
 * reward animation. Streak changes refresh the steps at once, while
 * ShowStreakCompletedPresentation fills in the prize and triggers an animation whose callbacks
 * empty the steps again. completedStreaks decides which length and reward are shown. During a
 * presentation the old ones stay until StarBurstAnimationCompleted brings in the next, unless a
 * streak change comes sooner.
 */
#include "hud/streak/streak_view.h"

#include <fmt/core.h>

#include "contracts/audio/audio_events.h"
#include "contracts/hud/destinations.h"
#include "contracts/session/level_events.h"
#include "engine/core/registry.h"
#include "engine/drawing/sprite.h"
#include "engine/templates/template.h"
#include "engine/widgets/button.h"
#include "engine/widgets/image.h"
#include "engine/widgets/label.h"
#include "player_data/settings/streak_settings.h"
#include "rules/simulator/duvedodoz_simulator.h"

namespace hud {

using namespace engine;
using namespace rules;
namespace AudioEvents = audio::AudioEvents;

constexpr float meterVfxSeconds = 2;

DESCRIBE(CoreUIStreakView) {
  type.FIELD(animator).FIELD(container).FIELD(steps).FIELD(multiplierView).FIELD(coinLabel).FIELD(starLabel);
  type.FIELD(coinIcon).FIELD(coinBurstStartMarker).FIELD(starBurstStartMarker).FIELD(cardRewardStartMarker);
  type.FIELD(rewardImage).FIELD(rewardSprites).FIELD(tooltipButton).FIELD(backgroundImage).FIELD(arrowImage);
}
COMPONENT(CoreUIStreakView)
    .Method<&CoreUIStreakView::ClearCardAnimationCallback>("ClearCardAnimationCallback")
    .Method<&CoreUIStreakView::StartCoinBurstAnimationCallback>("StartCoinBurstAnimationCallback")
    .Method<&CoreUIStreakView::StartStarBurstAnimationCallback>("StartStarBurstAnimationCallback");

void CoreUIStreakView::OnCreated() {
  // Saved before a new skin can be set. Only the two sprites are given; the parts left out stay
  // empty, and that is what returns the steps to their own sprites in ResetBackground.
  ownLook = {backgroundImage->GetSprite(), arrowImage->GetSprite()};
  framework::IEventBus& bus = Services::EventBus();
  Listen<&CoreUIStreakView::OnStateChanged>(this);
  Listen<&CoreUIStreakView::OnStreakChanged>(this);
  Listen<&CoreUIStreakView::OnOpportunity>(this);
  Own(bus.Listen<Undo<StreakOpportunityChangedEvent>>(
      [this](const Undo<StreakOpportunityChangedEvent>& undo) { OnOpportunity(undo.Event); }));
  Own(bus.Listen<Undo<StreakCompletedEvent>>([this](const Undo<StreakCompletedEvent>& undo) {
    completedStreaks = undo.Event.CompletedStreaks;
    ShowNextStreak();
  }));
  Own(bus.Listen<session::RewardFlowStartedEvent>([this] { Owner().SetActive(false); }));
  FollowMultiplier();

  // Without the service the button is off, since its click handler fetches the service and uses it
  // directly.
  tooltipButton->SetEnabled(Services::TryGetService<IStreaksInformation>() != nullptr);
  OnClick(tooltipButton, [] { Services::GetService<IStreaksInformation>().OpenStreaksPopup(); });
}

// The seal of a completed streak stays until its reward has been presented.
void CoreUIStreakView::FollowMultiplier() {
  using Changed = StreakMultiplierChangedEvent;
  // The same event is heard twice: here the value is noted at once, and below the seal itself
  // changes when the buffer is processed.
  Own(Services::EventBus().Listen<Changed>([this](const Changed& event) { latestMultiplier = event.Multiplier; }));
  eventBuffer.emplace().RegisterWithBlockingEvent<Changed, StreakCompletedEvent>(
      [this](const Changed& event) { multiplierView->SetMultiplier(event.Multiplier); });
}

void CoreUIStreakView::OnLateUpdate(float /*seconds*/) {
  // Relies on FollowMultiplier, called from OnCreated, having made the buffer.
  eventBuffer->ProcessBufferedEvents();
}

void CoreUIStreakView::OnStateChanged(const SimulatorStateChangedEvent& event) {
  const std::shared_ptr<DuvedodozSimulator> simulator = event.Simulator.lock();
  // lock() gives null when the simulator is already gone, and the meter then stays as it was.
  if (event.NewState != SimulatorState::Started || !simulator) return;
  simulatorMultiplierValue = simulator->LevelData().Multiplier;
  ShowNextStreak();
  Owner().SetActive(simulator->LevelData().IsStreakAllowed());
}

void CoreUIStreakView::OnStreakChanged(const StreakChangedEvent& event) {
  // A move made during the reward animation fills the steps anew, so the callbacks still to come
  // must not empty them.
  allowRewardSequenceToClearStreakCard = false;
  completedStreaks = event.CompletedStreaks;
  ShowNextStreak();
  UpdateStepViews(event.CurrentStreakCards, event.IsChangedDueToUndo ? Change::Undo : Change::Move);
}

void CoreUIStreakView::OnOpportunity(const StreakOpportunityChangedEvent& event) {
  if (event.OpportunityState != StreakOpportunityState::None) animator->Trigger("Opportunity");
}

void CoreUIStreakView::ShowNextStreak() {
  SetUiStreakLength();
  const StreakRewardType type = Settings::Streak().GetStreakRewardType(completedStreaks);
  // The enum's value is the index, so rewardSprites must be in the order of StreakRewardType.
  rewardImage->SetSprite(rewardSprites.at(static_cast<size_t>(type)));
}

void CoreUIStreakView::SetUiStreakLength() {
  const int length = Settings::Streak().GetStreakLength(completedStreaks);
  // A previous length of 0 means that none has been shown, so the first one makes no sound. After
  // that, 3 to 5 extends the bar and 5 to 3 detracts it.
  if (prevStreakLength != 0 && length > prevStreakLength) AudioEvents::StreakBarExtends.Trigger();
  if (length < prevStreakLength) AudioEvents::StreakBarDetracts.Trigger();
  prevStreakLength = length;
  for (int index = 0; index < std::ssize(steps); ++index) steps[index]->Owner().SetActive(index < length);
}

void CoreUIStreakView::UpdateStepViews(const Cards& cards, Change change) {
  const auto count = static_cast<int>(cards.size());
  // Undo is tested by itself because a completion sets prevCardsCleared to 0: going back to four
  // cards would otherwise pass for an addition, as 4 > 0. A move from 2 cards to 3 is a real one,
  // and the step at index 2 gets the effect.
  const bool isRemoval = change == Change::Undo || count <= prevCardsCleared;
  if (!isRemoval) {
    AudioEvents::StreakSlotFilled.Trigger();
  } else if (count > 0 || prevCardsCleared > 0) {
    // Not reached when both counts are 0, so clearing an empty meter is silent.
    AudioEvents::StreakSlotRemoved.Trigger();
  }
  prevCardsCleared = change == Change::Completion ? 0 : count;
  for (int index = 0; index < std::ssize(steps); ++index) {
    if (index < count) {
      steps[index]->Fill(cards[index], !isRemoval && index == count - 1);
    } else {
      steps[index]->Empty();
    }
  }
}

void CoreUIStreakView::ShowStreakCompletedPresentation(const StreakCompletedEvent& event) {
  // The old seal is held during the presentation, and latestMultiplier keeps the new value for
  // StarBurstAnimationCompleted.
  multiplierView->SetMultiplier(event.OldMultiplier);
  latestMultiplier = event.NewMultiplier;
  allowRewardSequenceToClearStreakCard = true;
  isPresentingAPrize = true;
  completedStreaks = event.CompletedStreaks;
  UpdateStepViews(event.CompletedStreakCards, Change::Completion);

  // The level's multiplier is divided out of the amounts shown: with a multiplier of 2, a reward
  // of 200 coins reads +100. With no coins, both label and icon disappear.
  const int64_t coins = event.Reward.CoinsReward.Amount() / simulatorMultiplierValue;
  coinLabel->SetText(coins != 0 ? fmt::format("+{}", coins) : "");
  coinIcon->SetActive(coins != 0);
  starLabel->SetText(fmt::format("+{}", event.Reward.StarsReward / simulatorMultiplierValue));
  // Clears an opportunity still waiting, so that it does not play after the reward has been
  // triggered.
  animator->ResetTrigger("Opportunity");
  animator->Trigger("Reward");
}

void CoreUIStreakView::ClearCardAnimationCallback(std::string_view stepIndex) {
  if (!allowRewardSequenceToClearStreakCard) return;
  // The index arrives as text from the animation; std::stoul throws if it is not a number.
  const size_t index = std::stoul(std::string(stepIndex));
  steps.at(index)->Empty();
  // Clearing ends with the last step: with five steps, index 4 gives 5 < 5, and further calls do
  // nothing until the next completion.
  allowRewardSequenceToClearStreakCard = index + 1 < steps.size();
}

void CoreUIStreakView::StarBurstAnimationCompleted() {
  isPresentingAPrize = false;
  // completedStreaks was already raised when the presentation began; here the bar and the reward
  // picture catch up with it.
  ShowNextStreak();
  multiplierView->SetMultiplier(latestMultiplier);
}

void CoreUIStreakView::ChangeBackground(const NewStreakAssets& assets) {
  if (assets.StreakMeterVfx) assets.StreakMeterVfx->Instantiate(container)->Destroy(meterVfxSeconds);
  backgroundImage->SetSprite(assets.NewBackground);
  arrowImage->SetSprite(assets.NewArrow);
  for (const Ref<CoreUIStreakStepView>& step : steps) step->SetBackgroundImages(assets.Steps);
}

void CoreUIStreakView::ResetBackground() {
  // ownLook carries no meter effect, so the reset happens without one.
  ChangeBackground(ownLook);
}

}  // namespace hud
