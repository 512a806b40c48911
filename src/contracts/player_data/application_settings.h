#pragma once

#include <string>

#include "base/enum.h"
#include "base/time.h"
#include "contracts/settings.h"

namespace player_data {

struct ApplicationSettings : virtual base::Object {
  static void Describe(base::Describing<ApplicationSettings>& type);

  base::TimeSpan RemoteSettingsTimeout() const { return base::TimeSpan::FromSeconds(RemoteSettingsTimeoutInSeconds); }

  // How long the start waits for remote settings, and for the first fetch or send of the player's data.
  float RemoteSettingsTimeoutInSeconds = 3;
  // Counts only while the game has the focus.
  float PurchaseTimeoutInSeconds = 20;
  // How long the settings popup waits for the player's data to be sent.
  float SendToBackendWorkerTimeoutInSeconds = 10;
  float SendToBackendWorkerRetryBackoffInSeconds = 20;
  // From -96 to 12.
  float HapticsBusGainDb = 0;
  bool HapticsABTestEnabled = false;
  bool ShaderWarmupEnabled = true;

  // Overrides may set these, but nothing reads them.
  float ABTestRetryTimeInSeconds = 1;
  float IdentityConnectRetryTime = 1;
  float WaitingForShopTimeoutInSeconds = 6;
  std::string BaseResourcesFolder = "Assets/Resources/";
  std::string BaseAddressableResourcesFolder = "Assets/AddressableResources/";
  std::string LevelsFolder = "Levels/";
  std::string TestDataFolder = "Assets/TestData/";
  std::string storedFilesPrefix = "DuvedodozData_";
};

ENUM(StartupScreenType, MainMenu = 0, Meta = 1, Game = 2, LevelEditor = 3);

struct StartupSettings : virtual base::Object {
  static void Describe(base::Describing<StartupSettings>& type);

  StartupScreenType startupScreen = StartupScreenType::MainMenu;
};

}  // namespace player_data

SETTINGS_GETTER(Application, player_data::ApplicationSettings)
SETTINGS_GETTER(Startup, player_data::StartupSettings)
