#pragma once

#include "rules/modules/ticking_module.h"
#include "rules/special/shy/shy_blocker_card.h"

namespace rules {

// Switches the uncovered shy cards, and tells when one leaves the game.
class ShyModule final : public TickingModule<ShyBlockerCard> {
 public:
  explicit ShyModule(DuvedodozSimulator& simulator);

  void Start() override;

 private:
  void DoTick() override;
  void RefreshTicking() override;
  void WhenClearedTickerCard(const std::shared_ptr<ShyBlockerCard>& card) override;
  void WhenClearedTickerCardUndone(const std::shared_ptr<ShyBlockerCard>& card) override;
  void OnCardDestroyed(const CardDestroyedEvent& destroyed) override;
  void OnUndoCardDestroyed(const CardDestroyedEvent& destroyed) override;
};

}  // namespace rules
