/*
 * Ties an offer from the catalog to a live activity, so that both start and end together. The
 * config takes a shipped offer and applies overrides from the activity's payload. On start the
 * model registers that offer with parameters that point back to the model, and the schedule uses
 * these to build a scheduler that follows the activity. Completion passes both ways between the
 * two, and destroying the model unregisters the offer. Records travel to and from the server
 * whole.
 */
#include "features/offers/calendar/calendar_offer.h"

#include "base/json_value.h"
#include "engine/core/frames.h"
#include "features/offers/catalog/offer_service.h"
#include "liveops/liveops_type.h"
#include "player_data/api/all_player_data_dto.h"
#include "player_data/sync/each.h"
#include "player_data/sync/server_sections.h"

namespace offers {
namespace {

using base::JsonValue;
using base::UnixTimestamp;
using catalog::OfferStatus;
using liveops::LiveopsStatus;
using player_data::CalendarOfferDataDto;
using player_data::CalendarOfferRecordDto;

struct CalendarOfferParams final : catalog::OfferParams {
  explicit CalendarOfferParams(std::shared_ptr<liveops::ILiveopsModel> model) : Model(std::move(model)) {}
  std::string Activity() const override { return Model->ID(); }

  std::shared_ptr<liveops::ILiveopsModel> Model;
};

class CalendarOfferScheduler final : public catalog::OfferScheduler {
 public:
  explicit CalendarOfferScheduler(liveops::ILiveopsModel& activity) : activity(activity) {}

  // Hands out the activity's own number by reference, so a change made through the offer is a
  // change to the activity.
  int32_t& Mutex() override { return activity.Mutex; }
  base::TimeSpan Countdown() const override { return activity.Countdown(); }
  // The offer does not run out by itself; the model completes it when the activity ends.
  bool IsExpired() const override { return false; }
  UnixTimestamp Expiry(UnixTimestamp now, OfferStatus status) const override {
    // A timeout is dated to the scheduled end, even if it is noticed later. Another status, such
    // as a purchase at noon, is dated to the moment itself.
    return status == OfferStatus::Timeout ? activity.Schedule().till : now;
  }

 private:
  liveops::ILiveopsModel& activity;
};

// In any case of letters. Null unless it is an object.
const JsonValue* ObjectIn(const JsonValue& parent, std::string_view name) {
  // Keys and items run in parallel by index. The first object that matches wins, and a member of
  // that name but of another kind is passed over.
  for (size_t index = 0; index < parent.Keys().size(); ++index) {
    const JsonValue& member = parent.Items()[index];
    if (base::EqualsAnyCase(parent.Keys()[index], name) && member.GetKind() == JsonValue::Kind::Object) return &member;
  }
  return nullptr;
}

template <class Part>
std::shared_ptr<Part> OverrideOf(const std::shared_ptr<Part>& shipped, const JsonValue* json) {
  // Null stands for no override, either because the payload lacks this part or because the shipped
  // offer has none to parse it against.
  return shipped && json ? shipped->Parse(json->ToString()) : nullptr;
}

CalendarOfferRecordDto RecordToDto(const std::shared_ptr<CalendarOfferRecord>& record) {
  return {record->ID(), record->ActivatedTimestamp().Seconds(), record->CompletedTimestamp().Seconds(),
          static_cast<int32_t>(record->Status())};
}

std::shared_ptr<CalendarOfferRecord> RecordFromDto(const CalendarOfferRecordDto& sent) {
  // A missing id becomes empty text, and the status is taken over by its number without a check.
  return std::make_shared<CalendarOfferRecord>(sent.id.value_or(""), UnixTimestamp{sent.activatedTimestamp},
                                               UnixTimestamp{sent.completedTimestamp},
                                               static_cast<LiveopsStatus>(sent.status));
}

std::optional<CalendarOfferDataDto> ToDto(const CalendarOfferData& data) {
  // A section is sent even when there are no records.
  return CalendarOfferDataDto{player_data::Each(data.Records(), RecordToDto)};
}

CalendarOfferData FromDto(const CalendarOfferDataDto& section, CalendarOfferData /*local*/) {
  // The server's records replace the local ones; nothing is merged.
  return CalendarOfferData(player_data::Each(section.records, RecordFromDto));
}

const player_data::ServerSectionOf section(&player_data::AllPlayerDataDto::calendarOfferDataDto, &ToDto, &FromDto);
const liveops::LiveopsTypeOf<CalendarOfferModel, CalendarOfferData> calendarOfferType("CalendarOffer");

}  // namespace

DESCRIBE(CalendarOfferSchedule) {
  type.From<catalog::OfferSchedule>();
}

std::unique_ptr<catalog::OfferScheduler> CalendarOfferSchedule::CreateScheduler(
    const catalog::OfferRecord&, const catalog::OfferParams* params) const {
  // The cast also gives null for null parameters, so both a missing and a wrong kind end in the
  // error below.
  const auto* calendar = dynamic_cast<const CalendarOfferParams*>(params);
  if (!calendar) throw base::InvalidCastError("A CalendarOfferSchedule needs an activity.");
  return std::make_unique<CalendarOfferScheduler>(*calendar->Model);
}

// The offer has no key, since a payload never gives it whole.
DESCRIBE(CalendarOfferConfig) {
  type.From<liveops::LiveopsConfig>().KeysOnly().FIELD(offerConfig);
}

// Called on the shipped config to fill a new one from the payload.
void CalendarOfferConfig::Set(engine::Ref<LiveopsConfig> config, const std::string& payload) {
  LiveopsConfigOf::Set(config, payload);
  const engine::Ref<CalendarOfferConfig> parsed = config.As<CalendarOfferConfig>();
  if (!parsed || !offerConfig) return;
  // The shipped offer is set first, so it remains if the payload has no offer part or cannot be
  // parsed.
  parsed->offerConfig = offerConfig;
  try {
    const JsonValue json = JsonValue::Parse(payload, "Payload");
    const JsonValue* parts = ObjectIn(json, "OfferConfig");
    if (!parts) return;
    parsed->offerConfig =
        offerConfig->CloneWithOverrides(OverrideOf(offerConfig->settings, ObjectIn(*parts, "Settings")),
                                        OverrideOf(offerConfig->balance, ObjectIn(*parts, "Balance")));
  } catch (const base::Error&) {
    framework::Log::Error(std::current_exception());
  }
}

DESCRIBE(CalendarOfferRecord) {
  type.From<liveops::LiveopsRecord>();
}

DESCRIBE(CalendarOfferData) {
  DescribeRecords(type);
}

base::Task<bool> CalendarOfferModel::OnInitialize(base::CancelToken) {
  const auto offer = Config().OfferConfig();
  // An activity without an offer does not start.
  if (!offer) co_return false;
  offerId = offer->id;
  // Listens before registering, so that no completion is missed in between.
  completions = Services::EventBus().Listen<&CalendarOfferModel::OnOfferComplete>(this);
  co_return Services::Offers().Register({offer, std::make_shared<CalendarOfferParams>(shared_from_this())});
}

void CalendarOfferModel::OnOfferComplete(const catalog::OfferCompletedEvent& event) {
  const catalog::OfferModel& offer = *event.Model;
  // The event tells of offers of all kinds, so both the id and the kind of schedule must match.
  if (offer.Type() != offerId || !std::dynamic_pointer_cast<CalendarOfferSchedule>(offer.Config().schedule)) return;
  // The two status types are cast into each other by number, here and in OnComplete, so their
  // values must stay in step.
  CompleteInTheNextFrame(static_cast<LiveopsStatus>(offer.Record().Status())).Forget();
}

// Its end unregisters the offer, which is still telling of its own.
base::Task<> CalendarOfferModel::CompleteInTheNextFrame(LiveopsStatus status) {
  co_await engine::Frames::Next(Token());
  Complete(status);
}

void CalendarOfferModel::OnComplete(LiveopsStatus status) {
  // Carries the activity's end over to the offer, the reverse of OnOfferComplete. If the offer is
  // no longer registered, there is nothing to do.
  if (const auto offer = Services::Offers().TryGetOffer(offerId)) offer->Complete(static_cast<OfferStatus>(status));
}

void CalendarOfferModel::OnDestroy() {
  // Stops listening first, so that unregistering cannot call back into a model that is going away.
  completions.Dispose();
  // The service is looked up leniently because it may be absent by the time the model is
  // destroyed.
  if (auto* service = Services::TryGetService<catalog::OfferService>()) service->Unregister(offerId);
}

}  // namespace offers
