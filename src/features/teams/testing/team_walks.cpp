/*
 * Walks through the team screens by lists of control names. Walk takes the names in turn, and Try
 * decides what each one means: help for a teammate's plea, a text to type, or a plain tap. What
 * can't be done is passed over, so the same list works in different states of the game. The
 * errands at the end run most of these lists in an order where each builds on the one before.
 */
#include "features/teams/testing/team_walks.h"

#include "app/testing/errand.h"
#include "contracts/economy/rewards_service.h"
#include "contracts/features/feature_events.h"
#include "features/profile/testing/typing.h"
#include "features/teams/team_calls.h"
#include "features/teams/team_service.h"
#include "features/teams/testing/team_player.h"
#include "rewards/popup/rewards_popup.h"
#include "sdk/host/ystra_service.h"
#include "sdk/ystra.h"

namespace teams {

// The errands below pick these by index, so a round that is inserted or moved changes what they
// do.
const std::vector<Taps> rounds{
    {"TeamButton/Dish", "SearchTab", "SearchButton", "ViewButton", "JoinButton"},
    {"TeamButton/Dish", "HelpButton", "RequestButton"},
    {"ProfileButton/Dish", "EditNameButton", "InputText", "ConfirmButton", "PlayerProfilePopup/TeamButton"},
    {"TeamButton/Dish", "InfoButton", "LeaveButton", "CancelButton"},
    {"TeamButton/Dish", "CreateTab", "TeamNameInput", "TeamDescriptionInput", "CreateButton"},
    {"TeamButton/Dish", "HelpButton", "InfoButton", "AdminButton", "MakeLeaderButton", "AdminButton", "KickButton"},
    {"TeamButton/Dish", "InfoButton", "LeaveButton", "CancelButton"},
};

namespace {

// In the open feed.
std::optional<TeamFeedActivity> FindAPlea() {
  // Being able to tap this button shows that the feed is open and within reach. The team's data
  // could hold a plea even when there is no row on the screen to tap.
  if (!TeamPlayer::CanTap("TeamFeedPopup/InfoButton")) return {};
  const TeamPtr team = Services::Teams().CurrentPlayerTeam();
  if (!team) return {};
  const auto plea = std::ranges::find_if(team->TeamFeed.Activities, IsAPlea);
  return plea == team->TeamFeed.Activities.end() ? std::nullopt : std::optional(*plea);
}

// Helps with one plea at most, the first that fits. False lets Walk go on without waiting for the
// server.
bool TryToHelp() {
  const std::optional<TeamFeedActivity> plea = FindAPlea();
  if (plea) TeamPlayer::TapInTheFeed(*plea, "HelpButton");
  return plea.has_value();
}

// One that the field doesn't hold yet.
std::string NewName() {
  // The last five digits of the time in milliseconds keep it short: 1700000012345 gives "Name
  // 12345". The numbers come round again after 100 seconds.
  return "Name " + std::to_string(base::Clock::UtcNow().ToUnixMilliseconds() % 100'000);
}

// It would take weeks to earn them all.
void BoastOfEverything() {
  // Publishing straight on the bus lets the listeners react as if each feat had been done, without
  // playing any of those features.
  framework::IEventBus& bus = Services::EventBus();
  bus.Publish(areas::AreaCompletedEvent{});
  bus.Publish(card_backs::CardBackUnlockedEvent{rules::ItemType::CardBack2});
  bus.Publish(quests::QuestMilestoneCompletedEvent{.NumericQuestId = 1, .MilestoneCount = 1});
  bus.Publish(chase::EpisodeChaseTournamentFinishedEvent{.Rank = 1});
  bus.Publish(race::EpisodeRaceTournamentFinishedEvent{.PlayerRank = 1, .Tier = 1});
  bus.Publish(dice::DiceRollCompletedEvent{});
  bus.Publish(stickers::StickerCollectionSetCompletedEvent{"General.TeamsPopup.Title"});
  bus.Publish(stickers::StickerCollectionCapstoneEvent{});
  for (const bool isHard : {false, true}) {
    bus.Publish(economy::DiggingEventLastStageCompletedEvent{isHard});
    bus.Publish(globe_trotting::GlobeTrottingCompletedEvent{isHard});
  }
  TeamPlayer::Give(rules::ItemType::SeasonPassPremiumTicket, 1);
  // Only a real win of a hundredth level would lead to this one.
  auto& ystra = Services::GetService<sdk::IYstraService>();
  OstrelExtendedTeamsApi(ystra.Sdk().JsonRpc(), ystra.ServerUrl()).PostPlayerReachesLevelMessage(100, {}, {});
}

// The order matters: a team must be founded before it can be led, and left before another is
// joined.
const app::Errand errands[] = {
    {"teams 1: takes a name", [] { Walk({"TeamButton/Dish", "InputText", "ConfirmButton"}); }},
    {"teams 2: founds one", [] { Walk(rounds[4]); }},
    {"teams 3: leads it", [] { Walk(rounds[5]); }},
    {"teams 4: leaves it", [] { Walk(rounds[6]); }},
    {"teams 5: joins another", [] { Walk(rounds[0]); }},
    {"teams 6: helps and asks", [] { Walk(rounds[1]); }},
    {"teams 7: changes the name", [] { Walk(rounds[2]); }},
    {"teams 8: boasts", BoastOfEverything},
};

}  // namespace

void ScrollTo(std::string_view control) {
  // The other controls need no scrolling here. The help button is in a row of the feed, and which
  // row depends on the plea.
  if (control != "HelpButton") return;
  if (const auto plea = FindAPlea()) TeamPlayer::ScrollInTheFeed(*plea, "HelpButton");
}

bool Try(std::string_view control) {
  // This goes before the general check because the name alone doesn't say which row is meant.
  if (control == "HelpButton") return TryToHelp();
  if (!TeamPlayer::CanTap(control)) return false;
  // The name decides: "TeamNameInput" and "InputText" are typed into, so a button with "Input" in
  // its name would be too.
  if (base::Contains(control, "Input")) {
    profile::TypeInto(control, NewName());
  } else {
    TeamPlayer::Tap(control);
  }
  return true;
}

void Walk(const Taps& taps) {
  for (const char* control : taps) {
    if (!Try(control)) continue;
    TeamPlayer::WaitForTheServer();
    // A rewards popup left open could cover the next controls, and Try would then pass over them.
    if (TeamPlayer::SeesPopup<rewards::RewardsPopup>()) TeamPlayer::TakeTheRewards();
  }
}

}  // namespace teams
