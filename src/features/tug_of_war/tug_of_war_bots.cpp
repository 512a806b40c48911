#include "features/tug_of_war/tug_of_war_bots.h"

namespace tug_of_war {

BothTeams GenerateTeams(const TugOfWarSettings& settings, int32_t seed) {
  constexpr int32_t daysOfATimeline = 7;
  base::Random random(seed);
  const auto teamOf = [&](int32_t bots) {
    return kit::GenerateDailyBots(settings.botSettings, bots, daysOfATimeline, kit::DailyShare::Exact, random);
  };
  return {teamOf(settings.numberOfPlayersPerTeam - 1), teamOf(settings.numberOfPlayersPerTeam)};
}

}  // namespace tug_of_war
