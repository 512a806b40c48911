#pragma once

#include "contracts/session/level_session.h"

namespace session {

class LevelSessionService final : public ILevelSessionService {
 public:
  framework::IAsync<> PlayNextLevel(std::shared_ptr<levels::StartingGameOptions> options) override;
  IRunningLevel* RunningLevel() const override;
};

// Of the level that is being played, or whose win popup is still open; otherwise 0.
int64_t CurrentGameRoundId();

}  // namespace session
