/*
 * Lays out and drives the covers of a tutorial: a dimming frame, an unseen blocker of touches, and
 * a speech bubble. Frame and blocker share one layout, four strips around a hole, placed by
 * anchors that are shares of the screen. A rectangle in pixels from the top left is turned into
 * such shares from the lower left. Both are made from templates, and the blocker begins with its
 * hole closed.
 */
#include "engine_support/highlights/overlay_views.h"

#include <cmath>
#include <glm/common.hpp>

#include "engine/canvas/canvas.h"
#include "engine/canvas/ui_transform.h"
#include "engine/core/registry.h"
#include "engine/drawing/screen.h"
#include "engine/input/ui_events.h"
#include "engine/widgets/button.h"
#include "engine/widgets/label.h"
#include "engine_support/resources/required_resource.h"

namespace engine_support {
namespace {

using engine::Vec2;

// Is clicked through the graphics below it, and never in the gaps between them.
class BlockedClicks final : public engine::Button {
 public:
  std::optional<engine::Rect> TouchBox() const override { return std::nullopt; }
};
COMPONENT(BlockedClicks);

// Whole pixels, or seams would show between the strips.
Vec2 ShareOfScreen(float x, float y) {
  return glm::round(ScreenPosition(x, y).ToEnginePoint()) / engine::Screen::Size();
}

}  // namespace

COMPONENT(TutorialHighlightView);
COMPONENT(InputBlockView);
COMPONENT(TutorialTextView);

void CutOutView::Describe(base::Describing<CutOutView>& type) {
  type.FIELD(canvasGroup).FIELD(topImage).FIELD(leftImage).FIELD(centerImage).FIELD(rightImage).FIELD(bottomImage);
}

// On a screen of 1000 by 2000, the rectangle {100, 200, 300, 400} gives the corners (0.1, 0.7) and
// (0.4, 0.9). The top strip then fills 0.9 to 1, the bottom one 0 to 0.7, and the side strips the
// band between.
void CutOutView::Highlight(const UiRect& rect) {
  const Vec2 lowerLeft = ShareOfScreen(rect.X, rect.Y + rect.Height);
  const Vec2 upperRight = ShareOfScreen(rect.X + rect.Width, rect.Y);
  centerImage->SetAnchors(lowerLeft, upperRight);
  // Only the strips are clamped. A hole that ends at 1.1 would otherwise give the right strip a
  // left edge beyond its right one, while the centre keeps its full size and runs off the screen.
  const Vec2 low = glm::clamp(lowerLeft, 0.0f, 1.0f);
  const Vec2 high = glm::clamp(upperRight, 0.0f, 1.0f);
  topImage->SetAnchors({0, high.y}, {1, 1});
  bottomImage->SetAnchors({0, 0}, {1, low.y});
  leftImage->SetAnchors({0, low.y}, {low.x, high.y});
  rightImage->SetAnchors({high.x, low.y}, {1, high.y});
}

void TutorialHighlightView::Describe(base::Describing<TutorialHighlightView>& type) {
  type.From<CutOutView>().FIELD(transitionTime).FIELD(alpha);
}

engine::Ref<TutorialHighlightView> TutorialHighlightView::Create(HighlightType type) {
  return InstantiateResource<TutorialHighlightView>(type == HighlightType::Rect ? "overlays/highlight_rect"
                                                                                : "overlays/highlight");
}

// The running fade is killed first, or two would set the same alpha. Showing starts from 0, but
// hiding starts from the present alpha, so it can interrupt a fade-in without a jump.
void TutorialHighlightView::Show(bool visible, std::function<void()> onComplete) {
  fade.Kill();
  if (visible) canvasGroup->SetAlpha(0);
  fade = engine::Tweens::Fade(*canvasGroup, visible ? alpha : 0, transitionTime);
  if (onComplete) fade.Then(std::move(onComplete));
}

void InputBlockView::Describe(base::Describing<InputBlockView>& type) {
  type.From<CutOutView>().FIELD(clickButton).FIELD(clickInfoLabel);
}

engine::Ref<InputBlockView> InputBlockView::Create() {
  const auto view = InstantiateResource<InputBlockView>("overlays/input_block");
  view->Show();
  return view;
}

void InputBlockView::Show() {
  // An empty rectangle sits in the top left corner, where low.y and high.y are both 1, so the
  // bottom strip alone covers the screen.
  Highlight({});
  canvasGroup->SetAlpha(1);
  clickButton->Get<engine::TapArea>()->SetEnabled(false);
  // Without the reset, a second Show would add a second listener and report each click twice.
  clickButton->Clicked.Reset();
  clickButton->Clicked.AddListener(base::Bind<&InputBlockView::OnBlockedClick>(this));
}

// Hides the label in each view found, its own included, before showing its own, so two texts don't
// overlap.
void InputBlockView::ShowClickInfoText(std::string_view text) {
  for (const auto& view : engine::SceneObject::FindAll<InputBlockView>())
    view->clickInfoLabel->Owner().SetActive(false);
  clickInfoLabel->SetText(text);
  clickInfoLabel->Owner().SetActive(true);
  clickButton->Get<engine::TapArea>()->SetEnabled(true);
}

void InputBlockView::MoveClickInfoTextAside() {
  constexpr float aside = 500;
  engine::UiTransform& place = engine::UiTransform::Of(*clickInfoLabel);
  place.SetAnchoredPosition({aside, place.AnchoredPosition().y});
}

void InputBlockView::OnBlockedClick() {
  clickInfoLabel->Owner().SetActive(false);
  // Calls a copy, so the handler may replace OnClick while it runs.
  if (const auto callback = OnClick) callback();
}

void TutorialTextView::Describe(base::Describing<TutorialTextView>& type) {
  type.FIELD(label).FIELD(confirm).FIELD(PopupShownSound).FIELD(PopupHideSound).FIELD(NoAudio);
}

void TutorialTextView::Show(std::string_view text) {
  // The text must be set before its preferred size is measured below.
  label->SetText(text);
  // No wider than the words, so that the bubble hides less.
  engine::UiTransform::Of(*label).SetSize({std::ceil(label->PreferredSize().x), 0});
}

void TutorialTextView::ShowConfirm() {
  if (confirm) confirm->Owner().SetActive(true);
}

// Changes the opacity alone, so a mark that is switched off stays unseen until ShowConfirm.
void TutorialTextView::ShowThatATapCounts(bool counts) {
  if (confirm) confirm->SetAlpha(counts ? 1 : 0);
}

}  // namespace engine_support
