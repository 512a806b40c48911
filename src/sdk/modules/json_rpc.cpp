/*
 * Sends calls to the game server through the library and brings the response back to the caller's
 * callback.
 */
#include "sdk/modules/json_rpc.h"

#include "sdk/bridge/wrapper.h"

namespace sdk {
namespace {

struct JsonRpc final : Wrapper<IJsonRpc, JsonRpcApi> {
  using Wrapper::Wrapper;

  int64_t Invoke(const std::string& url, const std::string& method, const std::string& theParams, JsonRpcFlag flags,
                 JsonRpcResponseCallback responseCallback, NativeAllocationsHandler& handler,
                 IThreadDispatcher* dispatcher) override {
    // The route delivers an optional, but callers are promised a response, so value() unwraps it
    // and throws if it is empty. The callback is captured by copy because it runs after Invoke's
    // own parameter may be gone.
    const auto respond = [responseCallback](const std::optional<JsonRpcResponse>& response) {
      responseCallback(response.value());
    };
    return Request(Api::invoke, handler, dispatcher, url, method, theParams, flags,
                   Route<0>("InvokeResponseCallback", respond));
  }
};

}  // namespace

std::unique_ptr<IJsonRpc> MakeJsonRpc(const Needs& needs, const JsonRpcConfig& config) {
  return std::make_unique<JsonRpc>(needs, config);
}

}  // namespace sdk
