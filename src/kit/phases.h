#pragma once
// For something that lives through stages: locked, running, ended. Its owner holds the machine and all phases, begins
// the first, and calls Update from its tick. A phase hands over by asking the machine to begin the next.

#include <functional>
#include <string>

#include "base/object.h"

namespace kit {

class IPhase : public virtual base::Object {
 public:
  virtual void Begin() = 0;
  virtual void End() = 0;
  virtual void Update() = 0;
};

class IPhases : public virtual base::Object {
 public:
  virtual IPhase& CurrentPhase() const = 0;
  // Ends the current phase, unless it is that very one. The new one is current while it begins, and may move on at
  // once.
  virtual void Begin(IPhase& phase) = 0;
  virtual void Update() = 0;

  bool IsIn(const IPhase& phase) const { return &CurrentPhase() == &phase; }
};

// Does nothing: derive from it, and override what is needed.
class VoidPhase : public IPhase {
 public:
  void Begin() override {}
  void End() override {}
  void Update() override {}
};

// It starts in a phase that does nothing.
class Phases : public IPhases {
 public:
  // With a name, each call of Begin is logged: "Season Pass begin phase SeasonPassLockedPhase".
  explicit Phases(std::string logName = {}) : logName(std::move(logName)) {}
  Phases(const Phases&) = delete;

  IPhase& CurrentPhase() const override { return *currentPhase; }
  void Begin(IPhase& phase) override;
  void Update() override { currentPhase->Update(); }

 private:
  std::string logName;
  VoidPhase initialPhase;
  IPhase* currentPhase = &initialPhase;
};

// Begins the next phase in the first update in which the condition holds.
class WaitUntilPhase final : public VoidPhase {
 public:
  WaitUntilPhase(std::function<bool()> waitUntilCondition, IPhases& phases, IPhase& nextPhase)
      : waitUntilCondition(std::move(waitUntilCondition)), phases(phases), nextPhase(nextPhase) {}

  void Update() override;

 private:
  std::function<bool()> waitUntilCondition;
  IPhases& phases;
  IPhase& nextPhase;
};

}  // namespace kit
