/*
 * Declares queries about the device, its SIM, the store, memory, network and sound, all answered
 * directly without callbacks.
 */
#pragma once

#include "native/modules/device_info.h"
#include "sdk/ystra_module.h"

namespace sdk {

// What the library knows of the device.
struct IDeviceInfo : public virtual IYstraModule {
  virtual std::optional<DeviceSpecificInfo> CreateDeviceSpecificInfo() = 0;
  virtual std::optional<DeviceSimInfo> CreateDeviceSimInfo() = 0;
  virtual std::optional<DownloadStoreInfo> CreateDownloadStoreInfo() = 0;
  // In bytes.
  virtual uint64_t GetConsumedMemory() = 0;
  // Divides by 1,048,576, so a megabyte here is 2 to the power of 20 bytes: 157,286,400 bytes give
  // 150. It makes a fresh query through GetConsumedMemory each time.
  float GetConsumedMemoryMb() { return static_cast<float>(GetConsumedMemory()) / (1 << 20); }
  virtual bool HasInternetAccess() = 0;
  virtual bool DetectHeadset() = 0;
  // From 0 to 1.
  virtual float GetHardwareOutputVolume() = 0;
};

std::unique_ptr<IDeviceInfo> MakeDeviceInfo(const Needs& needs, DeviceSubplatform subplatform);

}  // namespace sdk
