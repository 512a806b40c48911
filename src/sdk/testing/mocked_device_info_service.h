/*
 * Gives tests a device service with fixed answers, where internet access is the one thing a test
 * can change. The connectivity queries read a single flag, which starts as online.
 */
#pragma once

#include "sdk/host/device_info_service.h"

namespace sdk {

class MockedDeviceInfoService final : public IDeviceInfoService {
 public:
  void SetHasInternetAccess(bool value) { hasInternetAccess = value; }

  bool UpdateAndGetHasInternetAccess() override { return hasInternetAccess; }
  bool GetHasInternetAccess() override { return hasInternetAccess; }
  bool GetHasInternetAccess(InternetDetectionApproach approach) override {
    // AlwaysOnline and AlwaysOffline overrule the flag; other approaches return it. With the flag
    // at true, AlwaysOffline still yields false.
    return approach == InternetDetectionApproach::AlwaysOnline ||
           (approach != InternetDetectionApproach::AlwaysOffline && hasInternetAccess);
  }
  float GetHardwareOutputVolume() override { return 0; }
  bool DetectHeadset() override { return false; }
  std::string GetCountryCode() override { return "US"; }
  std::string GetSimCountryCode() override { return "US"; }
  std::string GetNetworkCountryCode() override { return "US"; }
  bool IsInitialized() const override { return true; }
  base::Routine Initialize() override { return {}; }

 private:
  bool hasInternetAccess = true;
};

}  // namespace sdk
