/*
 * Turns the server's messages into stages and participants, and answers questions about ranks and
 * values. ToCupStage leaves the participants empty; CupApi adds them from a leaderboard, which
 * comes apart from the stage. Missing lists become empty ones, so nothing here fails on them.
 */
#include "features/cup/api/cup_stage.h"

#include <algorithm>
#include <limits>

#include "features/cup/api/cup_calls.h"

namespace cup {
namespace {

// For stages where no transition starts at rank 1, such as one with no transitions at all.
constexpr CupStageRankSpan podium{1, 3};

std::vector<CupStageTransition> TransitionsOf(const OstrelStageDto& stage) {
  std::vector<CupStageTransition> transitions;
  if (!stage.transitions) return transitions;
  for (const OstrelTransitionDto& each : *stage.transitions) {
    // Without a position there are no ranks to match, so such a transition is left out.
    if (each.position) transitions.push_back({{each.nextStageId}, {each.position->initial, each.position->end}});
  }
  return transitions;
}

// The order of the transitions doesn't matter: 11-20 followed by 1-10 gives 1-10.
CupStageRankSpan WinningSpanOf(const std::vector<CupStageTransition>& transitions) {
  for (const CupStageTransition& transition : transitions) {
    if (transition.RankSpan.StartRank == 1) return transition.RankSpan;
  }
  return podium;
}

}  // namespace

// The pointer leads into entries and is good only until they change.
const CupParticipant* CupParticipants::Find(Id id) const {
  const auto found = std::ranges::find(entries, id.Value, &CupParticipant::Id);
  return found == entries.end() ? nullptr : &*found;
}

int32_t CupParticipants::Rank(Id id) const {
  const CupParticipant* participant = Find(id);
  return participant ? participant->Rank : std::numeric_limits<int32_t>::max();
}

int32_t CupParticipants::Value(Id id) const {
  const CupParticipant* participant = Find(id);
  return participant ? participant->Value : 0;
}

std::vector<CupParticipant> CupParticipants::OrderedByValue() const {
  std::vector<CupParticipant> ordered = entries;
  std::ranges::stable_sort(ordered, std::greater(), &CupParticipant::Value);
  return ordered;
}

std::vector<Id> CupParticipants::Ids() const {
  std::vector<Id> ids;
  for (const CupParticipant& participant : entries) ids.push_back({participant.Id});
  return ids;
}

// With values 50, 40, 30 and 20 and three places, the third highest counts: 30. With just three
// participants it is 0. The check also keeps the index inside the list.
int32_t CupStage::TokensToQualify() const {
  const int32_t places = WinningRankSpan.EndRank;
  if (places < 1 || places >= std::ssize(Participants.entries)) return 0;
  return Participants.OrderedByValue()[static_cast<size_t>(places - 1)].Value;
}

CupStage ToCupStage(const OstrelStageDto& dto) {
  const std::string name = dto.name.value_or("");
  // A part of the name is enough, so "SecondChance1" to "SecondChance4" all match, while the final
  // needs the exact name.
  const bool isSecondChance = name.find("SecondChance") != std::string::npos;
  const std::vector<CupStageTransition> transitions = TransitionsOf(dto);
  return {.Id = {dto.id},
          .Name = name,
          .StageType = isSecondChance ? CupStageType::Wildcard : CupStageType::Standard,
          .IsFinal = name == "Finals",
          .IsEntryPoint = dto.entryPoint,
          .ActivePeriod = ToInterval(dto.startDate, dto.endDate),
          .WinningRankSpan = WinningSpanOf(transitions),
          .Transitions = transitions};
}

CupParticipants ToCupParticipants(const OstrelTournamentLeaderboardDto& dto) {
  CupParticipants participants;
  if (!dto.rankedScores) return participants;
  for (const OstrelRankedScoreDto& each : *dto.rankedScores) {
    // The rank is the server's own and isn't worked out from the scores.
    participants.entries.push_back({each.scorerId, static_cast<int32_t>(each.score), each.rank});
  }
  return participants;
}

DateTimeInterval ToInterval(int64_t startMilliseconds, int64_t endMilliseconds) {
  return {base::UnixTimestamp::FromMilliseconds(startMilliseconds).ToDateTime(),
          base::UnixTimestamp::FromMilliseconds(endMilliseconds).ToDateTime()};
}

}  // namespace cup
