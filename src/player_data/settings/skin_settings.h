#pragma once
// Two ways to change which assets the game loads without a new build.

#include <string>
#include <vector>

#include "contracts/settings.h"
#include "framework/asset_path.h"
#include "framework/serializable_pair.h"

namespace player_data {

using StringPairs = std::vector<framework::SerializableStringPair>;

// A JSON file among the assets.
struct SkinDefinition {
  static void Describe(base::Describing<SkinDefinition>& type);

  StringPairs SkinPartsAsStrings() const;
  // Within the paths of the replacements.
  void ReplaceAllAssetPaths(std::string_view from, std::string_view to);

  // An asset, and what replaces it.
  std::vector<framework::SerializablePair<framework::AssetPath, framework::AssetPath>> skinParts;
};

struct SkinSettings : virtual base::Object {
  static void Describe(base::Describing<SkinSettings>& type);

  // Loads them anew. One that fails is left out, and logged unless an older version's overrides may have named it.
  std::vector<SkinDefinition> ActiveSkinDefinitions(bool usingOldOverrides = false) const;
  // For overrides: makes it the only active skin.
  void ActivateSkinFromPath(const std::string& path);
  // Without blanks, as the keys of its texts have it.
  std::string SeasonName() const;

  std::vector<framework::AssetPath> activeSkinDefinitionPaths;
  std::string seasonName;
};

struct FailSafeSettings : virtual base::Object {
  static void Describe(base::Describing<FailSafeSettings>& type);

  // For overrides that add to the shipped entries.
  void PathReplacementOverridesAppend(const StringPairs& pairs);
  void PerAssetOverridesAppend(const StringPairs& pairs);

  // A path, and the path to load instead. They win over the skins.
  StringPairs pathReplacementOverrides;
  // A path, and JSON that is laid over the loaded asset.
  StringPairs perAssetOverrides;
};

}  // namespace player_data

SETTINGS_GETTER(SkinSettings, player_data::SkinSettings)
SETTINGS_GETTER(FailSafeSettings, player_data::FailSafeSettings)
