/*
 * Plays small hand-built levels with the real simulator and checks the order of preference, the
 * use of the hold slot, the counts of draws and purchases, the limit on endless games and the live
 * solver's answers to events. A test sets the variation and puts its cards first; Deal then builds
 * and starts the solver from them and binds the AI to its game. After that the game is played by
 * single steps, by Solve or through the event bus.
 */
#include <gmock/gmock.h>

#include "devtools/solver/level_solver.h"
#include "devtools/solver/live_solver.h"
#include "engine_support/testing/game_fixture.h"
#include "levels/testing/mock_services.h"

namespace devtools {
namespace {

using levels::CardDefinition;
using rules::CardType;
using Rank = rules::CardRankDefinition;
using testing::ElementsAre;
using testing::HasSubstr;

constexpr auto hearts = rules::CardSuitDefinition::Hearts;

// Hands out a new default level at each call; the levels under test go to the solver directly.
struct AnyLevel : levels::MockLevelProgressionService {
  std::shared_ptr<levels::LevelData> LevelData() override { return std::make_shared<levels::LevelData>(); }
};

struct SolverTest : engine_support::GameTest {
  SolverTest() { context.Add<levels::ILevelProgressionService, AnyLevel>(); }

  // Cards of one column lie on each other, the later on top.
  void Put(int column, Rank rank, CardType type = CardType::RegularCard) {
    // The size before the push serves as the id, so ids run from 0 in the order of the calls.
    const auto id = static_cast<int32_t>(level.Tableau.size());
    level.Tableau.push_back({{10.0f * column, 0, 0}, 0, {type, hearts, rank}, id, id});
  }

  // The first of the stock is turned at once.
  void Deal(const std::vector<Rank>& stock) {
    for (const Rank rank : stock) level.StockPileRiggedCards.push_back({rank, rules::CardSuitDefinition::Spades});
    // The turned card is not part of the count: five ranks leave a stock of 4.
    level.StockPileCount = static_cast<int32_t>(stock.size()) - 1;
    level.SetSeed(1);
    // The level and the variation are read here, so changes made to them after Deal come too late
    // for the solver's game.
    solver.emplace("Test", ConvertForSolver(level, 1, variation), 1, variation);
    solver->Start();
    ai.emplace(variation.useHoldSlot, variation.allowedEndGamePurchases, variation.boosterBehaviour, true);
    ai->Init(solver->Simulator(), stats);
  }

  std::string Step() { return ai->GetSuggestion().SuggestionString(); }

  levels::LevelData level;
  levels::SolverGameplayVariation variation;
  LevelSolverStats stats;
  std::optional<LevelSolver> solver;
  std::optional<FairlyGoodSolverAI> ai;
};

// All three top cards fit the 5. The sticky hand wins by its kind; once it is removed from the
// list, the 6 beats the 4 because it covers a king.
TEST_F(SolverTest, PrefersTheUrgentKindAndThenTheCardThatUncoversMost) {
  variation.useHoldSlot = false;
  Put(0, Rank::N4);
  Put(1, Rank::K);
  Put(1, Rank::N6);
  Put(2, Rank::N4, CardType::StickyHandCard);
  Deal({Rank::N5, Rank::J});
  SolverPriorityLogic priorities(solver->Simulator());
  priorities.RefreshCardsOnTop();
  rules::Cards cards = priorities.CardsOnTop();
  EXPECT_EQ(priorities.FindPrioritisedCardToClear(cards, PlayableCard::TopOfDiscard), cards[2]);
  cards.pop_back();
  EXPECT_EQ(priorities.FindPrioritisedCardToClear(cards, PlayableCard::TopOfDiscard), cards[1]);
}

// The 6 goes onto the 5, then is held so that the 5 can take the 4, and the 3 follows. Nothing
// fits the 3, so the held 6 takes the 7. The 10 doesn't fit the 7, which leaves the draw.
TEST_F(SolverTest, HoldsToReachTheSecondCardAndUsesTheHeldOneLast) {
  Put(0, Rank::K);
  Put(0, Rank::N10);
  Put(1, Rank::N7);
  Put(1, Rank::N6);
  Put(2, Rank::N4);
  Put(3, Rank::N3);
  Deal({Rank::N5, Rank::J});
  EXPECT_EQ(Step(), "Solver would CLEAR card 6 of ♡Hearts");
  EXPECT_EQ(Step(), "Solver would HOLD (then clear 4 of ♡Hearts).");
  EXPECT_EQ(Step(), "Solver would CLEAR card 3 of ♡Hearts");
  EXPECT_EQ(Step(), "Solver would CLEAR card 7 of ♡Hearts");
  EXPECT_EQ(Step(), "Solver would DRAW");
  EXPECT_EQ(ai->PrintActions(2), "Clear = False\nDraw = True\n");
}

// The 3, the 4 and the 8 are drawn before the first clear, which makes three initial draws. The 3
// and the 4 bring no luck, a chain of 2; the 8 takes the 9, and the last draw, the 5, brings none
// again. That is 3 in all, and four draws with one clear are five actions. The king is the one
// card left.
TEST_F(SolverTest, CountsTheDrawsAndWhatIsLeftOfALostGame) {
  variation.useHoldSlot = false;
  Put(0, Rank::K);
  Put(0, Rank::N9);
  Deal({Rank::N2, Rank::N3, Rank::N4, Rank::N8, Rank::N5});
  EXPECT_TRUE(solver->Solve(*ai));
  const SolverRun& run = solver->Run();
  EXPECT_FALSE(run.Won);
  EXPECT_EQ(run.StatsUserActions, 5);
  EXPECT_EQ(run.StatsInitialDraws, 3);
  EXPECT_EQ(run.StatsNoLuckDraws, 3);
  EXPECT_EQ(run.StatsLongestChainOfNoLuckDraws, 2);
  EXPECT_EQ(run.StatsRedCardsCollected, 1);
  EXPECT_TRUE(run.StatsOneCardLeftOnTableauWhenLosing);
  EXPECT_EQ(Step(), ":( EGP, Retry or Quit.");
}

TEST_F(SolverTest, BoostersTakeThePlaceOfTheFirstPurchaseOnly) {
  variation.boosterBehaviour = levels::BoosterBehaviour::ActivateBeforeFirstPurchase;
  variation.boosters = {rules::ItemType::Plus2PreGameBooster};
  variation.allowedEndGamePurchases = 2;
  Put(0, Rank::Random, CardType::LockCard);
  Deal({Rank::N2, Rank::N3});
  EXPECT_TRUE(solver->Solve(*ai));
  EXPECT_EQ(solver->Run().StatsEGPs, 2);
  EXPECT_EQ(solver->Simulator().NumberOfTimesBuyCardsUsed(), 2);
  // Two cards dealt, two from the booster and five for each of the two purchases: 14.
  EXPECT_EQ(solver->Simulator().DiscardPile().Count(), 2 + 2 + 2 * 5);
}

// The conveyor's next rank fits the card under the saucer, which nobody can hold.
TEST_F(SolverTest, ASaucerThatIsDrawnLateIsNotHeld) {
  variation.boosters = {rules::ItemType::UfoPreGameBooster};
  Put(0, Rank::N3, CardType::ConveyorCard);
  Deal({Rank::N5, Rank::J});
  EXPECT_TRUE(solver->Solve(*ai));
}

TEST_F(SolverTest, AGameThatNeverEndsFailsWithItsPosition) {
  // The count of purchases never reaches -1 and the lock card stays, so only the limit on actions
  // ends the game.
  variation.allowedEndGamePurchases = -1;
  Put(0, Rank::Random, CardType::LockCard);
  Deal({Rank::N2, Rank::N3});
  EXPECT_FALSE(solver->Solve(*ai));
  EXPECT_THAT(TakeErrors(),
              ElementsAre(testing::AllOf(HasSubstr("Max user actions (200) exceeded."), HasSubstr("Seed: 1"))));
}

TEST_F(SolverTest, TheLiveSolverSuggestsWithoutPlayingAndStepsWhenAsked) {
  Put(0, Rank::K);
  Put(0, Rank::N7);
  Put(0, Rank::N6);
  Deal({Rank::N5, Rank::J});
  rules::DuvedodozSimulator& game = solver->Simulator();
  framework::IEventBus& bus = game.EventBus();
  std::vector<std::string> heard;
  bus.Subscribe<LiveSolverSuggestionEvent>(
      [&](const auto& event) { heard.push_back(event.SolverSuggestion.SuggestionString()); });
  const LiveSolver live(bus, game);

  bus.Publish(LiveSolverStepEvent{});
  bus.Publish(LiveSolverActivateEvent{});
  EXPECT_EQ(game.Tableau().Count(), 3);
  bus.Publish(LiveSolverStepEvent{});
  EXPECT_EQ(game.Tableau().Count(), 2);
  game.ClearACard(game.Tableau().GetCardsOnTop().at(0));
  bus.Publish(LiveSolverActivateEvent{.Toggle = true});
  game.DrawACard();
  // Activating suggests the 6 and leaves all three cards in place. The second step plays it, which
  // brings up the 7, and clearing that by hand leads to the draw. The step before the activation
  // and the draw after switching off add nothing, hence three entries.
  EXPECT_THAT(heard, ElementsAre(HasSubstr("CLEAR card 6"), HasSubstr("CLEAR card 7"), "Solver would DRAW"));
}

}  // namespace
}  // namespace devtools
