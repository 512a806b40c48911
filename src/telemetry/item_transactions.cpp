/*
 * Reports granted items as transaction events and builds the references and JSON details that go
 * with them. The reward and booster paths both start from RewardOf, which reads balance, level and
 * round from the tracking facts at that moment, then add feature, reference and details and send
 * through TrackItemTransaction7. Because the balance is read and not computed, the grant must
 * already have happened. Season pass references are kept in the saved tracking data.
 */
#include "telemetry/item_transactions.h"

#include <fmt/core.h>

#include "base/clock.h"
#include "base/digest.h"
#include "base/numbers.h"
#include "base/random.h"
#include "telemetry/details.h"
#include "telemetry/event_builders.h"
#include "telemetry/tracking_facts.h"

namespace telemetry {
namespace {

base::OptionalText OrNewReference(const base::OptionalText& reference) {
  // An absent reference does not compare equal to the empty text, so it passes through unchanged.
  return reference == "" ? GenerateTransactionRef() : reference;
}

// The active boosters are listed by booster and not by item, hence the conversion. An item whose
// booster is not running gives 0.
int64_t RemainingSecondsOf(rules::ItemType item) {
  for (const auto& active : Services::TrackingFacts().ActiveBoosters()) {
    if (active.booster == economy::ToTimeLimitedBooster(item)) return WholeSeconds(active.remaining);
  }
  return 0;
}

// A time-limited booster has no amount: its balance is the time that it has left.
ItemTransaction RewardOf(rules::ItemType item, int64_t amount) {
  const ITrackingFacts& facts = Services::TrackingFacts();
  const bool isTimeLimited = economy::IsTimeLimitedBooster(item);
  return {
      .itemType = item,
      .amount = isTimeLimited ? 0 : amount,
      .balance = isTimeLimited ? RemainingSecondsOf(item) : facts.RealBalance(item),
      .progression = facts.LevelOrdinal(),
      .gameRoundId = facts.GameRoundId(),
  };
}

// What stands between an object's braces.
std::string_view MembersOf(std::string_view object) {
  // Drops the first and last character without checking that they are braces, so the input must be
  // an object or blank. The result is a view into the argument's text and must not outlive it.
  object = base::Trim(object);
  return object.size() < 2 ? std::string_view() : object.substr(1, object.size() - 2);
}

}  // namespace

base::OptionalText TrackItemTransaction7(ITrackingService& tracking, const ItemTransaction& transaction) {
  const base::OptionalText reference = OrNewReference(transaction.transactionRef);
  tracking.TrackEvent(AutoCompletingBuilder::AppItemTransaction7({
      .itemType = static_cast<int64_t>(transaction.itemType),
      .amount = transaction.amount,
      .balance = transaction.balance,
      .durationSeconds = DurationForItemType(transaction.itemType),
      .gameFeatureId = static_cast<int64_t>(transaction.feature),
      .gameFeatureDetails = transaction.featureDetails,
      .progression = base::TextOf(transaction.progression),
      .gameRoundId = transaction.gameRoundId,
      .transactionType = static_cast<int64_t>(transaction.type),
      .transactionRef = reference,
      .details = transaction.details,
      .buildString = OSTREL_VERSION,
  }));
  return reference;
}

void TrackRewardsTransactions(ITrackingService& tracking, economy::GameFeature feature,
                              const economy::RewardBundle& rewards, const base::OptionalText& details,
                              const base::OptionalText& featureDetails, const base::OptionalText& transactionRef) {
  // Settled once before the loop: an empty reference passed on as it is would get a new value for
  // each item, and the items could no longer be tied together.
  const base::OptionalText reference = OrNewReference(transactionRef);
  for (const rules::InventoryItem& reward : rewards.Rewards) {
    ItemTransaction transaction = RewardOf(reward.Type, reward.Amount);
    transaction.feature = feature;
    transaction.featureDetails = featureDetails;
    transaction.transactionRef = reference;
    transaction.details =
        AddReplacementsInDetailsIfNeeded(details, rewards.ReplacedRewards.OriginalsReplacedBy(reward.Type));
    TrackItemTransaction7(tracking, transaction);
  }
}

void TrackTLBTransactions(ITrackingService& tracking, rules::ItemType booster,
                          const rules::ItemTransactionContext& context) {
  // The amount of 0 is what RewardOf reports for a time-limited booster anyway; the balance
  // carries the time left.
  ItemTransaction transaction = RewardOf(booster, 0);
  transaction.feature = static_cast<economy::GameFeature>(context.Feature);
  transaction.featureDetails = context.FeatureDetails;
  transaction.transactionRef = context.TxnRef;
  transaction.details = context.Details;
  TrackItemTransaction7(tracking, transaction);
}

std::string GenerateTransactionRef() {
  // The seed is the low 32 bits of the time, so seeds come round again after 4294967296 ms, about
  // 49.7 days.
  base::Random random(base::Low32(Services::GetService<base::ITimeProvider>().GetUnixTimeInMilliseconds()));
  return base::Md5Pairs(base::TextOf(random.Next()));
}

std::string SeasonPassTransactionRef(base::Id seasonId, int32_t tier) {
  // The colon between the numbers keeps season 1, tier 23 apart from season 12, tier 3. The first
  // call saves a reference, and later calls find it under the same key.
  const std::string key = fmt::format("SeasonPassTransactionRef:{0}:{1}", seasonId.Value, tier);
  if (GetSavedTrackingData(key).empty()) SaveTrackingData(key, GenerateTransactionRef());
  return GetSavedTrackingData(key);
}

int64_t DurationForItemType(rules::ItemType item) {
  // This is the booster's full duration, while the balance holds what remains of it.
  return economy::IsTimeLimitedBooster(item) ? WholeSeconds(Services::TrackingFacts().BoosterDuration(item)) : 0;
}

base::OptionalText AddReplacementsInDetailsIfNeeded(const base::OptionalText& details,
                                                    const std::vector<rules::InventoryItem>& replacedRewards) {
  if (replacedRewards.empty()) return details;
  // Absent details count as blank text, so the result is then the replacements object alone.
  return JoinJson(details.value_or(""), ReplacedRewardsBuilder(replacedRewards));
}

std::string ReplacedRewardsBuilder(const std::vector<rules::InventoryItem>& replacedRewards) {
  std::vector<std::string> entries;
  for (const rules::InventoryItem& reward : replacedRewards) {
    base::JsonObjectBuilder entry;
    entry.Add("intended_item", base::TextOf(static_cast<int64_t>(reward.Type)));
    entry.Add("intended_amount", base::TextOf(reward.Amount));
    entries.push_back(entry.ToString());
  }
  // The entries are already JSON, so the array goes in through AddBare.
  return base::JsonObjectBuilder().AddBare("replacements", "[" + base::Join(entries, ",") + "]").ToString();
}

// An object without members must not reach the joining below, or a stray comma would break the
// JSON. Blank text and {} both count as such, and the other object is then the result.
std::string JoinJson(std::string_view first, std::string_view second) {
  if (base::IsBlank(MembersOf(first)))
    return base::IsBlank(second) ? std::string(base::Trim(first)) : std::string(second);
  if (base::IsBlank(MembersOf(second))) return std::string(first);
  // In the format, doubled braces stand for literal ones: {"a":1} and {"b":2} give {"a":1,"b":2}.
  // A name found in both objects appears twice.
  return fmt::format("{{{},{}}}", MembersOf(first), MembersOf(second));
}

}  // namespace telemetry
