/*
 * Plays whole games through the board fixture and compares what the board shows with what the
 * rules say. Most tests open a level, act by taps or directly on the rules, and look both while
 * cards still move and after Settle, whose answer is expected to be empty. MatTest adds event
 * counters to the fixture, and a hook plants a Witness to record the module callbacks. The hasty
 * games at the end mix random moves and waits to catch clashes that no single test spells out.
 */
#include <gmock/gmock.h>

#include "board/cards/card_highlight.h"
#include "board/cards/deck_definition.h"
#include "board/cards/highlight_cards_coroutine.h"
#include "board/mat/mat_cursor_controller.h"
#include "board/mat/object_pool.h"
#include "board/piles/discard_pile_controller.h"
#include "board/piles/stock_pile_controller.h"
#include "board/piles/tableau_controller.h"
#include "board/testing/board_fixture.h"
#include "engine/drawing/camera.h"
#include "engine/drawing/screen.h"
#include "engine/testing/finger.h"
#include "engine_support/coroutines/waits.h"
#include "rules/events/events.h"

namespace board {
namespace {

using namespace engine;
using namespace rules;
using testing::ElementsAre;
using testing::IsEmpty;

class Witness : public ModuleController {
 public:
  void OnInitialized() override { story.emplace_back("initialized"); }
  void OnGameStarting() override { story.emplace_back("dealing"); }
  // The rules must already have started when the modules are told; otherwise the story holds
  // another word and the comparison fails.
  void OnGameStarted() override { story.emplace_back(Simulator().HasStarted() ? "started" : "too early"); }

  std::vector<std::string> story;
};

const MatModuleHook witnesses(0, [](MatController& mat) { mat.AddModule<Witness>(); });

class MatTest : public BoardTest {
 protected:
  // The answer is a live reference, so a test reads the current count at any later point without
  // asking again.
  template <class Event>
  const int& Count() {
    // A deque keeps references to its elements valid while it grows at the end; a vector could
    // move them away from the listeners.
    int& count = counts.emplace_back(0);
    listening.push_back(context.Listen<Event>([&count] { ++count; }));
    return count;
  }

  // Draws until a card fits.
  CardPtr NextPlayable() {
    while (Playable().empty() && TapStock()) Settle();
    // If the stock runs out before a card fits, there is no element 0 to answer.
    return Playable().at(0);
  }

  // Declared before the subscriptions, so the counters are destroyed after them.
  std::deque<int> counts;
  std::vector<base::Subscription> listening;
};

TEST_F(MatTest, APoolHandsOutWhatCameBackUnlessItWasDestroyed) {
  int reused = 0;
  // The second function runs only for an object that is handed out again. The first Get creates,
  // the second reuses, and the third finds its returned object destroyed and creates anew, so the
  // count stays at 1.
  BelgorObjectPool<SceneObject> pool([] { return SceneObject::Create("Pooled"); }, [&](const auto&) { ++reused; });
  const Ref<SceneObject> first = pool.Get();
  pool.Return(first);
  EXPECT_EQ(pool.Get(), first);

  pool.Return(first);
  first->Destroy();
  Step();
  EXPECT_TRUE(pool.Get());
  EXPECT_EQ(reused, 1);
  EXPECT_EQ(pool.GetPoolCount(), 0);
}

TEST_F(MatTest, DealsLowerLayersFirstAndStartsWhenAllHaveLanded) {
  Open(20);
  int highestLayer = 0;
  while (!Rules().HasStarted()) {
    for (const CardPtr& card : Rules().Tableau().GetRemainingCards()) {
      if (!Mat().TryGetCardController(card)) {
        // Once a card of layer 2 has an object, a card of layer 1 that still lacks one fails here.
        // Looking after each frame checks the order of the deal, not just its result.
        ASSERT_GE(Rules().Tableau().GetSlot(card)->Layer, highestLayer);
      } else {
        highestLayer = std::max(highestLayer, ViewOf(card).MatLayer());
      }
    }
    Step();
  }
  for (const CardPtr& card : Rules().Tableau().GetRemainingCards()) EXPECT_FALSE(ViewOf(card).HasAnimationPending());
  EXPECT_THAT(Mat().GetModule<Witness>()->story, ElementsAre("initialized", "dealing", "started"));
  EXPECT_THAT(Settle(), IsEmpty());
}

TEST_F(MatTest, ACardIsAsDarkAsItsLongestWayToTheTop) {
  levels::LevelData tower = ShippedLevel(31);
  tower.Tableau.resize(5);
  for (int layer = 0; layer < 5; ++layer) {
    // Five cards on one spot in layers 0 to 4 give each card exactly one way to the top, with a
    // known length.
    tower.Tableau[layer].Position = tower.Tableau[0].Position;
    tower.Tableau[layer].Layer = layer;
  }
  Play(tower);
  const auto shades = [this] {
    std::vector<float> all;
    for (const CardPtr& card : Rules().Tableau().GetRemainingCards())
      all.push_back(ViewOf(card).View().Shading().shade);
    return all;
  };
  // From the bottom up: the top card is fully lit, those below it get 0.9, 0.8 and 0.75, and the
  // lowest is no darker than the one above it.
  EXPECT_THAT(shades(), ElementsAre(0.75f, 0.75f, 0.8f, 0.9f, 1));
  Tap(NextPlayable());
  // With the top card gone, each of the four others takes the shade of the place above it.
  EXPECT_THAT(shades(), ElementsAre(0.75f, 0.8f, 0.9f, 1));
  Undo();
  EXPECT_THAT(shades(), ElementsAre(0.75f, 0.75f, 0.8f, 0.9f, 1));
}

TEST_F(MatTest, LocksAndForwardingDecideWhatATapBecomes) {
  Play(31);
  const int& clicked = Count<CardInTableauClickedEvent>();
  const int& blocked = Count<CardClickInputBlockedEvent>();
  const int& forwarded = Count<RaycastTargetReceivedEvent>();
  const int& onMat = Count<MatClickedEvent>();
  const CardPtr card = Rules().Tableau().GetCardsOnTop().front();
  MatCursorController& cursor = Mat().Cursor();

  cursor.LockAllCardLocationsExcept({CardMatLocation::StockPile});
  Tap(card);
  cursor.SetForwardRaycastTarget(true);
  Tap(card);
  cursor.SetForwardRaycastTarget(false);
  cursor.UnlockAllCardLocationInput();
  // Leaves only the next rank open, so the card's own rank is locked.
  cursor.LockAllCardsExceptRank(GetSuccessor(As<IRegularCard>(card)->Rank()));
  Tap(card);
  cursor.UnlockAllCardRanks();
  cursor.LockAllInput(true);
  Tap(card);
  cursor.LockAllInput(false);
  // The location lock and the rank lock each block one tap, forwarding announces one in spite of
  // the lock, and the tap under LockAllInput leaves no event at all.
  EXPECT_THAT((std::array{clicked, blocked, forwarded, onMat}), ElementsAre(0, 2, 1, 0));

  Finger::Tap(Vec2(5, 5));
  // The button now covers the corner that was just tapped, so the second tap there must not add to
  // the one MatClickedEvent.
  Build("Hud +Canvas\n  Button anchor=0,0 size=200 +Image sprite=button-round +Button");
  Step();
  Finger::Tap(Vec2(5, 5));
  Tap(card);
  EXPECT_THAT((std::array{clicked, onMat}), ElementsAre(1, 1));
}

TEST_F(MatTest, OnlyTheTopCardOfAnUnlockedStockIsDrawn) {
  Play(31);
  const int& refused = Count<LockedStockPileClickedEvent>();
  const int count = Rules().StockPile().Count();
  // A point well to the side of the stock's first card. Tapping it must neither draw nor count as
  // refused, so the single refusal below belongs to the locked stock.
  const Vec3 leftEdge = ViewOf(Rules().StockPile()[0]).Place().ToWorld({-3, 0, 0});
  Finger::Tap(Vec2(Mat().MatCamera().WorldToScreen(leftEdge)));
  Mat().StockPile().LockForLesson(true);
  TapStock();
  EXPECT_EQ(Rules().StockPile().Count(), count);
  EXPECT_EQ(refused, 1);
  EXPECT_TRUE(Mat().StockPile().TopCardController()->View().IsPlaying(CardAnimationId::CantMoveFlipped));
}

TEST_F(MatTest, AFastPlayerIsNeverMadeToWait) {
  Play(31);
  // Found once, before the stock shrinks: all ten taps must draw from the same point of the
  // screen.
  const Vec2 stock = *PointOn(Rules().StockPile().TopCard());
  const int count = Rules().StockPile().Count();
  for (int taps = 1; taps <= 10; ++taps) {
    Finger::Tap(stock);
    ASSERT_EQ(Rules().StockPile().Count(), count - taps);
  }
  for (int undos = 0; undos < 10; ++undos) ASSERT_TRUE(Undo());

  const CardPtr card = NextPlayable();
  const Vec2 slot = *PointOn(card);
  // No Settle comes between the rounds, so the next tap has to reach the card even if it is still
  // on its way back.
  for (int round = 0; round < 3; ++round) {
    Finger::Tap(slot);
    ASSERT_FALSE(Rules().Tableau().Contains(card));
    ASSERT_TRUE(Undo());
  }
  ViewOf(card).TriggerCannotPlayACard();
  EXPECT_THAT(Settle(), IsEmpty());
}

TEST_F(MatTest, TheOldTopCardIsSeenUntilTheNewOneHasLanded) {
  Play(31);
  const int& landed = Count<CardPushedToDiscardPileEvent>();
  const int& left = Count<rules::Undo<CardPushedToDiscardPileEvent>>();
  // Taken before the draw, since afterwards the rules name the new card as the top.
  const SceneObject& oldTop = ViewOf(Rules().DiscardPile().TopCard()).Owner();
  TapStock();
  EXPECT_TRUE(oldTop.IsActive());
  EXPECT_EQ(landed, 0);
  Settle();
  EXPECT_FALSE(oldTop.IsActive());
  Undo();
  EXPECT_TRUE(oldTop.IsActive());
  Settle();
  EXPECT_THAT((std::array{landed, left}), ElementsAre(1, 1));
}

TEST_F(MatTest, ABlockingReleaseHoldsLaterEventsUntilTheCardHasLanded) {
  Play(31);
  TapDiscardPile();
  Settle();
  // Acts on the rules directly, which run ahead of the board: they already have the drawn card on
  // the discard pile, while its object must still lie in the stock five frames later.
  Rules().DiscardPile().Push(Rules().HoldSlot().UnHold(true));
  Rules().DrawACard();
  Step(5);
  EXPECT_EQ(ViewOf(Rules().DiscardPile().TopCard()).MatLocation(), CardMatLocation::StockPile);
  EXPECT_THAT(Settle(), IsEmpty());
}

TEST_F(MatTest, ACardThatIsUsedUpReturnsWheneverThatIsUndone) {
  Play(31);
  TapStock();
  rules::DiscardPile& pile = Rules().DiscardPile();
  const CardPtr target = Rules().Tableau().GetCardsOnTop().front();
  // Undoes at once, in mid-flight and after the end. Only after 60 frames may the object be gone,
  // and then the undo has to bring a card back without one. Each round restores both cards, so the
  // next can use them again.
  for (const int framesBeforeUndo : {0, 8, 60}) {
    const CardPtr consumed = pile.ConsumeTopCard();
    Step(framesBeforeUndo);
    EXPECT_EQ(Mat().TryGetCardController(consumed) == nullptr, framesBeforeUndo == 60);
    pile.RestoreConsumedCard(consumed);
    EXPECT_THAT(Settle(), IsEmpty());

    pile.SmashWithTopCard(target);
    Step(framesBeforeUndo);
    EXPECT_EQ(Mat().Stalling().IsEventStallingActivated(), framesBeforeUndo < 60);
    // The smash still holds the events back in the early rounds; that stall is lifted before the
    // rules take the smash back.
    Mat().Stalling().UndoStallingEvent();
    pile.UndoSmashWithTopCard(consumed, target);
    // The pile moves while the card flies back.
    Screen::SetSize(1024 + 10 * framesBeforeUndo, 768);
    EXPECT_THAT(Settle(), IsEmpty());
    EXPECT_TRUE(PointOn(consumed));
  }
}

TEST_F(MatTest, AHighlightLeavesNothingBehind) {
  Play(31);
  CardController& card = ViewOf(Rules().Tableau().GetCardsOnTop().front());
  const Transform& body = card.View().LocalAnimationTransform();
  const size_t children = body.Owner().Children().size();
  const float height = body.Position().y;
  {
    CardHighlight highlight(&card);
    highlight.Highlight(true);
    // The second call must change nothing: one child is added, not two.
    highlight.Highlight(true);
    Run(0.3f);
    EXPECT_EQ(body.Owner().Children().size(), children + 1);
    EXPECT_GT(body.Position().y, height + 0.5f);
  }
  // The highlight has left its scope; this gives the card time to sink back to its old height.
  Run(0.3f);
  EXPECT_EQ(body.Owner().Children().size(), children);
  EXPECT_FLOAT_EQ(body.Position().y, height);
}

TEST_F(MatTest, AHighlightStepLastsAsLongAsTheWaitBesideIt) {
  Play(31);
  CardController& card = ViewOf(Rules().Tableau().GetCardsOnTop().front());
  const auto& parts = card.View().LocalAnimationTransform().Owner().Children();
  const size_t plain = parts.size();
  // Or ends with whichever finishes first. Drawing a card ends the wait, and the highlight beside
  // it has to clear away its extra child.
  StartRoutine(
      engine_support::Or(HighlightCardsAndWaitCoroutine(&card), engine_support::WaitForEvent<CardDrawnEvent>()));
  EXPECT_EQ(parts.size(), plain + 1);
  TapStock();
  Run(1);
  EXPECT_EQ(parts.size(), plain);
}

TEST_F(MatTest, TheDeckChoosesTheClipAndTheSpeedOfAnAnimation) {
  Play(31);
  CardView& view = ViewOf(Rules().Tableau().GetCardsOnTop().front()).View();
  const auto framesOf = [&](CardAnimationId id) {
    int frames = 0;
    // Counts the frames until the clip has stopped playing.
    for (view.PlayAnimation(id); view.IsPlaying(id); Step()) ++frames;
    return frames;
  };
  const int usual = framesOf(CardAnimationId::CardIntro);
  DeckDefinitionDataSheet& deck = Settings::DeckCollections().selectedDeck;
  deck.cardAnimationClipPathsByAnimationId[CardAnimationId::Unused] = "cards/CardIntro.clip";
  deck.cardSpeedMultiplierByAnimationId[CardAnimationId::Unused] = 0.5f;
  // At half speed the same clip takes twice as long: 30 frames become about 60. The tolerance of 3
  // allows for whole frames.
  EXPECT_NEAR(framesOf(CardAnimationId::Unused), 2 * usual, 3);
}

TEST_F(MatTest, NoCardOutlivesItsBoard) {
  Play(31);
  TapStock();
  // A weak pointer watches the card without keeping it alive, which a CardPtr would do.
  const std::weak_ptr<ICard> card = Rules().DiscardPile().TopCard();
  const auto token = std::make_shared<int>();
  // The listener holds a second reference to the token. Once the next game has replaced the board,
  // a count of 1 shows that the view and its listeners are gone.
  ViewOf(card.lock()).View().OnSetShading.AddListener([token](CardShade) {});
  Play(1);
  EXPECT_TRUE(card.expired());
  EXPECT_EQ(token.use_count(), 1);
}

TEST_F(MatTest, ThePilesFollowAWindowThatChangesItsShape) {
  Play(31);
  TapStock();
  TapDiscardPile();
  Screen::SetSize(1024, 768);
  EXPECT_THAT(Settle(), IsEmpty());
  EXPECT_LT(PointOn(Rules().DiscardPile().TopCard())->y, 100);
}

// Clears, draws, holds, undoes and takes more cards, with a few frames between, and looks now and then.
class HastyPlayTest : public BoardTest {
 protected:
  void PlayHastily(int ordinal, int seed) {
    // Names level and seed in any failure; the seed drives both the game and the moves, so the
    // same pair plays the same way again.
    SCOPED_TRACE(testing::Message() << "level " << ordinal << ", seed " << seed);
    Play(ordinal, seed);
    base::Random random(seed);
    for (int move = 1; move <= 120 && MakeAnyMove(random); ++move) {
      // Mostly the next move follows without a frame between, so that it meets cards in flight;
      // now and then a random number of frames passes first.
      Step(random.Next(3) == 0 ? random.Next(25) : 0);
      // Settling after every move would hide the clashes this looks for, so it happens at moves
      // 12, 24 and so on, and once at the end.
      if (move % 12 == 0) {
        ASSERT_THAT(Settle(), IsEmpty()) << "after move " << move;
      }
    }
    ASSERT_THAT(Settle(), IsEmpty());
  }
};

using LongHastyPlay = HastyPlayTest;

TEST_F(HastyPlayTest, LeavesEveryCardWhereTheRulesSay) {
  Screen::SetSize(1600, 900);
  for (const int ordinal : {6, 15, 19, 31}) PlayHastily(ordinal, ordinal);
}

TEST_F(LongHastyPlay, LeavesEveryCardWhereTheRulesSay) {
  for (const int ordinal : {5, 8, 13, 14, 15, 16, 17, 18, 19, 20, 21, 26, 31, 66, 70, 76}) {
    // A failed ASSERT leaves only PlayHastily, so the loop checks HasFailure itself. Without a
    // failure this plays 16 levels with 8 seeds, 128 games.
    for (int seed = 1; seed <= 8 && !HasFailure(); ++seed) PlayHastily(ordinal, seed);
  }
}

}  // namespace
}  // namespace board
