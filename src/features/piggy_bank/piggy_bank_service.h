#pragma once

#include <optional>

#include "contracts/economy/game_feature.h"
#include "contracts/economy/shop_service.h"
#include "economy/payments/payments.h"
#include "features/piggy_bank/piggy_bank_settings.h"
#include "framework/context/starting_service.h"
#include "framework/disposables.h"
#include "framework/persistence/persisted.h"
#include "kit/flows.h"
#include "session/level_feature.h"

namespace economy {
struct AddPurchasedProductsEvent;
}
namespace session {
struct GameEndEvent;
}

namespace piggy_bank {

inline constexpr economy::GameFeature gameFeature = economy::GameFeature::PiggyBank;

// Levels are ordinals, and 0 is never.
struct PiggyBankUserData {
  static void Describe(base::Describing<PiggyBankUserData>& type);

  int32_t currentCoins = 0;
  // The cap; 0 while there is no bank.
  int32_t offeredCoins = 0;
  int32_t destroyedInLevel = 0;
  int32_t capReachedInLevel = 0;
  // Since the last purchase.
  int32_t didntBuyTimes = 0;
  // The others are of the present bank.
  int32_t popupCount = 0;
  int64_t lastOfferedTimestampSeconds = 0;
  int32_t lastUnlockedAtLevel = 0;
  // Only the device knows.
  bool hasToldTheLastChance = false;
};

// By rising importance.
ENUM(PiggyTransition, None = 0, BecameAvailable = 1, BecameFloored = 2, BecameFull = 3, StillFull = 4)

// What levels have done to the bank since the player was last told.
struct PiggyTransitionData {
  PiggyTransition Transition{};
  int32_t Amount = 0;
};

ENUM(PiggyDevAction, Reset = 0, Describe = 1, SetCoinsTo0 = 2, SetCoinsToCap = 3, SetToDidntBuyLimit = 4,
     SetToDidntBuyLimitMinusOne = 5, SetToDestroyedThisLevel = 6)

// A bank that levels fill with coins. From its floor on it can be bought. A full one waits some levels and is then
// destroyed, and the next comes after a cool-down.
class PiggyBankService final : public framework::StartingService,
                               public session::LevelFeature,
                               private framework::ServiceWithPersistedData<PiggyBankUserData> {
 public:
  PiggyBankService(framework::Persisted<PiggyBankUserData> data, framework::IEventBus& bus,
                   const base::ITimeProvider& time);

  // This is also what begins a new bank.
  bool IsAvailable() const;
  int32_t GetCurrentCoins() const { return Data().currentCoins; }
  int32_t GetCapCoins() const { return Data().offeredCoins; }
  int32_t GetFloorCoins() const;
  // For tracking: of the settings' cap, which a new catalog may have changed.
  int32_t GetProgressPercent() const;
  bool CanPurchase() const { return GetCurrentCoins() >= GetFloorCoins(); }
  bool IsFull() const { return GetCurrentCoins() >= GetCapCoins(); }
  bool IsLastChance() const { return IsFull() && GetLevelsUntilDestruction() == 0; }
  int32_t GetLevelsUntilDestruction() const;

  int32_t CalculateNetCoinsToAdd(int32_t coins, levels::FinishedGameReasonType reason) const;
  // Whether this has filled it.
  bool AddCoins(int32_t coins);

  // Null if the catalog has none.
  const economy::Product* GetProduct() const;
  bool IsPurchasing() const;
  // Sells the coins that are in it now. The routine runs after the payment; then they are granted and the bank is
  // emptied, in one step.
  void Purchase(economy::IShopService::BeforeOnPurchased beforePurchased);
  void Destroy();
  // Destroys it, and grants the consolation for whoever shows it.
  economy::Granted Skip();

  // Absent unless it will be told at this visit home, or is being told.
  std::optional<PiggyTransitionData> UntoldNews() const;
  bool IsTellingNews() const { return newsFlow.IsInProgress(); }
  void OnNewsTold();

  // For developers.
  void DevSetCoins(int32_t coins);
  void DevUtil(PiggyDevAction devAction);

 private:
  base::Routine Start() override;
  void OnLevelOpening(const session::CoreSceneLevelData& level) override;
  int32_t PiggyBankCoinsFor(int32_t coins, levels::FinishedGameReasonType reason) const override;

  void Arm() const;
  int32_t LevelsSinceDestruction() const;
  bool IsInCoolDownAfterDestroyed() const;
  bool IsInCoolDownAfterNotPurchased() const;
  int32_t CoolDownUntilNextBank() const;
  void CountARound();
  void OnGameEnd(const session::GameEndEvent& event);
  PiggyTransition Fill(int32_t coins, int64_t gameRoundId);
  void OnPurchased(const economy::AddPurchasedProductsEvent& event);
  void TrackEnd(std::string_view trigger, int32_t coolDown) const;
  static bool HasFewerPopups();
  bool IsWithinPopupLimits() const;
  bool HasRested() const;
  void SaveOffer(base::DateTime moment) const;
  std::string Description() const;

  const base::ITimeProvider& time;
  std::optional<PiggyTransitionData> transition;
  mutable int32_t popupCountPerSession = 0;
  bool hasBegunAPurchase = false;
  kit::HomeFlow newsFlow;
  framework::CompositeDisposable subscriptions;
};

}  // namespace piggy_bank

SERVICE_GETTER(PiggyBank, piggy_bank::PiggyBankService)
