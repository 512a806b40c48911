/*
 * Stands in for the team, request and user services with data kept in memory. The factory at the
 * end invents teams, members and feeds from a random source and loads them into a MockTeamService,
 * whose lookups all search that one list of teams. Id 0 is the current player throughout, which is
 * how a mock team is recognised as their own.
 */
#include "features/teams/testing/team_mocks.h"

#include <fmt/format.h>

#include "base/clock.h"
#include "features/teams/guilds/guilds_service.h"
#include "framework/persistence/persisters.h"
#include "framework/testing/in_memory_data_persister.h"

namespace teams {
namespace {

using base::Id;
using base::IRandom;
using base::Task;
using enum TeamActivityOperationType;

// NameOfPlayer, CurrentPlayerRole and CurrentPlayerTeam all go by this id, so invented members may
// use 0 only for the player.
constexpr Id player{0};
// Both the target of each invented request and the amount claimed once such a request is
// collected.
constexpr int32_t helpsAskedFor = 5;

// clang-format off
constexpr std::array teamNames{
    "Ace of Spades", "Diamond Kings", "Club Legends", "Heart of Diamonds", "Spade Raiders", "Royal Flush Squad",
    "Joker's Wild", "Card Counting Crew", "Duvedodoz Masters", "Deck Dominators", "Queen of Hearts",
    "King's Gambit", "Ace High Club", "Flush and Draw", "Four Suits", "Straight Flush", "Full House Crew",
    "Jack of Clubs", "Kingdom of Spades", "Royal Hearts", "Jacks Wild", "Suit Up", "Hearts and Clubs",
    "Shuffle Masters", "The Four Aces", "House of Cards", "Kings of Diamonds", "Duvedodoz Warriors", "Heart Kings",
    "Club of Queens", "Spade Kings", "Flush Attack", "Ace Masters", "King's Court", "Queen's Hand",
    "The Card Sharks", "The Deck Squad", "Wild Jokers", "Diamond Flush", "Duvedodoz Sages", "Ace Raiders",
    "Heart Queens", "Card Kings", "Four of a Kind", "Shuffling Legends", "Deuce of Spades", "Poker Face Crew",
    "Diamond Raiders", "Royal Jokers", "The Suit Squad", "The Flush Royals", "Joker's Trick", "Deck Commanders",
    "Hearts and Spades", "Kings of Clubs", "The Card Masters", "Duvedodoz Legends", "Aces High", "Heart of Queens",
    "Deck of Kings", "Kings and Aces", "The Card Clan", "Wild Card Squad", "Ace of Diamonds", "Flush Dealers",
    "Deck Rulers", "Royal Card Crew", "Kings of Hearts", "Four Suit Warriors", "Duvedodoz Aces", "Card Handlers",
    "The Deck Runners", "Flush Knights", "Ace Legends", "Hearts United", "Royal Club", "Spades of Glory",
    "Jack of Diamonds", "Diamond Hand", "King's Hand", "Ace of Clubs", "Duvedodoz Champs", "Four Suit Flush",
    "Jokers Elite", "Ace of Hearts", "Club Flush", "Diamond Hearts", "Card Royalty", "King's Aces",
    "Heart of Spades", "Jack of Spades", "Ace Queens", "Flush Masters", "Queen of Diamonds", "Suit Commanders",
    "Heart Warriors", "Ace Jokers", "Diamond Knights", "Jack Attack", "Duvedodoz Stars", "Ace of Clubs",
    "Card Crusaders", "Flush Dealers", "Four Kings", "Kingdom of Diamonds"};
// clang-format on

std::string NameOfPlayer(Id id) {
  // Id 0 becomes "YOU" and id 7 becomes "Player7".
  return id == player ? "YOU" : fmt::format("Player{}", id.Value);
}

template <class T = void>
Task<T> Refused() {
  // The error is set before the task is handed out, so whoever awaits it gets the GuildsError at
  // once, as if the server had refused.
  const base::TaskSource<T> refusal;
  refusal.TrySetError(std::make_exception_ptr(GuildsError(GuildsResultCode::YSTRA_GUILDS_RESULT_CODE_ERROR)));
  return refusal.GetTask();
}

TeamResourceRequest RequestOf(Id id, Id user, int32_t progress) {
  return {.RequestId = id,
          .RequestingCoreUserId = user,
          .RequestingUserName = fmt::format("Player{}", user.Value),
          .AmountTarget = helpsAskedFor,
          .AmountProgress = progress,
          .RequestDate = base::Clock::UtcNow()};
}

// Invents one entry of the feed. A roll of 0 gives a coin request, 1 a season pass entry, and 2, 3
// or 4 a notification, so about three entries in five are notifications.
TeamFeedActivity CreateActivity(Id id, IRandom& random, const IDuvedodozUsers& users) {
  const Id user{random.Next(0, 5)};
  TeamFeedActivity activity{id, user, users.User(user).Name};
  const int32_t kind = random.Next(5);
  if (kind == 0) {
    TeamResourceRequest request = RequestOf(id, user, random.Next(0, 6));
    // Either nothing or the whole target has been claimed, with the latter about one time in
    // three. There are no partly claimed requests.
    request.AmountClaimed = random.Next(3) == 0 ? helpsAskedFor : 0;
    request.RequestDate = request.RequestDate.AddDays(-random.Next(0, 1));
    activity.Kind = TeamFeedActivityCoinRequest{request};
  } else if (kind == 1) {
    activity.Kind = TeamFeedActivitySeasonPass{};
  } else {
    // The index drawn below must stay within this list, so a new operation needs the bound 4
    // raised with it.
    constexpr std::array operations{KICKED, REMOVED, ADDED, OWNERSHIP_CHANGED};
    activity.Kind = TeamFeedActivityNotification{operations[static_cast<size_t>(base::SharedRandom().Next(4))], 100};
  }
  return activity;
}

}  // namespace

// The parameter is written base::Id because inside the class plain Id names the member assigned
// here.
MockTeam::MockTeam(base::Id id) {
  Id = id;
  Description = fmt::format("Join if you're crazy about {} bubblegum!",
                            base::SharedRandom().Next(2) == 1 ? "raspberry" : "strawberry");
}

// Returns the team itself, like the other With methods, so that calls can be chained.
MockTeam& MockTeam::WithName(std::string name) {
  Name = std::move(name);
  return *this;
}

MockTeam& MockTeam::WithIcon(int32_t icon) {
  Icon = icon;
  return *this;
}

// Keeps the count and score in step with the members: levels 10, 20 and 30 give a count of 3 and a
// score of 60. Setting Members directly would leave both stale.
MockTeam& MockTeam::WithMembers(std::vector<TeamMember> members) {
  Members = std::move(members);
  MemberCount = static_cast<int32_t>(Members.size());
  // Reset first, so that a second call does not add to the score of the former members.
  Score = 0;
  for (const TeamMember& member : Members) Score += member.Level;
  return *this;
}

// The saved data is read through the persister, which therefore has to be initialised before it.
// Nothing reaches the disk, and each mock begins with default values.
MockTeamService::MockTeamService()
    : persister(std::make_shared<framework::DataPersisterWithDefaultValues>(
          std::make_shared<framework::InMemoryDataPersister>())),
      saved(framework::Persisted<CurrentTeamUserData>(*persister)) {}

// This list is more than the suggestions: Team, TeamMember and CurrentPlayerTeam search it as
// well. A new list thus also changes which team the player is in.
MockTeamService& MockTeamService::WithSuggestedTeams(Teams suggested) {
  teams = std::move(suggested);
  return *this;
}

MockTeamService& MockTeamService::WithTeamFeed(TeamFeed feed) {
  teamFeed = std::move(feed);
  return *this;
}

// A player found in no team counts as a plain member, so callers get a role in either case.
TeamMemberRole MockTeamService::CurrentPlayerRole() const {
  const std::optional<teams::TeamMember> member = TeamMember(player);
  return member ? member->Role : TeamMemberRole::Member;
}

DuvedodozUser MockTeamService::DuvedodozUser(Id id) const {
  return {id, fmt::format("Player {}", id.Value), 99};
}

// The refresh flag has no effect, as there is no cached copy to renew. An unknown id gives a
// finished task holding null, not an error.
Task<TeamPtr> MockTeamService::Team(Id id, bool /*forceRefresh*/) {
  const auto found = std::ranges::find(teams, id, &teams::Team::Id);
  return base::FromResult(found == teams.end() ? nullptr : *found);
}

// The same id can occur in several invented teams, since they all number their members from the
// same low ids. The first team in the list wins.
std::optional<TeamMember> MockTeamService::TeamMember(Id id) const {
  for (const TeamPtr& team : teams) {
    // Member is dereferenced only after HasMember has confirmed the id.
    if (team->HasMember(id)) return *team->Member(id);
  }
  return {};
}

// Searches in the same order as TeamMember, so the team and the role reported for the player
// belong together. Null means that no listed team holds id 0.
TeamPtr MockTeamService::CurrentPlayerTeam() const {
  const auto found = std::ranges::find_if(teams, [](const TeamPtr& team) { return team->HasMember(player); });
  return found == teams.end() ? nullptr : *found;
}

// Clear HasInternetConnection to see how a screen copes with a refusal. The other lookups do not
// consult it.
Task<ITeamService::Teams> MockTeamService::FetchSuggestedTeams() {
  return HasInternetConnection ? base::FromResult(teams) : Refused<Teams>();
}

Task<TeamPtr> MockTeamService::Refuse() {
  return Refused<TeamPtr>();
}

MockTeamResourceRequestService& MockTeamResourceRequestService::WithRequests(Requests given) {
  requests = std::move(given);
  return *this;
}

// Replaces whatever WithRequests had set with ten invented requests.
MockTeamResourceRequestService& MockTeamResourceRequestService::WithMockedRequests(IRandom& random) {
  requests.clear();
  int64_t id = random.Next(1, 3);
  while (requests.size() < 10) {
    // Each id is at least one above the last, which keeps them unique for RequestById while
    // leaving gaps. Starting at 2 with steps of 3 and 5, the ids run 5, 10 and so on.
    id += random.Next(1, 8);
    const Id user{random.Next(0, 3)};
    TeamResourceRequest request = RequestOf({id}, user, random.Next(6));
    request.AmountClaimed = random.Next(2) == 0 ? helpsAskedFor : 0;
    request.RequestDate = request.RequestDate.AddDays(-random.Next(2));
    // Adding one turns a draw of 0 or 1 into status 1 or 2, so the status with the value 0 does
    // not occur.
    request.Status = static_cast<RequestStatus>(random.Next(2) + 1);
    requests.push_back(request);
  }
  return *this;
}

// Never empty, despite its type: an unknown id yields a made-up request from Player1 with one of
// five helps given. Accept depends on this when it dereferences the result.
std::optional<TeamResourceRequest> MockTeamResourceRequestService::RequestById(Id requestId) const {
  const auto found = std::ranges::find(requests, requestId, &TeamResourceRequest::RequestId);
  return found == requests.end() ? RequestOf({0}, {1}, 1) : *found;
}

Task<> MockTeamResourceRequestService::Accept(Id requestId, const OnAccepted& onAccepted) const {
  // The callback runs before Accept returns and the stored request stays as it was. Progress has
  // to be changed by the test itself.
  if (onAccepted) onAccepted(*RequestById(requestId));
  return {};
}

DuvedodozUser MockDuvedodozUsers::User(Id id) const {
  return {id, NameOfPlayer(id), 999};
}

namespace TeamServiceMocksFactory {

std::unique_ptr<MockTeamService> CreateMockTeamService(IRandom& random, TeamMemberRole role,
                                                       const IDuvedodozUsers& users, int32_t messageCount) {
  auto service = std::make_unique<MockTeamService>();
  // Teams are drawn before the feed from the same random source. Swapping the two lines would
  // change both for a given seed.
  service->WithSuggestedTeams(CreateSuggestedTeams(20, random, role));
  service->WithTeamFeed(CreateTeamFeed(messageCount, random, users));
  return service;
}

// Team ids are the indices from 0 to count - 1. The role is only passed on and affects the teams
// that contain the player.
ITeamService::Teams CreateSuggestedTeams(int32_t count, IRandom& random, TeamMemberRole role) {
  ITeamService::Teams teams;
  for (int32_t index = 0; index < count; ++index) {
    const auto team = std::make_shared<MockTeam>(Id{index});
    // Wraps around when more teams are wanted than there are names. Some names also occur twice in
    // the list, so tell teams apart by id.
    team->WithName(teamNames[static_cast<size_t>(index) % teamNames.size()]).WithIcon(random.Next(0, 4));
    team->WithMembers(GenerateMembers(random, role));
    teams.push_back(team);
  }
  return teams;
}

// Numbers the members without gaps from first onwards. With first at 0 the player is among them;
// with first at 1 and a count of 3 the ids are 1, 2 and 3 and the player is not in the team.
std::vector<TeamMember> GenerateMembers(IRandom& random, TeamMemberRole role) {
  const int32_t first = random.Next(0, 2);
  const int32_t count = random.Next(1, 50);
  // Only a wish for Owner, in a team that holds the player, makes id 0 the owner. Otherwise the
  // draw starts at 1, and any other role passed in leaves the player a plain member.
  const int32_t owner = role == TeamMemberRole::Owner && first == 0 ? 0 : random.Next(1, count);
  std::vector<TeamMember> members;
  for (int32_t id = first; id < first + count; ++id) {
    members.push_back(
        {{id}, NameOfPlayer({id}), random.Next(0, 500), id == owner ? TeamMemberRole::Owner : TeamMemberRole::Member});
  }
  return members;
}

// Activity ids follow the index, so they are unique within one feed but repeat between feeds. A
// count of 0 gives an empty feed.
TeamFeed CreateTeamFeed(int32_t messageCount, IRandom& random, const IDuvedodozUsers& users) {
  TeamFeed feed;
  for (int32_t index = 0; index < messageCount; ++index)
    feed.Activities.push_back(CreateActivity({index}, random, users));
  return feed;
}

}  // namespace TeamServiceMocksFactory
}  // namespace teams
