#include "features/season_pass/testing/mock_season_pass.h"

#include <array>

namespace season_pass {
namespace {

economy::SingleReward GenerateReward(base::Random& random) {
  using enum economy::RewardType;
  constexpr std::array types{Coins, WildCards, Undo, ExtraCards, Lollipops};
  const economy::RewardType type = types.at(static_cast<size_t>(random.Next(0, static_cast<int32_t>(types.size()))));
  return {type, random.Next(1, 10) * (type == Coins ? 100 : 1)};
}

}  // namespace

SeasonPassSeasonSettings GenerateTiers(int32_t count, base::Random& random) {
  SeasonPassSeasonSettings table;
  for (int32_t tier = 1; tier <= count; ++tier) {
    table.tiers.push_back({tier, random.Next(1, 10), {GenerateReward(random)}, {GenerateReward(random)}});
  }
  return table;
}

}  // namespace season_pass
