/*
 * Plays the event through its interface and checks coins, tokens, screens and tracked events. Each
 * test begins with Arrive or ArriveHavingFinished, whose numbers are the puzzles already finished
 * and the tokens in hand. UncoverAllBut then takes a puzzle's index and how many of its pieces
 * stay covered, and spends no tokens. Expected coins are worked out before the step that pays
 * them, because the balance moves during it. Several tests pass the event's end, or kill the game
 * on the way, to see that nothing is paid twice or lost.
 */
#include <fmt/core.h>
#include <gmock/gmock.h>

#include "app/testing/broken_rewards.h"
#include "app/testing/regular_player.h"
#include "app/testing/tracked_events.h"
#include "base/json.h"
#include "contracts/economy/rewards_service.h"
#include "engine/input/input.h"
#include "engine/testing/finger.h"
#include "features/jigsaw/testing/puzzler.h"
#include "liveops/activity_service.h"
#include "player_data/api/all_player_data_dto.h"
#include "player_data/sync/server_sections.h"
#include "rewards/popup/claim_and_show.h"
#include "tutorials/testing/hint_log.h"

namespace jigsaw {
namespace {

using base::TimeSpan;
using rewards::RewardsPopup;
using rules::ItemType;
using testing::ElementsAre;
using testing::SizeIs;

constexpr auto token = ItemType::ZuradiZorodJigsawToken;

// Steps that the tests share. TakeTheRewards and After tap and let time run; Tracked and Resolved
// only look.
class PicturePuzzles : public Puzzler<app::RegularPlayer> {
 protected:
  static auto Tracked(std::string_view trigger) { return app::TrackedGenericEvents("puzzle_bliss", trigger); }
  static void TakeTheRewards() {
    const auto popup = WaitForPopup<RewardsPopup>();
    WaitToSee("Tap to collect");
    engine::Finger::Tap(engine::Vec2(20));
    // Waits until this very popup is gone. Otherwise a second call straight after could find the
    // same one again and miss the next.
    Await("the rewards to go", [popup] { return !popup; });
  }
  // What the item would turn into if it were claimed now. Tokens stay tokens while pieces are left
  // to buy, and become coins once all puzzles are finished.
  static economy::RewardBundle::Items Resolved(const rules::InventoryItem& item) {
    return Services::Rewards().ResolveToClaim(item).Rewards;
  }

  // Taps, and says where that has led.
  static std::string After(std::string_view control) {
    Tap(control);
    Run(0.7f);
    // The puzzle is looked for before the overview and wins if both are open. "home" is merely
    // what remains, so any other popup would read as home too. Index 1 gives "puzzle 2".
    const auto puzzle = ui::PopupManager::Instance().Find<ZuradiZorodJigsawPopup>();
    if (puzzle) return fmt::format("puzzle {}", puzzle->PuzzleIndex() + 1);
    return SeesPopup<ZuradiZorodMainPopup>() ? "overview" : "home";
  }
};

TEST_F(PicturePuzzles, GiftAndWinsUncoverAllFourPuzzles) {
  Arrive();
  Tap("JigsawGift/ClaimButton");
  TakeTheRewards();
  EXPECT_EQ(After("JigsawPuzzle/CloseButton"), "home");
  PlayTheNextLevel();
  PlayToTheWin();
  CollectTheRewards();
  // 3 from the gift and 2 from the level won.
  ASSERT_EQ(GetTokenBalance(), 3 + 2);
  EXPECT_THAT(Resolved({token, 5}), ElementsAre(rules::InventoryItem{token, 5}));

  // With the 5 in hand this makes 74: 67 pay for all the pieces of the four puzzles, and 7 are
  // left to be exchanged at the end.
  Give(token, 62 + 7);
  Visit();
  int32_t puzzle = 0;
  for (const int64_t prize : {500, 750, 1000, 2500}) {
    const int64_t before = Coins();
    // The first puzzle is opened by the visit itself. After each prize the player stands in the
    // overview and has to pick the next.
    if (puzzle > 0) Tap(fmt::format("Puzzle{}", puzzle + 1));
    for (int32_t piece = 0; piece < Jigsaw().Puzzle(puzzle).pieceCount; ++piece) Tap(NameOfPiece(piece));
    // Counts up before comparing, so from here on it is the number of finished puzzles. Only the
    // fourth asks for a tap before its prize.
    if (++puzzle == 4) Tap("TapToContinue");
    TakeTheRewards();
    EXPECT_EQ(Coins() - before, CoinsFor(prize)) << puzzle;
  }
  WaitToSee("All puzzles are finished");
  const int64_t before = Coins();
  Tap("JigsawOverview/CloseButton");
  TakeTheRewards();
  // The 7 tokens left over are exchanged at 25 coins each when the overview is closed.
  EXPECT_EQ(Coins() - before, CoinsFor(7 * 25));
  EXPECT_EQ(GetTokenBalance(), 0);
  EXPECT_EQ(Resolved({token, 5}).at(0).Amount, CoinsFor(25)) << "Late tokens are replaced";
  EXPECT_EQ(After("JigsawButton/Dish"), "overview");

  ASSERT_THAT(Tracked("piece_uncovered"), SizeIs(43));
  const auto third = Tracked("puzzle_completed").at(2);
  // Values 4 to 7 are the puzzle counted from one, its rows, its columns and the sum of its costs:
  // the third has 3 rows, 4 columns and costs 18 tokens.
  EXPECT_THAT(std::vector(third.begin() + 4, third.begin() + 8), ElementsAre("3", "3", "4", "18"));
}

TEST_F(PicturePuzzles, EachScreenClosesToWhereThePlayerCameFrom) {
  ArriveHavingFinished(1, 1);
  UncoverAllBut(1, 1);
  // A single walk: each pair holds a control and the screen it must lead to, and starts where the
  // pair before ended. Closing the overview returns to the puzzle it was opened from, while
  // closing a puzzle leads home.
  const std::pair<const char*, const char*> way[] = {
      {"JigsawButton/Dish", "puzzle 2"}, {"AllPuzzlesButton", "overview"}, {"CloseButton", "puzzle 2"},
      {"AllPuzzlesButton", "overview"},  {"Puzzle2", "puzzle 2"},          {"AllPuzzlesButton", "overview"},
      {"Puzzle1", "puzzle 1"},           {"CloseButton", "home"},          {"JigsawButton/Dish", "puzzle 2"}};
  // Stops at the first wrong screen, as all later steps would set out from the wrong place.
  for (const auto& [control, screen] : way) ASSERT_EQ(After(control), screen) << control;

  // After a prize the overview is the player's starting point.
  Tap("Piece0");
  TakeTheRewards();
  // Closing puzzle 1 now leads to the overview, where it led home before the prize. Puzzle 4 is
  // still locked, so tapping it stays in the overview.
  const std::pair<const char*, const char*> wayOn[] = {{"Puzzle1", "puzzle 1"},
                                                       {"AllPuzzlesButton", "overview"},
                                                       {"CloseButton", "puzzle 1"},
                                                       {"CloseButton", "overview"},
                                                       {"Puzzle4", "overview"}};
  for (const auto& [control, screen] : wayOn) ASSERT_EQ(After(control), screen) << control;
  EXPECT_TRUE(Sees("Finish the puzzles before this one"));
  engine::Finger::Tap(engine::Vec2(20));
  EXPECT_EQ(After("CloseButton"), "home");
}

TEST_F(PicturePuzzles, TheOverviewHidesAPictureUntilItsFirstPieceIsLifted) {
  ArriveHavingFinished(1, 2);
  // Looks at the icon in the overview, so it has to be called from a puzzle's screen.
  const auto isAllCovered = [] {
    Tap("AllPuzzlesButton");
    return engine::SceneObject::FindNamed("Puzzle2")->Find("Covers/Rest")->IsActiveInTree();
  };
  Visit();
  EXPECT_TRUE(isAllCovered());
  Tap("Puzzle2");
  Tap("Piece0");
  EXPECT_FALSE(isAllCovered());
}

TEST_F(PicturePuzzles, APieceThatCostsTooMuchOnlySaysSo) {
  ArriveHavingFinished(2, 2);
  // Secures the premise: the piece costs 3 and the player has 2. Should the costs change, the test
  // stops here and not at a puzzling later line.
  ASSERT_EQ(Jigsaw().Puzzle(2).pieceCosts[5], 3);
  Visit();
  Tap("Piece5");
  WaitToSee("Win levels to earn more");
  EXPECT_EQ(GetTokenBalance(), 2);
  EXPECT_EQ(Jigsaw().CountUnlockedPieces(2), 0);
}

TEST_F(PicturePuzzles, ADoubleTapOnTheWayToAPuzzleLiftsNoPiece) {
  ArriveHavingFinished(1, 9);
  Visit();
  for (const char* control : {"AllPuzzlesButton", "Puzzle2", "JigsawPuzzle/InfoButton", "JigsawRules/DoneButton"}) {
    Tap(control);
    // Falls on the same spot as the first tap, on whatever that has opened. Had it lifted a piece,
    // the 9 tokens would be fewer.
    engine::Finger::Tap(engine::Input::Position());
    EXPECT_EQ(GetTokenBalance(), 9) << control;
  }
}

TEST_F(PicturePuzzles, AGiftThatIsClosedStaysOpenAndCostsNoToken) {
  Arrive();
  EXPECT_EQ(After("JigsawGift/CloseButton"), "home");
  Give(token, 2);
  Visit();
  Tap("JigsawGift/ClaimButton");
  // The 2 given in the meantime and the 3 of the gift, which the visit has offered again.
  EXPECT_EQ(GetTokenBalance(), 2 + 3);
}

TEST_F(PicturePuzzles, APrizeIsPaidOnceWhereverTheGameIsKilled) {
  ArriveHavingFinished(1, 1);
  UncoverAllBut(1, 1);
  Visit();
  WaitToSee("Puzzle 2 of 4");
  // The second puzzle's prize, added once. The same sum must come out whether the kill falls
  // before the payment or after it.
  const int64_t expected = Coins() + CoinsFor(750);
  KillAtEveryWrite(
      [] {
        Tap("Piece0");
        TakeTheRewards();
      },
      [&] {
        Visit();
        WaitForPopup<ZuradiZorodJigsawPopup>();
        WaitUntilHomeIsFree();
        EXPECT_EQ(Coins(), expected);
        EXPECT_EQ(GetTokenBalance(), 0);
        // The index counts from zero, so the third puzzle is now the current one.
        EXPECT_EQ(Jigsaw().GetCurrentPuzzleIndex(), 2);
      });
}

TEST_F(PicturePuzzles, APrizeThatFailsLeadsHomeAndIsPaidAtTheNextVisit) {
  ArriveHavingFinished(0, 1);
  UncoverAllBut(0, 1);
  const int64_t expected = Coins() + CoinsFor(500);
  Visit();
  Tap("Piece0");
  {
    // Rewards fail while this object lives. It is made after the last piece is tapped but before
    // the prize is paid, and is gone by the next visit, which pays.
    const app::BrokenRewards broken;
    Await("the puzzle to close", [] { return !SeesPopup<ZuradiZorodJigsawPopup>(); });
  }
  EXPECT_THAT(TakeErrors(), testing::Contains(testing::HasSubstr("The rewards are broken")));
  // That of the error report.
  Tap("CloseButton");
  Visit();
  TakeTheRewards();
  EXPECT_EQ(Coins(), expected);

  WaitForPopup<ZuradiZorodMainPopup>();
  // The prize had made the overview the starting point. That does not outlast a restart: the
  // button leads to the current puzzle again.
  RestartInPlace();
  EXPECT_EQ(After("JigsawButton/Dish"), "puzzle 2");
}

TEST_F(PicturePuzzles, AGrandPrizeThatWasLeftWaitsAtTheNextVisit) {
  ArriveHavingFinished(3, 0);
  UncoverAllBut(3, 0);
  const int64_t expected = Coins() + CoinsFor(2500);
  Visit();
  // All pieces are up but the prize was never taken, so the visit picks up at this tap instead of
  // asking for a piece.
  Tap("TapToContinue");
  TakeTheRewards();
  EXPECT_EQ(Coins(), expected);
  EXPECT_TRUE(SeesPopup<ZuradiZorodMainPopup>());
}

TEST_F(PicturePuzzles, TheEndPaysAnUnclaimedPrizeAndTheLeftoversOnceWhereverTheGameIsKilled) {
  ArriveHavingFinished(0, 7);
  UncoverAllBut(0, 0);
  Run(0.5f);
  // 500 for the first puzzle, finished but unclaimed, and 175 for the 7 tokens.
  const int64_t expected = Coins() + CoinsFor(500) + CoinsFor(7 * 25);
  KillAtEveryWrite(
      [this] {
        PassTime(TimeSpan::FromDays(4));
        // The prize and the exchanged tokens come in popups of their own, hence twice.
        TakeTheRewards();
        TakeTheRewards();
      },
      [&] {
        Run(2);
        WaitUntilHomeIsFree();
        EXPECT_EQ(Coins(), expected);
        EXPECT_EQ(GetTokenBalance(), 0);
      });
}

TEST_F(PicturePuzzles, APuzzleThatIsOpenAtTheEndIsFinishedAndOnlyTheRestIsExchanged) {
  ArriveHavingFinished(3, 8);
  UncoverAllBut(3, 1);
  // Of the 8 tokens one still buys the last piece after the end has passed; only the other 7 are
  // exchanged.
  const int64_t expected = Coins() + CoinsFor(2500) + CoinsFor(7 * 25);
  Visit();
  WaitForPopup<ZuradiZorodJigsawPopup>();
  PassTime(TimeSpan::FromDays(4));
  Run(2);
  Tap("Piece0");
  Tap("JigsawOverview/CloseButton");
  TakeTheRewards();
  TakeTheRewards();
  EXPECT_EQ(Coins(), expected);
  EXPECT_FALSE(CanTap("JigsawButton/Dish"));
}

TEST_F(PicturePuzzles, AnEndInALevelIsSettledAtHomeBeforeTheNextGift) {
  ArriveHavingFinished(0, 7);
  PlayTheNextLevel();
  const int64_t expected = Coins() + CoinsFor(7 * 25);
  PassTime(TimeSpan::FromDays(14));
  Services::Activities().Fetch(true);
  Await("the next occurrence", [] { return Tracked("event_start").size() == 2; });
  // The next occurrence is already tracked as started, yet the old tokens stay untouched while the
  // player is in the level.
  EXPECT_EQ(GetTokenBalance(), 7);
  Kill();
  Launch();
  TakeTheRewards();
  EXPECT_EQ(Coins(), expected);
  Tap("JigsawGift/ClaimButton");
  // The new gift alone: the old 7 were turned into coins and do not carry over.
  EXPECT_EQ(GetTokenBalance(), 3);
}

TEST_F(PicturePuzzles, AnEndWhileTheGameIsClosedIsSettledAtTheNextStart) {
  ArriveHavingFinished(0, 7);
  Run(0.5f);
  const int64_t expected = Coins() + CoinsFor(7 * 25);
  // Read before quitting, while there is still a running event to ask.
  const base::DateTime end = Jigsaw().Schedule().till.ToDateTime();
  Quit();
  PassTimeUntil(end + TimeSpan::FromHours(1));
  Launch();
  TakeTheRewards();
  EXPECT_EQ(Coins(), expected);
  EXPECT_EQ(GetTokenBalance(), 0);
}

TEST_F(PicturePuzzles, TokensOfALevelInWhichTheNextOccurrenceHasBegunAreKept) {
  ArriveHavingFinished(0, 0);
  PassTime(TimeSpan::FromDays(5));
  Run(2);
  WaitUntilHomeIsFree();
  PlayTheNextLevel();
  // With the 5 days before, this makes 14, when the next occurrence begins. The level was started
  // after the old one had ended, and its 2 tokens count for the new one.
  PassTime(TimeSpan::FromDays(9));
  Services::Activities().Fetch(true);
  Await("the next occurrence", [] { return Tracked("event_start").size() == 2; });
  PlayToTheWin();
  CollectTheRewards();
  Tap("JigsawGift/ClaimButton");
  EXPECT_EQ(GetTokenBalance(), 2 + 3);
}

TEST_F(PicturePuzzles, TheTokensOfAnOccurrenceComeBackWithItAfterAWrongDate) {
  ArriveHavingFinished(0, 7);
  const std::string own = Jigsaw().ID();
  for (const int days : {-14, -28}) {
    // Goes away and comes back: for -14 first 14 days into the past, then 14 forward to the true
    // date.
    for (const int way : {days, -days}) {
      PassTime(TimeSpan::FromDays(way));
      Run(2);
      Services::Activities().Fetch(true);
      Await("that date's occurrence", [&] {
        const auto model = ZuradiZorodModel::CurrentModel();
        // On the way out the occurrence must be another one, on the way back the player's own.
        // Having no model yet means waiting on.
        return model && (model->ID() == own) == (way > 0);
      });
      Run(1);
      WaitUntilHomeIsFree();
    }
    EXPECT_EQ(GetTokenBalance(), 7) << days;
  }
}

TEST_F(PicturePuzzles, APayloadThatCannotBePlayedIsRefused) {
  Arrive();
  const auto faultOf = [](const std::string& puzzles) {
    const std::string payload = R"({"jigsawPuzzles": [)" + puzzles + "]}";
    // Works on a copy, so the running event keeps its configuration.
    const auto config = Jigsaw().Config().Copy();
    config->Set(config->ParsePayload(payload), payload);
    return config.As<ZuradiZorodConfig>()->FindFault();
  };
  // The payload that passes: as many costs as pieces, and a cost of 0 is allowed.
  EXPECT_FALSE(faultOf(R"({"pieceCount": 2, "pieceCosts": [0, 1], "assetName": "sea"})"));
  // In turn: no puzzle at all, fewer costs than pieces, no pieces, a negative cost, and a name
  // that climbs out of its folder.
  for (const char* puzzles : {"", R"({"pieceCount": 3, "pieceCosts": [1, 1]})", R"({"pieceCount": 0})",
                              R"({"pieceCount": 2, "pieceCosts": [1, -1]})",
                              R"({"pieceCount": 1, "pieceCosts": [1], "assetName": "../sea"})"}) {
    EXPECT_TRUE(faultOf(puzzles)) << puzzles;
  }
}

TEST_F(PicturePuzzles, TheRecordComesBackFromTheServerAsItWent) {
  ArriveHavingFinished(1, 0);
  // Unlocks a piece with none before it, so the saved list has to fill up with four false values
  // ahead of the true one.
  Jigsaw().Record().UnlockPiece(1, 4);
  Run(0.5f);
  auto& saves = Services::GetService<player_data::PlayerDataService>();
  const auto saved = [&saves] { return base::ToJson(saves.GetPersistedData<ZuradiZorodData>().Value()); };
  const std::string sent = saved();
  ASSERT_THAT(sent, testing::HasSubstr("[false,false,false,false,true]"));
  const auto* section = player_data::ServerSection::Find("ZuradiZorodData");
  player_data::AllPlayerDataDto record;
  section->send(saves, record);
  // Reads the sent record back into the same saves; the text must then match what was saved
  // before.
  section->apply(record, saves);
  EXPECT_EQ(saved(), sent);
}

TEST_F(PicturePuzzles, TheFirstGiftLeadsIntoTheLesson) {
  Arrive({"ZuradiZorodTutorial"});
  // Made before the claim, so that it is there when the first hint appears.
  const tutorials::HintLog log;
  Tap("JigsawGift/ClaimButton");
  TakeTheRewards();
  FollowTheLesson();
  EXPECT_EQ(log.texts, tutorials::TextsOf({"Tutorials.Meta.Puzzle.1", "Tutorials.Meta.Puzzle.2"}));
  EXPECT_EQ(Jigsaw().CountUnlockedPieces(0), 1);
  EXPECT_EQ(After("JigsawPuzzle/CloseButton"), "home");
}

}  // namespace
}  // namespace jigsaw
