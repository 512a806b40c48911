/*
 * Opens the popup that asks before a level is given up, fills it and reports what the player does
 * with it. `Show` picks a template, stores the outcome and the two actions, and only then fills
 * the popup, either with streaks or with reward tiles, asking the features for their part. The
 * buttons run their action, track the tap and close; the closing hook handles what the other ways
 * out need. The stored outcome is read until the popup has closed.
 */
#include "rewards/lose/lose_popup_controller.h"

#include <fmt/core.h>

#include "contracts/audio/audio_settings.h"
#include "contracts/economy/inventory_service.h"
#include "engine/core/registry.h"
#include "engine/widgets/button.h"
#include "engine/widgets/label.h"
#include "player_data/settings/gameplay_settings.h"
#include "rewards/level_end.h"
#include "rewards/lose/lose_streak_popup_controller.h"
#include "rewards/widgets/reward_tray.h"
#include "telemetry/gui_tracking.h"
#include "ui/controls/state_root.h"
#include "ui/items/inventory_item_view.h"
#include "ui/localization/localization.h"

namespace rewards {
namespace {

using economy::RewardType;
using engine::Ref;
using telemetry::GuiElement;
using telemetry::GuiPlace;
using ui::Localization;

}  // namespace

DESCRIBE(LosePopupController) {
  type.From<OstrelPopupController>().FIELD(popupGO).FIELD(loseStreakPopupController).FIELD(headerText);
  type.FIELD(coinsAmount).FIELD(backButton).FIELD(continueButton).FIELD(panelButton).FIELD(levelRewards);
  type.FIELD(extraRewards).FIELD(questRewardTooltip).FIELD(betupStamp).FIELD(stampLabel);
}
COMPONENT(LosePopupController);

// The end of content takes precedence over difficulty. Otherwise the suffix decides: a Hard level
// gives `level_lose_hard`, and a bonus level plain `level_lose`.
std::string LosePopupController::GetLosePopupPath(const session::EndGameData& data) {
  return IsEndOfContent() ? "level_lose_end_of_content" : "level_lose" + DifficultySuffix(data);
}

Ref<LosePopupController> LosePopupController::Show(std::shared_ptr<session::EndGameData> data, Action continueAction,
                                                   Action backAction) {
  // The sound and the template path both read `data`, so they must come before it is moved into
  // the popup.
  Settings::AudioSettings().TryGetGameplayStopSound(data->LevelData->Difficulty).Trigger();
  const auto popup = ui::PopupManager::Instance().Open<LosePopupController>(
      GetLosePopupPath(*data), ui::PopupSettings::Default().WithAutoCloseOnBackground());
  popup->endGameData = std::move(data);
  popup->continueAction = std::move(continueAction);
  popup->abortAction = std::move(backAction);
  // Needs `endGameData`, so it cannot run from `OnCreated`, where the outcome is not stored yet.
  popup->ShowImpl();
  return popup;
}

// Does nothing when no such popup is open. It may be called from within the continue action
// itself.
void LosePopupController::ClearContinueAction() {
  if (const auto popup = ui::PopupManager::Instance().Find<LosePopupController>()) popup->SetContinueAction({});
}

void LosePopupController::OnCreated() {
  OnClick(backButton, [this] { OnBackButtonPressed(); });
  OnClick(continueButton, [this] { OnContinueButtonPressed(); });
  // One tap hides the tooltip that `AddLoss` may have shown; the button then switches itself off,
  // so it works once per popup.
  OnClick(panelButton, [this] {
    questRewardTooltip->Owner().SetActive(false);
    panelButton->SetInteractable(false);
  });
}

// Drops the callbacks together with whatever they captured, so that nothing is kept alive through
// them.
void LosePopupController::OnDestroyed() {
  continueAction = {};
  abortAction = {};
}

void LosePopupController::ShowImpl() {
  // The setting is tested first because `InitLoseStreak` creates views as it answers. If it finds
  // no streak it has created none, and the ordinary rewards are shown.
  if (Settings::Gameplay().LoseStreakPopupEnabled && loseStreakPopupController->InitLoseStreak()) {
    popupGO->SetActive(false);
    loseStreakPopupController->Show();
  } else {
    UpdateRewards();
  }
  coinsAmount->SetText(
      ui::LocalizationUtilities::CurrencyAmountToNumericString(Services::Inventory().GetCoinsRealBalance()));
  UpdateLabels();
  LoseFeature::TellEach([](LoseFeature& feature) { feature.OnLosePopupShown(); });
  telemetry::TrackGuiShown(Services::Tracking(), GuiPlace::LosePopup, ButtonDetails());
}

bool LosePopupController::IsRetry() const {
  return endGameData->Reason == session::FinishedGameReasonType::Retry;
}

void LosePopupController::UpdateLabels() {
  // The button needs a label somewhere below it, as the result is dereferenced straight away.
  engine::Label& caption = *continueButton->Owner().FirstBelow<engine::Label>(engine::Which::All);
  if (IsRetry()) {
    headerText->SetText(Localization::Get("General.EndGamePopup.RetryTitle"));
    caption.SetText(Localization::Get("General.EndGamePopup.RetryButton"));
  } else {
    headerText->SetText(Localization::Get("General.EndGamePopup.QuitTitle"));
    caption.SetText(Localization::Get("General.EndGamePopup.QuitButton"));
  }
}

void LosePopupController::UpdateRewards() {
  const session::EndGameData& data = *endGameData;
  // Serves both as the state's name and as the text: a multiplier of 3 gives "x3". The stamp takes
  // that state if at least one feature accepts the stake, and "Disabled" otherwise.
  const std::string stamp = fmt::format("x{}", MultiplierOf(data));
  const auto acceptsStake = [&data](const LoseFeature* feature) { return feature->AcceptsStakeOn(data); };
  betupStamp->SetState(std::ranges::any_of(LoseFeature::All(), acceptsStake) ? stamp : "Disabled");
  stampLabel->SetText(stamp);

  // The amounts have the stake in them already.
  if (data.Stars() > 0) levelRewards->AddTile()->SetReward({RewardType::Stars, data.Stars()});
  // Unlike the stars, coins get a tile even when the sum is 0. Bonus coins and won coins are added
  // into one amount.
  levelRewards->AddTile()->SetSingleReward({RewardType::Coins, data.BonusLevelCoins() + data.LevelWonCoins()},
                                           ui::ItemFormat::ThousandsK);
  LoseFeature::TellEach([&](const LoseFeature& feature) {
    if (const std::optional<Loss> loss = feature.LossOf(data)) AddLoss(*loss);
  });
}

void LosePopupController::AddLoss(const Loss& loss) {
  RewardController& tile = *extraRewards->AddTile();
  // The reward goes first so that a picture or text of the loss replaces what the reward has set.
  if (loss.reward) tile.SetReward(*loss.reward);
  if (!loss.picture.empty()) tile.SetPicture(loss.picture);
  if (!loss.text.empty()) tile.RewardAmountLabel()->SetText(loss.text);
  if (!loss.milestone) return;
  questRewardTooltip->SetItem(*loss.milestone);
  // There is one tooltip for the whole popup, and it moves to the tile it explains. With several
  // milestones, the last one added keeps it.
  questRewardTooltip->Owner().SetParent(&tile.Owner(), engine::Keep::Local);
  questRewardTooltip->Owner().SetActive(true);
}

void LosePopupController::OnBackButtonPressed() {
  // Must be set before `Close`, because `OnClosing` uses it to tell that the player goes back to
  // the level.
  isBackButtonClicked = true;
  if (abortAction) abortAction();
  Track(GuiElement::BackButton);
  Close();
}

// Runs a copy of the action: `ClearContinueAction` may empty the member meanwhile, which would
// destroy the callable in the middle of its own call.
void LosePopupController::OnContinueButtonPressed() {
  // The action may clear itself while it runs.
  if (const Action action = continueAction) action();
  Track(IsRetry() ? GuiElement::TryAgainButton : GuiElement::QuitButton);
  Close();
}

// Undoes the stop sound of `Show` when play goes on, that is after the back or close button but
// not after the continue button. A tap on the background arrives here as a close too, and is
// tracked as one; the other buttons have tracked themselves already.
void LosePopupController::OnClosing(bool isCloseButtonClicked) {
  if (isBackButtonClicked || isCloseButtonClicked) {
    Settings::AudioSettings().TryGetGameplayStartSound(endGameData->LevelData->Difficulty).Trigger();
  }
  if (isCloseButtonClicked) Track(GuiElement::CloseButton);
}

std::string LosePopupController::ButtonDetails() const {
  return telemetry::GetCoreDetails({{"button", IsRetry() ? "retry" : "quit"}, {"fomo_popup", "False"}});
}

void LosePopupController::Track(GuiElement element) const {
  telemetry::TrackGuiInteraction(Services::Tracking(), GuiPlace::LosePopup, element, ButtonDetails());
}

}  // namespace rewards
