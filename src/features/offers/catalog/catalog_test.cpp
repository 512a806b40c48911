/*
 * Tests catalog offers in two ways: by visits in which the clock moves and the game is closed,
 * restarted or left running, and by calling the cleanup of the records directly. The visits
 * compare what the home screen shows with the saved record of an offer's last run. They cover its
 * end and rest, overrides, registering it anew, and its tie to a calendar activity.
 */
#include <gmock/gmock.h>

#include "app/testing/tracked_events.h"
#include "base/json.h"
#include "engine/platform/files.h"
#include "features/offers/calendar/calendar_offer.h"
#include "features/offers/catalog/generic_offer.h"
#include "features/offers/catalog/offer_service.h"
#include "features/offers/testing/offer_shopper.h"
#include "kit/home/home_screen.h"
#include "liveops/activity_service.h"
#include "liveops/liveops_service.h"
#include "player_data/records/player_records.h"
#include "player_data/saves/player_data_service.h"

namespace offers::catalog {
namespace {

using base::TimeSpan;
using testing::ElementsAre;

class CatalogOffer : public OfferVisit<app::Story> {
 protected:
  // Returns a copy, and a default record for an offer without one, so that a check fails on its
  // values and not on a null pointer.
  static OfferRecord LastRunOf(const std::string& id) {
    const auto record = Services::PlayerData().GetPersistedData<OfferData>().Value().Get(id);
    return record ? *record : OfferRecord();
  }

  static bool IsTheActivityRunning() { return Services::Liveops().GetModel<CalendarOfferModel>() != nullptr; }

  void Relaunch(TimeSpan pause) {
    Quit();
    // The time passes while the game is closed, so whatever ended meanwhile has to be worked out
    // at the launch.
    PassTime(pause);
    Launch();
    shop::WaitForTheStore();
    CloseTheOffers();
  }
};

TEST_F(CatalogOffer, OneThatRanOutWhileTheGameWasClosedEndsAtItsStartPlusItsDurationAndRestsAFortnight) {
  ArriveAtHome(46, 1);
  const int64_t start = LastRunOf("AirMail").TriggeredTimestamp().Seconds();
  // Less than the 24 hours that the offer lasts, so the same run goes on.
  Relaunch(TimeSpan::FromHours(20));
  EXPECT_TRUE(SeesButtonOf("AirMail"));

  Relaunch(TimeSpan::FromDays(14));
  EXPECT_FALSE(SeesButtonOf("AirMail"));
  EXPECT_EQ(LastRunOf("AirMail").Status(), OfferStatus::Timeout);
  // The run is dated to its own end, 86,400 seconds or one day after the start, and not to the
  // launch that noticed it two weeks later.
  EXPECT_EQ(LastRunOf("AirMail").CompletedTimestamp().Seconds(), start + 86'400);

  // At the last launch 14 days and 20 hours had passed since the start, so 13 days and 20 hours
  // since the end, and the offer was still resting. Five more hours make 14 days and 1 hour.
  Relaunch(TimeSpan::FromHours(5));
  EXPECT_TRUE(SeesButtonOf("AirMail"));
  // Two starts for three launches with the offer in play: the one after 20 hours took up the first
  // run without tracking a new start.
  EXPECT_THAT(app::TrackedTexts("OfferEvent", "offer_start", 2), ElementsAre("AirMail_1", "AirMail_2"));
}

TEST_F(CatalogOffer, AnOverrideReplacesTheShippedOnes) {
  ArriveAtHome(46, 1);
  ASSERT_TRUE(SeesButtonOf("AirMail"));
  Services::PlayerData().GetPersistedData<player_data::LocalOverridesData>().Update(
      {.Overrides = R"({"OfferCatalog": {"offers": []}})"});
  // An hour is well within the day that the offer lasts, so its absence comes from the override
  // and not from the time.
  Relaunch(TimeSpan::FromHours(1));
  EXPECT_FALSE(SeesButtonOf("AirMail"));
}

TEST_F(CatalogOffer, AnUnregisteredOneWaitsForItsPopupAndIsTakenUpAgain) {
  ArriveAtHome(46, 1);
  OpenOffer("AirMail");
  const auto config = Services::Offers().TryGetOffer("AirMail")->Config().CloneWithOverrides({}, {});
  // An id that is registered already is refused. The same config is accepted further down, once
  // the offer is gone.
  EXPECT_FALSE(Services::Offers().Register({config}));
  int destroyed = 0;
  {
    // The inner block limits the listening to the unregistering, so nothing that happens later is
    // counted.
    const auto listening = Services::EventBus().Listen<OfferDestroyedEvent>([&] { ++destroyed; });
    Services::Offers().Unregister("AirMail");
    Run(1);
    // The open popup still needs its offer, so the destruction waits until the popup is closed,
    // however long that takes.
    EXPECT_EQ(destroyed, 0);
    CloseTheOffers();
    EXPECT_EQ(destroyed, 1);
  }
  EXPECT_FALSE(SeesButtonOf("AirMail"));

  EXPECT_TRUE(Services::Offers().Register({config}));
  OpenOffer("AirMail");
  // Still the first run: registering again takes up the saved record and doesn't begin a second
  // one.
  EXPECT_EQ(LastRunOf("AirMail").Ordinal(), 1);
  // Restarts with the popup open. There is no check after it but that the game gets through.
  RestartInPlace();
  Run(1);
}

TEST_F(CatalogOffer, AWidgetThatIsNoOffersButtonStaysOffTheHomeScreen) {
  ArriveAtHome(46, 1);
  const auto config = Services::Offers().TryGetOffer("AirMail")->Config().CloneWithOverrides({}, {});
  // Changes a copy of the visuals, since the cloned config may share them with the offer that is
  // still registered. The cast to a reference throws if they are of another type.
  const auto visuals = std::make_shared<GenericOfferVisuals>(dynamic_cast<GenericOfferVisuals&>(*config->visuals));
  visuals->widget = "shop/home_button";
  config->visuals = visuals;
  Services::Offers().Unregister("AirMail");
  // Gives the offer time to go, because Register refuses an id that is still taken.
  Run(1);

  Services::Offers().Register({config});
  Run(1);
  EXPECT_FALSE(kit::HomeScreen::Current()->Shows(kit::HomePlace::CalendarOffer));
  EXPECT_THAT(TakeWarnings(), testing::Contains(testing::HasSubstr("Unable to find OfferWidget component")));
}

TEST_F(CatalogOffer, ACalendarOfferAndItsActivityEndEachOther) {
  ArriveAtHome(43, 12, {"CalendarOffer"});
  OpenOffer("BalloonPost");
  Tap("PriceButton");
  shop::PayAndCollect();
  // The purchase ends the offer, and the activity ends with it, before its time is up.
  EXPECT_FALSE(IsTheActivityRunning());
  Relaunch(TimeSpan::FromDays(2));
  EXPECT_FALSE(SeesButtonOf("BalloonPost"));

  // Two days and twelve make a whole period of fourteen, so the next occurrence is running, and
  // the earlier purchase doesn't hold it back.
  Relaunch(TimeSpan::FromDays(12));
  EXPECT_TRUE(SeesButtonOf("BalloonPost"));
  Relaunch(TimeSpan::FromDays(5));
  EXPECT_FALSE(SeesButtonOf("BalloonPost") || IsTheActivityRunning());
  EXPECT_EQ(LastRunOf("BalloonPost").Status(), OfferStatus::Timeout);
  // The offer ended with its activity, at the midnight that begins day 29, while the game was
  // closed. The launch that found it came later.
  EXPECT_EQ(LastRunOf("BalloonPost").CompletedTimestamp().ToDateTime(), Day(29).Date());
}

TEST_F(CatalogOffer, APayloadReplacesTheBalanceAndKeepsTheRest) {
  ArriveAtHome(43, 12);
  engine::Files::Replace(ServerFolder() / "activities.json", R"([
      {"type": "CalendarOffer", "content": "BalloonPost", "when": "days 12-14 of 14",
       "payload": {"offerConfig": {"id": "Other", "balance": {"GroupID": 47, "ProductID": "PlumParcel"}}}}])");
  Services::Activities().Fetch(true);
  WaitToSee("Plum parcel");
  // The payload's id isn't among the parts that may be replaced, so the record is still found
  // under BalloonPost, and the offer keeps running with the new product.
  EXPECT_EQ(LastRunOf("BalloonPost").Status(), OfferStatus::Running);
}

TEST(OfferRecords, TheLastRunIsKeptFor180DaysAndEarlierOnesFor30) {
  constexpr int64_t day = 86'400;
  constexpr int64_t start = 1000 * day;
  OfferData data;
  // The runs get the ordinals 1 to 3 and share one start. The second alone is completed, a day
  // later, so its age counts from another moment.
  for (int run = 0; run < 3; ++run) data.Create("A")->Trigger({start});
  data.Records()[1]->Complete(OfferStatus::Success, {start + day});
  // Has no moment to count from and goes at the first cleanup. Otherwise the first list below
  // would have four entries.
  data.Create("NeverTriggered");
  const auto leftAfter = [&](int64_t seconds) {
    // Cleanup removes records for good, so the calls below have to go forward in time.
    data.Cleanup({start + seconds});
    std::vector<int32_t> ordinals;
    for (const auto& record : data.Records()) ordinals.push_back(record->Ordinal());
    return ordinals;
  };
  EXPECT_THAT(leftAfter(30 * day), ElementsAre(1, 2, 3));
  // The limit itself is still within: at 30 days the first run stays, and a second later it goes.
  // The second run counts from its completion and lasts until day 31. The third is the last of its
  // offer and has 180 days.
  EXPECT_THAT(leftAfter(30 * day + 1), ElementsAre(2, 3));
  EXPECT_THAT(leftAfter(180 * day), ElementsAre(3));
  // The start is 1000 days of 86,400 seconds. Moments that were never set are written as 0 and not
  // left out.
  EXPECT_EQ(base::ToJson(data, base::mappedJson),
            R"({"Records":[{"ID":"A","Ordinal":3,"Purchases":null,"TriggeredTimestamp":{"_seconds":86400000},)"
            R"("DisplayedTimestamp":{"_seconds":0},"CompletedTimestamp":{"_seconds":0},"Status":"Running"}]})");
  EXPECT_THAT(leftAfter(180 * day + 1), ElementsAre());
}

}  // namespace
}  // namespace offers::catalog
