/*
 * Opens the digging event's popups, supplies their texts and pays out the gifts of finished
 * stages. The board popup picks its template by mode, and the hard mode's start popup leads to it
 * on closing. Rewards are worked off from records of what is owed: first the gifts, each in its
 * own popup, and then the finishes of a mode. A finish closes the board, and either celebrates the
 * end of the event or moves on to the next stage.
 */
#include "features/digging/digging_event_popups.h"

#include <fmt/core.h>

#include <algorithm>

#include "contracts/economy/game_feature.h"
#include "contracts/economy/rewards_service.h"
#include "engine/core/registry.h"
#include "engine/widgets/button.h"
#include "features/digging/digging_event_service.h"
#include "features/digging/digging_event_tracking.h"
#include "kit/achievements.h"
#include "kit/celebration/celebration_popup.h"
#include "kit/text_table.h"
#include "rewards/popup/claim_and_show.h"
#include "ui/localization/localization.h"

namespace digging {
namespace {

using economy::GameFeature;
using engine::Ref;
using ui::Localization;
using ui::PopupManager;

constexpr auto vanishes = ui::PopupSettings::Default().WithNoAnimateOut();

std::string StageText() {
  const auto text = Digging().IsHardMode() ? Localization::Get("Meta.WhiteChocolateHunt.Stage")
                                           : Localization::Get("Meta.ChocolateHunt.Stage");
  // Stages count from 0 inside and from 1 on screen.
  return text.WithParameter("stage", Digging().CurrentModeStageIndex() + 1);
}

std::string LayersText() {
  return Localization::Get("Meta.WhiteChocolateHunt.Layers")
      .WithParameter("0", Digging().HardModeWhiteChocolateStepsRequired());
}

std::string ChefText() {
  // Counts the sweets that aren't fully revealed, so one that is partly dug out still counts as
  // left.
  const auto isHidden = [](const HiddenRozazPosition& sweet) { return !Digging().RozazRevealed(sweet); };
  const int64_t left = std::ranges::count_if(Digging().HiddenRozazPositions(), isHidden);
  if (left == 0) return Localization::Get("Meta.ChocolateHunt.AllFound");
  if (left == 1) return Localization::Get("Meta.ChocolateHunt.OneLeft");
  // The layers are explained until the first square is cleared. The case of a single sweet is
  // tested earlier, so a hard stage with just one left shows that text instead.
  if (Digging().IsHardMode() && Digging().ChocolatesCleared() == 0) return LayersText();
  return Localization::Get("Meta.ChocolateHunt.SweetsLeft").WithParameter("sweets", left);
}

std::string SpoonsPerWinText() {
  return fmt::format("+{}", Settings::DiggingEventSettings().numberOfSpoonsRewardedPerLevel);
}

// The table holds functions and not finished strings, so a text can be worked out from the state
// at the time it is needed.
const kit::TextTable texts(
    "Digging", {{"Stage", StageText}, {"Chef", ChefText}, {"Layers", LayersText}, {"SpoonsPerWin", SpoonsPerWinText}});

void OnInfoButtonPressed() {
  DiggingEventTracking::TrackClickingEventInfoButton();
  DiggingEventInfoPopup::Open()->Closing.AddListener(&DiggingEventTracking::TrackClickingEventInfoPopupCloseButton);
}

// A bare JSON member without braces, so that callers can join it to others, as ClaimRewards does
// after the stage.
std::string SkinMember(bool isHardMode) {
  return fmt::format(R"("Skin":"{}")", DiggingEventTracking::SkinOf(isHardMode));
}

void Celebrate(bool isHardMode) {
  if (isHardMode) {
    kit::CelebrationPopup::Open(kit::CelebrationPopup::diggingHardPath, GameFeature::DiggingEvent, SkinMember(true));
  } else {
    kit::CelebrationPopup::Open(GameFeature::DiggingEvent, SkinMember(false));
  }
}

// The event may be over by now, and even the next one on.
void FinishMode(int32_t lastStage) {
  // The mode follows from the stage that was recorded, not from the service's present mode. With 8
  // regular stages, 7 ends the regular mode and 8 or more is hard.
  const bool isHardMode = lastStage >= Digging().RegularStageCount();
  Services::EventBus().PublishToAll(economy::DiggingEventLastStageCompletedEvent{isHardMode});
  // The board's finishing routine sees the popup closing and stops, instead of building another
  // stage.
  if (const auto board = PopupManager::Instance().Find<DiggingEventPopup>()) board->Close();
  // After the final stage there is nothing to move on to, so the stage is left as it is.
  if (lastStage == Digging().FinalStageIndex()) return Celebrate(isHardMode);
  Digging().LeaveCompletedStage();
  if (Digging().IsHardMode() && Digging().ShouldIconBeVisible()) DiggingEventStartPopupHard::Open();
}

// Records the finish as a debt of its own, with the stage in its details. ClaimRewards settles it
// after its loop over the gifts.
void NoteTheFinish(const economy::OwedReward& lastGift) {
  economy::Owe({.kind = owedFinish, .details = lastGift.details}, economy::noMark);
}

}  // namespace

DESCRIBE(DiggingEventPopup) {
  type.From<Popup>().FIELD(board).FIELD(infoButton).FIELD(timeTag);
}
COMPONENT(DiggingEventPopup);

Ref<DiggingEventPopup> DiggingEventPopup::Open() {
  const auto open = PopupManager::Instance().Find<DiggingEventPopup>();
  // A popup that is already closing doesn't count as open, and a new one is made.
  if (open && !open->IsClosingInProgress()) return open;
  // Comes before the template is chosen, because leaving a stage can change the mode.
  Digging().LeaveCompletedStage();
  const auto popup = PopupManager::Instance().Open<DiggingEventPopup>(
      Digging().IsHardMode() ? "ui_DiggingEventPopupHard" : "ui_DiggingEventPopup");
  // The exchange resets the flag, so the info popup opens by itself once, and after the board
  // popup.
  if (std::exchange(Digging().ShowInfoWhenOpeningPopup, false)) OnInfoButtonPressed();
  return popup;
}

void DiggingEventPopup::OnOpened() {
  OnClick(infoButton, [this] {
    if (!board->IsUIBlocked()) OnInfoButtonPressed();
  });
  timeTag->Follow([] { return Digging().TimeLeft(); });
}

COMPONENT(DiggingEventInfoPopup);

Ref<DiggingEventInfoPopup> DiggingEventInfoPopup::Open() {
  DiggingEventTracking::TrackEventInfoPopupShown();
  return PopupManager::Instance().Open<DiggingEventInfoPopup>(
      Digging().IsHardMode() ? "ui_DiggingEventInfoPopupHard" : "ui_DiggingEventInfoPopup", vanishes);
}

DESCRIBE(DiggingEventStartPopupHard) {
  type.From<Popup>().FIELD(spoons).FIELD(doneButton);
}
COMPONENT(DiggingEventStartPopupHard);

Ref<DiggingEventStartPopupHard> DiggingEventStartPopupHard::Open() {
  return PopupManager::Instance().Open<DiggingEventStartPopupHard>("ui_DiggingEventStartHard", vanishes);
}

void DiggingEventStartPopupHard::OnOpened() {
  DiggingEventTracking::TrackExtensionUnlockedPopupShown();
  CloseOnClick(doneButton);
  for (const Ref<engine::SceneObject>& spoon : std::vector(spoons->Children())) {
    // Sibling indices start at 0, so with 3 steps the first three spoons are shown and the rest
    // hidden.
    spoon->SetActive(spoon->SiblingIndex() < Digging().HardModeWhiteChocolateStepsRequired());
  }
}

void DiggingEventStartPopupHard::OnClosing(bool /*isCloseButtonClicked*/) {
  // Leads on to the board, unless the event's icon should no longer be visible.
  if (Digging().ShouldIconBeVisible()) DiggingEventPopup::Open();
}

base::Task<> ClaimRewards(base::CancelToken token) {
  for (const economy::OwedReward& gift : economy::AllOwed(owedGift)) {
    // The details hold the stage as decimal text, counted from 0.
    const int32_t stage = std::atoi(gift.details.c_str());
    const bool isHardMode = stage >= Digging().RegularStageCount();
    const bool isFinal = stage == Digging().FinalStageIndex();
    if (isHardMode && isFinal) kit::GooglePlayGamesAchievements::Unlock(kit::Achievement::SweetestHunter);
    rewards::RewardsPopupOptions options;
    options.customTitleKey = "Meta.ChocolateHunt.StageCompleted";
    options.additionalTracking = fmt::format(R"("stage":{},{})", stage + 1, SkinMember(isHardMode));
    // Two stages end a mode: the last regular one, which is index 7 of 8, and the final one.
    const bool endsAMode = isFinal || stage == Digging().RegularStageCount() - 1;
    // The callback borrows the gift, which stays alive until this pass of the loop ends, and so
    // through the wait below.
    const economy::Mark mark = endsAMode ? [&gift] { NoteTheFinish(gift); } : economy::noMark;
    const auto shown = rewards::ClaimAndShow(GameFeature::DiggingEvent, gift, mark, std::move(options));
    // Waiting for each popup to close keeps several gifts from showing at once.
    co_await shown.Closed().WithCancellation(token);
  }
  for (const economy::OwedReward& finish : economy::AllOwed(owedFinish)) {
    // The finish runs only if settling succeeds, so the celebration is tied to its record.
    if (economy::Settle(finish, economy::noMark)) FinishMode(std::atoi(finish.details.c_str()));
  }
}

}  // namespace digging
