/*
 * Keeps the ranked rows of whichever tournament is active and announces how they have moved since
 * they were last made. A new week, another player name, a change of the network and a regained
 * focus lead to GenerateEntries, which rebuilds the rows, swaps them with the saved copy and
 * compares the two. The saved copy is the baseline for the next comparison, so a call uses up the
 * change that it reports.
 */
#include "features/tournaments/local_leaderboard.h"

#include "base/lists.h"
#include "base/type.h"
#include "contracts/scenes/application_events.h"
#include "engine_support/coroutines/waits.h"
#include "features/tournaments/active_tournament.h"
#include "sdk/host/device_info_service.h"
#include "telemetry/tracking_event_forwarder.h"

namespace tournaments {
namespace {

const LeaderboardEntry* Find(const LeaderboardEntries& entries, int64_t id) {
  return base::FindBy(entries, &LeaderboardEntry::id, id);
}

// Runs over the new rows only, so a bot that has merely dropped out goes unnoticed. A new bot
// counts as a change, another name doesn't.
bool HasABotChanged(const LeaderboardEntries& before, const LeaderboardEntries& now) {
  return std::ranges::any_of(now, [&before](const LeaderboardEntry& entry) {
    const LeaderboardEntry* earlier = Find(before, entry.id);
    return !entry.IsPlayer() && (!earlier || earlier->starsCount != entry.starsCount);
  });
}

}  // namespace

DESCRIBE(LeaderboardEntry) {
  type.FIELD(id).FIELD(name).FIELD(starsCount).FIELD(rank);
}

DESCRIBE(LocalLeaderboardUserData) {
  type.FIELD(entries);
}

base::Routine LocalLeaderboardService::Start() {
  co_yield engine_support::WaitForServices<kit::TournamentService, telemetry::TrackingEventForwarder, StarTournament,
                                           LeaguesTournamentService>();
  framework::IEventBus& bus = Services::EventBus();
  subscriptions += bus.Listen<WeeklyLeaderboardStartedEvent>([this] { OnTournamentStarted(); });
  subscriptions += bus.Listen<profile::PlayerNameModified>([this] { Refresh(false); });
  subscriptions += bus.Listen<sdk::InternetAccessChanged>([this] { Refresh(false); });
  subscriptions += bus.Listen<scenes::ApplicationFocusEvent>([this](const scenes::ApplicationFocusEvent& event) {
    if (event.Focus) Refresh(true);
  });
  GenerateEntries(0);
  // The current rank is passed as the old one too, so the login itself shows no movement.
  if (TournamentStarted()) Report(GetPlayerRank(), 0, RankUpdateReason::player_login);
}

bool LocalLeaderboardService::TournamentStarted() const {
  return Services::ActiveTournament().IsTournamentStarted();
}

int32_t LocalLeaderboardService::GetPlayerRank() const {
  const LeaderboardEntry* player = Find(entries, kit::playerId);
  return player ? player->rank : -1;
}

void LocalLeaderboardService::GenerateEntries(int32_t addedStars) {
  entries.clear();
  if (!TournamentStarted()) return;
  const kit::Standings standings = Services::ActiveTournament().CurrentTournament().Participants().OrderedByValue();
  for (const auto& [id, name, stars] : standings) {
    // The rank comes from the number of rows before this one: with 3 stored, the next gets 4.
    // Equal stars still get different ranks.
    entries.push_back({id, name, stars, static_cast<int32_t>(entries.size()) + 1});
  }
  const LeaderboardEntries before = std::exchange(Data().entries, entries);
  if (before != entries) SavePersistedData();

  const LeaderboardEntry* playerBefore = Find(before, kit::playerId);
  // Without an earlier row for the player there is nothing to compare with, so the first rows of a
  // week are made silently.
  if (!playerBefore) return;
  // Won stars are reported even if the rank stayed the same, and hide a bot's change in the same
  // call.
  if (addedStars > 0) return Report(playerBefore->rank, addedStars, RankUpdateReason::player_got_stars);
  if (playerBefore->rank != GetPlayerRank() || HasABotChanged(before, entries)) {
    Report(playerBefore->rank, addedStars, RankUpdateReason::bot_update);
  }
}

void LocalLeaderboardService::OnTournamentStarted() {
  // Drops the old week's baseline first, or else its last rank would be compared with the new
  // week's.
  Data().entries.clear();
  Refresh(false);
}

void LocalLeaderboardService::Refresh(bool gainedFocus) {
  GenerateEntries(0);
  Services::EventBus().PublishToAll(LeaderboardRefreshedEvent{gainedFocus});
}

void LocalLeaderboardService::Report(int32_t oldRank, int32_t stars, RankUpdateReason reason) const {
  Services::EventBus().PublishToAll(
      LeaderboardPlayerRankUpdatedEvent{oldRank, GetPlayerRank(), stars, reason, Services::ActiveTournament().Type()});
}

}  // namespace tournaments
