#include "kit/late_prizes.h"

#include "rewards/popup/claim_and_show.h"

namespace kit {
namespace {

class LatePrizesFlow final : public framework::ActionFlow {
 public:
  LatePrizesFlow(economy::GameFeature feature, std::string owedKind, std::optional<std::string> titleKey)
      : feature(feature), owedKind(std::move(owedKind)), titleKey(std::move(titleKey)) {}

 private:
  base::Task<> Execute(base::CancelToken token) override {
    for (const economy::OwedReward& prize : economy::AllOwed(owedKind)) {
      const rewards::ShownReward shown =
          rewards::ClaimAndShow(feature, prize, economy::noMark, {.customTitleKey = titleKey});
      co_await shown.Closed().WithCancellation(token);
    }
  }

  economy::GameFeature feature;
  std::string owedKind;
  std::optional<std::string> titleKey;
};

}  // namespace

LatePrizes::LatePrizes(economy::GameFeature feature, std::string owedKind, std::optional<std::string> titleKey)
    : flow(
          "RestoreRewards", [owedKind] { return economy::FindOwed(owedKind).has_value(); },
          [feature, owedKind, titleKey] { return std::make_shared<LatePrizesFlow>(feature, owedKind, titleKey); }) {}

}  // namespace kit
