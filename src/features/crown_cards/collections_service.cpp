/*
 * Puts drawn cards into the albums and keeps the record in line with the inventory, the settings
 * and the player's level. Packs arrive from won levels through RewardCardPack, and from inventory
 * items through OnItemUpdated or, after a restart, DrawPacksThatAKillLeftClosed. Both ways end in
 * PutIntoAlbum, which tells new cards from duplicates. Packs from items then wait in rewardedPacks
 * to be shown, while their duplicates are owed as separate rewards. Claims are only requested here
 * through events, and the Mark methods record them when they are granted.
 */
#include "features/crown_cards/collections_service.h"

#include <fmt/core.h>

#include <algorithm>
#include <array>

#include "base/numbers.h"
#include "contracts/economy/inventory_service.h"
#include "contracts/levels/level_progression_service.h"
#include "contracts/session/end_game_data.h"
#include "contracts/session/level_events.h"
#include "economy/inventory/transaction_contexts.h"
#include "economy/payments/payments.h"
#include "economy/settings/economy_settings.h"
#include "features/crown_cards/collections_tracking.h"
#include "framework/context/context.h"
#include "framework/logging.h"
#include "framework/persistence/save_together.h"
#include "kit/waits.h"

namespace crown_cards {
namespace {

using framework::Log;
using framework::SaveTogether;
using rules::ItemType;

struct PackKind {
  ItemType item;
  int32_t cards;
  int32_t rarity;
};

// The order is part of the saved data: NoteDrawnPacks stores one balance per entry, matched by
// index at the next start. Reordering the entries would compare a balance with that of another
// kind. The last two share rarity 3, by which TakeRewardedPack searches.
constexpr std::array<PackKind, 4> packKinds{{{ItemType::CollectionsCardPack2Stars, 2, 1},
                                             {ItemType::CollectionsCardPack3Stars, 3, 2},
                                             {ItemType::CollectionsCardPack4Stars, 4, 3},
                                             {ItemType::CollectionsCardPackJumbo, 5, 3}}};

const PackKind* KindOf(ItemType item) {
  const auto kind = std::ranges::find(packKinds, item, &PackKind::item);
  return kind == packKinds.end() ? nullptr : &*kind;
}

int64_t BalanceOf(const PackKind& kind) {
  return Services::Inventory().Item(kind.item).RealBalance();
}

int32_t LevelOrdinal() {
  return Services::LevelProgression().LevelOrdinal();
}

}  // namespace

// The factory gets functions rather than values, so each draw sees the record and the unlocked
// sets as they are then. The levelPack is built from the factory, which therefore has to stay
// declared before it.
CollectionsService::CollectionsService(framework::Persisted<CollectionsUserData> data,
                                       framework::Persisted<CollectionsDrawnPacksData> drawnPacks,
                                       const economy::EconomySettings& economy,
                                       const DaradEvezsSpecialEventSettings& specialEvent, framework::IEventBus& bus)
    : ServiceWithPersistedData(data),
      drawnPacks(drawnPacks),
      economy(economy),
      specialEvent(specialEvent),
      bus(bus),
      factory({.record = [this]() -> CollectionsUserData& { return Data(); },
               .hasUnlocked = [this](int32_t set) { return IsSetUnlocked(set); },
               .isSpecialSetActive = [this](int32_t set) { return IsSpecialCollectionSetActive(set); }},
              economy, specialEvent, base::SharedRandom()),
      levelPack(*this, data, factory, economy) {}

base::Routine CollectionsService::Start() {
  co_yield kit::WaitForThePlayer();
  subscriptions += bus.Listen<AddCardToCollectionEvent>(
      [this](const AddCardToCollectionEvent& card) { AddCollectionCard(card.Set, card.Position, card.Rarity); });
  subscriptions += bus.Listen<session::GameEndEvent>([this](const auto& event) { levelPack.OnGameEnded(*event.Data); });
  subscriptions += bus.Listen<session::EndOfLevelRewardsGivenEvent>(
      [this](const auto& event) { levelPack.OnLevelRewardsGiven(*event.EndGameData); });
  subscriptions += bus.Listen<&CollectionsService::OnItemUpdated>(this);
  // Only then can scaled coins be resolved.
  subscriptions += bus.Listen<framework::ContextInitializationFinished>([this] { GrantPendingDuplicateRewards(); });

  // Before the repair, which would throw the pack of that level away.
  levelPack.FinishOwedLevels();
  // This has to come before any draw, because it adds the sets that the record lacks, and
  // PutIntoAlbum drops a card whose set is missing.
  CorrectStateToCurrentProgression();
  DrawPacksThatAKillLeftClosed();
}

void CollectionsService::SaveDataAndNotify() const {
  SavePersistedData();
  bus.PublishToAll(UpdateCollectionsNotificationEvent{});
}

// Changes the record in memory only, so callers must save. False means either a duplicate or a
// missing set. A duplicate of 3 stars adds 1 to the total and 3 to the duplicates; a card of a
// missing set adds nothing.
bool CollectionsService::PutIntoAlbum(const CollectionsCardsData& card) {
  CollectionsUserData& data = Data();
  CollectionsSetsData* set = data.Set(card.setIndex);
  if (!set) return false;
  data.totalCollectedCounter = base::WrapAdd(data.totalCollectedCounter, 1);
  Log::Info(fmt::format("Collection card added: set {}, position {}, rarity {}", card.setIndex, card.positionIndex,
                        card.rarity));
  if (set->CardAt(card.positionIndex)) {
    data.duplicatesCounter = base::WrapAdd(data.duplicatesCounter, card.rarity);
    return false;
  }
  // Stored as new whatever the pack's own flag says, because in a set the flag means that the card
  // has not been looked at.
  set->cardsData.push_back({card.setIndex, card.positionIndex, card.rarity, true});
  return true;
}

bool CollectionsService::AddCollectionCard(int32_t set, int32_t position, int32_t stars) {
  if (!Data().Set(set)) return false;
  const bool isNew = PutIntoAlbum({set, position, stars});
  SaveDataAndNotify();
  return isNew;
}

void CollectionsService::RewardPack(const CollectionsCardPack& pack, int32_t levelOrdinal, bool fromWinningLevel) {
  // The total is read before any card goes in, so that the tracking can compare the meter before
  // and after the pack.
  OpenedPack opened{.levelOrdinal = levelOrdinal,
                    .fromWinningLevel = fromWinningLevel,
                    .pointsBefore = GetTotalCardsCollectedCount()};
  // Each card is judged with the earlier ones already in the album, so of two equal cards in a
  // pack at most the first is new.
  for (const CollectionsCardsData& card : pack.cardsPack) opened.newCards += PutIntoAlbum(card) ? 1 : 0;
  SaveDataAndNotify();
  TrackPackAdded(pack, opened);
  TrackMeterFilledIfNeeded(opened.pointsBefore, GetTotalCardsCollectedCount());
}

void CollectionsService::RewardCardPack(const CollectionsCardPack& pack, int32_t levelOrdinal) {
  // The sets still open are noted beforehand, so that only those which this pack completes are
  // tracked, and not those that were complete already.
  std::vector<int32_t> openSets;
  for (int32_t set = 0; set < GetSetsCount(); ++set) {
    if (!IsSetCompleted(set)) openSets.push_back(set);
  }
  RewardPack(pack, levelOrdinal, true);
  for (const int32_t set : openSets) {
    if (IsSetCompleted(set)) TrackSetCompleted(set);
  }
}

void CollectionsService::OweDuplicatesOf(const CollectionsCardPack& pack) const {
  const rules::InventoryItem reward = economy::ToItem(economy.collectionsSettings.rewardForDuplicatedCards);
  const auto context =
      economy::TransactionContext::CreateContext(economy::GameFeature::Collections, "DuplicateCardCollected", {});
  for (const CollectionsCardsData& card : pack.cardsPack) {
    // The flag from the draw decides, not the album. It gives the same answer before and after the
    // pack's cards are stored, whereas the album would by then show all of them as owned. A pack
    // with two duplicates makes two debts.
    if (!card.isNew) economy::Owe({owedDuplicate, {.Rewards = {reward}}, context}, economy::noMark);
  }
}

int64_t CollectionsService::GrantPendingDuplicateRewards() {
  // The waiting packs are dropped along with their debts, so a later popup cannot open them.
  rewardedPacks.clear();
  int64_t total = 0;
  for (const economy::OwedReward& owed : economy::AllOwed(owedDuplicate)) {
    // A grant that yields nothing counts as an empty bundle and adds nothing to the total.
    const economy::RewardBundle paid = economy::Grant(owed).value_or(economy::RewardBundle());
    for (const rules::InventoryItem& item : paid.Rewards) total += item.Amount;
  }
  if (total > 0) {
    Log::Info(fmt::format("CollectionsService: Granted {} pending duplicate card rewards (animation skipped)", total));
  }
  return total;
}

void CollectionsService::OnItemUpdated(const economy::InventoryItemUpdatedEvent& event) {
  UpdateSpecialEventDataFromSettings();
  if (!KindOf(event.ItemType)) return;
  // The cards and the noted balance belong in one save. If only the cards were kept, the next
  // start would see an undrawn balance and draw the same packs again.
  SaveTogether([&] {
    RewardMultiplePacks(event.ItemType, event.Delta);
    NoteDrawnPacks();
  });
}

void CollectionsService::RewardMultiplePacks(ItemType type, int64_t amount) {
  // The type must be a pack's, since the result of KindOf is not tested here; both callers see to
  // that.
  const PackKind& kind = *KindOf(type);
  // A balance that fell or stayed gives an amount of zero or less, and nothing is drawn. Packs are
  // drawn one by one, so that each draw finds the cards of the one before in the record.
  for (; amount > 0; --amount) {
    Pack pack = factory.GetPack(kind.cards);
    if (!pack) {
      // If no pack of this size can be drawn, the factory's default one goes into the album
      // instead, without waiting to be shown.
      if (const Pack substitute = factory.GetPack()) RewardPack(*substitute, 0, false);
      continue;
    }
    // The item sets the rarity, whatever the cards in the pack are, because TakeRewardedPack later
    // looks for the pack by it.
    pack->rarity = kind.rarity;
    RewardPack(*pack, 0, false);
    OweDuplicatesOf(*pack);
    rewardedPacks.push_back(*pack);
  }
}

void CollectionsService::DrawPacksThatAKillLeftClosed() {
  const std::vector<int64_t> drawn = drawnPacks.Value().balances;
  SaveTogether([&] {
    // An empty list, as on the first start, draws nothing, and the present balances become the
    // baseline. Otherwise the difference is drawn: with 3 noted and a balance of 5, two packs.
    for (size_t index = 0; drawn.size() == packKinds.size() && index < drawn.size(); ++index) {
      RewardMultiplePacks(packKinds[index].item, BalanceOf(packKinds[index]) - drawn[index]);
    }
    NoteDrawnPacks();
  });
}

void CollectionsService::NoteDrawnPacks() const {
  CollectionsDrawnPacksData drawn;
  for (const PackKind& kind : packKinds) drawn.balances.push_back(BalanceOf(kind));
  // Runs after each change of a pack item, but writes only when a balance differs from the noted
  // one.
  if (drawn.balances != drawnPacks.Value().balances) drawnPacks.Update(drawn);
}

CollectionsService::Pack CollectionsService::TakeRewardedPack(ItemType type) {
  const PackKind* kind = KindOf(type);
  if (!kind) throw base::ArgumentOutOfRangeError("type", base::TextOf(type) + " is no pack of crown cards.");
  const auto found = std::ranges::find(rewardedPacks, kind->rarity, &CollectionsCardPack::rarity);
  if (found == rewardedPacks.end()) return {};
  // Copied before the erase, which would leave the iterator pointing at nothing usable.
  const CollectionsCardPack pack = *found;
  rewardedPacks.erase(found);
  return pack;
}

bool CollectionsService::ClaimRewardForCollectedCards() {
  if (!HasPendingCollectedCardsReward()) return false;
  const int32_t surplus = GetTotalCardsCollectedCount() - GetCollectedTargetCount();
  // The 1 stands for the target that has been reached, and the division for the further ones. With
  // a target of 100, 50 cards per reward and a total of 230, the surplus is 130, which gives 2 + 1
  // = 3 rewards.
  const int32_t rewards = surplus / economy.collectionsSettings.amountOfCardsCollectedPerReward + 1;
  // The namespace is needed because the bare name means this method inside the class.
  bus.PublishToAll(crown_cards::ClaimRewardForCollectedCards{rewards});
  return true;
}

void CollectionsService::ClaimRewardForSet(int32_t set) {
  if (Data().Set(set) && !IsSetRewardClaimed(set)) bus.PublishToAll(ClaimRewardForCollectionsSetEvent{set});
}

void CollectionsService::MarkCollectedCardsRewardsAsClaimed(int32_t count) {
  const int32_t cards = base::WrapMultiply(count, economy.collectionsSettings.amountOfCardsCollectedPerReward);
  // The target moves on by what was paid and is not reset to the total, so surplus cards count
  // towards the next reward. Three rewards of 50 cards move it from 100 to 250, and a total of 230
  // is then 20 short.
  Data().collectedTargetCounter = base::WrapAdd(GetCollectedTargetCount(), cards);
  SaveDataAndNotify();
}

void CollectionsService::MarkSetRewardAsClaimed(int32_t set) {
  if (!Data().Set(set)) return;
  Data().Set(set)->isRewardClaimed = true;
  SaveDataAndNotify();
}

// The settings forget an event when the next one comes, so the set itself remembers what is to become of it.
void CollectionsService::UpdateSpecialEventDataFromSettings() {
  for (int32_t set = 0; set < GetSetsCount(); ++set) {
    if (!IsEventRunningFor(set)) continue;
    const int32_t action = specialEvent.onExpiredAction;
    // The exchange stores the new action and hands back the old one, so the record is saved only
    // when it has changed.
    if (std::exchange(Data().Set(set)->expiredAction, action) != action) SavePersistedData();
    return;
  }
}

void CollectionsService::CorrectStateToCurrentProgression() {
  SaveTogether([this] {
    // A target of zero would make the meter count as full with no cards at all, so a fresh record
    // gets its first target here.
    if (GetCollectedTargetCount() <= 0) {
      Data().collectedTargetCounter = economy.collectionsSettings.amountOfCardsCollectedPerReward;
      SavePersistedData();
    }
    // A new set takes the next free index, and its size is looked up by that index. If the record
    // has 8 sets and the settings 10, sets 8 and 9 are added and the others stay as they are.
    while (GetSetsCount() < economy.GetCollectionsSetCount()) {
      Data().setsData.push_back({.totalCardsInCollection = economy.GetCollectionCardsCount(GetSetsCount())});
      SaveDataAndNotify();
    }
    // Comes after the missing sets are added, so that a set whose event is already running gets
    // its action at once.
    UpdateSpecialEventDataFromSettings();
    if (IsUnlocked() && Data().predefinedPackIndex != levelPack.RightPackIndex()) FixProgression();
  });
}

// A player gets the predefined cards of all levels behind them, however they came past those.
void CollectionsService::FixProgression() {
  CollectionsUserData& data = Data();
  Log::Warning(
      fmt::format("Collections index is {} and level progression is {}", data.predefinedPackIndex, LevelOrdinal()));
  // Beyond the last collection level there are no predefined cards to make up for: with a right
  // index of 30 and a last level of 20, the loop covers 20 packs.
  const int32_t packs = std::min(levelPack.RightPackIndex(), economy.collectionsSettings.GetLastCardCollectionLevel());
  for (int32_t index = 0; index < packs; ++index) {
    const CollectionsCardPack pack = factory.GetPredefinedPack(index).value_or(CollectionsCardPack());
    for (const CollectionsCardsData& card : pack.cardsPack) {
      const CollectionsSetsData* set = data.Set(card.setIndex);
      // The loop starts from pack 0 each time, so owned cards are skipped here. Otherwise each
      // repair would count them as duplicates and fill the meter.
      if (set && !set->CardAt(card.positionIndex)) PutIntoAlbum(card);
    }
  }
  // A pack still on offer was chosen for the old progression, so it is withdrawn without being
  // granted.
  if (data.pack.HasCards()) {
    data.pack.Clear();
    data.isAPackOffered = false;
  }
  // Tracked before the next line overwrites the old index, which the tracking reports.
  TrackCorrectionApplied(LevelOrdinal(), data.predefinedPackIndex);
  data.predefinedPackIndex = levelPack.RightPackIndex();
  SaveDataAndNotify();
}

}  // namespace crown_cards
