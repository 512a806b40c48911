#pragma once

#include "native/modules/json_rpc.h"
#include "sdk/ystra_module.h"

namespace sdk {

using JsonRpcResponseCallback = std::function<void(const JsonRpcResponse&)>;

// The transport of calls to the game server. Typed calls are in sdk/json_rpc_api_base.h.
struct IJsonRpc : public virtual IYstraModule {
  // Answers the request's id. One response follows; the caller disposes the handler then.
  virtual int64_t Invoke(const std::string& url, const std::string& method, const std::string& theParams,
                         JsonRpcFlag flags, JsonRpcResponseCallback responseCallback, NativeAllocationsHandler& handler,
                         IThreadDispatcher* dispatcher = nullptr) = 0;
};

std::unique_ptr<IJsonRpc> MakeJsonRpc(const Needs& needs, const JsonRpcConfig& config);

}  // namespace sdk
