/*
 * Plays out the bots of one tier in advance. For each bot a profile is drawn, and its levels are
 * simulated one by one, each taking time and ending in a win or a loss. The streak changes and
 * their seconds form a timetable, in which the earliest second at the target can then be looked
 * up.
 */
#include "features/race/race_bots.h"

namespace race {
namespace {

constexpr int32_t mostLevelsOfABot = 100;

void AddBot(kit::BotEntries& entries, int64_t id, const EpisodeRaceBotSetting& profile, int32_t target,
            base::IRandom& random) {
  entries.push_back({id, 0, 0});
  int32_t streak = 0;
  int32_t second = 0;
  for (int32_t level = 0; level < mostLevelsOfABot && streak < target; ++level) {
    const int32_t before = streak;
    streak = PlayALevel(profile, second, random) ? streak + 1 : 0;
    // With a target of 2, the results win, loss, loss, win, win record 0, 1, 0, 1, 2: the second
    // loss in a row changes nothing.
    if (streak != before) entries.push_back({id, streak, second});
  }
}

}  // namespace

const EpisodeRaceBotSetting& DrawProfile(const std::vector<EpisodeRaceBotSetting>& profiles, base::IRandom& random) {
  // Three profiles leave the indices 0 and 1, a single one index 0.
  return profiles.at(static_cast<size_t>(random.Next(0, static_cast<int32_t>(profiles.size()) - 1)));
}

bool PlayALevel(const EpisodeRaceBotSetting& profile, int32_t& second, base::IRandom& random) {
  second += random.Next(profile.timePerLevelMinSeconds, profile.timePerLevelMaxSeconds);
  return random.NextDouble() <= profile.winRate;
}

kit::BotEntries GenerateEntries(const EpisodeRaceTierSettingsData& tier, base::IRandom& random) {
  kit::BotEntries entries;
  for (int32_t id = 1; id < tier.numPlayers; ++id) {
    AddBot(entries, id, DrawProfile(tier.botSettings, random), tier.levelsWinStreak, random);
  }
  return entries;
}

int64_t FirstBotWinningSecond(const kit::BotEntries& entries, int32_t target, int64_t lengthSeconds) {
  int64_t first = lengthSeconds;
  for (const kit::PredefinedTournamentParticipantEntry& entry : entries) {
    if (entry.data == target) first = std::min<int64_t>(first, entry.realSecond);
  }
  return first;
}

}  // namespace race
