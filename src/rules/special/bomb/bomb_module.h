#pragma once

#include "rules/modules/ticking_module.h"
#include "rules/special/bomb/bomb_card.h"

namespace rules {

// Counts the uncovered bombs down, sets them off, and warns of the stock cards that they threaten.
class BombModule final : public TickingModule<BombCard> {
 public:
  explicit BombModule(DuvedodozSimulator& simulator);

  void Start() override;

 private:
  void DoTick() override;
  void RefreshTicking() override;
  void WhenClearedTickerCard(const std::shared_ptr<BombCard>& bomb) override;
  void WhenClearedTickerCardUndone(const std::shared_ptr<BombCard>& bomb) override;
  void OnCardCleared(const RegularCardClearedEvent& cleared) override;
  void OnCardDestroyed(const CardDestroyedEvent& destroyed) override;
  void OnUndoCardDestroyed(const CardDestroyedEvent& destroyed) override;
  void OnCardsAddedToStockpile(const CardsAddedToStockPileEvent& added);
  void ExplodeDueBombs();
  void WarnStockpile();

  // From the clear of a sticky hand until it has chosen its second card.
  bool delayActivation = false;
};

}  // namespace rules
