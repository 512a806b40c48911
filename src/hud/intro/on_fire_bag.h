#pragma once

#include <map>
#include <vector>

#include "contracts/session/level_views.h"
#include "engine/animation/tween.h"
#include "rules/economy/item_type.h"

namespace board {
class CardController;
}
namespace engine {
class Sprite;
class SpriteRenderer;
class Timeline;
}  // namespace engine
namespace ui {
class InventoryItemView3D;
}

namespace hud {

// Where one kind of booster comes out of the bag.
struct OnFireRozazBagBoosterViewData {
  static void Describe(base::Describing<OnFireRozazBagBoosterViewData>& type);

  engine::Ref<ui::InventoryItemView3D> icon;
  engine::Ref<engine::Timeline> director;
  engine::Ref<engine::Transform> cardSpawnTransform;
};

// The bag of boosters that a run of wins has earned.
// Fields: rozazBagDirector, bagRenderer, bagOpenRenderer, bagSprites and bagOpenSprites (by stage), boostersViewData.
class OnFireRozazBagIntroController final : public engine::Component, public session::ILevelView {
 public:
  static void Describe(base::Describing<OnFireRozazBagIntroController>& type);

  void Init(int32_t onFireStage) { stage = onFireStage; }
  void OnLevelSetUp(session::IRunningLevel& level) override;
  void Play();
  // Out of the bag and into the stock.
  engine::Tween AnimateBooster(const engine::Ref<board::CardController>& card, engine::Vec3 target);

 private:
  // Where the card appears.
  engine::Vec3 ShowBooster(rules::ItemType booster);

  engine::Ref<engine::Timeline> rozazBagDirector;
  engine::Ref<engine::SpriteRenderer> bagRenderer;
  engine::Ref<engine::SpriteRenderer> bagOpenRenderer;
  std::vector<engine::Ref<engine::Sprite>> bagSprites;
  std::vector<engine::Ref<engine::Sprite>> bagOpenSprites;
  std::vector<OnFireRozazBagBoosterViewData> boostersViewData;
  std::map<rules::ItemType, size_t> boosterTypesIndices;
  std::map<rules::ItemType, int> boosterTypeCounter;
  int32_t stage = 1;
};

}  // namespace hud
