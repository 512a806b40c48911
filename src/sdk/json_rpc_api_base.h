#pragma once

#include "base/json.h"
#include "sdk/modules/json_rpc.h"

namespace sdk {

ENUM(ErrorType, RPC_ERROR = 2, BACKOFF_ACTIVE = 3, YSTRA_ERROR = 4)

// Why a call to the game server failed.
struct ErrorResult {
  static ErrorResult From(JsonRpcResult result, const std::optional<JsonRpcError>& error = {});

  sdk::ErrorType ErrorType = sdk::ErrorType::YSTRA_ERROR;
  int32_t JsonRpcErrorCode = 0;
  std::string Message;
  std::string Data;
};

using ErrorCallback = std::function<void(const ErrorResult&)>;

// The base of every class of game-server calls.
class JsonRpcApiBase {
 public:
  // The module may be absent; every call fails then.
  JsonRpcApiBase(IJsonRpc* jsonRpc, std::string serverUrl) : jsonRpc(jsonRpc), serverUrl(std::move(serverUrl)) {}

  // Calls one of the two continuations, once; `onError` before returning when there is no module, and also for an
  // answer that is no `Result`. Parameters and result are described types, written in the server's style of JSON.
  template <class Result, class... Parameters>
  void Invoke(const std::string& method, std::function<void(const Result&)> onResponse, ErrorCallback onError,
              const Parameters&... parameters) const {
    const auto decode = [onResponse](const std::string& json) -> std::function<void()> {
      return [onResponse, result = base::FromJson<Result>(json, base::serverJson)] {
        if (onResponse) onResponse(result);
      };
    };
    Send(method, {base::ToJson(parameters, base::serverJson)...}, decode, std::move(onError));
  }

 private:
  // Reads an answer, and answers what hands it to the caller.
  using Decoder = std::function<std::function<void()>(const std::string& json)>;

  void Send(const std::string& method, const std::vector<std::string>& parameters, Decoder decode,
            ErrorCallback onError) const;

  IJsonRpc* jsonRpc;
  std::string serverUrl;
};

}  // namespace sdk
