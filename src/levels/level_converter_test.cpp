/*
 * Builds small levels card by card and checks the layout, seed, stock pile and special cards that
 * LevelConverter makes of them. Put adds a card to the fixture's level, and Layout and Convert run
 * the converter on what is there so far. Expected indices are places in the order of ids, not in
 * the order of the Put calls.
 */
#include "levels/level_converter.h"

#include <gmock/gmock.h>

#include "engine_support/testing/game_fixture.h"
#include "player_data/settings/simulator_settings.h"

namespace levels {
namespace {

using rules::CardType;
using rules::SpecialCard;
using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::Not;

struct LevelConverterTest : engine_support::GameTest {
  // The reference is good until the next Put, which may move the cards in the vector.
  CardData& Put(int32_t id, float x, float z, int32_t layer, CardDefinition definition = {}) {
    return level.Tableau.emplace_back(CardData{{x, 0, z}, 0, std::move(definition), layer, id});
  }
  rules::TableauLayout Layout() const { return LevelConverter::CreateLayoutFrom(level); }
  rules::DuvedodozLevelData Convert(int32_t stockPileChange = 0) const {
    return LevelConverter::Convert(level, Settings::Simulator().Shared(), 1, stockPileChange);
  }

  LevelData level = LevelData::CreateNew("Test\n", 7);
};

// Sorted by id, the cards get the indices 0 to 4, and their layers 5, 9, 1, 1, 9 become 1, 2, 0,
// 0, 2. Card 20 merely touches card 30 and still covers it.
TEST_F(LevelConverterTest, EveryHigherCardThatOverlapsCovers) {
  Put(30, 0, 0, 1);
  Put(20, 6.25f, 0, 9);
  Put(10, 1, 1, 5);
  Put(40, 0, 1, 1);
  Put(50, 40, 0, 9);
  const rules::TableauLayout layout = Layout();
  EXPECT_THAT(layout[2].Above, ElementsAre(0, 1));
  EXPECT_THAT(layout[0].Below, ElementsAre(2, 3));
  EXPECT_THAT(layout[4].Below, IsEmpty());
  EXPECT_EQ(layout[0].Layer, 1);
  EXPECT_EQ(layout[1].Layer, 2);
}

// The turn brings the upper right corner to about (4.89, 2.23), inside card 1, which starts at x
// 4.775. The lower left corner goes to (-4.89, -2.23), under card 2, which starts at z 0.125. A
// counterclockwise turn would swap the result.
TEST_F(LevelConverterTest, ACardTurnsClockwise) {
  Put(0, 0, 0, 0).Rotation = 30;
  Put(1, 7.9f, 4.5f, 1);
  Put(2, -7.9f, 4.5f, 1);
  EXPECT_THAT(Layout()[0].Above, ElementsAre(1));
}

// Card 1 reaches from x 0.875 to 7.125, so it crosses the gate without holding the gate's centre
// at the origin.
TEST_F(LevelConverterTest, OnlyCornersAndCentresCount) {
  Put(0, 0, 0, 0, {.type = CardType::HoldSlotGateCard, .additionalData = 1});
  Put(1, 4, 2.2f, 1);
  Put(2, -11, 2.2f, 1);
  EXPECT_THAT(Layout()[0].Above, ElementsAre(2));
}

// Card 0 is covered by card 1, so the two penalty cards go onto cards 1 and 2. Card 1 has layer 1,
// which puts its empty slot on layer 2.
TEST_F(LevelConverterTest, PenaltyCardsGetEmptySlotsOverTheFirstUncoveredCards) {
  Put(0, 0, 0, 0, CardDefinition::CreateMultiLockCardWithBomb(true, 5, 2, {}));
  Put(1, 0, 1, 1);
  Put(2, 20, 0, 0);
  const rules::TableauLayout layout = Layout();
  ASSERT_EQ(layout.size(), 5u);
  EXPECT_EQ(layout[3].SlotDefinition.Type, CardType::EmptySlot);
  EXPECT_EQ(layout[3].Layer, 2);
  EXPECT_THAT(layout[3].Below, ElementsAre(1));
  EXPECT_THAT(layout[2].Above, ElementsAre(4));
}

TEST_F(LevelConverterTest, ALevelThatMakesNoSenseIsRefusedByName) {
  const auto isRefused =
      testing::ThrowsMessage<base::InvalidDataError>(HasSubstr("Level \"Test\" (7) cannot be played"));
  // The level has no cards yet, which is the first reason for refusal.
  EXPECT_THAT([&] { Layout(); }, isRefused);
  for (const CardDefinition& card :
       {CardDefinition::CreateMultiLockCardWithBomb(true, 5, INT32_MAX, {}),
        CardDefinition{.type = static_cast<CardType>(99)}, CardDefinition{.addons = {{AddonType::LinkedCard}}}}) {
    Put(0, 0, 0, 0, card);
    EXPECT_THAT([&] { Layout(); }, isRefused);
  }
}

TEST_F(LevelConverterTest, TheSeedIsTheLevelsOrTheClocksAndThePileHasACard) {
  Put(0, 0, 0, 0);
  const int32_t first = Convert().Seed;
  // One tick further, the seed taken from the clock is one higher.
  base::Clock::Advance(base::TimeSpan{1});
  EXPECT_EQ(Convert().Seed, first + 1);
  level.SetSeed(5);
  EXPECT_EQ(Convert().Seed, 5);
  EXPECT_EQ(Convert(-100).StockPileSizeAfterFirstDraw, 1);
}

TEST_F(LevelConverterTest, AMysteryCardHidesOnlyWhatThePlayerHasPassed) {
  const auto available = [](int32_t ordinal) {
    return LevelConverter::GetGameFeatures(ordinal, rules::LevelType::Regular).availableSpecialCards;
  };
  EXPECT_THAT(available(51), Not(Contains(SpecialCard::ColorBombCard)));
  EXPECT_THAT(available(52), Contains(SpecialCard::ColorBombCard));
  // Level 999 is past the limits in the settings, so what remains is the exclusion for bonus
  // levels.
  EXPECT_THAT(LevelConverter::GetGameFeatures(999, rules::LevelType::Bonus).specialCardsExclusions,
              ElementsAre(SpecialCard::HoldSlotSquatterCard));
}

}  // namespace
}  // namespace levels
