#pragma once

// What the controls of a level ask of the session and tell each other. Taps on cards are in board/mat/mat_events.h.

#include <cstdint>
#include <functional>

namespace session {

struct UIUndoButtonPressedEvent {};
struct UIHoldCardButtonClickedEvent {};

struct BuyMoreCardsClickedEvent {
  std::function<void()> OnCardsBoughtAction = {};
};

// An ad for more cards was watched.
struct PostAdRewardEvent {
  int32_t EgpMoreCardsAmount = 0;
  std::function<void()> OnCardsAddedAction = {};
};

// Both only ask the player whether to give up. Once the level is won or has ended they are ignored.
struct EndGameRequestedEvent {};
struct RetryLevelRequestedEvent {};

// The hold button was pressed while the slot is disabled.
struct UIHoldSlotSquatterOnClickEvent {};
// The hold or undo button was pressed while its input is blocked.
struct UIInputBlockedEvent {};

// The spot has a card ready.
struct WildCardInPlaceEvent {};
struct LollipopInPlaceEvent {};

struct SettingsPopupEnabledEvent {
  bool Enabled = false;
};

struct CheatWinGameEvent {};
struct CheatLoseGameEvent {};
// Flips automatic play, whatever it says.
struct CheatEnableAutoPlayEvent {
  bool Enabled = true;
};

// A solver stands by in the level scene.
struct LiveSolverStartedEvent {};
// Switches its suggestions on, or flips them.
struct LiveSolverActivateEvent {
  bool Toggle = false;
};

}  // namespace session
