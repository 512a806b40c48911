#pragma once

#include <string>

#include "features/shop/testing/shopper.h"

namespace offers {

// Noon of that day of the fortnight, which counts on beyond 14.
inline base::DateTime Day(int32_t day) {
  return base::DateTime::Utc(2026, 1, 4, 12).AddDays(day);
}

// Lets those that open by themselves come up, and closes them.
void CloseTheOffers();
// By its button: "Bazaar" for BazaarButton.
void OpenOffer(const std::string& name);
bool SeesButtonOf(const std::string& name);
// Leaves the home screen and comes back, without a level in between.
void ComeHomeAgain();
// The same, and closes what opens by itself, up to the popup with that title. False if that doesn't come.
bool ComeHomeAndMeet(std::string_view title);

template <class Player>
class OfferVisit : public Player {
 public:
  void ArriveAtHome(int32_t level, int32_t day, std::vector<std::string> activities = {}) {
    this->StartAtHome(level, {.features = {"offers"}, .activities = activities, .date = Day(day), .coins = 1000});
    shop::WaitForTheStore();
    CloseTheOffers();
  }
};

}  // namespace offers
