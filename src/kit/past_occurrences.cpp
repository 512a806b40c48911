/*
 * Keeps snapshots of an event's last occurrences in one saved map, under the type name of the
 * event's first record. The ways to remember one differ mainly in the second up to which it may go
 * on, which MayGoOn compares with the clock. GoOn matches the saved texts to the records by
 * position, so an event must list its records in the same order each time.
 */
#include "kit/past_occurrences.h"

#include <map>

#include "base/clock.h"
#include "base/json.h"
#include "base/lists.h"
#include "framework/persistence/save_together.h"
#include "kit/last_ones.h"
#include "kit/level_tokens.h"
#include "player_data/saves/player_data_service.h"

namespace kit {

using rules::ItemType;

// Of all events, by the name of their first record.
struct PastOccurrencesUserData : framework::IClientOnlyData {
  static void Describe(base::Describing<PastOccurrencesUserData>& type);

  std::map<std::string, std::vector<PastOccurrence>> occurrences;
};

namespace {

framework::Persisted<PastOccurrencesUserData> Saved() {
  return Services::PlayerData().GetPersistedData<PastOccurrencesUserData>();
}

}  // namespace

DESCRIBE(PastOccurrence) {
  type.FIELD(id).FIELD(goesOnUntil).FIELD(records).FIELD(tokens);
}

DESCRIBE(PastOccurrencesUserData) {
  type.FIELD(occurrences);
}

const std::vector<PastOccurrence>& PastOccurrences::All() const {
  // The subscript adds an empty list for an event that has none yet, so there is one to refer to.
  return Saved().Value().occurrences[Name()];
}

const PastOccurrence* PastOccurrences::Find(int64_t id) const {
  return base::FindBy(All(), &PastOccurrence::id, id);
}

bool PastOccurrences::MayGoOn(int64_t id) const {
  const PastOccurrence* known = Find(id);
  // Finish leaves goesOnUntil at 0, so a finished one can't go on at any present date.
  return known && Services::TimeProvider().GetUnixTimeInSeconds() < known->goesOnUntil;
}

bool PastOccurrences::MayBeOn(int64_t id, int64_t ended) const {
  // For a remembered one its own entry decides, and `ended` isn't looked at.
  return Find(id) ? MayGoOn(id) : id != ended;
}

std::optional<int64_t> PastOccurrences::OneThatEndedUnseen(int64_t current) const {
  const int64_t now = Services::TimeProvider().GetUnixTimeInSeconds();
  for (const PastOccurrence& one : All()) {
    // PutAside stores this value, which sets its entries apart from those of End and Finish.
    const bool wasPutAside = one.goesOnUntil == base::endOfTime.ToUnixSeconds();
    if (wasPutAside && one.id <= now && one.id != current) return one.id;
  }
  return {};
}

void PastOccurrences::End(int64_t id) const {
  // If it ends at second 1,000,000, it may go on only while the clock shows less than 935,200,
  // which is 64,800 seconds earlier.
  Remember({id, Services::TimeProvider().GetUnixTimeInSeconds() - secondsOfAWrongDay, RecordsAsText()});
}

void PastOccurrences::Interrupt(int64_t id, int64_t endSecond) const {
  Remember({id, endSecond, RecordsAsText()});
}

void PastOccurrences::PutAside(int64_t id) const {
  const int64_t tokens = token == ItemType::None ? 0 : economy::BalanceAfterPayments(token);
  Remember({id, base::endOfTime.ToUnixSeconds(), RecordsAsText(), static_cast<int32_t>(tokens)});
}

bool PastOccurrences::GoOn(int64_t id) const {
  if (!MayGoOn(id)) return false;
  // A copy, because Forget erases the very entry that Find points to.
  const PastOccurrence interrupted = *Find(id);
  framework::SaveTogether([&] {
    // First of all, so that one whose records are damaged begins anew.
    Forget(id);
    for (size_t index = 0; index < records.size(); ++index) {
      const framework::IPersisted& record = records[index];
      const std::shared_ptr<void> data = record.GetBoxed();
      // The text is read into the boxed data, and UnboxAndUpdate then hands that to the record.
      // The call of at throws if the snapshot has fewer texts than there are records.
      base::ReadJson(record.Type().description, data.get(), interrupted.records.at(index));
      record.UnboxAndUpdate(record.Type(), data);
    }
    // End and Interrupt store no tokens, so after them a balance of 0 is asked for here.
    if (token != ItemType::None) SetTokens(token, interrupted.tokens, {}, economy::noMark);
  });
  return true;
}

void PastOccurrences::Forget(int64_t id) const {
  Saved().Modify([&](PastOccurrencesUserData& data) {
    std::erase_if(data.occurrences[Name()], [id](const PastOccurrence& one) { return one.id == id; });
  });
}

void PastOccurrences::Remember(PastOccurrence occurrence) const {
  Saved().Modify([&](PastOccurrencesUserData& data) {
    // The namespace is needed, since the bare name would find this member. An entry with the same
    // id is replaced, and a fourth pushes out the oldest.
    kit::Remember(data.occurrences[Name()], std::move(occurrence), &PastOccurrence::id);
  });
}

std::vector<std::string> PastOccurrences::RecordsAsText() const {
  std::vector<std::string> texts;
  for (const auto& record : records) {
    texts.push_back(base::WriteJson(record.Type().description, record.GetBoxed().get()));
  }
  return texts;
}

}  // namespace kit
