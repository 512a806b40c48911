#pragma once

#include "base/type.h"
#include "rules/economy/currency.h"

namespace economy {

// A currency as saves and settings write it.
struct StoredCurrency {
  StoredCurrency() = default;
  StoredCurrency(rules::Currency currency) : amount(currency.Amount()), type(currency.Type()) {}
  static void Describe(base::Describing<StoredCurrency>& type) { type.FIELD(amount).FIELD(type); }

  rules::Currency Value() const { return {amount, type}; }

  int64_t amount = 0;
  rules::CurrencyType type{};
};

}  // namespace economy
