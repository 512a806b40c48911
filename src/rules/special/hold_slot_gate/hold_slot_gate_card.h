#pragma once

#include "rules/cards/activation_condition.h"
#include "rules/cards/card.h"
#include "rules/events/special_card_events.h"

namespace rules {

// A bar across cards, which is open only while the hold slot holds a card of its colour. It is never played.
class HoldSlotGateCard final : public ICard, public IBlockerCard {
 public:
  static constexpr CardTypes types{CardType::HoldSlotGateCard};
  static constexpr float gateHeight = 4;
  static constexpr float ringWidth = 2;

  HoldSlotGateCard(CardId id, rules::ActivationCondition condition, int additionalData)
      : ICard(id, CardType::HoldSlotGateCard), condition(condition), isBig(additionalData > 0) {}

  static constexpr float GetGateWidth(bool isBig) { return isBig ? 12.6f : 7.5f; }
  static constexpr framework::Size2D GetHoldSlotGateSize(bool isBig) {
    return {GetGateWidth(isBig) + 2 * ringWidth, gateHeight};
  }
  bool IsBig() const { return isBig; }
  float GateWidth() const { return GetGateWidth(isBig); }
  framework::Size2D Size() const { return GetHoldSlotGateSize(isBig); }

  rules::ActivationCondition ActivationCondition() const { return condition; }
  // A wildcard matches every gate.
  bool CardMatchesColor(CardRef card) const;
  HoldSlotGateState State() const { return state; }
  // What its module will set when it next looks.
  HoldSlotGateState DueState(const Tableau& tableau, const HoldSlot& holdSlot) const;
  void SetCardState(HoldSlotGateState value) { state = value; }

  bool IsBlockerActive() const override { return state == HoldSlotGateState::Locked; }
  bool IsCovering() const override { return IsBlockerActive(); }
  bool CanBeActivated(const Tableau&, const HoldSlot&, CardRef) const override { return false; }
  void SetForceFaceUpOnce(bool) override {}
  void Init(DuvedodozSimulator& simulator) override;

 private:
  rules::ActivationCondition condition;
  bool isBig;
  HoldSlotGateState state = HoldSlotGateState::Inactive;
};

// The cards that would come free under the gates if this card were held.
Cards GetClearableCardsUnderHoldSlotGates(const Tableau& tableau, CardRef cardToHold);

}  // namespace rules
