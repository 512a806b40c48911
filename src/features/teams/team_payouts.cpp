/*
 * Moves the coins that a team costs or brings. For a help or a claim, the request id is saved as
 * pending before the server is called, and the payment strikes it off again, so whoever comes
 * second finds nothing pending and pays nothing. The payment is started by the accepted call, or
 * by PayWhatIsPending after a later fetch if the answer was lost. Gifts need no call and rely on
 * the claimed mark in the saved team data instead.
 */
#include "features/teams/team_payouts.h"

#include "base/type.h"
#include "contracts/economy/inventory_service.h"
#include "economy/inventory/transaction_contexts.h"
#include "features/teams/requests/team_resource_request_service.h"
#include "features/teams/team_service.h"
#include "framework/logging.h"
#include "rewards/popup/claim_and_show.h"
#include "telemetry/tracking_builder.h"

namespace teams {
namespace {

using base::Id;
using base::Task;
using economy::GameFeature;
using telemetry::TrackingBuilder;

// Those that never reached the server are never struck off, so the oldest make room.
constexpr size_t mostPending = 20;

TrackingBuilder DetailsOf(Id teamId) {
  return TrackingBuilder().WithProperty("team_id", teamId);
}

rules::ItemTransactionContext ContextOf(std::string occasion, const TrackingBuilder& details) {
  return economy::TransactionContext::CreateContext(GameFeature::Teams, std::move(occasion), details.ToString());
}

void PayAndLetFly(const TeamCoinsPaidEvent& coins, const rules::ItemTransactionContext& context,
                  const economy::Mark& mark) {
  // Nothing to pay still has to be recorded, or the gift or request would stay open for good.
  if (coins.Amount < 1) return mark();
  // The mark is handed to the deposit rather than made after it. As two separate steps, a kill in
  // between could leave the coins paid but unmarked, and they would be paid again.
  economy::Deposit({rules::Coins{coins.Amount}}, context, mark);
  Services::EventBus().PublishToAll(coins);
  // A listener that shows the coins has to set the flag while the event is being published, since
  // it is read right afterwards.
  if (!*coins.IsShown) Services::Inventory().Item(rules::CurrencyType::Coins).SyncRealAndVisualizedBalance();
}

}  // namespace

DESCRIBE(TeamPayoutsUserData) {
  type.FIELD(pendingRequests);
}

Task<TeamPtr> TeamPayouts::Found(TeamCreationData data) {
  const TeamPtr team = co_await Services::Teams().CreateTeam(std::move(data));
  const rules::Currency cost = Services::Teams().TeamCreationCost();
  const rules::InventoryItem price{rules::GetItemType(cost.Type()), cost.Amount()};
  // The team exists by now, so a failed payment is logged and does not undo it. A price of 0 skips
  // the spending and the warning.
  if (cost.Amount() > 0 && !economy::Spend({price}, ContextOf("created_team", DetailsOf(team->Id)), economy::noMark)) {
    framework::Log::Warning("TeamPayouts: The coins for the new team have been spent meanwhile.");
  }
  co_return team;
}

Task<> TeamPayouts::Help(TeamResourceRequest request) {
  // The request is captured by value, because the call runs inside a task that can outlive this
  // method.
  return WhilePending(request.RequestId, [this, request] {
    const auto pay = [this](const TeamResourceRequest& helped) { PayThankYou(helped); };
    return Services::TeamResourceRequests().FulfillCoinRequest(request.TeamId, request.RequestId, pay);
  });
}

Task<> TeamPayouts::Claim(TeamResourceRequest request) {
  return WhilePending(request.RequestId, [this, request] {
    const auto pay = [this](const TeamResourceRequest& claimed) { PayHelps(claimed); };
    return Services::TeamResourceRequests().ClaimCoinRequest(request.TeamId, request.RequestId, pay);
  });
}

void TeamPayouts::ClaimGift(Id teamId, const TeamFeedActivity& gift) {
  ITeamService& teams = Services::Teams();
  CurrentTeamPersistedData& saved = teams.CurrentTeamPersistedData();
  const Id id = gift.FeedActivityId;
  if (saved.IsTeamFeedActivityClaimed(id) || gift.UserId == teams.CurrentPlayer().Id) return;
  // The mark captures local references, so it must have run by the time this method returns.
  PayAndLetFly({.Amount = teams.TeamFeedSeasonPassGift().Amount, .GiftId = id},
               ContextOf("premium_pass_gift", DetailsOf(teamId).WithProperty("message_id", id)),
               [&] { saved.MarkTeamFeedActivityAsClaimed(id); });
}

void TeamPayouts::PayWhatIsPending() {
  const Id player = Services::Teams().CurrentPlayer().Id;
  // Loops over a copy, because each payment strikes its id from the list that is being walked.
  for (const Id id : std::vector(Data().pendingRequests)) {
    const std::optional<TeamResourceRequest> request = Services::TeamResourceRequests().RequestById(id);
    // A request that is not known may merely not have been fetched, so its id stays pending for a
    // later try.
    if (!request) continue;
    if (request->HasFulfilled(player)) PayThankYou(*request);
    // A claimed amount above 0 is the sign that the server accepted the claim. Helps that have
    // come in but are unclaimed do not count.
    if (request->RequestingCoreUserId == player && request->AmountClaimed > 0) PayHelps(*request);
  }
}

Task<> TeamPayouts::WhilePending(Id requestId, std::function<Task<>()> call) {
  // Must be read before the id is added below, after which it would be pending in any case.
  const bool isFirstTry = !IsPending(requestId);
  if (isFirstTry) {
    // Saved before the call goes out, so that a kill during the call leaves a trace for
    // PayWhatIsPending. With 20 ids stored, the first is dropped and the new one goes to the end.
    ModifyData([requestId](TeamPayoutsUserData& data) {
      if (data.pendingRequests.size() >= mostPending) data.pendingRequests.erase(data.pendingRequests.begin());
      data.pendingRequests.push_back(requestId);
    });
  }
  try {
    co_await call();
  } catch (const RequestRefusedError&) {
    // A second try may be refused just because the first was accepted.
    if (isFirstTry) Strike(requestId);
    throw;
  }
}

bool TeamPayouts::IsPending(Id requestId) const {
  return std::ranges::count(Data().pendingRequests, requestId) > 0;
}

void TeamPayouts::Strike(Id requestId) {
  ModifyData([requestId](TeamPayoutsUserData& data) { std::erase(data.pendingRequests, requestId); });
}

void TeamPayouts::PayThankYou(const TeamResourceRequest& request) {
  const Id id = request.RequestId;
  // The guard against paying twice: the accepted call and PayWhatIsPending can both get here for
  // one request, and the first payment strikes the id.
  if (!IsPending(id)) return;
  const TrackingBuilder details =
      DetailsOf(request.TeamId).WithProperty("request_id", id).WithProperty("current_step", request.AmountProgress);
  PayAndLetFly({.Amount = Services::TeamResourceRequests().CoinRequestAppreciationCoins().Amount, .RequestId = id},
               ContextOf("help_given", details), [this, id] { Strike(id); });
}

void TeamPayouts::PayHelps(const TeamResourceRequest& request) {
  const Id id = request.RequestId;
  if (!IsPending(id)) return;
  // Pays by the number of helps claimed, so a request with two helps of five brings twice the
  // reward for one help.
  const int64_t coins =
      Services::TeamResourceRequests().CoinRequestCompleteRewardCoins().Amount * request.AmountClaimed;
  economy::RewardBundle reward;
  // Without coins the bundle stays empty, but it still goes to ClaimAndShow along with the mark
  // that strikes off the id.
  if (coins > 0) reward.Rewards.push_back(rules::Coins{coins});
  const TrackingBuilder details =
      DetailsOf(request.TeamId).WithProperty("request_id", id).WithProperty("steps_completed", request.AmountClaimed);
  rewards::ClaimAndShow(GameFeature::Teams, reward, ContextOf("help_received", details), [this, id] { Strike(id); },
                        {.customTitleKey = "Meta.Teams.CoinsRequestCompleted"});
}

}  // namespace teams
