/*
 * Holds the rules of a sticker collection: what a pack yields, when sets and capstones can be
 * claimed, and how tokens are earned and spent. Rewards are resolved once and kept in the record,
 * which the claims then pay from. A claim or purchase changes the record or the balance inside the
 * callback of its payment, so both belong to one step. Celebrations, the intro gift and the
 * farewell are stored as debts that outlive a restart, and the flows settle them once shown.
 */
#include "features/stickers/sticker_model.h"

#include <fmt/core.h>

#include <cmath>
#include <numeric>

#include "base/json.h"
#include "base/type.h"
#include "contracts/economy/inventory_service.h"
#include "contracts/economy/rewards_service.h"
#include "contracts/features/feature_events.h"
#include "economy/inventory/transaction_contexts.h"
#include "features/stickers/sticker_drops.h"
#include "features/stickers/sticker_tracker.h"
#include "framework/logging.h"
#include "kit/achievements.h"
#include "liveops/event_items.h"
#include "liveops/liveops_persister.h"
#include "liveops/liveops_service.h"
#include "liveops/liveops_type.h"
#include "ui/bursts/effect_manager.h"

namespace stickers {
namespace {

using economy::Granted;
using economy::OwedReward;
using economy::RewardBundle;
using economy::RewardType;
using economy::SingleReward;
using liveops::LiveopsStatus;
using rules::ItemType;
using Tracker = StickerCollectionTracker;

const liveops::LiveopsTypeOf<StickerCollectionModel, StickerCollectionData> collectionType("StickerCollection");

// Works out the achievement from the saved records, so it doesn't depend on CelebrateCapstone
// having been reached. One completed capstone in one record is enough. It uses `collectionType`,
// which has to be defined above it.
const kit::EarnedAchievements earned([] {
  const auto data = Services::LiveopsPersister().Fetch(collectionType.DataName());
  for (const auto& record : static_cast<const StickerCollectionData&>(*data).Records()) {
    if (std::ranges::any_of(record->capstones, &StickerRewardRecord::complete)) {
      return kit::GooglePlayGamesAchievements::Unlock(kit::Achievement::SerialSticker);
    }
  }
});

// The progress is passed in rather than read here, because a claim reports the counts as they will
// be after it.
rules::ItemTransactionContext ContextOf(std::string detail, const CollectionProgress& progress) {
  return economy::TransactionContext::CreateContext(gameFeature, std::move(detail),
                                                    Tracker::GenerateTransactionDetails(progress));
}

// A payload may leave a reward out, and a damaged record may name none.
RewardBundle BundleOf(const SingleReward& reward) {
  if (reward.type == RewardType::None || reward.amount < 1) return {};
  return RewardBundle::CreateSingleItemBundle(economy::ToItem(reward));
}

}  // namespace

DESCRIBE(Outro) {
  type.FIELD(popup).FIELD(titleKey);
}

Stickers OpenedPack::AllStickers() const {
  Stickers all;
  std::ranges::transform(drawn, std::back_inserter(all), &DrawnSticker::sticker);
  return all;
}

int32_t OpenedPack::Tokens() const {
  return std::accumulate(drawn.begin(), drawn.end(), 0,
                         [](int32_t sum, const DrawnSticker& each) { return sum + each.tokens; });
}

// Resolves a reward to what can be shown, then rounds coins up to a multiple of the unit. With a
// unit of 50, 1230 coins are 24.6 units, which become 25 and pay 1250. Other reward types are
// returned unrounded.
SingleReward ResolveReward(const economy::RoundedReward& reward) {
  const SingleReward resolved = Services::Rewards().ResolveToDisplay(SingleReward(reward));
  if (resolved.type != RewardType::Coins) return resolved;
  // A unit of 0 would divide by zero below, so the amount stays as resolved.
  if (reward.unit < 1) {
    framework::Log::Warning(fmt::format("[StickerCollection] A reward's unit of {} is ignored.", reward.unit));
    return resolved;
  }
  const float units = std::ceil(static_cast<float>(resolved.amount) / static_cast<float>(reward.unit));
  return {RewardType::Coins, static_cast<int32_t>(units) * reward.unit};
}

Model StickerCollectionModel::Current() {
  return Services::Liveops().GetModel<StickerCollectionModel>();
}

Model StickerCollectionModel::Running() {
  return Services::Liveops().GetModel<StickerCollectionModel>([](const auto& model) { return !model.IsCompleted(); });
}

base::Task<bool> StickerCollectionModel::OnInitialize(base::CancelToken) {
  // Called for its side effect: it fixes the reward of each set in the record now, so later
  // changes to the payload don't alter what was promised.
  for (const StickerSet& set : Collection()) GetSetRecord(IdOf(set));
  liveops::BringItems(*this, {ItemType::StickerToken}, ContextOf("collection_start", Progress()));
  // With no capstone left there is nothing to play for, and the collection ends at once. Otherwise
  // the call also fixes the next capstone's reward.
  if (!GetCapstoneReward()) Complete(LiveopsStatus::Success);
  ui::EffectManager::RegisterBurst(ui::BurstType::StickerTokens, UI().burstEffect);
  co_return true;
}

void StickerCollectionModel::OnComplete(LiveopsStatus) {
  // Holds the completed collection in place until OnOutroShown sets this back to 0.
  Mutex = 1;
  // Copies the popup and the title into the debt, so the farewell can be shown without the model.
  economy::Owe({.kind = owedOutro, .details = base::ToJson(Outro{UI().outroPopup, UI().titleKey})}, economy::noMark);
  liveops::PutItemsAway(*this, {ItemType::StickerToken}, ContextOf("collection_complete", Progress()));
}

void StickerCollectionModel::OnDestroy() {
  ui::EffectManager::UnRegisterBurst(ui::BurstType::StickerTokens);
}

void StickerCollectionModel::Track(const std::string& eventName) {
  Tracker::TrackEvent(eventName, *this);
}

CollectionProgress StickerCollectionModel::Progress() const {
  CollectionProgress progress;
  for (const StickerSet& set : Collection()) {
    progress.stickers += ObtainedIn(set);
    // Counts claimed sets, not merely full ones. IsAllSetsComplete, and through it the capstone,
    // builds on this number.
    progress.sets += IsSetComplete(set);
  }
  for (int32_t id = 1; id <= std::ssize(Config().Capstones()); ++id) progress.capstones += IsCapstoneComplete(id);
  return progress;
}

bool StickerCollectionModel::IsStickerObtained(const Sticker& sticker) const {
  return HasFlagFast(GetStickerStatus(sticker), StickerStatus::Obtained);
}

bool StickerCollectionModel::IsStickerNew(const Sticker& sticker) const {
  return IsStickerObtained(sticker) && !HasFlagFast(GetStickerStatus(sticker), StickerStatus::Observed);
}

int64_t StickerCollectionModel::ObtainedIn(const StickerSet& set) const {
  return std::ranges::count_if(set.stickers, [this](const Sticker& each) { return IsStickerObtained(each); });
}

bool StickerCollectionModel::HasNewStickers(const StickerSet& set) const {
  return std::ranges::any_of(set.stickers, [this](const Sticker& each) { return IsStickerNew(each); });
}

bool StickerCollectionModel::HasNewStickers() const {
  return std::ranges::any_of(Collection(), [this](const StickerSet& set) { return HasNewStickers(set); });
}

void StickerCollectionModel::ObserveStickers(const StickerSet& set) {
  for (const Sticker& sticker : set.stickers) {
    if (IsStickerNew(sticker)) Record().SeeSticker(sticker.reference);
  }
  // Sent even if no sticker was new.
  Services::EventBus().PublishToAll(StickerCollectionObservedEvent{&set});
}

Stickers StickerCollectionModel::DropStickers(RewardType pack) {
  const StickerPack* data = Config().GetPackData(pack);
  // The contents of the pack may be tuned, but the stickers are the shipped ones. The `stickers::`
  // is needed because this method hides the free function of the same name.
  return data ? stickers::DropStickers(*data, Config().GetStickers(), Record(), random) : Stickers();
}

RewardBundle::Items StickerCollectionModel::PacksToOpen() const {
  RewardBundle::Items packs;
  if (IsAllCapstonesComplete() || IsDestroyed()) return packs;
  for (const RewardType pack : packTypes) {
    const ItemType item = economy::ToItemType(pack);
    const int64_t owned = Services::Inventory().Item(item).RealBalance();
    // A pack that the config doesn't list is left out, and stays in the inventory.
    if (owned > 0 && Config().GetPackData(pack)) packs.push_back({item, owned});
  }
  return packs;
}

// Draws first, then takes the pack and stores the result in one step. If the pack can't be taken,
// the draw is thrown away and the record is untouched.
std::optional<OpenedPack> StickerCollectionModel::OpenPack(RewardType pack) {
  const ItemType item = economy::ToItemType(pack);
  if (std::ranges::count(PacksToOpen(), item, &rules::InventoryItem::Type) == 0) return {};
  OpenedPack opened{pack};
  for (const Sticker* sticker : DropStickers(pack)) {
    // Must be asked before the stickers are recorded below, or each would look like a duplicate. A
    // pack holds no sticker twice, so checking against the record is enough.
    const bool isDuplicate = IsStickerObtained(*sticker);
    // Tokens end with their collection, and must not reach the next.
    const bool isExchanged = isDuplicate && !IsCompleted();
    opened.drawn.push_back({sticker, isDuplicate, isExchanged ? Config().GetExchangeTokens(sticker->rarity) : 0});
  }
  const auto context = ContextOf(base::TextOf(pack), Progress());
  Services::Inventory().Item(item).SyncRealAndVisualizedBalance();
  // The stickers and tokens are added inside the spending step, so a pack isn't lost without its
  // contents, nor opened twice.
  const bool isTaken = economy::Spend({{item, 1}}, context, [&] {
    for (const DrawnSticker& each : opened.drawn) Record().AddSticker(each.sticker->reference);
    if (opened.Tokens() > 0) economy::Deposit({{ItemType::StickerToken, opened.Tokens()}}, context, economy::noMark);
  });
  if (!isTaken) return {};
  Services::Inventory().GetStickerTokens().SyncRealAndVisualizedBalance();
  Tracker::TrackPackEvent(*this, opened);
  return opened;
}

// Returns a copy of the stored record. The first call for an id resolves the reward and stores it,
// and later calls return that same reward.
StickerRewardRecord StickerCollectionModel::GetSetRecord(int32_t id) {
  const StickerRewardRecord* known = Record().GetSet(id);
  return known ? *known : Record().AddSet(id, ResolveReward(Config().GetSetReward(id)));
}

StickerRewardRecord StickerCollectionModel::GetCapstoneRecord(int32_t id) {
  if (const StickerRewardRecord* known = Record().GetCapstone(id)) return *known;
  // Ids start at 1, so capstone 1 reads index 0. An id past the last capstone makes at() throw.
  return Record().AddCapstone(id, ResolveReward(Config().Capstones().at(static_cast<size_t>(id - 1)).reward));
}

bool StickerCollectionModel::IsCapstoneComplete(int32_t id) const {
  // Looks without creating a record, unlike GetCapstoneRecord. A capstone not yet recorded counts
  // as incomplete.
  const StickerRewardRecord* known = Record().GetCapstone(id);
  return known && known->complete;
}

// The lowest id that isn't claimed: with 3 capstones and the first 2 complete, it is 3. Absent
// means all are claimed, which is what IsAllCapstonesComplete tests.
std::optional<int32_t> StickerCollectionModel::NextCapstoneId() const {
  for (int32_t id = 1; id <= std::ssize(Config().Capstones()); ++id) {
    if (!IsCapstoneComplete(id)) return id;
  }
  return {};
}

std::optional<SingleReward> StickerCollectionModel::GetCapstoneReward() {
  const auto id = NextCapstoneId();
  return id ? std::optional(GetCapstoneRecord(*id).reward) : std::nullopt;
}

bool StickerCollectionModel::IsSetComplete(const StickerSet& set) const {
  const StickerRewardRecord* known = Record().GetSet(IdOf(set));
  return known && known->complete;
}

bool StickerCollectionModel::IsSetClaimable(const StickerSet& set) const {
  // Full but not yet claimed. A sticker counts once however many duplicates were drawn.
  return !IsDestroyed() && !IsSetComplete(set) && ObtainedIn(set) == std::ssize(set.stickers);
}

bool StickerCollectionModel::HasRewardsToClaim() const {
  // Once all sets are claimed, what remains is the capstone, so single sets needn't be checked.
  if (IsAllSetsComplete()) return !IsAllCapstonesComplete();
  return std::ranges::any_of(Collection(),
                             [this](const StickerSet& set) { return IsSetClaimable(set) || IsCelebrationOwed(set); });
}

std::optional<Granted> StickerCollectionModel::ClaimSet(const StickerSet& set) {
  if (!IsSetClaimable(set)) return {};
  const int32_t id = IdOf(set);
  CollectionProgress after = Progress();
  // The payment is tracked with the count it leads to: the fourth set claimed reports 4, though
  // the record still says 3.
  ++after.sets;
  // Completing the set and owing its celebration happen in the payment's own step. A game closed
  // right after it has paid once and still knows what to celebrate.
  return economy::GrantToShow(BundleOf(GetSetRecord(id).reward), ContextOf(fmt::format("set_{0}", id), after), [&] {
    Record().CompleteSet(id);
    economy::Owe({.kind = owedCelebration, .details = std::to_string(id)}, economy::noMark);
    Tracker::TrackSetEvent(*this, id);
  });
}

// What an earlier collection owed says nothing of a set that isn't complete yet.
bool StickerCollectionModel::IsCelebrationOwed(const StickerSet& set) const {
  if (IsDestroyed() || !IsSetComplete(set)) return false;
  return std::ranges::count(economy::AllOwed(owedCelebration), std::to_string(IdOf(set)), &OwedReward::details) > 0;
}

// A set that is due is claimed and paid here. For one claimed earlier but not yet celebrated, the
// result merely describes the prize for display and grants nothing again.
std::optional<Granted> StickerCollectionModel::PrizeToCelebrate(const StickerSet& set) {
  if (std::optional<Granted> prize = ClaimSet(set)) return prize;
  if (!IsCelebrationOwed(set)) return {};
  return Granted{.rewards = BundleOf(GetSetReward(set))};
}

void StickerCollectionModel::CelebrateSet(const StickerSet& set) {
  for (const OwedReward& celebration : economy::AllOwed(owedCelebration)) {
    // Settles every debt with this id, including one left by an earlier collection.
    if (celebration.details == std::to_string(IdOf(set))) economy::Settle(celebration, economy::noMark);
  }
  Services::EventBus().PublishToAll(StickerCollectionSetCompletedEvent{set.titleKey});
}

// The album is emptied in the same step: one that stayed full over a kill would earn the next capstone too.
std::optional<Granted> StickerCollectionModel::ClaimCapstone() {
  const auto id = NextCapstoneId();
  // Needs every set claimed, not just full, so ClaimRewards goes through the sets first.
  if (!id || !IsAllSetsComplete() || IsDestroyed()) return {};
  CollectionProgress after = Progress();
  ++after.capstones;
  const auto context = ContextOf(fmt::format("capstone_{0}", *id), after);
  return economy::GrantToShow(BundleOf(GetCapstoneRecord(*id).reward), context, [&] {
    Record().CompleteCapstone(*id);
    Tracker::TrackCapstoneEvent(*this, *id);
    // Comes last, so the tracker above still sees the full album.
    Record().Clear();
  });
}

void StickerCollectionModel::CelebrateCapstone() {
  kit::GooglePlayGamesAchievements::Unlock(kit::Achievement::SerialSticker);
  Services::EventBus().PublishToAll(StickerCollectionCapstoneEvent{});
  // Ends the collection after the prize has been shown. While capstones remain, it goes on with
  // the emptied album.
  if (IsAllCapstonesComplete()) Complete(LiveopsStatus::Success);
}

std::optional<Granted> StickerCollectionModel::BuyChest(size_t index) {
  // The index counts from 0, unlike the ids of sets and capstones. One out of range makes at()
  // throw.
  const TokenChest& chest = Config().Chests().at(index);
  if (!Services::Inventory().CanAfford({chest.tokenCost, rules::CurrencyType::StickerToken})) return {};
  const auto context = ContextOf(fmt::format("token_chest_{0}", index), Progress());
  const auto contents = RewardBundle::CreateItemBundle(economy::ToItemList(chest.Contents()));
  Granted granted = economy::GrantToShow(contents, context, [&] {
    // The tokens are taken within the step that grants the contents. If they can't be, the
    // exception leaves that step instead of letting it finish unpaid.
    if (!economy::Spend({{ItemType::StickerToken, chest.tokenCost}}, context, economy::noMark)) {
      throw base::InvalidOperationError("The tokens for a chest are gone.");
    }
  });
  Tracker::TrackChestEvent(*this, index);
  return granted;
}

void StickerCollectionModel::BeginIntro() {
  // The gift is owed once per record, so a repeated call changes nothing. The timestamp is set in
  // the same step as the debt, which keeps a shown intro from missing its gift.
  if (Record().WasIntroShown()) return;
  economy::Owe({owedIntroReward, BundleOf(Config().IntroReward()), ContextOf("intro_reward", Progress())},
               [this] { Record().SetIntroTimestamp(base::UnixTimestamp::FromDateTime(TimeProvider.UtcNow())); });
}

}  // namespace stickers
