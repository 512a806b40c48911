#pragma once

#include <fmt/core.h>

#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "base/time.h"
#include "rules/simulator/simulator_part.h"

namespace rules {

// One undoable change of a level. It is made for one execution, which only the simulator starts.
class SimulatorAction : protected SimulatorPart {
 public:
  explicit SimulatorAction(DuvedodozSimulator& simulator) : SimulatorPart(simulator) {}
  virtual ~SimulatorAction() = default;

  // Undoes all that was registered while this one ran, the last first, and then its own change, if it made one.
  void Undo();
  virtual bool IsFreeToUndo() const { return false; }
  // Safe to ask when the simulator is gone.
  virtual std::string ToString() const { return Name(); }

  // Local time.
  std::optional<base::DateTime> ExecutionStartTime;

 protected:
  // False means that nothing was changed.
  virtual bool Execute() = 0;
  virtual void OnUndo() {}

  const std::string& Name() const { return base::NameOf(typeid(*this)); }
  std::string NameWith(CardRef card) const { return fmt::format("{} (Card = {})", Name(), TextOf(card)); }

 private:
  friend class DuvedodozSimulator;
  void RegisterAdditionalUndo(std::function<void()> undo);

  std::vector<std::function<void()>> additionalUndos;
  bool wasExecuted = false;
};

// An action that is about one card of the tableau.
class ITableauCardAction : public SimulatorAction {
 public:
  using SimulatorAction::SimulatorAction;

  virtual CardPtr Card() const = 0;
  std::string ToString() const override { return NameWith(Card()); }
};

template <class CardClass>
class TableauCardAction : public ITableauCardAction {
 public:
  TableauCardAction(DuvedodozSimulator& simulator, std::shared_ptr<CardClass> card)
      : ITableauCardAction(simulator), card(std::move(card)) {}

  CardPtr Card() const override { return card; }

 protected:
  std::string OpenEndedText() const { return fmt::format("{} (Card = {}", Name(), TextOf(card)); }

  std::shared_ptr<CardClass> card;
};

}  // namespace rules
