/*
 * Plays the board through the running app, with taps, passing time and restarts, and then compares
 * the event's record, the balances and the tracked events. A test either arrives at home and earns
 * its way in, or puts the pawn on the board with StartOn, whose numbers are the tile, the laps
 * done and the dice. Rolls are given their number, so the stops and sums can be worked out
 * beforehand. The tests about kills check that a reward or exchange is neither lost nor paid
 * twice.
 */
#include <gmock/gmock.h>

#include "app/testing/planned_reminders.h"
#include "app/testing/regular_player.h"
#include "app/testing/server_copy.h"
#include "app/testing/tracked_events.h"
#include "contracts/features/feature_events.h"
#include "economy/settings/economy_settings.h"
#include "engine/drawing/camera.h"
#include "engine/drawing/sprite.h"
#include "engine/testing/finger.h"
#include "engine/widgets/image.h"
#include "engine/widgets/label.h"
#include "features/achievements/local_platform.h"
#include "features/crown_cards/collections_service.h"
#include "features/dice/testing/roller.h"
#include "features/shop/testing/shopper.h"
#include "features/shop/tokens/tokens_upsell_popup.h"
#include "kit/celebration/celebration_popup.h"
#include "rewards/play/play_popup_controller.h"
#include "rewards/popup/rewards_popup.h"
#include "scenes/scene_manager.h"
#include "tutorials/testing/hint_log.h"
#include "ui/animation/game_speed_service.h"
#include "ui/items/item_icons.h"

namespace dice {
namespace {

using base::TimeSpan;
using engine::SceneObject;
using rules::ItemType;
using scenes::OSceneManager;
using testing::ElementsAre;

class DiceBoard : public Roller<app::RegularPlayer> {
 protected:
  static DiceRollService& Game() { return Services::DiceRoll(); }
  static int64_t Dice() { return Owned(ItemType::Dices); }
  // Meant for tiles whose first prize is coins. A tile without prizes fails at the access.
  static int64_t CoinsOnTile(int32_t tile) {
    return CoinsFor(Settings::Economy().GetDiceRollTileReward(tile).at(0).amount);
  }
  static auto Tracked(std::string_view trigger) { return app::TrackedGenericEvents("DiceRollEvent", trigger); }
  // Compares local positions, so the pawn and the tiles must be placed in the same space. Answers
  // 0 while the pawn is between two tiles.
  static int32_t TileUnderThePawn() {
    const engine::Vec3 pawn = SceneObject::FindFirst<DiceRollPawnController>()->Place().LocalPosition();
    for (int32_t tile = 1; tile <= numTiles; ++tile) {
      const engine::Vec3 place = SceneObject::FindFirst<DiceRollBoardController>()->Tile(tile).Place().LocalPosition();
      if (glm::distance(pawn, place) < 0.01f) return tile;
    }
    return 0;
  }
};

TEST_F(DiceBoard, APlayerWinsDiceRunsOutBuysPacksAndFinishesTheBoard) {
  Arrive();
  PlayTheNextLevel();
  PlayToTheWin();
  CollectTheRewards();
  WaitUntilHomeIsFree();
  EXPECT_GE(Dice(), 2);
  shop::WaitForTheStore();
  Enter();

  int packs = 0;
  // Each round rolls until the dice run out, which brings the offer, or until the finished board
  // leads home. Only the latter ends the loop.
  while (true) {
    Tap("AutoRollButton");
    TapOnUntil([] { return IsAtHome() || SeesPopup<shop::TokensUpsellPopup>(); });
    if (IsAtHome()) break;
    EXPECT_EQ(Dice(), 0);
    EXPECT_FALSE(DiceRollSceneRoot::Current()->IsAutoRolling());
    // Position 9 holds the stop reason in this event, and position 14 further down holds the
    // status.
    EXPECT_EQ(Tracked("auto_roll_end").back()[9], "out_of_dice");
    Tap("TokensUpsellPopup/BuyButton");
    shop::PayAndCollect();
    ++packs;
    PassTime(TimeSpan::FromHours(1));
  }
  EXPECT_GT(packs, 0);
  WaitUntilHomeIsFree();
  // Four laps finish the board: three of them reach a milestone, and one is a plain lap.
  EXPECT_EQ(Tracked("dice_mile").size(), 3u);
  EXPECT_EQ(Tracked("dice_loop").size(), 1u);
  EXPECT_EQ(Tracked("event_end").at(0)[14], "Complete");
  EXPECT_TRUE(Services::CollectionsService().RewardedPacks().empty());
  EXPECT_EQ(Services::GameSpeedService().GetGameSpeed(), ui::GameSpeed::NORMAL);
  EXPECT_EQ(Game().EventId(), 0);
  ExpectTheBooksToBeRight();

  // By then the next weekly occurrence has begun, and the finished one must not keep it from
  // starting.
  PassTime(TimeSpan::FromDays(7));
  EXPECT_TRUE(Game().IsRunning());
}

// Six steps from tile 20 are 21, 22, 23, 24, 1 and 2. The milestone's popup interrupts them on
// tile 1, and the last hop follows once it is closed.
TEST_F(DiceBoard, ASixFromTileTwentyIsFourHopsTheMilestoneAndOneHop) {
  StartOn(20, 0, 1);
  const int64_t before = Coins();
  std::vector<int32_t> stops;
  BeginToRoll(6);
  TapOnUntil([&] {
    // The popup is noted as -1. Zero, the pawn in the air, is skipped, and a stop counts when it
    // is first seen, however often the loop looks.
    const int32_t stop = SeesPopup<rewards::RewardsPopup>() ? -1 : TileUnderThePawn();
    if (stop != 0 && std::ranges::count(stops, stop) == 0) stops.push_back(stop);
    return !DiceRollSceneRoot::Current()->IsRollButtonPressed();
  });
  EXPECT_THAT(stops, ElementsAre(20, 21, 22, 23, 24, 1, -1, 2));
  EXPECT_EQ(Game().Tile(), 2);
  EXPECT_EQ(Coins() - before, CoinsFor(400));
  EXPECT_EQ(Owned(ItemType::Undo), 1);
  EXPECT_EQ(Tracked("dice_roll").size(), 1u);
  // One lap is done and the next milestone is at two, so none of the one lap in between has been
  // made.
  EXPECT_TRUE(Sees("Laps 0/1"));
  EXPECT_TRUE(Sees("Round 2"));
}

TEST_F(DiceBoard, TheDoublerTurnsThreeDiceIntoSixAndIsSpentOnTheGoalToo) {
  StartOn(5, 2, 5);
  Roll(1);
  EXPECT_TRUE(Game().RewardDoublerActive());
  Game().SetTile(12);
  Roll(3);
  // Five dice less two rolls are 3, and the tile's 3 dice are doubled to 6.
  EXPECT_EQ(Dice(), 3 + 6);
  EXPECT_FALSE(Game().RewardDoublerActive());
  Roll(2);
  Game().SetTile(23);
  Roll(1);
  EXPECT_FALSE(Game().RewardDoublerActive());
  // Reaching tile 24 does not complete the lap; the step from there to tile 1 does.
  EXPECT_EQ(Game().Laps(), 2);

  const int64_t before = Coins();
  Roll(1);
  EXPECT_EQ(Game().Laps(), 3);
  // The third lap reaches no milestone, so tile 1 pays its own prize, and pays it undoubled.
  EXPECT_EQ(Coins() - before, CoinsOnTile(1));
  EXPECT_TRUE(Sees("1+"));
  EXPECT_EQ(SceneObject::FindNamed("DiceCounter")->Find("Amount")->Get<engine::Label>()->Text(), "6");
  // The server's copy holds whole milliseconds, so the local date is cut to the same precision
  // before the two are compared.
  app::ExpectTheServersCopyToBeWhole<DiceRollUserData>([](DiceRollUserData& data) {
    data.lastActive = base::DateTime::FromUnixMilliseconds(data.lastActive.Value().ToUnixMilliseconds());
  });
}

TEST_F(DiceBoard, WhoeverPaysForALevelWhileTheBoardIsStillToComeGetsTheLevel) {
  Arrive();
  WaitUntilHomeIsFree();
  // As the lesson does until its light has faded.
  Game().DelayLoadDiceRollScene = true;
  Tap("DiceButton/Dish");
  OpenThePlayPopup();
  Tap("StartButton");
  Await("the way into the level", OSceneManager::IsLoadingSceneInProgress);
  // The board is released while the level is already loading, so that both compete for the next
  // scene.
  Game().DelayLoadDiceRollScene = false;
  WaitForTheDeal();
}

// Plays all 60 pairs of animation and number on the die itself, which is why no dice are needed in
// the inventory.
TEST_F(DiceBoard, EveryThrowEndsWithTheWantedNumberFacingTheCamera) {
  StartOn(1, 0, 0);
  const auto die = SceneObject::FindFirst<DiceRollAnimator>();
  const engine::Vec3 view = SceneObject::FindNamed("BoardCamera")->Get<engine::Camera>()->Forward();
  Services::GameSpeedService().SetGameSpeed(ui::GameSpeed::FAST);
  ASSERT_EQ(die->AnimationAmount(), 10);
  // Starts at the best value, a face exactly in line with the view, and keeps the worst one found,
  // so a single bad throw fails the limit in degrees.
  float leastCosine = 1;
  for (int32_t index = 1; index <= 10; ++index) {
    for (int32_t number = 1; number <= 6; ++number) {
      const engine::RoutineHandle playing = die->Start(die->Play(number, index));
      Await("the die to lie", [&] { return !playing.IsRunning(); });
      const auto face = die->Owner().Find("Face" + std::to_string(number));
      EXPECT_THAT(face->Get<engine::Image>()->GetSprite()->Name(), testing::EndsWith(std::to_string(number)));
      // A negative product means that the face lies on the camera's side of the die's centre.
      EXPECT_LT(glm::dot(face->Place().Position() - face->Parent()->Place().Position(), view), 0);
      leastCosine = std::min(leastCosine, glm::dot(face->Place().Rotation() * engine::Vec3(0, 0, 1), view));
    }
  }
  RecordProperty("degrees", std::to_string(engine::Degrees(std::acos(leastCosine))));
  EXPECT_LT(engine::Degrees(std::acos(leastCosine)), 8.1f);
}

TEST_F(DiceBoard, AMilestoneIsPaidOnceWhereverTheGameIsKilled) {
  StartOn(numTiles, 0, 1);
  const int64_t before = Coins();
  KillAtEveryWrite([] { Roll(1); },
                   [&] {
                     WaitUntilHomeIsFree();
                     // The lap decides what is expected: either it was counted, and the pawn is on
                     // tile 1 with the reward paid, or nothing happened and it still stands on the
                     // goal. Waiting for home first gives an owed reward time to be paid.
                     EXPECT_EQ(Game().Tile(), Game().Laps() == 1 ? 1 : numTiles);
                     EXPECT_EQ(Coins() - before, Game().Laps() * CoinsFor(400));
                   });
}

TEST_F(DiceBoard, NoDieIsSpentAfterTheLastMilestoneAndTheRestIsExchangedOnce) {
  StartOn(numTiles, 3, 8);
  // Without the pack, whose duplicates would pay coins too.
  Settings::Economy().diceRollMilestoneRewardSettings.back().rewards = {{economy::RewardType::ScaledCoins, 1000}};
  const int64_t before = Coins();
  int celebrations = 0;
  const auto counting = Services::EventBus().Listen<DiceRollCompletedEvent>([&] { ++celebrations; });
  Tap("AutoRollButton");
  TapOnUntil(IsAtHome);
  WaitUntilHomeIsFree();
  EXPECT_EQ(celebrations, 1);
  EXPECT_EQ(Tracked("event_end").size(), 1u);
  // Position 5 is the dice balance. One die of eight finished the board, and the end is reported
  // before the other seven are taken away.
  EXPECT_EQ(Tracked("event_end").at(0)[5], "7");
  // The milestone pays 1000, and the seven dice left over bring 25 apiece, 175 together, both
  // scaled by CoinsFor.
  EXPECT_EQ(Coins() - before, CoinsFor(1000) + CoinsFor(7 * 25));
  EXPECT_EQ(Dice(), 0);
  EXPECT_FALSE(CanTap("DiceButton/Dish"));
}

// The kill comes while the popup is open. The finish must still be owed then, so that the next
// launch announces it and celebrates.
TEST_F(DiceBoard, AKillAtTheLastMilestoneOnlyPutsTheCelebrationOff) {
  StartOn(numTiles, 3, 1);
  BeginToRoll(1);
  WaitForPopup<kit::CelebrationPopup>();
  Kill();
  Launch();
  int celebrations = 0;
  const auto counting = Services::EventBus().Listen<DiceRollCompletedEvent>([&] { ++celebrations; });
  GetOnUntil("for the celebration", SeesPopup<kit::CelebrationPopup>);
  EXPECT_EQ(celebrations, 1);
}

TEST_F(DiceBoard, DuringTheFairTheLastMilestoneBringsASpecialCrownCard) {
  StartAtHome(49, {.features = {"dice", "achievements"}, .date = tuesday.AddDays(14)});
  const int32_t fair = 2;
  ASSERT_TRUE(Services::CollectionsService().IsSpecialCollectionSetActive(fair));
  ASSERT_EQ(Services::CollectionsService().GetNumberCardsInSet(fair), 0);
  Game().SetTile(numTiles);
  // One lap short of the last milestone, so the event stays open until the roll completes the
  // fourth.
  Game().CheatSetLap(3);
  Give(ItemType::Dices, 1);
  Enter();
  BeginToRoll(1);
  TapOnUntil(IsAtHome);
  EXPECT_GE(Services::CollectionsService().GetNumberCardsInSet(fair), 1);
  // One roll of fifty is 2 percent.
  EXPECT_EQ(Services::GetService<achievements::LocalPlatform>().BestOf(kit::Achievement::RollThemBones), 2)
      << "One roll of fifty";
}

// The first reminder is for the end on Friday the 9th. Three days later the event is over, and the
// reminder is for the next start, on Tuesday the 13th.
TEST_F(DiceBoard, ThePlayerIsRemindedOfItsEndAndThenOfItsReturn) {
  Arrive();
  app::ExpectReminders(device::ReminderOrder::Dice, {{"Events.DiceGameEnding", base::DateTime::Utc(2026, 1, 9)}});
  PassTime(TimeSpan::FromDays(3));
  WaitUntilHomeIsFree();
  app::ExpectReminders(device::ReminderOrder::Dice, {{"Events.DiceGameReady", base::DateTime::Utc(2026, 1, 13)}});
}

TEST_F(DiceBoard, LeftoversAreExchangedOnceWhereverTheGameIsKilled) {
  Arrive();
  Give(ItemType::Dices, 7);
  const int64_t before = Coins();
  KillAtEveryWrite(
      [&] {
        PassTime(TimeSpan::FromDays(3));
        WaitUntilHomeIsFree();
      },
      [&] {
        WaitUntilHomeIsFree();
        // A lost exchange would show as a difference of 0, a repeated one as twice this sum.
        EXPECT_EQ(Coins() - before, CoinsFor(7 * 25));
        EXPECT_EQ(Dice(), 0);
      });
}

TEST_F(DiceBoard, AnEndInALevelOrWhileTheGameIsClosedIsSettledAtHome) {
  Arrive();
  Give(ItemType::Dices, 7);
  PlayTheNextLevel();
  int64_t before = Coins();
  PassTime(TimeSpan::FromDays(3));
  Run(2);
  // The event is past its end, but inside a level the dice stay untouched until the player is home
  // again.
  EXPECT_EQ(Dice(), 7);
  GiveUp();
  WaitUntilHomeIsFree();
  EXPECT_EQ(Coins() - before, CoinsFor(7 * 25));

  // Three days and these four make a full week, so a new event is running before the dice are
  // given.
  PassTime(TimeSpan::FromDays(4));
  Give(ItemType::Dices, 7);
  before = Coins();
  Quit();
  PassTime(TimeSpan::FromDays(7));
  Launch();
  WaitUntilHomeIsFree();
  EXPECT_EQ(Coins() - before, CoinsFor(7 * 25));
  // The first event, the one after a week and the one that begins after the relaunch.
  EXPECT_EQ(Tracked("event_start").size(), 3u);
}

TEST_F(DiceBoard, TheWayOutWaitsForTheRollAndAFailedRollLeadsHome) {
  StartOn(1, 0, 2);
  BeginToRoll(3);
  Tap("ExitButton");
  WaitForHome();
  // Three steps from tile 1. The exit was tapped during the roll, but the move is completed before
  // the scene closes.
  EXPECT_EQ(Game().Tile(), 4);

  Enter();
  // Takes away the icon of a prize so that the roll to tile 5 fails. The player must then get home
  // without a tap on the exit.
  std::erase_if(Settings::IconPathProviderSettings().itemIconPathByItemType,
                [](const auto& icon) { return icon.key == ItemType::Lollipop; });
  BeginToRoll(1);
  WaitForHome();
  EXPECT_FALSE(TakeErrors().empty());
}

TEST_F(DiceBoard, WhoAsksForTheRulesDuringARollReadsThemBeforeTheNext) {
  StartOn(1, 0, 3);
  BeginToRoll(3);
  Tap("InfoButton");
  Tap("AutoRollButton");
  WaitForPopup<DiceRollInfoPopup>();
  Run(2);
  // One die of three went into the first roll. Auto roll is on, yet the open rules hold back the
  // next throw.
  EXPECT_EQ(Dice(), 2);
}

// A fixture name of its own lets a test filter pick or leave out the long run.
class LongDiceBoard : public DiceBoard {};

TEST_F(LongDiceBoard, AmongAllFeaturesTheRegularPlayerLearnsItAndRollsWhatTheyWin) {
  StartAtHome(47, {.features = {app::all}, .lessons = {"DiceRollTutorial"}, .date = tuesday});
  WaitUntilHomeIsFree();
  for (int level = 0; level < 6; ++level) WinTheNextLevel();
  EXPECT_GT(Tracked("dice_roll").size(), 1u);
  ExpectTheBooksToBeRight();
}

TEST_F(DiceBoard, TheLessonGivesADieAndLeadsToTheFirstRoll) {
  Arrive({"DiceRollTutorial"});
  const tutorials::HintLog log;
  WaitUntilHomeIsFree();
  EXPECT_EQ(log.texts, tutorials::TextsOf({"Tutorials.Meta.DiceRoll.Text1", "Tutorials.Meta.DiceRoll.Text2",
                                           "Tutorials.Meta.DiceRoll.Text3"}));
  EXPECT_GT(Game().Tile(), 1);
}

TEST_F(DiceBoard, WhoTapsPlayRightAfterTheLessonsButtonTakesNothingAlongOntoTheBoard) {
  Arrive({"DiceRollTutorial"});
  // The point is taken before the lesson begins, because the tap further down goes to bare
  // coordinates and not to the button by name.
  const engine::Vec2 play = engine::Finger::PointOn(*SceneObject::FindNamed("PlayButton"));
  Await("the lesson", SeesAHint);
  Tap("DiceButton/Dish");
  engine::Finger::Tap(play);
  WaitForScene(scenes::OstrelScene::DiceRoll);
  WaitForPopup<DiceRollInfoPopup>();
  EXPECT_FALSE(SeesPopup<rewards::PlayPopupController>());
}

}  // namespace
}  // namespace dice
