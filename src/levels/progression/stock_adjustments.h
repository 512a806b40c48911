#pragma once
// Two services take cards from the stock piles of main levels as they are loaded, so that stretches of the game can be
// tuned from afar. Bonus levels and lessons are left alone.

#include <vector>

#include "contracts/settings.h"
#include "levels/waiting_service.h"

namespace levels {

struct LevelData;
class ILevelProgressionSettings;

struct StockPileModifier {
  static void Describe(base::Describing<StockPileModifier>& type);

  int32_t SizeGreaterThan = 0;
  int32_t CardsRemoved = 0;
};

// In ascending order of size. The last that applies to a pile counts.
using StockPileModifiers = std::vector<StockPileModifier>;

struct ActiveLevelManagementConfig {
  static void Describe(base::Describing<ActiveLevelManagementConfig>& type);

  // Ordinals, both included.
  int32_t LevelMin = 0;
  int32_t LevelMax = 0;
  StockPileModifiers Modifiers{};
};

struct ActiveLevelManagementSettings : virtual base::Object {
  static void Describe(base::Describing<ActiveLevelManagementSettings>& type);

  bool Enabled = false;
  std::vector<ActiveLevelManagementConfig> Configs;
};

struct EOCALMConfig {
  static void Describe(base::Describing<EOCALMConfig>& type);

  // How many of the last levels are affected.
  int32_t LevelRange = 0;
  StockPileModifiers Modifiers{};
};

struct EOCALMSettings : virtual base::Object {
  static void Describe(base::Describing<EOCALMSettings>& type);

  bool Enabled = false;
  EOCALMConfig Config;
};

class IStockAdjuster : public virtual framework::IGameService {
 public:
  virtual bool Enabled() const = 0;
  virtual void ModifyLevelData(int32_t levelIndex, LevelData& level) const = 0;
};

// For ranges of levels.
class IActiveLevelManagementService : public virtual IStockAdjuster {};
// For the last levels before the end of the content.
class IEOCALMService : public virtual IStockAdjuster {};

// Both wait for the SDK, the player's data and the settings.
class ActiveLevelManagementService final : public IActiveLevelManagementService, public WaitingService {
 public:
  explicit ActiveLevelManagementService(const ActiveLevelManagementSettings& settings, Prerequisites prerequisites = {})
      : WaitingService(std::move(prerequisites)), settings(settings) {}

  bool Enabled() const override { return IsInitialized() && settings.Enabled; }
  void ModifyLevelData(int32_t levelIndex, LevelData& level) const override;

 private:
  const ActiveLevelManagementSettings& settings;
};

class EOCALMService final : public IEOCALMService, public WaitingService {
 public:
  EOCALMService(const EOCALMSettings& settings, const ILevelProgressionSettings& progression,
                Prerequisites prerequisites = {})
      : WaitingService(std::move(prerequisites)), settings(settings), progression(progression) {}

  bool Enabled() const override { return IsInitialized() && settings.Enabled; }
  void ModifyLevelData(int32_t levelIndex, LevelData& level) const override;

 private:
  const EOCALMSettings& settings;
  const ILevelProgressionSettings& progression;
};

}  // namespace levels
