#pragma once

#include <functional>

#include "framework/flows/action_flow.h"

namespace offers {

// For a flow that is about to show an offer: throws where the player couldn't buy, on a visit that follows a loss or an
// event's scene, and within a day of another sale that opened by itself.
void CancelUnlessAnOfferIsInPlace();

// Shows one offer on the home screen, if it is in place.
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
