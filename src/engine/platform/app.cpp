#include "engine/platform/app.h"

#include <SDL.h>
#include <ifaddrs.h>
#include <net/if.h>
#include <sys/utsname.h>

#include <algorithm>
#include <cstdlib>
#include <cstring>
#include <fstream>

#include "engine/core/loop.h"
#include "engine/core/world.h"
#include "engine/platform/sensors.h"

namespace engine {
namespace {

struct State {
  std::vector<std::string> arguments;
  std::optional<DeviceRecord> device;
  std::optional<int> exitCode;
  std::string clipboard;
  std::vector<std::string> openedAddresses;
  int frameLimit = 60;
  bool hasFocus = true;
  bool isPaused = false;
};

State state;

const ResetHook forgetState([] {
  state = {};
  App::LowMemory = {};
  App::WindowClosing = {};
});

bool HasWindow() {
  return SDL_WasInit(SDL_INIT_VIDEO) != 0;
}

// What follows the colon on the first line that begins with `start`; with no start, the whole first line.
std::string SystemFact(const char* file, std::string_view start = {}) {
  std::ifstream in(file);
  for (std::string line; std::getline(in, line);) {
    if (start.empty()) return line;
    if (line.starts_with(start)) return line.substr(std::min(line.find(": "), line.size() - 2) + 2);
  }
  return "unknown";
}

bool HasNetwork() {
  ifaddrs* all = nullptr;
  if (getifaddrs(&all) != 0) return false;
  bool found = false;
  for (const ifaddrs* each = all; each != nullptr; each = each->ifa_next) {
    found = found || (each->ifa_flags & (IFF_RUNNING | IFF_LOOPBACK)) == IFF_RUNNING;
  }
  freeifaddrs(all);
  return found;
}

std::string SystemLocale() {
  for (const char* variable : {"LC_ALL", "LC_MESSAGES", "LANG"}) {
    const char* value = std::getenv(variable);
    if (value == nullptr || *value == '\0') continue;
    std::string locale(value, std::strcspn(value, ".@"));
    std::ranges::replace(locale, '_', '-');
    if (locale != "C" && locale != "POSIX") return locale;
    break;
  }
  return "en-US";
}

DeviceRecord ReadDevice() {
  DeviceRecord device;
  utsname system{};
  uname(&system);
  device.model = SystemFact("/sys/class/dmi/id/product_name");
  device.operatingSystem = std::string(system.sysname) + " " + system.release;
  // The system has no name for a 64-bit ARM processor.
  const bool isArm = std::string_view(system.machine) == "aarch64";
  device.processor = isArm ? "ARM64" : SystemFact("/proc/cpuinfo", "model name");
  device.processorCount = SDL_GetCPUCount();
  device.memoryMegabytes = SDL_GetSystemRAM();
  device.graphics = HasWindow() ? SDL_GetCurrentVideoDriver() : "none";
  if (HasWindow()) {
    device.isCharging = SDL_GetPowerInfo(nullptr, nullptr) == SDL_POWERSTATE_CHARGING;
    device.batteryLevel = ReadBatteryLevel();
  }
  device.isReachable = HasNetwork();
  device.locale = SystemLocale();
  return device;
}

}  // namespace

base::Signal<> App::LowMemory;
base::Signal<bool&> App::WindowClosing;

void App::SetArguments(std::vector<std::string> arguments) {
  state.arguments = std::move(arguments);
}

const std::vector<std::string>& App::Arguments() {
  return state.arguments;
}

bool App::IsProvided(std::string_view name) {
  return std::ranges::find(Arguments(), name) != Arguments().end();
}

std::optional<std::string> App::Option(std::string_view name) {
  for (size_t i = 1; i < state.arguments.size(); ++i) {
    if (state.arguments[i - 1] == name) return state.arguments[i];
  }
  return std::nullopt;
}

std::string App::Version() {
  return OSTREL_VERSION;
}

std::string App::Platform() {
  return SDL_GetPlatform();
}

DeviceRecord& App::Device() {
  if (!state.device) state.device = ReadDevice();
  return *state.device;
}

bool App::HasFocus() {
  return state.hasFocus;
}

void App::SetFocus(bool hasFocus) {
  if (std::exchange(state.hasFocus, hasFocus) != hasFocus) World::Get().TellFocus(hasFocus);
}

void App::SetPaused(bool isPaused) {
  if (std::exchange(state.isPaused, isPaused) != isPaused) World::Get().TellPause(isPaused);
}

void App::CloseWindow() {
  bool isHeldOpen = false;
  WindowClosing.Emit(isHeldOpen);
  if (!isHeldOpen) Quit();
}

void App::Quit(int code) {
  state.exitCode = code;
}

std::optional<int> App::ExitCode() {
  return state.exitCode;
}

void App::AnnounceQuit() {
  World::Get().TellQuit();
}

std::string App::Clipboard() {
  if (!HasWindow()) return state.clipboard;
  const std::unique_ptr<char, decltype(&SDL_free)> text(SDL_GetClipboardText(), &SDL_free);
  return text ? text.get() : "";
}

void App::SetClipboard(std::string_view text) {
  state.clipboard = text;
  if (HasWindow()) SDL_SetClipboardText(state.clipboard.c_str());
}

bool App::OpenAddress(std::string_view address) {
  if (!address.starts_with("http://") && !address.starts_with("https://") && !address.starts_with("market://")) {
    Console::Write(Console::Warning, "Refused to open the address " + std::string(address));
    return false;
  }
  const std::string& noted = state.openedAddresses.emplace_back(address);
  return !HasWindow() || SDL_OpenURL(noted.c_str()) == 0;
}

const std::vector<std::string>& App::OpenedAddresses() {
  return state.openedAddresses;
}

int App::FrameLimit() {
  return state.frameLimit;
}

void App::SetFrameLimit(int limit) {
  state.frameLimit = std::max(limit, 0);
}

}  // namespace engine
