/*
 * Plays small levels by tapping and checks when the views show what the rules have decided. A test
 * lays out a row, taps slots, and then either runs for a set time to look into a show or calls
 * Settle, whose list of problems must be empty. Several tests undo in the middle of a show, where
 * views and rules can easily part. The suites at the end play shipped levels at random in the same
 * spirit.
 */
#include <gmock/gmock.h>

#include "board/mat/mat_cursor_controller.h"
#include "board/testing/coin_counter.h"
#include "engine/animation/clip.h"
#include "engine/core/time.h"
#include "rules/events/events.h"
#include "rules/special/all_cards.h"
#include "special_cards/hold_slot_squatter/squatter_spot.h"
#include "special_cards/testing/kind_in_levels.h"
#include "special_cards/testing/special_levels.h"
#include "special_cards/ufo/ufo_flight.h"

namespace special_cards {
namespace {

using namespace engine;
using namespace rules;
using enum CardRankDefinition;
using board::CoinCounter;
using testing::Contains;
using testing::ElementsAre;
using testing::IsEmpty;

const levels::CardDefinition club = Plain(N9, CardSuitDefinition::Clubs);
const levels::CardDefinition repair = Special(CardType::UfoRepairCard);

class Mechanics : public SpecialCardsTest {
 public:
  // Runs until the board rests, and answers when the view of each card went; 0 if it stayed.
  std::vector<double> TimesOfLeaving(const Cards& cards) {
    std::vector<double> times(cards.size());
    const double start = Time::ExactNow();
    // A card is timed at the first check that finds its view gone, and later checks leave it
    // alone. The added frame keeps a card that is gone at the very first check from reading as 0,
    // the sign of one that stayed.
    RunUntil([&] {
      for (size_t index = 0; index < cards.size(); ++index) {
        if (times[index] == 0 && !Mat().TryGetCardController(cards[index]))
          times[index] = Time::ExactNow() - start + frameSeconds;
      }
      return Mat().IsAtRest();
    });
    return times;
  }
};

TEST_F(Mechanics, ACannonHitsTheNearestFirstAndOneAtATime) {
  Play(Row({Cannon(SuitColor::Red, CardDirection::Right, 1), club, Special(CardType::PlusCard, 1), club, Plain(N5),
            club, Special(CardType::LockCard)},
           {N4}));
  // The three clubs are listed from the cannon outwards, and the cannon itself, at slot 0, goes
  // last.
  const Cards targets{CardAt(1), CardAt(3), CardAt(5), CardAt(0)};
  Tap(CardAt(4));
  const std::vector<double> times = TimesOfLeaving(targets);
  EXPECT_GT(times[0], 0.5);
  // Comparing neighbours proves both the order and the gap: each card goes more than 0.15 seconds
  // after the one before.
  for (size_t index = 1; index < times.size(); ++index) EXPECT_GT(times[index], times[index - 1] + 0.15) << index;
  EXPECT_THAT(Settle(), IsEmpty());

  Undo();
  EXPECT_THAT(Settle(), IsEmpty());
  Run(0.5f);
  EXPECT_THAT(Seen(ViewOf(CardAt(0)).Owner()), testing::IsSupersetOf({"soda-cannon-red-right", "1"}));
}

TEST_F(Mechanics, ASaucerShootsOneAtATimeAndSaysWhenItHasLeft) {
  Cards targets;
  int exits = 0;
  // The saucer picks its targets itself, so they are taken from the event; the times below count
  // from that moment.
  const auto onActivating =
      context.Listen<UfoActivatingEvent>([&](const UfoActivatingEvent& event) { targets = event.DestroyedObjects; });
  const auto onExit = context.Listen<UfoBoosterExitEvent>([&] { ++exits; });
  Open(Boosted(Row({club, club, club, club}, {N4}), {ItemType::UfoPreGameBooster}));
  ASSERT_TRUE(RunUntil([&] { return !targets.empty(); }));

  const std::vector<double> times = TimesOfLeaving(targets);
  ASSERT_EQ(times.size(), 3u);
  EXPECT_GT(times[0], 1);
  EXPECT_GT(times[1], times[0] + 0.6);
  EXPECT_GT(times[2], times[1] + 0.6);
  EXPECT_EQ(exits, 1);
  EXPECT_THAT(Settle(), IsEmpty());
}

TEST_F(Mechanics, PlayingOnDoesNotWaitForAShow) {
  // A five sets off the cannon, a repair card the wreck. Both shows hold back events, which the
  // assertion in the middle makes sure of, and a tap on the stock must end that hold at once, with
  // no frame run in between.
  for (const levels::CardDefinition& first :
       {Cannon(SuitColor::Red, CardDirection::Right, 1), Special(CardType::UfoCrashedCard)}) {
    const bool isCannon = first.type == CardType::SodaCannonCard;
    Play(Row({first, isCannon ? Plain(N5) : repair, club, club, club, Special(CardType::LockCard)}, {N4}));
    Settle();
    Tap(CardAt(1));
    Run(0.3f);
    ASSERT_TRUE(Mat().Stalling().IsEventStallingActivated());
    TapStock();
    EXPECT_FALSE(Mat().Stalling().IsEventStallingActivated());
    EXPECT_THAT(Settle(), IsEmpty());
  }
}

TEST_F(Mechanics, AKeyTakesEveryLockOfItsColourOrNone) {
  Play(Row({Special(CardType::KeyCard, 1), Special(CardType::LockCard, 1), Special(CardType::LockCard, 1),
            Special(CardType::KeyCard, 2), club},
           {N4}));
  // Of five cards, the key at slot 0 takes itself and both locks of its number and leaves two; the
  // key at slot 3 finds no lock and goes alone, leaving four. The undo restores all five for the
  // next round.
  for (const auto& [keySlot, cardsLeft] : {std::pair{0, 2}, {3, 4}}) {
    Tap(CardAt(keySlot));
    EXPECT_EQ(std::ssize(Rules().Tableau().GetRemainingCards()), cardsLeft);
    EXPECT_THAT(Settle(), IsEmpty());
    ASSERT_TRUE(Undo());
    EXPECT_THAT(Settle(), IsEmpty());
  }
}

TEST_F(Mechanics, ACoinCardLeavesWhateverItIsWorthAndComesBackFromMidAir) {
  TestWorld::Build("Counter world")->Add<CoinCounter>();
  const levels::LevelData coins =
      Row({Special(CardType::CurrencyRewardCard, 0), Special(CardType::CurrencyRewardCard, 50), club}, {N4});
  // The covers become slots 3 and 4. Taking them off frees first the coin card worth nothing, then
  // the one worth 50.
  Play(Covered(Covered(coins, 0, Plain(N5)), 1, Plain(N6)));
  Tap(CardAt(3));
  EXPECT_THAT(Settle(), IsEmpty());
  EXPECT_FALSE(CardAt(0));
  Tap(CardAt(4));
  Run(0.1f);
  ASSERT_TRUE(Undo());
  EXPECT_THAT(Settle(), IsEmpty());
  // Long enough for coins already on their way to arrive, so an empty counter shows that the undo
  // called them back.
  Run(3);
  EXPECT_THAT(SceneObject::FindFirst<CoinCounter>()->shown, IsEmpty());

  Tap(CardAt(4));
  Run(4);
  EXPECT_GT(Rules().RewardCoins(), 0);
  // Exactly one entry: the coins of the undone try must not be counted as well.
  EXPECT_THAT(SceneObject::FindFirst<CoinCounter>()->shown, ElementsAre(Rules().RewardCoins()));
}

TEST_F(Mechanics, BlastedCardsGoTogetherThoughOneLayOnACoinCard) {
  // The cover becomes slot 4, a target that lies on the coin card; the card it frees must not
  // delay its leaving.
  Play(Covered(Row({Special(CardType::CurrencyRewardCard, 50), Special(CardType::ColorBombCard), club, club}, {N4}), 0,
               club));
  const Cards targets{CardAt(1), CardAt(2), CardAt(3), CardAt(4)};
  Tap(CardAt(1));
  const std::vector<double> times = TimesOfLeaving(targets);
  EXPECT_THAT(times, testing::Each(testing::AllOf(testing::Gt(0), testing::Lt(1.25))));
}

TEST_F(Mechanics, AColourBombShowsEachHitAsItsArcLands) {
  Play(Row({Special(CardType::ColorBombCard), club, club, club}, {N4}));
  Tap(CardAt(0));
  std::vector<double> hits;
  RunUntil([&] {
    const auto isHit = [](const auto& effect) { return effect->Name().starts_with("CardSmash"); };
    // The list only grows: when the count of smash effects goes from 1 to 2, entry 1 gets the
    // present time and entry 0 keeps its own. Taking the larger size keeps the times when effects
    // vanish.
    hits.resize(std::max<size_t>(hits.size(), std::ranges::count_if(Mat().VfxRoot().Children(), isHit)),
                Time::ExactNow());
    return Mat().IsAtRest();
  });
  ASSERT_GE(hits.size(), 3u);
  EXPECT_NEAR(hits[1] - hits[0], 0.05, frameSeconds);
  EXPECT_NEAR(hits[2] - hits[0], 0.1, frameSeconds);
}

TEST_F(Mechanics, ARunOfClearsClimbsTheScale) {
  Play(Row({Plain(N5), Plain(N6), Plain(N7), club}, {N4}));
  std::vector<std::string> notes;
  // The player is set for all clips and refers to the local notes, so it has to be taken out again
  // before the test ends.
  Clip::SetSoundPlayer([&notes](std::string_view event) {
    if (event.starts_with("PLAY_VFX_CARD_COLLECT")) notes.emplace_back(event);
  });
  for (const CardPtr& card : Cards{CardAt(0), CardAt(1), CardAt(2)}) {
    Tap(card);
    Settle();
  }
  Clip::SetSoundPlayer({});
  EXPECT_THAT(notes, ElementsAre("PLAY_VFX_CARD_COLLECT_2", "PLAY_VFX_CARD_COLLECT_3"));
}

TEST_F(Mechanics, TheCardsOfAPlusCardLetTapsThroughUntilTheyHaveLanded) {
  levels::LevelData level = Row({Special(CardType::PlusCard, 3), club, club}, {N4});
  level.Tableau[1].Position.z = 13;
  Play(level);
  // Taken before the tap, while the card lies free; at 0.6 seconds the new cards are still on
  // their way and the cursor must look past them.
  const Vec2 middle = *PointOn(CardAt(1));
  Tap(CardAt(0));
  Run(0.6f);
  EXPECT_EQ(Mat().Cursor().CardAt(middle).Get(), &ViewOf(CardAt(1)));
  EXPECT_THAT(Settle(), IsEmpty());
}

TEST_F(Mechanics, AMultiLockBurstsWhenItOpensAndNotWhenAnUndoBringsItBack) {
  Play(Row({levels::CardDefinition::CreateMultiLockCard(true, {MultiLockRequisiteType::Hearts}), Plain(N5), club},
           {N4}));
  Tap(CardAt(1));
  EXPECT_TRUE(SceneObject::FindNamed("Unlock(Clone)"));
  // The first burst is over by then, so one found after the undo would be a new one.
  Run(2);
  ASSERT_TRUE(Undo());
  EXPECT_FALSE(SceneObject::FindNamed("Unlock(Clone)"));
}

TEST_F(Mechanics, TheBombOnAMultiLockIsSeenToGoOffAndLeavesNoShade) {
  const auto lock = levels::CardDefinition::CreateMultiLockCardWithBomb(true, 1, 1, {MultiLockRequisiteType::Spades});
  Play(Covered(Row({Plain(N5), club}, {N4}), 1, lock));
  Tap(CardAt(0));
  EXPECT_TRUE(SceneObject::FindNamed("BombExplosion(Clone)"));
  EXPECT_THAT(Settle(), IsEmpty());
}

TEST_F(Mechanics, ASaucerCrashesWithoutRepairCardsToo) {
  Play(Row({Special(CardType::UfoCrashedCard), club}, {N4}));
  EXPECT_THAT(Settle(), IsEmpty());
  EXPECT_THAT(SeenOn(CardAt(0)), ElementsAre("ufo-crashed-3"));
}

TEST_F(Mechanics, RepairCardsLightTheLampsAndAnUndoInTheLastRechargeBringsTheWreckBack) {
  Play(Row({Special(CardType::UfoCrashedCard), repair, repair, repair, club, club, club, club}, {N4}));
  Settle();
  for (const int slot : {1, 2}) {
    Tap(CardAt(slot));
    Run(0.4f);
    // Slots 1 and 2 match the number of repairs so far, so the slot also names the picture.
    EXPECT_THAT(SeenOn(CardAt(0)), ElementsAre("ufo-crashed-" + std::to_string(slot)));
  }
  Tap(CardAt(3));
  Run(0.4f);
  ASSERT_TRUE(Undo());
  // Asked before anything runs: the undo itself has to let the events go.
  EXPECT_FALSE(Mat().Stalling().IsEventStallingActivated());
  EXPECT_THAT(Settle(), IsEmpty());
  EXPECT_THAT(SeenOn(CardAt(0)), ElementsAre("ufo-crashed-2"));
  EXPECT_FALSE(SceneObject::FindFirst<UfoFlight>());
}

TEST_F(Mechanics, TheSquatterShrinksWithEachStepOfAStreakAndGrowsBackWithAnUndo) {
  Play(Covered(Row({Special(CardType::HoldSlotSquatterCard), Plain(N6), club}, {N4}), 0, Plain(N5)));
  const auto squatter = [] {
    // Each reading first runs a second, so that the squatter has finished its change; the calls
    // are steps of the test, and their order matters.
    Run(1);
    return Seen(SceneObject::FindFirst<SquatterSpot>()->Owner());
  };
  Tap(CardAt(3));
  const std::vector<std::string> arrived = squatter();
  Tap(CardAt(1));
  EXPECT_EQ(std::ranges::count(squatter(), "squatter-step-on"), std::ranges::count(arrived, "squatter-step-on") + 1);
  Undo();
  EXPECT_EQ(squatter(), arrived);
  TapStock();
  EXPECT_THAT(squatter(), Contains("squatter-1"));
  EXPECT_THAT(squatter(), testing::Not(Contains("squatter-step-on")));
}

TEST_F(Mechanics, AGateOpensToAHeldCardOfItsColour) {
  Play(Covered(Row({club, club}, {N4}), 0, Colored(SuitColor::Red, Special(CardType::HoldSlotGateCard))));
  Run(0.5f);
  EXPECT_THAT(SeenOn(CardAt(2)), ElementsAre("gate-small-red-closed"));
  TapDiscardPile();
  Run(0.5f);
  EXPECT_THAT(SeenOn(CardAt(2)), ElementsAre("gate-small-red-open"));
}

TEST_F(Mechanics, TheFishHoldsTheCardBackUntilItsSplashHasSettled) {
  Play(Row({Special(CardType::WildCard), club, club}, {N4}));
  Tap(CardAt(0));
  Settle();
  const CardPtr played = CardAt(1);
  Tap(played);
  // The card has to reach the pile between 1.3 and 1.6 seconds after the tap.
  Run(1.3f);
  EXPECT_EQ(ViewOf(played).MatLocation(), board::CardMatLocation::Tableau);
  Run(0.3f);
  EXPECT_EQ(ViewOf(played).MatLocation(), board::CardMatLocation::DiscardPile);
  EXPECT_THAT(Settle(), IsEmpty());
}

// The shipped levels that have a kind of card, played with moves and undos into the running shows.
class MechanicsInLevels : public KindInLevels {
 private:
  Problems PlayLevel(int ordinal, int seed) override {
    using enum ItemType;
    const std::vector boosters{UfoPreGameBooster, ColorBombPreGameBooster, Plus2PreGameBooster};
    // Even seeds play with the boosters, odd ones without. The random run differs for each pair of
    // seed and level while ordinals stay under 1000: seed 2 on level 19 gives 2019.
    Play(Boosted(ShippedLevel(ordinal), seed % 2 == 0 ? boosters : std::vector<ItemType>()), seed);
    return PlayAtRandom(1000 * seed + ordinal, 100);
  }
};

// A class of its own gives the longer run its own suite name, by which it can be picked or left
// out.
class LongMechanics : public MechanicsInLevels {};

TEST_P(MechanicsInLevels, AgreeWithTheRulesAtRest) {
  PlayLevels(1, 2);
}

TEST_P(LongMechanics, AgreeWithTheRulesAtRest) {
  PlayLevels(SIZE_MAX, 4);
}

const auto kinds = testing::Values(CardType::PlusCard, CardType::KeyCard, CardType::CurrencyRewardCard,
                                   CardType::MultiLockCard, CardType::MultiLockCardWithBomb, CardType::ColorBombCard,
                                   CardType::UfoCrashedCard, CardType::HoldSlotSquatterCard, CardType::StickyHandCard,
                                   CardType::SodaCannonCard, CardType::HoldSlotGateCard, CardType::WildCard);

INSTANTIATE_TEST_SUITE_P(, MechanicsInLevels, kinds, KindInLevels::NameOfKind);
INSTANTIATE_TEST_SUITE_P(, LongMechanics, kinds, KindInLevels::NameOfKind);

}  // namespace
}  // namespace special_cards
