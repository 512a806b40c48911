/*
 * Reports what the player sees and does in the bubblegum event. The values are read from the
 * services at the moment of each call, so a report has to be made before the state it describes is
 * cleared or changed. Events about the course of the event go out as a list of values by position;
 * popups and taps go out as details in JSON form, built up from OfTheEvent or OnScreen. The two
 * forms share the counts gathered in Facts.
 */
#include "features/bubblegum/bubblegum_tracking.h"

#include <fmt/format.h>

#include "base/json_text.h"
#include "contracts/levels/level_progression_service.h"
#include "features/bubblegum/bubblegum_service.h"
#include "features/teams/team_service.h"
#include "telemetry/generic_tracking.h"
#include "telemetry/gui_tracking.h"
#include "telemetry/joined.h"
#include "telemetry/tracking_service.h"

namespace bubblegum {
namespace {

using Details = base::JsonObjectBuilder;
using std::to_string;
using telemetry::GuiElement;
using telemetry::GuiPlace;

constexpr char eventName[] = "bubble_gum";

const char* YesOrNo(bool value) {
  return value ? "yes" : "no";
}

// These words go without quotes into the claim button's details, unlike the quoted answers of
// YesOrNo.
const char* Flag(bool value) {
  return value ? "True" : "False";
}

// Seconds keep their fraction, so 90.5 is sent as 90.5; zero or less becomes "finished".
std::string Remaining() {
  const double seconds = Services::BubblegumEvent().RemainingTime().TotalSeconds();
  return seconds > 0 ? fmt::format("{}", seconds) : "finished";
}

int32_t ClaimedCount() {
  int32_t count = 0;
  for (int32_t milestone = 0; milestone < chestCount; ++milestone) {
    if (Services::BubblegumEvent().IsMilestoneClaimed(milestone)) ++count;
  }
  return count;
}

// 0 stands for a player without a team.
int64_t TeamId() {
  const teams::TeamPtr team = Services::Teams().CurrentPlayerTeam();
  return team ? team->Id.Value : 0;
}

// A snapshot of the event, taken when the object is made. Members are initialised in the order of
// their declaration: `event` has to stay first, and the counts have to stay above the two texts
// that compare them, or those would read values not yet set.
struct Facts {
  const BubblegumEventService& event = Services::BubblegumEvent();
  int32_t level = Services::LevelProgression().LevelOrdinal();
  int32_t player = event.PlayerBubblegumCount();
  int32_t team = event.TeamBubblegumCount();
  int32_t rank = event.GetCurrentPlayerRank();
  int32_t milestones = static_cast<int32_t>(event.Milestones().size());
  int32_t reached = event.ReachedMilestones();
  int32_t claimed = ClaimedCount();
  std::string allReached = YesOrNo(reached == milestones);
  std::string allClaimed = YesOrNo(claimed == milestones);
  int64_t teamId = TeamId();
  // Differs from `teamId` when the player has changed teams since the event started.
  int64_t startTeam = event.GuildIdAtStartOfEvent();
  int64_t eventId = event.EventId();
};

Details Empty() {
  return Details(base::Blanks::AfterColon);
}

Details OfTheEvent() {
  return Empty().Add("event", eventName);
}

// Puts level and screen after whatever `before` holds. The builder is taken by value, so the
// caller's own copy stays as it was.
Details OnScreen(std::string_view screen, Details before = Empty()) {
  return before.Add("level", Services::LevelProgression().LevelOrdinal()).Add("screen", screen);
}

void Shown(GuiPlace place, const Details& details) {
  telemetry::TrackGuiShown(Services::Tracking(), place, details.ToString());
}

void Used(GuiPlace place, GuiElement element, const std::string& details) {
  telemetry::TrackGuiInteraction(Services::Tracking(), place, element, details);
}

// Takes milestones counted from 0 and reports them counted from 1, so {0, 2} becomes 1 and 3. As
// many as the event has become "all", which relies on the caller passing no milestone twice.
std::string ChestsText(const std::vector<int32_t>& milestones) {
  if (milestones.size() == Services::BubblegumEvent().Milestones().size()) return "all";
  return telemetry::Joined(milestones, [](int32_t milestone) { return milestone + 1; });
}

}  // namespace

// The empty texts hold places. In all three generic events the current team, the starting team and
// the event id are values 13 to 15, so a value added in front has to take the place of an empty
// one.
void BubblegumEventTracking::TrackEventStarted() {
  const Facts now;
  telemetry::TrackGenericEvent(Services::Tracking(), eventName, "event_start",
                               {now.level, Remaining(), now.milestones, "", "", "", "", "", "", "", "", "", now.teamId,
                                now.startTeam, now.eventId});
}

void BubblegumEventTracking::TrackBubblegumEventVisited() {
  const Facts now;
  telemetry::TrackGenericEvent(
      Services::Tracking(), eventName, "event_view",
      {now.level, Remaining(), now.player, now.team, now.rank, now.milestones, now.reached, now.claimed, now.allReached,
       now.allClaimed, "", "", now.teamId, now.startTeam, now.eventId});
}

// Sends no remaining time, so the player's count comes second here and third in "event_view".
void BubblegumEventTracking::TrackEventEnded() {
  const Facts now;
  telemetry::TrackGenericEvent(Services::Tracking(), eventName, "event_end",
                               {now.level, now.player, now.team, now.rank, now.milestones, now.reached, now.claimed,
                                now.allReached, now.allClaimed, "", "", "", now.teamId, now.startTeam, now.eventId});
}

// The badge and the event name are added first, so that they stand before level and screen.
void BubblegumEventTracking::TrackFirstTimeClickingEventButton() {
  Details details = Empty();
  details.AddBare("badge", Flag(Services::BubblegumEvent().ExclamationBadgeEnabled)).Add("event", eventName);
  Used(GuiPlace::MetaScreen, GuiElement::BubblegumEvent, OnScreen("event_main", details).ToString());
}

void BubblegumEventTracking::TrackTutorialShownInMeta() {
  Shown(GuiPlace::BubblegumEventPopup, OnScreen("event_main", OfTheEvent()));
}

void BubblegumEventTracking::TrackTutorialShownInEventPopup() {
  Shown(GuiPlace::BubblegumEventPopup, OnScreen("bubble_gum_screen"));
}

// The counts are turned into text first, so 40 is added as "40" and not as a number.
void BubblegumEventTracking::TrackEventPopupShown() {
  const Facts now;
  Details details = OnScreen("event_main");
  details.Add("contributed", YesOrNo(now.player > 0));
  details.Add("num_gums_player", to_string(now.player)).Add("num_gums_team", to_string(now.team));
  details.Add("num_chests_reached", to_string(now.reached)).Add("num_chests_claimed", to_string(now.claimed));
  Shown(GuiPlace::BubblegumEventScreen, details);
}

void BubblegumEventTracking::TrackClickingEventInfoButton() {
  Used(GuiPlace::BubblegumEventScreen, GuiElement::InfoButton, GetPlayTrackingDetails());
}

void BubblegumEventTracking::TrackClickingEventCloseButton() {
  Used(GuiPlace::BubblegumEventScreen, GuiElement::CloseButton, GetPlayTrackingDetails());
}

// `milestoneNumber` is written as it comes, without the 1 that ChestsText adds, so the caller
// decides where counting starts.
void BubblegumEventTracking::TrackClickingEventClaimButton(int32_t milestoneNumber, bool isRewarded) {
  // Written out, since one member has no blank after its colon.
  Used(GuiPlace::BubblegumEventScreen, GuiElement::ClaimButton,
       fmt::format(R"({{"level": {},"screen": "event_main","chest_claimed":{},"rewarded": {}}})",
                   Services::LevelProgression().LevelOrdinal(), milestoneNumber, Flag(isRewarded)));
}

void BubblegumEventTracking::TrackEventPopupAfterClaimWithoutProgress() {
  Shown(GuiPlace::BubblegumEventPopup, OnScreen("bubble_gum_screen"));
}

// Shared by the info and close taps of the event screen and the close tap of the info screen; a
// change here changes the details of all three.
std::string BubblegumEventTracking::GetPlayTrackingDetails() {
  return OnScreen("event_main").ToString();
}

void BubblegumEventTracking::TrackEventInfoPopupShown() {
  Shown(GuiPlace::BubblegumEventInfoScreen, OnScreen("event_info"));
}

void BubblegumEventTracking::TrackClickingEventInfoCloseButton() {
  Used(GuiPlace::BubblegumEventInfoScreen, GuiElement::CloseButton, GetPlayTrackingDetails());
}

void BubblegumEventTracking::TrackCelebrationOrRewardPopupShown() {
  Shown(GuiPlace::ActualRewardsPopup, OfTheEvent().Add("screen", "event_complete"));
}

void BubblegumEventTracking::TrackWinPopupShown() {
  const Facts now;
  Details details = OfTheEvent();
  details.Add("num_gums_player", to_string(now.player)).Add("num_gums_team", to_string(now.team));
  details.Add("num_chests_reached", to_string(now.reached)).Add("all_chest_reached", now.allReached);
  Shown(GuiPlace::BubblegumEventWinPopup, details.Add("status", "finished"));
}

// Unlike the details sent when this popup is shown, the counts are added as numbers and
// `all_chest_reached` with AddBare. Moving both into one helper would change what one of them
// sends.
void BubblegumEventTracking::TrackClickingWinClaimButton() {
  const Facts now;
  Details details = OfTheEvent();
  details.Add("num_gums_player", now.player).Add("num_gums_team", now.team).Add("num_chests_reached", now.reached);
  details.AddBare("all_chest_reached", now.allReached).Add("status", "finished");
  Used(GuiPlace::BubblegumEventWinPopup, GuiElement::ClaimButton, details.ToString());
}

// The counts come from the caller, not from Facts, so they can describe the moment the chests were
// earned. ChestsText still asks the service how many milestones there are, so the event's
// milestones have to be in place when this is called.
void BubblegumEventTracking::TrackRewardPopupShown(const std::vector<int32_t>& milestones, bool isFinished,
                                                   int32_t playerCount, int32_t teamCount) {
  Details details = OfTheEvent();
  details.Add("num_gums_player", playerCount).Add("num_gums_team", teamCount);
  details.Add("chest_claimed", ChestsText(milestones)).Add("status", isFinished ? "finished" : "on-going");
  Shown(GuiPlace::ActualRewardsPopup, details);
}

}  // namespace bubblegum
