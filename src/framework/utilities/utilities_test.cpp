/*
 * Pins down the edge cases of the utilities: fuzzy scores, version parsing, sequence helpers, enum
 * caches and localized placeholders. Scores and the shuffled deck are compared exactly, so a
 * changed scoring constant or random sequence fails here. The tests share no state and can run in
 * any order.
 */
#include "framework/localized_string.h"
#include "framework/testing/assertions.h"
#include "framework/utilities/camel_humps_fuzzy.h"
#include "framework/utilities/enum_cache.h"
#include "framework/utilities/sequences.h"
#include "framework/utilities/strings.h"
#include "framework/utilities/version.h"

namespace framework {
namespace {

using testing::ElementsAre;
using testing::Key;
using testing::Pair;

// Declared out of order on purpose of the sorting test: by value it is Plum, Fig, Pear, by name
// Fig, Pear, Plum.
ENUM(Fruit, Pear = 2, Plum = 0, Fig = 1);

TEST(FuzzyNames, ScoreHumpsAboveMiddles) {
  // The first row adds 15.5 for the a and 7.5 for the b, of which 6 are for adjacency. In the
  // fourth, the skipped x takes away all 1.5 that the a earns, which leaves the 7.5 of the b.
  const char* cases[][3] = {{"ab", "ab", "Score=23, Hits=[0,1]"},
                            {"AB", "ActionBar", "Score=22.5, Hits=[0,6]"},
                            {"a b", "ActionBar", "Score=26.5, Hits=[0,6]"},
                            {"ab", "xab", "Score=7.5, Hits=[1,2]"},
                            {"mq", "Core.MenuQueue", "Score=17, Hits=[5,9]"},
                            {" *.", "x", "Score=0, Hits=[]"},
                            {"ba", "ab", "No match"},
                            {"", "", "No match"}};
  for (const auto& each : cases) EXPECT_EQ(CamelHumpsFuzzy::Match(each[0], each[1]).ToString(), each[2]) << each[0];
  // The three names that begin with "ab" tie at 23, so length puts "ab" first and ordinal order
  // puts "abc" before "abd".
  EXPECT_THAT(CamelHumpsFuzzy::Search({"xab", "abd", "ba", "abc", "ab"}, "ab"),
              ElementsAre(Key("ab"), Key("abc"), Key("abd"), Key("xab")));
}

TEST(Versions, AreFoundInsideATextAndOrderedByNumber) {
  // "7.1" has too few groups, so the search goes on; the fourth number of the next one is dropped.
  EXPECT_EQ(Version::Parse("build 7.1 v1.10.0.4").ToString(), "1.10.0");
  // As text, "1.10" would come before "1.9".
  EXPECT_EQ(Version::Parse("1.10.0").CompareTo({1, 9, 9}), 1);
  EXPECT_FAILS(Version::Parse("1.2"), base::FormatError, "Invalid version format:1.2");
  EXPECT_THROW(Version::Parse(" "), base::ArgumentError);
  EXPECT_THROW(Version::Parse("1.2.99999999999"), base::OverflowError);
  for (const char* text : {"1.2", "1.2.3.4"}) EXPECT_TRUE(VersionValidator::IsValidVersion(text)) << text;
  for (const char* text : {"1", "1.2.3.4.5", "v1.2", "1.2 ", "1.2.", ""})
    EXPECT_FALSE(VersionValidator::IsValidVersion(text)) << text;
}

TEST(Sequences, AnswerAtTheirEdges) {
  int repeating = 1;
  EXPECT_TRUE(AreAllElementsSame(std::vector{5, 5}, repeating) && repeating == 5);
  // The 5 left by the line above must be reset to the default.
  EXPECT_TRUE(!AreAllElementsSame(std::vector{5, 6, 5}, repeating) && repeating == 0);
  EXPECT_EQ(IndexOf(Concat(std::vector{1, 2}, 2), 2), 1);
  std::vector<int> empty;
  EXPECT_EQ(RemoveLastIfAny(empty) + RandomElement(empty), 0);
  EXPECT_FAILS(RemoveLast(empty), base::InvalidOperationError, "Cannot remove element from empty list");
  // With all weights 0 nothing can be picked, and the last element is the answer.
  EXPECT_EQ(RandomElement(std::vector{1, 2, 3}, base::SharedRandom(), [](int) { return 0; }), 3);

  const std::vector<std::pair<int, int>> twice{{1, 10}, {1, 20}};
  EXPECT_THAT(ToDictionary(twice, ToDictionaryOptions::OverrideAndKeepFirst), ElementsAre(Pair(1, 10)));
  EXPECT_THAT(ToDictionary(twice, ToDictionaryOptions::OverrideAndKeepLast), ElementsAre(Pair(1, 20)));
  EXPECT_THROW(ToDictionary(twice), base::DuplicateKeyError);
  EXPECT_EQ(ToJsonArrayString(std::vector{1, 2}, [](int number) { return std::to_string(number); }), "[1,2]");
}

TEST(Sequences, ShuffleAsLevelsHaveAlwaysBeenDealt) {
  std::vector deck{0, 1, 2, 3, 4, 5, 6, 7, 8, 9};
  base::Random random(42);
  Shuffle(deck, random);
  // This order belongs to seed 42. Another way of shuffling, however fair, would deal existing
  // seeds differently.
  EXPECT_THAT(deck, ElementsAre(6, 8, 3, 5, 2, 0, 7, 9, 4, 1));
}

TEST(EnumCaches, SortValuesAndNamesEachByThemselves) {
  EXPECT_THAT(EnumCache::GetValues<Fruit>(), ElementsAre(Fruit::Plum, Fruit::Fig, Fruit::Pear));
  EXPECT_THAT(EnumCache::GetNames<Fruit>(), ElementsAre("Fig", "Pear", "Plum"));
  EXPECT_THROW(EnumCache::ToStringCached(static_cast<Fruit>(3)), base::KeyNotFoundError);
}

TEST(LocalizedStrings, CheckTheTextAndNeverTheValues) {
  const LocalizedString both{"K", "{a} and {b}"};
  // The "{b}" put in for a is not replaced in its turn, although b has a value too.
  EXPECT_EQ(both.WithParameters({{"a", "{b}"}, {"b", ":-{"}}).Value, "{b} and :-{");
  EXPECT_EQ((LocalizedString{"K", "{0}/{1}"}.WithReplacedPlaceholders("{1}", 5).Value), "{1}/5");
  // A text without placeholders accepts arguments it has no use for.
  EXPECT_EQ((LocalizedString{"K", "plain"}.WithParameters({{"a", 1}}).Value), "plain");
  EXPECT_FAILS(both.WithParameters({{"a", 1}}), base::ArgumentError,
               "All arguments was not provided for K={a} and {b}");
  // As many arguments as placeholders, but x fits none; the message shows the text with a already
  // filled in.
  EXPECT_FAILS(both.WithParameters({{"a", 1}, {"x", 2}}), base::ArgumentError,
               "Not all arguments was converted for K=1 and {b}, supplied arguments was a','x");
}

}  // namespace
}  // namespace framework
