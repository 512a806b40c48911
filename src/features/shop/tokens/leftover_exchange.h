#pragma once

#include "features/shop/tokens/event_token_service.h"
#include "kit/flows.h"

namespace shop {

// Exchanges an event's leftover tokens at home before it ends. A member of its service, which checks it at each tick.
class LeftoverExchange {
 public:
  // The setting must outlive it. The mark ends the event, and takes the tokens if it wants to.
  LeftoverExchange(rules::ItemType token, economy::GameFeature feature, const bool& isEnabled,
                   std::function<bool()> isEventOver, economy::Mark end);

  bool HasLeftovers() const;
  void Check() { flow.Check(); }

 private:
  rules::ItemType token;
  const bool& isEnabled;
  kit::HomeFlow flow;
};

}  // namespace shop
