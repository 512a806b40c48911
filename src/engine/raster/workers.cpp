#include "engine/raster/workers.h"

#include <SDL.h>

#include <algorithm>
#include <array>
#include <atomic>
#include <latch>
#include <memory>
#include <thread>
#include <vector>

#include "base/locked_queue.h"

namespace engine {
namespace {

class Pool {
 public:
  static Pool& For(Workers::Turn turn) {
    static const int processors = std::clamp(static_cast<int>(std::thread::hardware_concurrency()), 2, 8);
    static Pool first(processors - 1, SDL_THREAD_PRIORITY_NORMAL);
    // These are few and give way to all others, or a frame would wait for what can wait.
    static Pool last(std::max(processors / 2 - 1, 1), SDL_THREAD_PRIORITY_LOW);
    return turn == Workers::Turn::First ? first : last;
  }

  // What helps with the job of one of its threads is as urgent as that job.
  static Pool& OfThisThread() { return own ? *own : For(Workers::Turn::First); }

  void Add(std::function<void()> job) { jobs.Push(std::move(job)); }

  const int size;

 private:
  Pool(int size, SDL_ThreadPriority priority) : size(size) {
    for (int i = 0; i < size; ++i) {
      threads.emplace_back([this, priority](const std::stop_token& stop) {
        if (priority != SDL_THREAD_PRIORITY_NORMAL) SDL_SetThreadPriority(priority);
        Work(stop);
      });
    }
  }

  void Work(const std::stop_token& stop) {
    own = this;
    while (const auto job = jobs.WaitAndTake(stop)) {
      (*job)();
    }
  }

  static inline thread_local Pool* own = nullptr;

  // SDL shares these between surfaces under a lock that the thread sanitizer can't see. Held for
  // good, they are never made on one thread and freed on another.
  const std::array<SDL_PixelFormat*, 2> formats{SDL_AllocFormat(SDL_PIXELFORMAT_RGBA32),
                                                SDL_AllocFormat(SDL_PIXELFORMAT_ARGB8888)};
  base::LockedQueue<std::function<void()>> jobs;
  std::vector<std::jthread> threads;
};

// A helper that comes late finds nothing left, and never touches the job, which may be gone by then.
struct Batch {
  Batch(int count, const std::function<void(int)>& job) : count(count), job(job), done(count) {}

  void Help() {
    for (int index = next++; index < count; index = next++) {
      job(index);
      done.count_down();
    }
  }

  const int count;
  const std::function<void(int)>& job;
  std::atomic<int> next = 0;
  std::latch done;
};

}  // namespace

void Workers::Start(std::function<void()> job, Turn turn) {
  Pool::For(turn).Add(std::move(job));
}

void Workers::ForEach(int count, const std::function<void(int)>& job, int share) {
  const auto batch = std::make_shared<Batch>(count, job);
  Pool& pool = Pool::OfThisThread();
  for (int helper = 1; (helper + 1) * share <= count && helper <= pool.size; ++helper) {
    pool.Add([batch] { batch->Help(); });
  }
  batch->Help();
  batch->done.wait();
}

}  // namespace engine
