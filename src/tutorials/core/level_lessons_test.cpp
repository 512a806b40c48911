#include <fmt/core.h>
#include <gmock/gmock.h>

#include "app/testing/scripted_player.h"
#include "board/mat/mat_cursor_controller.h"
#include "board/piles/stock_pile_controller.h"
#include "board/testing/rest_check.h"
#include "contracts/levels/level_progression_service.h"
#include "contracts/tutorials/tutorial_service.h"
#include "engine/canvas/canvas.h"
#include "engine/canvas/ui_transform.h"
#include "engine/drawing/camera.h"
#include "engine/drawing/screen.h"
#include "engine/testing/finger.h"
#include "engine/testing/test_world.h"
#include "engine_support/highlights/overlay_views.h"
#include "hud/buttons/undo_button.h"
#include "hud/streak/streak_view.h"
#include "levels/data/level_data.h"
#include "levels/progression/level_progression_settings.h"
#include "rules/special/hold_slot_squatter/hold_slot_squatter_card.h"
#include "tutorials/testing/hint_log.h"
#include "tutorials/tutorial_definitions.h"
#include "ui/localization/localization.h"
#include "ui/popups/generic_popups.h"

namespace tutorials {
namespace {

using app::all;
using board::CardMatLocation;
using rules::CardRank;
using rules::CardType;
using rules::ItemType;

struct TheMeter {
  bool operator==(const TheMeter&) const = default;
};

// What a text lights: the streak meter, a kind or a rank of card on the tableau, a place on the counter, or nothing. Of
// regular cards, those that fit.
using Subject = std::variant<std::monostate, TheMeter, CardType, CardRank, CardMatLocation>;

struct Text {
  std::string key;
  Subject subject = {};
};

struct LevelLesson {
  int32_t level;
  // The first that it shows. Reminders may follow.
  std::vector<Text> texts;
};

constexpr auto hold = CardMatLocation::HoldSpot;
constexpr auto discard = CardMatLocation::DiscardPile;
constexpr auto stock = CardMatLocation::StockPile;

const std::vector<LevelLesson> lessons{
    {4, {{"PlusCards", CardType::PlusCard}}},
    {5, {{"Streaks01", TheMeter()}, {"Streaks02", TheMeter()}}},
    {6, {{"ColorStreaks", TheMeter()}}},
    {7, {{"FishForStreak", CardMatLocation::WildcardSpot}}},
    {9, {{"BonusLevel"}}},
    {10,
     {{"HoldSlot.01Unlocked", hold},
      {"HoldSlot.01TapHold", discard},
      {"HoldSlot.01TapUnhold", hold},
      {"HoldSlotClearUndo", CardRank::K},
      {"HoldSlot.01HoldKing", discard},
      {"HoldSlot.01ClearKing", CardRank::K},
      {"HoldSlotClearSlot", hold},
      {"HoldSlot.NoMatches", stock},
      {"HoldSlot.01Move5"},
      {"HoldSlot.01EmptyHoldSlot"}}},
    {11, {{"HoldSlot.DontForget"}}},
    {12,
     {{"HoldSlot.02UseHold", hold},
      {"HoldSlot.02RanksAway", CardType::RegularCard},
      {"HoldSlot.02MoveHold", discard},
      {"HoldSlot.02Remaining", CardType::RegularCard},
      {"HoldSlot.RememberEmptyHoldSlot", hold},
      {"HoldSlot.NoMatches", stock},
      {"HoldSlot.02MoreCards"},
      {"HoldSlot.01EmptyHoldSlot"},
      {"HoldSlot.Remaining"}}},
    {13, {{"HoldSlot.DontForget"}}},
    {22, {{"LockKey02", CardType::KeyCard}}},
    {30,
     {{"LollipopHammer1", CardMatLocation::LollipopSpot},
      {"LollipopHammer2"},
      {"LollipopHammer3", CardMatLocation::LollipopSpot},
      {"LollipopHammer4", CardType::LockCard}}},
    {32, {{"ConveyorUp", CardType::ConveyorCard}, {"HoldSlot.SaveConveyor"}, {"HoldSlot.UseConveyor"}}},
    {34, {{"ConveyorDown", CardType::ConveyorCard}}},
    {36, {{"LinkedCards", CardType::LinkedCard}}},
    {38, {{"Chocolate", CardType::ChocolateCard}}},
    {40, {{"SuitCard", CardType::SuitCard}}},
    {43, {{"Liquorice", CardType::LiquoriceCard}}},
    {46, {{"TableauFish", CardType::WildCard}}},
    {48, {{"MysteryCard", CardType::MysteryCard}}},
    {51, {{"TableauCB", CardType::ColorBombCard}}},
    {53, {{"DoubleLiquorice", CardType::LiquoriceCard}}},
    {56, {{"TableauUFO", CardType::UfoRepairCard}}},
    {58, {{"HoldSlotSquatter", hold}}},
    {61, {{"StrictColorCard", CardType::StrictColorCard}}},
    {64,
     {{"MovingLockBlockerCard1", CardType::MovingLockCard},
      {"MovingLockBlockerCard2", CardType::MovingLockCard},
      {"MovingLockBlockerCard3", CardType::MovingLockCard}}},
    {67, {{"FlyingBlockerCard1", CardType::FlyingCard}, {"FlyingBlockerCard2", CardType::FlyingCard}}},
    {71, {{"BombBlockerCard", CardType::BombCard}}},
    {74, {{"ShyBlockerCard", CardType::ShyCard}}},
    {77, {{"StickyHandBlockerCard", CardType::StickyHandCard}}},
    {80, {{"Tutorials.Tooltips.StrictLinkedCards.Description", CardType::StrictColorLinkedCard}}},
    {84, {{"SourBearGang", CardType::MovingLockCard}}},
    {87, {{"SodaCannon", CardType::SodaCannonCard}}},
    {91,
     {{"HoldSlotGate1", CardType::HoldSlotGateCard},
      {"HoldSlotGate2"},
      {"Tutorials.Tooltips.HoldSlotGate.Description", hold}}},
    {94, {{"Peel1", CardType::ShifterCard}, {"Peel2", CardType::ShifterCard}, {"Peel3", hold}}},
};

std::string TextOf(const std::string& key) {
  return TextsOf({key.starts_with("Tutorials.") ? key : "Tutorials.Gameplay." + key}).front();
}

class LevelLessons : public app::Story {
 protected:
  void Begin(int32_t level, int32_t seed = 1) { StartInLevel(level, {.lessons = {all}, .seed = seed}); }

  static std::vector<engine::Rect> BoxesOf(const Subject& subject) {
    if (subject == Subject(stock)) return {Mat().StockPile().TopCardController()->ScreenBox()};
    if (const auto* place = std::get_if<CardMatLocation>(&subject)) {
      const engine::Vec3 middle = Mat().GetSubController(*place).ContentRoot().Position();
      const engine::Vec2 point(Mat().MatCamera().WorldToScreen(middle));
      return {{point.x, point.y, 1, 1}};
    }
    std::vector<engine::Rect> boxes;
    for (const rules::CardPtr& card : Rules().Tableau().GetRemainingCards()) {
      const auto* ranked = rules::As<rules::IRegularCard>(card);
      if (subject != Subject(card->Type()) && !(ranked && subject == Subject(ranked->Rank()))) continue;
      if (subject == Subject(CardType::RegularCard) && !Rules().CanBeActivated(card)) continue;
      boxes.push_back(Mat().GetCardController(card)->ScreenBox());
    }
    return boxes;
  }

  // What can be tapped: open cards, the tops of the piles, boosters and the undo button.
  static std::vector<engine::Rect> BoxesInPlay() {
    std::vector<engine::Rect> boxes;
    for (const auto& card : Mat().GetAllCardControllers()) {
      const bool isCovered = Rules().Tableau().Contains(card->Card()) && !Rules().Tableau().IsOnTop(card->Card());
      const bool isInStock = card->MatLocation() == stock && card->Card() != Rules().StockPile().TopCard();
      if (!isCovered && !isInStock) boxes.push_back(card->ScreenBox());
    }
    const auto undo = engine::SceneObject::FindFirst<hud::CoreUIUndoButtonView>();
    if (undo) boxes.push_back(engine::UiTransform::Of(*undo).ScreenBox());
    return boxes;
  }

  static void ExpectToBeLitAndUncovered(const Text& text) {
    const engine::Rect box = HintLog::TextBox();
    if (const auto meter = engine::SceneObject::FindFirst<hud::CoreUIStreakView>()) {
      EXPECT_FALSE(box.Overlaps(engine::UiTransform::Of(meter->Container()).ScreenBox())) << text.key;
    }
    if (std::holds_alternative<TheMeter>(text.subject)) return;
    if (std::holds_alternative<std::monostate>(text.subject)) {
      for (const engine::Rect& thing : BoxesInPlay()) EXPECT_FALSE(box.Overlaps(thing)) << text.key;
      return;
    }
    std::vector<engine::Rect> lit = BoxesOf(text.subject);
    std::erase_if(lit, [](const engine::Rect& thing) { return !HintLog::Highlight().Contains(thing.Center()); });
    EXPECT_FALSE(lit.empty()) << text.key;
    for (const engine::Rect& thing : lit) EXPECT_FALSE(box.Overlaps(thing)) << text.key;
  }

  // Plays as taught, at the pace of somebody who reads.
  void Attend(const LevelLesson& lesson) {
    SCOPED_TRACE(fmt::format("Level {}", lesson.level));
    HintLog log;
    log.onShown = [&](const std::string&) {
      if (log.texts.size() <= lesson.texts.size()) ExpectToBeLitAndUncovered(lesson.texts[log.texts.size() - 1]);
    };
    JumpIntoLevel(lesson.level);
    do {
      Run(0.3f);
    } while (log.texts.size() < lesson.texts.size() && PlayAMove());

    std::vector<std::string> expected;
    for (const Text& text : lesson.texts) expected.push_back(TextOf(text.key));
    log.texts.resize(std::min(log.texts.size(), expected.size()));
    EXPECT_EQ(log.texts, expected);
  }

  static bool IsStockOpen() {
    const board::MatCursorController& cursor = Mat().Cursor();
    return !Mat().StockPile().IsLocked() && !cursor.IsLocationLocked(stock) &&
           !cursor.IsCardTypeLocked(CardType::RegularCard);
  }

  // Whatever the taps have left, doing as told must lead to a win or to the end of the stock.
  void TapAtRandomAndThenObey(int32_t level, int32_t seed) {
    SCOPED_TRACE(fmt::format("Level {}, seed {}", level, seed));
    for (const char* once : {"Level7CoreWildcardTutorial", "LollipopIntroductionTutorial"}) {
      Services::Tutorials().UnmarkTutorialAsFinished(once);
    }
    JumpIntoLevel(level, {.seed = seed});
    base::Random whims(seed);
    for (int taps = whims.Next(20, 260); taps > 0 && !HasWon(); --taps) {
      const auto cards = Mat().GetAllCardControllers();
      const int choice = whims.Next(static_cast<int>(cards.size()) + 6) - 6;
      if (choice >= 0) TapCard(cards[choice]->Card());
      if (choice == -1) TapIfThere("UndoButton");
      if (choice == -2) TapIfThere("HoldButton");
      if (choice == -3) engine::Finger::Tap(engine::Screen::Size() * engine::Vec2(0.5f, 0.85f));
      if (choice == -4) TapCard(Rules().DiscardPile().TopCard());
      if (choice <= -5) TapCard(Rules().StockPile().TopCard());
      Step(whims.Next(8));
    }
    isInAHurry = true;
    int moves = 0;
    while (!HasWon() && !Rules().StockPile().IsEmpty() && PlayAMove()) ASSERT_LT(++moves, 300);
    EXPECT_TRUE(HasWon() || Rules().StockPile().IsEmpty() || IsStockOpen());
    if (HasWon()) CollectTheRewards();
  }
};

using engine::TestWorld;

class LevelLessonsAtAShape : public LevelLessons, public testing::WithParamInterface<TestWorld::Machine> {
 protected:
  LevelLessonsAtAShape() { TestWorld::machine = GetParam(); }
  ~LevelLessonsAtAShape() override { TestWorld::machine = usual; }

 private:
  const TestWorld::Machine usual = TestWorld::machine;
};

TEST_P(LevelLessonsAtAShape, ShowTheirTextsInOrderAndLightWhatTheySpeakOf) {
  StartAtHome(50, {.lessons = {all}});
  for (const LevelLesson& lesson : lessons) Attend(lesson);
}

TEST_P(LevelLessonsAtAShape, RemindOfTheUndoBesideItsButton) {
  StartAtHome(50, {.lessons = {all}});
  for (const auto& [level, key] : {std::pair(8, "Undo"), {14, "UndoReminder"}}) {
    JumpIntoLevel(level);
    while (Rules().GetAllCardsThatCanBeActivated().empty()) Draw();
    Draw();
    WaitToSee(TextOf(key));
    Run(0.3f);
    ExpectToBeLitAndUncovered({key});
    FollowAHint();
  }
}

INSTANTIATE_TEST_SUITE_P(, LevelLessonsAtAShape,
                         testing::Values(TestWorld::Machine{"de", 1024, 768}, TestWorld::Machine{"en", 1600, 900},
                                         TestWorld::Machine{"de", 2520, 1080}),
                         [](const auto& each) {
                           return fmt::format("{}{}", each.param.locale, each.param.screenWidth);
                         });

TEST_F(LevelLessons, WhoClearsACardEachHalfSecondHasTimeToReadAboutStreaks) {
  StartAtHome(50, {.lessons = {all}});
  constexpr int framesBetweenTaps = 30;
  const std::string invitation = ui::Localization::Get("General.Hint.TapToContinue");
  for (const int32_t level : {5, 6}) {
    SCOPED_TRACE(level);
    JumpIntoLevel(level);
    const auto meter = engine::SceneObject::FindFirst<hud::CoreUIStreakView>();
    std::vector<int> framesSeen;
    bool wasSeen = false;
    for (int frame = 0; std::ssize(framesSeen) < (level == 5 ? 2 : 1) || SeesAHint(); ++frame) {
      ASSERT_LT(frame, 3000);
      if (SeesAHint()) {
        if (!std::exchange(wasSeen, true)) framesSeen.push_back(0);
        ++framesSeen.back();
        ASSERT_FALSE(meter->IsPresentingAPrize() || Mat().StockPile().IsPlayingIntro());
      } else {
        wasSeen = false;
      }
      if (frame % framesBetweenTaps != 0) {
        Step();
        continue;
      }
      const bool isInvited = Sees(invitation);
      const rules::Cards playable = Rules().GetAllCardsThatCanBeActivated();
      TapCard(playable.empty() ? Rules().StockPile().TopCard() : playable.front());
      Step();
      ASSERT_TRUE(!isInvited || !SeesAHint()) << "The text asked for that tap";
    }
    for (const int frames : framesSeen) EXPECT_GE(frames, level == 5 ? 150 : 60);
  }
}

TEST_F(LevelLessons, TheTableKnowsTheLevelsThatShip) {
  StartAtHome(2);
  std::vector<int32_t> levelsWithARow;
  for (int32_t level = 1; level <= Settings::LevelProgression().LevelsCount(); ++level) {
    Services::LevelProgression().SetCurrentLevel(level - 1);
    const int32_t id = Services::LevelProgression().LevelData()->LevelId();
    if (Services::GetService<levels::ICoreTutorialLevels>().HasCoreTutorial(id)) levelsWithARow.push_back(level);
  }
  EXPECT_EQ(TutorialDefinitions::Tutorials().size(), 125u);
  EXPECT_EQ(levelsWithARow.size(), 46u);
  for (const LevelLesson& lesson : lessons) EXPECT_THAT(levelsWithARow, testing::Contains(lesson.level));
}

TEST_F(LevelLessons, Level1HintsAfterOneSecondAndThenAfterTwo) {
  Prepare({.lessons = {all}});
  Launch();
  Await("the lesson", [] { return RunningLesson() == "Level1CoreTutorial"; });
  EXPECT_EQ(Coins(), 5'000);
  EXPECT_FALSE(RunUntil(SeesAHint, 0.9f));
  EXPECT_TRUE(RunUntil(SeesAHint, 0.2f));
  EXPECT_TRUE(Sees(TextOf("CoreGameplay01")));

  FollowAHint();
  EXPECT_FALSE(RunUntil(SeesAHint, 1.8f));
  Clear(Rules().GetAllCardsThatCanBeActivated().front());
  EXPECT_FALSE(RunUntil(SeesAHint, 1));
  EXPECT_TRUE(RunUntil(SeesAHint, 1.1f));
  EXPECT_TRUE(Sees(TextOf("CoreGameplay02")));

  // The player may have been about to move.
  const int moves = Rules().ActionsCountIncludingUndo();
  TapCard(Rules().GetAllCardsThatCanBeActivated().front());
  Run(0.1f);
  EXPECT_EQ(Rules().ActionsCountIncludingUndo(), moves + 1);
  EXPECT_FALSE(SeesAHint());

  const int cardsInStock = Rules().StockPile().Count();
  TapCard(Rules().StockPile().TopCard());
  EXPECT_EQ(Rules().StockPile().Count(), cardsInStock);
}

TEST_F(LevelLessons, Level2ExplainsItsLockOnceAndThenTheStock) {
  Begin(2);
  const HintLog log;
  for (int taps = 0; taps < 2; ++taps) {
    TapCard(Rules().StockPile().TopCard());
    Run(0.3f);
    Clear(Rules().GetAllCardsThatCanBeActivated().front());
  }
  while (!Rules().GetAllCardsThatCanBeActivated().empty()) Clear(Rules().GetAllCardsThatCanBeActivated().front());
  EXPECT_TRUE(RunUntil(SeesAHint, 1.1f));
  Draw();
  EXPECT_FALSE(SeesAHint());
  EXPECT_THAT(log.texts, testing::ElementsAre(TextOf("StockpileLocked"), TextOf("Stockpile")));
}

TEST_F(LevelLessons, Level3ExplainsItsLockButNeverTheStock) {
  Begin(3);
  const HintLog log;
  while (Rules().GetAllCardsThatCanBeActivated().empty()) Draw();
  TapCard(Rules().StockPile().TopCard());
  while (!Rules().GetAllCardsThatCanBeActivated().empty()) Clear(Rules().GetAllCardsThatCanBeActivated().front());
  Run(2);
  EXPECT_THAT(log.texts, testing::ElementsAre(TextOf("StockpileLocked")));
}

TEST_F(LevelLessons, AHintThatComesMinutesIntoTheLevelIsGuardedToo) {
  Begin(8);
  while (Rules().GetAllCardsThatCanBeActivated().empty()) Draw();
  PassTime(base::TimeSpan::FromMinutes(3));
  isInAHurry = true;
  Draw();
  WaitToSee(TextOf("Undo"));
  engine::Finger::Tap(engine::Screen::Size() * engine::Vec2(0.5f, 0.99f));
  EXPECT_TRUE(SeesAHint());
  EXPECT_TRUE(FollowAHint());
  EXPECT_EQ(Owned(ItemType::Undo), 3);
}

TEST_F(LevelLessons, AQuickMoveLeavesAHintToBeReadAndATapBesideTheCardsEndsIt) {
  Begin(13);
  isInAHurry = true;
  const auto waitForTheGuard = [] {
    WaitToSee(TextOf("HoldSlot.DontForget"));
    Run(0.7f);
  };
  waitForTheGuard();
  engine::Finger::Tap(engine::Screen::Size() * engine::Vec2(0.5f, 0.99f));
  EXPECT_TRUE(RunUntil([] { return !SeesAHint(); }, 0.1f));

  JumpIntoLevel(13);
  waitForTheGuard();
  Draw();
  Run(1);
  EXPECT_TRUE(SeesAHint());
  EXPECT_TRUE(RunUntil([] { return !SeesAHint(); }, 2));
}

TEST_F(LevelLessons, Level7HidesTheWildcardUntilTheAceAndGivesItsGiftOnce) {
  Begin(7);
  EXPECT_FALSE(TapCardIn(CardMatLocation::WildcardSpot));
  EXPECT_FALSE(IsStockOpen());
  while (!SeesAHint()) PlayAMove();
  EXPECT_EQ(rules::As<rules::IRegularCard>(Rules().DiscardPile().TopCard())->Rank(), CardRank::A);
  EXPECT_EQ(Owned(ItemType::WildCard), 3);
  while (FollowAHint()) WaitForRest();
  EXPECT_EQ(rules::As<rules::IRegularCard>(Rules().DiscardPile().TopCard())->Rank(), CardRank::J);
  EXPECT_TRUE(IsStockOpen());

  TryAgain();
  EXPECT_EQ(RunningLesson(), "");
  EXPECT_EQ(Owned(ItemType::WildCard), 2);
}

TEST_F(LevelLessons, NothingIsLitUpWhileALessonKeepsItLocked) {
  for (const int32_t level : {10, 32}) {
    SCOPED_TRACE(level);
    Begin(level);
    int glimpses = 0;
    bool hasHoldGlowed = false;
    while (!HasWon() && PlayAMove()) {
      constexpr float longerThanAHintWaits = 1.3f;
      Run(longerThanAHintWaits);
      const engine::Ref<engine::SceneObject> holdGlow = engine::SceneObject::FindNamed("HoldGlow");
      hasHoldGlowed = hasHoldGlowed || holdGlow;
      EXPECT_FALSE(holdGlow && Mat().Cursor().IsLocationLocked(discard));
      if (!Mat().Cursor().IsLocationLocked(stock)) continue;
      ++glimpses;
      EXPECT_FALSE(Mat().StockPile().TopCardController()->Owner().Find("Highlight(Clone)"));
    }
    EXPECT_GT(glimpses, 5);
    EXPECT_TRUE(hasHoldGlowed);
    Quit();
  }
}

TEST_F(LevelLessons, WhatAnswersALockedTapAsksForTheTapThatItWaitsFor) {
  StartAtHome(50, {.lessons = {all}});
  for (const int32_t level : {10, 12}) {
    SCOPED_TRACE(level);
    JumpIntoLevel(level);
    while (!Sees(TextOf("HoldSlot.NoMatches"))) PlayAMove();
    PlayAMove();
    const auto tapTheLockedStock = [this] {
      TapCard(Rules().StockPile().TopCard());
      Await("the answer", SeesAHint);
      EXPECT_TRUE(RunUntil([] { return Sees(ui::Localization::Get("General.Hint.TapToContinue")); }, 3));
      FollowAHint();
    };
    tapTheLockedStock();
    Clear(Rules().GetAllCardsThatCanBeActivated().front());
    FollowAHint();
    Hold();
    tapTheLockedStock();
  }
}

TEST_F(LevelLessons, Level30GivesThreeHammersOnceEvenIfItIsLeft) {
  Begin(30);
  EXPECT_EQ(Owned(ItemType::Lollipop), 3);
  Kill();
  Launch();
  PlayTheNextLevel();
  EXPECT_FALSE(SeesAHint());
  EXPECT_EQ(Owned(ItemType::Lollipop), 3);
}

TEST_F(LevelLessons, ALessonWaitsForAPopupThatWasOpenedDuringTheDeal) {
  StartAtHome(30, {.lessons = {"LollipopIntroductionTutorial"}});
  OpenThePlayPopup();
  Tap("StartButton");
  Await("the level", IsInLevel);
  ui::ShowGenericInfoPopup("Title", "Message", "Ok", true);
  WaitForTheDeal();
  EXPECT_FALSE(RunUntil(SeesAHint, 2));
  Tap("CloseButton");
  Await("the lesson", SeesAHint);
}

TEST_F(LevelLessons, AWaitingLessonStaysBehindWhateverThePlayerOpens) {
  StartAtHome(50, {.lessons = {all}});
  const auto isShown = [] {
    return std::ranges::any_of(engine::Canvas::All(), [](const engine::Ref<engine::Canvas>& canvas) {
      const engine::SceneObject& node = canvas->Owner();
      return node.Get<engine_support::TutorialTextView>() || node.Get<engine_support::TutorialHighlightView>();
    });
  };
  // The tap on the menu ends what only asks for a tap.
  const auto waitsForAMove = [&] {
    Run(1);
    if (!SeesAHint() || !TapIfThere("Menu/More")) return false;
    Run(1);
    return SeesAHint();
  };
  for (const int32_t level : {7, 10, 12, 22, 30, 58, 94}) {
    JumpIntoLevel(level);
    while (!waitsForAMove()) ASSERT_TRUE(PlayAMove()) << level;
    for (const auto& [entry, wayOut] : {std::pair("Settings", "CloseButton"), {"EndGame", "BackButton"}}) {
      SCOPED_TRACE(testing::Message() << entry << " in level " << level);
      ChooseFromTheMenu(entry);
      Run(1);
      EXPECT_FALSE(isShown());
      Tap(wayOut);
      WaitForNoPopup();
      EXPECT_TRUE(isShown());
    }
  }
}

TEST_F(LevelLessons, WhatIsMissedWhileAReminderShowsBringsNoOther) {
  Begin(14);
  framework::IEventBus& bus = Services::EventBus();
  const auto count = [] { return engine::SceneObject::FindAll<engine_support::TutorialTextView>().size(); };
  bus.Publish(rules::MissedOpportunityToPlayCardEvent{});
  bus.Publish(rules::MissedOpportunityToUseHoldSlotEvent{});
  Step(2);
  EXPECT_EQ(count(), 1u);
  bus.Publish(rules::MissedOpportunityToUseHoldSlotEvent{});
  Run(1);
  EXPECT_EQ(count(), 1u);
  FollowAHint();
  EXPECT_FALSE(RunUntil(SeesAHint, 1));
  bus.Publish(rules::MissedOpportunityToUseHoldSlotEvent{});
  WaitToSee(TextOf("MissedHoldSlot"));
}

TEST_F(LevelLessons, TheSquattersCoverIsPointedAtOnlyWhileItCanBePlayed) {
  Begin(58);
  const rules::Tableau& tableau = Rules().Tableau();
  const rules::CardPtr squatter = tableau.Find(&rules::Is<rules::HoldSlotSquatterCard>);
  const rules::CardPtr cover = tableau.GetCardAt(tableau.GetSlot(squatter)->Above.front());
  std::set<bool> seen;
  for (int draws = 0; draws < 8; ++draws) {
    constexpr float secondsToFade = 0.7f;
    Run(secondsToFade);
    const bool canBePlayed = Rules().CanBeActivated(cover);
    EXPECT_EQ(SeesAHint(), canBePlayed);
    EXPECT_EQ(HintLog::Highlight() != engine::Rect(), canBePlayed || draws == 0);
    if (draws > 0) seen.insert(canBePlayed);
    Draw();
  }
  EXPECT_EQ(seen.size(), 2u);
}

TEST_F(LevelLessons, TheGateAndTheShiftersAreClearedAsTaught) {
  StartAtHome(50, {.lessons = {all}});
  for (int32_t seed = 1; seed <= 3; ++seed) {
    JumpIntoLevel(91, {.seed = seed});
    const int cards = Rules().Tableau().Count();
    while (!RunningLesson().empty() && PlayAMove()) Step(2);
    EXPECT_EQ(Rules().Tableau().Count(), cards - 1);
    EXPECT_FALSE(Rules().HoldSlot().IsEmpty());

    JumpIntoLevel(94, {.seed = seed});
    while (!RunningLesson().empty() && PlayAMove()) Step(2);
    EXPECT_FALSE(Rules().Tableau().Find([](rules::CardRef card) { return card->Type() == CardType::ShifterCard; }));
    // The last one went onto the card that was held.
    EXPECT_TRUE(Rules().HoldSlot().IsEmpty());
    EXPECT_FALSE(IsHeldByALesson());
  }
}

TEST_F(LevelLessons, ALessonThatWaitsForAClearWhichCannotComeLetsGo) {
  // The red card is held, and neither card behind the gate fits it or the one below.
  const auto spoilTheStock = [](levels::LevelData& level) {
    level.StockPileRiggedCards.front().Rank = level.StockPileRiggedCards.back().Rank;
  };
  StartInLevel(91, {.lessons = {all}, .changeLevel = spoilTheStock});
  while (FollowAHint()) Step(2);
  Draw();
  FollowAHint();
  Run(0.2f);
  EXPECT_EQ(RunningLesson(), "");
  EXPECT_FALSE(IsHeldByALesson());
  Undo();
}

TEST_F(LevelLessons, Level32AsksForTheAceOnlyOnceItCanBeTakenBack) {
  Begin(32);
  while (Rules().HoldSlot().IsEmpty()) PlayAMove();
  // A Queen that fits the King on the pile, while only the stock is open.
  TapCard(Rules().GetAllCardsThatCanBeActivated().front());
  WaitToSee(TextOf("HoldSlot.NoMatches"));
  FollowAHint();
  Draw();
  WaitToSee(TextOf("HoldSlot.UseConveyor"));
  UnHold();
}

TEST_F(LevelLessons, ALessonThatIsLeftHalfWayLocksNoLaterLevel) {
  Begin(32);
  FollowAHint();
  GiveUp();
  JumpIntoLevel(31);
  Draw();
  Hold();
  UnHold();
  EXPECT_FALSE(IsHeldByALesson());
  Undo();
}

TEST_F(LevelLessons, TheHoldSlotReminderComesAtTheFifthMissAndHoldsNoBoosterBack) {
  StartInLevel(31, {.lessons = {"HoldSlotMissTutorial"}, .boosters = {ItemType::UfoPreGameBooster}});
  EXPECT_THAT(board::CheckAtRest(Mat()), testing::IsEmpty());
  for (int misses = 1; misses <= 5; ++misses) {
    EXPECT_FALSE(SeesAHint());
    Services::EventBus().Publish(rules::MissedOpportunityToUseHoldSlotEvent{});
    Step(2);
  }
  EXPECT_TRUE(Sees(TextOf("MissedHoldSlot")));
  FollowAHint();
  EXPECT_EQ(RunningLesson(), "");
}

TEST_F(LevelLessons, TheOtherProgressionTeachesUndoAndRemindsOfAFullSlot) {
  StartAtHome(31, {.lessons = {all}});
  Settings::LevelProgression().SetActiveAbTestCase(1);
  JumpIntoLevel(31);
  const HintLog log;
  Services::EventBus().Publish(rules::MissedOpportunityToUseHoldSlotEvent{});
  Step(2);
  FollowAHint();
  EXPECT_EQ(Owned(ItemType::Undo), 3);
  Hold();
  // Holding the only card has turned the next one.
  for (int draws = 0; draws < 4; ++draws) Draw();
  EXPECT_THAT(log.texts, testing::ElementsAre(TextOf("MissedHoldSlot2"), TextOf("HoldSlot.RememberEmptyHoldSlot")));
}

TEST_F(LevelLessons, WhoIsStuckForTheFirstTimeGetsFreeCardsAlsoIfTheLastOneHadFitted) {
  StartAtHome(7, {.lessons = {"EgpTutorial"}});
  int lastCardsThatFitted = 0;
  for (int32_t seed = 1; seed <= 12; ++seed) {
    SCOPED_TRACE(seed);
    JumpIntoLevel(7 + seed % 2, {.seed = seed});
    while (!Rules().StockPile().IsEmpty()) Draw();
    if (Rules().HavePossibleMoves()) ++lastCardsThatFitted;
    while (Rules().HavePossibleMoves()) {
      ASSERT_FALSE(Sees(TextOf("EgpTutorial")));
      Clear(Rules().GetAllCardsThatCanBeActivated().front());
    }
    if (!HasWon()) {
      EXPECT_TRUE(RunUntil([] { return Sees(TextOf("EgpTutorial")); }, 0.1f));
    }
  }
  EXPECT_GT(lastCardsThatFitted, 2);

  const int64_t coins = Coins();
  EXPECT_TRUE(FollowAHint());
  Step(2);
  EXPECT_FALSE(Rules().StockPile().IsEmpty());
  EXPECT_EQ(Coins(), coins);
  EXPECT_TRUE(Services::Tutorials().HasFreeNewCardsBeenReceived());
}

constexpr std::array levelsWithLocks{1, 2, 7, 10, 12, 30, 32, 91, 94};

TEST_F(LevelLessons, RandomTapsNeverLeaveThePlayerStuck) {
  StartAtHome(50, {.lessons = {all}});
  for (const int32_t level : levelsWithLocks) TapAtRandomAndThenObey(level, level);
}

class LongLevelLessons : public LevelLessons, public testing::WithParamInterface<int> {};

TEST_P(LongLevelLessons, RandomTapsNeverLeaveThePlayerStuck) {
  StartAtHome(50, {.lessons = {all}});
  for (int32_t seed = 1; seed <= 30; ++seed)
    TapAtRandomAndThenObey(GetParam(), seed + 100 * GTEST_FLAG_GET(random_seed));
}

INSTANTIATE_TEST_SUITE_P(, LongLevelLessons, testing::ValuesIn(levelsWithLocks), testing::PrintToStringParamName());

}  // namespace
}  // namespace tutorials
