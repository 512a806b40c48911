/*
 * Shows floating amounts and reuses their views. The controller takes an idle view from its pool,
 * puts it first in the container and hands it the item; the view fills itself in and runs its
 * tweens. When the fade-out ends the view switches its object off, and that alone returns it to
 * the pool. The controller rebuilds the layout in late updates while a view is shown, and then
 * disables itself.
 */
#include "ui/header/notifications.h"

#include <algorithm>

#include "base/culture.h"
#include "engine/animation/tween.h"
#include "engine/canvas/canvas.h"
#include "engine/canvas/layout.h"
#include "engine/canvas/ui_transform.h"
#include "engine/core/loop.h"
#include "engine/core/registry.h"
#include "engine/widgets/image.h"
#include "engine/widgets/label.h"
#include "engine_support/resources/required_resource.h"

namespace ui {
namespace {

using namespace engine;

bool IsShown(const Ref<CoreUIAnimatedTextNotificationView>& view) {
  return view->Owner().IsActive();
}

}  // namespace

DESCRIBE(CoreUIAnimatedTextNotificationView) {
  type.FIELD(rootUiRect).FIELD(label).FIELD(title).FIELD(group).FIELD(movingUiRect).FIELD(rewardImage);
}
COMPONENT(CoreUIAnimatedTextNotificationView);

void CoreUIAnimatedTextNotificationView::Show(const rules::InventoryItem& item,
                                              const AnimatedTextNotificationSettings& settings) {
  if (!rootUiRect || !movingUiRect || !group || !rewardImage) return;
  // Must come before the test below, as an object that is off is never active in the tree.
  Owner().SetActive(true);
  if (!rewardImage->DrawnOn() || !Owner().IsActiveInTree()) return Owner().SetActive(false);
  const Ref<Sprite> sprite = SpriteOf(economy::ToRewardType(item.Type));
  if (!sprite) return Owner().SetActive(false);
  rewardImage->SetSprite(sprite);
  // 120 reads "+120"; zero and losses get no plus.
  label->SetText((item.Amount >= 1 ? "+" : "") + base::Culture::Current().Grouped(item.Amount));
  if (title) title->SetText("");
  Animate(settings);
}

void CoreUIAnimatedTextNotificationView::Animate(const AnimatedTextNotificationSettings& settings) {
  // On a view that is still shown, the old fade-out would otherwise switch the new notification
  // off early.
  KillTweens();
  // Measured only once. The height is set to 0 below and then grows, so a later reading could take
  // a half-grown size for the full one.
  if (!originalSizeDelta) originalSizeDelta = rootUiRect->SizeDelta();
  rootUiRect->SetSizeDelta({originalSizeDelta->x, 0});
  movingUiRect->SetAnchoredPosition({0, 0});
  group->SetAlpha(0);
  Tweens::MoveAnchored(*movingUiRect, settings.LocalOffset, settings.MoveDuration).Ease(settings.MoveEasing).Bind(this);
  Tweens::Resize(*rootUiRect, *originalSizeDelta, settings.ScaleInDuration).Ease(settings.ScaleInEasing).Bind(this);
  Tweens::Fade(*group, 1, settings.FadeInDuration).Ease(settings.FadeInEasing).Bind(this);
  // Both fades drive the same alpha, so this one waits for the first: with a fade-in of 0.2 and a
  // wait of 1 it starts at 1.2.
  Tweens::Fade(*group, 0, settings.FadeOutDuration)
      .Ease(settings.FadeOutEasing)
      .Delay(settings.FadeInDuration + settings.WaitDuration)
      .Bind(this)
      .Then([this] {
        // Switching off leads to OnDisabled and KillTweens, so a move that is longer than the
        // fades ends with them. Completed follows when the view already counts as idle.
        Owner().SetActive(false);
        Completed.Emit(this);
      });
}

void CoreUIAnimatedTextNotificationView::KillTweens() {
  Tweens::KillOf(*this);
}

// One that is missing is logged, and must not stop the move that pays.
Ref<Sprite> CoreUIAnimatedTextNotificationView::SpriteOf(economy::RewardType type) {
  if (const Ref<Sprite>* known = rewardSpritesByType.Find(type)) return *known;
  // The entry is made before loading, so a picture that is missing or fails to load stays null in
  // this view and isn't tried again.
  Ref<Sprite>& sprite = rewardSpritesByType[type];
  const auto& visuals = Settings::RewardPresentation().rewardPopupVisualSettings.RewardVisualDateByRewardType;
  const RewardVisualData* visual = visuals.Find(type);
  if (visual) Guarded([&] { sprite = engine_support::Resource<Sprite>(visual->SpritePath.Path()); }, this);
  return sprite;
}

DESCRIBE(CoreUINotificationController) {
  type.FIELD(container).FIELD(templet);
}
COMPONENT(CoreUINotificationController);

void CoreUINotificationController::Show(const rules::InventoryItem& item,
                                        const AnimatedTextNotificationSettings& settings) {
  const Ref<CoreUIAnimatedTextNotificationView> view = TakeIdle();
  view->Owner().SetSiblingIndex(0);
  view->Show(item, settings);
  // Late updates may have stopped after the last notification. If the view hid itself at once, the
  // next update finds none shown and stops them again.
  SetEnabled(true);
}

int CoreUINotificationController::ActiveNotificationCount() const {
  return static_cast<int>(std::ranges::count_if(pool, &IsShown));
}

Ref<CoreUIAnimatedTextNotificationView> CoreUINotificationController::TakeIdle() {
  const auto idle = std::ranges::find_if_not(pool, &IsShown);
  // The pool grows only when all its views are shown, and none is taken out again.
  return idle != pool.end() ? *idle : pool.emplace_back(engine_support::InstantiateChild(container->Owner(), templet));
}

void CoreUINotificationController::OnLateUpdate(float /*seconds*/) {
  if (ActiveNotificationCount() == 0) return SetEnabled(false);
  // Repeated while views are shown, because their height changes as they grow in.
  LayoutGroup::RebuildBelow(container->Owner());
}

// Their tweens have ended with them; left on, they would come back frozen.
void CoreUINotificationController::OnDisabled() {
  for (const auto& view : pool) view->Owner().SetActive(false);
}

}  // namespace ui
