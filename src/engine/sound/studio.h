#pragma once

#include <condition_variable>
#include <deque>
#include <map>
#include <memory>
#include <mutex>
#include <string>
#include <thread>

#include "engine/sound/mixer.h"

namespace engine {

// Synthesizes recipes on a thread of its own, each of them once.
class Studio {
 public:
  Studio();

  // Queues the recipe behind all others.
  void Prepare(const Recipe& recipe);
  // Answers at once; a recording that isn't ready is made next.
  std::shared_ptr<const Recording> Request(const Recipe& recipe);

 private:
  void Work(const std::stop_token& stop);
  std::shared_ptr<Recording> TakeNext(const std::stop_token& stop);

  std::map<std::string, std::shared_ptr<Recording>> recordings;
  std::mutex mutex;
  std::condition_variable_any queueChanged;
  std::deque<std::shared_ptr<Recording>> queue;
  std::jthread worker;
};

}  // namespace engine
