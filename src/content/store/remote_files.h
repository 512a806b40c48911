#pragma once

#include <string>

#include "base/enum.h"
#include "base/errors.h"
#include "base/task.h"

namespace content {

ENUM(RequestResult, Success, ConnectionError, ProtocolError, DataProcessingError);

// A file that didn't arrive, or isn't what it should be.
struct RemoteProviderError : base::Error {
  RemoteProviderError(std::string location, RequestResult result, int responseCode, std::string reason);

  // The error itself or the first of its inner ones that is of this kind, or null. It lives as long as the error.
  static const RemoteProviderError* In(const std::exception_ptr& error);

  std::string location;
  RequestResult result;
  int responseCode;
  std::string reason;
};

// Http or https.
bool IsWebAddress(const std::string& location);
// From a web address, which is asked that often, or else from a path on this machine. It takes a frame at least.
base::Task<std::string> FetchFile(std::string location, base::CancelToken token, int attempts = 1);

}  // namespace content
