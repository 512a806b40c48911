/*
 * Forwards device queries to the native library. Simple values come straight from a call, while
 * the three structured records are fetched through a pair of native functions, one to create and
 * one to free.
 */
#include "sdk/modules/device_info.h"

#include "sdk/bridge/wrapper.h"

namespace sdk {
namespace {

struct DeviceInfo final : Wrapper<IDeviceInfo, DeviceInfoApi> {
  using Wrapper::Wrapper;

  std::optional<DeviceSpecificInfo> CreateDeviceSpecificInfo() override {
    // The two functions must belong together: the record has to be freed by the counterpart of the
    // function that made it. The result is optional, so callers must allow for no record.
    return Take(Api::create_device_specific_info, Api::free_device_specific_info);
  }

  std::optional<DeviceSimInfo> CreateDeviceSimInfo() override {
    return Take(Api::create_device_sim_info, Api::free_device_sim_info);
  }

  std::optional<DownloadStoreInfo> CreateDownloadStoreInfo() override {
    return Take(Api::create_download_store_info, Api::free_download_store_info);
  }

  uint64_t GetConsumedMemory() override { return Call(Api::get_consumed_memory); }

  bool HasInternetAccess() override { return Call(Api::has_internet_access); }

  bool DetectHeadset() override { return Call(Api::detect_headset); }

  float GetHardwareOutputVolume() override { return Call(Api::get_hardware_output_volume); }
};

}  // namespace

std::unique_ptr<IDeviceInfo> MakeDeviceInfo(const Needs& needs, DeviceSubplatform subplatform) {
  return std::make_unique<DeviceInfo>(needs, subplatform);
}

}  // namespace sdk
