/*
 * Answers no to each question about the calendar's state, and throws if asked for rewards or
 * ordinals, so callers must check availability first.
 */
#pragma once

#include "base/errors.h"
#include "features/login_calendar/calendar_service.h"

namespace login_calendar {

// For a tool: a calendar that is never available.
class MockedDailyLoginCalendarService final : public IDailyLoginCalendarService, public framework::StartingService {
 public:
  bool IsFeatureAvailable() const override { return false; }
  bool IsStreakCounterEnabled() const override { return false; }
  bool HasActiveCalendarCycle() const override { return false; }
  bool IsTodayRewardReady() const override { return false; }
  // Answers true although nothing is recorded.
  bool MarkAsLoggedIn() override { return true; }
  std::vector<rules::InventoryItem> Rewards() const override { Refuse(); }
  TrackingOrdinals GetTrackingOrdinals() const override { Refuse(); }

 private:
  base::Routine Start() override { co_return; }
  // Marked as never returning, so the callers above need no return value.
  [[noreturn]] static void Refuse() { throw base::NotImplementedError("The mock calendar has no week."); }
};

}  // namespace login_calendar
