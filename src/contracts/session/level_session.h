#pragma once

#include <memory>

#include "base/object.h"
#include "contracts/levels/admittance.h"
#include "contracts/services.h"
#include "framework/async/async.h"

namespace levels {
struct LevelData;
class StartingGameOptions;
}  // namespace levels
namespace rules {
class DuvedodozSimulator;
}

namespace session {

// The level that is being played. Moves, quitting and retrying are asked for by the events of control_events.h.
class IRunningLevel : public virtual base::Object {
 public:
  virtual rules::DuvedodozSimulator& Simulator() const = 0;
  virtual const levels::LevelData& LevelData() const = 0;
  virtual int64_t GameRoundId() const = 0;
  // From the first card on, and still after a win.
  virtual bool IsGameRunning() const = 0;
};

class ILevelSessionService : public virtual base::Object {
 public:
  // Closes every popup and opens the level that the player has reached. The entry has been paid for.
  virtual framework::IAsync<> PlayNextLevel(std::shared_ptr<levels::StartingGameOptions> options) = 0;
  // Null outside the level scene, and in it until the level is set up.
  virtual IRunningLevel* RunningLevel() const = 0;
};

class IAdmittanceCalculator : public virtual base::Object {
 public:
  // How the next level is entered; never NotRequired.
  virtual levels::Admittance Determine() const = 0;
};

}  // namespace session

SERVICE_GETTER(LevelSession, session::ILevelSessionService)
SERVICE_GETTER(AdmittanceCalculator, session::IAdmittanceCalculator)
