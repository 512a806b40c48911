/*
 * Declares the saved place on the main levels, the service that works from it, and a front that
 * forwards to whichever progression is in force. The main service derives its answers from the
 * saved index: the level comes through a cache keyed by that index, and the ordinal and the end of
 * content come from the settings. Its difficulty handler exists only once the prerequisites are
 * ready. The front keeps no place of its own, so two calls in a row may reach different
 * progressions if the mode changes between them.
 */
#pragma once

#include <memory>
#include <optional>

#include "contracts/levels/level_progression_service.h"
#include "framework/persistence/persisted.h"
#include "levels/progression/level_cache.h"
#include "levels/progression/user_facing_level_difficulty_handler.h"
#include "levels/waiting_service.h"

namespace levels {

struct LevelProgressionData {
  static void Describe(base::Describing<LevelProgressionData>& type);

  // A save with an index below 0 is damaged.
  void Check() const;

  // The level that is played next.
  int32_t LevelIndex = 0;
};

// The player's way through the main levels.
class LevelProgressionService final : public virtual ILevelProgressionService,
                                      public WaitingService,
                                      private framework::ServiceWithPersistedData<LevelProgressionData> {
 public:
  // It waits for the player's data, the settings, the downloadable content and the IEOCALMService.
  LevelProgressionService(framework::Persisted<LevelProgressionData> data, framework::IEventBus& eventBus,
                          std::shared_ptr<ILevelProvider> levelProvider, const ILevelProgressionSettings& settings,
                          Prerequisites prerequisites = {});

  // Loads on the spot if the level isn't cached. Passing the index each time lets the cache notice
  // a save that was replaced from outside.
  std::shared_ptr<levels::LevelData> LevelData() override { return cache.LevelAt(LevelIndex()); }
  int32_t LevelIndex() const override { return Data().LevelIndex; }
  int32_t LevelOrdinal() const override { return settings.GetLevelOrdinal(LevelIndex()); }
  rules::Currency LevelEntryFee() override;
  LevelDifficulty CurrentLevelDifficulty() override { return LevelData()->Difficulty; }
  LevelDifficulty UserFacingLevelDifficulty() override;
  // The index may run past the last level. With four levels in play the highest index is 3, so 4
  // is the first for which this holds.
  bool HasReachedEndOfContent() const override { return LevelIndex() > settings.MaxLevelIndex(); }
  LevelProgressionType ProgressionType() const override { return LevelProgressionType::Main; }
  void SetCurrentLevel(int32_t levelIndex) override;
  // Goes through SetCurrentLevel so that the step is saved and announced too.
  void IncreaseCurrentLevel() override { SetCurrentLevel(LevelIndex() + 1); }
  // Once this is done, LevelData answers without loading, as long as the index hasn't changed and
  // the cache hasn't been cleared.
  base::Task<> EnsureLevelDataLoaded() override { return cache.EnsureLoaded(LevelIndex()); }

  void ClearCachedLevelData() { cache.Clear(); }
  // To be told of every download that has finished.
  void OnDownloadComplete(std::string_view dependency);

 private:
  void OnPrerequisitesReady() override;

  framework::IEventBus& eventBus;
  std::shared_ptr<ILevelProvider> levelProvider;
  // Held by reference, so the settings must outlive the service, as must the event bus.
  const ILevelProgressionSettings& settings;
  LevelCache<int32_t> cache;
  // Empty until OnPrerequisitesReady, so each use has to check it first.
  std::optional<UserFacingLevelDifficultyHandler> difficultyHandler;
};

// Passes every call to the end-of-content progression while that mode runs, and else to the main one.
class CurrentLevelProgressionService final : public ICurrentLevelProgressionService, public WaitingService {
 public:
  // Neither progression is owned, and both must outlive this object. With a null second one the
  // main progression answers in either mode.
  explicit CurrentLevelProgressionService(ILevelProgressionService& mainProgression,
                                          ILevelProgressionService* endOfContentProgression = nullptr);

  ILevelProgressionService* Progression(LevelProgressionType type) override;

  std::shared_ptr<levels::LevelData> LevelData() override { return InForce().LevelData(); }
  int32_t LevelIndex() const override { return InForce().LevelIndex(); }
  int32_t LevelOrdinal() const override { return InForce().LevelOrdinal(); }
  rules::Currency LevelEntryFee() override { return InForce().LevelEntryFee(); }
  LevelDifficulty CurrentLevelDifficulty() override { return InForce().CurrentLevelDifficulty(); }
  LevelDifficulty UserFacingLevelDifficulty() override { return InForce().UserFacingLevelDifficulty(); }
  bool HasReachedEndOfContent() const override { return InForce().HasReachedEndOfContent(); }
  LevelProgressionType ProgressionType() const override { return InForce().ProgressionType(); }
  void SetCurrentLevel(int32_t levelIndex) override { InForce().SetCurrentLevel(levelIndex); }
  void IncreaseCurrentLevel() override { InForce().IncreaseCurrentLevel(); }
  base::Task<> EnsureLevelDataLoaded() override { return InForce().EnsureLevelDataLoaded(); }

 private:
  // Const, yet it gives a mutable reference, so the const getters and the changing calls can share
  // it.
  ILevelProgressionService& InForce() const;

  ILevelProgressionService& mainProgression;
  ILevelProgressionService* endOfContentProgression;
};

}  // namespace levels
