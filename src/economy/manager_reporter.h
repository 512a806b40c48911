#pragma once

#include <string>
#include <vector>

#include "telemetry/generic_tracking.h"

namespace sdk {
struct IDeviceInfo;
struct ITracking;
}  // namespace sdk

namespace economy {

using Payload = std::vector<telemetry::Argument>;

// How the managers over the SDK's modules report: tagged lines on the console, and events of one name, which begin
// with the game's version. Without a tracking module there are only the lines.
class ManagerReporter {
 protected:
  ManagerReporter(sdk::ITracking* tracking, std::string tag, std::string eventName)
      : tracking(tracking), tag(std::move(tag)), eventName(std::move(eventName)) {}

  void Info(const std::string& line) const;
  void Warning(const std::string& line) const;
  void Error(const std::string& line) const;
  void Track(const std::string& triggerName, const Payload& payload = {}) const;

 private:
  sdk::ITracking* tracking;
  std::string tag;
  std::string eventName;
};

// The device's country in upper case; empty when it is not known.
std::string CountryCodeOf(sdk::IDeviceInfo* deviceInfo);

// Before the n-th retry: the first delay, doubled for each further one, up to a minute.
float RetryDelaySeconds(float firstDelay, int32_t retry);

}  // namespace economy
