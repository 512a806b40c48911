/*
 * Decides whether one card may be played onto another. CanBeClearedOnto and Fits both ask
 * JudgeClearing, which answers yes, no or nothing; the first turns a missing answer into an
 * exception, the second into false. IsOnTopAndFits tries the held card as a second target besides
 * the discarded one and then asks the tableau whether the card is uncovered. No state is kept
 * here, but an answer can change with the cards themselves, for instance once a sticky hand is
 * used.
 */
#include "rules/cards/clearing_rule.h"

#include <fmt/core.h>

#include "base/errors.h"
#include "rules/cards/wildcard.h"
#include "rules/special/sticky_hand/sticky_hand_card.h"
#include "rules/special/suit/suit_card.h"
#include "rules/table/hold_slot.h"
#include "rules/table/tableau.h"

namespace rules {

namespace {

bool IsStrictAboutColor(CardRef card) {
  return card && (card->Type() == CardType::StrictColorCard || card->Type() == CardType::StrictColorLinkedCard);
}

// A sticky hand does so until it has taken its second card along.
bool TakesAnyCard(CardRef last) {
  const auto* stickyHand = As<StickyHandCard>(last);
  return stickyHand ? !stickyHand->IsUsed() : Is<Wildcard>(last);
}

// A used sticky hand is no longer a joker but still a regular card, so it falls through to the
// rank test: one showing 9C takes 8D and refuses 2D. With no card below, every test fails and the
// answer is false.
bool CanRegularCardBeCleared(const IRegularCard& card, CardRef last) {
  if (TakesAnyCard(last)) return true;
  if (Is<SuitCard>(last)) return AreCardsSameColor(card, last);
  const auto* regular = As<IRegularCard>(last);
  if (!regular || !AreCardsDifferentBy1Rank(card, *regular)) return false;
  // Strictness on either side is enough. A strict red five takes 6H but not 6S, and it cannot
  // itself go onto 4C although the ranks are neighbours.
  const bool needsColor = IsStrictAboutColor(card) || IsStrictAboutColor(last);
  return !needsColor || AreCardsSameColor(card, last);
}

// Rank plays no part here, and one suit card goes onto another of either colour. A red suit card
// is refused by QC because that is black.
bool CanSuitCardBeCleared(const ICard& card, CardRef last) {
  return TakesAnyCard(last) || Is<SuitCard>(last) || AreCardsSameColor(card, last);
}

// No answer for a card that the rule doesn't know.
std::optional<bool> JudgeClearing(const ICard& card, CardRef last) {
  using enum CardType;
  // These types get a definite no, so CanBeClearedOnto returns false for them where it throws for
  // a type that is in none of the lists.
  constexpr CardTypes neverPlayed{
      LockCard,     UfoCrashedCard, MultiLockCard,   MultiLockCardWithBomb, HoldSlotSquatterCard,
      LocationCard, SodaCannonCard, HoldSlotGateCard};
  constexpr CardTypes playedOnAnyButWild{WildCard,           ColorBombCard, UfoRepairCard, PlusCard,
                                         CurrencyRewardCard, KeyCard,       MysteryCard};
  constexpr CardTypes stuckWhileBlocked{ChocolateCard, MovingLockCard};

  // Regular cards are told by class, before the type lists are looked at. An active blocker makes
  // the answer no just for the two types in stuckWhileBlocked; other blocked cards can still get a
  // yes here and are held back by RegularCardWithBlocker::CanBeActivated.
  if (const auto* regular = As<IRegularCard>(card)) {
    return CanRegularCardBeCleared(*regular, last) && !(stuckWhileBlocked.Has(card.Type()) && HasActiveBlocker(card));
  }
  if (card.Type() == SuitCard) return CanSuitCardBeCleared(card, last);
  if (neverPlayed.Has(card.Type())) return false;
  // An empty discard pile is no wildcard, so these cards can be played then too.
  if (playedOnAnyButWild.Has(card.Type())) return !Is<Wildcard>(last);
  return std::nullopt;
}

std::string TypeTextOf(CardRef card) {
  return card ? base::TextOf(card->Type()) : "";
}

}  // namespace

bool CanBeClearedOnto(CardRef cardToClear, CardRef lastDiscardedCard) {
  // A null card to clear ends in the same exception as an unsupported type. TypeTextOf turns null
  // into empty text so that the message can still be built.
  if (const auto answer = cardToClear ? JudgeClearing(*cardToClear, lastDiscardedCard) : std::nullopt) return *answer;
  throw base::ArgumentOutOfRangeError("cardToClear",
                                      fmt::format("Card types are not supported: CardToPlay={}; previousCard={}",
                                                  TypeTextOf(cardToClear), TypeTextOf(lastDiscardedCard)));
}

bool Fits(CardRef cardToClear, CardRef lastDiscardedCard) {
  return cardToClear && JudgeClearing(*cardToClear, lastDiscardedCard).value_or(false);
}

bool IsOnTopAndFits(const ICard& card, const Tableau& tableau, const HoldSlot& holdSlot, CardRef lastDiscardedCard) {
  return (Fits(card, lastDiscardedCard) || Fits(card, holdSlot.CurrentlyHeldCard())) && tableau.IsOnTop(card);
}

bool AreCardsDifferentBy1Rank(const IRegularCard& cardA, const IRegularCard& cardB) {
  // Both directions are tried because GetSuccessor only goes up. It wraps, so a king (12) and an
  // ace (0) count as neighbours, while equal ranks do not.
  return GetSuccessor(cardA.Rank()) == cardB.Rank() || GetSuccessor(cardB.Rank()) == cardA.Rank();
}

std::optional<SuitColor> ColorOf(CardRef card) {
  if (const auto* regular = As<IRegularCard>(card)) return regular->Color();
  if (const auto* suitCard = As<SuitCard>(card)) return suitCard->Color();
  return std::nullopt;
}

bool AreCardsSameColor(CardRef cardA, CardRef cardB) {
  const auto color = ColorOf(cardA);
  // Without the first test, two cards that have no colour would compare equal, as two empty
  // optionals do.
  return color && color == ColorOf(cardB);
}

bool ShouldFloatWhenClearable(CardRef card) {
  using enum CardType;
  if (!card) return false;
  // These two types float only while their blocker is active; the types below float whatever their
  // state.
  if (card->Type() == LiquoriceCard || card->Type() == FlyingCard) return HasActiveBlocker(card);
  return CardTypes{KeyCard, PlusCard, HoldSlotSquatterCard, CurrencyRewardCard}.Has(card->Type());
}

bool IsConsumedWhenClearedUpon(CardRef card) {
  return Is<Wildcard>(card);
}

}  // namespace rules
