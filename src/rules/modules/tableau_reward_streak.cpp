/*
 * Pays coins for each card removed by play or by a booster, and raises the multiplier for the next
 * one. Reward computes the payment, deposits it and registers its undo; ChangeMultiplier handles
 * both the growth and the reset after a draw.
 */
#include "rules/modules/tableau_reward_streak.h"

#include "base/numbers.h"
#include "rules/special/suit/suit_card.h"

namespace rules {

// Members are initialised in the order of their declaration, so initialMultiplier must stay
// declared before multiplier, which copies it.
TableauRewardStreak::TableauRewardStreak(DuvedodozSimulator& simulator, ICacheService& cache)
    : SimulatorModule(simulator),
      cache(cache),
      entryCost(static_cast<float>(simulator.Settings().GetGameStartCost().Amount())),
      initialMultiplier(simulator.Settings().GetStreakSettings().TableauStreakStartMultiplier()),
      maxMultiplier(simulator.Settings().GetStreakSettings().TableauStreakMaxMultiplier()),
      increment(simulator.Settings().GetStreakSettings().TableauStreakMultiplierIncrement()),
      multiplier(initialMultiplier) {
  On<RegularCardClearedEvent>([this](const RegularCardClearedEvent& cleared) { Reward(cleared.Card); });
  On<SuitCardClearedEvent>([this](const SuitCardClearedEvent& cleared) { Reward(cleared.Card); });
  On<BlockerDamageTakenEvent>([this](const BlockerDamageTakenEvent& damaged) { Reward(damaged.Card); });
  On<CardDestroyedEvent>([this](const CardDestroyedEvent& destroyed) {
    if (IsBooster(destroyed.Reason) && Is<IRegularCard>(destroyed.Card)) Reward(destroyed.Card);
  });
  On<CardDrawnEvent>([this](const CardDrawnEvent& drawn) {
    // Only a draw from the stock resets the growth; a card taken from the hold slot does not,
    // unlike in Streak.
    if (drawn.Reason == DrawCardReason::Draw && Is<IRegularCard>(drawn.Card)) ChangeMultiplier(initialMultiplier);
  });
}

void TableauRewardStreak::Reward(const CardPtr& card) {
  // With a multiplier of 0.05, an entry cost of 1000 and a level multiplier of 2, the card pays
  // 100 coins.
  const float share = multiplier * entryCost * static_cast<float>(simulator.LevelData().Multiplier);
  const Coins coins{base::Truncate<int64_t>(base::RoundToEven(share))};
  // The card is paid at the old rate, and the raise holds from the next one. It also happens when
  // the payment rounds to 0.
  ChangeMultiplier(std::min(maxMultiplier, multiplier + increment));
  if (coins.Amount <= 0) return;
  cache.Deposit(coins);
  Publish(TableauCardRemovalRewardEvent{card, coins});
  simulator.CoinsFromCollectedCards += coins.Amount;
  simulator.RegisterAdditionalUndo([this, coins] {
    cache.Withdraw(coins);
    simulator.CoinsFromCollectedCards -= coins.Amount;
  });
}

void TableauRewardStreak::ChangeMultiplier(float value) {
  // Compares at four decimals to ignore float noise: 0.3 and 0.30001 both give 3000, so the stored
  // value stays.
  const auto atFourDecimals = [](float number) { return base::RoundToEven(number * 10000); };
  if (atFourDecimals(value) == atFourDecimals(multiplier)) return;
  // The exchange in the capture runs at once: it sets the new value now and keeps the old one for
  // the undo.
  simulator.RegisterAdditionalUndo([this, old = std::exchange(multiplier, value)] { multiplier = old; });
}

}  // namespace rules
