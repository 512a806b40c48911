#pragma once

#include "rules/addons/addon.h"
#include "rules/cards/regular_card.h"
#include "rules/special/strict_color/strict_color_card.h"

namespace rules {

class LinkedCardsModule;

// One of a pair. It can be played only while both are uncovered, and takes the other along.
class LinkedBlockerCard : public RegularCardWithBlocker {
 public:
  static constexpr CardTypes types{CardType::LinkedCard, CardType::StrictColorLinkedCard};

  LinkedBlockerCard(CardId id, RankAndSuit face, int linkId, CardType type = CardType::LinkedCard)
      : RegularCardWithBlocker(id, type, face), linkId(linkId) {}

  int LinkId() const { return linkId; }
  // The first card carries the chain, as its addon.
  bool IsFirstCardInLink() const;
  // Null when there is none.
  std::shared_ptr<LinkedBlockerCard> GetConnectedCard(bool alsoLookInClearedCards) const;
  bool IsConnectedCardOnTop() const;

  // Also true once the pair has left the tableau.
  bool IsBlockerActive() const override;
  void Init(DuvedodozSimulator& simulator) override;
  std::string ToString() const override { return "LinkedCard(" + IdAndFace() + ")"; }

 private:
  int linkId;
  std::weak_ptr<LinkedCardsModule> module;
};

class StrictColorLinkedBlockerCard final : public LinkedBlockerCard {
 public:
  static constexpr CardTypes types{CardType::StrictColorLinkedCard};

  StrictColorLinkedBlockerCard(CardId id, SuitColor color, CardRank rank, int linkId)
      : LinkedBlockerCard(id, {rank, GetCardSuitForColor(color)}, linkId, CardType::StrictColorLinkedCard) {}

  std::string ToString() const override;
};

// The chain between two linked cards.
class LinkedCardAddon final : public IAddon {
 public:
  LinkedCardAddon(const std::shared_ptr<LinkedBlockerCard>& currentCard,
                  const std::shared_ptr<LinkedBlockerCard>& connectedCard);

  std::shared_ptr<LinkedBlockerCard> CurrentCard() const { return currentCard.lock(); }
  std::shared_ptr<LinkedBlockerCard> ConnectedCard() const { return connectedCard.lock(); }
  AddonType Type() const override { return type; }
  std::shared_ptr<IAddon> Clone() const override {
    return std::make_shared<LinkedCardAddon>(CurrentCard(), ConnectedCard());
  }

 private:
  std::weak_ptr<LinkedBlockerCard> currentCard;
  std::weak_ptr<LinkedBlockerCard> connectedCard;
  AddonType type = AddonType::LinkedCard;
};

inline bool IsBlockedLinkedCard(CardRef card) {
  return Is<LinkedBlockerCard>(card) && As<LinkedBlockerCard>(card)->IsBlockerActive();
}

}  // namespace rules
