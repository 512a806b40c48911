#include "economy/inventory/currency_balance_service.h"
#include "engine/assets/assets.h"
#include "engine/templates/template.h"
#include "engine/widgets/label.h"
#include "player_data/settings/service_settings.h"
#include "rewards/testing/rewards_world.h"

namespace rewards {
namespace {

using Balance = economy::CurrencyBalanceUserData;

struct SlowServer final : economy::ICurrencyBalanceService {
  bool IsInitialized() const override { return true; }
  base::Routine Initialize() override { return {}; }
  Balance GetBalancePersistedData() const override { return stored; }
  framework::IAsync<Balance> GetBalance(base::CancelToken) override { return requests.emplace_back(); }

  Balance stored;
  std::vector<framework::Async<Balance>> requests;
};

using BalanceView = RewardsTest;

TEST_F(BalanceView, ItShowsTheStoredAnswerUntilTheServerHasABetterOneUnlessItIsSwitchedOff) {
  SlowServer& server = context.Add<economy::ICurrencyBalanceService, SlowServer>();
  server.stored.showPaidHardCurrency = true;
  server.stored.paidHardCurrency = 100;
  const auto view = engine::Assets::Get<engine::Template>("currency_balance")->Instantiate();
  const auto paid = view->Find("Breakdown/Amounts/AmountPaid")->Get<engine::Label>();
  const auto showAgain = [&view] {
    view->SetActive(false);
    view->SetActive(true);
  };
  EXPECT_EQ(paid->Text(), "100");

  Balance answer = server.stored;
  answer.paidHardCurrency = 250;
  answer.hasPerformedAnyTransactions = true;
  server.requests.back().Finish(answer);
  EXPECT_EQ(paid->Text(), "100") << "The server doesn't know yet";

  showAgain();
  answer.isBalanceInfoAvailable = true;
  server.requests.back().Finish(answer);
  EXPECT_EQ(paid->Text(), "250");

  Settings::DisclaimersAndBalanceSettings().killSwitchForCurrencyBalance = true;
  showAgain();
  EXPECT_EQ(server.requests.size(), 2);
  EXPECT_FALSE(view->Children().front()->IsActive());
}

}  // namespace
}  // namespace rewards
