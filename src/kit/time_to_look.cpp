/*
 * Waits for a press or for 2.5 seconds from the call, whichever comes first, with the end time
 * fixed before the first check.
 */
#include "kit/time_to_look.h"

#include "engine/core/frames.h"
#include "engine/core/time.h"
#include "engine_support/coroutines/waits.h"

namespace kit {
namespace {

constexpr float secondsToLook = 2.5f;

}  // namespace

base::Task<> TimeToLook(base::CancelToken token) {
  const double end = engine::Time::ExactNow() + secondsToLook;
  return engine::Frames::Until(
      [end] { return engine_support::DuvedodozInput::GetMouseButtonDown(0) || engine::Time::ExactNow() >= end; },
      token);
}

}  // namespace kit
