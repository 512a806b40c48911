/*
 * Chooses between the leagues and the star tournament, and sends each question or popup to the
 * chosen one. The choice is made afresh on each call and never stored, so a reference from
 * CurrentTournament() doesn't follow a later switch.
 */
#include "features/tournaments/active_tournament.h"

#include "features/tournaments/screens/weekly_popups.h"
#include "kit/views/info_popup.h"

namespace tournaments {

bool ActiveTournamentProvider::ShouldUseLeaguesTournament() const {
  // With the leagues on and a star tournament started, the star tournament is used; once it no
  // longer counts as started, the leagues take over.
  return leaguesTournament.IsFeatureEnabled() && !starTournament.IsTournamentStarted();
}

TournamentType ActiveTournamentProvider::Type() const {
  return ShouldUseLeaguesTournament() ? TournamentType::WeeklyLeagues : TournamentType::WeeklyChallenge;
}

kit::ILeaderboard& ActiveTournamentProvider::CurrentTournament() const {
  if (ShouldUseLeaguesTournament()) return leaguesTournament;
  return starTournament;
}

bool ActiveTournamentProvider::IsTournamentStarted() const {
  // A tournament can count as started outside its period, so both are asked.
  // IsAnyTournamentStarted() leaves the period out.
  return CurrentTournament().IsTournamentStarted() && CurrentTournament().IsWithinTournamentPeriod();
}

bool ActiveTournamentProvider::IsAnyTournamentStarted() const {
  return leaguesTournament.IsTournamentStarted() || starTournament.IsTournamentStarted();
}

engine::Ref<ui::OstrelPopupController> ActiveTournamentProvider::OpenTournamentPopup() const {
  if (ShouldUseLeaguesTournament()) return ui::PopupManager::Instance().Open<LeaguesTournamentPopup>();
  return ui::PopupManager::Instance().Open<WeeklyChallengeTournamentPopup>();
}

engine::Ref<ui::OstrelPopupController> ActiveTournamentProvider::OpenTournamentInfoPopup() const {
  return kit::InfoPopup::Open(ShouldUseLeaguesTournament() ? "tournaments/leagues_tournament_info_popup"
                                                           : "tournaments/weekly_tournament_info_popup");
}

}  // namespace tournaments
