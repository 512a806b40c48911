#pragma once

#include "player_data/settings/special_card_settings.h"
#include "rules/special/moving_lock/moving_lock_blocker_card.h"
#include "special_cards/common/blocker_card_controller.h"

namespace engine {
class SpriteRenderer;
}

namespace special_cards {

// A card on which its group's lock may come to stand has jelly of that colour at its foot.
// Fields: jelly, movingLockSettings.
class MovingLockCardController final : public BlockerCardControllerOf<rules::MovingLockBlockerCard> {
 public:
  static void Describe(base::Describing<MovingLockCardController>& type);

  // The big suit gives way only while the lock is seen to stand there.
  void SetCarriesLock(bool carries);
  void TriggerCannotPlayACard() override;

 private:
  void OnActivate() override;
  void FollowRules() override;
  void LayOutFace();

  engine::Ref<engine::SpriteRenderer> jelly;
  player_data::MovingLockSettings movingLockSettings;
  bool carriesLock = false;
};

}  // namespace special_cards
