#pragma once

#include <memory>

#include "base/object.h"
#include "base/task.h"
#include "framework/asset_path.h"
#include "levels/data/level_data.h"

namespace levels {

// From a place in the progression to a level. A file that is missing or broken is an error that names it.
struct LevelProvider {
  // A copy of its own for every caller, with the stock pile adjusted.
  static std::shared_ptr<LevelData> LoadLevelData(int32_t levelIndex);
  static base::Task<std::shared_ptr<LevelData>> LoadLevelDataAsync(int32_t levelIndex);

  // The one loaded object, as it is.
  static std::shared_ptr<LevelData> LoadEndOfContentLevelData(int32_t endOfContentLevelIndex);
  static base::Task<std::shared_ptr<LevelData>> LoadEndOfContentLevelDataAsync(int32_t endOfContentLevelIndex);
  static std::shared_ptr<LevelData> LoadAsset(const framework::AssetPath& path);
};

class ILevelProvider : public virtual base::Object {
 public:
  virtual std::shared_ptr<LevelData> LoadLevelData(int32_t levelIndex) = 0;
  virtual base::Task<std::shared_ptr<LevelData>> LoadLevelDataAsync(int32_t levelIndex) = 0;
};

class DefaultLevelProvider final : public ILevelProvider {
 public:
  std::shared_ptr<LevelData> LoadLevelData(int32_t levelIndex) override {
    return LevelProvider::LoadLevelData(levelIndex);
  }
  base::Task<std::shared_ptr<LevelData>> LoadLevelDataAsync(int32_t levelIndex) override {
    return LevelProvider::LoadLevelDataAsync(levelIndex);
  }
};

}  // namespace levels
