/*
 * Shows the player a list of granted rewards in a popup. Both ways of opening it take a new popup
 * from PopupManager, set its four texts and then run Init, which wires the button, fills the grid
 * and reports to telemetry. The rewards are only displayed here: nothing in this code adds them to
 * an inventory. Each one becomes a copy of the item template, which loads its own icon and formats
 * its own amount.
 */
#include "ui/popups/granted_rewards_popup.h"

#include <fmt/core.h>

#include "base/json_text.h"
#include "engine/canvas/layout.h"
#include "engine/core/registry.h"
#include "engine/drawing/sprite.h"
#include "engine/templates/template.h"
#include "engine/widgets/button.h"
#include "engine/widgets/image.h"
#include "engine/widgets/label.h"
#include "telemetry/gui_tracking.h"
#include "telemetry/tracking_service.h"
#include "ui/formatting/item_format.h"
#include "ui/items/item_icons.h"
#include "ui/localization/localization.h"

namespace ui {

using Popup = GenericGrantedRewardsPopupController;

DESCRIBE(GenericRewardItem) {
  type.FIELD(rewardIcon).FIELD(rewardAmount);
}
COMPONENT(GenericRewardItem);

void GenericRewardItem::Init(rules::ItemType type, int64_t amount) {
  const auto icon = LoadIconSprite(type);
  // The item owns the icon handle, because the local one ends with this call while the sprite is
  // still on show.
  Own(icon);
  rewardIcon->SetSprite(icon.LoadedAsset());
  rewardAmount->SetText(Format(type, amount, ItemFormat::PrefixPlus));
}

DESCRIBE(GenericGrantedRewardsPopupController) {
  type.From<OstrelPopupController>().FIELD(titleText).FIELD(subtitleText).FIELD(descriptionText).FIELD(buttonText);
  type.FIELD(acknowledgeButton).FIELD(rewardItemsGroup).FIELD(rewardItemTemplet);
}
COMPONENT(GenericGrantedRewardsPopupController);

engine::Ref<Popup> Popup::Open(GenericGrantedRewardsPopupType popupType, const Items& rewardItems,
                               std::string_view customPopupPrefixValue) {
  const auto popup = PopupManager::Instance().Open<Popup>();
  const std::string typeName = base::TextOf(popupType);
  framework::Log::Info(
      fmt::format("GenericGrantedRewardsPopupController.Init, popupType: {}, customPopupPrefixValue: {}", typeName,
                  customPopupPrefixValue));
  // Claim without a prefix gives "Meta.ClaimPopup.Title" and so on; a prefix "Gift" gives
  // "Meta.GiftPopup.Title" whatever the type is.
  const std::string start =
      fmt::format("Meta.{}Popup.", customPopupPrefixValue.empty() ? typeName : customPopupPrefixValue);
  popup->SetTexts(start + "Title", start + "Subtitle", start + "Description", start + "Button");
  popup->Init(popupType, rewardItems);
  return popup;
}

engine::Ref<Popup> Popup::Open(const Items& rewardItems, std::string_view titleKey, std::string_view subtitleKey,
                               std::string_view descriptionKey, std::string_view buttonKey) {
  const auto popup = PopupManager::Instance().Open<Popup>();
  popup->SetTexts(titleKey, subtitleKey, descriptionKey, buttonKey);
  // There is no type to pass on here. FreeRecovery affects neither texts nor items; Init uses it
  // just as the reason in telemetry.
  popup->Init(GenericGrantedRewardsPopupType::FreeRecovery, rewardItems);
  return popup;
}

void Popup::SetTexts(std::string_view titleKey, std::string_view subtitleKey, std::string_view descriptionKey,
                     std::string_view buttonKey) {
  titleText->SetText(Localization::Get(titleKey));
  subtitleText->SetText(Localization::Get(subtitleKey));
  descriptionText->SetText(Localization::Get(descriptionKey));
  buttonText->SetText(Localization::Get(buttonKey));
}

void Popup::Init(GenericGrantedRewardsPopupType popupType, const Items& rewardItems) {
  constexpr auto place = telemetry::GuiPlace::CustomRewardPopup;
  // This closes with Close(), not Close(true), so IsCloseButtonAllowed isn't asked and
  // IsCloseButtonClicked stays false.
  CloseOnClick(acknowledgeButton);
  CreateRewardItems(rewardItems);
  const std::string details = base::JsonObjectBuilder().Add("reason", base::TextOf(popupType)).ToString();
  // The listener runs long after Init has returned, so it holds its own copy of the details.
  Closing.AddListener([details] {
    telemetry::TrackGuiInteraction(Services::Tracking(), place, telemetry::GuiElement::CloseButton, details);
  });
  telemetry::TrackGuiShown(Services::Tracking(), place, details);
}

void Popup::CreateRewardItems(const Items& rewardItems) {
  rewardItemsGroup->Owner().DestroyAllChildren();
  // One reward gets a single column; three rewards get two columns, and so two rows.
  rewardItemsGroup->SetColumns(rewardItems.size() == 1 ? 1 : 2);
  for (const rules::InventoryItem& item : rewardItems) {
    const auto view = engine::Instantiate(rewardItemTemplet, &rewardItemsGroup->Owner());
    // The copy is switched on explicitly, so it shows even if the template itself is inactive.
    view->Owner().SetActive(true);
    view->Init(item.Type, item.Amount);
  }
}

}  // namespace ui
