#include "features/on_fire/on_fire_tracking.h"

#include "telemetry/generic_tracking.h"
#include "telemetry/gui_tracking.h"
#include "telemetry/tracking_facts.h"

namespace on_fire {
namespace {

using telemetry::Generic;

constexpr size_t legendPosition = 14;
constexpr std::string_view startedLegend =
    "{1:'level_ordinal',2:'coin_balance',3:'time_left',4:'required_multiplier',5:'num_stages',6:'max_stage_boosters',"
    "15:'eventid'}";
constexpr std::string_view endedLegend =
    "{1:'level_ordinal',2:'coin_balance',3:'highest_stage',4:'required_multiplier',5:'num_stages',"
    "6:'max_stage_boosters',15:'eventid'}";
constexpr std::string_view gameEndLegend =
    "{1:'level_ordinal',2:'game_round_id',3:'game_end_reason',4:'event_live',5:'previous_stage',6:'current_stage',"
    "7:'boosters',8:'betup_multiplier',15:'eventid'}";
constexpr std::string_view lostLegend =
    "{1:'level_ordinal',2:'coin_balance',3:'time_left',4:'required_multiplier',5:'num_stages',6:'lost_boosters',"
    "7:'reason',8:'stage',9:'betup_multiplier',15:'eventid'}";

std::string NamesOf(const std::vector<rules::ItemType>& boosters) {
  std::vector<std::string> names;
  for (const rules::ItemType booster : boosters) names.push_back(base::TextOf(booster));
  return "[" + base::Join(names, ", ") + "]";
}

int64_t Coins() {
  return Services::TrackingFacts().RealBalance(rules::ItemType::Coins);
}

}  // namespace

std::string_view OnFireLostReasonToString(OnFireLostReason reason) {
  switch (reason) {
    case OnFireLostReason::Lose:
      return "loss";
    case OnFireLostReason::AppQuit:
      return "app_quit";
    case OnFireLostReason::BetTier:
      return "bet_tier_reduced";
    case OnFireLostReason::EventStart:
      return "event_start";
    case OnFireLostReason::EventEnd:
      return "event_end";
  }
  return "unknown";
}

std::string OnFireTrackingDetails(const OnFireStanding& onFire) {
  return base::JsonObjectBuilder()
      .Add("level", Services::TrackingFacts().LevelOrdinal())
      .Add("onfire_level", onFire.stage)
      .Add("event_id", onFire.eventId)
      .ToString();
}

void TrackOnFireGuiInteraction(ITrackingService& tracking, GuiPlace place, GuiElement element,
                               const OnFireStanding& onFire) {
  telemetry::TrackGuiInteraction(tracking, place, element, OnFireTrackingDetails(onFire));
}

void TrackOnFireStarted(ITrackingService& tracking, const OnFireStanding& onFire,
                        const std::vector<rules::ItemType>& maxStageBoosters) {
  Generic::OfTimedEvent("on_fire", "event_started", onFire.eventId, 2)
      .With({Coins(), onFire.remaining, onFire.requiredMultiplier, onFire.stages, NamesOf(maxStageBoosters)})
      .At(legendPosition, startedLegend)
      .Track(tracking);
}

void TrackOnFireEnded(ITrackingService& tracking, const OnFireStanding& onFire, int32_t highestStage,
                      const std::vector<rules::ItemType>& maxStageBoosters) {
  Generic::OfTimedEvent("on_fire", "event_end", onFire.eventId, 2)
      .With({Coins(), highestStage, onFire.requiredMultiplier, onFire.stages, NamesOf(maxStageBoosters)})
      .At(legendPosition, endedLegend)
      .Track(tracking);
}

void TrackOnFireGameEnd(ITrackingService& tracking, const OnFireStanding& onFire, const OnFireRound& round) {
  Generic::OfTimedEvent("on_fire", "game_end", onFire.eventId, 2)
      .At(1, round.levelOrdinal)
      .With({round.gameRoundId, round.endReason, round.isEventLive, round.previousStage, onFire.stage})
      .With({NamesOf(round.boosters), round.stakeMultiplier})
      .At(legendPosition, gameEndLegend)
      .Track(tracking);
}

void TrackOnFireLost(ITrackingService& tracking, const OnFireStanding& onFire, int32_t stakeMultiplier,
                     const std::vector<rules::ItemType>& lostBoosters, OnFireLostReason reason) {
  Generic::OfTimedEvent("on_fire", "onfire_lost", onFire.eventId)
      .With({Coins(), onFire.remaining, onFire.requiredMultiplier, onFire.stages, NamesOf(lostBoosters)})
      .With({OnFireLostReasonToString(reason), onFire.stage, stakeMultiplier})
      .At(legendPosition, lostLegend)
      .Track(tracking);
}

}  // namespace on_fire
