/*
 * Lets tests play the event from the home screen: start with or without a team, leave, come back
 * later and open the popup. The starting calls and ComeBackAt return only once the button has
 * decided its state, so a test can look at it straight away.
 */
#pragma once

#include "features/bubblegum/bubblegum_button.h"
#include "features/bubblegum/bubblegum_popups.h"
#include "features/bubblegum/bubblegum_service.h"
#include "features/teams/testing/team_player.h"
#include "kit/home/home_screen.h"

namespace bubblegum {

// The start of a window.
inline const base::DateTime monday = base::DateTime::Utc(2025, 6, 2);

class GumPlayer : public teams::TeamPlayer {
 public:
  static BubblegumEventService& Event() { return Services::BubblegumEvent(); }

  static engine::Ref<BubblegumEventButtonController> Button() {
    const auto home = kit::HomeScreen::Current();
    // Null while there is no home screen, so whoever waits for the button has to check it on each
    // try.
    return home ? home->Find<BubblegumEventButtonController>(kit::HomePlace::Bubblegum) : nullptr;
  }

  void StartWithoutATeam(const std::vector<std::string>& lessons = {}) {
    StartWithAName(44, {.features = {"bubblegum"}, .lessons = lessons, .date = monday.AddHours(1)});
    WaitForTheButton();
  }

  void StartInATeam(base::Id team = teams::cupcakeCrew) {
    StartWithoutATeam();
    Join(team);
    Await("the event to start", [] { return Event().CanTakePart(); });
  }

  static void WaitForTheButton() {
    Await("the button's refresh", [] { return Button() && Button()->IsStateDecided(); });
  }

  // So many hours after the window has opened, and with everything uploaded.
  void ComeBackAt(double hours) {
    Leave();
    // The hours count from the opening of the window, not from the last visit: after a start at
    // hour 1, ComeBackAt(3) passes about two hours.
    PassTimeUntil(monday.AddHours(hours));
    Launch();
    WaitForTheButton();
  }

  void Leave() {
    Run(secondsToUpload);
    Quit();
  }

  static void OpenTheEvent() {
    Tap("BubblegumButton/Dish");
    WaitForPopup<BubblegumEventPopup>();
    Run(2);
  }

 private:
  static constexpr float secondsToUpload = 6;
};

}  // namespace bubblegum
