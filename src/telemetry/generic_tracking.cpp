/*
 * Builds generic events whose arguments are texts at numbered positions, and sends them through
 * the tracking service. A Generic is made with its names and version, filled by With or At, and
 * sent by Track; the TrackGenericEvent overloads do this in one call. The helpers at the end fix
 * the names and argument order for device, notification and music events.
 */
#include "telemetry/generic_tracking.h"

#include "telemetry/details.h"
#include "telemetry/tracking_facts.h"

namespace telemetry {

Argument::Argument(base::TimeSpan span) : Argument(WholeSeconds(span)) {}

Generic::Generic(std::string_view eventName, std::string_view triggerName, int32_t trackingVersion)
    : event{std::string(eventName), std::string(triggerName), trackingVersion} {}

Generic Generic::OfTimedEvent(std::string_view eventName, std::string_view triggerName, int64_t eventId,
                              int32_t trackingVersion) {
  // The order matters: At moves the fill position, so position 15 goes first and position 1 last.
  // With then continues at 2, and a 14th value added that way would overwrite the event id.
  return Generic(eventName, triggerName, trackingVersion)
      .At(15, eventId)
      .At(1, Services::TrackingFacts().LevelOrdinal());
}

Generic& Generic::With(std::initializer_list<Argument> arguments) {
  for (const Argument& argument : arguments) At(lastFilled + 1, argument);
  return *this;
}

// Positions count from 1. at() throws std::out_of_range for a position past the end, and also for
// 0, as 0 - 1 wraps round.
Generic& Generic::At(size_t position, const Argument& argument) {
  event.arguments.at(position - 1) = argument.text;
  lastFilled = position;
  return *this;
}

void Generic::Track(ITrackingService& tracking) const {
  tracking.TrackEvent(AutoCompletingBuilder::PellarDuvedodozGenericEvent(event));
}

void TrackGenericEvent(ITrackingService& tracking, std::string_view eventName, std::string_view triggerName,
                       std::initializer_list<Argument> arguments) {
  TrackGenericEvent(tracking, eventName, triggerName, 1, arguments);
}

void TrackGenericEvent(ITrackingService& tracking, std::string_view eventName, std::string_view triggerName,
                       int32_t trackingVersion, std::initializer_list<Argument> arguments) {
  Generic(eventName, triggerName, trackingVersion).With(arguments).Track(tracking);
}

void TrackDeviceInfo(ITrackingService& tracking, float hardwareVolume, bool headsetDetected) {
  TrackGenericEvent(tracking, "client_sound", "volume", {hardwareVolume, headsetDetected});
}

void TrackNotificationReceived(ITrackingService& tracking, int32_t levelOrdinal, std::string_view trackingType,
                               std::string_view messageKey) {
  TrackGenericEvent(tracking, "local_push", "received", {levelOrdinal, trackingType, messageKey});
}

void TrackMusic(ITrackingService& tracking, const TrackChange& change) {
  // Only the exact text "Bonus" becomes "auto"; another value is put in lower case, so "bonus"
  // stays "bonus".
  const std::string selection = change.selection == "Bonus" ? "auto" : base::ToLower(change.selection);
  Generic("client_sound", "track_change")
      .With({change.hardwareVolume, change.inGameVolume, change.previousTrack, change.newTrack})
      .With({selection, change.looping ? "TRUE" : "FALSE", change.levelOrdinal})
      .Track(tracking);
}

}  // namespace telemetry
