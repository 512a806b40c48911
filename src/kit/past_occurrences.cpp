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

// Of all events, by the name of their record.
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
  type.FIELD(id).FIELD(goesOnUntil).FIELD(record).FIELD(tokens);
}

DESCRIBE(PastOccurrencesUserData) {
  type.FIELD(occurrences);
}

const std::vector<PastOccurrence>& PastOccurrences::All() const {
  return Saved().Value().occurrences[record.Type().Name()];
}

bool PastOccurrences::Knows(int64_t id) const {
  return base::FindBy(All(), &PastOccurrence::id, id) != nullptr;
}

bool PastOccurrences::MayGoOn(int64_t id) const {
  const PastOccurrence* known = base::FindBy(All(), &PastOccurrence::id, id);
  return known && Services::TimeProvider().GetUnixTimeInSeconds() < known->goesOnUntil;
}

void PastOccurrences::End(int64_t id) const {
  const base::DateTime yesterday = Services::TimeProvider().UtcNow().AddDays(-1);
  Remember({id, yesterday.ToUnixSeconds(), RecordAsText()});
}

void PastOccurrences::PutAside(int64_t id) const {
  const int64_t tokens = token == ItemType::None ? 0 : economy::BalanceAfterPayments(token);
  Remember({id, base::endOfTime.ToUnixSeconds(), RecordAsText(), static_cast<int32_t>(tokens)});
}

bool PastOccurrences::GoOn(int64_t id) const {
  if (!MayGoOn(id)) return false;
  const PastOccurrence interrupted = *base::FindBy(All(), &PastOccurrence::id, id);
  framework::SaveTogether([&] {
    // First of all, so that one whose record is damaged begins anew.
    Saved().Modify([&](PastOccurrencesUserData& data) {
      std::erase_if(data.occurrences[record.Type().Name()], [id](const PastOccurrence& one) { return one.id == id; });
    });
    const std::shared_ptr<void> data = record.GetBoxed();
    base::ReadJson(record.Type().description, data.get(), interrupted.record);
    record.UnboxAndUpdate(record.Type(), data);
    if (token != ItemType::None) SetTokens(token, interrupted.tokens, {}, economy::noMark);
  });
  return true;
}

void PastOccurrences::ForgetAll() const {
  Saved().Modify([this](PastOccurrencesUserData& data) { data.occurrences.erase(record.Type().Name()); });
}

void PastOccurrences::Remember(PastOccurrence occurrence) const {
  Saved().Modify([&](PastOccurrencesUserData& data) {
    kit::Remember(data.occurrences[record.Type().Name()], std::move(occurrence), &PastOccurrence::id);
  });
}

std::string PastOccurrences::RecordAsText() const {
  return base::WriteJson(record.Type().description, record.GetBoxed().get());
}

}  // namespace kit
