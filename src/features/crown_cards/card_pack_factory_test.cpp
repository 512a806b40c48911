/*
 * Tests the factory against a small economy of three sets with eight cards each and a record that
 * the tests change directly. The factory holds references to the settings and its callbacks read
 * the fixture, so a change made in a test counts from the next draw. Random packs are checked over
 * many draws, for their sizes, their weights and the pace of guaranteed special cards. Drawn cards
 * are not put into the record, so a new card stays new from one draw to the next.
 */
#include "features/crown_cards/card_pack_factory.h"

#include <gmock/gmock.h>

#include <set>

#include "economy/settings/economy_settings.h"

namespace crown_cards {
namespace {

using Card = CollectionsCardsData;

// Set 0 is open, set 1 locked and set 2 special.
class CrownPacks : public testing::Test {
 protected:
  CrownPacks() {
    for (const int32_t eventId : {0, 0, 7}) {
      // Positions 0 to 4 are commons and 5 to 7 rares, in every set.
      economy.collectionsRewardSettings.push_back(
          {.unlockLevel = 28, .cardRarity = {1, 1, 1, 1, 1, 2, 2, 3}, .specialEventId = eventId});
      record.setsData.push_back({.totalCardsInCollection = 8});
    }
    settings.packSizeMinMax = {3, 5};
    settings.collectedWeight = 1;
    settings.nonCollectedWeight = 3;
    // Packs of two never have a rare card, packs of three always do, and packs of four do half the
    // time.
    settings.percentagesOfRareCards = {0, 0, 100, 50, 100};
  }

  static int64_t Count(const CollectionsCardPack& pack, bool (*test)(const Card&)) {
    return std::ranges::count_if(pack.cardsPack, test);
  }
  int64_t NewSpecialCardsInTheNextPack() {
    return Count(*factory.GetPack(2), [](const Card& card) { return card.setIndex == 2 && card.isNew; });
  }

  economy::EconomySettings economy;
  economy::CollectionsSettings& settings = economy.collectionsSettings;
  DaradEvezsSpecialEventSettings special;
  CollectionsUserData record;
  // The fixed seed makes each run draw the same packs.
  base::Random random{5};
  CollectionsCardPackFactory factory{
      {.record = [this]() -> CollectionsUserData& { return record; },
       .hasUnlocked = [](int32_t set) { return set != 1; },
       .isSpecialSetActive = [this](int32_t set) { return set == 2 && special.enabled; }},
      economy,
      special,
      random};
};

TEST_F(CrownPacks, ALevelsPackHoldsDifferentCardsOfOpenNormalSets) {
  // The event is on and would fill every slot of an item's pack, which shows that a level's pack
  // ignores it.
  special.enabled = true;
  special.specialCardChance = 1;
  std::set<size_t> sizes;
  for (int draw = 0; draw < 200; ++draw) {
    const CollectionsCardPack pack = *factory.GetPack();
    std::set<int32_t> positions;
    for (const Card& card : pack.cardsPack) {
      EXPECT_EQ(card.setIndex, 0);
      positions.insert(card.positionIndex);
    }
    EXPECT_EQ(positions.size(), pack.cardsPack.size());
    EXPECT_EQ(pack.rarity, std::ranges::max(pack.cardsPack, {}, &Card::rarity).rarity);
    sizes.insert(positions.size());
  }
  EXPECT_THAT(sizes, testing::ElementsAre(3, 4, 5));
}

TEST_F(CrownPacks, ACardIsAsLikelyAsItsWeight) {
  settings.packSizeMinMax = {1, 1};
  settings.rarityWeight = {2, 5};
  record.setsData[0].cardsData = {{0, 0, 1}};
  std::vector<int> drawn(8);
  for (int draw = 0; draw < 26'000; ++draw) ++drawn[factory.GetPack()->cardsPack[0].positionIndex];
  // Position 0 is owned and weighs 1 + 2 * 1 = 3, a new common 3 + 2 * 1 = 5 and a new card of
  // rarity 2 weighs 3 + 5 * 2 = 13. Rarity 3 lies beyond the table and stays at 3. The sum is 52,
  // so 26,000 draws give 500 for each unit of weight.
  const int weights[] = {3, 5, 5, 5, 5, 13, 13, 3};
  for (size_t position = 0; position < 8; ++position) EXPECT_NEAR(drawn[position], weights[position] * 500, 200);
}

TEST_F(CrownPacks, AnItemsPackHasAtMostOneRareCardAndIsShorterWhereCardsRunOut) {
  const auto isRare = [](const Card& card) { return card.rarity >= 2; };
  for (int draw = 0; draw < 50; ++draw) {
    EXPECT_EQ(Count(*factory.GetPack(2), isRare), 0);
    EXPECT_EQ(Count(*factory.GetPack(3), isRare), 1);
  }
  EXPECT_EQ(factory.GetPack(4)->cardsPack.size(), 4u);
  // The table has five entries, and the number of cards must be below that.
  EXPECT_FALSE(factory.GetPack(5));

  // This cuts off the rares. The pack of three still sets one slot aside for a rare card, so only
  // two commons come.
  record.setsData[0].totalCardsInCollection = 5;
  EXPECT_EQ(factory.GetPack(3)->cardsPack.size(), 2u);
}

TEST_F(CrownPacks, ANewSpecialCardComesFirstAndThenAfterSoManyPacksWithout) {
  special.enabled = true;
  special.packsUntilGuaranteedNewSpecialCard = 2;
  // Leaves position 7 as the only new special card.
  for (int32_t position = 0; position < 7; ++position) record.setsData[2].cardsData.push_back({2, position, 1});
  std::vector<int64_t> news;
  for (int draw = 0; draw < 7; ++draw) news.push_back(NewSpecialCardsInTheNextPack());
  // The guarantee sets the count to 0, the next two packs raise it to 1 and 2, and at 2 the
  // guarantee is due again.
  EXPECT_THAT(news, testing::ElementsAre(1, 0, 0, 1, 0, 0, 1));

  // The set is complete now, so even a count of 9 forces no special card into the pack.
  record.setsData[2].cardsData.push_back({2, 7, 3});
  record.packsWithoutNewSpecialCard = 9;
  EXPECT_EQ(Count(*factory.GetPack(2), [](const Card& card) { return card.setIndex == 2; }), 0);
}

TEST_F(CrownPacks, APredefinedPackHoldsWhatIsListedWithNewCardsFirst) {
  settings.cardCollectionPositions = {{29, {204, 108, 101, 100}}};
  record.setsData[0].cardsData = {{0, 0, 1}};
  EXPECT_FALSE(factory.GetPredefinedPack(0));
  // 108 is position 7 of set 0 and 204 is position 3 of set 1. Both 101 and 100 end up at position
  // 0, and a predefined pack may hold a card twice.
  EXPECT_THAT(factory.GetPredefinedPack(1)->cardsPack,
              testing::ElementsAre(Card{0, 7, 3, true}, Card{1, 3, 1, true}, Card{0, 0, 1}, Card{0, 0, 1}));

  // Index 28 is still within the phase but has no list, so there is no pack. At 29 the phase is
  // over and a random pack takes its place.
  record.predefinedPackIndex = 28;
  EXPECT_FALSE(factory.GetPredefinedPack());
  record.predefinedPackIndex = 29;
  EXPECT_TRUE(factory.GetPredefinedPack());
}

}  // namespace
}  // namespace crown_cards
