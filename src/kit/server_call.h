#pragma once

#include "base/task.h"
#include "sdk/json_rpc_api_base.h"

namespace kit {

struct ServerError : base::Error {
  explicit ServerError(sdk::ErrorResult result) : Error(result.Message), result(std::move(result)) {}

  sdk::ErrorResult result;
};

// Makes a task of a call with two continuations. It fails with a ServerError.
//
//   return ServerCall<TeamDto>([&](auto onResponse, auto onError) { api.JoinTeam(id, onResponse, onError); });
template <class Result, class Send>
base::Task<Result> ServerCall(Send send) {
  const base::TaskSource<Result> answer;
  const auto onResponse = [answer](const auto&... result) { answer.TrySetResult(result...); };
  const auto onError = [answer](const sdk::ErrorResult& error) {
    answer.TrySetError(std::make_exception_ptr(ServerError(error)));
  };
  send(onResponse, onError);
  return answer.GetTask();
}

}  // namespace kit
