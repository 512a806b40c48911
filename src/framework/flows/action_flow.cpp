#include "framework/flows/action_flow.h"

#include <fmt/core.h>

#include "framework/logging.h"

namespace framework {

std::string ActionFlow::ToString() const {
  return base::NameOf(typeid(*this));
}

base::Task<> ActionFlow::Run(base::CancelToken token) {
  ConsoleLog::Info(fmt::format("[ActionQueue] {} Execute!", ToString()));
  initiationSource.TrySetResult();
  try {
    co_await Execute(token);
    completionSource.TrySetResult();
  } catch (...) {
    completionSource.TrySetError(std::current_exception());
    // The queue logs it: looking at it here keeps it from being reported again as one that nobody awaited.
    Completion().Error();
    throw;
  }
}

void ActionFlow::Suspend() {
  ConsoleLog::Warning(fmt::format("[ActionQueue] {} Suspend!", ToString()));
  initiationSource.TrySetCancelled();
  completionSource.TrySetCancelled();
  OnSuspend();
}

}  // namespace framework
