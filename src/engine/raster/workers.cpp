#include "engine/raster/workers.h"

#include <SDL.h>

#include <algorithm>
#include <atomic>
#include <latch>
#include <memory>
#include <thread>
#include <vector>

#include "base/locked_queue.h"

namespace engine {
namespace {

// That of the job which this thread does, and so of whatever helps with it: a frame waits for both or for neither.
thread_local Workers::Turn currentTurn = Workers::Turn::First;

class Pool {
 public:
  static Pool& Get() {
    static Pool pool;
    return pool;
  }

  static int Size() {
    static const int size = std::clamp(static_cast<int>(std::thread::hardware_concurrency()), 2, 8) - 1;
    return size;
  }

  void Add(std::function<void()> job, Workers::Turn turn) {
    std::function<void()> inTurn = [job = std::move(job), turn] {
      currentTurn = turn;
      job();
    };
    if (turn == Workers::Turn::First) {
      jobs.PushFirst(std::move(inTurn));
    } else {
      jobs.Push(std::move(inTurn));
    }
  }

 private:
  Pool() {
    // SDL shares these between surfaces under a lock that the thread sanitizer can't see. Held for
    // good, they are never made on one thread and freed on another.
    SDL_AllocFormat(SDL_PIXELFORMAT_RGBA32);
    SDL_AllocFormat(SDL_PIXELFORMAT_ARGB8888);
    for (int i = 0; i < Size(); ++i) {
      threads.emplace_back([this](const std::stop_token& stop) { Work(stop); });
    }
  }

  void Work(const std::stop_token& stop) {
    while (const auto job = jobs.WaitAndTake(stop)) {
      (*job)();
    }
  }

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
  Pool::Get().Add(std::move(job), turn);
}

void Workers::ForEach(int count, const std::function<void(int)>& job, int share) {
  const auto batch = std::make_shared<Batch>(count, job);
  for (int helper = 1; (helper + 1) * share <= count && helper <= Pool::Size(); ++helper) {
    Pool::Get().Add([batch] { batch->Help(); }, currentTurn);
  }
  batch->Help();
  batch->done.wait();
}

}  // namespace engine
