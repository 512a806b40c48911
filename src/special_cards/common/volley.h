#pragma once

#include <vector>

#include "rules/cards/card.h"
#include "special_cards/common/event_hold.h"

namespace board {
class MatController;
}

namespace special_cards {

// A hold for a card that hits others one by one. Each hit lets the events through as far as the one that tells what
// became of its target, so that every card leaves the board when it is seen to be hit.
class Volley {
 public:
  explicit Volley(engine::Component& owner) : hold(owner) {}

  void Begin(board::MatController& onMat, rules::CardPtr shooter, HoldActions holdActions);
  // The card, and the one that is linked to it and goes with it.
  rules::Cards StruckWith(const rules::CardPtr& target) const;
  // The events arrive inside these two calls.
  void Hit(const rules::CardPtr& target);
  void End();
  // False also when the events have run ahead, and what is left to hit has long been shown.
  bool IsUnderWay() const;

 private:
  void OnBlockerHit(rules::CardRef blocker, rules::CardRef trigger);
  void OnOutcome(rules::CardRef card);

  EventHold hold;
  HoldActions actions;
  engine::Ref<board::MatController> mat;
  rules::CardPtr source;
  rules::Cards awaited;
  std::vector<base::Subscription> subscriptions;
};

}  // namespace special_cards
