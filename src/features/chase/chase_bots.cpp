/*
 * Plays out the bots of a chase from a seed, so the same seed and settings give the same entries,
 * and then spaces out the finishers' values by arrival.
 */
#include "features/chase/chase_bots.h"

#include "features/race/race_bots.h"

namespace chase {
namespace {

using Entry = kit::PredefinedTournamentParticipantEntry;

constexpr int32_t mostAttemptsOfABot = 2000;
constexpr int32_t finisherBonus = 1000;

void AddBot(kit::BotEntries& entries, int64_t id, const EpisodeChaseBotSettings& profile, int32_t levelsToWin,
            base::IRandom& random) {
  entries.push_back({id, 0, 0});
  int32_t wins = 0;
  int32_t second = 0;
  for (int32_t attempt = 0; attempt < mostAttemptsOfABot && wins < levelsToWin; ++attempt) {
    if (race::PlayALevel(profile, second, random)) entries.push_back({id, ++wins, second});
  }
}

}  // namespace

kit::BotEntries GenerateEntries(const EpisodeChaseSettings& settings, int32_t seed) {
  base::Random random(seed);
  kit::BotEntries entries;
  // One place is left for the player: with numPlayers 5 the bots are 1 to 4.
  for (int32_t id = 1; id < settings.numPlayers; ++id) {
    AddBot(entries, id, race::DrawProfile(settings.botSettings, random), settings.chaseLevelsCount, random);
  }
  SeparateFinishers(entries, settings.chaseLevelsCount);
  return entries;
}

void SeparateFinishers(kit::BotEntries& entries, int32_t levelsToWin) {
  std::vector<Entry*> finishes;
  for (Entry& entry : entries) {
    if (entry.data == levelsToWin) finishes.push_back(&entry);
  }
  std::ranges::stable_sort(finishes, std::greater{}, &Entry::realSecond);
  int32_t bonus = 0;
  for (Entry* finish : finishes) {
    // With 10 levels and finishes at 900, 500 and 300 seconds, the values become 1010, 2010 and
    // 3010.
    bonus += finisherBonus;
    finish->data += bonus;
  }
}

}  // namespace chase
