/*
 * Builds and sends the telemetry of the dice board. EventOf fills the positions shared by the
 * board's generic events from the service and the inventory, EventOnATile adds the current tile,
 * and the Track functions add their own values and send the result. As the state is read at the
 * moment of the call, a report belongs before or after a change to the record depending on which
 * state it should show.
 */
#include "features/dice/dice_tracking.h"

#include "base/json_text.h"
#include "contracts/economy/inventory_service.h"
#include "contracts/levels/level_progression_service.h"
#include "economy/settings/economy_settings.h"
#include "features/dice/dice_service.h"
#include "telemetry/generic_tracking.h"
#include "telemetry/gui_tracking.h"

namespace dice::tracking {
namespace {

using telemetry::Generic;
using telemetry::GuiPlace;

constexpr char eventName[] = "DiceRollEvent";

// With the positions that all have, 2 to 8 and 15. `legend` names the others.
Generic EventOf(std::string_view trigger, const std::string& legend) {
  const DiceRollService& game = Services::DiceRoll();
  // The extra legend is inserted directly before position 15, so one that is not empty must end
  // with a comma.
  const std::string wholeLegend =
      "{2:'level_ordinal',3:'time_left',4:'coin_balance',5:'dice_balance',6:'milestone',7:'loop_id',8:'tile_id'," +
      legend + "15:'event_id'}";
  Generic event(eventName, trigger);
  event.At(15, game.EventId()).At(1, wholeLegend);
  // These seven values follow the order of the legend above; a change to one needs the same change
  // in the other.
  event.With({Services::LevelProgression().LevelOrdinal(), game.Schedule().Remaining(),
              Services::Inventory().GetCoinsRealBalance(), DiceRollService::Dice(), game.MilestonesReached(),
              game.Laps(), game.Tile()});
  return event;
}

Generic EventOnATile(std::string_view trigger, const std::string& legend) {
  const DiceRollService& game = Services::DiceRoll();
  // The tile's type is that of its first prize, or empty text for a tile without one.
  const auto prizes = Settings::Economy().GetDiceRollTileReward(game.Tile());
  return EventOf(trigger, "9:'tile_type',10:'tile_mult'," + legend)
      .At(9, prizes.empty() ? "" : base::TextOf(prizes.front().type))
      .At(10, game.RewardDoublerActive() ? 2 : 1);
}

}  // namespace

// With milestones at 1, 2 and 4 laps, total_miles is 3 and total_loops is 4, the laps needed for
// the whole board rather than a sum.
void TrackLifecycleEvent(std::string_view trigger, std::string_view status) {
  const std::vector<int32_t>& milestones = Settings::DiceRollSettings().milestones;
  EventOnATile(trigger, "11:'total_miles',12:'total_loops',13:'total_tiles',14:'status',")
      .At(11, milestones.size())
      .At(12, milestones.empty() ? 0 : milestones.back())
      .At(13, Settings::Economy().diceRollTileRewardSettings.size())
      .At(14, status)
      .Track(Services::Tracking());
}

void TrackGameplayEvent(std::string_view trigger, int32_t roll) {
  EventOnATile(trigger, "11:'dice_roll',14:'status',").At(11, roll).Track(Services::Tracking());
}

void TrackAutoRollStart() {
  EventOf("auto_roll_start", "").Track(Services::Tracking());
}

void TrackAutoRollEnd(std::string_view stopReason) {
  // Built on EventOf, because position 9 is the stop reason here and would be the tile's type in
  // EventOnATile.
  EventOf("auto_roll_end", "9:'stop_reason',").At(9, stopReason).Track(Services::Tracking());
}

void TrackPress(telemetry::GuiElement element) {
  telemetry::TrackGuiInteraction(Services::Tracking(), GuiPlace::DiceEventScreen, element, {});
}

void TrackTutorialStep(int32_t step, std::string_view name, GuiPlace screen) {
  base::JsonObjectBuilder details;
  details.Add("event_id", Services::DiceRoll().EventId()).Add("event_name", eventName).Add("step_id", step);
  details.Add("step_name", name).Add("level_ordinal", base::TextOf(Services::LevelProgression().LevelOrdinal()));
  details.Add("screen", base::TextOf(screen));
  telemetry::TrackGuiShown(Services::Tracking(), GuiPlace::DiceEventTutorial, details.ToString());
}

}  // namespace dice::tracking
