/*
 * Shows the season's track: a column of two cards per tier, the bonus bank, the progress bar and
 * the offer of the pass. OnOpened builds the columns once, and Refresh fills them again from a new
 * copy of the season after a claim or a change of the premium ticket. A claim goes through the
 * service and then opens the reward popup, whose closing greets the player anew. The home screen's
 * elements are hidden while the track is up, and come back as it closes.
 */
#include "features/season_pass/screens/season_pass_popup.h"

#include <algorithm>

#include "contracts/economy/game_feature.h"
#include "contracts/economy/inventory_service.h"
#include "contracts/economy/shop_events.h"
#include "contracts/tutorials/tutorial_service.h"
#include "engine/canvas/layout.h"
#include "engine/core/registry.h"
#include "engine/templates/template.h"
#include "engine/widgets/button.h"
#include "engine/widgets/scroll_view.h"
#include "features/season_pass/screens/explaining_popups.h"
#include "features/season_pass/screens/open_popup.h"
#include "features/season_pass/screens/purchase_popup.h"
#include "features/season_pass/season_pass_service.h"
#include "features/shop/shop_popup_helper.h"
#include "kit/home/home_screen.h"
#include "kit/views/time_tag.h"
#include "rewards/popup/claim_and_show.h"
#include "ui/controls/state_root.h"

namespace season_pass {
namespace {

using engine::Ref;
using shop::ShopPopupHelper;

constexpr int32_t tiersInSightAtTheStart = 3;

}  // namespace

// The intro is marked as shown before it opens, under the season's id. The next press therefore
// goes straight to the track, and a new season id brings the intro back.
Ref<ui::OstrelPopupController> OpenTheIntroOrTheSeason() {
  const int64_t seasonId = Services::SeasonPass().StoredSeasonId();
  if (Services::Tutorials().IsSeasonPassIntroShown(seasonId)) return SeasonPassPopup::Open();
  Services::Tutorials().SetDisplayedSeasonPassIntro(seasonId);
  return SeasonPassIntroPopup::Open();
}

DESCRIBE(SeasonPassPopup) {
  type.From<Popup>().FIELD(scroll).FIELD(cardsContainer).FIELD(columnTemplet).FIELD(rewardBonusCard);
  type.FIELD(tierProgressBar).FIELD(passPanel).FIELD(buyPremiumButton).FIELD(infoButton).FIELD(timeTag);
}
COMPONENT(SeasonPassPopup);

Ref<SeasonPassPopup> SeasonPassPopup::Open() {
  return Open(Services::SeasonPass());
}

Ref<SeasonPassPopup> SeasonPassPopup::Open(ISeasonPassService& service) {
  const auto popup = OpenPopup<SeasonPassPopup>(ui::PopupSettings::Default().WithNoOverlay());
  // The service is kept by pointer, so it must outlive the popup. OnOpened uses it, so it has to
  // be set before that runs.
  popup->pass = &service;
  return popup;
}

void SeasonPassPopup::OnOpened() {
  const SeasonPassSeason season = pass->CurrentSeason();
  // The order counts: the columns must exist before Greet fills them, and the layout must be
  // rebuilt before scrolling, because the position is a share of the content's final width.
  BuildTheTrack(season);
  Greet();
  engine::LayoutGroup::RebuildBelow(scroll->Owner());
  ScrollToTier(season.CurrentTier().Id);
  timeTag->Follow([this] { return pass->Remaining(); });
  Services::Tutorials().MarkTutorialAsFinished(seasonPassTutorialId);

  OnClick(buyPremiumButton, [this] { OnBuyPressed(); });
  OnClick(infoButton, [] { SeasonPassInfoPopup::Open(); });
  CloseOn<SeasonPassWeekOverEvent>();
  framework::IEventBus& bus = Services::EventBus();
  Own(bus.Listen<SeasonPassBuyPremiumButtonPressedEvent>([this] { OfferThePass(); }));
  // The bought pass arrives as a ticket in the inventory, and this refresh unlocks the premium
  // side while the popup is open.
  Own(bus.Listen<economy::InventoryItemUpdatedEvent>([this](const economy::InventoryItemUpdatedEvent& update) {
    if (update.ItemType == rules::ItemType::SeasonPassPremiumTicket) Refresh();
  }));
}

void SeasonPassPopup::OnClosing(bool /*isCloseButtonClicked*/) {
  if (const auto home = kit::HomeScreen::Current()) home->ShowElements();
}

// Earlier tiers stand later in the tree, so that each medal is drawn over the bar which leaves it.
void SeasonPassPopup::BuildTheTrack(const SeasonPassSeason& season) {
  for (const SeasonPassTier& tier : season.Tiers()) {
    const Ref<SeasonPassTierColumn> column = engine::Instantiate(columnTemplet, cardsContainer);
    column->Owner().SetName("Tier" + std::to_string(tier.Id));
    // Each column goes in right behind the bonus card and pushes the earlier ones back. Tiers 1, 2
    // and 3 end up as bonus card, 3, 2, 1, while the columns list stays in tier order for Refresh.
    column->Owner().SetSiblingIndex(rewardBonusCard->Owner().SiblingIndex() + 1);
    for (const bool premium : {false, true}) {
      // The id is copied, since the tier belongs to a season object that is gone when the button
      // is pressed.
      Own(column->Card(premium).ClaimPressed.Subscribe([this, id = tier.Id, premium] { Claim(id, premium); }));
    }
    columns.push_back(column);
  }
}

void SeasonPassPopup::Refresh() {
  const SeasonPassSeason season = pass->CurrentSeason();
  // The columns date from the opening but the season is read anew, so the shorter of the two lists
  // sets the limit.
  for (size_t index = 0; index < std::min(columns.size(), season.Tiers().size()); ++index) {
    columns[index]->Show(season, season.Tiers()[index]);
  }
  rewardBonusCard->Owner().SetActive(Settings::SeasonPass().bonusBankEnabled);
  rewardBonusCard->Show(season);
  tierProgressBar->Show(season);
  passPanel->SetState(season.PremiumPass() ? "Active" : "Locked");
}

// As it opens, and when the player comes back from a reward.
void SeasonPassPopup::Greet() {
  TryPlayCustomTrack();
  Refresh();
  if (const auto home = kit::HomeScreen::Current()) home->HideElements();
  TrackSeasonPassPopup(Services::Tracking(), pass->Standing());
}

// With 10 columns there are 7 steps. Tier 5 gives step 2 and a position of 2/7, tier 3 and below
// stay at 0, and tier 10 reaches 1. With three columns or fewer there are no steps, and the
// division by zero is avoided.
void SeasonPassPopup::ScrollToTier(int32_t tierId) {
  const int32_t steps = std::max(0, static_cast<int32_t>(columns.size()) - tiersInSightAtTheStart);
  const int32_t step = std::clamp(tierId - tiersInSightAtTheStart, 0, steps);
  // Remaining momentum would otherwise carry the view away from the new position.
  scroll->StopMovement();
  scroll->SetHorizontalPosition(steps == 0 ? 0 : static_cast<float>(step) / static_cast<float>(steps));
}

void SeasonPassPopup::SetScrollEnabled(bool isEnabled) {
  scroll->SetAxes(isEnabled, false);
}

Ref<engine::Button> SeasonPassPopup::FirstTierCardClaimButton() const {
  // Null until OnOpened has built the columns, and also for a season without tiers.
  return columns.empty() ? nullptr : columns.front()->Card(false).ClaimButton();
}

void SeasonPassPopup::Claim(int32_t tierId, bool premium) {
  TrackSeasonPassClaimTierRewardButtonPressed(Services::Tracking(), pass->Standing(), tierId, premium);
  std::optional<economy::Granted> granted = pass->ClaimTier(tierId, premium);
  // Comes before the check, so the cards match the service's state even when the claim was
  // refused.
  Refresh();
  if (!granted) return;
  // Must be read before the grant is moved away in the next statement.
  const bool isSingle = granted->rewards.Rewards.size() == 1;
  const rewards::ShownReward shown =
      rewards::Show(economy::GameFeature::SeasonPass, std::move(*granted), {.singleReward = isSingle});
  if (!shown.popup) return;
  Own(shown.popup->Closing.Subscribe([this] {
    // If the track is itself closing, Greet would hide the home elements that OnClosing has just
    // brought back.
    if (!IsClosingInProgress()) Greet();
  }));
}

void SeasonPassPopup::OnBuyPressed() {
  const shop::TooltipAnchor anchor{.target = &buyPremiumButton->Place()};
  if (ShopPopupHelper::ShowNoInternetTooltipIfNoInternetOrProductsNotUpdated(anchor)) return;
  // The first check has shown its own tooltip if it stops the press. This second one asks the shop
  // itself, and any result but success is published as an error for others to handle.
  if (ShopPopupHelper::CheckShopAvailability(anchor) == economy::ShopUpdateProductsResult::Success) {
    return OfferThePass();
  }
  framework::Log::Warning("[SeasonPassPassPanel CheckShopAvailability: result");
  Services::EventBus().Publish(economy::ShopErrorEvent{economy::StoreStatusCode::StoreFailedToUpdateProducts});
}

void SeasonPassPopup::OfferThePass() {
  // Tracked here and not in OnBuyPressed, so that offers started by the event are counted too.
  TrackSeasonPassBuyPremiumButtonPressed(Services::Tracking(), pass->Standing());
  // A player whose progress has reached the locked bank gets the template that puts the bank
  // first.
  const bool isAtTheBank = pass->CurrentSeason().GetProgressionMode() == SeasonPassProgressionMode::BonusBankLocked;
  SeasonPassPurchasePremiumPassPopup::Open(isAtTheBank ? SeasonPassPopupVariant::BonusBankEmphasis
                                                       : SeasonPassPopupVariant::Default);
}

}  // namespace season_pass
