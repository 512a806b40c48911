#include <gtest/gtest.h>

#include "audio/sound_ids.h"
#include "features/promotions/testing/returns.h"
#include "kit/flows.h"
#include "sdk/control.h"
#include "sdk/sheet_door.h"

namespace promotions {
namespace {

class Promotions : public app::Story {
 protected:
  static bool PlaysMusic() { return engine::Sound::Parameter(audio::SoundIds::GAME_PARAMETERS::MUSIC_VOLUME) > 0; }

  bool IsShownAfterALevel() {
    PlayTheNextLevel();
    GiveUp();
    Run(3);
    return sdk::Sheets().FrontSheet() != nullptr;
  }

  static void ExpectTheQueueToGoOn(const std::string& priority = "PopupDisplay") {
    const auto turn =
        kit::QueueAtHome(priority, [] { return std::make_shared<kit::PopupFlow>([] { return nullptr; }); });
    Await("the next flow", [&turn] { return turn.IsDone(); });
  }
};

TEST_F(Promotions, TheGiftComesOnceADayFromTheTwentiethReturnUntilItIsTaken) {
  StartAtHome(21, {.features = {"promotions"}});
  Run(2);
  PretendReturns(18);
  EXPECT_FALSE(IsShownAfterALevel());
  ASSERT_TRUE(IsShownAfterALevel());
  EXPECT_FALSE(PlaysMusic());
  int64_t before = Coins();
  Tap("Sheet/NotNow");
  Run(2);
  EXPECT_TRUE(PlaysMusic());
  EXPECT_EQ(Coins(), before);
  ExpectTheQueueToGoOn();
  EXPECT_FALSE(IsShownAfterALevel());

  PassTime(base::TimeSpan::FromDays(1));
  ASSERT_TRUE(IsShownAfterALevel());
  before = Coins();
  Tap("Sheet/TakeTheGift");
  Await("the gift", [before] { return Coins() == before + 500; });
  Await("its popup", [] { return ui::PopupManager::Instance().HasActivePopups(); });
  ui::PopupManager::Instance().CloseAll();
  ExpectTheQueueToGoOn();

  Quit();
  PassTime(base::TimeSpan::FromDays(1));
  Launch();
  WaitForHome();
  EXPECT_EQ(Coins(), before + 500);
  EXPECT_FALSE(IsShownAfterALevel());
}

TEST_F(Promotions, ALateOrLostAnswerHoldsNothingUpAndLaterOnesCount) {
  StartAtHome(21, {.features = {"promotions"}});
  Run(2);
  PretendReturns(17);
  for (const native::Fault& fault : {native::Fault{.slowFrames = 20 * 60}, native::Fault{.silent = true}}) {
    sdk::Control().Inject("promotions_braze.trigger_placement", fault);
    PlayTheNextLevel();
    GiveUp();
    const base::DateTime arrival = base::Clock::UtcNow();
    PromotionsBrazeService::EnqueueAction(Placement::YSTRA_PROMOTIONS_BRAZE_PLACEMENT_ENTER_FEATURE);
    Run(0.5f);
    ExpectTheQueueToGoOn("RateUs");
    EXPECT_LE((base::Clock::UtcNow() - arrival).TotalSeconds(), 4);
    Run(30);
  }
  sdk::Control().Inject("promotions_braze.trigger_placement", {.times = 0});
  EXPECT_TRUE(IsShownAfterALevel());
}

}  // namespace
}  // namespace promotions
