#pragma once

#include <functional>
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "base/task.h"

namespace engine {

struct WebAnswer {
  // A protocol error is an answer with a status of 400 or more.
  enum Result { Success, ConnectionError, ProtocolError };

  Result result = ConnectionError;
  int status = 0;
  std::string body = {};
  std::string error = {};
};

// Speaks http and https on a thread of its own, and answers on the main thread.
struct WebRequest {
  std::string method = "GET";
  std::string address = {};
  std::vector<std::pair<std::string, std::string>> headers = {};
  std::string body = {};
  // 0 for no limit.
  float timeLimitSeconds = 30;

  // A failure is in the answer; only cancelling ends the task otherwise.
  base::Task<WebAnswer> Send(base::CancelToken token = {}) const;
};

struct Network {
  // The host's own name as the resolver knows it; absent when it can't be found.
  static base::Task<std::optional<std::string>> LookUpHost(std::string host, base::CancelToken token = {});

  // Until `Loop::Reset`, nothing leaves the machine: the function answers every request a frame later, and a host is
  // found unless a GET of its name gives a connection error. Tests begin with one that gives nothing else.
  static void Replace(std::function<WebAnswer(const WebRequest&)> server);
};

}  // namespace engine
