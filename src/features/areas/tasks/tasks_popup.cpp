/*
 * Lists the current area's visible tasks and turns a tap on a row into a paid task. A row sends
 * its CompleteTaskRequest up the tree, where TasksPopup::Handle either refuses it or prepares the
 * spending and hands the rest to CompleteAndPresentTask. Two flags decide what is possible
 * meanwhile: isHidden is set both by folding and by fading, and isTaskOngoing stays set until
 * EndTask, blocking further requests, folding and the close button. The home screen hears of
 * opening, folding, fading and closing through events on the bus.
 */
#include "features/areas/tasks/tasks_popup.h"

#include "contracts/economy/inventory_service.h"
#include "contracts/scenes/ostrel_scene.h"
#include "engine/canvas/canvas.h"
#include "engine/canvas/ui_transform.h"
#include "engine/core/registry.h"
#include "engine/input/ui_events.h"
#include "engine/widgets/button.h"
#include "engine/widgets/label.h"
#include "engine/widgets/slider.h"
#include "engine_support/objects/safe_subscribe.h"
#include "features/areas/area_events.h"
#include "features/areas/area_progression_service.h"
#include "features/areas/area_tracking.h"
#include "features/areas/tasks/task_presentation.h"
#include "kit/home/home_screen.h"
#include "rewards/coins/spending.h"
#include "telemetry/gui_tracking.h"
#include "ui/animation/ui_animations_helper.h"
#include "ui/controls/state_root.h"
#include "ui/formatting/share_format.h"
#include "ui/localization/localization.h"

namespace areas {
namespace {

using engine::Ref;
using progression::CompleteTaskRequest;
using ui::Localization;
using ui::UiAnimationsHelper;

// Just below the home screen's header, whose energy flies into it.
constexpr int orderInLayer = 8;
constexpr float fadeSeconds = 0.5f;
// A shorter fill would be all corners.
constexpr float leastShownProgress = 0.099f;

}  // namespace

DESCRIBE(TaskListItem) {
  type.FIELD(nameLabel).FIELD(costLabel).FIELD(upgradeButton).FIELD(vfx);
}
COMPONENT(TaskListItem);

void TaskListItem::OnCreated() {
  // The id is read at the tap and not captured here, because a row can be given another task
  // later.
  OnClick(upgradeButton, [this] { ui::SendUpForExecution(*this, CompleteTaskRequest{{Data().id}}); });
}

void TaskListItem::OnDataChanged() {
  const AreaSettings& area = Services::AreaProgression().CurrentArea();
  // Stories and habits reach a row by a path such as Parasol/Build, so the object has to bear the
  // task's id.
  SetName(Data().id);
  nameLabel->SetText(Localization::Get(area.TranslationKeyOf(Data())));
  costLabel->SetText(std::to_string(area.CostOf(Data())));
  Get<ui::StateRoot>()->SetState(IsFirstItem() ? "First" : "Other");
}

engine::Vec3 TaskListItem::GetEnergyCollectionPosition() const {
  return costLabel->Place().Position();
}

void TaskListItem::ActivateVFX() const {
  UiAnimationsHelper::TriggerVFX(vfx);
}

void TaskListItem::StopVFX() const {
  UiAnimationsHelper::StopVFX(vfx);
}

DESCRIBE(TasksPopup) {
  type.From<OstrelPopupController>().FIELD(tasksList).FIELD(areaTitle).FIELD(progressLabel).FIELD(progressBar);
  type.FIELD(fillArea).FIELD(effectContainer).FIELD(endOfContentInformation).FIELD(hint).FIELD(collapseExpandButton);
  type.FIELD(arrowsImages).FIELD(popup).FIELD(canvasGroup);
}
COMPONENT(TasksPopup);

Ref<TasksPopup> TasksPopup::Open() {
  ui::PopupManager& popups = ui::PopupManager::Instance();
  // A second call changes nothing and sends no event. Callers must also expect null, which they
  // get when no home screen stands.
  if (const auto open = popups.Find<TasksPopup>()) return open;
  if (!kit::HomeScreen::Current()) return nullptr;
  const auto opened = popups.Open<TasksPopup>(ui::PopupSettings::Default().WithNoOverlay(), orderInLayer);
  // The rows and the bar are filled before the event goes out, so that listeners meet a finished
  // popup.
  opened->RefreshData();
  Services::EventBus().Publish(OpenTasksPopupEvent{});
  TrackTasksViewed();
  Services::AreaProgression().EvaluateToShowDownloadRemotePostcardsPopup();
  return opened;
}

void TasksPopup::OnCreated() {
  // The unfolded place has to be taken before the first slide, since unfolding returns to it.
  originPos = popup->AnchoredPosition();
  OnClick(collapseExpandButton, [this] { OnChangePopupVisibility(); });
  // It has no overlay, so the button of an event's scene can be tapped beside it.
  engine_support::SafeSubscribe<scenes::SceneLoadingStartedEvent>(
      Owner(), [this] { ui::PopupManager::Instance().Close(Owner()); });
}

void TasksPopup::RefreshData() {
  const AreaProgressionService& areas = Services::AreaProgression();
  ShowTasks();
  progressBar->SetValue(areas.AreaProgress());
  // A progress of 0.05 leaves the fill hidden, and 0.1 shows it.
  fillArea->SetActive(areas.AreaProgress() >= leastShownProgress);
  areaTitle->SetText(Localization::Get(areas.CurrentArea().TasksTitleKey()));
  endOfContentInformation->SetActive(areas.AllAreasCompleted());
  hint->SetActive(!areas.AllAreasCompleted());
}

// Leaves the bar alone, so that FadeIn can bring new rows and a new count while FillProgressBar
// moves the bar separately.
void TasksPopup::ShowTasks() {
  const AreaProgressionService& areas = Services::AreaProgression();
  tasksList->SetDataSource(areas.GetVisibleTasks());
  progressLabel->SetText(ui::FormatProgress(areas.CompletedTasksCount(), areas.TotalTaskCount()));
}

void TasksPopup::OnChangePopupVisibility() {
  // The order matters: during a task the exchange isn't reached. Otherwise isSliding would be set
  // with no slide to clear it, and the button would stay dead.
  if (isTaskOngoing || std::exchange(isSliding, true)) return;
  isHidden = !isHidden;
  if (isHidden) {
    Services::EventBus().Publish(CollapseTasksPopupEvent{});
  } else {
    Services::EventBus().Publish(ExpandTasksPopupEvent{});
  }
  const auto action = Localization::Get(isHidden ? "General.Expand" : "General.Collapse");
  collapseExpandButton->Owner().FirstBelow<engine::Label>()->SetText(action);
  arrowsImages->Place().SetAngle(isHidden ? 180 : 0);
  // Folding moves the frame right by its own width: from x = 100 with a width of 400 it goes to
  // 500.
  const engine::Vec2 target = isHidden ? engine::Vec2(originPos.x + popup->Size().x, 0) : originPos;
  UiAnimationsHelper::MoveXAnchoredPosition(*popup, popup->AnchoredPosition(), target)
      ->OnFinished([self = Ref<TasksPopup>(this)] {
        // The popup may be gone before the slide ends, hence the check.
        if (self) self->isSliding = false;
      });
}

framework::IAsync<> TasksPopup::Handle(const CompleteTaskRequest& request) {
  AreaProgressionService& areas = Services::AreaProgression();
  // All refusals come before the spending is prepared, so a refused request costs nothing. A popup
  // that has faded out counts as hidden here too.
  if (isTaskOngoing || isHidden || IsClosingInProgress()) return framework::Async<>::Failed();
  if (!areas.AreaExist(areas.AreaIndex())) {
    areas.EvaluateToShowDownloadRemotePostcardsPopup();
    return framework::Async<>::Failed();
  }
  const Ref<TasksPopup> self = this;
  return rewards::PrepareToSpend(Services::Inventory(), areas.GetCost(request.TaskId), true, ui::TooltipOrigin::Generic)
      .OnFailure([self](const framework::IAsync<>&) {
        if (self) self->Close();
      })
      .OnSuccess([self, task = request.TaskId] {
        // Set before the presentation starts, so that a second tap is refused from then on. The
        // home screen runs the presentation because it has to go on after the popup has closed.
        self->isTaskOngoing = true;
        kit::HomeScreen::Current()->Run(CompleteAndPresentTask(self, task));
      });
}

void TasksPopup::FadeOut() {
  // From here on Handle refuses requests, though the rows still exist while they fade.
  isHidden = true;
  Services::EventBus().Publish(CollapseTasksPopupEvent{});
  UiAnimationsHelper::FadeCanvasGroup(*canvasGroup, 1, 0, fadeSeconds);
}

void TasksPopup::FadeIn() {
  // Without this the popup would come back visible but refuse each task.
  isHidden = false;
  UiAnimationsHelper::FadeCanvasGroup(*canvasGroup, 0, 1, fadeSeconds);
  Services::EventBus().Publish(ExpandTasksPopupEvent{});
  ShowTasks();
  // The same rows now hold other tasks.
  engine::UiEvents::BeginAnew();
}

engine::Vec3 TasksPopup::ProgressBarPosition() const {
  return progressBar->Place().Position();
}

void TasksPopup::FillProgressBar(float progress) {
  const float seconds = Settings::AreaProgression().areaProgressbarAnimationTime;
  UiAnimationsHelper::UpdateTaskProgressBar(*progressBar, progress, seconds, fillArea);
}

// Whoever closes it, the home screen must get its postcard and its buttons back.
void TasksPopup::OnClosing(bool) {
  // Tells listeners whether the popup was folded or faded away as it closed.
  Services::EventBus().Publish(CloseTasksPopupEvent{isHidden});
  telemetry::TrackMetaGuiInteraction(Services::Tracking(), telemetry::GuiPlace::TaskPopUp,
                                     telemetry::GuiElement::CloseButton);
}

}  // namespace areas
