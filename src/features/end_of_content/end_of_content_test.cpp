/*
 * Plays whole stories of the tournament through the running game, with its home, its popups and a
 * server that keeps a copy of the saves. The tests join a week or start in a level, then move the
 * clock, close or kill the game or go offline, and compare what was paid, the week, the crowns and
 * the place among the levels. Popups come in flows, one after another, so steps that set them off
 * are followed by SeeItThrough before the result is checked.
 */
#include <gmock/gmock.h>

#include "app/testing/feature_hooks.h"
#include "app/testing/regular_player.h"
#include "app/testing/server_copy.h"
#include "app/testing/tracked_events.h"
#include "contracts/devtools/play_mode.h"
#include "engine/drawing/screen.h"
#include "engine/platform/files.h"
#include "engine/testing/finger.h"
#include "features/achievements/local_platform.h"
#include "features/end_of_content/screens/end_of_content_popups.h"
#include "kit/home/home_screen.h"
#include "levels/level_provider.h"
#include "player_data/saves/player_data_service.h"
#include "player_data/sync/player_data_sync_service.h"
#include "rewards/hand_out/collection_targets.h"
#include "rewards/play/play_popup_controller.h"
#include "rewards/popup/rewards_popup.h"

namespace end_of_content {
namespace {

using base::TimeSpan;
using rules::ItemType;

// Stories begin on a Wednesday at noon.
class CrownWeek : public app::RegularPlayer {
 protected:
  static EndOfContentService& Rounds() { return Services::GetService<EndOfContentService>(); }
  // Compares the level as it is loaded with the one that is served. That works because the service
  // shortens a copy.
  static int32_t CardsShort() {
    levels::ILevelProgressionService& progression = Services::CurrentLevelProgression();
    return levels::LevelProvider::LoadEndOfContentLevelData(progression.LevelIndex())->StockPileCount -
           progression.LevelData()->StockPileCount;
  }

  void Join() {
    // One past the last level means that all are won, so the tournament begins at home without a
    // game.
    StartAtHome(LastLevel() + 1, {.features = {"end_of_content"}});
    SeeItThrough();
  }
  void SeeItThrough() {
    // One flow may lead to the next, so home being free once isn't the end. The short run lets the
    // next one begin.
    for (int flow = 0; flow < 4; ++flow) {
      Run(0.3f);
      WaitUntilHomeIsFree();
    }
  }
  void QuitWithAllSent() {
    // The next launch may take its data from the server, so the server must have all of it first.
    Await("the saves to be sent", [] { return !Services::PlayerDataSync().IsAnythingDirty(); });
    Quit();
  }
};

TEST_F(CrownWeek, AWeekThatWasBegunAnewOfflineGivesWayToTheServers) {
  Join();
  Rounds().CheatAddCrowns(30);
  Services::EndOfContentLevelProgression().SetCurrentLevel(7);
  QuitWithAllSent();
  // Without these files the offline launch knows nothing of the week and begins it anew with 0
  // crowns.
  for (const char* name : {"EndOfContentUserData.json", "EndOfContentLevelProgressionData.json"})
    engine::Files::Delete(engine::Files::Data() / "PlayerData" / name);
  Launch({"-simulateOffline"});
  SeeItThrough();
  EXPECT_EQ(Rounds().PlayerValue(), 0);
  // Gives the new offline save a change of its own, so that the two copies really differ.
  Services::EndOfContentLevelProgression().SetCurrentLevel(1);
  Quit();
  Launch();
  EXPECT_EQ(Rounds().PlayerValue(), 30);
  EXPECT_EQ(Services::CurrentLevelProgression().LevelIndex(), 7);
}

TEST_F(CrownWeek, TheLastLevelLeadsToRound1AndTheFirstCrown) {
  StartInLevel(LastLevel(), {.features = {"end_of_content", "achievements"}, .coins = 100'000'000});
  const auto achieved = [](kit::Achievement achievement) {
    return Services::GetService<achievements::LocalPlatform>().BestOf(achievement);
  };
  // The last level is still to be won, so no tournament runs, and there is no stake icon and no
  // achievement.
  EXPECT_FALSE(Rounds().IsEndOfContent());
  EXPECT_FALSE(app::StakeIconAt(rewards::StakeIconOrder::EndOfContent));
  EXPECT_EQ(achieved(kit::Achievement::AStarIsBorn), 0);
  PlayToTheWin();
  CollectTheRewards();
  WaitToSee("every level is cleared!");
  Tap("ContinueButton");
  Tap("EndOfContentStartPopup/PlayButton");
  WaitToSee("Round 1");
  EXPECT_EQ(Rounds().Participants().Count(), 20);
  EXPECT_GT(Rounds().PlayerRank(), 1) << "The bots have played since midnight";
  EXPECT_TRUE(rewards::CollectionTarget::For(economy::RewardType::EndOfContentCrowns));
  EXPECT_EQ(app::StakeIconAt(rewards::StakeIconOrder::EndOfContent), economy::RewardType::EndOfContentCrowns);
  EXPECT_EQ(achieved(kit::Achievement::AStarIsBorn), 100);

  PlayTheNextLevel();
  ChooseFromTheMenu("EndGame");
  WaitToSee("Keep playing");
  EXPECT_EQ(app::AmountsAtRisk(), std::vector{1});
  TapText("Keep playing");
  WaitForNoPopup();
  // Giving up counts no round: the win further down leads to Round 2 and not to Round 3.
  GiveUp();
  EXPECT_EQ(CardsShort(), 1);
  const int64_t energy = Owned(ItemType::Lightning);
  PlayTheNextLevel();
  PlayToTheWin();
  CollectTheRewards();
  WaitToSee("Round 2");
  EXPECT_EQ(Owned(ItemType::Lightning), energy);
  EXPECT_EQ(achieved(kit::Achievement::OneThousand), LastLevel() / 10.0) << "A round is no level";
  const auto won = app::TrackedGenericEvents("endofcontentevent", "crown_won");
  ASSERT_EQ(won.size(), 1u);
  EXPECT_EQ(std::pair(won[0].at(4), won[0].at(5)), (std::pair<std::string, std::string>("1", "1")));

  app::ExpectTheServersCopyToBeWhole<EndOfContentUserData>();
  app::ExpectTheServersCopyToBeWhole<EndOfContentLevelProgressionData>();
  const kit::Standings before = Rounds().Participants().Gather();
  kit::GooglePlayGamesAchievements::Unlock(kit::Achievement::TwoThousand);
  QuitWithAllSent();
  Launch();
  WaitToSee("Round 2");
  EXPECT_EQ(achieved(kit::Achievement::TwoThousand), LastLevel() / 20.0) << "By a mistake in the save";
  // The bots are made again from the saved seed, so the standings are the same to the last row.
  EXPECT_EQ(Rounds().Participants().Gather(), before);
  // The second launch resumes the saved week and doesn't go through StartUp, so one start is
  // tracked in all.
  EXPECT_EQ(app::TrackedGenericEvents("endofcontentevent", "event_start").size(), 1u);
}

TEST_F(CrownWeek, EachPassThroughTheListTakesACardMoreUpToThree) {
  Join();
  levels::ILevelProgressionService& progression = Services::CurrentLevelProgression();
  // Four passes through 20 levels. The cycles 0 to 3 take 1, 2, 3 and again 3 cards.
  for (const int32_t cardsShort : {1, 2, 3, 3}) {
    EXPECT_EQ(progression.LevelOrdinal(), 1'000'001);
    for (int win = 0; win < 20; ++win) {
      EXPECT_EQ(CardsShort(), cardsShort);
      progression.IncreaseCurrentLevel();
    }
  }
}

TEST_F(CrownWeek, ARoundThatIsWonAfterTheEndStillCounts) {
  Join();
  Give(ItemType::Coins, 100'000'000);
  PlayTheNextLevel();
  // The end passes during the game. Phases change only at home, so the win still finds the
  // tournament ongoing and earns its crown.
  PassTime(Rounds().Time().Remaining() + TimeSpan::FromHours(1));
  PlayToTheWin();
  const int64_t entries = Owned(ItemType::FreeEntry);
  CollectTheRewards();
  SeeItThrough();
  const auto ended = app::TrackedGenericEvents("endofcontentevent", "event_end").at(0);
  // One crown is worth the last of 20 places.
  EXPECT_EQ(std::pair(ended.at(2), ended.at(3)), (std::pair<std::string, std::string>("1", "20")));
  EXPECT_EQ(Owned(ItemType::FreeEntry), entries + 1);
  // A new week has begun, which sends the player back to the first level.
  EXPECT_EQ(Services::CurrentLevelProgression().LevelIndex(), 0);
}

TEST_F(CrownWeek, ARoundThatIsBegunAfterTheEndCountsAndPaysEnergyInPlaceOfACrown) {
  Join();
  QuitWithAllSent();
  // Wednesday noon and 6 days make Tuesday noon, past the end on Monday at 06:59.
  PassTime(TimeSpan::FromDays(6));
  Launch({"-simulateOffline"});
  WaitToSee("Coming soon");
  const int64_t energy = Owned(ItemType::Lightning);
  OpenThePlayPopup();
  EXPECT_FALSE(Sees("crowns") || app::StakeIconAt(rewards::StakeIconOrder::EndOfContent));
  Tap("StartButton");
  WaitForTheDeal();
  PlayToTheWin();
  WaitToSee("Sweet victory!");
  CollectTheRewards();
  SeeItThrough();
  EXPECT_EQ(Owned(ItemType::Lightning), energy + 1);
  // The tournament waits offline in its Ending phase, where a win still counts as a round.
  EXPECT_EQ(Rounds().CurrentRound(), 2);
  EXPECT_THAT(app::TrackedGenericEvents("endofcontentevent", "crown_won"), testing::IsEmpty());

  // The server's copy has a crown at the least for each of its rounds.
  Quit();
  Launch();
  EXPECT_EQ(Rounds().CurrentRound(), 2);
  WaitToSee("On to the next!");
}

// The crowns of one who came first, in the middle and last, and of one who did nothing.
class CrownWeeksEnd : public CrownWeek, public testing::WithParamInterface<std::pair<int32_t, const char*>> {};

TEST_P(CrownWeeksEnd, SaysHowItWent) {
  const auto& [crowns, words] = GetParam();
  Join();
  Rounds().CheatAddCrowns(crowns);
  // Exactly at its end the week already counts as over.
  PassTime(Rounds().Time().Remaining());
  WaitToSee(words);
  Tap("ClaimButton");
  AwaitOnScreen("the next week", [] {
    if (SeesPopup<rewards::RewardsPopup>()) engine::Finger::Tap(engine::Screen::Size() / 2.0f);
    return Sees("A new week, a new race");
  });
}

INSTANTIATE_TEST_SUITE_P(All, CrownWeeksEnd,
                         testing::Values(std::pair(500, "You won Crown Week!"), std::pair(40, "Well played!"),
                                         std::pair(1, "Well played!"), std::pair(0, "On to the next!")));

TEST_F(CrownWeek, AWeekThatEndsWhileTheGameIsClosedIsPaidOnline) {
  Join();
  Rounds().CheatAddCrowns(500);
  const int64_t week = Rounds().Id();
  const int64_t wildcards = Owned(ItemType::WildCard);
  QuitWithAllSent();
  PassTime(TimeSpan::FromDays(6));

  Launch({"-simulateOffline"});
  WaitToSee("Coming soon");
  Run(2);
  EXPECT_TRUE(kit::HomeScreen::Current()->WidgetAt(kit::HomePlace::EndOfContent)->Find("News")->IsActiveInTree());
  Tap("EndOfContentButton/Dish");
  WaitToSee("Go online to get your prize");
  EXPECT_EQ(Owned(ItemType::WildCard), wildcards);
  Quit();

  Launch();
  WaitForPopup<EndOfContentRewardsPopupController>();
  Tap("ClaimButton");
  SeeItThrough();
  EXPECT_EQ(Owned(ItemType::WildCard), wildcards + 3);
  EXPECT_GT(Rounds().Id(), week);
  EXPECT_EQ(Rounds().PlayerValue(), 0);
  // A new week could be had, so the game doesn't ask for a restart.
  EXPECT_FALSE(SeesPopup<ui::GenericButtonPopup>());
  QuitWithAllSent();

  Launch();
  WaitToSee("Crown time!");
  const auto stats = Services::PlayerData().GetPersistedData<StarTournamentUserStatsData>().Value();
  EXPECT_EQ(stats.totalNumberOfCrowns, 500);
  EXPECT_EQ(stats.highestRankedTournament, 1);
}

TEST_F(CrownWeek, AWrongDateNeitherPaysNorTakesAnything) {
  Join();
  Services::EndOfContentLevelProgression().SetCurrentLevel(7);
  Rounds().CheatAddCrowns(1);
  const int64_t week = Rounds().Id();
  const int64_t undos = Owned(ItemType::Undo);
  // Half a day back stays within the week, 5 and 14 days back fall before it, and 7 and 14 days on
  // fall after its end.
  for (const double days : {-0.5, -5.0, -14.0, 7.0, 14.0}) {
    SCOPED_TRACE(days);
    LookInOnAWrongDate(days);
    EXPECT_EQ(Rounds().Id(), week);
    EXPECT_EQ(Rounds().PlayerValue(), 1);
    EXPECT_EQ(Services::CurrentLevelProgression().LevelIndex(), 7);
    EXPECT_EQ(Owned(ItemType::Undo), undos) << "Nobody comes so far with one crown";
  }
}

TEST_F(CrownWeek, ItsLastDayGoesOnAfterAnHourInTheNext) {
  Join();
  Rounds().CheatAddCrowns(1);
  const int64_t week = Rounds().Id();
  PassTime(Rounds().Time().Remaining() - TimeSpan::FromHours(12));
  // From 12 hours before the end the clock goes to 12 hours after it, to 13, and back to 11 hours
  // before it.
  for (const int hours : {24, 1, -24}) {
    PassTime(TimeSpan::FromHours(hours));
    SeeItThrough();
  }
  EXPECT_EQ(Rounds().Id(), week);
  EXPECT_EQ(Rounds().PlayerValue(), 1);
}

TEST_F(CrownWeek, AnEndThatAWrongDateHasHiddenIsPaidOnceWhereverTheGameIsKilled) {
  Join();
  Rounds().CheatAddCrowns(500);
  const int64_t week = Rounds().Id();
  const int64_t wildcards = Owned(ItemType::WildCard);
  const base::DateTime afterTheEnd = base::Clock::UtcNow().AddDays(7);
  // Thirty days back the week lies in the future, so it is put aside and its end goes unseen.
  PassTime(TimeSpan::FromDays(-30));
  SeeItThrough();
  const auto putTheDateRight = [&] {
    PassTimeUntil(afterTheEnd);
    SeeItThrough();
  };
  KillAtEveryWrite(putTheDateRight, [&] {
    // The check puts the date right again itself, since a killed run may have stopped before that.
    putTheDateRight();
    EXPECT_EQ(Owned(ItemType::WildCard), wildcards + 3);
    EXPECT_GT(Rounds().Id(), week);
  });
}

TEST_F(CrownWeek, WhatAnEarlyEndHasPaidIsNotPaidAgainButABetterPlaceIs) {
  Join();
  const int64_t entries = Owned(ItemType::FreeEntry);
  const int64_t wildcards = Owned(ItemType::WildCard);
  // Last, first, last and first again.
  for (const auto& [crowns, paid] : {std::pair(0, 0), std::pair(500, 3), std::pair(-500, 3), std::pair(500, 3)}) {
    // The -500 takes the crowns back to 0, so the third visit ends in the last place once more.
    Rounds().CheatAddCrowns(crowns);
    LookInOnAWrongDate(7);
    // The entry was paid for the last place on the first visit, and no later visit adds another.
    EXPECT_EQ(Owned(ItemType::FreeEntry), entries + 1);
    EXPECT_EQ(Owned(ItemType::WildCard), wildcards + paid);
  }
  PassTime(Rounds().Time().Remaining());
  SeeItThrough();
  EXPECT_EQ(Owned(ItemType::WildCard), wildcards + 3);
}

TEST_F(CrownWeek, GoesOnForWhoWinsTheLevelsOfANewVersionInTime) {
  // These settings take away the last level, so a player who has won the one before it counts as
  // finished.
  const auto oldVersion = ServerFolder() / "settings/old_version.json";
  engine::Files::Replace(
      oldVersion, fmt::format(R"({{"LevelProgressionSettings": {{"progressionMaxLevel": {}}}}})", LastLevel() - 1));
  StartAtHome(LastLevel(), {.features = {"end_of_content"}, .coins = 100'000'000});
  SeeItThrough();
  Rounds().CheatAddCrowns(30);
  Services::EndOfContentLevelProgression().SetCurrentLevel(7);
  const int64_t week = Rounds().Id();
  const int64_t wildcards = Owned(ItemType::WildCard);
  QuitWithAllSent();

  // The last level is back, so the player has not finished any more, and the running week is ended
  // early with its prize.
  engine::Files::Delete(oldVersion);
  Launch();
  SeeItThrough();
  EXPECT_FALSE(Rounds().IsEndOfContent());
  EXPECT_EQ(Owned(ItemType::WildCard), wildcards + 3);
  PlayTheNextLevel();
  PlayToTheWin();
  CollectTheRewards();
  WaitToSee("every level is cleared!");
  SeeItThrough();
  // The interrupted week is taken up again with its crowns and its place, as its time isn't over.
  EXPECT_EQ(Rounds().Id(), week);
  EXPECT_EQ(Rounds().PlayerValue(), 30);
  EXPECT_EQ(Services::CurrentLevelProgression().LevelIndex(), 7);

  const int64_t entries = Owned(ItemType::FreeEntry);
  PassTime(Rounds().Time().Remaining());
  SeeItThrough();
  EXPECT_GT(Rounds().Id(), week);
  EXPECT_EQ(Owned(ItemType::WildCard), wildcards + 3);
  EXPECT_EQ(Owned(ItemType::FreeEntry), entries) << "The bots have passed them since, but the first place was paid";
}

TEST_F(CrownWeek, WithoutANewWeekTheGameAsksOnceForARestart) {
  Join();
  // Only the saved end moves, so the settings still hold the same week. That one is closed, and no
  // other is on offer.
  Rounds().CheatEndTournament();
  Tap("ClaimButton");
  Await("the restart popup", [] {
    if (SeesPopup<rewards::RewardsPopup>()) engine::Finger::Tap(engine::Screen::Size() / 2.0f);
    TapIfThere("ContinueButton");
    return SeesPopup<ui::GenericButtonPopup>();
  });
  RestartInPlace();
  SeeItThrough();
  WaitToSee("Coming soon");
  Tap("Play/PlayButton");
  WaitToSee("A new week, a new race");
  EXPECT_FALSE(SeesPopup<rewards::PlayPopupController>());
}

TEST_F(CrownWeek, ThePrizeIsPaidOnceWhereverTheGameIsKilled) {
  Join();
  Rounds().CheatAddCrowns(500);
  const int64_t wildcards = Owned(ItemType::WildCard);
  KillAtEveryWrite(
      [&] {
        PassTime(Rounds().Time().Remaining());
        Tap("ClaimButton");
        WaitForPopup<rewards::RewardsPopup>();
      },
      [&] {
        SeeItThrough();
        EXPECT_EQ(Owned(ItemType::WildCard), wildcards + 3);
      });
}

TEST_F(CrownWeek, BotsWithoutASettingAreAnError) {
  Join();
  Settings::EndOfContentSettings().botSettings.clear();
  EXPECT_THROW(
      {
        Rounds().CustomPlayModeInitialization(1);
        Rounds().Participants().Gather();
      },
      base::InvalidOperationError);
  // With one player the count of bots is 0, and then no setting is needed.
  Settings::EndOfContentSettings().numberOfTournamentPlayers = 1;
  EXPECT_EQ(Rounds().Participants().Count(), 1);
}

TEST_F(CrownWeek, APresetMayBeginAtAnyRound) {
  StartAtHome(5, {.features = {"end_of_content"}});
  devtools::CustomPlayModeSettings preset;
  preset.levelOrdinal = LastLevel() + 43;
  for (const devtools::PlayModeStep* step : devtools::PlayModeStep::All()) {
    if (step->order == devtools::PlayModeStep::lastOfTheLevel) step->apply(preset);
  }
  EXPECT_EQ(Rounds().CurrentRound(), 43);
  // Round 43 follows 42 wins: two passes of 20 levels and 2 more. So the index is 2, and the third
  // pass takes 3 cards.
  EXPECT_EQ(Services::CurrentLevelProgression().LevelIndex(), 2);
  EXPECT_EQ(CardsShort(), 3);
}

}  // namespace
}  // namespace end_of_content
