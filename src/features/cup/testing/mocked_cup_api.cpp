/*
 * Plays the cup's server from JSON. The text is parsed into plain structs, turned into the same
 * transfer objects that the API's conversions take, and from there into stages sorted by start.
 * The current stage is then picked from the clock and the player's fixed fate, and picked again on
 * each update, so the passing of a stage's end shows only after UpdateData or PeekData. Groups of
 * participants are made up on request and not kept in the sorted list.
 */
#include "features/cup/testing/mocked_cup_api.h"

#include <fmt/core.h>

#include "base/json.h"
#include "contracts/devtools/play_mode.h"
#include "features/cup/cup_log.h"
#include "features/profile/player_name_service.h"
#include "features/teams/guilds/duvedodoz_users.h"

namespace cup {
namespace {

using base::DateTime;

constexpr int32_t groupSize = 20;
constexpr int32_t tokensBetweenRanks = 100;

struct MockedTransitionJsonData {
  static void Describe(base::Describing<MockedTransitionJsonData>& type) {
    type.FIELD(FromRank).FIELD(ToRank).FIELD(To).FIELD(Name);
  }

  std::string FromRank;
  std::string ToRank;
  std::string To;
  std::string Name;
};

// Days are offsets from the cup's start, not calendar days or ordinals: StartDay 1 with StartHour
// 3 begins 27 hours after the start. Fields left out of the JSON keep the defaults below.
struct MockedStageJsonData {
  static void Describe(base::Describing<MockedStageJsonData>& type) {
    type.FIELD(Id).FIELD(StageName).FIELD(StartDay).FIELD(StartHour).FIELD(StartMin).FIELD(EndDay).FIELD(EndHour);
    type.FIELD(EndMin).FIELD(MaximumPlayerCountPerLeaderboard).FIELD(IsEntryPoint).FIELD(IsTournamentFinal);
    type.FIELD(Transitions);
  }

  int64_t Id = 0;
  std::string StageName;
  int32_t StartDay = 0;
  int32_t StartHour = 0;
  int32_t StartMin = 0;
  int32_t EndDay = 0;
  int32_t EndHour = 0;
  int32_t EndMin = 0;
  int32_t MaximumPlayerCountPerLeaderboard = 0;
  bool IsEntryPoint = false;
  bool IsTournamentFinal = false;
  std::vector<MockedTransitionJsonData> Transitions;
};

struct MockedCupJsonData {
  static void Describe(base::Describing<MockedCupJsonData>& type) { type.FIELD(stages); }

  std::vector<MockedStageJsonData> stages;
};

base::TimeSpan SpanOf(int32_t days, int32_t hours, int32_t minutes) {
  return base::TimeSpan::FromDays(days) + base::TimeSpan::FromHours(hours) + base::TimeSpan::FromMinutes(minutes);
}

int64_t StartOf(const MockedStageJsonData& stage, DateTime cupStart) {
  return (cupStart + SpanOf(stage.StartDay, stage.StartHour, stage.StartMin)).ToUnixMilliseconds();
}

// std::stoi throws invalid_argument or out_of_range, both logic_error, so text without a number
// and numbers too big for an int end up in the one message that names the transition.
OstrelPositionDto PositionOf(const MockedTransitionJsonData& transition) {
  try {
    return {std::stoi(transition.FromRank), std::stoi(transition.ToRank)};
  } catch (const std::logic_error& error) {
    throw base::FormatError(fmt::format("Failed to parse FromRank='{}' or ToRank='{}' for transition '{}': {}",
                                        transition.FromRank, transition.ToRank, transition.Name, error.what()));
  }
}

OstrelStageDto ToDto(const MockedStageJsonData& stage, const MockedCupJsonData& cup, DateTime cupStart) {
  OstrelStageDto dto{.id = stage.Id,
                     .startDate = StartOf(stage, cupStart),
                     .endDate = (cupStart + SpanOf(stage.EndDay, stage.EndHour, stage.EndMin)).ToUnixMilliseconds(),
                     .name = stage.StageName,
                     .entryPoint = stage.IsEntryPoint,
                     .isFinal = stage.IsTournamentFinal};
  dto.competitionGroupConfiguration = {.prefix = stage.StageName, .size = stage.MaximumPlayerCountPerLeaderboard};
  for (const MockedTransitionJsonData& each : stage.Transitions) {
    OstrelTransitionDto transition{.name = each.Name, .position = PositionOf(each)};
    const auto target = std::ranges::find(cup.stages, each.To, &MockedStageJsonData::StageName);
    // A target that names no stage is not an error here; the transition just keeps its next stage
    // unset.
    if (target != cup.stages.end()) {
      transition.nextStageId = target->Id;
      transition.nextStageStartDate = StartOf(*target, cupStart);
    }
    dto.transitions->push_back(transition);
  }
  return dto;
}

}  // namespace

OstrelTournamentDto CreateTournamentDtoFromJson(const std::string& json, DateTime cupStart) {
  auto cup = base::FromJson<MockedCupJsonData>(json);
  std::ranges::stable_sort(cup.stages, {}, &MockedStageJsonData::StartDay);
  const int64_t start = cupStart.ToUnixMilliseconds();
  // The end starts out equal to the start and grows to the latest end of a stage. The start is the
  // cup's own, which can lie before the first stage.
  OstrelTournamentDto tournament{"mocked-tournament", 1, start, start, "Mocked Tournament"};
  for (const MockedStageJsonData& stage : cup.stages) {
    tournament.stages->push_back(ToDto(stage, cup, cupStart));
    tournament.endDate = std::max(tournament.endDate, tournament.stages->back().endDate);
  }
  return tournament;
}

std::unique_ptr<MockedCupApi> MockedCupApi::CreateFromCustomPlayData(const RavUriroTournamentTestSettings& settings) {
  if (!devtools::CustomPlayModeSettings::UseCustomPlayModeInitializer) {
    throw base::InvalidOperationError("Not using custom play mode.");
  }
  if (settings.ravUriroMockedCupJson.empty()) {
    throw base::InvalidOperationError(
        "RavUriroTournament mocked cup json not in use in RavUriroTournamentTestSettings");
  }
  const base::ITimeProvider& time = Services::TimeProvider();
  const auto [days, hours, minutes] = settings.ravUriroProgress;
  // The start is moved back so that the wanted progress has passed by now: with 5 days and 4
  // hours, the cup began 124 hours ago.
  const DateTime cupStart = time.UtcNow() - SpanOf(days, hours, minutes);
  // The setting counts ranks from 0 and the group from 1, so 0 becomes rank 1 and 19 becomes rank
  // 20, the last that WithTheGroup accepts.
  const Player player{.id = Services::DuvedodozUsers().CurrentUser().Id,
                      .rank = settings.ravUriroUserRank + 1,
                      .hasAdvancedToNextStage = settings.ravUriroUserHasAdvancedToNextStage,
                      .isKnockedOut = settings.ravUriroUserIsKnockedOut,
                      .hasName = Services::PlayerName().HasPlayerName()};
  Log("Using mocked CupApi from RavUriroTournamentTestSettings");
  return std::make_unique<MockedCupApi>(CreateTournamentDtoFromJson(settings.ravUriroMockedCupJson, cupStart), time,
                                        player);
}

MockedCupApi::MockedCupApi(OstrelTournamentDto dto, const base::ITimeProvider& time, Player player)
    : tournament(std::move(dto)), time(time), player(player) {
  for (const OstrelStageDto& stage : tournament.stages.value()) {
    stages.push_back(std::make_shared<CupStage>(ToCupStage(stage)));
    // If several stages are marked as final, the first in the given order counts.
    if (stage.isFinal && !finalStage) finalStage = stages.back();
  }
  if (!finalStage) throw base::ArgumentError("dto", "The mocked cup has no final stage.");
  // This must come before the pick below, which takes the first stage that has not ended and
  // relies on the order of starts.
  std::ranges::stable_sort(stages, {}, [](const CupStagePtr& stage) { return stage->ActivePeriod.Start; });
  PickTheCurrentStage();
}

// Works on its own copy of the stage, so the shared one stays untouched. Tokens fall with the
// rank: (20 - 1) * 100 = 1900 for the first and 0 for the twentieth. The player takes the place at
// their rank, and the others use their rank as id.
CupStagePtr MockedCupApi::WithTheGroup(CupStage stage) const {
  if (player.rank < 1 || player.rank > groupSize)
    throw base::ArgumentError("player", "The mocked group has no such rank.");
  stage.Participants = {};
  for (int32_t rank = 1; rank <= groupSize; ++rank) {
    const int64_t id = rank == player.rank ? player.id.Value : rank;
    stage.Participants.entries.push_back({id, (groupSize - rank) * tokensBetweenRanks, rank});
  }
  return std::make_shared<CupStage>(std::move(stage));
}

// Each call builds a new object, so compare stages by Id and not by pointer. An unknown id is
// logged and gives null.
CupStagePtr MockedCupApi::Stage(Id stageId) const {
  const auto found = std::ranges::find(stages, stageId, &CupStage::Id);
  if (found != stages.end()) return WithTheGroup(**found);
  framework::Log::Error(fmt::format("Stage with ID {0} not found in the current tournament.", stageId.Value));
  return nullptr;
}

base::Task<> MockedCupApi::PostScore(Id /*userId*/, int32_t /*score*/) {
  throw base::InvalidOperationError("A mocked cup takes no scores.");
  // Never reached, but it makes this function a coroutine, which lets it have a Task as its result
  // without returning one.
  co_return;
}

base::Task<> MockedCupApi::UpdateData() {
  PickTheCurrentStage();
  co_return;
}

// The order of the checks matters: without a name the player has not joined, even if the settings
// also say knocked out.
void MockedCupApi::PickTheCurrentStage() {
  if (!player.hasName) {
    currentStage = std::make_shared<CupStage>(CupStage::NotJoined());
    return;
  }
  if (player.isKnockedOut) {
    currentStage = std::make_shared<CupStage>(CupStage::KnockedOut());
    // A knocked-out player's current stage is a placeholder, so the final gets the made-up group
    // instead.
    finalStage = WithTheGroup(*finalStage);
    return;
  }
  // Between stages this finds the coming one: on day 20 at 10:00 of the test cup, QuarterFinals is
  // over and SemiFinals is picked. Where two overlap, the earlier start wins, so day 5 at 4:00
  // gives SecondChance1. After the last end, the last stage stays.
  const auto open =
      std::ranges::find_if(stages, [&](const CupStagePtr& stage) { return time.UtcNow() <= stage->ActivePeriod.End; });
  const CupStage& picked = open == stages.end() ? *stages.back() : **open;
  // Going on follows the transition that starts at rank 1, whatever the player's own rank. In
  // QualificationRound1 that leads to QualificationRound2; a stage without such a transition keeps
  // the player.
  const auto winners = std::ranges::find_if(
      picked.Transitions, [](const CupStageTransition& transition) { return transition.RankSpan.StartRank == 1; });
  const bool goesOn = player.hasAdvancedToNextStage && winners != picked.Transitions.end();
  const CupStagePtr stage = Stage(goesOn ? winners->ToStageId : picked.Id);
  if (!stage) throw base::KeyNotFoundError("The winners of " + picked.Name + " have no stage to go to.");
  currentStage = stage;
}

}  // namespace cup
