// The event's section of the server's record: one record goes up, and those of the last events come down.

#include <fmt/format.h>

#include <algorithm>

#include "base/features.h"
#include "features/bubblegum/bubblegum_service.h"
#include "framework/logging.h"
#include "player_data/api/all_player_data_dto.h"
#include "player_data/saves/player_data_service.h"
#include "player_data/sync/server_sections.h"
#include "sdk/host/identity_provider.h"

namespace bubblegum {
namespace {

using framework::Log;
using player_data::AllPlayerDataDto;
using player_data::PlayerDataService;

// Uploads a single record, which describes the current event. Without one it goes up with event id
// 0 and still carries the finish ids. Apply reads those, while CandidateAmong drops the record
// itself.
void Send(PlayerDataService& saves, AllPlayerDataDto& all) {
  const BubblegumEventUserData data = saves.GetPersistedData<BubblegumEventUserData>().Value();
  PlayerRecord record{.coreUserId = data.coreUserId,
                      .eventId = data.currentEventId,
                      .guildId = data.guildId,
                      .score = data.bubblegumCount,
                      .lastActive = data.lastActive.Value().ToUnixMilliseconds()};
  // Only the current event's chests are sent, since the record has room for one event id.
  for (int32_t milestone = 0; milestone < chestCount; ++milestone) {
    if (data.IsClaimed(data.currentEventId, milestone)) record.claimedMilestones->push_back(milestone);
  }
  record.finishRewardsClaimedEventIds = data.GetFinishRewardsClaimedEventIds();
  all.bubbleGumPlayerDataDtoList = std::vector{record};
}

// Owner 0 means that the data has no owner yet, and it is kept for whoever plays now.
void ResetBubblegumDataOwnedByOtherUser(PlayerDataService& saves) {
  const int64_t owner = saves.GetPersistedData<BubblegumEventUserData>().Value().coreUserId;
  if (owner == 0) return;
  const int64_t player = Services::Identity().GetCoreUserId();
  if (owner == player) return;
  Log::Info(fmt::format("[Bubblegum] Local data belongs to user {}, resetting for user {}.", owner, player));
  saves.ForceDeleteLocalData<BubblegumEventUserData>();
}

// The oldest, but one with gum before any without.
std::optional<PlayerRecord> CandidateAmong(std::vector<PlayerRecord> records) {
  std::erase_if(records, [](const PlayerRecord& record) { return record.eventId < 1; });
  if (records.empty()) return {};
  // False sorts before true, so gum decides first and the id second. Of event 100 without gum, 200
  // with 5 and 300 with 9, the choice is 200.
  return std::ranges::min(records, {},
                          [](const PlayerRecord& each) { return std::pair(each.score < 1, each.eventId); });
}

void Apply(const AllPlayerDataDto& all, PlayerDataService& saves) {
  if (!base::Features::Runs("bubblegum")) return;
  // An answer without the list wipes the local data, whereas an empty list keeps it.
  if (!all.bubbleGumPlayerDataDtoList) return saves.ForceDeleteLocalData<BubblegumEventUserData>();
  // Must come before the look at the progress below, or another user's gum would block this
  // player's record.
  ResetBubblegumDataOwnedByOtherUser(saves);
  BubblegumEventService& event = Services::BubblegumEvent();
  std::vector<int64_t> finishes;
  for (const PlayerRecord& record : *all.bubbleGumPlayerDataDtoList) {
    if (!record.finishRewardsClaimedEventIds) continue;
    std::ranges::copy(*record.finishRewardsClaimedEventIds, std::back_inserter(finishes));
  }
  // Finish marks are merged whatever becomes of the records, so a finish that was paid on another
  // device isn't paid here again.
  event.MergeFinishRewardsClaimed(finishes);
  const std::optional<PlayerRecord> candidate = CandidateAmong(*all.bubbleGumPlayerDataDtoList);
  if (event.PlayerHasProgress()) {
    Log::Info(fmt::format("[Bubblegum] Player has progressed in event {}, ignoring backend data.", event.EventId()));
  } else if (candidate && candidate->eventId != event.EventId()) {
    // Nothing is adopted yet. AdoptServerProgress decides after the next fetch, when the team's
    // records are there to judge by.
    event.BackendUserData = candidate;
  } else {
    Log::Info(
        fmt::format("[Bubblegum] No dto found or is same as local data. Using local EventId {}", event.EventId()));
  }
}

// Exists for its initializer alone, which registers the section as the program loads.
[[maybe_unused]] const bool isOnTheServer = [] {
  player_data::ServerSection::Add({&framework::DataType::Of<BubblegumEventUserData>, Send, Apply});
  return true;
}();

}  // namespace
}  // namespace bubblegum
