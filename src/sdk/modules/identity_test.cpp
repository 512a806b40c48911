/*
 * Runs the identity modules against the library with a controlled clock, network and server.
 * Callbacks append to a shared list, whose order is then compared with the expected story. The
 * tests cover restarts, reconnection, and subscriptions that outlast their module.
 */
#include "sdk/modules/identity.h"

#include <gmock/gmock.h>

#include "base/clock.h"
#include "base/errors.h"
#include "sdk/testing/sdk_fixture.h"

namespace sdk {
namespace {

using testing::ElementsAre;

class IdentityTest : public SdkTest {
 protected:
  void Connect() {
    // This handler is gone once Connect returns, yet the reconnect test expects callbacks after
    // that point.
    NativeAllocationsHandler handler;
    IIdentity& identity = *StartSdk().Identity();
    identity.SubscribeToConnect([this] { told.push_back("connected"); },
                                [this](IdentityResult result) { told.push_back(base::TextOf(result)); }, handler);
    identity.SubscribeToSessionExpired([this] { told.push_back("expired"); }, handler);
    SignIn();
  }

  // Needs a started SDK and a present record, as the optional is read unchecked.
  int64_t CoreUserId() { return ystra->Identity()->GetConnectionData()->CoreUserId; }

  void WaitForRetry() {
    // Retries wait on the clock, so pumping alone wouldn't bring one about.
    base::Clock::Advance(base::TimeSpan::FromSeconds(1));
    Pump(2);
  }

  std::vector<std::string> told;
};

TEST_F(IdentityTest, TheUserOutlastsARestartAndTheSessionDoesNot) {
  StartSdk();
  EXPECT_EQ(CoreUserId(), 0);
  Connect();
  const int64_t user = CoreUserId();
  EXPECT_GT(user, 0);
  EXPECT_THAT(told, ElementsAre("connected"));
  EXPECT_TRUE(ystra->SessionKeyProvider()->HasSessionKey());
  EXPECT_EQ(ystra->SessionKeyProvider()->Get(), ystra->Identity()->GetConnectionData()->SessionKey);

  // The second start keeps the user but begins without a key.
  EXPECT_EQ(StartSdk().SessionKeyProvider()->Get(), std::nullopt);
  EXPECT_EQ(CoreUserId(), user);
}

TEST_F(IdentityTest, ReconnectsWhenTheNetworkIsBackAndAfterAnExpiry) {
  // Must be set before Connect, which starts the SDK.
  settings->IdentityModuleRetriesByDefault = true;
  Control().SetOffline(true);
  Connect();
  WaitForRetry();
  Control().SetOffline(false);
  WaitForRetry();
  Control().Command("identity.expire_session");
  Pump();
  EXPECT_FALSE(ystra->SessionKeyProvider()->HasSessionKey());
  WaitForRetry();
  // One connectivity error is expected, though the test also waits a second while offline. Coming
  // back online gives the first "connected", and the expiry gives the other two entries.
  EXPECT_THAT(told, ElementsAre("YSTRA_IDENTITY_RESULT_CONNECTIVITY_ERROR", "connected", "expired", "connected"));
}

TEST_F(IdentityTest, ASubscriptionHearsWhatItAskedForAndMayOutliveTheModule) {
  SignIn();
  const int64_t first = CoreUserId();
  std::vector<int64_t> users;
  IIdentityInfoProvider& provider = *ystra->IdentityInfoProvider();
  base::Subscription subscription =
      provider.SubscribeToIdentityLogic({.CuidChanged = true}, [&](const auto& notification) {
        users = {notification.IdentityInfo->SessionInfo.PreviousCoreUserId,
                 notification.IdentityInfo->SessionInfo.CoreUserId};
      });
  Control().Command("identity.switch_user", "42");
  Control().Command("identity.expire_session");
  Pump();
  EXPECT_THAT(users, ElementsAre(first, 42));

  ystra->Destroy();
  // Disposing after Destroy must be harmless. The single unsubscribe counted below comes from the
  // subscription the provider made in its constructor; this one adds none.
  subscription.Dispose();
  EXPECT_EQ(CallsTo("identity_info_provider.unsubscribe").size(), 1u) << "Only the provider's own.";
  EXPECT_THROW((void)provider.SubscribeToIdentityLogic({}, {}), base::ObjectDisposedError);
}

}  // namespace
}  // namespace sdk
