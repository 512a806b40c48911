/*
 * Plays the season pass through the running game: points, claims, the purchase, the bonus bank,
 * the weekly turnover, wrong clocks, kills, links, reminders and the lesson. A typical test joins
 * a season through the shared visit, then moves the clock or relaunches, and reads the outcome
 * from the service, the player's belongings or the screen. Sums owed by a season are worked out
 * before its end, since afterwards the current season is another one.
 */
#include <gmock/gmock.h>

#include "app/testing/planned_reminders.h"
#include "app/testing/regular_player.h"
#include "app/testing/tracked_events.h"
#include "base/json.h"
#include "contracts/audio/audio_service.h"
#include "engine/drawing/screen.h"
#include "engine/testing/finger.h"
#include "engine/widgets/button.h"
#include "engine/widgets/image.h"
#include "engine/widgets/scroll_view.h"
#include "features/card_backs/card_back_view.h"
#include "features/season_pass/screens/end_popups.h"
#include "features/season_pass/testing/fairgoer.h"
#include "features/season_pass/testing/mock_season_pass.h"
#include "features/shop/product_views.h"
#include "features/stake/betup_service.h"
#include "kit/flows.h"
#include "kit/home/home_screen.h"
#include "player_data/api/all_player_data_dto.h"
#include "player_data/sync/server_sections.h"
#include "rewards/popup/rewards_popup.h"
#include "sdk/testing/sdk_fixture.h"
#include "tutorials/testing/hint_log.h"
#include "ui/localization/localization.h"

namespace season_pass {
namespace {

using base::TimeSpan;
using rewards::RewardsPopup;
using rules::ItemType;
using testing::ElementsAre;

// The points that reach the end of the ladder; further ones go to the bank if the player has the
// pass. Joining with 60 leaves the bank at 0, and joining with 67 fills one step of it, which pays
// 1'000 coins here.
constexpr int32_t wholeLadder = 60;
constexpr int32_t pointsOfABankStep = 7;

class SeasonPass : public FairVisit<app::RegularPlayer> {
 protected:
  // The type is tested after the conversion to the shown form and not before, so an item that
  // becomes coins only there is counted too, with the amount the player sees.
  static int64_t CoinsIn(const Items& rewards) {
    int64_t coins = 0;
    for (const rules::InventoryItem& item : rewards) {
      const rules::InventoryItem shown = shop::AsShown(item);
      if (shown.Type == ItemType::Coins) coins += shown.Amount;
    }
    return coins;
  }
  // Position 3 is the second of the values that the event itself adds: the completed tier for
  // tier_complete, the path for season_end.
  static auto Tracked(std::string_view trigger, size_t position) {
    return app::TrackedTexts("season_pass", trigger, position);
  }
  // Clears away whatever covers the awaited state. The condition is tested before any tap, and a
  // round ends after one tap, so the next decision is made on the screen as that tap left it. The
  // middle of the screen is tapped only when none of the buttons is there and a rewards popup is
  // open.
  static void TapAwayUntil(std::string_view what, const std::function<bool()>& condition) {
    AwaitOnScreen("for " + std::string(what), [&] {
      if (condition()) return true;
      for (const char* button : {"OpenButton", "CardBackPartPopup/BackgroundButton", "EquipButton"}) {
        if (TapIfThere(button)) return false;
      }
      if (SeesPopup<RewardsPopup>()) engine::Finger::Tap(engine::Screen::Size() / 2.0f);
      return false;
    });
  }
  static engine::Ref<engine::ScrollView> TrackOf(const engine::Ref<SeasonPassPopup>& popup) {
    return popup->Owner().FirstBelow<engine::ScrollView>();
  }

  void Win() {
    PlayTheNextLevel();
    PlayToTheWin();
    CollectTheRewards();
  }
};

TEST_F(SeasonPass, APlayerWinsAPointAtAnyStakeClaimsBuysThePassAndClaimsMore) {
  Join();
  Services::Betup().Betup();
  Win();
  EXPECT_EQ(Season().Points(), 1);
  // The one point completes tier 2, whose free reward is claimed below. Tier 1 needs no points but
  // has its event all the same.
  EXPECT_THAT(Tracked("tier_complete", 3), ElementsAre("1", "2"));

  OpenTheTrack();
  const int64_t undos = Owned(ItemType::Undo);
  EXPECT_FALSE(CanTap("Tier2/PremiumCard/ClaimButton"));
  Tap("Tier2/FreeCard/ClaimButton");
  EXPECT_EQ(Owned(ItemType::Undo), undos + 1);
  // Tier 2's free reward was taken by the tap above, and one point does not reach tier 3. The
  // service itself must refuse both, whatever the buttons allow.
  EXPECT_FALSE(Pass().ClaimTier(2, false));
  EXPECT_FALSE(Pass().ClaimTier(3, false));
  TapAwayUntil("the track", [] { return CanTap("BuyPremiumButton"); });

  Tap("BuyPremiumButton");
  Tap("PriceButton");
  shop::PayAndCollect();
  // Counted after the purchase, so that only the claim can account for the difference.
  const int64_t wildcards = Owned(ItemType::WildCard);
  Tap("Tier1/PremiumCard/ClaimButton");
  EXPECT_EQ(Owned(ItemType::WildCard), wildcards + 1);
  TapAwayUntil("the track", [] { return CanTap("SeasonPassPopup/CloseButton"); });
  Tap("SeasonPassPopup/CloseButton");
  WaitUntilHomeIsFree();
  ExpectTheBooksToBeRight();
}

TEST_F(SeasonPass, NoSeasonIsJoinedWithoutTheServersCatalog) {
  Join();
  Pass().StartOver(0, false);
  Quit();
  Launch({"-simulateOffline"});
  Run(2);
  EXPECT_FALSE(Pass().HasJoinedSeason());
  // The button is there even without a season, but it answers with the notice about the connection
  // and not with the track.
  Tap("SeasonPassButton/Dish");
  WaitToSee(ui::Localization::Get("General.NoInternet.Description").Value);
  EXPECT_FALSE(SeesPopup<SeasonPassPopup>());
}

TEST_F(SeasonPass, TheBankTakesOnlyThePointsAfterItsTierAndOnlyWithThePass) {
  Join(wholeLadder, true);
  EXPECT_EQ(Season().BonusBank().Points, 0);
  Pass().AddPoints(65);
  // 65 and 10 would make 75, but the bank is full at 70, which is 10 steps of 7 points.
  Pass().AddPoints(10);
  EXPECT_EQ(Season().BonusBank().Points, 70);

  Pass().StartOver(wholeLadder, false);
  Pass().AddPoints(10);
  EXPECT_EQ(Season().BonusBank().Points, 0);
}

TEST_F(SeasonPass, TheNextWeekBringsTheBankThenTheRewardsThenASeasonWithoutThePass) {
  Join(wholeLadder + pointsOfABankStep, true);
  // These three are read before the turnover, because Season() builds its answer anew and will
  // then speak of the next season.
  const int64_t before = Coins();
  const int64_t ofTiers = CoinsIn(Season().UnclaimedRewards());
  const int64_t oldId = Season().Id();
  ComeBackNextWeek();

  WaitForPopup<SeasonPassBonusRewardOpeningPopup>();
  // The popup offers no way out but opening the bank, and that tap is what pays it.
  EXPECT_FALSE(CanTap("CloseButton"));
  Tap("OpenButton");
  EXPECT_EQ(Coins(), before + 1'000);
  const auto rewards = WaitForPopup<RewardsPopup>();
  EXPECT_FALSE(SeesPopup<SeasonPassBonusRewardOpeningPopup>());
  EXPECT_EQ(rewards->RewardsBundle().Rewards, Merged(rewards->RewardsBundle().Rewards));
  // While the rewards popup is open, the old season is over and the new one not yet joined. The
  // coins of the tiers are nevertheless in the balance already, so closing the popup is not what
  // pays them.
  EXPECT_FALSE(Pass().HasJoinedSeason());
  EXPECT_EQ(Coins(), before + 1'000 + ofTiers);

  WaitUntilHomeIsFree();
  EXPECT_TRUE(Services::CardBacks().Owns(ItemType::CardBack9));
  // Ids count in seconds, so the next week's is 604'800 higher.
  EXPECT_EQ(Season().Id(), oldId + 7 * 24 * 60 * 60);
  EXPECT_FALSE(Season().PremiumPass());
  EXPECT_EQ(Season().Points(), 0);
  EXPECT_THAT(Tracked("season_end", 3), ElementsAre("premium"));
  ExpectTheBooksToBeRight();
}

// Adds nothing to the fixture. The name of its own lets a test filter pick this suite or leave it
// out.
class LongSeasonEnd : public SeasonPass {};

TEST_F(LongSeasonEnd, KilledAnywhereInItsEndItPaysBankAndTiersOnce) {
  // Opened packs would bring coins of their own, by chance.
  features = {"season_pass"};
  Join(wholeLadder + pointsOfABankStep, true);
  // The whole debt of the season, fixed before it ends: one bank step of 1'000 coins and the coins
  // of the unclaimed tiers.
  const int64_t coins = Coins() + 1'000 + CoinsIn(Season().UnclaimedRewards());
  const int64_t wildcards = Owned(ItemType::WildCard) + 10;
  ComeBackNextWeek();
  const auto finish = [] {
    TapAwayUntil("the new season", [] { return Pass().HasJoinedSeason() && !Pass().SeasonEnded(); });
  };
  // The check first calls finish itself, so the totals are read only once the end has been carried
  // through. Exact equality rules out a payment that was lost as well as one made twice.
  KillAtEveryWrite(finish, [&] {
    finish();
    EXPECT_EQ(Coins(), coins);
    EXPECT_EQ(Owned(ItemType::WildCard), wildcards);
    EXPECT_EQ(Owned(ItemType::SeasonPassPremiumTicket), 0);
    EXPECT_EQ(Pass().PreviousSeason().Points(), wholeLadder + pointsOfABankStep);
  });
}

TEST_F(SeasonPass, OneThatAWrongDateHasEndedGoesOnWithItsPass) {
  Join(7, true);
  const int64_t id = Season().Id();
  // Taken once, so the days below are counted from one fixed date and do not add up; 0 is the way
  // back to it.
  const base::DateTime today = base::Clock::UtcNow();
  const auto comeHomeAfter = [&](int days) {
    PassTimeUntil(today.AddDays(days));
    WaitUntilHomeIsFree();
  };
  // Each list is one trip away from the right date. {30, 37} stops in two wrong weeks running
  // before it comes back, so the old season must outlast more than one replacement.
  for (const auto& visits : std::vector<std::vector<int>>{{30}, {-30}, {30, 37}, {-30, -23}}) {
    for (const int days : visits) {
      comeHomeAfter(days);
      EXPECT_NE(Season().Id(), id);
      EXPECT_FALSE(Season().PremiumPass());
    }
    comeHomeAfter(0);
    EXPECT_EQ(Season().Id(), id);
    EXPECT_TRUE(Season().PremiumPass()) << testing::PrintToString(visits);
    EXPECT_EQ(Season().Points(), 7);
  }
}

TEST_F(SeasonPass, AMomentInAnotherWeekCostsNothingAndPaysNoTierTwice) {
  Join(7, true);
  ComeBackNextWeek();
  WaitUntilHomeIsFree();
  // The second season gets a pass, points and a claimed tier of its own, so there is something to
  // lose on both sides of the turnover.
  Give(ItemType::SeasonPassPremiumTicket, 1);
  Pass().AddPoints(30);
  ASSERT_TRUE(Pass().ClaimTier(2, true));
  for (const int days : {-7, 7, -30, 30}) {
    LookInOnAWrongDate(days);
    EXPECT_EQ(Season().Points(), 30) << days;
    EXPECT_TRUE(Season().PremiumPass()) << days;
    // The first look may still settle a debt, so the coins are counted after it. A second look at
    // the same date must then pay nothing.
    const int64_t coins = Coins();
    LookInOnAWrongDate(days);
    EXPECT_EQ(Coins(), coins) << days;
  }
}

TEST_F(SeasonPass, AClockThatGoesBackOverMondayByMinutesLeavesTheNewSeasonAlone) {
  Join(7);
  PassTimeUntil(Pass().NextMonday().AddMinutes(1));
  WaitUntilHomeIsFree();
  const int64_t id = Season().Id();
  // One minute past Monday less two puts the clock just before the new season's start. That is why
  // a little more than seven days remain below, though the season is kept.
  PassTime(TimeSpan::FromMinutes(-2));
  WaitUntilHomeIsFree();
  EXPECT_EQ(Season().Id(), id);
  EXPECT_GT(Pass().Remaining(), TimeSpan::FromDays(7));
}

TEST_F(SeasonPass, ItGoesOnAlsoOnItsLastDay) {
  Join(7, true);
  PassTimeUntil(Pass().NextMonday().AddHours(-6));
  // The end is six hours away, so a clock that is one day ahead is already beyond it, as is one
  // three days ahead.
  for (const int days : {3, 1}) LookInOnAWrongDate(days);
  EXPECT_EQ(Season().Points(), 7);
  EXPECT_TRUE(Season().PremiumPass());
}

TEST_F(SeasonPass, WhoHasSomeOfTheCardBacksPartsIsOfferedExactlyTheRest) {
  Join(7, true);
  OpenTheTrack();
  Tap("SeasonPassPopup/InfoButton");
  // The game runs through Monday with these open, so the next season's catalog has yet to be fetched.
  PassTime(TimeSpan::FromDays(7));
  WaitForPopup<RewardsPopup>();
  EXPECT_EQ(Owned(ItemType::CardBackPart9), 2);
  TapAwayUntil("the sale", [] { return CanTap("SkipButton"); });
  // Two parts have come from the tiers, and the whole ladder brings six, so the sale has to be for
  // the other four.
  EXPECT_TRUE(Sees("Missing parts: 4"));
  Tap("BuyButton");
  Tap("Sheet/Buy");
  TapAwayUntil("the card back", [] { return Services::CardBacks().Owns(ItemType::CardBack9); });
  EXPECT_EQ(Owned(ItemType::FreeEntry), 0) << "A surplus part would have been exchanged for these.";
  WaitUntilHomeIsFree();
  // The new season brings the next card back, so its part is no longer the one just completed.
  EXPECT_EQ(card_backs::GetCardBackPart(Season().AllRewards(true))->Type, ItemType::CardBackPart10);
}

TEST_F(SeasonPass, OneThatIsStillToComeOwesNothingAndHasNoLastChance) {
  Join(7, true);
  // Season() returns by value, so the season gets a name that lives as long as the loop over its
  // tiers.
  const SeasonPassSeason season = Season();
  for (const SeasonPassTier& tier : season.Tiers()) Pass().ClaimTier(tier.Id, true);
  ASSERT_EQ(Owned(ItemType::CardBackPart9), 2);
  const int64_t coins = Coins();
  // Only premium rewards were claimed, so free ones are still open when the clock goes back a
  // week. The unchanged coins below show that they are not paid out as if the season had ended.
  PassTime(TimeSpan::FromDays(-7));
  TapAwayUntil("that week's season", [] { return Pass().HasJoinedSeason() && !Pass().SeasonEnded(); });
  EXPECT_EQ(Coins(), coins);
  PassTime(TimeSpan::FromDays(7));
  WaitUntilHomeIsFree();
  // The free reward that the loop left alone can still be claimed after the return.
  EXPECT_TRUE(Pass().ClaimTier(2, false));
}

TEST_F(SeasonPass, AnEndThatIsFirstSeenOnADateBehindIsPaidOnceTheDateIsRight) {
  Join(wholeLadder + pointsOfABankStep, true);
  const int64_t coins = Coins();
  const auto startAfter = [this](int days) {
    PassTime(TimeSpan::FromDays(days));
    RestartInPlace();
    WaitUntilHomeIsFree();
  };
  // These steps add up, unlike absolute dates: the first start falls on day -23, the second on day
  // 7, when the season has really ended, and the third on day 14.
  startAfter(7 - 30);
  for (const int days : {30, 7}) {
    startAfter(days);
    // The same six parts are expected on both rounds, so the later week must add nothing to what
    // the first correct date paid.
    EXPECT_EQ(Owned(ItemType::CardBackPart9), 6);
    EXPECT_FALSE(Season().PremiumPass());
  }
  EXPECT_GT(Coins(), coins + 1'000);
}

TEST_F(SeasonPass, APointWonAcrossMondayReachesTheOldSeason) {
  Join();
  PlayTheNextLevel();
  // Monday comes while the level is being played, so the win falls into the new week, but its
  // point belongs to the season in which the level was begun.
  PassTimeUntil(Pass().NextMonday());
  PlayToTheWin();
  CollectTheRewards();
  WaitUntilHomeIsFree();
  EXPECT_EQ(Pass().PreviousSeason().Points(), 1);
  EXPECT_TRUE(Pass().HasJoinedSeason());
  EXPECT_EQ(Season().Points(), 0);
}

TEST_F(SeasonPass, ABankWhosePopupWasSweptAwayComesAgainAtTheNextVisit) {
  Join(wholeLadder + pointsOfABankStep, true);
  ComeBackNextWeek();
  WaitForPopup<SeasonPassBonusRewardOpeningPopup>();
  // The bank is still unpaid here, as nobody has tapped its button. Playing a level and giving up
  // leads to a new arrival at home, where the popup has to be back.
  ui::PopupManager::Instance().CloseAll();
  WaitForNoPopup();
  PlayTheNextLevel();
  GiveUp();
  const int64_t before = Coins();
  Tap("OpenButton");
  EXPECT_EQ(Coins(), before + 1'000);
  // This time the bank has been paid, so sweeping the popups away must leave the books in order.
  ui::PopupManager::Instance().CloseAll();
  WaitUntilHomeIsFree();
  ExpectTheBooksToBeRight();
}

TEST_F(SeasonPass, EverySecondWeekHasTheSkinWhichTheIntroAnnouncesOnce) {
  Join();
  // Takes the one free reward that is open at 0 points, so the first season owes nothing when it
  // ends.
  Pass().ClaimTier(1, false);
  const auto icon = [] {
    return kit::HomeScreen::Current()->WidgetAt(kit::HomePlace::SeasonPass)->Find("Icon")->Get<engine::Image>();
  };
  const std::string plainIcon = icon()->GetSprite()->Name();
  ComeBackNextWeek();
  WaitToSee("Berry Macarons");
  Run(2);
  EXPECT_TRUE(Sees("A new week of treats has begun!"));
  EXPECT_NE(icon()->GetSprite()->Name(), plainIcon);
  EXPECT_EQ(Services::Audio().CurrentlyPlaying(), Services::Audio().TryGetActiveSkinCustomTrack());
  // Queued while the intro is still open, to show that the way from the intro to the track counts
  // as one visit: this popup may come only after the track is closed.
  const base::Task<> next =
      kit::QueueAtHome("DeredIrUravedi", [] { return std::make_shared<kit::PopupFlow>(&SeasonPassInfoPopup::Open); });
  Tap("ContinueButton");
  WaitForPopup<SeasonPassPopup>();
  Run(2);
  EXPECT_FALSE(SeesPopup<SeasonPassInfoPopup>()) << "The next in the queue waits for the season to be closed";
  Tap("SeasonPassPopup/CloseButton");
  WaitForPopup<SeasonPassInfoPopup>()->Close();

  // Opened again in the same week, the intro says that the fair goes on and no longer announces a
  // new one.
  SeasonPassIntroPopup::Open();
  WaitToSee("The fair goes on");
}

TEST_F(SeasonPass, TheTrackOpensAtTheCurrentTierAndAFlyingOneTakesNoTap) {
  Join();
  base::Random random(1);
  // The points are set to the target of tier 9, or of the last tier if there are fewer. The ladder
  // of three opens at its start, and the one of twenty at 7/17 of its way, about 0.41.
  for (const auto& [tiers, position] : {std::pair{3, 0.0f}, std::pair{20, 7 / 17.0f}}) {
    MockSeasonPassCurrentSeason season(MockSeasonPassServiceExtensions::GenerateTiers(tiers, random), 1);
    season.WithPoints(season.Season().Tiers().at(std::min(tiers, 9) - 1).TargetPointsGlobal);
    MockSeasonPassService mock;
    mock.WithCurrentSeason(season);
    const auto popup = SeasonPassPopup::Open(mock);
    Run(1);
    EXPECT_NEAR(TrackOf(popup)->Position().x, position, 0.01f);
    // At 500 the click must be ignored, and at 200 it must count. The fast pass has to come first,
    // because a claim stays recorded and would make its check fail.
    for (const float speed : {500.0f, 200.0f}) {
      TrackOf(popup)->SetVelocity({speed, 0});
      popup->FirstTierCardClaimButton()->Click();
      EXPECT_EQ(mock.CurrentSeason().HasClaimedAnyReward(), speed < 300);
    }
    popup->Close();
    WaitForNoPopup();
  }
}

TEST_F(SeasonPass, TheServersCopyKeepsBothSeasonsAndLeavesTheNameOnTheDevice) {
  Join(wholeLadder + 3, true);
  Pass().ClaimTier(2, false);
  auto& saves = Services::GetService<player_data::PlayerDataService>();
  const auto record = saves.GetPersistedData<SeasonPassUserData>();
  const std::string before = base::ToJson(record.Value());
  const player_data::ServerSection& section = *player_data::ServerSection::Find("SeasonPassUserData");
  player_data::AllPlayerDataDto copy;
  section.send(saves, copy);
  // Changes the season on the device between sending and applying, so the match at the end can
  // only come from the copy.
  Pass().StartOver(1, false);
  section.apply(copy, saves);
  EXPECT_EQ(base::ToJson(record.Value()), before);
}

TEST_F(SeasonPass, WhoHasClaimedIsRemindedOfTheLastDayAndOthersOfTheNextSeason) {
  Join(1);
  app::ExpectReminders(device::ReminderOrder::SeasonPass,
                       {{"Events.SeasonPassStarted", base::DateTime::Utc(2026, 1, 12)}});
  // The visit starts on Tuesday, 6 January 2026. The next season therefore begins on Monday the
  // 12th, and the last day of this one is Sunday the 11th; a single claim swaps the one reminder
  // for the other.
  ASSERT_TRUE(Pass().ClaimTier(2, false));
  app::ExpectReminders(device::ReminderOrder::SeasonPass,
                       {{"Events.SeasonPassEnding", base::DateTime::Utc(2026, 1, 11)}});
}

TEST_F(SeasonPass, ALinkOpensTheTrack) {
  Join();
  sdk::Control().Command("deeplinks.open", "SeasonPass");
  WaitForPopup<SeasonPassPopup>();
  // The first link reached a running game; this one has to work from a cold start.
  Quit();
  Launch({"-openLink", "ostrel://go/SeasonPass"});
  WaitForPopup<SeasonPassPopup>();
}

TEST_F(SeasonPass, TheLessonComesWithTheWinThatUnlocksItAndLeadsToTheFirstReward) {
  // The season unlocks at level 39, so winning level 38 is what brings the lesson.
  StartAtHome(38, {.features = {"season_pass"}, .lessons = {seasonPassTutorialId}, .date = plainTuesday});
  EXPECT_FALSE(CanTap("SeasonPassButton/Dish"));
  const tutorials::HintLog log;
  Win();
  FollowTheLesson();
  EXPECT_EQ(log.texts, tutorials::TextsOf({"Tutorials.Meta.SeasonPass.Text1", "Tutorials.Meta.SeasonPass.Text2"}));
  EXPECT_TRUE(Season().TryGetTier(1)->FreeRewardClaimed);
  // The win that unlocks the season brings no point, and the reward of tier 1 needs none. The
  // three wins after it count one each.
  EXPECT_EQ(Season().Points(), 0);
  for (int wins = 0; wins < 3; ++wins) WinTheNextLevel();
  EXPECT_EQ(Season().Points(), 3);
}

}  // namespace
}  // namespace season_pass
