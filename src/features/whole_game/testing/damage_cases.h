#pragma once

#include <string>
#include <vector>

#include "features/whole_game/testing/damage.h"
#include "features/whole_game/testing/life.h"

namespace whole_game {

ENUM(Source, Save, Shipped, Answer)

// One damage to one thing, at the moment of a life at which that thing matters most.
struct DamageCase {
  // "Save/BetupData.json/Huge"
  std::string Name() const;

  Source source;
  // The name of a save, a file below the assets, or a method of the server.
  std::string target;
  const Moment* moment = nullptr;
  // The places of the home screen's buttons that seem to belong to it.
  std::vector<std::string> buttons = {};
  Damage damage = {};
};

// Every save that the life has left, every settings file that it has read and every method that it has called, with
// each damage that changes it.
std::vector<DamageCase> AllCases(const std::vector<Moment>& life);

}  // namespace whole_game
