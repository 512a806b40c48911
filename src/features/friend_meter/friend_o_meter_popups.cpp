/*
 * Shows the season in a popup with a gauge and one row for each stage, and the rules in a second
 * popup. Nothing about the season is kept here: texts, rows and gauge are read from the service
 * whenever the popup opens or the data changes. A row hands its claim to the service and then asks
 * it for the state to show.
 */
#include "features/friend_meter/friend_o_meter_popups.h"

#include "contracts/economy/rewards_service.h"
#include "engine/core/registry.h"
#include "engine/templates/template.h"
#include "engine/widgets/button.h"
#include "engine/widgets/label.h"
#include "engine/widgets/slider.h"
#include "features/friend_meter/friend_o_meter_service.h"
#include "features/friend_meter/friend_o_meter_tracking.h"
#include "kit/views/reward_views.h"
#include "kit/views/time_tag.h"
#include "ui/controls/state_root.h"
#include "ui/formatting/item_format.h"
#include "ui/localization/localization.h"

namespace friend_meter {
namespace {

using engine::Ref;

// Empty is so far to the left, and full so far to the right.
constexpr float widestAngle = 84;
constexpr float swingSeconds = 0.7f;

std::string Formatted(int64_t value) {
  return ui::Format(rules::ItemType::None, value, ui::ItemFormat::ThousandsK);
}

// An index without a stage counts as 0. The first row relies on this when it asks for the target
// before its own, at index -1.
int64_t TargetOf(int32_t stageIndex) {
  return Meter().Settings().GetStageValue(stageIndex).value_or(0);
}

// "1, 3, 6 and 10"
std::string TextOfTargets() {
  std::vector<std::string> targets;
  for (const FriendOMeterStage& stage : Meter().Settings().stages) targets.push_back(Formatted(stage.value));
  // One target stands alone and none gives an empty text, as the sentence with "and" needs two.
  if (targets.size() < 2) return base::Join(targets, "");
  // A copy, because pop_back destroys the original.
  const std::string last = targets.back();
  targets.pop_back();
  return ui::Localization::Get("Meta.FriendshipMeter.Targets")
      .WithReplacedPlaceholders(base::Join(targets, ", "), last);
}

// The first match wins. With stages 0 and 1 of four reached, stage 2 is InHand and stage 3 Ahead.
// Without friends even stage 0 is Ahead.
std::string_view StateOf(int32_t stage) {
  if (Meter().IsStageClaimable(stage)) return "Claimable";
  // Reached but not claimable means already claimed only when this season is the recorded one;
  // otherwise nothing has been paid yet.
  if (Meter().IsStageReached(stage)) return Meter().IsSeasonRecorded() ? "Claimed" : "Reached";
  const bool isInHand = Meter().NumberOfInvites() > 0 && (stage == 0 || Meter().IsStageReached(stage - 1));
  return isInHand ? "InHand" : "Ahead";
}

}  // namespace

DESCRIBE(FriendOMeterMilestoneView) {
  type.FIELD(target).FIELD(progress).FIELD(progressWords).FIELD(claimButton).FIELD(prize).FIELD(prizes);
}
COMPONENT(FriendOMeterMilestoneView);

void FriendOMeterMilestoneView::InitMilestoneStage(int32_t stageIndex) {
  stage = stageIndex;
  target->SetText(Formatted(TargetOf(stage)));
  const economy::RewardBundle rewards = BundleOf(Meter().Settings().GetStageRewards(stage));
  for (const auto& item : Services::Rewards().ResolveToDisplay(rewards, std::nullopt, false).Rewards) {
    engine::Instantiate(prize, prizes)->Show(item);
  }
  // The bar covers the way from the previous target to this one. With targets 50 and 100 and 60
  // friends, 10 of 50 gives 0.2. It stays between 0 and 1, and the span is at least 1, so equal
  // targets don't divide by zero.
  const int64_t start = TargetOf(stage - 1);
  const auto gained = static_cast<float>(std::max<int64_t>(Meter().NumberOfInvites() - start, 0));
  progress->SetValue(std::min(gained / static_cast<float>(std::max<int64_t>(TargetOf(stage) - start, 1)), 1.0f));
  // In the same example 40 are missing; beyond the target it stays at 0.
  const int64_t missing = std::max<int64_t>(TargetOf(stage) - Meter().NumberOfInvites(), 0);
  progressWords->SetText(
      ui::Localization::Get("Meta.FriendshipMeter.StageToGo").WithReplacedPlaceholders(Formatted(missing)).Value);
  OnClick(claimButton, [this] { ClaimReward(); });
  ShowState();
}

float FriendOMeterMilestoneView::Share() const {
  return progress->Share();
}

void FriendOMeterMilestoneView::ShowState() {
  Get<ui::StateRoot>()->SetState(StateOf(stage));
}

void FriendOMeterMilestoneView::ClaimReward() {
  Meter().ClaimStage(stage);
  FriendOMeterTracking::TrackClaimButtonClicked(stage);
  // Read anew from the service, so the row shows what the claim really changed.
  ShowState();
}

DESCRIBE(FriendOMeterPopup) {
  type.From<Popup>().FIELD(timeTag).FIELD(infoButton).FIELD(inviteButton).FIELD(count).FIELD(arrow).FIELD(stages);
  type.FIELD(row);
}
COMPONENT(FriendOMeterPopup);

// A second call gets the popup that is already open. One that is closing no longer counts, and a
// new one is opened.
Ref<FriendOMeterPopup> FriendOMeterPopup::Open() {
  const auto open = ui::PopupManager::Instance().Find<FriendOMeterPopup>();
  return open && !open->IsClosingInProgress() ? open : ui::PopupManager::Instance().Open<FriendOMeterPopup>();
}

void FriendOMeterPopup::OnOpened() {
  timeTag->Follow([] { return Meter().RemainingTime(); });
  // Starts at empty, so that ShowSeason's first swing goes from there to the current progress.
  arrow->Place().SetAngle(widestAngle);
  ShowSeason();
  Own(Services::EventBus().Listen<FriendOMeterDataUpdatedEvent>([this] { ShowSeason(); }));
  OnClick(infoButton, [] { FriendOMeterInfoPopup::Open(); });
  OnClick(inviteButton, [] {
    Meter().OpenNativeSharing();
    FriendOMeterTracking::TrackInviteButtonClicked();
  });
  // Whoever opens the meter needs no reminder of this season.
  Meter().MarkTutorialReminderViewed();
  FriendOMeterTracking::TrackPopupShown();
}

void FriendOMeterPopup::OnClosing(bool isCloseButtonClicked) {
  if (isCloseButtonClicked) FriendOMeterTracking::TrackCloseButtonClicked();
}

void FriendOMeterPopup::ShowSeason() {
  const std::string invites = Formatted(Meter().NumberOfInvites());
  count->SetText(ui::Localization::Get("Meta.FriendshipMeter.Progress.Value").WithParameter("0", invites).Value);
  // The exchange empties the list before it is filled again, so Rows() doesn't keep rows whose
  // objects are destroyed below.
  for (const auto& earlier : std::exchange(rows, {})) earlier->Owner().SetActive(false);
  stages->DestroyAllChildren();
  // Counts down, so the highest target comes first and the first stage last.
  for (int32_t stage = Meter().Settings().NumberOfStages() - 1; stage >= 0; --stage) {
    rows.push_back(engine::Instantiate(row, stages));
    rows.back()->InitMilestoneStage(stage);
  }
  SwingArrowTo(Meter().Progress());
}

void FriendOMeterPopup::SwingArrowTo(float fill) {
  // The swing may outlast the arrow, so the reference is checked at each step.
  const auto turn = [arrow = arrow](float angle) {
    if (arrow) arrow->Place().SetAngle(angle);
  };
  swing.Kill();
  // Fill 0 is 84 degrees, 0.5 is upright at 0 and 1 is -84; 0.6 gives -16.8. The old swing is
  // stopped first and the new one starts from the present angle, so an update midway doesn't make
  // the arrow jump.
  swing = engine::Tweens::Value(arrow->Place().LocalAngles().z, widestAngle * (1 - 2 * fill), swingSeconds, turn);
  swing.Ease(engine::Easing::OutBack);
}

// Turns the angle back into a fill: -16.8 gives (1 + 0.2) / 2 = 0.6. During a swing it follows the
// arrow and not the progress.
float FriendOMeterPopup::GaugeFill() const {
  return (1 - arrow->Place().LocalAngles().z / widestAngle) / 2;
}

DESCRIBE(FriendOMeterInfoPopup) {
  type.From<InfoPopup>();
}
COMPONENT(FriendOMeterInfoPopup);

void FriendOMeterInfoPopup::Open() {
  InfoPopup::Open("friend_meter/friend_o_meter_info_popup");
}

void FriendOMeterInfoPopup::OnOpened() {
  InfoPopup::OnOpened();
  // The targets come from the settings, so the rules name those of the present season.
  FillIn({{"targets", TextOfTargets()}});
  FriendOMeterTracking::TrackInfoPopupShown();
}

}  // namespace friend_meter
