#pragma once
// A call to the game server ends in one of its two continuations, once. Nothing here retries or sets a time limit.

#include <functional>

#include "framework/async/async.h"
#include "player_data/api/wire.h"
#include "sdk/json_rpc_api_base.h"

namespace player_data {

template <class T>
using OnResponse = std::function<void(const T&)>;
using OnError = sdk::ErrorCallback;

// A call's end as an operation, which may well outlive the caller:
//
//   const Answer<VoidResult> answer;
//   api.SetBubbleGumEvent(event, answer.Accept(), answer.Refuse());
//   co_yield answer.Wait();
template <class T>
class Answer : public framework::Async<T> {
 public:
  OnResponse<T> Accept() const {
    return [self = *this](const T& result) { self.Finish(result); };
  }
  OnError Refuse() const {
    return [self = *this](const sdk::ErrorResult& error) { self.Fail(error); };
  }
  // After a failure.
  const sdk::ErrorResult& Refusal() const { return std::any_cast<const sdk::ErrorResult&>(this->Context()); }
};

// Until the operation has ended, or the application's time limit for the server has passed.
base::Routine WaitForServer(framework::IAsync<> operation);

}  // namespace player_data
