#pragma once

#include <cstdint>
#include <string>

#include "engine/platform/console.h"
#include "engine/platform/web_request.h"

namespace engine_support {

// A web request that is sent again at once when it fails. Sends are counted over the object's whole life.
class Request {
 public:
  // A FormatError unless the address has a scheme and a host.
  explicit Request(std::string address);

  Request& Method(std::string name);
  // How many sends at most; 3 by default.
  Request& Retries(int32_t count);
  // 0, the default, for none.
  Request& Timeout(int32_t seconds);

  // Answers the last outcome, failed or not, and a connection error when it was cancelled.
  base::Task<engine::WebAnswer> Execute(base::CancelToken token = {}) const;

 private:
  engine::WebRequest request;
  int32_t retries = 3;
  std::shared_ptr<int32_t> attempt = std::make_shared<int32_t>(0);
};

// How loudly to log an outcome: being offline is only a warning.
engine::Console::Kind GetRequestResultLevel(const engine::WebAnswer& answer);

struct Device {
  static bool IsNetworkReachable();
};

}  // namespace engine_support
