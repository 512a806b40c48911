#pragma once

#include <functional>

namespace engine {

// The threads that make pixels. They start with the first job.
struct Workers {
  // Runs `job` on some thread, soon. It must not throw.
  static void Start(std::function<void()> job);
  // Runs job(0) to job(count - 1) on all threads, this one included, and returns when all are done.
  static void ForEach(int count, const std::function<void(int)>& job);
};

}  // namespace engine
