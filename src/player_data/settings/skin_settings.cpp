/*
 * Holds the skins and the path overrides that decide which assets are loaded. The skin section
 * stores paths to JSON files, which are read and parsed when the active skins are asked for.
 * Overrides reach both sections through named setters as well as plain fields: the skin setter
 * replaces the list, while the fail-safe ones add to theirs.
 */
#include "player_data/settings/skin_settings.h"

#include <fmt/core.h>

#include <cctype>

#include "base/json.h"
#include "base/text.h"
#include "base/type.h"
#include "engine/assets/assets.h"

namespace player_data {

SETTINGS_SECTION(SkinSettings);
SETTINGS_SECTION(FailSafeSettings);

DESCRIBE(SkinDefinition) {
  type.FIELD(skinParts);
}

DESCRIBE(SkinSettings) {
  type.FIELD(activeSkinDefinitionPaths).FIELD(seasonName);
  type.Set<&SkinSettings::ActivateSkinFromPath>("ActivateSkinFromPath");
}

DESCRIBE(FailSafeSettings) {
  type.FIELD(pathReplacementOverrides).FIELD(perAssetOverrides);
  type.Set<&FailSafeSettings::PathReplacementOverridesAppend>("PathReplacementOverridesAppend");
  type.Set<&FailSafeSettings::PerAssetOverridesAppend>("PerAssetOverridesAppend");
}

StringPairs SkinDefinition::SkinPartsAsStrings() const {
  StringPairs pairs;
  for (const auto& [asset, replacement] : skinParts) pairs.push_back({asset.path, replacement.path});
  return pairs;
}

void SkinDefinition::ReplaceAllAssetPaths(std::string_view from, std::string_view to) {
  // The replaced asset's own path, the key, stays as it is. From "a/" to "b/", the pair x, a/y
  // becomes x, b/y.
  for (auto& part : skinParts) part.value = base::ReplaceAll(part.value.path, from, to);
}

std::vector<SkinDefinition> SkinSettings::ActiveSkinDefinitions(bool usingOldOverrides) const {
  std::vector<SkinDefinition> skins;
  for (const framework::AssetPath& skin : activeSkinDefinitionPaths) {
    try {
      const auto file = engine::Assets::Get<engine::TextAsset>(skin.path);
      skins.push_back(base::FromJson<SkinDefinition>(file->Text(), base::mappedJson, skin.path));
    } catch (const base::Error&) {
      if (usingOldOverrides) continue;
      framework::Log::Error(fmt::format(
          "[SkinSettings.ActiveSkinDefinitions] Failed to load SkinDefinition from path '{}'. Exception: {}", skin.path,
          base::FullText(std::current_exception())));
    }
  }
  return skins;
}

void SkinSettings::ActivateSkinFromPath(const std::string& path) {
  if (path.empty())
    return framework::Log::Error("[SkinSettings.ActivateSkinFromPath] Path to SkinDefinition is null/empty");
  // Assigned, not appended. An empty path has returned above, so it leaves the current skin
  // active.
  activeSkinDefinitionPaths = {path};
}

std::string SkinSettings::SeasonName() const {
  std::string name = seasonName;
  // The letter is taken as unsigned because isspace is undefined for negative values, which a
  // plain char may have outside ASCII. "Ice Age 2" becomes "IceAge2"; the stored name keeps its
  // blanks.
  std::erase_if(name, [](unsigned char letter) { return std::isspace(letter); });
  return name;
}

void FailSafeSettings::PathReplacementOverridesAppend(const StringPairs& pairs) {
  // Entries already there stay in front, and duplicates are kept. The argument must not be this
  // same list, since inserting a vector's own range into it is undefined.
  pathReplacementOverrides.insert(pathReplacementOverrides.end(), pairs.begin(), pairs.end());
}

void FailSafeSettings::PerAssetOverridesAppend(const StringPairs& pairs) {
  perAssetOverrides.insert(perAssetOverrides.end(), pairs.begin(), pairs.end());
}

}  // namespace player_data
