/*
 * Supplies the default activation rule and the text forms of cards, along with null-tolerant
 * helpers for asking about a blocker or printing a card.
 */
#include "rules/cards/card.h"

#include <fmt/core.h>

#include "rules/cards/regular_card.h"
#include "rules/table/tableau.h"

namespace rules {

bool ICard::CanBeActivated(const Tableau& tableau, const HoldSlot&, CardRef) const {
  return tableau.IsOnTop(*this);
}

std::string ICard::ToString() const {
  // The typeid of *this is that of the object's actual class, so subclasses that don't override
  // this still print their own name.
  return fmt::format("{} ({})", base::NameOf(typeid(*this)), id.ToString());
}

std::string IRegularCard::IdAndFace(std::string_view beforeFace) const {
  return fmt::format("{}; {}{} of {}", Id().ToString(), beforeFace, base::TextOf(face.Rank), base::TextOf(face.Suit));
}

bool HasActiveBlocker(CardRef card) {
  // Most blockers are regular cards, and the cast to those is much the cheaper.
  const IBlockerCard* blocker =
      Is<RegularCardWithBlocker>(card) ? As<RegularCardWithBlocker>(card) : As<IBlockerCard>(card);
  // The pointer is null for no card and for a card without a blocker, and both give false.
  return blocker && blocker->IsBlockerActive();
}

std::string TextOf(CardRef card) {
  return card ? card->ToString() : "";
}

}  // namespace rules
