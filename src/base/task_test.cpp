/*
 * Checks when awaiting coroutines go on, are freed or cancelled, and which errors are reported.
 * Doubled serves as the waiter: its atEnd subscription adds a name to the trace when the
 * coroutine's locals go, whether it finished or was destroyed.
 */
#include "base/task.h"

#include <gtest/gtest.h>

namespace base {
namespace {

Task<int> Doubled(Task<int> input, std::string* trace, std::string name) {
  const Subscription atEnd([trace, name] { *trace += name; });
  co_return 2 * co_await input;
}

TEST(Task, WaitersGoOnInsideTheCompletingCallInTheirOrder) {
  std::string trace;
  const TaskSource<int> source;
  const Task<int> first = Doubled(source.GetTask(), &trace, "a");
  const Task<int> second = Doubled(first, &trace, "b");
  Doubled(source.GetTask(), &trace, "c");
  EXPECT_TRUE(source.TrySetResult(3));
  EXPECT_FALSE(source.TrySetResult(4));
  // The source resumes a, whose end resumes b at once, and only then c; the 3 is doubled twice to
  // 12.
  EXPECT_EQ(trace, "abc");
  EXPECT_EQ(second.Result(), 12);
}

TEST(Task, WaitersOfAnAbandonedTaskAreFreed) {
  std::string trace;
  Task<int> orphan;
  {
    const TaskSource<int> source;
    // Dropping the source destroys a's frame, and with it the producer that b waits on, so b
    // follows. The orphan stays pending, and c is destroyed as soon as it awaits it.
    orphan = Doubled(Doubled(source.GetTask(), &trace, "a"), &trace, "b");
  }
  EXPECT_EQ(trace, "ab");
  Doubled(orphan, &trace, "c");
  EXPECT_EQ(trace, "abc");
}

TEST(Task, ATokenEndsTheWaitAndNotTheWork) {
  std::string trace;
  const CancelSource life;
  const TaskSource<int> work;
  const Task<int> wait = work.GetTask().WithCancellation(CancelSource::Linked({life.Token()}).Token());
  const Task<bool> cancelled = WasCancelled(Doubled(wait, &trace, "a"));
  life.Cancel();
  EXPECT_TRUE(cancelled.Result());
  EXPECT_TRUE(work.TrySetResult(1));
  EXPECT_EQ(wait.Status(), TaskStatus::Cancelled);
}

TEST(Task, OnlyAFailureThatNobodySeesIsReportedAndOnlyOnce) {
  std::string trace;
  int reports = 0;
  const ErrorReporter before = SetErrorReporter([&](const std::exception_ptr&) { ++reports; });
  {
    const TaskSource<int> failing;
    const TaskSource<int> cancelled;
    // Doubled awaits failing and so takes its error; only Doubled's own forgotten task reports,
    // and the cancelled one does not, which makes 1.
    Doubled(failing.GetTask(), &trace, "a").Forget();
    Doubled(cancelled.GetTask(), &trace, "b").Forget();
    failing.TrySetError(std::make_exception_ptr(FormatError("broken")));
    cancelled.TrySetCancelled();
  }
  SetErrorReporter(before);
  EXPECT_EQ(reports, 1);
}

TEST(Task, WhenAllWaitsForTheLastAndWhenAnyForTheFirst) {
  const TaskSource<> one;
  const TaskSource<int> two;
  const Task<> all = WhenAll({one.GetTask(), two.GetTask()});
  const Task<size_t> any = WhenAny({one.GetTask(), two.GetTask()});
  // Index 1 ends any, while all still counts one pending.
  two.TrySetResult(5);
  EXPECT_EQ(any.Result(), 1u);
  EXPECT_FALSE(all.IsDone());
  one.TrySetResult();
  EXPECT_EQ(all.Status(), TaskStatus::Succeeded);
}

}  // namespace
}  // namespace base
