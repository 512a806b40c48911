/*
 * Ties the leaderboard list to the steps of a win, a plain arrival and a loss. Before the rewards
 * the list comes in with the won stars held back, the handing out of stars starts the climb, and
 * afterwards the list collapses. The steps that move the list do nothing where there is none.
 */
#include "features/tournaments/screens/leaderboard_moments.h"

#include "contracts/session/end_game_data.h"
#include "features/tournaments/local_leaderboard.h"
#include "features/tournaments/screens/leaderboard_view.h"

namespace tournaments {
namespace {

const kit::HomeWidget list(kit::HomePlace::Leaderboard, "tournaments/home_leaderboard");

// Absent in the primary layout.
engine::Ref<LeaderboardView> List() {
  const auto home = kit::HomeScreen::Current();
  return home ? home->Find<LeaderboardView>(kit::HomePlace::Leaderboard) : nullptr;
}

}  // namespace

LeaderboardMoments::LeaderboardMoments()
    : HomeFeature(kit::HomePlace::Leaderboard),
      WinFeature(rewards::WinPlace::NoTile),
      LoseFeature(rewards::LosePlace::NoTile) {}

base::Routine LeaderboardMoments::BeforeWinRewards(Home home) {
  if (const auto view = List()) view->ShowLeaderboard(home->Data()->Stars());
  return {};
}

base::Routine LeaderboardMoments::AfterHandOut(economy::SingleReward reward, Popup /*popup*/) {
  const auto view = List();
  if (!view || reward.type != economy::RewardType::Stars) co_return;
  view->PlayClimbAnimation();
  // The view is checked again on each poll, so the wait also ends if the list goes away during the
  // climb.
  const auto isAtRest = [view] { return !view || view->IsAtRest(); };
  co_yield base::Until(isAtRest);
}

base::Routine LeaderboardMoments::AfterWinRewards(Home /*home*/) {
  if (const auto view = List()) view->PlayCollapseAnimation();
  return {};
}

base::Routine LeaderboardMoments::OnArrivalWithoutWin(Home /*home*/) {
  if (const auto view = List()) view->PlaySlideInAnimationWithFreshData(/*gainedFocus=*/false);
  return {};
}

void LeaderboardMoments::OnLosePopupShown() {
  // Takes in what the bots have gained during the lost level, with no added stars for the player.
  Services::LocalLeaderboard().GenerateEntries(0);
}

}  // namespace tournaments
