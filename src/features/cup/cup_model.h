#pragma once

#include "economy/payments/payments.h"
#include "features/cup/api/cup.h"
#include "features/cup/cup_config.h"
#include "features/cup/cup_record.h"
#include "features/cup/cup_rewards.h"
#include "features/cup/cup_tokens.h"
#include "liveops/liveops_model.h"

namespace cup {

// WaitingForNextStage is the wait for a second chance, and BreakDay that for any other stage. WaitingForStageResults
// lasts from the end of the player's stage until its reward has been paid.
ENUM(RavUriroTournamentPlayerStatus, Disabled = 0, NotJoined = 1, WaitingForFirstStage = 2, StageOngoing = 3,
     WaitingForNextStage = 4, BreakDay = 5, KnockedOut = 6, WaitingForStageResults = 7);
using PlayerStatus = RavUriroTournamentPlayerStatus;

class RavUriroTournamentModel;
using ModelPtr = std::shared_ptr<RavUriroTournamentModel>;

// The kind of a stage's reward that was not collected before the cup's end.
inline constexpr char owedStageReward[] = "RavUriroTournamentStage";

struct RavUriroTournamentModelInitializedEvent {
  ModelPtr Model;
};
// Each as its popup opens.
struct RavUriroTournamentTournamentBeginsEvent {};
struct RavUriroTournamentNewStageStartsEvent {};

// How a stage has ended for the player.
struct StageResult {
  CupStagePtr stage;
  int32_t rank = 0;
  int32_t tokens = 0;
  // No stage follows for them. That is so after the finals too.
  bool isKnockedOut = false;
};

// The cup that runs: where the player stands in it, their tokens and their rewards. A call to the server that fails is
// logged; whatever needed it is tried again at the next visit.
class RavUriroTournamentModel final : public liveops::LiveopsModel<RavUriroTournamentConfig, RavUriroTournamentRecord> {
 public:
  using LiveopsModel::LiveopsModel;

  // Null while no cup runs, and until the server has been reached.
  static ModelPtr CurrentModel();

  // Its own start does this with the server's API. Not while a call is under way. False if the server can't be reached.
  base::Task<bool> Init(std::unique_ptr<ICupApi> api);

  const cup::Cup& Cup() const { return *cup; }
  const RavUriroTournamentRewards& Rewards() const { return rewards; }
  // Only while the status is not Disabled.
  const RavUriroTournamentTokenCollection& TokenCollection() const { return tokenCollection.value(); }
  // As of the last answer of the server: time alone doesn't change it.
  cup::PlayerStatus PlayerStatus() const { return playerStatus; }
  // With no tokens and rank 0 if the current stage doesn't list them.
  CupParticipant CurrentPlayer() const;
  base::DateTime Now() const { return TimeProvider.UtcNow(); }

  bool IsStageOngoingRightNow() const;
  bool IsJoinable() const;
  bool IsJoinedAndRunning() const;
  // The start or end of the current stage that the status waits for has come.
  bool IsStatusOutdated() const;
  // The player's own, or null.
  CupStagePtr GetStageInCooldown() const;
  base::TimeSpan GetStageCooldownRemainingTime() const;
  // Whether the device's clock is within a minute of the server's last answer.
  bool VerifyDeviceTime() const;

  // Reads the cup, has the server move the player on unless a result is still to be shown, and at home queues the
  // cup's flow. False if the server failed or the clock is wrong.
  base::Task<bool> TryTriggerMetaFlow();
  // Also while the server is asked for it.
  bool IsMetaFlowComingOrRunning() const;
  // Adds to the total that the server has for the running stage. What can't be posted goes along with the next post.
  base::Task<> PostScoreAsync(int32_t levelTokens);

  // The first stage that has ended and not been paid.
  std::optional<StageResult> UnpaidResult() const;
  // For a player who has dropped out in a stage that they never saw.
  std::optional<StageResult> UnseenKnockOut() const;
  // Grants its rewards, which may be none, together with the marks that it is settled.
  economy::Granted Collect(const StageResult& result);
  bool AreGrandWinnersDue() const;

  // The next trigger has the player joined.
  bool TryJoin = false;
  // The player has declined to choose a name, and is not invited again before they ask.
  bool OppressAutoFlowUntilWidgetClicked = false;

 private:
  base::Task<bool> OnInitialize(base::CancelToken token) override;
  bool MayTimeOut() const override;
  void OnComplete(liveops::LiveopsStatus status) override;
  void Track(const std::string& /*eventName*/) override {}
  void Stop();
  void TriggerAtEveryArrival();

  // Both log a failure after these words, and answer false.
  base::Task<bool> PeekCupData(std::string failure);
  base::Task<bool> UpdateCupData(std::string failure);
  base::Task<bool> TakeStatusAfter(base::Task<> call, std::string failure);
  cup::PlayerStatus CalculatePlayerStatus() const;
  // Whether tokens that are won now count in a stage of the player's.
  bool MayScoreNow() const;
  // Answers whether the server has taken any.
  base::Task<bool> PostWins();
  // A date that was ahead may have ended the player's stage. Its real end still pays what a better place adds.
  bool IsPaid(const RavUriroTournamentStageRecord& record) const;
  CupStagePtr FirstUnpaidStageEndedBefore(base::DateTime time) const;
  // The server has yet to tell the results of a stage that ends later.
  base::DateTime ResultsKnownUntil() const;
  // Not yet granted. Its kind is `owedStageReward`.
  economy::OwedReward RewardFor(const StageResult& result) const;
  void QueueMetaFlow();
  ModelPtr Self();

  std::optional<cup::Cup> cup;
  RavUriroTournamentRewards rewards;
  std::optional<RavUriroTournamentTokenCollection> tokenCollection;
  cup::PlayerStatus playerStatus = cup::PlayerStatus::Disabled;
  int triggersUnderWay = 0;
  // Of the flow that was queued last.
  base::Task<> flowStart;
  base::Task<> flowEnd;
  base::Subscription arrivals;
  base::Subscription activation;
  base::Subscription stopping;
};

}  // namespace cup
