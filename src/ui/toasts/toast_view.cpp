#include "ui/toasts/toast_view.h"

#include <algorithm>

#include "engine/canvas/canvas.h"
#include "engine/canvas/ui_transform.h"
#include "engine/core/registry.h"
#include "engine/widgets/button.h"
#include "engine/widgets/label.h"
#include "engine/widgets/slider.h"
#include "engine_support/resources/resources.h"
#include "ui/controls/state_root.h"
#include "ui/scene_canvas.h"

namespace ui {
namespace {

using engine::Easing;
using engine::Tweens;

constexpr float progressAtStart = 0.85f;
constexpr float barFadeSeconds = 0.35f;

void ShowText(engine::Label& label, const std::optional<framework::LocalizedString>& text) {
  label.SetText(text ? text->Value : "");
  label.Owner().SetActive(!label.Text().empty());
}

}  // namespace

DESCRIBE(ToastNotificationView) {
  type.FIELD(titleText).FIELD(descriptionText).FIELD(button).FIELD(root);
  type.FIELD(progressBar).FIELD(progressBarCanvasGroup).FIELD(checkIcon).FIELD(words);
  type.FIELD(showTargetPosition).FIELD(hideTargetPosition).FIELD(tweenEase).FIELD(tweenMoveDuration);
}
COMPONENT(ToastNotificationView);

void ToastNotificationView::OnCreated() {
  OnClick(button, base::Bind<&ToastNotificationView::OnClicked>(this));
}

void ToastNotificationView::OnEnabled() {
  engine::UiTransform::Of(*this).SetAnchoredPosition(hideTargetPosition);
}

void ToastNotificationView::SetData(const ToastNotificationUiData& uiData) {
  sequence.Kill();
  ResetUI();
  engine::UiTransform::Of(*this).SetAnchoredPosition(hideTargetPosition);
  ShowText(*titleText, uiData.Title);
  ShowText(*descriptionText, uiData.Description);
  onClickCallback = uiData.OnClickCallback;
  root->SetState(uiData.FeatureString);

  engine::TweenSequence steps = Tweens::Sequence().Append(Slide(showTargetPosition));
  if (uiData.FeatureString == "DailyTasks") {
    progressBar->SetValue(progressAtStart);
    const auto fill = [this](float share) { progressBar->SetValue(share); };
    steps.Append(Tweens::Value(progressAtStart, 1, 0.3f, fill).Ease(Easing::Linear)).Call([this] {
      CompleteProgress();
    });
  }
  steps.Pause(uiData.DisplayDuration.value_or(Settings::ToastNotification().DisplayTimeInSeconds));
  sequence = steps.Append(Slide(hideTargetPosition)).Bind(this);
}

engine::Tween ToastNotificationView::Slide(engine::Vec2 to) {
  return Tweens::MoveAnchored(engine::UiTransform::Of(*this), to, std::max(tweenMoveDuration, 0.1f)).Ease(tweenEase);
}

void ToastNotificationView::ResetUI() {
  Tweens::KillOf(*progressBarCanvasGroup);
  progressBarCanvasGroup->SetAlpha(1);
  progressBar->Owner().SetActive(true);
  Tweens::KillOf(checkIcon->Place());
  checkIcon->SetActive(false);
  Tweens::KillOf(*words);
}

void ToastNotificationView::CompleteProgress() {
  Tweens::Fade(*progressBarCanvasGroup, 0, barFadeSeconds).Bind(this).Then([this] {
    progressBar->Owner().SetActive(false);
  });
  // The words stood above the bar.
  Tweens::MoveAnchored(*words, {words->AnchoredPosition().x, 0}, barFadeSeconds).Bind(this);
  checkIcon->SetActive(true);
  checkIcon->Place().SetLocalScale(0);
  Tweens::Scale(checkIcon->Place(), 1, 0.5f).Ease(Easing::OutBack);
}

void ToastNotificationView::OnClicked() {
  // Once only, though the banner can still be hit on its way out. The action may raise the next toast.
  const auto action = std::exchange(onClickCallback, nullptr);
  sequence.Kill();
  sequence = Slide(hideTargetPosition);
  if (action) action();
}

COMPONENT(ToastNotificationController);

base::Routine ToastNotificationController::Prepare() {
  const ToastNotificationSettings& settings = Settings::ToastNotification();
  const auto canvas =
      engine_support::LoadResourceAsync<ToastNotificationCanvas>(settings.ToastNotificationCanvasAssetPath);
  co_yield canvas;
  Own(canvas.Result());
  toastNotificationCanvas = engine::Instantiate(canvas.Result().LoadedAsset());

  const auto view = engine_support::LoadResourceAsync<ToastNotificationView>(settings.ToastNotificationViewAssetPath);
  co_yield view;
  Own(view.Result());
  toastNotificationView = engine::Instantiate(view.Result().LoadedAsset(), &toastNotificationCanvas->Owner());
  Listen<&ToastNotificationController::OnShow>(this);
}

void ToastNotificationController::Show(const ToastNotificationUiData& uiData) {
  if (toastNotificationView) toastNotificationView->SetData(uiData);
}

void ToastNotificationController::OnDestroyed() {
  if (toastNotificationCanvas) toastNotificationCanvas->Owner().Destroy();
}

}  // namespace ui
