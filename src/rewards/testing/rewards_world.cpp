/*
 * Makes up what tests of rewards share: the services, the outcome of a level, a list of items and
 * a scene with places that rewards can go to.
 */
#include "rewards/testing/rewards_world.h"

#include "contracts/economy/testing/test_inventory.h"
#include "economy/inventory/cache_service.h"
#include "economy/testing/test_payments.h"
#include "engine/assets/assets.h"
#include "engine/templates/template.h"
#include "levels/data/level_data.h"
#include "levels/data/starting_game_options.h"
#include "ui/header/header_controller.h"

namespace rewards {

// The payments are built on the inventory that the same line adds. The cache service comes after
// both, as it is handed the whole context.
audio::HeardCues& AddRewardServices(framework::GameContext& context) {
  economy::AddPayments(context, context.Add<economy::IInventoryService, economy::TestInventory>());
  context.Add<rules::ICacheService, economy::CacheService>(context);
  return audio::HeardCues::AddTo(context);
}

std::shared_ptr<session::EndGameData> Outcome(session::FinishedGameReasonType reason, int32_t multiplier) {
  const auto data = std::make_shared<session::EndGameData>();
  data->Reason = reason;
  data->LevelOrdinal = 24;
  data->CardsLeftInStockpile = 4;
  data->UserFacingLevelDifficulty = levels::LevelDifficulty::Easy;
  data->LevelData = std::make_shared<levels::LevelData>();
  // Both nested objects have to exist before the multiplier can be written.
  data->LevelData->StartingGameOptions = std::make_shared<levels::StartingGameOptions>();
  data->LevelData->StartingGameOptions->Multiplier = multiplier;
  data->TransactionContext = rules::ItemTransactionContext::Empty();
  // The multiplier raises coins and stars but not energy: with 2 the level pays 2,500 coins, 6
  // stars and 1 energy.
  session::SetReward(data->LevelWonRewards, economy::RewardType::Coins, 1250 * multiplier);
  session::SetReward(data->LevelWonRewards, economy::RewardType::Stars, 3 * multiplier);
  session::SetReward(data->LevelWonRewards, economy::RewardType::Energy, 1);
  return data;
}

std::vector<rules::InventoryItem> SomeRewards(size_t count) {
  using enum rules::ItemType;
  std::vector<rules::InventoryItem> items = {{Coins, 2500},
                                             {WildCard, 1},
                                             {Lollipop, 2},
                                             {Undo, 5},
                                             {ExtraCards, 1},
                                             {FreeEntry, 1},
                                             {ColorBombPreGameBooster, 2},
                                             {UfoPreGameBooster, 1},
                                             {Plus2PreGameBooster, 3},
                                             {Lightning, 4},
                                             {Stars, 10},
                                             {DiggingSpoon, 6},
                                             {Dices, 3}};
  // Cuts the list from the end: a count of 3 leaves coins, a wild card and lollipops. A count
  // above 13 would add blank items instead of failing.
  items.resize(count);
  return items;
}

void ShowPlacesForRewards() {
  const auto places = engine::Assets::Get<engine::Template>("places_for_rewards")->Instantiate();
  // The template must contain a header, as the result is used unchecked. The global context has to
  // be set up before this is called.
  places->FirstBelow<ui::HeaderController>()->Init(framework::GlobalContext::Get());
}

}  // namespace rewards
