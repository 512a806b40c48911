// What the console can do by itself.

#include <arpa/inet.h>
#include <fmt/core.h>
#include <ifaddrs.h>
#include <net/if.h>

#include "base/errors.h"
#include "base/json_value.h"
#include "base/text.h"
#include "device/quality/hardware.h"
#include "devtools/console/cmd.h"
#include "engine/core/time.h"
#include "engine/platform/app.h"
#include "framework/logging.h"

namespace devtools {
namespace {

using namespace framework;

// For a remote panel, which is never served.
bool autoRefreshWidgets = false;

// The entry has no colour, kind or command mark of its own, so ShownColor gives it white.
void Say(std::string line) {
  CMD::Instance().logManager.CreateEntry({.message = std::move(line)});
}

// Listing returns a fresh vector, so its strings can be moved out.
void List() {
  for (std::string& line : Commands().Listing()) Say(std::move(line));
}

// Mixes readings with constants: deviceType, graphicsDeviceType, manufacturer and macAddress are
// fixed texts, and deviceName repeats the model. The sizes and counts go in as text, not as JSON
// numbers.
std::string AutomationDeviceInfo() {
  const engine::DeviceRecord& device = engine::App::Device();
  auto info = base::JsonValue::Object();
  info.Set("deviceName", device.model);
  info.Set("deviceModel", device.model);
  info.Set("deviceType", "Desktop");
  info.Set("operatingSystem", device.operatingSystem);
  info.Set("systemMemorySize", base::TextOf(device.memoryMegabytes));
  info.Set("graphicsMemorySize", base::TextOf(device.graphicsMegabytes));
  info.Set("processorCount", base::TextOf(device.processorCount));
  info.Set("processorFrequency", base::TextOf(device::HWCapabilities().ProcessorMegahertz()));
  info.Set("graphicsDeviceType", "OpenGL");
  info.Set("graphicsDeviceName", device.graphics);
  info.Set("manufacturer", "manufacturer");
  info.Set("model", device.model);
  info.Set("macAddress", "");
  return info.ToString();
}

// The device record is said first, so a failing getifaddrs costs only the address lines.
void SystemDeviceInfo() {
  Say(AutomationDeviceInfo());
  ifaddrs* interfaces = nullptr;
  if (getifaddrs(&interfaces) != 0) return;
  for (const ifaddrs* each = interfaces; each; each = each->ifa_next) {
    // An interface may have no address at all, so the pointer is tested before its family is read.
    // Only IPv4 passes, which is what makes the cast to sockaddr_in below valid.
    if (!(each->ifa_flags & IFF_UP) || !each->ifa_addr || each->ifa_addr->sa_family != AF_INET) continue;
    // inet_ntoa writes into a buffer that its next call reuses; format copies the text out at
    // once.
    Say(fmt::format("{}: {}", each->ifa_name, inet_ntoa(reinterpret_cast<sockaddr_in*>(each->ifa_addr)->sin_addr)));
  }
  freeifaddrs(interfaces);
}

std::string AppSpeedSet(const CMDCommand::Arguments& arguments) {
  const auto factor = static_cast<float>(std::get<double>(arguments[0]));
  // Stated as a negated range so that NaN, which fails both comparisons, is refused too. 0 and 100
  // themselves are accepted.
  if (!(factor >= 0 && factor <= 100)) throw base::ArgumentOutOfRangeError("factor", base::TextOf(factor));
  // Comes before SetScale, because Scale() must still give the old value here.
  Log::Info(fmt::format("Old time scale was: {}. New time scale is: {}", engine::Time::Scale(), factor));
  engine::Time::SetScale(factor);
  return {};
}

void DeclareCommands(Declarations& add) {
  // Runs List. Being hidden, it doesn't appear in the listing it prints.
  add.CommandAlias("Help", "", "List").Hidden();
  add.Command("List", "List all commands", List);
  add.Command("HealthCheck", "List all commands", {}, [](const auto&) { return "True"; }).Hidden();
  add.Command("Clear", "Clear the console log entries", [] { CMD::Instance().logManager.ClearEntries(); });
  add.Command("SystemDeviceInfo", "Displays information about the system & hardware", SystemDeviceInfo);
  add.Command("AutomationPing", "Used for Automation", [] {}).Hidden();
  add.Command("AutomationDeviceInfo", "Used for Automation", {}, [](const auto&) { return AutomationDeviceInfo(); })
      .Hidden();
  // The default of 1 makes the bare command restore normal speed. The six values are what
  // completion offers; AppSpeedSet itself takes numbers between them, such as 3.
  add.Command("AppSpeedSet", "Speed up or slow down the application time",
              {{"factor", CMDParameterType::Number, "1", {"0", "0.25", "0.5", "1", "2", "4"}}}, AppSpeedSet);
}

// The button aliases refer by name to commands declared in DeclareCommands, so a command renamed
// there must be renamed here as well.
const CommandSet defaults("CMDDefaultCommands", CommandScope::Everywhere, [](Declarations& add) {
  DeclareCommands(add);
  add.Group("CorvelConsole");
  add.ButtonAlias("List Commands", "List");
  add.ButtonAlias("Clear Device Log", "Clear");
  add.ButtonAlias("System Info", "SystemDeviceInfo");
  // The flag lives outside the set, so it keeps its value when the set is declared anew.
  add.Toggle("Auto Refresh Web Panel",
             {[] { return autoRefreshWidgets; }, [](bool isOn) { autoRefreshWidgets = isOn; }});
  add.Button("Refresh Web Panel", [] { Commands().WidgetUpdatedEvent.Emit(); });
});

}  // namespace
}  // namespace devtools
