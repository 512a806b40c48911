// What the CollectionsService is asked, and what it has been shown.

#include <algorithm>

#include "contracts/levels/level_progression_service.h"
#include "economy/settings/economy_settings.h"
#include "features/crown_cards/collections_service.h"

namespace crown_cards {
namespace {

// Stops at the first index that passes, so the later ones are not asked. A count of zero gives
// false.
template <class Test>
bool AnyBelow(int32_t count, Test test) {
  for (int32_t index = 0; index < count; ++index) {
    if (test(index)) return true;
  }
  return false;
}

}  // namespace

// One level stricter than IsSetUnlocked(0): if set 0 unlocks at level 10, that set counts as
// unlocked at 10, but the albums open only at 11.
bool CollectionsService::IsUnlocked() const {
  return Services::LevelProgression().LevelOrdinal() >= UnlockedAtLevel();
}

bool CollectionsService::IsSetUnlocked(int32_t set) const {
  return Services::LevelProgression().LevelOrdinal() >= GetUnlockLevel(set);
}

int32_t CollectionsService::GetUnlockLevel(int32_t set) const {
  return economy.GetUnlockedLevelForCollectionSet(set);
}

economy::SingleReward CollectionsService::GetReward(int32_t set) const {
  return economy.GetRewardForCollectionSet(set);
}

// A location that the settings lack becomes empty text, so callers have no optional to unpack.
std::string CollectionsService::GetSetLocation(int32_t set) const {
  return economy.GetLocationForCollectionSet(set).value_or("");
}

std::string CollectionsService::GetResourcesSetName(int32_t set) const {
  return economy.GetResourcesNameForCollectionSet(set).value_or("");
}

int32_t CollectionsService::GetCollectionCardRarity(int32_t set, int32_t position) const {
  return economy.GetCollectionCardRarity(set, position);
}

int32_t CollectionsService::GetNumberCardsInSet(int32_t set) const {
  return Data().Set(set) ? Data().Set(set)->CardCount() : 0;
}

// A set that the record lacks still gets 12, so that a progress bar has a maximum to fill towards.
int32_t CollectionsService::GetMaxCardsInSet(int32_t set) const {
  return Data().Set(set) ? Data().Set(set)->totalCardsInCollection : MaxCardsInSetProgressBar;
}

bool CollectionsService::IsSetCompleted(int32_t set) const {
  return Data().Set(set) && Data().Set(set)->IsComplete();
}

bool CollectionsService::IsSetRewardClaimed(int32_t set) const {
  return Data().Set(set) && Data().Set(set)->isRewardClaimed;
}

// The cards are saved in the order they were collected, and this puts them in order of position.
// With a total of 3 and only position 1 owned, the answer is absent, card, absent. The entries are
// copies, so changing them leaves the record as it was.
std::vector<std::optional<CollectionsCardsData>> CollectionsService::GetCardsData(int32_t set) const {
  const CollectionsSetsData* saved = Data().Set(set);
  std::vector<std::optional<CollectionsCardsData>> cards;
  for (int32_t position = 0; saved && position < saved->totalCardsInCollection; ++position) {
    const CollectionsCardsData* owned = saved->CardAt(position);
    cards.push_back(owned ? std::optional(*owned) : std::nullopt);
  }
  return cards;
}

// Duplicates are not in here, since PutIntoAlbum stores a position once.
// GetTotalCardsCollectedCount counts them too.
int32_t CollectionsService::GetCardsCount() const {
  int32_t count = 0;
  for (const CollectionsSetsData& set : Data().setsData) count += set.CardCount();
  return count;
}

bool CollectionsService::IsSpecialCollection(int32_t set) const {
  return economy.GetCollectionSpecialEventId(set) != 0;
}

// The remaining time is zero before the start and negative after the end, so one test rules out
// both.
bool CollectionsService::IsEventRunningFor(int32_t set) const {
  return specialEvent.enabled && specialEvent.specialEventId == economy.GetCollectionSpecialEventId(set) &&
         specialEvent.HasRemainingTime(Services::TimeProvider());
}

bool CollectionsService::IsSetVisible(int32_t set) const {
  const CollectionsSetsData* saved = Data().Set(set);
  if (!saved) return false;
  if (!IsSpecialCollection(set) || IsEventRunningFor(set)) return true;
  // The event is over or has not begun, so the action saved with the set decides. With 4 of 9
  // cards, a set stays under KeepIfAnyCardCollected and goes under KeepIfAllCardsCollected.
  switch (static_cast<ExpiredAction>(saved->expiredAction)) {
    case ExpiredAction::KeepIfAnyCardCollected:
      return saved->CardCount() > 0;
    case ExpiredAction::KeepIfAllCardsCollected:
      return saved->IsComplete();
    // The action is saved as a plain number, so this also hides a set whose number is outside the
    // enum.
    default:
      return false;
  }
}

base::TimeSpan CollectionsService::GetRemainingTime(int32_t set) const {
  // IsEventRunningFor would not do here, because it needs time to be left. A set that stays
  // visible after its event gets its negative time only through these looser tests. Once the
  // settings name another event, the answer is zero.
  const bool hasEvent = IsSpecialCollection(set) && IsSetVisible(set) && specialEvent.enabled &&
                        specialEvent.specialEventId == economy.GetCollectionSpecialEventId(set);
  return hasEvent ? specialEvent.GetRemainingTime(Services::TimeProvider()) : base::TimeSpan::Zero();
}

// A set kept after its event is still visible but not active, because its remaining time is no
// longer above zero.
bool CollectionsService::IsSpecialCollectionSetActive(int32_t set) const {
  return IsSetUnlocked(set) && GetRemainingTime(set) > base::TimeSpan::Zero();
}

bool CollectionsService::IsSpecialCollectionActive() const {
  return AnyBelow(GetSetsCount(), [this](int32_t set) { return IsSpecialCollectionSetActive(set); });
}

economy::RewardType CollectionsService::GetRarityRewardTypeOfPackOffered() const {
  using enum economy::RewardType;
  if (OfferedPack().rarity == 3) return CollectionsCardPackRarity3;
  // Any other rarity, including the 0 of an empty pack, counts as rarity 1.
  return OfferedPack().rarity == 2 ? CollectionsCardPackRarity2 : CollectionsCardPackRarity1;
}

bool CollectionsService::HasPendingCollectedCardsReward() const {
  // ClaimRewardForCollectedCards divides by this amount and relies on this test to keep zero out.
  return GetSetsCount() > 0 && economy.collectionsSettings.amountOfCardsCollectedPerReward > 0 &&
         GetTotalCardsCollectedCount() >= GetCollectedTargetCount();
}

// A set is new from its creation, so the level test keeps it quiet until it unlocks.
bool CollectionsService::HasNewSetNotification(int32_t set) const {
  return Data().Set(set) && Data().Set(set)->isNew && IsSetUnlocked(set);
}

bool CollectionsService::HasAnyNotification() const {
  const auto hasNews = [this](int32_t set) {
    const bool isClaimable = IsSetCompleted(set) && !IsSetRewardClaimed(set);
    // A hidden set raises no badge, whatever is new or claimable in it. The meter's reward is
    // asked about apart from the sets.
    return IsSetVisible(set) && (HasNewSetNotification(set) || HasSetNotification(set) || isClaimable);
  };
  return AnyBelow(GetSetsCount(), hasNews) || HasPendingCollectedCardsReward();
}

int32_t CollectionsService::GetNewItemsCount() const {
  int32_t count = 0;
  for (int32_t set = 0; set < GetSetsCount(); ++set) count += GetNewItemsCount(set);
  return count;
}

int32_t CollectionsService::GetNewItemsCount(int32_t set) const {
  const CollectionsSetsData* saved = Data().Set(set);
  return saved ? static_cast<int32_t>(std::ranges::count_if(saved->cardsData, &CollectionsCardsData::isNew)) : 0;
}

void CollectionsService::SetCollectionCardNotificationsAsViewed(int32_t set) {
  CollectionsSetsData* saved = Data().Set(set);
  if (!saved) return;
  saved->isNew = false;
  for (CollectionsCardsData& card : saved->cardsData) card.isNew = false;
  SaveDataAndNotify();
}

void CollectionsService::SetSetsNewNotificationsAsViewed() {
  for (int32_t set = 0; set < GetSetsCount(); ++set) {
    // A locked set keeps its flag, and so can still announce itself when it unlocks. The flags of
    // the cards are left alone.
    if (IsSetUnlocked(set)) Data().Set(set)->isNew = false;
  }
  SaveDataAndNotify();
}

}  // namespace crown_cards
