#include "framework/async/async.h"

#include "framework/testing/assertions.h"
#include "framework/testing/test_context.h"

namespace framework {
namespace {

using testing::ElementsAre;

void Boom() {
  throw base::Error("boom");
}

TEST(Asyncs, EndOnceAndTellTheirListenersInOrder) {
  std::string trace;
  const Async<int> operation;
  const IAsync<>::Listener a = [&](const IAsync<>&) { trace += "a"; };
  operation.AddListener(a);
  operation.OnSuccess([&] { trace += "b"; }).OnFailure([&](const IAsync<>&) { trace += "never"; });
  operation.AddListener(a);
  operation.RemoveListener(a);
  EXPECT_FAILS(operation.Result(), base::InvalidOperationError, "Result is not ready.");

  operation.Finish(7);
  operation.TryFail();
  operation.Finally([&](const IAsync<int>& ended) { trace += std::to_string(ended.Result()); });
  EXPECT_EQ(trace, "ab7");
  EXPECT_FAILS(operation.Fail(), base::InvalidOperationError, "Cannot finish already finished task");
  EXPECT_FAILS(Async<>().FinishSameAs(Async<>()), base::InvalidOperationError, "Passed task is not finished");
}

TEST(Asyncs, AChainWaitsForEachLinkAndCarriesResults) {
  const Async<int> first;
  const Async<> second;
  int seen = 0;
  const IAsync<std::string> text =
      first.Then([&](int value) { seen = value; }).ThenReturn([](int value) { return std::to_string(value * 2); });
  const IAsync<bool> last = text.Then([&] { return second; }).ThenReturn([] { return true; });
  first.Finish(21);
  EXPECT_EQ(seen, 21);
  EXPECT_EQ(text.Result(), "42");
  EXPECT_TRUE(last.IsStillInProgress());
  second.Finish();
  EXPECT_TRUE(last.Result());
}

TEST(Asyncs, AFailurePassesEveryStepUpToAFallback) {
  const IAsync<int> failed = Async<>::Failed(404).Then(Boom).ThenReturn([] { return 1; });
  EXPECT_EQ(std::any_cast<int>(failed.Context()), 404);
  EXPECT_EQ(std::any_cast<int>(failed.FallbackTo([] { return Async<>::Failed(500); }).Context()), 500);
  EXPECT_TRUE(failed.IgnoreFailure().IsSuccess());
  EXPECT_TRUE(Async<>::Finished().FallbackTo(Boom).IsSuccess());
}

TEST(Asyncs, AStepThatThrowsFailsItsResultAndReachesTheFinisher) {
  TestContext context;
  const Async<> source;
  const IAsync<> resulting = source.Finally([](const IAsync<>&) { throw base::Error("logged"); }).Then(Boom);
  EXPECT_FAILS(source.Finish(), base::Error, "boom");
  EXPECT_TRUE(source.IsSuccess());
  EXPECT_EQ(base::MessageOf(resulting.Error()), "boom");
  EXPECT_THAT(context.log.Errors(), ElementsAre("logged"));
}

base::Task<int> Doubled(IAsync<int> operation) {
  co_return 2 * co_await operation;
}

TEST(Asyncs, BecomeTasks) {
  const Async<int> operation;
  const base::CancelSource cancellation;
  const base::Task<int> doubled = Doubled(operation);
  const base::Task<int> impatient = operation.ToVellutask(cancellation.Token());
  cancellation.Cancel();
  operation.Finish(4);
  EXPECT_EQ(doubled.Result(), 8);
  EXPECT_THROW(impatient.Result(), base::CancelledError);

  const auto cause = std::make_exception_ptr(base::Error("cause"));
  try {
    Doubled(Async<int>::Failed(cause)).Result();
    FAIL();
  } catch (const base::Error& error) {
    EXPECT_STREQ(error.what(), "Async operation failed!");
    EXPECT_EQ(error.Inner(), cause);
  }
}

base::Routine WaitFor(IAsync<> operation) {
  co_yield operation;
}

TEST(Asyncs, ARoutineSucceedsAtItsEndAndFailsWhenStopped) {
  ManualFrames frames;
  const Async<> gate;
  const AsyncCoroutineHandle running = frames.StartCoroutineAsync(WaitFor(gate));
  const AsyncCoroutineHandle stopped = frames.StartCoroutineAsync(WaitFor(gate));
  stopped.Stop();
  stopped.Stop();
  frames.Step();
  EXPECT_TRUE(running.IsStillInProgress());
  gate.Finish();
  frames.Step();
  running.Stop();
  EXPECT_TRUE(running.IsSuccess());
  EXPECT_TRUE(stopped.IsFailure());
}

TEST(MainThreadInvokers, RunEverythingInTheLateUpdateWhateverFails) {
  TestContext context;
  ManualFrames frames;
  MainThreadInvoker invoker(frames);
  bool ran = false;
  invoker.Enqueue(Boom);
  invoker.Enqueue([&] { invoker.Enqueue([&] { ran = true; }); });
  frames.Step();
  EXPECT_TRUE(ran);
  EXPECT_THAT(context.log.Errors(), ElementsAre("boom"));
}

}  // namespace
}  // namespace framework
