/*
 * Reports what happens to the meter in two ways: Track sends events of the season itself, while
 * Shown and Used send what the player sees and taps. The details are read from the running service
 * at the moment of the call, so a caller must report before or after a change depending on which
 * state it wants recorded.
 */
#include "features/friend_meter/friend_o_meter_tracking.h"

#include "base/json_text.h"
#include "base/text.h"
#include "features/friend_meter/friend_o_meter_service.h"
#include "telemetry/generic_tracking.h"
#include "telemetry/gui_tracking.h"
#include "telemetry/tracking_service.h"

namespace friend_meter {
namespace {

using Details = base::JsonObjectBuilder;
using telemetry::GuiElement;
using telemetry::GuiPlace;

// The legend names the arguments by their position, counted from 1, so a change in the order or
// number of arguments needs the same change in the legend.
void Track(std::string_view trigger, std::initializer_list<telemetry::Argument> arguments, const char* legend) {
  telemetry::Generic("friendometer", trigger).With(arguments).At(15, legend).Track(Services::Tracking());
}

// The stage in hand, from 1.
int32_t GetStageNumber() {
  int32_t number = 1;
  for (int32_t stage = 0; stage < Meter().Settings().NumberOfStages(); ++stage) {
    // The last reached stage decides: with stages 0 and 1 reached, 1 + 2 gives 3. With all of 5
    // stages reached it gives 6, one more than there are.
    if (Meter().IsStageReached(stage)) number = stage + 2;
  }
  return number;
}

Details OfTheSeason() {
  return Details().Add("friendometer_id", Meter().PersistedEventId());
}

// The index picks the stage whose claim is looked up and the number is what gets sent, because the
// two can mean different stages, as for the invite button.
Details WithClaim(int32_t stageIndex, int32_t stageNumber) {
  const char* isClaimed = Meter().IsStageRewardClaimed(stageIndex) ? "true" : "false";
  return OfTheSeason().AddBare("stage_claimed", isClaimed).Add("stage", stageNumber);
}

void Shown(GuiPlace place, const Details& details) {
  telemetry::TrackGuiShown(Services::Tracking(), place, details.ToString());
}

void Used(GuiElement element, const Details& details) {
  telemetry::TrackGuiInteraction(Services::Tracking(), GuiPlace::FriendOMeterPopUp, element, details.ToString());
}

}  // namespace

void FriendOMeterTracking::TrackEventStart() {
  std::vector<std::string> targets;
  // Targets of 5, 10 and 20 are sent as the single text "[5, 10, 20]".
  for (const auto& stage : Meter().Settings().stages) targets.push_back(std::to_string(stage.value));
  Track("event_start",
        {Meter().Settings().id, Meter().RemainingTime().TotalSeconds(), "[" + base::Join(targets, ", ") + "]",
         Meter().NumberOfInvites()},
        R"([1: "friendometer_id", 2:"event_time_left", 3:"stages", 4:"start_state"])");
}

void FriendOMeterTracking::TrackStageAchieved(int32_t stageIndex) {
  Track("stage_achieved", {Meter().PersistedEventId(), Meter().RemainingTime().TotalSeconds(), stageIndex + 1},
        R"([1: "friendometer_id", 2:"event_time_left", 3: "stage_completed"])");
}

void FriendOMeterTracking::TrackEventEnd(int32_t claimedStages) {
  Track("event_end", {Meter().PersistedEventId(), claimedStages}, R"([1: "friendometer_id", 2:"stages_completed"])");
}

void FriendOMeterTracking::TrackPopupShown() {
  Shown(GuiPlace::FriendOMeterPopUp,
        OfTheSeason().Add("claimable", Meter().NumberOfClaimableStages()).Add("stage", GetStageNumber()));
}

void FriendOMeterTracking::TrackInfoPopupShown() {
  Shown(GuiPlace::FriendOMeterInfoPopUp, OfTheSeason());
}

void FriendOMeterTracking::TrackCompletedPopupShown() {
  Shown(GuiPlace::FriendOMeterRewardsPopUp, OfTheSeason().Add("stage", GetStageNumber()));
}

void FriendOMeterTracking::TrackClaimButtonClicked(int32_t stageIndex) {
  Used(GuiElement::ClaimButton, WithClaim(stageIndex, stageIndex + 1));
}

void FriendOMeterTracking::TrackInviteButtonClicked() {
  // The claim is that of the last reached stage: with stage number 3 in hand, the index is 1. When
  // no stage is reached the number is 1, and the lower limit keeps the index at 0 instead of -1.
  Used(GuiElement::InviteButton, WithClaim(std::max(0, GetStageNumber() - 2), GetStageNumber()));
}

void FriendOMeterTracking::TrackCloseButtonClicked() {
  Used(GuiElement::CloseButton,
       OfTheSeason().Add("stage", GetStageNumber()).Add("claimable", Meter().NumberOfClaimableStages()));
}

}  // namespace friend_meter
