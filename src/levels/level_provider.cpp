/*
 * Finds the asset path for a place in the progression, loads the level and, for ordinary levels,
 * hands out an adjusted copy. The immediate and the asynchronous ways differ just in how the asset
 * is fetched; both end in AdjustedCopy. Levels for the end of the content skip that step, so their
 * callers share the loaded object and see each other's changes.
 */
#include "levels/level_provider.h"

#include "base/type.h"
#include "engine/assets/assets.h"
#include "engine/core/registry.h"
#include "engine_support/resources/required_resource.h"
#include "levels/progression/level_progression_settings.h"
#include "levels/progression/stock_adjustments.h"

namespace levels {
namespace {

// Described, so that the fail-safe settings can override a level's values.
struct LevelAsset : engine::DataAsset, LevelData {
  static void Describe(base::Describing<LevelAsset>& type) { type.From<LevelData>(); }
};
DATA_ASSET(LevelAsset);

// Assigns the LevelData part alone, so the asset part made by New stays as it is.
engine::Ref<LevelAsset> ReadLevel(const engine::AssetFile& file) {
  auto asset = engine::New<LevelAsset>();
  static_cast<LevelData&>(*asset) = LevelData::FromFile(file.Read(), file.name);
  return asset;
}

// Nothing uses this object by name; creating it ties the file extension to ReadLevel.
const engine::AssetLoader levelFiles(".level", &ReadLevel);

// Points into the loaded asset and makes no copy.
std::shared_ptr<LevelData> LevelIn(const engine::Ref<LevelAsset>& loaded) {
  return loaded.Shared();
}

// The path is taken by value because a coroutine may outlive its caller's string.
base::Task<std::shared_ptr<LevelData>> LoadAssetAsync(framework::AssetPath path) {
  auto* provider = Services::TryGetService<engine_support::IResourceProvider>();
  // Without a resource provider the level is loaded on the spot, and the task has nothing to wait
  // for.
  if (!provider) co_return LevelProvider::LoadAsset(path);
  const auto loaded = co_await provider->LoadAsync<LevelAsset>(path);
  co_return LevelIn(loaded.LoadedAsset());
}

// The loaded level stays untouched, so loading it again doesn't take cards away twice. The second
// service works on the stock that the first one left.
std::shared_ptr<LevelData> AdjustedCopy(const LevelData& level, int32_t levelIndex) {
  auto copy = std::make_shared<LevelData>(level);
  Services::GetService<IActiveLevelManagementService>().ModifyLevelData(levelIndex, *copy);
  Services::GetService<IEOCALMService>().ModifyLevelData(levelIndex, *copy);
  return copy;
}

}  // namespace

std::shared_ptr<LevelData> LevelProvider::LoadAsset(const framework::AssetPath& path) {
  return LevelIn(engine_support::Resource<LevelAsset>(path.path));
}

std::shared_ptr<LevelData> LevelProvider::LoadLevelData(int32_t levelIndex) {
  return AdjustedCopy(*LoadAsset(Settings::LevelProgression().GetLevelAssetPath(levelIndex)), levelIndex);
}

base::Task<std::shared_ptr<LevelData>> LevelProvider::LoadLevelDataAsync(int32_t levelIndex) {
  const auto level = co_await LoadAssetAsync(Settings::LevelProgression().GetLevelAssetPath(levelIndex));
  co_return AdjustedCopy(*level, levelIndex);
}

std::shared_ptr<LevelData> LevelProvider::LoadEndOfContentLevelData(int32_t endOfContentLevelIndex) {
  return LoadAsset(Settings::LevelProgression().GetEndOfContentLevelAssetPath(endOfContentLevelIndex));
}

base::Task<std::shared_ptr<LevelData>> LevelProvider::LoadEndOfContentLevelDataAsync(int32_t endOfContentLevelIndex) {
  co_return co_await LoadAssetAsync(Settings::LevelProgression().GetEndOfContentLevelAssetPath(endOfContentLevelIndex));
}

}  // namespace levels
