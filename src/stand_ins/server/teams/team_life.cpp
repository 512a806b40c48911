/*
 * Makes up what the invented members of a team have done since somebody last looked. CatchUp
 * counts the five-minute steps that have passed, and TeamLife goes through them from the oldest
 * on: an arrival may come, open requests get help, and now and then there is a piece of news.
 * Results are stored through Teams, Feed and CoinRequests under the time of their step. At the end
 * livedUntilMs moves forward, so another call at the same moment does nothing. People found in the
 * population are mates; other members count as real players.
 */
#include "stand_ins/server/teams/team_life.h"

#include <algorithm>

#include "base/random.h"
#include "stand_ins/server/population.h"
#include "stand_ins/server/teams/coin_requests.h"
#include "stand_ins/server/teams/feed.h"
#include "stand_ins/server/teams/teams.h"

namespace stand_ins {
namespace {

using base::JsonValue;

constexpr int64_t minute = 60'000;
constexpr int64_t hour = 60 * minute;
constexpr int64_t day = 24 * hour;

// Steps are counted on the clock itself and not from the team's founding, so step 10 is the same
// moment for all teams.
constexpr int64_t stepLength = 5 * minute;
// One of so many steps brings news, which makes about ten a day.
constexpr int32_t stepsPerNews = 29;
// At most 2,016 steps are lived through at once; older ones are skipped.
constexpr int64_t longestCatchUp = 7 * day;
// Of a team without a player: short, since a list shows many, but a newcomer finds something in the feed.
constexpr int64_t longestCatchUpOfOthers = 2 * day;

// The first comes at once and the last 38 hours after the founding.
constexpr int32_t arrivalsAfterFounding = 20;
constexpr int64_t timeBetweenArrivals = 2 * hour;
// Mates come and go between these sizes, so that a seat stays free. A team that is full from the start stays so.
constexpr int32_t fewestToLeave = 21;
// At this size one more may join, which leaves one seat free.
constexpr int32_t mostToJoin = Teams::mostMembers - 2;

constexpr int32_t helpsAskedFor = 5;
constexpr int64_t timeToFillAPlayersRequest = 100 * minute;
// Slow enough to leave the player a turn.
constexpr int64_t timeToFillAMatesRequest = 15 * hour;

constexpr int32_t milestoneLevel = 100;

// One run through the missed steps of one team, made for a single call of LiveThrough.
class TeamLife {
 public:
  // The team is moved in before the feed and the requests are made, as they need its id. They read
  // it through this->team, because the parameter is empty by then. Without a file of achievements
  // the list is empty.
  TeamLife(Teams& teams, Team team, const Request& request)
      : teams(teams),
        team(std::move(team)),
        feed(request.database, this->team.id),
        coinRequests(request.database, this->team.id),
        achievements(JsonValue::Parse(request.files.Read("team_achievements.json").value_or("[]"))) {}

  void LiveThrough(int64_t firstStep, int64_t lastStep) {
    // This clears up the requests of other teams as well.
    coinRequests.ForgetSettled(lastStep * stepLength);
    for (const CoinRequest& request : coinRequests.Recent(firstStep * stepLength)) {
      if (request.claimed == 0) openRequests.push_back(request);
    }
    for (int64_t step = firstStep; step <= lastStep; ++step) Live(step);
    // The end of the last step and not the present, so that the rest of an unfinished step isn't
    // lost. Update also stores the arrivals counted on the way.
    team.livedUntilMs = lastStep * stepLength;
    teams.Update(team);
  }

 private:
  void Live(int64_t step) {
    // What happens in this step is dated with it, though it is made up later.
    now = step * stepLength;
    if (IsArrivalDue()) WelcomeAnArrival();
    // This comes before the news, which may add to the list. A new request gets its first look in
    // the next step.
    for (CoinRequest& request : openRequests) Attend(request);
    std::erase_if(openRequests,
                  [this](const auto& request) { return request.claimed > 0 || request.IsExpiredAt(now); });

    // The 29 steps of a block share a seed and so draw the same number, which fits just one of
    // them. If steps 58 to 86 draw 4, the news comes in step 62. It makes no difference how many
    // calls the block is spread over.
    base::Random random(SeedOf(team.id, step / stepsPerNews));
    if (random.Next(stepsPerNews) == step % stepsPerNews) MakeNews(random);
  }

  bool IsArrivalDue() const {
    // Teams without a founding date get no arrivals. The third one, with 2 counted before it, is
    // due 4 hours after the founding.
    return team.foundedMs && team.arrivals < arrivalsAfterFounding &&
           now >= *team.foundedMs + team.arrivals * timeBetweenArrivals;
  }

  void WelcomeAnArrival() {
    base::Random random(SeedOf(team.id, now));
    // Counted even if nobody can join, or the same arrival would stay due in the steps that
    // follow.
    ++team.arrivals;
    SomebodyJoins(random);
  }

  void Attend(CoinRequest& request) {
    const bool isAMates = FindPerson(request.askerId) != nullptr;
    // Mates have no game to claim with, so it is done for them, and for the whole progress.
    if (isAMates && request.IsClaimableAt(now)) {
      request.claimed = request.Progress();
      return coinRequests.Save(request);
    }
    const int64_t timeToFill = isAMates ? timeToFillAMatesRequest : timeToFillAPlayersRequest;
    // Help is spread evenly. A player's request for 5 with 2 helpers gets its third 60 minutes
    // after it was made, since 100 * 3 / 5 is 60.
    const int64_t nextHelp = request.createdMs + timeToFill * (request.Progress() + 1) / request.target;
    if (request.Progress() >= request.target || now < nextHelp || now > request.createdMs + day) return;

    base::Random random(SeedOf(request.createdMs, request.Progress()));
    const auto helper = PickAMate(random, [&](const Person& mate) { return request.TakesHelpFrom(mate.coreUserId); });
    // In a small team everybody may have helped already; then the request just waits.
    if (!helper) return;
    request.helpers.push_back(helper->coreUserId);
    coinRequests.Save(request);
  }

  void MakeNews(base::Random& random) {
    // Out of 100, 35 ask, 7 buy the pass, 5 join, 5 leave, 2 reach the milestone and 46 achieve
    // something. When nobody fits, the news is dropped and not replaced by another kind.
    const int32_t percent = random.Next(100);
    if (percent < 35) return SomebodyAsks(random);
    if (percent < 42) return SomebodyBuysThePass(random);
    if (percent < 47) return SomebodyJoins(random);
    if (percent < 52) return SomebodyLeaves(random);
    if (percent < 54) return SomebodyReachesTheMilestone(random);
    SomebodyAchieves(random);
  }

  void SomebodyAsks(base::Random& random) {
    const auto asker = PickAMate(random, [&](const Person& mate) { return coinRequests.MayAsk(mate.coreUserId, now); });
    if (asker) openRequests.push_back(coinRequests.Ask(asker->coreUserId, helpsAskedFor, now));
  }

  void SomebodyBuysThePass(base::Random& random) {
    const auto buyer = PickAMate(
        random, [&](const Person& mate) { return !feed.Tells(Operation::BoughtSeasonPass, mate.coreUserId); });
    if (buyer) feed.Post({Operation::BoughtSeasonPass, buyer->coreUserId}, now);
  }

  void SomebodyReachesTheMilestone(base::Random& random) {
    const auto climber = PickAMate(random, [&](const Person& mate) {
      // The index counts from 0, so levels 100 to 109 qualify. The message says 100 for them all,
      // which lets PostOnceInALife recognise a repeat.
      const int32_t levelsBeyond = mate.levelIndex + 1 - milestoneLevel;
      return levelsBeyond >= 0 && levelsBeyond < 10;
    });
    if (!climber) return;
    Message message{Operation::ReachedLevel, climber->coreUserId};
    message.details.Set("operationLevel", milestoneLevel);
    feed.PostOnceInALife(message, now);
  }

  void SomebodyAchieves(base::Random& random) {
    const JsonValue* kind = Pick(achievements.Items(), random);
    if (!kind) return;
    const int64_t fromLevel = (*kind)["fromLevel"].AsInteger();
    const auto achiever = PickAMate(random, [&](const Person& mate) { return mate.levelIndex + 1 >= fromLevel; });
    if (!achiever) return;
    // PickAMate picks only people of the population, so FindPerson has an answer here.
    const JsonValue parameters = ParametersOf(*kind, *FindPerson(achiever->coreUserId), random);
    const Message news = Message::Posted((*kind)["post"].AsText(), parameters, achiever->coreUserId);
    // The member's presence counts and not its value. Other achievements may be told again once
    // the same message has left the feed.
    if (kind->Find("onceInALife")) {
      feed.PostOnceInALife(news, now);
    } else if (!feed.Tells(news)) {
      feed.Post(news, now);
    }
  }

  // A card back is one that their profile shows.
  static JsonValue ParametersOf(const JsonValue& kind, const Person& achiever, base::Random& random) {
    JsonValue parameters = JsonValue::Array();
    if (kind["post"].AsText() == "postCardBackUnlocked") {
      // This needs a profile with at least one card back.
      parameters.Append(achiever.cardBacks.back());
    } else if (const JsonValue* chosen = Pick(kind["oneOf"].Items(), random)) {
      // An entry of oneOf is a whole list of parameters, not a single one. If nothing is picked,
      // the list stays empty.
      parameters = *chosen;
    }
    return parameters;
  }

  void SomebodyJoins(base::Random& random) {
    if (std::ssize(teams.MembersOf(team.id)) > mostToJoin) return;
    const std::optional<int64_t> newcomer = FindANewcomer(random);
    if (!newcomer) return;
    // A poached mate leaves the old team first, so they aren't in two at once.
    if (const std::optional<Member> elsewhere = teams.MembershipOf(*newcomer)) teams.Leave(*elsewhere, now);
    teams.Admit(*newcomer, team.id, now);
  }

  // One without a team; when they have run out, one of another team. Nobody who was kicked comes back soon.
  std::optional<int64_t> FindANewcomer(base::Random& random) {
    const std::vector<Person>& people = Population();
    const auto start = static_cast<size_t>(random.Next(std::ssize(people)));
    std::optional<int64_t> poached;
    for (size_t offset = 0; offset < people.size(); ++offset) {
      // The search starts at a random person and goes round once: with 10 people and a start at 7,
      // it looks at 7, 8, 9 and then 0 to 6.
      const int64_t id = people[(start + offset) % people.size()].coreUserId;
      const std::optional<Member> member = teams.MembershipOf(id);
      // The first one who could be poached is remembered, and from then on only people without a
      // team matter. Owners and admins aren't poached, so no team loses its leaders this way.
      if (member && (poached || member->teamId == team.id || member->rank != Rank::Member)) continue;
      if (feed.Tells(Operation::Kicked, id)) continue;
      if (!member) return id;
      poached = id;
    }
    return poached;
  }

  void SomebodyLeaves(base::Random& random) {
    const int64_t size = std::ssize(teams.MembersOf(team.id));
    // A team of 22 can shrink to 21 and no further.
    if (size <= fewestToLeave || size == Teams::mostMembers) return;
    const auto leaver = PickAMate(random, [](const Person&) { return true; });
    // If the pick falls on an owner or admin, nobody leaves this time.
    if (leaver && leaver->rank == Rank::Member) teams.Leave(*leaver, now);
  }

  // Never a real player.
  std::optional<Member> PickAMate(base::Random& random, const std::function<bool(const Person&)>& fits) {
    std::vector<Member> mates = teams.MembersOf(team.id);
    std::erase_if(mates, [&](const Member& member) {
      const Person* person = FindPerson(member.coreUserId);
      return !person || !fits(*person);
    });
    const Member* mate = Pick(mates, random);
    // Copied, because the pointer leads into a list that ends with this method.
    return mate ? std::optional(*mate) : std::nullopt;
  }

  // An empty list gives null and draws no number.
  template <class T>
  static const T* Pick(const std::vector<T>& list, base::Random& random) {
    return list.empty() ? nullptr : &list[static_cast<size_t>(random.Next(std::ssize(list)))];
  }

  Teams& teams;
  Team team;
  Feed feed;
  CoinRequests coinRequests;
  JsonValue achievements;
  // Working copies that last for the whole run, so a change to one has to be saved as well.
  std::vector<CoinRequest> openRequests;
  int64_t now = 0;
};

// A clock that is set back by some days repeats nothing. But a date far ahead was wrong, and mustn't silence the team
// until it comes.
Team BringBack(Teams& teams, Team team, const Request& request) {
  // A team that is 3 days ahead is left alone and rests until the clock has caught up. One that is
  // 30 days ahead starts again from now.
  if (team.livedUntilMs <= request.nowMs + longestCatchUp) return team;
  team.livedUntilMs = request.nowMs;
  // Otherwise the arrivals would wait for the wrong date too.
  if (team.foundedMs) team.foundedMs = std::min(*team.foundedMs, request.nowMs);
  teams.Update(team);
  Feed(request.database, team.id).BringBack(request.nowMs);
  return team;
}

}  // namespace

void CatchUp(Teams& teams, int64_t teamId, const Request& request) {
  // The team must exist, or value() throws.
  const Team team = BringBack(teams, teams.Find(teamId).value(), request);
  const auto isAPlayer = [](const Member& member) { return !FindPerson(member.coreUserId); };
  const int64_t longest =
      std::ranges::any_of(teams.MembersOf(teamId), isAPlayer) ? longestCatchUp : longestCatchUpOfOthers;
  // The step at livedUntilMs has been lived, hence the 1. From 3,000,000, which is step 10, to
  // 3,700,000, which falls in step 12, steps 11 and 12 are due.
  const int64_t firstStep = std::max(team.livedUntilMs, request.nowMs - longest) / stepLength + 1;
  const int64_t lastStep = request.nowMs / stepLength;
  if (firstStep <= lastStep) TeamLife(teams, team, request).LiveThrough(firstStep, lastStep);
}

}  // namespace stand_ins
