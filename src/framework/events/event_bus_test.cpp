/*
 * Checks the buses by what their listeners write into one shared trace, where "a1" means that
 * listener a heard the text "1". The cases cover the order of handlers, changes and errors during
 * a publish, the end of subscriptions, and the decorators, including those that hold events back.
 * The order within the trace is part of each expectation.
 */
#include "framework/events/event_bus.h"

#include "base/task.h"
#include "framework/events/debugging_post_processor.h"
#include "framework/events/stalling_event_bus.h"
#include "framework/testing/assertions.h"
#include "framework/testing/test_context.h"

namespace framework {
namespace {

using testing::ElementsAre;

struct Ping : IEvent {
  std::string text;
};

Ping Saying(std::string text) {
  // The inner braces stand for the empty base IEvent.
  return {{}, std::move(text)};
}

// Serves both as a subscriber and as a post-processor, so the trace shows the order between the
// two roles.
struct Listener : IBusPostProcessor {
  Listener(std::string name, std::string& trace) : name(std::move(name)), trace(trace) {}

  void OnPing(const Ping& ping) {
    trace += name + ping.text + " ";
    // Runs after the trace is written, so a listener whose reaction throws still shows up as
    // having heard the event.
    if (reaction) reaction(ping);
  }
  void PostProcess(AnyEvent event) override {
    // A processor sees events of all types; As answers null for anything not published as Ping.
    if (const Ping* ping = event.As<Ping>()) OnPing(*ping);
  }

  std::string name;
  std::string& trace;
  std::function<void(const Ping&)> reaction;
};

class Buses : public testing::Test {
 protected:
  // Empties the trace, so each expectation covers only what was heard since the last one.
  std::string Heard() { return std::exchange(trace, {}); }
  static void Join(IEventBus& bus, Listener& listener) { bus.Subscribe<&Listener::OnPing>(&listener); }

  TestContext context;
  std::string trace;
  Listener a{"a", trace};
  Listener b{"b", trace};
  Listener c{"c", trace};
  // Declared last and so destroyed first, while the listeners that its handlers point to still
  // exist.
  EventBus bus;
};

TEST_F(Buses, AHandlerSubscribedAgainMovesToTheEnd) {
  EXPECT_FALSE(bus.HasHandlerFor<Ping>());
  // The second subscription of a removes the first and appends, which turns a, b into b, a.
  for (Listener* listener : {&a, &b, &a}) Join(bus, *listener);
  bus.Publish(Saying("1"));
  EXPECT_EQ(Heard(), "b1 a1 ");

  bus.Unsubscribe<&Listener::OnPing>(&a);
  bus.Unsubscribe<&Listener::OnPing>(&b);
  bus.Publish(Saying("2"));
  EXPECT_EQ(Heard(), "");
  // The list remains once it was made, even when it is empty.
  EXPECT_TRUE(bus.HasHandlerFor<Ping>());
}

TEST_F(Buses, OnlyTheTypeNamedByThePublisherIsReached) {
  Join(bus, a);
  bus.Subscribe<IEvent>([this] { trace += "any "; });
  // The same Ping travels as an IEvent here, so only the lambda gets it; published as a Ping, it
  // reaches only a.
  bus.Publish<IEvent>(Saying("1"));
  bus.Publish(Saying("2"));
  EXPECT_EQ(Heard(), "any a2 ");
}

TEST_F(Buses, ChangesDuringAPublishCountFromTheNext) {
  Join(bus, a);
  Join(bus, b);
  a.reaction = [this](const Ping&) {
    // The publish under way keeps walking its list of a and b. The first change copies that list,
    // and the copy ends up holding only c, which hears the second publish.
    bus.Unsubscribe<&Listener::OnPing>(&a);
    bus.Unsubscribe<&Listener::OnPing>(&b);
    Join(bus, c);
  };
  bus.Publish(Saying("1"));
  bus.Publish(Saying("2"));
  EXPECT_EQ(Heard(), "a1 b1 c2 ");
}

TEST_F(Buses, AnEndedSubscriptionIsNotCalledEvenByThePublishUnderWay) {
  Join(bus, a);
  base::Subscription subscription = bus.Listen<&Listener::OnPing>(&b);
  // Ending b's subscription sets its flag, so b is skipped although it is still in the list being
  // walked.
  a.reaction = [&](const Ping&) { subscription = {}; };
  bus.Publish(Saying("1"));
  EXPECT_EQ(Heard(), "a1 ");

  // The temporary bus is gone at the end of this statement, so the subscription has nothing left
  // to remove.
  subscription = EventBus().Listen<&Listener::OnPing>(&b);
  EXPECT_NO_THROW(subscription.Dispose());
}

TEST_F(Buses, ListeningAnewOutlastsTheEarlierSubscription) {
  base::Subscription subscription = bus.Listen<&Listener::OnPing>(&a);
  // The new handler is added before the assignment ends the old subscription. Adding it dropped
  // the equal old handler and its flag, so that ending leaves the new one alone.
  subscription = bus.Listen<&Listener::OnPing>(&a);
  bus.Publish(Saying("1"));
  EXPECT_EQ(Heard(), "a1 ");
}

base::Subscription EndAtPing(IEventBus& bus, base::Task<>& wait) {
  const base::TaskSource<> heard;
  wait = heard.GetTask();
  // The lambda's copy of the source is the only one left after the return, so it is the handler on
  // the bus that keeps the wait alive.
  return bus.Listen<Ping>([heard] { heard.TrySetResult(); });
}

// The unused pointer is kept by the coroutine, so its use count tells whether the coroutine still
// exists.
base::Task<> WaitForPing(IEventBus& bus, [[maybe_unused]] std::shared_ptr<int> local) {
  base::Task<> ping;
  const base::Subscription listening = EndAtPing(bus, ping);
  co_await ping;
}

TEST_F(Buses, WhoStillWaitsForAnEventIsReleasedWithTheBus) {
  const auto local = std::make_shared<int>();
  const base::Task<> done = WaitForPing(bus, local);
  bus.Publish(Saying("1"));
  EXPECT_TRUE(done.IsDone());

  auto shortLived = std::make_unique<EventBus>();
  const base::Task<> givenUp = WaitForPing(*shortLived, local);
  EXPECT_GT(local.use_count(), 1);
  // Destroying the bus drops the handler and with it the source. The wait never completes, but the
  // count returning to 1 shows that the coroutine was freed along with the subscription it held.
  shortLived.reset();
  EXPECT_FALSE(givenUp.IsDone());
  EXPECT_EQ(local.use_count(), 1);
}

TEST_F(Buses, ProcessorsFollowTheSubscribersUnlessOneFails) {
  const auto once = WithPostProcessor(std::make_shared<EventBus>(), b);
  const auto twice = WithPostProcessor(once, c);
  EXPECT_EQ(once, twice);
  Join(*twice, a);
  a.reaction = [](const Ping& ping) {
    if (ping.text == "1") throw base::Error("boom");
  };
  twice->Subscribe<Ping>([this] { trace += "last "; });
  // The error of a ends the publish at once: neither the later subscriber nor the processors b and
  // c hear "1".
  EXPECT_FAILS(twice->Publish(Saying("1")), base::Error, "boom");
  twice->Publish(Saying("2"));
  EXPECT_EQ(Heard(), "a1 a2 last b2 c2 ");
}

TEST_F(Buses, APublishToAllPassesOverNobodyAlsoWhenItWasHeldBack) {
  int reported = 0;
  const base::ErrorReporter before = base::SetErrorReporter([&reported](const std::exception_ptr&) { ++reported; });
  StallingEventBus stalling(WithPostProcessor(WithPostProcessor(std::make_shared<EventBus>(), b), c));
  Join(stalling, a);
  stalling.Subscribe<Ping>([this] { trace += "last "; });
  // Both a subscriber and a processor throw on each of the two publishes, which makes the 4
  // reports expected below.
  a.reaction = b.reaction = [](const Ping&) { throw base::Error("boom"); };
  stalling.PublishToAll(Saying("1"));
  stalling.BlockOnce();
  // Held back here and delivered at the release, where it must still count as published to all.
  stalling.PublishToAll(Saying("2"));
  stalling.UnBlockOnce();
  base::SetErrorReporter(before);
  EXPECT_EQ(Heard(), "a1 last b1 c1 a2 last b2 c2 ");
  EXPECT_EQ(reported, 4);
}

TEST(DebuggingProcessor, LogsTheTypeOfEachEvent) {
  TestContext context;
  const auto bus = WithPostProcessor(std::make_shared<EventBus>(), std::make_shared<DebuggingEventIBusPreProcessor>());
  bus->Publish(Ping{});
  EXPECT_THAT(context.log.Infos(), ElementsAre(testing::MatchesRegex("Event type: .*Ping")));
}

// The trace splits into "b1 c1 a1" for the inner bus and then the outer one, "a2" because nothing
// flows back, and "c3 a3" because disposal removed only b, which had joined through the tracking
// bus.
TEST_F(Buses, ForwardingGoesOneWayAndTrackingTakesBackOnlyItsOwn) {
  const auto forwarding = WithForwardingTo(std::make_shared<EventBus>(), bus);
  TrackingEventBus tracking(forwarding);
  Join(bus, a);
  Join(tracking, b);
  Join(*forwarding, c);
  tracking.Publish(Saying("1"));
  bus.Publish(Saying("2"));
  tracking.Dispose();
  tracking.Publish(Saying("3"));
  EXPECT_EQ(Heard(), "b1 c1 a1 a2 c3 a3 ");
}

TEST_F(Buses, HeldEventsComeInOrderAtTheLastRelease) {
  StallingEventBus stalling(bus);
  Join(stalling, a);
  stalling.BlockOnce();
  stalling.BlockOnce();
  for (const char* text : {"1", "2", "3"}) stalling.Publish(Saying(text));
  // Two blocks need two releases: the first answers false and delivers nothing, the second answers
  // true and replays all three, and a third has no block to match and throws.
  EXPECT_FALSE(stalling.UnBlockOnce());
  EXPECT_EQ(Heard(), "");
  EXPECT_TRUE(stalling.UnBlockOnce());
  EXPECT_EQ(Heard(), "a1 a2 a3 ");
  EXPECT_FAILS(stalling.UnBlockOnce(), base::InvalidOperationError, "Blocking/Unblocking count miss-match");
}

TEST_F(Buses, AReplaySurvivesErrorsYieldsToNewEventsAndStopsAtANewBlock) {
  StallingEventBusWithUnBlockAll stalling(bus);
  std::shared_ptr<LambdaDisposable> block;
  Join(stalling, a);
  a.reaction = [&](const Ping& ping) {
    if (ping.text == "1") throw base::Error("boom");
    // Published in the middle of the replay, "new" is delivered at once and so overtakes the held
    // "3" and "4".
    if (ping.text == "2") stalling.Publish(Saying("new"));
    // The new block stops the replay after "3", so "4" is heard only when the handle is disposed,
    // after the handle's own action.
    if (ping.text == "3") block = stalling.BlockOnceWithHandle([this] { trace += "released "; });
  };
  stalling.BlockOnce();
  for (const char* text : {"1", "2", "3", "4"}) stalling.Publish(Saying(text));
  stalling.UnBlockOnce();
  EXPECT_EQ(Heard(), "a1 a2 anew a3 ");
  EXPECT_THAT(context.log.Errors(), ElementsAre("boom"));

  block->Dispose();
  // The handle's action is spent by now, so this releases nothing and throws nothing.
  block->Dispose();
  EXPECT_EQ(Heard(), "released a4 ");
}

// Three blocks are taken in all, so three releases are accepted, whatever UnBlockAll did in
// between; only the fourth throws.
TEST_F(Buses, ReleasesOwedAfterUnBlockAllAreAbsorbed) {
  StallingEventBusWithUnBlockAll stalling(bus);
  Join(stalling, a);
  const auto first = stalling.BlockOnceWithHandle();
  const auto second = stalling.BlockOnceWithHandle();
  stalling.Publish(Saying("1"));
  stalling.UnBlockAll();
  EXPECT_EQ(Heard(), "a1 ");

  stalling.BlockOnce();
  stalling.Publish(Saying("2"));
  // This handle belongs to a block that UnBlockAll already lifted, yet its release ends the newer
  // block and delivers "2".
  first->Dispose();
  EXPECT_EQ(Heard(), "a2 ");
  second->Dispose();
  EXPECT_TRUE(stalling.UnBlockOnce());
  EXPECT_THROW(stalling.UnBlockOnce(), base::InvalidOperationError);
}

}  // namespace
}  // namespace framework
