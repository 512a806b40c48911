/*
 * Turns the cup file into a plan with dates and makes up the rivals in its stages. Find matches
 * the id with the caller's activities and reads the stages relative to the first day of the
 * occurrence. Standings draws a group from a seed, lets its tokens grow with the time, adds the
 * player and sorts. Since no rival is stored, the number and order of the random draws must not
 * depend on the time.
 */
#include "stand_ins/server/cup/cup_plan.h"

#include <algorithm>
#include <cmath>
#include <numeric>

#include "base/believable.h"
#include "base/digest.h"
#include "base/random.h"
#include "stand_ins/server/activities.h"
#include "stand_ins/server/population.h"

namespace stand_ins {
namespace {

using base::DateTime;
using base::JsonValue;

constexpr char fileName[] = "cup.json";
constexpr char activityType[] = "RavUriroTournament";
constexpr int64_t tokensOfAWin = 130;
// Of the best rival's tokens.
constexpr double weakestShare = 0.1;
// Chance moves a rival's result up or down by at most this share.
constexpr double luckShare = 0.02;

int32_t NumberOf(const JsonValue& member) {
  const int64_t number = member.AsInteger();
  if (number < 0 || number > base::greatestAmount) {
    throw base::FormatError(std::string(fileName) + ": " + member.ToString() + " is out of range");
  }
  return static_cast<int32_t>(number);
}

// An id is the position in the file from 1, which leaves 0 free for being out. The first match is
// taken, so names have to be unique.
int64_t IdOfStage(const JsonValue& file, const JsonValue& name) {
  int64_t id = 0;
  for (const JsonValue& stage : file["stages"].Items()) {
    ++id;
    if (stage["name"].AsText() == name.AsText()) return id;
  }
  throw base::FormatError(std::string(fileName) + " has no stage " + name.AsText());
}

// With 12 passing in a group of 20, ranks 1 to 12 go on and 13 to 20 get the second chance. A rank
// that no transition covers is out, and so is everyone after a stage without `next`.
std::vector<CupTransition> TransitionsOf(const JsonValue& file, const JsonValue& stage) {
  if (stage["next"].IsNull()) return {};
  const int32_t passing = NumberOf(stage["passing"]);
  std::vector<CupTransition> transitions{{1, passing, IdOfStage(file, stage["next"])}};
  if (!stage["secondChance"].IsNull()) {
    transitions.push_back({passing + 1, NumberOf(file["groupSize"]), IdOfStage(file, stage["secondChance"])});
  }
  return transitions;
}

PlannedStage ReadStage(const JsonValue& file, const JsonValue& stage, DateTime firstDay) {
  const auto moment = [firstDay](const JsonValue& day, const JsonValue& hour) {
    // Days count from 1, so day 1 adds nothing to the first day and day 2 adds one.
    return firstDay.AddDays(NumberOf(day) - 1).AddHours(NumberOf(hour));
  };
  const PlannedStage read{.id = IdOfStage(file, stage["name"]),
                          .name = stage["name"].AsText(),
                          .start = moment(stage["days"][0], file["opensAtHour"]),
                          .end = moment(stage["days"][1], file["closesAtHour"]),
                          .isEntryPoint = !stage["entryPoint"].IsNull() && stage["entryPoint"].AsBool(),
                          .bestRival = NumberOf(stage["bestRival"]),
                          .transitions = TransitionsOf(file, stage)};
  // A circle would move a player on for ever.
  if (std::ranges::any_of(read.transitions, [&](const CupTransition& each) { return each.nextStageId <= read.id; })) {
    throw base::FormatError(std::string(fileName) + ": " + read.name + " leads backwards");
  }
  return read;
}

// They come a win at a time, at moments that chance has spread over the stage.
int64_t TokensSoFar(int64_t atTheEnd, double elapsedShare, base::IRandom& random) {
  const int64_t wins = std::max<int64_t>(1, atTheEnd / tokensOfAWin);
  int64_t winsSoFar = 0;
  for (int64_t win = 0; win < wins; ++win) {
    // A number is drawn for each win whatever the time, and a win once counted stays counted as
    // the share grows. A negative share gives none. Of 1000 tokens, which make 7 wins, 3 wins give
    // 1000 * 3 / 7 = 428.
    if (random.NextDouble() < elapsedShare) ++winsSoFar;
  }
  return atTheEnd * winsSoFar / wins;
}

std::vector<CupScore> Rivals(const PlannedStage& stage, int32_t count, DateTime now, base::Random random) {
  std::vector<size_t> people(Population().size());
  std::iota(people.begin(), people.end(), 0);
  base::ShuffleForward(people, random);

  const double elapsedShare = (now - stage.start).TotalSeconds() / (stage.end - stage.start).TotalSeconds();
  std::vector<CupScore> rivals;
  for (int32_t index = 0; index < count; ++index) {
    // Among 19 rivals, index 0 gets a share of 0.1, index 9 gets 0.55 and index 18 gets 1. The
    // `max` avoids a division by 0 when there is a single rival.
    const double strength = std::lerp(weakestShare, 1.0, index / std::max(1.0, count - 1.0));
    const double luck = std::lerp(-luckShare, luckShare, random.NextDouble());
    const auto atTheEnd = static_cast<int64_t>(stage.bestRival * (strength + luck));
    const Person& person = Population().at(people.at(static_cast<size_t>(index)));
    rivals.push_back({person.coreUserId, TokensSoFar(atTheEnd, elapsedShare, random)});
  }
  return rivals;
}

}  // namespace

std::optional<CupPlan> CupPlan::Find(const Request& request, const std::string& id) {
  const std::vector<ListedActivity> activities = ListActivities(request);
  const auto activity = std::ranges::find(activities, id, &ListedActivity::id);
  if (activity == activities.end() || activity->type != activityType) return {};

  const JsonValue file = JsonValue::Parse(request.files.Read(fileName).value_or(""), fileName);
  CupPlan plan{.id = id, .occurrence = activity->occurrence, .groupSize = NumberOf(file["groupSize"])};
  for (const JsonValue& stage : file["stages"].Items()) {
    // Only the date of the start is used; the hours come from the file.
    plan.stages.push_back(ReadStage(file, stage, plan.occurrence.start.Date()));
  }
  return plan;
}

const PlannedStage* CupPlan::Stage(int64_t stageId) const {
  const auto found = std::ranges::find(stages, stageId, &PlannedStage::id);
  return found == stages.end() ? nullptr : &*found;
}

std::vector<CupScore> CupPlan::Standings(const PlannedStage& stage, std::optional<CupScore> player,
                                         DateTime now) const {
  // Neither the time nor the player is part of the seed, so everyone meets rivals from the same
  // shuffled people in a stage.
  const base::Random random(SeedOf(base::StableHash(id), stage.id));
  std::vector<CupScore> group = Rivals(stage, player ? groupSize - 1 : groupSize, now, random);
  // A tie goes to the player, but not before they have played.
  if (player) group.insert(player->tokens > 0 ? group.begin() : group.end(), *player);
  // The sort has to be stable, because the place of insertion above is what settles a tie.
  std::ranges::stable_sort(group, std::greater(), &CupScore::tokens);
  return group;
}

}  // namespace stand_ins
