#pragma once

#include "engine/animation/tween.h"
#include "ui/controls/ui_control.h"
#include "ui/toasts/toast_service.h"

namespace engine {
class Label;
class Slider;
class UiTransform;
}  // namespace engine

namespace ui {

class StateRoot;
class ToastNotificationCanvas;

// The banner: it slides in, stays a while, and slides away.
class ToastNotificationView : public UiControl {
 public:
  static void Describe(base::Describing<ToastNotificationView>& type);

  void SetData(const ToastNotificationUiData& uiData);

 protected:
  void OnCreated() override;
  void OnEnabled() override;
  void OnDisabled() override { sequence.Kill(); }

 private:
  engine::Tween Slide(engine::Vec2 to);
  void ResetUI();
  void CompleteProgress();
  void OnClicked();

  engine::Ref<engine::Label> titleText;
  engine::Ref<engine::Label> descriptionText;
  engine::Ref<engine::Button> button;
  engine::Ref<engine::Slider> progressBar;
  engine::Ref<engine::CanvasGroup> progressBarCanvasGroup;
  engine::Ref<engine::SceneObject> checkIcon;
  engine::Ref<engine::UiTransform> words;
  engine::Ref<StateRoot> root;
  engine::Vec2 showTargetPosition{};
  engine::Vec2 hideTargetPosition{};
  engine::Easing tweenEase = engine::Easing::OutCubic;
  float tweenMoveDuration = 0.3f;
  std::function<void()> onClickCallback;
  engine::Tween sequence;
};

// Gives a scene its banner, and shows on it every toast that is published.
class ToastNotificationController : public UiControl {
 public:
  void Show(const ToastNotificationUiData& uiData);

 protected:
  void OnStarted() override { Start(Prepare()); }
  void OnDestroyed() override;

 private:
  base::Routine Prepare();
  void OnShow(const ToastNotificationShowEvent& event) { Show(event.ToastNotificationUiData); }

  engine::Ref<ToastNotificationCanvas> toastNotificationCanvas;
  engine::Ref<ToastNotificationView> toastNotificationView;
};

}  // namespace ui
