/*
 * Chooses a template for a bundle of granted rewards, fills it and plays the show through to its
 * closing. Opening checks the bundle, opens the popup, hands the sorted rewards to the view and
 * then starts a routine. That routine plays up to the tap, waits for it, plays the rest and closes
 * the popup; with auto claim it goes straight to the rest. The view owns the bundle from Init on,
 * and it also holds the reservations, which are released at the latest when hiding begins.
 */
#include "rewards/popup/rewards_popup.h"

#include <fmt/core.h>

#include <algorithm>

#include "base/text.h"
#include "contracts/economy/game_feature.h"
#include "contracts/economy/item_kinds.h"
#include "contracts/economy/rewards_service.h"
#include "economy/settings/economy_settings.h"
#include "engine/core/registry.h"
#include "engine/widgets/label.h"
#include "engine_support/coroutines/waits.h"
#include "framework/guards.h"
#include "framework/logging.h"
#include "player_data/settings/celebration_popup_settings.h"
#include "rewards/popup/rewards_popup_view.h"
#include "telemetry/gui_tracking.h"
#include "ui/helpers/entiva_utils.h"
#include "ui/localization/localization.h"
#include "ui/popups/popup_base.h"

namespace rewards {
namespace {

using economy::RewardBundle;
using engine::Ref;
using ui::Localization;
using ui::PopupSettings;

// Twelve still fit the usual template; the thirteenth reward calls for the extended one.
constexpr size_t mostInTheUsualTemplate = 12;
constexpr float wordsFadeSeconds = 1;

// Not every chest has a name, and its rewards are granted by now.
std::string TitleOf(const RewardBundle& bundle, const RewardsPopupOptions& options) {
  // The first one present wins: a key, then a ready text, then the chest's name, then the general
  // title.
  if (options.customTitleKey) return Localization::Get(*options.customTitleKey);
  if (options.customLocalizedTitle) return *options.customLocalizedTitle;
  if (bundle.ChestType && economy::HasName(*bundle.ChestType)) {
    return Localization::Get(economy::GetLocalizationKey(*bundle.ChestType));
  }
  return Localization::Get("Meta.General.Rewards.Title");
}

// Less than half of what a level costs. A chest is worth opening, whatever it holds.
bool IsASmallGain(const RewardBundle& bundle) {
  const economy::EconomySettings& prices = Settings::Economy();
  int64_t worth = 0;
  for (const rules::InventoryItem& item : bundle.Rewards) {
    if (item.Type == rules::ItemType::Coins) {
      worth += item.Amount;
    } else if (item.Type == rules::ItemType::Undo) {
      worth += item.Amount * prices.GetUndoCost(1).Amount();
    } else {
      return false;
    }
  }
  // Doubling the worth avoids the rounding of a halved price. At a price of 900, 449 coins are a
  // small gain (898 < 900) and 450 are not.
  return !bundle.ChestType && 2 * worth < prices.GetGameStartCost().Amount();
}

// On a screen of its own, such as the win's, nothing shines through.
bool IsOverAPopup() {
  return std::ranges::any_of(ui::PopupManager::Instance().ActivePopups(), &ui::DimsWhatIsBehind);
}

// A template named by the caller goes before everything else, even the number of rewards. Next
// comes the small one for a small gain, and last the feature's own in its usual or extended form.
// The small one takes the plain settings even when the rewards fly.
Ref<RewardsPopup> OpenTemplate(economy::GameFeature feature, const RewardBundle& bundle,
                               const RewardsPopupOptions& options) {
  constexpr PopupSettings dimmed = PopupSettings::Default().WithNoAnimations();
  // Popups step aside only for one that dims its frame.
  const PopupSettings plain = IsOverAPopup() ? dimmed : PopupSettings::WithNoOverlayAndNotAnimated();
  const PopupSettings settings = options.flyingRewards ? dimmed : plain;
  ui::PopupManager& popups = ui::PopupManager::Instance();
  if (!base::IsBlank(options.templet)) return popups.Open<RewardsPopup>(options.templet, settings);
  const std::string& small = Settings::CelebrationPopupSettings().defaultFadedPopup.path;
  // An exchange says what was given for it, and needs the room.
  if (!small.empty() && !options.eventTokenItem && IsASmallGain(bundle)) return popups.Open<RewardsPopup>(small, plain);
  const bool useExtended = bundle.Rewards.size() > mostInTheUsualTemplate;
  const std::string key = RewardsPopup::GetRewardsPopupTempletKey(feature, useExtended).value_or("");
  if (useExtended) return popups.Open<RewardPopupExtended>(key, settings);
  return popups.Open<RewardsPopup>(key, settings);
}

}  // namespace

DESCRIBE(RewardsPopup) {
  type.From<OstrelPopupController>().FIELD(titleLabel).FIELD(rewardDescriptionText).FIELD(popupView);
  type.FIELD(explosionVFX).FIELD(tapHint);
}
COMPONENT(RewardsPopup);
COMPONENT(RewardPopupExtended);

Ref<RewardsPopup> RewardsPopup::Open(economy::GameFeature gameFeature, const RewardBundle& rewards, Options options) {
  // Refused before anything is opened, so that an empty bundle leaves no popup to clean up.
  const size_t count = framework::Guard::Against.NegativeOrZero(rewards.Rewards.size(), "rewards");
  framework::Log::Info(fmt::format("Opening rewards popup for {} {} items.", base::TextOf(gameFeature), count));
  const Ref<RewardsPopup> popup = OpenTemplate(gameFeature, rewards, options);
  try {
    popup->Init(gameFeature, rewards, std::move(options));
  } catch (...) {
    // It has no button, and would stand for ever.
    popup->Close();
    throw;
  }
  // Only after Init, since the show reads the feature, the auto claim flag and the view's bundle.
  popup->StartOpeningFlow();
  return popup;
}

Ref<RewardsPopup> RewardsPopup::OpenSingleReward(economy::GameFeature gameFeature, const rules::InventoryItem& reward,
                                                 Options options) {
  // These two override whatever the caller has set in the options.
  options.singleReward = true;
  options.flyingRewards = false;
  return Open(gameFeature, Services::Rewards().ResolveToDisplay(reward, {}, false), std::move(options));
}

std::optional<std::string> RewardsPopup::GetRewardsPopupTempletKey(economy::GameFeature feature, bool useExtended) {
  return Settings::CelebrationPopupSettings().GetPopupKey(feature, useExtended);
}

// Coins come at 0, ordinary rewards at 50, card backs and their parts at 99, and card packs at
// 100.
int RewardsPopup::RewardItemPriority(const rules::InventoryItem& item) {
  if (item.Type == rules::ItemType::Coins) return 0;
  if (economy::IsCardBack(item.Type) || economy::IsCardBackPart(item.Type)) return 99;
  return economy::IsCollectionsCardPack(item.Type) ? 100 : 50;
}

void RewardsPopup::Init(economy::GameFeature feature, RewardBundle rewards, Options options) {
  // Stable, so that rewards of equal priority keep the bundle's order: 50 coins, a pack, a wild
  // card and 20 coins become 50 coins, 20 coins, the wild card and the pack.
  std::ranges::stable_sort(rewards.Rewards, {}, &RewardItemPriority);
  gameFeature = feature;
  autoClaimRewards = options.autoClaim;
  // The bundle moves into the view here. The title and the tracking below read it back through
  // RewardsBundle(), so they must come later.
  popupView->Init(std::move(rewards), options);
  titleLabel->SetText(TitleOf(RewardsBundle(), options));
  if (options.rewardDescription) rewardDescriptionText->SetText(*options.rewardDescription);
  // Silences only the event for showing the popup. The tap is tracked regardless.
  if (!options.trackGuiShown) return;
  telemetry::TrackRewardsPopupShown(Services::Tracking(), feature, RewardsBundle().ChestType,
                                    options.additionalTracking);
}

// The reference is into the view, so it is of use only after Init and while the view lives.
const RewardBundle& RewardsPopup::RewardsBundle() const {
  return popupView->Bundle();
}

void RewardsPopup::StartOpeningFlow() {
  explosionVFX->SetActive(true);
  Start(PlayAndClose());
}

// Apart from the show, so that it closes even after a reveal has failed.
base::Routine RewardsPopup::PlayAndClose() {
  co_yield engine::UntilEnded(Start(Play()));
  Close();
}

base::Routine RewardsPopup::Play() {
  if (!autoClaimRewards) {
    co_yield popupView->PlayToTapToCollectAndWait();
    co_yield WaitForTheTap();
  }
  co_yield popupView->PlayToEndAndWait(gameFeature);
}

base::Routine RewardsPopup::WaitForTheTap() {
  // Looked up only now, so a caller can still set it on the popup that Open has returned.
  if (OnRewards) OnRewards();
  ui::CheckAndSetActive(tapHint, true);
  co_yield engine_support::WaitForUserTapCoroutine();
  ui::CheckAndSetActive(tapHint, false);
  if (OnCollect) OnCollect();
  const std::optional<economy::ChestType> chest = RewardsBundle().ChestType;
  // Without a chest its name is sent as an empty text.
  telemetry::TrackRewardsPopupScreenTap(Services::Tracking(), gameFeature, chest ? base::TextOf(*chest) : "");
  // Nobody waits for these fades, so the words go while the rewards already set out.
  engine::Tweens::Fade(*titleLabel, 0, wordsFadeSeconds);
  engine::Tweens::Fade(*rewardDescriptionText, 0, wordsFadeSeconds);
}

// A popup that is closed early must not leave the counters behind the real balances.
void RewardsPopup::SignalHideInitiation() {
  // Must come before the base class goes on with the hiding.
  popupView->ReleaseAllReservations();
  OstrelPopupController::SignalHideInitiation();
}

void RewardsPopup::OnDestroyed() {
  // Lets go of whatever the callbacks have captured.
  OnRewards = {};
  OnCollect = {};
}

}  // namespace rewards
