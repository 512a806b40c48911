#pragma once

#include "contracts/settings/root_settings.h"
#include "economy/rewards/scaled_coins_conversion.h"
#include "economy/settings/economy_settings.h"
#include "engine_support/log_writer.h"
#include "levels/mock_services.h"
#include "levels/progression/level_progression_settings.h"

namespace devtools {

// The global context of a tool, for as long as it lives: just enough to load and play levels, with no player.
class MockAppContext final : public framework::GameContext {
 public:
  // Whether a scaled coin counts as one coin, or follows the level's entry fee as it does in the game.
  enum class ScaledCoins { AsWritten, Converted };

  explicit MockAppContext(ScaledCoins scaledCoins = ScaledCoins::AsWritten) {
    framework::GlobalContext::Set(this);
    Add<framework::ILogWriter, engine_support::BelgorLogWriter>(
        std::make_shared<const framework::LoggingLevelsSettings>(framework::LoggingLevel::Trace));
    Add<framework::ISettingsProvider, contracts::VanillaSettingsService>(contracts::RootSettings::Load());
    if (scaledCoins == ScaledCoins::Converted) {
      Add<economy::IScaledCoinsConversionService, economy::ScaledCoinsConverter>(Settings::Economy());
    } else {
      Add<economy::IScaledCoinsConversionService, economy::MockScaledCoinsConversionService>();
    }
    levels::AddMockLevelServices(*this);
  }

  // Puts the levels that are kept for the end of the content after the main ones.
  void PutAllLevelsInPlay() {
    auto& progression = GetSettings<levels::LevelProgressionSettings>();
    progression.progressionMaxLevel = static_cast<int32_t>(progression.allLevels.size());
  }
};

}  // namespace devtools
