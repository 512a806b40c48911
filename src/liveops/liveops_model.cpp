/*
 * Takes one activity from its start to its end, while the record keeps what must outlast the
 * model. Initialize runs the hooks and starts Observe, which checks the schedule about once a
 * second and ends in Complete or Disable. Complete writes the end into the record; Disable only
 * cancels the token, so the record stays open. Destroy comes last.
 */
#include "liveops/liveops_model.h"

#include <fmt/core.h>

#include <algorithm>

#include "contracts/services.h"
#include "engine/core/frames.h"
#include "engine/core/loop.h"
#include "framework/persistence/save_together.h"
#include "liveops/liveops_log.h"

namespace liveops {

constexpr float secondsBetweenLooks = 1;

std::string ILiveopsModel::ToString() const {
  return fmt::format("{0} (g{1}v{2})", ID(), Generation(), Version());
}

LiveopsModelBase::LiveopsModelBase(liveops::Activity activity, engine::Ref<LiveopsConfig> config,
                                   std::shared_ptr<LiveopsRecord> record)
    : TimeProvider(Services::TimeProvider()),
      activity(std::move(activity)),
      config(std::move(config)),
      record(std::move(record)),
      useOfRecord(this->record->Use()) {
  // Captures the two sources and not the model, so the callback doesn't depend on `this`.
  cancelSignals = Token().OnCancel([initiation = initiation, completion = completion] {
    initiation.TrySetCancelled();
    completion.TrySetCancelled();
  });
}

LiveopsModelBase::~LiveopsModelBase() {
  cancellation.Cancel();
}

base::TimeSpan LiveopsModelBase::Countdown() const {
  return std::max(activity.schedule.till.ToDateTime() - TimeProvider.UtcNow(), base::TimeSpan::Zero());
}

base::Task<bool> LiveopsModelBase::Initialize() {
  const bool canRun = co_await OnInitialize(Token()).WithCancellation(Token());
  if (!canRun) {
    LiveopsLog(*this).Warning("Initialization failure!");
    co_return false;
  }
  LiveopsLog(*this).Info("Initialization success!");
  // A record that was activated at an earlier start of the game skips this, so nothing is tracked
  // or given twice.
  if (!record->IsActivated()) {
    framework::SaveTogether([this] {
      record->Activate(LiveopsStatus::Running, TimeProvider.UtcNow());
      Track("event_start");
      OnActivate();
    });
  }
  initiation.TrySetResult();
  Observe().Forget();
  co_return true;
}

base::Task<> LiveopsModelBase::Observe() {
  while (!IsCompleted()) {
    if (IsExpired()) co_return MayTimeOut() ? Complete(LiveopsStatus::Timeout) : Disable();
    // The date has been set back. It goes on when its days are there.
    if (activity.schedule.IsStillToCome()) co_return Disable();
    co_await engine::Frames::Delay(secondsBetweenLooks, Token());
  }
}

// A hook that fails must not keep the model, and with it the next occurrence, waiting for ever.
void LiveopsModelBase::Complete(LiveopsStatus status) {
  if (!IsCompleted()) {
    LiveopsLog(*this).Info("Complete with " + base::TextOf(status) + "!");
    framework::SaveTogether([&] {
      record->Complete(status, TimeProvider.UtcNow());
      engine::Guarded([&] { OnComplete(status); });
    });
    engine::Guarded([&] { Track("event_end"); });
  }
  // Outside the condition, so that waiters are also released when the record was completed before.
  completion.TrySetResult();
}

void LiveopsModelBase::Refresh(const liveops::Activity& newer) {
  // Halted ends the occurrence for good, while Hidden leaves its record open. In both cases the
  // old listing is kept; otherwise Observe goes by the new schedule from its next look.
  if (newer.status == ActivityStatus::Halted) return Complete(LiveopsStatus::Failure);
  if (newer.status == ActivityStatus::Hidden) return Disable();
  activity = newer;
}

base::Task<> LiveopsModelBase::Destroy(base::CancelToken gameEnds) {
  // The end of the game only ends the wait: the model is then destroyed even if its Mutex is held.
  co_await base::WasCancelled(engine::Frames::Until([this] { return isDestroyed || Mutex <= 0; }, gameEnds));
  // Several callers may have waited together, and just the first may run what follows.
  if (isDestroyed) co_return;
  engine::Guarded([this] { OnDestroy(); });
  cancellation.Cancel();
  useOfRecord.Dispose();
  isDestroyed = true;
  LiveopsLog(*this).Info("Disposed!");
}

}  // namespace liveops
