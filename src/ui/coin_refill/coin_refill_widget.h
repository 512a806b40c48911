#pragma once

#include <vector>

#include "ui/popups/internet_dependent.h"

namespace engine {
class Camera;
}

namespace ui {

class CoinRefillWidgetView;
class IAdsButton;
class OstrelButton;

// Shows the free coins as they gather, and hands them out. Template: `coin_refill_widget`.
// Clips may call RefreshCoins and CheckFullStatus.
class CoinRefillWidget : public InternetDependentController {
 public:
  static void Describe(base::Describing<CoinRefillWidget>& type);

  engine::Ref<OstrelButton> Button() const;
  void EnableButtonInteraction();
  void DisableButtonInteraction();
  bool AdsEnabled() const { return adsEnabled; }
  void SetAdsEnabled(bool isEnabled);

  void RefreshCoins();
  void CheckFullStatus();

 private:
  void OnEnabled() override;
  void OnDisabled() override;
  void OnUpdate(float seconds) override;

  void ListenToAds();
  void UpdateStatus();
  void UpdateAdsButton();
  void ShowWidgetIcon();
  void OnButtonPressed();
  base::Routine Collect();
  void OnCoinsRefilled();
  void OnFull();
  void OnAdRewarded();

  engine::Ref<CoinRefillWidgetView> view;
  engine::OptionalRef<IAdsButton> adsButtonController;
  engine::OptionalRef<engine::Camera> uiCamera;
  bool adsEnabled = true;
  std::vector<base::Subscription> whileEnabled;
};

}  // namespace ui
