/*
 * Provides services that report themselves initialized and give fixed answers, so code that asks
 * for them can run with no saved player. AddMockLevelServices puts them into a context; questions
 * about position and fees are answered, while asking for level data or moving to another level
 * throws.
 */
#pragma once
// Stand-ins for tools and tests that load levels without a player.

#include "base/errors.h"
#include "contracts/levels/level_progression_service.h"
#include "levels/progression/stock_adjustments.h"

namespace levels {

// The base is virtual, so MockStockAdjuster has one IGameService in spite of its several parents,
// and the two overrides here serve its interfaces as well.
class MockService : public virtual framework::IGameService {
 public:
  bool IsInitialized() const override { return true; }
  base::Routine Initialize() override { co_return; }
};

// Leaves every level as it is.
class MockStockAdjuster final : public IActiveLevelManagementService, public IEOCALMService, public MockService {
 public:
  bool Enabled() const override { return true; }
  void ModifyLevelData(int32_t, LevelData&) const override {}
};

// A player who has come very far, and stays there.
class MockLevelProgressionService : public ICurrentLevelProgressionService, public MockService {
 public:
  std::shared_ptr<levels::LevelData> LevelData() override { Refuse(); }
  int32_t LevelIndex() const override { return levelIndex; }
  int32_t LevelOrdinal() const override { return levelIndex + 1; }
  rules::Currency LevelEntryFee() override { return rules::Coins::Zero(); }
  LevelDifficulty CurrentLevelDifficulty() override { return LevelDifficulty::SuperEasy; }
  LevelDifficulty UserFacingLevelDifficulty() override { return LevelDifficulty::SuperEasy; }
  bool HasReachedEndOfContent() const override { return false; }
  LevelProgressionType ProgressionType() const override { return LevelProgressionType::Main; }
  void SetCurrentLevel(int32_t) override { Refuse(); }
  void IncreaseCurrentLevel() override { Refuse(); }
  base::Task<> EnsureLevelDataLoaded() override { return {}; }
  // One object answers for whichever type is asked for, so ProgressionType still reports Main.
  ILevelProgressionService* Progression(LevelProgressionType) override { return this; }

  int32_t levelIndex = 99999;

 private:
  // noreturn lets LevelData, which must return a value, consist of this call alone.
  [[noreturn]] static void Refuse() { throw base::NotImplementedError("The mock progression has no levels."); }
};

// Registers both progressions and both stock adjusters.
inline MockLevelProgressionService& AddMockLevelServices(framework::GameContext& context) {
  // One adjuster is added and then registered under its second interface as well.
  context.RegisterService<IEOCALMService>(context.Add<IActiveLevelManagementService, MockStockAdjuster>());
  auto& progression = context.Add<ILevelProgressionService, MockLevelProgressionService>();
  context.RegisterService<ICurrentLevelProgressionService>(progression);
  // Handed back so that the caller can set levelIndex, which the ordinal follows: 99999 gives
  // 100000.
  return progression;
}

}  // namespace levels
