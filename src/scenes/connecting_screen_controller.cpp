/*
 * Drives the cover over scene changes with coroutines that share one timeline. A first run brings
 * the cover in up to a pause, and a second run goes on to the end, after which the object is
 * switched off. Two routes lead to that second run: ShowAndWait waits for allowedToHide, and
 * HideWhenCurrentSceneIs polls the current scene. Both end in PlayHideAnimation, where
 * hideAnimStarted lets the first one through.
 */
#include "scenes/connecting_screen_controller.h"

#include <fmt/core.h>

#include "engine/animation/timeline.h"
#include "engine/canvas/canvas.h"
#include "engine/core/frames.h"
#include "engine/core/registry.h"
#include "engine/core/rest.h"
#include "engine/core/time.h"
#include "framework/logging.h"
#include "scenes/logo_tag_localization.h"
#include "scenes/scene_manager.h"

namespace scenes {
namespace {

constexpr float secondsBetweenWarnings = 10;

engine::Ref<ConnectingScreenController> instance;

}  // namespace

DESCRIBE(ConnectingScreenController) {
  type.FIELD(blind).FIELD(spinner).FIELD(timelinePlayer).FIELD(logoTag);
}
COMPONENT(ConnectingScreenController);

engine::Ref<ConnectingScreenController> ConnectingScreenController::Instance() {
  return instance;
}

void ConnectingScreenController::OnCreated() {
  instance = this;
  Owner().SurviveSceneLoads();
  if (logoTag) logoTag->ResetLogoTag();
}

base::Task<> ConnectingScreenController::Gone() {
  // Without an instance there is nothing to wait for. The condition reads the variable itself, so
  // it follows a change of instance during the wait.
  return engine::Frames::Until([] { return !instance || !instance->IsShown(); });
}

bool ConnectingScreenController::IsOpaque() const {
  // At time 0 nothing has played yet, so the alpha of the blind does not count.
  return timelinePlayer->Time() > 0 && blind->Alpha() == 1;
}

void ConnectingScreenController::PlayTransitionAndWaitUntilAllowedToHide() {
  // A hide that is still under way would switch this showing off.
  StopAll();
  // Both flags are left from the last showing and must be cleared before the routine starts, or
  // its wait would end at once. AllowToHide therefore has to come after this call.
  hideAnimStarted = false;
  allowedToHide = false;
  Owner().SetActive(true);
  Start(ShowAndWait());
}

void ConnectingScreenController::PlayHideAnimation() {
  // A second hide would start another routine on the same timeline.
  if (hideAnimStarted) return;
  hideAnimStarted = true;
  spinner->SetActive(false);
  if (IsShown()) Start(PlayAndVanish());
}

void ConnectingScreenController::HideOnSceneChange(OstrelScene target) {
  Start(HideWhenCurrentSceneIs(target));
}

void ConnectingScreenController::PlayFastTransition() {
  Owner().SetActive(true);
  if (logoTag) logoTag->ResetLogoTag();
  Start(PlayAndVanish());
}

base::Routine ConnectingScreenController::ShowAndWait() {
  if (logoTag) logoTag->ResetLogoTag();
  timelinePlayer->SetTime(0);
  timelinePlayer->Evaluate();
  co_yield PlayOn();
  // A hide that was asked for during the play-in has already switched the spinner off, and it must
  // stay off.
  spinner->SetActive(!hideAnimStarted);
  while (!allowedToHide) {
    // Whatever loads takes a step with each frame.
    engine::Rest::Disturb();
    co_yield base::nextFrame;
  }
  PlayHideAnimation();
}

base::Routine ConnectingScreenController::HideWhenCurrentSceneIs(OstrelScene target) {
  const float start = engine::Time::RealNow();
  const auto elapsed = [start] { return engine::Time::RealNow() - start; };
  int warnings = 0;
  while (OSceneManager::GetCurrentScene() != target) {
    // Whole periods are counted, so a stall does not lead to a burst: if the clock jumps from 5 s
    // to 31 s, periods is 3 and one warning stands for all three. The wait itself has no time
    // limit.
    const int periods = static_cast<int>(elapsed() / secondsBetweenWarnings);
    if (periods > warnings) {
      warnings = periods;
      framework::Log::Warning(
          fmt::format("[ConnectingScreen] Still waiting for {0} after {1:.0f}s (current: {2}) — slow storage?",
                      base::TextOf(target), elapsed(), base::TextOf(OSceneManager::GetCurrentScene())));
    }
    co_yield base::nextFrame;
  }
  framework::Log::Info(
      fmt::format("[ConnectingScreen] {0} became active after {1:.1f}s", base::TextOf(target), elapsed()));
  PlayHideAnimation();
}

base::Routine ConnectingScreenController::PlayAndVanish() {
  // A screen that has only just come in stops where it covers everything, and must fade from there.
  do {
    co_yield PlayOn();
  } while (timelinePlayer->IsPaused());
  Owner().SetActive(false);
}

// Ends when the timeline no longer plays, whether it is paused or at its end; PlayAndVanish tells
// the two apart with IsPaused.
base::Routine ConnectingScreenController::PlayOn() {
  timelinePlayer->Play();
  while (timelinePlayer->IsPlaying()) co_yield base::nextFrame;
}

}  // namespace scenes
