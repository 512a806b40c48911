/*
 * Answers what players may see of each other: full profiles, short faces with name and level, and
 * the player's own change of name. Each lookup tries the made-up people first and then the stored
 * records, and leaves out ids that belong to neither. A made-up person's times are worked out
 * backwards from the moment of the request, while a real player's profile is taken from the
 * sections that their game has saved.
 */
#include "stand_ins/server/profiles.h"

#include <algorithm>
#include <array>

#include "base/text.h"
#include "stand_ins/server/players.h"
#include "stand_ins/server/population.h"
#include "stand_ins/server/server.h"
#include "stand_ins/server/teams/teams.h"

namespace stand_ins {
namespace {

using base::JsonValue;

constexpr char customizationSection[] = "playerCustomizationDataDto";
// Measured by UnitCount, and 20 itself is still allowed.
constexpr size_t longestName = 20;
constexpr int32_t nameAccepted = 1;
constexpr int32_t nameRefused = 3;
constexpr int64_t secondsOfAWeek = 7 * 24 * 3600;

// A word that begins with one of these is rude too.
constexpr std::array rudeWords{"arsch", "asshole", "bastard", "bitch",   "fuck", "idiot",
                               "loser", "moron",   "nazi",    "scheiss", "shit", "stupid"};

// With default Crowns and a time of 0 this is also the answer for somebody who never took part, so
// the game gets the same members either way.
JsonValue StarStatistics(const Crowns& crowns, int64_t lastParticipation) {
  JsonValue statistics = JsonValue::Object();
  statistics.Set("totalNumberOfCrowns", crowns.total);
  statistics.Set("maxNumberOfCrowns", crowns.mostAtOnce);
  statistics.Set("gotACrownOnLastTournament", crowns.wonLastTime);
  statistics.Set("highestRankedTournament", crowns.bestRank);
  statistics.Set("lastParticipationTimestampSeconds", lastParticipation);
  return statistics;
}

JsonValue RunningTournament(const Crowns& crowns, int64_t now) {
  // Weeks are counted from 1970, which began on a Thursday, so each starts on a Thursday at
  // midnight UTC. At second 1000000 the tournament runs from 604800 to 1209600.
  const int64_t start = now - now % secondsOfAWeek;
  JsonValue tournament = JsonValue::Object();
  tournament.Set("endOfContentTournamentStartSecond", start);
  tournament.Set("endOfContentTournamentEndSecond", start + secondsOfAWeek);
  tournament.Set("crownsWon", crowns.current);
  tournament.Set("rank", crowns.rank);
  return tournament;
}

JsonValue ProfileOf(const Person& person, int64_t now) {
  JsonValue customization = JsonValue::Object();
  customization.Set("name", person.name);
  customization.Set("avatarId", person.avatarId);
  customization.Set("selectedCardBackId", person.selectedCardBack);
  JsonValue cardBacks = JsonValue::Array();
  for (const int64_t cardBack : person.cardBacks) cardBacks.Append(cardBack);

  // The idle time is fixed, so this moves along with the clock and the person never seems to have
  // left for good.
  const int64_t lastActive = now - person.idleSeconds;
  JsonValue profile = JsonValue::Object();
  profile.Set("playerCustomizationData", customization);
  profile.Set("unlockedCardBackItemTypeIds", cardBacks);
  profile.Set("lastTimeActiveTimestampSeconds", lastActive);
  profile.Set("starTournamentUserStats",
              person.crowns ? StarStatistics(*person.crowns, lastActive) : StarStatistics({}, 0));
  // Idle times reach up to 20 days. Whoever was away for a week or longer can't have played in the
  // tournament of this week, so they get no standing in it.
  if (person.crowns && person.idleSeconds < secondsOfAWeek) {
    profile.Set("endOfContentUserData", RunningTournament(*person.crowns, now));
  }
  return profile;
}

// Only they themselves ever ask, and they know their card backs better.
JsonValue ProfileOfARealPlayer(const JsonValue& record, int64_t now) {
  const JsonValue& statistics = record["starTournamentUserStatsDto"];
  JsonValue profile = JsonValue::Object();
  profile.Set("playerCustomizationData", record[customizationSection]);
  profile.Set("lastTimeActiveTimestampSeconds", now);
  // A player whose game has sent no statistics gets zeros, just like a made-up person without
  // crowns.
  profile.Set("starTournamentUserStats", statistics.IsNull() ? StarStatistics({}, 0) : statistics);
  profile.Set("endOfContentUserData", record["endOfContentUserDataDto"]);
  return profile;
}

}  // namespace

std::optional<PublicFace> FaceOf(Database& database, int64_t coreUserId) {
  if (const Person* person = FindPerson(coreUserId)) return PublicFace{person->name, person->levelIndex};
  Players players(database);
  // RecordOf throws for an unknown player, so this check is what turns them into an empty answer.
  if (!players.Knows(coreUserId)) return {};
  const JsonValue name = players.RecordOf(coreUserId)[customizationSection]["name"];
  // LevelOf counts from 1 and a face from 0, hence the 1 taken off. A name that is missing or not
  // a text becomes an empty one.
  return PublicFace{name.GetKind() == JsonValue::Kind::Text ? name.AsText() : "", players.LevelOf(coreUserId) - 1};
}

bool IsRude(std::string_view text) {
  std::string letters = base::ToLower(text);
  // All but a to z becomes a space, so digits, signs and accented letters end a word.
  // "You-Idiots!" falls into "you" and "idiots", and the second begins with "idiot".
  std::ranges::replace_if(letters, [](char each) { return each < 'a' || each > 'z'; }, ' ');
  return std::ranges::any_of(base::Split(letters, ' '), [](const std::string& word) {
    // Only the beginning of a word is compared, so that a name like Ignazio passes although "nazi"
    // is in the middle of it.
    return std::ranges::any_of(rudeWords, [&](const char* rude) { return word.starts_with(rude); });
  });
}

SERVER_METHOD("OstrelPlayerProfileApi.getPlayerProfiles") {
  const int64_t now = request.Now().ToUnixSeconds();
  Players players(request.database);
  Teams teams(request);
  JsonValue profiles = JsonValue::Array();
  for (const JsonValue& asked : request.params[0].Items()) {
    const int64_t id = asked.AsInteger();
    const Person* person = FindPerson(id);
    // One unknown id doesn't spoil the whole request. The answer may be shorter than the list that
    // was asked for, so each profile carries its own id.
    if (!person && !players.Knows(id)) continue;

    JsonValue profile = person ? ProfileOf(*person, now) : ProfileOfARealPlayer(players.RecordOf(id), now);
    profile.Set("coreUserId", id);
    profile.Set("serverTimestampSeconds", now);
    // Membership is asked of Teams for real and made-up players alike. Without a team, both
    // members are left out.
    if (const std::optional<Member> member = teams.MembershipOf(id)) {
      profile.Set("teamId", member->teamId);
      profile.Set("teamName", teams.Find(member->teamId)->name);
    }
    profiles.Append(std::move(profile));
  }
  return profiles;
}

SERVER_METHOD("OstrelExtendedTeamsApi.getTeamMembersFromCuids") {
  JsonValue members = JsonValue::Array();
  for (const JsonValue& id : request.params[0].Items()) {
    const std::optional<PublicFace> face = FaceOf(request.database, id.AsInteger());
    if (!face) continue;
    JsonValue member = JsonValue::Object();
    member.Set("coreUserId", id);
    // This is the index from 0, not the level that LevelOf counts from 1.
    member.Set("level", face->levelIndex);
    member.Set("ostrelName", face->name);
    members.Append(std::move(member));
  }
  return members;
}

SERVER_METHOD("OstrelAllPlayerDataApi.updatePlayerName") {
  const std::string& name = request.params[0].AsText();
  // The three tests stop at the first that fails. A refused name is a normal answer with its own
  // code, not an RpcError, and nothing is written.
  const bool isAcceptable = !base::IsBlank(name) && base::UnitCount(name) <= longestName && !IsRude(name);
  if (isAcceptable) {
    Players players(request.database);
    // Update replaces a section whole, so the stored one is read first and only its name changed.
    // Sending the name alone would lose the avatar and the card back.
    JsonValue customization = players.RecordOf(request.coreUserId)[customizationSection];
    // Nothing was saved in this section yet, as with a record fresh from Create.
    if (customization.IsNull()) customization = JsonValue::Object();
    customization.Set("name", name);
    JsonValue sections = JsonValue::Object();
    sections.Set(customizationSection, customization);
    players.Update(request.coreUserId, sections);
  }
  JsonValue answer = JsonValue::Object();
  answer.Set("resultCodeId", isAcceptable ? nameAccepted : nameRefused);
  return answer;
}

}  // namespace stand_ins
