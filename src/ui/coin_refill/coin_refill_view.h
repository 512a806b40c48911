#pragma once

#include <functional>

#include "base/enum.h"
#include "base/time.h"
#include "engine/core/component.h"

namespace engine {
class Label;
}
namespace rewards {
class ICoinRefillService;
}

namespace ui {

class OstrelButton;

ENUM(CoinRefillLocKey, CoinCount = 0, CoinCap = 1, RemainingTime = 2);

// Writes one figure of the coin refill into the label of its node: `+CoinRefillLocalization coinRefillKey=CoinCap`.
class CoinRefillLocalization : public engine::Component {
 public:
  static void Describe(base::Describing<CoinRefillLocalization>& type);

  // Without it, the registered service is asked.
  void Init(rewards::ICoinRefillService& service) { coinRefill = &service; }
  CoinRefillLocKey CoinRefillKey() const;
  void SetCoinRefillKey(CoinRefillLocKey key);
  void UpdateText();

 private:
  void OnCreated() override { UpdateText(); }
  void OnStarted() override { UpdateText(); }

  std::string coinRefillKey = "CoinCount";
  engine::Ref<engine::Label> label;
  rewards::ICoinRefillService* coinRefill = nullptr;
};

// Its timelines may call TriggerCoinSound and TriggerCoinHitSound.
class CoinRefillWidgetView : public engine::Component {
 public:
  static void Describe(base::Describing<CoinRefillWidgetView>& type);

  std::function<void()> OnButtonPressedAction;
  bool AudioEnabled = true;

  engine::Ref<OstrelButton> Button() const { return button; }
  void EnableButton();
  void DisableButton();

  void SetVisible(bool isVisible);
  void ShowTimer(bool isShown);
  void ShowWidgetIcon(base::TimeSpan remainingTime);
  void ShowAdsIcon(base::TimeSpan remainingTime);
  void UpdateLocalizations();

  void StartAnimation();
  // Their first frames show.
  void StopAnimation();
  void TriggerCoinSound();
  void TriggerCoinHitSound();

 private:
  void OnEnabled() override;
  void OnDisabled() override { press.Dispose(); }
  void ShowReadyToCollect(bool isReady);

  engine::Ref<engine::SceneObject> timer;
  engine::Ref<engine::SceneObject> adsIcon;
  engine::Ref<engine::SceneObject> widgetIcon;
  engine::Ref<engine::SceneObject> coinCounter;
  engine::Ref<engine::SceneObject> coinCapNumber;
  engine::Ref<engine::SceneObject> collectLabel;
  engine::Ref<engine::SceneObject> readyToCollectGfx;
  engine::Ref<OstrelButton> button;
  base::Subscription press;
};

}  // namespace ui
