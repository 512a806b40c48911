// The cup's four methods. All that is stored of a player is the stage that they stand in, and their tokens in each.

#include <fmt/core.h>

#include <algorithm>

#include "base/digest.h"
#include "stand_ins/server/cup/cup_plan.h"

namespace stand_ins {
namespace {

using base::JsonValue;

// The numbers are sent as resultCode. NotInTheCup is for a player without a stored place,
// NoFurtherStage for one who is out, and NotInTheGroup for one who stands in another stage than
// the one they post to.
enum class Result {
  Ok = 0,
  CupNotFound = -1,
  StageNotFound = -3,
  StageClosed = -4,
  NoFurtherStage = -5,
  NotInTheCup = -8,
  NotInTheGroup = -9,
  PostFailed = -10,
  InvalidParameters = -11,
  StageNotStarted = -12,
};

// The stage id of one who is out.
constexpr int64_t out = 0;

// The caller's way through one cup.
class Entry {
 public:
  // Making an Entry can write: it may set a player who has joined back to an earlier stage, even
  // for a call that only reads. It holds references, so the request and the cup must outlive it.
  Entry(const Request& request, const CupPlan& cup) : request(request), cup(cup) {
    request.database.Execute(
        "CREATE TABLE IF NOT EXISTS cup_places (user INTEGER, cup TEXT, stage INTEGER, PRIMARY KEY (user, cup))");
    request.database.Execute(
        "CREATE TABLE IF NOT EXISTS cup_scores (user INTEGER, cup TEXT, stage INTEGER, tokens INTEGER, "
        "PRIMARY KEY (user, cup, stage))");
    if (StageId()) GoBackToTheStageThatIsOn();
  }

  // None before they have joined.
  std::optional<int64_t> StageId() const {
    const auto row =
        request.database.First("SELECT stage FROM cup_places WHERE user = ? AND cup = ?", {request.coreUserId, cup.id});
    return row ? std::optional(row->front().Integer()) : std::nullopt;
  }

  // None in a stage that they have never reached.
  std::optional<CupScore> ScoreIn(const PlannedStage& stage) const {
    const auto row = request.database.First("SELECT tokens FROM cup_scores WHERE user = ? AND cup = ? AND stage = ?",
                                            {request.coreUserId, cup.id, stage.id});
    return row ? std::optional(CupScore{request.coreUserId, row->front().Integer()}) : std::nullopt;
  }

  std::vector<CupScore> GroupIn(const PlannedStage& stage) const {
    return cup.Standings(stage, ScoreIn(stage), request.Now());
  }

  // Lets a newcomer in, then follows the results of ended stages until one is still open or the
  // player is out, so a single call can pass several stages. The loop ends because ReadStage
  // refuses transitions to the same or an earlier stage, and because the cup has no stage with the
  // id `out`.
  void JoinOrMoveOn() {
    if (!StageId()) Enter(FirstOpenEntryPoint());
    const PlannedStage* stage = cup.Stage(*StageId());
    while (stage && stage->HasEndedAt(request.Now())) {
      Enter(StageAfter(*stage));
      stage = cup.Stage(*StageId());
    }
  }

  // A total that comes late takes nothing back.
  void RaiseScore(const PlannedStage& stage, int64_t tokens) {
    // This changes nothing unless Enter has made the row before. After 219 tokens, a post of 100
    // leaves 219.
    request.database.Execute("UPDATE cup_scores SET tokens = max(tokens, ?) WHERE user = ? AND cup = ? AND stage = ?",
                             {tokens, request.coreUserId, cup.id, stage.id});
  }

 private:
  // A date that was ahead may have led them on, or out, before a stage was over. The tokens of later stages stay: if it
  // is the present date that is wrong, they lead the player on again to where they were.
  void GoBackToTheStageThatIsOn() {
    // Walks the way again from the first stage with a score row, which Enter makes even for 0
    // tokens. If a date ahead has moved a player from stage 1 to 2 and the date is then back
    // within stage 1, the walk stops at stage 1 at once and the player is put there again.
    const int64_t place = *StageId();
    const auto hasPlayed = [this](const PlannedStage& stage) { return ScoreIn(stage).has_value(); };
    const auto first = std::ranges::find_if(cup.stages, hasPlayed);
    const PlannedStage* stage = first == cup.stages.end() ? nullptr : &*first;
    while (stage && stage->HasEndedAt(request.Now())) {
      const PlannedStage* next = cup.Stage(StageAfter(*stage));
      // Tokens in the next stage count only once that stage has begun by the present date.
      // Otherwise those won under a later date would hide the result of the stage that has just
      // ended.
      const bool hasPlayedOn = next && next->start <= request.Now() && ScoreIn(*next).value_or(CupScore()).tokens > 0;
      // Its result may still have to be shown.
      if (place != out && place <= stage->id && !hasPlayedOn) break;
      // Reached when the player is out, had already gone past this stage, or has tokens in the
      // next one.
      stage = next;
    }
    // Without a stage the results lead out of the cup, and the stored place is left as it is.
    if (stage && stage->id != place) Enter(stage->id);
  }

  // An entry point that hasn't begun counts as open too, so whoever joins between two of them
  // waits in the later one.
  int64_t FirstOpenEntryPoint() const {
    for (const PlannedStage& stage : cup.stages) {
      if (stage.isEntryPoint && !stage.HasEndedAt(request.Now())) return stage.id;
    }
    return out;
  }

  int64_t StageAfter(const PlannedStage& stage) const {
    const std::vector<CupScore> group = GroupIn(stage);
    // For a player who isn't in the group, `find` gives the end, and the rank is one more than the
    // group's size: 21 in a group of 20, which is past a second chance that ends at rank 20.
    const auto rank = std::ranges::find(group, request.coreUserId, &CupScore::coreUserId) - group.begin() + 1;
    for (const CupTransition& transition : stage.transitions) {
      if (transition.first <= rank && rank <= transition.last) return transition.nextStageId;
    }
    return out;
  }

  // The place is overwritten, as there is one for each user and cup, but tokens from an earlier
  // visit to the stage are kept. Being out gets no score row, so the walk back never starts from
  // it.
  void Enter(int64_t stageId) {
    const std::vector<SqlValue> place{request.coreUserId, cup.id, stageId};
    request.database.Execute("INSERT OR REPLACE INTO cup_places VALUES (?, ?, ?)", place);
    if (stageId != out) request.database.Execute("INSERT OR IGNORE INTO cup_scores VALUES (?, ?, ?, 0)", place);
  }

  const Request& request;
  const CupPlan& cup;
};

JsonValue ToJson(const CupTransition& transition, const CupPlan& cup) {
  // The stage is there to dereference: IdOfStage has thrown for a name that the file lacks.
  const PlannedStage& next = *cup.Stage(transition.nextStageId);
  JsonValue position = JsonValue::Object();
  position.Set("initial", transition.first);
  position.Set("end", transition.last);
  JsonValue json = JsonValue::Object();
  json.Set("name", next.name);
  json.Set("nextStageId", next.id);
  json.Set("nextStageStartDate", next.start.ToUnixMilliseconds());
  json.Set("position", position);
  return json;
}

JsonValue ToJson(const PlannedStage& stage, const CupPlan& cup) {
  JsonValue transitions = JsonValue::Array();
  for (const CupTransition& transition : stage.transitions) transitions.Append(ToJson(transition, cup));
  JsonValue json = JsonValue::Object();
  json.Set("id", stage.id);
  json.Set("name", stage.name);
  json.Set("startDate", stage.start.ToUnixMilliseconds());
  json.Set("endDate", stage.end.ToUnixMilliseconds());
  json.Set("entryPoint", stage.isEntryPoint);
  json.Set("isFinal", stage.transitions.empty());
  json.Set("transitions", transitions);
  return json;
}

JsonValue ToJson(const CupPlan& cup) {
  JsonValue stages = JsonValue::Array();
  for (const PlannedStage& stage : cup.stages) stages.Append(ToJson(stage, cup));
  JsonValue json = JsonValue::Object();
  json.Set("id", cup.id);
  json.Set("startDate", cup.occurrence.start.ToUnixMilliseconds());
  json.Set("endDate", cup.occurrence.end.ToUnixMilliseconds());
  json.Set("stages", stages);
  return json;
}

// Ranks are positions in the sorted group, so equal scores get different ranks. StageAfter counts
// in the same way, and the rank shown is therefore the one that decides who goes on.
JsonValue LeaderboardOf(const CupPlan& cup, const PlannedStage& stage, const Entry& entry) {
  JsonValue scores = JsonValue::Array();
  int32_t rank = 0;
  for (const CupScore& each : entry.GroupIn(stage)) {
    JsonValue score = JsonValue::Object();
    score.Set("scorerId", each.coreUserId);
    score.Set("score", each.tokens);
    score.Set("rank", ++rank);
    scores.Append(std::move(score));
  }
  JsonValue json = JsonValue::Object();
  json.Set("id", cup.id + "_" + stage.name);
  json.Set("rankedScores", scores);
  return json;
}

JsonValue Answer(Result code, const Request& request) {
  JsonValue result = JsonValue::Object();
  result.Set("resultCode", static_cast<int32_t>(code));
  JsonValue answer = JsonValue::Object();
  answer.Set("result", result);
  answer.Set("serverTimeSeconds", request.Now().ToUnixSeconds());
  return answer;
}

JsonValue WhereTheCallerStands(const Request& request, const CupPlan& cup) {
  const Entry entry(request, cup);
  const std::optional<int64_t> stageId = entry.StageId();
  const PlannedStage* stage = cup.Stage(stageId.value_or(out));
  // Stage ids begin at 1, so both a missing place and `out` give a null stage. Only the stored
  // place tells the two apart.
  const Result withoutAStage = stageId ? Result::NoFurtherStage : Result::NotInTheCup;

  JsonValue answer = Answer(stage ? Result::Ok : withoutAStage, request);
  // The plan goes out with each of the three codes, also to one who hasn't joined or is out.
  answer.Set("tournament", ToJson(cup));
  if (stage) {
    answer.Set("currentStage", ToJson(*stage, cup));
    answer.Set("leaderboard", LeaderboardOf(cup, *stage, entry));
  }
  return answer;
}

// Throws if nobody is signed in, but returns nothing for an unknown cup, which the methods answer
// with CupNotFound.
std::optional<CupPlan> CupOf(const Request& request) {
  if (request.coreUserId == 0) throw RpcError(RpcError::unknownPlayer, "Nobody is signed in");
  return CupPlan::Find(request, request.params[0]["tournamentId"].AsText());
}

bool HasTheRightChecksum(const Request& request) {
  const JsonValue& post = request.params[0];
  // The parts are joined without separators and in this order, with the session key first. The
  // sender has to build the same text, or the post is refused.
  const std::string text =
      fmt::format("{}{}{}{}{}{}", request.sessionKey, post["tournamentId"].AsText(), post["scorerId"].AsInteger(),
                  post["stageId"].AsInteger(), post["stageName"].AsText(), post["score"].AsInteger());
  return post["checksum"].AsText() == base::Sha256(text);
}

// The request itself is checked first and the stored state after it; the first check that fails
// decides the code. The Entry is made only once the stage is known, since making it can write.
Result Post(const Request& request, const CupPlan& cup) {
  const JsonValue& post = request.params[0];
  const int64_t tokens = post["score"].AsInteger();
  if (post["scorerId"].AsInteger() != request.coreUserId || tokens < 0) return Result::InvalidParameters;
  if (!HasTheRightChecksum(request)) return Result::PostFailed;

  const PlannedStage* stage = cup.Stage(post["stageId"].AsInteger());
  if (!stage || stage->name != post["stageName"].AsText()) return Result::StageNotFound;
  Entry entry(request, cup);
  if (!entry.StageId()) return Result::NotInTheCup;
  // One who hasn't been moved on still stands in the ended stage, so a late post for it passes
  // here and gets StageClosed below.
  if (entry.StageId() != stage->id) return Result::NotInTheGroup;
  if (request.Now() < stage->start) return Result::StageNotStarted;
  if (stage->HasEndedAt(request.Now())) return Result::StageClosed;

  entry.RaiseScore(*stage, tokens);
  return Result::Ok;
}

}  // namespace

// It never moves the player: the game reads the final rank in an ended stage from this.
SERVER_METHOD("OstrelRavuriroApi.get") {
  const std::optional<CupPlan> cup = CupOf(request);
  return cup ? WhereTheCallerStands(request, *cup) : Answer(Result::CupNotFound, request);
}

// Moves the player first. The answer then comes from a second Entry, which reads the new place
// from the database.
SERVER_METHOD("OstrelRavuriroApi.getOrAssign") {
  const std::optional<CupPlan> cup = CupOf(request);
  if (!cup) return Answer(Result::CupNotFound, request);
  Entry(request, *cup).JoinOrMoveOn();
  return WhereTheCallerStands(request, *cup);
}

SERVER_METHOD("OstrelRavuriroApi.postScore") {
  const std::optional<CupPlan> cup = CupOf(request);
  return Answer(cup ? Post(request, *cup) : Result::CupNotFound, request);
}

// Takes the last stage in the file and needs no place in the cup: for a player who has never
// reached that stage, the whole group is made up.
SERVER_METHOD("OstrelRavuriroApi.getFinalStageLeaderboard") {
  const std::optional<CupPlan> cup = CupOf(request);
  if (!cup) return Answer(Result::CupNotFound, request);
  if (cup->stages.empty()) return Answer(Result::StageNotFound, request);
  JsonValue answer = Answer(Result::Ok, request);
  answer.Set("leaderboard", LeaderboardOf(*cup, cup->stages.back(), Entry(request, *cup)));
  return answer;
}

}  // namespace stand_ins
