#pragma once

#include <atomic>
#include <chrono>
#include <future>
#include <string>

#include "native/modules/json_rpc.h"

namespace stand_ins {

// One JSON-RPC call to a real server, made on a thread of its own. Dropping it gives the call up.
class HttpRpc {
 public:
  struct Request {
    int64_t id = 0;
    std::string url;
    std::string method;
    std::string params;
    std::string sessionKey;
    std::chrono::milliseconds timeout = {};
  };

  explicit HttpRpc(Request request);
  ~HttpRpc() { givenUp = true; }

  // The response, once, when it has come.
  std::optional<native::JsonRpcResponse> Poll();

 private:
  std::atomic<bool> givenUp = false;
  std::future<native::JsonRpcResponse> response;
};

}  // namespace stand_ins
