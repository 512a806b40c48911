/*
 * Serves A/B test cases from a persisted cache and refreshes that cache from the SDK. Initialize
 * first brings the cache in line with the configured experiments, then registers them, subscribes
 * to data syncs and asks for assignments. The answer comes back through OnDataSync, which takes
 * each assignment into the cache and saves and updates the experiments only if something changed.
 * A failed request starts a timed retry. Three handles, for the sync, the request and the retry,
 * are shared by these steps and released together by StopListening.
 */
#include "player_data/experiments/ab_test_service.h"

#include <fmt/core.h>

#include <algorithm>

#include "base/lists.h"
#include "engine_support/coroutines/waits.h"
#include "player_data/remote/settings_service.h"
#include "player_data/settings/service_settings.h"
#include "sdk/host/identity_provider.h"
#include "sdk/host/ystra_service.h"

namespace player_data {

using framework::Log;

// Waiting time after a failure, not a regular refresh: a request that succeeds starts no further
// one.
constexpr double secondsBetweenFetches = 10;

DESCRIBE(CachedAbExperimentData) {
  type.FIELD(name).FIELD(caseNum).FIELD(version).FIELD(state);
}

DESCRIBE(PlayerABTestCacheData) {
  // An absent list means the cache was never prepared, which Find warns about, while an empty list
  // means there are no entries.
  type.FIELD(testCases);
}

// Keeps references to the identity, SDK and settings objects, so they must outlive the service.
ABTestService::ABTestService(const sdk::IIdentityProvider& identity, const sdk::IYstraService& ystra,
                             framework::Persisted<PlayerABTestCacheData> cache, const IABTestSettings& settings)
    : ServiceWithPersistedData(cache), identity(identity), ystra(ystra), settings(settings) {}

// A context that never finished its start is not disposed.
ABTestService::~ABTestService() {
  StopListening();
}

uint32_t ABTestService::Case(const std::string& experimentName) const {
  const CachedAbExperimentData* entry = Find(experimentName);
  // Returns 0 for an unknown experiment as well as for one without an assignment yet, so callers
  // cannot tell these from a real case 0.
  return entry ? entry->caseNum : 0;
}

int32_t ABTestService::Version(const std::string& experimentName) const {
  const CachedAbExperimentData* entry = Find(experimentName);
  return entry ? entry->version : 0;
}

const std::vector<std::string>& ABTestService::Experiments() const {
  return settings.ExperimentNames();
}

base::Routine ABTestService::Initialize() {
  // The user id and the experiment names are read only after this wait.
  co_yield engine_support::WaitForServices<sdk::IIdentityProvider, SettingsService>();
  Log::Info(fmt::format("[ABTestService] using coreUserId {0}", identity.GetCoreUserId()));
  // Must come before the experiments start, since looking up a case needs the list to exist.
  PrepareCache();
  experiments.InitExperiments();
  // Set before any request goes out, so being initialised does not mean having fresh assignments.
  // Until a sync arrives, the cached cases are served.
  isInitialized = true;
  if (Experiments().empty()) co_return;

  for (const std::string& name : Experiments()) Module().RegisterExperiment(name);
  // Subscribing comes before fetching, so that a sync set off by the request finds its listener.
  subscribeToken = Module().SubscribeDataSync([this](const auto& names) { OnDataSync(names); }, syncHandler);
  FetchAssignments();
}

void ABTestService::Dispose() {
  experiments.Dispose();
  // The token is cleared as it is taken, so a second Dispose does not unsubscribe again. It is
  // also empty when no experiments are configured, because Initialize then returned before
  // subscribing.
  if (const auto token = std::exchange(subscribeToken, std::nullopt)) Module().UnsubscribeDataSync(*token);
  StopListening();
}

// The callbacks and the retry routine use this service, so their handles have to be released
// before it goes away. Both Dispose and the destructor come through here.
void ABTestService::StopListening() {
  retry.Dispose();
  syncHandler.Dispose();
  fetchHandler.Dispose();
}

sdk::IAbTest& ABTestService::Module() const {
  return *ystra.Sdk().AbTest();
}

CachedAbExperimentData* ABTestService::Find(const std::string& experimentName) const {
  // The result points into the cached list, so writing through it changes the cache. Adding or
  // erasing entries can make it invalid, so do not hold on to it.
  if (Data().testCases) return base::FindBy(*Data().testCases, &CachedAbExperimentData::name, experimentName);
  Log::Warning("[ABTestService] testCases is null, queried before Initialize(). Returning null for '" + experimentName +
               "'.");
  return nullptr;
}

// Matches the cache to the settings and keeps known assignments. With A and B configured and B and
// C cached, A is added with case 0 and version 0, C is dropped, and B keeps its case.
void ABTestService::PrepareCache() {
  // A copy and not a reference, as the comparison at the end needs the state from before the
  // changes.
  const PlayerABTestCacheData before = Data();
  // Has to precede the loop, where Find would otherwise warn and return null.
  if (!Data().testCases) Data().testCases.emplace();
  auto& entries = *Data().testCases;
  for (const std::string& name : Experiments()) {
    if (!Find(name))
      entries.push_back({name, 0, 0, sdk::AbTestExperimentDataState::YSTRA_AB_TEST_EXPERIMENT_DATA_STATE_FETCHED});
  }
  std::erase_if(entries, [this](const auto& entry) { return std::ranges::count(Experiments(), entry.name) == 0; });
  if (!base::Equal(before, Data())) SavePersistedData();
}

// The assignments themselves arrive as a data sync.
void ABTestService::FetchAssignments() {
  // Lets go of an earlier request first, so the handler stands for one request at a time.
  fetchHandler.Dispose();
  Module().FetchAssignments([this] { fetchHandler.Dispose(); }, [this](const auto& error) { OnFetchFailed(error); },
                            fetchHandler);
}

void ABTestService::OnFetchFailed(const std::optional<sdk::JsonRpcError>& error) {
  // The error can be missing, in which case the log shows the defaults of an empty one.
  const sdk::JsonRpcError told = error.value_or(sdk::JsonRpcError{});
  Log::Info(fmt::format("[ABTestService] OnFetchFailed(): Code {}, message: {}", told.Code, told.Message.value_or("")));
  fetchHandler.Dispose();
  // The handle is kept so that StopListening can end the wait before the next request is made.
  retry = Services::CoroutineRunner().StartCoroutine(FetchAgainLater());
}

// Waits once and asks again. Another failure comes back through OnFetchFailed and starts a new
// wait, with no limit on the attempts: three failures in a row mean three waits of 10.
base::Routine ABTestService::FetchAgainLater() {
  co_yield engine_support::WaitForTime(secondsBetweenFetches);
  FetchAssignments();
}

void ABTestService::OnDataSync(const std::vector<std::string>& experimentNames) {
  Log::Info(fmt::format("[ABTestService] got {0} experiments.", experimentNames.size()));
  bool hasChanged = false;
  // The |= always evaluates its right side, so every name is taken even after a change was found.
  // A short-circuiting || would skip the rest.
  for (const std::string& name : experimentNames) hasChanged |= TakeAssignment(name);
  // Without a change there is no write to storage and no update of the experiments.
  if (!hasChanged) return;
  SavePersistedData();
  experiments.UpdateExperiments();
}

// Copies one assignment into the cache and tells whether the entry differs from before. Inactive
// and unconfigured experiments give false and leave the cache as it is.
bool ABTestService::TakeAssignment(const std::string& experimentName) {
  const sdk::AbTestExperimentData assigned = Module().GetExperimentData(experimentName);
  // Only a negative version means inactive, so version 0 is accepted.
  if (assigned.Version < 0) {
    Log::Warning("[ABTestService] Experiment " + experimentName + " not active.");
    return false;
  }
  CachedAbExperimentData* entry = Find(experimentName);
  if (!entry) {
    Log::Warning("[ABTestService] Experiment " + experimentName +
                 " not found in local ABTest settings. The experiment will be ignored.");
    return false;
  }
  // Replaces the whole entry and keeps the old one for comparison. Going from case 0, version 0 to
  // case 2, version 5 returns true, and receiving the same data again returns false.
  const CachedAbExperimentData before =
      std::exchange(*entry, {experimentName, assigned.CaseNum, assigned.Version, assigned.State});
  Log::Info(fmt::format("[ABTestService] Assigned to experiment {} Case = {}", experimentName, entry->caseNum));
  return !base::Equal(before, *entry);
}

}  // namespace player_data
