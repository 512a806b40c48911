// Each of the smaller modules, from its wrapper through the real library and back.

#include <gmock/gmock.h>

#include "base/errors.h"
#include "engine/platform/files.h"
#include "sdk/modules/ab_tests.h"
#include "sdk/modules/ads.h"
#include "sdk/modules/compliance_hub.h"
#include "sdk/modules/crash_reporter.h"
#include "sdk/modules/deeplinks.h"
#include "sdk/modules/device_info.h"
#include "sdk/modules/guilds.h"
#include "sdk/modules/help_center.h"
#include "sdk/modules/lifecycle.h"
#include "sdk/modules/native_sharing.h"
#include "sdk/modules/notifications.h"
#include "sdk/modules/promotions.h"
#include "sdk/modules/tracking.h"
#include "sdk/sheet_door.h"
#include "sdk/testing/sdk_fixture.h"

namespace sdk {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;

// Starts the SDK with the game's own configuration asset before each test. The callbacks write to
// one shared list, so the expectations check their order as well as their content.
class ModulesTest : public SdkTest {
 protected:
  ModulesTest() {
    // Has to come before StartSdk, which runs with these settings.
    settings = engine::Assets::Data<YstraRunConfiguration>();
    StartSdk();
  }

  // Built anew on each call because the crash test moves the data folder halfway through.
  static std::filesystem::path DataFile(const char* name) { return engine::Files::Data() / "ystra/nonSynced" / name; }

  NativeAllocationsHandler handler;
  std::vector<std::string> told;
};

TEST_F(ModulesTest, TrackedEventsBecomeLinesUntilTheModuleIsDisposed) {
  ITracking& tracking = *ystra->Tracking();
  // The line break inside the JSON must become a space: the file holds one event per line, and a
  // raw break would split this one in two.
  tracking.TrackEvent("{\"name\":\n\"Straße\"}");
  tracking.TrackEvent("{}");
  EXPECT_EQ(engine::Files::Read(DataFile("tracking.jsonl")), "{\"name\": \"Straße\"}\n{}\n");

  ystra->Destroy();
  // The reference is still usable after Destroy, but calls throw, and the message names the
  // module.
  EXPECT_THAT([&] { tracking.TrackEvent("{}"); },
              testing::ThrowsMessage<base::ObjectDisposedError>(HasSubstr("Tracking")));
}

TEST_F(ModulesTest, DeviceRecordsAreHandedBackEvenWhenThereIsNone) {
  IDeviceInfo& device = *ystra->DeviceInfo();
  EXPECT_GT(device.CreateDeviceSpecificInfo()->RamMemory, device.GetConsumedMemory());
  EXPECT_EQ(device.GetHardwareOutputVolume(), 1.0f);
  Control().Inject("device_info.create_device_sim_info", {.fails = true});
  EXPECT_EQ(device.CreateDeviceSimInfo(), std::nullopt);
  // A failed create gives nullopt, yet the free function must still have been called once.
  EXPECT_EQ(CallsTo("free_device_sim_info").size(), 1u);

  EXPECT_TRUE(device.HasInternetAccess());
  Control().SetOffline(true);
  EXPECT_FALSE(device.HasInternetAccess());
}

TEST_F(ModulesTest, ACrashReportIsKeptAndOnlyAnUnfinishedSessionHasCrashed) {
  ICrashReporter& reporter = *ystra->CrashReporter();
  reporter.InitCrashData(17);
  // The quotes must be escaped in the stored report, or the line would no longer be valid JSON.
  reporter.AddCrashDataLogMessage("said \"no\"");
  reporter.SendCrashData([&](bool wasSent) { told.push_back(wasSent ? "sent" : "lost"); }, handler);
  Pump();
  EXPECT_THAT(told, ElementsAre("sent"));
  EXPECT_THAT(*engine::Files::Read(DataFile("crash_reports.jsonl")), HasSubstr(R"("log":["said \"no\""])"));

  // Starting again closes the earlier session in the normal way, so it doesn't count as a crash.
  EXPECT_FALSE(StartSdk().CrashReporter()->DidLastSessionCrash());
  const auto asIfKilled = Folder() / "killed";
  // The copy is taken while a session is open, so it looks like the data of a process that was
  // killed. It must be made before the next StartSdk, which would end that session properly.
  std::filesystem::copy(engine::Files::Data(), asIfKilled, std::filesystem::copy_options::recursive);
  engine::Files::SetData(asIfKilled);
  EXPECT_TRUE(StartSdk().CrashReporter()->DidLastSessionCrash());
}

TEST_F(ModulesTest, AnErrorInsideTheLibraryReachesTheGamesLog) {
  StopSdk();
  engine::Files::Delete(DataFile("sdk.sqlite"));
  // A directory in the place of the database file makes opening it fail. The SDK is stopped first
  // so that the file is no longer in use.
  std::filesystem::create_directory(DataFile("sdk.sqlite"));
  EXPECT_THROW(Ystra(settings).Identity(), base::Error);
  // The failure has to show up twice: as an exception for the caller and as an entry in the log.
  EXPECT_THAT(TakeErrors(), ElementsAre(AllOf(HasSubstr("Assertion failed in "), HasSubstr("unable to open"))));
}

TEST_F(ModulesTest, TheComplianceFlowReportsToThoseWhoStillListen) {
  IComplianceHub& hub = *ystra->ComplianceHub();
  const int64_t handle = hub.SubscribeToFlowReports(
      [&](auto caller, const ComplianceHubFlowModulesReport& report) {
        EXPECT_EQ(caller, ComplianceHubFlowReportCaller::YSTRA_COMPLIANCE_HUB_FLOW_REPORT_FINISHED);
        told.push_back(report.IsBlocked ? "blocked" : "free");
      },
      handler);
  // Fails one time only, so of the two flows triggered next the first reports "blocked" and the
  // second "free".
  Control().Inject("compliance_hub.trigger_flow", {.fails = true, .times = 1});
  hub.TriggerFlow();
  hub.TriggerFlow();
  Pump();
  hub.TriggerFlow();
  // Called before the pump, so the third flow's report is still undelivered and must not reach the
  // list.
  hub.CancelTriggerFlow(handle);
  Pump();
  EXPECT_THAT(told, ElementsAre("blocked", "free"));
}

TEST_F(ModulesTest, AFetchTellsOfTheExperimentsThatChanged) {
  IAbTest& abTest = *ystra->AbTest();
  // Clears the list, fetches, and returns what was told. The data sync listener assigns the list
  // while the success callback appends to it, so the names must arrive first: "a", "b", then
  // "fetched". In the other order "fetched" would be overwritten.
  const auto fetch = [&] {
    told.clear();
    abTest.FetchAssignments([&] { told.push_back("fetched"); },
                            [&](const auto& error) { told.push_back(*error->Message); }, handler);
    Pump();
    return told;
  };
  abTest.SubscribeDataSync([&](const std::vector<std::string>& names) { told = names; }, handler);
  abTest.RegisterExperiment("a");
  abTest.RegisterExperiment("b");
  EXPECT_THAT(fetch(), ElementsAre("a", "b", "fetched"));
  Control().Command("ab_test.assign", "b=2");
  // Only "b" was given a new case since the last fetch, so "a" isn't named again.
  EXPECT_THAT(fetch(), ElementsAre("b", "fetched"));
  EXPECT_EQ(abTest.GetExperimentData("b").CaseNum, 2u);
  Control().SetOffline(true);
  // Offline, the sync listener stays silent and the failure callback supplies the single entry.
  EXPECT_THAT(fetch(), ElementsAre("No connection"));
}

TEST_F(ModulesTest, APlacementMayBeDroppedByItsOwnHandlerAndOutliveTheModule) {
  IAds& ads = *ystra->Ads();
  const size_t handlersBefore = NativeAllocationsManager::HandlerCount();
  EXPECT_EQ(ads.CreateRewardedVideoPlacement(""), nullptr);

  auto placement = ads.CreateRewardedVideoPlacement("MoreCards");
  placement->Loaded.Add([&](IRewardedVideoPlacement& loaded, AdsLoadResult result, const std::string&) {
    // Drops the owner while its own event is running. The placement must stay alive until the
    // handler returns, as it is used again two lines on.
    placement.reset();
    told.push_back(base::TextOf(result));
    loaded.DoContinue({19'000});
  });
  placement->Load();
  Pump();
  EXPECT_THAT(told, ElementsAre("YSTRA_ADS_LOAD_RESULT_NO_FILL"));
  EXPECT_THAT(CallsTo("ads.do_continue").at(0).arguments, ElementsAre("pointer", "1"));
  // Back to the earlier count, so the dropped placement has left no handler behind.
  EXPECT_EQ(NativeAllocationsManager::HandlerCount(), handlersBefore);

  placement = ads.CreateRewardedVideoPlacement("MoreCards");
  ystra->Destroy();
  EXPECT_THROW(placement->GetStatus(), base::ObjectDisposedError);
  placement->Dispose();
  // Two placements were created, but one native destroy is expected in all: disposing after
  // Destroy must not call into the library that is gone.
  EXPECT_EQ(CallsTo("ads.destroy_placement").size(), 1u);
}

TEST_F(ModulesTest, EveryPlacementHearsThatThereIsNoPromotion) {
  // Has one whole number and one fraction, so both kinds of value make the trip.
  const PromotionsBrazeMetadata sent{{{"level", {.L = 12}}, {"odds", {.D = 0.5}}}};
  std::optional<PromotionsBrazeMetadata> metadata = sent;
  ystra->PromotionsBraze()->SubscribeListener(
      [&](PromotionsBrazeEvent event, const Text& funnelId, const auto& heard) {
        told = {base::TextOf(event), *funnelId};
        EXPECT_EQ(heard, sent);
      },
      handler);
  const Text funnelId = ystra->PromotionsBraze()->TriggerPlacement({}, metadata);
  Pump();
  // The id that the listener hears must be the one TriggerPlacement returned.
  EXPECT_THAT(told, ElementsAre("YSTRA_PROMOTIONS_BRAZE_EVENT_PROMOTION_NONE", *funnelId));
  // The metadata is passed by reference and comes back from the library; here it must be
  // unchanged.
  EXPECT_EQ(metadata, sent);
}

TEST_F(ModulesTest, GuildRequestsReachTheServerAndCanBeCalledOff) {
  Control().Command("identity.switch_user", "7");
  IGuilds& guilds = *ystra->Guilds();
  const auto onFailure = [&](GuildsResultCode code) { told.push_back(base::TextOf(code)); };
  guilds.RequestMyGuild("team", {}, onFailure, handler);
  // Calls off the request by its id before any pump, so neither of its callbacks may add to the
  // list.
  guilds.UnsubscribeCallback(guilds.CreateGuild("team", "all", {}, {"Name"}, {}, onFailure, handler));
  guilds.SearchGuilds(
      {.SearchString = "BEES"}, [&](const auto& found) { told.push_back(*found->GuildSearchResults.at(0).Name); },
      onFailure, handler);
  Pump();
  EXPECT_THAT(told, ElementsAre("YSTRA_GUILDS_RESULT_GUILD_NOT_FOUND", "Busy Bees"));
  EXPECT_EQ(guilds.GetCommonGuildSettings(), std::nullopt);
}

TEST_F(ModulesTest, EveryKindOfArgumentArrivesWhole) {
  // The last field is left out on purpose: it must arrive as an empty list, the final [] in the
  // text compared below.
  ystra->HelpCenter()->Show({}, {"41", 250, {}, {{3, 4}}}, [&] { told.push_back("closed"); }, handler);
  // The help sheet is answered before sharing starts, so the next front sheet is the share sheet.
  Sheets().Answer(Sheets().FrontSheet()->id, {"Close"});
  // A named variable is needed because ShareText takes the parameters by non-const reference.
  std::optional<NativeSharingOptionalShareTextParams> shareParams = NativeSharingOptionalShareTextParams{"Title"};
  ystra->NativeSharing()->ShareText(
      "Look", [&](const auto& result) { told.push_back(base::TextOf(result.ResultCode)); }, shareParams, handler);
  Sheets().Answer(Sheets().FrontSheet()->id, {"Cancel"});
  Pump(2);
  ystra->NotificationTokenProvider()->TokenReceived.Add(
      [&](const auto& token) { told.emplace_back(token.begin(), token.end()); });
  Control().Command("notification_token_provider.token", "abc");
  ystra->ForcedGameUpdate()->RegisterCallback([&](const std::string& url) { told.push_back(url); }, handler);
  Control().Command("forced_game_update.block", "https://update.example");
  ystra->FirebaseAnalytics()->LogEvent("won", {{{"level", "3"}, {"booster", std::nullopt}}});
  Pump();

  EXPECT_THAT(told,
              ElementsAre("closed", "YSTRA_NATIVE_SHARING_RESULT_CODE_CANCELLED", "abc", "https://update.example"));
  EXPECT_EQ(CallsTo("help_center.show").at(0).arguments.at(1), "{41, 250, [], [{3, 4}], []}");
  EXPECT_THAT(CallsTo("share_text").at(0).arguments, ElementsAre("Look", "callback", "{Title, null, {null, null}}"));
  // A missing value must arrive as null, distinct from an empty text.
  EXPECT_THAT(CallsTo("log_event").at(0).arguments, ElementsAre("won", "[{level, 3}, {booster, null}]"));
  EXPECT_EQ(ystra->Deeplinks()->GetConfigurationParamString(DeeplinksExecutionData{{{"gift", {}, {"coins"}}}}, "gift"),
            "coins");
}

}  // namespace
}  // namespace sdk
