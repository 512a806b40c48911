/*
 * Charges a round's price and boosters and records them as owed back, so that one later call
 * settles their fate. PayTheEntry comes first; afterwards KeepTheEntry drops the debt, or
 * RefundTheEntry grants it. Both find the records by the key LevelEntry, which the price and the
 * boosters share.
 */
#include "rewards/play/entry_payment.h"

#include "base/errors.h"
#include "base/json.h"
#include "base/run_reporting.h"
#include "economy/inventory/transaction_contexts.h"
#include "framework/persistence/save_together.h"
#include "levels/data/starting_game_options.h"
#include "rewards/play/entry_cost_controller.h"

namespace rewards {
namespace {

using economy::BoostersTransactionContext;
using economy::RewardBundle;
using Items = RewardBundle::Items;

constexpr char owedEntry[] = "LevelEntry";

rules::ItemTransactionContext PriceContext(const levels::StartingGameOptions& options) {
  base::JsonObjectBuilder details(base::Blanks::None);
  return economy::TransactionContext::For(economy::GameFeature::LevelCost)
      .Details(details.Add("multiplier", options.Multiplier).ToString())
      .GameRoundId(options.GameRoundId())
      .Build();
}

rules::ItemTransactionContext RefundContext(const levels::StartingGameOptions& options) {
  return economy::TransactionContext::For(economy::GameFeature::LevelCost)
      .FeatureDetails("Refund")
      .GameRoundId(options.GameRoundId())
      .Build();
}

// EntryPrice deals in currencies, payments in items. An empty price gives an empty list, for which
// OweBack records nothing.
Items PriceOf(const levels::StartingGameOptions& options) {
  Items price;
  for (const rules::Currency& part : EntryPrice(options.Admittance, options.Multiplier)) {
    price.push_back({rules::GetItemType(part.Type()), part.Amount()});
  }
  return price;
}

void OweBack(const Items& items, const rules::ItemTransactionContext& context) {
  if (!items.empty()) economy::Owe({owedEntry, RewardBundle::CreateItemBundle(items), context}, economy::noMark);
}

// Spends the boosters one by one, because each context names its booster, but owes them back as
// one bundle. A missing booster throws instead of returning false: the play popup passes only
// those with a balance, so a shortage here is an error and not a player who can't pay.
void TakeBoosters(const std::vector<rules::ItemType>& boosters, int64_t gameRoundId) {
  Items taken;
  for (const rules::ItemType booster : boosters) {
    taken.push_back({booster, 1});
    const auto context = BoostersTransactionContext::CreateUseBoosterContext(gameRoundId, base::TextOf(booster));
    if (!economy::Spend({taken.back()}, context, economy::noMark)) {
      throw base::InvalidOperationError("The player has no " + base::TextOf(booster));
    }
  }
  OweBack(taken, BoostersTransactionContext::CreateBoostersUndoContext(gameRoundId));
}

}  // namespace

bool PayTheEntry(const levels::StartingGameOptions& options, const std::vector<rules::ItemType>& boosters,
                 const economy::Mark& mark) {
  const Items price = PriceOf(options);
  return economy::Spend(price, PriceContext(options), [&] {
    OweBack(price, RefundContext(options));
    TakeBoosters(boosters, options.GameRoundId());
    // Comes last, so that a booster that can't be spent throws before the caller's mark is made.
    mark();
  });
}

void KeepTheEntry() {
  framework::SaveTogether([] {
    // There can be two records for a round, one for the price and one for the boosters.
    for (const economy::OwedReward& owed : economy::AllOwed(owedEntry)) economy::Settle(owed, economy::noMark);
  });
}

void RefundTheEntry() {
  for (const economy::OwedReward& owed : economy::AllOwed(owedEntry)) {
    base::RunReporting([&owed] { economy::Grant(owed); });
  }
}

}  // namespace rewards
