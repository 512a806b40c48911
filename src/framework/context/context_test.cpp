/*
 * Checks how a context finds, starts and disposes its services, and then the logging, disposal and
 * guard helpers. The fixture registers a hand-driven coroutine runner, so a test decides when a
 * frame passes and can look at the state in between. Small fake services write to a shared trace
 * string or count their disposals, which makes order and repetition visible.
 */
#include "framework/context/context.h"

#include "framework/cues.h"
#include "framework/guards.h"
#include "framework/testing/assertions.h"
#include "framework/testing/test_context.h"

namespace framework {
namespace {

using testing::AllOf;
using testing::ElementsAre;
using testing::EndsWith;
using testing::StartsWith;

struct IFirst : virtual base::Object {};
struct ISecond : virtual base::Object {};

// Implements two interfaces but is found only under the keys it was given. It counts a disposal
// before it throws, so failing ones are counted too.
struct Thing : IFirst, ISecond, virtual base::IDisposable {
  void Dispose() override {
    ++disposals;
    if (fails) throw base::Error("boom");
  }
  int disposals = 0;
  bool fails = false;
};

// Is ready one frame after the service that it needs.
template <char Name>
struct Slow : IGameService {
  Slow(std::string& trace, const IGameService* needed) : trace(trace), needed(needed) {}

  bool IsInitialized() const override { return ready; }
  base::Routine Initialize() override {
    // A plus marks the start and an equals sign the moment of being ready, so the trace shows both
    // orders.
    trace += {'+', Name};
    while (needed && !needed->IsInitialized()) co_yield base::nextFrame;
    // This extra frame keeps even a service without needs from being ready in the frame in which
    // it starts.
    co_yield base::nextFrame;
    ready = true;
    trace += {'=', Name};
  }

  std::string& trace;
  const IGameService* needed;
  bool ready = false;
};

class Contexts : public testing::Test {
 protected:
  // The runner is registered by reference and not owned. It is declared before the context, so it
  // is destroyed after it.
  Contexts() { context.RegisterService<ICoroutineRunner>(frames); }

  ManualFrames frames;
  TestContext context;
};

TEST_F(Contexts, AServiceIsFoundUnderEachKeyAndItsOwnClass) {
  Thing& thing = context.Add<IFirst, Thing>();
  // Lookup goes by the exact key: Thing is an ISecond, but nobody registered it as one.
  EXPECT_EQ(context.TryGetService<ISecond>(), nullptr);
  EXPECT_FAILS(context.GetService<ISecond>(), base::InvalidOperationError,
               AllOf(StartsWith("Cannot find Service of type: framework::"), EndsWith("ISecond")));
  EXPECT_EQ(&GlobalContext::GetService<IFirst>(), &thing);
  EXPECT_EQ(&GlobalContext::GetService<Thing>(), &thing);

  // This makes a second Thing. The key ISecond is free and takes it, then the key Thing turns out
  // to hold the first one. The entry under ISecond stays after the error.
  EXPECT_FAILS((context.Add<ISecond, Thing>()), base::InvalidOperationError,
               AllOf(StartsWith("Service already registered: "), EndsWith("Thing")));
  EXPECT_NE(context.TryGetService<ISecond>(), nullptr);
}

TEST_F(Contexts, ServicesStartInOneFrameAndFinishInTheOrderOfTheirNeeds) {
  std::string trace;
  const auto c = std::make_shared<Slow<'c'>>(trace, nullptr);
  const auto b = std::make_shared<Slow<'b'>>(trace, c.get());
  // The first service has two keys, IGameService and its own class, yet the trace must show its
  // start once. The others use their own classes as keys, since IGameService is taken.
  context.Add<IGameService, Slow<'a'>>(trace, b.get());
  context.RegisterService<Slow<'b'>>(b);
  context.RegisterService<Slow<'c'>>(c);
  context.Subscribe<ContextInitializationStarted>([&] { trace += "("; });
  context.Subscribe<ContextInitializationFinished>([&] { trace += ")"; });

  frames.StartCoroutine(context.Initialize());
  // Services start in the order of registering, although the first needs the second and the second
  // needs the third. They become ready the other way round.
  EXPECT_EQ(trace, "(+a+b+c");
  EXPECT_EQ(context.State(), ContextState::Initializing);
  for (int frame = 0; frame < 10; ++frame) frames.Step();
  EXPECT_EQ(trace, "(+a+b+c=c=b=a)");
  EXPECT_TRUE(context.IsInitialized());
  // Initialize is a coroutine, so it takes a step to reach the state check in its body.
  EXPECT_FAILS(context.Initialize().MoveNext(), base::InvalidOperationError,
               "Context initialization already started. Current State = Initialized");
}

// Throws one frame after its start and is never ready, so whoever needs it would wait without end.
struct Broken : IGameService {
  bool IsInitialized() const override { return false; }
  base::Routine Initialize() override {
    co_yield base::nextFrame;
    throw base::Error("out of order");
  }
};

TEST_F(Contexts, AServiceThatFailsToStartFailsTheContextInPlaceOfKeepingOthersWaiting) {
  std::string trace;
  const auto broken = std::make_shared<Broken>();
  context.Add<IGameService, Slow<'a'>>(trace, broken.get());
  context.RegisterService<Broken>(broken);
  std::string failure;
  // The lambda has a name because its coroutine uses the captures through the lambda object, which
  // must live as long as the coroutine runs.
  const auto start = [&]() -> base::Routine {
    try {
      co_yield context.Initialize();
    } catch (const base::Error& error) {
      failure = error.what();
    }
  };
  frames.StartCoroutine(start());
  for (int frame = 0; frame < 5; ++frame) frames.Step();
  EXPECT_EQ(failure, "out of order");
}

TEST_F(Contexts, OnlyAnInitializedContextIsDisposedOnceForEachKeyWhateverFails) {
  Thing& thing = context.Add<IFirst, Thing>();
  // The third key, beside IFirst and Thing. Registering again under Thing is accepted because it
  // is the same object.
  context.RegisterService<ISecond>(thing);
  thing.fails = true;
  // Not initialized yet, so this does nothing.
  context.Dispose();
  EXPECT_EQ(thing.disposals, 0);

  frames.StartCoroutine(context.Initialize());
  // Replacing the global context disposes the old one. Three keys give three disposals and three
  // logged errors: no failure stops the loop.
  GlobalContext::Set(nullptr);
  EXPECT_EQ(context.State(), ContextState::Disposed);
  EXPECT_EQ(thing.disposals, 3);
  EXPECT_THAT(context.log.Errors(), ElementsAre("boom", "boom", "boom"));
}

TEST_F(Contexts, LoggersTagTheirLinesAndOnlyAnErrorNeedsAWriter) {
  Logger::For<Thing>().Warning("careful");
  // No haptics service is registered, so the cue ends as a warning, the second one in the log.
  HapticsEventId("tap").Trigger();
  EXPECT_EQ(context.log.lines.at(0).tag, Tag("Thing"));
  EXPECT_THAT(context.log.Warnings(), ElementsAre("careful", "Haptics service is not found in the global context."));

  // From here on there is no global context to supply a writer: a warning is dropped silently,
  // while an error throws.
  GlobalContext::Set(nullptr);
  EXPECT_NO_THROW(Log::Warning("unheard"));
  EXPECT_FAILS(Log::Error("unheard"), base::NullReferenceError,
               "Global app context is not initialized. Call `GlobalContext.Set()` first.");
}

TEST(LoggingLevels, ATagHasItsOwnMinimumUntilThatIsTakenAway) {
  LoggingLevelsSettings levels(LoggingLevel::Information);
  levels.Add("Shop", LoggingLevel::Debug);
  EXPECT_TRUE(levels.IsLoggingAllowedFor(LoggingLevel::Debug, Tag("Shop")));
  // Tags differ by case, so "shop" falls back to the general minimum, Information, which shuts out
  // Debug.
  EXPECT_FALSE(levels.IsLoggingAllowedFor(LoggingLevel::Debug, Tag("shop")));
  // An empty level removes the tag's own minimum, and "Shop" falls back as well.
  levels.Add("Shop", std::nullopt);
  EXPECT_FALSE(levels.IsLoggingAllowedFor(LoggingLevel::Debug, Tag("Shop")));
  EXPECT_EQ(Tag("  "), Tag::Default);
}

TEST(CompositeDisposables, EndAllItemsInOrderAndThenReportTheFailures) {
  std::string trace;
  CompositeDisposable all;
  const auto removed = std::make_shared<Thing>();
  all += [&] { trace += "a"; };
  all += base::Subscription([] { throw base::Error("boom"); });
  all += removed;
  all += [&] { trace += "b"; };
  // Removing an item hands it back undisposed, so its count is still 0 after the others have
  // ended.
  EXPECT_TRUE(all.Remove(removed));
  // The failing second item does not keep "b" from running; the error comes after all items had
  // their turn.
  EXPECT_THROW(all.Dispose(), base::AggregateError);
  // The composite has already been disposed, so an action added now runs at once.
  all += [&] { trace += "late"; };
  EXPECT_EQ(trace, "ablate");
  EXPECT_EQ(removed->disposals, 0);

  all = {};
  all += removed;
  EXPECT_EQ(removed->disposals, 0);
  // Assigning over a composite disposes what it held, which raises the count from 0 to 1.
  all = {};
  EXPECT_EQ(removed->disposals, 1);
}

TEST(Guards, NameTheArgumentAndItsBounds) {
  const std::vector<int> two{5, 6};
  const auto guard = Guard::Against;
  // Guards answer the value they checked: 0, then 3, which is allowed because the upper bound is
  // included, then the element 6 at index 1. The sum is 9.
  EXPECT_EQ(guard.Negative(0, "n") + guard.OutOfRange(3, "n", 1, 3) + guard.IndexOutOfRange(1, two), 9);
  EXPECT_THROW(guard.Null(std::shared_ptr<int>(), "p"), base::ArgumentNullError);
  EXPECT_FAILS(guard.NullOrWhitespace("   ", "name"), base::ArgumentError, "Argument name was empty.");
  EXPECT_FAILS(guard.Negative(-1, "n"), base::ArgumentError, "Argument `n` cannot be negative.");
  EXPECT_FAILS(guard.NegativeOrZero(0, "n"), base::ArgumentError, "Argument `n` cannot be negative or zero.");
  EXPECT_FAILS(guard.OutOfRange(4, "n", 1, 3), base::ArgumentOutOfRangeError, "Input n = 4 was out of range [1 - 3]");
  // The bounds are checked before the value, so the message is about 5 and 3 and not about 4.
  EXPECT_FAILS(guard.OutOfRange(4, "n", 5, 3), base::ArgumentError,
               "minValue (5) should be less or equal than maxValue (3)");
  EXPECT_FAILS(guard.IndexOutOfRange(2, two), base::IndexOutOfRangeError,
               "Index (2) does not exist. Actual count is 2");
}

}  // namespace
}  // namespace framework
