// Reminders in the middle of ordinary play.

#include "player_data/settings/ftue_settings.h"
#include "tutorials/core_tutorial.h"

namespace tutorials {
namespace {

using base::Routine;
using engine_support::WaitForEvent;
using MissedHold = rules::MissedOpportunityToUseHoldSlotEvent;
using MissedPlay = rules::MissedOpportunityToPlayCardEvent;

// Serves for missed holds as well as for draws made with a card in the slot.
constexpr int countToRemind = 5;

// In the early levels the first miss is enough.
int MissesToRemind() {
  // The limit itself still counts as early: with a setting of 8, level 8 reminds after 1 miss and
  // level 9 after 5.
  const bool isEarly =
      Services::CurrentLevelProgression().LevelOrdinal() <= Settings::Ftue().HoldSlotMissTutorialLevelOnFirst;
  return isEarly ? 1 : countToRemind;
}

// Shows no text of its own in Flow, and only runs the shared wait for the win.
class ContextualCoreTutorialHolder final : public CoreTutorial {
  Routine Flow() override {
    co_yield WaitForTheGameToStart();
    co_yield WaitForTheWinWithUndoContextualChecks();
  }
};

// Follows five misses and then ends. An early level reminds at the first and the fifth, a later
// one only at the fifth, where both conditions below meet.
class HoldSlotMissTutorial final : public CoreTutorial {
  Routine Flow() override {
    const int missesToRemind = MissesToRemind();
    for (int misses = 1; misses <= countToRemind; ++misses) {
      co_yield WaitForEvent<MissedHold>();
      if (misses != missesToRemind && misses != countToRemind) continue;
      co_yield Say("Tutorials.Gameplay.MissedHoldSlot", NextToHost).UntilRead();
    }
  }
};

// Each pass waits for one of four events, updates the counts and shows one reminder at the most,
// the hold slot's before the other. Each kind stops after maxReminders.
class UndoAndHoldSlotContextualTutorial final : public CoreTutorial {
  static constexpr int maxReminders = 3;

  Routine Flow() override {
    if (!Services::Ftue().HasSeenUndoContextualTutorial()) co_yield IntroduceUndo();
    const int holdSlotCountToRemind = MissesToRemind();
    while (true) {
      co_yield WaitForMissedOpportunities();
      // The reminder sets its count back to 0, so the next one needs the full number of misses
      // again.
      if (holdSlotReminders < maxReminders && holdSlotCount == holdSlotCountToRemind) {
        co_yield RemindMissedHoldSlot();
      } else if (unHoldReminders < maxReminders && unHoldCount == countToRemind) {
        co_yield RemindClearHoldSlot();
      }
    }
  }

  // One draw may count in several ways.
  Routine WaitForMissedOpportunities() {
    // Shared, so that the messages can still be read once WaitForAny has ended. More than one may
    // be filled by then.
    const auto missedPlay = std::make_shared<WaitForEvent<MissedPlay>>();
    const auto missedHold = std::make_shared<WaitForEvent<MissedHold>>();
    const auto unHeld = std::make_shared<WaitForEvent<rules::CardUnHeldEvent>>();
    const auto drawnWhileHolding = std::make_shared<WaitForEvent<rules::CardDrawnEvent>>(
        [this](const rules::CardDrawnEvent&) { return !Simulator().HoldSlot().IsEmpty(); });
    co_yield engine_support::WaitForAny(missedPlay, missedHold, drawnWhileHolding, unHeld);
    hasMissedAPlay = missedPlay->Message.has_value();
    if (missedHold->Message) ++holdSlotCount;
    if (drawnWhileHolding->Message) ++unHoldCount;
    // Comes last, so that taking the card back also wipes out a draw counted just above.
    if (unHeld->Message) unHoldCount = 0;
  }

  // The first event decides the text, with a missed play before a missed hold. The free undos are
  // given in every case.
  Routine IntroduceUndo() {
    co_yield WaitForMissedOpportunities();
    GiveFreeUndos();
    if (hasMissedAPlay) {
      // Here a missed hold from the same wait stays counted.
      co_yield Say("Tutorials.Gameplay.Undo", NextToHostRight).UntilRead();
    } else if (std::exchange(holdSlotCount, 0) > 0) {
      // This text already answers the miss. If it stayed counted in an early level, where 1 is
      // enough, a mere un-hold could bring the reminder next.
      co_yield Say("Tutorials.Gameplay.MissedHoldSlot2", NextToHostRight).UntilRead();
    }
  }

  Routine RemindMissedHoldSlot() {
    holdSlotCount = 0;
    ++holdSlotReminders;
    return Say("Tutorials.Gameplay.MissedHoldSlot", NextToHostRight).UntilRead();
  }

  Routine RemindClearHoldSlot() {
    unHoldCount = 0;
    // Counts first, then picks: reminders 1 and 3 use the first text, reminder 2 the second.
    const std::string_view key = ++unHoldReminders % 2 == 1 ? "Tutorials.Gameplay.HoldSlot.RememberEmptyHoldSlot"
                                                            : "Tutorials.Gameplay.HoldSlot.EmptyHoldSlot";
    return Say(key, NextToHostRight).WithConfirm().UntilRead();
  }

  bool hasMissedAPlay = false;
  // Since the last reminder of their kind: missed holds, and draws with a card in the slot.
  int holdSlotCount = 0;
  // Also starts over whenever a held card leaves the slot.
  int unHoldCount = 0;
  int holdSlotReminders = 0;
  int unHoldReminders = 0;
};

const Lesson<ContextualCoreTutorialHolder> holder;
const Lesson<HoldSlotMissTutorial> holdSlotMiss;
const Lesson<UndoAndHoldSlotContextualTutorial> undoAndHoldSlot;

}  // namespace
}  // namespace tutorials
