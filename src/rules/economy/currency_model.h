/*
 * Holds one amount whose currency stays fixed from construction, and publishes an event when the
 * amount really changes. SetCurrency checks the kind and then goes through SetAmount, so both
 * setters announce in the same way. The bus is held by reference and must outlive the model.
 */
#pragma once

#include <fmt/core.h>

#include "base/errors.h"
#include "framework/events/event_bus.h"
#include "rules/economy/currency.h"

namespace rules {

// An amount that announces each change with an Event{OldAmount, NewAmount}.
template <class Event>
class CurrencyModel {
 public:
  CurrencyModel(framework::IEventBus& eventBus, rules::Currency currency) : eventBus(eventBus), currency(currency) {}

  int64_t Amount() const { return currency.Amount(); }
  CurrencyType Type() const { return currency.Type(); }
  rules::Currency Currency() const { return currency; }
  operator rules::Currency() const { return currency; }

  void SetAmount(int64_t amount) {
    const int64_t oldAmount = Amount();
    if (amount == oldAmount) return;
    // Stored before publishing, so a handler that reads the model finds the new amount.
    currency = currency.WithAmount(amount);
    eventBus.Publish(Event{{.OldAmount = oldAmount, .NewAmount = amount}});
  }

  void SetCurrency(rules::Currency value) {
    // A wrong kind throws before anything is stored or announced.
    if (value.Type() != Type()) {
      throw base::InvalidOperationError(fmt::format("Cannot assign currency of type {} to model of type {}",
                                                    base::TextOf(value.Type()), base::TextOf(Type())));
    }
    SetAmount(value.Amount());
  }

 private:
  framework::IEventBus& eventBus;
  rules::Currency currency;
};

}  // namespace rules
