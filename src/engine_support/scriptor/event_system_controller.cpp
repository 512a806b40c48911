/*
 * Switches UI events off while anyone holds a lock. Lock, Unlock and Reboot all go through
 * Process, which keeps the count and turns events on only at zero. An EventSystemLocker holds one
 * lock from its construction to Dispose, and can also speed up time after a tap, which it watches
 * for on the controller's late updates.
 */
#include "engine_support/scriptor/event_system_controller.h"

#include <fmt/core.h>

#include "engine/core/registry.h"
#include "engine/core/time.h"
#include "engine/input/input.h"
#include "engine/input/ui_events.h"
#include "framework/logging.h"

namespace engine_support {

COMPONENT(EventSystemController);

void EventSystemController::Describe(base::Describing<EventSystemController>& type) {
  type.FIELD(logging);
}

void EventSystemController::Lock(std::string_view source) {
  // With no controller the call does nothing, and the lock is not remembered for a later one.
  if (const auto controller = Instance()) controller->Process(1, source);
}

void EventSystemController::Unlock(std::string_view source) {
  if (const auto controller = Instance()) controller->Process(-1, source);
}

void EventSystemController::Reboot(std::string_view source) {
  // Adding the negated count brings it to exactly zero, however many locks are held.
  if (const auto controller = Instance()) controller->Process(-controller->counter, source);
}

void EventSystemController::Process(int32_t change, std::string_view source) {
  if (logging) {
    framework::ConsoleLog::Info(fmt::format("[EventSystem] Process {} -> {} ({})", counter, counter + change, source));
  }
  counter += change;
  if (counter < 0) {
    framework::ConsoleLog::Warning(fmt::format("[EventSystem] Counter < 0! ({})", counter));
    // An Unlock at 0 would leave -1, and the next Lock would then give 0 and block nothing.
    counter = 0;
  }
  engine::UiEvents::SetOn(counter == 0);
}

void EventSystemController::OnLateUpdate(float) {
  if (Instance().Get() != this) return;
  // Applied again each frame, so a change made elsewhere does not last.
  engine::UiEvents::SetOn(counter == 0);
  LateUpdated.Emit();
}

EventSystemLocker::EventSystemLocker(std::string source) : source(std::move(source)) {
  EventSystemController::Lock(this->source);
}

EventSystemLocker& EventSystemLocker::WithTimescale(float factor) {
  timescale = factor;
  if (const auto controller = EventSystemController::Instance()) {
    // Binds this object's address, so it must stay in place until Dispose.
    lateUpdates = controller->LateUpdated.Subscribe(base::Bind<&EventSystemLocker::WatchForTap>(this));
  }
  return *this;
}

// The first late update only sets skipped. After that, one tap multiplies the time scale, and
// speedup keeps further taps from doing so again.
void EventSystemLocker::WatchForTap() {
  // The tap that began the animation doesn't count.
  if (!std::exchange(skipped, true) || speedup || !engine::Input::WentDown()) return;
  engine::Time::SetScale(engine::Time::Scale() * timescale);
  speedup = true;
}

void EventSystemLocker::Dispose() {
  // Only the first call gets past here, so the lock is given back once.
  if (!std::exchange(isHeld, false)) return;
  lateUpdates.Dispose();
  // Dividing keeps changes others made meanwhile: scale 1 with factor 3 becomes 3, someone halves
  // it to 1.5, and 0.5 remains. The factor must not be zero.
  if (speedup) engine::Time::SetScale(engine::Time::Scale() / timescale);
  EventSystemController::Unlock(source);
}

}  // namespace engine_support
