#pragma once

#include <string>

#include "base/task.h"
#include "contracts/services.h"
#include "framework/context/starting_service.h"

namespace player_data {
class IBackendAPIProvider;
class PlayerDataService;
}  // namespace player_data

namespace profile {

inline constexpr char DefaultPlayerName[] = "YOU";

// Neither empty nor the default.
bool IsChosenName(const std::string& name);

// The server has answered, and won't have that name.
struct NameRefusedError : base::Error {
  NameRefusedError() : Error("The name was refused.") {}
};

class IPlayerNameService : public virtual framework::IGameService {
 public:
  virtual bool HasPlayerName() const = 0;
  // Sends it as it is. Only when the server has accepted it is it stored, and PlayerNameModified published.
  virtual base::Task<> SetPlayerName(std::string name) = 0;
  virtual std::string PlayerName() const = 0;
};

class PlayerNameService final : public IPlayerNameService, public framework::StartingService {
 public:
  PlayerNameService(player_data::IBackendAPIProvider& apis, player_data::PlayerDataService& saves,
                    framework::IEventBus& bus)
      : apis(apis), saves(saves), bus(bus) {}
  ~PlayerNameService() override { life.Cancel(); }

  bool HasPlayerName() const override { return IsChosenName(PlayerName()); }
  base::Task<> SetPlayerName(std::string name) override;
  std::string PlayerName() const override;

 private:
  base::Routine Start() override;

  player_data::IBackendAPIProvider& apis;
  player_data::PlayerDataService& saves;
  framework::IEventBus& bus;
  base::CancelSource life;
};

}  // namespace profile

SERVICE_GETTER(PlayerName, profile::IPlayerNameService)
