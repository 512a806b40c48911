/*
 * Adds a console group that shows which tournament and league are active and hands out stars. The
 * labels ask the services inside their callbacks, not when this static object is built.
 */
#include "contracts/economy/inventory_service.h"
#include "economy/inventory/transaction_contexts.h"
#include "features/tournaments/active_tournament.h"
#include "features/tournaments/local_leaderboard.h"
#include "framework/console/command_set.h"

namespace tournaments {
namespace {

void GiveTenStars() {
  const auto context = economy::TransactionContext::CreateCheatsContext();
  economy::Deposit({{rules::ItemType::Stars, 10}}, context, economy::noMark);
  Services::Inventory().GetStars().SyncRealAndVisualizedBalance();
  // The stars are already deposited, so none are passed as added. The rows are rebuilt before the
  // event, so that its listeners read the new ones.
  Services::LocalLeaderboard().GenerateEntries(0);
  Services::EventBus().Publish(LeaderboardRefreshedEvent{});
}

const framework::CommandSet cheats("TournamentCheats", framework::CommandScope::Home, [](framework::Declarations& add) {
  add.Group("Tournaments");
  add.Label("Active", [] { return base::TextOf(Services::ActiveTournament().Type()); });
  add.Label("League", [] { return base::TextOf(Services::ActiveTournament().CurrentLeague()); });
  add.Button("Give 10 Stars", &GiveTenStars).Guarded("GiveTenStars");
});

}  // namespace
}  // namespace tournaments
