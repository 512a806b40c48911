/*
 * Serves the levels that are played once the regular ones are won, from a saved place made up of a
 * level index and a pass number. The place is the key to the cached level, whose stock gets
 * smaller with the first passes. SetPlace saves a new place and empties the cache, and
 * SetCurrentLevel also announces the change on the event bus.
 */
#include "features/end_of_content/end_of_content_level_progression.h"

#include "contracts/economy/level_economy.h"
#include "engine_support/coroutines/waits.h"
#include "framework/context/registration.h"
#include "levels/level_provider.h"
#include "levels/progression/level_progression_settings.h"
#include "player_data/remote/settings_service.h"
#include "player_data/sync/player_data_sync_service.h"

namespace end_of_content {
namespace {

using levels::LevelProvider;

constexpr int32_t mostMissingCards = 3;

const framework::ServiceGroup levelServices("end_of_content/levels", [](framework::Registration& game) {
  game.Add<levels::IEndOfContentLevelProgressionService, EndOfContentLevelProgressionService>(
      game.Saved<EndOfContentLevelProgressionData>());
});

// A copy, since the loaded level is everybody's.
std::shared_ptr<levels::LevelData> WithShorterStock(const levels::LevelData& level, int32_t cycle) {
  auto copy = std::make_shared<levels::LevelData>(level);
  // The first pass already takes 1 card, the second 2, the third and later ones 3. With 24 cards
  // and cycle 5 the clamp gives 2, so 24 - 1 - 2 = 21 are left. The stock never falls below 0.
  copy->StockPileCount = std::max(0, level.StockPileCount - 1 - std::clamp(cycle, 0, mostMissingCards - 1));
  return copy;
}

std::shared_ptr<levels::LevelData> LevelAt(const EndOfContentLevelProgressionData& place) {
  return WithShorterStock(*LevelProvider::LoadEndOfContentLevelData(place.LevelIndex), place.ProgressionCycle);
}

// The place comes by value, since a reference could dangle once the coroutine has been suspended.
base::Task<std::shared_ptr<levels::LevelData>> LoadLevelAt(EndOfContentLevelProgressionData place) {
  const auto level = co_await LevelProvider::LoadEndOfContentLevelDataAsync(place.LevelIndex);
  co_return WithShorterStock(*level, place.ProgressionCycle);
}

}  // namespace

EndOfContentLevelProgressionService::EndOfContentLevelProgressionService(
    framework::Persisted<EndOfContentLevelProgressionData> data)
    : ServiceWithPersistedData(data), cache(&LevelAt, &LoadLevelAt) {}

base::Routine EndOfContentLevelProgressionService::Start() {
  co_yield engine_support::WaitForServices<player_data::PlayerDataSyncService, player_data::SettingsService>();
  Settings::LevelProgression().GetEndOfContentLevels();
}

int32_t EndOfContentLevelProgressionService::LevelOrdinal() const {
  // The index counts from 0 and the ordinal from 1 above its start.
  return Settings::LevelProgression().endOfContentProgressionStartOrdinal + LevelIndex() + 1;
}

rules::Currency EndOfContentLevelProgressionService::LevelEntryFee() {
  if (!LevelData()->ShouldPayEntryFee()) return rules::Coins::Zero();
  return Settings::Get<economy::ILevelEconomy>().GetGameStartCost();
}

levels::LevelDifficulty EndOfContentLevelProgressionService::CurrentLevelDifficulty() {
  return LevelData()->Difficulty;
}

void EndOfContentLevelProgressionService::SetCurrentLevel(int32_t levelIndex) {
  // With 20 levels the last index is 19, so 20 leads to index 0 and one pass more.
  const bool isPastTheLast = levelIndex > Settings::LevelProgression().MaxEndOfContentLevelIndex();
  SetPlace({isPastTheLast ? 0 : levelIndex, Data().ProgressionCycle + (isPastTheLast ? 1 : 0)});
  // Comes after SetPlace, so that whoever listens reads the new level and not the cached old one.
  Services::EventBus().PublishToAll(levels::EndOfContentLevelProgressionUpdatedEvent{});
}

void EndOfContentLevelProgressionService::SetPlace(EndOfContentLevelProgressionData place) {
  UpdatePersistedData(place);
  cache.Clear();
}

}  // namespace end_of_content
