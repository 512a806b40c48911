#pragma once

#include "rules/cards/card.h"
#include "rules/cards/clearing_rule.h"

namespace rules {

// The plain playing card, and the base of the special cards that have a rank and a suit.
class RegularCard : public IRegularCard {
 public:
  RegularCard(CardId id, RankAndSuit face) : IRegularCard(id, CardType::RegularCard, face) {}

  void SetRank(CardRank rank) { SetFace({rank, Suit()}); }
  void SetSuit(CardSuit suit) { SetFace({Rank(), suit}); }

  bool CanBeActivated(const Tableau& tableau, const HoldSlot& holdSlot, CardRef lastDiscardedCard) const override {
    return IsFacingUp() && IsOnTopAndFits(*this, tableau, holdSlot, lastDiscardedCard);
  }
  std::string ToString() const override { return "RegularCard(" + IdAndFace() + ")"; }

 protected:
  using IRegularCard::IRegularCard;
};

// A regular card that cannot be played while its blocker is active, unless its class says otherwise.
class RegularCardWithBlocker : public RegularCard, public IBlockerCard {
 public:
  static constexpr CardTypes types{CardType::LiquoriceCard, CardType::ChocolateCard,  CardType::ConveyorCard,
                                   CardType::LinkedCard,    CardType::MovingLockCard, CardType::FlyingCard,
                                   CardType::BombCard,      CardType::ShyCard,        CardType::StrictColorLinkedCard,
                                   CardType::ShifterCard};

  bool CanBeActivated(const Tableau& tableau, const HoldSlot& holdSlot, CardRef lastDiscardedCard) const override {
    return RegularCard::CanBeActivated(tableau, holdSlot, lastDiscardedCard) && !IsBlockerActive();
  }

 protected:
  using RegularCard::RegularCard;
};

}  // namespace rules
