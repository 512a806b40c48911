/*
 * Compares the text, culture and digest functions with fixed results. The text cases aim at edges:
 * rounding, overflow, broken UTF-8 and placeholders inside values. The culture cases cover
 * separators, signs and letters that differ by language.
 */
#include "base/text.h"

#include <gmock/gmock.h>

#include "base/culture.h"
#include "base/digest.h"
#include "base/time.h"

namespace base {
namespace {

TEST(Text, NumbersHaveNoCulture) {
  EXPECT_EQ(TextOf(0.1f), "0.1");
  // Widening keeps the float's rounding error, which 15 digits show and 7 hide.
  EXPECT_EQ(TextOf(double{0.1f}), "0.100000001490116");
  EXPECT_EQ(TextOf(60.0), "60");
  EXPECT_EQ(TextOf(1e20), "1E+20");
  EXPECT_EQ(ParseInt32(" +12 "), 12);
  // The last one is a single step above the largest int32_t.
  for (const char* text : {"", "+-1", "1x", "2147483648"}) EXPECT_FALSE(ParseInt32(text)) << text;
}

TEST(Text, FillingNeverLooksAtTheValues) {
  // The "{name}" that comes from a value stays, as does {x}, which has no value.
  EXPECT_EQ(Fill("{0} beat {name} {x}}", {{"0", "{name}"}, {"name", "Ada"}}), "{name} beat Ada {x}}");
}

TEST(Text, LimitsCountUnitsAndSpareCharacters) {
  // One unit each for a and é and two for the last character; a limit of 3 therefore leaves only
  // "aé".
  EXPECT_EQ(UnitCount("aé\U0001F36C"), 4u);
  EXPECT_EQ(CutToUnits("aé\U0001F36C", 3), "aé");
  // An overlong pair and a sequence cut short by the end give one replacement each.
  EXPECT_EQ(ToUnits("\xC0\xAF\xE2\x82"), u"\uFFFD\uFFFD");
}

TEST(Culture, ShapesWhatPlayersRead) {
  EXPECT_EQ(Culture::Get("en-US").Grouped(1234567), "1,234,567");
  EXPECT_EQ(Culture::Get("de-DE").Number(12.40, 2), "12,4");
  EXPECT_EQ(Culture::Get("en-US").DollarPrice(199), "$1.99");
  EXPECT_EQ(Culture::Get("de-DE").DollarPrice(123450), "1.234,50 $");
  EXPECT_EQ(Culture::Get("en-US").Number(100, 1), "100");
  EXPECT_EQ(Culture::Get("en-US").DateAndTime(DateTime::Of(2024, 5, 1, 13, 45, 10)), "5/1/2024 1:45:10 PM");
  EXPECT_EQ(Culture::Get("tr-TR").ToUpper("i"), "İ");
  EXPECT_LT(Culture::Get("de-DE").Compare("ä", "B"), 0);
  EXPECT_EQ(Culture::Find("xx-YY"), nullptr);
}

TEST(Culture, CountersCanReadTheirOwnLabels) {
  for (const char* name : {"en-US", "fr-FR", "sv-SE", "ar-EG", "hi-IN"}) {
    const Culture& culture = Culture::Get(name);
    // Grouped and ParseGrouped must agree on separator, minus sign and digits in each of these
    // cultures.
    EXPECT_EQ(culture.ParseGrouped(culture.Grouped(-1234567)), -1234567) << name;
  }
}

TEST(Digest, GivesTheKnownValues) {
  EXPECT_EQ(Md5Pairs("1559595546"), "50-60-3F-C4-64-AB-CC-BE-3B-22-7D-65-39-98-94-8E");
  EXPECT_EQ(Sha256("abc"), "ba7816bf8f01cfea414140de5dae2223b00361a396177a9cb410ff61f20015ad");
  EXPECT_EQ(StableHash(""), 757602046);
  EXPECT_EQ(StableHash("abc"), -320589142);
  EXPECT_EQ(Fnv1("a"), 0x050c5d7eu);
  EXPECT_THAT(NewGuid(), testing::MatchesRegex("[0-9a-f]{8}(-[0-9a-f]{4}){3}-[0-9a-f]{12}"));
}

}  // namespace
}  // namespace base
