/*
 * Checks the order in which the machine calls its phases. Each Witness writes its calls into one
 * shared list, which the tests compare at the end.
 */
#include "kit/phases.h"

#include <gmock/gmock.h>

namespace kit {
namespace {

using testing::ElementsAre;

struct Witness : IPhase {
  Witness(std::string name, std::vector<std::string>& calls) : name(std::move(name)), calls(calls) {}

  void Begin() override {
    calls.push_back(name + " begins");
    // Lets a test act in the middle of Begin, after the call has been written down.
    if (inBegin) inBegin();
  }
  void End() override { calls.push_back(name + " ends"); }
  void Update() override { calls.push_back(name + " updates"); }

  std::string name;
  std::vector<std::string>& calls;
  std::function<void()> inBegin;
};

struct KitPhases : testing::Test {
  std::vector<std::string> calls;
  Phases phases;
  Witness locked{"locked", calls};
  Witness open{"open", calls};
};

TEST_F(KitPhases, APhaseThatMovesOnAsItBeginsIsEndedAtOnce) {
  // Reaches the initial phase, which does nothing, so the list stays empty.
  phases.Update();
  locked.inBegin = [&] {
    EXPECT_TRUE(phases.IsIn(locked));
    phases.Begin(open);
  };
  phases.Begin(locked);
  // By now `open` is current through the nested call, so this adds nothing.
  phases.Begin(open);
  phases.Update();
  EXPECT_THAT(calls, ElementsAre("locked begins", "locked ends", "open begins", "open updates"));
}

TEST_F(KitPhases, AWaitEndsInTheUpdateInWhichItsConditionHolds) {
  int updates = 0;
  // The condition is asked once in each update, so the third one makes it true.
  WaitUntilPhase wait([&] { return ++updates == 3; }, phases, open);
  phases.Begin(wait);
  phases.Update();
  phases.Update();
  EXPECT_TRUE(phases.IsIn(wait));
  phases.Update();
  // The waiting phase is no Witness and leaves no entry. The new phase begins in that update but
  // isn't updated in it.
  EXPECT_THAT(calls, ElementsAre("open begins"));
}

}  // namespace
}  // namespace kit
