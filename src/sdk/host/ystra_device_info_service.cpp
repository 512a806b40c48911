/*
 * Tells whether the device is online, and passes questions about volume, headset and country on to
 * the SDK's device module. Two separate sources feed the online answer: a flag cached from the
 * module, which a query renews once it is 30 seconds old, and a looping name lookup that writes
 * only canResolveHost. Initialize starts the lookups at once but waits for the SDK before the
 * first refresh, because Module() works only when the SDK is ready.
 */
#include "sdk/host/ystra_device_info_service.h"

#include <fmt/core.h>

#include "base/text.h"
#include "base/type.h"
#include "contracts/settings.h"
#include "engine/core/frames.h"
#include "engine/core/time.h"
#include "engine/platform/app.h"
#include "engine/platform/web_request.h"
#include "sdk/host/ystra_service.h"
#include "sdk/modules/device_info.h"

namespace sdk {
namespace {

// In seconds: an answer taken at 100 is reused up to 130, and the first query after that asks the
// module again.
constexpr float timeBetweenUpdates = 30;
constexpr float dnsCheckInterval = 5;
// A lookup that takes longer than this one second counts as failed, so a round of the probe lasts
// about five to six seconds.
constexpr float defaultNsLookupTimeout = 1;

std::string CountryCode(const Text& code) {
  return base::ToUpper(code.value_or(""));
}

}  // namespace

DESCRIBE(DeviceInfoSettings) {
  type.FIELD(ProbeHostName);
}
SETTINGS_SECTION(DeviceInfoSettings);

// The new flag and the next update time are both stored before the event goes out, so a listener
// that asks again gets the new answer without another refresh.
bool YstraDeviceInfoService::UpdateAndGetHasInternetAccess() {
  const bool hadAccess = std::exchange(hasInternetAccess, Module().HasInternetAccess() && !forceOffline);
  timeNextUpdate = engine::Time::Now() + timeBetweenUpdates;
  if (hasInternetAccess != hadAccess) Services::EventBus().PublishToAll(InternetAccessChanged{hasInternetAccess});
  return hasInternetAccess;
}

// Before initialization the stored flag is returned as it is, since a refresh would need the SDK.
bool YstraDeviceInfoService::GetHasInternetAccess() {
  const bool isStale = isInitialized && timeNextUpdate < engine::Time::Now();
  return isStale ? UpdateAndGetHasInternetAccess() : hasInternetAccess;
}

// The named approaches bypass both the cache and the forced offline state.
bool YstraDeviceInfoService::GetHasInternetAccess(InternetDetectionApproach approach) {
  switch (approach) {
    case InternetDetectionApproach::Ystra:
      return Module().HasInternetAccess();
    case InternetDetectionApproach::BelgorReachability:
      return engine::App::Device().isReachable;
    case InternetDetectionApproach::DnsResolution:
      return canResolveHost;
    case InternetDetectionApproach::YstraWithDnsResolution:
      return Module().HasInternetAccess() && canResolveHost;
    case InternetDetectionApproach::AlwaysOnline:
      return true;
    case InternetDetectionApproach::AlwaysOffline:
      return false;
  }
  // A value without a case above ends up here and gets the cached answer, which does respect the
  // forced offline state.
  framework::ConsoleLog::Error(fmt::format(
      "[YstraDeviceInfoService] Unknown InternetDetectionApproach: {0}, defaulting to YSTRA", base::TextOf(approach)));
  return GetHasInternetAccess();
}

float YstraDeviceInfoService::GetHardwareOutputVolume() {
  return Module().GetHardwareOutputVolume();
}

bool YstraDeviceInfoService::DetectHeadset() {
  return Module().DetectHeadset();
}

std::string YstraDeviceInfoService::GetCountryCode() {
  return CountryCode(Module().CreateDeviceSpecificInfo().value_or(DeviceSpecificInfo{}).LocaleInfo.CountryIso3166);
}

std::string YstraDeviceInfoService::GetSimCountryCode() {
  return CountryCode(Module().CreateDeviceSimInfo().value_or(DeviceSimInfo{}).OperatorCountry);
}

std::string YstraDeviceInfoService::GetNetworkCountryCode() {
  return CountryCode(Module().CreateDeviceSimInfo().value_or(DeviceSimInfo{}).NetworkCountry);
}

base::Routine YstraDeviceInfoService::Initialize() {
  ProbeNameResolution(Settings::Get<DeviceInfoSettings>().ProbeHostName, probing.Token()).Forget();
  while (!ystra.IsInitialized()) co_yield base::nextFrame;
  // Set before the refresh, so that listeners to its event already find the service initialized.
  isInitialized = true;
  UpdateAndGetHasInternetAccess();
}

IDeviceInfo& YstraDeviceInfoService::Module() const {
  return *ystra.Sdk().DeviceInfo();
}

void YstraDeviceInfoService::SetForcedOffline(bool isForced) {
  forceOffline = isForced;
  // Makes the cached answer stale. The next query after initialization refreshes it and publishes
  // the change; nothing is published here.
  timeNextUpdate = 0;
}

// The host is taken by value because the coroutine outlives the call that started it. The loop has
// no exit of its own; Dispose cancels the token that its waits are given.
base::Task<> YstraDeviceInfoService::ProbeNameResolution(std::string host, base::CancelToken token) {
  while (true) {
    const auto lookUp = engine::Network::LookUpHost(host, token);
    const std::vector<base::Task<>> answerOrTimeout{lookUp, engine::Frames::RealDelay(defaultNsLookupTimeout, token)};
    co_await base::WhenAny(answerOrTimeout);
    // The result is read only if the lookup, and not the timeout, has finished. An absent answer
    // counts as an empty one, and an answer must contain the host's name to count as resolved.
    canResolveHost = lookUp.IsDone() && base::Contains(lookUp.Result().value_or(""), host);
    co_await engine::Frames::Delay(dnsCheckInterval, token);
  }
}

}  // namespace sdk
