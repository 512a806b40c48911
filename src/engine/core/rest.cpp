/*
 * Keeps one end time on the real clock, which callers can push later; the state is disturbed until
 * the clock has passed it.
 */
#include "engine/core/rest.h"

#include <algorithm>

#include "engine/core/loop.h"
#include "engine/core/time.h"

namespace engine {
namespace {

double disturbedUntil = 0;
float lastRest = 0;

const ResetHook forgetRest([] {
  disturbedUntil = 0;
  lastRest = 0;
});

}  // namespace

void Rest::Disturb(float seconds) {
  // A short request never cuts a longer one, and 0 seconds still covers this frame because
  // IsDisturbed compares with >=.
  disturbedUntil = std::max(disturbedUntil, Time::ExactRealNow() + seconds);
}

bool Rest::IsDisturbed() {
  return disturbedUntil >= Time::ExactRealNow();
}

float Rest::LastSeconds() {
  return lastRest;
}

void Rest::SetLast(float seconds) {
  lastRest = seconds;
}

}  // namespace engine
