#pragma once

#include <functional>

namespace engine {

// The threads that make pixels. They start with the first job.
struct Workers {
  // First if a frame waits for the job. Last if it can wait: such jobs have few threads, which give way to all others.
  enum class Turn { First, Last };

  // Runs `job` on some thread, soon. It must not throw.
  static void Start(std::function<void()> job, Turn turn = Turn::Last);
  // Runs job(0) to job(count - 1) on several threads, this one included, and returns when all are done. Small jobs
  // don't pay for waking a thread, so each gets at least `share` of them.
  static void ForEach(int count, const std::function<void(int)>& job, int share = 1);
};

}  // namespace engine
