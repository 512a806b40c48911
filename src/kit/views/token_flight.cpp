/*
 * Plays a claim's burst and then the bar's filling as one routine, which ends 1.2 seconds of
 * waiting later.
 */
#include "kit/views/token_flight.h"

#include "engine_support/coroutines/waits.h"
#include "ui/bursts/reward_presentation_settings.h"
#include "ui/controls/input_blocker.h"

namespace kit {
namespace {

constexpr float secondsOfFlight = 0.5f;
constexpr float secondsOfFilling = 0.7f;

}  // namespace

base::Routine LetTokensFly(engine::Ref<MilestoneBar> bar, TokenFlight flight) {
  // It lives in the routine's frame, so the blocker stays through both waits and goes when the
  // routine ends or is destroyed.
  std::optional<ui::InputBlocker> blocker;
  if (flight.reachesAMilestone) blocker.emplace();
  flight.burst(flight.tokens, flight.start, flight.end, Settings::RewardPresentation().coinBurstSettings, true)
      .OnFirstParticleFinished(flight.onFirstArrival);
  co_yield engine_support::WaitForTime(secondsOfFlight);
  bar->AnimateTo(flight.points());
  co_yield engine_support::WaitForTime(secondsOfFilling);
}

}  // namespace kit
