#pragma once

#include <optional>
#include <string>
#include <vector>

#include "contracts/economy/single_reward.h"
#include "contracts/services.h"
#include "features/crown_cards/card_pack_factory.h"
#include "features/crown_cards/collections_events.h"
#include "features/crown_cards/level_pack.h"
#include "framework/context/starting_service.h"
#include "framework/disposables.h"

namespace economy {
struct InventoryItemUpdatedEvent;
}

namespace crown_cards {

// The kind of debt that each duplicate is, from the moment that its pack is earned until it is shown.
inline constexpr char owedDuplicate[] = "CrownCardDuplicate";

// The rules of the crown cards, and their record. Questions about a set that doesn't exist have neutral answers.
class CollectionsService final : public framework::StartingService,
                                 private framework::ServiceWithPersistedData<CollectionsUserData> {
 public:
  using Pack = std::optional<CollectionsCardPack>;
  static constexpr int32_t MaxCardsInSetProgressBar = 12;

  CollectionsService(framework::Persisted<CollectionsUserData> data,
                     framework::Persisted<CollectionsDrawnPacksData> drawnPacks,
                     const economy::EconomySettings& economy, const DaradEvezsSpecialEventSettings& specialEvent,
                     framework::IEventBus& bus);

  // The albums open one level after the first pack.
  bool IsUnlocked() const;
  int32_t UnlockedAtLevel() const { return GetUnlockLevel(0) + 1; }

  int32_t GetSetsCount() const { return Data().SetCount(); }
  bool IsSetUnlocked(int32_t set) const;
  int32_t GetUnlockLevel(int32_t set) const;
  economy::SingleReward GetReward(int32_t set) const;
  // The key of its name.
  std::string GetSetLocation(int32_t set) const;
  // What its pictures are named after.
  std::string GetResourcesSetName(int32_t set) const;
  int32_t GetNumberCardsInSet(int32_t set) const;
  int32_t GetMaxCardsInSet(int32_t set) const;
  bool IsSetCompleted(int32_t set) const;
  bool IsSetRewardClaimed(int32_t set) const;
  int32_t GetCollectionCardRarity(int32_t set, int32_t position) const;
  // One for each position, and absent where the card is missing.
  std::vector<std::optional<CollectionsCardsData>> GetCardsData(int32_t set) const;

  int32_t GetCardsCount() const;
  int32_t GetDuplicatesCount() const { return Data().duplicatesCounter; }
  int32_t GetTotalCardsCollectedCount() const { return Data().totalCollectedCounter; }
  int32_t GetCollectedTargetCount() const { return Data().collectedTargetCounter; }

  // A special set is seen while its event runs, and afterwards as its ExpiredAction says.
  bool IsSpecialCollection(int32_t set) const;
  bool IsSetVisible(int32_t set) const;
  // Zero for a set that has no event; negative after it.
  base::TimeSpan GetRemainingTime(int32_t set) const;
  bool IsSpecialCollectionSetActive(int32_t set) const;
  bool IsSpecialCollectionActive() const;

  // The set itself is new; it has new cards; there is anything to see or to claim.
  bool HasNewSetNotification(int32_t set) const;
  bool HasSetNotification(int32_t set) const { return GetNewItemsCount(set) > 0; }
  bool HasAnyNotification() const;
  int32_t GetNewItemsCount() const;
  int32_t GetNewItemsCount(int32_t set) const;
  void SetCollectionCardNotificationsAsViewed(int32_t set);
  void SetSetsNewNotificationsAsViewed();

  // Decides whether the level has a pack, and which. The pack is granted when the home screen has shown the win.
  bool CanOfferPack(int32_t levelOrdinal, rules::LevelType levelType) {
    return levelPack.CanOfferPack(levelOrdinal, levelType);
  }
  bool IsAPackOffered() const { return Data().isAPackOffered; }
  const CollectionsCardPack& OfferedPack() const { return Data().pack; }
  economy::RewardType GetRarityRewardTypeOfPackOffered() const;
  int64_t LastGameRoundId() const { return Data().gameRoundId; }

  // The pack of a level that was won. Its duplicates have been owed since the winning move.
  void RewardCardPack(const CollectionsCardPack& pack, int32_t levelOrdinal);
  void OweDuplicatesOf(const CollectionsCardPack& pack) const;
  // Whether it was new.
  bool AddCollectionCard(int32_t set, int32_t position, int32_t stars);
  // Pack items are drawn and granted as they reach the inventory, and wait here to be shown.
  const std::vector<CollectionsCardPack>& RewardedPacks() const { return rewardedPacks; }
  // The first of the item's rarity. An argument-out-of-range error for an item that is no pack.
  Pack TakeRewardedPack(rules::ItemType type);
  // For packs that nobody is going to see. Answers the amount that was paid.
  int64_t GrantPendingDuplicateRewards();

  bool HasPendingCollectedCardsReward() const;
  // Both only ask for the reward, through an event. False if the meter is not full.
  bool ClaimRewardForCollectedCards();
  void ClaimRewardForSet(int32_t set);
  // The marks of those two grants.
  void MarkCollectedCardsRewardsAsClaimed(int32_t count);
  void MarkSetRewardAsClaimed(int32_t set);

  // Brings a record that was loaded or fetched into line with the settings and the player's level.
  void CorrectStateToCurrentProgression();

  // For developers.
  void UnlockSetsToLevel(int32_t level);
  void CheatUnlockSetsToLevel(int32_t level);
  void AddNextCollectionCard();
  void AddDuplicatedCard();
  void OfferPackInLevel();
  void CompleteUnlockedSets();

 private:
  base::Routine Start() override;
  void SaveDataAndNotify() const;
  bool IsEventRunningFor(int32_t set) const;
  void UpdateSpecialEventDataFromSettings();

  bool PutIntoAlbum(const CollectionsCardsData& card);
  void RewardPack(const CollectionsCardPack& pack, int32_t levelOrdinal, bool fromWinningLevel);
  void OnItemUpdated(const economy::InventoryItemUpdatedEvent& event);
  void RewardMultiplePacks(rules::ItemType type, int64_t amount);
  void DrawPacksThatAKillLeftClosed();
  void NoteDrawnPacks() const;

  void FixProgression();

  framework::Persisted<CollectionsDrawnPacksData> drawnPacks;
  const economy::EconomySettings& economy;
  const DaradEvezsSpecialEventSettings& specialEvent;
  framework::IEventBus& bus;
  CollectionsCardPackFactory factory;
  LevelPack levelPack;
  std::vector<CollectionsCardPack> rewardedPacks;
  framework::CompositeDisposable subscriptions;
};

inline CollectionsService& Albums() {
  return Services::GetService<CollectionsService>();
}

}  // namespace crown_cards

SERVICE_GETTER(CollectionsService, crown_cards::CollectionsService)
