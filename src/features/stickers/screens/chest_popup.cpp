/*
 * Fills the chest popup with a panel for each chest in the model's configuration and carries out
 * the purchase. The list's data is the same model repeated once per chest, so a panel learns which
 * chest it stands for through Show, called in list order after the data source is set. A press on
 * the price buys by that index and then either shows the contents or a tooltip about missing
 * tokens.
 */
#include "features/stickers/screens/chest_popup.h"

#include <fmt/core.h>

#include "contracts/economy/rewards_service.h"
#include "engine/core/registry.h"
#include "engine/widgets/button.h"
#include "engine/widgets/label.h"
#include "features/stickers/screens/sticker_views.h"
#include "features/stickers/sticker_tracker.h"
#include "kit/views/time_tag.h"
#include "rewards/popup/claim_and_show.h"
#include "ui/controls/state_root.h"
#include "ui/tooltips/tooltip.h"

namespace stickers {
namespace {

using engine::Ref;

}  // namespace

// One chest with its contents and its price. It is the model's chest of its own place in the list, and its states are
// Chest0, Chest1 and so on.
class StickerCollectionSuitcasePanel final : public ui::ListItemOf<Model> {
 public:
  static void Describe(base::Describing<StickerCollectionSuitcasePanel>& type);

  // Must run before a purchase makes sense, since it stores the index that BuyChest gets later. An
  // index past the last chest makes at() throw.
  void Show(size_t index) {
    chestIndex = index;
    const TokenChest& chest = Data()->Config().Chests().at(index);
    Owner().SetName(fmt::format("Chest{}", index));
    // The state is looked up by the object's name, so the name has to be set first; index 2 gives
    // Chest2 for both.
    looks->SetState(Owner().Name());
    priceButtonText->SetText(std::to_string(chest.tokenCost));
    packs->SetDataSource(chest.packs);
    // A copy, because the loop below swaps each reward for its display form and the model's chest
    // must keep the original.
    std::vector<economy::SingleReward> rewards = chest.rewards;
    for (economy::SingleReward& reward : rewards) reward = Services::Rewards().ResolveToDisplay(reward);
    additionalRewards->SetDataSource(rewards);
    // The button explains a guarantee, so it is shown just for chests with at least one
    // StickerPack05 among their packs.
    infoButton->Owner().SetActive(
        std::ranges::count(chest.packs, economy::RewardType::StickerPack05, &economy::SingleReward::type) > 0);
  }

 private:
  // The handlers read chestIndex when pressed, not when they are attached, so they can be set up
  // before Show has run.
  void OnCreated() override {
    OnClick(priceButton, [this] { OnPriceButtonClick(); });
    OnClick(infoButton, [this] { ShowInfoTooltip(); });
  }

  void OnPriceButtonClick() {
    std::optional<economy::Granted> contents = Data()->BuyChest(chestIndex);
    // No contents means that nothing was bought, so neither the tracking nor the reward display
    // below takes place.
    if (!contents) return ShowOutOfTokensTooltip();
    StickerCollectionTracker::TrackGuiInteractionEvent(telemetry::GuiPlace::StickerCollectionChestPopup,
                                                       telemetry::GuiElement::BuyButton, *Data());
    // The contents are moved out here, so nothing after this line may read them.
    rewards::Show(gameFeature, std::move(*contents));
  }

  void ShowOutOfTokensTooltip() const {
    ui::TooltipBuilder tooltip(priceButton->Place().Position());
    tooltip.AsInfo().WithClickSource("ShowOutOfTokensTooltip").WithOrientation(ui::ToolTipOrientation::Vertical);
    tooltip.WithTitle("Meta.Stickers.OutOfTokens.Title").WithDescription("Meta.Stickers.OutOfTokens.Text").Show();
  }

  void ShowInfoTooltip() const {
    ui::TooltipHelper::Explain(infoButton->Place(), "Meta.Stickers.ExchangePopup.NewGuaranteed", "ShowInfoTooltip",
                               ui::ToolTipOrientation::Vertical);
  }

  Ref<ui::StateRoot> looks;
  Ref<ui::ListView> packs;
  Ref<ui::ListView> additionalRewards;
  Ref<engine::Button> priceButton;
  Ref<engine::Label> priceButtonText;
  Ref<engine::Button> infoButton;
  size_t chestIndex = 0;
};

DESCRIBE(StickerCollectionSuitcasePanel) {
  type.FIELD(looks).FIELD(packs).FIELD(additionalRewards).FIELD(priceButton).FIELD(priceButtonText).FIELD(infoButton);
}
COMPONENT(StickerCollectionSuitcasePanel);

DESCRIBE(StickerCollectionChestPopup) {
  type.From<kit::Popup>().FIELD(tokenView).FIELD(timeTag).FIELD(suitcases);
}
COMPONENT(StickerCollectionChestPopup);

Ref<StickerCollectionChestPopup> StickerCollectionChestPopup::Open(const Model& model) {
  return OpenFor<StickerCollectionChestPopup>(model, model->UI().tokenPopup);
}

void StickerCollectionChestPopup::OnOpened() {
  tokenView->Initialize(model);
  timeTag->Follow([model = model] { return model->Countdown(); });
  // With 3 chests this makes 3 entries of one model, whose number alone matters: it decides how
  // many panels there are.
  suitcases->SetDataSource(std::vector<Model>(model->Config().Chests().size(), model));
  size_t index = 0;
  // Panels take their index from their position, so ItemViews has to give them in the order of the
  // chests.
  for (const auto& panel : suitcases->ItemViews<StickerCollectionSuitcasePanel>()) panel->Show(index++);
  CloseAfterTheLastCapstone();
}

}  // namespace stickers
