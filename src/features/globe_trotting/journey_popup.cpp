/*
 * Runs the map popup of a journey, from the pin's flight through the chests to the goal, and the
 * announcement of the second journey. On opening, the map moves the pin, then claims the chests it
 * has reached and waits for their reward display to close. The goal is claimed by a button
 * instead, after which the journey is ended and the popup closed. The map's routines share one
 * task, so a claim can't start during a flight. JourneyEndFlow goes through the same ending
 * without the map.
 */
#include "features/globe_trotting/journey_popup.h"

#include <algorithm>

#include "contracts/economy/game_feature.h"
#include "contracts/economy/rewards_service.h"
#include "contracts/features/feature_events.h"
#include "contracts/hud/ui_visibility_events.h"
#include "engine/animation/animator.h"
#include "engine/canvas/ui_transform.h"
#include "engine/core/registry.h"
#include "engine/widgets/button.h"
#include "engine/widgets/label.h"
#include "features/globe_trotting/globe_trotting_service.h"
#include "features/globe_trotting/globe_trotting_tracking.h"
#include "features/globe_trotting/journey_path.h"
#include "kit/achievements.h"
#include "kit/celebration/celebration_popup.h"
#include "kit/views/info_popup.h"
#include "kit/views/reward_views.h"
#include "kit/views/time_tag.h"
#include "rewards/popup/claim_and_show.h"
#include "telemetry/gui_tracking.h"
#include "ui/controls/state_root.h"
#include "ui/formatting/share_format.h"
#include "ui/popups/popup_manager.h"
#include "ui/tooltips/tooltip.h"

namespace globe_trotting {
namespace {

using base::Task;
using engine::Ref;
using telemetry::GuiElement;
using telemetry::GuiPlace;
using ui::PopupManager;
namespace Tracking = GlobeTrottingTracking;

// Beyond this the ends of the path would leave a narrow screen.
constexpr float largestMapScale = 1.15f;

GlobeTrottingService& Globe() {
  return Services::GlobeTrottingService();
}

// Only the first journey can have a successor, and only while hard mode is enabled in the
// settings.
bool IsFollowedByASecond(bool isHard) {
  return !isHard && Settings::GlobeTrottingSettings().hardModeEnabled;
}

// There is a party at the end of the last journey.
Task<> EndJourney(bool isHard) {
  if (IsFollowedByASecond(isHard)) {
    // Both journeys use the same stored index, so it is reset to let the pin start the second map
    // at the beginning.
    Globe().SetPlayerIndexOnPath(0);
  } else {
    constexpr auto feature = economy::GameFeature::GlobeTrotting;
    // A JSON member without braces around it, not a whole object.
    const std::string skin = fmt::format(R"("Skin":"{}")", Tracking::Skin());
    const auto party = isHard ? kit::CelebrationPopup::Open(kit::CelebrationPopup::globeTrottingHardPath, feature, skin)
                              : kit::CelebrationPopup::Open(feature, skin);
    // The achievement is unlocked only after this wait, not on top of the party.
    co_await party->HideInitiation();
    kit::GooglePlayGamesAchievements::Unlock(kit::Achievement::GlobeTrotter);
  }
  Globe().Announce({isHard});
}

}  // namespace

// A chest that tells what it holds, and how many passports it still takes.
class JourneyChest : public ui::UiControl {
 public:
  static void Describe(base::Describing<JourneyChest>& type) {
    type.FIELD(chestButton).FIELD(counterText).FIELD(looks);
  }

 protected:
  void OnCreated() override {
    OnClick(chestButton, [this] { ShowReward(); });
  }

  void ShowCount() {
    const int32_t needed = Settings::GlobeTrottingSettings().GetPassportThreshold(index);
    // Surplus passports are cut off: 12 of 10 needed shows as 10 of 10.
    counterText->SetText(ui::FormatProgress(std::min(Globe().PassportsTowards(index), needed), needed));
  }

  int32_t index = 0;
  Ref<ui::StateRoot> looks;

 private:
  void ShowReward() const {
    const economy::RewardBundle reward = Globe().PrizeOf(index);
    // An empty prize opens no tooltip.
    if (reward.Rewards.empty()) return;
    kit::ShowContents(Services::Rewards().ResolveToDisplay(reward, {}, false), chestButton->Owner(),
                      {"GlobeTrottingMilestoneReward", fmt::format("MilestoneIndex{0}", index)});
  }

  Ref<engine::Button> chestButton;
  Ref<engine::Label> counterText;
};

// Its states: "Ahead", "Checkpoint" where a loss would lead, and "Passed".
class GlobeTrottingMilestone final : public JourneyChest {
 public:
  static void Describe(base::Describing<GlobeTrottingMilestone>& type) {
    type.From<JourneyChest>().FIELD(flag).FIELD(infoButton);
  }

  void Show(int32_t milestoneIndex) {
    index = milestoneIndex;
    // Being claimed is not enough: a chest whose passports were lost again goes back to "Ahead".
    const bool isClaimed = Globe().MilestoneReached(index) && Globe().MilestoneClaimed(index);
    // Of the claimed chests, the one whose successor is not reached yet is the checkpoint. The
    // index after this one exists, since the last milestone is shown by the goal and not by this
    // class.
    looks->SetState(!isClaimed ? "Ahead" : Globe().MilestoneReached(index + 1) ? "Passed" : "Checkpoint");
    ShowCount();
  }

  void PlayFlagAnimation() { flag->Trigger("Wave"); }

 private:
  void OnCreated() override {
    // Without the call to the base, a tap on the chest would no longer show its reward.
    JourneyChest::OnCreated();
    OnClick(infoButton, [this] {
      ui::TooltipHelper::Explain(infoButton->Place(), "Meta.WinStreak.EventScreen.Milestone.Info",
                                 "GlobeTrottingMilestoneCheckpoint");
    });
  }

  Ref<engine::Animator> flag;
  Ref<engine::Button> infoButton;
};
COMPONENT(GlobeTrottingMilestone);

// Its states: "Ahead", "Reached" with the button that claims it, and "Open".
class GlobeTrottingGoal final : public JourneyChest {
 public:
  // Starts at "Ahead" even when the goal is already reached. The popup calls TryEnableClaimButton
  // once the pin has arrived, so the claim button does not appear before the pin does.
  void Init(int32_t lastMilestoneIndex) {
    index = lastMilestoneIndex;
    looks->SetState("Ahead");
    ShowCount();
  }

  void TryEnableClaimButton() {
    if (Globe().MilestoneReached(index)) looks->SetState("Reached");
  }

  void ShowOpen() { looks->SetState("Open"); }
};
COMPONENT(GlobeTrottingGoal);

DESCRIBE(GlobeTrottingPopupBase) {
  type.From<kit::Popup>().FIELD(isHard).FIELD(map).FIELD(path).FIELD(milestones).FIELD(goal).FIELD(claimButton);
  type.FIELD(infoButton).FIELD(passports).FIELD(hint).FIELD(timeTag);
}
COMPONENT(GlobeTrottingPopupBase);

// A popup that is closing is passed over, so that Open makes a new one instead of returning one
// about to vanish.
Ref<GlobeTrottingPopupBase> GlobeTrottingPopupBase::Find() {
  for (const Ref<engine::Component>& popup : PopupManager::Instance().ActivePopups()) {
    const auto journey = popup.As<GlobeTrottingPopupBase>();
    if (journey && !journey->IsClosingInProgress()) return journey;
  }
  return {};
}

// An open map is returned whichever journey it shows; `isHard` counts only when a new one is made.
// To get from the first map to the second, the first must be closing already.
Ref<GlobeTrottingPopupBase> GlobeTrottingPopupBase::Open(bool isHard) {
  if (const auto open = Find()) return open;
  return PopupManager::Instance().Open<GlobeTrottingPopupBase>(isHard ? "globe_trotting/globe_trotting_popup_hard"
                                                                      : "globe_trotting/globe_trotting_popup");
}

Ref<GlobeTrottingPopupBase> GlobeTrottingPopupBase::OpenCurrent() {
  return Open(Globe().IsHardMode());
}

std::vector<int32_t> GlobeTrottingPopupBase::AllButLastIndexes() const {
  const auto& settings = Settings::GlobeTrottingSettings();
  return isHard ? settings.HardAllButLastMilestoneIndexes() : settings.AllButLastMilestoneIndexes();
}

int32_t GlobeTrottingPopupBase::LastIndex() const {
  const auto& settings = Settings::GlobeTrottingSettings();
  // Takes the first element unchecked, so the settings have to supply a last milestone for the
  // journey.
  return (isHard ? settings.HardLastMilestoneIndex() : settings.LastMilestoneIndex()).front();
}

void GlobeTrottingPopupBase::OnOpened() {
  Own(Globe().Hold());
  timeTag->Follow([] { return Globe().TimeLeft(); });
  OnClick(infoButton, [this] {
    Tracking::TrackPress(GuiPlace::GlobeTrotting, GuiElement::MenuButton);
    telemetry::TrackGuiShown(Services::Tracking(), GuiPlace::GlobeTrottingInfo, std::string());
    OpenInfo(true);
  });
  OnClick(claimButton, [this] {
    Tracking::TrackPress(GuiPlace::GlobeTrotting, GuiElement::ClaimButton);
    Play(&GlobeTrottingPopupBase::ClaimFinalMilestoneAndClose);
  });
  // A goal that is reached is not left behind: the close button claims it.
  OnClick(CloseButton(), [this] {
    if (Globe().MilestoneReached(LastIndex())) Play(&GlobeTrottingPopupBase::ClaimFinalMilestoneAndClose);
  });

  Tracking::TrackPopupGuiShown();
  Services::EventBus().Publish(hud::HideUIEvent{});
  Play(&GlobeTrottingPopupBase::TryMovePinAndReward);
  // The flag is cleared as it is read, so the introduction opens once each time it is set. The
  // hard map tests `isHard` first and leaves the flag untouched.
  if (!isHard && std::exchange(Globe().ShowInfoWhenOpeningPopup, false)) {
    Tracking::TrackTutorialStep(Tracking::Screen::Event, 2);
    OpenInfo(false);
  }
}

// The picture and all that stands on it grow together.
void GlobeTrottingPopupBase::OnUpdate(float) {
  // The larger ratio makes the map cover the popup in both directions, up to the limit. A popup of
  // 1080 by 2400 over a map of 1080 by 2000 gives 1 and 1.2, and the scale becomes 1.15.
  const engine::Vec2 room = engine::UiTransform::Of(*this).Size() / engine::UiTransform::Of(*map).Size();
  map->Place().SetLocalScale(std::min(std::max(room.x, room.y), largestMapScale));
}

void GlobeTrottingPopupBase::OpenInfo(bool playerClicked) const {
  const auto info = kit::InfoPopup::Open(isHard ? "globe_trotting/globe_trotting_info_popup_hard"
                                                : "globe_trotting/globe_trotting_info_popup");
  // Closing the info is reported under the place it was opened for, so a tutorial that opened by
  // itself is kept apart from a tap on the button.
  const GuiPlace place = playerClicked ? GuiPlace::GlobeTrottingInfo : GuiPlace::GlobeTrottingTutorial;
  info->Closing.AddListener([place] { Tracking::TrackPress(place, GuiElement::CloseButton); });
}

// One at a time. However it ends, the popup can be closed again.
void GlobeTrottingPopupBase::Play(Task<> (GlobeTrottingPopupBase::*routine)()) {
  // A request made while another routine runs is dropped, not queued. Every caller goes through
  // here, so a second tap on the claim button can't claim twice.
  if (!IsAtRest() || IsClosingInProgress()) return;
  show = (this->*routine)();
  show.Forget();
}

void GlobeTrottingPopupBase::CheatRefreshDisplay() {
  Play(&GlobeTrottingPopupBase::TryMovePinAndReward);
}

void GlobeTrottingPopupBase::RefreshMilestones() {
  const std::vector<int32_t> indexes = AllButLastIndexes();
  // Stops at the shorter list, so a prefab with more or fewer chests than the settings does not
  // read out of range.
  for (size_t view = 0; view < std::min(milestones.size(), indexes.size()); ++view)
    milestones[view]->Show(indexes[view]);
}

// Draws the state before the flight first, then lets the pin fly, and only then offers the goal
// and claims the chests. The routine lasts until the reward display is closed, which keeps the map
// from counting as at rest until then.
Task<> GlobeTrottingPopupBase::TryMovePinAndReward() {
  const base::CancelToken life = Life();
  passports->SetText(std::to_string(Globe().JourneyPassports()));
  RefreshMilestones();
  goal->Init(LastIndex());
  hint->SetActive(!Globe().MilestoneReached(LastIndex()));
  co_await path->TryAnimatePin();
  goal->TryEnableClaimButton();

  const std::vector<int32_t> chests = AllButLastIndexes();
  const std::vector<int32_t> reached = Globe().EligibleAmong(chests);
  if (reached.empty()) co_return;
  // Turns a milestone index into a position among the views, which works while the indexes are
  // consecutive. With chests 3 and 4, reaching 4 gives 4 - 3 = 1, the second view. Only the
  // furthest chest waves its flag.
  milestones.at(reached.back() - chests.front())->PlayFlagAnimation();
  const rewards::ShownReward shown = Globe().ClaimMilestoneRewards(reached);
  // The claim has changed which chests are passed and which one is the checkpoint, so they are
  // drawn again.
  RefreshMilestones();
  co_await shown.Closed().WithCancellation(life);
}

// The prize is claimed before any waiting; the party and the closing follow once its display is
// gone.
Task<> GlobeTrottingPopupBase::ClaimFinalMilestoneAndClose() {
  const base::CancelToken life = Life();
  const base::Subscription closeAnyway([self = Ref(this)] {
    if (self) self->Close();
  });
  const rewards::ShownReward shown = Globe().ClaimMilestoneRewards({LastIndex()});
  goal->ShowOpen();
  co_await shown.Closed().WithCancellation(life);
  co_await EndJourney(isHard).WithCancellation(life);
  // The map closes before the announcement opens, so that Open(true) from there does not find this
  // first map and return it.
  Close();
  if (IsFollowedByASecond(isHard)) PopupManager::Instance().Open<GlobeTrottingStartPopupHard>();
}

bool GlobeTrottingPopupBase::IsCloseButtonAllowed() const {
  // With the goal reached, plain closing is refused, and the click handler set in OnOpened claims
  // and closes instead.
  return IsAtRest() && !Globe().MilestoneReached(LastIndex());
}

void GlobeTrottingPopupBase::OnClosing(bool isCloseButtonClicked) {
  Services::EventBus().Publish(hud::ShowUIEvent{});
  if (isCloseButtonClicked) Tracking::TrackPress(GuiPlace::GlobeTrotting, GuiElement::CloseButton);
}

Task<> JourneyEndFlow::Execute(base::CancelToken token) {
  // Needs a completed journey: value() throws if there is none. The mode is read before the
  // journey is ended and used again afterwards.
  const bool isHard = Globe().CompletedJourney().value().IsHardMode;
  co_await EndJourney(isHard).WithCancellation(token);
  // The player may have come back in next week's event.
  const bool isTheSecondOpen = !isHard && Globe().EventOngoing() && Globe().IsHardMode();
  if (!isTheSecondOpen) co_return;
  const auto announcement = PopupManager::Instance().Open<GlobeTrottingStartPopupHard>();
  // Keeps the flow going until the announcement is gone, so what follows it does not start
  // underneath.
  co_await announcement->HideCompletion().WithCancellation(token);
}

COMPONENT(GlobeTrottingStartPopupHard);

void GlobeTrottingStartPopupHard::OnOpened() {
  Own(Globe().Hold());
  Tracking::TrackExtensionUnlockedGuiShown();
  Services::EventBus().Publish(hud::HideUIEvent{});
}

void GlobeTrottingStartPopupHard::OnClosing(bool isCloseButtonClicked) {
  if (isCloseButtonClicked) {
    // The HUD is not brought back here, since the map hides it again on opening. Closing in any
    // other way has to show it.
    GlobeTrottingPopupBase::Open(true);
  } else {
    Services::EventBus().Publish(hud::ShowUIEvent{});
  }
}

}  // namespace globe_trotting
