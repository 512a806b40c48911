#pragma once

#include <condition_variable>
#include <deque>
#include <map>
#include <memory>
#include <mutex>
#include <string>
#include <thread>
#include <vector>

#include "engine/sound/mixer.h"

namespace engine {

// Synthesizes recipes on a thread of its own.
class Studio {
 public:
  Studio();

  // Queues the recipe behind all others, and keeps its recording for good.
  void Prepare(const Recipe& recipe);
  // Answers at once; a recording that isn't ready is made next. One that wasn't prepared lives while somebody holds it,
  // so that only the music that plays takes memory.
  std::shared_ptr<const Recording> Request(const Recipe& recipe);

 private:
  // With the lock held.
  std::shared_ptr<Recording> RecordingOf(const Recipe& recipe);
  void Work(const std::stop_token& stop);
  std::shared_ptr<Recording> TakeNext(const std::stop_token& stop);

  std::mutex mutex;
  std::map<std::string, std::weak_ptr<Recording>> recordings;
  std::vector<std::shared_ptr<Recording>> kept;
  std::condition_variable_any queueChanged;
  std::deque<std::shared_ptr<Recording>> queue;
  std::jthread worker;
};

}  // namespace engine
