#pragma once
// What time it is, and where. Nothing else reads the machine's date, so a test that sets these two sets them for all.

#include <string>
#include <string_view>

#include "base/object.h"
#include "base/time.h"

namespace base {

class TimeZone {
 public:
  // By a name such as "Europe/Berlin"; null when there is none.
  static const TimeZone* Find(std::string_view id);
  static const TimeZone& Utc();
  // The machine's until another is set.
  static const TimeZone& Local();
  static void SetLocal(const TimeZone& zone);

  const std::string& Id() const { return id; }
  TimeSpan OffsetAt(DateTime utc) const;
  DateTime FromUtc(DateTime utc) const;
  // A reading that a change of the clocks skips or repeats is taken as standard time.
  DateTime ToUtc(DateTime reading) const;

 private:
  TimeZone(std::string id, const void* rules) : id(std::move(id)), rules(rules) {}
  static const TimeZone& OfMachine();

  std::string id;
  const void* rules;
};

// It follows the machine's clock until it is set, and from then on moves only when it is told to.
class Clock {
 public:
  static DateTime UtcNow();
  static DateTime Now() { return UtcNow().ToLocal(); }
  // Never goes back, whatever the date does.
  static TimeSpan TimeSinceStartup();

  static void Set(DateTime utc);
  static bool IsSet();
  // Lets time pass, set or not.
  static void Advance(TimeSpan span);
  static void FollowMachine();
};

// Sets the clock and the zone for as long as it lives.
class ScopedClock {
 public:
  explicit ScopedClock(DateTime utc, const TimeZone& zone = TimeZone::Utc());
  ScopedClock(const ScopedClock&) = delete;
  ScopedClock& operator=(const ScopedClock&) = delete;
  ~ScopedClock();

 private:
  const TimeZone& zoneBefore;
};

struct ITimeProvider : public virtual Object {
  virtual DateTime UtcNow() const = 0;
  virtual DateTime Now() const = 0;
  virtual TimeSpan TimeSinceStartup() const = 0;

  int64_t GetUnixTimeInSeconds() const { return UtcNow().WithKind(DateKind::Utc).ToUnixSeconds(); }
  int64_t GetUnixTimeInMilliseconds() const { return UtcNow().WithKind(DateKind::Utc).ToUnixMilliseconds(); }
};

// Answers what the Clock says.
struct ClockTimeProvider : ITimeProvider {
  DateTime UtcNow() const override { return Clock::UtcNow(); }
  DateTime Now() const override { return Clock::Now(); }
  TimeSpan TimeSinceStartup() const override { return Clock::TimeSinceStartup(); }
};

}  // namespace base
