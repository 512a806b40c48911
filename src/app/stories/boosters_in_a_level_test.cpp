#include <gmock/gmock.h>

#include "app/testing/scripted_player.h"
#include "base/random.h"
#include "board/mat/mat_cursor_controller.h"
#include "board/mat/mat_events.h"
#include "board/piles/stock_pile_controller.h"
#include "board/testing/rest_check.h"
#include "contracts/session/control_events.h"
#include "contracts/session/level_session.h"
#include "engine/canvas/ui_transform.h"
#include "engine/drawing/screen.h"
#include "engine/testing/finger.h"
#include "engine/widgets/label.h"
#include "hud/buttons/undo_button.h"
#include "hud/spots/mat_lollipop_controller.h"
#include "hud/spots/mat_wildcard_controller.h"
#include "levels/data/level_data.h"
#include "ui/formatting/item_format.h"

namespace app {
namespace {

using namespace rules;
using board::CardMatLocation;
using engine::Finger;
using engine::SceneObject;
using testing::IsEmpty;

class BoosterStory : public Story {
 public:
  static hud::BoosterSpot& Wildcards() { return *Mat().Find<hud::MatWildcardController>(); }
  static hud::BoosterSpot& Lollipops() { return *Mat().Find<hud::MatLollipopController>(); }
  static CardPtr Top() { return Rules().DiscardPile().TopCard(); }
  static CardPtr AnyOpenCard() { return Rules().Tableau().GetCardsOnTop().front(); }
  static bool IsShown(std::string_view badge, std::string_view part) {
    return SceneObject::FindNamed("Controls")->Find(badge)->Find(part)->IsActiveInTree();
  }
  static void TapBareMat() { Finger::Tap(engine::Screen::Size() * engine::Vec2(0.005f, 0.5f)); }

  // Where the price hangs over the edge of a card in its spot.
  static bool IsTouchedBelowItsEdge(const board::CardController& card) {
    const engine::Rect box = card.ScreenBox();
    return Mat().Cursor().CardAt({box.Center().x, box.y - 0.1f * box.height}).Get() == &card;
  }

  static bool Glows(CardRef card) {
    const engine::Ref<board::CardController> view = Mat().TryGetCardController(card);
    return view && view->Owner().Find("Highlight(Clone)");
  }
  static int GlowingCards() {
    return static_cast<int>(std::ranges::count_if(Rules().Tableau().GetRemainingCards(), &Glows));
  }
  static void AddPlusCard(levels::LevelData& level) {
    std::ranges::max_element(level.Tableau, {}, &levels::CardData::Layer)->Definition =
        levels::CardDefinition::CreatePlusCard(1);
  }
  static void LeaveOneCardUnderALockedGate(levels::LevelData& level) {
    levels::CardData gate = level.Tableau.front();
    gate.Layer += 1;
    gate.Definition = {.type = CardType::HoldSlotGateCard, .forceFaceUp = true};
    gate.Definition.activationConditions = {ActivationCondition::AnyRedCard};
    level.Tableau = {level.Tableau.front(), gate};
    level.Tableau[0].Id = 0;
    level.Tableau[1].Id = 1;
    level.StockPileRiggedCards.assign(9, {CardRankDefinition::N9, CardSuitDefinition::Clubs});
  }
  static CardPtr PlusCard() {
    return Rules().Tableau().FindOnTop([](CardRef card) { return card->Type() == CardType::PlusCard; });
  }

  void MakeAnyTap(base::IRandom& random) {
    const Cards open = Rules().Tableau().GetCardsOnTop();
    const Cards playable = Rules().GetAllCardsThatCanBeActivated();
    const auto anyOf = [&random](const Cards& cards) { return cards[random.Next(static_cast<int>(cards.size()))]; };
    const int roll = random.Next(100);
    const CardPtr held = Rules().HoldSlot().CurrentlyHeldCard();
    if (held && Lollipops().IsActive() && roll >= 70 && roll < 85) {
      TapCard(held);
    } else if (roll < 22) {
      if (CanTap("UndoButton")) Tap("UndoButton");
    } else if (roll < 46) {
      TapCardIn(roll < 34 ? CardMatLocation::WildcardSpot : CardMatLocation::LollipopSpot);
    } else if (roll < 58) {
      TapCard(roll < 53 ? Top() : Rules().HoldSlot().CurrentlyHeldCard());
    } else if (roll < 61) {
      TapBareMat();
    } else if (roll < 70) {
      TapCard(Rules().StockPile().TopCard());
    } else {
      TapCard(anyOf(roll < 85 || playable.empty() ? open : playable));
    }
  }

  // Each spot knows whether its card is in play, and otherwise has it ready.
  void ExpectSpotsToMatchTheRules() {
    WaitForRest();
    ASSERT_THAT(board::CheckAtRest(Mat()), IsEmpty());
    for (const hud::BoosterSpot* spot : {&Wildcards(), &Lollipops()}) {
      const engine::Ref<board::CardController> card = spot->CurrentCard();
      ASSERT_EQ(spot->IsActive(), card && card->Card() == Top());
      if (!card || card->MatLocation() != spot->Location()) continue;
      ASSERT_LT(glm::distance(card->Place().Position(), spot->TargetPosition()), 0.1f);
      ASSERT_NEAR(card->Place().LocalScale().x, 1, 0.01f);
    }
    for (const engine::Ref<board::CardController>& card : Mat().GetAllCardControllers()) {
      const CardMatLocation location = card->MatLocation();
      const bool isInSpot = location == CardMatLocation::WildcardSpot || location == CardMatLocation::LollipopSpot;
      ASSERT_EQ(IsTouchedBelowItsEdge(*card), isInSpot) << card->Card()->ToString();
    }
    const bool isAnyActive = Wildcards().IsActive() || Lollipops().IsActive();
    ASSERT_EQ(Mat().Cursor().ForwardRaycastTarget(), isAnyActive);
    for (const CardPtr& card : isAnyActive ? Rules().Tableau().GetRemainingCards() : Cards()) {
      const bool isOnTop = Rules().Tableau().IsOnTop(card);
      ASSERT_TRUE(isOnTop || !Glows(card));
      ASSERT_TRUE(!isOnTop || card->Type() != CardType::RegularCard || Glows(card));
    }
  }
};

TEST_F(BoosterStory, AWildcardWaitsForItsCardAndCanBePutBackOrHeld) {
  StartInLevel(31, {.items = {{ItemType::WildCard, 1}}});
  EXPECT_TRUE(IsShown("Wildcard", "Owned"));
  PlayAWildcard();
  EXPECT_EQ(GlowingCards(), std::ssize(Rules().Tableau().GetCardsOnTop()));
  EXPECT_FALSE(IsShown("Wildcard", "Owned"));

  TapBareMat();
  WaitForRest();
  EXPECT_EQ(GlowingCards(), 0);
  EXPECT_TRUE(IsShown("Wildcard", "Owned"));

  PlayAWildcard();
  Hold();
  EXPECT_FALSE(Wildcards().IsActive());
  UnHold();
  const CardPtr target = AnyOpenCard();
  UseTheBoosterOn(target);
  EXPECT_EQ(Top(), target);
  EXPECT_EQ(Owned(ItemType::WildCard), 0);
  EXPECT_TRUE(IsShown("Wildcard", "Price"));

  Undo();
  EXPECT_TRUE(Wildcards().IsActive());
  EXPECT_EQ(GlowingCards(), std::ssize(Rules().Tableau().GetCardsOnTop()));
}

TEST_F(BoosterStory, ABoosterIsTakenByATapOnTheLowerHalfOfItsPrice) {
  StartAtHome(46);
  for (const auto& [badge, kind] : {std::pair("Wildcard", CardType::WildCard), {"Lollipop", CardType::LollipopCard}}) {
    for (const float height : {0.25f, 0.5f}) {
      SCOPED_TRACE(testing::Message() << badge << " at " << height);
      JumpIntoLevel(46);
      const SceneObject& price = *SceneObject::FindNamed("Controls")->Find(badge)->Find("Price");
      const engine::Rect box = engine::UiTransform::Of(price).ScreenBox();
      Finger::Tap({box.Center().x, box.y + height * box.height});
      ExpectSpotsToMatchTheRules();
      EXPECT_EQ(Top()->Type(), kind);
    }
  }
}

TEST_F(BoosterStory, ADoubleTapBesideAPopupClosesItAndBuysNone) {
  StartInLevel(46);
  const engine::Vec2 price = Finger::PointOn(*SceneObject::FindNamed("Controls")->Find("Lollipop")->Find("Price"));
  const int64_t before = Coins();
  for (const char* choice : {"Settings", "EndGame"}) {
    ChooseFromTheMenu(choice);
    Run(1);
    for (int taps = 0; taps < 2; ++taps) Finger::Tap(price);
    Run(1);
    EXPECT_FALSE(ui::PopupManager::Instance().HasActivePopups()) << choice;
    EXPECT_EQ(Coins(), before) << choice;
  }
}

TEST_F(BoosterStory, ACardStaysUntilTheHammerHasHit) {
  StartInLevel(31);
  PlayALollipop();
  Tap("HoldButton");
  WaitForRest();
  EXPECT_FALSE(Lollipops().IsActive());

  PlayALollipop();
  const CardPtr target = AnyOpenCard();
  TapCard(target);
  EXPECT_FALSE(Rules().Tableau().Contains(target));
  Run(0.5f);
  EXPECT_TRUE(Mat().Stalling().IsEventStallingActivated());
  EXPECT_TRUE(Mat().TryGetCardController(target));
  ExpectSpotsToMatchTheRules();

  Undo();
  EXPECT_TRUE(Lollipops().IsActive());
  EXPECT_GT(GlowingCards(), 0);
}

TEST_F(BoosterStory, TheStockIsFreeWhenTheHammeringOfTheHeldCardIsTakenBack) {
  StartInLevel(31);
  Draw();
  Hold();
  PlayALollipop();
  TapCard(Rules().HoldSlot().CurrentlyHeldCard());
  WaitForRest();
  ASSERT_TRUE(Rules().HoldSlot().IsEmpty());
  Undo();
  TapBareMat();
  ExpectSpotsToMatchTheRules();
  ASSERT_FALSE(Lollipops().IsActive());
  Draw();
}

TEST_F(BoosterStory, ALollipopThatCannotBePutBackCostsNothing) {
  StartInLevel(31, {.changeLevel = &AddPlusCard});
  const CardPtr plus = PlusCard();
  PlayALollipop();
  Clear(plus);

  const int64_t coins = Coins();
  TapBareMat();
  TapCard(Top());
  Tap("HoldButton");
  WaitForRest();
  EXPECT_EQ(Coins(), coins);
  EXPECT_FALSE(Rules().Tableau().Contains(plus));
  EXPECT_TRUE(Lollipops().IsActive());
}

TEST_F(BoosterStory, ATapBesideAWaitingLollipopKeepsTheCardsThatWereBoughtMeanwhile) {
  StartInLevel(31);
  while (!Rules().StockPile().IsEmpty()) Draw();
  PlayALollipop();
  BuyMoreCards();
  TapBareMat();
  WaitForRest();
  EXPECT_FALSE(Rules().StockPile().IsEmpty());
  EXPECT_TRUE(Lollipops().IsActive());
}

TEST_F(BoosterStory, TheFramesOfAWaitingBoosterFollowTheTable) {
  StartAtHome(31);
  for (const CardMatLocation spot : {CardMatLocation::WildcardSpot, CardMatLocation::LollipopSpot}) {
    JumpIntoLevel(31, {.changeLevel = &AddPlusCard});
    const CardPtr plus = PlusCard();
    TapCardIn(spot);
    WaitForRest();
    const int before = GlowingCards();
    EXPECT_EQ(before, std::ssize(Rules().Tableau().GetCardsOnTop()) - 1);
    Clear(plus);
    EXPECT_GT(GlowingCards(), before);
    EXPECT_EQ(GlowingCards(), std::ssize(Rules().Tableau().GetCardsOnTop()));
    Undo();
    EXPECT_EQ(GlowingCards(), before);
  }
}

// The other spot has been asked first, and has ended the show that the card belonged to.
TEST_F(BoosterStory, ATapWhoseCardIsGoneIsNothingToASpotWithoutACard) {
  StartInLevel(24);
  ASSERT_FALSE(Lollipops().CurrentCard());
  Services::EventBus().Publish(board::RaycastTargetReceivedEvent{});
}

TEST_F(BoosterStory, TheStockDrawsWheneverItIsTappedAfterABoosterWasUsed) {
  StartAtHome(31);
  for (const CardMatLocation spot : {CardMatLocation::WildcardSpot, CardMatLocation::LollipopSpot}) {
    JumpIntoLevel(31);
    const engine::Vec2 stock = *Mat().Cursor().PointOn(*Mat().StockPile().TopCardController());
    for (int frames = 0; frames <= 40; ++frames) {
      SCOPED_TRACE(testing::Message() << base::TextOf(spot) << ", frame " << frames);
      JumpIntoLevel(31);
      TapCardIn(spot);
      WaitForRest();
      TapCard(AnyOpenCard());
      Step(frames);
      const int count = Rules().StockPile().Count();
      Finger::Tap(stock);
      EXPECT_EQ(Rules().StockPile().Count(), count - 1);
      ExpectSpotsToMatchTheRules();
    }
  }
}

TEST_F(BoosterStory, AHeldWildcardThatReturnsDuringAShowIsPaidFor) {
  StartInLevel(31, {.items = {{ItemType::WildCard, 1}}});
  PlayAWildcard();
  Hold();
  PlayALollipop();
  TapCard(AnyOpenCard());
  // This one is refused, and ends no show.
  ASSERT_TRUE(TapCard(AnyOpenCard()));
  Step(6);
  ASSERT_TRUE(Mat().Stalling().IsEventStallingActivated());
  TapCard(Rules().HoldSlot().CurrentlyHeldCard());
  TapCard(AnyOpenCard());
  ExpectSpotsToMatchTheRules();
  EXPECT_EQ(Owned(ItemType::WildCard), 0);
}

TEST_F(BoosterStory, AWildcardIsNeitherSpentOnACoveredCardNorKeepsAnotherFromWaiting) {
  StartInLevel(42, {.items = {{ItemType::WildCard, 1}}, .boosters = {ItemType::WildCard}, .changeLevel = &AddPlusCard});
  PlayAWildcard();
  Hold();
  while (Top()->Type() != CardType::WildCard) Draw();
  const int moves = Rules().ActionsCountIncludingUndo();
  TapCard(Rules().Tableau().Find([](const CardPtr& card) { return card->Type() == CardType::ChocolateCard; }));
  EXPECT_EQ(Rules().ActionsCountIncludingUndo(), moves);
  Clear(PlusCard());
}

TEST_F(BoosterStory, TheStockCoversAWildcardOfItsOwnThatCanNeitherBeUsedNorHeld) {
  StartInLevel(31, {.boosters = {ItemType::WildCard}, .changeLevel = &LeaveOneCardUnderALockedGate});
  Hold();
  while (!Rules().StockPile().IsEmpty()) Draw();
  PlayALollipop();
  UseTheBoosterOn(AnyOpenCard());
  EXPECT_EQ(AnyOpenCard()->Type(), CardType::RegularCard);
  EXPECT_EQ(GlowingCards(), 0);
}

TEST_F(BoosterStory, AWildcardThatCanNeitherBeUsedNorHeldMakesWayForTheNextCard) {
  StartInLevel(31, {.items = {{ItemType::WildCard, 1}}, .changeLevel = &LeaveOneCardUnderALockedGate});
  Hold();
  while (!Rules().StockPile().IsEmpty()) Draw();
  PlayAWildcard();
  BuyMoreCards();
  for (int time = 0; time < 2; ++time) {
    Draw();
    ExpectSpotsToMatchTheRules();
    EXPECT_TRUE(IsShown("Wildcard", "Owned"));
    Undo();
    Undo();
    ExpectSpotsToMatchTheRules();
    EXPECT_TRUE(Wildcards().IsActive());
  }
  EXPECT_EQ(Owned(ItemType::WildCard), 1);
}

TEST_F(BoosterStory, ATapOnAPopupLeavesAWaitingBoosterAlone) {
  StartInLevel(46);
  PlayAWildcard();
  ChooseFromTheMenu("Settings");
  Run(1);
  Finger::Tap(engine::Screen::Size() * engine::Vec2(0.5f, 0.9f));
  EXPECT_TRUE(Wildcards().IsActive());
}

TEST_F(BoosterStory, TheSpotsKeepUpWithHastyTaps) {
  StartAtHome(31);
  for (const int level : {31, 47, 65, 77, 104, 124, 133}) {
    SCOPED_TRACE(level);
    JumpIntoLevel(level, {.coins = 100'000'000, .seed = level});
    base::Random random(level);
    for (int taps = 1; taps <= 150 && Rules().Tableau().Count() > 6; ++taps) {
      MakeAnyTap(random);
      Step(random.Next(12));
      if (taps % 10 == 0 && !HasWon()) {
        ASSERT_NO_FATAL_FAILURE(ExpectSpotsToMatchTheRules()) << "after tap " << taps;
      }
    }
  }
}

TEST_F(BoosterStory, TheUndoButtonComesWithTheFirstMoveAndSaysWhenItIsBlocked) {
  StartInLevel(31);
  EXPECT_FALSE(CanTap("UndoButton"));
  PlayAWildcard();
  EXPECT_TRUE(Sees("Free"));

  int blocked = 0;
  const auto listening = Services::EventBus().Listen<session::UIInputBlockedEvent>([&blocked] { ++blocked; });
  const auto undo = SceneObject::FindFirst<hud::CoreUIUndoButtonView>();
  undo->SetInteractable(false);
  Finger::Tap(undo->Owner());
  EXPECT_EQ(blocked, 1);
  EXPECT_TRUE(Wildcards().IsActive());

  undo->SetInteractable(true);
  Undo();
  EXPECT_FALSE(CanTap("UndoButton"));
}

TEST_F(BoosterStory, ADealEndsInPlaceThoughTheWindowChangesItsShapeMeanwhile) {
  StartAtHome(31);
  for (int moment = 1; moment <= 8; ++moment) {
    SCOPED_TRACE(moment);
    engine::Screen::SetSize(1920, 1080);
    Services::LevelSession().PlayNextLevel(std::make_shared<levels::StartingGameOptions>());
    Await("the deal", [] { return IsInLevel() && Mat().IsPlayingIntro(); });
    Run(0.25f * static_cast<float>(moment));
    engine::Screen::SetSize(1600, 1200);
    WaitForTheDeal();
    ExpectSpotsToMatchTheRules();
  }
}

// The cards lie ready while the news of the game's start still waits for the saucer.
TEST_F(BoosterStory, TheCardsOnTheCounterShowTheirPriceWhileAUfoOpensTheLevel) {
  StartAtHome(71);
  const auto options = std::make_shared<levels::StartingGameOptions>();
  options->Boosters = {ItemType::UfoPreGameBooster};
  Services::LevelSession().PlayNextLevel(options);
  Await("the level", [] { return IsInLevel(); });
  const auto expectPrice = [](std::string_view badge, int64_t coins) {
    Await("the price", [badge] { return IsShown(badge, "Price"); });
    const SceneObject& price = *SceneObject::FindNamed("Controls")->Find(badge)->Find("Price/Cost");
    EXPECT_EQ(price.Get<engine::Label>()->Text(), ui::Format(ItemType::Coins, coins, ui::ItemFormat::ThousandsK));
  };
  expectPrice("Wildcard", Rules().WildcardCost().Amount());
  expectPrice("Lollipop", Rules().LollipopCost().Amount());
  EXPECT_TRUE(TapCardIn(CardMatLocation::WildcardSpot));
  EXPECT_FALSE(Services::LevelSession().RunningLevel()->IsGameRunning());
}

TEST_F(BoosterStory, ABadgeCountsWhatThePlayerIsGivenInTheLevel) {
  StartInLevel(31);
  for (const auto& [badge, item] : {std::pair("Wildcard", ItemType::WildCard), {"Lollipop", ItemType::Lollipop}}) {
    SCOPED_TRACE(badge);
    EXPECT_TRUE(IsShown(badge, "Price") && !IsShown(badge, "Owned"));
    Give(item, 2);
    EXPECT_TRUE(IsShown(badge, "Owned") && !IsShown(badge, "Price"));
  }
  PlayAWildcard();
  Give(ItemType::WildCard, 3);
  EXPECT_FALSE(IsShown("Wildcard", "Owned") || IsShown("Wildcard", "Price")) << "The card has gone";
}

TEST_F(BoosterStory, TheFirstCardWaitsForTheBoostersToArrive) {
  StartAtHome(71);
  const auto options = std::make_shared<levels::StartingGameOptions>();
  options->Boosters = {ItemType::UfoPreGameBooster, ItemType::ColorBombPreGameBooster, ItemType::Plus2PreGameBooster};
  options->OnFireBoosters = {ItemType::WildCard, ItemType::WildCard, ItemType::Plus2PreGameBooster};
  options->OnFireStage = 3;
  Services::LevelSession().PlayNextLevel(options);
  Await("the intro", [] { return IsInLevel() && Rules().HasStarted(); });

  const auto xOf = [](std::string_view show) { return SceneObject::FindNamed(show)->Place().Position().x; };
  Run(0.5f);
  EXPECT_EQ(xOf("Plus2Intro(Clone)"), -8);
  Run(1);
  EXPECT_EQ(xOf("ColorBombIntro(Clone)"), 8);
  Run(1);
  EXPECT_EQ(xOf("UfoIntro(Clone)"), 0);
  Run(4);
  EXPECT_TRUE(SceneObject::FindNamed("RozazBag"));
  EXPECT_FALSE(Services::LevelSession().RunningLevel()->IsGameRunning());
  WaitForTheDeal();
  EXPECT_THAT(board::CheckAtRest(Mat()), IsEmpty());
}

}  // namespace
}  // namespace app
