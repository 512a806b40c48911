// Finding, founding, leading and leaving a team.

#include <gmock/gmock.h>

#include "app/testing/regular_player.h"
#include "app/testing/tracked_events.h"
#include "contracts/features/feature_events.h"
#include "contracts/tutorials/tutorial_service.h"
#include "engine/input/input.h"
#include "engine/testing/finger.h"
#include "engine/widgets/scroll_view.h"
#include "features/achievements/local_platform.h"
#include "features/profile/testing/typing.h"
#include "features/teams/player_profile/player_profile_popup.h"
#include "features/teams/screens/team_browsing.h"
#include "features/teams/screens/team_details_popup.h"
#include "features/teams/screens/team_feed_popup.h"
#include "features/teams/team_payouts.h"
#include "features/teams/team_service.h"
#include "features/teams/team_tracking.h"
#include "features/teams/testing/team_story.h"
#include "kit/home/home_screen.h"
#include "tutorials/testing/hint_log.h"
#include "ui/popups/error_popup.h"

namespace teams {
namespace {

using base::TimeSpan;
using profile::TypeInto;

class Teams : public TeamStory {
 protected:
  // Runs the game for a second first, so that the widget can catch up with a feed that has just
  // changed. The home screen must be the current one.
  static bool HasItsMark() {
    Run(1);
    return kit::HomeScreen::Current()->WidgetAt(kit::HomePlace::Team)->Find("News")->IsActiveInTree();
  }

  // Progress is kept as a number, and only a full 100 counts as achieved.
  static bool HasAchieved(kit::Achievement achievement) {
    return Services::GetService<achievements::LocalPlatform>().BestOf(achievement) == 100;
  }

  static void FillInTheForm(const std::string& name) {
    TypeInto("TeamNameInput", name);
    TypeInto("TeamDescriptionInput", "Hi");
  }

  // Starts from the open details. In this dialog it is CancelButton that goes through with
  // leaving, as the join popup that follows shows; the other button would keep the player in the
  // team.
  static void Leave() {
    Tap("TeamDetailsPopup/LeaveButton");
    Tap("GenericConfirmationPopup/CancelButton");
    WaitForPopup<TeamJoinPopup>();
    WaitForTheServer();
  }
};

TEST_F(Teams, ThePlayerGivesANameJoinsASuggestedTeamAndFindsNewsADayLater) {
  // 23 is the level at which these tests use the team button; at 22 it cannot be tapped yet.
  StartAtHome(23, {.features = {"teams", "achievements"}});
  Tap("TeamButton/Dish");
  TypeInto("InputText", "Pip");
  Tap("ConfirmButton");
  Tap("ViewButton");
  // Checked on both sides of the join, so that merely looking at a team cannot be what earns the
  // achievement.
  EXPECT_FALSE(HasAchieved(kit::Achievement::MakesTheDreamWork));
  Tap("TeamDetailsPopup/JoinButton");
  WaitToSee("Pip joined the team");
  EXPECT_TRUE(HasAchieved(kit::Achievement::MakesTheDreamWork));
  // Held across the restarts as the picture of the team on the day of joining, against which the
  // later feed is measured.
  const TeamPtr joined = Services::Teams().CurrentPlayerTeam();
  const auto tracked = app::TrackedGenericEvents("teams_base", "joined_team");
  ASSERT_EQ(tracked.size(), 1u);
  // The event carries the member count after the join, with the player included in the team that
  // is compared here.
  EXPECT_EQ(tracked[0][2], std::to_string(joined->MemberCount));
  EXPECT_EQ(tracked[0][15], base::TextOf(joined->Id));
  Tap("TeamFeedPopup/CloseButton");
  WaitForNoPopup();

  Kill();
  Launch();
  // A restart alone brings no news. The mark may only appear after time has passed.
  EXPECT_FALSE(HasItsMark());
  // The game is closed before the clock moves on, so the news arises while the player is away.
  Quit();
  PassTime(TimeSpan::FromDays(1));
  Launch();
  EXPECT_TRUE(HasItsMark());
  OpenTheFeed();
  EXPECT_TRUE(Sees(joined->Name));
  // Compares with the feed held since the join: if that had 3 activities, at least 10 are expected
  // now.
  EXPECT_GE(Services::Teams().CurrentPlayerTeam()->TeamFeed.Activities.size(), joined->TeamFeed.Activities.size() + 7);
  Tap("TeamFeedPopup/CloseButton");
  // Having opened the feed is what clears the mark.
  EXPECT_FALSE(HasItsMark());
}

TEST_F(Teams, AProfileThatCannotBeSetUpIsNoChangeOfCardBack) {
  StartWithAName(30, {.features = {"teams", "achievements"}});
  Quit();
  // Offline, the profile cannot be set up. The achievement for a new card back must not mistake
  // that for a change made by the player.
  Launch({"-simulateOffline"});
  Run(3);
  EXPECT_FALSE(HasAchieved(kit::Achievement::NewDeckWhodis));
}

// A rival's profile beside the play popup leads there.
TEST_F(Teams, AFeedThatTakesThePlayPopupsPlaceLeavesHomeItsControls) {
  StartWithAName();
  Join(cupcakeCrew);
  // The order is the point: the feed opens while the play popup is up and takes its place. Closing
  // it must give the home screen back its controls, or the next level could not be started.
  OpenThePlayPopup();
  TeamFeedPopup::Open(Services::TeamTrackingService());
  Tap("TeamFeedPopup/CloseButton");
  PlayTheNextLevel();
}

TEST_F(Teams, TheButtonsWaitForTheirLevels) {
  // Returns the profile button first and the team button second, after half a second for the home
  // screen to settle.
  const auto shown = [] {
    Run(0.5f);
    return std::pair(CanTap("ProfileButton/Dish"), CanTap("TeamButton/Dish"));
  };
  // Level 21 offers neither button, and level 22 the profile alone.
  StartAtHome(21, {.features = {"teams"}});
  EXPECT_EQ(shown(), std::pair(false, false));
  Quit();
  StartAtHome(22, {.features = {"teams"}});
  EXPECT_EQ(shown(), std::pair(true, false));
}

TEST_F(Teams, ATapThatStopsTheListOpensNoTeamAndTheNextOneDoes) {
  StartWithAName();
  Tap("TeamButton/Dish");
  Await("the teams", [] { return CanTap("ViewButton"); });
  // Lets the list come to rest, so that the velocity set next is the only movement in play.
  Run(1);
  WaitForPopup<TeamJoinPopup>()->Owner().FirstBelow<engine::ScrollView>()->SetVelocity({0, 300});
  // This tap lands on a moving list and only stops it. The same tap repeated on the resting list
  // opens the team.
  TapIfThere("ViewButton");
  EXPECT_FALSE(SeesPopup<TeamDetailsPopup>());
  TapIfThere("ViewButton");
  EXPECT_TRUE(SeesPopup<TeamDetailsPopup>());
}

TEST_F(Teams, ASearchShowsOnlyItsOwnResultsAndAFullTeamCannotBeJoined) {
  StartWithAName();
  Tap("TeamButton/Dish");
  Tap("SearchTab");
  const auto search = [](const std::string& query) {
    TypeInto("SearchText", query);
    Tap("SearchButton");
    WaitForTheServer();
  };
  search("cherry");
  EXPECT_TRUE(Sees("Cherry Tops") && Sees("Cherry Pickers"));
  search("nothing");
  // Looks for "Cherry" as well, since results of the earlier search must not linger under the
  // message.
  EXPECT_TRUE(Sees("No team of that name") && !Sees("Cherry"));
  search("full hearts");
  Tap("ViewButton");
  WaitForTheServer();
  // With 30 of 30 places taken the team can be viewed but not joined, and a visitor gets no admin
  // button either.
  EXPECT_TRUE(Sees("30/30"));
  EXPECT_FALSE(CanTap("JoinButton") || CanTap("AdminButton"));

  Tap("TeamDetailsPopup/CloseButton");
  WaitForTheServer();
  // Closing the details leads back to the results and not out to the home screen.
  EXPECT_TRUE(CanTap("TeamJoinPopup/ViewButton"));
  Tap("TeamJoinPopupBase/CloseButton");
  WaitForNoPopup();
}

TEST_F(Teams, FoundingCostsItsPriceOnceAndARudeNameOrAShortPurseNothing) {
  // A founding takes 1,500 coins, as the balances show: 2,000 before it and 500 after.
  StartWithAName(30, {.features = {"teams"}, .coins = 2'000});
  Tap("TeamButton/Dish");
  Tap("CreateTab");
  // A name without a description is not enough to enable the button.
  TypeInto("TeamNameInput", "Sweet");
  EXPECT_FALSE(CanTap("CreateButton"));
  // Here the description is filled in, so it is the two-letter name that keeps the button
  // disabled.
  FillInTheForm("Ab");
  EXPECT_FALSE(CanTap("CreateButton"));

  FillInTheForm("Idiot Club");
  Tap("CreateButton");
  WaitToSee("We can't use that name");
  TapText("OK");
  // The server has "Busy Bees"; writing it in small letters does not make it a different name.
  FillInTheForm("busy bees");
  Tap("CreateButton");
  WaitToSee("That didn't work. Try another name");
  TapText("OK");
  // Fails a single time, so the proper founding further down goes through.
  sdk::Control().Inject("guilds.create_guild", {.fails = true, .times = 1});
  Tap("CreateButton");
  WaitToSee("That didn't work. Please try again");
  TapText("OK");
  // Three refusals later, for a rude name, a taken one and a server error, the purse is untouched.
  EXPECT_EQ(Coins(), 2'000);

  Tap("SelectIconButton");
  Tap("Icon7");
  // Tags and braces must survive as plain text. The name is also cut to 15 characters, so "<b>{0}
  // Sugar Rush" loses its last two letters.
  FillInTheForm("<b>{0} Sugar Rush");
  Tap("CreateButton");
  WaitForPopup<TeamFeedPopup>();
  WaitForTheServer();
  EXPECT_EQ(Coins(), 500);
  EXPECT_EQ(Fetch()->Name, "<b>{0} Sugar Ru");
  EXPECT_EQ(Fetch()->Icon, 7);

  Tap("TeamFeedPopup/InfoButton");
  Leave();
  EXPECT_FALSE(SeesPopup<TeamFeedPopup>());
  Tap("CreateTab");
  FillInTheForm("Second Try");
  // The founding above is already in the log, so the count is taken now and must not grow. With
  // less than the price in the purse, no request may leave the device.
  const size_t sent = sdk::CallsTo("create_guild").size();
  Tap("CreateButton");
  Run(2);
  EXPECT_EQ(sdk::CallsTo("create_guild").size(), sent);
  EXPECT_GE(Coins(), 500);
  EXPECT_FALSE(Services::Teams().IsCurrentPlayerInTeam());
}

TEST_F(Teams, FoundingIsPaidForThoughTheNextAnswerIsLost) {
  StartWithAName(30, {.features = {"teams"}, .coins = 2'000});
  // The team is created, but the request for its members fails afterwards. The price is due all
  // the same, because the founding itself succeeded.
  sdk::Control().Inject("OstrelExtendedTeamsApi.getTeamMembersFromCuids", {.fails = true});
  Finish(Services::TeamPayouts().Found({"Sugar Rush", "Hi", 1}));
  EXPECT_EQ(Coins(), 500);
}

TEST_F(Teams, WhoFoundsPaysAndWhoJoinsIsInThoughAListenerFails) {
  StartWithAName(30, {.features = {"teams"}, .coins = 2'000});
  // A developer's build would cover the screen with the errors.
  if (auto* watcher = Services::TryGetService<ui::ErrorPopupWatcherService>()) watcher->Deactivate();
  // Kept in a variable so that the listener stays subscribed for the rest of the test. It throws
  // at each change of membership.
  const auto failing =
      Services::EventBus().Listen<TeamMembershipChangedEvent>([] { throw base::Error("A listener has failed"); });
  Finish(Services::TeamPayouts().Found({"Sugar Rush", "Hi", 1}));
  EXPECT_EQ(Coins(), 500);
  // The player has to be out of the first team before another can be joined through the popups.
  Finish(Services::Teams().LeaveTeam(Services::Teams().CurrentPlayerTeam()->Id));

  Tap("TeamButton/Dish");
  Tap("ViewButton");
  Tap("TeamDetailsPopup/JoinButton");
  WaitToSee("joined the team");
  // One error for each change of membership: founding, leaving and joining. Each reached the log
  // without undoing the step that raised it.
  EXPECT_THAT(TakeErrors(), testing::SizeIs(3));
}

TEST_F(Teams, TheOwnerPromotesKicksAndLeavesTheTeamToTheBestAdmin) {
  StartWithAName();
  Found("Sugar Rush");
  // Nine hours bring in enough mates; the assertion below wants at least five.
  PassTime(TimeSpan::FromHours(9));
  OpenTheDetails();
  const TeamPtr team = Services::Teams().CurrentPlayerTeam();
  std::vector<TeamMember> mates = team->OrderedByLevel();
  // The ordered list includes the owner, who would otherwise shift the indices used from here on.
  std::erase(mates, Services::Teams().CurrentPlayer());
  ASSERT_GE(mates.size(), 5u);

  // mates[2] is promoted first although mates[1] stands before them in the order, so the heir
  // cannot be chosen by who became a leader earliest.
  TapMember(mates[2].Id, "AdminButton");
  Tap("TeamMemberAdminPopup/MakeLeaderButton");
  WaitForTheServer();
  TapMember(mates[1].Id);
  Tap("PlayerProfilePopup/MakeLeaderButton");
  WaitForTheServer();
  TapMember(mates[3].Id);
  WaitToSee("Remove");
  Tap("PlayerProfilePopup/KickButton");
  WaitForTheServer();
  EXPECT_FALSE(engine::SceneObject::FindNamed("Member" + base::TextOf(mates[3].Id)));
  Leave();

  // Asks for a fresh copy, since the player is no longer a member and the team changed on leaving.
  const TeamPtr left = Finish(Services::Teams().Team(team->Id, true));
  // Two are gone: the mate who was kicked and the owner who left.
  EXPECT_EQ(left->MemberCount, team->MemberCount - 2);
  // First in the order but never promoted, so passed over. Ownership goes to the first of the
  // leaders, mates[1], and mates[2] stays an admin.
  EXPECT_EQ(left->RoleOf(mates[0].Id), TeamMemberRole::Member);
  EXPECT_EQ(left->RoleOf(mates[1].Id), TeamMemberRole::Owner);
  EXPECT_EQ(left->RoleOf(mates[2].Id), TeamMemberRole::Admin);
}

TEST_F(Teams, ADoubleClickOnAMemberOnlyShowsThem) {
  StartWithAName();
  Found("Sugar Rush");
  PassTime(TimeSpan::FromHours(9));
  OpenTheDetails();
  const TeamPtr team = Services::Teams().CurrentPlayerTeam();
  for (const TeamMember& member : team->OrderedByLevel()) {
    if (member.Id == Services::Teams().CurrentPlayer().Id) continue;
    TapMember(member.Id);
    // Long enough for the profile to come up under the finger. The second tap falls on the same
    // spot, where one of its buttons may now be.
    Run(0.3f);
    engine::Finger::Tap(engine::Input::Position());
    WaitForTheServer();
    EXPECT_TRUE(SeesPopup<PlayerProfilePopup>());
    // The expectation above does not end the test, so the popup is only closed if it is there.
    if (SeesPopup<PlayerProfilePopup>()) Tap("PlayerProfilePopup/CloseButton");
    Run(1);
  }
  // No mate was kicked and the team not handed over by a stray second tap.
  EXPECT_EQ(Fetch()->MemberCount, team->MemberCount);
  EXPECT_EQ(Fetch()->RoleOf(Services::Teams().CurrentPlayer().Id), TeamMemberRole::Owner);
}

TEST_F(Teams, AnOwnerWhoseHandOverFailsStays) {
  StartWithAName();
  Found("Sugar Rush");
  PassTime(TimeSpan::FromHours(1));
  // An owner's leaving begins with the hand-over. If that fails, the error reaches the caller and
  // the player must still own the team.
  sdk::Control().Inject("guilds.transfer_ownership", {.fails = true});
  EXPECT_THROW(Finish(Services::Teams().LeaveTeam(Fetch()->Id)), base::Error);
  EXPECT_TRUE(Fetch()->IsOwner(Services::Teams().CurrentPlayer().Id));
}

TEST_F(Teams, TheLessonsLeadToASuggestedTeamsMembers) {
  StartAtHome(23, {.features = {"teams"},
                   .lessons = {"TeamTutorialMetaButton", "TeamTutorialJoinTeam", "PlayerProfileTeamsTutorial"}});
  // Starts listening before the first hint, because the whole sequence is compared at the end.
  const tutorials::HintLog log;
  // Ends at the team button, whose tap asks for a name. The remaining lessons can go on only after
  // it is given.
  FollowTheLesson();
  TypeInto("InputText", "Pip");
  Tap("ConfirmButton");
  WaitToSee("These teams would love");
  FollowTheLesson();
  EXPECT_EQ(log.texts, tutorials::TextsOf({"Tutorials.Meta.Teams.Access", "Tutorials.Meta.Teams.Suggested",
                                           "Tutorials.Meta.PlayerProfile.3", "Tutorials.Meta.PlayerProfile.4"}));
  EXPECT_TRUE(SeesPopup<TeamDetailsPopup>());
}

TEST_F(Teams, TheProfileIsAnnouncedAtItsLevelAndShownAtTheNextVisit) {
  StartAtHome(22,
              {.features = {"teams"}, .lessons = {"PlayerProfileTooltipMetaTutorial", "PlayerProfileMetaTutorial"}});
  WaitToSee("This is you!");
  // The tooltip and the full lesson do not share a visit, so the game is restarted to let the
  // second one begin.
  RestartInPlace();
  WaitToSee("Let's take a look");
  FollowAHint();
  WaitToSee("pick the face");
  FollowTheLesson();
  EXPECT_TRUE(SeesPopup<PlayerProfilePopup>());
  EXPECT_TRUE(Services::Tutorials().HasFinishedTutorial("PlayerProfileMetaTutorial"));
}

class RegularTeamPlayer : public app::RegularPlayer {};

TEST_F(RegularTeamPlayer, FindsATeamAndAsksItForCoins) {
  StartAtHome(23, {.features = {"teams"}});
  Tap("TeamButton/Dish");
  // Only the button is tapped here. The player's habits answer the popups that follow: name, team,
  // joining and the request for coins.
  WaitUntilHomeIsFree();
  EXPECT_TRUE(Services::Teams().IsCurrentPlayerInTeam());
  EXPECT_EQ(app::TrackedGenericEvents("coin_sharing", "help_requested").size(), 1u);
  ExpectTheBooksToBeRight();
}

}  // namespace
}  // namespace teams
