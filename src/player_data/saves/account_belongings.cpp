/*
 * Exchanges the saves on the device when another account has logged in.
 * ChangeBelongingsWithTheAccount compares the login with the recorded owner to see whether an
 * exchange is due. TakeAll then packs the present saves and the coin gift into one object and
 * removes them; its JSON goes into a file named after the last account, and BringBack unpacks the
 * new account's file if there is one. The steps run inside one SaveTogether call, and the new
 * owner is recorded at its end.
 */
#include "player_data/saves/account_belongings.h"

#include <algorithm>
#include <array>

#include "base/json.h"
#include "base/run_reporting.h"
#include "base/type.h"
#include "engine/platform/files.h"
#include "engine/platform/preferences.h"
#include "framework/persistence/save_together.h"
#include "player_data/saves/player_data_service.h"
#include "sdk/host/ystra_identity_provider.h"

namespace player_data {
namespace {

using engine::Files;
using engine::Preferences;
using framework::SaveSteps;

struct PutAside {
  static void Describe(base::Describing<PutAside>& type) { type.FIELD(name).FIELD(content); }

  std::string name;
  std::string content;
};

struct Belongings {
  static void Describe(base::Describing<Belongings>& type) { type.FIELD(saves).FIELD(isCoinGiftLeft); }

  std::vector<PutAside> saves;
  std::optional<int32_t> isCoinGiftLeft;
};

// The one preference that is the player's.
constexpr char coinGift[] = "OneTimeCoinGiftClaimed";

// These stay, whoever plays. A name may be followed by the game's version.
constexpr std::array<std::string_view, 12> savesOfTheDevice{
    "AppStateDetectionUserData",
    "AudioServiceUserData",
    "CatalogUserData",
    "HapticsServiceUserData",
    "IdentityUserData",
    "LocalOverridesData",
    "PlayerApplicationData",
    "PerformanceTrackingUserData",
    "SavesOwnerData",
    "StoreUserData",
    "TimeProviderWithOffsetUserData",
    "TrackingServiceUserData",
};

// The names are compared by their beginnings, so a new save whose name starts with one of the list
// stays on the device too, and one that is not in the list goes with the account. The test for
// ".json" also keeps the ".account" files from being packed into one another.
bool BelongsToTheAccount(const Files::Path& save) {
  const std::string name = save.stem().string();
  const auto isThisOne = [&name](std::string_view device) { return name.starts_with(device); };
  return save.extension() == ".json" && std::ranges::none_of(savesOfTheDevice, isThisOne);
}

Files::Path FileFor(int64_t account) {
  return PlayerDataService::SaveFilesRootFolderPath() / (std::to_string(account) + ".account");
}

Belongings TakeAll() {
  Belongings all;
  for (const Files::Path& save : SaveSteps::List()) {
    if (!BelongsToTheAccount(save)) continue;
    // The content has to be read before the next step, since saving std::nullopt removes the file.
    all.saves.push_back({save.filename().string(), SaveSteps::Read(save).value_or("")});
    SaveSteps::Save(save, std::nullopt);
  }
  // Without the preference the field stays empty, so BringBack can tell "never set" from a stored
  // 0 and leaves it unset.
  if (Preferences::Has(coinGift)) all.isCoinGiftLeft = Preferences::Int(coinGift);
  Preferences::Delete(coinGift);
  return all;
}

void BringBack(int64_t account) {
  const SaveSteps::Content text = SaveSteps::Read(FileFor(account));
  if (!text) return;
  const auto all = base::FromJson<Belongings>(*text, base::mappedJson);
  for (const PutAside& save : all.saves) {
    // Only the last part of the stored name is used, so the file lands directly in the save
    // folder.
    SaveSteps::Save(PlayerDataService::SaveFilesRootFolderPath() / Files::Path(save.name).filename(), save.content);
  }
  if (all.isCoinGiftLeft) Preferences::Set(coinGift, *all.isCoinGiftLeft);
  SaveSteps::Save(FileFor(account), std::nullopt);
}

}  // namespace

DESCRIBE(SavesOwnerData) {
  type.FIELD(coreUserId);
}

void ChangeBelongingsWithTheAccount(IPlayerDataService& saves) {
  const sdk::IdentityUserData login = saves.GetPersistedData<sdk::IdentityUserData>().Value();
  const auto owner = saves.GetPersistedData<SavesOwnerData>();
  // An owner that isn't recorded yet equals no account, so the exchange goes ahead. After a change
  // from 7 to 9 the owner is 9, and a second call with the same login returns here instead of
  // packing away the saves of 9.
  const bool isDone = owner.Value().coreUserId == login.changedTo;
  if (!login.firstStartAfterChangingUser || login.changedTo == 0 || isDone) return;
  framework::SaveTogether([&] {
    // TakeAll is needed for a deleted account as well, because it also clears the saves away.
    // Resetting its text then makes the next step remove that account's file instead of writing
    // it.
    SaveSteps::Content ofTheLast = base::ToJson(TakeAll(), base::mappedJson);
    if (login.isLastDeleted) ofTheLast.reset();
    SaveSteps::Save(FileFor(login.changedFrom), std::move(ofTheLast));
    base::RunReporting([&login] { BringBack(login.changedTo); });
    owner.Value().coreUserId = login.changedTo;
    owner.Save();
  });
}

}  // namespace player_data
