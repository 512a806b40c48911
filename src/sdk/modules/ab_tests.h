/*
 * Declares how the game takes part in experiments: the callback types, the module's interface and
 * the function that makes it. Fetching and data sync report through callbacks, whereas
 * GetExperimentData returns its answer directly.
 */
#pragma once

#include "native/modules/ab_tests.h"
#include "sdk/ystra_module.h"

namespace sdk {

using AbTestFetchSuccessCallback = std::function<void()>;
using AbTestFetchFailureCallback = std::function<void(const std::optional<JsonRpcError>& error)>;
using AbTestDataSyncCallback = std::function<void(const std::vector<std::string>& experimentNames)>;

// Which case of an experiment the player is in. Register the experiments before fetching.
struct IAbTest : public virtual IYstraModule {
  virtual void RegisterExperiment(const std::string& experimentName) = 0;
  // The failure callback may come without an error, so check the optional before reading it.
  virtual int64_t FetchAssignments(AbTestFetchSuccessCallback successCallback,
                                   AbTestFetchFailureCallback failureCallback, NativeAllocationsHandler& handler,
                                   IThreadDispatcher* dispatcher = nullptr) = 0;
  virtual int64_t SubscribeDataSync(AbTestDataSyncCallback callback, NativeAllocationsHandler& handler,
                                    IThreadDispatcher* dispatcher = nullptr) = 0;
  // Takes the id that SubscribeDataSync returned.
  virtual bool UnsubscribeDataSync(int64_t callbackId) = 0;
  virtual AbTestExperimentData GetExperimentData(const std::string& experimentName) = 0;
};

// The caller owns the module.
std::unique_ptr<IAbTest> MakeAbTest(const Needs& needs, const Text& serverUrl);

}  // namespace sdk
