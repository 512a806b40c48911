/*
 * Takes a finished week from its final table to the paid chest. Execute runs ShowAndPay, and the
 * claim there calls ClearPendingRewards, which closes the week in the service. A cancelled flow
 * leaves the rest for later, while another error pays without a show, so that the week is closed
 * in any case.
 */
#include "features/tournaments/leagues/leagues_reward_flow.h"

#include <fmt/core.h>

#include "base/run_reporting.h"
#include "contracts/economy/game_feature.h"
#include "economy/payments/payments.h"
#include "features/tournaments/leagues/leagues_tournament.h"
#include "features/tournaments/screens/weekly_popups.h"
#include "rewards/popup/claim_and_show.h"
#include "ui/localization/localization.h"

namespace tournaments {
namespace {

using framework::Log;

base::Task<> ShowAndPay(base::CancelToken token) {
  LeaguesTournamentService& leagues = Services::LeaguesTournament();
  // Rank and league are read before the claim, since clearing resets the rank and may move the
  // player to another league.
  const int32_t rank = leagues.GetFinalPlayerRank();
  const LeagueTier league = leagues.CurrentLeague();
  const auto table = LeaguesTournamentEndedPopup::Open(leagues.GetFinalStandings(), rank, league);
  // Nothing is paid until the table is hidden. If the token is cancelled here, the prize stays
  // pending.
  co_await table->HideCompletion().WithCancellation(token);

  rewards::RewardsPopupOptions options;
  options.rewardDescription =
      ui::Localization::Get("Meta.WeeklyLeagues.Reward.Subtitle").WithReplacedPlaceholders(rank, TitleOf(league)).Value;
  const rewards::ShownReward chest = rewards::ClaimAndShow(
      economy::GameFeature::Tournament, leagues.PendingReward(), leagues.CreateItemTransactionContext(),
      [&leagues] { leagues.ClearPendingRewards(); }, options);
  co_await chest.Closed().WithCancellation(token);
}

// Clearing is the payment's mark, so a prize that was paid before the error isn't paid again. One that can't be paid at
// all must not keep the next week from beginning.
void PayWithoutAShow() {
  LeaguesTournamentService& leagues = Services::LeaguesTournament();
  if (!leagues.HasPendingRewards()) return;
  base::RunReporting([&leagues] {
    economy::Grant(leagues.PendingReward(), leagues.CreateItemTransactionContext(),
                   [&leagues] { leagues.ClearPendingRewards(); });
  });
  // After a payment that went through this does nothing, as ClearPendingRewards returns at once
  // when nothing is pending.
  leagues.ClearPendingRewards();
}

}  // namespace

base::Task<> LeaguesTournamentRewardFlow::Execute(base::CancelToken token) {
  try {
    co_await ShowAndPay(token);
  } catch (const base::CancelledError&) {
    Log::Info("[LeaguesTournamentRewardFlow] Flow cancelled by user - rewards will be shown next session");
    // Nothing is cleared here, so a prize not yet claimed keeps its mark.
    throw;
  } catch (const std::exception& error) {
    Log::Error(fmt::format(
        "[LeaguesTournamentRewardFlow] Flow failed with error: {}. Clearing pending rewards to prevent stuck state.",
        error.what()));
    PayWithoutAShow();
    throw;
  }
}

}  // namespace tournaments
