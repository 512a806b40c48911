#pragma once

#include "rules/addons/bomb_addon.h"
#include "rules/cards/card.h"
#include "rules/level/multi_lock_requisite.h"

namespace rules {

// Opens by itself once cards of all the suits and ranks that it asks for were cleared while it lay face up.
class MultiLockCard : public IFlippableCard {
 public:
  static constexpr CardTypes types{CardType::MultiLockCard, CardType::MultiLockCardWithBomb};

  MultiLockCard(CardId id, std::vector<MultiLockRequisite> requisites, CardType type = CardType::MultiLockCard)
      : IFlippableCard(id, type), requisites(std::move(requisites)) {}

  const std::vector<MultiLockRequisite>& CardRequisites() const { return requisites; }
  bool AreAllRequisitesMet() const;

  bool CanBeActivated(const Tableau&, const HoldSlot&, CardRef) const override { return false; }
  void Init(DuvedodozSimulator& simulator) override;

 protected:
  virtual void OnNoNewRequisitesMet() {}

 private:
  void OnCleared(DuvedodozSimulator& simulator, const IRegularCard& card);
  void OnClearUndone(DuvedodozSimulator& simulator, const IRegularCard& card);

  std::vector<MultiLockRequisite> requisites;
};

// Its bomb ticks with every clear that meets none of its requisites.
class MultiLockCardWithBomb final : public MultiLockCard {
 public:
  static constexpr CardTypes types{CardType::MultiLockCardWithBomb};

  MultiLockCardWithBomb(CardId id, int turnsToExplode, int penaltyCards, std::vector<MultiLockRequisite> requisites);

  // Null when the level has put another addon in its place.
  BombAddon* Bomb() const { return dynamic_cast<BombAddon*>(Addon().get()); }

 private:
  void OnNoNewRequisitesMet() override;
};

}  // namespace rules
