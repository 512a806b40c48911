#pragma once

#include <optional>
#include <string>
#include <vector>

#include "devtools/solver/card_priority.h"
#include "levels/data/solver_settings.h"

namespace devtools {

ENUM(PlayAction, Clear = 0, Draw = 1, Purchase = 2, Hold = 3, UnHold = 4, HoldAndClear = 5, UnHoldAndClear = 6,
     HoldAndClearUsingSecondOnDiscard = 7, PurchaseOrQuit = 8);

// What happened in one game.
struct LevelSolverStats {
  int32_t StatsWinningCoinsEarned = 0;
  int32_t StatsLosingCoinsEarned = 0;
  int32_t StatsStreaksCompleted = 0;
  int32_t StatsStreaksMissedByOne = 0;
  float StatsAverageFaceUpCardsDuringRound = 0;
  int32_t StatsUserActions = 0;
  int32_t StatsCardsLeftOnTableauWhenLosing = 0;
  bool StatsThreeCardsLeftOnTableauWhenLosing = false;
  bool StatsOneCardLeftOnTableauWhenLosing = false;
  bool StatsFinishesOnLastStockpileCard = false;
  float StatsEndGameCoinBalance = 0;

  // The AI counts the rest. A draw has no luck when nothing can be played after it.
  int32_t StatsInitialDraws = 0;
  int32_t StatsLongestChainOfNoLuckDraws = 0;
  int32_t StatsNoLuckDraws = 0;
  int32_t StatsRedCardsCollected = 0;
  int32_t StatsBlackCardsCollected = 0;
  int32_t StatsEGPs = 0;
};

struct SolverSuggestion {
  std::string SuggestionString() const;

  bool IsHoldSlotEmpty = true;
  devtools::PlayAction PlayAction = devtools::PlayAction::PurchaseOrQuit;
  // The card that was last chosen for clearing, which for a draw or a purchase is an old one.
  rules::CardPtr Card{};
};

class ILevelSolverAI : public virtual base::Object {
 public:
  // Binds it to a game. Both must outlive its use.
  virtual void Init(rules::DuvedodozSimulator& simulator, LevelSolverStats& stats) = 0;
  // Whether it found a move. It makes it only while updates are allowed.
  virtual bool TryPlayAnAction() = 0;
  virtual void SetAllowSimulatorUpdate(bool value) = 0;
  // One step, and what it chose.
  virtual SolverSuggestion GetSuggestion() = 0;
  // The last attempts, one a line.
  virtual std::string PrintActions(int countFromEnd) const = 0;
};

// Plays as a reasonable player would who doesn't look ahead. It never undoes, never pays for a wildcard or a lollipop,
// and makes no random choice.
class FairlyGoodSolverAI final : public ILevelSolverAI {
 public:
  FairlyGoodSolverAI(bool allowHold, int32_t allowedEndGamePurchases, levels::BoosterBehaviour boosterBehaviour,
                     bool allowSimulatorUpdate)
      : allowHold(allowHold),
        allowedEndGamePurchases(allowedEndGamePurchases),
        boosterBehaviour(boosterBehaviour),
        allowSimulatorUpdate(allowSimulatorUpdate) {}

  void Init(rules::DuvedodozSimulator& simulator, LevelSolverStats& stats) override;
  bool TryPlayAnAction() override;
  void SetAllowSimulatorUpdate(bool value) override { allowSimulatorUpdate = value; }
  SolverSuggestion GetSuggestion() override;
  std::string PrintActions(int countFromEnd) const override;

 private:
  using Attempt = std::pair<PlayAction, bool>;

  bool IsHoldAllowed() const;
  bool TryClearACard();
  bool TryClearHoldSlotGatedCard();
  bool TryClearUsingHold(const rules::CardPtr& discardChoice);
  bool TryDrawACard();
  bool TryPurchase();
  bool HoldAndClear(const rules::CardPtr& card, PlayAction action);
  bool ClearACard(const rules::CardPtr& card);
  bool Record(PlayAction action, bool result);
  void RecordNoLuckDraws();

  bool allowHold;
  int32_t allowedEndGamePurchases;
  levels::BoosterBehaviour boosterBehaviour;
  bool allowSimulatorUpdate;

  rules::DuvedodozSimulator* simulator = nullptr;
  LevelSolverStats* stats = nullptr;
  std::optional<SolverPriorityLogic> priorities;
  std::vector<Attempt> attempts;
  rules::CardPtr lastCardToClear;
  int32_t noLuckDrawChain = 0;
  bool hasActivatedBoosters = false;
};

}  // namespace devtools
