/*
 * Shows what a season is and what it pays, in an intro, an info popup and a summary of rewards.
 * The intro leads on to the season's track, and the info popup to the summary. The summary gathers
 * the rewards of the tiers and hands them to two boxes, which add up the coins and merge the rest.
 * The text table supplies the lines that depend on the current season or its settings.
 */
#include "features/season_pass/screens/explaining_popups.h"

#include "contracts/tutorials/tutorial_service.h"
#include "engine/core/registry.h"
#include "engine/templates/template.h"
#include "engine/widgets/button.h"
#include "engine/widgets/image.h"
#include "engine/widgets/label.h"
#include "features/card_backs/card_back_view.h"
#include "features/season_pass/screens/open_popup.h"
#include "features/season_pass/screens/season_pass_popup.h"
#include "features/season_pass/season_pass_service.h"
#include "features/shop/product_views.h"
#include "kit/home/home_screen.h"
#include "kit/text_table.h"
#include "kit/views/reward_views.h"
#include "ui/localization/localization.h"

namespace season_pass {
namespace {

using engine::Ref;
using ui::Localization;

constexpr auto closesAtOnce = ui::PopupSettings::Default().WithNoAnimateOut();

std::string BankPromise() {
  const std::string most = CoinsText(Settings::SeasonPass().bonusBankMaximumCoin);
  return Localization::Get("Meta.SeasonPass.PurchasePopup.3").WithReplacedPlaceholders(most);
}

// The table is built at static initialization, before there is a season to ask. It therefore holds
// functions, which read the name or the bank's maximum later.
const kit::TextTable texts("SeasonPass",
                           {
                               {"SeasonName", [] { return SeasonName(); }},
                               {"InfoPopupTitle", [] { return SeasonName("Meta.SeasonPass.InfoPopup.Title"); }},
                               {"PurchasePopupInfo3", BankPromise},
                           });

}  // namespace

void ShowIfThere(const Ref<engine::Image>& image, const Ref<engine::Sprite>& sprite) {
  if (!image) return;
  image->Owner().SetActive(sprite != nullptr);
  if (sprite) image->SetSprite(sprite);
}

DESCRIBE(SeasonPassIntroPopup) {
  type.From<Popup>().FIELD(continueButton).FIELD(greeting);
}
COMPONENT(SeasonPassIntroPopup);

Ref<SeasonPassIntroPopup> SeasonPassIntroPopup::Open() {
  return OpenPopup<SeasonPassIntroPopup>(ui::PopupSettings::Default().WithNoAnimations());
}

void SeasonPassIntroPopup::OnOpened() {
  TryPlayCustomTrack();
  // This call stores the season's name as well as testing it, so it should run once per opening. A
  // repeated call would find the name known and choose the other greeting.
  const bool isNew = Services::SeasonPass().TryUpdatePersistedSeasonName();
  greeting->SetText(isNew ? Localization::Get("Meta.SeasonPass.StartPopup.Title")
                          : Localization::Get("Meta.SeasonPass.StartPopup.StillOn"));
  OnClick(continueButton, [this] { LeadIntoTheSeason(); });
  CloseOn<SeasonPassWeekOverEvent>();
}

// The season opens first: as soon as this popup is closed, the action queue opens its next one.
void SeasonPassIntroPopup::LeadIntoTheSeason() {
  // This popup counts as one of the active ones, so a size of 1 means that nothing else is open.
  // With another popup around, or a tutorial running, the intro just closes.
  const bool isAlone = ui::PopupManager::Instance().ActivePopups().size() == 1;
  if (kit::HomeScreen::Current() && isAlone && !Services::Tutorials().IsAnyTutorialRunning()) SeasonPassPopup::Open();
  Close();
}

DESCRIBE(SeasonPassInfoPopup) {
  type.From<InfoPopup>().FIELD(seeAllButton);
}
COMPONENT(SeasonPassInfoPopup);

Ref<SeasonPassInfoPopup> SeasonPassInfoPopup::Open() {
  return OpenPopup<SeasonPassInfoPopup>(closesAtOnce);
}

void SeasonPassInfoPopup::OnOpened() {
  // The override hides the base method, so the base set-up has to be called by hand.
  InfoPopup::OnOpened();
  OnClick(seeAllButton, [] { SeasonPassInfoRewardsPopup::Open(); });
  CloseOn<SeasonPassWeekOverEvent>();
}

DESCRIBE(SeasonPassRewardsBox) {
  type.FIELD(coins).FIELD(items).FIELD(item);
}
COMPONENT(SeasonPassRewardsBox);

// Rewards of 100 coins, 50 coins and two of the same item give the text for 150 and one view for
// the merged item. Views are added and not replaced, so call this once per box.
void SeasonPassRewardsBox::Show(const Items& rewards) {
  int64_t total = 0;
  Items others;
  for (const rules::InventoryItem& reward : rewards) {
    // The shown form decides whether a reward counts as coins, and gives the amount to add.
    // Anything else goes on in its original form.
    const rules::InventoryItem shown = shop::AsShown(reward);
    if (shown.Type == rules::ItemType::Coins) {
      total += shown.Amount;
    } else {
      others.push_back(reward);
    }
  }
  // Set even when there are no coins, so the label then shows the text for 0 and not what the
  // template held.
  coins->SetText(CoinsText(total));
  for (const rules::InventoryItem& sum : Merged(others)) engine::Instantiate(item, items)->Show(sum);
}

DESCRIBE(SeasonPassInfoRewardsPopup) {
  type.From<Popup>().FIELD(freeBox).FIELD(premiumBox).FIELD(cardBackPartImageReward);
}
COMPONENT(SeasonPassInfoRewardsPopup);

Ref<SeasonPassInfoRewardsPopup> SeasonPassInfoRewardsPopup::Open() {
  return OpenPopup<SeasonPassInfoRewardsPopup>(closesAtOnce);
}

void SeasonPassInfoRewardsPopup::OnOpened() {
  CloseOn<SeasonPassWeekOverEvent>();
  const SeasonPassSeason season = Services::SeasonPass().CurrentSeason();
  // A player with the pass gets the free rewards too, so the premium box adds both tracks. A tier
  // with 100 free and 300 premium coins counts 400 there.
  Items both;
  for (const SeasonPassTier& tier : season.Tiers()) {
    std::ranges::copy(tier.FreeRewards, std::back_inserter(both));
    std::ranges::copy(tier.PremiumRewards, std::back_inserter(both));
  }
  freeBox->Show(season.AllRewards(false));
  premiumBox->Show(both);
  ShowIfThere(cardBackPartImageReward, card_backs::GetSeasonCardBackPartSprite(season.AllRewards(true)));
}

}  // namespace season_pass
