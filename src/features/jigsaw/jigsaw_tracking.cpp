/*
 * Reports the event's moments in two forms. Track sends generic events with numbered values; Shown
 * sends a screen with JSON details, which Details and DetailsAt begin and ShownWithTokens
 * completes with the balance. Model and balance are read at the moment of the call, so it matters
 * whether a caller reports before or after changing them. Puzzle numbers are sent counting from
 * one, while the parameters are indices from zero.
 */
#include "features/jigsaw/jigsaw_tracking.h"

#include <fmt/core.h>

#include <numeric>

#include "base/json_text.h"
#include "contracts/levels/level_progression_service.h"
#include "features/jigsaw/jigsaw_model.h"
#include "telemetry/generic_tracking.h"
#include "telemetry/gui_tracking.h"

namespace jigsaw::tracking {
namespace {

using base::JsonObjectBuilder;
using telemetry::GuiElement;
using telemetry::GuiPlace;

// Adds the time of activation, so that two runs under the same ID stay apart: ID "a" activated at
// second 100 gives "a_100".
std::string EventIdOf(const ZuradiZorodModel& model) {
  return fmt::format("{}_{}", model.ID(), model.Record().ActivatedTimestamp().Seconds());
}

std::string CurrentPuzzle(const ZuradiZorodModel& model) {
  return std::to_string(model.GetCurrentPuzzleIndex() + 1);
}

std::string CurrentPuzzleOrAllFinished(const ZuradiZorodModel& model) {
  return model.IsZuradiZorodCompleted() ? "all_finished" : CurrentPuzzle(model);
}

// The positions have to match nameMap: level and time left are 2 and 3, the given values follow
// from 4 in their order, and 15 holds the event's id. No more than eleven values fit between.
void Track(const ZuradiZorodModel& model, std::string_view trigger, std::string_view nameMap,
           std::initializer_list<telemetry::Argument> values) {
  telemetry::Generic event("puzzle_bliss", trigger);
  event.With({nameMap, Services::LevelProgression().LevelOrdinal(), model.Countdown()});
  event.With(values).At(15, EventIdOf(model)).Track(Services::Tracking());
}

JsonObjectBuilder Details() {
  return JsonObjectBuilder(base::Blanks::None).Add("feature", "ZuradiZorod");
}

JsonObjectBuilder DetailsAt(const std::string& puzzle) {
  return Details().Add("current_puzzle", puzzle);
}

void Shown(GuiPlace place, const JsonObjectBuilder& details) {
  telemetry::TrackGuiShown(Services::Tracking(), place, details.ToString());
}

void ShownWithTokens(GuiPlace place, JsonObjectBuilder details) {
  Shown(place, details.Add("num_tokens", GetTokenBalance()));
}

}  // namespace

void StartOrEnd(const ZuradiZorodModel& model, std::string_view trigger) {
  // Only the end can say "all_finished"; with any other trigger the current puzzle's number is
  // sent.
  const std::string puzzle = trigger == "event_end" ? CurrentPuzzleOrAllFinished(model) : CurrentPuzzle(model);
  Track(model, trigger, "{2:'levelOrdinal',3:'timeLeft',4:'numPuzzles',5:'currentPuzzle',6:'numTokens',15:'event_id'}",
        {model.PuzzleCount(), puzzle, GetTokenBalance()});
}

void PuzzleCompleted(const ZuradiZorodModel& model, int32_t puzzle) {
  const JigsawPuzzleSpec& spec = model.Puzzle(puzzle);
  // The start value sets the type of the sum, so int64_t{0} keeps the adding in 64 bits.
  const int64_t tokensNeeded = std::accumulate(spec.pieceCosts.begin(), spec.pieceCosts.end(), int64_t{0});
  Track(model, "puzzle_completed",
        "{2:'levelOrdinal',3:'timeLeft',4:'PuzzleFinished',5:'Rows',6:'Columns',7:'TokensNeeded',15:'event_id'}",
        {puzzle + 1, spec.Grid().rows, spec.Grid().columns, tokensNeeded});
}

// Row and column go out counting from zero, unlike the puzzle beside them.
void PieceUncovered(const ZuradiZorodModel& model, int32_t puzzle, int32_t piece) {
  const JigsawPuzzleSpec& spec = model.Puzzle(puzzle);
  Track(model, "piece_uncovered",
        "{2:'levelOrdinal',3:'timeLeft',4:'CurrentPuzzle',5:'CurrentRow',6:'CurrentColumn',7:'TokensNeeded',"
        "15:'event_id'}",
        {puzzle + 1, spec.Grid().RowOf(piece), spec.Grid().ColumnOf(piece), spec.pieceCosts.at(piece)});
}

void AllPuzzlesScreenShown(const ZuradiZorodModel& model) {
  ShownWithTokens(GuiPlace::ZuradiZorodAllPuzzlesScreen, DetailsAt(CurrentPuzzleOrAllFinished(model)));
}

void InfoPopupShown(const ZuradiZorodModel& model) {
  ShownWithTokens(GuiPlace::ZuradiZorodInfoPopup, DetailsAt(CurrentPuzzleOrAllFinished(model)));
}

void PuzzleScreenShown(const ZuradiZorodModel& model, int32_t puzzle) {
  const ZuradiZorodJigsawGrid grid = model.Puzzle(puzzle).Grid();
  // The puzzle on the screen, which need not be the one the player has reached: reopening the
  // first sends "1" even when the third is current.
  JsonObjectBuilder details = DetailsAt(std::to_string(puzzle + 1));
  details.Add("total_rows", grid.rows).Add("total_columns", grid.columns);
  ShownWithTokens(GuiPlace::ZuradiZorodPuzzleScreen,
                  details.Add("pieces_uncovered", model.CountUnlockedPieces(puzzle)));
}

void RewardPopupShown(int32_t puzzle, bool isPuzzleFinished) {
  JsonObjectBuilder details = Details().Add("puzzle", puzzle + 1);
  // Written bare, so that the value is a JSON boolean and not a quoted text.
  details.AddBare("puzzle_finished", isPuzzleFinished ? "true" : "false").Add("screen", "RewardClaimed");
  Shown(GuiPlace::RewardsPopup, details);
}

void FreebiScreenShown(const ZuradiZorodModel& model) {
  ShownWithTokens(GuiPlace::ZuradiZorodFreebiScreen, DetailsAt(CurrentPuzzle(model)));
}

void TutorialScreenShown(const ZuradiZorodModel& model) {
  Shown(GuiPlace::ZuradiZorodTutorial,
        DetailsAt(CurrentPuzzle(model)).AddBare("tutorial", "true").Add("event_id", EventIdOf(model)));
}

void Tapped(GuiPlace place, GuiElement element) {
  base::OptionalText details;
  // Closing the overview sends an empty object; any other tap leaves the details unset.
  if (place == GuiPlace::ZuradiZorodAllPuzzlesScreen && element == GuiElement::CloseButton) details = "{}";
  telemetry::TrackGuiInteraction(Services::Tracking(), place, element, details);
}

}  // namespace jigsaw::tracking
