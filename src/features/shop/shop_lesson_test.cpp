#include <gmock/gmock.h>

#include "app/testing/regular_player.h"
#include "contracts/economy/shop_events.h"
#include "contracts/tutorials/tutorial_service.h"
#include "features/shop/screen/shop_popup.h"
#include "features/shop/testing/shopper.h"
#include "tutorials/testing/hint_log.h"

namespace shop {
namespace {

class TheShopsLesson : public app::Story {
 protected:
  void WinTheLevelBeforeTheWheel() {
    StartInLevel(7, {.features = {"shop"}, .lessons = {"ShopPopupFirstTimeFreeGiftTutorial"}, .date = plainDay});
    WaitForTheStore();
    PlayToTheWin();
    Tap("CollectButton");
  }
};

TEST_F(TheShopsLesson, LeadsFromTheButtonOverTheWheelToTheRestOfTheShelfAndComesOnce) {
  WinTheLevelBeforeTheWheel();
  const tutorials::HintLog log;
  WaitToSee("Come in!");
  FollowTheLesson();
  CollectThePurchase();
  FollowTheLesson();
  EXPECT_EQ(log.texts, tutorials::TextsOf(
                           {"Tutorials.Meta.ShopUnlocked", "Tutorials.Meta.ShopFreebie", "Tutorials.Meta.ShopMore"}));
  EXPECT_FALSE(Services::Shop().CanGetFreeItem());

  RestartInPlace();
  Run(2);
  EXPECT_TRUE(CanTap("PlayButton"));
}

TEST_F(TheShopsLesson, WithoutAGiftItEndsWhenTheShopIsClosed) {
  WinTheLevelBeforeTheWheel();
  Services::EventBus().Publish(economy::ShopFreeItemClaimedEvent{});
  WaitToSee("Come in!");
  Tap("ShopButton");
  Tap("ShopPopup/CloseButton");
  Await("the lesson's end", [] { return !Services::Tutorials().IsAnyTutorialRunning(); });
}

using ARegularAtTheShop = app::RegularPlayer;

TEST_F(ARegularAtTheShop, GetsThroughTheLessonAndComesBackForTheWheel) {
  StartAtHome(7, {.features = {"shop"}, .lessons = {"ShopPopupFirstTimeFreeGiftTutorial"}, .date = plainDay});
  for (int level = 0; level < 5 && diary["spins the shop's wheel"] == 0; ++level) {
    WinTheNextLevel();
    PassTime(base::TimeSpan::FromHours(5));
  }
  EXPECT_TRUE(Services::Tutorials().HasFinishedTutorial("ShopPopupFirstTimeFreeGiftTutorial"));
  EXPECT_EQ(diary["spins the shop's wheel"], 1);
}

}  // namespace
}  // namespace shop
