/*
 * Fills the controls of the season's track from a SeasonPassSeason that is handed in. A column
 * passes the season and its tier to a premium and a free card, then sets the medal and the piece
 * of bar between them; the bar to the next tier and the bank's card are filled on their own. A
 * tier card remembers its tier, status and rewards from the latest Show, and its tooltip reads
 * them on a later click, so Show has to run again after a change. Clicks leave as a signal for a
 * claim and as an event on the bus for buying the pass.
 */
#include "features/season_pass/screens/track_views.h"

#include "engine/canvas/ui_transform.h"
#include "engine/core/registry.h"
#include "engine/widgets/button.h"
#include "engine/widgets/image.h"
#include "engine/widgets/label.h"
#include "engine/widgets/scroll_view.h"
#include "engine/widgets/slider.h"
#include "engine_support/screen/ui_rects.h"
#include "features/shop/product_views.h"
#include "kit/views/reward_views.h"
#include "ui/controls/state_root.h"
#include "ui/formatting/share_format.h"
#include "ui/items/item_icons.h"
#include "ui/localization/localized.h"
#include "ui/tooltips/tooltip.h"

namespace season_pass {
namespace {

using economy::RewardBundle;

constexpr float chestScale = 1.3f;

// Only announces the wish; the purchase is up to whoever listens for the event. The co_return
// makes it a coroutine, though it waits for nothing.
base::Routine AskForThePass() {
  Services::EventBus().Publish(SeasonPassBuyPremiumButtonPressedEvent{});
  co_return;
}

ui::TooltipItemList TooltipItemsOf(const Items& rewards) {
  ui::TooltipItemList items;
  for (const rules::InventoryItem& item : rewards) {
    items.push_back(std::make_shared<ui::GenericTooltipItem>(ui::GetIconPath(item.Type), ui::Format(item)));
  }
  return items;
}

// The order decides. A full bank reads Full even without the pass, and without the pass the points
// don't matter. With a ladder of 500 points, a holder of the pass sees Unlocked at 499 and
// Accumulating from 500 on.
const char* BankStateOf(const SeasonPassSeason& season) {
  if (season.BonusBank().IsFull()) return "Full";
  if (!season.PremiumPass()) return "Locked";
  return season.Points() >= season.SeasonTargetPoints() ? "Accumulating" : "Unlocked";
}

}  // namespace

std::string CoinsText(int64_t coins) {
  return ui::Format(rules::ItemType::Coins, coins, ui::ItemFormat::None);
}

DESCRIBE(SeasonPassTierCard) {
  type.FIELD(states).FIELD(rewardIcon).FIELD(amountText).FIELD(backgroundLight).FIELD(claimButton);
  type.FIELD(tooltipTriggerButton);
}
COMPONENT(SeasonPassTierCard);

void SeasonPassTierCard::OnCreated() {
  OnClick(claimButton, [this] {
    if (!IsTrackMoving()) ClaimPressed.Emit();
  });
  OnClick(tooltipTriggerButton, [this] {
    if (!IsTrackMoving()) ShowTooltip();
  });
}

// A card that sits in no scroll view counts as resting, so its clicks go through.
bool SeasonPassTierCard::IsTrackMoving() const {
  const auto track = Owner().Above<engine::ScrollView>();
  return track && track->IsFast();
}

// Can be called again for another tier or a newer season. Status and rewards are stored first
// because ShowReward reads them. A side without rewards hides the whole card and stops there,
// since ShowReward takes the first reward unasked. The light reaches up to the current tier, the
// one still being filled: with tier 5 current, the unclaimed premium cards 1 to 5 shine.
void SeasonPassTierCard::Show(const SeasonPassSeason& season, const SeasonPassTier& tier, bool premium) {
  tierId = tier.Id;
  status = season.GetCardStatus(tier, premium);
  rewards.clear();
  for (const rules::InventoryItem& item : tier.Rewards(premium)) rewards.push_back(shop::AsShown(item));
  Owner().SetActive(!rewards.empty());
  if (rewards.empty()) return;

  states->SetState(base::TextOf(status));
  // A premium card shines even without the pass, to show what that would bring at once.
  backgroundLight->SetActive(premium && tier.Id <= season.CurrentTier().Id && status != TierCardStatus::Claimed);
  ShowReward();
}

// One reward shows its own picture and amount. Several are shown as one chest, chosen by their
// count. If the settings have no chest for that count, the first reward stands for all, and the
// tooltip lists the rest.
void SeasonPassTierCard::ShowReward() {
  const auto count = static_cast<int32_t>(rewards.size());
  const auto chest = count > 1 ? Settings::SeasonPassUI().TryGetFirstChestByRewardsCount(count) : std::nullopt;
  const RewardBundle shown = RewardBundle::CreateBundle(chest, {rewards.front()});
  rewardIcon->SetSprite(Load<engine::Sprite>(kit::PictureOf(shown, status == TierCardStatus::Claimed)));
  // Set in both cases, because the same card may have shown a chest before.
  rewardIcon->Place().SetLocalScale(chest ? chestScale : 1);
  amountText->SetText(chest ? "×1" : kit::AmountText(rewards.front()));
}

// Claimed and ready cards have no tooltip. That leaves two cases: too few points, which gets a
// plain description, and a missing pass, which gets a title and the button to buy it. Several
// rewards are listed one by one; a single one is on the card already, so a locked card gets a
// sentence instead of a list.
void SeasonPassTierCard::ShowTooltip() const {
  if (status == TierCardStatus::Claimed || status == TierCardStatus::ReadyToClaim) return;
  ui::TooltipBuilder tooltip(Place().Position());
  tooltip.WithClickSource(std::to_string(tierId)).WithOrientation(ui::ToolTipOrientation::Vertical);
  if (rewards.size() > 1) tooltip.WithItems(TooltipItemsOf(rewards));
  if (status == TierCardStatus::NotEnoughPoints) {
    tooltip.WithDescription("Meta.SeasonPass.Tooltip.Unlocked.Reward");
  } else {
    tooltip.WithTitle("Meta.SeasonPass.Tooltip.Locked.Title").WithButtonAction("Meta.SeasonPass.Unlock", AskForThePass);
    if (rewards.size() == 1) tooltip.WithDescription("Meta.SeasonPass.Tooltip.Locked.Reward");
  }
  tooltip.Show();
}

DESCRIBE(SeasonPassTierIcon) {
  type.FIELD(states).FIELD(number);
}
COMPONENT(SeasonPassTierIcon);

void SeasonPassTierIcon::Init(int32_t tierId, bool isLit) {
  number->SetText(std::to_string(tierId));
  states->SetState(isLit ? "Lit" : "Unlit");
}

DESCRIBE(SeasonPassTierColumn) {
  type.FIELD(premiumCard).FIELD(freeCard).FIELD(tierIcon).FIELD(slider);
}
COMPONENT(SeasonPassTierColumn);

void SeasonPassTierColumn::Show(const SeasonPassSeason& season, const SeasonPassTier& tier) {
  premiumCard->Show(season, tier, true);
  freeCard->Show(season, tier, false);
  // The bar fills within this tier's own step. If the tier takes 100 points and ends at 250, then
  // 200 points give 0.5 and 150 or fewer give 0. The medal lights once the step is full.
  const float progress = tier.Progress(season.Points());
  tierIcon->Init(tier.Id, progress >= 1);
  slider->SetValue(progress);
  engine_support::SetWidth(engine::UiTransform::Of(*slider),
                           static_cast<float>(Settings::SeasonPassUI().seasonProgressBarPartFullWidth));
}

DESCRIBE(SeasonPassTierProgressBar) {
  type.FIELD(states).FIELD(tierIcon).FIELD(slider).FIELD(meter).FIELD(collectingAmount);
}
COMPONENT(SeasonPassTierProgressBar);

void SeasonPassTierProgressBar::Show(const SeasonPassSeason& season) {
  const PointsMeter points = season.Meter();
  states->SetState(base::TextOf(season.GetProgressionMode()));
  // Always lit, even though the current tier is usually not complete yet.
  tierIcon->Init(season.CurrentTier().Id, true);
  slider->SetValue(points.Share());
  meter->SetText(ui::FormatProgress(points.points, points.target));
  collectingAmount->SetText(CoinsText(Settings::SeasonPass().BonusBankCoinsPerTier()));
}

DESCRIBE(SeasonPassRewardBonusCard) {
  type.FIELD(states).FIELD(maximum).FIELD(unlockTier).FIELD(currentAmount).FIELD(slider);
}
COMPONENT(SeasonPassRewardBonusCard);

void SeasonPassRewardBonusCard::Show(const SeasonPassSeason& season) {
  const SeasonPassBonusBank& bank = season.BonusBank();
  const SeasonPassSettings& settings = *bank.settings;
  states->SetState(BankStateOf(season));
  maximum->Localize("Meta.SeasonPass.BonusBank.Maximum", CoinsText(settings.bonusBankMaximumCoin));
  unlockTier->Localize("Meta.SeasonPass.BonusBank.Tier", bank.UnlockTier);
  currentAmount->SetText(CoinsText(bank.RewardAmount()));
  // The slider knows no middle: it is full once the bank is unlocked or at its maximum, and empty
  // before. The coins so far are told by the label, in whole steps.
  slider->SetValue(bank.IsFull() || bank.Unlocked ? 1 : 0);
}

}  // namespace season_pass
