#pragma once

#include <memory>
#include <string>
#include <vector>

#include "base/enum.h"
#include "engine/core/object.h"
#include "engine_support/coroutines/coroutine.h"
#include "engine_support/screen/screen_position.h"
#include "framework/localized_string.h"

namespace engine_support {
class TutorialTextView;
}  // namespace engine_support

namespace ui {

ENUM(TextHintScreenPos, Right = 0, Left = 1, Top = 2, Bottom = 3, NextToHost = 4, NextToHostRight = 5);

// A tutorial's text box, for no longer than this lives. It takes no touches.
class TextHint {
 public:
  using ScreenPos = TextHintScreenPos;
  static constexpr float usualGap = 70;

  // The text is localized already.
  TextHint(std::string text, ScreenPos screenPos);
  TextHint(const TextHint&) = delete;
  ~TextHint();

  // The confirm mark asks for a tap; the reskin is the look of a popup.
  void Show(bool showConfirm = false, bool useReskin = false);
  void Hide();
  // Whether the confirm mark is seen. It keeps its room.
  void ShowThatATapCounts(bool counts);
  // Moves the box as little as it takes to cover none of these parts of the screen, with that many units of the canvas
  // between, and as few as possible of the others. If there is no such place, it stays and answers false.
  bool KeepClearOf(const std::vector<engine_support::UiRect>& things, float gap = usualGap,
                   const std::vector<engine_support::UiRect>& others = {});

 private:
  std::string text;
  ScreenPos screenPos;
  engine::Ref<engine_support::TutorialTextView> instance;
};

// Shows a hint until it is stopped:
//
//   co_yield WaitForAny(ShowTutorialTextAndWaitCoroutine(text, TextHint::ScreenPos::Top), WaitForEvent<Undone>());
class ShowTutorialTextAndWaitCoroutine final : public engine_support::Coroutine {
 public:
  ShowTutorialTextAndWaitCoroutine(const framework::LocalizedString& text, TextHint::ScreenPos screenPos,
                                   bool showConfirm = false, bool useReskin = false)
      : textHint(std::make_unique<TextHint>(text.Value, screenPos)), showConfirm(showConfirm), useReskin(useReskin) {}

 private:
  void OnStart() override { textHint->Show(showConfirm, useReskin); }
  void OnStop() override { textHint->Hide(); }

  std::unique_ptr<TextHint> textHint;
  bool showConfirm;
  bool useReskin;
};

}  // namespace ui
