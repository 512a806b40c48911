/*
 * Stands in for the two services in tests with fixed answers: setters drop what they get, requests
 * publish no events, and both services count as initialized from the start.
 */
#pragma once
// Name and avatar without a server or pictures.

#include "features/profile/player_avatar_service.h"
#include "features/profile/player_name_service.h"

namespace profile {

class MockPlayerNameService final : public IPlayerNameService {
 public:
  // Returns the mock itself, so the call can be chained to its creation.
  MockPlayerNameService& WithPlayerName(std::string newName) {
    name = std::move(newName);
    return *this;
  }

  // True even for the default name, which the real service doesn't count as a name.
  bool HasPlayerName() const override { return true; }
  base::Task<> SetPlayerName(std::string /*name*/) override { return {}; }
  std::string PlayerName() const override { return name; }
  bool IsInitialized() const override { return true; }
  base::Routine Initialize() override { return {}; }

 private:
  std::string name = DefaultPlayerName;
};

class MockPlayerAvatarService final : public IPlayerAvatarService {
 public:
  void SetPlayerAvatar(int32_t /*avatarId*/) override {}
  int32_t CurrentPlayerAvatar() const override { return 1; }
  void RequestPlayersAvatars(const std::vector<int64_t>& /*coreUserIds*/) override {}
  // With no picture, PlayerAvatarIcon still takes the id but leaves its sprite alone.
  engine::Ref<engine::Sprite> GetPlayerAvatarIcon(int32_t /*iconId*/) override { return {}; }
  const Icons& GetIconsDictionary() override { return icons; }
  bool IsInitialized() const override { return true; }
  base::Routine Initialize() override { return {}; }

 private:
  Icons icons;
};

}  // namespace profile
