/*
 * Chooses and plays the gum machine's clips. AnimationOnOpening turns the progress into an
 * animation, and ClipOf turns that into a clip's name. The controller remembers what it played
 * last, so that stopping can leave the machine with the right fill.
 */
#include "features/bubblegum/bubblegum_machine.h"

#include <array>

#include "contracts/audio/audio_events.h"
#include "engine/animation/clip_player.h"
#include "engine/animation/tween.h"
#include "engine/canvas/canvas.h"
#include "engine/core/registry.h"

namespace bubblegum {
namespace {

using enum BubblegumMachineAnimation;

constexpr float fadeSeconds = 0.3f;

// The names stand in the order of the enum, whose value is the index: FullToAlmostFull is 4 and
// gives anim_bubblegum_2to1. A new animation needs its name at the same place.
std::string_view ClipOf(BubblegumMachineAnimation animation) {
  constexpr std::array names{"anim_bubblegum_idle_2",     "anim_bubblegum_idle_1", "anim_bubblegum_idle_0",
                             "anim_bubblegum_idle_empty", "anim_bubblegum_2to1",   "anim_bubblegum_1to0",
                             "anim_bubblegum_0toempty",   "anim_bubblegum_2_run",  "anim_bubblegum_1_run",
                             "anim_bubblegum_0_run"};
  return names.at(static_cast<size_t>(animation));
}

}  // namespace

// With no chest reached, isLatestClaimed is not looked at. An unclaimed chest goes before a
// changed total, and a count above 1 is treated as 2.
BubblegumMachineAnimation AnimationOnOpening(int32_t reachedMilestones, bool isLatestClaimed, bool hasTotalChanged) {
  if (reachedMilestones == 0) return hasTotalChanged ? FullAnimation : IdleFull;
  const bool isFirst = reachedMilestones == 1;
  if (!isLatestClaimed) return isFirst ? FullToAlmostFull : AlmostFullToAlmostEmpty;
  if (hasTotalChanged) return isFirst ? AlmostFullAnimation : AlmostEmptyAnimation;
  return isFirst ? IdleAlmostFull : IdleAlmostEmpty;
}

DESCRIBE(BubblegumMachineController) {
  type.FIELD(clips).FIELD(flyingGum);
}
COMPONENT(BubblegumMachineController);

void BubblegumMachineController::PlayAnimation(BubblegumMachineAnimation animation) {
  current = animation;
  flyingGum->SetActive(true);
  clips->PlayNamed(ClipOf(animation));
}

void BubblegumMachineController::StopAnimationAndRewind() {
  // A machine at rest is left as it is, so this can be called again, as when a popup closes after
  // a claim.
  if (!clips->IsPlaying()) return;
  BubblegumMachineAnimation pose = current;
  // A pour that is cut short must not go back to the fuller machine. The clip that begins where it
  // ends is taken instead: 1to0 for 2to1.
  if (current == FullToAlmostFull) pose = AlmostFullToAlmostEmpty;
  if (current == AlmostFullToAlmostEmpty) pose = AlmostEmptyToEmpty;
  clips->PlayNamed(ClipOf(pose));
  clips->Stop();
  flyingGum->SetActive(false);
  audio::AudioEvents::BubblegumMachineActivatedStop.Trigger();
  audio::AudioEvents::BubblegumVfxReleasedStop.Trigger();
}

void BubblegumMachineController::Fade(float alpha) {
  engine::Tweens::Fade(*Get<engine::CanvasGroup>(), alpha, fadeSeconds);
}

}  // namespace bubblegum
