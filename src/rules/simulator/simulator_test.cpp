/*
 * Plays games through TestGame and checks what a player or a listener would notice: piles, state,
 * purse and the order of events. Small tables made by hand pin down single rules of undo,
 * boosters, hidden items and replay. After them, seeded tables of mixed special cards go to a
 * random player, and the results are folded into one number that must not vary. In the stock
 * strings the leftmost card is drawn first, so it is the open card after the start.
 */
#include <gmock/gmock.h>

#include <future>

#include "base/json.h"
#include "rules/modules/stats_module.h"
#include "rules/modules/wildcard_slot.h"
#include "rules/testing/random_game.h"
#include "rules/testing/test_game.h"

namespace rules {

namespace {

using testing::ElementsAre;
using testing::IsEmpty;

// Keeps the names that contain the word, in their order, so a test need not list unrelated events.
std::vector<std::string> Among(std::vector<std::string> events, std::string_view word) {
  std::erase_if(events, [&](const std::string& name) { return name.find(word) == std::string::npos; });
  return events;
}

TEST(Simulator, RefusesMovesBeforeTheStartAndIgnoresThemAfterTheWin) {
  TestGame game({{"5H"}, {.type = CardType::WildCard}}, "4S 9D");
  EXPECT_FALSE(game.Deal().DrawACard());
  game->StartGame(true);
  EXPECT_THROW(game->StartGame(true), base::InvalidOperationError);
  game.Clear(0);
  // The wild card is still on the table, so clearing 5H alone is enough for the win.
  EXPECT_EQ(game->State(), SimulatorState::Won);
  game.TakeEvents();
  // After the win both calls answer true but publish nothing. Before the start the same draw was
  // refused with false.
  EXPECT_TRUE(game->UndoLastAction());
  EXPECT_TRUE(game->DrawACard());
  EXPECT_THAT(game.TakeEvents(), IsEmpty());
}

TEST(Simulator, OneUndoTakesBackAClearOntoTheHeldCard) {
  TestGame game({{"5H"}, {"KD"}}, "4S 9D");
  game.Start().Hold();
  game.TakeEvents();
  ASSERT_TRUE(game.Clear(0));
  // Holding 4S drew 9D. 5H does not fit 9D but fits the held 4S, so that goes onto the pile first
  // and 5H follows.
  EXPECT_EQ(game.Pile(), "9D 4S 5H");
  EXPECT_THAT(Among(game.TakeEvents(), "Clear"), ElementsAre("CardUnheldToClearEvent", "G_Com_Regular_Card_Cleared",
                                                             "CardClearedEvent", "RegularCardClearedEvent"));
  // A single undo has to take back the clear and also return 4S to the hold slot.
  game.Undo();
  EXPECT_THAT(Among(game.TakeEvents(), "Clear"),
              ElementsAre("Undo<RegularCardClearedEvent>", "Undo<CardClearedEvent>", "UndoRegularCardClearedEvent"));
  EXPECT_EQ(game.Pile(), "9D");
  EXPECT_EQ(Shown(game->HoldSlot().CurrentlyHeldCard()), "4S");
  // The hold is now the latest move, and it is free to undo.
  EXPECT_TRUE(game->LastActionFreeToUndo());
}

TEST(Simulator, GoesOnAfterAnErrorInsideAMove) {
  TestGame game({{"5H"}}, "9S 4D");
  game.Start();
  // Throws in the middle of the draw. The error must reach the caller without leaving the
  // simulator stuck inside that move.
  auto failing = game.bus->Listen<CardDrawnEvent>([] { throw base::IoError("no"); });
  EXPECT_THROW(game->DrawACard(), base::IoError);
  failing.Dispose();
  // 5H does not fit 9S, so this clear also shows that 4D had reached the pile before the listener
  // threw.
  game.Clear(0);
  EXPECT_EQ(game->State(), SimulatorState::Won);
}

TEST(Simulator, StaysWonWhenBoostersClearTheBoardBeforeTheStart) {
  TestGame game({{"5H"}, {"7H"}}, "9S 4D");
  game.level.BoosterOptions.PreGameBoosters = {ItemType::UfoPreGameBooster, ItemType::UfoPreGameBooster};
  EXPECT_EQ(game.Start().State(), SimulatorState::Won);
  // Two UFOs were chosen but one counts as used, since the level is already won when the second
  // would fly.
  EXPECT_THAT(game->StatsModule().PregameBoostersUsed(), ElementsAre(ItemType::UfoPreGameBooster));
}

TEST(Simulator, ABonusLevelEndsWithItsLastCoinCard) {
  TestGame game({{.type = CardType::CurrencyRewardCard}, {.face = "5H", .on = {0}}, {.type = CardType::LockCard}}, "");
  game.level.LevelType = LevelType::Bonus;
  game.level.StockPileSizeAfterFirstDraw = 2;
  game.level.Multiplier = 3;
  EXPECT_FALSE(game.Start().PlayAWildcard());
  ASSERT_TRUE(game.Clear(1));
  // Card 1 covered the reward card, and clearing it collects that last reward. The lock card is
  // still there, yet the level ends.
  EXPECT_EQ(game->State(), SimulatorState::Won);
  EXPECT_EQ(game->RewardCoins(), 75);
  EXPECT_EQ(game->RewardStars(), 0);
}

TEST(Boosters, AWildcardIsBoughtWhenPlayedAndSpentWhenUsed) {
  TestGame game({{"5H"}, {"KD"}}, "9S");
  game.level.Multiplier = 2;
  game.level.BoosterOptions.CostMultipliers = {{ItemType::WildCard, 0.333f}};
  ASSERT_TRUE(game.Start().PlayAWildcard());
  // A second wildcard is refused while the first lies unused on the pile.
  EXPECT_FALSE(game->PlayAWildcard());
  EXPECT_EQ(game.Owned(ItemType::Coins), 10000u - 66);
  // Twice the rounded 66 would give 132. The price must be rounded last to come to 133.
  EXPECT_EQ(game->WildcardCost().Amount(), 133);
  // Buying puts the wildcard into the purse. Using it on a card takes it out, and undoing that use
  // puts it back.
  EXPECT_EQ(game.Owned(ItemType::WildCard), 1u);
  game->UseAWildcard(Cast<Wildcard>(game->DiscardPile().TopCard()), game.Card(0));
  EXPECT_EQ(game.Pile(), "9S 5H");
  EXPECT_EQ(game.Owned(ItemType::WildCard), 0u);
  game.Undo();
  EXPECT_EQ(game.Owned(ItemType::WildCard), 1u);
  EXPECT_EQ(game->GetModule<WildcardSlot>()->Count(), 0);
}

TEST(Boosters, UndoingAPurchaseGivesAnItemAndTheOldPrice) {
  TestGame game({{"5H"}}, "9S 9D");
  // Refused while 9D is still in the stock pile. Once it is drawn, the purchase brings five cards.
  EXPECT_FALSE(game.Start().BuyMoreCards(false));
  game->DrawACard();
  ASSERT_TRUE(game->BuyMoreCards(false));
  EXPECT_EQ(game->StockPile().Count(), 5);
  EXPECT_EQ(game->BuyNewCardsCost().Amount(), 200);
  game.Undo();
  // The coins stay spent. The undo gives an ExtraCards item in their place, and the price falls
  // from 200 back to 100.
  EXPECT_EQ(game.Owned(ItemType::Coins), 9900u);
  EXPECT_EQ(game.Owned(ItemType::ExtraCards), 1u);
  EXPECT_EQ(game->BuyNewCardsCost().Amount(), 100);
}

TEST(Boosters, AStockPositionThatAnUndoHandedBackIsKeptInsideThePile) {
  TestGame game({{"5H"}, {"KD"}}, "4S 6D");
  game.settings->streakLength = 1;
  game.settings->streakRewards = {StreakRewardType::Wildcard};
  game.Start().CardGenerator().ReturnRandomNumber(1);
  // With a streak length of 1 this clear earns a wildcard at once. Position 1 is valid because 6D
  // is still in the stock pile.
  game.Clear(0);
  EXPECT_EQ(game.Stock(), "6D WildCard");
  game.Undo();
  // Drawing 6D empties the stock pile, so the position 1 that the undo handed back now lies past
  // its end. The wildcard has to go in at 0.
  game->DrawACard();
  game.Clear(0);
  EXPECT_EQ(game.Stock(), "WildCard");
  game.Undo();
  EXPECT_EQ(game.Stock(), "");
}

TEST(HiddenItems, NoTwoShareACardAndThoseThatDontFitAreLeftOut) {
  TestGame game({{"5H"}, {"6H"}, {"7H"}}, "4S");
  game.setup.isACollectionsCardPackOffered = true;
  game.setup.stickers = {{ItemType::StickerPack01, 5}};
  game.Start();
  std::multiset<std::string> found;
  for (const int slot : {0, 1, 2}) {
    game.Clear(slot);
    const auto packs = Among(game.TakeEvents(), "PackFound");
    // More packs are offered than three cards can hide. Exactly one for each clear shows that none
    // share a card and that the surplus is dropped without an error.
    ASSERT_EQ(packs.size(), 1u);
    found.insert(packs.front());
  }
  EXPECT_EQ(found.count("CollectionsPackFoundEvent"), 1u);
}

TEST(Replay, PlaysTheRecordedMovesAndTheirUndosAgain) {
  TestGame game({{"5H"}, {"6H"}, {"KD"}}, "4S 9D 7C");
  game.Start().Hold();
  game.Clear(0);
  game.Undo();
  game->DrawACard();
  game.Clear(1);
  const std::string pile = game.Pile();
  // Passing through JSON proves that the replay needs only what is written down, and no pointer
  // into the first game.
  const auto records = base::FromJson<std::vector<UserAction>>(base::ToJson(game->GetAllUserActions()));
  game.Start();
  for (const UserAction& record : records) record.Replay(*game.simulator, false);
  EXPECT_EQ(game.Pile(), pile);
  EXPECT_EQ(game->NumberOfTimesUndoUsed(), 1);
  // The last record clears 6H, which has just left the tableau, so looking it up by its id throws.
  EXPECT_THROW(records.back().Replay(*game.simulator, false), base::InvalidOperationError);
}

TEST(Simulator, LeavesNoSubscriberAndNoCardBehind) {
  TestGame game({{"5H", CardType::LinkedCard},
                 {"9H", CardType::LinkedCard},
                 {.type = CardType::MultiLockCardWithBomb, .data = 9, .requisites = {{}, {MultiLockRequisiteType::K}}}},
                "4S");
  game.Start();
  game.Clear(0);
  const std::vector<std::weak_ptr<ICard>> watched(game.dealt.begin(), game.dealt.end());
  // The cards in game.dealt now outlive their simulator, and asking one for its blocker must still
  // work.
  game.simulator.reset();
  EXPECT_TRUE(HasActiveBlocker(game.Card(0)));
  // A subscriber that was left on the bus would be called here, after its simulator is gone.
  game.bus->Publish(CardMovedEvent{});
  game.dealt.clear();
  // A card that has not expired is held by something else, for instance by a cycle between linked
  // partners.
  for (const auto& card : watched) EXPECT_TRUE(card.expired());
}

// Columns of three that mix the special cards as no shipped level does.
std::vector<Place> MixedPlaces(int seed) {
  using enum CardType;
  // Four of the 26 entries are default places and MovingLockCard stands twice, so these are drawn
  // more often. Adding, removing or reordering entries changes the tables of the seeds, and with
  // them the number in the last test.
  const std::vector<Place> kinds{
      {},
      {},
      {},
      {},
      {{}, WildCard},
      {{}, PlusCard, 2},
      {{}, CurrencyRewardCard},
      {{}, LiquoriceCard, 2},
      {{}, ConveyorCard},
      {{}, ColorBombCard},
      {{}, SuitCard},
      {{}, MysteryCard},
      {{}, StrictColorCard},
      {{}, MovingLockCard},
      {{}, MovingLockCard},
      {{}, FlyingCard, 2},
      {{}, LocationCard},
      {{}, BombCard, 2},
      {{}, ShyCard},
      {{}, StickyHandCard},
      {{}, ShifterCard},
      {{}, KeyCard},
      {{}, ChocolateCard, 0, {}, ActivationCondition::AnyHeart},
      {{}, SodaCannonCard, 0x21, {}, ActivationCondition::AnyRedCard},
      {{}, HoldSlotGateCard, 0, {}, ActivationCondition::AnyRedCard},
      {{}, MultiLockCardWithBomb, 3, {}, {}, {{MultiLockRequisiteType::K}}},
  };
  base::Random random(seed);
  // Linked cards need a partner, so one pair is put in by hand and kinds has none. Odd seeds also
  // get a squatter.
  std::vector<Place> places{{{}, LinkedCard}, {{}, LinkedCard}, {{}, seed % 2 ? HoldSlotSquatterCard : RegularCard}};
  while (places.size() < 24) places.push_back(kinds[random.Next(static_cast<int>(kinds.size()))]);
  // std::shuffle would not do, since its order may differ between standard libraries while the
  // last test expects one fixed number.
  base::ShuffleAnywhere(places, random);
  for (int slot = 0; slot < std::ssize(places); ++slot) {
    // A card lies on all the lower ones of its column. Slot 5 starts at 5 - 2 = 3 and lies on 3
    // and 4; slot 3 starts a column and lies on none.
    for (int below = slot - slot % 3; below < slot; ++below) places[slot].on.push_back(below);
  }
  return places;
}

// The seed settles the table, the start and the random player, so a failing game can be repeated
// from the number that SCOPED_TRACE prints.
uint64_t PlayMixedGame(int seed) {
  SCOPED_TRACE(seed);
  TestGame game(MixedPlaces(seed), "");
  game.level.StockPileSizeAfterFirstDraw = 12;
  game.level.GameFeatures.availableSpecialCards = {SpecialCard::BombCard};
  for (const SpecialCard hidden : {SpecialCard::BombCard, SpecialCard::HoldSlotSquatterCard, SpecialCard::ShifterCard,
                                   SpecialCard::ChocolateCard, SpecialCard::ShyCard}) {
    game.level.GameFeatures.specialCardsWeights.emplace_back(hidden, 1);
  }
  game.level = WithRandomStart(game.level, seed);
  game.settings->riggingChances = {0, 50};
  game.settings->streakLength = 3;
  game.settings->streakRewards = base::ValuesOf<StreakRewardType>();
  return PlayRandomGame(game.Deal(), game.purse, seed);
}

TEST(RandomGames, EveryUndoRestoresATableOfMixedSpecialCards) {
  for (int seed = 0; seed < 100 && !HasFailure(); ++seed) PlayMixedGame(seed);
}

struct LongSanitizedUndo : testing::TestWithParam<int> {};

TEST_P(LongSanitizedUndo, RestoresTablesOfMixedSpecialCards) {
  // Each parameter has 250 seeds of its own: parameter 2 plays 500 to 749. The range 0 to 7 covers
  // seeds 0 to 1999 without overlap.
  for (int game = 0; game < 250 && !HasFailure(); ++game) PlayMixedGame(GetParam() * 250 + game);
}

INSTANTIATE_TEST_SUITE_P(TwoThousand, LongSanitizedUndo, testing::Range(0, 8));

// Replays and the solver rely on it. The number changes only with the rules or with the random player.
TEST(RandomGames, AreTheSameWithEveryCompilerAndOnEveryThread) {
  const auto play = [] {
    uint64_t all = 0;
    // Multiplying before adding makes the order of the games count. Unsigned overflow wraps the
    // same way everywhere.
    for (int seed = 0; seed < 20; ++seed) all = all * 31 + PlayMixedGame(seed);
    return all;
  };
  // std::launch::async forces a second thread; the default policy might run the games only at
  // get(). State shared between simulators could then make the two numbers differ.
  auto other = std::async(std::launch::async, play);
  const uint64_t own = play();
  EXPECT_EQ(other.get(), own);
  EXPECT_EQ(own, 14769234524322514429u);
}

}  // namespace

}  // namespace rules
