#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "base/signal.h"

namespace engine {

// The machine. A test may fill it as it likes; `Loop::Reset` reads the real one again.
struct DeviceRecord {
  std::string model;
  std::string operatingSystem;
  std::string processor;
  int processorCount = 1;
  int memoryMegabytes = 0;
  std::string graphics;
  // The driver's own words, or nothing.
  std::string graphicsVersion;
  int graphicsMegabytes = 0;
  float dotsPerInch = 96;
  // 0 to 1; -1 without a battery.
  float batteryLevel = -1;
  bool isCharging = false;
  // Whether there is a network at all, not whether anybody answers on it.
  bool isReachable = true;
  // "en-US"
  std::string locale;
};

struct App {
  // The command line, without the program's name.
  static void SetArguments(std::vector<std::string> arguments);
  static const std::vector<std::string>& Arguments();
  static bool IsProvided(std::string_view name);
  // The argument that follows `name`.
  static std::optional<std::string> Option(std::string_view name);

  // "1.0.0"
  static std::string Version();
  static std::string Platform();
  static DeviceRecord& Device();

  // The window sets these, and every effective component is told.
  static bool HasFocus();
  static void SetFocus(bool hasFocus);
  static void SetPaused(bool isPaused);
  static base::Signal<> LowMemory;

  // The player closes the window, which ends the game. Whoever has to ask first sets the flag, and calls `Quit` later.
  static base::Signal<bool& /*isHeldOpen*/> WindowClosing;
  static void CloseWindow();
  // Only asks: whoever runs the loop ends it after this frame, and then calls `AnnounceQuit`.
  static void Quit(int code = 0);
  static std::optional<int> ExitCode();
  static void AnnounceQuit();

  // Without a window the clipboard is the program's own.
  static std::string Clipboard();
  static void SetClipboard(std::string_view text);
  // Opens http, https and store addresses and refuses all others. Without a window it only notes them.
  static bool OpenAddress(std::string_view address);
  static const std::vector<std::string>& OpenedAddresses();

  // Frames a second; 0 for no limit.
  static int FrameLimit();
  static void SetFrameLimit(int limit);
};

}  // namespace engine
