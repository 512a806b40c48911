#include "rewards/hand_out/collection_targets.h"

#include <algorithm>

#include "engine/canvas/ui_transform.h"
#include "engine/core/registry.h"
#include "ui/animation/ui_animations_helper.h"
#include "ui/header/currency_view.h"

namespace rewards {

using economy::RewardType;
using engine::Ref;

DESCRIBE(CollectionTarget) {
  type.FIELD(rewards).FIELD(vfx);
}
DESCRIBE(PiggyBankCollectionTarget) {
  type.From<CollectionTarget>().FIELD(counterView);
}
COMPONENT(CollectionTarget);
COMPONENT(BoosterCollectionTarget);
COMPONENT(QuestCollectionTarget);
COMPONENT(PiggyBankCollectionTarget);
COMPONENT(AlbumsCollectionTarget);
COMPONENT(DailyTasksCollectionTarget);
COMPONENT(ShopCollectionTarget);
COMPONENT(StickerCollectionTarget);

Ref<CollectionTarget> CollectionTarget::For(RewardType type) {
  for (const Ref<CollectionTarget>& target : engine::SceneObject::FindAll<CollectionTarget>()) {
    if (std::ranges::count(target->rewards, type) > 0) return target;
  }
  return {};
}

Ref<engine::UiTransform> CollectionTarget::UiRect() const {
  return &engine::UiTransform::Of(*this);
}

void CollectionTarget::Bounce() {
  if (!IsEffective()) return;
  ui::UiAnimationsHelper::AnimateBounce(*UiRect())->OnFinished([effect = VFX()] {
    if (effect) ui::UiAnimationsHelper::StopVFX(effect);
  });
}

BoosterCollectionTarget::BoosterCollectionTarget() {
  rewards = {RewardType::WildCards, RewardType::Undo, RewardType::ExtraCards};
}

QuestCollectionTarget::QuestCollectionTarget() {
  using enum RewardType;
  rewards = {BlackCardsQuest, RedCardsQuest, AnyCardQuest, StreaksQuest};
}

}  // namespace rewards
