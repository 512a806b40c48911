/*
 * Adds the grant journal and the payment service to a context, over saves that the context holds
 * as well, and has the journal initialized before returning.
 */
#include "economy/testing/test_payments.h"

#include "economy/inventory/grant_journal.h"
#include "economy/payments/payment_service.h"
#include "framework/testing/test_context.h"

namespace economy {
namespace {

struct PaymentSaves final : framework::TestSaves, base::Object {};

}  // namespace

void AddPayments(framework::GameContext& context, IInventoryService& inventory) {
  auto& saves = context.Add<PaymentSaves>();
  auto& journal = context.Add<GrantJournal>(inventory, saves.Handle<GrantJournalData>());
  context.Add<PaymentService>(journal, saves.Handle<PaymentsData>(), context);
  if (!inventory.IsInitialized()) throw base::ArgumentError("inventory", "It is not ready.");
  // Runs the routine to its end here, without waiting for frames.
  base::RoutineStack start(journal.Initialize());
  while (!start.IsDone()) start.Advance();
}

}  // namespace economy
