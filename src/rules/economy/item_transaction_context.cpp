#include "rules/economy/item_transaction_context.h"

#include <random>

#include "base/digest.h"

namespace rules {

ItemTransactionContext ItemTransactionContext::Empty() {
  return Builder().Build();
}

std::string ItemTransactionContext::GenerateTxnRef() {
  // One generator a thread, seeded once: two that were seeded in the same tick would agree.
  thread_local std::minstd_rand random(std::random_device{}());
  return base::Md5Pairs(std::to_string(random()));
}

ItemTransactionContext::Builder ItemTransactionContext::NewBuilder() const {
  return Builder()
      .TxnRef(TxnRef)
      .TransactionType(TransactionType)
      .GameRoundId(GameRoundId)
      .GameFeature(Feature)
      .FeatureDetails(FeatureDetails)
      .Progression(Progression)
      .Details(Details);
}

ItemTransactionContext ItemTransactionContext::Builder::Build() const {
  ItemTransactionContext built = context;
  if (built.TxnRef.empty()) built.TxnRef = GenerateTxnRef();
  return built;
}

}  // namespace rules
