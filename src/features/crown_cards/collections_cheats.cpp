// What a developer may do to the crown cards.

#include <algorithm>

#include "contracts/devtools/play_mode.h"
#include "economy/settings/economy_settings.h"
#include "features/crown_cards/collections_service.h"
#include "features/crown_cards/collections_tracking.h"

namespace crown_cards {
namespace {

const devtools::PlayModeStep preset(140, [](const devtools::CustomPlayModeSettings& wanted) {
  Services::CollectionsService().UnlockSetsToLevel(wanted.levelOrdinal);
});

}  // namespace

// The level plays no part: a record that already has sets stays as it is.
void CollectionsService::UnlockSetsToLevel(int32_t /*level*/) {
  if (GetSetsCount() == 0) CorrectStateToCurrentProgression();
}

void CollectionsService::CheatUnlockSetsToLevel(int32_t level) {
  // With an unlock level of 28, level 30 gives 30 - 28 + 1 = 3 packs, those of index 0 to 2. Below
  // the unlock level the number is 0 or less, so the loop is skipped and the index saved as 0.
  const int32_t packs =
      std::min(level - GetUnlockLevel(0) + 1, economy.collectionsSettings.GetLastCardCollectionLevel());
  for (int32_t index = 0; index < packs; ++index) {
    if (const Pack pack = factory.GetPredefinedPack(index)) RewardPack(*pack, 0, false);
  }
  Data().predefinedPackIndex = std::max(packs, 0);
  SaveDataAndNotify();
}

// Adds the first card missing from the record, by set and then by position, and does nothing once
// all are there.
void CollectionsService::AddNextCollectionCard() {
  for (int32_t set = 0; set < GetSetsCount(); ++set) {
    for (int32_t position = 0; position < GetMaxCardsInSet(set); ++position) {
      if (Data().Set(set)->CardAt(position)) continue;
      AddCollectionCard(set, position, GetCollectionCardRarity(set, position));
      // The count is read after the card was added, so the one before it is 1 less.
      return TrackMeterFilledIfNeeded(GetTotalCardsCollectedCount() - 1, GetTotalCardsCollectedCount());
    }
  }
}

// Raises only the counters; no card goes into an album.
void CollectionsService::AddDuplicatedCard() {
  ++Data().duplicatesCounter;
  ++Data().totalCollectedCounter;
  SaveDataAndNotify();
  TrackMeterFilledIfNeeded(GetTotalCardsCollectedCount() - 1, GetTotalCardsCollectedCount());
}

void CollectionsService::OfferPackInLevel() {
  // Replaces the pack in the record, with an empty one if none can be drawn.
  Data().pack = factory.GetPack().value_or(CollectionsCardPack());
  Data().canOfferAPack = true;
  Data().isAPackOffered = true;
  SavePersistedData();
}

void CollectionsService::CompleteUnlockedSets() {
  for (int32_t set = 0; set < GetSetsCount(); ++set) {
    // A locked set fails the condition at position 0 and so stays untouched.
    for (int32_t position = 0; IsSetUnlocked(set) && position < GetMaxCardsInSet(set); ++position) {
      if (!Data().Set(set)->CardAt(position)) PutIntoAlbum({set, position, GetCollectionCardRarity(set, position)});
    }
  }
  // Saves and notifies once for all the cards.
  SaveDataAndNotify();
}

}  // namespace crown_cards
