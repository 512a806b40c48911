/*
 * Runs the rating popup and turns what the player does into a state saved by the service.
 * Declining saves at once, while rating waits for the review's result and then closes the popup.
 */
#include "features/rate_us/rate_us_popup.h"

#include "engine/core/registry.h"
#include "engine/widgets/button.h"
#include "features/rate_us/app_review_manager.h"
#include "features/rate_us/rate_us_service.h"
#include "framework/logging.h"

namespace rate_us {

DESCRIBE(RateUsPopup) {
  type.From<kit::Popup>().FIELD(notNowButton).FIELD(rateButton).FIELD(dontAskAgainToggle);
}
COMPONENT(RateUsPopup);

void RateUsPopup::OnOpened() {
  dontAskAgainToggle->Set(false, false);
  CloseOnClick(notNowButton, [this] { Decline(); });
  // The result may come when the popup has already gone, so the reference is tested before it is
  // used.
  OnClick(rateButton, [self = engine::Ref(this)] {
    AppReviewManager::RequestReview([self](const AppReviewResult& result) {
      if (self) self->OnReviewed(result);
    });
  });
}

void RateUsPopup::OnClosing(bool isCloseButtonClicked) {
  // Other ways of closing save nothing here, so that a state set just before the close isn't
  // overwritten.
  if (isCloseButtonClicked) Decline();
}

void RateUsPopup::Decline() {
  Services::RateUsService().SetState(dontAskAgainToggle->IsOn() ? RateUsState::DontAskAgain : RateUsState::NotNow);
}

void RateUsPopup::OnReviewed(const AppReviewResult& result) {
  if (result.Success) {
    framework::ConsoleLog::Info("In-app review completed successfully.");
    Services::RateUsService().SetState(RateUsState::Rated);
  } else {
    // The state stays as it was, so a failed review doesn't count as an answer. The popup closes
    // all the same.
    framework::ConsoleLog::Error("In-app review failed. Error: " + result.Error);
  }
  Close();
}

}  // namespace rate_us
