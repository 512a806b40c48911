#pragma once

#include "app/testing/scripted_player.h"
#include "features/dice/dice_scene.h"
#include "features/dice/dice_service.h"

namespace dice {

// Twelve hours into the event's three days.
inline const base::DateTime tuesday = base::DateTime::Utc(2026, 1, 6, 12);

// Presses the roll button when chance is about to give that number.
void BeginToRoll(int32_t number);
// Taps celebrations and rewards away, until the condition holds.
void TapOnUntil(const std::function<bool()>& condition);
void FinishTheRoll();

template <class Player>
class Roller : public Player {
 public:
  void Arrive(std::vector<std::string> lessons = {}) {
    this->StartAtHome(49, {.features = {"dice"}, .lessons = std::move(lessons), .date = tuesday});
  }
  void Enter() {
    Player::Tap("DiceButton/Dish");
    Player::WaitForScene(scenes::OstrelScene::DiceRoll);
  }
  void StartOn(int32_t tile, int32_t laps, uint32_t dice) {
    Arrive();
    Services::DiceRoll().SetTile(tile);
    Services::DiceRoll().CheatSetLap(laps);
    Player::Give(rules::ItemType::Dices, dice);
    Enter();
  }
  static void Roll(int32_t number) {
    BeginToRoll(number);
    FinishTheRoll();
  }
};

}  // namespace dice
