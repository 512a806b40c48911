#pragma once

#include "board/mat/mat_part.h"
#include "engine/math/vectors.h"
#include "rules/cards/card.h"

namespace engine {
class Animator;
}

namespace special_cards {

// On a card that leaves by a clip of its own, "Clear". Field: animator.
class SpecialCardAnimator : public engine::Component {
 public:
  static void Describe(base::Describing<SpecialCardAnimator>& type);

  void PlayClearCardAnimation();

 protected:
  void OnCheck(engine::Problems& problems) const override;

 private:
  engine::Ref<engine::Animator> animator;
};

// The base of the mat's parts for the cards that never reach the discard pile: they vanish where they lie, and an undo
// drops them back in. Fields: cardAppearStartOffset, fallDuration.
class SpecialCardModuleControllerBase : public board::MatPart {
 public:
  static constexpr float removalSeconds = 3;

  static void Describe(base::Describing<SpecialCardModuleControllerBase>& type);

  void Init(rules::DuvedodozSimulator& /*simulator*/) override { AddEventListeners(); }

 protected:
  // Use Listen: it ends by itself.
  virtual void AddEventListeners() = 0;

  // The mat forgets the card at once; its object stays for its SpecialCardAnimator.
  void PlaySpecialCardRemovalAnimation(rules::CardRef card);
  // With a new object, which can't be tapped until it has landed.
  void PlayUndoCardRemovalAnimation(const rules::CardPtr& card);

 private:
  engine::Vec3 cardAppearStartOffset{0, 40, 0};
  float fallDuration = 0.5f;
};

}  // namespace special_cards
