/*
 * Turns a scene change or a regained window focus into a daily login, and queues the calendar
 * popup for home. Both events lead to LogIn, which marks the day with the service and queues a
 * flow; when that flow's turn comes, OpenIfReady checks the reward again. The isEnqueued flag
 * spans the time between the two, so only one flow waits at once.
 */
#include "contracts/scenes/application_events.h"
#include "contracts/scenes/ostrel_scene.h"
#include "features/login_calendar/calendar_service.h"
#include "features/login_calendar/daily_login_popup.h"
#include "framework/context/registration.h"
#include "kit/flows.h"

namespace login_calendar {

// Logs the player in whenever they come home or back to the window, and opens the calendar if a reward is ready.
class DailyLoginFlow final : public virtual base::Object {
 public:
  DailyLoginFlow(DailyLoginCalendarService& calendar, framework::IEventBus& bus)
      : calendar(calendar),
        arrivals(bus.Listen<scenes::SceneChangedEvent>([this] { LogIn(); })),
        returns(bus.Listen<&DailyLoginFlow::OnFocus>(this)) {}

 private:
  void OnFocus(const scenes::ApplicationFocusEvent& event) {
    if (event.Focus) LogIn();
  }

  void LogIn() {
    if (!kit::IsAtHome() || !calendar.IsFeatureAvailable()) return;
    // Read before the login is marked, so the popup can set the old count beside the new one.
    const int32_t streak = calendar.StreakCounter();
    // The flag is touched only if the login counted, thanks to the short circuit.
    if (!calendar.MarkAsLoggedIn() || std::exchange(isEnqueued, true)) return;
    // One that has stood open shows an earlier day.
    if (const auto stale = ui::PopupManager::Instance().Find<DailyLoginPopup>()) stale->Close();
    kit::QueueAtHome("DailyLogin", [this, streak] {
      return std::make_shared<kit::PopupFlow>([this, streak] { return OpenIfReady(streak); });
    });
  }

  engine::Ref<ui::OstrelPopupController> OpenIfReady(int32_t streakBeforeLoggedIn) {
    // Cleared before the check, so a later login can queue again even if nothing opens now.
    isEnqueued = false;
    if (!calendar.IsTodayRewardReady()) return {};
    return DailyLoginPopup::Open(streakBeforeLoggedIn);
  }

  DailyLoginCalendarService& calendar;
  base::Subscription arrivals;
  base::Subscription returns;
  bool isEnqueued = false;
};

namespace {

const framework::ServiceGroup services("login_calendar", [](framework::Registration& game) {
  auto& calendar = game.Add<IDailyLoginCalendarService, DailyLoginCalendarService>(
      game.Saved<DailyLoginCalendarUserData>(), game.Saved<DailyLoginCalendarLastDays>(), Settings::LoginCalendar(),
      game.Get<base::ITimeProvider>());
  game.Add<DailyLoginFlow>(calendar, game.bus);
});

}  // namespace
}  // namespace login_calendar
