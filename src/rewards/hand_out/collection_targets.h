#pragma once

#include <vector>

#include "contracts/economy/reward_type.h"
#include "ui/header/collection_points.h"

namespace rewards {

// Marks where rewards fly to, for as long as its node is switched on. A feature needs no code for that:
//
//   DiceButton  +CollectionTarget rewards=[Dices] vfx=Sparkles
class CollectionTarget : public engine::Component, public ui::ICollectionTarget {
 public:
  static void Describe(base::Describing<CollectionTarget>& type);

  // The first in the scene that takes this type, if any.
  static engine::Ref<CollectionTarget> For(economy::RewardType type);
  static engine::Ref<CollectionTarget> For(rules::ItemType type);

  engine::Vec3 CollectionPosition() const override { return Place().Position(); }
  engine::Ref<engine::UiTransform> UiRect() const override;
  engine::Ref<engine::SceneObject> VFX() const override { return vfx; }

  // Its effect goes off when the bounce ends.
  void Bounce();

 protected:
  virtual bool Takes(economy::RewardType type) const;

  std::vector<economy::RewardType> rewards;

 private:
  engine::OptionalRef<engine::SceneObject> vfx;
};

// The play button of the home screen.
class BoosterCollectionTarget : public CollectionTarget {
 public:
  BoosterCollectionTarget();
};

class QuestCollectionTarget : public CollectionTarget {
 public:
  QuestCollectionTarget();
};

// Switch it off while the piggy bank is not available.
class PiggyBankCollectionTarget : public CollectionTarget {
 public:
  static void Describe(base::Describing<PiggyBankCollectionTarget>& type);

  engine::Ref<ui::CurrencyView> CounterView() const { return counterView; }

 private:
  engine::Ref<ui::CurrencyView> counterView;
};

// The collections button: it takes all card backs and their parts.
class CardBackCollectionTarget : public CollectionTarget {
 protected:
  bool Takes(economy::RewardType type) const override;
};

// Features look for these by their class, for bursts of their own.
class AlbumsCollectionTarget : public CollectionTarget {};
class DailyTasksCollectionTarget : public CollectionTarget {};
class ShopCollectionTarget : public CollectionTarget {};
class StickerCollectionTarget : public CollectionTarget {};

}  // namespace rewards
