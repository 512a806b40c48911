/*
 * Keeps the tasks button in step with the progression service. It redraws fully on creation and
 * after a completed area, follows shown tasks through an event that carries the progress, and
 * recounts payable tasks whenever the energy balance changes. The service is ahead of the show
 * while a task is presented, so the bar moves on events and not on the completion itself.
 */
#include "contracts/audio/audio_events.h"
#include "contracts/economy/inventory_service.h"
#include "engine/core/registry.h"
#include "engine/widgets/button.h"
#include "engine/widgets/label.h"
#include "engine/widgets/slider.h"
#include "features/areas/area_events.h"
#include "features/areas/area_progression_service.h"
#include "features/areas/tasks/tasks_popup.h"
#include "telemetry/gui_tracking.h"
#include "ui/animation/ui_animations_helper.h"
#include "ui/localization/localization.h"

namespace areas {

// The little postcard in the home screen's footer: the area's number, its progress, and how many tasks can be paid.
class TasksButtonController final : public ui::UiControl {
 public:
  static void Describe(base::Describing<TasksButtonController>& type);

 protected:
  void OnCreated() override;

 private:
  void UpdateAll();
  void UpdateAvailableTasksIndicator();
  void OnTaskShown(const TaskCompletedAnimationDoneEvent& event);
  void SetProgress(float progress, bool animate);

  engine::Ref<engine::Button> tasksButton;
  engine::Ref<engine::Slider> progressBar;
  engine::Ref<engine::SceneObject> sliderFill;
  engine::Ref<engine::SceneObject> taskAvailableIndicator;
  engine::Ref<engine::Label> availableTaskCountIndicatorLabel;
  engine::Ref<engine::Label> postcardText;
  engine::Ref<engine::SceneObject> smallPostcards;
};

DESCRIBE(TasksButtonController) {
  type.FIELD(tasksButton).FIELD(progressBar).FIELD(sliderFill).FIELD(taskAvailableIndicator);
  type.FIELD(availableTaskCountIndicatorLabel).FIELD(postcardText).FIELD(smallPostcards);
}
COMPONENT(TasksButtonController);

void TasksButtonController::OnCreated() {
  OnClick(tasksButton, [] {
    telemetry::TrackMetaGuiInteraction(Services::Tracking(), telemetry::GuiPlace::MetaScreen,
                                       telemetry::GuiElement::TasksButton);
    TasksPopup::Open();
  });
  economy::IInventoryItem* energy = Services::Inventory().GetItem(rules::ItemType::Lightning);
  // The values passed along are ignored, since the indicator asks the service afresh.
  Own(energy->RealBalanceUpdated.Subscribe([this](auto...) { UpdateAvailableTasksIndicator(); }));
  Listen<&TasksButtonController::OnTaskShown>(this);
  Own(Services::EventBus().Listen<AreaCompletedAnimationDoneEvent>([this] { UpdateAll(); }));
  // The subscriptions only report changes, so the first state has to be drawn by hand.
  UpdateAll();
}

void TasksButtonController::UpdateAll() {
  const AreaProgressionService& areas = Services::AreaProgression();
  // The whole button disappears when the current area is the one that marks the end of the
  // content.
  Owner().SetActive(!areas.ShouldShowEndOfContentPostcard(areas.CurrentArea()));
  for (const auto& postcard : smallPostcards->Children()) {
    // Matched by name, so each small postcard must be called exactly like its area. If none
    // matches, none is shown.
    postcard->SetActive(postcard->Name() == areas.CurrentArea().name);
  }
  // A new area starts without animation; otherwise the bar would be seen running back from full.
  SetProgress(areas.AreaProgress(), false);
  UpdateAvailableTasksIndicator();
  postcardText->SetText(
      ui::Localization::Get("General.MainScreen.TasksButton").WithParameter("postcardNumber", areas.AreaOrdinal()));
}

void TasksButtonController::UpdateAvailableTasksIndicator() {
  const size_t count = Services::AreaProgression().TasksReadyForCompletion().size();
  taskAvailableIndicator->SetActive(count > 0);
  availableTaskCountIndicatorLabel->SetText(std::to_string(count));
}

void TasksButtonController::OnTaskShown(const TaskCompletedAnimationDoneEvent& event) {
  audio::AudioEvents::PostcardProgressBarFills.Trigger();
  const auto total = static_cast<float>(Services::AreaProgression().TotalTaskCount());
  // After an area's last task, newProgress is itself taken from TotalTaskCount, so the share is 1
  // although the service's count has begun anew. In the middle of an area, 3 of 7 gives about
  // 0.43.
  SetProgress(static_cast<float>(event.newProgress) / total, event.animate);
  UpdateAvailableTasksIndicator();
  // Bounces only when the effect has flown to this button, not when the popup showed the progress.
  if (event.animate) ui::UiAnimationsHelper::AnimateBounce(tasksButton->Place());
}

void TasksButtonController::SetProgress(float progress, bool animate) {
  if (animate) {
    const float seconds = Settings::AreaProgression().areaProgressbarAnimationTime;
    // The fill object is handed to the helper along with the bar, while the other branch switches
    // it here.
    ui::UiAnimationsHelper::UpdateTaskProgressBar(*progressBar, progress, seconds, sliderFill);
  } else {
    progressBar->SetValue(progress);
    // At zero the fill is switched off altogether, so no remnant of it shows on an empty bar.
    sliderFill->SetActive(progress > 0);
  }
}

}  // namespace areas
