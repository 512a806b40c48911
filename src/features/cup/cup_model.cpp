/*
 * Runs the player's way through the cup: it asks the server for the standings, derives a status
 * from the answer, posts tokens and settles stage rewards. Init sets everything up, and from then
 * on each arrival at the home screen starts TryTriggerMetaFlow, which reads the cup, moves the
 * player on if no result is pending, posts wins and queues the popups' flow. The status is worked
 * out only after a server call that succeeds, so methods that need the present moment compare it
 * with the clock as well. Stage records tell what has been paid, and they decide which result
 * comes next.
 */
#include "features/cup/cup_model.h"

#include <fmt/core.h>

#include "contracts/economy/catalog_service.h"
#include "contracts/scenes/ostrel_scene.h"
#include "economy/inventory/transaction_contexts.h"
#include "features/cup/api/cup_calls.h"
#include "features/cup/cup_log.h"
#include "features/cup/cup_tracking.h"
#include "features/cup/screens/meta_flow.h"
#include "features/cup/unposted_wins.h"
#include "features/teams/guilds/duvedodoz_users.h"
#include "kit/competition/tournament.h"
#include "kit/flows.h"
#include "liveops/liveops_type.h"
#include "sdk/host/ystra_service.h"
#include "sdk/modules/identity.h"

namespace cup {
namespace {

using base::DateTime;
using base::TimeSpan;
using enum RavUriroTournamentPlayerStatus;

const liveops::LiveopsTypeOf<RavUriroTournamentModel, RavUriroTournamentData> cupType("RavUriroTournament");

constexpr char cupPlugin[] = "content_tle_ravuriro";
constexpr char metaFlowPriority[] = "RavUriroTournamentMetaFlow";
constexpr TimeSpan clockTolerance{base::ticksPerMinute};

// Weak, so that being current doesn't keep a model alive.
std::weak_ptr<RavUriroTournamentModel> currentModel;

Id PlayerId() {
  return Services::DuvedodozUsers().CurrentUser().Id;
}

// A player who has been knocked out still counts as joined.
bool HasJoined(PlayerStatus status) {
  return status != Disabled && status != NotJoined;
}

std::unique_ptr<ICupApi> CreateCupApi(const std::string& cupId, base::CancelToken life) {
  Log("Cup: " + cupId + ", Plugin: " + cupPlugin);
  const auto& ystra = Services::GetService<sdk::IYstraService>();
  const auto server = std::make_shared<OstrelRavuriroApi>(ystra.Sdk().JsonRpc(), ystra.ServerUrl());
  // A function, so that the key is the one the provider has when it is asked for, not the one at
  // creation. It refers to the service, which therefore has to outlive the API.
  const auto sessionKey = [&ystra] {
    sdk::ISessionKeyProvider* provider = ystra.Sdk().SessionKeyProvider();
    return provider ? provider->Get().value_or("") : std::string();
  };
  return std::make_unique<CupApi>(CupApi::Connection{server, sessionKey, std::move(life)}, cupId, cupPlugin);
}

// Of the call, unless it was cancelled.
base::Task<std::optional<std::string>> FailureOf(base::Task<> call) {
  try {
    co_await call;
  } catch (const base::CancelledError&) {
    // Cancellation must not turn into a failure text: callers would log it and carry on, though
    // their model is being stopped.
    throw;
  } catch (const base::Error& error) {
    co_return std::string(error.what());
  }
  co_return std::nullopt;
}

}  // namespace

ModelPtr RavUriroTournamentModel::CurrentModel() {
  return currentModel.lock();
}

ModelPtr RavUriroTournamentModel::Self() {
  return std::static_pointer_cast<RavUriroTournamentModel>(shared_from_this());
}

base::Task<bool> RavUriroTournamentModel::OnInitialize(base::CancelToken token) {
  Log("LiveOp initialized.");
  // The model becomes current before the server is asked, so CurrentModel can return it while its
  // status is still Disabled.
  currentModel = Self();
  stopping = token.OnCancel([this] { Stop(); });
  co_return co_await Init(CreateCupApi(ID(), token));
}

// Only the server knows the results.
bool RavUriroTournamentModel::MayTimeOut() const {
  // A paid stage, or one that the cup doesn't know, holds nothing up. An unpaid one does until the
  // server has answered after its end. Without records the cup may time out at once.
  return std::ranges::all_of(Record().StageRecords(), [this](const RavUriroTournamentStageRecord& record) {
    const CupStagePtr stage = IsPaid(record) ? nullptr : cup->Stage(record.id);
    return !stage || stage->ActivePeriod.End < ResultsKnownUntil();
  });
}

// A popup may hold the model for longer than the game's services live.
void RavUriroTournamentModel::Stop() {
  // Another model may have become current in the meantime, and it must stay so.
  if (CurrentModel().get() == this) currentModel.reset();
  arrivals.Dispose();
  activation.Dispose();
  // From here on TokenCollection() throws, since it reads the optional with value().
  tokenCollection.reset();
}

base::Task<bool> RavUriroTournamentModel::Init(std::unique_ptr<ICupApi> api) {
  const CupCooldowns cooldowns{Config().StageEndedCooldownMinutes(), Config().FinalStageEndedCooldownMinutes()};
  cup.emplace(std::move(api), Services::DuvedodozUsers(), cooldowns, Token());
  Log("Init()");
  const bool hasAnswered = co_await PeekCupData("Failed to initialize RavUriroTournamentModel: ");
  // Without a first answer there are no stages to build the rewards from, and nothing is set up to
  // listen for arrivals.
  if (!hasAnswered) co_return false;

  Services::CupTracking().StageUpdate("player_login", 0, 0);
  const auto products = Services::Catalog().GetProductGroupUnresolved(economy::CatalogGroupId::RavUriroTournamentGroup);
  rewards = RavUriroTournamentRewards(Config(), products, cup->Stages());
  tokenCollection.emplace(Services::EventBus(), Config().RavUriroTokenCollectionSettings());
  tokenCollection->OnLevelTokensCounted = [this](int32_t tokens) { PostScoreAsync(tokens).Forget(); };
  // Published only after the rewards and the token collection exist, so that a listener can use
  // both through the model it is given.
  Services::EventBus().Publish(RavUriroTournamentModelInitializedEvent{Self()});
  TriggerAtEveryArrival();
  co_return true;
}

// Nobody shows a result after the cup's end, so a reward that was not collected is owed from now on.
void RavUriroTournamentModel::OnComplete(liveops::LiveopsStatus /*status*/) {
  // Several stages may be unpaid. The mark set in the callback is what makes UnpaidResult move on
  // to the next; without it the loop would find the same stage again. The callback refers to this
  // pass's result, so it must have run before the pass ends.
  while (const std::optional<StageResult> result = UnpaidResult()) {
    economy::Owe(RewardFor(*result), [&] { Record().MarkStageRewardCollected(result->stage->Id, result->rank); });
  }
}

void RavUriroTournamentModel::TriggerAtEveryArrival() {
  framework::IEventBus& bus = Services::EventBus();
  arrivals = bus.Listen<scenes::SceneChangedEvent>([this](const scenes::SceneChangedEvent& event) {
    if (event.NewScene == scenes::OstrelScene::Meta) TryTriggerMetaFlow().Forget();
  });
  // The home screen may have come up while the server was asked.
  activation = bus.Listen<liveops::LiveopsActivatedEvent>([this](const liveops::LiveopsActivatedEvent& event) {
    if (event.Model->ID() == ID() && kit::IsAtHome()) TryTriggerMetaFlow().Forget();
  });
}

base::Task<bool> RavUriroTournamentModel::PeekCupData(std::string failure) {
  return TakeStatusAfter(cup->PeekData(), std::move(failure));
}

// Unlike a peek, this lets the server move the player on to another stage. TryTriggerMetaFlow
// therefore holds it back while a result is waiting.
base::Task<bool> RavUriroTournamentModel::UpdateCupData(std::string failure) {
  return TakeStatusAfter(cup->UpdateData(), std::move(failure));
}

// Shared by both kinds of call. After a failure the status stays as it was, so it can be older
// than the clock suggests.
base::Task<bool> RavUriroTournamentModel::TakeStatusAfter(base::Task<> call, std::string failure) {
  const std::optional<std::string> message = co_await FailureOf(call);
  if (message) {
    Log(failure + *message);
    co_return false;
  }
  playerStatus = CalculatePlayerStatus();
  co_return true;
}

// The order of the checks decides. Disabled comes before the stage is looked into, and a player
// who has joined waits for the first stage whatever else holds. Past those, a stage that ended a
// minute ago gives WaitingForStageResults while it is in cooldown or unpaid. What remains is a
// stage still ahead, told apart by whether it is a second chance.
PlayerStatus RavUriroTournamentModel::CalculatePlayerStatus() const {
  const CupStagePtr stage = cup->CurrentStage();
  if (!IsActivated()) return Disabled;
  if (stage->Kind == CupStageKind::NotJoined) return NotJoined;
  if (Now() < cup->FirstStage()->ActivePeriod.Start) return WaitingForFirstStage;
  if (stage->Kind == CupStageKind::KnockedOut) return KnockedOut;
  if (stage->ActivePeriod.IsInInterval(Now())) return StageOngoing;
  if (GetStageInCooldown() || FirstUnpaidStageEndedBefore(Now())) return WaitingForStageResults;
  return stage->IsSecondChance() ? WaitingForNextStage : BreakDay;
}

// A lower number is a better rank. Paid at rank 3 and now at 2, the current stage counts as unpaid
// again; at 4 it stays paid. For a stage that is no longer the current one, the collected mark
// alone decides.
bool RavUriroTournamentModel::IsPaid(const RavUriroTournamentStageRecord& record) const {
  const CupStagePtr current = cup->CurrentStage();
  const bool isBetterNow =
      current && current->Id == record.id && current->Participants.Rank(PlayerId()) < record.paidRank;
  return record.hasCollectedReward && !isBetterNow;
}

CupStagePtr RavUriroTournamentModel::FirstUnpaidStageEndedBefore(DateTime time) const {
  for (const RavUriroTournamentStageRecord& record : Record().StageRecords()) {
    if (IsPaid(record)) continue;
    const CupStagePtr stage = cup->Stage(record.id);
    // A stage that ends exactly at the given time has not ended yet for this search.
    if (!stage || stage->ActivePeriod.End >= time) continue;
    // A date that was ahead may have shown them a second chance that they didn't need in the end.
    if (!stage->IsSecondChance() || stage->Id == cup->CurrentStage()->Id) return stage;
  }
  return nullptr;
}

CupParticipant RavUriroTournamentModel::CurrentPlayer() const {
  const CupStagePtr stage = cup->CurrentStage();
  const CupParticipant* listed = stage ? stage->Participants.Find(PlayerId()) : nullptr;
  return listed ? *listed : CupParticipant{.Id = PlayerId().Value};
}

bool RavUriroTournamentModel::IsStageOngoingRightNow() const {
  // The status stays StageOngoing after the stage's end until the server is next asked, so the
  // clock is checked too.
  return playerStatus == StageOngoing && cup->CurrentStage()->ActivePeriod.IsInInterval(Now());
}

bool RavUriroTournamentModel::IsJoinable() const {
  if (playerStatus != NotJoined) return false;
  const std::optional<DateTimeInterval> period = cup->EntryPointPeriod();
  return period && period->IsInInterval(Now());
}

// Includes players who are knocked out, as well as breaks between stages. The finals' end itself
// no longer counts.
bool RavUriroTournamentModel::IsJoinedAndRunning() const {
  return HasJoined(playerStatus) && cup->FirstStage()->ActivePeriod.Start <= Now() &&
         Now() < cup->FinalStage()->ActivePeriod.End;
}

bool RavUriroTournamentModel::IsStatusOutdated() const {
  switch (playerStatus) {
    case StageOngoing:
      return Now() >= cup->CurrentStage()->ActivePeriod.End;
    case WaitingForFirstStage:
    case WaitingForNextStage:
    case BreakDay:
      return Now() >= cup->CurrentStage()->ActivePeriod.Start;
    // The other statuses don't end at a date of the current stage, so time alone never outdates
    // them.
    default:
      return false;
  }
}

CupStagePtr RavUriroTournamentModel::GetStageInCooldown() const {
  const Id stageId = cup->StageInCooldown(Now());
  // The cup can be in the cooldown of a stage that isn't this player's, and that one is left out.
  return stageId.IsValid() && stageId == cup->CurrentStage()->Id ? cup->Stage(stageId) : nullptr;
}

TimeSpan RavUriroTournamentModel::GetStageCooldownRemainingTime() const {
  const CupStagePtr stage = GetStageInCooldown();
  return stage ? cup->EndOfCooldown(*stage) - Now() : TimeSpan::Zero();
}

// Meaningful only right after an answer: the server's time stands still between calls, so 90
// seconds later even a correct clock would fail.
bool RavUriroTournamentModel::VerifyDeviceTime() const {
  const TimeSpan difference = Now() - cup->LastCheckedServerTime();
  return -clockTolerance <= difference && difference <= clockTolerance;
}

base::Task<> RavUriroTournamentModel::PostScoreAsync(int32_t levelTokens) {
  if (!MayScoreNow()) co_return;
  // Noted before the server is asked, so that a failed call doesn't lose the tokens. They stay for
  // a later post.
  UnpostedWins().Add(levelTokens, Now());
  // PostWins needs the server's latest total to add to, and a status that fits the present stage.
  const bool hasAnswered = co_await PeekCupData("Failed to PeekData before posting score: ");
  if (hasAnswered) co_await PostWins();
}

bool RavUriroTournamentModel::MayScoreNow() const {
  const CupStage& stage = *cup->CurrentStage();
  // Rules out players who haven't joined or are knocked out, whose current stage is of another
  // kind.
  if (stage.Kind != CupStageKind::Stage) return false;
  // The server has yet to say which stage follows on one that is over.
  if (stage.ActivePeriod.End < Now()) return cup->ScheduledStageId(Now()).has_value();
  return stage.ActivePeriod.Start <= Now();
}

base::Task<bool> RavUriroTournamentModel::PostWins() {
  if (playerStatus != StageOngoing) co_return false;
  // Held across the call, so that the settling and the record below concern the stage that was
  // posted for, even if the current one changes meanwhile.
  const CupStagePtr stage = cup->CurrentStage();
  UnpostedWins wins;
  wins.Settle(stage->ActivePeriod, CurrentPlayer().Value);
  const int32_t newTokens = wins.Tokens();
  if (newTokens == 0) co_return false;

  // The server is sent a total, not an increase: with 300 there and 50 unposted, 350 goes out.
  const int32_t totalTokens = wins.TotalToSend();
  const std::optional<std::string> failure = co_await FailureOf(cup->PostScore(PlayerId(), totalTokens));
  // Leaves before the wins are settled against the new total, so they are part of the next
  // attempt.
  if (failure) {
    Log(fmt::format("Failed to post score {0}: {1}", totalTokens, *failure));
    co_return false;
  }
  wins.Settle(stage->ActivePeriod, totalTokens);
  // So that its reward is due also for one who has seen none of its popups.
  Record().MarkStageTeaserPopupSeen(stage->Id, false);
  Log(fmt::format("Successfully posted score/tokens: {0}", totalTokens));
  Services::CupTracking().StageUpdate("player_scored", newTokens, totalTokens);
  co_return true;
}

base::Task<bool> RavUriroTournamentModel::TryTriggerMetaFlow() {
  if (!IsActivated() || Token().IsCancelled()) co_return false;
  // A counter rather than a flag, because an arrival and the cup's activation can each start a
  // trigger while another still waits for the server.
  ++triggersUnderWay;
  // Counts down on whichever way the coroutine ends, cancellation included. Holding Self keeps the
  // model alive until then.
  const base::Subscription ending([self = Self()] { --self->triggersUnderWay; });
  Log("TryTriggerMetaFlow");
  const bool hasAnswered = co_await PeekCupData("Failed to PeekCupData: ");
  if (!hasAnswered) co_return false;
  // Stage dates are compared with the device's clock, so with a wrong one the player would be
  // moved on or shown results at the wrong time.
  if (!VerifyDeviceTime()) {
    Log("Device time is off.");
    co_return false;
  }

  // Remembered before the update, since comparing it with the status afterwards shows whether the
  // player has just joined.
  const bool hadJoined = HasJoined(playerStatus);
  // Used up here and not earlier: a failed peek or a wrong clock leaves the wish for the next
  // trigger.
  const bool wantsToJoin = std::exchange(TryJoin, false);
  // Once the server has moved the player on, their rank in the ended stage can no longer be read.
  if (hadJoined ? playerStatus != WaitingForStageResults : wantsToJoin) {
    const bool isUpdated = co_await UpdateCupData("Failed to UpdateCupData: ");
    if (!isUpdated) co_return false;
    if (!hadJoined && HasJoined(playerStatus)) Services::CupTracking().TournamentStarted();
  }
  const bool hasNewTotal = co_await PostWins();
  // Brings the standings up to date with the total just posted. If it fails, the flow is still
  // queued with what is known.
  if (hasNewTotal) co_await PeekCupData("Failed to PeekCupData: ");
  // The player may have left the home screen while the server was asked.
  if (kit::IsAtHome()) QueueMetaFlow();
  co_return true;
}

// One that is still waiting will see what is known by now.
void RavUriroTournamentModel::QueueMetaFlow() {
  // At most one flow waits at a time. Once it has started, another may be queued behind it.
  if (!flowStart.IsDone()) return;
  const auto flow = std::make_shared<RavUriroTournamentMetaFlow>(Self());
  flowStart = flow->Initiation();
  flowEnd = flow->Completion();
  Services::GetService<framework::IActionQueue>().Enqueue(metaFlowPriority, flow);
}

bool RavUriroTournamentModel::IsMetaFlowComingOrRunning() const {
  // Covers the time before a flow exists too, so that nothing else slips in between the server's
  // answer and the queueing.
  return triggersUnderWay > 0 || !flowEnd.IsDone();
}

DateTime RavUriroTournamentModel::ResultsKnownUntil() const {
  // Searches look for an end strictly before this time, so the extra second includes a stage that
  // ended just as the server answered. With an end at 12:00:00, an answer at 11:59:59 is too early
  // and one at 12:00:00 will do.
  return cup->LastCheckedServerTime().AddSeconds(1);
}

// The earlier of the two times counts. At 12:05 with the last answer from 11:50, a stage that
// ended at 12:00 is not reported yet.
std::optional<StageResult> RavUriroTournamentModel::UnpaidResult() const {
  // A flow may have waited behind a popup since before the end: standings from then decide nothing.
  const CupStagePtr stage = FirstUnpaidStageEndedBefore(std::min(Now(), ResultsKnownUntil()));
  if (!stage) return {};
  // A player whom the stage doesn't list gets the knocked-out rank and no tokens.
  const CupParticipant player =
      cup->Api().FindUserForStage(PlayerId(), stage->Id).value_or(CupParticipant{.Rank = knockedOutRank});
  const bool isKnockedOut = playerStatus == KnockedOut || !cup->NextStageForRank(stage->Id, player.Rank);
  return StageResult{stage, player.Rank, player.Value, isKnockedOut};
}

// If the rank in the last recorded stage led on to another stage and the player is out all the
// same, they dropped out in that next one. If it led nowhere, the knock-out belongs to the
// recorded stage, and UnpaidResult tells of it.
std::optional<StageResult> RavUriroTournamentModel::UnseenKnockOut() const {
  if (playerStatus != KnockedOut || Record().HasSeenKnockedOutPopup() || Record().StageRecords().empty()) return {};
  const Id lastSeen = Record().StageRecords().back().id;
  const CupStagePtr next = cup->NextStageForRank(lastSeen, cup->Api().UserRankForStage(PlayerId(), lastSeen));
  if (!next) return {};
  return StageResult{.stage = next, .rank = knockedOutRank, .isKnockedOut = true};
}

economy::OwedReward RavUriroTournamentModel::RewardFor(const StageResult& result) const {
  const CupStage& stage = *result.stage;
  auto reward = economy::RewardBundle::CreateBundle(economy::ChestType::TournamentsFirstPlaceChest,
                                                    rewards.RewardsForStageAndRank(stage.Id, result.rank));
  const int32_t paidRank = Record().OfStage(stage.Id).paidRank;
  // Pays only the difference for a stage that was settled before: paid at rank 3 and now first,
  // the player gets what first place adds to third.
  if (paidRank > 0) {
    reward = kit::WhatIsLeftOf(reward, {.Rewards = rewards.RewardsForStageAndRank(stage.Id, paidRank)});
  }
  return {owedStageReward, reward,
          economy::TransactionContext::CreateContext(economy::GameFeature::RavUriroTournament,
                                                     StageAwardDetails(stage, result.rank), EventDetails(ID(), stage))};
}

economy::Granted RavUriroTournamentModel::Collect(const StageResult& result) {
  const CupStage& stage = *result.stage;
  // The cup may have ended while the result was shown.
  if (IsPaid(Record().OfStage(stage.Id))) return {};
  // Must be worked out before the marks are set, because it reads the paid rank that they replace.
  const economy::OwedReward reward = RewardFor(result);
  // The marks go in with the grant, so that a reward isn't given without being noted as paid.
  economy::Granted granted = economy::GrantToShow(reward.reward, reward.context, [&] {
    if (result.isKnockedOut) Record().MarkKnockedOutPopupSeen();
    Record().MarkStageRewardCollected(stage.Id, result.rank);
  });

  if (result.isKnockedOut) {
    Services::CupTracking().TournamentEnded();
    Log("Has seen knocked out popup.");
  }
  // Reached once for each settlement, also when the reward is empty; the early return above keeps
  // a settled stage from being tracked again.
  Services::CupTracking().StageEnded(result);
  return granted;
}

bool RavUriroTournamentModel::AreGrandWinnersDue() const {
  const std::vector<CupStagePtr> stages = cup->Stages();
  const auto finals = std::ranges::find_if(stages, &CupStage::IsFinal);
  // Whole dates are compared: finals that end at any hour of the 12th make the winners due from
  // midnight on the 13th. A cup without finals has none.
  return finals != stages.end() && (*finals)->ActivePeriod.End.Date() < Now().Date() &&
         !Record().HasSeenGrandWinnersPopup();
}

}  // namespace cup
