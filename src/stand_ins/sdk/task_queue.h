#pragma once

#include <chrono>
#include <deque>
#include <functional>
#include <mutex>

namespace stand_ins {

// The library's work for the game's thread, which runs it once a frame. Any thread may post.
class TaskQueue {
 public:
  void Post(std::function<void()> task, int framesToWait = 0);

  // Runs what was posted before, in order. With a time limit, at least one task runs and the rest may have to wait.
  void Process(std::chrono::microseconds timeLimit);
  void Clear();

 private:
  struct Entry {
    std::function<void()> task;
    int64_t dueFrame;
  };

  std::function<void()> TakeDue(int64_t processedFrame);

  std::mutex mutex;
  std::deque<Entry> entries;
  int64_t frame = 0;
};

}  // namespace stand_ins
