/*
 * Checks what reaches callbacks over simulated frames. Most tests hand out callbacks that append a
 * word to one shared string, so a single comparison at the end shows which ran, how often and in
 * what order. Frames pass when a test calls Step or Run, which leaves room to queue, lock or
 * destroy things in between.
 */
#include <thread>

#include "engine/core/time.h"
#include "engine/input/ui_events.h"
#include "engine/platform/app.h"
#include "engine/testing/finger.h"
#include "engine_support/scriptor/dispatcher.h"
#include "engine_support/scriptor/engine_proxy.h"
#include "engine_support/scriptor/event_system_controller.h"
#include "engine_support/scriptor/static_scriptor.h"
#include "engine_support/scriptor/timer_service.h"
#include "engine_support/testing/game_fixture.h"
#include "framework/testing/assertions.h"

namespace engine_support {
namespace {

using base::TimeSpan;
using testing::ElementsAre;
using testing::HasSubstr;

class Scriptors : public GameTest {
 protected:
  std::function<void()> Note(std::string text) {
    return [this, text] { trace += text; };
  }
  std::string trace;
};

TEST_F(Scriptors, BringFramesAndFocusUntilTheyAreDestroyedAndAgainAfterAReset) {
  StaticScriptor::GetInstance().LateUpdateSignal().AddListener(Note("late "));
  // Added after "late " but expected before it: the order comes from the phases of the frame, not
  // from the order of subscription.
  StaticScriptor::GetInstance().UpdateSignal().AddListener(Note("update "));
  Services::BelgorProxy().EnteredBackground.AddListener(Note("background "));
  Step();
  engine::App::SetFocus(false);
  engine::SceneObject::FindNamed("StaticObject")->DestroyNow();
  // The old handle is still kept after the object is destroyed, so this listener joins a host that
  // no longer emits. Only ResetStatics makes the next GetInstance build a new one.
  StaticScriptor::GetInstance().UpdateSignal().AddListener(Note("never "));
  EXPECT_FALSE(StaticScriptor::GetInstance().StartCoroutine(base::Until([] { return false; })));
  StaticScriptor::ResetStatics();
  StaticScriptor::GetInstance().UpdateSignal().AddListener(Note("again"));
  Step();
  EXPECT_EQ(trace, "update late background again");
}

TEST_F(Scriptors, TheDispatcherRunsEverythingInOneFrameAndStartsAfreshAfterARestart) {
  Dispatcher::Initialize();
  // The thread is joined before the frame, so all its actions are waiting when Step begins. "b" is
  // queued from inside a running action and thus lands behind "a", yet still in the same frame.
  // The throwing action between them is logged and stops neither.
  std::thread([this] {
    Dispatcher::Invoke([this] { Dispatcher::Invoke(Note("b")); });
    Dispatcher::Invoke([] { throw base::Error("boom"); });
    Dispatcher::Invoke(Note("a"));
  }).join();
  engine::SceneObject::Create("Second")->Add<Dispatcher>();
  Step();
  EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("boom")));
  EXPECT_FALSE(engine::SceneObject::FindNamed("Second"));

  // "old" is still waiting when its dispatcher is destroyed, and "stale" arrives while there is
  // none. Neither may run once a new dispatcher starts.
  Dispatcher::Invoke(Note("old"));
  Dispatcher::Instance()->Owner().DestroyNow();
  Dispatcher::Invoke(Note("stale"));
  Dispatcher::Initialize();
  Dispatcher::Invoke(Note("new"));
  Step();
  EXPECT_EQ(trace, "abnew");
}

TEST_F(Scriptors, InputIsLockedWhileAnyLockIsHeld) {
  Build("Events world +EventSystemController");
  Build("Second world +EventSystemController");
  EventSystemController::Lock("a");
  EventSystemController::Lock("b");
  EventSystemController::Unlock("a");
  // Two locks less one unlock leave one, so the next frame must switch input off again although it
  // is turned on here.
  engine::UiEvents::SetOn(true);
  Step();
  EXPECT_FALSE(engine::UiEvents::IsOn());
  EventSystemController::Reboot("scene");
  // Reboot has already brought the count to 0, so this late unlock takes it to -1. That gives the
  // warning but must not block input.
  EventSystemController::Unlock("b");
  EXPECT_TRUE(engine::UiEvents::IsOn());
  EXPECT_THAT(TakeWarnings(), ElementsAre("[EventSystem] Counter < 0! (-1)"));

  EventSystemLocker locker("intro");
  locker.WithTimescale(1.5f);
  Step();
  engine::Finger::Tap({5, 5});
  // A second tap must not multiply the factor again: the scale stays 1.5 and does not become 2.25.
  engine::Finger::Tap({5, 5});
  EXPECT_EQ(engine::Time::Scale(), 1.5f);
  locker.Dispose();
  EXPECT_EQ(engine::Time::Scale(), 1);
  EXPECT_TRUE(engine::UiEvents::IsOn());
}

TEST_F(Scriptors, TimersFireOnceAtTheirTime) {
  TimerService timers(Services::TimeProvider());
  timers.SetTimer("a", timers.Now(), Note("past "));
  timers.SetTimer("a", timers.Now().AddSeconds(1), Note("extended "));
  // The name is taken by the timer above, so this one is refused with a warning, even though its
  // time has come.
  timers.SetTimer("a", timers.Now(), Note("never "));
  // 1 s + 2 s puts "a" at 3 s, behind "b" at 2 s. Both lie within the 3.1 s run below.
  timers.ExtendTimer("a", TimeSpan::FromSeconds(2));
  timers.SetTimer("b", timers.Now().AddSeconds(2), Note("b "));
  timers.SetTimer("c", timers.Now().AddSeconds(1), Note("never "));
  timers.SetTimer("d", timers.Now().AddDays(1), Note("early"));
  timers.ExpireTimer("c", false);
  timers.ExpireTimer("c", true);
  Run(3.1f);
  timers.ExpireAll(true);
  EXPECT_EQ(trace, "past b extended early");
  EXPECT_THAT(TakeWarnings(), ElementsAre("Timer with name 'a' already exists.", "No timer found with name 'c'."));
}

// The name is given up before the callback runs, so an exception from it cannot keep "a" occupied.
TEST_F(Scriptors, ATimerWhoseCallbackFailsFreesItsName) {
  TimerService timers(Services::TimeProvider());
  timers.SetTimer("a", timers.Now().AddSeconds(0.1), [] { throw base::Error("boom"); });
  Run(0.2f);
  timers.SetTimer("a", timers.Now(), Note("again"));
  EXPECT_EQ(trace, "again");
  EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("boom")));
}

}  // namespace
}  // namespace engine_support
