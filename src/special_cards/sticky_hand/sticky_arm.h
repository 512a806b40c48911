#pragma once

#include <functional>
#include <string>

#include "board/cards/card_controller.h"
#include "board/mat/mat_part.h"
#include "special_cards/common/event_hold.h"

namespace engine {
class Animator;
}

namespace special_cards {

class Beam;

// The hand at work. It shoots out of the discard pile to the other card and drags it along, if that comes; the events
// wait for it. It outlasts its own card, which is soon covered, and destroys itself.
// Fields: arm, handAnimator, burstVfxTemplet, grabDuration.
class StickyArm final : public board::MatComponent {
 public:
  static void Describe(base::Describing<StickyArm>& type);

  // The call comes when the hand leaves its card, also in a show that is skipped.
  void Grab(board::CardController& stickyCard, board::CardController& otherCard, std::function<void()> onHandLeaves);

 private:
  void OnDisabled() override { hold.Release(); }

  base::Routine Activate(engine::Ref<board::CardController> stickyCard, engine::Ref<board::CardController> otherCard);
  base::Routine Pull(engine::Ref<board::CardController> otherCard);
  void HoldEvents();
  void LeaveCard();
  void End();

  engine::Ref<Beam> arm;
  engine::Ref<engine::Animator> handAnimator;
  std::string burstVfxTemplet;
  float grabDuration = 1;

  std::function<void()> handLeaves;
  EventHold hold{*this};
};

}  // namespace special_cards
