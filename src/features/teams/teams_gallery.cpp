/*
 * Plays a visitor through the team and profile screens and ends each entry with the wanted one
 * open. Browse, LeadATeam and OpenTheProfile are the shared ways in; an entry calls one of them,
 * or starts the game itself, and then adds its own last taps. The player is given a name first,
 * except where the question for that name is the thing to show.
 */
#include "engine/testing/gallery.h"
#include "features/profile/testing/typing.h"
#include "features/teams/player_profile/player_profile_popup.h"
#include "features/teams/player_profile/player_profile_service.h"
#include "features/teams/team_service.h"
#include "features/teams/testing/team_player.h"
#include "sdk/testing/sdk_fixture.h"

namespace teams {
namespace {

class Visitor : public TeamPlayer {
 public:
  // Takes the name of any control inside the team window, so ViewButton and InformationButton
  // serve as well as the real tabs.
  void Browse(std::string_view tab) {
    StartWithAName();
    Tap("TeamButton/Dish");
    Tap(tab);
    WaitForTheServer();
  }

  void LeadATeam() {
    StartWithAName(64);
    Found("Sugar Rush");
    // Mates join as time passes, so a founder who looked at once would have no BestMate to show.
    PassTime(base::TimeSpan::FromDays(2));
    OpenTheDetails();
  }

  void OpenTheProfile(int32_t level) {
    StartWithAName(level);
    Join(cupcakeCrew);
    Tap("ProfileButton/Dish");
    WaitForTheServer();
  }

  // Needs a current team with at least one member, since it reads the front of the list directly.
  // Call it after Join or LeadATeam.
  static base::Id BestMate() { return Services::Teams().CurrentPlayerTeam()->OrderedByLevel().front().Id; }
};

GALLERY(Visitor, team_buttons) {
  StartWithAName();
  Join(cupcakeCrew);
  Fetch();
}

GALLERY(Visitor, team_name) {
  // Starts without a name, so the team button asks for one before it shows any team.
  StartAtHome(23, {.features = {"teams"}});
  Tap("TeamButton/Dish");
  WaitForTheServer();
}

GALLERY(Visitor, team_suggestions) {
  Browse("JoinTab");
}

GALLERY(Visitor, team_information) {
  Browse("InformationButton");
}

GALLERY(Visitor, team_search) {
  Browse("SearchTab");
  profile::TypeInto("SearchText", "cherry");
  Tap("SearchButton");
}

GALLERY(Visitor, team_create) {
  Browse("CreateTab");
  profile::TypeInto("TeamNameInput", "Sugar Rush");
  profile::TypeInto("TeamDescriptionInput",
                    "We play a few levels every evening, and nobody ever has to ask twice for coins.");
}

GALLERY(Visitor, team_name_taken) {
  Browse("CreateTab");
  // A team of this name already exists on the test server, so the answer awaited below is a
  // refusal.
  profile::TypeInto("TeamNameInput", "Busy Bees");
  profile::TypeInto("TeamDescriptionInput", "We are busy.");
  Tap("CreateButton");
  WaitForTheServer();
}

GALLERY(Visitor, team_icons) {
  Browse("CreateTab");
  Tap("SelectIconButton");
}

GALLERY(Visitor, team_to_join) {
  Browse("ViewButton");
}

GALLERY(Visitor, team_details) {
  LeadATeam();
}

GALLERY(Visitor, team_member_admin) {
  LeadATeam();
  TapMember(BestMate(), "AdminButton");
}

GALLERY(Visitor, team_feed) {
  StartWithAName();
  Join(cupcakeCrew);
  // The gift has to be in the feed before it is opened, or the picture would lack it.
  PassTimeUntilTheFeedHas(IsAGift);
  OpenTheFeed();
  Tap("RequestButton");
  WaitForTheServer();
}

GALLERY(Visitor, team_feed_achievements) {
  StartWithAName();
  Join(cupcakeCrew);
  // Only a bare pointer goes to Inject, so the text is static and stays valid however late the
  // poll reads it. It is assigned on its own line because a static initialiser would run just the
  // first time.
  static std::string feed;
  feed = FeedOfAllOperations(BestMate(), {});
  sdk::Control().Inject("OstrelExtendedTeamsApi.pollTeamActivityFeed", {.result = feed.c_str()});
  OpenTheFeed();
}

GALLERY(Visitor, profile) {
  OpenTheProfile(64);
}

GALLERY(Visitor, profile_card_back) {
  OpenTheProfile(64);
  Tap("Decks/Card");
}

GALLERY(Visitor, profile_after_the_last_level) {
  // One past the last level leaves the player nothing more to play.
  StartWithAName(LastLevel() + 1, {.features = {"teams", "end_of_content"}});
  ui::PopupManager::Instance().CloseAll();
  PlayerProfilePopup::Open(Services::PlayerProfile());
  WaitForTheServer();
}

GALLERY(Visitor, profile_of_a_mate) {
  LeadATeam();
  TapMember(BestMate());
  WaitForTheServer();
}

GALLERY(Visitor, profile_avatars) {
  OpenTheProfile(64);
  Tap("EditAvatarButton");
  Tap("Avatar6");
}

}  // namespace
}  // namespace teams
