/*
 * Decides what melts the chocolate and when the card under it can be played. Both answers depend
 * on isBlockerActive: once the chocolate is gone, nothing triggers it and the ordinary rules of a
 * regular card apply. Init makes sure that the module that does the melting exists.
 */
#include "rules/special/chocolate/chocolate_blocker_card.h"

#include <fmt/core.h>

#include "rules/cards/wildcard.h"
#include "rules/special/chocolate/chocolate_module.h"
#include "rules/special/strict_color/strict_color_card.h"
#include "rules/special/suit/suit_card.h"

namespace rules {

ChocolateBlockerCard::ChocolateBlockerCard(CardId id, RankAndSuit face, rules::ActivationCondition condition)
    : RegularCardWithBlocker(id, CardType::ChocolateCard, face), condition(condition) {
  // A range check, so it relies on the supported conditions standing together in the enumeration,
  // from AnyHeart to AnyClub.
  if (condition < rules::ActivationCondition::AnyHeart || condition > rules::ActivationCondition::AnyClub) {
    throw base::InvalidDataError("Activation condition is currently not supported: " + base::TextOf(condition));
  }
}

bool ChocolateBlockerCard::IsTriggeredBy(CardRef card) const {
  // These cards are matched by colour, so a red one melts a hearts chocolate as well as a diamonds
  // one.
  if (Is<StrictColorCard>(card) || Is<SuitCard>(card)) return isBlockerActive && IsMetBy(condition, *ColorOf(card));
  const auto* regular = As<IRegularCard>(card);
  // A card that is not regular has no suit to compare and melts nothing here.
  return regular && IsTriggeredBy(regular->Suit());
}

bool ChocolateBlockerCard::CanBeActivated(const Tableau& tableau, const HoldSlot& holdSlot,
                                          CardRef lastDiscardedCard) const {
  return isBlockerActive ? Is<Wildcard>(lastDiscardedCard)
                         : RegularCard::CanBeActivated(tableau, holdSlot, lastDiscardedCard);
}

void ChocolateBlockerCard::Init(DuvedodozSimulator& simulator) {
  simulator.GetOrAddModule<ChocolateModule>();
}

std::string ChocolateBlockerCard::ToString() const {
  const std::string activatedBy = "Activated by " + base::TextOf(condition) + "; ";
  return fmt::format("ChocolateCard({}. Active={})", IdAndFace(activatedBy), isBlockerActive ? "True" : "False");
}

}  // namespace rules
