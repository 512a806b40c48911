/*
 * Keeps the player's current team and a cache of teams, and carries out the membership calls
 * against the guild server. A fetch of the player's own team gathers guild, requests, feed
 * messages and names before it builds the team and announces it. Every join, creation or departure
 * raises a counter, and fetches compare it with the value they started from, so that a slow answer
 * cannot bring back an earlier membership. Failures of the server are logged here and passed on to
 * the caller in most calls.
 */
#include "features/teams/team_service.h"

#include <fmt/format.h>

#include "contracts/economy/scaled_coins.h"
#include "contracts/features/feature_events.h"
#include "contracts/levels/level_progression_service.h"
#include "contracts/scenes/ostrel_scene.h"
#include "economy/settings/economy_settings.h"
#include "engine_support/coroutines/waits.h"
#include "features/teams/guilds/duvedodoz_users.h"
#include "features/teams/guilds/guilds_service.h"
#include "features/teams/guilds/team_mapping.h"
#include "features/teams/requests/team_resource_request_service.h"
#include "features/teams/team_settings.h"
#include "features/teams/team_tracking.h"
#include "kit/server_call.h"
#include "kit/waits.h"

namespace teams {
namespace {

using base::Id;
using base::Task;
using enum GuildsResultCode;

constexpr int32_t fromTheNewest = -1;
constexpr int32_t feedIsRead = 1;

void Note(const std::string& text) {
  framework::Log::Info("TeamService: " + text);
}

std::string Warning(std::string_view what) {
  return fmt::format("TeamService: {}. Error code: ", what);
}

std::vector<Id> MembersOf(const GuildsGuild& guild) {
  std::vector<Id> members;
  for (const native::GuildsGuildMember& member : guild.Members) members.push_back({member.CoreUserId});
  return members;
}

}  // namespace

// The services it waits for are used by the fetch, so it subscribes after they are ready. From
// then on each entry into the Meta scene refreshes the team; a failure is ignored there, as nobody
// is waiting for the result.
base::Routine TeamService::Start() {
  co_yield kit::WaitForThePlayer();
  co_yield engine_support::WaitForServices<GuildsService, IDuvedodozUsers, ITeamResourceRequestService>();
  subscriptions += bus.Listen<scenes::SceneChangedEvent>([this](const scenes::SceneChangedEvent& event) {
    if (event.NewScene == scenes::OstrelScene::Meta) kit::IgnoreFailure(FetchCurrentPlayerTeam());
  });
}

bool TeamService::FeatureEnabled() const {
  return settings.featureEnabled && Services::LevelProgression().LevelOrdinal() >= settings.unlockLevel;
}

Task<> TeamService::FetchRemoteSettings() {
  // If this throws, the assignments below are not reached and the constraints stay as they were.
  const auto remote =
      co_await WarnOnFailure(guilds.RequestCommonGuildSettings(), Warning("Failed to fetch guild settings"));
  settings.teamNameConstraints = {remote.MinMaxNameConstraints.Min, remote.MinMaxNameConstraints.Max};
  settings.teamDescriptionConstraints = {remote.MinMaxDescriptionConstraints.Min,
                                         remote.MinMaxDescriptionConstraints.Max};
}

// A cached team may come from a suggestion or a search, which is built from the search result
// alone. Pass forceRefresh where the server's present state matters.
Task<TeamPtr> TeamService::Team(Id id, bool forceRefresh) {
  const auto cached = std::ranges::find(teamsCache, id, &teams::Team::Id);
  return forceRefresh || cached == teamsCache.end() ? FetchTeam(id) : base::FromResult(*cached);
}

// Looks through the cached teams and returns a copy, so the result stays valid when the cache
// changes. Somebody in none of them gives an empty result, which does not mean that they have no
// team.
std::optional<TeamMember> TeamService::TeamMember(Id id) const {
  for (const TeamPtr& team : teamsCache) {
    if (const teams::TeamMember* member = team->Member(id)) return *member;
  }
  return {};
}

TeamMember TeamService::CurrentPlayer() const {
  const DuvedodozUser user = users.CurrentUser();
  const TeamMemberRole role = currentPlayerTeam ? currentPlayerTeam->RoleOf(user.Id) : TeamMemberRole::None;
  // The level index counts from 0, so index 98 is shown as level 99.
  return {user.Id, user.Name, user.LevelIndex + 1, role};
}

Task<TeamPtr> TeamService::FetchCurrentPlayerTeam() {
  // Taken before the first wait. If the player joins or leaves during the request, the guild that
  // arrives belongs to the old membership and is not followed up.
  const int asked = membershipChanges;
  const std::optional<GuildsGuild> guild = co_await FetchMyGuild();
  if (guild && !IsOutdated(asked)) co_await FetchWithFeed(*guild);
  // Returns the member rather than the result of this fetch, so a caller gets the newer team if
  // the membership changed meanwhile.
  co_return currentPlayerTeam;
}

Task<std::optional<GuildsGuild>> TeamService::FetchMyGuild() {
  const int asked = membershipChanges;
  try {
    co_return co_await guilds.RequestMyGuild(GuildsContext);
  } catch (const GuildsError& error) {
    // Any guild error clears the current team, unless the membership has changed since the
    // request. Just the code for "not found" becomes an empty result; the others are thrown on.
    if (!IsOutdated(asked)) SetCurrentPlayerTeam(nullptr);
    if (error.code == YSTRA_GUILDS_RESULT_GUILD_NOT_FOUND) {
      Note("Current player team: None");
      co_return std::nullopt;
    }
    framework::Log::Warning(Warning("Failed to fetch current player team") + error.what());
    throw;
  }
}

// The names come last and all at once, so that a slow server keeps nobody waiting for them twice.
Task<TeamPtr> TeamService::FetchWithFeed(GuildsGuild guild) {
  const int asked = membershipChanges;
  const Id id{guild.GuildId};
  // Saved before the waits below, so the saved data already belongs to this team while its feed is
  // being fetched.
  saved.SetTeamId(id);
  Note("Current player team: " + base::TextOf(id));
  // Has to be done before the feed is built, because the names to look up and the mapping of the
  // messages both draw on these requests.
  co_await requests.FetchTeamResourceRequests(id);
  // This early mapping serves to read the chat id. The team that is kept is built further down,
  // when the names are known.
  const Messages messages = co_await FetchMessages(ToTeam(guild, users).ChatId);

  // Gathers members, those who ask for coins and those the messages are about, each once. The last
  // two may have left the team and so be missing from its members.
  std::vector<Id> named = MembersOf(guild);
  for (const TeamResourceRequest& request : requests.RequestsByTeam(id)) AddOnce(named, request.RequestingCoreUserId);
  for (const TeamActivityFeedMessageDto& message : messages) AddOnce(named, {message.operationTeamMember});
  co_await users.TryRequestDuvedodozUsers(named);

  const auto team = std::make_shared<teams::Team>(ToTeam(guild, users));
  team->TeamFeed = ToTeamFeed(messages, requests, users, Services::TimeProvider().UtcNow());
  // An activity whose member could not be named would show a gap in its sentence, so it is left
  // out.
  std::erase_if(team->TeamFeed.Activities, [](const TeamFeedActivity& each) { return each.UserName.empty(); });
  // An outdated team is still returned to whoever asked for it, but it does not replace the
  // current one.
  if (!IsOutdated(asked)) SetCurrentPlayerTeam(team);
  co_return team;
}

// Fails in two ways: the call itself can fail, or it can succeed with a result code other than 1.
// Both are logged with the same words, and the second is thrown as a refusal.
Task<TeamService::Messages> TeamService::FetchMessages(Id chatId) {
  const std::string warning = Warning("Failed to fetch team feed");
  const auto answer = co_await WarnOnFailure(
      guilds.RequestTeamActivityFeed(chatId.Value, fromTheNewest, settings.feedMessagesCount), warning);
  if (answer.resultCodeId != feedIsRead) {
    framework::Log::Warning(warning + std::to_string(answer.resultCodeId));
    throw RequestRefusedError(answer.resultCodeId);
  }
  Note("Fetched team feed. Id: " + base::TextOf(chatId));
  // An answer without a list counts as an empty feed, not as an error.
  co_return answer.messages.value_or(Messages());
}

Task<TeamPtr> TeamService::FetchTeam(Id teamId) {
  const int asked = membershipChanges;
  Note("Fetching team. Id: " + base::TextOf(teamId));
  const GuildsGuild guild = co_await WarnOnFailure(guilds.RequestGuild(teamId.Value), Warning("Failed to fetch team"));
  // The player's own team takes the longer way, with requests and feed, and becomes the current
  // one. If the membership changed during the request, it is treated like any other team.
  if (guilds.IsMyGuild(guild) && !IsOutdated(asked)) co_return co_await FetchWithFeed(guild);
  co_await users.RequestDuvedodozUsers(MembersOf(guild));
  const auto team = std::make_shared<teams::Team>(ToTeam(guild, users));
  // Stored beside the teams already cached, in contrast to the suggestions and searches, which
  // replace them all.
  Cache(team);
  Note("Fetched team. Id: " + base::TextOf(teamId));
  co_return team;
}

Task<ITeamService::Teams> TeamService::FetchSuggestedTeams() {
  const native::GuildsSuggestParams wish{GuildsContext, GuildsRealm, false, {}};
  const auto results = co_await guilds.SuggestGuilds(wish);
  co_return CacheOnly(results);
}

Task<ITeamService::Teams> TeamService::SearchForTeams(std::string query) {
  const native::GuildsSearchParams search{GuildsContext, 0, GuildsRealm, query, true, {}};
  const auto results = co_await guilds.SearchGuilds(search);
  const Teams found = CacheOnly(results);
  // Counts the teams after duplicates are merged: three results that name two teams are tracked as
  // 2.
  tracking.SearchedTeam(static_cast<int32_t>(found.size()));
  co_return found;
}

Task<TeamPtr> TeamService::CreateTeam(TeamCreationData creationData) {
  const GuildsGuild guild = co_await WarnOnFailure(
      guilds.CreateGuild(GuildsContext, GuildsRealm, ToCreationParams(creationData)), Warning("CreateTeam failed"));
  Note(fmt::format("CreateTeam. Id: {}", guild.GuildId));
  // Its only member is the player, so nobody need be looked up: the price is due at once.
  const auto team = std::make_shared<teams::Team>(ToTeam(guild, users));
  // Comes before the events, so that their listeners already find the new team, and fetches begun
  // earlier are recognised as outdated.
  ChangeMembership(team);
  tracking.CreatedTeam(*team);
  bus.PublishToAll(TeamMembershipChangedEvent{team->Id, TeamChangeType::Joined});
  bus.PublishToAll(CurrentPlayerTeamUpdatedEvent{});
  co_return team;
}

Task<TeamPtr> TeamService::JoinTeam(Id teamId) {
  const GuildsGuild guild = co_await WarnOnFailure(guilds.JoinGuild(teamId.Value), Warning("JoinGuild failed"));
  Note(fmt::format("JoinTeam. Id: {}", guild.GuildId));
  // The reset must come before the new id is set, or it would wipe that id too. It also drops what
  // was saved for the former team, such as the marks of claimed gifts.
  saved.ResetPersistedData();
  saved.SetTeamId({guild.GuildId});
  const auto team = std::make_shared<teams::Team>(ToTeam(guild, users));
  ChangeMembership(team);
  tracking.JoinedTeam(*team);
  bus.PublishToAll(TeamMembershipChangedEvent{teamId, TeamChangeType::Joined});
  const auto hasNoName = [](const teams::TeamMember& member) { return member.Name.empty(); };
  // The caller gets the team at once, possibly with empty names and without a feed. The full fetch
  // runs on its own and announces its team when it is done.
  if (std::ranges::any_of(team->Members, hasNoName)) kit::IgnoreFailure(FetchCurrentPlayerTeam());
  co_return team;
}

Task<TeamPtr> TeamService::LeaveTeam(Id teamId) {
  // Fetches anew instead of trusting the cache, since ownership and the choice of the next owner
  // depend on the present members.
  const TeamPtr team = co_await FetchCurrentPlayerTeam();
  if (!team || team->Id != teamId) throw GuildsError(YSTRA_GUILDS_RESULT_CODE_NOT_MEMBER);
  // Must be finished before the player leaves: if handing over fails, the error ends the method
  // here and the player stays in the team.
  if (team->IsOwner(CurrentPlayer().Id)) co_await HandOver(team);
  co_await WarnOnFailure(guilds.LeaveGuild(teamId.Value), Warning("_LeaveTeam failed"));

  if (currentPlayerTeam) tracking.LeftTeam(*currentPlayerTeam);
  // Needed as a step of its own, because clearing the current team does not touch the cache and
  // the player would still be listed there as a member.
  Forget(teamId);
  ChangeMembership(nullptr);
  Note("_LeaveTeam. Id: " + base::TextOf(teamId));
  const Task<GuildsGuild> withoutThePlayer = guilds.RequestGuild(teamId.Value);
  bus.PublishToAll(TeamMembershipChangedEvent{teamId, TeamChangeType::Left});
  // The player has left by now, whatever this request brings. A failure therefore gives a null
  // team, which callers must allow for, and not an error.
  try {
    const GuildsGuild guild = co_await withoutThePlayer;
    co_return std::make_shared<teams::Team>(ToTeam(guild, users));
  } catch (const base::Error&) {
    co_return nullptr;
  }
}

Task<> TeamService::HandOver(TeamPtr team) {
  const std::optional<teams::TeamMember> heir = CalculateNextOwner(*team);
  // With nobody to take over, as when the owner is the only member, there is nothing to transfer
  // and leaving goes on.
  if (!heir) return {};
  return WarnOnFailure(guilds.TransferOwnership(team->Id.Value, heir->Id.Value), Warning("TransferOwnership failed"));
}

Task<TeamPtr> TeamService::KickTeamMember(Id teamId, Id memberId) {
  co_await WarnOnFailure(guilds.KickMember(teamId.Value, memberId.Value), Warning("KickTeamMember failed"));
  Note(fmt::format("KickTeamMember. TeamId: {}, MemberId: {}", teamId.Value, memberId.Value));
  // Fetched before the event is published, so that listeners find the team without the kicked
  // member. If this fetch fails, the event is not sent, although the kick has gone through.
  const TeamPtr team = co_await FetchTeam(teamId);
  bus.PublishToAll(TeamMemberKickedEvent{teamId, memberId});
  co_return team;
}

Task<TeamPtr> TeamService::SetTeamMemberRole(Id teamId, Id memberId, TeamMemberRole role) {
  co_await WarnOnFailure(guilds.ChangeMemberStatusType(teamId.Value, memberId.Value, ToGuildsMemberStatusType(role)),
                         Warning("SetTeamMemberRole failed"));
  Note(fmt::format("SetTeamMemberRole. TeamId: {}, MemberId: {}, Role: {}", teamId.Value, memberId.Value,
                   base::TextOf(role)));
  // The new role is read back from the server rather than changed in the cached team.
  co_return co_await FetchTeam(teamId);
}

rules::Currency TeamService::TeamCreationCost() const {
  return ::Settings::Economy().teamCreationCost;
}

rules::Coins TeamService::TeamFeedSeasonPassGift() const {
  const economy::SingleReward gift = ::Settings::Economy().teamFeedSeasonPassGiftReward;
  const rules::ItemType type = economy::ToItemType(gift.type);
  // A plain amount is used as it stands. Scaled coins are converted for the player's present
  // level, so the same setting can give different sums as the player moves on.
  if (!economy::IsScaledCoins(type)) return {gift.amount};
  return Services::ScaledCoinsConversion().ConvertToCoinsForCurrentUserLevel(gift.amount, type);
}

void TeamService::ChangeMembership(TeamPtr team) {
  // Raised before the new team is announced, so that any fetch still under way counts as outdated
  // from this moment.
  ++membershipChanges;
  SetCurrentPlayerTeam(std::move(team));
}

void TeamService::SetCurrentPlayerTeam(TeamPtr team) {
  currentPlayerTeam = team;
  // The player's team replaces the whole cache. A null team leaves the cache alone, so other teams
  // stay available there.
  if (team) teamsCache = {team};
  bus.PublishToAll(CurrentPlayerTeamUpdatedEvent{});
}

// A team that is named twice keeps its first place, and takes the later values.
ITeamService::Teams TeamService::CacheOnly(const native::GuildsGuildSearchResultList& results) {
  // Clears the player's own team out of the cache as well; it is still held as the current team.
  teamsCache.clear();
  for (const auto& result : results.GuildSearchResults) Cache(std::make_shared<teams::Team>(ToTeam(result)));
  return teamsCache;
}

void TeamService::Cache(const TeamPtr& team) {
  const auto cached = std::ranges::find(teamsCache, team->Id, &teams::Team::Id);
  if (cached == teamsCache.end()) {
    teamsCache.push_back(team);
  } else {
    *cached = team;
  }
}

void TeamService::Forget(Id teamId) {
  std::erase_if(teamsCache, [teamId](const TeamPtr& team) { return team->Id == teamId; });
}

}  // namespace teams
