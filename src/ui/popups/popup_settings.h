/*
 * Four flags passed around by value: the static methods give starting points, and each const
 * method returns a new value and leaves its own object as it was, so calls can be chained.
 */
#pragma once

namespace ui {

// How the frame around a popup behaves: `PopupSettings::Default().WithAutoCloseOnBackground()`.
struct PopupSettings {
  static constexpr PopupSettings Default() { return {}; }
  static constexpr PopupSettings WithNoOverlayAndNotAnimated() { return {false, false, false, false}; }

  constexpr PopupSettings WithAutoCloseOnBackground() const { return {BackgroundOverlay, true, AnimateIn, AnimateOut}; }
  constexpr PopupSettings WithNoAnimations() const {
    return {BackgroundOverlay, AutoCloseOnBackgroundClick, false, false};
  }
  constexpr PopupSettings WithNoAnimateOut() const {
    return {BackgroundOverlay, AutoCloseOnBackgroundClick, true, false};
  }
  // Drops the background click together with the overlay, whatever was set before.
  constexpr PopupSettings WithNoOverlay() const { return {false, false, AnimateIn, AnimateOut}; }

  bool BackgroundOverlay = true;
  bool AutoCloseOnBackgroundClick = false;
  bool AnimateIn = true;
  bool AnimateOut = true;
};

}  // namespace ui
