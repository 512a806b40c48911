/*
 * Tells the game about the device it runs on: internet access, sound output and country. The plain
 * GetHasInternetAccess may give a remembered answer, while UpdateAndGetHasInternetAccess is there
 * for a fresh one.
 */
#pragma once

#include <string>

#include "base/enum.h"
#include "contracts/services.h"
#include "framework/context/game_service.h"

namespace sdk {

ENUM(InternetDetectionApproach, Ystra = 0, BelgorReachability = 1, DnsResolution = 2, YstraWithDnsResolution = 3,
     AlwaysOnline = 4, AlwaysOffline = 5);

struct InternetAccessChanged {
  bool HasInternetAccess = false;
};

class IDeviceInfoService : public virtual framework::IGameService {
 public:
  virtual bool UpdateAndGetHasInternetAccess() = 0;
  // May be half a minute old.
  virtual bool GetHasInternetAccess() = 0;
  // Asks by the given approach, so the answer can differ from that of the plain getter at the same
  // moment.
  virtual bool GetHasInternetAccess(InternetDetectionApproach approach) = 0;

  virtual float GetHardwareOutputVolume() = 0;
  virtual bool DetectHeadset() = 0;

  // In capitals.
  virtual std::string GetCountryCode() = 0;
  virtual std::string GetSimCountryCode() = 0;
  virtual std::string GetNetworkCountryCode() = 0;
};

}  // namespace sdk

SERVICE_GETTER(DeviceInfoService, sdk::IDeviceInfoService)
