/*
 * Runs boosters that last for a span of time: it starts or extends them, persists an entry for
 * each kind, sets timers for the end and for a warning before it, and announces changes on the
 * event bus. The ActivateOrExtend overloads lead to TryActivate, which works out the new end,
 * stores it, sets the timers and then publishes. Whether a kind runs, and for how long, is derived
 * from GetExpirationTime. Each entry carries a second end for when the clock is off, so even a
 * query may save and set timers.
 */
#include "rewards/boosters/time_limited_boosters_service.h"

#include <fmt/core.h>

#include <algorithm>

#include "base/numbers.h"
#include "base/type.h"
#include "contracts/economy/inventory_service.h"
#include "economy/home_events.h"
#include "economy/payments/payments.h"
#include "economy/player_level.h"
#include "framework/calendar/wait.h"
#include "framework/logging.h"
#include "player_data/settings/gameplay_settings.h"
#include "player_data/settings/time_limited_booster_settings.h"
#include "rewards/boosters/booster_levels.h"
#include "telemetry/item_transactions.h"

namespace rewards {
namespace {

using base::DateTime;
using base::TextOf;
using base::TimeSpan;
using economy::SingleReward;
using player_data::TLBSetting;
using rules::ItemType;
using Kind = economy::TimeLimitedBooster;

// Timers are known by name alone. Setting and removing both go through these two helpers, so a
// kind has at most one timer of each sort.
std::string MainTimer(Kind kind) {
  return TextOf(kind) + "-main";
}

std::string CloseToTimer(Kind kind) {
  return TextOf(kind) + "-closeto";
}

TimeSpan WarningTime() {
  return TimeSpan::FromSeconds(Settings::TimeLimitedBooster().closeToExpirationSeconds);
}

void PublishUpdate(Kind kind) {
  Services::EventBus().PublishToAll(economy::TimeLimitedBoosterUpdatedEvent{kind});
}

// Kinds that stand for no pre-game booster have no level requirement; the others open together
// with their booster.
bool IsUnlocked(Kind kind) {
  if (!IsPreGameTimeLimitedBooster(kind)) return true;
  const ItemType booster = TimeLimitedBoosterToPreGameBooster(kind);
  return economy::MainLevelOrdinal() >= Settings::Gameplay().BoosterAvailableAtLevel(booster);
}

// Tries the item's own setting, then that of its family's base item, and at last a
// default-constructed one, so the caller gets a value in each case. Both fallbacks log an error.
TLBSetting GetSettingOrFallback(ItemType type) {
  const auto& settings = Settings::TimeLimitedBooster().perItemSettings;
  if (const TLBSetting* own = settings.Find(type)) return *own;
  const std::optional<ItemType> baseType = TimeLimitedBoostersService::Remap(type);
  if (const TLBSetting* inherited = baseType ? settings.Find(*baseType) : nullptr) {
    framework::Log::Error(fmt::format(
        "TimeLimitedBooster settings missing for {}, falling back to base type {}. Catalog merge likely incomplete.",
        TextOf(type), TextOf(*baseType)));
    return *inherited;
  }
  framework::Log::Error(
      fmt::format("TimeLimitedBooster settings missing for {} and no base fallback available. Using default settings.",
                  TextOf(type)));
  return {};
}

}  // namespace

DESCRIBE(TimeLimitedBoosterEntry) {
  type.FIELD(id).FIELD(timeLimitedBooster).FIELD(itemType).FIELD(expirationTimeTicks).FIELD(lengthTicks);
  type.FIELD(endOnAWrongDateTicks);
}

DESCRIBE(TimeLimitedBoostersData) {
  type.FIELD(entries);
}

// The pointer leads into the vector, so it holds only until an entry is added or erased.
TimeLimitedBoosterEntry* TimeLimitedBoostersData::Find(Kind kind) {
  const auto entry = std::ranges::find(entries, kind, &TimeLimitedBoosterEntry::timeLimitedBooster);
  return entry == entries.end() ? nullptr : &*entry;
}

// An entry left over from an earlier run is reused and keeps its id; its length is overwritten,
// since the old time is used up. Both ends begin equal and drift apart only if the clock turns out
// to be wrong.
void TimeLimitedBoostersData::Start(ItemType itemType, Kind kind, DateTime end, TimeSpan length) {
  auto entry = std::ranges::find(entries, kind, &TimeLimitedBoosterEntry::timeLimitedBooster);
  if (entry == entries.end()) entry = entries.insert(entry, {base::Clock::UtcNow().ticks, kind});
  entry->itemType = itemType;
  entry->expirationTimeTicks = entry->endOnAWrongDateTicks = end.ticks;
  entry->lengthTicks = length.ticks;
}

// The kind must have an entry, for the result of Find is dereferenced unchecked. The regular end
// moves by `by`, whereas the second takes `end`, which the caller has worked out from whichever
// end counts at the moment.
void TimeLimitedBoostersData::Extend(ItemType itemType, Kind kind, DateTime end, TimeSpan by) {
  TimeLimitedBoosterEntry& entry = *Find(kind);
  entry.itemType = itemType;
  entry.expirationTimeTicks += by.ticks;
  entry.endOnAWrongDateTicks = end.ticks;
  // An unknown length of 0 has to stay 0. If an older entry with 50 minutes left got 30 more and a
  // length of 30, its end would lie 80 minutes ahead, and GetExpirationTime would take the clock
  // for wrong.
  if (entry.lengthTicks > 0) entry.lengthTicks += by.ticks;
}

void TimeLimitedBoostersData::RemoveExpirationTime(Kind kind) {
  std::erase_if(entries, [kind](const TimeLimitedBoosterEntry& entry) { return entry.timeLimitedBooster == kind; });
}

SingleReward TimeLimitedBoosterRewardProvider::ResolveToDisplay(const SingleReward& reward, int32_t) {
  return service.Standardize(reward);
}

bool TimeLimitedBoosterRewardProvider::CanClaim(economy::RewardType type) const {
  return economy::IsTimeLimitedBooster(ToItemType(type));
}

void TimeLimitedBoosterRewardProvider::Claim(const rules::ItemTransactionContext& context, const SingleReward& reward) {
  service.ActivateOrExtend(reward, context);
}

TimeLimitedBoostersService::TimeLimitedBoostersService(framework::Persisted<TimeLimitedBoostersData> data,
                                                       engine_support::ITimerService& timers,
                                                       economy::IRewardsService& rewards,
                                                       levels::Prerequisites prerequisites)
    : WaitingService(std::move(prerequisites)), ServiceWithPersistedData(data), timers(timers), rewards(rewards) {}

// The callback of the main timer holds `this`, so no timer may outlive the service. The provider
// is added only in OnPrerequisitesReady, hence the check before it is removed.
TimeLimitedBoostersService::~TimeLimitedBoostersService() {
  for (const Kind kind : base::ValuesOf<Kind>()) RemoveTimers(kind);
  if (IsInitialized()) rewards.RemoveProvider(provider);
}

void TimeLimitedBoostersService::OnPrerequisitesReady() {
  SetAllTimers();
  // The date may have been put right since, and a booster with it.
  arrivals = economy::OnArrivalAtHome(Services::EventBus(), [this] { SetAllTimers(); });
  rewards.AddProvider(provider);
}

std::optional<ItemType> TimeLimitedBoostersService::Remap(ItemType type) {
  switch (economy::ToTimeLimitedBooster(type)) {
    case Kind::FreeEntry:
      return ItemType::FreeEntryTLB;
    case Kind::ColorBombPreGameBooster:
      return ItemType::ColorBombTLB;
    case Kind::UfoPreGameBooster:
      return ItemType::UfoTLB;
    case Kind::Plus2PreGameBooster:
      return ItemType::Plus2TLB;
    case Kind::CoinReward:
      return ItemType::CoinRewardTLB;
    default:
      return std::nullopt;
  }
}

int32_t TimeLimitedBoostersService::GetDuration(ItemType type) const {
  return GetSettingOrFallback(type).durationInMinutes;
}

// Turns a number of items into minutes of the family's base item: 2 items of 30 minutes each
// become 60 of the base. The duration is that of the original item, and the product is formed in
// 64 bits before it is narrowed. A reward outside the families comes back unchanged.
SingleReward TimeLimitedBoostersService::Standardize(const SingleReward& reward) const {
  const ItemType type = ToItemType(reward.type);
  const std::optional<ItemType> baseType = Remap(type);
  if (!baseType) return reward;
  return {economy::ToRewardType(*baseType), base::Low32(int64_t{GetDuration(type)} * reward.amount)};
}

void TimeLimitedBoostersService::ActivateOrExtend(ItemType type, int32_t amount, const Context& context) {
  TryActivate(type, amount, context);
}

void TimeLimitedBoostersService::ActivateOrExtend(const SingleReward& reward, const Context& context) {
  TryActivate(ToItemType(reward.type), reward.amount, context);
}

void TimeLimitedBoostersService::ActivateOrExtend(const rules::InventoryItem& item, const Context& context) {
  const economy::Mark activate = [&] { TryActivate(item.Type, base::Low32(item.Amount), context); };
  const Kind kind = economy::ToTimeLimitedBooster(item.Type);
  // A locked kind returns before anything is spent, so the item stays in the inventory. An item
  // that is no booster is let through, so that TryActivate can report it by throwing.
  if (kind != Kind::NoBooster && !IsUnlocked(kind)) return;
  // The server may yet have to credit what it has announced.
  if (!economy::Spend({item}, context, activate)) activate();
}

// Throws for an item without a kind. For a locked kind it returns false and changes nothing.
bool TimeLimitedBoostersService::TryActivate(ItemType type, int32_t amount, const Context& context) {
  const Kind kind = economy::ToTimeLimitedBooster(type);
  if (kind == Kind::NoBooster) throw base::Error("ItemType " + TextOf(type) + " is not a TimeLimitedBooster!");
  if (!IsUnlocked(kind)) return false;

  const TimeSpan time = TimeSpan::FromMinutes(GetDuration(type)) * amount;
  // New time is added to the end of a running kind, and to the present otherwise. With 10 minutes
  // left, 30 more end it 40 minutes from now; without an entry the end is DateTime::Min, so it is
  // 30.
  const DateTime expiration = std::max(GetExpirationTime(kind), timers.Now()) + time;
  // A kind that runs is sure to have the entry that Extend needs, because a missing one yields
  // DateTime::Min, which is never later than now.
  IsActivated(kind) ? Data().Extend(type, kind, expiration, time) : Data().Start(type, kind, expiration, time);
  // Before anybody hears of it: the coin booster pays as it starts.
  SavePersistedData();
  SetExpirationTimers(kind, expiration);
  PublishUpdate(kind);
  Services::EventBus().PublishToAll(economy::TimeLimitedBoosterActivatedEvent{kind, type});
  telemetry::TrackTLBTransactions(Services::Tracking(), type, context);
  return true;
}

// No more time can remain than was given in all. If 30 minutes were given and the saved end lies 3
// hours ahead, the clock is wrong now or was at the start, and the second end counts instead. A
// length of 0 switches this check off, as there is nothing to compare with.
DateTime TimeLimitedBoostersService::GetExpirationTime(Kind kind) const {
  TimeLimitedBoosterEntry* entry = Data().Find(kind);
  if (!entry) return DateTime::Min();
  const DateTime expiration{entry->expirationTimeTicks};
  const TimeSpan length{entry->lengthTicks};
  if (length == TimeSpan::Zero() || expiration - timers.Now() <= length) return expiration;
  // The callback captures locals by reference, so it must run within this call. The return below
  // then reads the end that it has stored.
  framework::Wait::Until({entry->endOnAWrongDateTicks}, length, timers.Now(), [&](DateTime end) {
    entry->endOnAWrongDateTicks = end.ticks;
    SavePersistedData();
    SetExpirationTimers(kind, end);
  });
  return {entry->endOnAWrongDateTicks};
}

// Stricter than IsActivated: FreeEntry and CoinReward count wherever the player is, but the others
// are held back on a level with a core tutorial. Their time runs on meanwhile.
bool TimeLimitedBoostersService::IsActive(Kind kind) const {
  if (!IsActivated(kind)) return false;
  if (kind == Kind::FreeEntry || kind == Kind::CoinReward) return true;
  return !HasCoreTutorial(*Services::CurrentLevelProgression().LevelData());
}

bool TimeLimitedBoostersService::IsActivatedAndCloseToExpiration(Kind kind) const {
  return IsActivated(kind) && GetRemainingTime(kind) < WarningTime();
}

std::vector<Kind> TimeLimitedBoostersService::GetActivatedTimeLimitedBoosters() const {
  std::vector<Kind> kinds;
  for (const TimeLimitedBoosterEntry& entry : Data().entries) {
    // Entries outlast their end, so having one doesn't mean that the kind runs.
    if (IsActivated(entry.timeLimitedBooster)) kinds.push_back(entry.timeLimitedBooster);
  }
  return kinds;
}

std::vector<Kind> TimeLimitedBoostersService::GetActiveTimeLimitedBoosters() const {
  std::vector<Kind> kinds = GetActivatedTimeLimitedBoosters();
  std::erase_if(kinds, [this](Kind kind) { return !IsActive(kind); });
  return kinds;
}

ItemType TimeLimitedBoostersService::GetItemThatActivatedCurrentTLB(Kind kind) const {
  const TimeLimitedBoosterEntry* entry = Data().Find(kind);
  if (!entry) throw base::InvalidOperationError(TextOf(kind) + " is not activated.");
  return entry->itemType;
}

// Timers are removed even without an entry. The event goes out only if there was an entry to
// remove, though its time may have run out before.
void TimeLimitedBoostersService::Expire(Kind kind) {
  RemoveTimers(kind);
  if (!Data().Find(kind)) return;
  Data().RemoveExpirationTime(kind);
  SavePersistedData();
  PublishUpdate(kind);
}

void TimeLimitedBoostersService::ExpireAll() {
  for (const Kind kind : base::ValuesOf<Kind>()) Expire(kind);
}

void TimeLimitedBoostersService::SetAllTimers() const {
  // Ends are noted first, for that may remove entries or mark them as finished; timers are then
  // set only for the kinds that still run.
  for (const Kind kind : base::ValuesOf<Kind>()) NoteItsEnd(kind);
  for (const Kind kind : GetActivatedTimeLimitedBoosters()) SetExpirationTimers(kind, GetExpirationTime(kind));
}

// So that no later change of the date lets it run a second time. One that has run on a date before its start is gone.
void TimeLimitedBoostersService::NoteItsEnd(Kind kind) const {
  TimeLimitedBoosterEntry* entry = Data().Find(kind);
  if (!entry || entry->endOnAWrongDateTicks == 0 || IsActivated(kind)) return;
  // The kind no longer runs although its regular end is still ahead, so its time was used up on
  // the second end and the entry goes. Otherwise the regular end has passed, and the 0 marks the
  // entry as finished, which makes later calls return at the check above.
  if (entry->expirationTimeTicks > timers.Now().ticks) {
    Data().RemoveExpirationTime(kind);
  } else {
    entry->endOnAWrongDateTicks = 0;
  }
  SavePersistedData();
}

void TimeLimitedBoostersService::SetExpirationTimers(Kind kind, DateTime expiration) const {
  RemoveTimers(kind);
  timers.SetTimer(MainTimer(kind), expiration, [this, kind] {
    // Noted before the event, so that listeners who ask about the kind find its entry settled.
    NoteItsEnd(kind);
    PublishUpdate(kind);
  });
  const DateTime closeTime = expiration - WarningTime();
  // The warning is skipped once its moment has passed: with a warning time of 60 seconds and an
  // end 45 seconds away, only the main timer is set. Both timers publish the same event, so
  // listeners have to ask for the state themselves.
  if (timers.Now() < closeTime) timers.SetTimer(CloseToTimer(kind), closeTime, [kind] { PublishUpdate(kind); });
}

void TimeLimitedBoostersService::RemoveTimers(Kind kind) const {
  timers.RemoveTimer(MainTimer(kind));
  timers.RemoveTimer(CloseToTimer(kind));
}

}  // namespace rewards
