/*
 * Shows the state of the hunt in a popup with three faces, and the chest's contents in a second,
 * plain one. For a new hunt, control passes from the tap on the chest to the grab, from there to
 * the lesson, and from the lesson back to the escape, after which the popup closes. A won chest is
 * granted on the collect button, while a lost one is settled as soon as it is shown.
 */
#include "features/troll_hunt/troll_popups.h"

#include "contracts/economy/rewards_service.h"
#include "contracts/tutorials/tutorial_service.h"
#include "engine/animation/animator.h"
#include "engine/core/registry.h"
#include "engine/widgets/button.h"
#include "features/troll_hunt/troll_service.h"
#include "features/troll_hunt/troll_tracking.h"
#include "kit/achievements.h"
#include "kit/views/reward_views.h"
#include "rewards/popup/claim_and_show.h"
#include "ui/localization/localization.h"

namespace troll_hunt {
namespace {

using engine::Ref;
using ui::Localization;
using TrollPopup = CatchTheTrollRewardsPopupController;

economy::RewardBundle::Items ContentsOfTheChest() {
  return Services::Rewards().ResolveToDisplay(Services::CatchTheTroll().Chest(), {}, true).Rewards;
}

}  // namespace

rewards::RewardsPopupOptions ChestWonOptions() {
  return {.customTitleKey = "Meta.CatchTheTroll.ChestWon.Title",
          .rewardDescription = Localization::Get("Meta.CatchTheTroll.ChestWon.SubtitleNormal").Value};
}

DESCRIBE(CatchTheTrollRewardsPopupController) {
  type.From<Popup>().FIELD(found).FIELD(theft).FIELD(foundPrizes).FIELD(won).FIELD(wonPrizes).FIELD(collectButton);
  type.FIELD(lost).FIELD(doneButton);
}
COMPONENT(CatchTheTrollRewardsPopupController)
    .Method<&TrollPopup::TriggerTrollTutorial>("TriggerTrollTutorial")
    .Method<&TrollPopup::OnTrollGone>("OnTrollGone");

Ref<TrollPopup> TrollPopup::Open() {
  const auto popup = ui::PopupManager::Instance().Open<TrollPopup>("troll_hunt/troll_popup");
  // Closes the popup if ShowTheHunt throws. It refers to the local variable, so it must be
  // detached before the return.
  base::Subscription giveUp([&popup] { popup->Close(); });
  popup->ShowTheHunt();
  giveUp.Detach();
  return popup;
}

void TrollPopup::ShowTheHunt() {
  CatchTheTrollService& troll = Services::CatchTheTroll();
  switch (troll.CurrentHuntState()) {
    case HuntState::Active:
      found->Owner().SetActive(true);
      foundPrizes->Show(ContentsOfTheChest());
      OnClick(found, [this] { TriggerTrollGrab(); });
      // The lesson's ShouldRun asks for this mark, so it has to be set before the grab has played.
      return troll.MarkHuntActivationAsSeen();
    case HuntState::Succeeded:
      won->SetActive(true);
      wonPrizes->Show(ContentsOfTheChest());
      OnClick(collectButton, [this] { GrantRewards(); });
      // The state stays Succeeded here. It changes only with the grant, so a popup that is left
      // without collecting does not cost the player the chest.
      return kit::GooglePlayGamesAchievements::Unlock(kit::Achievement::ThisIsHowWeTroll);
    case HuntState::Failed:
      lost->SetActive(true);
      CloseOnClick(doneButton);
      // Nothing is left to pay, so the loss counts as shown at once, without waiting for the
      // button.
      return troll.MarkHuntStateAsCooldown();
    case HuntState::Cooldown:
      return Close();
  }
}

void TrollPopup::TriggerTrollGrab() {
  // A second tap must not start the clip again or be tracked twice.
  if (std::exchange(isGrabbed, true)) return;
  found->SetInteractable(false);
  tracking::RewardsPopupInteraction("chest_found");
  theft->Play("Grab");
}

void TrollPopup::TriggerTrollTutorial() {
  Services::Tutorials().ForceEnterTutorialState(tutorialId);
  // A developer may have switched the lessons off.
  if (!Services::Tutorials().IsAnyTutorialRunning()) TriggerTrollEscape();
}

void TrollPopup::TriggerTrollEscape() {
  if (std::exchange(isEscaping, true)) return;
  // A tap that comes after the escape has begun can then no longer play the grab over it.
  isGrabbed = true;
  Services::CatchTheTroll().MarkHuntActivationAsSeen();
  theft->Play("Escape");
}

void TrollPopup::GrantRewards() {
  Close();
  // GrantTheChest checks the state again and returns an empty grant if the hunt is no longer a
  // success, for example because the event has ended.
  rewards::Show(economy::GameFeature::CatchTheTroll, Services::CatchTheTroll().GrantTheChest(), ChestWonOptions());
}

DESCRIBE(CatchTheTrollInfoPopupController) {
  type.From<Popup>().FIELD(prizes).FIELD(doneButton);
}
COMPONENT(CatchTheTrollInfoPopupController);

void CatchTheTrollInfoPopupController::Open() {
  tracking::InfoPopupOpenButtonInteraction();
  ui::PopupManager::Instance().Open<CatchTheTrollInfoPopupController>(
      "troll_hunt/troll_info_popup", ui::PopupSettings::Default().WithAutoCloseOnBackground());
}

void CatchTheTrollInfoPopupController::OnOpened() {
  prizes->Show(ContentsOfTheChest());
  CloseOnClick(doneButton);
  // The prizes belong to the running event, so the popup does not outlive it. EndEvent publishes
  // this one.
  CloseOn<CatchTheTrollEndedEvent>();
}

base::OptionalText CatchTheTrollInfoPopupController::TrackingDetails() const {
  return tracking::InfoPopupDetails();
}

}  // namespace troll_hunt
