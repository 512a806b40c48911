/*
 * The popup that asks for a rating, with a button for each answer and a toggle that makes a
 * refusal final.
 */
#pragma once

#include "kit/popup.h"

namespace engine {
class Toggle;
}

namespace rate_us {

// Declaring it is enough for a reference, and keeps the review manager out of this header.
struct AppReviewResult;

class RateUsPopup final : public kit::Popup {
 public:
  static void Describe(base::Describing<RateUsPopup>& type);

 private:
  void OnOpened() override;
  void OnClosing(bool isCloseButtonClicked) override;
  void Decline();
  void OnReviewed(const AppReviewResult& result);

  engine::Ref<engine::Button> notNowButton;
  engine::Ref<engine::Button> rateButton;
  engine::Ref<engine::Toggle> dontAskAgainToggle;
};

}  // namespace rate_us
