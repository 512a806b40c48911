#pragma once

#include <optional>
#include <set>
#include <vector>

#include "board/mat/mat_events.h"
#include "board/mat/mat_part.h"
#include "engine/math/vectors.h"
#include "rules/cards/card_type.h"
#include "rules/cards/rank_and_suit.h"

namespace board {

// Turns taps on the board into the events of mat_events.h. A tap on a control of the HUD is none of its business.
class MatCursorController : public MatComponent {
 public:
  // The next frame's input is ignored.
  void Init();

  bool AllowInput() const { return !lockAllInput; }
  void LockAllInput(bool value) { lockAllInput = value; }

  // While set, a tapped card is only announced by a RaycastTargetReceivedEvent, whatever is locked.
  bool ForwardRaycastTarget() const { return forwardRaycastTarget; }
  void SetForwardRaycastTarget(bool value) { forwardRaycastTarget = value; }

  // A tap on a locked card is answered by a CardClickInputBlockedEvent.
  void LockCardLocationInput(CardMatLocation location, bool value);
  void LockAllCardLocations() { LockAllCardLocationsExcept({}); }
  void LockAllCardLocationsExcept(const std::vector<CardMatLocation>& unlockedLocations);
  void UnlockAllCardLocationInput() { lockedLocations.clear(); }
  void LockCardTypeInput(rules::CardType type, bool value);
  void LockAllCardsExceptType(rules::CardType targetType);
  void UnlockAllCardTypes() { lockedCardTypes.clear(); }
  void LockAllCardsExceptRank(rules::CardRank targetRank);
  void UnlockAllCardRanks() { lockedCardRanks.clear(); }
  bool IsLocationLocked(CardMatLocation location) const { return lockedLocations.contains(location); }
  bool IsCardTypeLocked(rules::CardType type) const { return lockedCardTypes.contains(type); }
  bool IsCardRankLocked(rules::CardRank rank) const { return lockedCardRanks.contains(rank); }

  // Taps that point of the screen, and answers the card that was clicked.
  engine::Ref<CardController> RaycastMat(bool mouseDown, engine::Vec2 mousePosition);
  // The card that a tap there would reach.
  engine::Ref<CardController> CardAt(engine::Vec2 screenPoint) const;
  // A point of the screen at which a tap reaches the card: its middle, unless that is covered.
  std::optional<engine::Vec2> PointOn(const CardController& card) const;

 protected:
  void OnCreated() override;
  void OnUpdate(float seconds) override;

 private:
  engine::Ref<CardController> Tap(bool mouseDown, engine::Vec2 position);
  bool MayBecomeAMove(const CardController& tapped) const;
  bool IsLocked(const CardController& controller) const;
  void HandleRaycastTarget(bool mouseDown, const engine::Ref<CardController>& controller);

  std::set<CardMatLocation> lockedLocations;
  std::set<rules::CardType> lockedCardTypes;
  std::set<rules::CardRank> lockedCardRanks;
  bool cardInteractionOnTapDown = true;
  bool isFirstFrame = false;
  bool hasGameStarted = false;
  bool lockAllInput = false;
  bool forwardRaycastTarget = false;
};

}  // namespace board
