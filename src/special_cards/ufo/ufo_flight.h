#pragma once

#include <deque>
#include <string>

#include "board/mat/mat_part.h"
#include "rules/events/special_card_events.h"
#include "special_cards/common/volley.h"

namespace engine {
class Timeline;
}

namespace special_cards {

// One saucer at work: it takes off by its timeline, shoots its targets one after the other, turns a circle and leaves.
// It destroys itself. Fields: timeline, dummy (the saucer), cardElectricityArcTemplet, cardDestroyVfxTemplet.
class UfoFlight final : public board::MatComponent {
 public:
  static void Describe(base::Describing<UfoFlight>& type);

  void TakeOff(const rules::UfoActivatingEvent& event);
  // When it leaves the booster card.
  float PopTime() const;
  // The remaining targets burst at once, and it leaves.
  void FastForward();
  void Undo();

 private:
  void OnDisabled() override { volley.End(); }
  void OnCheck(engine::Problems& problems) const override;

  base::Routine MoveAndShoot();
  base::Routine Shoot(rules::CardPtr card);
  base::Routine MoveOutAndCleanup();
  base::Routine MoveToTarget(engine::Vec3 end, float speed);
  base::Routine AnimateCircularMovement();
  engine::Vec3 GetFiringPosition(engine::Vec3 target) const;
  void Burst(const rules::CardPtr& card);
  void Interrupt();

  engine::Ref<engine::Timeline> timeline;
  engine::Ref<engine::Transform> dummy;
  std::string cardElectricityArcTemplet;
  std::string cardDestroyVfxTemplet;

  rules::UfoActivatingEvent activation;
  std::deque<rules::CardPtr> targets;
  engine::Ref<engine::SceneObject> arc;
  Volley volley{*this};
  bool isLeaving = false;
};

}  // namespace special_cards
