#pragma once

#include "hud/spots/booster_spot.h"
#include "rules/events/booster_events.h"
#include "rules/events/undo.h"

namespace hud {

// The spot of the wildcard, onto which any card can be played. A wildcard from the stock or the tableau lights up its
// targets too, but taps then go their usual way.
class MatWildcardController final : public BoosterSpot {
 public:
  void Init(rules::DuvedodozSimulator& simulator) override;
  board::CardMatLocation Location() const override { return board::CardMatLocation::WildcardSpot; }

 private:
  bool CanTake(const board::CardController& target) const override;
  bool IsWorthPointingOut(const rules::Cards& cardsLeftToWin) const override;
  void OnTapWhileActive(const engine::Ref<board::CardController>& found) override;
  void OnMatTapWhileActive() override;
  void AnnounceInPlace() override;
  void PlayCantMoveAnimation(board::CardController& card) override;
  void FollowTheTable() override;

  void OnPlayed(const rules::WildcardPlayedEvent& event);
  void OnPlayUndone(const rules::Undo<rules::WildcardPlayedEvent>& undo);
  void FollowStreak();
  void Deactivate();
  void TapTableau(const engine::Ref<board::CardController>& found);

  bool streakLacksOneCard = false;
};

}  // namespace hud
