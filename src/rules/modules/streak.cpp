/*
 * Gathers cleared, damaged and destroyed cards into a streak and pays a reward when their number
 * reaches the length from the settings. Cards enter through Increase, which either announces the
 * longer streak or hands over to Complete; that pays, empties the cards and resets the multiplier.
 * A draw by the player can end an unfinished streak in OnCardDrawn. Cards, multiplier, hint and
 * payout each register their own undo step, so a new piece of state needs one too.
 */
#include "rules/modules/streak.h"

#include "rules/actions/add_cards_to_stockpile_simulator_action.h"
#include "rules/cards/wildcard.h"
#include "rules/modules/streak_utilities.h"
#include "rules/special/suit/suit_card.h"

namespace rules {

Streak::Streak(DuvedodozSimulator& simulator, StarRewardsModule& stars, ICacheService& cache)
    : SimulatorModule(simulator), settings(simulator.Settings().GetStreakSettings()), stars(stars), cache(cache) {
  On<RegularCardClearedEvent>([this](const RegularCardClearedEvent& cleared) { Increase(cleared.Card); });
  On<SuitCardClearedEvent>([this](const SuitCardClearedEvent& cleared) { Increase(cleared.Card); });
  On<BlockerDamageTakenEvent>([this](const BlockerDamageTakenEvent& damaged) { Increase(damaged.Card); });
  On<CardDestroyedEvent>([this](const CardDestroyedEvent& destroyed) {
    // A destroyed card counts only if a booster or the soda cannon removed it; other reasons leave
    // the streak as it was.
    const bool byPlayer = IsBooster(destroyed.Reason) || destroyed.Reason == DestroyCardReason::SodaCannonCard;
    if (byPlayer && Is<IRegularCard>(destroyed.Card)) Increase(destroyed.Card);
  });
  On<CardDrawnEvent>([this](const CardDrawnEvent& drawn) { OnCardDrawn(drawn); });
  On<UfoActivatingEvent>([this](const UfoActivatingEvent& ufo) {
    // Remembered until the next draw, which then does not break the streak.
    if (ufo.Trigger == UfoTrigger::Booster) ufoBoosterActivating = true;
  });
}

void Streak::Increase(const CardPtr& card) {
  // Must come before the push, because it copies the cards as they are now.
  RegisterUndoOfCards();
  cards.push_back(card);
  const StreakType type = GetStreakType(cards);
  // Worked out anew from the whole streak, so one card that breaks the colour pattern brings the
  // multiplier back from 2 to 1.
  ChangeMultiplier(type == StreakType::Simple ? initialMultiplierValue : streakMultiplierValue);
  // Runs before completion: a full streak is no longer one card short, so the hint is withdrawn
  // here.
  CheckOpportunity();
  if (std::ssize(cards) < CurrentStreakLength()) {
    AnnounceChange(false);
  } else {
    Complete(type);
  }
}

void Streak::OnCardDrawn(const CardDrawnEvent& drawn) {
  // Cleared by whichever draw comes next, even one that is ignored for another reason below.
  const bool followsUfo = std::exchange(ufoBoosterActivating, false);
  const bool byPlayer = drawn.Reason == DrawCardReason::Draw || drawn.Reason == DrawCardReason::HoldSlot;
  // A streak made only of wildcards survives a draw. The check for empty is needed because all_of
  // is true for no cards.
  const bool onlyWildcards = !cards.empty() && std::ranges::all_of(cards, Is<Wildcard>);
  if (followsUfo || !byPlayer || onlyWildcards || !Is<IRegularCard>(drawn.Card)) return;
  ChangeMultiplier(initialMultiplierValue);
  RegisterUndoOfCards();
  cards.clear();
  CheckOpportunity();
  AnnounceChange(false);
}

void Streak::Complete(StreakType type) {
  // Must be counted before the exchange below empties the cards.
  cardsInCompletedStreaks += static_cast<int>(cards.size());
  // Initialisers in braces run in order. The reward and OldMultiplier both need the multiplier of
  // the finished streak, so this stands before the reset to 1.
  StreakCompletedEvent completed{.StreakType = type,
                                 .Reward = CreateReward(type),
                                 .CompletedStreakCards = std::exchange(cards, {}),
                                 .OldMultiplier = multiplier};
  const StreakReward& reward = completed.Reward;
  Run<AddCardsToStockpileSimulatorAction>(reward.CardsReward, CardRewardOrigin::Streaks);
  ChangeMultiplier(initialMultiplierValue);
  // Comes after CreateReward, which needs the count without this streak. From here on
  // CurrentStreakLength gives the length of the next one.
  completedStreaks.push_back(type);
  completed.CoinsBalance = cache.GetCache(CurrencyType::Coins).Amount();
  stars.SetAmount(stars.Amount() + reward.StarsReward);
  if (reward.RewardType == StreakRewardType::Coins) {
    cache.Deposit(reward.CoinsReward);
    coinsEarned = coinsEarned + reward.CoinsReward;
  }
  completed.CompletedStreaks = CompletedCount();
  completed.NewMultiplier = multiplier;
  completed.StarsBalance = stars.Amount();
  // The event is captured by copy, so the undo takes back exactly the amounts that were paid.
  simulator.RegisterAdditionalUndo([this, completed] { UndoCompletion(completed); });
  Publish(completed);
}

// Takes back stars, coins and counts only. The streak's cards and multiplier return through the
// steps that RegisterUndoOfCards and ChangeMultiplier registered.
void Streak::UndoCompletion(StreakCompletedEvent completed) {
  const StreakReward& reward = completed.Reward;
  stars.SetAmount(stars.Amount() - reward.StarsReward);
  if (reward.RewardType == StreakRewardType::Coins) {
    cache.Withdraw(reward.CoinsReward);
    coinsEarned = coinsEarned - reward.CoinsReward;
  }
  completedStreaks.pop_back();
  cardsInCompletedStreaks -= static_cast<int>(completed.CompletedStreakCards.size());
  completed.CompletedStreaks = CompletedCount();
  completed.NewMultiplier = multiplier;
  completed.StarsBalance = stars.Amount();
  PublishUndo(std::move(completed));
}

StreakReward Streak::CreateReward(StreakType type) const {
  StreakReward reward = settings.GetStreakReward(CompletedCount(), type, simulator.LevelData().Multiplier);
  const auto pay = [&](CardType cardType) {
    // The multiplier is passed on to the generator: 2 for a red, black or alternating streak,
    // otherwise 1. A coin reward leaves the cards as the settings returned them.
    reward.CardsReward = simulator.CardGenerator().CreateCards(cardType, multiplier);
  };
  if (reward.RewardType == StreakRewardType::Cards) pay(CardType::RegularCard);
  if (reward.RewardType == StreakRewardType::Wildcard) pay(CardType::WildCard);
  if (reward.RewardType == StreakRewardType::Colorbomb) pay(CardType::ColorBombCard);
  return reward;
}

void Streak::RegisterUndoOfCards() {
  simulator.RegisterAdditionalUndo([this, before = cards] {
    cards = before;
    AnnounceChange(true);
  });
}

void Streak::AnnounceChange(bool isUndo) const {
  Publish(StreakChangedEvent{cards, CurrentStreakLength(), CompletedCount(), cardsInCompletedStreaks, isUndo});
}

void Streak::ChangeMultiplier(int value) {
  const int old = std::exchange(multiplier, value);
  // Without a change there is neither an event nor an undo step.
  if (old == value) return;
  Publish(StreakMultiplierChangedEvent{value, old, false});
  simulator.RegisterAdditionalUndo(
      [this, old] { Publish(StreakMultiplierChangedEvent{old, std::exchange(multiplier, old), true}); });
}

void Streak::CheckOpportunity() {
  if (!settings.HintEnabled()) return;
  const StreakOpportunityState old = std::exchange(opportunity, FindOpportunity());
  if (old == opportunity) return;
  simulator.RegisterAdditionalUndo([this, old] {
    opportunity = old;
    PublishUndo(StreakOpportunityChangedEvent{old});
  });
  Publish(StreakOpportunityChangedEvent{opportunity});
}

StreakOpportunityState Streak::FindOpportunity() const {
  // A hint is given only when one card is lacking: with a length of 5, four cards pass and three
  // or five do not.
  if (CurrentStreakLength() != std::ssize(cards) + 1) return StreakOpportunityState::None;
  const CardPtr top = discardPile.TopCard();
  if (top && tableau.HasClearableCards(holdSlot, top)) return StreakOpportunityState::HasOpportunity;
  // A throwaway card that serves only for the fit test and never enters the game.
  const Wildcard wildcard(CardId{-1}, false);
  const bool wildcardHelps = tableau.FindOnTop([&](const CardPtr& card) { return Fits(card, wildcard); }) != nullptr;
  return wildcardHelps ? StreakOpportunityState::HasOpportunityWithWildcard : StreakOpportunityState::None;
}

}  // namespace rules
