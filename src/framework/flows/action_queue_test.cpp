/*
 * Checks the queue's order, limit, joining, scene changes and thread hand-over through flows that
 * write their names to a shared trace. A started flow adds its name, a dropped one its name after
 * a minus sign. The fixture prepares the first scene but leaves it not ready, so flows only pile
 * up until a test calls the Execute without arguments. A flow made to wait ends when the test
 * completes its source.
 */
#include "framework/flows/action_queue.h"

#include "framework/flows/game_scope_holder.h"
#include "framework/testing/assertions.h"
#include "framework/testing/test_context.h"

namespace framework {
namespace {

using base::TaskStatus;
using testing::Contains;
using testing::ElementsAre;

struct TestFlow : ActionFlow {
  TestFlow(std::string name, std::string& trace) : name(std::move(name)), trace(trace) {}

  std::string ToString() const override { return name; }
  base::Task<> Execute(base::CancelToken token) override {
    trace += name + " ";
    if (atStart) atStart();
    // With heedsToken off the flow gets a token that nobody cancels, so only its own source can
    // end it.
    if (waits) co_await end.GetTask().WithCancellation(heedsToken ? token : base::CancelToken());
  }
  void OnSuspend() override { trace += "-" + name + " "; }
  void OnDispose() override { disposed = true; }

  std::string name;
  std::string& trace;
  std::function<void()> atStart;
  base::TaskSource<> end;
  bool waits = false;
  bool heedsToken = true;
  bool disposed = false;
};

class ActionQueues : public testing::Test {
 protected:
  ActionQueues() {
    std::vector<ActionPriorityGroup> groups{{.ID = "Urgent", .Priorities = {{"Reward", 0, true}, {"Notice", 0, false}}},
                                            {.ID = "Offers", .Priorities = {{"Offer", 0, true}}},
                                            {.ID = "Popups", .Limitless = true, .Priorities = {{"Popup", 0, true}}}};
    // The groups get the numbers 1, 2 and 3. "Core" takes only the last, so there just "Popup" is
    // known.
    for (int32_t place = 0; place < 3; ++place) groups[place].UpdatePriorities(place);
    settings.Scopes = {{"Meta", groups}, {"Core", {groups[2]}}};
    // High enough to keep the limit out of tests that stay in the first scene. Enter sets a
    // previous scene, after which the runtime limit of 3 applies.
    settings.StartupLimit = 100;
    queue.Prepare();
  }

  std::shared_ptr<TestFlow> Flow(std::string name) { return std::make_shared<TestFlow>(name, trace); }
  std::shared_ptr<TestFlow> Add(std::string_view priority, std::string name, bool waits = false) {
    const auto flow = Flow(name);
    flow->waits = waits;
    queue.Enqueue(priority, flow);
    return flow;
  }
  // Goes through the change of scene up to Prepare. Calling Execute, which marks the scene as
  // ready, is left to the test.
  void Enter(std::string scene) {
    scope.PrevScope = scope.CurrScope.value_or("Boot");
    queue.Suspend();
    scope.CurrScope = scene;
    queue.Prepare();
  }
  // Empties the trace as well, so each expectation covers only what happened since the last one.
  std::string Seen() { return std::exchange(trace, {}); }

  TestContext context;
  IGameScopeHolder& scope = context.Add<IGameScopeHolder, OstrelGameScopeHolder>();
  ManualFrames frames;
  ActionPrioritySettings settings;
  std::string trace;
  ActionQueue queue{settings, frames};
};

TEST_F(ActionQueues, RunByGroupPriorityAndArrivalChoosingAfresh) {
  Add("Popup", "popup");
  // "late" arrives while offer1 runs and still overtakes offer2, because the next flow is chosen
  // only when the current one ends.
  Add("Offer", "offer1")->atStart = [this] { Add("Reward", "late"); };
  Add("Notice", "notice");
  Add("Offer", "offer2");
  queue.Execute("Reward", Flow("reward"));
  queue.LateTick();
  EXPECT_EQ(Seen(), "");
  queue.Execute();
  EXPECT_EQ(Seen(), "reward notice offer1 late offer2 popup ");

  Add("Offer", "idle");
  EXPECT_EQ(Seen(), "");
  queue.LateTick();
  EXPECT_EQ(Seen(), "idle ");
  EXPECT_EQ(queue.ToString(), "EMPTY!");
}

// "MainMenu" has no record and uses that of "Meta". The failure and the notice don't count, so 1,
// 2 and 3 fill the limit and 4 is dropped. The popup's group is limitless: it runs and counts,
// which gives 4/3. The notice it adds is dropped although notices aren't countable, since the
// limit is already reached.
TEST_F(ActionQueues, DropWhatExceedsTheLimitAndCountOnlyCountableSuccesses) {
  Enter("MainMenu");
  const auto failing = Add("Reward", "failing");
  failing->atStart = [] { throw base::Error("boom"); };
  Add("Notice", "notice");
  for (const char* name : {"1", "2", "3"}) Add("Offer", name);
  const auto dropped = Add("Offer", "4");
  Add("Popup", "popup")->atStart = [this] { Add("Notice", "uncounted"); };
  queue.Execute();

  EXPECT_EQ(Seen(), "failing notice 1 2 3 -4 popup -uncounted ");
  EXPECT_THAT(context.log.Errors(), ElementsAre("[ActionQueue] Executor exception: failing\nfailing", "boom"));
  EXPECT_THAT(context.log.Warnings(), Contains("[ActionQueue] Dequeue: 4 is SKIPPED due to execution limit!"));
  EXPECT_THAT(context.log.Infos(), Contains("[ActionQueue] Execute at MainMenu is COMPLETE - 4/3!"));
  EXPECT_EQ(failing->Initiation().Status(), TaskStatus::Succeeded);
  EXPECT_FAILS(failing->Completion().Result(), base::Error, "boom");
  EXPECT_TRUE(failing->disposed);
  EXPECT_EQ(dropped->Initiation().Status(), TaskStatus::Cancelled);
  EXPECT_FALSE(dropped->disposed);
}

TEST_F(ActionQueues, AFlowThatJoinsARunExtendsIt) {
  const auto first = Add("Reward", "first", true);
  Add("Offer", "next");
  queue.Execute();
  const auto joined = Flow("joined");
  joined->waits = true;
  // The unknown priority does no harm, as a joining flow's priority isn't looked up. "next" has to
  // wait for both flows of the run.
  queue.Execute("Unknown", joined);
  first->end.TrySetResult();
  EXPECT_EQ(Seen(), "first joined ");
  joined->end.TrySetResult();
  EXPECT_EQ(Seen(), "next ");
}

TEST_F(ActionQueues, NoFlowSurvivesAChangeOfScene) {
  const auto running = Add("Reward", "running", true);
  Add("Popup", "popup");
  Add("Offer", "offer");
  queue.Execute();
  queue.Suspend();
  Add("Popup", "blocked");
  // Suspends a second time, which finds the queue empty and drops nothing more.
  Enter("Core");
  Add("Offer", "misplaced");
  EXPECT_EQ(Seen(), "running -offer -popup -blocked -misplaced ");
  EXPECT_EQ(running->Completion().Status(), TaskStatus::Cancelled);
  EXPECT_THAT(context.log.Warnings(), Contains("[ActionQueue] running is CANCELLED!"));
}

TEST_F(ActionQueues, AFlowThatOutlastsItsSceneDoesNotStallTheNext) {
  const auto stubborn = Add("Reward", "stubborn", true);
  stubborn->heedsToken = false;
  queue.Execute();
  Enter("Meta");
  Add("Offer", "waiting");
  queue.Execute();
  stubborn->end.TrySetResult();
  // The first offer is started by the old loop as it resumes. This one shows that the queue was
  // also left open for LateTick.
  Add("Offer", "later");
  queue.LateTick();
  EXPECT_EQ(Seen(), "stubborn waiting later ");
}

TEST_F(ActionQueues, ACallFromAnotherThreadIsCarriedOutOnTheMainOne) {
  queue.Execute();
  std::thread([this] { Add("Offer", "stray"); }).join();
  // Still empty, because the stray call was only posted; the step of the frames below carries it
  // out.
  EXPECT_EQ(queue.ToString(), "EMPTY!");
  frames.Step();
  queue.LateTick();
  EXPECT_EQ(Seen(), "stray ");
  EXPECT_THAT(context.log.Errors(), ElementsAre("[ActionQueue] Enqueue stray is called out of the MainThread!"));
}

}  // namespace
}  // namespace framework
