/*
 * Builds fixed rankings and milestone stops for galleries and tests, with their prizes drawn from
 * the rewards samples. The same arguments give the same names and points.
 */
#include "kit/views/testing/sample_views.h"

#include "rewards/testing/rewards_world.h"

namespace kit {
namespace {

economy::RewardBundle Several(int count) {
  return economy::RewardBundle::CreateItemBundle(rewards::SomeRewards(static_cast<size_t>(count)));
}

}  // namespace

std::vector<RankEntry> SampleRanking(int count, int playersRank) {
  static constexpr std::array names{"Marzipam", "Toffee Tom", "Juniper",  "Nougatine",  "Big Waffle", "Clementine",
                                    "Otto",     "Pralina",    "Hazel",    "Mr Crumble", "Fudgekin",   "Bonnie",
                                    "Sorbetty", "Old Tom",    "Rosalind", "Noor"};
  std::vector<RankEntry> entries;
  for (int rank = 1; rank <= count; ++rank) {
    const bool isPlayer = rank == playersRank;
    // The player's row has an empty name. The others take theirs by rank, and `at` throws for one
    // beyond the sixteenth.
    const char* name = isPlayer ? "" : names.at(static_cast<size_t>(rank - 1));
    // Rank 5 has 240 points and three items. Ranks 1 to 4 are held at four items, and from rank 8
    // on the bundle is made from none.
    entries.push_back({rank, name, 1200 / rank, isPlayer, Several(std::clamp(8 - rank, 0, 4))});
  }
  return entries;
}

std::vector<MilestoneBar::Stop> SampleStops() {
  return {{30, Several(2), true},
          {60, Several(1)},
          {200, economy::RewardBundle::CreateSingleItemBundle({rules::ItemType::Lollipop, 2})},
          {1000, Several(4)}};
}

}  // namespace kit
