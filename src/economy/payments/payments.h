#pragma once
// The one way in which a feature gives and takes items. Each call comes with a mark: the change of the feature's
// records that says it has happened. Items and mark count together or not at all, wherever the game is killed.
//
//   Grant(stage.reward, context, [this] { ModifyData([](auto& data) { ++data.paidStages; }); });
//   Grant({.Rewards = {{ItemType::Coins, 500}}}, TransactionContext::CreateContext(GameFeature::Race, {}), noMark);
//   if (!Spend({{ItemType::Dices, 1}}, context, [&] { record.SetTile(next); })) return ShowNoDice();
//
// A mark runs inside the call, before any balance changes. It may save any number of records, change a live-ops record,
// and call these functions again: an exchange is a Grant inside the mark of a Spend. Balances have changed when the
// outermost call returns. If a mark fails, its call pays nothing. To show a reward too, see `rewards::ClaimAndShow`.

#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "contracts/economy/reward_bundle.h"
#include "rules/economy/inventory_reservation_ticket.h"
#include "rules/economy/item_transaction_context.h"

namespace economy {

using Mark = std::function<void()>;
// For what cannot be asked for twice, such as the reward of an ad.
inline const Mark noMark = [] {};

// Opens chests, converts scaled coins, and answers what was given. An empty bundle only marks. One that cannot be
// claimed is an error, before anything is marked.
RewardBundle Grant(const RewardBundle& bundle, const rules::ItemTransactionContext& context, const Mark& mark);

struct Granted {
  RewardBundle rewards{};
  std::vector<rules::InventoryReservationTicket> tickets{};
};

// The same for a reward that is about to be shown: the shown balances rise as the tickets are released.
Granted GrantToShow(const RewardBundle& bundle, const rules::ItemTransactionContext& context, const Mark& mark);

// Straight into the inventory, with nothing resolved or activated: tokens, energy, stars. The shown balances wait for
// the flight.
void Deposit(const RewardBundle::Items& items, const rules::ItemTransactionContext& context, const Mark& mark);

// False, with nothing taken or marked, if the player is short. To offer coins first, see `rewards::PrepareToSpend`.
[[nodiscard]] bool Spend(const RewardBundle::Items& price, const rules::ItemTransactionContext& context,
                         const Mark& mark);

// A reward that is earned now and handed out later: after a popup, on the home screen, perhaps at another start.
//
//   Owe({"StarTournament", prize, context, base::ToJson(Result{rank})}, [this] { CloseTournament(); });
//   if (const auto owed = FindOwed("StarTournament")) rewards::ClaimAndShow(GameFeature::Tournament, *owed);
struct OwedReward {
  // The feature's own name for this sort of debt.
  std::string kind{};
  // Resolved when it is granted. It may be empty, where only a result is left to be shown.
  RewardBundle reward{};
  rules::ItemTransactionContext context{};
  // What else the hand-out must know, such as a rank.
  std::string details{};
  // Given by `Owe`.
  int64_t id = 0;
};

OwedReward Owe(OwedReward owed, const Mark& mark);
// Oldest first.
std::vector<OwedReward> AllOwed(const std::string& kind);
std::optional<OwedReward> FindOwed(const std::string& kind);
// Both are absent, with nothing marked, if it is no longer owed. So two popups may race for one reward.
std::optional<RewardBundle> Grant(const OwedReward& owed, const Mark& mark = noMark);
std::optional<Granted> GrantToShow(const OwedReward& owed, const Mark& mark = noMark);
// For a debt that the mark itself pays, or that lapses: nothing is granted. False if it is no longer owed.
bool Settle(const OwedReward& owed, const Mark& mark);

// The real balance as it will be when the outermost call has returned. For a mark, and for whoever hears of a win.
int64_t BalanceAfterPayments(rules::ItemType type);

}  // namespace economy
