#include <algorithm>

#include "engine/canvas/layout.h"
#include "engine/core/registry.h"
#include "ui/controls/state_root.h"

namespace hud {

// The features' counters on the awning. When more than `mostWide` are on, it and they take their state Compact.
// Field: mostWide.
class FeatureCounterRow : public engine::Component {
 public:
  static void Describe(base::Describing<FeatureCounterRow>& type);

 private:
  void OnLateUpdate(float seconds) override;
  void Rearrange(bool isCompact);

  int mostWide = 2;
  int64_t countersOn = 0;
};

DESCRIBE(FeatureCounterRow) {
  type.FIELD(mostWide);
}
COMPONENT(FeatureCounterRow);

void FeatureCounterRow::OnLateUpdate(float /*seconds*/) {
  const int64_t count = std::ranges::count_if(Owner().Children(), [](const auto& child) { return child->IsActive(); });
  if (std::exchange(countersOn, count) != count) Rearrange(count > mostWide);
}

void FeatureCounterRow::Rearrange(bool isCompact) {
  const std::string_view state = isCompact ? "Compact" : "Wide";
  Get<ui::StateRoot>()->SetState(state);
  for (const engine::Ref<engine::SceneObject>& counter : Owner().Children()) {
    if (const auto looks = counter->Get<ui::StateRoot>()) looks->SetState(state);
  }
  engine::LayoutGroup::RebuildBelow(Owner());
}

}  // namespace hud
