/*
 * Keeps the history of runs, saved with the player's data and exchanged with the server. Each run
 * is one record, numbered per offer and appended at the end, so a search from the back finds the
 * newest first. That order and the numbers have to survive whatever edits the list. Changes are
 * tracked both on the list and on the single records, and the list reports them together.
 */
#include "features/offers/catalog/offer_record.h"

#include <algorithm>
#include <map>

#include "framework/calendar/wait.h"
#include "player_data/api/all_player_data_dto.h"
#include "player_data/sync/each.h"
#include "player_data/sync/server_sections.h"

namespace offers::catalog {
namespace {

using base::UnixTimestamp;
using player_data::GenericOfferDataDto;
using player_data::GenericOfferRecordDto;

constexpr int64_t secondsOfADay = 86'400;
// The last run lives longer because the next ordinal and the rest between runs are read from it.
constexpr int64_t lifeOfTheLastRun = 180 * secondsOfADay;
constexpr int64_t lifeOfEarlierRuns = 30 * secondsOfADay;

std::optional<GenericOfferDataDto> ToDto(const OfferData& data) {
  const auto toDto = [](const auto& record) { return record->ToDto(); };
  return GenericOfferDataDto{player_data::Each(data.Records(), toDto)};
}

// What the server sent replaces the local records as a whole; nothing is merged.
OfferData FromDto(const GenericOfferDataDto& section, OfferData /*local*/) {
  const auto fromDto = [](const GenericOfferRecordDto& sent) { return std::make_shared<OfferRecord>(sent); };
  return OfferData(player_data::Each(section.records, fromDto));
}

const player_data::ServerSectionOf section(&player_data::AllPlayerDataDto::genericOfferDataDto, &ToDto, &FromDto);

}  // namespace

DESCRIBE(OfferRecord) {
  type.FIELD(id, {.key = "ID"}).FIELD(ordinal, {.key = "Ordinal"}).FIELD(purchases, {.key = "Purchases"});
  type.FIELD(triggeredTimestamp, {.key = "TriggeredTimestamp"})
      .FIELD(displayedTimestamp, {.key = "DisplayedTimestamp"});
  type.FIELD(completedTimestamp, {.key = "CompletedTimestamp"}).FIELD(status, {.key = "Status"});
}

OfferRecord::OfferRecord(const GenericOfferRecordDto& sent)
    : id(sent.id.value_or("")),
      ordinal(sent.ordinal),
      purchases(sent.purchases),
      triggeredTimestamp{sent.triggeredTimestamp},
      displayedTimestamp{sent.displayedTimestamp},
      completedTimestamp{sent.completedTimestamp},
      status(static_cast<OfferStatus>(sent.status)) {}

// The status travels as its number, so renumbering OfferStatus would change the meaning of records
// already sent.
GenericOfferRecordDto OfferRecord::ToDto() const {
  return {.id = id,
          .ordinal = ordinal,
          .purchases = purchases,
          .triggeredTimestamp = triggeredTimestamp.Seconds(),
          .displayedTimestamp = displayedTimestamp.Seconds(),
          .completedTimestamp = completedTimestamp.Seconds(),
          .status = static_cast<int32_t>(status)};
}

void OfferRecord::Trigger(UnixTimestamp now) {
  Set(triggeredTimestamp, now);
  Set(status, OfferStatus::Running);
}

// The list is absent until the first purchase. It is changed in place, not through Set, so the
// record has to be marked dirty by hand. Buying a product twice lists it twice.
void OfferRecord::SavePurchase(const std::string& productId) {
  if (!purchases) purchases.emplace();
  purchases->push_back(productId);
  SetDirty();
}

// The end may lie before the present, as a timeout is dated to its planned end.
void OfferRecord::Complete(OfferStatus newStatus, UnixTimestamp end) {
  Set(completedTimestamp, end);
  Set(status, newStatus);
}

void OfferRecord::BringBack(UnixTimestamp now) {
  for (UnixTimestamp* moment : {&triggeredTimestamp, &displayedTimestamp, &completedTimestamp}) {
    if (framework::BringBack(*moment, now)) SetDirty();
  }
}

// The methods below dereference records without a null check, so the step after reading must leave
// no null entry behind.
DESCRIBE(OfferData) {
  type.FIELD(records, {.key = "Records"}).AfterRead<&OfferData::DropAbsentRecords>();
}

// Follows the newest record of the same id: after ordinal 3 comes 4, and without a record the
// count starts at 1, also when Cleanup has removed them all.
std::shared_ptr<OfferRecord> OfferData::Create(const std::string& id) {
  const std::shared_ptr<OfferRecord> last = Get(id);
  records.push_back(std::make_shared<OfferRecord>(id, last ? last->Ordinal() + 1 : 1));
  SetDirty();
  return records.back();
}

// Answers the newest match, or null. An empty test accepts any record of that id.
std::shared_ptr<OfferRecord> OfferData::Get(const std::string& id,
                                            const std::function<bool(const OfferRecord&)>& test) const {
  const auto found = std::find_if(records.rbegin(), records.rend(),
                                  [&](const auto& record) { return record->ID() == id && (!test || test(*record)); });
  return found == records.rend() ? nullptr : *found;
}

// The first pass finds the highest ordinal of each id, so the second can tell last runs from
// earlier ones. If runs 1, 2 and 3 of an offer all ended 40 days ago, 1 and 2 go and 3 stays until
// 180 days have passed. Age counts from the later of trigger and completion, and a record exactly
// at its limit is kept.
void OfferData::Cleanup(UnixTimestamp now) {
  std::map<std::string, int32_t> lastOrdinals;
  for (const auto& record : records)
    lastOrdinals[record->ID()] = std::max(lastOrdinals[record->ID()], record->Ordinal());
  const size_t removed = std::erase_if(records, [&](const auto& record) {
    const int64_t life = record->Ordinal() == lastOrdinals[record->ID()] ? lifeOfTheLastRun : lifeOfEarlierRuns;
    return std::max(record->TriggeredTimestamp(), record->CompletedTimestamp()).Seconds() < now.Seconds() - life;
  });
  if (removed > 0) SetDirty();
}

bool OfferData::Dirty() const {
  return DataRecord::Dirty() || std::ranges::any_of(records, &DataRecord::Dirty);
}

// Marking dirty touches only the list itself. Clearing must reach the records too, or Dirty would
// go on reporting their changes.
void OfferData::SetDirty(bool isDirty) {
  DataRecord::SetDirty(isDirty);
  if (isDirty) return;
  for (const auto& record : records) record->Reset();
}

}  // namespace offers::catalog
