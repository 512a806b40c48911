#pragma once

#include "app/testing/scripted_player.h"
#include "features/teams/team.h"

namespace teams {

// Teams that the server ships, by their ids.
inline constexpr base::Id cupcakeCrew{1};
inline constexpr base::Id teamOfThree{33};

// For the stories and pictures of teams, and of what is played in one.
class TeamPlayer : public app::ScriptedPlayer {
 public:
  // At home, called Pip, and without a team.
  void StartWithAName(int32_t levelOrdinal = 30, const app::Beginning& beginning = {.features = {"teams"}});
  // Past the screens.
  static void Join(base::Id teamId);
  static void Found(const std::string& name);
  static TeamPtr Fetch();

  static void OpenTheFeed();
  static void OpenTheDetails();
  static bool IsInputBlocked();
  // Until the server has answered, and touches count again.
  static void WaitForTheServer();
  // Taps the rewards popup away.
  static void TakeTheRewards();
  // Three hours at a time, until the feed has an activity that fits.
  TeamFeedActivity PassTimeUntilTheFeedHas(const std::function<bool(const TeamFeedActivity&)>& fits);
  // A control in a row of the open feed, or of the open list of members.
  static void ScrollInTheFeed(const TeamFeedActivity& activity, const std::string& control);
  static void TapInTheFeed(const TeamFeedActivity& activity, const std::string& control);
  static void TapMember(base::Id member, const std::string& control = {});

  // Runs frames until it has ended.
  template <class T>
  static T Finish(const base::Task<T>& call) {
    Await("the server", [&] { return call.IsDone(); });
    return call.Result();
  }
};

bool IsAGift(const TeamFeedActivity& activity);
// One that the player can help now.
bool IsAPlea(const TeamFeedActivity& activity);

// The server's answer for a feed with one message of each operation, all about that player. Their ids are 900 more.
std::string FeedOfAllOperations(base::Id user, base::Id requestId);

}  // namespace teams
