#pragma once

#include <map>
#include <memory>

#include "contracts/settings/root_settings.h"
#include "framework/context/context.h"
#include "levels/progression/level_progression_settings.h"

namespace devtools {

// The shipped settings, of which a tool may replace whole sections.
class MockSettingsProvider final : public contracts::VanillaSettingsService {
 public:
  MockSettingsProvider() : VanillaSettingsService(contracts::RootSettings::Load()) {}

  template <class Section>
  void RegisterSettings(std::shared_ptr<Section> settings) {
    mockSettings[typeid(Section)] = std::move(settings);
  }
  void ClearSettings() { mockSettings.clear(); }

  using ISettingsProvider::GetSettings;
  base::Object& GetSettings(std::type_index type, TypeTest isOfType) override;

 private:
  std::map<std::type_index, std::shared_ptr<base::Object>> mockSettings;
};

// The global context of a tool, for as long as it lives: it loads and plays levels, with no player, server or screen.
// The features that the program has add their doubles as MockServices.
class MockAppContext final : public framework::GameContext {
 public:
  // Whether a scaled coin counts as one coin, or follows the level's entry fee as it does in the game.
  enum class ScaledCoins { AsWritten, Converted };

  // Replaces the context that there is.
  explicit MockAppContext(ScaledCoins scaledCoins = ScaledCoins::AsWritten);
  // Null when there is one already, which then serves.
  static std::unique_ptr<MockAppContext> CreateIfNoOtherContextExists();

  MockSettingsProvider& GetMockSettingsProvider() { return *mockSettingsProvider; }
  // Puts the levels that are kept for the end of the content after the main ones.
  void PutAllLevelsInPlay();

 private:
  void RegisterServices(ScaledCoins scaledCoins);

  MockSettingsProvider* mockSettingsProvider = nullptr;
};

}  // namespace devtools
