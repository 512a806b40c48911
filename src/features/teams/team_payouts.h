#pragma once

#include <vector>

#include "base/task.h"
#include "contracts/services.h"
#include "features/teams/team.h"
#include "framework/persistence/persisted.h"

namespace teams {

// The helps and claims that have gone to the server, and have been neither paid nor refused.
struct TeamPayoutsUserData : framework::IClientOnlyData {
  static void Describe(base::Describing<TeamPayoutsUserData>& type);

  std::vector<base::Id> pendingRequests{};
};

// Coins are in the inventory, and the shown balance waits for them to fly. Without a listener who takes that on, it
// catches up at once.
struct TeamCoinsPaidEvent {
  int64_t Amount = 0;
  // What they are for. The other is no valid id.
  base::Id RequestId{};
  base::Id GiftId{};
  std::shared_ptr<bool> IsShown = std::make_shared<bool>(false);
};

// All coins that change hands in a team. Each payment is made once, whether or not a screen is still there to show it.
class TeamPayouts final : public virtual base::Object,
                          private framework::ServiceWithPersistedData<TeamPayoutsUserData> {
 public:
  explicit TeamPayouts(framework::Persisted<TeamPayoutsUserData> data) : ServiceWithPersistedData(data) {}

  // Charges only when the team has come to be.
  base::Task<TeamPtr> Found(TeamCreationData data);
  base::Task<> Help(TeamResourceRequest request);
  // Opens the rewards popup.
  base::Task<> Claim(TeamResourceRequest request);
  // Nothing happens for one that is claimed, or is the player's own.
  void ClaimGift(base::Id teamId, const TeamFeedActivity& gift);

  // After a fetch: pays for what the server has accepted while its answer was lost, to a kill or to the network.
  void PayWhatIsPending();

 private:
  base::Task<> WhilePending(base::Id requestId, std::function<base::Task<>()> call);
  bool IsPending(base::Id requestId) const;
  void Strike(base::Id requestId);
  void PayThankYou(const TeamResourceRequest& request);
  void PayHelps(const TeamResourceRequest& request);
};

}  // namespace teams

SERVICE_GETTER(TeamPayouts, teams::TeamPayouts)
