#include "hud/counters/reward_view.h"

#include "board/mat/mat_controller.h"
#include "contracts/session/level_events.h"
#include "economy/inventory/cache_service.h"
#include "economy/settings/economy_settings.h"
#include "engine/core/registry.h"
#include "engine/drawing/sprite.h"
#include "engine/templates/template.h"
#include "rules/events/reward_events.h"
#include "rules/simulator/duvedodoz_simulator.h"
#include "ui/animation/ui_animations_helper.h"
#include "ui/bursts/effect_manager.h"
#include "ui/bursts/reward_presentation_settings.h"
#include "ui/controls/state_root.h"

namespace hud {
namespace {

using namespace engine;
using namespace rules;

constexpr float sparkleSeconds = 0.3f;
// The win popup waits for the count of the stock pile's coins, and for a look at their sum.
constexpr float finalCountSeconds = 0.25f;
constexpr float finalLookSeconds = 0.25f;

}  // namespace

DESCRIBE(CoreUIRewardView) {
  type.FIELD(matController).FIELD(displayContainer).FIELD(featureDisplayContainer).FIELD(root);
  type.FIELD(coinDisplayTemplet).FIELD(starDisplayTemplet).FIELD(featureDisplayTemplet);
}
COMPONENT(CoreUIRewardView);

void CoreUIRewardView::OnCreated() {
  eventBuffer.emplace();
  Listen<&CoreUIRewardView::OnStateChanged>(this);
  Own(Services::EventBus().Listen<StarsAmountChangedEvent>(
      [this](const StarsAmountChangedEvent& event) { earnedStars = event.NewAmount; }));
  Own(Services::EventBus().Listen<StreakCompletedEvent>([this] { hasStreakJustCompleted = true; }));
  Own(Services::EventBus().Listen<session::RewardFlowStartedEvent>([this] { Owner().SetActive(false); }));
}

// The purse changes with the move, while the board may show that move, and the streak that it completes, much later.
void CoreUIRewardView::OnLateUpdate(float /*seconds*/) {
  const bool isBoardBehind = matController->HasGame() && matController->Stalling().IsEventStallingActivated();
  if (std::exchange(hasStreakJustCompleted, false) || !isBoardBehind) ProcessBufferedEvents();
}

void CoreUIRewardView::OnStateChanged(const SimulatorStateChangedEvent& event) {
  if (event.NewState != SimulatorState::Started || std::exchange(hasDisplays, true)) return;
  const DuvedodozLevelData& level = matController->Simulator().LevelData();
  multiplier = level.Multiplier;
  root->SetState(multiplier > 1 ? "Betup" : "Default");
  if (level.IsRewardCoinsAllowed()) AddCoinDisplay();
  if (level.IsRewardStarsAllowed()) AddStarDisplay();
  for (const FeatureCounterHook* hook : FeatureCounterHook::All()) hook->addCounter(*this, *matController);
  if (starDisplay) ShowStarsOfAWin();
}

Ref<CoreUIValueDisplay> CoreUIRewardView::AddDisplay(const Ref<CoreUIValueDisplay>& templet,
                                                     const Ref<SceneObject>& container) {
  const Ref<CoreUIValueDisplay> display = Instantiate(templet, container);
  display->SetMultiplier(multiplier);
  display->Owner().SetActive(true);
  return display;
}

Ref<CoreUIValueDisplay> CoreUIRewardView::AddFeatureDisplay(Ref<Sprite> icon) {
  const Ref<CoreUIValueDisplay> display = AddDisplay(featureDisplayTemplet, featureDisplayContainer);
  display->SetIcon(std::move(icon));
  return display;
}

// Boosters may have paid before the first card.
void CoreUIRewardView::AddCoinDisplay() {
  coinDisplay = AddDisplay(coinDisplayTemplet, displayContainer);
  earnedCoins = Services::Cache().GetCache(CurrencyType::Coins).Amount();
  coinDisplay->SetValue({ItemType::Coins, 0}, earnedCoins);
  Own(Services::EventBus().Listen<CacheChangedEvent>([this](const CacheChangedEvent& event) {
    if (!ignoreEvents && event.CurrencyType() == CurrencyType::Coins) earnedCoins = event.NewBalance.Amount();
  }));
  eventBuffer->RegisterWithBlockingEvent<CacheChangedEvent, StreakCompletedEvent>(
      [this](const CacheChangedEvent& event) {
        if (ignoreEvents || event.CurrencyType() != CurrencyType::Coins) return;
        const int64_t balance = event.NewBalance.Amount();
        coinDisplay->SetValue({ItemType::Coins, balance - event.OldBalance.Amount()}, balance);
      });
}

void CoreUIRewardView::AddStarDisplay() {
  starDisplay = AddDisplay(starDisplayTemplet, displayContainer);
  using Changed = StarsAmountChangedEvent;
  eventBuffer->RegisterWithBlockingEvent<Changed, StreakCompletedEvent>(
      [this](const Changed& event) { starDisplay->SetValue({ItemType::Stars, event.Delta()}, event.NewAmount); });
}

// Boosters may have completed a streak before the first card. Its stars are counted already, and land later.
void CoreUIRewardView::ShowStarsOfAWin() {
  const int32_t stars = Settings::Economy().levelWonStarsReward * multiplier;
  if (earnedStars == 0) earnedStars = stars;
  const auto land = [self = Ref(this), stars] {
    if (!self || !self->IsEffective()) return;
    const Ref<SceneObject> vfx = self->starDisplay->Vfx();
    self->starDisplay->SetValue({ItemType::Stars, stars}, stars);
    ui::UiAnimationsHelper::TriggerVFX(vfx);
    Tweens::After(sparkleSeconds, [vfx] { ui::UiAnimationsHelper::StopVFX(vfx); }).Bind(vfx);
  };
  ui::EffectManager::ShowStarBurst(1, coinDisplayTemplet->DestinationWorldPosition(),
                                   starDisplay->DestinationWorldPosition(),
                                   Settings::RewardPresentation().starBurstSettings)
      .OnFirstParticleFinished(land);
}

void CoreUIRewardView::CountCoinsTo(int64_t coins) {
  // Of the stock's cards, the coins of a later one may land first.
  if (isLevelWon && coins < earnedCoins) return;
  earnedCoins = coins;
  if (!isLevelWon) return coinDisplay->SetValueWithCounter(coins);
  coinDisplay->SetValueWithCounter(coins, finalCountSeconds);
  showingFinalSum = Tweens::After(finalCountSeconds + finalLookSeconds, [] {}).Bind(this);
}

void CoreUIRewardView::UpdateCurrencyFromCache() {
  const int64_t lastDelta = Services::Cache().GetCacheLastDelta(CurrencyType::Coins).Amount();
  // Unless a later card has brought the counter up to date.
  if (earnedCoins == 0 || lastDelta == 0 || coinDisplay->DisplayedAmount() == earnedCoins / multiplier) return;
  coinDisplay->SetValue({ItemType::Coins, lastDelta}, earnedCoins);
}

}  // namespace hud
