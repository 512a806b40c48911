/*
 * Moves the player along the main levels and picks the progression that answers for the current
 * mode. The saved index is the one source of the place, and the cache and the difficulty handler
 * follow it. A move tells the handler, saves, drops the cached level and then announces itself, in
 * that order.
 */
#include "levels/progression/level_progression_service.h"

#include "base/type.h"
#include "contracts/economy/level_economy.h"

namespace levels {

DESCRIBE(LevelProgressionData) {
  type.FIELD(LevelIndex).AfterRead<&LevelProgressionData::Check>();
}

void LevelProgressionData::Check() const {
  if (LevelIndex < 0) throw base::InvalidDataError("There is no level before the first.");
}

LevelProgressionService::LevelProgressionService(framework::Persisted<LevelProgressionData> data,
                                                 framework::IEventBus& eventBus,
                                                 std::shared_ptr<ILevelProvider> levelProvider,
                                                 const ILevelProgressionSettings& settings, Prerequisites prerequisites)
    : WaitingService(std::move(prerequisites)),
      ServiceWithPersistedData(data),
      eventBus(eventBus),
      levelProvider(std::move(levelProvider)),
      settings(settings),
      cache([this](int32_t index) { return this->levelProvider->LoadLevelData(index); },
            [this](int32_t index) { return this->levelProvider->LoadLevelDataAsync(index); }) {}

void LevelProgressionService::OnPrerequisitesReady() {
  difficultyHandler.emplace(LevelIndex(), *levelProvider, settings);
}

rules::Currency LevelProgressionService::LevelEntryFee() {
  if (!LevelData()->ShouldPayEntryFee()) return rules::Coins::Zero();
  return Settings::Get<economy::ILevelEconomy>().GetGameStartCost();
}

LevelDifficulty LevelProgressionService::UserFacingLevelDifficulty() {
  // Before the prerequisites are ready there is no handler, and the level's real difficulty is
  // shown.
  const auto lowered = difficultyHandler ? difficultyHandler->UserFacingLevelDifficulty() : std::nullopt;
  return lowered ? *lowered : CurrentLevelDifficulty();
}

void LevelProgressionService::SetCurrentLevel(int32_t levelIndex) {
  // This must come before the index changes, as CurrentLevelDifficulty reads the level at the
  // saved index and loads it if need be.
  if (difficultyHandler) difficultyHandler->OnLevelLeft(CurrentLevelDifficulty());
  Data().LevelIndex = levelIndex;
  SavePersistedData();
  // Needed even when the index stays the same, since the cache by itself drops a level only when
  // the place differs.
  ClearCachedLevelData();
  eventBus.PublishToAll(LevelProgressionUpdatedEvent{});
}

void LevelProgressionService::OnDownloadComplete(std::string_view dependency) {
  // Goes through the global settings because the interface held here has no such method.
  if (dependency == "EndOfContent") Settings::LevelProgression().ReassignEndOfContentLevelsWithRemoteCsv();
}

CurrentLevelProgressionService::CurrentLevelProgressionService(ILevelProgressionService& mainProgression,
                                                               ILevelProgressionService* endOfContentProgression)
    : WaitingService({&mainProgression, endOfContentProgression ? endOfContentProgression : &mainProgression}),
      mainProgression(mainProgression),
      endOfContentProgression(endOfContentProgression) {}

ILevelProgressionService* CurrentLevelProgressionService::Progression(LevelProgressionType type) {
  if (type == LevelProgressionType::Main) return &mainProgression;
  return type == LevelProgressionType::EndOfContent ? endOfContentProgression : nullptr;
}

ILevelProgressionService& CurrentLevelProgressionService::InForce() const {
  // Looked up at each call, so a change of mode counts from the next call on.
  const auto* mode = Services::TryGetService<IEndOfContentMode>();
  return endOfContentProgression && mode && mode->IsEndOfContent() ? *endOfContentProgression : mainProgression;
}

}  // namespace levels
