/*
 * Declares the service that answers for the current level while the rounds are played. It reads
 * the level, its index and its difficulty from one saved place, and every setter here ends in
 * SetPlace, so the saved place and the cache change together.
 */
#pragma once

#include <memory>

#include "contracts/levels/level_progression_service.h"
#include "features/end_of_content/end_of_content_data.h"
#include "framework/context/starting_service.h"
#include "framework/persistence/persisted.h"
#include "levels/progression/level_cache.h"

namespace end_of_content {

// The way through the levels of the rounds, over and over. Each pass takes a card more from the stock, up to three.
class EndOfContentLevelProgressionService final
    : public levels::IEndOfContentLevelProgressionService,
      public framework::StartingService,
      private framework::ServiceWithPersistedData<EndOfContentLevelProgressionData> {
 public:
  explicit EndOfContentLevelProgressionService(framework::Persisted<EndOfContentLevelProgressionData> data);

  // The place goes along with the question, since the same index has a smaller stock in a later
  // pass.
  std::shared_ptr<levels::LevelData> LevelData() override { return cache.LevelAt(Data()); }
  int32_t LevelIndex() const override { return Data().LevelIndex; }
  int32_t LevelOrdinal() const override;
  rules::Currency LevelEntryFee() override;
  levels::LevelDifficulty CurrentLevelDifficulty() override;
  levels::LevelDifficulty UserFacingLevelDifficulty() override { return CurrentLevelDifficulty(); }
  bool HasReachedEndOfContent() const override { return true; }
  levels::LevelProgressionType ProgressionType() const override { return levels::LevelProgressionType::EndOfContent; }
  // Past the last one, the next pass begins.
  void SetCurrentLevel(int32_t levelIndex) override;
  // Goes through SetCurrentLevel, so the step after the last level wraps and the event is sent.
  void IncreaseCurrentLevel() override { SetCurrentLevel(LevelIndex() + 1); }
  base::Task<> EnsureLevelDataLoaded() override { return cache.EnsureLoaded(Data()); }
  // Back to the first level of the first pass. Unlike SetCurrentLevel, it sends no event.
  void ResetProgression() override { SetPlace({}); }

  void SetPlace(EndOfContentLevelProgressionData place);

 private:
  base::Routine Start() override;

  levels::LevelCache<EndOfContentLevelProgressionData> cache;
};

}  // namespace end_of_content
