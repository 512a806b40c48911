/*
 * Plays the event mostly by taps on named objects, and compares spoons, coins, stages and saved
 * records with what the event service and the settings say. The fixture adds a few helpers to a
 * simulated regular player, who can pass days, quit, and be killed in the middle of a step. Most
 * tests arrive at the same fixed date with a given number of spoons, open the board and dig with
 * knowledge of the hidden sweets. Where a test changes settings, it does so before it opens the
 * board.
 */
#include <gmock/gmock.h>

#include <set>

#include "app/testing/broken_rewards.h"
#include "app/testing/planned_reminders.h"
#include "app/testing/regular_player.h"
#include "app/testing/tracked_events.h"
#include "base/json.h"
#include "base/random.h"
#include "contracts/economy/rewards_service.h"
#include "economy/settings/economy_settings.h"
#include "engine/canvas/ui_transform.h"
#include "engine/testing/finger.h"
#include "engine/widgets/image.h"
#include "features/achievements/local_platform.h"
#include "features/digging/testing/digger.h"
#include "features/shop/testing/shopper.h"
#include "kit/celebration/celebration_popup.h"
#include "player_data/api/all_player_data_dto.h"
#include "player_data/sync/server_sections.h"
#include "rewards/popup/claim_and_show.h"
#include "tutorials/testing/hint_log.h"

namespace digging {
namespace {

using base::TimeSpan;
using rewards::RewardsPopup;
using rules::ItemType;
using testing::ElementsAre;
using testing::SizeIs;

class ChocolateHunt : public Digger<app::RegularPlayer> {
 protected:
  static auto Tracked(std::string_view trigger) { return app::TrackedGenericEvents("diggingEvent", trigger); }
  // Without an open popup this is false rather than an error, so it can be awaited before the
  // board is there.
  static bool IsBoardFree() {
    const auto popup = ui::PopupManager::Instance().Find<DiggingEventPopup>();
    return popup && !popup->Board()->IsUIBlocked();
  }
  static void TakeTheRewards() {
    WaitForPopup<RewardsPopup>();
    WaitToSee("Tap to collect");
    engine::Finger::Tap(engine::Vec2(20));
    Await("the rewards to go", [] { return !SeesPopup<RewardsPopup>(); });
  }
  // Resolves the items as for a claim, which turns scaled coins into a plain amount. It reads the
  // first reward alone, so the coins must come first, and an empty list throws.
  static int64_t CoinsFor(const economy::RewardBundle::Items& items) {
    const auto resolved = Services::Rewards().ResolveToClaim(economy::RewardBundle::CreateItemBundle(items));
    return resolved.Rewards.at(0).Amount;
  }
};

// One run from the first won spoons to the end of the hard mode. Stages count from 0: 0 to 4 are
// the normal mode, 5 and 6 the hard one.
TEST_F(ChocolateHunt, WonAndBoughtSpoonsDigThroughAllSevenStages) {
  ArriveWith(0, {"digging", "achievements"});
  app::ExpectReminders(device::ReminderOrder::Digging,
                       {{"Events.ChocolateHuntEnding", base::DateTime::Utc(2026, 1, 12)}});
  std::vector<bool> finishedModes;
  const auto listening = Services::EventBus().Listen<economy::DiggingEventLastStageCompletedEvent>(
      [&](const auto& event) { finishedModes.push_back(event.IsHardMode); });
  PlayTheNextLevel();
  PlayToTheWin();
  CollectTheRewards();
  ASSERT_EQ(Digging().Spoons(), 5);

  shop::WaitForTheStore();
  OpenTheBoard();
  // The five spoons from the win are just enough: the first stage hides sweets under eight
  // squares, and digging stops with three left. The next tap has no spoon to spend and brings up
  // the offer.
  DigUntilSoManyAreLeft(3);
  Tap(NameOfSquare(Digging().ChocolatesCoordinatesLeftToClear().front()));
  Tap("BuyButton");
  shop::PayAndCollect();
  ASSERT_EQ(Digging().Spoons(), 25);

  for (int32_t stage = 0; stage < 7; ++stage) {
    if (stage == 5) Tap("DiggingStartHard/DoneButton");
    Await("the board", [stage] { return IsBoardFree() && Digging().CurrentStage() == stage; });
    // In the hard mode a square can take three spoons, so three for each remaining square are
    // enough at any stage. Stage 0 needs none, since 25 spoons are at hand for its last three
    // squares.
    if (stage > 0) Give(ItemType::DiggingSpoon, 3 * Digging().ChocolatesCoordinatesLeftToClear().size());
    // Read anew at each stage, so that the difference below is the gift of this stage alone.
    const int64_t coins = Coins();
    DigUntilSoManyAreLeft(0);
    TakeTheRewards();
    EXPECT_EQ(Coins() - coins, CoinsFor(Digging().GiftOf(stage).Rewards)) << stage;
    // The achievement must stay at 0 through stage 5 and jump to 100 with the last one.
    EXPECT_EQ(Services::GetService<achievements::LocalPlatform>().BestOf(kit::Achievement::SweetestHunter),
              stage == 6 ? 100 : 0);
  }
  WaitForPopup<kit::CelebrationPopup>();
  WaitUntilHomeIsFree();
  EXPECT_THAT(Tracked("rozaz_found"), SizeIs(26));
  ASSERT_THAT(Tracked("event_end"), SizeIs(1));
  EXPECT_EQ(Tracked("event_end")[0][6], "Event not available");
  EXPECT_EQ(Tracked("event_end")[0][8], "True");
  EXPECT_FALSE(CanTap("DiggingButton/Dish")) << "It doesn't start again on the same days";
  // The event is raised twice, at the end of the normal mode and again at the end of the hard one.
  EXPECT_THAT(finishedModes, ElementsAre(false, true));
  app::ExpectReminders(device::ReminderOrder::Digging,
                       {{"Events.ChocolateHuntReady", base::DateTime::Utc(2026, 1, 16)}});

  // The events are a week apart: this one began on 9 January, the next begins on the 16th, and
  // seven days from here lead into it.
  PassTime(TimeSpan::FromDays(7));
  Await("the next event", [] { return Digging().ShouldIconBeVisible() && Digging().CurrentStage() == 0; });
}

// First checks the placement by itself for each stage, then that a killed game brings back the
// same board, and last a board that is too small.
TEST_F(ChocolateHunt, SweetsFitWithoutOverlapAndStayWhereTheyAre) {
  ArriveWith(2);
  const DiggingEventSettings& settings = Settings::DiggingEventSettings();
  for (const DiggingEventStage& stage : settings.stages) {
    for (int32_t seed = 0; seed < 100; ++seed) {
      // Fixed seeds make a failing placement repeatable.
      base::Random random(seed);
      const auto sweets = PlaceSweets(settings, stage, random);
      ASSERT_EQ(sweets.size(), stage.hiddenRozazIds.size());
      std::set<std::pair<int32_t, int32_t>> taken;
      for (const HiddenRozazPosition& sweet : sweets) {
        for (const auto [x, y] : GetAllCoordinates(settings, sweet)) {
          ASSERT_TRUE(x >= 0 && x < stage.boardSideWidth && y >= 0 && y < stage.boardSideHeight);
          // The insertion fails if an earlier sweet already lies on this square.
          ASSERT_TRUE(taken.emplace(x, y).second);
        }
      }
    }
  }

  OpenTheBoard();
  Tap("Square1_2");
  const auto before = Digging().HiddenRozazPositions();
  Kill();
  Launch();
  OpenTheBoard();
  EXPECT_EQ(Digging().HiddenRozazPositions(), before);
  EXPECT_TRUE(Digging().IsChocolateCleared({1, 2}));

  // On a board of 3 by 3, a sweet of 2 by 2 covers the middle square wherever it lies, so two of
  // them can't fit. The placement must then give up with an empty list and one error instead of
  // searching on.
  EXPECT_THAT(PlaceSweets(Settings::DiggingEventSettings(),
                          {3, 3, {HiddenRozazId::Square2x2, HiddenRozazId::Square2x2}}, whims),
              SizeIs(0));
  EXPECT_THAT(TakeErrors(), ElementsAre(testing::HasSubstr("in 101 iterations")));
}

TEST_F(ChocolateHunt, AWhiteSquareCracksTwiceAndBreaksAtTheThirdSpoon) {
  ArriveWith(3);
  // With the offer switched off, a tap without spoons leads to the hint about winning levels,
  // which is awaited below.
  Settings::DiggingEventSettings().tokensUpsellConfig.upsellEnabled = false;
  Digging().CheatStartHardMode();
  OpenTheBoard();
  const auto square = engine::SceneObject::FindNamed("Square0_0");
  // The picture is checked before each tap: untouched, cracked once, cracked twice. The third tap
  // takes the last spoon and hides the image.
  for (const char* picture : {"white-0", "white-3", "white-5"}) {
    EXPECT_THAT(square->Get<engine::Image>()->GetSprite()->Name(), testing::EndsWith(picture));
    Tap("Square0_0");
  }
  EXPECT_FALSE(square->Get<engine::Image>()->IsEnabled());
  EXPECT_EQ(Digging().Spoons(), 0);

  Tap("Square1_0");
  WaitToSee("Win levels");
  // A tap that had no spoon to spend must not count as a crack.
  EXPECT_EQ(Digging().GetChocolateTapCount({1, 0}), 0);
}

TEST_F(ChocolateHunt, AQuickSecondTapNearASquaresEdgeCostsNoSpoon) {
  ArriveWith(8);
  OpenTheBoard();
  Run(1);
  // Offsets are in parts of the square's size from its middle. The edge lies at 0.5, so 0.48 is
  // barely inside, and each of the four edges is tried once.
  const std::pair<Coordinates, engine::Vec2> tapsNearAnEdge[] = {
      {{1, 1}, {-0.48f, 0}}, {{2, 1}, {0, 0.48f}}, {{1, 2}, {0, -0.48f}}, {{2, 2}, {0.48f, 0}}};
  for (const auto& [cell, fromMiddle] : tapsNearAnEdge) {
    const auto square = engine::SceneObject::FindNamed(NameOfSquare(cell));
    const engine::Rect box = engine::UiTransform::Of(*square).ScreenBox();
    // Both taps go to the same point with no wait between them. Eight taps on four squares must
    // cost four of the eight spoons.
    for (int taps = 0; taps < 2; ++taps) engine::Finger::Tap(box.Center() + fromMiddle * box.Size());
    EXPECT_TRUE(Digging().IsChocolateCleared(cell));
  }
  EXPECT_EQ(Digging().Spoons(), 4);
}

// Repeats the last dig of a stage with a kill at the writes on the way, and checks that the stage
// is either paid and left behind, or neither.
TEST_F(ChocolateHunt, AStageIsPaidOnceWhereverTheGameIsKilled) {
  ArriveWith(8);
  OpenTheBoard();
  DigUntilSoManyAreLeft(1);
  // Each square that crumbles by itself would be one more write.
  for (const Coordinates cell : Digging().AllCells()) {
    if (!Digging().RozazUnderCoordinates(cell)) Digging().ChocolateCleared(cell);
  }
  const int64_t before = Coins();
  const int64_t gift = CoinsFor(Digging().GiftOf(0).Rewards);
  KillAtEveryWrite(
      [] {
        DigUntilSoManyAreLeft(0);
        TakeTheRewards();
        Await("the next board", IsBoardFree);
      },
      [&] {
        WaitUntilHomeIsFree();
        // The last spoon tells on which side of the kill the game came back. If it is spent, the
        // gift must have been paid once and the next stage reached; if not, the coins and the
        // stage must be as before.
        const bool isDug = Digging().Spoons() == 0;
        EXPECT_EQ(Coins() - before, isDug ? gift : 0);
        OpenTheBoard();
        EXPECT_EQ(Digging().CurrentStage(), isDug ? 1 : 0);
      });
}

TEST_F(ChocolateHunt, TheEndWaitsForTheBoardAndAStageWithoutAGiftBlocksNothing) {
  ArriveWith(200);
  // Leftover spoons would otherwise be exchanged for coins at the end. Dropping the last entry of
  // the rewards leaves the seventh stage without a gift, while stage 5 keeps its own.
  Settings::DiggingEventSettings().tokenReplacementEnabled = false;
  Settings::Economy().diggingEventRewardSettings.pop_back();
  Digging().CheatStartHardMode();
  OpenTheBoard();
  DigUntilSoManyAreLeft(0);
  const int64_t before = Coins();
  // Three days from noon on the 9th go past the end of the event while the board is still open.
  // Stage 5 must still pay, and stage 6 can still be dug.
  PassTime(TimeSpan::FromDays(3));
  TakeTheRewards();
  EXPECT_EQ(Coins() - before, CoinsFor(Digging().GiftOf(5).Rewards));

  Await("the last board", [] { return IsBoardFree() && Digging().CurrentStage() == 6; });
  DigUntilSoManyAreLeft(0);
  WaitUntilHomeIsFree();
  // Once the player is back home, the postponed end has cleared the event, its progress and the
  // remaining spoons.
  EXPECT_EQ(Digging().CurrentEventId(), 0);
  EXPECT_EQ(Digging().ChocolatesCleared(), 0);
  EXPECT_EQ(Digging().Spoons(), 0);
}

TEST_F(ChocolateHunt, AGiftThatFailsFreesTheBoardAndComesAfterARestart) {
  ArriveWith(8);
  // Worked out before digging, while claims still succeed.
  const int64_t expected = Coins() + CoinsFor(Digging().GiftOf(0).Rewards);
  OpenTheBoard();
  DigUntilSoManyAreLeft(0);
  {
    // Claims fail while this object lives. Its block has to close before the restart, or the gift
    // that is still owed would fail again.
    const app::BrokenRewards broken;
    Await("the next board", [] { return IsBoardFree() && Digging().CurrentStage() == 1; });
  }
  EXPECT_THAT(TakeErrors(), ElementsAre(testing::HasSubstr("The rewards are broken")));
  RestartInPlace();
  TakeTheRewards();
  EXPECT_EQ(Coins(), expected);
}

TEST_F(ChocolateHunt, AKillBeforeTheCelebrationOnlyPutsItOff) {
  ArriveWith(200);
  Digging().CheatStartHardMode();
  OpenTheBoard();
  DigUntilSoManyAreLeft(0);
  TakeTheRewards();
  Await("the last board", [] { return IsBoardFree() && Digging().CurrentStage() == Digging().FinalStageIndex(); });
  DigUntilSoManyAreLeft(0);
  WaitForPopup<RewardsPopup>();
  // Killed with the last gift on the screen, before the celebration had its turn. The celebration
  // must come after the launch, and its debt must be gone by then.
  Kill();
  Launch();
  GetOnUntil("for the celebration", SeesPopup<kit::CelebrationPopup>);
  EXPECT_FALSE(economy::FindOwed(owedFinish));
}

TEST_F(ChocolateHunt, LeftoversAreExchangedOnceWhereverTheGameIsKilled) {
  ArriveWith(7);
  // Each leftover spoon is worth 25 scaled coins, so seven make 175 before scaling. The same total
  // must result from each kill: nothing lost, nothing paid twice.
  const int64_t expected = Coins() + CoinsFor({{ItemType::ScaledCoins, 7 * 25}});
  KillAtEveryWrite(
      [this] {
        PassTime(TimeSpan::FromDays(3));
        TakeTheRewards();
      },
      [&] {
        WaitUntilHomeIsFree();
        EXPECT_EQ(Coins(), expected);
        EXPECT_EQ(Digging().Spoons(), 0);
      });
}

TEST_F(ChocolateHunt, AnEndDuringALevelOrAWeekAwayIsSettledAtHome) {
  ArriveWith(7);
  PlayTheNextLevel();
  PassTime(TimeSpan::FromDays(3));
  Run(2);
  // During a level the end is held back: the spoons stay untouched until the player gives up and
  // comes home.
  EXPECT_EQ(Digging().Spoons(), 7);
  GiveUp();
  TakeTheRewards();
  EXPECT_EQ(Digging().Spoons(), 0);

  // Three and four days make the week after which the next event runs. The player then leaves it
  // with seven spoons and returns a week later, when they must be exchanged although a third event
  // is due.
  PassTime(TimeSpan::FromDays(4));
  Await("the second event", [] { return Digging().IsRunning(); });
  Give(ItemType::DiggingSpoon, 7);
  const int64_t expected = Coins() + CoinsFor({{ItemType::ScaledCoins, 7 * 25}});
  Quit();
  PassTime(TimeSpan::FromDays(7));
  Launch();
  TakeTheRewards();
  EXPECT_EQ(Coins(), expected);
  Await("the third event", [] { return Digging().IsRunning(); });
}

TEST_F(ChocolateHunt, TheRecordComesBackFromTheServerAsItWent) {
  ArriveWith(4);
  Digging().CheatStartHardMode();
  // The board isn't opened here, so the sweets have to be placed before the first dig.
  Digging().LocateHiddenCandiesPositions();
  // Four spoons: three break the square at 0, 2 and the fourth cracks its neighbour once, so the
  // record holds both a cleared and a half-broken square.
  for (const int32_t x : {0, 0, 0, 1}) Digging().Dig({x, 2});
  auto& saves = Services::GetService<player_data::PlayerDataService>();
  const auto saved = [&saves] { return base::ToJson(saves.GetPersistedData<DiggingEventUserData>().Value()); };
  const auto* section = player_data::ServerSection::Find("DiggingEventUserData");
  player_data::AllPlayerDataDto record;
  section->send(saves, record);
  section->apply(record, saves);
  // Taken after a first way through the section, so both texts compared have come back from the
  // same record. The restart in between wipes the progress, which shows that the second one really
  // restores it.
  const std::string sent = saved();
  Digging().CheatRestartEvent();
  section->apply(record, saves);
  EXPECT_EQ(saved(), sent);
  EXPECT_TRUE(Digging().IsChocolateCleared({0, 2}));
  EXPECT_EQ(Digging().GetChocolateTapCount({1, 2}), 1);
  EXPECT_THAT(Digging().HiddenRozazPositions(), SizeIs(4));
}

TEST_F(ChocolateHunt, TheLessonGivesASpoonAndLeadsToTheFirstSquare) {
  // Doesn't use the usual arrival, because the player must come without spoons for the lesson to
  // give one.
  StartAtHome(42, {.features = {"digging"}, .lessons = {"DiggingEventTutorial"}, .date = friday});
  const tutorials::HintLog log;
  FollowTheLesson();
  EXPECT_EQ(log.texts, tutorials::TextsOf({"Tutorials.Meta.ChocolateHunt.Text1", "Tutorials.Meta.ChocolateHunt.Text2",
                                           "Tutorials.Meta.ChocolateHunt.Text3"}));
  EXPECT_EQ(Digging().ChocolatesCleared(), 1);
}

TEST_F(ChocolateHunt, TheRegularPlayerSpendsAllSpoonsAndGetsHome) {
  ArriveWith(20);
  OpenTheBoard();
  // No tap is scripted after the board opens: while this waits, the player's own habits dig
  // blindly and close the board when the spoons are gone.
  WaitUntilHomeIsFree();
  EXPECT_EQ(Digging().Spoons(), 0);
  EXPECT_GE(Digging().CurrentStage(), 1);
}

}  // namespace
}  // namespace digging
