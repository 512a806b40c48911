/*
 * Sets up one screen for each gallery entry: kit samples, popups, tooltips and toasts. Most popup
 * entries show the town and then call the popup's opening function with sample content. Tooltip
 * and toast entries call ShowNotices first and then publish an event on the context, as they open
 * nothing directly.
 */
#include "engine/canvas/ui_transform.h"
#include "engine/drawing/screen.h"
#include "engine/drawing/sprite.h"
#include "engine/testing/gallery.h"
#include "engine/widgets/label.h"
#include "ui/controls/list_view.h"
#include "ui/localization/localization.h"
#include "ui/popups/error_popup.h"
#include "ui/popups/generic_popups.h"
#include "ui/popups/granted_rewards_popup.h"
#include "ui/testing/ui_world.h"
#include "ui/toasts/toast_service.h"
#include "ui/tooltips/tooltip.h"

namespace ui {
namespace {

using rules::ItemType;

// For popups and toasts, which get finished texts here. The tooltip builder gets plain keys
// instead, since GenericTooltipView translates them itself.
LocalizedString Text(std::string_view key) {
  return Localization::Get(key);
}

// Call it before publishing a tooltip or toast event: it builds the notices over the town and lets
// five steps pass, so that they are up when the event comes.
void ShowNotices() {
  UiWorld::ShowTown();
  UiWorld::Build("Scene world\n  Notices : ui/notices");
  UiWorld::Step(5);
}

// Takes shares of the screen, so a tooltip keeps its relative place at any size: (0.5, 0.3) on a
// screen of 1000 by 2000 is (500, 600).
engine::Vec3 OnScreen(float x, float y) {
  return {engine::Screen::Size() * engine::Vec2(x, y), 0};
}

GALLERY(UiWorld, kit_parts) {
  Build("Parts : samples/kit_parts", ShowTown())->FirstBelow<ListView>()->SetDataSource(std::vector{1, 2, 3, 4, 5});
}

GALLERY(UiWorld, kit_prize_popup) {
  Build("Level : sample_table");
  PopupManager::Instance().Open<OstrelPopupController>("samples/kit_prizes");
}

GALLERY(UiWorld, info_popup) {
  ShowTown();
  ShowGenericInfoPopup(Text("General.NoInternet.Text"), Text("General.NoInternet.Description"),
                       Text("General.Button.Ok"), true);
}

GALLERY(UiWorld, confirmation_popup) {
  ShowTown();
  ShowGenericConfirmationPopup(Text("Meta.FreeRecoveryPopup.Title"), Text("Meta.FreeRecoveryPopup.Description"),
                               Text("Meta.FreeRecoveryPopup.Button"), Text("General.Button.Cancel"), {}, {});
}

GALLERY(UiWorld, text_popup) {
  ShowTown();
  ShowGenericTextPopup(Text("Meta.PreRegPopup.Title"), Text("Meta.PreRegPopup.Subtitle"),
                       Text("Meta.PreRegPopup.Description"), engine::Assets::Get<engine::Sprite>("chest"));
}

GALLERY(UiWorld, loading_popup) {
  ShowTown();
  ShowGenericLoadingPopup(true);
}

GALLERY(UiWorld, granted_rewards_popup) {
  ShowTown();
  GenericGrantedRewardsPopupController::Open(
      GenericGrantedRewardsPopupType::Compensation,
      {{ItemType::Coins, 12500}, {ItemType::WildCard, 2}, {ItemType::Lollipop, 1}});
}

GALLERY(UiWorld, input_string_popup) {
  // Builds the template itself, with the input field already filled in, instead of calling an
  // opening function.
  Build("Ask : input_string_popup_controller on Input:TextField.text=Sunny", ShowTown());
}

GALLERY(UiWorld, error_popup) {
  ShowTown();
  ErrorPopup::Open({"KeyNotFoundError: Key not found: Undo", "ui::ToolTipController::Open\nengine::Loop::Step",
                    ErrorPopupWatcherService::CreateContext()});
}

GALLERY(UiWorld, tooltip_with_button) {
  ShowNotices();
  // The action does nothing but has to be there: GenericTooltipView hides the button when the
  // event brings no action.
  context.Publish(TooltipBuilder(OnScreen(0.85f, 0.6f))
                      .WithButton()
                      .WithTitle("General.NoInternet.Text")
                      .WithDescription("General.NoInternet.Description")
                      .WithButtonAction("General.Button.Ok", [] { return base::Routine(); })
                      .Build());
}

GALLERY(UiWorld, tooltip_with_rewards) {
  using economy::RewardType;
  ShowNotices();
  // The amounts run from one digit to four, so labels of different widths appear together.
  context.Publish(TooltipBuilder(OnScreen(0.5f, 0.3f))
                      .AsReward()
                      .WithOrientation(ToolTipOrientation::Vertical)
                      .WithRewards({{RewardType::Coins, 2500}, {RewardType::WildCards, 1}, {RewardType::Undo, 3}})
                      .Build());
}

GALLERY(UiWorld, toast) {
  ShowNotices();
  context.Publish(ToastNotificationShowEvent{{Text("Meta.ClaimPopup.Title"), Text("Meta.ClaimPopup.Description")}});
}

GALLERY(UiWorld, toast_of_a_task) {
  // This toast has a title and a feature string but no description, unlike the one above.
  ShowNotices();
  context.Publish(
      ToastNotificationShowEvent{{.Title = Text("Meta.ClaimPopup.Subtitle"), .FeatureString = "DailyTasks"}});
}

}  // namespace
}  // namespace ui
