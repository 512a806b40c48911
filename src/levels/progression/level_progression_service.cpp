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
      settings(settings) {}

void LevelProgressionService::OnPrerequisitesReady() {
  difficultyHandler.emplace(LevelIndex(), *levelProvider, settings);
}

// The place also changes behind this service's back, when the server's record replaces the saved one.
LevelProgressionService::Cache& LevelProgressionService::CurrentCache() {
  if (!cache || cache->levelIndex != LevelIndex()) {
    cache = std::make_shared<Cache>();
    cache->levelIndex = LevelIndex();
  }
  return *cache;
}

std::shared_ptr<LevelData> LevelProgressionService::LevelData() {
  Cache& current = CurrentCache();
  if (!current.level) current.level = levelProvider->LoadLevelData(current.levelIndex);
  return current.level;
}

base::Task<> LevelProgressionService::EnsureLevelDataLoaded() {
  Cache& current = CurrentCache();
  if (current.level) return {};
  if (current.loading.IsDone()) current.loading = Load(levelProvider, cache, current.levelIndex);
  return current.loading;
}

base::Task<> LevelProgressionService::Load(std::shared_ptr<ILevelProvider> provider, std::weak_ptr<Cache> cache,
                                           int32_t levelIndex) {
  const auto level = co_await provider->LoadLevelDataAsync(levelIndex);
  const auto target = cache.lock();
  if (target && !target->level) target->level = level;
}

rules::Currency LevelProgressionService::LevelEntryFee() {
  if (!LevelData()->ShouldPayEntryFee()) return rules::Coins::Zero();
  return Settings::Get<economy::ILevelEconomy>().GetGameStartCost();
}

LevelDifficulty LevelProgressionService::UserFacingLevelDifficulty() {
  const auto lowered = difficultyHandler ? difficultyHandler->UserFacingLevelDifficulty() : std::nullopt;
  return lowered ? *lowered : CurrentLevelDifficulty();
}

void LevelProgressionService::SetCurrentLevel(int32_t levelIndex) {
  if (difficultyHandler) difficultyHandler->OnLevelLeft(CurrentLevelDifficulty());
  Data().LevelIndex = levelIndex;
  SavePersistedData();
  ClearCachedLevelData();
  eventBus.PublishToAll(LevelProgressionUpdatedEvent{});
}

void LevelProgressionService::OnDownloadComplete(std::string_view dependency) {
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
  const auto* mode = Services::TryGetService<IEndOfContentMode>();
  return endOfContentProgression && mode && mode->IsEndOfContent() ? *endOfContentProgression : mainProgression;
}

}  // namespace levels
