#pragma once

#include "contracts/settings.h"
#include "framework/utilities/ranges.h"

namespace teams {

struct TeamCreationData;

struct TeamServiceSettings : virtual base::Object {
  static void Describe(base::Describing<TeamServiceSettings>& type);

  // Both texts have a length that fits, and neither is empty, whatever its minimum.
  bool Allows(const TeamCreationData& data) const;

  bool featureEnabled = false;
  int32_t unlockLevel = 20;
  // In 16-bit units. The server's replace them for the rest of the run: see `FetchRemoteSettings`.
  framework::MinMax teamNameConstraints{3, 15};
  framework::MinMax teamDescriptionConstraints{0, 100};
  int32_t maxTeamMembers = 30;
  int32_t feedMessagesCount = 1000;
  bool feedSeasonPassGiftEnabled = false;
  bool feedMetaEventsEnabled = false;
};

struct CoinRequestSettings : virtual base::Object {
  static void Describe(base::Describing<CoinRequestSettings>& type);

  bool featureEnabled = false;
  int32_t numRespondersPerRequest = 5;
};

}  // namespace teams

SETTINGS_GETTER(TeamService, teams::TeamServiceSettings)
SETTINGS_GETTER(CoinRequest, teams::CoinRequestSettings)
