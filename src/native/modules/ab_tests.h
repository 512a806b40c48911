#pragma once

#include "base/enum.h"
#include "native/api.h"
#include "native/modules/json_rpc.h"

namespace native {

ENUM(AbTestExperimentDataState, YSTRA_AB_TEST_EXPERIMENT_DATA_STATE_INVALID = 0,
     YSTRA_AB_TEST_EXPERIMENT_DATA_STATE_INITIAL = 1, YSTRA_AB_TEST_EXPERIMENT_DATA_STATE_FETCHED = 2)

struct AbTestExperimentData {
  uint32_t CaseNum = 0;
  int32_t Version = 0;
  AbTestExperimentDataState State = {};
  NATIVE_RECORD(AbTestExperimentData, CaseNum, Version, State)
};
static_assert(LaidOut<AbTestExperimentData>(12, {0, 4, 8}));

// Takes the server's URL.
struct AbTestApi : Api<ModuleId::AbTest, Text> {
  using OnSuccess = Callback<UserData>;
  using OnFailure = Callback<std::optional<JsonRpcError>, UserData>;
  using OnDataSync = Callback<Array<std::string, "experimentNames">, Count<uint64_t>, UserData>;
  SLOT(0, register_experiment, void(std::string name));
  SLOT(1, fetch_assignments, int64_t(OnSuccess, OnFailure, UserData));
  SLOT(3, subscribe_data_sync, int64_t(OnDataSync, UserData));
  SLOT(4, unsubscribe_data_sync, bool(int64_t id));
  SLOT(5, get_experiment_data, AbTestExperimentData(std::string name));
};

}  // namespace native
