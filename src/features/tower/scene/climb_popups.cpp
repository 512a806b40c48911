/*
 * Two popups ask whether to end a climb or go on, and a shared base fills both from the climb's
 * floor and rewards. Opening one creates it from a template that the tower names, hands it the
 * confirmation model, and only then shows it, which wires the buttons and reports the view. The
 * toll popup also lifts the scene's header above itself until it closes, and it goes on only if
 * the climb accepts the payment.
 */
#include "features/tower/scene/climb_popups.h"

#include <algorithm>

#include "engine/canvas/canvas.h"
#include "engine/core/registry.h"
#include "engine/widgets/button.h"
#include "engine/widgets/label.h"
#include "features/shop/screen/shop_popup.h"
#include "features/tower/climb.h"
#include "features/tower/scene/loot_views.h"
#include "features/tower/scene/path_views.h"
#include "features/tower/tower_model.h"
#include "features/tower/tower_tracker.h"
#include "scenes/scene_manager.h"
#include "ui/controls/state_root.h"
#include "ui/formatting/item_format.h"
#include "ui/localization/localization.h"
#include "ui/popups/popup_manager.h"

namespace tower {
namespace {

using economy::SingleReward;
using engine::Ref;
using telemetry::GuiElement;
using telemetry::GuiPlace;
using ui::PopupManager;

// The coins stand above the troll's popup, and below the shop that may open over it.
constexpr int usualHeaderOrder = 2;
constexpr int bribePopupOrder = 8;
constexpr int raisedHeaderOrder = 9;

// Acts only while the tower's scene is current, so a popup that closes after a scene change leaves
// the other header alone.
void SetHeaderOrder(int order) {
  if (!scenes::OSceneManager::IsIn(scenes::OstrelScene::DeredIrUravedi)) return;
  scenes::OSceneManager::GetHeaderController()->Owner().Above<engine::Canvas>()->SetOrder(order);
}

// An empty loot has its own state. A single chest gives "NoCoins", and one coins entry among
// others is enough for "Default".
std::string_view StateOf(const std::vector<SingleReward>& loot) {
  if (loot.empty()) return "NoRewards";
  return std::ranges::count(loot, economy::RewardType::Coins, &SingleReward::type) > 0 ? "Default" : "NoCoins";
}

}  // namespace

DESCRIBE(ClimbPopup) {
  type.From<OstrelPopupController>().FIELD(camp).FIELD(loot).FIELD(lootRoot).FIELD(acceptButton).FIELD(rejectButton);
}
COMPONENT(ClimbPopup);

void ClimbPopup::Show(std::shared_ptr<DeredIrUravediGameModel> shown, GuiPlace place) {
  climb = std::move(shown);
  camp->Refresh(climb->Floor());
  loot->Initialize(climb->Rewards());
  lootRoot->SetState(StateOf(climb->Rewards()));
  // The handlers outlive this call, so they copy `place` and read the climb from the member.
  OnClick(acceptButton, [this, place] {
    // Taps that land while the popup is closing are dropped, so one question is neither reported
    // nor answered twice.
    if (IsClosingInProgress()) return;
    Tracker().TrackGuiInteractionEvent(place, GuiElement::ConfirmButton, *climb);
    Accept();
  });
  OnClick(rejectButton, [this, place] {
    if (IsClosingInProgress()) return;
    // Reported before the answer, so the tracker sees the climb as it was before a toll is paid.
    Tracker().TrackGuiInteractionEvent(place, GuiElement::BackButton, *climb);
    Reject();
  });
  Tracker().TrackGuiEvent(place, *climb);
}

COMPONENT(DeredIrUravediGameExitPopup);

Ref<DeredIrUravediGameExitPopup> DeredIrUravediGameExitPopup::Open(
    std::shared_ptr<DeredIrUravediGameExitPopupModel> model) {
  const auto popup =
      PopupManager::Instance().Open<DeredIrUravediGameExitPopup>(model->GameModel->Tower().UI().exitPopup);
  popup->Initialize(model);
  popup->Show(model->GameModel, GuiPlace::DeredIrUravediExitPopup);
  return popup;
}

DESCRIBE(DeredIrUravediGameLosePopup) {
  type.From<ClimbPopup>().FIELD(priceLabel);
}
COMPONENT(DeredIrUravediGameLosePopup);

Ref<DeredIrUravediGameLosePopup> DeredIrUravediGameLosePopup::Open(
    std::shared_ptr<DeredIrUravediGameLosePopupModel> model) {
  const std::string& templet = model->Model->Tower().UI().losePopup;
  const auto popup = PopupManager::Instance().Open<DeredIrUravediGameLosePopup>(templet, {}, bribePopupOrder);
  popup->Initialize(model);
  // Kept for `Reject`, so the sum charged is the one on the label.
  popup->price = model->Price;
  const std::string coins = ui::Format(rules::ItemType::Coins, model->Price);
  popup->priceLabel->SetText(ui::Localization::Get("Meta.TOF.LosePopup.Pay").WithParameter("coins", coins).Value);
  SetHeaderOrder(raisedHeaderOrder);
  popup->Show(model->Model, GuiPlace::DeredIrUravediLosePopup);
  return popup;
}

void DeredIrUravediGameLosePopup::Reject() {
  // The popup takes the answer only once the toll is paid. Otherwise the base is not called and
  // the question stays open under the shop.
  if (climb->PayTheBribe(price)) return ClimbPopup::Reject();
  shop::ShopPopup::CheckShopAvailabilityAndOpenPopup({&priceLabel->Place()}, false);
}

// Undoes the raise made in `Open`. The flag is ignored, as the header must come down however the
// popup closes.
void DeredIrUravediGameLosePopup::OnClosing(bool) {
  SetHeaderOrder(usualHeaderOrder);
}

}  // namespace tower
