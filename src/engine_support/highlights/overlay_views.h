#pragma once

#include <functional>
#include <optional>
#include <string>

#include "base/enum.h"
#include "contracts/audio/audio_event_id.h"
#include "engine/animation/tween.h"
#include "engine_support/screen/screen_position.h"

namespace engine {
class Button;
class Label;
}  // namespace engine

namespace engine_support {

// Covers the screen with four strips around a rectangle.
class CutOutView : public engine::Component {
 public:
  static void Describe(base::Describing<CutOutView>& type);

  // In screen pixels; it may reach beyond the screen.
  void Highlight(const UiRect& rect);

 protected:
  engine::Ref<engine::CanvasGroup> canvasGroup;

 private:
  engine::Ref<engine::UiTransform> topImage;
  engine::Ref<engine::UiTransform> leftImage;
  engine::Ref<engine::UiTransform> centerImage;
  engine::Ref<engine::UiTransform> rightImage;
  engine::Ref<engine::UiTransform> bottomImage;
};

ENUM(HighlightType, Circle, Rect);

// Dims all but one place, and lets every touch through. Fields: transitionTime, alpha.
class TutorialHighlightView final : public CutOutView {
 public:
  static void Describe(base::Describing<TutorialHighlightView>& type);
  // From its template, which it releases when it is destroyed.
  static engine::Ref<TutorialHighlightView> Create(HighlightType type);

  // Fades in or out.
  void Show(bool visible, std::function<void()> onComplete = {});

 private:
  float transitionTime = 0.5f;
  float alpha = 0.9f;
  engine::Tween fade;
};

// Unseen, it catches every touch outside its hole.
class InputBlockView final : public CutOutView {
 public:
  static void Describe(base::Describing<InputBlockView>& type);
  // From its template, which it releases when it is destroyed. It blocks the whole screen.
  static engine::Ref<InputBlockView> Create();

  // Closes the hole.
  void Show();
  // Until the next blocked click, and in place of an earlier view's.
  void ShowClickInfoText(std::string_view text);
  // To the right of the lower middle, for where something stands there.
  void MoveClickInfoTextAside();

  std::function<void()> OnClick;

 private:
  void OnBlockedClick();

  engine::Ref<engine::Button> clickButton;
  engine::Ref<engine::Label> clickInfoLabel;
};

// A tutorial's speech bubble. Fields: PopupShownSound and PopupHideSound (in place of the usual cues), NoAudio.
class TutorialTextView final : public engine::Component {
 public:
  static void Describe(base::Describing<TutorialTextView>& type);

  void Show(std::string_view text);
  void ShowConfirm();
  // The confirm mark keeps its room.
  void ShowThatATapCounts(bool counts);
  void HideAndDestroy() { Owner().Destroy(); }

  audio::SoundEventReference PopupShownSound;
  audio::SoundEventReference PopupHideSound;
  bool NoAudio = false;

 private:
  engine::Ref<engine::Label> label;
  engine::OptionalRef<engine::CanvasGroup> confirm;
};

}  // namespace engine_support
