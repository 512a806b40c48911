/*
 * Plays through the player profile popup by tapping named objects on a running game, then reads
 * what the screens, the services and the recorded tracking calls say. A test acts, waits for the
 * server or a popup, and then looks, as a popup that is read too early may not be filled yet. The
 * fixture's helpers read the standing popup, so a profile must be open when they are called. The
 * tests cover the player's own profile, those of teammates, a member who is no longer cached, and
 * a team opened from a profile.
 */
#include <gmock/gmock.h>

#include "app/testing/tracked_events.h"
#include "engine/widgets/label.h"
#include "features/card_backs/popups/card_back_info_popup.h"
#include "features/profile/player_avatar_icon.h"
#include "features/profile/player_avatar_service.h"
#include "features/profile/testing/typing.h"
#include "features/teams/player_profile/player_profile_popup.h"
#include "features/teams/player_profile/player_profile_service.h"
#include "features/teams/screens/team_details_popup.h"
#include "features/teams/screens/team_feed_entries.h"
#include "features/teams/screens/team_feed_popup.h"
#include "features/teams/team_service.h"
#include "features/teams/testing/team_story.h"
#include "kit/home/home_screen.h"

namespace teams {
namespace {

using engine::SceneObject;

// Starts each test with a named player who is already in a team, since the taps on members, feed
// and team need one.
class PlayerProfile : public TeamStory {
 protected:
  PlayerProfile() {
    StartWithAName();
    Join(cupcakeCrew);
  }

  // The icon is dereferenced unchecked, so the view must hold one. Where its absence is the point,
  // a test calls FirstBelow itself.
  static int32_t AvatarIn(const SceneObject& view) { return view.FirstBelow<profile::PlayerAvatarIcon>()->IconId(); }
  static size_t DecksShown() {
    return StandingPopup<PlayerProfilePopup>()->Owner().Below<card_backs::CardBackView>().size();
  }
  // A hidden plate reads as empty text, so comparing with "" checks that it isn't shown. The plate
  // object itself must exist in either case.
  static std::string PlateOf(std::string_view name) {
    const auto plate = StandingPopup<PlayerProfilePopup>()->Owner().Find(name);
    return plate->IsActiveInTree() ? plate->Find("Value")->Get<engine::Label>()->Text() : "";
  }
};

TEST_F(PlayerProfile, ANewNameAndFaceShowInTheHeaderTheMembersAndTheFeed) {
  Tap("ProfileButton/Dish");
  Tap("EditNameButton");
  profile::TypeInto("InputText", "Poppy");
  Tap("ConfirmButton");
  WaitToSee("Poppy's profile");
  // The server hears nothing of the new face, and must not bring the old one back.
  sdk::Control().Inject("OstrelAllPlayerDataApi.updateAllPlayerDataIgnoringNulls", {.fails = true});
  Tap("EditAvatarButton");
  Tap("Avatar3");
  // A second pick replaces the first, and neither counts before the save: the current avatar is
  // still 0 on the next line.
  Tap("Avatar9");
  EXPECT_EQ(Services::PlayerAvatar().CurrentPlayerAvatar(), 0);
  Tap("SaveButton");
  Tap("PlayerProfilePopup/CloseButton");
  WaitForNoPopup();
  EXPECT_EQ(AvatarIn(*kit::HomeScreen::Current()->WidgetAt(kit::HomePlace::Profile)), 9);
  // Index 3 is the place that argumentNames in the tracking code gives to player_name.
  EXPECT_EQ(app::TrackedGenericEvents("player_profile", "update_name").at(0)[3], "Poppy");

  OpenTheFeed();
  EXPECT_TRUE(Sees("Poppy joined the team"));
  EXPECT_EQ(AvatarIn(StandingPopup<TeamFeedPopup>()->Entries().back()->Owner()), 9);
  Tap("TeamFeedPopup/InfoButton");
  WaitForTheServer();
  const base::Id player = Services::Teams().CurrentPlayer().Id;
  TapMember(player);
  WaitForTheServer();
  // The edit button shows that the player's own row in the member list opens the profile as their
  // own, not as a mate's.
  EXPECT_TRUE(CanTap("EditNameButton"));
  const auto row = SceneObject::FindNamed("Member" + base::TextOf(player));
  EXPECT_EQ(row->Find("MemberName")->Get<engine::Label>()->Text(), "Poppy");
  EXPECT_EQ(AvatarIn(*row), 9);
}

TEST_F(PlayerProfile, EachMateShowsTheirOwnDecksAndCrownsAndNeverThoseOfTheOneBefore) {
  OpenTheDetails();
  std::vector<TeamMember> mates = Services::Teams().CurrentPlayerTeam()->OrderedByLevel();
  // The player is taken out so that both ends of the list are mates: the back serves as the novice
  // and the front as the champion.
  std::erase(mates, Services::Teams().CurrentPlayer());
  // Closes the profile left by the previous call, opens the mate's, and returns the record that
  // was loaded. The name is checked here, so it is also expected when the load fails.
  const auto open = [](const TeamMember& mate) {
    if (SeesPopup<PlayerProfilePopup>()) Tap("PlayerProfilePopup/CloseButton");
    Run(0.5f);
    TapMember(mate.Id);
    WaitForTheServer();
    EXPECT_TRUE(Sees(mate.Name + "'s profile"));
    return Services::PlayerTeamProfile().Record();
  };

  const profile::PlayerProfileData novice = *open(mates.back());
  EXPECT_EQ(DecksShown(), novice.unlockedCardBackItemTypeIds.size());
  EXPECT_EQ(PlateOf("Total"), "");
  EXPECT_FALSE(CanTap("EditNameButton") || CanTap("KickButton") || CanTap("PlayerProfilePopup/TeamButton"));

  const profile::PlayerProfileData champion = *open(mates.front());
  // Were the two counts equal, decks left over from the novice would pass the next check
  // unnoticed.
  ASSERT_GT(champion.unlockedCardBackItemTypeIds.size(), novice.unlockedCardBackItemTypeIds.size());
  EXPECT_EQ(DecksShown(), champion.unlockedCardBackItemTypeIds.size());
  EXPECT_EQ(PlateOf("Total"), std::to_string(champion.starTournamentUserStatsData.totalNumberOfCrowns));
  // The plate counts from one and Level from zero: a mate with Level 41 shows 42.
  EXPECT_EQ(PlateOf("LevelPlate"), std::to_string(mates.front().Level + 1));
  Tap("Decks/Card");
  WaitForPopup<card_backs::CardBackInfoPopup>()->Close();

  // One fault makes the call fail and the other leaves it without an answer. The champion was
  // shown just before, so decks, crowns or a face in the popup now would be leftovers.
  for (const sdk::Fault& fault : {sdk::Fault{.fails = true}, sdk::Fault{.silent = true}}) {
    sdk::Control().Inject("OstrelPlayerProfileApi.getPlayerProfiles", fault);
    open(mates[1]);
    EXPECT_EQ(DecksShown(), 0u);
    EXPECT_EQ(PlateOf("Total"), "");
    EXPECT_FALSE(StandingPopup<PlayerProfilePopup>()->Owner().FirstBelow<profile::PlayerAvatarIcon>());
  }
}

TEST_F(PlayerProfile, AMemberWhomTheCacheHasForgottenOpensNothing) {
  const TeamPtr team = Fetch();
  Finish(Services::Teams().SearchForTeams("bees"));
  // The event carries the team itself, members included, and still no popup may open once the
  // search has come in between.
  Services::EventBus().Publish(TeamMemberInspectEvent{team->Members.front().Id, team});
  EXPECT_FALSE(SeesPopup<PlayerProfilePopup>());
}

TEST_F(PlayerProfile, ATeamThatIsOpenedFromItIsTrackedAsTheProfiles) {
  // Counts the tracking calls that have the text anywhere among their arguments, whatever the kind
  // of event.
  const auto shownWith = [](std::string_view screen) {
    return std::ranges::count_if(sdk::CallsTo("tracking.track_event"), [&](const sdk::RecordedCall& call) {
      return base::Contains(base::Join(call.arguments, " "), screen);
    });
  };
  Tap("ProfileButton/Dish");
  Tap("PlayerProfilePopup/TeamButton");
  WaitForTheServer();
  Tap("TeamDetailsPopup/CloseButton");
  WaitForTheServer();
  EXPECT_FALSE(SeesPopup<TeamFeedPopup>());
  // Counted after the team was both opened and closed, so it covers the two steps together.
  EXPECT_EQ(shownWith("profile_team"), 2);
  EXPECT_EQ(shownWith("team_info"), 0);

  Tap("PlayerProfilePopup/CloseButton");
  OpenTheDetails();
  // The same popup opened without the profile goes under its usual name, which shows that the
  // profile's name doesn't stick.
  EXPECT_EQ(shownWith("team_info"), 1);
}

}  // namespace
}  // namespace teams
