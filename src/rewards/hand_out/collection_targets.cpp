/*
 * Finds the place in the scene that a reward flies to, and lets it bounce. The lookup asks each
 * target through the virtual Takes, which searches the target's list of rewards unless a subclass
 * decides by other means. The first target that agrees wins, so the order of the scene matters
 * when two take the same type.
 */
#include "rewards/hand_out/collection_targets.h"

#include <algorithm>

#include "contracts/economy/item_kinds.h"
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
COMPONENT(CardBackCollectionTarget);
COMPONENT(AlbumsCollectionTarget);
COMPONENT(DailyTasksCollectionTarget);
COMPONENT(ShopCollectionTarget);
COMPONENT(StickerCollectionTarget);

Ref<CollectionTarget> CollectionTarget::For(RewardType type) {
  for (const Ref<CollectionTarget>& target : engine::SceneObject::FindAll<CollectionTarget>()) {
    if (target->Takes(type)) return target;
  }
  return {};
}

// An item that has no reward type has no target either.
Ref<CollectionTarget> CollectionTarget::For(rules::ItemType type) {
  const std::optional<RewardType> reward = economy::TryToRewardType(type);
  return reward ? For(*reward) : nullptr;
}

bool CollectionTarget::Takes(RewardType type) const {
  return std::ranges::count(rewards, type) > 0;
}

Ref<engine::UiTransform> CollectionTarget::UiRect() const {
  return &engine::UiTransform::Of(*this);
}

void CollectionTarget::Bounce() {
  // A target that is not in effect neither bounces nor stops its effect.
  if (!IsEffective()) return;
  // The effect is captured by itself, so the callback does not need this target to be there still.
  ui::UiAnimationsHelper::AnimateBounce(*UiRect())->OnFinished([effect = VFX()] {
    if (effect) ui::UiAnimationsHelper::StopVFX(effect);
  });
}

BoosterCollectionTarget::BoosterCollectionTarget() {
  rewards = {RewardType::WildCards, RewardType::Undo, RewardType::ExtraCards};
}

// Ignores the list of rewards; a type without an item is turned down.
bool CardBackCollectionTarget::Takes(RewardType type) const {
  const std::optional<rules::ItemType> item = economy::TryToItemType(type);
  return item && (economy::IsCardBack(*item) || economy::IsCardBackPart(*item));
}

QuestCollectionTarget::QuestCollectionTarget() {
  using enum RewardType;
  rewards = {BlackCardsQuest, RedCardsQuest, AnyCardQuest, StreaksQuest};
}

}  // namespace rewards
