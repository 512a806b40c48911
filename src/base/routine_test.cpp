/*
 * Follows nested routines through a text trace, to which each adds a mark when its frame is
 * destroyed, so the order of ends, catches and clean-up can be compared. Inner and Outer play
 * through normal ends, errors and clearing from outside, while ClearsItsStack empties the stack
 * that is running it.
 */
#include "base/routine.h"

#include <gtest/gtest.h>

#include "base/errors.h"

namespace base {
namespace {

using Outcome = RoutineStack::Outcome;

Routine Inner(std::string* trace, bool fails) {
  const Subscription atEnd([trace] { *trace += "~inner "; });
  co_yield 7;
  if (fails) throw FormatError("broken");
}

Routine Outer(std::string* trace, bool fails, bool catches) {
  const Subscription atEnd([trace] { *trace += "~outer "; });
  try {
    co_yield Inner(trace, fails);
  } catch (const FormatError&) {
    if (!catches) throw;
    *trace += "caught ";
  }
  co_yield nextFrame;
}

TEST(Routine, ANestedOneRunsToItsEndBeforeTheOuterGoesOn) {
  std::string trace;
  RoutineStack stack(Outer(&trace, false, false));
  EXPECT_EQ(stack.Advance(), Outcome::Entered);
  EXPECT_EQ(stack.Advance(), Outcome::Yielded);
  EXPECT_EQ(*stack.Current().As<int>(), 7);
  EXPECT_EQ(stack.Advance(), Outcome::Left);
  // Outer is still suspended at its co_yield, so only Inner has left its mark.
  EXPECT_EQ(trace, "~inner ");
  EXPECT_EQ(stack.Advance(), Outcome::Yielded);
  EXPECT_EQ(stack.Advance(), Outcome::Left);
  EXPECT_TRUE(stack.IsDone());
}

TEST(Routine, AnErrorTravelsOutwardUntilItIsCaught) {
  std::string trace;
  RoutineStack catching(Outer(&trace, true, true));
  catching.Advance();
  catching.Advance();
  // One call does both: Inner throws and is popped, then Outer catches the error and goes on to
  // its next yield. Inner's frame is gone before Outer sees the error.
  EXPECT_EQ(catching.Advance(), Outcome::Yielded);
  EXPECT_EQ(trace, "~inner caught ");

  RoutineStack careless(Outer(&trace, true, false));
  careless.Advance();
  careless.Advance();
  // Neither routine catches, so both are popped within this call.
  EXPECT_THROW(careless.Advance(), FormatError);
  EXPECT_TRUE(careless.IsDone());
}

TEST(Routine, ClearingDestroysTheInnermostFirst) {
  std::string trace;
  RoutineStack stack(Outer(&trace, false, false));
  stack.Advance();
  stack.Advance();
  // Both are suspended here, Inner after its 7 and Outer waiting for Inner.
  stack.Clear();
  EXPECT_EQ(trace, "~inner ~outer ");
}

Routine ClearsItsStack(std::unique_ptr<RoutineStack>* stack, std::string* trace) {
  const Subscription atEnd([trace] { *trace += "freed"; });
  (*stack)->Clear();
  *trace += "still running, ";
  co_yield nextFrame;
  *trace += "never";
}

TEST(Routine, ARunningStepIsNotDestroyed) {
  std::string trace;
  std::unique_ptr<RoutineStack> stack;
  // The routine is made before the stack that holds it, so it gets the pointer's address and reads
  // it at its first step.
  stack = std::make_unique<RoutineStack>(ClearsItsStack(&stack, &trace));
  // Left although the routine yielded, because the stack was empty after the step. The frame was
  // destroyed at that yield, so "never" isn't added.
  EXPECT_EQ(stack->Advance(), Outcome::Left);
  EXPECT_EQ(trace, "still running, freed");
}

}  // namespace
}  // namespace base
