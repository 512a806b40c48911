#pragma once
// How a feature teaches the regular player to use it. At namespace level, in the feature's testing/:
//
//   const app::Habit dice("dice", {.answer = LeaveTheBoard, .atHome = [](app::RegularPlayer& player) {
//     if (DiceRollService::Dice() > 0) player.PerhapsTap("DiceButton/Dish", "rolls the dice", 3);
//   }});

#include <string_view>

#include "base/registry.h"

namespace app {

class RegularPlayer;

struct Habit : base::Registry<Habit> {
  struct Ways {
    // Asked again and again while the player waits to get on. Deals with a popup or a scene of the feature if one is
    // there, and says whether it did. A popup that nobody deals with is closed after a while, if it has a CloseButton
    // or a DoneButton.
    bool (*answer)(RegularPlayer&) = nullptr;
    // Before each level, with the home screen free. What it leaves open is then answered.
    void (*atHome)(RegularPlayer&) = nullptr;
    // Before the entry is paid. It must leave the play popup open.
    void (*inThePlayPopup)(RegularPlayer&) = nullptr;
    // In a level that is not won yet: the place to wait for a show that is going to take the input.
    void (*afterAMove)(RegularPlayer&) = nullptr;
    // Before the rewards are collected. It must leave the win popup open.
    void (*inTheWinPopup)(RegularPlayer&) = nullptr;
    // While this holds, the player is in a hurry: no break, and no pottering at home.
    bool (*isGripped)() = nullptr;
  };

  Habit(std::string_view name, Ways ways, base::Origin origin = base::Origin::current())
      : Registry(origin), order(name), ways(ways) {}

  // By name, so that a story repeats whatever the linker does.
  std::string_view order;
  Ways ways;
};

}  // namespace app
