#pragma once

#include "special_cards/common/special_card_controller.h"

namespace special_cards {

// Shows a card that carries a blocker. Each trigger in the rules, and each undo of one, arrives here once.
class BlockerCardController : public SpecialCardController {
 public:
  static void Describe(base::Describing<BlockerCardController>& type);

  // Both put their flow on the card's queue. The trigger card may be null.
  virtual void TriggerBlockerOnce(const rules::CardPtr& triggerCard);
  virtual void UndoTriggerBlockerOnce();

  // An InvalidCastError without a blocker card.
  bool IsBlockerActive() const;
  // An active blocker only explains itself.
  void TriggerCannotPlayACard() override;

 protected:
  virtual base::Routine TriggerBlockerFlow() { co_return; }
  virtual base::Routine UndoTriggerBlockerFlow() { co_return; }
};

template <class T>
using BlockerCardControllerOf = board::CardControllerOf<T, BlockerCardController>;

}  // namespace special_cards
