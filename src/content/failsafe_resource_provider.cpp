/*
 * Both load methods first exchange the path, let the wrapped provider load the result, and then
 * lay JSON over the asset. They draw on two maps that InitOverrides fills: replacements are found
 * by relative path, JSON by the exact path that the caller asked for. While the maps are empty, a
 * load passes through unchanged.
 */
#include "content/failsafe_resource_provider.h"

#include "base/json.h"
#include "base/json_value.h"
#include "base/text.h"
#include "content/ostrel_addressable_service.h"
#include "engine/core/registry.h"
#include "engine_support/coroutines/waits.h"
#include "engine_support/resources/built_in_resource_provider.h"
#include "player_data/saves/app_state_detection_service.h"
#include "player_data/settings/skin_settings.h"

namespace content {
namespace {

using engine_support::AnyReleasableAsset;

// Used for storing and for looking up replacements alike, so different spellings of one resource
// meet under the same key.
std::string RelativePathOf(const std::string& path) {
  return engine_support::BelgorResourcesResourceProvider::SanitizePath(path);
}

// Writes through the class's registered fields. An asset whose class is not registered, or has no
// fields, stays as it is without an error.
void Fill(engine::Object& asset, const base::JsonValue& members) {
  const engine::ObjectClass* known = engine::ObjectClass::Find(typeid(asset));
  if (known && known->fields)
    base::ReadJson(known->fields(), known->record(asset), members.ToString(), base::mappedJson);
}

// Changes the loaded object in place. A failure to parse or fill is logged and goes no further, so
// the caller still gets its asset.
void ApplyOverrides(const AnyReleasableAsset& loaded, const std::string& json) {
  if (json.empty() || !loaded.Untyped()) return;
  try {
    const base::JsonValue handle = base::JsonValue::Parse(json, "The override of " + loaded.AssetKey());
    for (const std::string& key : handle.Keys()) {
      // The case of this key does not matter, and other keys at the top level are ignored.
      if (base::EqualsAnyCase(key, "LoadedAsset")) Fill(*loaded.Untyped(), handle[key]);
    }
  } catch (...) {
    framework::ConsoleLog::Exception(std::current_exception());
  }
}

}  // namespace

AnyReleasableAsset FailsafeOverridesResourceProviderDecorator::LoadAs(const std::string& path, engine::AssetType type) {
  const AnyReleasableAsset loaded = resourceProvider->LoadAs(PathToLoad(path), type);
  // Looks up the JSON by the original path, not the replacement: if mint is led to plum, the
  // override for mint still applies.
  ApplyOverrides(loaded, GetPerAssetOverrides(path));
  return loaded;
}

framework::IAsync<AnyReleasableAsset> FailsafeOverridesResourceProviderDecorator::LoadAsyncAs(const std::string& path,
                                                                                              engine::AssetType type) {
  // The JSON is copied when the load begins, so the callback needs neither the provider nor its
  // maps later.
  const auto apply = [json = GetPerAssetOverrides(path)](const AnyReleasableAsset& loaded) {
    ApplyOverrides(loaded, json);
  };
  return resourceProvider->LoadAsyncAs(PathToLoad(path), type).Then(apply);
}

// The content has waited for the settings, and may bring the skins.
base::Routine FailsafeOverridesResourceProviderDecorator::Initialize() {
  // Reading the skins before this service is ready could miss those that the content brings.
  co_yield engine_support::WaitForService<IOstrelAddressableService>();
  InitOverrides();
}

// The order sets the precedence: a later skin replaces an earlier one for the same path, and the
// fail-safe settings, written last, replace both. A second call would add to the maps without
// clearing them.
void FailsafeOverridesResourceProviderDecorator::InitOverrides() {
  const auto* appState = Services::TryGetService<player_data::IAppStateDetectionService>();
  // Without the detection service the old overrides count as not in use.
  for (const auto& skin :
       Settings::SkinSettings().ActiveSkinDefinitions(appState && appState->AreWeUsingOldOverrides())) {
    for (const auto& [path, replacement] : skin.SkinPartsAsStrings()) replacements[RelativePathOf(path)] = replacement;
  }
  const player_data::FailSafeSettings& failSafe = Settings::FailSafeSettings();
  for (const auto& [path, replacement] : failSafe.pathReplacementOverrides)
    replacements[RelativePathOf(path)] = replacement;
  // Filed without shortening the path, so "mint" and "Assets/Resources/mint.asset" are different
  // keys here, unlike among the replacements.
  for (const auto& [path, json] : failSafe.perAssetOverrides) overrides[path] = json;
  isInitialized = true;
}

// Takes one step only: with mint led to lime and lime to plum, asking for mint loads lime.
std::string FailsafeOverridesResourceProviderDecorator::PathToLoad(const std::string& path) const {
  if (replacements.empty()) return path;
  const auto replacement = replacements.find(RelativePathOf(path));
  return replacement == replacements.end() ? path : replacement->second;
}

std::string FailsafeOverridesResourceProviderDecorator::GetPerAssetOverrides(const std::string& path) const {
  return overrides.contains(path) ? overrides.at(path) : "";
}

}  // namespace content
