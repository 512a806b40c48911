#include <gmock/gmock.h>

#include "app/testing/scripted_player.h"
#include "audio/sound_ids.h"
#include "contracts/audio/audio_service.h"
#include "contracts/rewards/coin_refill_service.h"
#include "contracts/rewards/periodic_reward_service.h"
#include "engine/input/input.h"
#include "engine/platform/files.h"
#include "engine/testing/finger.h"
#include "engine_support/screen/screen_position.h"
#include "engine_support/scriptor/static_scriptor.h"
#include "features/ads/ads_service.h"
#include "rewards/win/level_win_popup_controller.h"
#include "sdk/control.h"
#include "sdk/current_run_configuration.h"
#include "sdk/sheet_door.h"
#include "ui/popups/generic_popups.h"

namespace ads {
namespace {

using base::TimeSpan;
using rewards::OutOfCoinsPopupController;
using rules::ItemType;

class Ads : public app::Story {
 protected:
  static app::Beginning WithAds() { return {.features = {"ads"}}; }
  static bool PlaysMusic() { return engine::Sound::Parameter(audio::SoundIds::GAME_PARAMETERS::MUSIC_VOLUME) > 0; }

  static void Watch(std::string_view button) {
    Tap(button);
    Run(5.5f);
    EXPECT_TRUE(CanTap("Sheet/Cross"));
    EXPECT_FALSE(PlaysMusic());
    Run(1);
    EXPECT_EQ(sdk::Sheets().FrontSheet(), nullptr);
    EXPECT_TRUE(PlaysMusic());
  }

  static void CloseEarly(std::string_view button) {
    Tap(button);
    Run(3);
    Tap("Sheet/Cross");
    Run(4);
    EXPECT_TRUE(PlaysMusic());
  }

  // It leaves the popup open.
  static bool IsAFreeEntryOffered() {
    OutOfCoinsPopupController::Open(true);
    Run(2);
    return CanTap("FreeEntryAd");
  }

  static void CloseAllPopups() {
    ui::PopupManager::Instance().CloseAll();
    Run(1);
  }

  void WaitUntilTheChestHas(TimeSpan left) { PassTime(Services::PeriodicReward().RemainingTime() - left); }
};

TEST_F(Ads, AFreeEntryIsPaidForAWholeAdThreeTimesADay) {
  StartAtHome(19, WithAds());
  ASSERT_TRUE(IsAFreeEntryOffered());
  CloseAllPopups();
  ASSERT_TRUE(IsAFreeEntryOffered()) << "After one that was left untapped";
  CloseEarly("FreeEntryAd");
  CloseAllPopups();
  EXPECT_EQ(Owned(ItemType::FreeEntry), 0);

  for (int watched = 1; watched <= 3; ++watched) {
    ASSERT_TRUE(IsAFreeEntryOffered());
    Watch("FreeEntryAd");
    CloseAllPopups();
    EXPECT_EQ(Owned(ItemType::FreeEntry), watched);
  }
  EXPECT_FALSE(IsAFreeEntryOffered());
  CloseAllPopups();

  PassTime(TimeSpan::FromDays(1));
  Run(1);
  EXPECT_TRUE(IsAFreeEntryOffered());
}

TEST_F(Ads, OneThatCannotBeMadeOrLoadedAtFirstComesSoon) {
  StartAtHome(19, WithAds());
  for (const char* call : {"ads.create_placement", "ads.load"}) {
    SCOPED_TRACE(call);
    Quit();
    sdk::Control().Inject(call, {.fails = true});
    Launch();
    WaitForHome();
    EXPECT_FALSE(IsAFreeEntryOffered());
    CloseAllPopups();

    sdk::Control().Inject(call, {.times = 0});
    PassTime(TimeSpan::FromMinutes(10));
    Run(1);
    EXPECT_TRUE(IsAFreeEntryOffered());
    CloseAllPopups();
  }
}

TEST_F(Ads, ADoubleClickOnTheFullChestStartsNone) {
  StartAtHome(30, WithAds());
  for (const float pause : {0.1f, 0.3f, 0.49f}) {
    SCOPED_TRACE(pause);
    PassTime(TimeSpan::FromHours(9));
    Run(1);
    Tap("CoinChest/Chest");
    Run(pause);
    engine::Finger::Tap(engine::Input::Position());
    Run(1);
    EXPECT_EQ(sdk::Sheets().FrontSheet(), nullptr);
    EXPECT_TRUE(CanTap("ChestAd"));
  }
}

TEST_F(Ads, NoneIsOfferedToABeginnerOrOffline) {
  StartAtHome(18, WithAds());
  EXPECT_FALSE(IsAFreeEntryOffered());
  Quit();
  Launch({"-simulateOffline"});
  WaitForHome();
  Settings::AdsSettings().unlockLevelRequirement = 1;
  EXPECT_FALSE(IsAFreeEntryOffered());

  Services::PeriodicReward().CollectReward();
  CloseAllPopups();
  WaitUntilTheChestHas(TimeSpan::FromMinutes(10));
  Run(1);
  EXPECT_FALSE(CanTap("ChestAd"));
  EXPECT_TRUE(CanTap("CoinChest/Chest"));
}

TEST_F(Ads, ALevelOffersTwoCardsAndAFifthMoreCoins) {
  StartInLevel(19, WithAds());
  while (!Rules().StockPile().IsEmpty()) Draw();
  Watch("WatchAd");
  Run(2);
  EXPECT_EQ(Rules().StockPile().Count(), 2u);
  while (!Rules().StockPile().IsEmpty()) Draw();
  Run(2);
  EXPECT_FALSE(CanTap("WatchAd")) << "Once in a level";

  PlayToTheWin();
  WaitToSee("+20%");
  const auto popup = WaitForPopup<rewards::LevelWinPopupController>();
  const int64_t expected = Coins() + popup->Rewards().Find(economy::RewardType::Coins)->amount / 5;
  ASSERT_GT(expected, Coins());
  Watch("MoreCoinsAd");
  Run(3);
  EXPECT_EQ(Coins(), expected);
  EXPECT_FALSE(CanTap("MoreCoinsAd"));
  CollectTheRewards();
  EXPECT_EQ(Coins(), expected);
}

TEST_F(Ads, TheButtonOfTheWinStaysWhereItComesUp) {
  const struct {
    const char* offer;
    int32_t level;
    int framesLate;
    bool makesWay;
  } cases[] = {{"none", 12, 0, false}, {"ready", 19, 0, true}, {"late", 19, 400, false}};
  for (const auto& each : cases) {
    SCOPED_TRACE(each.offer);
    StartInLevel(each.level, WithAds());
    sdk::Control().Inject("ads.start", {.slowFrames = each.framesLate});
    PlayToTheWin();
    Await("the button", [] { return CanTap("CollectButton"); });
    const auto place = [] { return engine::Finger::PointOn(*engine::SceneObject::FindNamed("CollectButton")).x; };
    const float first = place();
    EXPECT_EQ(std::abs(first - engine_support::ScreenInfo::Width() / 2) > 1, each.makesWay);
    EXPECT_FALSE(RunUntil([&] { return std::abs(place() - first) > 1; }, 5));
    EXPECT_EQ(CanTap("MoreCoinsAd"), each.level == 19);
    Quit();
  }
}

TEST_F(Ads, WhoTapsOnWhereTheAdForMoreCardsComesUpDoesNotStartIt) {
  StartAtHome(19, WithAds());
  for (const float pause : {0.1f, 0.35f, 0.85f}) {
    SCOPED_TRACE(pause);
    JumpIntoLevel(19);
    const engine::Vec2 spot = engine::Finger::PointOn(*engine::SceneObject::FindNamed("Controls")->Find("MoreCardsAd"));
    while (!Rules().StockPile().IsEmpty()) Draw();
    for (int taps = 0; taps < 10; ++taps) {
      engine::Finger::Tap(spot);
      Run(pause);
    }
    EXPECT_EQ(sdk::Sheets().FrontSheet(), nullptr);

    Run(1);
    engine::Finger::Tap(spot);
    Run(3);
    EXPECT_NE(sdk::Sheets().FrontSheet(), nullptr);
    Tap("Sheet/Cross");
    Run(1);
  }
}

TEST_F(Ads, WhoTapsOnAfterAWinStartsNone) {
  StartInLevel(31, WithAds());
  PlayToTheWin();
  const auto isOffered = [] { return CanTap("MoreCoinsAd"); };
  Await("the offer", isOffered);
  const engine::Vec2 spot = engine::Finger::PointOn(*engine::SceneObject::FindNamed("MoreCoinsAd"));
  for (const float pause : {0.1f, 0.3f, 0.45f}) {
    SCOPED_TRACE(pause);
    CollectTheRewards();
    JumpIntoLevel(31);
    PlayToTheWin();
    for (float passed = 0; passed < 8; passed += pause) {
      engine::Finger::Tap(spot);
      Run(pause);
    }
    EXPECT_EQ(sdk::Sheets().FrontSheet(), nullptr);
    EXPECT_TRUE(RunUntil(isOffered, 0.6f));
  }
}

TEST_F(Ads, TheChestOpensForAnAdWhileItIsShut) {
  StartAtHome(19, WithAds());
  Run(1);
  EXPECT_FALSE(CanTap("ChestAd"));
  Tap("CoinChest/Chest");
  Run(3);
  const int64_t before = Coins();
  CloseEarly("ChestAd");
  EXPECT_EQ(Coins(), before);

  const int64_t reward = Services::PeriodicReward().Reward().Amount();
  Watch("ChestAd");
  Run(3);
  EXPECT_EQ(Coins(), before + reward);
  EXPECT_TRUE(CanTap("ChestAd")) << "The next wait is no longer than half an hour";
}

TEST_F(Ads, TheRefillWaitsHalfAnHourLessForAnAd) {
  StartAtHome(19, WithAds());
  Quit();
  engine::Files::Replace(
      ServerFolder() / "rules/refill.json",
      R"([{"settings": {"CoinRefillServiceSettings": {"featureEnabled": true, "availableFromLevel": 1}}}])");
  Launch();
  WaitForHome();
  Services::CoinRefillService().CollectCoins();
  Run(1);
  const TimeSpan before = Services::CoinRefillService().RemainingTime();
  Watch("RefillAd");
  EXPECT_NEAR((before - Services::CoinRefillService().RemainingTime()).TotalMinutes(), 30, 0.5);

  for (int refill = 0; refill < 2; ++refill) {
    Services::CoinRefillService().CollectCoins();
    Await("an offer, also after one that ran out", [] { return CanTap("RefillAd"); });
    PassTime(TimeSpan::FromHours(1));
    Run(1);
    EXPECT_FALSE(CanTap("RefillAd"));
  }
}

TEST_F(Ads, WithoutTheModuleAPopupCanStandIn) {
  StartAtHome(19, WithAds());
  sdk::RunConfiguration().InitializeAdsModule = false;
  for (const bool simulates : {false, true}) {
    AdsService::simulatesAds = simulates;
    AdsService service;
    engine_support::StaticScriptor::GetInstance().StartCoroutine(service.Initialize());
    Await("its start", [&service] { return service.IsInitialized(); });
    int rewards = 0;
    service.TrySetRewardedAdCallbacks(AdsPlacement::EgpMoreCards, {.rewarded = [&rewards] { ++rewards; }});
    EXPECT_TRUE(service.TrySetBetMultiplier(2));
    ASSERT_EQ(service.TryRequestRewardedAd(AdsPlacement::EgpMoreCards), simulates);
    if (service.TryShowRewardedAd(AdsPlacement::EgpMoreCards)) Tap("ActionButton");
    Run(1);
    EXPECT_EQ(rewards, simulates ? 1 : 0);
    service.Dispose();
  }
  AdsService::simulatesAds = false;
}

}  // namespace
}  // namespace ads
