/*
 * Sends a web request until it succeeds or its sends are used up, and grades the outcome for the
 * log. Request gathers the settings through chained calls, and Execute hands copies of them to the
 * coroutine Send; only the counter of sends is shared.
 */
#include "engine_support/request.h"

#include <algorithm>
#include <array>

#include "base/text.h"
#include "engine/platform/app.h"

namespace engine_support {
namespace {

using engine::WebAnswer;

// Parameters are taken by value because the coroutine may outlive the Request. With a limit of 3,
// another Execute after three failures sends just once: the count becomes 4 and the answer is
// returned as it is.
base::Task<WebAnswer> Send(engine::WebRequest request, int32_t retries, std::shared_ptr<int32_t> attempt,
                           base::CancelToken token) {
  while (true) {
    const base::Task<WebAnswer> sending = request.Send(token);
    const bool cancelled = co_await base::WasCancelled(sending);
    ++*attempt;
    if (cancelled) co_return WebAnswer{.error = "Request aborted"};
    const WebAnswer answer = sending.Result();
    // A success that carries an error text is sent again as well. The count is checked after
    // sending, so even a limit of 0 sends once.
    if (*attempt >= retries || (answer.result == WebAnswer::Success && base::IsBlank(answer.error))) co_return answer;
  }
}

}  // namespace

Request::Request(std::string address) : request{.address = address, .timeLimitSeconds = 0} {
  const size_t scheme = address.find("://");
  if (scheme == 0 || scheme == std::string::npos || scheme + 3 == address.size()) {
    throw base::FormatError("Invalid address: " + address);
  }
}

Request& Request::Method(std::string name) {
  request.method = std::move(name);
  return *this;
}

Request& Request::Retries(int32_t count) {
  retries = count;
  return *this;
}

Request& Request::Timeout(int32_t seconds) {
  request.timeLimitSeconds = static_cast<float>(seconds);
  return *this;
}

base::Task<WebAnswer> Request::Execute(base::CancelToken token) const {
  return Send(request, retries, attempt, token);
}

engine::Console::Kind GetRequestResultLevel(const WebAnswer& answer) {
  constexpr std::array<std::string_view, 4> offline{"No Internet Connection", "Cannot resolve destination host",
                                                    "Cannot connect to destination host", "Request timeout"};
  if (answer.result == WebAnswer::Success) return engine::Console::Plain;
  // The text must match exactly; other connection errors count as errors.
  const bool isOffline = answer.result == WebAnswer::ConnectionError && std::ranges::count(offline, answer.error) > 0;
  return isOffline ? engine::Console::Warning : engine::Console::Error;
}

bool Device::IsNetworkReachable() {
  return engine::App::Device().isReachable;
}

}  // namespace engine_support
