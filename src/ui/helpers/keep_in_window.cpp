#include "engine/canvas/ui_transform.h"
#include "engine/core/registry.h"

namespace ui {
namespace {

using engine::Rect;
using engine::UiTransform;
using engine::Vec2;

constexpr float airToEdge = 12;

// Without its own scale and turn, which a popup's entrance moves.
Rect BoxInParent(const UiTransform& part) {
  const Rect box = part.Box();
  const Vec2 at(part.LocalPosition());
  return Rect::Between(at + box.Min(), at + box.Max());
}

Rect Union(const Rect& a, const Rect& b) {
  return Rect::Between(glm::min(a.Min(), b.Min()), glm::max(a.Max(), b.Max()));
}

}  // namespace

// Holds a panel. One that is too large for the window, with what hangs on its edges, is shrunk as a whole and moved in.
class KeepInWindow : public engine::Component {
 public:
  static void Describe(base::Describing<KeepInWindow>& type) { type.FIELD(panel).FIELD(edges); }

 private:
  void OnLateUpdate(float /*seconds*/) override {
    const Rect whole = WholePanel();
    const Rect window = UiTransform::Of(*this).Box();
    if (window.Contains(whole.Min()) && window.Contains(whole.Max())) return Stand({}, 1);
    const Rect room = Rect::Between(window.Min() + airToEdge, window.Max() - airToEdge);
    const Vec2 shares = room.Size() / glm::max(whole.Size(), Vec2(1));
    const float scale = std::min({shares.x, shares.y, 1.0f});
    Stand(glm::max(room.Min() - whole.Min() * scale, Vec2(0)) + glm::min(room.Max() - whole.Max() * scale, Vec2(0)),
          scale);
  }

  Rect WholePanel() const {
    Rect whole = BoxInParent(*panel);
    const Vec2 middle(panel->LocalPosition());
    for (const engine::Ref<UiTransform>& edge : edges) {
      if (!edge->Owner().IsActive()) continue;
      const Rect box = BoxInParent(*edge);
      whole = Union(whole, Rect::Between(middle + box.Min(), middle + box.Max()));
    }
    return whole;
  }

  void Stand(Vec2 at, float scale) {
    UiTransform::Of(*this).SetAnchoredPosition(at);
    Place().SetLocalScale(scale);
  }

  engine::Ref<UiTransform> panel;
  std::vector<engine::Ref<UiTransform>> edges;
};
COMPONENT(KeepInWindow);

}  // namespace ui
