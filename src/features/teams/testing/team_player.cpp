/*
 * Plays the teams feature from a script, in two ways. Some steps call the services directly and
 * run frames until the task has ended; others tap through the popups and wait until nothing blocks
 * input. Rows are addressed by paths made from ids, so the feed or the list of members must be
 * open before anything in it is tapped or scrolled to. The free functions at the end sort feed
 * activities and build a server reply.
 */
#include "features/teams/testing/team_player.h"

#include <fmt/format.h>

#include "app/testing/scrolling.h"
#include "base/json.h"
#include "engine/testing/finger.h"
#include "engine_support/highlights/overlay_views.h"
#include "features/profile/player_name_service.h"
#include "features/teams/requests/team_resource_request_service.h"
#include "features/teams/screens/team_details_popup.h"
#include "features/teams/screens/team_feed_entries.h"
#include "features/teams/screens/team_feed_popup.h"
#include "features/teams/team_service.h"
#include "rewards/popup/rewards_popup.h"

namespace teams {

void TeamPlayer::StartWithAName(int32_t levelOrdinal, const app::Beginning& beginning) {
  StartAtHome(levelOrdinal, beginning);
  Finish(Services::PlayerName().SetPlayerName("Pip"));
}

void TeamPlayer::Join(base::Id teamId) {
  Finish(Services::Teams().JoinTeam(teamId));
}

void TeamPlayer::Found(const std::string& name) {
  Finish(Services::Teams().CreateTeam({name, "Everybody is welcome.", 4}));
}

TeamPtr TeamPlayer::Fetch() {
  return Finish(Services::Teams().FetchCurrentPlayerTeam());
}

void TeamPlayer::OpenTheFeed() {
  Tap("TeamButton/Dish");
  WaitForPopup<TeamFeedPopup>();
  WaitForTheServer();
}

// The info button sits on the feed's popup, so the way to the details leads through the feed.
void TeamPlayer::OpenTheDetails() {
  OpenTheFeed();
  Tap("TeamFeedPopup/InfoButton");
  WaitForPopup<TeamDetailsPopup>();
  WaitForTheServer();
}

// One block anywhere in the scene is enough, whoever put it up.
bool TeamPlayer::IsInputBlocked() {
  return !engine::SceneObject::FindAll<engine_support::InputBlockView>().empty();
}

void TeamPlayer::WaitForTheServer() {
  // Gives a block time to appear. Without this, a call that hasn't blocked input yet would look
  // like one that has already been answered.
  Run(0.6f);
  Await("the server", [] { return !IsInputBlocked(); });
}

void TeamPlayer::TakeTheRewards() {
  WaitForPopup<rewards::RewardsPopup>();
  Await("the rewards to go", [] {
    // The tap is part of the condition, so it is repeated at each check until the popup has gone.
    // A single tap could come too early to count.
    engine::Finger::Tap(engine::Vec2(40, 40));
    return !SeesPopup<rewards::RewardsPopup>();
  });
  WaitForTheServer();
}

// The player must be in a team already. The feed is looked at before any time passes, so an
// activity that is there costs none. After 200 looks, each followed by three hours, 600 hours or
// 25 days have gone by and it throws. The activity is returned as a copy, since the team it was
// found in is let go.
TeamFeedActivity TeamPlayer::PassTimeUntilTheFeedHas(const std::function<bool(const TeamFeedActivity&)>& fits) {
  for (int attempt = 0; attempt < 200; ++attempt) {
    const TeamPtr team = Fetch();
    const auto found = std::ranges::find_if(team->TeamFeed.Activities, fits);
    if (found != team->TeamFeed.Activities.end()) return *found;
    PassTime(base::TimeSpan::FromHours(3));
  }
  throw base::InvalidOperationError("The feed never had it.");
}

void TeamPlayer::ScrollInTheFeed(const TeamFeedActivity& activity, const std::string& control) {
  app::ScrollTo("Activities", fmt::format("Activity{}/{}", activity.FeedActivityId.Value, control));
}

// Activity 12 and "HelpButton" give the path "Activity12/HelpButton".
void TeamPlayer::TapInTheFeed(const TeamFeedActivity& activity, const std::string& control) {
  app::ScrollToAndTap("Activities", fmt::format("Activity{}/{}", activity.FeedActivityId.Value, control));
}

// Without a control the row itself is tapped: member 7 gives "Member7", and with "KickButton" it
// gives "Member7/KickButton".
void TeamPlayer::TapMember(base::Id member, const std::string& control) {
  const std::string row = fmt::format("Member{}", member.Value);
  app::ScrollToAndTap("Members", control.empty() ? row : row + "/" + control);
}

bool IsAGift(const TeamFeedActivity& activity) {
  return std::holds_alternative<TeamFeedActivitySeasonPass>(activity.Kind);
}

bool IsAPlea(const TeamFeedActivity& activity) {
  const auto* asked = std::get_if<TeamFeedActivityCoinRequest>(&activity.Kind);
  const base::Id player = Services::Teams().CurrentPlayer().Id;
  // `asked` is null for other kinds of activity, so it has to be tested first. The answer depends
  // on the clock and on who has helped, so it can change for the same activity.
  return asked && asked->Request.IsActive(base::Clock::UtcNow()) && !asked->Request.IsFull() &&
         activity.UserId != player && !asked->Request.HasFulfilled(player);
}

std::string FeedOfAllOperations(base::Id user, base::Id requestId) {
  // Each message carries this same full set, so the loop needs no case for each operation.
  const CustomOperationParametersDto parameters{.operationPostcardCompletedId = 1,
                                                .operationCardBackId = static_cast<int64_t>(rules::ItemType::CardBack2),
                                                .operationQuestCompletedId = 1,
                                                .operationEpisodeRaceId = 2,
                                                .operationEpisodeChaseRank = 3,
                                                .operationTeamEventId = bubblegumTeamEventId,
                                                .operationTeamEventMilestoneId = 5,
                                                .operationStickerCollectionSetName = "General.TeamsPopup.Title"};
  TeamActivityFeedResponseDto feed{.resultCodeId = 1};
  // An operation with a higher number is covered only once this bound is raised.
  for (int32_t operation = 1; operation <= 27; ++operation) {
    feed.messages->push_back({900 + operation, base::Clock::UtcNow().ToUnixMilliseconds(), operation, user.Value, 100,
                              parameters, GroupRequestFeedMessageDto{requestId.Value}});
  }
  return base::ToJson(feed, base::serverJson);
}

}  // namespace teams
