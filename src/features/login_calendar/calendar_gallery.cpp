/*
 * Sets up the login calendar's popups as gallery scenes. ComeOn plays through a list of calendar
 * days to leave a known history, and the scene then opens the popup that it wants to show.
 */
#include "app/testing/scripted_player.h"
#include "engine/animation/animator.h"
#include "engine/testing/gallery.h"
#include "features/login_calendar/calendar_service.h"
#include "features/login_calendar/daily_login_popup.h"

namespace login_calendar {
namespace {

class Visitor : public app::ScriptedPlayer {
 public:
  // Day 1 is claimed at the start, and these days after it. The last is today, and is still to be claimed.
  void ComeOn(std::vector<int> days) {
    StartAtHome(6, {.features = {"login_calendar"}});
    WaitForPopup<DailyLoginPopup>()->Close();
    WaitForNoPopup();
    for (const int day : days) {
      // Claims the day of the step before, so the last day in the list stays open.
      if (Calendar().IsTodayRewardReady()) Calendar().ClaimDailyRewards();
      // From day 1, a list of 3 and 4 passes two days and then one, which leaves day 2 missed.
      PassTime(base::TimeSpan::FromDays(day - Calendar().CurrentDayOrdinal()));
      Calendar().MarkAsLoggedIn();
    }
  }

  static DailyLoginCalendarService& Calendar() { return Services::LoginCalendar(); }
};

GALLERY(Visitor, login_calendar) {
  ComeOn({3, 4});
  Calendar().ClaimDailyRewards();
  DailyLoginPopup::Open()->CloseStreakPanel();
}

GALLERY(Visitor, login_calendar_to_claim) {
  ComeOn({2, 3, 4});
  Settings::LoginCalendar().enableStreakCounter = false;
  DailyLoginPopup::Open();
}

GALLERY(Visitor, login_calendar_streak) {
  ComeOn({2, 3, 4});
  const auto popup = DailyLoginPopup::Open(3);
  Run(1.5f);
  // Stops the animation 1.5 seconds in, so the panel holds still.
  popup->Owner().Find("StreakPanel")->Get<engine::Animator>()->SetSpeed(0);
}

GALLERY(Visitor, login_calendar_gift) {
  ComeOn({});
  GiftClaimedPopup::Open({rules::ItemType::Undo, 2});
}

}  // namespace
}  // namespace login_calendar
