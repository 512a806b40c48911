/*
 * Shows the bank's offer, its last chance, and the animated popup for news, purchase and loss. The
 * offer reads its amounts from the service when it opens, and a purchase closes it and opens the
 * breaking piggy. The last chance adds a way to skip, which leads to the consolation. The animated
 * popup is one class with several looks: its static openers pick a state, then start a routine
 * that plays clips, closes the popup and may carry on with a further step.
 */
#include "features/piggy_bank/piggy_bank_popups.h"

#include "base/json.h"
#include "contracts/audio/audio_events.h"
#include "contracts/economy/shop_events.h"
#include "engine/animation/animator.h"
#include "engine/animation/tween.h"
#include "engine/canvas/ui_transform.h"
#include "engine/core/registry.h"
#include "engine/widgets/button.h"
#include "engine/widgets/label.h"
#include "engine/widgets/slider.h"
#include "features/shop/shop_popup_helper.h"
#include "rewards/hand_out/collection_targets.h"
#include "rewards/popup/claim_and_show.h"
#include "telemetry/details.h"
#include "telemetry/gui_tracking.h"
#include "ui/bursts/effect_manager.h"
#include "ui/controls/input_blocker.h"
#include "ui/controls/state_root.h"
#include "ui/formatting/item_format.h"
#include "ui/formatting/share_format.h"
#include "ui/localization/localization.h"
#include "ui/localization/localized.h"
#include "ui/popups/popup_manager.h"

namespace piggy_bank {
namespace {

using engine::Ref;
using engine::Tweens;
using rules::ItemType;
using telemetry::GuiElement;
using telemetry::GuiPlace;
using ui::ItemFormat;
using ui::PopupManager;
using Upgrade = PiggyBankPopupUpgrade;

// The names themselves are sent to tracking as text, so renaming one changes the data.
ENUM(PiggyBankScreen, main = 0, full = 1, purchase = 2, last_chance = 3, piggy_gone = 4)

// Against the tap that was meant for the popup before.
constexpr float secondsUntilClickable = 0.5f;

PiggyBankService& Bank() {
  return Services::PiggyBank();
}

std::string BuildPiggyBankDetails(PiggyBankScreen screen) {
  base::JsonObjectBuilder details;
  details.Add("piggycoins", std::to_string(Bank().GetCurrentCoins()));
  details.Add("progress", std::to_string(Bank().GetProgressPercent()));
  return details.Add("screen", base::TextOf(screen)).ToString();
}

void TrackGUIShown(PiggyBankScreen screen) {
  telemetry::TrackGuiShown(Services::Tracking(), GuiPlace::PiggyBankPopup, BuildPiggyBankDetails(screen));
}

float ShareOfTheCap(int32_t coins) {
  // The lower bound of 1 keeps a cap of 0 from dividing by zero.
  return static_cast<float>(coins) / static_cast<float>(std::max(Bank().GetCapCoins(), 1));
}

int PercentFull() {
  // Cuts off and does not round: 999 coins of 1000 show as 99 percent, not as a full bank.
  return static_cast<int>(ShareOfTheCap(Bank().GetCurrentCoins()) * 100);
}

std::string Coins(int32_t amount) {
  return ui::LocalizationUtilities::CurrencyAmountToNumericString(amount);
}

void ShowLevelsLeft(ui::Localized& text) {
  text.Localize("Meta.PiggyBank.EndsInLevels", Bank().GetLevelsUntilDestruction());
}

base::Routine BreakOpen(Ref<PiggyBankPopup> offer, bool wasFull) {
  // The offer may have closed itself while the store was pending, hence the check.
  if (offer) offer->Close();
  co_yield ui::WaitToBeClosed(Upgrade::OpenForPurchased(wasFull));
}

void ShowConsolation(economy::Granted consolation) {
  rewards::Show(gameFeature, std::move(consolation),
                {.customTitleKey = "Meta.PiggyBank.Gone.Title",
                 .rewardDescription = ui::Localization::Get("Meta.PiggyBank.Gone.Description").Value,
                 .singleReward = true});
  TrackGUIShown(PiggyBankScreen::piggy_gone);
}

}  // namespace

DESCRIBE(PiggyBankPopup) {
  type.From<kit::Popup>().FIELD(looks).FIELD(priceButton).FIELD(price).FIELD(currentAmount).FIELD(bar);
  type.FIELD(progressAmount).FIELD(floorMark).FIELD(floorAmount).FIELD(maxAmount).FIELD(destructionTimerText);
}
COMPONENT(PiggyBankPopup);

Ref<PiggyBankPopup> PiggyBankPopup::Open() {
  return PopupManager::Instance().Open<PiggyBankPopup>(ui::PopupSettings::Default().WithAutoCloseOnBackground());
}

void PiggyBankPopup::OnOpened() {
  // Fullness is tested first, so a full bank gets its own look even though it can be bought too.
  looks->SetState(Bank().IsFull() ? "Full" : Bank().CanPurchase() ? "Purchasable" : "Collecting");
  price->SetText(shop::ShopPopupHelper::PriceText(Bank().GetProduct()));
  ShowAmounts();
  OnClick(priceButton, [this] { Buy(); });
  Own(Services::EventBus().Listen<economy::EndedLoadingEvent>([this](const economy::EndedLoadingEvent& event) {
    if (event.State == economy::StoreStatusCode::StoreStatusCodePending) Close();
  }));
}

void PiggyBankPopup::ShowAmounts() {
  currentAmount->SetText(Coins(Bank().GetCurrentCoins()));
  floorAmount->SetText(Coins(Bank().GetFloorCoins()));
  maxAmount->SetText(Coins(Bank().GetCapCoins()));
  progressAmount->SetText(ui::FormatPercent(PercentFull()));
  // The mark stands at the floor's share of the bar: a floor of 600 under a cap of 1000 puts it at
  // 0.6.
  floorMark->SetAnchor({ShareOfTheCap(Bank().GetFloorCoins()), 0.5f});
  ShowLevelsLeft(*destructionTimerText);
  const auto fill = [this](float share) { bar->SetShare(share); };
  Tweens::Value(0, ShareOfTheCap(Bank().GetCurrentCoins()), 0.6f, fill).Delay(0.15f).Bind(this);
}

base::OptionalText PiggyBankPopup::TrackingDetails() const {
  return BuildPiggyBankDetails(Bank().CanPurchase() ? PiggyBankScreen::purchase : PiggyBankScreen::main);
}

void PiggyBankPopup::Buy() {
  // Comes before the tracking, so a press stopped here does not count as a press on buy.
  if (shop::ShopPopupHelper::ShowNoInternetTooltipIfNoInternetOrProductsNotUpdated({&priceButton->Place()})) return;
  TrackPress(GuiElement::BuyButton);
  // Fullness is read now because the purchase may have changed the bank by the time the callback
  // runs, and it decides which clips play.
  Bank().Purchase([self = Ref<PiggyBankPopup>(this), wasFull = Bank().IsFull()](const economy::PurchaseResponse&) {
    return BreakOpen(self, wasFull);
  });
}

DESCRIBE(PiggyBankPopupLastChance) {
  type.From<PiggyBankPopup>().FIELD(skipButton);
}
COMPONENT(PiggyBankPopupLastChance);

Ref<PiggyBankPopupLastChance> PiggyBankPopupLastChance::Open() {
  return PopupManager::Instance().Open<PiggyBankPopupLastChance>();
}

void PiggyBankPopupLastChance::OnOpened() {
  PiggyBankPopup::OnOpened();
  OnClick(skipButton, [this] { Skip(); });
  // After the popup's own, which follows this call.
  Tweens::After(0, [] { TrackGUIShown(PiggyBankScreen::last_chance); }).Bind(this);
}

void PiggyBankPopupLastChance::Skip() {
  // Tracked before Skip, as the details contain the coins and progress the bank has at this
  // moment.
  telemetry::TrackGuiInteraction(Services::Tracking(), GuiPlace::PiggyBankPopup, GuiElement::SkipButton,
                                 BuildPiggyBankDetails(PiggyBankScreen::last_chance));
  Upgrade::OpenForSkipped(Bank().Skip());
  Close();
}

DESCRIBE(PiggyBankPopupUpgrade) {
  type.From<kit::Popup>().FIELD(looks).FIELD(animator).FIELD(bigPiggy).FIELD(progressAmountLabel);
  type.FIELD(coinsEarnedLabel).FIELD(totalCoinsLabel).FIELD(openButton).FIELD(buttonTimerText);
  type.FIELD(flyingEndScale).FIELD(flyingDuration);
}
COMPONENT(PiggyBankPopupUpgrade);

Ref<Upgrade> Upgrade::OpenAs(std::string_view state) {
  const auto popup = PopupManager::Instance().Open<Upgrade>();
  popup->looks->SetState(state);
  return popup;
}

Ref<Upgrade> Upgrade::Open(const PiggyTransitionData& news) {
  const auto popup = OpenAs(news.Transition == PiggyTransition::StillFull ? "StillFull" : "News");
  popup->ShowLabels(news);
  // Not a coroutine itself: it only returns the routine that a player method makes. Its captured
  // references are therefore used just during the call of show() below, and not after this
  // function has returned.
  const auto show = [&]() -> base::Routine {
    switch (news.Transition) {
      case PiggyTransition::BecameAvailable:
        return popup->PlayUninterrupted({"piggy_idle", "piggy_idle1"}, true);
      case PiggyTransition::BecameFloored:
        return popup->PlayUninterrupted({"piggy_idle_t", "piggy_idle2_end"});
      case PiggyTransition::BecameFull:
        return popup->PlayUninterrupted({"piggy_idle2_t2", "piggy_idle3_end"});
      case PiggyTransition::StillFull:
        // Played without the input blocker, so that the open button can be pressed during the
        // clip.
        return popup->Play({"piggy_coins-full"});
      default:
        return {};
    }
  };
  popup->Start(popup->CloseAfter(show()));
  return popup;
}

Ref<Upgrade> Upgrade::OpenForPurchased(bool wasFull) {
  const auto popup = OpenAs("Bought");
  const Clips clips = wasFull ? Clips{"piggy_idle3b", "piggy_explode_3"} : Clips{"piggy_idle2b", "piggy_explode_2"};
  popup->Start(popup->CloseAfter(popup->PlayUninterrupted(clips)));
  return popup;
}

Ref<Upgrade> Upgrade::OpenForSkipped(economy::Granted consolation) {
  const auto popup = OpenAs("Gone");
  // Holds its own copy of the grant, because it runs long after this function has returned.
  const auto console = [consolation] { ShowConsolation(consolation); };
  popup->Start(popup->CloseAfter(popup->PlayUninterrupted({"piggy_destroy"}), console));
  return popup;
}

void Upgrade::OnOpened() {
  Tweens::After(secondsUntilClickable, [this] { clickAllowed = true; }).Bind(this);
  OnClick(openButton, [this] {
    if (!clickAllowed) return;
    TrackPress(GuiElement::OpenButton);
    // Set before closing, since PiggyBankFlow reads it as soon as the popup begins to hide.
    requestMainPopToOpen = true;
    Close();
  });
}

void Upgrade::OnClosing(bool) {
  // Closing can cut a clip short, so the animation and the coin sound are stopped here and not at
  // the clip's end.
  animator->SetEnabled(false);
  audio::AudioEvents::CoinFillingStopped.Trigger();
}

base::OptionalText Upgrade::TrackingDetails() const {
  return BuildPiggyBankDetails(PiggyBankScreen::full);
}

void Upgrade::ShowLabels(const PiggyTransitionData& news) {
  coinsEarnedLabel->SetText(ui::Format(ItemType::Coins, news.Amount, ItemFormat::PrefixPlus | ItemFormat::ThousandsK));
  totalCoinsLabel->SetText(ui::Format(ItemType::Coins, Bank().GetCurrentCoins(), ItemFormat::ThousandsK));
  progressAmountLabel->SetText(ui::FormatPercent(PercentFull()));
  ShowLevelsLeft(*buttonTimerText);
}

// Takes the clips by value: the routine pauses between them, and a reference to the caller's
// temporary list would dangle by then.
base::Routine Upgrade::Play(Clips clips) {
  for (const std::string& clip : clips) {
    animator->Play(clip);
    // Asked after Play, so that the length is that of the clip just started.
    co_yield engine::Wait::Seconds(animator->ClipLength());
  }
}

base::Routine Upgrade::PlayUninterrupted(Clips clips, bool fliesHome) {
  // Lives as long as the routine, so input stays blocked through the clips and the flight, and is
  // freed when both are over.
  ui::InputBlocker blocker;
  blocker.WithTapToSpeedupHandler();
  co_yield Play(std::move(clips));
  if (fliesHome) co_yield FlyHome();
}

base::Routine Upgrade::FlyHome() {
  const auto button = engine::SceneObject::FindFirst<rewards::PiggyBankCollectionTarget>(engine::Which::All);
  // Without a button to fly to, the flight is skipped and the popup simply closes.
  if (!button) co_return;
  const engine::Vec3 goal = ui::EffectManager::OnPlaneOf(engine::UiTransform::Of(*this), button->CollectionPosition());
  audio::AudioEvents::FlyingPiggy.Trigger();
  Tweens::Move(bigPiggy->Place(), goal, flyingDuration).Ease(engine::Easing::InOutCubic);
  Tweens::Scale(bigPiggy->Place(), flyingEndScale, flyingDuration);
  // The tweens run on their own, so the routine waits for the same duration before it hides the
  // piggy.
  co_yield engine::Wait::Seconds(flyingDuration);
  bigPiggy->SetActive(false);
}

// Plays the show to its end, closes the popup, and only then runs the optional last step, so the
// consolation does not open before this popup has been told to close.
base::Routine Upgrade::CloseAfter(base::Routine show, std::function<void()> then) {
  co_yield std::move(show);
  Close();
  if (then) then();
}

}  // namespace piggy_bank
