#include "features/tug_of_war/tug_of_war_bots.h"

namespace tug_of_war {
namespace {

constexpr int32_t daysOfATimeline = 7;
constexpr int32_t secondsOfAnHour = 3600;
constexpr int32_t secondsOfADay = 24 * secondsOfAnHour;

int32_t HoursOf(const TugOfWarBotPlayTimeSpan& window) {
  return std::max(window.endHour - window.startHour, 0);
}

void AddBot(kit::BotEntries& entries, int64_t id, const TugOfWarBotSetting& setting, int32_t days,
            base::IRandom& random) {
  entries.push_back({id, 0, 0});
  int32_t hoursADay = 0;
  for (const TugOfWarBotPlayTimeSpan& window : setting.playTimes) hoursADay += HoursOf(window);

  int32_t points = 0;
  for (int32_t day = 0; day < days; ++day) {
    const int32_t perDay =
        random.Next(setting.pointsPerDayMin, std::max(setting.pointsPerDayMin, setting.pointsPerDayMax));
    if (hoursADay == 0) continue;
    for (const TugOfWarBotPlayTimeSpan& window : setting.playTimes) {
      const int32_t share = perDay * HoursOf(window) / hoursADay;
      const int32_t start = day * secondsOfADay + window.startHour * secondsOfAnHour;
      for (int32_t point = 0; point < share; ++point) {
        entries.push_back({id, ++points, start + point * (HoursOf(window) * secondsOfAnHour / share)});
      }
    }
  }
}

}  // namespace

kit::BotEntries GenerateEntries(const std::vector<TugOfWarBotSetting>& botSettings, int32_t numBots, int32_t days,
                                base::IRandom& random) {
  kit::BotEntries entries;
  if (botSettings.empty()) return entries;
  for (int32_t index = 0; index < numBots; ++index) {
    AddBot(entries, index + 1, botSettings[static_cast<size_t>(index) % botSettings.size()], days, random);
  }
  return entries;
}

BothTeams GenerateTeams(const TugOfWarSettings& settings, int32_t seed) {
  base::Random random(seed);
  BothTeams teams;
  teams.teammates = GenerateEntries(settings.botSettings, settings.numberOfPlayersPerTeam - 1, daysOfATimeline, random);
  teams.opponents = GenerateEntries(settings.botSettings, settings.numberOfPlayersPerTeam, daysOfATimeline, random);
  return teams;
}

}  // namespace tug_of_war
