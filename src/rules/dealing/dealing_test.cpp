/*
 * Tests dealing on small games: the order of returned values, the contents of mystery cards, and
 * rigged draws together with undo. Level and settings are changed before Deal or Start, because
 * the cards are made there.
 */
#include <gtest/gtest.h>

#include "rules/dealing/difficulty_management_module.h"
#include "rules/testing/test_game.h"

namespace rules {

namespace {

TEST(CardGenerator, TakesReturnedValuesAgainInTheirOrder) {
  TestGame game({}, "2H");
  CardGenerator& generator = game.Deal().CardGenerator();
  const Cards first = generator.CreateCards(CardType::RegularCard, 3);
  generator.ReturnToDeck(first);
  for (const CardPtr& card : first) EXPECT_EQ(Shown(generator.CreateCard(CardType::RegularCard)), Shown(card));
}

TEST(CardGenerator, HidesARegularCardWhenOnlyASecondSquatterCouldComeUp) {
  TestGame game({{.type = CardType::MysteryCard}, {.type = CardType::MysteryCard}}, "2H");
  game.level.GameFeatures.availableSpecialCards = {SpecialCard::HoldSlotSquatterCard};
  // The wildcard's weight of 0 rules it out, so the squatter is the only special card left to
  // draw. Once the first mystery card hides it, the second has to fall back on a regular card.
  game.level.GameFeatures.specialCardsWeights = {{SpecialCard::WildCard, 0}, {SpecialCard::HoldSlotSquatterCard, 3}};
  game.Deal();
  EXPECT_EQ(game.Card<MysteryCard>(0)->HiddenCard()->Type(), CardType::HoldSlotSquatterCard);
  EXPECT_EQ(game.Card<MysteryCard>(1)->HiddenCard()->Type(), CardType::RegularCard);
  EXPECT_EQ(game.Card(1)->Id(), CardId{2});
}

TEST(Rigging, MakesTheThirdUselessDrawFitAndKeepsItAfterAnUndo) {
  TestGame game({{"KH"}}, "5S");
  // One chance for each useless draw in a row: the first two are never rigged and the third is
  // certain to be.
  game.settings->riggingChances = {0, 0, 100};
  game.level.StockPileSizeAfterFirstDraw = 3;
  game.level.Seed = 1;
  const auto& difficulty = *game.Start().DifficultyManagementModule();
  // Makes sure that no card of the pile fits by luck, which would prove nothing about rigging.
  // This depends on the seed and on the order of draws while dealing.
  for (const CardPtr& card : game->StockPile()) ASSERT_FALSE(Fits(game.Card(0), card));
  game->DrawACard();
  game->DrawACard();
  EXPECT_FALSE(game->HavePossibleMoves());
  game->DrawACard();
  EXPECT_TRUE(game->CanBeActivated(game.Card(0)));
  EXPECT_EQ(difficulty.RiggedChanceIndex(), 0);

  const std::string pile = game.Pile();
  game.Undo();
  // The undo has to bring back the chance index too, or the repeated draw would start again at a
  // chance of 0 and not be rigged.
  EXPECT_EQ(difficulty.RiggedChanceIndex(), 2);
  game->DrawACard();
  EXPECT_EQ(game.Pile(), pile);
  EXPECT_EQ(difficulty.RiggedCards(), 1);
}

}  // namespace

}  // namespace rules
