#pragma once

#include <string>

#include "base/cancellation.h"
#include "base/describe_fwd.h"
#include "base/task.h"
#include "sdk/host/device_info_service.h"

namespace sdk {

class IYstraService;
struct IDeviceInfo;

struct DeviceInfoSettings : base::Object {
  static void Describe(base::Describing<DeviceInfoSettings>& type);

  // Looked up every few seconds to learn whether names resolve. With the embedded server nothing need leave the
  // machine; a build with a server of its own names a public host here.
  std::string ProbeHostName = "localhost";
};

class YstraDeviceInfoService final : public IDeviceInfoService, public virtual base::IDisposable {
 public:
  explicit YstraDeviceInfoService(IYstraService& ystra) : ystra(ystra) {}
  ~YstraDeviceInfoService() override { Dispose(); }

  bool UpdateAndGetHasInternetAccess() override;
  bool GetHasInternetAccess() override;
  bool GetHasInternetAccess(InternetDetectionApproach approach) override;
  // These two touch only the calls without an approach.
  void ForceOffline() { SetForcedOffline(true); }
  void ForceOnline() { SetForcedOffline(false); }

  float GetHardwareOutputVolume() override;
  bool DetectHeadset() override;
  // Empty where the device doesn't know.
  std::string GetCountryCode() override;
  std::string GetSimCountryCode() override;
  std::string GetNetworkCountryCode() override;

  bool IsInitialized() const override { return isInitialized; }
  base::Routine Initialize() override;
  void Dispose() override { probing.Cancel(); }

 private:
  IDeviceInfo& Module() const;
  void SetForcedOffline(bool isForced);
  base::Task<> ProbeNameResolution(std::string host, base::CancelToken token);

  IYstraService& ystra;
  base::CancelSource probing;
  float timeNextUpdate = 0;
  bool hasInternetAccess = false;
  bool forceOffline = false;
  bool canResolveHost = true;
  bool isInitialized = false;
};

}  // namespace sdk
