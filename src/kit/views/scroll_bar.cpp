/*
 * Sizes and places a knob on its track at each late update, from how much of the content the
 * viewport covers and how far it is scrolled. It looks the scroll view up afresh each time and
 * keeps no state of its own.
 */
#include "engine/canvas/ui_transform.h"
#include "engine/core/registry.h"
#include "engine/widgets/scroll_view.h"

namespace kit {
namespace {

constexpr float shortestKnob = 0.08f;

}  // namespace

// Shows which part of its content the scroll view above it is at. Template: kit/scroll_bar.
class ScrollBar : public engine::Component {
 public:
  static void Describe(base::Describing<ScrollBar>& type);

 private:
  void OnLateUpdate(float seconds) override;

  engine::Ref<engine::SceneObject> track;
  engine::Ref<engine::UiTransform> knob;
};

DESCRIBE(ScrollBar) {
  type.FIELD(track).FIELD(knob);
}
COMPONENT(ScrollBar);

void ScrollBar::OnLateUpdate(float /*seconds*/) {
  const engine::Ref<engine::ScrollView> view = Owner().Above<engine::ScrollView>();
  // The content counts as at least 1 high, so an empty one causes no division by zero. Without a
  // scroll view the track is hidden.
  const float seen = view ? view->Viewport().Size().y / std::max(view->Content().Size().y, 1.0f) : 1;
  track->SetActive(seen < 1);
  if (seen >= 1) return;
  const float length = std::max(seen, shortestKnob);
  // The knob's length is taken off first, so it stays inside the track: at 0.08 long, position 1
  // puts it from 0.92 to 1.
  const float bottom = engine::Clamp01(view->Position().y) * (1 - length);
  knob->SetAnchors({0, bottom}, {1, bottom + length});
}

}  // namespace kit
