#pragma once

#include "base/enum.h"
#include "native/api.h"

namespace native {

ENUM(DeeplinksTypedParamType, YSTRA_DEEPLINKS_TYPED_PARAM_STRING = 0, YSTRA_DEEPLINKS_TYPED_PARAM_INTEGER = 1,
     YSTRA_DEEPLINKS_TYPED_PARAM_DOUBLE = 2, YSTRA_DEEPLINKS_TYPED_PARAM_BOOL = 3)
ENUM(DeeplinksExecutionStepOutcome, YSTRA_DEEPLINKS_STEP_OUTCOME_SUCCESS = 0,
     YSTRA_DEEPLINKS_STEP_OUTCOME_VALIDATION_ERROR = 1, YSTRA_DEEPLINKS_STEP_OUTCOME_TRANSIENT_ERROR = 2,
     YSTRA_DEEPLINKS_STEP_OUTCOME_ERROR = 3)
ENUM(DeeplinksDeeplinkResolutionResult, YSTRA_DEEPLINKS_RESOLUTION_RESULT_SUCCESS = 0,
     YSTRA_DEEPLINKS_RESOLUTION_RESULT_VALIDATION_ERROR = 1,
     YSTRA_DEEPLINKS_RESOLUTION_RESULT_BACKEND_COMMUNICATION_ERROR = 2,
     YSTRA_DEEPLINKS_RESOLUTION_RESULT_CLIENT_ERROR = 3, YSTRA_DEEPLINKS_RESOLUTION_RESULT_FEATURE_DISABLED = 4,
     YSTRA_DEEPLINKS_RESOLUTION_RESULT_INVALID_REQUEST = 5, YSTRA_DEEPLINKS_RESOLUTION_RESULT_NOT_FOUND = 6,
     YSTRA_DEEPLINKS_RESOLUTION_RESULT_DISABLED = 7, YSTRA_DEEPLINKS_RESOLUTION_RESULT_NOT_ACTIVE_YET = 8,
     YSTRA_DEEPLINKS_RESOLUTION_RESULT_EXPIRED = 9, YSTRA_DEEPLINKS_RESOLUTION_RESULT_CONFIGURATION_NOT_FOUND = 10,
     YSTRA_DEEPLINKS_RESOLUTION_RESULT_CONFIGURATION_DISABLED = 11,
     YSTRA_DEEPLINKS_RESOLUTION_RESULT_CLIENT_VERSION_DISABLED = 12,
     YSTRA_DEEPLINKS_RESOLUTION_RESULT_VERSIONED_CONFIGURATION_NOT_FOUND = 13,
     YSTRA_DEEPLINKS_RESOLUTION_RESULT_EXECUTION_STEP_HANDLER_NOT_FOUND = 14,
     YSTRA_DEEPLINKS_RESOLUTION_RESULT_INVALID_EXECUTION_STEP_PARAMETERS = 15,
     YSTRA_DEEPLINKS_RESOLUTION_RESULT_EXECUTION_STEP_FAILED = 16,
     YSTRA_DEEPLINKS_RESOLUTION_RESULT_UNEXPECTED_ERROR = 17)

// The parameter's type says which of the four holds the value.
struct DeeplinksTypedValue {
  Text S;
  int64_t I = 0;
  double D = 0;
  bool B = false;
  NATIVE_RECORD(DeeplinksTypedValue, S, I, D, B)
};
static_assert(LaidOut<DeeplinksTypedValue>(32, {0, 8, 16, 24}));

struct DeeplinksExecutionDataConfigurationParam {
  Text Name;
  DeeplinksTypedParamType Type = {};
  DeeplinksTypedValue Value;
  NATIVE_RECORD(DeeplinksExecutionDataConfigurationParam, Name, Type, Value)
};
static_assert(LaidOut<DeeplinksExecutionDataConfigurationParam>(48, {0, 8, 16}));

struct DeeplinksExecutionDataContextParam {
  Text Name;
  Text Value;
  NATIVE_RECORD(DeeplinksExecutionDataContextParam, Name, Value)
};
static_assert(LaidOut<DeeplinksExecutionDataContextParam>(16, {0, 8}));

struct DeeplinksExecutionData {
  std::vector<DeeplinksExecutionDataConfigurationParam> Configurations;
  std::vector<DeeplinksExecutionDataContextParam> Contexts;
  std::vector<DeeplinksExecutionDataContextParam> ServerProvidedContexts;
  NATIVE_RECORD(DeeplinksExecutionData, Configurations, Contexts, ServerProvidedContexts)
};
static_assert(LaidOut<DeeplinksExecutionData>(48, {0, 16, 32}));

struct DeeplinksExecutionStepInfo {
  Text Name;
  NATIVE_RECORD(DeeplinksExecutionStepInfo, Name)
};
static_assert(LaidOut<DeeplinksExecutionStepInfo>(8, {0}));

struct DeeplinksExecutionStepResult {
  DeeplinksExecutionStepOutcome Outcome = {};
  int32_t Status = 0;
  NATIVE_RECORD(DeeplinksExecutionStepResult, Outcome, Status)
};
static_assert(LaidOut<DeeplinksExecutionStepResult>(8, {0, 4}));

struct DeeplinksServerStepExecutionError {
  Text Handler;
  Text Message;
  NATIVE_RECORD(DeeplinksServerStepExecutionError, Handler, Message)
};
static_assert(LaidOut<DeeplinksServerStepExecutionError>(16, {0, 8}));

// Takes the app's version.
struct DeeplinksApi : Api<ModuleId::Deeplinks, Text> {
  using OnStep = Callback<std::optional<DeeplinksExecutionData>, int64_t, int64_t, UserData>;
  using OnStarted = Callback<UserData, std::string>;
  using OnExecuting = Callback<UserData, DeeplinksExecutionStepInfo>;
  using OnCompleted = Callback<UserData, DeeplinksExecutionStepInfo, DeeplinksExecutionStepResult>;
  using OnFinished = Callback<UserData, std::string, DeeplinksDeeplinkResolutionResult,
                              std::optional<DeeplinksServerStepExecutionError>>;

  SLOT(0, register_handler, int64_t(std::string name, OnStep, UserData));
  SLOT(1, unregister_handler, void(int64_t handle));
  SLOT(2, handler_invocation_result,
       void(int64_t invocationResultCallbackId, int64_t callbackId, DeeplinksExecutionStepOutcome, int32_t errorCode,
            Text errorMessage));
  SLOT(3, subscribe_listener, int64_t(OnStarted, OnExecuting, OnCompleted, OnFinished, UserData));
  SLOT(4, unsubscribe_listener, void(int64_t handle));
  SLOT(5, get_configuration_param_string, Text(std::optional<DeeplinksExecutionData>, std::string paramName));
  SLOT(12, enable_deeplinks_processing, void());
};

}  // namespace native
