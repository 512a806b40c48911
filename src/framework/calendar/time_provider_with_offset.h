/*
 * Adds one persisted offset to what a real clock reads, so that UTC time, the current time and the
 * time since startup all jump together. FastForwardTime changes the offset through ModifyData, and
 * the next reading already includes it.
 */
#pragma once

#include "framework/persistence/persisted.h"
#include "framework/time_providers.h"

namespace framework {

struct TimeProviderWithOffsetUserData {
  static void Describe(base::Describing<TimeProviderWithOffsetUserData>& type) { type.FIELD(offset); }

  base::TimeSpan offset;
};

// The real time, shifted by a saved offset: testers move the whole game into the future with it.
class TimeProviderWithOffset final : public ServiceWithPersistedData<TimeProviderWithOffsetUserData>,
                                     public ITimeProvider {
 public:
  explicit TimeProviderWithOffset(Persisted<TimeProviderWithOffsetUserData> data) : ServiceWithPersistedData(data) {}

  base::TimeSpan Offset() const { return Data().offset; }
  void FastForwardTime(base::TimeSpan span) {
    // Spans add up: a day and then two hours leave 26 hours. A negative span moves the clock back.
    ModifyData([span](TimeProviderWithOffsetUserData& data) { data.offset += span; });
  }

  base::DateTime UtcNow() const override { return real.UtcNow() + Offset(); }
  base::DateTime Now() const override { return real.Now() + Offset(); }
  base::TimeSpan TimeSinceStartup() const override { return real.TimeSinceStartup() + Offset(); }

 private:
  TimeProvider real;
};

}  // namespace framework
