#pragma once

#include "app/testing/regular_player.h"
#include "features/tournaments/active_tournament.h"
#include "features/tournaments/local_leaderboard.h"
#include "features/tournaments/screens/leaderboard_view.h"
#include "player_data/saves/player_data_service.h"

namespace tournaments {

// What stories and pictures of the tournaments do to a player.
template <class Player>
class Competitor : public Player {
 protected:
  static kit::ILeaderboard& Tournament() { return Services::ActiveTournament().CurrentTournament(); }
  static engine::Ref<LeaderboardView> List() {
    return kit::HomeScreen::Current()->Find<LeaderboardView>(kit::HomePlace::Leaderboard);
  }

  // At the start of a week.
  void StartInLeague(LeagueTier league) {
    this->StartAtHome(40, {.features = {"tournaments"}, .date = base::DateTime::Utc(2026, 1, 8)});
    Services::PlayerData().GetPersistedData<LeaguesTournamentUserData>().Modify([league](auto& week) {
      week.League = league;
      week.RandomSeed = 7;
    });
  }

  void PassTimeUntilLeft(base::TimeSpan left) { this->PassTime(Tournament().Time().Remaining() - left); }

  // Gives them as many stars as the bot that would have this rank. They win the tie.
  static void ReachRank(size_t rank) {
    kit::Standings bots = Tournament().Participants().OrderedByValue();
    std::erase_if(bots, [](const kit::TournamentParticipant& participant) { return participant.IsPlayer(); });
    Player::Give(rules::ItemType::Stars, static_cast<uint32_t>(bots.at(rank - 1).value));
    Services::LocalLeaderboard().GenerateEntries(0);
  }

  // In the tournament's last minute.
  void HoldRankNearTheEnd(size_t rank) {
    PassTimeUntilLeft(base::TimeSpan::FromMinutes(1));
    ReachRank(rank);
  }
  void PassTheEnd() { PassTimeUntilLeft(base::TimeSpan::FromSeconds(-2)); }
};

}  // namespace tournaments
