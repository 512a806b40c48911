#pragma once

#include "rules/simulator/simulator_part.h"
#include "rules/special/soda_cannon/soda_cannon_card.h"

namespace rules {

// Spawns the cannons, counts them down and fires them, one at a time, and never in the middle of another card's effect.
class SodaCannonModule final : public SimulatorModule {
 public:
  static constexpr float areaOfEffectHeight = 0.75f * CardColliderSize::Z;

  explicit SodaCannonModule(DuvedodozSimulator& simulator);

  static Rect GetAreaOfEffectRect(framework::Float2 position, CardDirection direction);
  void Start() override { cannons = tableau.GetCardsOfType<SodaCannonCard>(); }

 private:
  void OnCardDestroyed(const CardDestroyedEvent& destroyed);
  void CountDown(const CardPtr& card, std::optional<SuitColor> color, bool delayFiring);
  void Spawn();
  void FireNextDueCannon();

  std::vector<std::shared_ptr<SodaCannonCard>> cannons;
  bool isActivating = false;
};

}  // namespace rules
