/*
 * Animates labels glyph by glyph from curves, by a count of visible characters, or with a clip
 * that hides its owner at the end. The character animator poses glyphs in the late update and
 * stops or starts over once the last visible one is through. The proxy also works in the late
 * update, while the transient text runs a routine.
 */
#include "ui/animation/animated_texts.h"

#include <cmath>

#include "engine/core/registry.h"
#include "engine/core/rest.h"
#include "engine/widgets/label.h"
#include "engine_support/animation/play_animation.h"

namespace ui {
namespace {

using namespace engine;

// Takes in control characters such as line breaks, as their codes lie below the space.
bool IsBlank(char32_t code) {
  return code <= U' ' || code == U'\u00A0';
}

}  // namespace

DESCRIBE(ScrivaneUICharacterAnimationSettings) {
  type.FIELD(CharacterAnimationDuration).FIELD(Loop).FIELD(IndexToStartDelay);
  type.FIELD(PositionXOffsetMultiplier).FIELD(NormalizedPositionOffsetX);
  type.FIELD(PositionYOffsetMultiplier).FIELD(NormalizedPositionOffsetY);
  type.FIELD(RotationMultiplier).FIELD(NormalizedRotation);
  // Both names lead to the same field.
  type.FIELD(Scale).Add<&ScrivaneUICharacterAnimationSettings::Scale>("NormalizedScale");
  type.FIELD(UpdateAlpha).FIELD(Alpha);
}
DATA_ASSET(ScrivaneUICharacterAnimationSettings);

DESCRIBE(ScrivaneUICharacterAnimator) {
  type.FIELD(text).FIELD(playAutomatically).FIELD(settings);
}
COMPONENT(ScrivaneUICharacterAnimator).Method<&ScrivaneUICharacterAnimator::Play>("Play");

// Also rewinds an animation in progress. The glyphs take their first pose at the next late update.
void ScrivaneUICharacterAnimator::Play() {
  isPlaying = true;
  currentAnimationTime = 0;
}

void ScrivaneUICharacterAnimator::OnEnabled() {
  if (playAutomatically) Play();
}

void ScrivaneUICharacterAnimator::OnLateUpdate(float seconds) {
  if (!isPlaying) return;
  // A looping animation has no end and would do this on every update.
  if (!settings->Loop) Rest::Disturb();
  currentAnimationTime += seconds;
  bool isAnyRunning = false;
  const std::span<Glyph> glyphs = text->Glyphs();
  for (size_t i = 0; i < glyphs.size(); ++i) {
    if (IsBlank(glyphs[i].code)) continue;
    const float delay = settings->IndexToStartDelay.At(static_cast<float>(i));
    // With a delay of 0.2, a duration of 0.5 and 0.45 elapsed, this gives 0.5. It is negative
    // before the delay and above 1 after the end, and the curves are read there too.
    const float time = (currentAnimationTime - delay) / settings->CharacterAnimationDuration;
    Pose(glyphs[i], time);
    isAnyRunning |= time < 1;
  }
  if (isAnyRunning) return;
  currentAnimationTime = 0;
  // Settled before the event, so that a handler can call Play again without having it undone.
  isPlaying = settings->Loop;
  if (!isPlaying) AnimationCompleted.Emit();
}

void ScrivaneUICharacterAnimator::Pose(Glyph& glyph, float time) const {
  glyph.offset = {settings->NormalizedPositionOffsetX.At(time) * settings->PositionXOffsetMultiplier,
                  settings->NormalizedPositionOffsetY.At(time) * settings->PositionYOffsetMultiplier};
  glyph.angle = settings->NormalizedRotation.At(time) * settings->RotationMultiplier;
  glyph.scale = settings->Scale.At(time);
  // Cut down to whole steps of 1/255: 0.5 becomes 127/255.
  if (settings->UpdateAlpha) glyph.tint.a = std::trunc(Clamp01(settings->Alpha.At(time)) * 255) / 255;
}

DESCRIBE(ScrivaneAnimationProxy) {
  type.FIELD(target).FIELD(maxVisibleCharacters);
}
COMPONENT(ScrivaneAnimationProxy);

void ScrivaneAnimationProxy::OnLateUpdate(float /*seconds*/) {
  // Copied on each late update, so a change to the field needs no call to reach the label.
  target->SetVisibleCharacters(maxVisibleCharacters);
}

DESCRIBE(TransientAnimatedText) {
  type.FIELD(animationInstance).FIELD(clip).FIELD(label);
}
COMPONENT(TransientAnimatedText);

void TransientAnimatedText::OnCreated() {
  Owner().SetActive(false);
}

void TransientAnimatedText::Show(std::string_view text) {
  Owner().SetActive(true);
  label->SetText(text);
  Start(PlayAndHide());
}

base::Routine TransientAnimatedText::PlayAndHide() {
  co_yield std::make_shared<engine_support::PlayAnimation>(animationInstance, Key(clip));
  Owner().SetActive(false);
}

}  // namespace ui
