#include "rewards/coins/out_of_coins_popup_controller.h"

#include "contracts/economy/inventory_service.h"
#include "contracts/economy/shop_service.h"
#include "contracts/home/home_events.h"
#include "contracts/hud/destinations.h"
#include "contracts/rewards/coin_refill_service.h"
#include "contracts/rewards/periodic_reward_service.h"
#include "contracts/rewards/play_events.h"
#include "economy/inventory/transaction_contexts.h"
#include "economy/player_level.h"
#include "economy/settings/economy_settings.h"
#include "engine/core/registry.h"
#include "engine/core/transform.h"
#include "engine/widgets/button.h"
#include "engine/widgets/label.h"
#include "levels/ftue_service.h"
#include "rewards/coins/raised_header.h"
#include "rewards/coins/spending.h"
#include "rewards/popup/claim_and_show.h"
#include "scenes/scene_manager.h"
#include "telemetry/gui_tracking.h"
#include "ui/bursts/effect_manager.h"
#include "ui/controls/ads_button.h"
#include "ui/controls/state_root.h"
#include "ui/formatting/time_format.h"
#include "ui/localization/localization.h"
#include "ui/popups/popup_base.h"

namespace rewards {
namespace {

using economy::GameFeature;
using engine::Ref;
using rules::Currency;
using scenes::OSceneManager;
using ui::Localization;

constexpr auto dismissable = ui::PopupSettings().WithAutoCloseOnBackground();

void TrackShown() {
  base::JsonObjectBuilder details;
  details.Add("levelOrdinal", economy::CurrentLevelOrdinal());
  details.Add("CanCollect", Services::PeriodicReward().IsReady() ? "True" : "False");
  telemetry::TrackGuiShown(Services::Tracking(), telemetry::GuiPlace::OutOfCoinsPopUp, details.ToString());
}

int64_t OwnedCoins() {
  return Services::Inventory().GetCoinsRealBalance();
}

Currency FreeCoins() {
  const ICoinRefillService& refill = Services::CoinRefillService();
  return refill.FeatureEnabled() ? Currency(rules::Coins{refill.Coins()}) : Services::PeriodicReward().Reward();
}

std::string WhatIsToCome() {
  if (Services::CoinRefillService().FeatureEnabled()) {
    const std::string needed = ui::Format(Settings::Economy().GetGameStartCost());
    return Localization::Get("Gameplay.OutOfCoins.Gathered").WithParameter("0", needed).Value;
  }
  const auto wait = ui::TimeSpanUtilities::DefaultRoundingFunction(Services::PeriodicReward().RemainingTime());
  const std::string time = ui::TimeSpanUtilities::LocalizeAsRemainingTime(wait).Value;
  return Localization::Get("Gameplay.OutOfCoins.FreeIn").WithParameter("0", time).Value;
}

void PressTheHomePlayButton() {
  if (Services::Ftue().Flags().SkipPlayLevelPopup || Services::LevelProgression().HasReachedEndOfContent()) return;
  if (!OSceneManager::IsInMeta()) return;
  Services::EventBus().PublishToAll(home::PlayButtonClicking{});
  Services::EventBus().PublishToAll(home::PlayButtonClicked{});
}

}  // namespace

DESCRIBE(OutOfCoinsPopupController) {
  type.From<OstrelPopupController>().FIELD(root).FIELD(continueButton).FIELD(shopButton);
  type.FIELD(amountLabel).FIELD(waitLabel);
}
COMPONENT(OutOfCoinsPopupController);

Ref<OutOfCoinsPopupController> OutOfCoinsPopupController::Open(bool setAdsButtonActive, int64_t price) {
  const auto popup = ui::PopupManager::Instance().Open<OutOfCoinsPopupController>(dismissable);
  popup->enoughCoins = std::max(price, OwnedCoins() + 1);
  popup->Init(setAdsButtonActive);
  return popup;
}

void OutOfCoinsPopupController::Init(bool setAdsButtonActive) {
  TrackShown();
  if (Services::CoinRefillService().Unlocked()) Owner().Find("Coins")->Get<ui::StateRoot>()->SetState("Jar");
  OnClick(continueButton, [this] { OnCollectPressed(); });
  OnClick(shopButton, [this] { Start(VisitTheShop()); });
  if (const auto adsButton = Owner().FirstBelow<ui::IAdsButton>(engine::Which::All)) {
    Own(adsButton->OnAdRewarded.Subscribe([this] { OnAdRewarded(); }));
    adsButton->SetActive(setAdsButtonActive);
  }
  RaiseHeaderAbove(*this);
  refreshing = Start(KeepRefreshing());
}

void OutOfCoinsPopupController::OnUpdate(float /*seconds*/) {
  // It leaves together with the shop, or whoever comes back would see it go, and press what lies below.
  const bool isCovered = std::ranges::any_of(Owner().Above<ui::PopupBase>()->PopupsInFront(), &ui::DimsWhatIsBehind);
  if (!isCovered && !isCollecting && OwnedCoins() >= enoughCoins) Close();
}

void OutOfCoinsPopupController::OnClosing(bool) {
  Services::EventBus().PublishToAll(PlayPopupControllerOpenEvent{.Closing = true});
}

base::Routine OutOfCoinsPopupController::KeepRefreshing() {
  while (true) {
    Refresh();
    co_yield engine::Wait::Seconds(1);
  }
}

void OutOfCoinsPopupController::Refresh() {
  if (RewardReady()) {
    root->SetState("Collect");
  } else {
    root->SetState(IsShopOpen() ? "Shop" : "Wait");
  }
  amountLabel->SetText(ui::Format(FreeCoins()));
  waitLabel->SetText(WhatIsToCome());
}

void OutOfCoinsPopupController::OnCollectPressed() {
  if (isCollecting || !RewardReady()) return;
  const Currency coins = FreeCoins();
  if (Services::CoinRefillService().FeatureEnabled()) {
    Services::CoinRefillService().CollectCoins();
    // Else it would wait for the home screen's widget.
    Services::CoinRefillService().StartTimer();
  } else {
    Services::PeriodicReward().CollectReward();
  }
  Start(ShowCollected(coins));
}

base::Routine OutOfCoinsPopupController::ShowCollected(Currency coins) {
  Stop(refreshing);
  const ui::IBurst burst = ui::EffectManager::ShowBurst(coins, continueButton->Place().Position());
  isCollecting = true;
  continueButton->SetInteractable(false);
  audio::AudioEventId("PLAY_TAP_ITEM").Trigger();
  co_yield burst.Wait();
  Close();
}

base::Routine OutOfCoinsPopupController::VisitTheShop() {
  co_yield Services::GetService<hud::IShopEntrance>().OpenShopIfAvailable(&shopButton->Place(), false);
  // Whoever has been there comes back to what they wanted to pay for, whatever they have bought.
  const bool hasOpened = ui::PopupManager::Instance().BottomMostPopupRoot().Get() != &Owner();
  if (hasOpened) enoughCoins = 0;
}

void OutOfCoinsPopupController::OnAdRewarded() {
  Close();
  const int32_t tickets = Services::GetService<IFreeEntryAdOffer>().PreLevelFreeEntryAmount();
  const auto context = economy::TransactionContext::CreateContext(GameFeature::GameRewards,
                                                                  "OutOfCoinsPopupController.OnAdRewarded", {});
  const auto bundle = economy::RewardBundle::CreateSingleItemBundle({rules::ItemType::FreeEntry, tickets});
  ClaimAndShow(GameFeature::GameRewards, bundle, context, economy::noMark);
  Services::EventBus().Publish(UpdateEntryCost{});
}

DESCRIBE(OutOfEnergyPopupController) {
  type.From<OstrelPopupController>().FIELD(continueButton);
}
COMPONENT(OutOfEnergyPopupController);

Ref<OutOfEnergyPopupController> OutOfEnergyPopupController::Open() {
  return ui::PopupManager::Instance().Open<OutOfEnergyPopupController>(dismissable);
}

void OutOfEnergyPopupController::OnCreated() {
  CloseOnClick(continueButton, PressTheHomePlayButton);
}

}  // namespace rewards
