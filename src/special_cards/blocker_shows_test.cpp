/*
 * Tests the shows that blocker cards play on the mat: flights, melting chocolate, bombs, sticky
 * hands and linked cards, along with their sounds and tooltips. A test lays out a small level with
 * Play, taps cards or the stock, advances by frames or seconds, and compares what is seen and
 * heard with the state of the rules. Several tests repeat a round with one more frame each time,
 * so that a tap or an undo meets a show at each of its moments. Settle runs the show out and must
 * report nothing.
 */
#include <fmt/core.h>
#include <gmock/gmock.h>

#include "board/cards/card_utils.h"
#include "board/piles/stock_pile_controller.h"
#include "board/piles/tableau_controller.h"
#include "engine/animation/clip.h"
#include "engine/drawing/camera.h"
#include "engine/testing/finger.h"
#include "player_data/settings/special_card_settings.h"
#include "special_cards/sticky_hand/sticky_arm.h"
#include "special_cards/testing/special_levels.h"
#include "ui/localization/localization.h"
#include "ui/tooltips/tooltip.h"

namespace special_cards {
namespace {

using enum rules::CardRankDefinition;
using board::CardAnimationId;
using board::CardMatLocation;
using rules::CardPtr;
using testing::Contains;
using testing::ElementsAre;
using testing::IsEmpty;
using Kind = rules::CardType;
using Suit = rules::CardSuitDefinition;

class BlockerShows : public SpecialCardsTest {
 public:
  // A show that the next events have to wait for stalls them on the mat. Tests use this to find
  // where such a show begins and ends.
  bool AreEventsHeld() const { return Mat().Stalling().IsEventStallingActivated(); }

  // A nine of clubs that any heart activates. The fixture's five is a heart, so playing it sets
  // the chocolate off.
  static levels::CardDefinition HeartChocolate() {
    levels::CardDefinition card = CardOf(Kind::ChocolateCard, N9, Suit::Clubs);
    card.activationConditions = {rules::ActivationCondition::AnyHeart};
    return card;
  }

  // Each of these levels begins a show when the card in slot 0 is played onto the first 4.
  std::vector<levels::LevelData> LevelsWithAShow() const {
    // Slot 0 can be played in each level: five times it holds a five, one above the 4, and once a
    // mystery card. The bomb has a single turn left, so that one move sets it off. The flying card
    // has a cloud to go to, and the linked five has its queen.
    return {
        Row({five, plain, HeartChocolate()}, {N4}),
        Row({five, plain, CardOf(Kind::BombCard, N9, Suit::Clubs, 1)}, {N4}),
        Row({CardOf(Kind::FlyingCard, N5, Suit::Clubs, 1), plain, cloud}, {N4}),
        Row({levels::CardDefinition::CreateMystery(), plain}, {N4}),
        Row({CardOf(Kind::LinkedCard, N5, Suit::Clubs), plain, CardOf(Kind::LinkedCard, Q, Suit::Clubs)}, {N4}),
        Row({five, CardOf(Kind::MovingLockCard, N9, Suit::Clubs), CardOf(Kind::MovingLockCard, J, Suit::Clubs)}, {N4})};
  }

  const levels::CardDefinition five = CardOf(Kind::RegularCard, N5, Suit::Hearts);
  const levels::CardDefinition plain = CardOf(Kind::RegularCard, K, Suit::Spades);
  const levels::CardDefinition cloud = CardOf(Kind::LocationCard, N9, Suit::Spades);
};

// The flyer has two flights and two clouds to land on. A tap on another card in the middle of the
// first flight must finish it at once, with the card in its slot and showing the cloud's nine of
// spades.
TEST_F(BlockerShows, ATapAsAFlyingCardTakesOffLandsItWithItsNewFace) {
  Play(Row({CardOf(Kind::FlyingCard, N5, Suit::Clubs, 2), CardOf(Kind::RegularCard, N10, Suit::Clubs), cloud, cloud},
           {N4, J}));
  const CardPtr flyer = CardAt(0);
  board::CardView& view = ViewOf(flyer).View();
  Tap(flyer);
  // The second tap has to come after take-off, so the test waits for the clip instead of counting
  // frames.
  ASSERT_TRUE(RunUntil([&] { return view.IsPlaying(CardAnimationId::CardActivated); }));
  ASSERT_TRUE(AreEventsHeld());

  Tap(CardAt(1));
  EXPECT_FALSE(view.HasPendingAnimation());
  EXPECT_EQ(view.WorldPosition(), Mat().Tableau().GetPosition(*Rules().Tableau().GetSlot(flyer)));
  EXPECT_EQ(view.ShownHash(), board::CardUtils::GetCardHash(rules::CardSuit::Spades, rules::CardRank::N9));

  EXPECT_THAT(Settle(), IsEmpty());
  // Forgets the first flight's sounds, so the cue expected below can only come from the second.
  heard.cues.clear();
  Tap(flyer);
  EXPECT_THAT(Settle(), IsEmpty());
  EXPECT_THAT(heard.cues, Contains("PLAY_FLYING_CARD_ACTIVATED")) << "Its queue must still work";
  // Both flights are used up, so nothing special is left on the card.
  EXPECT_THAT(SeenOn(flyer), IsEmpty());
}

// While the events are held, the card's own heart and the glowing one are both in view. When they
// are released only the melting is left, and an undo brings the heart back with its own sound.
TEST_F(BlockerShows, ChocolateHoldsTheEventsUntilTheSignHasReachedIt) {
  Play(Row({five, plain, HeartChocolate()}, {N4}));
  const CardPtr chocolate = CardAt(2);
  Tap(CardAt(0));
  EXPECT_TRUE(AreEventsHeld());
  EXPECT_THAT(Seen(ViewOf(chocolate).Owner()), testing::IsSupersetOf({"chocolate-heart", "effect-glow-heart"}));

  RunUntil([this] { return !AreEventsHeld(); });
  EXPECT_THAT(SeenOn(chocolate), ElementsAre("chocolate-melt"));

  Undo();
  EXPECT_THAT(Settle(), IsEmpty());
  EXPECT_THAT(SeenOn(chocolate), ElementsAre("chocolate-heart"));
  EXPECT_THAT(heard.cues, Contains("PLAY_CHOCOLATE_SYMBOL_REAPPEARS"));
}

// The bomb has one turn, so the first draw sets it off. After 0.4 seconds it already reads 0 while
// the stock card is still there; only when the show has run out is the card's controller gone.
TEST_F(BlockerShows, ABombTakesTheStockCardsOnlyAsItGoesOff) {
  Play(Row({plain, CardOf(Kind::BombCard, N9, Suit::Clubs, 1)}, {N4}));
  const CardPtr bomb = CardAt(1);
  // Fetched before the draw, because the rules may already have removed the card by the time the
  // show is looked at.
  const CardPtr doomed = Rules().StockPile()[0];
  TapStock();
  Run(0.4f);
  EXPECT_THAT(SeenOn(bomb), ElementsAre("bomb-now", "0"));
  EXPECT_TRUE(Mat().TryGetCardController(doomed));

  EXPECT_THAT(Settle(), IsEmpty());
  EXPECT_FALSE(Mat().TryGetCardController(doomed));
  EXPECT_THAT(heard.cues, Contains("PLAY_BOMB_EXPLODES").Times(1));
}

// Four turns and four draws give three alarms, each faster than the one before and each heard
// once, so a stage that lasts must not sound again.
TEST_F(BlockerShows, ABombsAlarmGrowsAndSoundsOnceAStage) {
  std::vector<std::string> alarms;
  // The sound player is shared by all clips and refers to a local vector here. It has to be reset
  // before the test returns, or later clips would write to a vector that is gone.
  engine::Clip::SetSoundPlayer([&alarms](std::string_view event) {
    if (event.starts_with("PLAY_BOMB_ALARM")) alarms.emplace_back(event);
  });
  Play(Row({plain, CardOf(Kind::BombCard, N9, Suit::Clubs, 4)}, {N4}));
  for (int turn = 0; turn < 4; ++turn) {
    TapStock();
    Run(2);
  }
  engine::Clip::SetSoundPlayer({});
  EXPECT_THAT(alarms,
              ElementsAre("PLAY_BOMB_ALARM_BOUNCE", "PLAY_BOMB_ALARM_BOUNCE_QUICK", "PLAY_BOMB_ALARM_BOUNCE_QUICKEST"));
}

TEST_F(BlockerShows, ABombAddonCountsTheTurnsDownAndUpAgain) {
  levels::CardDefinition multiLock = levels::CardDefinition::CreateMultiLockCardWithBomb(true, 7, 2, {{}});
  // The addon starts with 7 turns. Playing the five of spades brings the label to 6, and the undo
  // brings it back to 7.
  multiLock.addons = {{rules::AddonType::Bomb, 2, 7}};
  Play(Row({multiLock, CardOf(Kind::RegularCard, N5, Suit::Spades)}, {N4}));
  EXPECT_THAT(SeenOn(CardAt(0)), testing::IsSupersetOf({"bomb-addon", "7"}));
  Tap(CardAt(1));
  EXPECT_THAT(SeenOn(CardAt(0)), Contains("6"));
  Undo();
  EXPECT_THAT(SeenOn(CardAt(0)), Contains("7"));
}

TEST_F(BlockerShows, ABombTicksBackwardWithATurnAndForwardWithItsUndo) {
  Play(Row({plain, CardOf(Kind::BombCard, N9, Suit::Clubs, 5)}, {N4}));
  // Takes the cues and leaves the list empty, so each call returns only the ticks since the last
  // one. Settling first makes sure that late sounds are in.
  const auto ticks = [this] {
    Settle();
    std::vector<std::string> heardTicks = std::exchange(heard.cues, {});
    std::erase_if(heardTicks, [](const std::string& cue) { return !cue.starts_with("PLAY_BOMB_TICK"); });
    return heardTicks;
  };
  TapStock();
  EXPECT_THAT(ticks(), ElementsAre("PLAY_BOMB_TICK_BACKWARD"));
  Undo();
  EXPECT_THAT(ticks(), ElementsAre("PLAY_BOMB_TICK_FORWARD"));
}

// Runs the same level twice, with a neighbour that the hand can take and with a liquorice card
// that stays. The arm and its sound may appear only in the first case.
TEST_F(BlockerShows, AStickyHandGrabsOnlyACardThatComesAlong) {
  const levels::CardDefinition blocked = CardOf(Kind::LiquoriceCard, Q, Suit::Clubs, 2);
  for (const auto& [other, comesAlong] : {std::pair(plain, true), {blocked, false}}) {
    Play(Row({CardOf(Kind::StickyHandCard, N5, Suit::Clubs), other}, {N4}));
    heard.cues.clear();
    Tap(CardAt(0));
    ASSERT_TRUE(AreEventsHeld());
    ASSERT_TRUE(RunUntil([this] { return !AreEventsHeld(); }));
    // The arm is looked for two frames after the events are released, not in the frame of the
    // release itself.
    Step(2);
    EXPECT_EQ(engine::SceneObject::FindFirst<StickyArm>() != nullptr, comesAlong);
    // The count is compared with a bool, so it must be exactly 1 when the card comes along and 0
    // when it doesn't.
    EXPECT_EQ(std::ranges::count(heard.cues, "PLAY_STICKY_CARD_GRABS"), comesAlong);
    EXPECT_THAT(Settle(), IsEmpty());
    // The hand and its catch both leave the tableau, which makes 0; a blocked neighbour remains,
    // which makes 1.
    EXPECT_EQ(Rules().Tableau().Count(), comesAlong ? 0 : 1);
  }
}

// The five is tapped, yet its partner, the queen, reaches the discard pile first. At that moment
// the five must have nothing pending, and the link breaks with one sound for the pair.
TEST_F(BlockerShows, ALinkedCardFollowsOnlyWhenItsPartnerHasLanded) {
  Play(Row({CardOf(Kind::LinkedCard, Q, Suit::Clubs), plain, CardOf(Kind::LinkedCard, N5, Suit::Clubs)}, {N4}));
  const board::CardController& partner = ViewOf(CardAt(0));
  const board::CardController& lead = ViewOf(CardAt(2));
  Tap(lead.Card());
  RunUntil([&] { return partner.MatLocation() == CardMatLocation::DiscardPile; });
  EXPECT_FALSE(lead.HasAnimationPending());
  EXPECT_THAT(Settle(), IsEmpty());
  EXPECT_THAT(heard.cues, Contains("PLAY_LINKED_CARDS_BREAK").Times(1));
}

TEST_F(BlockerShows, SurviveAnUndoAndTheEndOfTheSceneAtAnyMoment) {
  for (const levels::LevelData& level : LevelsWithAShow()) {
    // Frame 0 is the moment right after the tap, and the others fall later in the show. With six
    // levels this makes 24 rounds, and the trace names the one that failed.
    for (const int frames : {0, 8, 24, 40}) {
      SCOPED_TRACE(base::TextOf(level.Tableau.back().Definition.type) + ", frame " + std::to_string(frames));
      Play(level);
      Tap(CardAt(0));
      Step(frames);
      ASSERT_TRUE(Undo());
      EXPECT_THAT(Settle(), IsEmpty());

      // The next round pulls the mat away from under this show.
      Tap(CardAt(0));
      Step(frames);
    }
  }
}

// Starts each show again and again, one frame further each time, until the mat has come to rest. A
// tap on the stock must draw in each of those frames, so no show may block the pile.
TEST_F(BlockerShows, TheStockDrawsACardInEveryFrameOfAShow) {
  std::vector<levels::LevelData> levels = LevelsWithAShow();
  levels.push_back(Row({five, plain, Cannon(rules::SuitColor::Red, rules::CardDirection::Left, 1), plain}, {N4}));
  levels.push_back(Row({CardOf(Kind::StickyHandCard, N5, Suit::Clubs), plain, plain}, {N4}));
  levels.push_back(Row({Special(Kind::ColorBombCard), plain, Special(Kind::LockCard)}, {N4}));
  for (const levels::LevelData& level : levels) {
    bool wasAtRest = false;
    for (int frames = 0; !wasAtRest; ++frames) {
      SCOPED_TRACE(testing::Message() << "show " << &level - levels.data() << ", frame " << frames);
      Play(level);
      // Taken before the show starts, while the stock's top card surely lies in its place. The
      // finger later taps this fixed point whatever is moving.
      const engine::Vec2 stock = *PointOn(Rules().StockPile().TopCard());
      Tap(CardAt(0));
      Step(frames);
      // Frame 0 can't end the loop, so at least one frame of the show is tried even if the mat
      // still looks at rest right after the tap.
      wasAtRest = frames > 0 && Mat().IsAtRest();
      // Counted after the steps, since the show itself may have changed the stock by then. The
      // draw is checked before Settle, so it must happen with the tap and not afterwards.
      const int count = Rules().StockPile().Count();
      engine::Finger::Tap(stock);
      ASSERT_EQ(Rules().StockPile().Count(), count - 1);
      ASSERT_THAT(Settle(), IsEmpty());
    }
  }
}

// Here the first draw sets the bomb off, and a second draw follows after a growing number of
// frames. The loop ends with the first round in which the events are no longer held, and that
// round is still checked.
TEST_F(BlockerShows, TheStockDrawsACardInEveryFrameInWhichADrawnCardsBombGoesOff) {
  bool wasHeld = true;
  for (int frames = 0; wasHeld; ++frames) {
    SCOPED_TRACE(frames);
    Play(Row({plain, CardOf(Kind::BombCard, N9, Suit::Clubs, 1)}, {N4}));
    const engine::Vec2 stock = *PointOn(Rules().StockPile().TopCard());
    engine::Finger::Tap(stock);
    Step(frames);
    wasHeld = AreEventsHeld();
    const int count = Rules().StockPile().Count();
    engine::Finger::Tap(stock);
    ASSERT_EQ(Rules().StockPile().Count(), count - 1);
    ASSERT_THAT(Settle(), IsEmpty());
  }
}

// The level has two stock cards, which are drawn first, so that the plus card finds an empty
// stock. A tap must then draw in each frame from the moment the plus card is played.
TEST_F(BlockerShows, AnEmptyStockDrawsAsSoonAsCardsAreOnTheirWayToIt) {
  levels::LevelData level = Row({Special(Kind::PlusCard, 3), plain}, {N4});
  level.StockPileCount = 2;
  bool wasAtRest = false;
  for (int frames = 0; !wasAtRest; ++frames) {
    SCOPED_TRACE(frames);
    Play(level);
    // An empty stock has no top card to aim at, so the point is taken before the pile is drawn
    // down.
    const engine::Vec2 stock = *PointOn(Rules().StockPile().TopCard());
    while (!Rules().StockPile().IsEmpty()) TapStock();
    Settle();
    Tap(CardAt(0));
    Step(frames);
    wasAtRest = frames > 0 && Mat().IsAtRest();
    engine::Finger::Tap(stock);
    // Three cards come from the plus card and one is drawn at once, which leaves 2.
    EXPECT_EQ(Rules().StockPile().Count(), 2);
    ASSERT_THAT(Settle(), IsEmpty());
  }
}

// Taps just outside the top card, 0.2 beyond its edge on the two short sides and on the right. A
// draw by any of them would bring the count below 2.
TEST_F(BlockerShows, ATapBesideTheStockDrawsNothing) {
  levels::LevelData level = Row({plain}, {N4});
  level.StockPileCount = 2;
  Play(level);
  const engine::Transform& top = Mat().StockPile().TopCardController()->View().ColliderTransform();
  for (const float side : {-1.0f, 1.0f}) {
    // Half the card's height reaches its edge, measured along the z axis of the collider, which is
    // the card's long axis.
    const engine::Vec3 beside = top.ToWorld({0, 0, side * (board::CardView::size.y / 2 + 0.2f)});
    engine::Finger::Tap(engine::Vec2(Mat().MatCamera().WorldToScreen(beside)));
  }
  const engine::Vec3 right = top.Position() + engine::Vec3(board::CardView::size.x / 2 + 0.2f, 0, 0);
  engine::Finger::Tap(engine::Vec2(Mat().MatCamera().WorldToScreen(right)));
  EXPECT_EQ(Rules().StockPile().Count(), 2);
}

// Each card is a nine of clubs on a 4, so a tap can't play it. It must open the tooltip of its
// kind and give one sound of its own; only the conveyors also shake.
TEST_F(BlockerShows, ACardThatCannotBePlayedExplainsItself) {
  struct Case {
    levels::CardDefinition card;
    std::string title;
    std::string cue;
    bool shakes;
  };
  const std::vector<Case> cases{
      {HeartChocolate(), "ChocolateCard", "PLAY_CHOCOLATE_TAP", false},
      {CardOf(Kind::BombCard, N9, Suit::Clubs, 5), "BombCard", "PLAY_BOMB_TAP", false},
      {CardOf(Kind::LiquoriceCard, N9, Suit::Clubs, 1), "LiquoriceCard", "PLAY_LIQOURICE_TAP", false},
      {CardOf(Kind::ShyCard, N9, Suit::Clubs, 1), "ShyCard", "PLAY_SHY_CARD_TAP", false},
      {CardOf(Kind::ConveyorCard, N9, Suit::Clubs, 0), "ConveyorUp", "PLAY_CONVEYOR_BELT_TAP", true},
      {CardOf(Kind::ConveyorCard, N9, Suit::Clubs, 1), "ConveyorDown", "PLAY_CONVEYOR_BELT_TAP", true}};
  std::vector<std::string> titles;
  // The listener writes to titles, which is declared before it and so is destroyed after it.
  const base::Subscription listening = context.Listen<ui::TooltipShowEvent>(
      [&](const ui::TooltipShowEvent& event) { titles.push_back(event.Data.Title); });
  for (const Case& each : cases) {
    Play(Row({each.card, plain}, {N4}));
    // Cleared after the deal, so that only what the tap causes is compared.
    titles.clear();
    heard.cues.clear();
    Tap(CardAt(0));
    EXPECT_THAT(titles, ElementsAre("SpecialCards." + each.title + ".Name"));
    EXPECT_THAT(heard.cues, ElementsAre(each.cue));
    EXPECT_EQ(ViewOf(CardAt(0)).View().IsPlaying(CardAnimationId::CantMove), each.shakes) << each.title;
  }
}

// Both padlocks share the tooltip, and only the one made with a bomb may mention a fuse. The text
// is looked up in the localization, so the test sees what the player reads.
TEST_F(BlockerShows, OnlyThePadlockWithANumberSpeaksOfItsFuse) {
  std::string description;
  const base::Subscription listening = context.Listen<ui::TooltipShowEvent>(
      [&](const ui::TooltipShowEvent& event) { description = ui::Localization::Get(event.Data.Description); });
  for (const bool hasFuse : {false, true}) {
    Play(Row({hasFuse ? levels::CardDefinition::CreateMultiLockCardWithBomb(true, 7, 2, {{}})
                      : levels::CardDefinition::CreateMultiLockCard(true, {{}}),
              plain},
             {N4}));
    Tap(CardAt(0));
    EXPECT_EQ(description.find("fuse") != std::string::npos, hasFuse) << description;
  }
}

TEST_F(BlockerShows, EveryKindOfCardHasTheTextsOfItsTooltip) {
  for (const auto& [kind, details] : Settings::SpecialCardSettings().SpecialCardDetails) {
    for (const std::string& key : {details.Name, details.Description}) {
      // Some keys have a placeholder for the direction, as the conveyors' names do, and "Up" fills
      // it. For a key without one, the extra argument is ignored.
      const std::string filled = fmt::format(fmt::runtime(key), "Up");
      // The text must begin with a whole word followed by a space or the end. A bare key such as
      // "SpecialCards.BombCard.Name" fails, because a dot follows its first word.
      EXPECT_THAT(std::string(ui::Localization::Get(filled)), testing::ContainsRegex("^[A-Za-z]+( |$)")) << filled;
    }
  }
}

}  // namespace
}  // namespace special_cards
