/*
 * Turns standings into the rows of a ranking table, works out prizes as they are shown or still
 * owed, and keeps the clocks that follow a saved record. Rows with prizes build on the plain rows,
 * which take their ranks from the order of the standings. The service gives the registered
 * tournaments their updates, but only while the player is idle at home.
 */
#include "kit/competition/tournament.h"

#include "base/lists.h"
#include "contracts/economy/inventory_service.h"
#include "contracts/economy/rewards_service.h"
#include "engine_support/coroutines/waits.h"
#include "framework/calendar/calendar_values.h"
#include "framework/calendar/wait.h"
#include "kit/home/home_screen.h"
#include "kit/views/leaderboard.h"
#include "player_data/records/player_records.h"
#include "player_data/saves/player_data_service.h"
#include "sdk/host/device_info_service.h"

namespace kit {

std::vector<RankEntry> RankEntriesOf(const Standings& standings) {
  std::vector<RankEntry> entries;
  for (const TournamentParticipant& participant : standings) {
    // The rank is the place in the list, so a tie still gets two ranks: values 9, 9, 4 become 1,
    // 2, 3.
    const int rank = static_cast<int>(entries.size()) + 1;
    RankEntry& entry =
        entries.emplace_back(RankEntry{rank, participant.name, participant.value, participant.IsPlayer()});
    if (!entry.isPlayer) continue;
    entry.avatar = AvatarPicture(Services::PlayerData().GetPlayerAvatarId());
    // The row says "You" in the player's language.
    if (entry.name == player_data::PlayerCustomizationData().Name) entry.name.clear();
  }
  return entries;
}

std::vector<RankEntry> RankEntriesOf(const ILeaderboard& leaderboard, const std::string& clickSource) {
  if (!leaderboard.CanShowLeaderboardWidget()) return {};
  std::vector<RankEntry> entries = RankEntriesOf(leaderboard.Participants().OrderedByValue());
  for (RankEntry& entry : entries) {
    entry.prize = ShownRewardOf(leaderboard, entry.rank);
    entry.prizeTracking = {clickSource, "Reward " + std::to_string(entry.rank)};
  }
  return entries;
}

// Any rank but 1 and 2 gets the third chest, even 0 or 4, so ask only for a place that is paid.
economy::ChestType GetChestForPosition(int32_t rank) {
  using economy::ChestType;
  if (rank == 1) return ChestType::TournamentsFirstPlaceChest;
  return rank == 2 ? ChestType::TournamentsSecondPlaceChest : ChestType::TournamentsThirdPlaceChest;
}

economy::RewardBundle ShownRewardOf(const ILeaderboard& leaderboard, int32_t rank) {
  const economy::RewardBundle reward = leaderboard.GetRewardByRank(rank);
  if (reward.Rewards.empty()) return {};
  return Services::Rewards().ResolveToDisplay(reward, std::nullopt, /*extractChest=*/true);
}

// A prize of 100 coins with 30 paid leaves 70, and with 100 or more paid the coins drop out. What
// was paid comes off each item of its type, so the prize should list a type once.
economy::RewardBundle WhatIsLeftOf(economy::RewardBundle prize, const economy::RewardBundle& paid) {
  for (rules::InventoryItem& item : prize.Rewards) {
    const auto* same = base::FindBy(paid.Rewards, &rules::InventoryItem::Type, item.Type);
    if (same) item.Amount -= same->Amount;
  }
  std::erase_if(prize.Rewards, [](const rules::InventoryItem& item) { return item.Amount <= 0; });
  return prize.Rewards.empty() ? economy::RewardBundle() : prize;
}

// Negative if the record ends before it starts; then Remaining is negative too, and IsOver holds.
base::TimeSpan StoredTimedEvent::Duration() const {
  return base::TimeSpan::FromSeconds(static_cast<double>(EndSecond()) - static_cast<double>(StartSecond()));
}

base::TimeSpan BotsTime::Elapsed() const {
  const base::TimeSpan elapsed = StoredTimedEvent::Elapsed();
  // The limit comes last: before the start shownFor is handed a negative time, but nothing below
  // zero is answered.
  return std::max(shownFor ? shownFor(elapsed) : elapsed, base::TimeSpan::Zero());
}

bool StoredTimedEvent::MayHaveEndedAt(int64_t second) const {
  const framework::DateTimeInterval time{framework::NearestDate({StartSecond()}),
                                         framework::NearestDate({EndSecond()})};
  return time.MayHaveEndedAt(framework::NearestDate({second}));
}

base::Routine TournamentService::Start() {
  co_yield engine_support::WaitForServices<economy::IInventoryService, sdk::IDeviceInfoService>();
}

void TournamentService::Tick() {
  if (!IsInitialized() || !IsIdleAtHome()) return;
  TournamentTurn::TellEach([](TournamentTurn& turn) { turn.tournament.UpdateTournament(); });
}

}  // namespace kit
