/*
 * Hands out the rewards owed of one kind, each one after the one before has been closed. The home
 * flow's condition asks whether such a reward is owed, and its factory makes a LatePrizesFlow to
 * hand them out. Both lambdas hold their own copy of the kind, as they outlive the constructor's
 * arguments.
 */
#include "kit/late_prizes.h"

#include "rewards/popup/claim_and_show.h"

namespace kit {
namespace {

class LatePrizesFlow final : public framework::ActionFlow {
 public:
  LatePrizesFlow(std::string owedKind, LatePrizes::HandOut handOut)
      : owedKind(std::move(owedKind)), handOut(std::move(handOut)) {}

 private:
  base::Task<> Execute(base::CancelToken token) override {
    for (const economy::OwedReward& prize : economy::AllOwed(owedKind)) {
      const rewards::ShownReward shown = handOut(prize);
      // Keeps the next prize back until this one is closed. Cancelling ends the loop here, with
      // the later prizes not handed out.
      co_await shown.Closed().WithCancellation(token);
    }
  }

  std::string owedKind;
  LatePrizes::HandOut handOut;
};

}  // namespace

LatePrizes::LatePrizes(economy::GameFeature feature, std::string owedKind, std::optional<std::string> titleKey)
    : LatePrizes(owedKind, [feature, titleKey](const economy::OwedReward& prize) {
        return rewards::ClaimAndShow(feature, prize, economy::noMark, {.customTitleKey = titleKey});
      }) {}

LatePrizes::LatePrizes(const std::string& owedKind, HandOut handOut, std::string priority)
    : flow(
          std::move(priority), [owedKind] { return economy::FindOwed(owedKind).has_value(); },
          [owedKind, handOut = std::move(handOut)] { return std::make_shared<LatePrizesFlow>(owedKind, handOut); }) {}

}  // namespace kit
