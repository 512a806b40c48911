#include <gmock/gmock.h>

#include <thread>

#include "engine/core/frames.h"
#include "engine/core/loop.h"
#include "engine/core/time.h"
#include "engine/testing/engine_fixture.h"

namespace engine {
namespace {

using ::testing::ElementsAre;
using ::testing::HasSubstr;

struct Host : Component {};

class Routines : public EngineTest {
 protected:
  // Notes the frame before the first wait and after each.
  base::Routine Through(std::vector<base::Yield> waits) {
    frames.push_back(Time::Frame());
    for (const base::Yield& wait : waits) {
      co_yield wait;
      frames.push_back(Time::Frame());
    }
  }

  Ref<Host> host = SceneObject::Create("Host")->Add<Host>();
  std::vector<int64_t> frames;
};

base::Routine EndsAtOnce() {
  co_return;
}

base::Routine Takes(int frames, bool fails = false) {
  for (int i = 0; i < frames; ++i) co_yield base::nextFrame;
  if (fails) throw base::Error("gave up");
}

TEST_F(Routines, EachWaitTakesItsFrames) {
  const RoutineHandle routine = host->Start(
      Through({Wait::Frame(), Wait::Seconds(0), Wait::Seconds(0.5f), Wait::EndOfFrame(), EndsAtOnce(), Takes(2),
               Wait::Until([] { return Time::Frame() == 40; }), Wait::For(StartRoutine(Takes(50))), Frames::Delay(1)}));
  EXPECT_THAT(frames, ElementsAre(0));
  Run(2);
  EXPECT_THAT(frames, ElementsAre(0, 1, 2, 32, 32, 33, 35, 40, 50, 60));
  EXPECT_FALSE(routine.IsRunning());
}

TEST_F(Routines, ScaledWaitsStandStillAtScaleZeroAndRealOnesDoNot) {
  Time::SetScale(0);
  const base::Task<> scaled = Frames::Delay(0.1f);
  const base::Task<> real = Frames::RealDelay(0.1f);
  Run(1);
  EXPECT_TRUE(real.IsDone());
  EXPECT_FALSE(scaled.IsDone());
}

TEST_F(Routines, DeactivatingTheHostEndsThemButDisablingDoesNot) {
  const RoutineHandle routine = host->Start(Takes(100));
  host->SetEnabled(false);
  EXPECT_TRUE(routine.IsRunning());
  host->Owner().SetActive(false);
  EXPECT_FALSE(routine.IsRunning());
  EXPECT_FALSE(host->Start(Takes(1)));
  EXPECT_THAT(TakeWarnings(), ElementsAre(HasSubstr("inactive")));
}

base::Routine DestroyHost(Ref<Host> host, std::vector<std::string>* steps) {
  const std::string local(100, 'x');
  co_yield base::nextFrame;
  host->Owner().DestroyNow();
  steps->push_back(local.substr(0, 1));
  co_yield base::nextFrame;
  steps->push_back("too far");
}

TEST_F(Routines, AStepThatDestroysItsHostRunsToItsNextWait) {
  std::vector<std::string> steps;
  host->Start(DestroyHost(host, &steps));
  Step(5);
  EXPECT_THAT(steps, ElementsAre("x"));
}

TEST_F(Routines, WhoWaitsForAFailingRoutineDoesNotGoOn) {
  const RoutineHandle waiting = host->Start(Through({Wait::For(host->Start(Takes(2, true)))}));
  Step(5);
  EXPECT_THAT(frames, ElementsAre(0));
  EXPECT_FALSE(waiting.IsRunning());
  EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("gave up")));
}

TEST_F(Routines, WhoWaitsForTheirEndGoesOnAfterAFailure) {
  host->Start(Through({UntilEnded({host->Start(Takes(2, true)), host->Start(Takes(4))})}));
  Step(5);
  EXPECT_THAT(frames, ElementsAre(0, 4));
  EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("gave up")));
}

TEST_F(Routines, ATaskWaitEndsWithItsTokenOrWithTheErrorOfItsCondition) {
  const base::Task<> delay = Frames::Delay(10, host->Life());
  const base::Task<> failing = Frames::Until([] { return Time::Frame() < 1 ? false : throw base::Error("no"); });
  EXPECT_TRUE(Frames::Until([] { return true; }).IsDone());
  host->Owner().DestroyNow();
  EXPECT_EQ(delay.Status(), base::TaskStatus::Cancelled);
  Step();
  EXPECT_EQ(base::MessageOf(failing.Error()), "no");
}

TEST_F(Routines, WhatIsPostedFromAnyThreadRunsInOneFrameOnTheMainThread) {
  bool onMainThread = false;
  std::thread([&] {
    Loop::Post([] { throw base::Error("skipped"); });
    Loop::Post([&] { Loop::Post([&] { onMainThread = Loop::IsMainThread(); }); });
  }).join();
  Step();
  EXPECT_TRUE(onMainThread);
  EXPECT_EQ(TakeErrors().size(), 1u);
}

}  // namespace
}  // namespace engine
