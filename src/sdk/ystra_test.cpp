/*
 * Checks the facade against the library's record of calls: which modules are created and freed, in
 * what order and with which arguments. ModulesCalled turns recorded entry points back into module
 * names, and ArgumentsOf reads the arguments of a call. Several tests start a new record midway,
 * so that their expectations cover only what follows. The settings have to be changed before
 * StartSdk where they should count at registration.
 */
#include "sdk/ystra.h"

#include <gmock/gmock.h>

#include "base/errors.h"
#include "native/module_table.h"
#include "sdk/modules/json_rpc.h"
#include "sdk/testing/sdk_fixture.h"

namespace sdk {
namespace {

using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using Names = std::vector<std::string>;

// The modules whose entry point of this kind the library has seen called, in order.
Names ModulesCalled(const std::string& ending) {
  Names names;
  for (const RecordedCall& call : CallsTo(ending)) {
    // Builds the entry point's name for each row and compares: for ".instantiate", the row
    // TaskQueue matches "task_queue.instantiate". Each call with this ending must belong to a row
    // of the table.
    const auto row =
        std::ranges::find(moduleTable, call.name, [&](auto& each) { return SnakeNameOf(each.id) + ending; });
    names.emplace_back(row->name);
  }
  return names;
}

Names ArgumentsOf(const std::string& call) {
  // Takes the first matching call; at throws if there is none, which fails the test.
  return CallsTo(call).at(0).arguments;
}

using YstraTest = SdkTest;

TEST_F(YstraTest, CreatesTheDefaultModulesInOrderAndFreesThemInReverse) {
  Names order;
  std::istringstream words(
      "Logger Time TaskQueue AndroidActivityProvider FileSystem RootDirProvider Cloudstorage IdentityInfoProvider "
      "CuidProvider DeviceInfo SignInSourceProvider SessionKeyProvider CorvelHttpHeaders LocalDatabaseManager "
      "KeyValueStoreManager TrackingIdProvider Http UrlProvider JsonRpc Tracking AbTest ActionCode AndroidInfo "
      "AndroidLifecycle AppVersionNotifier Breadcrumb Catalog CrashReporter Deeplinks Downloader Guilds PopupGuard "
      "PopupWebview HelpCenter Identity IdentityEmailPassword PrivacyAndSecurity UrlLauncher NamedEvents "
      "IdentityViewsController CorvelConstantsEventBus CorvelDeviceIdTracker Livetask PrivacyAgeCompliance "
      "LocalNotification Monitor Varnu PrivacyAgeComplianceViews ComplianceHub PlayerLookup ServerTime");
  // The literals above join into one string, so each needs its trailing space to keep two names
  // apart.
  for (std::string word; words >> word;) order.push_back(word);

  IJsonRpc* jsonRpc = StartSdk().JsonRpc();
  EXPECT_EQ(ModulesCalled(".instantiate"), order);
  EXPECT_EQ(ystra->GetModule(ModuleId::Grpc), nullptr);
  EXPECT_EQ(ArgumentsOf("tracking.instantiate").at(10), "null");

  ystra->Destroy();
  // A second round of disposal would show up as extra entries in the list of freed modules below.
  ystra->Destroy();
  std::ranges::reverse(order);
  EXPECT_EQ(ModulesCalled(".free"), order);
  EXPECT_EQ(ystra->JsonRpc(), nullptr);
  EXPECT_FALSE(jsonRpc->IsNativeInstanceAvailable());
  EXPECT_EQ(NativeAllocationsManager::HandlerCount(), 0u);
}

TEST_F(YstraTest, LazyModulesWaitForTheirFirstUse) {
  settings->UseLazyInitialization = true;
  StartSdk();
  // The default start creates 51 modules, so 8 are left waiting for their first use.
  EXPECT_EQ(ModulesCalled(".instantiate").size(), 43u);

  int32_t created = 0;
  ystra->Metrics().OnModuleInitializationEnd.Add([&](int32_t count, int32_t) { created += count; });
  Control().StartRecording();
  EXPECT_NE(ystra->Catalog(), nullptr);
  // Three requests in all, but the record and the count below show a single creation.
  EXPECT_EQ(ystra->Catalog(), ystra->Catalog());
  EXPECT_THAT(ModulesCalled(".instantiate"), ElementsAre("Catalog"));
  EXPECT_EQ(created, 1);
}

TEST_F(YstraTest, EveryModuleThatCanBeBuiltHasItsEntryPoints) {
  // Uses the stored configuration asset instead of the fixture's blank one.
  settings = engine::Assets::Data<YstraRunConfiguration>();
  settings->InitializeHealthMonitor = settings->InitializeLevelApi = settings->InitializeLiveActivities = true;
  settings->InitializeAppsflyer = settings->InitializeEconomy = true;
  StartSdk();
  for (const ModuleInfo& row : moduleTable) {
    // Works in both directions: an excluded module must be missing, and all others must exist.
    EXPECT_EQ(ystra->IsModuleInitialized(row.id), row.entry != EntryKind::Excluded) << row.name;
  }
  EXPECT_THAT(ArgumentsOf("ot_consent.instantiate"), Contains("{, , {1, 1, 1, 1, 1}}"));
}

TEST_F(YstraTest, SomeSettingsCountAtRegistrationAndOthersAtCreation) {
  settings->InitializeForcedGameUpdate = true;
  settings->ServerUrl = "https://game.example/rpc";
  ystra = std::make_unique<Ystra>(settings);
  // Changed after registration and therefore too late: the expected record below still has 25, not
  // 7.
  settings->JsonRpcBatchSize = 7;
  // Read only when the module is created, so this later change does arrive.
  settings->ForcedGameUpdateApplicationVersion = "9.9";
  ystra->ForcedGameUpdate();

  EXPECT_THAT(ArgumentsOf("json_rpc.instantiate"),
              ElementsAre("Logger", "TaskQueue", "Http", "CorvelHttpHeaders", "UrlProvider",
                          "{25, 131072, YSTRA_JSON_RPC_COMPRESSION_ON, 60000, YSTRA_JSON_RPC_PARSING_RELAXED}"));
  EXPECT_EQ(ArgumentsOf("forced_game_update.instantiate").back(), "9.9");
  // The address is passed as two separate arguments.
  EXPECT_THAT(ArgumentsOf("url_provider.instantiate"), Contains(settings->ServerUrl).Times(2));
}

TEST_F(YstraTest, YieldingTakesAFrameForEachQueuedModule) {
  settings->InitializeWithYield = true;
  Ystra yielding(settings);
  const base::Routine start = yielding.InstantiateModules({});
  int frames = 0;
  while (start.MoveNext()) ++frames;
  // One frame for each of the 51 default modules, the last included; the final MoveNext returns
  // false and is not counted.
  EXPECT_EQ(frames, 51);
}

TEST_F(YstraTest, AModuleThatFailsEndsTheStartAndTheOthersAreStillFreed) {
  const auto errorOfStart = [this] {
    Control().StartRecording();
    std::string error;
    // Without yielding, one MoveNext runs the whole start. The temporary facade is destroyed at
    // the end of this statement, so its frees are on record when the lambda returns.
    Ystra(settings).InstantiateModules([&](const std::string& text) { error += text; }).MoveNext();
    return error;
  };
  settings->InitializeIdentityHub = true;
  EXPECT_THAT(errorOfStart(),
              HasSubstr("The IdentityHub Module has been excluded from the build using the preprocessing "
                        "directive 'EXCLUDE_YSTRA_IDENTITY_HUB' and cannot be instantiated."));
  EXPECT_EQ(ModulesCalled(".free").size(), ModulesCalled(".instantiate").size());

  Control().Inject("task_queue.instantiate", {.fails = true});
  EXPECT_THAT(errorOfStart(), AllOf(testing::StartsWith("An exception occured while creating YSTRA modules: "),
                                    HasSubstr("Unable to instantiate TaskQueue Module.")));
  // Only Logger and Time were created before the failure. They are freed in reverse, and the
  // failed TaskQueue is not freed at all.
  EXPECT_THAT(ModulesCalled(".free"), ElementsAre("Time", "Logger"));
}

TEST_F(YstraTest, AModuleDisposedEarlyIsAbsentForThoseThatComeLater) {
  settings->UseLazyInitialization = true;
  // The crash reporter is lazy and not created yet, so there is nothing to free, and it can still
  // be created further down.
  StartSdk().EarlyDispose(ModuleId::CrashReporter);
  EXPECT_THAT(ModulesCalled(".free"), IsEmpty());

  ystra->EarlyDispose(ModuleId::Breadcrumb);
  EXPECT_EQ(ystra->Breadcrumb(), nullptr);
  ystra->CrashReporter();
  EXPECT_EQ(ArgumentsOf("crash_reporter.instantiate").at(1), "null");
  StopSdk();
  // Already freed by the early disposal, so the stop must not free it a second time.
  EXPECT_THAT(ModulesCalled(".free"), Contains("Breadcrumb").Times(1));
}

}  // namespace
}  // namespace sdk
