/*
 * Gives back an entry by adding straight to the inventory, without the owed records of the entry
 * payment. The price is worked out anew, so the options must still hold the admittance and
 * multiplier that were paid with.
 */
#include "rewards/play/entry_refund.h"

#include "contracts/economy/inventory_service.h"
#include "economy/inventory/transaction_contexts.h"
#include "levels/data/starting_game_options.h"
#include "rewards/boosters/booster_service.h"
#include "rewards/play/entry_cost_controller.h"

namespace rewards {

void RefundEntry(const levels::StartingGameOptions& options) {
  const bool cameThroughThePopup = options.Admittance != levels::Admittance::NotRequired;
  // EntryPrice has no case for NotRequired and would throw.
  if (!cameThroughThePopup) return;

  const auto context = economy::TransactionContext::For(economy::GameFeature::LevelCost)
                           .FeatureDetails("Refund")
                           .GameRoundId(options.GameRoundId())
                           .Build();
  for (const rules::Currency& part : EntryPrice(options.Admittance, options.Multiplier)) {
    Services::Inventory().Add(part, context);
  }
  const auto returned = economy::BoostersTransactionContext::CreateBoostersUndoContext(options.GameRoundId());
  for (const rules::ItemType booster : options.Boosters) {
    // The options list unlimited boosters too, but the popup takes none of those from the stock.
    if (!Services::BoosterService().IsUnlimited(booster)) Services::Inventory().Item(booster).Add(1, returned);
  }
}

}  // namespace rewards
