/*
 * Runs a frame as a fixed sequence: it advances the clocks, then takes the core's own steps and
 * the hooks that modules registered for each phase in turn. Hooks, clocks and posted actions are
 * state of the whole process, and posted actions wait in a locked queue until the main thread
 * takes them. Hooks and posted actions go through Guarded, so one that throws doesn't keep the
 * later ones from running.
 */
#include "engine/core/loop.h"

#include <algorithm>
#include <array>
#include <map>
#include <thread>

#include "base/locked_queue.h"
#include "engine/core/scheduler.h"
#include "engine/core/time.h"
#include "engine/core/world.h"

namespace engine {
namespace {

constexpr size_t phaseCount = static_cast<size_t>(Phase::EndOfFrame) + 1;

struct Clocks {
  float delta = 0;
  float unscaledDelta = 0;
  float scale = 1;
  double now = 0;
  double realNow = 0;
  double seenNow = 0;
  double fixedNow = 0;
  int64_t frame = 0;
};

struct Hooks {
  std::array<std::multimap<int, void (*)()>, phaseCount> phases;
  std::vector<void (*)()> resets;
};

Clocks clocks;
const std::thread::id mainThread = std::this_thread::get_id();

// A function static, so that a hook object built during static initialization in another file
// finds the lists ready.
Hooks& AllHooks() {
  static Hooks hooks;
  return hooks;
}

base::LockedQueue<std::function<void()>>& Posted() {
  // Never freed: a thread may still post while the process ends.
  static auto* posted = new base::LockedQueue<std::function<void()>>;
  return *posted;
}

void RunPosted() {
  while (const auto action = Posted().TryTake()) {
    Guarded(*action);
  }
}

void RunHooks(Phase phase) {
  // Hooks of equal order run as they were registered, since a multimap keeps insertion order among
  // equal keys.
  for (const auto& [order, run] : AllHooks().phases[static_cast<size_t>(phase)]) {
    Guarded(run);
  }
}

void AdvanceClocks(float realSeconds) {
  // A negative or NaN time counts as 0.
  clocks.unscaledDelta = realSeconds > 0 ? realSeconds : 0;
  // A stall longer than Time::longestDelta moves realNow in full, but now and seenNow only by the
  // limit, which also bounds the fixed steps owed afterwards. The scale acts on now alone.
  const float seenDelta = std::min(clocks.unscaledDelta, Time::longestDelta);
  clocks.delta = seenDelta * clocks.scale;
  clocks.now += clocks.delta;
  clocks.realNow += clocks.unscaledDelta;
  clocks.seenNow += seenDelta;
  ++clocks.frame;
}

void RunFixedSteps() {
  // Stops when less than one step is owed: if now is 2.5 steps ahead, two run and the half stays
  // for a later frame.
  while (clocks.fixedNow + Time::fixedDelta <= clocks.now) {
    clocks.fixedNow += Time::fixedDelta;
    World::Get().FixedUpdate(Time::fixedDelta);
    RunHooks(Phase::FixedStep);
  }
}

}  // namespace

void Loop::Step(float realSeconds) {
  World& world = World::Get();
  AdvanceClocks(realSeconds);
  RunHooks(Phase::Input);
  RunHooks(Phase::UiEvents);
  RunFixedSteps();

  world.Update(clocks.delta);
  RunHooks(Phase::Update);
  RunPosted();
  Scheduler::StepTasks(false);
  RunHooks(Phase::Tasks);
  Scheduler::StepRoutines(false);
  RunHooks(Phase::Routines);
  RunHooks(Phase::Animation);
  world.LateUpdate(clocks.delta);
  RunHooks(Phase::LateUpdate);

  world.DestroyMarked();
  RunHooks(Phase::Destruction);
  RunHooks(Phase::Layout);
  RunHooks(Phase::Draw);
  // The argument marks the end of the frame, the only pass in which a routine's FrameEnd wait can
  // end.
  Scheduler::StepTasks(true);
  Scheduler::StepRoutines(true);
  RunHooks(Phase::EndOfFrame);
}

void Loop::Post(std::function<void()> action) {
  Posted().Push(std::move(action));
}

bool Loop::IsMainThread() {
  return std::this_thread::get_id() == mainThread;
}

void Loop::Reset() {
  World::Get().Clear();
  Scheduler::DropRoutines();
  Scheduler::DropTasks();
  Posted().Clear();
  for (void (*reset)() : AllHooks().resets) {
    Guarded(reset);
  }
  // What the waits and the modules have just let go of can be freed now.
  World::Get().Clear();
  // Comes last, so that the reset hooks still read the old time. The scale returns to 1.
  clocks = {};
}

PhaseHook::PhaseHook(Phase phase, void (*run)(), int order) {
  AllHooks().phases[static_cast<size_t>(phase)].emplace(order, run);
}

ResetHook::ResetHook(void (*reset)()) {
  AllHooks().resets.push_back(reset);
}

float Time::Delta() {
  return clocks.delta;
}
float Time::UnscaledDelta() {
  return clocks.unscaledDelta;
}
float Time::Now() {
  return static_cast<float>(clocks.now);
}
float Time::FixedNow() {
  return static_cast<float>(clocks.fixedNow);
}
float Time::RealNow() {
  return static_cast<float>(clocks.realNow);
}
double Time::ExactNow() {
  return clocks.now;
}
double Time::ExactRealNow() {
  return clocks.realNow;
}
double Time::ExactSeenNow() {
  return clocks.seenNow;
}
int64_t Time::Frame() {
  return clocks.frame;
}
float Time::Scale() {
  return clocks.scale;
}
void Time::SetScale(float scale) {
  clocks.scale = scale > 0 ? std::min(scale, 100.0f) : 0;
}

}  // namespace engine
