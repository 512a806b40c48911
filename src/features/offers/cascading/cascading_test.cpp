/*
 * Plays the offer by tapping its buttons and compares coins, the saved index and the tracked
 * events. The stories cover the whole row with cancelled purchases, the end of the time, kills in
 * the middle of a step, a delivery while the event is hidden, and the popup that opens by itself.
 */
#include <gmock/gmock.h>

#include <set>

#include "app/testing/tracked_events.h"
#include "engine/platform/files.h"
#include "features/offers/cascading/cascading_offer.h"
#include "features/offers/testing/offer_shopper.h"
#include "liveops/activity_service.h"

namespace offers {
namespace {

using app::TrackedGenericEvents;
using testing::ElementsAre;

class CascadingOffer : public OfferVisit<app::Story> {
 protected:
  void OpenTheOffer() {
    ArriveAtHome(43, 5, {"CascadingOffer"});
    OpenOffer("Cascading");
  }

  static int32_t Index() {
    // After a launch the model comes up just when the server's catalog has arrived, so the offer
    // has to be awaited.
    Await("the offer", [] { return CascadingOfferModel::Current() != nullptr; });
    return CascadingOfferModel::Current()->Index();
  }
};

TEST_F(CascadingOffer, TheSevenStepsGoInOrderAndACancelledOneStaysCurrent) {
  OpenTheOffer();
  for (int32_t step = 1; step <= 7; ++step) {
    const std::string button = "Step" + std::to_string(step) + "/ActiveButton";
    const int64_t before = Coins();
    Tap(button);
    // Steps 1, 3 and 5 are free and go straight to their rewards. A paid one is cancelled first,
    // to see that neither the coins nor the current step change, and then bought.
    if (step != 1 && step != 3 && step != 5) {
      Tap("Sheet/Cancel");
      TapText("Close");
      EXPECT_EQ(Coins(), before);
      EXPECT_FALSE(CanTap("Step" + std::to_string(step + 1) + "/ActiveButton"));
      Tap(button);
      Tap("Sheet/Buy");
    }
    shop::CollectThePurchase();
    EXPECT_GT(Coins(), before);
  }
  WaitForNoPopup();
  // The button must stay away after a restart too, which shows that the completion was saved.
  RestartInPlace();
  CloseTheOffers();
  EXPECT_FALSE(SeesButtonOf("Cascading"));

  std::vector<std::string> steps;
  for (const auto& event : TrackedGenericEvents("cascadingOffer", "step_purchase"))
    steps.push_back(event[5] + event[6]);
  // Each entry joins the step's number and its kind. Exactly seven of them also shows that a
  // cancelled purchase isn't tracked as a step.
  EXPECT_THAT(steps, ElementsAre("1free", "2paid", "3free", "4paid", "5free", "6paid", "7paid"));
  const std::vector<std::string> end = TrackedGenericEvents("cascadingOffer", "offer_end").at(0);
  // The number of steps, the steps completed and the two days of the schedule. The second 7
  // depends on the model completing before its index moves on.
  EXPECT_THAT(std::vector(end.begin() + 4, end.begin() + 8), ElementsAre("7", "7", "2026-01-09", "2026-01-12"));
}

TEST_F(CascadingOffer, ItsPopupClosesAtTheEndAlsoAfterAPaidStep) {
  OpenTheOffer();
  Tap("Step1/ActiveButton");
  shop::CollectThePurchase();
  Tap("Step2/ActiveButton");
  shop::PayAndCollect();
  // Passes just the time that is left, so the event runs out while the popup is open. By then it
  // has hidden for two rewards and come back.
  PassTime(CascadingOfferModel::Current()->Countdown());
  WaitForNoPopup();
}

TEST_F(CascadingOffer, AKillKeepsAStepsItemsAndItsPlaceTogether) {
  OpenTheOffer();
  // Entry 0 is the balance before the first step, 1 the one after the free step and 2 the one
  // after the paid step, so the index finds the balance that belongs to it.
  std::vector<int64_t> coinsAtStep{Coins()};
  const auto takeTwoSteps = [&] {
    Tap("Step1/ActiveButton");
    shop::CollectThePurchase();
    coinsAtStep.push_back(Coins());
    Tap("Step2/ActiveButton");
    Tap("Sheet/Buy");
    Await("the coins", [&] { return Coins() > coinsAtStep.back(); });
    coinsAtStep.push_back(Coins());
  };
  std::set<int32_t> reached;
  KillAtEveryWrite(takeTwoSteps, [&] {
    Run(1.5f);
    ui::PopupManager::Instance().CloseAll();
    Run(1);
    EXPECT_EQ(Coins(), coinsAtStep.at(Index()));
    reached.insert(Index());
  });
  // Kills must have left the offer at both steps, or the comparison above would have proved
  // little.
  EXPECT_THAT(reached, testing::IsSupersetOf({1, 2}));
}

TEST_F(CascadingOffer, AStepThatIsDeliveredWhileTheEventIsAwayCountsWhenItIsBack) {
  OpenTheOffer();
  Tap("Step1/ActiveButton");
  shop::CollectThePurchase();
  const auto rules = ServerFolder() / "activities.json";
  const std::string listed = engine::Files::Read(rules).value();
  Tap("Step2/ActiveButton");
  engine::Files::Replace(rules, base::ReplaceAll(listed, R"("type")", R"("status": "Hidden", "type")"));
  Services::Activities().Fetch(true);
  Await("the event to go", [] { return !CascadingOfferModel::Current(); });
  // The purchase began with the model and is paid for without it, so the delivery has to be noted
  // as owed until the event returns.
  shop::PayAndCollect();

  engine::Files::Replace(rules, listed);
  Services::Activities().Fetch(true);
  EXPECT_EQ(Index(), 2);
}

TEST_F(CascadingOffer, OpensByItselfOnceInAnOccurrence) {
  ArriveAtHome(43, 5, {"CascadingOffer"});
  const auto opensAfter = [this](double hours) {
    PassTime(base::TimeSpan::FromHours(hours));
    const bool wasSeen = ComeHomeAndMeet("Chocolate falls");
    CloseTheOffers();
    return wasSeen;
  };
  EXPECT_FALSE(opensAfter(25));
  PassTimeUntil(Day(19));
  Services::Activities().Fetch(true);
  // Stops at the first visit that meets the popup, after three at most.
  EXPECT_TRUE(opensAfter(0) || opensAfter(0) || opensAfter(0)) << "Others may take a visit before it";
  EXPECT_FALSE(opensAfter(25));
}

}  // namespace
}  // namespace offers
