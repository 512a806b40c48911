/*
 * Registers the team services with the game in three groups and adds the rule for the team
 * achievement. The guild group supplies GuildsService and the user lookup, which the main group
 * fetches and passes on to the request and team services. Names and constructor arguments here are
 * the whole wiring, so a new dependency has to be added or fetched before the service that takes
 * it.
 */
#include "features/teams/feed/activity_message_service.h"
#include "features/teams/guilds/duvedodoz_users.h"
#include "features/teams/guilds/guilds_service.h"
#include "features/teams/player_profile/player_profile_service.h"
#include "features/teams/player_profile/player_profile_tracking.h"
#include "features/teams/requests/team_resource_request_service.h"
#include "features/teams/team_payouts.h"
#include "features/teams/team_service.h"
#include "features/teams/team_settings.h"
#include "framework/context/registration.h"
#include "kit/achievements.h"
#include "sdk/host/identity_provider.h"
#include "sdk/host/ystra_service.h"

namespace teams {
namespace {

using framework::Registration;

const framework::ServiceGroup guildServices("teams/guilds", [](Registration& game) {
  auto& guilds = game.Add<GuildsService>(game.Get<sdk::IYstraService>(), game.Get<sdk::IIdentityProvider>());
  game.Add<IDuvedodozUsers, DuvedodozUsers>(guilds);
});

const framework::ServiceGroup services("teams", [](Registration& game) {
  auto& guilds = game.Get<GuildsService>();
  auto& users = game.Get<IDuvedodozUsers>();
  // The saved data, the tracking and the requests are added first because TeamService, further
  // down, is built from references to them.
  auto& saved = game.Add<CurrentTeamPersistedData>(game.Saved<CurrentTeamUserData>());
  auto& tracking = game.Add<ITeamTrackingService, TeamTrackingService>();
  // The same tracking object also answers for player names, so both kinds of event go through one
  // instance.
  game.context.RegisterService<profile::IPlayerNameTracking>(tracking);
  auto& requests = game.Add<ITeamResourceRequestService, TeamResourceRequestService>(
      guilds, users, game.Get<base::ITimeProvider>(), game.Saved<TeamResourceRequestUserData>());
  game.Add<ActivityMessageService>(game.Get<sdk::IYstraService>(), game.bus);
  game.Add<ITeamService, TeamService>(Settings::TeamService(), guilds, users, requests, tracking, saved, game.bus);
  game.Add<TeamPayouts>(game.Saved<TeamPayoutsUserData>());
});

const framework::ServiceGroup profileServices("teams/profile", [](Registration& game) {
  game.Add<PlayerProfileService>();
  game.Add<PlayerTeamProfileService>();
  game.Add<PlayerProfileTrackingService>();
});

const kit::EarnedAchievements achievements([] {
  // Goes by the stored team id, so it needs no answer from the server about the team itself.
  if (Services::Teams().CurrentTeamPersistedData().TeamId().IsValid()) {
    kit::GooglePlayGamesAchievements::Unlock(kit::Achievement::MakesTheDreamWork);
  }
});

}  // namespace
}  // namespace teams
