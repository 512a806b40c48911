/*
 * Drives the grant services with commands to sdk::Control and with scene changes, and checks
 * balances, toasts and the popup. LaunchAndOpenShop starts a new run on the saved state, which
 * proves what was kept or settled. Step gives background work its frames before a check.
 */
#include "contracts/scenes/application_events.h"
#include "economy/grants/deeplinks_service.h"
#include "economy/grants/grant_services.h"
#include "economy/grants/unshown_gift.h"
#include "economy/payments/payments.h"
#include "economy/testing/economy_fixture.h"
#include "framework/flows/action_flow.h"
#include "ui/popups/granted_rewards_popup.h"
#include "ui/popups/popup_manager.h"
#include "ui/toasts/toast_service.h"

namespace economy {
namespace {

using rules::ItemType;
using sdk::Control;
using testing::Contains;
using testing::HasSubstr;

struct Grants : EconomyTest {
  Grants() {
    LaunchAndOpenShop();
    context->Subscribe<ui::ToastNotificationShowEvent>([this](const auto&) { ++toasts; });
  }

  // Coming home makes the services ask the server, and the ten steps leave time for the answer,
  // the grant and the popup.
  void Sync() {
    GoHome();
    Step(10);
  }
  static bool ShowsPopup() {
    return static_cast<bool>(ui::PopupManager::Instance().Find<ui::GenericGrantedRewardsPopupController>());
  }

  int toasts = 0;
};

// Three items must be skipped: the amount -5, the unknown type 42, and 4294967297, which is 2^32 +
// 1 and would pass as 1 if it were cut to 32 bits.
TEST_F(Grants, ADeliveryIsGrantedOnceAndItsBadItemsAreSkipped) {
  Control().Command("item_deliverer.send", "110001*100 110001*-5 42*1 110001*4294967297 110004*2");
  Sync();
  EXPECT_THAT(TakeErrors(), Contains(HasSubstr("Skipped ")).Times(3));
  EXPECT_TRUE(ShowsPopup());
  Sync();
  EXPECT_EQ(toasts, 1);
  LaunchAndOpenShop();
  EXPECT_EQ(Balance(), 100u);
  EXPECT_EQ(Balance(ItemType::Undo), 2u);
}

TEST_F(Grants, AGiftWhoseDetailsAreTornStaysOwedAndHoldsUpNoOther) {
  const std::string kind = Owe({std::string(UnshownGift::owedKind), {}, {}, "{torn"}, noMark).kind;
  Control().Command("item_deliverer.send", "110001*100");
  Sync();
  EXPECT_TRUE(ShowsPopup());
  EXPECT_FALSE(TakeErrors().empty());
  EXPECT_EQ(AllOwed(kind).front().details, "{torn");
}

TEST_F(Grants, AClaimComesThroughTheServersInventoryAndIsShownAtHome) {
  Control().Command("claims.gift", "110001*300");
  // The answer takes five frames, so the player is in a level by the time it comes: the balance
  // changes there, and the popup waits for home.
  Control().Inject("claims.sync_from_server", {.slowFrames = 5, .times = 1});
  GoHome();
  Enter(scenes::OstrelScene::Core);
  Step(10);
  EXPECT_EQ(Balance(), 300u);
  EXPECT_FALSE(ShowsPopup());
  Sync();
  EXPECT_TRUE(ShowsPopup());
  EXPECT_EQ(Balance(), 300u);
  EXPECT_EQ(toasts, 1);
}

TEST_F(Grants, AGiftWhosePopupWaitsWhenThePlayerLeavesIsShownOnTheirReturnOrAtTheNextStart) {
  struct PlayPopupFlow : framework::ActionFlow {
    base::Task<> Execute(base::CancelToken token) override { return closed.GetTask().WithCancellation(token); }
    base::TaskSource<> closed;
  };
  // Nothing completes this flow, so it keeps the queue busy and the gift's popup has to wait
  // behind it.
  context->GetService<framework::IActionQueue>().Enqueue("PopupDisplay", std::make_shared<PlayPopupFlow>());
  Control().Command("item_deliverer.send", "110001*100");
  context->Publish(scenes::ApplicationFocusEvent{true});
  Step(10);
  ASSERT_EQ(toasts, 1);
  Enter(scenes::OstrelScene::Core);
  Step(10);
  ASSERT_FALSE(ShowsPopup());

  // The first round is the return within the same run, the second a new start. The popup is left
  // open both times, so the gift stays owed, and showing it again adds nothing to the 100.
  for (int start = 0; start < 2; ++start) {
    Sync();
    EXPECT_TRUE(ShowsPopup());
    EXPECT_EQ(Balance(), 100u);
    LaunchAndOpenShop();
  }
  Sync();
  ui::PopupManager::Instance().CloseAll();
  Step(60);
  LaunchAndOpenShop();
  Sync();
  EXPECT_FALSE(ShowsPopup()) << "It has been seen";
}

TEST_F(Grants, AClaimWhoseInventorySyncFailedArrivesAtTheNextStart) {
  Control().Command("claims.gift", "110001*300");
  Control().Inject("inventory.sync_server_inventory", {.fails = true, .times = 1});
  Sync();
  LaunchAndOpenShop();
  EXPECT_EQ(Balance(), 300u);
}

TEST_F(Grants, ALinkWaitsForItsListenerAndReachesItOnce) {
  struct Listener : IDeeplinksListener {
    std::string ExpectedGoToValue() const override { return "SeasonPass"; }
    void ForwardGoToValue(const std::string&) override { ++calls; }
    int calls = 0;
  } listener;
  const auto open = [](const std::string& value) {
    Control().Command("deeplinks.open", value);
    Step(2);
  };
  auto& links = context->GetService<IDeeplinksService>();
  // Before the listener comes, two equal links count once. The later link makes the second call,
  // and subscribing again brings no old value back.
  for (const char* value : {"SeasonPass", "SeasonPass", "Elsewhere"}) open(value);
  links.Subscribe(listener);
  EXPECT_EQ(listener.calls, 1);
  open("SeasonPass");
  links.Subscribe(listener);
  links.Unsubscribe(listener);
  open("SeasonPass");
  EXPECT_EQ(listener.calls, 2);
}

TEST_F(Grants, ThePreRegistrationGiftIsGivenOnceAndRecalledAtItsLevel) {
  progression->levelIndex = 4;
  Services::PreRegistration().TryMarkHasCheckedPreRegistration(true);
  Services::PreRegistration().TryMarkHasCheckedPreRegistration(true);
  EXPECT_EQ(Balance(ItemType::WildCard), 2u);
  // Index 6 is where the item's level is reached. The record is used up there, so the toasts go 0,
  // 1, 1.
  for (int32_t index : {5, 6, 6}) {
    progression->levelIndex = index;
    Services::PreRegistration().TryTriggerRewardUnlockNotification(ItemType::WildCard);
    EXPECT_EQ(toasts, index == 6 ? 1 : 0);
  }
}

}  // namespace
}  // namespace economy
