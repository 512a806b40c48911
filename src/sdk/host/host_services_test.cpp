/*
 * Runs the game services that rest on the SDK inside an EngineContext. A test adds the service
 * that it needs, then calls Initialize, which starts the context and pumps the library until the
 * context reports that it is initialized. Order matters: a fault or a subscription that concerns
 * the start has to be in place before Initialize.
 */
#include <gmock/gmock.h>

#include "engine/platform/web_request.h"
#include "engine_support/testing/game_fixture.h"
#include "sdk/host/ystra_device_info_service.h"
#include "sdk/host/ystra_identity_provider.h"
#include "sdk/host/ystra_service.h"
#include "sdk/host/ystra_tracking_service.h"
#include "sdk/testing/sdk_fixture.h"

namespace sdk {
namespace {

class HostServices : public SdkTest {
 protected:
  // The context goes first, while the SDK that its services use is still there; the base fixture
  // is torn down after this body.
  ~HostServices() override { context.Dispose(); }

  void Initialize() {
    context.Start();
    ASSERT_TRUE(RunUntil([this] {
      Pump();
      return context.IsInitialized();
    }));
  }

  engine_support::EngineContext context;
  // Has to be declared after context, which Add needs. The SDK is thus started before a test body
  // runs.
  IYstraService& host = context.Add<IYstraService, BorrowedYstraService>(StartSdk());
};

TEST_F(HostServices, TheFunnelIdIsMadeOnceAndEventsBeforeTheStartAreDropped) {
  const auto data = context.saves.Handle<TrackingServiceUserData>();
  auto& tracking = context.Add<YstraTrackingService>(data);
  tracking.TrackEvent("{}");
  Initialize();
  EXPECT_THAT(CallsTo("tracking.track_event"), testing::SizeIs(1));
  EXPECT_THAT(tracking.FunnelId(), testing::SizeIs(36));

  // A second service on the same saved data plays the next start. It is not part of the context,
  // so its coroutine is started by hand.
  YstraTrackingService nextStart(data);
  context.GetService<framework::ICoroutineRunner>().StartCoroutine(nextStart.Initialize());
  ASSERT_TRUE(RunUntil([&] { return nextStart.IsInitialized(); }));
  EXPECT_EQ(nextStart.FunnelId(), tracking.FunnelId());
}

TEST_F(HostServices, TheGameStartsWithoutALoginAfterThreeSeconds) {
  Control().Inject("identity.automatic_connect", {.silent = true});
  auto& identity = context.Add<YstraIdentityProvider>(host, context.saves.Handle<IdentityUserData>());
  Initialize();
  EXPECT_FALSE(identity.IsLoggedIn());
}

TEST_F(HostServices, AnExpiredSessionLogsOutAndKeepsTheUser) {
  auto& identity = context.Add<YstraIdentityProvider>(host, context.saves.Handle<IdentityUserData>());
  Initialize();
  ASSERT_TRUE(identity.IsLoggedIn());
  Control().Command("identity.expire_session");
  Pump();
  EXPECT_FALSE(identity.IsLoggedIn());
  EXPECT_TRUE(identity.HasCoreUserId());
}

TEST_F(HostServices, InternetAccessIsReadAnewEveryHalfMinuteAndAChangeIsAnnouncedOnce) {
  std::vector<bool> announced;
  context.Subscribe<InternetAccessChanged>([&](const auto& change) { announced.push_back(change.HasInternetAccess); });
  auto& device = context.Add<YstraDeviceInfoService>(host);
  Initialize();
  Control().SetOffline(true);
  // Still the remembered answer, whereas the next line asks the library afresh.
  EXPECT_TRUE(device.GetHasInternetAccess());
  EXPECT_FALSE(device.GetHasInternetAccess(InternetDetectionApproach::Ystra));
  // 31 * 60 = 1860 steps, which at 60 a second are 31 seconds, just past the half minute.
  Step(31 * 60);
  EXPECT_FALSE(device.GetHasInternetAccess());
  EXPECT_FALSE(device.UpdateAndGetHasInternetAccess());
  EXPECT_THAT(announced, testing::ElementsAre(true, false));

  EXPECT_FALSE(device.GetHasInternetAccess(InternetDetectionApproach::DnsResolution));
  // The library stays offline. This approach turns true all the same, once web requests are
  // answered with 200 and 7 * 60 = 420 more steps have passed.
  engine::Network::Replace([](const auto&) { return engine::WebAnswer{engine::WebAnswer::Success, 200}; });
  Step(7 * 60);
  EXPECT_TRUE(device.GetHasInternetAccess(InternetDetectionApproach::DnsResolution));
}

}  // namespace
}  // namespace sdk
