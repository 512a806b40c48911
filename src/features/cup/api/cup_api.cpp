/*
 * Keeps what the server last said about one cup and answers questions from it. Server calls go
 * through Ask, which makes a task with a time limit out of callbacks and puts the call's name into
 * its errors. A read then goes through Apply, which swaps in new stages, and ends with the
 * leaderboard of the last stage. Leaderboards found by peeks are kept apart and outlive those
 * swaps, so a stage that the player has left can still be asked about.
 */
#include "features/cup/api/cup_api.h"

#include <fmt/core.h>

#include <algorithm>

#include "base/digest.h"
#include "engine/core/frames.h"
#include "features/cup/api/cup_calls.h"
#include "features/cup/cup_log.h"
#include "kit/server_call.h"

namespace cup {
namespace {

using ResultCode = OstrelTournamentApiResultCode;

constexpr float secondsToAnswer = 30;

template <class Answer, class Send>
base::Task<Answer> Ask(std::string name, base::CancelToken life, Send send) {
  const base::Task<Answer> call = kit::ServerCall<Answer>(send, life);
  try {
    co_await WithinTheTimeLimit(call, life);
  } catch (const base::CancelledError&) {
    // A cancel keeps its type and gets no "failed" text.
    throw;
  } catch (const base::Error& error) {
    throw base::Error(name + " failed: " + error.what());
  }
  // The call is done by now, or the time limit would have thrown.
  co_return call.Result();
}

// An answer without a result counts as ERROR_INVALID_PARAMETERS, and so as a failure.
ResultCode CodeOf(const std::optional<ApiResultDto>& result) {
  return result ? static_cast<ResultCode>(result->resultCode) : ResultCode::ERROR_INVALID_PARAMETERS;
}

// The answer must have both a current stage and a leaderboard; the callers check that first.
CupStage StageWithItsGroup(const TournamentDataResponseDto& answer) {
  CupStage stage = ToCupStage(*answer.currentStage);
  stage.Participants = ToCupParticipants(*answer.leaderboard);
  stage.TrackingId = answer.leaderboard->id.value_or("");
  return stage;
}

// Codes such as NO_TRANSITION_APPLIED (3) still come with a stage to read. The codes -5 and -8
// tell where the player is, and become stages of their own kind. Whatever isn't listed throws,
// TOURNAMENT_ALREADY_STARTED (6) included.
CupStage CurrentStageOf(const TournamentDataResponseDto& answer) {
  switch (CodeOf(answer.result)) {
    case ResultCode::OK:
    case ResultCode::SCORER_ALREADY_ASSIGNED:
    case ResultCode::STAGE_WITHOUT_TRANSITIONS:
    case ResultCode::NO_TRANSITION_APPLIED:
    case ResultCode::TOURNAMENT_NOT_UPDATED:
      if (!answer.currentStage || !answer.leaderboard) throw base::Error("GetData failed: no current stage");
      return StageWithItsGroup(answer);
    case ResultCode::ERROR_ENTRY_POINT_STAGE_NOT_FOUND:
      return CupStage::KnockedOut();
    case ResultCode::ERROR_SCORER_NOT_IN_TOURNAMENT:
      return CupStage::NotJoined();
    default:
      throw base::Error("GetData failed: " + base::TextOf(CodeOf(answer.result)));
  }
}

std::vector<std::shared_ptr<CupStage>> StagesOf(const TournamentDataResponseDto& answer) {
  if (!answer.tournament || !answer.tournament->stages || answer.tournament->stages->empty()) {
    throw base::Error("GetData failed: no stages");
  }
  std::vector<std::shared_ptr<CupStage>> stages;
  for (const auto& dto : *answer.tournament->stages) stages.push_back(std::make_shared<CupStage>(ToCupStage(dto)));
  // FirstStage, FinalStage and FetchFinalsLeaderboard go by this order. Stages that start together
  // keep the server's order.
  std::ranges::stable_sort(stages, {}, [](const auto& stage) { return stage->ActivePeriod.Start; });
  return stages;
}

}  // namespace

base::Task<> WithinTheTimeLimit(base::Task<> call, base::CancelToken life) {
  // The call isn't stopped when the time is up, and may still fail later with nobody waiting for
  // it.
  kit::IgnoreFailure(call);
  const std::vector<base::Task<>> ends{call, engine::Frames::RealDelay(secondsToAnswer, life)};
  co_await base::WhenAny(ends);
  if (!call.IsDone()) throw base::Error("The server doesn't answer");
}

int32_t ICupApi::UserRankForStage(Id userId, Id stageId) const {
  const std::optional<CupParticipant> user = FindUserForStage(userId, stageId);
  return user ? user->Rank : 1;
}

int32_t ICupApi::UserScoreForStage(Id userId, Id stageId) const {
  const std::optional<CupParticipant> user = FindUserForStage(userId, stageId);
  return user ? user->Value : 0;
}

CupStagePtr CupApi::Stage(Id stageId) const {
  const auto found = std::ranges::find(cupStages, stageId, &CupStage::Id);
  if (found != cupStages.end()) return *found;
  LogWarning(fmt::format("Stage with ID {0} not found in the current tournament.", stageId.Value));
  return nullptr;
}

// The pointers lead into currentStage and peekedStages, so they must not be kept past the next
// Remember or Apply.
std::vector<const CupStage*> CupApi::SightingsOf(Id stageId) const {
  std::vector<const CupStage*> sightings;
  if (currentStage && currentStage->Id == stageId) sightings.push_back(currentStage.get());
  if (peekedStages.contains(stageId)) sightings.push_back(&peekedStages.at(stageId));
  return sightings;
}

std::optional<CupParticipant> CupApi::FindUserForStage(Id userId, Id stageId) const {
  for (const CupStage* stage : SightingsOf(stageId)) {
    if (const CupParticipant* user = stage->Participants.Find(userId)) return *user;
  }
  // While the player is in another stage, the leaderboard of the finals may be found on the listed
  // stage alone.
  if (const CupStagePtr listed = Stage(stageId)) {
    if (const CupParticipant* user = listed->Participants.Find(userId)) return *user;
  }
  LogWarning(fmt::format("CupApi.UserForStage can't find user. Cup id:{}, user id:{}, stage id: {}", cupId,
                         userId.Value, stageId.Value));
  return {};
}

CupParticipants CupApi::ParticipantsForStage(Id stageId) const {
  for (const CupStage* stage : SightingsOf(stageId)) {
    // An empty current group doesn't hide a peeked one that has entries.
    if (!stage->Participants.entries.empty()) return stage->Participants;
  }
  return {};
}

std::string CupApi::TrackingIdForStage(Id stageId) const {
  for (const CupStage* stage : SightingsOf(stageId)) {
    if (!stage->TrackingId.empty()) return stage->TrackingId;
  }
  return {};
}

base::Task<> CupApi::PostScore(Id userId, int32_t score) {
  if (!currentStage) throw base::InvalidOperationError("PostScore failed: the cup has not been read");
  const CupStage& stage = *currentStage;
  // The order of the parts and the lack of separators are part of the checksum: cup "a", user 12
  // and stage 3 run together as "a123".
  const std::string checksum = base::Sha256(fmt::format("{0}{1}{2}{3}{4}{5}", connection.sessionKey(), cupId,
                                                        userId.Value, stage.Id.Value, stage.Name, score));
  const TournamentPostScoreRequestDto request{cupId,      cupPlugin, userId.Value, static_cast<int32_t>(stage.Id.Value),
                                              stage.Name, score,     checksum};
  const auto send = [&](auto onResponse, auto onError) { connection.server->PostScore(request, onResponse, onError); };
  const Answer answer = co_await Ask<Answer>("PostScore", connection.life, send);
  const ResultCode code = CodeOf(answer.result);
  // Stricter than the reads, which accept some other codes too.
  if (code != ResultCode::OK) throw base::Error("PostScore failed: " + base::TextOf(code));
}

base::Task<> CupApi::PeekData() {
  const auto send = [this](auto onResponse, auto onError) {
    connection.server->Get({cupId, cupPlugin}, onResponse, onError);
  };
  const Answer answer = co_await Ask<Answer>("PeekData", connection.life, send);
  // Comes before Apply, so the leaderboard is kept even if Apply throws.
  Remember(answer);
  Apply(answer);
  co_await FetchFinalsLeaderboard();
}

base::Task<> CupApi::UpdateData() {
  const auto send = [this](auto onResponse, auto onError) {
    connection.server->GetOrAssign({cupId, cupPlugin}, onResponse, onError);
  };
  const Answer answer = co_await Ask<Answer>("GetOrAssign", connection.life, send);
  Apply(answer);
  co_await FetchFinalsLeaderboard();
}

void CupApi::Remember(const Answer& answer) {
  if (!answer.currentStage || !answer.leaderboard) return;
  const CupStage stage = StageWithItsGroup(answer);
  // A newer leaderboard replaces the older one of that stage, but an empty one doesn't.
  if (!stage.Participants.entries.empty()) peekedStages.insert_or_assign(stage.Id, stage);
}

// All that can fail comes before the first change.
void CupApi::Apply(const Answer& answer) {
  const CupStage current = CurrentStageOf(answer);
  // StagesOf throws before the assignment if there is no tournament, so its dates can be read
  // below without a check.
  cupStages = StagesOf(answer);
  Log("CupApi result code: " + base::TextOf(CodeOf(answer.result)));
  lastCheckedServerTime = {answer.serverTimeSeconds};
  cupInterval = ToInterval(answer.tournament->startDate, answer.tournament->endDate);
  currentStage = std::make_shared<CupStage>(current);
  const auto listed = std::ranges::find(cupStages, current.Id, &CupStage::Id);
  // The current stage is an object apart from its twin in the list, so the leaderboard has to go
  // into both.
  if (listed != cupStages.end()) (*listed)->Participants = current.Participants;
}

base::Task<> CupApi::FetchFinalsLeaderboard() {
  const auto send = [this](auto onResponse, auto onError) {
    connection.server->GetFinalStageLeaderboard({cupId}, onResponse, onError);
  };
  const auto answer = co_await Ask<FinalStageLeaderboardResponseDto>("FetchFinalsLeaderboard", connection.life, send);
  // A refusal here doesn't fail the read. A call that fails or is late does, though what Apply
  // changed stays.
  if (CodeOf(answer.result) != ResultCode::OK || !answer.leaderboard) co_return;
  // Looked up after the wait, since another read may have replaced the list in the meantime.
  CupStage& finals = *cupStages.back();
  finals.Participants = ToCupParticipants(*answer.leaderboard);
  if (currentStage->Id == finals.Id) currentStage->Participants = finals.Participants;
}

}  // namespace cup
