#pragma once

#include <functional>

#include "framework/flows/action_flow.h"

namespace offers {

// For a flow that is about to show an offer: throws without a network or a shop.
void CancelUnlessThePlayerCouldBuy();

// Shows one offer on the home screen.
class GenericOfferDisplayFlow final : public framework::ActionFlow {
 public:
  static constexpr char Priority[] = "OfferDisplay";

  // The function opens the popup of the offer's family, and answers its HideCompletion.
  explicit GenericOfferDisplayFlow(std::function<base::Task<>()> openPopup) : openPopup(std::move(openPopup)) {}

 private:
  base::Task<> Execute(base::CancelToken token) override;

  std::function<base::Task<>()> openPopup;
};

}  // namespace offers
