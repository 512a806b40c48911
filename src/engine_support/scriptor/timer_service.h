#pragma once

#include <functional>
#include <map>
#include <memory>
#include <string>

#include "base/clock.h"
#include "engine/core/routines.h"

namespace engine_support {

// Named one-shot timers on the local clock. They outlive scenes, but not the application.
class ITimerService : public virtual base::Object {
 public:
  // A name that is taken keeps its timer. A time that has passed fires inside the call.
  virtual void SetTimer(const std::string& name, base::DateTime expirationTime, std::function<void()> callback) = 0;
  virtual void ExtendTimer(const std::string& name, base::TimeSpan span) = 0;
  virtual void ExpireTimer(const std::string& name, bool triggerCallback) = 0;
  virtual void ExpireAll(bool triggerCallbacks) = 0;
  // Silently, and without the callback.
  virtual void RemoveTimer(const std::string& name) = 0;
  virtual base::DateTime Now() const = 0;
};

class TimerService final : public ITimerService {
 public:
  explicit TimerService(const base::ITimeProvider& timeProvider) : timeProvider(timeProvider) {}
  ~TimerService() override;

  void SetTimer(const std::string& name, base::DateTime expirationTime, std::function<void()> callback) override;
  void ExtendTimer(const std::string& name, base::TimeSpan span) override;
  void ExpireTimer(const std::string& name, bool triggerCallback) override;
  void ExpireAll(bool triggerCallbacks) override;
  void RemoveTimer(const std::string& name) override;
  base::DateTime Now() const override { return timeProvider.Now(); }

 private:
  struct TimerData {
    base::DateTime expirationTime;
    std::function<void()> callback;
    engine::RoutineHandle coroutine = {};
  };
  using Timer = std::shared_ptr<TimerData>;

  Timer FindOrWarn(const std::string& name) const;
  void Watch(const std::string& name, const Timer& timer);
  base::Routine RunTimer(std::string name, base::DateTime expirationTime);

  const base::ITimeProvider& timeProvider;
  std::map<std::string, Timer> timers;
};

}  // namespace engine_support
