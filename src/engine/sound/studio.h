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

// Synthesizes recipes on a thread of its own.
class Studio {
 public:
  Studio();

  // Queues the recipe behind all others, and keeps its recording for good.
  void Prepare(const Recipe& recipe);
  // Answers at once; a recording that isn't ready is made next. One that wasn't prepared is forgotten after it has
  // ended, so that only the music that plays takes memory.
  std::shared_ptr<const Recording> Request(const Recipe& recipe);

 private:
  struct Entry {
    std::shared_ptr<Recording> recording;
    bool isKept = false;
  };

  Entry& EntryOf(const Recipe& recipe);
  void ForgetEnded();
  void Work(const std::stop_token& stop);
  std::shared_ptr<Recording> TakeNext(const std::stop_token& stop);

  std::map<std::string, Entry> entries;
  std::mutex mutex;
  std::condition_variable_any queueChanged;
  std::deque<std::shared_ptr<Recording>> queue;
  std::jthread worker;
};

}  // namespace engine
