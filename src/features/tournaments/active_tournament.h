#pragma once

#include "features/tournaments/leagues/leagues_tournament.h"
#include "features/tournaments/star_tournament.h"
#include "session/level_feature.h"
#include "ui/popups/ostrel_popup_controller.h"

namespace tournaments {

// Which of the two weekly competitions the player sees. A star tournament that runs when the leagues are switched on
// goes on to its end.
class ActiveTournamentProvider final : public virtual base::Object, private session::LevelFeature {
 public:
  ActiveTournamentProvider(StarTournament& starTournament, LeaguesTournamentService& leaguesTournament)
      : LevelFeature(0), starTournament(starTournament), leaguesTournament(leaguesTournament) {}

  bool ShouldUseLeaguesTournament() const;
  TournamentType Type() const;
  kit::ILeaderboard& CurrentTournament() const;
  // Whichever is active.
  LeagueTier CurrentLeague() const { return leaguesTournament.CurrentLeague(); }
  // The active one, and within its period.
  bool IsTournamentStarted() const;
  bool IsAnyTournamentStarted() const;

  engine::Ref<ui::OstrelPopupController> OpenTournamentPopup() const;
  engine::Ref<ui::OstrelPopupController> OpenTournamentInfoPopup() const;

 private:
  bool CollectsStars() const override { return IsTournamentStarted(); }

  StarTournament& starTournament;
  LeaguesTournamentService& leaguesTournament;
};

}  // namespace tournaments

SERVICE_GETTER(ActiveTournament, tournaments::ActiveTournamentProvider)
