#pragma once

#include <memory>
#include <optional>
#include <vector>

#include "board/cards/card_highlight.h"
#include "board/mat/mat_events.h"
#include "board/mat/mat_part.h"
#include "rules/cards/card.h"

namespace hud {

// A place on the counter where a booster lies ready as a card. Once played, the booster is active: it waits on the
// discard pile, the cards that it can take glow, and every tap on a card comes here.
// Fields: container (the spot; its scale is the card's size), source (where a new card sets out).
class BoosterSpot : public board::MatPart, public board::IMatSubController {
 public:
  static void Describe(base::Describing<BoosterSpot>& type);

  void Init(rules::DuvedodozSimulator& simulator) override;
  engine::Transform& ContentRoot() const override { return *container; }
  engine::Vec3 TargetPosition() const;
  engine::Vec3 SpawnPosition() const { return source->Position(); }
  void EnableContainer(bool enable) { container->Owner().SetActive(enable); }

  // The booster that was offered last, wherever it is now; absent once it is used up.
  engine::Ref<board::CardController> CurrentCard() const;
  bool IsActive() const { return isActive; }
  // Undoes the last move.
  void Interrupt();

  // Whether a tap on the bare mat puts an active booster back.
  bool AllowEmptyClickUndo = true;

 protected:
  virtual bool CanTake(const board::CardController& target) const = 0;
  // Whether the player, who has no move left, would be saved by this booster.
  virtual bool IsWorthPointingOut(const rules::Cards& cardsLeftToWin) const = 0;
  virtual void OnTapWhileActive(const engine::Ref<board::CardController>& found) = 0;
  virtual void OnMatTapWhileActive() = 0;
  virtual void AnnounceInPlace() = 0;
  virtual void PlayCantMoveAnimation(board::CardController& card) = 0;

  void Offer(const rules::CardPtr& card);
  void TakeBackOffer(const rules::CardPtr& card);
  void FlyToPile(const rules::CardPtr& card);
  void FlyBack(const rules::CardPtr& card);
  void SetActive(bool active);
  // Until the next call: the frames follow the table.
  void HighlightTargets() { highlightsTargets = true; }
  void StopHighlightingTargets();
  void CheckAndHighlightSelf();
  // After each move and each undo.
  virtual void FollowTheTable() = 0;

  bool IsOnTopOfPile(rules::CardRef card) const;
  const rules::CardPtr& Current() const { return current; }

  void OnLateUpdate(float seconds) override;
  void OnDestroyed() override;

 private:
  struct Frame {
    engine::Ref<board::CardController> card;
    std::unique_ptr<board::CardHighlight> highlight;
  };

  void FrameTargets();
  void OnTap(const board::RaycastTargetReceivedEvent& event);
  void OnMatTap(const board::MatClickedEvent& event);
  void OnCardLanded(const board::CardPushedToDiscardPileEvent& event);

  engine::Ref<engine::Transform> container;
  engine::Ref<engine::Transform> source;
  rules::CardPtr current;
  rules::Cards previous;
  std::vector<Frame> targetFrames;
  std::optional<board::CardHighlight> selfHighlight;
  bool isActive = false;
  bool highlightsTargets = false;
};

}  // namespace hud
