#include "board/mat/event_stalling.h"

#include <gmock/gmock.h>

#include "framework/testing/test_context.h"

namespace board {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

class EventStallingTest : public testing::Test {
 protected:
  void Publish(int event) { stalling.SimulatorBus().Publish(event); }

  framework::TestContext app;
  EventStalling stalling{app};
  std::vector<int> seen;
  base::Subscription view = app.Listen<int>([this](const int& event) { seen.push_back(event); });
};

TEST_F(EventStallingTest, ViewsWaitForTheLastHoldButTheRulesDoNot) {
  int seenByRules = 0;
  stalling.SimulatorBus().Subscribe<int>([&] { ++seenByRules; });
  Publish(1);
  base::Subscription outer = stalling.StartStallingSimulatorEvents();
  base::Subscription inner = stalling.StartStallingSimulatorEvents();
  Publish(2);
  Publish(3);
  inner.Dispose();
  inner.Dispose();
  EXPECT_THAT(seen, ElementsAre(1));
  EXPECT_EQ(seenByRules, 3);
  outer.Dispose();
  EXPECT_THAT(seen, ElementsAre(1, 2, 3));
}

TEST_F(EventStallingTest, AMoveAndAnUndoRunTheirActionAndThenReleaseAll) {
  for (const bool isUndo : {false, true}) {
    const base::Subscription hold = stalling.StartStallingSimulatorEvents();
    stalling.SetStallingEventActions([&] { seen.push_back(-1); }, [&] { seen.push_back(-2); });
    Publish(1);
    isUndo ? stalling.UndoStallingEvent() : stalling.FastForwardStallingEvent();
    stalling.FastForwardStallingEvent();
  }
  EXPECT_THAT(seen, ElementsAre(-1, 1, -2, 1));
}

TEST_F(EventStallingTest, AMoveAndAnUndoRunTheirActionOnEachShowOfAChain) {
  base::Subscription show;
  const auto next = app.Listen<int>([&] {
    show = stalling.StartStallingSimulatorEvents();
    stalling.SetStallingEventActions([&] { seen.push_back(-1); }, [&] { seen.push_back(-2); });
  });
  for (const auto end : {&EventStalling::FastForwardStallingEvent, &EventStalling::UndoStallingEvent}) {
    for (const int event : {1, 2, 3}) Publish(event);
    (stalling.*end)();
    EXPECT_FALSE(stalling.IsEventStallingActivated());
  }
  EXPECT_THAT(seen, ElementsAre(1, -1, 2, -1, 3, -1, 1, -2, 2, -2, 3, -2));
}

TEST_F(EventStallingTest, AHandleThatWasOverruledLeavesTheNextShowAlone) {
  base::Subscription overruled = stalling.StartStallingSimulatorEvents();
  stalling.FastForwardStallingEvent();
  const base::Subscription next = stalling.StartStallingSimulatorEvents();
  stalling.SetStallingEventActions([&] { seen.push_back(-1); }, {});
  Publish(1);
  overruled.Dispose();
  EXPECT_THAT(seen, IsEmpty());
  stalling.FastForwardStallingEvent();
  EXPECT_THAT(seen, ElementsAre(-1, 1));
}

TEST_F(EventStallingTest, NothingIsDeliveredToABoardThatGoes) {
  base::Subscription hold = stalling.StartStallingSimulatorEvents();
  Publish(1);
  stalling.Close();
  hold.Dispose();
  EXPECT_THAT(seen, IsEmpty());
}

}  // namespace
}  // namespace board
