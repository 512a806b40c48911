/*
 * Checks how many steps several kinds of wait take, in which order the hooks of nested steps run,
 * and how a runner deals with errors, deep nesting and its own disposal. Many cases append marks
 * to one trace and compare the whole string: a probe writes + for its start, - for its stop and ~
 * for its destruction.
 */
#include "engine/core/time.h"
#include "engine_support/coroutines/coroutine_runner.h"
#include "engine_support/coroutines/waits.h"
#include "engine_support/testing/game_fixture.h"
#include "framework/testing/assertions.h"

namespace engine_support {
namespace {

using base::nextFrame;
using base::Routine;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::StartsWith;

// Tells what happens to it, and ends in its nth step.
struct Probe : Coroutine {
  Probe(std::string name, std::string& trace, int steps = 99) : name(std::move(name)), trace(trace), steps(steps) {}

  void OnStart() override { trace += "+" + name; }
  void Update() override {
    if (action) action();
    if (--steps == 0) Stop();
  }
  void OnStop() override { trace += "-" + name; }
  void OnDestroy() override { trace += "~" + name; }

  std::string name;
  std::string& trace;
  int steps;
  std::function<void()> action;
};

// Ticks until the runner is done but at most 50 times, so 50 here means that the routine was still
// running.
int StepsOf(const Routine& routine) {
  CoroutineRunner runner(routine);
  int steps = 0;
  for (; !runner.IsDone() && steps < 50; ++steps) runner.Tick();
  return steps;
}

// Nest(2) pushes two routines and then yields 42, so the depth equals the number of pushes.
Routine Nest(int depth) {
  co_yield depth == 0 ? base::Yield(42) : base::Yield(Nest(depth - 1));
}

Routine Failing() {
  co_yield nextFrame;
  throw base::Error("boom");
}

class Coroutines : public GameTest {
 protected:
  std::string trace;
};

TEST_F(Coroutines, TakeAsManyStepsAsTheirKindSays) {
  EXPECT_EQ(StepsOf(Sequence()), 1);
  EXPECT_EQ(StepsOf(Parallel()), 1);
  EXPECT_EQ(StepsOf(WaitForAny()), 50);
  // WaitForTicks(n) ends in step n + 1. A Sequence adds its children up, 1 + 1 + 1 = 3, while the
  // parallel one below lasts as long as its longest child, 4 + 1 = 5.
  EXPECT_EQ(StepsOf(Sequence(WaitForTicks(0), WaitForTicks(0), WaitForTicks(0))), 3);
  EXPECT_EQ(StepsOf(WaitForAll(WaitForTicks(1), WaitForTicks(4))), 5);
  EXPECT_EQ(StepsOf(OnDone(WaitForTicks(0), [&] { trace += "done"; })), 3);
  EXPECT_EQ(trace, "done");
}

TEST_F(Coroutines, TheFirstToEndWinsAndTheOthersAreStopped) {
  const auto winner = std::make_shared<Probe>("b", trace, 2);
  const auto any =
      std::make_shared<WaitForAny>(Sequence(Probe("a", trace), Probe("never", trace)), winner, Probe("c", trace, 2));
  EXPECT_EQ(StepsOf(any), 2);
  // Both b and c end in step 2, but b was added earlier. The cleanup then goes through the
  // children in order; the probe that never started has no stop mark.
  EXPECT_EQ(trace, "+a+b+c-b~b-c~c-a~a~never");
  EXPECT_EQ(any->FinishedCoroutine(), winner);
  EXPECT_THROW(winner->Reset(), base::NotImplementedError);
}

TEST_F(Coroutines, ARunnerTakesAHundredPushesInATickButNoEngineWait) {
  CoroutineRunner deep(Nest(100));
  deep.Tick();
  deep.Tick();
  EXPECT_TRUE(deep.IsDone());
  EXPECT_EQ(*deep.LastYield().As<int>(), 42);
  EXPECT_FAILS(CoroutineRunner(Nest(101)).Tick(), base::Error, StartsWith("Busy-wait detected in coroutine: "));

  CoroutineRunner timed([]() -> Routine { co_yield engine::Wait::Seconds(1); }());
  EXPECT_FAILS(timed.Tick(), base::NotImplementedError, StartsWith("Yield instructions are now not supported."));
  EXPECT_FALSE(timed.IsDone());
}

TEST_F(Coroutines, AnErrorEndsItsOwnRunnerAndNoMore) {
  // Step 1 reaches the yield, step 2 throws and ends only the wrapper's runner, and step 3 starts
  // and ends the probe.
  EXPECT_EQ(StepsOf(Sequence(Failing(), Probe("a", trace, 1))), 3);
  EXPECT_EQ(trace, "+a-a~a");
  EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("boom")));
}

Routine Outer(std::shared_ptr<Probe> inner) {
  const base::Subscription local([inner] { inner->trace += " freed"; });
  co_yield inner;
  inner->trace += " resumed";
}

TEST_F(Coroutines, AStepMayDisposeOrDestroyItsOwnRunner) {
  for (const bool destroys : {false, true}) {
    trace.clear();
    const auto probe = std::make_shared<Probe>("a", trace);
    auto runner = std::make_unique<CoroutineRunner>(Outer(probe));
    probe->action = [&] {
      runner->Dispose();
      EXPECT_TRUE(runner->IsDone());
      if (destroys) runner.reset();
      trace += " returns";
    };
    runner->Tick();
    // The routines are freed only after the action has returned, and Outer is never resumed.
    EXPECT_EQ(trace, "+a-a~a returns freed");
  }
}

TEST_F(Coroutines, TimeCountsFromTheMakingAtThePresentScale) {
  WaitForTime scaled(2);
  WaitForTime real(2, nullptr, true);
  TickerCoroutine ticker(Services::TimeProvider());
  base::Clock::Advance(base::TimeSpan::FromSeconds(1.5));
  EXPECT_TRUE(scaled.MoveNext());
  // 1.5 seconds at scale 2 count as 3, which is past the limit of 2.
  engine::Time::SetScale(2);
  EXPECT_FALSE(scaled.MoveNext());
  EXPECT_TRUE(real.MoveNext());

  // Ticks are due at 1 and 2 seconds. At 1.5 the first is overdue and the second is not, so the
  // last call ends at 2.
  EXPECT_FALSE(ticker.WaitOneTick().MoveNext());
  EXPECT_TRUE(ticker.WaitOneTick().MoveNext());
  base::Clock::Advance(base::TimeSpan::FromSeconds(0.5));
  EXPECT_FALSE(ticker.WaitOneTick().MoveNext());
}

TEST_F(Coroutines, AnEventEndsAWaitOnlyAfterItsFirstStepAndIfItFits) {
  auto wait = WaitForEvent<int>().When([](int number) { return number > 1; });
  context.Publish(5);
  wait.MoveNext();
  // The 5 came before the first step and went unheard; 1 fails the condition, 2 ends the wait, and
  // 3 finds no listener.
  for (const int number : {1, 2, 3}) context.Publish(number);
  EXPECT_TRUE(wait.IsDone());
  EXPECT_EQ(wait.Message, 2);
}

template <int Number, class... Needs>
struct Needy : framework::IGameService {
  explicit Needy(std::string& trace) : trace(trace) {}
  bool IsInitialized() const override { return ready; }
  Routine Initialize() override {
    trace += fmt::format("+{}", Number);
    co_yield WaitForServices<Needs...>();
    trace += fmt::format("={}", Number);
    ready = true;
  }
  std::string& trace;
  bool ready = false;
};

TEST_F(Coroutines, ServicesStartTogetherAndEndInTheOrderOfTheirNeeds) {
  using First = Needy<1, base::ITimeProvider>;
  using Second = Needy<2, First>;
  // Added in the reverse order of need: 3 needs 1 and 2, and 2 needs 1.
  context.Add<Needy<3, First, Second>>(trace);
  context.Add<Second>(trace);
  context.Add<First>(trace);
  context.Start();
  EXPECT_EQ(trace, "+3+2+1");
  EXPECT_TRUE(RunUntil([&] { return context.IsInitialized(); }));
  EXPECT_EQ(trace, "+3+2+1=1=2=3");
}

}  // namespace
}  // namespace engine_support
