#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <utility>

namespace rules {

// Why items change hands. It goes with every change of a balance, for bookkeeping and analytics.
struct ItemTransactionContext {
  using Text = std::optional<std::string>;
  class Builder;

  std::string TxnRef{};
  int32_t TransactionType = -1;
  int64_t GameRoundId = 0;
  int32_t Feature = -1;
  Text FeatureDetails{};
  Text Progression{};
  Text Details{};
  Text ProductId{};
  Text ProductVersionId{};
  Text ProductResolveIdHash{};

  // Says nothing but a new reference.
  static ItemTransactionContext Empty();
  static std::string GenerateTxnRef();
  // Starts from this context, without its product.
  Builder NewBuilder() const;
};

class ItemTransactionContext::Builder {
 public:
  Builder& TxnRef(Text value) { return Set(context.TxnRef, value.value_or("")); }
  Builder& TransactionType(int32_t value) { return Set(context.TransactionType, value); }
  Builder& GameRoundId(int64_t value) { return Set(context.GameRoundId, value); }
  Builder& GameFeature(int32_t value) { return Set(context.Feature, value); }
  Builder& FeatureDetails(Text value) { return Set(context.FeatureDetails, std::move(value)); }
  Builder& Progression(Text value) { return Set(context.Progression, std::move(value)); }
  Builder& Details(Text value) { return Set(context.Details, std::move(value)); }
  Builder& ProductId(Text value) { return Set(context.ProductId, std::move(value)); }
  Builder& ProductVersionId(Text value) { return Set(context.ProductVersionId, std::move(value)); }
  Builder& ProductResolveIdHash(Text value) { return Set(context.ProductResolveIdHash, std::move(value)); }

  // A context that was given no reference gets a new one.
  ItemTransactionContext Build() const;

 private:
  template <class T>
  Builder& Set(T& field, T value) {
    field = std::move(value);
    return *this;
  }

  ItemTransactionContext context;
};

}  // namespace rules
