/*
 * Tells the date, the time since startup and the local zone, either from the machine or from
 * values set by hand. A few atomics hold the state: while the clock follows the machine they are
 * corrections added to its readings, and once it is set they are the readings. Switching between
 * the two has to carry the time since startup over, so that it never goes back. Zone rules come
 * from ICU and are kept for the whole run.
 */
#include "base/clock.h"

#include <unicode/basictz.h>

#include <algorithm>
#include <atomic>
#include <chrono>
#include <ctime>
#include <map>
#include <mutex>

namespace base {
namespace {

// Null until SetLocal is called; the machine's zone stands in for it.
std::atomic<const TimeZone*> localZone;
std::atomic<bool> isSet;
// What Advance has added; once the clock is set, the whole reading.
std::atomic<int64_t> ownUtcTicks;
// Below 0 when the machine's count ran on while the clock was set.
std::atomic<int64_t> ownStartupTicks;

// The steady clock would stand still while the machine sleeps.
int64_t MachineTicks() {
  timespec sinceBoot{};
  clock_gettime(CLOCK_BOOTTIME, &sinceBoot);
  // A tick is 100 ns.
  return sinceBoot.tv_sec * ticksPerSecond + sinceBoot.tv_nsec / 100;
}

int64_t MachineTicksSinceStartup() {
  static const int64_t startup = MachineTicks();
  return MachineTicks() - startup;
}

// Makes the count begin with the program's start and not at the first question.
[[maybe_unused]] const int64_t startsTheCount = MachineTicksSinceStartup();

UDate IcuDate(DateTime time) {
  return (time - unixEpoch).TotalMilliseconds();
}

const icu::BasicTimeZone& IcuZone(const void* rules) {
  // The rules were stored from a pointer to icu::TimeZone, so they must go back to that type
  // before the downcast.
  return *static_cast<const icu::BasicTimeZone*>(static_cast<const icu::TimeZone*>(rules));
}

// The first and the last date stand for "never", and must stay dates in every zone.
DateTime Shifted(DateTime time, int64_t ticks, DateKind kind) {
  const int64_t last = DateTime::Max().ticks;
  // The inner clamp keeps the sum from overflowing, the outer one keeps the result a date. Tick 0
  // in a zone 5 hours behind would be -180000000000 and stays 0.
  return {std::clamp<int64_t>(std::clamp<int64_t>(time.ticks, 0, last) + ticks, 0, last), kind};
}

}  // namespace

const TimeZone* TimeZone::Find(std::string_view id) {
  static std::mutex mutex;
  // Never destroyed, and a map doesn't move its entries, so the pointers given out hold until the
  // program ends.
  static auto& zones = *new std::map<std::string, TimeZone, std::less<>>;
  const std::lock_guard lock(mutex);
  if (const auto known = zones.find(id); known != zones.end()) return &known->second;
  std::unique_ptr<icu::TimeZone> rules(icu::TimeZone::createTimeZone(icu::UnicodeString::fromUTF8(id)));
  // For a name it doesn't know, ICU returns its unknown zone and not null.
  if (*rules == icu::TimeZone::getUnknown()) return nullptr;
  return &zones.emplace(id, TimeZone(std::string(id), rules.release())).first->second;
}

const TimeZone& TimeZone::Utc() {
  static const TimeZone& utc = *Find("UTC");
  return utc;
}

const TimeZone& TimeZone::OfMachine() {
  const icu::TimeZone* rules = icu::TimeZone::createDefault();
  icu::UnicodeString name;
  std::string id;
  rules->getID(name).toUTF8String(id);
  // Left alive on purpose, since callers keep the reference. Local asks for it only once.
  return *new TimeZone(id, rules);
}

const TimeZone& TimeZone::Local() {
  // Read once, so the zone that was tested is the one returned, even if another thread sets a new
  // one.
  if (const TimeZone* zone = localZone) return *zone;
  static const TimeZone& machine = OfMachine();
  return machine;
}

void TimeZone::SetLocal(const TimeZone& zone) {
  // Only the address is kept, so the zone must outlive its use; those from Find do.
  localZone = &zone;
}

TimeSpan TimeZone::OffsetAt(DateTime utc) const {
  int32_t standard = 0;
  int32_t summer = 0;
  UErrorCode status = U_ZERO_ERROR;
  // The false says that the time is UTC and not a local reading.
  IcuZone(rules).getOffset(IcuDate(utc), false, standard, summer, status);
  return {(standard + summer) * ticksPerMillisecond};
}

DateTime TimeZone::FromUtc(DateTime utc) const {
  return Shifted(utc, OffsetAt(utc).ticks, DateKind::Unspecified);
}

DateTime TimeZone::ToUtc(DateTime reading) const {
  int32_t standard = 0;
  int32_t summer = 0;
  UErrorCode status = U_ZERO_ERROR;
  // The two options settle skipped and repeated readings. In Berlin 02:30 becomes 01:30 UTC on
  // either night, as both are taken at one hour ahead.
  IcuZone(rules).getOffsetFromLocal(IcuDate(reading), UCAL_TZ_LOCAL_STANDARD_FORMER, UCAL_TZ_LOCAL_STANDARD_LATTER,
                                    standard, summer, status);
  return Shifted(reading, -(standard + summer) * ticksPerMillisecond, DateKind::Utc);
}

DateTime Clock::UtcNow() {
  if (isSet) return {ownUtcTicks, DateKind::Utc};
  const std::chrono::nanoseconds sinceEpoch = std::chrono::system_clock::now().time_since_epoch();
  return unixEpoch + TimeSpan{sinceEpoch.count() / 100 + ownUtcTicks};
}

TimeSpan Clock::TimeSinceStartup() {
  return {ownStartupTicks + (isSet ? 0 : MachineTicksSinceStartup())};
}

void Clock::Set(DateTime utc) {
  // Has to come before isSet changes, because TimeSinceStartup adds the machine's count only while
  // that is false.
  ownStartupTicks = TimeSinceStartup().ticks;
  ownUtcTicks = utc.ticks;
  isSet = true;
}

bool Clock::IsSet() {
  return isSet;
}

void Clock::Advance(TimeSpan span) {
  ownUtcTicks += span.ticks;
  // A negative span moves the date back but not the time since startup.
  ownStartupTicks += std::max<int64_t>(span.ticks, 0);
}

void Clock::FollowMachine() {
  // Makes the sum go on from the present reading. If that stood at 10 s while the machine counted
  // to 25 s, the correction is -15 s.
  ownStartupTicks = TimeSinceStartup().ticks - MachineTicksSinceStartup();
  ownUtcTicks = 0;
  isSet = false;
}

// The zone is remembered before the body replaces it.
ScopedClock::ScopedClock(DateTime utc, const TimeZone& zone) : zoneBefore(TimeZone::Local()) {
  Clock::Set(utc);
  TimeZone::SetLocal(zone);
}

ScopedClock::~ScopedClock() {
  // The clock follows the machine again whatever it did before; only the zone is restored.
  Clock::FollowMachine();
  TimeZone::SetLocal(zoneBefore);
}

}  // namespace base
