#include "ui/coin_refill/coin_refill_view.h"

#include "contracts/audio/audio_event_id.h"
#include "contracts/rewards/coin_refill_service.h"
#include "engine/animation/timeline.h"
#include "engine/core/registry.h"
#include "engine/widgets/label.h"
#include "framework/logging.h"
#include "ui/controls/ostrel_button.h"
#include "ui/formatting/item_format.h"
#include "ui/formatting/time_format.h"
#include "ui/helpers/entiva_utils.h"

namespace ui {

using namespace engine;
using base::TimeSpan;

DESCRIBE(CoinRefillLocalization) {
  type.FIELD(coinRefillKey).FIELD(label);
}
COMPONENT(CoinRefillLocalization);

CoinRefillLocKey CoinRefillLocalization::CoinRefillKey() const {
  const auto key = base::Parse<CoinRefillLocKey>(coinRefillKey);
  if (!key) framework::Log::Warning("No key '" + coinRefillKey + "' in coin refill localization enum.");
  return key.value_or(CoinRefillLocKey::CoinCount);
}

void CoinRefillLocalization::SetCoinRefillKey(CoinRefillLocKey key) {
  coinRefillKey = base::TextOf(key);
  UpdateText();
}

void CoinRefillLocalization::UpdateText() {
  const rewards::ICoinRefillService& service = coinRefill ? *coinRefill : Services::CoinRefillService();
  const CoinRefillLocKey key = CoinRefillKey();
  if (key == CoinRefillLocKey::RemainingTime) {
    return label->SetText(TimeSpanUtilities::LocalizeAsRemainingTime(service.RemainingTime()).Value);
  }
  const int32_t coins = key == CoinRefillLocKey::CoinCap ? service.CoinsCap() : service.Coins();
  label->SetText(LocalizationUtilities::CurrencyAmountToNumericString(coins));
}

DESCRIBE(CoinRefillWidgetView) {
  type.FIELD(timer).FIELD(adsIcon).FIELD(widgetIcon).FIELD(coinCounter).FIELD(coinCapNumber).FIELD(collectLabel);
  type.FIELD(readyToCollectGfx).FIELD(button);
}
COMPONENT(CoinRefillWidgetView)
    .Method<&CoinRefillWidgetView::TriggerCoinSound>("TriggerCoinSound")
    .Method<&CoinRefillWidgetView::TriggerCoinHitSound>("TriggerCoinHitSound");

void CoinRefillWidgetView::OnEnabled() {
  press = button->OnOstrelButtonClick.Subscribe([this] {
    if (OnButtonPressedAction) OnButtonPressedAction();
  });
  for (const auto& text : Owner().Below<CoinRefillLocalization>(Which::All)) text->Init(Services::CoinRefillService());
}

void CoinRefillWidgetView::EnableButton() {
  button->SetInteractable(true);
}

void CoinRefillWidgetView::DisableButton() {
  button->SetInteractable(false);
}

void CoinRefillWidgetView::SetVisible(bool isVisible) {
  CheckAndSetActive(&Owner(), isVisible);
}

void CoinRefillWidgetView::ShowTimer(bool isShown) {
  CheckAndSetActive(timer, isShown);
}

void CoinRefillWidgetView::ShowWidgetIcon(TimeSpan remainingTime) {
  CheckAndSetActive(adsIcon, false);
  CheckAndSetActive(widgetIcon, true);
  CheckAndSetActive(coinCounter, remainingTime > TimeSpan());
  ShowTimer(remainingTime > TimeSpan());
  ShowReadyToCollect(remainingTime == TimeSpan());
}

void CoinRefillWidgetView::ShowAdsIcon(TimeSpan remainingTime) {
  CheckAndSetActive(adsIcon, true);
  CheckAndSetActive(widgetIcon, false);
  CheckAndSetActive(coinCounter, false);
  ShowTimer(remainingTime > TimeSpan());
  ShowReadyToCollect(false);
  StopAnimation();
}

void CoinRefillWidgetView::ShowReadyToCollect(bool isReady) {
  for (const auto& part : {coinCapNumber, collectLabel, readyToCollectGfx}) CheckAndSetActive(part, isReady);
}

void CoinRefillWidgetView::UpdateLocalizations() {
  for (const auto& text : Owner().Below<CoinRefillLocalization>(Which::All)) text->UpdateText();
}

void CoinRefillWidgetView::StartAnimation() {
  for (const Ref<Timeline>& timeline : Owner().Below<Timeline>(Which::All)) timeline->Play();
}

void CoinRefillWidgetView::StopAnimation() {
  for (const Ref<Timeline>& timeline : Owner().Below<Timeline>(Which::All)) {
    timeline->SetTime(0);
    timeline->Stop();
    timeline->Evaluate();
  }
}

void CoinRefillWidgetView::TriggerCoinSound() {
  if (AudioEnabled) audio::AudioEventId("Play_Coins_Refill_Fly").Trigger(Owner());
}

void CoinRefillWidgetView::TriggerCoinHitSound() {
  if (AudioEnabled) audio::AudioEventId("Play_Coins_Refill_Hit").Trigger(Owner());
}

}  // namespace ui
