/*
 * Checks level and connection for the tournaments, and brings the star balance to a wanted count
 * by booking only the difference, with the caller's mark handed to the payment.
 */
#include "features/tournaments/weekly_tournament.h"

#include "contracts/economy/inventory_service.h"
#include "contracts/levels/level_progression_service.h"
#include "economy/inventory/transaction_contexts.h"
#include "player_data/settings/ftue_settings.h"
#include "sdk/host/device_info_service.h"

namespace tournaments {

bool AreTournamentsUnlocked() {
  return Services::LevelProgression().LevelIndex() >= Settings::Ftue().tournamentsUnlockLevelIndex;
}

bool IsOnline() {
  return Services::DeviceInfoService().GetHasInternetAccess();
}

int32_t StarsOfThePlayer() {
  // The cap comes before the cast, so a huge unsigned balance cannot turn negative.
  return static_cast<int32_t>(std::min<uint32_t>(Services::Inventory().GetStarsRealBalance(), INT32_MAX));
}

void BeginWithStars(int32_t stars, const economy::Mark& mark) {
  const bool hasJustUnlocked =
      Services::LevelProgression().LevelIndex() == Settings::Ftue().tournamentsUnlockLevelIndex;
  const int32_t missing = stars - StarsOfThePlayer();
  // Nothing to book, so the mark runs by itself. With 7 stars and 0 wanted, `missing` is -7 and 7
  // are spent, unless the level is exactly the unlocking one.
  if (missing == 0 || (hasJustUnlocked && stars == 0)) return mark();
  const auto context = economy::TransactionContext::CreateContext(economy::GameFeature::Tournament, "ResetStars");
  if (missing > 0) {
    economy::Deposit({{rules::ItemType::Stars, missing}}, context, mark);
  } else if (!economy::Spend({{rules::ItemType::Stars, -missing}}, context, mark)) {
    throw base::InvalidOperationError("The stars of the last tournament cannot be taken away.");
  }
  Services::Inventory().GetStars().SyncRealAndVisualizedBalance();
}

}  // namespace tournaments
