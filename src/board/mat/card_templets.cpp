#include <map>

#include "board/mat/mat_controller.h"

namespace board {

std::string_view GetTempletFileName(rules::CardRef card) {
  using enum rules::CardType;
  static const std::map<rules::CardType, std::string_view> names{
      {LockCard, "pre_card_lock"},
      {KeyCard, "pre_card_key"},
      {CurrencyRewardCard, "pre_card_reward"},
      {PlusCard, "pre_card_plus"},
      {HoldSlotSquatterCard, "pre_card_plus"},
      {MultiLockCard, "pre_card_multi_lock_with_bomb"},
      {MultiLockCardWithBomb, "pre_card_multi_lock_with_bomb"},
      {LiquoriceCard, "pre_liquorice_blocker_card"},
      {ChocolateCard, "pre_chocolate_blocker_card"},
      {ConveyorCard, "pre_conveyor_blocker_card"},
      {ColorBombCard, "pre_color_bomb_card"},
      {LinkedCard, "pre_linked_blocker_card"},
      {StrictColorLinkedCard, "pre_linked_blocker_card"},
      {UfoCard, "pre_ufo_card"},
      {UfoCrashedCard, "pre_ufo_crash_site"},
      {UfoRepairCard, "pre_ufo_repair_card"},
      {SuitCard, "pre_card_suit"},
      {MysteryCard, "pre_card_mystery"},
      {WildCard, "pre_wild_card"},
      {LollipopCard, "pre_lollipop_card"},
      {MovingLockCard, "pre_moving_lock_blocker_card"},
      {FlyingCard, "pre_flying_blocker_card"},
      {LocationCard, "pre_flying_location_card"},
      {BombCard, "pre_bomb_card"},
      {ShyCard, "pre_shy_blocker_card"},
      {StickyHandCard, "pre_sticky_hand_card"},
      {SodaCannonCard, "pre_card_soda_cannon"},
      {HoldSlotGateCard, "pre_hold_slot_gate_card"},
      {ShifterCard, "pre_shifter_card"},
  };
  const auto found = card ? names.find(card->Type()) : names.end();
  return found != names.end() ? found->second : "pre_card";
}

}  // namespace board
