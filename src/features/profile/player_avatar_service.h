#pragma once

#include <map>
#include <vector>

#include "base/cancellation.h"
#include "contracts/services.h"
#include "engine/assets/assets.h"
#include "framework/context/starting_service.h"

namespace content {
class IAddressableService;
}
namespace engine {
class Sprite;
}
namespace player_data {
class IBackendAPIProvider;
class PlayerDataService;
}  // namespace player_data

namespace profile {

// The server has told whose avatar is which.
struct PlayerAvatarUpdatedEvent {
  int64_t CoreUserId = 0;
  int32_t AvatarId = 0;
};

// The player has another avatar.
struct PlayerProfileDataUpdatedEvent {};

class IPlayerAvatarService : public virtual framework::IGameService {
 public:
  using Icons = std::map<int32_t, engine::Ref<engine::Sprite>>;

  virtual void SetPlayerAvatar(int32_t avatarId) = 0;
  virtual int32_t CurrentPlayerAvatar() const = 0;
  // A PlayerAvatarUpdatedEvent follows for each whom the server knows, and none after a failure.
  virtual void RequestPlayersAvatars(const std::vector<int64_t>& coreUserIds) = 0;
  // That of avatar 1 for an id without a picture; absent if that is missing too.
  virtual engine::Ref<engine::Sprite> GetPlayerAvatarIcon(int32_t iconId) = 0;
  virtual const Icons& GetIconsDictionary() = 0;
};

// Its pictures are those of the label "PlayerProfileAvatars", and are named like avatar_7.
class PlayerAvatarService final : public IPlayerAvatarService,
                                  public framework::StartingService,
                                  public virtual base::IDisposable {
 public:
  PlayerAvatarService(player_data::IBackendAPIProvider& apis, player_data::PlayerDataService& saves,
                      content::IAddressableService& addressables, framework::IEventBus& bus)
      : apis(apis), saves(saves), addressables(addressables), bus(bus) {}

  void SetPlayerAvatar(int32_t avatarId) override;
  int32_t CurrentPlayerAvatar() const override;
  void RequestPlayersAvatars(const std::vector<int64_t>& coreUserIds) override;
  engine::Ref<engine::Sprite> GetPlayerAvatarIcon(int32_t iconId) override;
  const Icons& GetIconsDictionary() override;
  void Dispose() override;

 private:
  base::Routine Start() override;
  base::Task<> FetchAvatars(std::vector<int64_t> coreUserIds);
  void PopulateIcons();

  player_data::IBackendAPIProvider& apis;
  player_data::PlayerDataService& saves;
  content::IAddressableService& addressables;
  framework::IEventBus& bus;
  std::vector<engine::AssetHandle> loads;
  Icons icons;
  base::CancelSource life;
};

}  // namespace profile

SERVICE_GETTER(PlayerAvatar, profile::IPlayerAvatarService)
