#pragma once

#include <optional>
#include <string>

#include "base/describe_fwd.h"
#include "base/enum.h"
#include "rules/cards/card_fwd.h"

namespace rules {

class SimulatorAction;

ENUM(UserActionType, ActivateCardOnTableau = 0, Hold = 1, UnHold = 2, BuyCards = 3, DrawACard = 4, WildcardPlayed = 5,
     ColorBombCardPlayed = 6, UfoCardPlayed = 7, UndoLastAction = 8);

// One move, written down so that it can be played again on a simulator that was dealt from the same seed.
struct UserAction {
  UserAction() = default;
  // Fails for a move that has no UserActionType.
  explicit UserAction(const SimulatorAction& action);

  void Replay(DuvedodozSimulator& simulator, bool hasEgpBeenUsed) const;
  static void Describe(base::Describing<UserAction>& type);

  UserActionType Type{};
  std::string TypeName;
  int32_t CardId = 0;
  std::optional<std::string> CardToString;
  std::optional<std::string> StartTime;
};

}  // namespace rules
