#pragma once
// The small records that are saved for a player.

#include <optional>
#include <string>
#include <vector>

#include "base/describe_fwd.h"
#include "framework/persistence/data_persister.h"

namespace player_data {

struct PlayerApplicationData {
  static void Describe(base::Describing<PlayerApplicationData>& type);

  static constexpr int32_t CurrentDataVersion = 3;

  bool FirstRun() const { return !ApplicationAlreadyRun; }

  // How far the migrations have brought the saves.
  int32_t dataVersion = 0;
  bool ApplicationAlreadyRun = false;
};

struct PlayerCustomizationData {
  static void Describe(base::Describing<PlayerCustomizationData>& type);

  std::string Name = "YOU";
  int32_t AvatarId = 0;
  int64_t SelectedCardBackId = 0;
};

// The overrides that the server sent last, for a start at which it doesn't answer.
struct PlayerSettingsCacheData : framework::IClientOnlyData {
  static void Describe(base::Describing<PlayerSettingsCacheData>& type);

  std::vector<std::string> CachedJsonOverrides;
};

// The overrides that a developer has typed.
struct LocalOverridesData : framework::IClientOnlyData, framework::IVersionSpecificData {
  static void Describe(base::Describing<LocalOverridesData>& type);

  std::optional<std::string> Overrides;
};

}  // namespace player_data
