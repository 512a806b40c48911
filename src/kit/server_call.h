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
//
// An answer may outlive a restart of the game. Once `callersLife` is cancelled it is dropped, and nobody goes on.
template <class Result, class Send>
base::Task<Result> ServerCall(Send send, base::CancelToken callersLife = {}) {
  const base::TaskSource<Result> answer;
  const auto onResponse = [answer, callersLife](const auto&... result) {
    if (!callersLife.IsCancelled()) answer.TrySetResult(result...);
  };
  const auto onError = [answer, callersLife](const sdk::ErrorResult& error) {
    if (!callersLife.IsCancelled()) answer.TrySetError(std::make_exception_ptr(ServerError(error)));
  };
  send(onResponse, onError);
  return answer.GetTask();
}

// For a call whose failure is nobody's concern, and no error for the log.
inline void IgnoreFailure(const base::Task<>& call) {
  call.Then([call] { call.Error(); });
}

}  // namespace kit
