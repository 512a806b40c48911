#pragma once

#include <string>

#include "contracts/session/level_views.h"
#include "hud/spots/booster_spot.h"
#include "rules/events/booster_events.h"
#include "rules/events/undo.h"

namespace hud {

// The spot of the lollipop hammer, which smashes a card. The game's events wait until it has hit.
// Fields: lollipopSlamAnimationPath (a timeline whose first marker is the hit), hammerHitVfxPath.
class MatLollipopController final : public BoosterSpot, public session::ILollipopSpot {
 public:
  static void Describe(base::Describing<MatLollipopController>& type);

  void Init(rules::DuvedodozSimulator& simulator) override;
  board::CardMatLocation Location() const override { return board::CardMatLocation::LollipopSpot; }
  bool LollipopActive() const { return IsActive(); }
  void CancelLollipop() override;

 private:
  bool CanTake(const board::CardController& target) const override;
  bool IsWorthPointingOut(const rules::Cards& cardsLeftToWin) const override;
  void OnTapWhileActive(const engine::Ref<board::CardController>& found) override;
  void OnMatTapWhileActive() override;
  void AnnounceInPlace() override;
  void PlayCantMoveAnimation(board::CardController& card) override;
  void FollowTheTable() override;

  void OnPlayed(const rules::LollipopCardPlayedEvent& event);
  void OnPlayUndone(const rules::Undo<rules::LollipopCardPlayedEvent>& undo);
  void OnUsed(const rules::LollipopCardUsedEvent& event);
  base::Routine AwaitHit(float seconds, rules::CardPtr target, base::Subscription hold);
  void ShowHitOnPartner(rules::CardRef target);

  std::string lollipopSlamAnimationPath;
  std::string hammerHitVfxPath;
};

}  // namespace hud
