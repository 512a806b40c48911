/*
 * Raises the stored data version one step at a time, running the change that belongs to each step,
 * and clears outdated content overrides from the settings cache. The constructor does the clearing
 * when the app's version has changed, while the steps wait in Initialize for the inventory
 * service. The stored version is read anew before each step, so a save at 1 goes through the steps
 * for 1 and 2 and ends at 3. What a step or the clearing throws is logged and goes no further.
 */
#include "player_data/saves/player_data_migration_service.h"

#include <fmt/core.h>

#include <algorithm>
#include <array>

#include "base/text.h"
#include "contracts/economy/inventory_service.h"
#include "engine/platform/files.h"
#include "engine/platform/preferences.h"
#include "engine_support/coroutines/waits.h"
#include "engine_support/preferences.h"
#include "framework/context/global_context.h"
#include "framework/persistence/persistence.h"
#include "framework/utilities/version.h"
#include "player_data/records/player_records.h"
#include "player_data/saves/app_state_detection_service.h"
#include "player_data/saves/modification_tracking.h"
#include "player_data/saves/player_data_service.h"

namespace player_data {
namespace {

using engine::Files;
using framework::Log;

constexpr char forceKey[] = "ForceMigrationInDebugBuild";

constexpr std::array savedBeforeChangesWereTracked{
    "DailyLoginCalendarUserData", "AreaProgressionUserData", "PlayerCustomizationData", "PlayerFtueData",
    "LevelProgressionData",       "PlayerTutorialData",      "QuestsUserData",          "CollectionsUserData"};

void StartAnew(PlayerDataService& service) {
  service.ResetPlayersDataToInitialValues();
}

void MarkExistingDataDirty(PlayerDataService& service) {
  service.GetPersistedData<ModifiedPersisterData>().Modify([](ModifiedPersisterData& marks) {
    for (const char* name : savedBeforeChangesWereTracked) {
      const auto text = framework::ReadTextFile(PlayerDataService::GetSaveFilePathForType(name));
      // A missing or blank file holds nothing to send, so its name stays unmarked.
      if (text && !base::IsBlank(*text)) marks.MarkAsDirty(name);
    }
  });
}

framework::Version VersionOf(const Files::Path& file) {
  const std::string name = file.stem().string();
  // Without a digit in the name, find_first_of gives npos, and substr would throw on it. The min
  // turns it into the size, which yields an empty string.
  const std::string digits = name.substr(std::min(name.find_first_of("0123456789"), name.size()));
  const bool hasThreeParts =
      framework::VersionValidator::IsValidVersion(digits) && std::ranges::count(digits, '.') >= 2;
  // "PlayerSettingsCacheData1.10.2" gives 1.10.2. The plain name has no digits and gets the
  // default Version.
  return hasThreeParts ? framework::Version::Parse(digits) : framework::Version{};
}

// A save of version 2 has a settings cache for each version of the game.
void CopyExistingOverridesIfAny(PlayerDataService& service) {
  const auto& type = framework::DataType::Of<PlayerSettingsCacheData>();
  std::vector<Files::Path> caches = Files::List(PlayerDataService::SaveFilesRootFolderPath());
  // The test of the extension leaves out damaged copies, since "NAME.json.damaged" ends in
  // ".damaged".
  std::erase_if(caches, [name = base::ToLower(type.Name())](const Files::Path& file) {
    return file.extension() != ".json" || !base::Contains(base::ToLower(file.filename().string()), name);
  });
  if (caches.empty()) return Log::Info("No existing overrides file found, nothing to copy.");

  // The list can't be empty here, as max needs at least one element. Versions are compared by
  // their parts and not as text, so 1.10.2 beats 1.9.0.
  const Files::Path newest = std::ranges::max(caches, {}, VersionOf);
  const Files::Path plain = PlayerDataService::GetSaveFilePathForType(type);
  if (newest != plain) Files::Copy(newest, plain);
  // The record may have been read before the copy, and the cache would go on giving that older
  // value.
  service.InvalidateCachedValue(type);
  Log::Info("Copied existing overrides file to non-version-specific: " + newest.string());
}

// Looks at the first key only: {"ShopSettings": {}, "addressableSettings": {}} answers false.
bool BeginsWithContentSettings(std::string_view json) {
  json = base::Trim(json);
  if (!json.starts_with('{')) return false;
  json = base::Trim(json.substr(1));
  return json.starts_with("\"addressableSettings\"") || json.starts_with("\"AddressableSettings\"");
}

}  // namespace

void SanitizeCachedOverrides(std::vector<std::string>& overrides) {
  // Goes from the back, since erasing moves only the later elements, which are done with. The test
  // comes before the decrement, so an empty list never enters the loop.
  for (size_t index = overrides.size(); index-- > 0;) {
    if (!BeginsWithContentSettings(overrides[index])) continue;
    engine::Preferences::Delete("CatalogId");
    Log::Warning("Will remove obsolete override from cached settings:" + overrides[index]);
    overrides.erase(overrides.begin() + index);
  }
}

PlayerDataMigrationService::PlayerDataMigrationService(PlayerDataService& service,
                                                       const IAppStateDetectionService& appState)
    : service(service) {
  if (appState.DidVersionChange()) DoSanitizationAfterEachUpdate();
}

base::Routine PlayerDataMigrationService::Initialize() {
  co_yield engine_support::WaitForService<economy::IInventoryService>();
  DoMigrationIfNeeded();
  isInitialized = true;
}

void PlayerDataMigrationService::ForceAtTheNextStart() {
  engine_support::BoolPrefVariable(forceKey).SetValue(true);
}

void PlayerDataMigrationService::DoMigrationIfNeeded() {
  const engine_support::BoolPrefVariable isForced(forceKey);
  // Going back to 1 and not to 0 skips the step that wipes the saves. The key is cleared first, so
  // one request forces one run.
  if (!framework::GlobalContext::IsReleaseBuild && isForced.Value().value_or(false)) {
    isForced.Clear();
    service.GetPersistedData<PlayerApplicationData>().Modify([](auto& data) { data.dataVersion = 1; });
  }
  MigrateData(0, &StartAnew);
  MigrateData(1, &MarkExistingDataDirty);
  MigrateData(2, &CopyExistingOverridesIfAny);
}

void PlayerDataMigrationService::MigrateData(int32_t from, Step step) {
  const auto application = service.GetPersistedData<PlayerApplicationData>();
  // Only an exact match runs the step, so an unknown version such as 7 passes through all three
  // calls unchanged.
  if (application.Value().dataVersion != from) return;
  const int32_t to = from + 1;
  Log::Warning(fmt::format("Will upgrade from version {0} to {1}", from, to));
  try {
    step(service);
  } catch (...) {
    Log::Error(std::current_exception());
  }
  // This must follow the step, because StartAnew deletes the file that holds the version.
  application.Modify([to](PlayerApplicationData& data) { data.dataVersion = to; });
}

void PlayerDataMigrationService::DoSanitizationAfterEachUpdate() {
  Log::Info("*** Will do regular sanitization!");
  // The constructor calls this, so an exception let through would keep the service from being
  // made.
  try {
    const auto cache = service.GetPersistedData<PlayerSettingsCacheData>();
    if (cache.Value().CachedJsonOverrides.empty()) return;
    SanitizeCachedOverrides(cache.Value().CachedJsonOverrides);
    cache.Save();
  } catch (...) {
    Log::Error(std::current_exception());
  }
}

}  // namespace player_data
