/*
 * Stages the tournament screens, one scene for each picture. The scenes lean on a few helpers that
 * start a player at a level or in a league, move the clock so that the bots have stars, and place
 * the player by rank before anything is opened. The order matters: a rank is matched to the bots'
 * stars at that moment, so time has to pass first.
 */
#include "engine/testing/gallery.h"
#include "features/tournaments/screens/streaks_popup.h"
#include "features/tournaments/screens/weekly_popups.h"
#include "features/tournaments/testing/competitor.h"
#include "sdk/host/ystra_device_info_service.h"

namespace tournaments {
namespace {

class Spectator : public Competitor<app::ScriptedPlayer> {
 protected:
  // Level 14 gives the list at home and level 24 the tournament button, so the caller picks the
  // layout through the level. The event comes after the new rank, and the two seconds let the
  // screen follow it.
  void JoinTheStars(int32_t level) {
    StartAtHome(level, {.features = {"tournaments"}});
    PassTime(base::TimeSpan::FromHours(10));
    ReachRank(4);
    Services::EventBus().Publish(LeaderboardRefreshedEvent{});
    Run(2);
  }

  void OpenLeague(LeagueTier league) {
    StartInLeague(league);
    // 88 of the week's 168 hours, so the table shows a race about halfway through.
    PassTime(base::TimeSpan::FromHours(88));
    ReachRank(3);
    Tap("WeeklyTournamentButton/Dish");
  }

  void EndAWeekInGold(size_t rank) {
    StartInLeague(LeagueTier::Gold);
    // The rank is set with a minute left and the end passed right after, which gives the bots
    // little time to change it.
    HoldRankNearTheEnd(rank);
    PassTheEnd();
    WaitForPopup<LeaguesTournamentEndedPopup>();
    Run(2);
  }

  // Pages count from 1 and the popup opens on the first: page 1 needs no tap, page 3 needs two.
  void OpenStreaks(int page) {
    StartInLevel(12, {.features = {"tournaments"}});
    Services::GetService<hud::IStreaksInformation>().OpenStreaksPopup();
    while (--page > 0) Tap("NextButton");
  }
};

GALLERY(Spectator, tournaments_promise) {
  StartAtHome(6, {.features = {"tournaments"}});
  Tap("TournamentsWidget/Dish");
}

GALLERY(Spectator, home_list_collapsed) {
  JoinTheStars(14);
}

GALLERY(Spectator, home_list_expanded) {
  JoinTheStars(14);
  Tap("Toggle");
}

GALLERY(Spectator, home_list_offline) {
  JoinTheStars(14);
  // The connection goes only after the list has been filled, so the picture shows a running
  // tournament that loses it.
  Services::GetService<sdk::YstraDeviceInfoService>().ForceOffline();
  Run(2);
}

GALLERY(Spectator, home_list_lesson) {
  // The lesson needs a level that has just been won, so this scene starts inside one instead of at
  // home.
  StartInLevel(12, {.features = {"tournaments"}, .lessons = {"MetaLeaderboardTutorial"}});
  PassTime(base::TimeSpan::FromMinutes(30));
  PlayToTheWin();
  Tap("CollectButton");
  Await("the lesson", SeesAHint);
}

GALLERY(Spectator, tournament_button) {
  JoinTheStars(24);
}

GALLERY(Spectator, star_tournament) {
  JoinTheStars(24);
  Tap("WeeklyTournamentButton/Dish");
}

GALLERY(Spectator, star_tournament_rules) {
  JoinTheStars(24);
  Services::ActiveTournament().OpenTournamentInfoPopup();
}

GALLERY(Spectator, league_bronze) {
  OpenLeague(LeagueTier::Bronze);
}

GALLERY(Spectator, league_silver) {
  OpenLeague(LeagueTier::Silver);
}

GALLERY(Spectator, league_gold) {
  OpenLeague(LeagueTier::Gold);
}

GALLERY(Spectator, league_platinum) {
  OpenLeague(LeagueTier::Platinum);
}

GALLERY(Spectator, league_diamond) {
  OpenLeague(LeagueTier::Diamond);
}

GALLERY(Spectator, league_rules) {
  OpenLeague(LeagueTier::Bronze);
  Tap("InfoButton");
}

GALLERY(Spectator, league_promoted) {
  // In Gold, rank 2 rises, 5 stays and 9 falls; the three scenes differ in nothing else.
  EndAWeekInGold(2);
}

GALLERY(Spectator, league_stays) {
  EndAWeekInGold(5);
}

GALLERY(Spectator, league_demoted) {
  EndAWeekInGold(9);
}

GALLERY(Spectator, streaks_first_page) {
  OpenStreaks(1);
}

GALLERY(Spectator, streaks_last_page) {
  OpenStreaks(3);
}

}  // namespace
}  // namespace tournaments
