/*
 * Sends calls to the game server and turns each response into one continuation for the caller.
 * Send joins the encoded parameters and passes them to the module; OutcomeOf later decodes the
 * response and picks the continuation, which the response handler then runs.
 */
#include "sdk/json_rpc_api_base.h"

#include "base/errors.h"

namespace sdk {
namespace {

using enum JsonRpcResult;

// The elements are JSON already and are not quoted again: "cup" and {"points":3} become
// ["cup",{"points":3}], and no elements give [].
std::string ArrayOf(const std::vector<std::string>& elements) {
  std::string joined;
  for (const std::string& element : elements) joined += (joined.empty() ? "" : ",") + element;
  return "[" + joined + "]";
}

// What tells the caller of the response.
template <class Decoder>
std::function<void()> OutcomeOf(const JsonRpcResponse& response, const Decoder& decode, const ErrorCallback& onError) {
  ErrorResult error = ErrorResult::From(response.Result, response.Error);
  try {
    // Only the decoding happens inside the try. The continuation is returned and run outside, so
    // an exception from the caller's own code is not reported as a bad answer.
    if (response.Result == YSTRA_JSON_RPC_RESULT_OK) return decode(response.Data.value_or(""));
  } catch (const std::exception& problem) {
    error.Message = std::string("The server's answer could not be decoded: ") + problem.what();
  }
  return [onError, error] { onError(error); };
}

}  // namespace

ErrorResult ErrorResult::From(JsonRpcResult result, const std::optional<JsonRpcError>& error) {
  switch (result) {
    case YSTRA_JSON_RPC_RESULT_RPC_ERROR: {
      const JsonRpcError told = error.value_or(JsonRpcError{});
      return {ErrorType::RPC_ERROR, told.Code, told.Message.value_or(""), told.Data.value_or("")};
    }
    case YSTRA_JSON_RPC_RESULT_BACKOFF_ACTIVE:
      return {ErrorType::BACKOFF_ACTIVE, 0, "Back-Off mechanism is active. Details here: docs/sdk.md"};
    default:
      return {ErrorType::YSTRA_ERROR, 0, "YSTRA JsonRpc module result was " + base::TextOf(result)};
  }
}

void JsonRpcApiBase::Send(const std::string& method, const std::vector<std::string>& parameters, Decoder decode,
                          ErrorCallback onError) const {
  // Calling an empty std::function throws, so a missing callback is replaced by one that does
  // nothing.
  if (!onError) onError = [](const ErrorResult&) {};
  if (!IsUsable(jsonRpc)) return onError(ErrorResult::From(YSTRA_JSON_RPC_RESULT_ERROR));

  // Shared with the response callback, because the handler must outlive this method until the
  // answer arrives.
  const auto handler = std::make_shared<NativeAllocationsHandler>();
  const auto onResponse = [handler, decode, onError](const JsonRpcResponse& response) {
    const base::Subscription release([&] { handler->Dispose(); });
    OutcomeOf(response, decode, onError)();
  };
  jsonRpc->Invoke(serverUrl, method, ArrayOf(parameters), JsonRpcFlag::YSTRA_JSON_RPC_FLAG_NONE, onResponse, *handler);
}

}  // namespace sdk
