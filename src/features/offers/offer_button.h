#pragma once

#include "kit/home_button.h"

namespace offers {

// The base of the home buttons that open an offer only while the shop can be reached.
// Field: `trackingButtonName`.
class OfferButton : public kit::HomeButton {
 public:
  static void Describe(base::Describing<OfferButton>& type);

 protected:
  virtual void OpenPopup() = 0;

 private:
  void OnPressed() final;
  base::OptionalText TrackingDetails() const final;

  std::string trackingButtonName;
};

}  // namespace offers
