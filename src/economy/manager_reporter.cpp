/*
 * Writes tagged console lines and sends tracking events for the managers, and holds two small
 * helpers, for the device's country and for the delay between retries.
 */
#include "economy/manager_reporter.h"

#include <algorithm>
#include <cmath>

#include "engine/platform/app.h"
#include "framework/logging.h"
#include "sdk/modules/device_info.h"
#include "sdk/modules/tracking.h"

namespace economy {

void ManagerReporter::Info(const std::string& line) const {
  framework::ConsoleLog::Info(tag + " " + line);
}

void ManagerReporter::Warning(const std::string& line) const {
  framework::ConsoleLog::Warning(tag + " " + line);
}

void ManagerReporter::Error(const std::string& line) const {
  framework::ConsoleLog::Error(tag + " " + line);
}

void ManagerReporter::Track(const std::string& triggerName, const Payload& payload) const {
  if (!sdk::IsUsable(tracking)) return;
  telemetry::AutoCompletingBuilder::GenericEvent event{eventName, triggerName, 1, {engine::App::Version()}};
  // The first argument is the game's version, so the payload moves up by one: payload[0] becomes
  // argument 1. It must fit into the places that are left.
  for (size_t index = 0; index < payload.size(); ++index) event.arguments.at(index + 1) = payload[index].text;
  tracking->TrackEvent(telemetry::AutoCompletingBuilder::BelgorSimpleManagersGenericEvent(event));
}

std::string CountryCodeOf(sdk::IDeviceInfo* deviceInfo) {
  const auto device = deviceInfo ? deviceInfo->CreateDeviceSpecificInfo() : std::nullopt;
  return device ? base::ToUpper(device->LocaleInfo.CountryIso3166.value_or("")) : "";
}

// Retries count from 1. A first delay of 2 seconds gives 2, 4, 8, 16 and 32, and then 60 instead
// of 64.
float RetryDelaySeconds(float firstDelay, int32_t retry) {
  return std::min(std::ldexp(firstDelay, retry - 1), 60.0f);
}

}  // namespace economy
