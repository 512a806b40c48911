/*
 * Counts the cards that leave the tableau through the base's Count, which also hears each undoing,
 * and reads the level's multiplier as the stake.
 */
#include "kit/counting_module.h"

#include "board/mat/mat_controller.h"
#include "rules/events/card_events.h"
#include "rules/simulator/duvedodoz_simulator.h"

namespace kit {

void CountingModule::CountRemovedCards(std::function<void(const rules::CardPtr&, int sign)> count) {
  const auto countItsCard = [count](const auto& event, int sign) { count(event.Card, sign); };
  Count<rules::CardClearedEvent>(countItsCard);
  Count<rules::CardDestroyedEvent>(countItsCard);
}

int32_t CountingModule::Stake() const {
  return Simulator().LevelData().Multiplier;
}

}  // namespace kit
