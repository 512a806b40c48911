/*
 * Checks which listeners are called when some are removed, added or ended, also during an emission
 * or after one that threw. Calls leave their mark in a Counter's sum or in a trace string.
 */
#include "base/signal.h"

#include <gtest/gtest.h>

#include "base/errors.h"

namespace base {
namespace {

struct Counter {
  void Add(int amount) { sum += amount; }
  void Count() { ++sum; }
  int sum = 0;
};

struct DerivedCounter : Object, Counter {};

TEST(Handler, IsKnownByObjectAndMethod) {
  DerivedCounter counter;
  Counter other;
  Signal<int> signal;
  signal.AddListener(Bind<&Counter::Add>(&counter));
  signal.AddListener(Bind<&Counter::Add>(&counter));
  signal.AddListener(Bind<&Counter::Count>(&counter));
  // One of the two equal Add listeners goes, and the one bound to other matches none: 10 from Add
  // and 1 from Count make 11.
  signal.RemoveListener(Bind<&DerivedCounter::Add>(&counter));
  signal.RemoveListener(Bind<&Counter::Add>(&other));
  signal.Emit(10);
  EXPECT_EQ(counter.sum, 11);
}

TEST(Signal, ChangesDuringAnEmissionCountFromTheNext) {
  std::string trace;
  Signal<> signal;
  signal.AddListener([&] {
    signal.Reset();
    signal.AddListener([&] { trace += "new "; });
  });
  signal.AddListener([&] { trace += "old "; });
  signal.Emit();
  signal.Emit();
  EXPECT_EQ(trace, "old new ");
}

TEST(Signal, ChangesWaitForAnEmissionThatRunsToItsEnd) {
  bool fails = true;
  Counter counter;
  Signal<> signal;
  signal.AddListener([&] {
    if (std::exchange(fails, false)) throw FormatError("broken");
  });
  EXPECT_THROW(signal.Emit(), FormatError);
  // The throw left the first emission open, so the next Emit still runs the old list; once that
  // has ended, the new listener counts.
  signal.AddListener(Bind<&Counter::Count>(&counter));
  signal.Emit();
  EXPECT_EQ(counter.sum, 0);
  signal.Emit();
  EXPECT_EQ(counter.sum, 1);
}

TEST(Signal, AnEndedSubscriptionIsNotCalledAndMayOutliveTheSignal) {
  Counter counter;
  Subscription ended;
  // Declared before the signal and so destroyed after it.
  Subscription outliving;
  Signal<> signal;
  outliving = signal.Subscribe([&] { ended.Dispose(); });
  ended = signal.Subscribe(Bind<&Counter::Count>(&counter));
  signal.Emit();
  EXPECT_EQ(counter.sum, 0);
}

}  // namespace
}  // namespace base
