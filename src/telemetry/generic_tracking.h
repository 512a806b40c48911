#pragma once
// Generic events: a name and a trigger say what happened, and up to fifteen texts carry the values.

#include <concepts>
#include <initializer_list>
#include <string>
#include <string_view>

#include "base/enum.h"
#include "base/text.h"
#include "base/time.h"
#include "telemetry/event_builders.h"
#include "telemetry/tracking_service.h"

namespace telemetry {

// A value as a generic event writes it: plain digits, True or False, an enumeration's name, a span's whole seconds.
struct Argument {
  Argument(std::string text) : text(std::move(text)) {}
  Argument(std::string_view text) : text(text) {}
  Argument(const char* text) : text(text) {}
  Argument(base::TimeSpan span);
  template <class T>
    requires std::is_arithmetic_v<T> || base::NamedEnum<T>
  Argument(T value) : text(base::TextOf(value)) {}

  std::string text;
};

// Generic("on_fire", "event_end").With({level, coins}).At(15, eventId).Track(tracking);
class Generic {
 public:
  Generic(std::string_view eventName, std::string_view triggerName, int32_t trackingVersion = 1);
  // Begins with the player's level, and has the timed event's id in its last position.
  static Generic OfTimedEvent(std::string_view eventName, std::string_view triggerName, int64_t eventId,
                              int32_t trackingVersion = 1);

  // Fills the positions after the last one filled.
  Generic& With(std::initializer_list<Argument> arguments);
  // Positions count from 1.
  Generic& At(size_t position, const Argument& argument);
  void Track(ITrackingService& tracking) const;

 private:
  AutoCompletingBuilder::GenericEvent event;
  size_t lastFilled = 0;
};

void TrackGenericEvent(ITrackingService& tracking, std::string_view eventName, std::string_view triggerName,
                       std::initializer_list<Argument> arguments = {});
void TrackGenericEvent(ITrackingService& tracking, std::string_view eventName, std::string_view triggerName,
                       int32_t trackingVersion, std::initializer_list<Argument> arguments);

void TrackDeviceInfo(ITrackingService& tracking, float hardwareVolume, bool headsetDetected);
void TrackNotificationReceived(ITrackingService& tracking, int32_t levelOrdinal, std::string_view trackingType,
                               std::string_view messageKey);

struct TrackChange {
  float hardwareVolume = 0;
  float inGameVolume = 0;
  std::string previousTrack;
  std::string newTrack;
  // The name of the audio service's selection: "Auto", "Next", "Bonus".
  std::string selection;
  bool looping = false;
  int32_t levelOrdinal = 0;
};
void TrackMusic(ITrackingService& tracking, const TrackChange& change);

}  // namespace telemetry
