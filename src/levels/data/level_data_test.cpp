/*
 * Checks how levels are read and written again, how card definitions are made and changed, and
 * which JSON is refused. Most level checks go through Read, which passes an id of 0 and fails the
 * test if no level comes back.
 */
#include "levels/data/level_data.h"

#include <gmock/gmock.h>

#include "base/errors.h"
#include "levels/data/level_lightweight_info.h"
#include "rules/cards/regular_card.h"

namespace levels {
namespace {

LevelData Read(std::string_view json) {
  return LevelData::FromJson(json, "test", 0, LevelDifficulty::Hard).value();
}

TEST(LevelData, ReadsShortKeysAndPrefersLongOnes) {
  const LevelData level = Read(R"({"uniqueId": 9, "Tableau": [
    {"i": 1, "Layer": 2, "l": 3, "p": {"x": 4}, "d": {"t": 31, "ad": [{"t": 0, "bmb_t": 7}]}},
    {"i": 2, "l": 1}, {"i": 2, "l": 5}]})");
  // The first reading still holds three cards. ToJson merges the two with id 2, so the copy has
  // two, and the later one's layer 5 wins.
  const LevelData copy = Read(level.ToJson());
  ASSERT_EQ(copy.Tableau.size(), 2u);
  EXPECT_EQ(copy.Tableau[0].Layer, 2);
  EXPECT_EQ(copy.Tableau[0].Position.x, 4);
  EXPECT_EQ(copy.Tableau[0].Definition.addons.at(0).turnsToExplode, 7);
  EXPECT_EQ(copy.Tableau[1].Layer, 5);
  EXPECT_EQ(level.LevelId(), 0);
  // Type 31 sets the sign bit of the lower word, so this also shows that the sign doesn't spread
  // into the upper word: 2147483648 is 2 to the 31st.
  EXPECT_EQ(LevelLightweightInfo::Of(level).cardTypesUsed.ValueAsLong(), 2147483648u);
}

TEST(LevelData, RefusesNullWhereANumberMustStand) {
  EXPECT_THROW(Read(R"({"SeedValue": null})"), base::JsonError);
  EXPECT_THROW(Read(R"({"Tableau": [3]})"), base::JsonError);
  EXPECT_FALSE(LevelData::FromJson("null", "test", 0, LevelDifficulty::Hard));
}

TEST(CardDefinition, IsMadeFromACardInPlay) {
  const rules::RegularCard faceDown({}, {rules::CardRank::K, rules::CardSuit::Clubs});
  EXPECT_EQ(ToCardDefinition(faceDown).ToString(), "RegularCard K of Clubs, Force Face Up");
}

TEST(CardDefinition, APartOfTheAdditionalDataIsReplaced) {
  CardDefinition card{.additionalData = 0x123};
  // The answer is the whole old value, not just the middle hex digit that changes from 2 to 5.
  EXPECT_EQ(card.UpdateCardDefinitionWithAdditionalData(5, 1), 0x123);
  EXPECT_EQ(card.additionalData, 0x153);
}

}  // namespace
}  // namespace levels
