#pragma once

#include <optional>
#include <string>
#include <vector>

#include "base/task.h"
#include "contracts/services.h"
#include "framework/context/starting_service.h"
#include "player_data/api/sections/tournament_sections.h"
#include "player_data/records/player_records.h"

namespace player_data {
class IBackendAPIProvider;
}

namespace profile {

// What the server tells everybody about a player.
struct PlayerProfileData {
  int64_t id = 0;
  int64_t teamId = 0;
  std::string teamName{};
  int64_t lastTimeActiveTimestampSeconds = 0;
  int64_t serverTimestampSeconds = 0;
  std::vector<int64_t> unlockedCardBackItemTypeIds{};
  player_data::StarTournamentUserStatsDto starTournamentUserStatsData{};
  std::optional<player_data::EndOfContentUserDataDto> endOfContentUserData{};
  std::optional<player_data::PlayerCustomizationData> playerCustomizationData{};
};

struct PlayerProfileStatsUpdatedEvent {
  // None after a failure, or when the server knows none of those asked for.
  std::optional<PlayerProfileData> playerProfileData{};
};

class PlayerProfileStatsService final : public framework::StartingService {
 public:
  PlayerProfileStatsService(player_data::IBackendAPIProvider& apis, framework::IEventBus& bus) : apis(apis), bus(bus) {}
  ~PlayerProfileStatsService() override { life.Cancel(); }

  // An event follows for each record that has star statistics. Nothing is kept.
  void RequestPlayerProfileStats(const std::vector<int64_t>& coreUserIds) { Fetch(coreUserIds).Forget(); }

 private:
  base::Routine Start() override;
  base::Task<> Fetch(std::vector<int64_t> coreUserIds);

  player_data::IBackendAPIProvider& apis;
  framework::IEventBus& bus;
  base::CancelSource life;
};

}  // namespace profile

SERVICE_GETTER(PlayerProfileStats, profile::PlayerProfileStatsService)
