#pragma once

#include "engine/math/vectors.h"
#include "features/areas/area_progression_settings.h"
#include "ui/controls/list_view.h"
#include "ui/popups/ostrel_popup_controller.h"

namespace engine {
class CanvasGroup;
class Label;
class Slider;
class UiTransform;
}  // namespace engine

namespace areas {

// A task's name, and the button that pays for it.
class TaskListItem final : public ui::ListItemOf<TaskDefinition> {
 public:
  static void Describe(base::Describing<TaskListItem>& type);

  engine::Ref<engine::Button> UpgradeButton() const { return upgradeButton; }
  engine::Vec3 GetEnergyCollectionPosition() const;
  void ActivateVFX() const;
  void StopVFX() const;

 protected:
  void OnCreated() override;
  void OnDataChanged() override;

 private:
  engine::Ref<engine::Label> nameLabel;
  engine::Ref<engine::Label> costLabel;
  engine::Ref<engine::Button> upgradeButton;
  engine::Ref<engine::SceneObject> vfx;
};

// Where the player spends energy: a panel beside the home screen's postcard. What follows a paid task outlives it, and
// is in task_presentation.h.
class TasksPopup final : public ui::OstrelPopupController, public ui::IHandle<progression::CompleteTaskRequest> {
 public:
  static void Describe(base::Describing<TasksPopup>& type);
  // Answers the one that is open, if there is one; and none away from home.
  static engine::Ref<TasksPopup> Open();

  // Fails while another task is being shown. A player who is short is told so, and then the popup closes.
  framework::IAsync<> Handle(const progression::CompleteTaskRequest& request) override;
  std::vector<engine::Ref<TaskListItem>> Items() const { return tasksList->ItemViews<TaskListItem>(); }

  // For the presentation.
  void FadeOut();
  // With the next tasks, and the bar as it was.
  void FadeIn();
  void EndTask() { isTaskOngoing = false; }
  engine::SceneObject& EffectContainer() const { return *effectContainer; }
  engine::Vec3 ProgressBarPosition() const;
  void FillProgressBar(float progress);

 protected:
  void OnCreated() override;
  bool IsCloseButtonAllowed() const override { return !isTaskOngoing; }
  void OnClosing(bool isCloseButtonClicked) override;

 private:
  void RefreshData();
  void ShowTasks();
  void OnChangePopupVisibility();

  engine::Ref<ui::ListView> tasksList;
  engine::Ref<engine::Label> areaTitle;
  engine::Ref<engine::Label> progressLabel;
  engine::Ref<engine::Slider> progressBar;
  engine::Ref<engine::SceneObject> fillArea;
  engine::Ref<engine::SceneObject> effectContainer;
  engine::Ref<engine::SceneObject> endOfContentInformation;
  engine::Ref<engine::SceneObject> hint;
  engine::Ref<engine::Button> collapseExpandButton;
  engine::Ref<engine::SceneObject> arrowsImages;
  // The frame that slides.
  engine::Ref<engine::UiTransform> popup;
  engine::Ref<engine::CanvasGroup> canvasGroup;

  engine::Vec2 originPos{};
  bool isHidden = false;
  bool isSliding = false;
  bool isTaskOngoing = false;
};

}  // namespace areas
