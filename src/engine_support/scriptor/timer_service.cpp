/*
 * Keeps timers in a map by name, each with a coroutine that compares the clock with its time once
 * a frame. Setting and extending both start that coroutine through Watch, and it ends in
 * ExpireTimer, the same path that callers use to expire a timer early.
 */
#include "engine_support/scriptor/timer_service.h"

#include "engine_support/scriptor/static_scriptor.h"
#include "framework/logging.h"

namespace engine_support {

TimerService::~TimerService() {
  // The coroutines call back into this service, so none may outlive it.
  for (const auto& entry : timers) entry.second->coroutine.Stop();
}

void TimerService::SetTimer(const std::string& name, base::DateTime expirationTime, std::function<void()> callback) {
  if (timers.contains(name)) return framework::ConsoleLog::Warning("Timer with name '" + name + "' already exists.");
  const Timer timer = std::make_shared<TimerData>(TimerData{expirationTime, std::move(callback)});
  // Must come before Watch: a time that has passed expires the timer inside that call, which looks
  // the name up here.
  timers[name] = timer;
  Watch(name, timer);
}

void TimerService::ExtendTimer(const std::string& name, base::TimeSpan span) {
  const Timer timer = FindOrWarn(name);
  if (!timer) return;
  timer->expirationTime += span;
  Watch(name, timer);
}

void TimerService::ExpireTimer(const std::string& name, bool triggerCallback) {
  const Timer timer = FindOrWarn(name);
  // First, so that the name is free whatever the callback does.
  RemoveTimer(name);
  if (timer && triggerCallback && timer->callback) timer->callback();
}

void TimerService::ExpireAll(bool triggerCallbacks) {
  // Works on a copy, because expiring erases from the map and callbacks may set new timers. A
  // timer newly added under another name is left for later.
  for (const auto& entry : std::map(timers)) ExpireTimer(entry.first, triggerCallbacks);
}

void TimerService::RemoveTimer(const std::string& name) {
  if (const auto entry = timers.extract(name)) entry.mapped()->coroutine.Stop();
}

TimerService::Timer TimerService::FindOrWarn(const std::string& name) const {
  if (const auto found = timers.find(name); found != timers.end()) return found->second;
  framework::ConsoleLog::Warning("No timer found with name '" + name + "'.");
  return nullptr;
}

void TimerService::Watch(const std::string& name, const Timer& timer) {
  timer->coroutine.Stop();
  // The routine gets the time by value, so a changed expirationTime counts only after a restart
  // like this.
  timer->coroutine = StaticScriptor::GetInstance().StartCoroutine(RunTimer(name, timer->expirationTime));
}

base::Routine TimerService::RunTimer(std::string name, base::DateTime expirationTime) {
  while (Now() < expirationTime) co_yield base::nextFrame;
  ExpireTimer(name, true);
}

}  // namespace engine_support
