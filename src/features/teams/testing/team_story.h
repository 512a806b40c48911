#pragma once

#include "features/teams/testing/team_player.h"
#include "sdk/testing/sdk_fixture.h"

namespace teams {

// Fails on every error that is logged and not taken.
class TeamStory : public testing::Test, public TeamPlayer {
 public:
  using TeamPlayer::Run;

  TeamStory() { sdk::Control().StartRecording(); }
  ~TeamStory() override {
    Quit();
    for (const std::string& error : TakeErrors()) ADD_FAILURE() << "Logged: " << error;
  }
};

}  // namespace teams
