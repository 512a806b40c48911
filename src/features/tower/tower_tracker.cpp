/*
 * Turns the state of the tower event and its climbs into tracking records. Events are built as
 * numbered fields, with a legend that names each number, and are then sent. Screens and taps are
 * reported with a JSON text of details, which Details puts together piece by piece in the order of
 * the calls. The tracker has no state of its own: each value is read from the model or climb
 * passed in, or from a service, at the moment of the call.
 */
#include "features/tower/tower_tracker.h"

#include "contracts/economy/inventory_service.h"
#include "economy/player_level.h"
#include "features/tower/climb.h"
#include "features/tower/tower_model.h"
#include "liveops/liveops_tracking.h"
#include "scenes/scene_manager.h"
#include "telemetry/gui_tracking.h"

namespace tower {
namespace {

using telemetry::Generic;

// Fills fields 6 to 9, which climb events have in common. The caller's legend must go on from 10,
// and its values must be added in that same order, since names and values are matched by position
// alone.
Generic BeginWithClimb(std::string_view trigger, const DeredIrUravediModel& tower, const DeredIrUravediGameData& climb,
                       const std::string& legend) {
  Generic event =
      liveops::BeginEvent(trigger, tower, "6:'game_id', 7:'game_type', 8:'floor_id', 9:'floor_total', " + legend);
  // The index counts from 0, but floors are reported from 1: index 0 is floor 1.
  event.With({climb.gameID, climb.gameType, climb.floorIndex + 1, tower.FloorTotal()});
  return event;
}

}  // namespace

const DeredIrUravediTracker& Tracker() {
  return Services::GetService<DeredIrUravediTracker>();
}

void DeredIrUravediTracker::TrackEvent(std::string_view trigger, const DeredIrUravediModel& tower) const {
  liveops::SendEvent(liveops::BeginEvent(trigger, tower, "6:'floor_total'").With({tower.FloorTotal()}));
}

void DeredIrUravediTracker::TrackGameEvent(std::string_view trigger, const DeredIrUravediModel& tower,
                                           const DeredIrUravediGameData& climb, DeredIrUravediGameResult result) const {
  Generic event = BeginWithClimb(trigger, tower, climb, "10:'game_result', 11:'troll_count', 12:'troll_bribe'");
  liveops::SendEvent(event.With({result, climb.trollCount, climb.trollBribe}));
}

void DeredIrUravediTracker::TrackCardEvent(std::string_view trigger, const DeredIrUravediModel& tower,
                                           const DeredIrUravediGameData& climb, const economy::SingleReward& reward,
                                           int32_t price) const {
  Generic event =
      BeginWithClimb(trigger, tower, climb, "10:'reward_type', 11:'reward_amount', 12:'troll_count', 13:'troll_price'");
  // The reward's type is sent as the number of the matching item type, not as the number of the
  // reward type.
  liveops::SendEvent(
      event.With({static_cast<int32_t>(economy::ToItemType(reward.type)), reward.amount, climb.trollCount, price}));
}

void DeredIrUravediTracker::TrackGuiEvent(telemetry::GuiPlace place, const DeredIrUravediGameModel& climb) const {
  telemetry::TrackGuiShown(Services::Tracking(), place, GenerateGameDetails(climb));
}

void DeredIrUravediTracker::TrackGuiInteractionEvent(telemetry::GuiPlace place, telemetry::GuiElement element,
                                                     const DeredIrUravediGameModel& climb) const {
  telemetry::TrackGuiInteraction(Services::Tracking(), place, element, GenerateGameDetails(climb));
}

std::string DeredIrUravediTracker::GenerateGameDetails(const DeredIrUravediGameModel& climb) const {
  return Details(climb).Add("floor", climb.Floor()).Player().Screen().ToString();
}

Details::Details(const DeredIrUravediGameModel& climb) {
  json.Add("liveops_id", climb.Tower().ID()).Add("game_id", climb.Data().gameID);
  json.Add("game_type", base::TextOf(climb.Data().gameType));
}

Details::Details(const DeredIrUravediModel& tower) {
  // Without a climb the number is that of the next one: an ordinal of 0 is reported as 1. During a
  // climb the ordinal is already its own and is sent as it is.
  json.Add("liveops_id", tower.ID()).Add("game_id", tower.GameOrdinal() + (tower.IsGameExist() ? 0 : 1));
  json.Add("game_type", tower.IsGameExist() || tower.IsFreeEntry() ? "Free" : "Paid");
}

Details& Details::Tutorial(bool isTutorial) {
  // Added bare, so the JSON holds a true or false without quotes and not a string.
  json.AddBare("tutorial", isTutorial ? "true" : "false");
  return *this;
}

Details& Details::Player() {
  return Add("level_ordinal", economy::CurrentLevelOrdinal()).Add("ticket_balance", TicketBalance());
}

Details& Details::Screen() {
  return Add("screen", base::TextOf(scenes::OSceneManager::GetCurrentScene()));
}

}  // namespace tower
