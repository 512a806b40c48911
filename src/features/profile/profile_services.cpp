/*
 * Connects names, avatars and profile statistics with the server, the save and the event bus.
 * Names and avatars of the player are read from the save; a name is written there only after the
 * server's consent, an avatar at once. What is asked about other players goes through
 * `FetchProfiles` and comes back as events, not as return values. The avatar service also loads
 * the pictures on first use and finds them by the number in their names.
 */
#include <fmt/format.h>

#include "base/type.h"
#include "content/ostrel_addressable_service.h"
#include "content/service/addressable_service.h"
#include "contracts/features/feature_events.h"
#include "contracts/levels/level_progression_service.h"
#include "engine/drawing/sprite.h"
#include "engine_support/coroutines/waits.h"
#include "features/profile/player_avatar_service.h"
#include "features/profile/player_name_popup.h"
#include "features/profile/player_name_service.h"
#include "features/profile/player_profile_stats_service.h"
#include "features/profile/profile_settings.h"
#include "framework/context/registration.h"
#include "kit/server_call.h"
#include "player_data/api/backend_api_provider.h"
#include "player_data/api/player_apis.h"
#include "player_data/saves/player_data_service.h"

namespace profile {
namespace {

using framework::Log;
using player_data::IBackendAPIProvider;
using player_data::PlayerDataService;
using player_data::PlayerProfileDto;
using Profiles = std::vector<PlayerProfileDto>;

constexpr char avatarsLabel[] = "PlayerProfileAvatars";
constexpr int32_t defaultIconId = 1;

// The name editor looks up the name service through Services, so both belong in this group.
const framework::ServiceGroup nameServices("profile/name", [](framework::Registration& game) {
  auto& apis = game.Get<IBackendAPIProvider>();
  auto& saves = game.Get<PlayerDataService>();
  game.Add<IPlayerNameService, PlayerNameService>(apis, saves, game.bus);
  game.Add<IPlayerAvatarService, PlayerAvatarService>(apis, saves, game.Get<content::IAddressableService>(), game.bus);
  game.Add<hud::IPlayerNameEditor, PlayerNameEditor>();
});

const framework::ServiceGroup services("profile", [](framework::Registration& game) {
  game.Add<PlayerProfileStatsService>(game.Get<IBackendAPIProvider>(), game.bus);
});

// None after a failure.
base::Task<std::optional<Profiles>> FetchProfiles(IBackendAPIProvider& apis, std::vector<int64_t> coreUserIds,
                                                  base::CancelToken life) {
  // Captures by reference, which holds across the wait because the parameters are copies that live
  // in the coroutine's frame.
  const auto send = [&](auto onResponse, auto onError) {
    apis.Get<player_data::IOstrelPlayerProfileApi>().GetPlayerProfiles(coreUserIds, onResponse, onError);
  };
  try {
    co_return co_await kit::ServerCall<Profiles>(send, life);
  } catch (const kit::ServerError& error) {
    Log::Info(std::string("Error fetching player profiles: ") + error.what());
    co_return std::nullopt;
  }
}

// "avatar_7" splits into "avatar" and "7" and gives 7. A name without an underscore has one part
// and gives none.
std::optional<int32_t> GetIdFromName(const std::string& name) {
  const std::vector<std::string> parts = base::Split(name, '_');
  return parts.size() < 2 ? std::nullopt : base::ParseInt32(parts[1]);
}

// The record must have star statistics, since they are dereferenced unchecked; `Fetch` looks
// before it calls this. A missing team name or list of card backs becomes an empty one, while
// missing customization stays absent.
PlayerProfileData ToProfileData(const PlayerProfileDto& record) {
  PlayerProfileData data{
      .id = record.coreUserId,
      .teamId = record.teamId,
      .teamName = record.teamName.value_or(""),
      .lastTimeActiveTimestampSeconds = record.lastTimeActiveTimestampSeconds,
      .serverTimestampSeconds = record.serverTimestampSeconds,
      .unlockedCardBackItemTypeIds = record.unlockedCardBackItemTypeIds.value_or(std::vector<int64_t>()),
      .starTournamentUserStatsData = *record.starTournamentUserStats,
      .endOfContentUserData = record.endOfContentUserData};
  if (const auto& chosen = record.playerCustomizationData) {
    data.playerCustomizationData = {chosen->name.value_or(""), chosen->avatarId, chosen->selectedCardBackId};
  }
  return data;
}

}  // namespace

DESCRIBE(PlayerProfileSettings) {
  type.FIELD(featureEnabled).FIELD(unlockLevel);
}
SETTINGS_SECTION(PlayerProfileSettings);

bool IsProfileActive() {
  const PlayerProfileSettings& settings = Settings::PlayerProfileSettings();
  // The unlock level itself counts: with 30, level 29 is too early and level 30 is enough.
  return settings.featureEnabled && Services::LevelProgression().LevelOrdinal() >= settings.unlockLevel;
}

bool IsChosenName(const std::string& name) {
  return !name.empty() && name != DefaultPlayerName;
}

base::Routine PlayerNameService::Start() {
  co_yield engine_support::WaitForServices<IBackendAPIProvider>();
}

std::string PlayerNameService::PlayerName() const {
  return saves.GetPlayerName();
}

base::Task<> PlayerNameService::SetPlayerName(std::string name) {
  // Read before the save is overwritten, because the event carries both names.
  const std::string oldName = PlayerName();
  const auto send = [&](auto onResponse, auto onError) {
    apis.Get<player_data::IOstrelAllPlayerDataApi>().UpdatePlayerName(name, onResponse, onError);
  };
  const auto answer = co_await kit::ServerCall<player_data::UpdatePlayerNameResponseDto>(send, life.Token());
  // A refusal is a regular answer with another result code, not a ServerError. Throwing here
  // leaves the save as it was and publishes nothing.
  if (answer.resultCodeId != static_cast<int32_t>(player_data::UpdatePlayerNameResponseType::OK))
    throw NameRefusedError();
  saves.SetPlayerName(name);
  bus.PublishToAll(PlayerNameModified{oldName, name});
}

base::Routine PlayerAvatarService::Start() {
  co_yield engine_support::WaitForServices<IBackendAPIProvider, content::IOstrelAddressableService>();
}

void PlayerAvatarService::Dispose() {
  // Cancels the requests under way first; then the sprites are let go before the load handles they
  // came from.
  life.Cancel();
  icons.clear();
  loads.clear();
}

void PlayerAvatarService::SetPlayerAvatar(int32_t avatarId) {
  // Saved before the event goes out, because the icons that hear it read CurrentPlayerAvatar at
  // once.
  saves.SetPlayerAvatarId(avatarId);
  bus.PublishToAll(PlayerProfileDataUpdatedEvent{});
}

int32_t PlayerAvatarService::CurrentPlayerAvatar() const {
  return saves.GetPlayerAvatarId();
}

void PlayerAvatarService::RequestPlayersAvatars(const std::vector<int64_t>& coreUserIds) {
  FetchAvatars(coreUserIds).Forget();
}

base::Task<> PlayerAvatarService::FetchAvatars(std::vector<int64_t> coreUserIds) {
  const std::optional<Profiles> records = co_await FetchProfiles(apis, std::move(coreUserIds), life.Token());
  // FetchProfiles has logged the failure already, and the icons simply keep waiting.
  if (!records) co_return;
  for (const PlayerProfileDto& record : *records) {
    const auto& chosen = record.playerCustomizationData;
    // A record without customization brings no event, so an icon waiting for that user stays as it
    // is.
    if (chosen) bus.PublishToAll(PlayerAvatarUpdatedEvent{record.coreUserId, chosen->avatarId});
  }
}

engine::Ref<engine::Sprite> PlayerAvatarService::GetPlayerAvatarIcon(int32_t iconId) {
  const Icons& known = GetIconsDictionary();
  // With ids 0 to 15 loaded, 16 isn't known and -1 is negative, so both fall through to the
  // default picture.
  if (iconId >= 0 && known.contains(iconId)) return known.at(iconId);
  Log::Info(fmt::format("Icon ID {} is out of range. Returning default icon.", iconId));
  if (known.contains(defaultIconId)) return known.at(defaultIconId);
  Log::Warning("Default icon not found. Returning null.");
  return {};
}

const IPlayerAvatarService::Icons& PlayerAvatarService::GetIconsDictionary() {
  // Loads on first use. If nothing could be loaded the map stays empty, and the next call tries
  // again.
  if (icons.empty()) PopulateIcons();
  return icons;
}

void PlayerAvatarService::PopulateIcons() {
  // The handles are kept in a member, so that they last as long as the icons made from them.
  loads = addressables.LoadAssetsAsync(avatarsLabel, engine::AssetType::Of<engine::Sprite>());
  for (const engine::AssetHandle& load : loads) {
    // The load has to be finished before its failure or its asset can be asked for.
    load.Finish();
    if (load.HasFailed()) continue;
    const auto sprite = load.Untyped().As<engine::Sprite>();
    if (const std::optional<int32_t> id = GetIdFromName(sprite->Name())) {
      // If two pictures have the same number, emplace keeps the first.
      icons.emplace(*id, sprite);
    } else {
      Log::Info("Could not parse ID from icon name: " + sprite->Name() + ". Returning -1.");
    }
  }
}

base::Routine PlayerProfileStatsService::Start() {
  co_yield engine_support::WaitForServices<IBackendAPIProvider>();
}

base::Task<> PlayerProfileStatsService::Fetch(std::vector<int64_t> coreUserIds) {
  const std::optional<Profiles> records = co_await FetchProfiles(apis, std::move(coreUserIds), life.Token());
  // No records means a failure, an empty list means that nobody was found. Listeners get the same
  // event without data for both; only the second is logged here.
  if (!records || records->empty()) {
    if (records) Log::Info("No player profiles found.");
    bus.PublishToAll(PlayerProfileStatsUpdatedEvent{});
    co_return;
  }
  for (const PlayerProfileDto& record : *records) {
    // Records are judged one by one, so an answer where none has statistics publishes nothing at
    // all.
    if (record.starTournamentUserStats) {
      bus.PublishToAll(PlayerProfileStatsUpdatedEvent{ToProfileData(record)});
    } else {
      Log::Info(fmt::format("StarTournamentUserStats is null for user {}. Skipping update.", record.coreUserId));
    }
  }
}

}  // namespace profile
