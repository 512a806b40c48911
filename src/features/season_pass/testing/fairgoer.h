/*
 * Adds the steps of a season visit to a test's player class: joining on a fixed date, opening the
 * track and coming back a week later.
 */
#pragma once

#include "features/season_pass/screens/explaining_popups.h"
#include "features/season_pass/screens/season_pass_popup.h"
#include "features/season_pass/season_pass_service.h"
#include "features/shop/testing/shopper.h"

namespace season_pass {

// The Tuesday of a week without a skin, whose card back is the first of the four.
inline const base::DateTime plainTuesday = base::DateTime::Utc(2026, 1, 6, 12);

// The base depends on the template parameter, so its members are found only through this-> or
// Player::.
template <class Player>
class FairVisit : public Player {
 public:
  static SeasonPassService& Pass() { return Services::SeasonPass(); }
  static SeasonPassSeason Season() { return Pass().CurrentSeason(); }

  // Ends at home, past the intro.
  void Join(int32_t points = 0, bool hasThePass = false) {
    this->StartAtHome(42, {.features = features, .date = plainTuesday, .coins = 50'000});
    Player::Tap("SeasonIntroPopup/CloseButton");
    Player::WaitForNoPopup();
    shop::WaitForTheStore();
    // The ticket comes before the points, so that they are all won with the pass, which the bank
    // requires.
    if (hasThePass) Player::Give(rules::ItemType::SeasonPassPremiumTicket, 1);
    for (int32_t point = 0; point < points; ++point) Pass().AddPoints(1);
  }

  static engine::Ref<SeasonPassPopup> OpenTheTrack() {
    Player::Tap("SeasonPassButton/Dish");
    const auto popup = Player::template WaitForPopup<SeasonPassPopup>();
    Player::Run(0.7f);
    return popup;
  }

  void ComeBackNextWeek() {
    this->Quit();
    this->PassTime(base::TimeSpan::FromDays(7));
    this->Launch();
  }

  // Join reads the list, so a test that wants other features must replace it before joining.
  std::vector<std::string> features{"season_pass", "stake", "crown_cards"};
};

}  // namespace season_pass
