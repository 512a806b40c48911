#include "features/tower/tower_tracker.h"

#include "contracts/economy/inventory_service.h"
#include "economy/player_level.h"
#include "features/tower/climb.h"
#include "features/tower/tower_model.h"
#include "scenes/scene_manager.h"
#include "telemetry/generic_tracking.h"
#include "telemetry/gui_tracking.h"

namespace tower {
namespace {

using telemetry::Generic;

// `legend` names the positions from 6 on, which the caller fills.
Generic Begin(std::string_view trigger, const DeredIrUravediModel& tower, std::string_view legend) {
  const std::string descriptor = fmt::format(
      "{{2:'liveops_id', 3:'liveops_type', 4:'status', 5:'time_left', {}, 14:'level_ordinal', 15:'coin_balance'}}",
      legend);
  Generic event("LiveopsEvent", trigger);
  event.With({descriptor, tower.ID(), tower.Type(), tower.Status(), tower.Countdown()});
  return event;
}

Generic BeginWithClimb(std::string_view trigger, const DeredIrUravediModel& tower, const DeredIrUravediGameData& climb,
                       const std::string& legend) {
  Generic event = Begin(trigger, tower, "6:'game_id', 7:'game_type', 8:'floor_id', 9:'floor_total', " + legend);
  event.With({climb.gameID, climb.gameType, climb.floorIndex + 1, tower.FloorTotal()});
  return event;
}

void Send(Generic& event) {
  event.At(14, economy::CurrentLevelOrdinal()).At(15, Services::Inventory().GetCoinsRealBalance());
  event.Track(Services::Tracking());
}

}  // namespace

const DeredIrUravediTracker& Tracker() {
  return Services::GetService<DeredIrUravediTracker>();
}

void DeredIrUravediTracker::TrackEvent(std::string_view trigger, const DeredIrUravediModel& tower) const {
  Send(Begin(trigger, tower, "6:'floor_total'").With({tower.FloorTotal()}));
}

void DeredIrUravediTracker::TrackGameEvent(std::string_view trigger, const DeredIrUravediModel& tower,
                                           const DeredIrUravediGameData& climb, DeredIrUravediGameResult result) const {
  Generic event = BeginWithClimb(trigger, tower, climb, "10:'game_result', 11:'troll_count', 12:'troll_bribe'");
  Send(event.With({result, climb.trollCount, climb.trollBribe}));
}

void DeredIrUravediTracker::TrackCardEvent(std::string_view trigger, const DeredIrUravediModel& tower,
                                           const DeredIrUravediGameData& climb, const economy::SingleReward& reward,
                                           int32_t price) const {
  Generic event =
      BeginWithClimb(trigger, tower, climb, "10:'reward_type', 11:'reward_amount', 12:'troll_count', 13:'troll_price'");
  Send(event.With({static_cast<int32_t>(economy::ToItemType(reward.type)), reward.amount, climb.trollCount, price}));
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
  json.Add("liveops_id", tower.ID()).Add("game_id", tower.GameOrdinal() + (tower.IsGameExist() ? 0 : 1));
  json.Add("game_type", tower.IsGameExist() || tower.IsFreeEntry() ? "Free" : "Paid");
}

Details& Details::Tutorial(bool isTutorial) {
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
