#pragma once

#include <functional>

namespace engine {

// The threads that make pixels. They start with the first job.
struct Workers {
  // Whether a job goes before those that wait, because a frame waits for it, or after them.
  enum class Turn { First, Last };

  // Runs `job` on some thread, soon. It must not throw.
  static void Start(std::function<void()> job, Turn turn = Turn::Last);
  // Runs job(0) to job(count - 1) on all threads, this one included, and returns when all are done. Small jobs don't
  // pay for waking a thread, so each gets at least `share` of them.
  static void ForEach(int count, const std::function<void(int)>& job, int share = 1);
};

}  // namespace engine
