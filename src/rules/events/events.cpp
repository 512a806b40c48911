/*
 * Gives events their readable text, checks the cards that some of them are built with, and picks
 * cards out of the lists they carry. A shared template takes the event's name from its type, while
 * other events spell out their own format, often because they show more than one value. The card
 * queries work on what the event holds when they are called, except that the uncovered cards are
 * read from the live tableau. Nothing here changes an event once it is built.
 */
#include "rules/events/events.h"

#include <fmt/core.h>

#include "framework/guards.h"
#include "rules/special/shifter/shifter_card.h"
#include "rules/special/suit/suit_card.h"
#include "rules/table/tableau.h"

namespace rules {

namespace {

// "CardClearedEvent (Card = ...)"
template <class Event>
std::string WithCard(const Event&, CardRef card, std::string_view gap = " ") {
  // The event argument only lets the compiler deduce the type whose name is printed. The default
  // gap gives "CardClearedEvent (Card = ...)", and an empty one gives "CardHeldEvent(Card = ...)".
  return fmt::format("{}{}(Card = {})", base::NameOf<Event>(), gap, TextOf(card));
}

}  // namespace

Cards CardsOnTopQuery::Get() const {
  // Locking keeps the tableau alive for the whole call, so it can't vanish between the test and
  // the read.
  const auto alive = tableau.lock();
  return alive ? alive->GetCardsOnTop() : Cards{};
}

Cards CardsAddedToStockPileEvent::CardsWithOrigin(CardRewardOrigin origin) const {
  // Inside this struct, plain Cards means the field, so the type needs its namespace.
  rules::Cards found;
  for (size_t index = 0; index < Cards.size(); ++index) {
    // Origins runs parallel to Cards: for origins X, Y, X, asking for X gives the first and third
    // card, in that order. The constructor that takes a list doesn't compare the sizes, and at()
    // throws if there are fewer origins than cards.
    if (Origins.at(index) == origin) found.push_back(Cards[index]);
  }
  return found;
}

Cards CardsAddedToTableauEvent::GeneratedCards() const {
  Cards cards;
  // Drops the slots and keeps the order of the pairs.
  for (const auto& [card, index] : CardsAndIndex) cards.push_back(card);
  return cards;
}

// The card passes the null guard on its way into the field, under the parameter's name.
CardClearedEvent::CardClearedEvent(CardPtr card, int slotIndex)
    : Card(framework::Guard::Against.Null(std::move(card), "card")), SlotIndex(slotIndex) {}

RegularCardClearedEvent::RegularCardClearedEvent(RegularCardPtr card, int slotIndex, Cards cardsOnTopBeforeCardCleared)
    : Card(framework::Guard::Against.Null(std::move(card), "card")),
      SlotIndex(slotIndex),
      CardsOnTopBeforeCardCleared(std::move(cardsOnTopBeforeCardCleared)) {}

// Stores the query, not a list as RegularCardClearedEvent does. A listener that asks late gets the
// cards uncovered by then, so ask while the event is being handled if the earlier state matters.
SuitCardClearedEvent::SuitCardClearedEvent(std::shared_ptr<SuitCard> card, int slotIndex, CardsOnTopQuery cardsOnTop)
    : Card(framework::Guard::Against.Null(std::move(card), "card")),
      SlotIndex(slotIndex),
      CardsOnTopBeforeCardCleared(std::move(cardsOnTop)) {}

CardUnheldToClearEvent::CardUnheldToClearEvent(CardPtr cardToClear)
    : CardToClear(framework::Guard::Against.Null(std::move(cardToClear), "cardToClear")) {}

std::string CardClearedEvent::ToString() const {
  return WithCard(*this, Card);
}
std::string CardDestroyedEvent::ToString() const {
  return WithCard(*this, Card);
}
std::string CardRankAndSuitChangedEvent::ToString() const {
  return WithCard(*this, Card);
}
std::string CardUnheldToClearEvent::ToString() const {
  return WithCard(*this, CardToClear);
}
std::string MissedOpportunityToPlayCardEvent::ToString() const {
  return WithCard(*this, Card);
}
std::string RegularCardClearedEvent::ToString() const {
  return WithCard(*this, Card);
}
std::string SuitCardClearedEvent::ToString() const {
  return WithCard(*this, Card);
}
std::string CardHeldEvent::ToString() const {
  return WithCard(*this, Card, "");
}
std::string CardUnHeldEvent::ToString() const {
  return WithCard(*this, Card, "");
}
std::string CardHeldDestroyedEvent::ToString() const {
  return WithCard(*this, Card, "");
}
std::string CardDrawnEvent::ToString() const {
  // The name is written out here, so renaming the struct won't change this text. The reason for
  // the draw is left out.
  return fmt::format("CardDrawnEvent(Card={})", TextOf(Card));
}
std::string CardFlippedEvent::ToString() const {
  return "[CardFlippedEvent] Card=" + TextOf(Card);
}
std::string TableauCardFlippedEvent::ToString() const {
  return "[TableauCardFlippedEvent] Card=" + TextOf(Card);
}

std::string CardConsumedFromDiscardPileEvent::ToString() const {
  return fmt::format("CardConsumedFromDiscardPileEvent (CardToConsume = {})", TextOf(CardToConsume));
}

std::string CardSmashedFromDiscardPileEvent::ToString() const {
  return fmt::format("CardSmashedFromDiscardPileEvent (CardToConsume = {}) (CardToSmash = {})", TextOf(CardToConsume),
                     TextOf(CardToSmash));
}

std::string BlockerTriggeredEvent::ToString() const {
  return fmt::format("BlockerTriggeredEvent (Blocker = {}) (TriggerCard = {})", TextOf(Blocker), TextOf(TriggerCard));
}

std::string BlockerDispelledEvent::ToString() const {
  return fmt::format("BlockerDispelledEvent (Blocker = {}) (TriggerCard = {})", TextOf(Blocker), TextOf(TriggerCard));
}

std::string MovingLockBlockerTriggeredEvent::ToString() const {
  // Shows just the card the lock is on, under the label Blocker. The lock's id and its target have
  // to be read from the fields.
  return fmt::format("MovingLockBlockerTriggeredEvent (Blocker = {})", TextOf(CurrentCard));
}

std::string AllowQuitOrRetryLevelEvent::ToString() const {
  // Spelled out because fmt would print a bool in lower case.
  return fmt::format("AllowQuitOrRetryLevelEvent (Allow = {})", Allow ? "True" : "False");
}

std::string SimulatorStateChangedEvent::ToString() const {
  return fmt::format("SimulatorStateChangedEvent (NewState = {})", base::TextOf(NewState));
}

std::string ShifterCardShiftedEvent::ToString() const {
  // Shows the rank and suit after this shift; the preview of the next one is not part of the text.
  return fmt::format("ShifterCardShiftedEvent (Card = {}, After = {} of {})", TextOf(Card),
                     base::TextOf(RankAndSuitAfterShift.Rank), base::TextOf(RankAndSuitAfterShift.Suit));
}

std::string StreakMultiplierChangedEvent::ToString() const {
  // A rise from 1 to 2 reads "StreakMultiplierChangedEvent(1 -> 2, IsUndo=False)".
  return fmt::format("StreakMultiplierChangedEvent({} -> {}, IsUndo={})", OldMultiplierValue, Multiplier,
                     IsUndo ? "True" : "False");
}

}  // namespace rules
