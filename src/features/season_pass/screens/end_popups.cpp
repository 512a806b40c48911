/*
 * Drives two popups for the end of a season: one pours the saved coins into the purse, the other
 * offers the missing card back parts for money. The first claims the bank on a press, holds the
 * granted coins back from the purse, and releases them when the burst's first coin lands. The
 * second starts a purchase and then waits for shop events, which decide whether it closes.
 */
#include "features/season_pass/screens/end_popups.h"

#include "contracts/audio/audio_event_id.h"
#include "contracts/economy/shop_events.h"
#include "contracts/economy/shop_service.h"
#include "contracts/levels/level_progression_service.h"
#include "engine/animation/animator.h"
#include "engine/canvas/ui_transform.h"
#include "engine/core/registry.h"
#include "engine/widgets/button.h"
#include "engine/widgets/label.h"
#include "engine_support/coroutines/waits.h"
#include "features/card_backs/card_back_view.h"
#include "features/season_pass/screens/open_popup.h"
#include "features/season_pass/screens/track_views.h"
#include "features/season_pass/season_pass_service.h"
#include "features/shop/shop_popup_helper.h"
#include "kit/home/home_screen.h"
#include "scenes/scene_names.h"
#include "telemetry/gui_ids.h"
#include "ui/animation/ui_animations_helper.h"
#include "ui/bursts/effect_manager.h"

namespace season_pass {
namespace {

using economy::StoreStatusCode;
using engine::Ref;
using telemetry::GuiElement;

// The purse stays in sight.
constexpr int orderBelowHeader = 8;
constexpr audio::AudioCue tapSound{"PLAY_TAP_ITEM"};

// Runs as coins land, and does nothing if the home screen has gone in the meantime.
void BounceThePurse() {
  const auto home = kit::HomeScreen::Current();
  if (home) ui::UiAnimationsHelper::AnimateBounce(*home->CounterOf(rules::CurrencyType::Coins));
}

}  // namespace

DESCRIBE(SeasonPassBonusRewardOpeningPopup) {
  type.From<Popup>().FIELD(coinsBurstStartPosition).FIELD(openButton).FIELD(collectedAmount);
  type.FIELD(bankOpenAnimation).FIELD(coinBurstStartAfter);
}
COMPONENT(SeasonPassBonusRewardOpeningPopup);

Ref<SeasonPassBonusRewardOpeningPopup> SeasonPassBonusRewardOpeningPopup::Open() {
  return OpenPopup<SeasonPassBonusRewardOpeningPopup>({}, SeasonPassPopupVariant::None, orderBelowHeader);
}

void SeasonPassBonusRewardOpeningPopup::OnOpened() {
  collectedAmount->SetText(CoinsText(Services::SeasonPass().CurrentSeason().BonusBank().RewardAmount()));
  OnClick(openButton, [this] { OpenTheBank(); });
  // If the popup goes in mid-animation, dropping the reservation releases the tickets, so the
  // coins do not stay hidden.
  Owner().OnDestroy([this] { reservation = {}; });
}

void SeasonPassBonusRewardOpeningPopup::OpenTheBank() {
  // The exchange returns the old value: the first press gets false and goes on, a second one gets
  // true and stops. The flag is not reset, because both a failed claim and a finished burst close
  // the popup.
  if (std::exchange(isCollectOngoing, true)) return;
  // Nothing else would close it if the claim failed.
  base::Subscription giveUp([this] { Close(); });
  const std::optional<economy::Granted> granted = Services::SeasonPass().ClaimBonusBank();
  if (!granted) return;
  // The callback owns its copy of the tickets, as the grant is gone by the time it runs. It runs
  // when the reservation is replaced or destroyed, which can also be while the game shuts down.
  // Then the services may be gone already, and the tickets are left alone.
  reservation = base::Subscription([tickets = granted->tickets]() mutable {
    if (!Services::TryGetService<SeasonPassService>()) return;
    for (rules::InventoryReservationTicket& ticket : tickets) ticket.ReleaseAll();
  });
  Start(PourOut(granted->rewards.Rewards.at(0).Amount));
  // From here on PourOut closes the popup. Without the detach, leaving this function would close
  // it before the coins fly.
  giveUp.Detach();
}

// Plays the opening, waits for the set delay, sends the coins off, and closes after the whole
// burst has finished. The coins are granted before this starts, so the routine affects what is
// seen and not what is owned.
base::Routine SeasonPassBonusRewardOpeningPopup::PourOut(int64_t coins) {
  tapSound.Trigger();
  bankOpenAnimation->Play("Open");
  co_yield engine_support::WaitForTime(coinBurstStartAfter);
  const ui::IBurst burst = ui::EffectManager::ShowCoinBurst(coins, coinsBurstStartPosition->Place().Position(), true);
  // The burst can outlast the popup, so the callback holds a reference that it tests, rather than
  // a bare pointer.
  burst.OnFirstParticleFinished([self = Ref(this)] {
    if (self) self->reservation = {};
  });
  burst.OnParticleFinished(BounceThePurse);
  co_yield burst;
  Close();
}

DESCRIBE(SeasonPassCardBackSalePopup) {
  type.From<Popup>().FIELD(view).FIELD(missing).FIELD(price).FIELD(buyButton).FIELD(skipButton);
}
COMPONENT(SeasonPassCardBackSalePopup);

Ref<SeasonPassCardBackSalePopup> SeasonPassCardBackSalePopup::Open(CardBackSale sale) {
  const auto popup = OpenPopup<SeasonPassCardBackSalePopup>();
  // OnOpened reads the sale, so it must not run before this assignment. Anything that needs the
  // sale belongs there and not in the opening call.
  popup->sale = std::move(sale);
  return popup;
}

void SeasonPassCardBackSalePopup::OnOpened() {
  view->Init(Services::CardBacks().CardBackFromPart(sale.part), {.buttonInteractable = false});
  missing->Localize("Meta.SeasonPass.LastChance.Missing", sale.amount);
  price->SetText(shop::ShopPopupHelper::PriceText(&sale.product));
  OnClick(buyButton, [this] { Purchase(); });
  OnClick(skipButton, [this] {
    TrackPress(GuiElement::SkipButton);
    Close();
  });

  framework::IEventBus& bus = Services::EventBus();
  // A payment that is still pending must not be made a second time.
  Own(bus.Listen<economy::EndedLoadingEvent>([this](const economy::EndedLoadingEvent& loading) {
    // Other results leave the popup open.
    if (loading.State == StoreStatusCode::StoreStatusCodePending) Close();
  }));
  Own(bus.Listen<economy::EndedPurchaseEvent>([this](const economy::EndedPurchaseEvent& purchase) {
    const auto& response = purchase.PurchaseResponse;
    // The bus reports purchases of other products too, and a report may come without a response. A
    // purchase of ours that fails keeps the popup open, so the player can try again.
    const bool isOurs = response && response->ProductId() == sale.product.Id;
    if (isOurs && response->Status == StoreStatusCode::StoreStatusCodeSuccess) Close();
  }));
}

void SeasonPassCardBackSalePopup::Purchase() {
  TrackPress(GuiElement::BuyButton);
  // The helper has already shown its tooltip when it returns true, so nothing more is needed here.
  if (shop::ShopPopupHelper::ShowNoInternetTooltipIfNoInternetOrProductsNotUpdated({.target = &buyButton->Place()})) {
    return;
  }
  // Names the part and its amount next to the product. The popup stays open, and the listeners set
  // up in OnOpened close it when the shop reports back.
  Services::Shop().Purchase(&sale.product, {{sale.part, sale.amount}});
}

base::OptionalText SeasonPassCardBackSalePopup::TrackingDetails() const {
  return base::JsonObjectBuilder()
      .Add("season_event_id", sale.seasonId)
      .Add("level_ordinal", Services::LevelProgression().LevelOrdinal())
      .Add("cardback", static_cast<int32_t>(Services::CardBacks().CardBackFromPart(sale.part)))
      .Add("cardback_part", static_cast<int32_t>(sale.part))
      .Add("amount", sale.amount)
      .Add("screen", scenes::GetSceneName(scenes::OstrelScene::Meta))
      .ToString();
}

}  // namespace season_pass
