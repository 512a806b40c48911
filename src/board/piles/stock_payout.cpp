/*
 * Turns the cards left in the stock into coins when a level is won. The whole sum is deposited
 * first, and the sequence that follows only shows it: card after card shakes and sends off coins
 * with a running total. The promise finishes with the card at index 0, or after a delay if the
 * stock is empty.
 */
#include "board/piles/stock_payout.h"

#include <algorithm>
#include <cmath>

#include "board/mat/coin_flight.h"
#include "board/mat/hud_views.h"
#include "board/mat/mat_controller.h"
#include "board/piles/stock_pile_controller.h"
#include "economy/inventory/cache_service.h"
#include "economy/settings/economy_settings.h"
#include "rules/simulator/duvedodoz_simulator.h"
#include "ui/bursts/cloud_burst_effect.h"
#include "ui/bursts/effect_manager.h"
#include "ui/bursts/reward_presentation_settings.h"

namespace board {
namespace {

using namespace engine;
using namespace rules;

constexpr int coinsPerParticle = 10;

const ui::RewardPopupVisualSettings& Visuals() {
  return Settings::RewardPresentation().rewardPopupVisualSettings;
}

float RewardFactorOf(CardType type) {
  const economy::EconomySettings& economy = Settings::Economy();
  if (type == CardType::RegularCard) return economy.LevelWonRewardPerRegularStockPileCardFactor;
  if (type == CardType::WildCard) return economy.LevelWonRewardPerWildCardInStockPileFactor;
  if (type == CardType::ColorBombCard) return economy.LevelWonRewardPerBoosterCardInStockPileFactor;
  return 0;
}

int32_t WorthOf(CardRef card, Currency gameStartCost) {
  const auto fee = static_cast<float>(gameStartCost.Amount());
  // Halves go to the even neighbour in the default rounding mode: 0.25 of a fee of 10 is 2.5 and
  // gives 2, while 0.25 of 14 is 3.5 and gives 4.
  return static_cast<int32_t>(std::nearbyint(RewardFactorOf(card->Type()) * fee));
}

void Deposit(const StockPayout& payout) {
  const auto counter = SceneObject::FindFirst<ILevelCoinsView>(Which::All);
  // Has to come before the deposit, or the counter would react to the full sum before any coin has
  // flown. Without a counter the deposit and its announcement still take place.
  if (counter) counter->SetIgnoreEvents(true);
  Services::Cache().Deposit(Coins{payout.coinsEarnedFromStockpile});
  if (payout.announceDeposit) payout.announceDeposit();
  if (!counter) return;
  counter->ProcessBufferedEvents();
  counter->SetIgnoreEvents(false);
}

void StartCoinAnimation(CardController& card, const CoinFlight& coins) {
  ui::EffectManager::ShowParticleBurst(ui::ParticleBurstType::StockPileCardReward, card.Place().Position(),
                                       card.Place().Rotation());
  card.Show(false);
  coins.StartFrom(card, Visuals().StockPileCoinBurstSettings);
}

void ShakeAway(const Ref<CardController>& card) {
  // Cards without a controller are passed over. For a card that is worth nothing, the end of the
  // shake is what hides it.
  if (card)
    card->View().PlayAnimation(CardAnimationId::Shake, {.then = [shaken = card.Get()] { shaken->Show(false); }});
}

}  // namespace

int32_t GetCardReward(CardRef card) {
  // Uses the present start cost, whereas the end sequence uses the one carried by its StockPayout.
  return WorthOf(card, Settings::Economy().GetGameStartCost());
}

framework::IAsync<> StockPileController::PlayEndGameSequence(const StockPayout& payout) {
  // Set even for an empty stock. From here on, cards won from a streak no longer fly in from the
  // meter.
  endGameSequenceStarted = true;
  const framework::Async<> promise;
  const std::function<void()> finish = [promise] { promise.Finish(); };
  const rules::StockPile& pile = Simulator().StockPile();
  if (pile.IsEmpty()) {
    Tweens::After(payout.isSuperSugarRush ? superSugarRushAnimationDelay : 0, finish);
    return promise;
  }

  Deposit(payout);
  TweenSequence sequence = Tweens::Sequence();
  int64_t total = payout.coinsEarnedBefore;
  float time = 0;
  for (int index = pile.Count() - 1; index >= 0; --index) {
    // The curve is read at 1 for the first card, 2 for the next and so on. Gaps add up: 0.3 and
    // then 0.2 start the cards at 0.3 and 0.5.
    time += engine::Clamp01(Visuals().CardIndexToStartGap.At(static_cast<float>(pile.Count() - index)));
    const Ref<CardController> card = Mat().TryGetCardController(pile[index]);
    const int32_t worth = WorthOf(pile[index], payout.gameStartCost) * Simulator().LevelData().Multiplier;
    const float burstTime = time + Visuals().BurstDelay;
    // Counted even if the card has no controller, so that the next flight still carries the right
    // total.
    total += worth;
    sequence.At(time, [card] { ShakeAway(card); });

    if (card && worth > 0) {
      // Rounds up: 25 coins make 3 particles, unless the maximum is lower. The flight raises a
      // result below 1 to 1.
      const int particles =
          std::min(Visuals().MaxCoinsPerCardAmount, (worth + coinsPerParticle - 1) / coinsPerParticle);
      const CoinFlight coins{.amount = std::max(particles, 1),
                             .total = total,
                             .isLast = index == 0,
                             .onFinished = index == 0 ? finish : nullptr};
      sequence.At(burstTime, [card, coins] { StartCoinAnimation(*card, coins); });
    } else if (index == 0) {
      // If the last card sends no coins, no flight can call finish, so it is timed here and the
      // promise still completes.
      sequence.At(burstTime + ui::CloudBurstEffect::GetMinDuration(Visuals().StockPileCoinBurstSettings), finish);
    }
  }
  sequence.Bind(this);
  return promise;
}

Vec3 StockPileController::GetUiWorldSpaceCenterPosition() const {
  Vec3 centre = container->Position();
  const std::vector<Ref<CardController>> row = CardsInRow();
  // Halfway between the ends of the row: 2 and 6 give 4. An empty row leaves the container's own
  // x.
  if (!row.empty()) centre.x = (row.front()->Place().Position().x + row.back()->Place().Position().x) / 2;
  return Mat().ToUiSpace(centre);
}

}  // namespace board
