#pragma once

#include <string>
#include <string_view>

#include "base/describe_fwd.h"
#include "base/signal.h"
#include "engine_support/scriptor/scriptor_singleton.h"

namespace engine_support {

// While anybody holds a lock, taps on controls are ignored. Without a controller in the scene, locks do nothing.
// The source names the holder in the log. Field: logging.
class EventSystemController final : public ScriptorSingleton<EventSystemController> {
 public:
  static void Describe(base::Describing<EventSystemController>& type);

  static void Lock(std::string_view source);
  static void Unlock(std::string_view source);
  // Drops all locks.
  static void Reboot(std::string_view source);

  base::Signal<> LateUpdated;

 private:
  void Process(int32_t change, std::string_view source);
  void OnLateUpdate(float) override;

  bool logging = false;
  int32_t counter = 0;
};

// Holds a lock until it is disposed or goes.
class EventSystemLocker final : public virtual base::IDisposable {
 public:
  explicit EventSystemLocker(std::string source);
  EventSystemLocker(const EventSystemLocker&) = delete;
  ~EventSystemLocker() override { Dispose(); }

  // From the next frame on, a tap speeds time up by that factor for as long as the lock is held.
  EventSystemLocker& WithTimescale(float factor);
  void Dispose() override;

 private:
  void WatchForTap();

  std::string source;
  float timescale = 1;
  bool speedup = false;
  bool skipped = false;
  bool isHeld = true;
  base::Subscription lateUpdates;
};

}  // namespace engine_support
