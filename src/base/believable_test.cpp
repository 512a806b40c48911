/*
 * Tries the plausibility rules on a small record, once through JSON and once directly on an
 * object. The record's member names are picked so that different rules apply to them, and a type
 * derived from it shows that limits are inherited.
 */
#include "base/believable.h"

#include <gmock/gmock.h>

#include "base/errors.h"
#include "base/json.h"
#include "base/time.h"

namespace base {
namespace {

using testing::HasSubstr;
using testing::ThrowsMessage;

struct Contest {
  static void Describe(Describing<Contest>& type) {
    type.FIELD(score).FIELD(idleCount).FIELD(eventID).FIELD(startLevelOrdinal).FIELD(endSeconds).FIELD(start);
    type.FIELD(share).FIELD(rivals).FIELD(stages);
  }

  int32_t score = 0;
  // Begins with the letters "id" but has no such word, so the ordinary bound applies, unlike for
  // eventID.
  int32_t idleCount = 0;
  int32_t eventID = 0;
  int32_t startLevelOrdinal = 0;
  int64_t endSeconds = 0;
  DateTime start;
  float share = 0;
  // The defaults of rivals and stages lie within their limits, since RequireBelievable also checks
  // members that no JSON has set.
  int32_t rivals = 5;
  std::vector<int32_t> stages{1};
};
LIMITS(Contest, {"rivals", 1, 20}, {"stages", 1, 9, false});

// Declares no limits of its own; those of Contest must be found through the derivation.
struct Final : Contest {
  static void Describe(Describing<Final>& type) { type.From<Contest>(); }
};

TEST(Believable, AMembersNameAndLimitsSayWhatIsRead) {
  // Left is read, right is refused, mostly just across a bound. 25000001 is above greatestAmount
  // but passes as an ordinal, while 2147483647 is above the two billion allowed there.
  const std::pair<const char*, const char*> believedAndNot[] = {
      {R"({"score": -10000000})", R"({"score": -10000001})"},
      {R"({"eventID": 2147483647})", R"({"idleCount": 2147483647})"},
      {R"({"startLevelOrdinal": 25000001})", R"({"startLevelOrdinal": 2147483647})"},
      {R"({"endSeconds": 253402300799})", R"({"endSeconds": "9000000000000000"})"},
      {R"({"start": {"ticks": 3155378975999999999}})", R"({"start": {"ticks": -1}})"},
      {R"({"share": 1e7})", R"({"share": 1e30})"},
      {R"({"rivals": 20})", R"({"rivals": 0})"},
      {R"({"stages": [1, 9]})", R"({"stages": [1, 10]})"},
      {R"({"stages": [1]})", R"({"stages": [ ]})"}};
  for (const auto& [believed, refused] : believedAndNot) {
    EXPECT_NO_THROW(FromJson<Final>(believed)) << believed;
    EXPECT_THROW(FromJson<Final>(refused), JsonError) << refused;
  }
}

TEST(Believable, ARefusedValueIsNamedAndNeverStored) {
  Contest contest;
  const auto read = [&contest](const char* json) { ReadJson(TypeOf<Contest>(), &contest, json, savedJson, "a.json"); };
  EXPECT_THAT([&] { read("{\n\"rivals\": 21}"); },
              ThrowsMessage<JsonError>(HasSubstr("a.json, line 2: expected a number from 1 to 20, but found 21")));
  EXPECT_THROW(read(R"({"stages": []})"), JsonError);
  // After both failed reads the record still equals a fresh one, so neither 21 nor the empty list
  // got in.
  EXPECT_TRUE(Equal(contest, Contest()));

  // Set in code, so no reader has seen the 10. The 3 passes and the 10 is what gets named.
  contest.stages = {3, 10};
  EXPECT_THAT([&] { RequireBelievable(TypeOf<Contest>(), &contest); },
              ThrowsMessage<InvalidDataError>(HasSubstr("from 1 to 9 in stages")));
}

}  // namespace
}  // namespace base
