#pragma once

#include <functional>

#include "base/time.h"
#include "kit/popup.h"

namespace economy {
struct EndedPurchaseEvent;
}
namespace kit {
class TimeTag;
}

namespace offers {

// The base of the popups whose offer has an end. It counts down and closes then, has an info button, and tracks every
// close as one by the close button.
class TimedOfferPopup : public kit::Popup, public ui::IFullScreenPopup {
 public:
  static void Describe(base::Describing<TimedOfferPopup>& type);

 protected:
  virtual base::TimeSpan TimeLeft() const = 0;
  // The player may have been looking at the popup for a long time.
  virtual bool IsOnSale() const = 0;
  // Fills the views and wires the price buttons.
  virtual void Present() = 0;
  virtual base::OptionalText InfoTrackingDetails() const { return TrackingDetails(); }

  // A tap is tracked, and buys unless the player is offline or the offer is gone.
  void OnBuy(const engine::Ref<engine::Button>& priceButton, std::function<void()> buy);
  // Offline it shows the tooltip, and without the offer it closes.
  bool MayBuyAt(const engine::Button& priceButton);
  // One that has been shown to its end no longer keeps the popup open.
  void ForgetPurchase();
  void ShowUntilTheNextTap(const engine::Ref<engine::SceneObject>& hint);
  void ShowInfoButton(bool isShown);

 private:
  void OnOpened() final;
  void OnInfoButtonClicked();
  void OnPurchaseEnded(const economy::EndedPurchaseEvent& ended);
  void OnTimeIsUp();

  engine::Ref<kit::TimeTag> timer;
  engine::OptionalRef<engine::Button> infoButton;
  engine::OptionalRef<engine::SceneObject> infoTooltip;
  // What is being bought as the time runs out is still shown to its end.
  int32_t purchases = 0;
};

}  // namespace offers
