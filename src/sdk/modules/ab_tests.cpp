/*
 * Connects the experiment interface to the native API. Methods that answer at once pass their
 * arguments straight to a native function, while fetching and subscribing go through Request,
 * which also takes the caller's handler, the dispatcher and a route for each callback. The class
 * is hidden in this file, so callers get it from MakeAbTest as an IAbTest.
 */
#include "sdk/modules/ab_tests.h"

#include "sdk/bridge/wrapper.h"

namespace sdk {
namespace {

struct AbTest final : Wrapper<IAbTest, AbTestApi> {
  using Wrapper::Wrapper;

  void RegisterExperiment(const std::string& experimentName) override {
    Call(Api::register_experiment, experimentName);
  }

  int64_t FetchAssignments(AbTestFetchSuccessCallback successCallback, AbTestFetchFailureCallback failureCallback,
                           NativeAllocationsHandler& handler, IThreadDispatcher* dispatcher) override {
    // Success and failure have routes 0 and 1, and the data sync below has 2, so no two callbacks
    // of this class share a number.
    return Request(Api::fetch_assignments, handler, dispatcher,
                   Route<0>("FetchAssignmentsSuccessCallback", successCallback),
                   Route<1>("FetchAssignmentsFailureCallback", failureCallback));
  }

  int64_t SubscribeDataSync(AbTestDataSyncCallback callback, NativeAllocationsHandler& handler,
                            IThreadDispatcher* dispatcher) override {
    return Request(Api::subscribe_data_sync, handler, dispatcher, Route<2>("SubscribeDataSyncCallback", callback));
  }

  bool UnsubscribeDataSync(int64_t callbackId) override {
    return CallIfAvailable(Api::unsubscribe_data_sync, callbackId);
  }

  AbTestExperimentData GetExperimentData(const std::string& experimentName) override {
    return Call(Api::get_experiment_data, experimentName);
  }
};

}  // namespace

std::unique_ptr<IAbTest> MakeAbTest(const Needs& needs, const Text& serverUrl) {
  return std::make_unique<AbTest>(needs, serverUrl);
}

}  // namespace sdk
