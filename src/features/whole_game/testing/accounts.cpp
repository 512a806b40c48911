#include "features/whole_game/testing/accounts.h"

#include <fmt/core.h>

#include <algorithm>

#include "app/testing/statement.h"
#include "base/errors.h"
#include "base/json_value.h"
#include "base/text.h"
#include "economy/settings/economy_settings.h"
#include "economy/store/shop_purchases_service.h"

namespace whole_game {
namespace {

using economy::GameFeature;
using rules::ItemType;

int64_t PriceOf(ItemType item, int32_t level) {
  const economy::EconomySettings& prices = Settings::Economy();
  const auto first = [&](const auto& table) { return prices.GetBoosterCostForLevel(table, 1, level).Amount(); };
  switch (item) {
    case ItemType::FreeEntry:
      return prices.GetGameStartCostForLevel(level).Amount;
    case ItemType::Undo:
      return first(prices.undoCostSettings);
    case ItemType::WildCard:
      return first(prices.wildCardCostSettings);
    case ItemType::ExtraCards:
      return first(prices.egpCostSettings);
    case ItemType::Lollipop:
      return first(prices.lollipopCostSettings);
    case ItemType::UfoPreGameBooster:
      return first(prices.ufoCostSettings);
    case ItemType::ColorBombPreGameBooster:
      return first(prices.colorBombCostSettings);
    case ItemType::Plus2PreGameBooster:
      return first(prices.plus2CostSettings);
    default:
      return 0;
  }
}

bool IsForAnAd(const app::Transaction& entry) {
  return entry.item == ItemType::Coins && entry.details.starts_with('{') &&
         base::JsonValue::Parse(entry.details)["adreward"] == base::JsonValue(entry.change);
}

int64_t StakeOf(const app::Transaction& entry) {
  if (!entry.details.starts_with('{')) return 1;
  const base::JsonValue details = base::JsonValue::Parse(entry.details);
  return details["multiplier"].IsNull()
             ? 1
             : std::max<int64_t>(base::ParseInt64(details["multiplier"].ToString()).value_or(1), 1);
}

std::string SourceOf(const app::Transaction& entry, int32_t level) {
  // The starting balance and the gift of the third level go by the chest's name.
  if (entry.feature == GameFeature::FreeCoinWidget && level <= 3) return "Welcome";
  if (entry.feature == GameFeature::CollectionPoints) return base::TextOf(GameFeature::Collections);
  if (std::ranges::count(base::ValuesOf<GameFeature>(), entry.feature) == 0) return "Server";
  if (entry.feature == GameFeature::EndLevelReward && IsForAnAd(entry)) return "Ads";
  if (entry.feature != GameFeature::Shop) return base::TextOf(entry.feature);
  return entry.details == economy::ShopPurchasesService::FreeGiftWheelProductId ? "Wheel" : "Offers";
}

}  // namespace

Earnings& Earnings::operator+=(const Earnings& other) {
  coins += other.coins;
  boostersInCoins += other.boostersInCoins;
  fees += other.fees;
  return *this;
}

void Accounts::ReadOn(int32_t levelOrdinal) {
  const auto fee = static_cast<double>(PriceOf(ItemType::FreeEntry, levelOrdinal));
  for (const app::Transaction& entry : app::TransactionsAfter(lastNumber)) {
    if (entry.number != ++lastNumber) throw base::Error(fmt::format("The ledger lacks entry {}.", lastNumber));
    if ((balances[entry.item] += entry.change) != entry.balance) {
      throw base::Error(fmt::format("Entry {} of the ledger doesn't add up.", entry.number));
    }
    if (entry.type == economy::TransactionType::RealMoneyPurchase) ++purchasesForMoney;

    const int64_t coins = entry.item == ItemType::Coins ? entry.change : 0;
    const int64_t boosters = PriceOf(entry.item, levelOrdinal) * entry.change;
    const auto shareOf = [&](int64_t parts) {
      return Earnings{coins / parts, boosters / parts,
                      static_cast<double>(coins + boosters) / fee / static_cast<double>(parts)};
    };
    const std::string source = SourceOf(entry, levelOrdinal);
    bySource[source] += shareOf(1);
    if (source == base::TextOf(GameFeature::EndLevelReward)) levelsWithoutStakes += shareOf(StakeOf(entry));
  }
}

}  // namespace whole_game
