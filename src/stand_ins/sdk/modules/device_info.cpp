#include "native/modules/device_info.h"

#include <unistd.h>

#include <fstream>

#include "base/clock.h"
#include "stand_ins/sdk/machine_locale.h"
#include "stand_ins/sdk/module.h"

namespace stand_ins {
namespace {

constexpr int64_t ticksPerSecond = 10'000'000;

std::string FirstLineOf(const char* file) {
  std::string line;
  std::getline(std::ifstream(file), line);
  return line;
}

std::string ProcessorName() {
  std::ifstream lines("/proc/cpuinfo");
  for (std::string line; std::getline(lines, line);) {
    const size_t separator = line.find(": ");
    if (line.starts_with("model name") && separator != std::string::npos) return line.substr(separator + 2);
  }
  return "";
}

uint64_t BytesOfPages(uint64_t pages) {
  return pages * static_cast<uint64_t>(sysconf(_SC_PAGESIZE));
}

uint64_t ResidentBytes() {
  uint64_t allPages = 0;
  uint64_t residentPages = 0;
  std::ifstream("/proc/self/statm") >> allPages >> residentPages;
  return BytesOfPages(residentPages);
}

DeviceLocaleInfo Locale() {
  const std::string name = LocaleOfTheMachine();
  const size_t separator = name.find('_');
  return {name.substr(separator + 1), name.substr(0, separator), name, ""};
}

// The screen is the engine's to know, and no id of the machine is read.
DeviceSpecificInfo ThisDevice() {
  const base::TimeZone& zone = base::TimeZone::Local();
  return {
      .Manufacturer = FirstLineOf("/sys/class/dmi/id/sys_vendor"),
      .Id = "",
      .ModelName = FirstLineOf("/sys/class/dmi/id/product_name"),
      .ModelVersion = FirstLineOf("/sys/class/dmi/id/product_version"),
      .TimeZone = zone.Id(),
      .TimeZoneName = zone.Id(),
      .TimeZoneOffset = zone.OffsetAt(base::Clock::UtcNow()).ticks / ticksPerSecond,
      .RamMemory = BytesOfPages(sysconf(_SC_PHYS_PAGES)),
      .CpuInfo = ProcessorName(),
      .LocaleInfo = Locale(),
  };
}

// The command "ask" has the device put its argument as a question, and "answers" gives a line for each answer.
struct DeviceInfo : Module {
  using Api = DeviceInfoApi;

  void Start(DeviceSubplatform) {
    Serve(Api::create_device_specific_info, [device = ThisDevice()] { return UnlessFailing(device); });
    Serve(Api::create_device_sim_info, [] { return UnlessFailing(DeviceSimInfo{"", "", "", "", "", ""}); });
    Serve(Api::create_download_store_info, [] { return UnlessFailing(DownloadStoreInfo{.DownloadStoreUrl = ""}); });
    ServeRelease(Api::free_device_specific_info);
    ServeRelease(Api::free_device_sim_info);
    ServeRelease(Api::free_download_store_info);
    Serve(Api::get_consumed_memory, &ResidentBytes);
    Serve(Api::has_internet_access, [this] { return !Failing() && !world->IsOffline(); });
    Serve(Api::detect_headset, [] { return false; });
    Serve(Api::get_hardware_output_volume, [] { return 1.0f; });
    AddCommand("ask", [this](const std::string& question) {
      Ask({.title = Words::Plain(question), .field = Words(), .buttons = {{"Cancel"}, {"Ok"}}},
          [this](const SheetAnswer& answer) { answers += fmt::format("{} {}\n", answer.button, answer.typed); });
      return "";
    });
    AddCommand("answers", [this](const std::string&) { return answers; });
  }

  std::string answers;
};

}  // namespace

EXPORT_ANDROID_MODULE(DeviceInfo, device_info)

}  // namespace stand_ins
