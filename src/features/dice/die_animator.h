#pragma once

#include "base/routine.h"
#include "contracts/features/die_throws.h"
#include "engine/core/transform.h"

namespace engine {
class Image;
}

namespace dice {

// Replays a recorded throw, turned so that it ends on the wanted number. Each number is drawn opposite its side's
// normal, so the side that ends along +z, on the cloth, shows its number to the viewer. Template: dice/die.
class DiceRollAnimator final : public engine::Component {
 public:
  static void Describe(base::Describing<DiceRollAnimator>& type);

  int32_t AnimationAmount() const { return static_cast<int32_t>(settings.animations.size()); }
  // With any of the throws.
  base::Routine Play(int32_t number);
  // Throws count from 1.
  base::Routine Play(int32_t number, int32_t index);

 private:
  void OnCreated() override;
  void Show(float depth, engine::Quat rotation);

  engine::Ref<engine::Transform> cube;
  engine::Ref<engine::Image> shadow;
  float duration = 2;
  DiceRollAnimationSettings settings;
  float restingDepth = 0;
};

}  // namespace dice
