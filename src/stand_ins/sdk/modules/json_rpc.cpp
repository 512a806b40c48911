#include "native/modules/json_rpc.h"

#include "stand_ins/sdk/http_rpc.h"
#include "stand_ins/sdk/module.h"

namespace stand_ins {
namespace {

using enum JsonRpcResult;

// Calls go to the embedded game server unless they name another one.
class JsonRpc : public Module {
 public:
  using Api = JsonRpcApi;

  void Start(const JsonRpcConfig& config) {
    timeout = std::chrono::milliseconds(config.HttpRequestTimeoutMilliseconds);
    Serve(Api::invoke, [this](auto url, auto method, auto params, JsonRpcFlag, Api::OnResponse respond) {
      const int64_t id = NewHandle();
      Invoke({id, url, method, params, world->session.key, timeout}, respond);
      return id;
    });
  }

 private:
  void Invoke(const HttpRpc::Request& request, Api::OnResponse respond) {
    AlsoKnownAs(request.method);
    if (Failing() || world->IsOffline()) {
      Answer(respond, JsonRpcResponse{request.id, YSTRA_JSON_RPC_RESULT_ERROR});
    } else if (const char* result = RunningFault().result) {
      Answer(respond, JsonRpcResponse{request.id, YSTRA_JSON_RPC_RESULT_OK, result});
    } else if (request.url.empty()) {
      Answer(respond, AskEmbeddedServer(request));
    } else {
      remoteCalls.try_emplace(request.id, request);
      AwaitRemoteCall(request.id, respond);
    }
  }

  JsonRpcResponse AskEmbeddedServer(const HttpRpc::Request& request) {
    world->SynchronizeAccount();
    try {
      return {request.id, YSTRA_JSON_RPC_RESULT_OK, world->CallServer(request.method, request.params)};
    } catch (const RpcError& error) {
      return {request.id, YSTRA_JSON_RPC_RESULT_RPC_ERROR, {}, JsonRpcError{error.code, error.what()}};
    } catch (const base::Error&) {
      base::ReportError(std::current_exception());
      return {request.id, YSTRA_JSON_RPC_RESULT_ERROR};
    }
  }

  void AwaitRemoteCall(int64_t id, Api::OnResponse respond) {
    const std::optional<JsonRpcResponse> response = remoteCalls.at(id).Poll();
    if (!response) return NextFrame([this, id, respond] { AwaitRemoteCall(id, respond); });
    remoteCalls.erase(id);
    Answer(respond, response);
  }

  std::chrono::milliseconds timeout = {};
  std::map<int64_t, HttpRpc> remoteCalls;
};

}  // namespace

EXPORT_MODULE(JsonRpc, json_rpc)

}  // namespace stand_ins
