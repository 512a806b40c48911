#pragma once

#include "rules/cards/regular_card.h"

namespace rules {

// Hides and shows itself in turns while it is uncovered. A wildcard or a blast that finds it hidden ends that for good.
class ShyBlockerCard final : public RegularCardWithBlocker {
 public:
  static constexpr CardTypes types{CardType::ShyCard};

  ShyBlockerCard(CardId id, RankAndSuit face, int shyState)
      : RegularCardWithBlocker(id, CardType::ShyCard, face), isShy(shyState > 0) {}

  bool IsBlockerActiveIgnoringDispel() const { return isShy; }
  bool IsDispelled() const { return isDispelled; }
  void Dispel();
  void UndoDispel();
  bool IsTicking() const { return isTicking; }
  void SetTicking(bool value) { isTicking = value && !isDispelled; }
  bool IsCleared() const { return isCleared; }
  void SetCleared(bool value) { isCleared = value; }

  bool IsBlockerActive() const override { return isShy && !isDispelled; }
  void Trigger() override { isShy = !isShy; }
  void UndoTrigger() override { isShy = !isShy; }
  bool CanBeActivated(const Tableau& tableau, const HoldSlot& holdSlot, CardRef lastDiscardedCard) const override;
  void Init(DuvedodozSimulator& simulator) override;
  std::string ToString() const override;

 private:
  bool isShy;
  bool isTicking = false;
  bool isCleared = false;
  bool isDispelled = false;
};

}  // namespace rules
