/*
 * Cup milestones and level ends become tracking events that share one column layout. The public
 * methods put what they know into an Event, and Send fills the gaps from the current model and its
 * stage, or sends nothing if either is missing. Level ends come over the bus and also leave behind
 * the round id that later events carry. The two functions at the end build detail texts for
 * callers elsewhere.
 */
#include "features/cup/cup_tracking.h"

#include "contracts/session/end_game_data.h"
#include "contracts/session/level_events.h"
#include "features/cup/cup_model.h"
#include "features/stake/betup_service.h"
#include "telemetry/generic_tracking.h"
#include "telemetry/joined.h"
#include "telemetry/tracking_builder.h"

namespace cup {
namespace {

using telemetry::TrackingBuilder;

constexpr char eventName[] = "RedarididIzidaDev";

// The first column, which says where the others stand.
std::string ColumnList() {
  TrackingBuilder list;
  // The list itself takes column 1, and the increment comes before the use, so level_ordinal is 2
  // and event_id is 15. The order of the names must match the positions that Send writes to: a
  // name put in the middle shifts all that follow.
  int64_t column = 1;
  for (const char* name : {"level_ordinal", "gameround_id", "stage_name", "update_reason", "result", "player_score",
                           "player_rank", "bucket_players_score", "betup_multiplier", "stage_time_left_s",
                           "event_time_left_s", "details", "stage_id", "event_id"}) {
    list.WithProperty(name, ++column);
  }
  return list.ToString();
}

std::string ScoresOf(const CupParticipants& participants) {
  return telemetry::Joined(participants.entries, &CupParticipant::Value);
}

std::string GroupDetails(const CupStage& stage) {
  return TrackingBuilder()
      .WithProperty("elimination_threshold", stage.WinningRankSpan.EndRank)
      .WithProperty("level_bucket_size", std::ssize(stage.Participants.entries))
      .WithProperty("bucket_id", stage.TrackingId)
      .ToString();
}

// A cup id of "c7" and a stage id that reads "3" give "c7_3".
std::string TrackedIdOf(const std::string& cupId, const CupStage& stage) {
  return cupId + "_" + base::TextOf(stage.Id);
}

// False without a model or a current stage, and also before the stage starts or after it has
// ended.
bool IsThePlayersStageRunning() {
  const ModelPtr model = RavUriroTournamentModel::CurrentModel();
  const CupStagePtr stage = model ? model->Cup().CurrentStage() : nullptr;
  return stage && stage->ActivePeriod.IsInInterval(model->Now());
}

}  // namespace

// What is left out, or 0, is taken from the player's current stage.
struct RavUriroTournamentTrackingService::Event {
  // Designated initializers must follow the order of declaration, so moving a field here breaks
  // the calls that build an Event.
  std::string trigger;
  std::string reason = "n/a";
  std::string result = "n/a";
  std::optional<CupStage> stage = {};
  int32_t rank = 0;
  // Without these there is no column of tokens.
  std::optional<int32_t> levelTokens = {};
  int32_t totalTokens = 0;
};

RavUriroTournamentTrackingService::RavUriroTournamentTrackingService(framework::IEventBus& bus) {
  levelEnds = bus.Listen<session::GameEndEvent>([this](const session::GameEndEvent& event) {
    // Kept before the stage is checked, so a level that ends outside a running stage still sets
    // the id for the milestones that come after it.
    gameRoundId = event.Data->GameRoundId;
    const bool isWon = event.Data->Reason == levels::FinishedGameReasonType::Win;
    // Whatever is not a win is sent as "lose", Quit and Retry included.
    if (IsThePlayersStageRunning()) Send({.trigger = "gameround", .result = isWon ? "win" : "lose"});
  });
}

void RavUriroTournamentTrackingService::TournamentStarted() const {
  Send({.trigger = "tournament_started"});
}

void RavUriroTournamentTrackingService::TournamentEnded() const {
  Send({.trigger = "tournament_ended"});
}

void RavUriroTournamentTrackingService::StageStarted() const {
  Send({.trigger = "stage_started"});
}

void RavUriroTournamentTrackingService::StageUpdate(std::string reason, int32_t levelTokens,
                                                    int32_t totalTokens) const {
  if (!IsThePlayersStageRunning()) return;
  Send(
      {.trigger = "stage_update", .reason = std::move(reason), .levelTokens = levelTokens, .totalTokens = totalTokens});
}

void RavUriroTournamentTrackingService::StageEnded(const StageResult& result) const {
  const ModelPtr model = RavUriroTournamentModel::CurrentModel();
  if (!model) return;
  // Works on a copy, so the entries and the tracking id fetched for the ended stage do not alter
  // the caller's result.
  CupStage stage = *result.stage;
  stage.Participants = model->Cup().Api().ParticipantsForStage(stage.Id);
  stage.TrackingId = model->Cup().Api().TrackingIdForStage(stage.Id);
  // The 0 for levelTokens still fills the optional, which is what makes Send write the token
  // column. Left out, the stage's total would not be sent.
  Send({.trigger = "stage_ended",
        .result = stage.WinningRankSpan.InRank(result.rank) ? "qualified" : "not_qualified",
        .stage = stage,
        .rank = result.rank,
        .levelTokens = 0,
        .totalTokens = result.tokens});
}

void RavUriroTournamentTrackingService::Send(const Event& event) const {
  const ModelPtr model = RavUriroTournamentModel::CurrentModel();
  if (!model || !model->Cup().CurrentStage()) return;
  // A stage that the event brings goes before the current one. For a stage that is already over,
  // the time left in column 11 can be negative.
  const CupStage stage = event.stage.value_or(*model->Cup().CurrentStage());
  const CupParticipant player = model->CurrentPlayer();

  telemetry::Generic generic(eventName, event.trigger);
  // By the column list these six values are columns 1 to 6, and the numbered calls below go on
  // from 7.
  generic.With({ColumnList(), Services::CurrentLevelProgression().LevelOrdinal(), gameRoundId, stage.Name, event.reason,
                event.result});
  if (event.levelTokens) {
    TrackingBuilder tokens;
    tokens.WithProperty("round_tokens", *event.levelTokens);
    // A total of 55 is sent as 55, while a total of 0 sends the current player's value. The rank
    // in column 8 follows the same rule.
    tokens.WithProperty("stage_tokens", event.totalTokens != 0 ? event.totalTokens : player.Value);
    generic.At(7, tokens.ToString());
  }
  generic.At(8, event.rank != 0 ? event.rank : player.Rank);
  generic.At(9, ScoresOf(stage.Participants));
  generic.At(10, Services::Betup().Tier().multiplier);
  generic.At(11, stage.ActivePeriod.End - model->Now());
  generic.At(12, model->Cup().FinalStage()->ActivePeriod.End - model->Now());
  generic.At(13, GroupDetails(stage));
  generic.At(14, TrackedIdOf(model->ID(), stage));
  generic.At(15, model->ID());
  generic.Track(Services::Tracking());
}

std::string StageAwardDetails(const CupStage& stage, int32_t rank) {
  return TrackingBuilder().WithProperty("stage_award", stage.Name).WithProperty("player_rank", rank).ToString();
}

// The stage id has the same form as column 14, so a booked reward can be matched with the tracked
// events of its stage.
std::string EventDetails(const std::string& cupId, const CupStage& stage) {
  return TrackingBuilder()
      .WithProperty("event_name", eventName)
      .WithProperty("event_id", cupId)
      .WithProperty("stage_id", TrackedIdOf(cupId, stage))
      .ToString();
}

}  // namespace cup
