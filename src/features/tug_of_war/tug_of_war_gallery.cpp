#include "app/testing/scripted_player.h"
#include "engine/testing/gallery.h"
#include "features/tug_of_war/testing/pulling.h"
#include "features/tug_of_war/tug_of_war_popups.h"

namespace tug_of_war {
namespace {

using enum TeamType;

class Puller : public app::ScriptedPlayer {
 public:
  void Arrive(TeamType team, TeamType opponents) {
    StartAtHome(57, {.features = {"tug_of_war"}, .date = saturday});
    BeInTeam(team, opponents);
  }
  void BeInvited() {
    Arrive(TeamJack, TeamQueen);
    War().SetInfoPopupShownOnce();
    Tap("TugOfWarButton/Dish");
  }
  void Pull(TeamType team, TeamType opponents, int32_t points) {
    Arrive(team, opponents);
    War().JoinTournament();
    War().AddPlayerScore(points);
    PassTime(base::TimeSpan::FromDays(1));
  }
  void SeeTheEnd(const WarStanding& result) {
    Arrive(result.team, result.opponentTeam);
    TugOfWarFinishedPopup::Open(result);
    Run(1);
  }
  void Look() {
    Tap("TugOfWarButton/Dish");
    Run(1);
  }
};

GALLERY(Puller, tug_of_war_rules) {
  Arrive(TeamJack, TeamQueen);
  Tap("TugOfWarButton/Dish");
}

GALLERY(Puller, tug_of_war_join) {
  BeInvited();
}

GALLERY(Puller, tug_of_war_matchmaking) {
  BeInvited();
  Tap("JoinButton");
}

GALLERY(Puller, tug_of_war_button) {
  Pull(TeamQueen, TeamKing, 120);
}

GALLERY(Puller, tug_of_war_jacks) {
  Pull(TeamJack, TeamQueen, 4);
  Look();
}

GALLERY(Puller, tug_of_war_queens) {
  Pull(TeamQueen, TeamKing, 120);
  Look();
}

GALLERY(Puller, tug_of_war_kings) {
  Pull(TeamKing, TeamJack, 22);
  Look();
}

GALLERY(Puller, tug_of_war_won) {
  SeeTheEnd({.team = TeamKing, .opponentTeam = TeamJack, .teamScore = 900, .opponentScore = 100, .position = 1});
}

GALLERY(Puller, tug_of_war_lost) {
  SeeTheEnd({.team = TeamKing, .opponentTeam = TeamQueen, .teamScore = 499, .opponentScore = 500, .position = 20});
}

}  // namespace
}  // namespace tug_of_war
