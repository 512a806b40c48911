#pragma once

#include <functional>

#include "base/cancellation.h"
#include "board/mat/mat_events.h"
#include "contracts/session/control_events.h"
#include "framework/disposables.h"
#include "rules/economy/currency.h"
#include "ui/tooltips/tooltip.h"

namespace board {
class MatController;
}

namespace session {

class DuvedodozLogic;

// Turns taps and button presses into moves, from the first card until the level is won or given up.
class PlayerInput {
 public:
  PlayerInput(DuvedodozLogic& logic, board::MatController& mat);
  ~PlayerInput() { life.Cancel(); }

  // Once a frame. While the cheat is on, it makes a move.
  void Update();

 private:
  template <class Event>
  void On(void (PlayerInput::*handler)(const Event&));
  bool TakesMoves() const;

  void OnCardInTableauClicked(const board::CardInTableauClickedEvent& event);
  void OnCardInDeckClicked(const board::CardInDeckClickedEvent& event);
  void OnCardInDiscardPileClicked(const board::CardInDiscardPileClickedEvent& event);
  void OnHeldCardClicked(const board::CardInHoldClickedEvent& event);
  void OnHoldClicked(const UIHoldCardButtonClickedEvent& event);
  void OnWildcardClicked(const board::CardInWildcardSpotClickedEvent& event);
  void OnLollipopClicked(const board::CardInLollipopSpotClickedEvent& event);
  void OnUndoPressed(const UIUndoButtonPressedEvent& event);
  void OnBuyMoreCardsClicked(const BuyMoreCardsClickedEvent& event);
  void OnPostAdReward(const PostAdRewardEvent& event);

  // Before every move the board hears of all that the rules have done.
  rules::DuvedodozSimulator& BeginMove() const;
  // Makes the move at once if it is free or the player can pay, and answers true. Otherwise the player may first get
  // the coins. It is the move that takes them.
  bool WhenPaidFor(bool isFree, rules::Currency cost, ui::TooltipOrigin origin, std::function<void()> move);
  bool IsLollipopWaiting() const;
  bool IsBoosterOnDiscardPile() const;

  DuvedodozLogic& logic;
  rules::DuvedodozSimulator& simulator;
  board::MatController& mat;
  bool autoPlay = false;
  base::CancelSource life;
  framework::CompositeDisposable subscriptions;
};

}  // namespace session
