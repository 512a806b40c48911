/*
 * Picks which of the offered cards a solver should clear onto the discard pile or the held card.
 * Cards that are blocked or do not fit are passed over, and the rest are ranked by kind, where a
 * lower number goes first, then by how many slots lie below them. A card that would trigger an
 * active chocolate blocker on top is moved forward. That check reads a stored list of the cards on
 * top, so RefreshCardsOnTop has to run again whenever the tableau changes.
 */
#include "devtools/solver/card_priority.h"

#include <algorithm>

#include "rules/cards/clearing_rule.h"
#include "rules/simulator/duvedodoz_simulator.h"
#include "rules/special/chocolate/chocolate_blocker_card.h"
#include "rules/special/liquorice/liquorice_blocker_card.h"

namespace devtools {
namespace {

using rules::CardRef;
using rules::CardType;

// From the first to be cleared to the last.
enum Priority {
  // The order of the names is the ranking itself, so a new one must be inserted at its place.
  // Whatever stands after meltsChocolate can be moved up to it.
  mystery = 1,
  plus,
  coins,
  key,
  ufoRepair,
  bomb,
  meltsChocolate,
  strictColor,
  thickLiquorice,
  thinLiquorice,
  conveyor,
  shifter,
  flying,
  movingLock,
  stickyHand,
  linked,
  strictColorLinked,
  shy,
  plain,
  suit,
  colorBomb,
  wild,
  other,
};

// Two or more levels rank as 9, one as 10, and none as a plain card, 19.
Priority PriorityOfLiquorice(int remainingLevels) {
  if (remainingLevels > 1) return thickLiquorice;
  return remainingLevels == 1 ? thinLiquorice : plain;
}

Priority PriorityOfKind(CardRef card) {
  constexpr std::pair<CardType, Priority> byType[] = {{CardType::RegularCard, plain},
                                                      {CardType::MysteryCard, mystery},
                                                      {CardType::PlusCard, plus},
                                                      {CardType::CurrencyRewardCard, coins},
                                                      {CardType::KeyCard, key},
                                                      {CardType::UfoRepairCard, ufoRepair},
                                                      {CardType::BombCard, bomb},
                                                      {CardType::StrictColorCard, strictColor},
                                                      {CardType::ConveyorCard, conveyor},
                                                      {CardType::ShifterCard, shifter},
                                                      {CardType::MovingLockCard, movingLock},
                                                      {CardType::StickyHandCard, stickyHand},
                                                      {CardType::LinkedCard, linked},
                                                      {CardType::StrictColorLinkedCard, strictColorLinked},
                                                      {CardType::ShyCard, shy},
                                                      {CardType::ChocolateCard, plain},
                                                      {CardType::SuitCard, suit},
                                                      {CardType::ColorBombCard, colorBomb},
                                                      {CardType::WildCard, wild}};
  for (const auto& [type, priority] : byType) {
    if (card->Type() == type) return priority;
  }
  if (const auto* liquorice = rules::As<rules::LiquoriceBlockerCard>(card)) {
    return PriorityOfLiquorice(liquorice->RemainingLevels());
  }
  // A flying card goes ahead of plain ones only while its blocker is active.
  if (card->Type() == CardType::FlyingCard) return rules::HasActiveBlocker(card) ? flying : plain;
  return other;
}

// Squatters and gates are ruled out for good, the second group only until its blocker is gone. A
// flying card is in neither, so it may be chosen with its blocker active.
bool IsBlocked(CardRef card) {
  constexpr rules::CardTypes neverTapped{CardType::HoldSlotSquatterCard, CardType::HoldSlotGateCard};
  constexpr rules::CardTypes shutByBlocker{CardType::ChocolateCard, CardType::LinkedCard,
                                           CardType::StrictColorLinkedCard, CardType::MovingLockCard,
                                           CardType::ShyCard};
  return neverTapped.Has(card->Type()) || (shutByBlocker.Has(card->Type()) && rules::HasActiveBlocker(card));
}

}  // namespace

// Uses the search as a loop: the callback collects each card and answers false, so none counts as
// found and the search moves on to the next.
void SolverPriorityLogic::RefreshCardsOnTop() {
  cardsOnTop.clear();
  simulator->Tableau().FindOnTop([this](const rules::CardPtr& card) {
    cardsOnTop.push_back(card);
    return false;
  });
}

// Any value besides HoldSlot and TopOfDiscard means the second card of the pile.
rules::CardPtr SolverPriorityLogic::CardOf(PlayableCard playableCard) const {
  if (playableCard == PlayableCard::HoldSlot) return simulator->HoldSlot().CurrentlyHeldCard();
  const rules::DiscardPile& pile = simulator->DiscardPile();
  return playableCard == PlayableCard::TopOfDiscard ? pile.TopCard() : pile.SecondCard();
}

// Returns null when no card qualifies. Every card that passes the first check must have a slot in
// the tableau, as that slot is read without a test.
rules::CardPtr SolverPriorityLogic::FindPrioritisedCardToClear(const rules::Cards& cards,
                                                               PlayableCard playableCard) const {
  const rules::CardPtr onto = CardOf(playableCard);
  rules::CardPtr best;
  std::pair<int, ptrdiff_t> bestRank(LowestPriority, 0);
  for (const rules::CardPtr& card : cards) {
    if (IsBlocked(card) || !rules::CanBeClearedOnto(card, onto)) continue;
    // The count is negated so that more slots below rank lower and win: two plain cards with 1 and
    // 3 below get (19, -1) and (19, -3), and the second is taken. The signed size matters, since
    // negating an unsigned one would wrap.
    const std::pair rank(DecideClearingPriority(card), -std::ssize(simulator->Tableau().GetSlot(card)->Below));
    // On equal ranks the card that comes first in the list stays.
    if (rank >= bestRank) continue;
    best = card;
    bestRank = rank;
  }
  return best;
}

// A plain card, 19, that triggers chocolate becomes 7, while a bomb, 6, keeps its earlier place
// and skips the scan.
int SolverPriorityLogic::DecideClearingPriority(CardRef card) const {
  const Priority priority = PriorityOfKind(card);
  return priority > meltsChocolate && CanClearAnyChocolateBlocker(card) ? meltsChocolate : priority;
}

// Only blockers on top that are still active count, as of the last refresh.
bool SolverPriorityLogic::CanClearAnyChocolateBlocker(CardRef card) const {
  return std::ranges::any_of(cardsOnTop, [card](const rules::CardPtr& other) {
    const auto* chocolate = rules::As<rules::ChocolateBlockerCard>(other);
    return chocolate && chocolate->IsBlockerActive() && chocolate->IsTriggeredBy(card);
  });
}

}  // namespace devtools
