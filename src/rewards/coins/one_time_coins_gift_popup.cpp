#include "rewards/coins/one_time_coins_gift_popup.h"

#include "contracts/economy/inventory_service.h"
#include "economy/inventory/grant_journal.h"
#include "economy/inventory/transaction_contexts.h"
#include "economy/player_level.h"
#include "economy/settings/economy_settings.h"
#include "engine/core/registry.h"
#include "engine/core/transform.h"
#include "engine/widgets/button.h"
#include "engine/widgets/label.h"
#include "engine_support/preferences.h"
#include "rewards/coins/raised_header.h"
#include "ui/bursts/effect_manager.h"
#include "ui/formatting/item_format.h"

namespace rewards {
namespace {

// Whatever its key says, it is true until the gift is taken: players' devices hold it that way.
engine_support::BoolPrefVariable IsGiftLeft() {
  return engine_support::BoolPrefVariable("OneTimeCoinGiftClaimed");
}

// A preference can be no payment's mark, so the journal remembers the gift until that is written. False if it was
// refused, and is still to be had.
bool GiveTheGift(const rules::InventoryItem& gift, const rules::ItemTransactionContext& context) {
  const std::string reference = "OneTimeCoinGift";
  auto& journal = Services::GetService<economy::GrantJournal>();
  const auto give = [&context](const rules::InventoryItem& item) {
    Services::Inventory().Item(item.Type).RealBalanceAdd(item.Amount, context);
  };
  if (!journal.GrantOnce(reference, {gift}, give)) return false;
  IsGiftLeft().SetValue(false);
  journal.Forget(reference);
  return true;
}

}  // namespace

DESCRIBE(CoinCollectionPopupController) {
  type.From<OstrelPopupController>().FIELD(coinsReward).FIELD(collectButton);
}

void CoinCollectionPopupController::OnCreated() {
  OnClick(collectButton, [this] {
    if (!std::exchange(isCollectButtonClicked, true)) CollectButtonClicked.Emit();
  });
}

void CoinCollectionPopupController::SetReward(rules::Currency value) {
  reward = value;
  coinsReward->SetText(ui::Format(reward));
}

DESCRIBE(OneTimeCoinsGiftPopup) {
  type.From<CoinCollectionPopupController>();
}
COMPONENT(OneTimeCoinsGiftPopup);

bool OneTimeCoinsGiftPopup::IsAvailable() {
  return IsGiftLeft().GetValueOrInitWith(true) && economy::MainLevelOrdinal() <= OneTimeCoinsGiftLevelThreshold;
}

engine::Ref<OneTimeCoinsGiftPopup> OneTimeCoinsGiftPopup::Open() {
  if (!IsAvailable()) throw base::InvalidOperationError("Cannot open popup because reward is already claimed");
  const auto popup =
      ui::PopupManager::Instance().Open<OneTimeCoinsGiftPopup>(ui::PopupSettings().WithAutoCloseOnBackground());
  RaiseHeaderAbove(*popup);
  popup->SetReward(Settings::Economy().DailyBonus());
  popup->CollectButtonClicked.AddListener([&gift = *popup] { gift.Start(gift.Collect()); });
  return popup;
}

framework::IAsync<> OneTimeCoinsGiftPopup::ClaimAsync() {
  if (!IsAvailable()) return framework::Async<>::Failed();
  return ui::WaitToBeClosedAsync(Open());
}

base::Routine OneTimeCoinsGiftPopup::Collect() {
  if (IsAvailable()) {
    const auto context =
        economy::TransactionContext::CreateContext(economy::GameFeature::GameRewards, "OutOfCoins", {});
    const bool isGiven = GiveTheGift({rules::GetItemType(Reward().Type()), Reward().Amount()}, context);
    if (isGiven) co_yield ui::EffectManager::ShowBurst(Reward(), CollectButton()->Place().Position()).Wait();
  }
  Close();
}

}  // namespace rewards
