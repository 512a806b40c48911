/*
 * Runs the weekly chase, in which the player wins a set number of levels or rounds while bots
 * advance with the clock. One saved record holds the lasting state of a chase; status and progress
 * are worked out from it, the schedule and the level counters whenever they are asked for. At
 * home, Tick notes a finish, lets WeeklyEvent do its work and then checks the two flows. JoinChase
 * writes a new record, NoteTheFinish stops the bots, and LeaveChase turns a finished chase into an
 * owed prize. Two events from the rounds keep the progress when a week ends.
 */
#include "base/json.h"
#include "base/lists.h"
#include "contracts/features/feature_events.h"
#include "contracts/session/end_game_data.h"
#include "contracts/session/level_events.h"
#include "economy/inventory/transaction_contexts.h"
#include "economy/payments/payments.h"
#include "economy/settings/economy_settings.h"
#include "features/chase/chase.h"
#include "features/chase/chase_bots.h"
#include "features/chase/chase_in_the_game.h"
#include "features/chase/chase_popups.h"
#include "features/chase/chase_records.h"
#include "features/chase/chase_tracking.h"
#include "framework/context/registration.h"
#include "framework/context/starting_service.h"
#include "framework/logging.h"
#include "framework/persistence/save_together.h"
#include "kit/competition/tournament.h"
#include "kit/flows.h"
#include "kit/waits.h"
#include "kit/weekly_event.h"
#include "player_data/saves/player_data_service.h"

namespace chase {
namespace {

using base::TimeSpan;
using levels::LevelProgressionType;
using Record = EpisodeChaseUserData;

void LogPhase(const std::string& phase) {
  framework::Log::Info("Episode Chase begin phase " + phase);
}

kit::StoredTimedEvent::Period PeriodOf(const Record& chase) {
  return {chase.joinedTournamentStartDate.Value().ToUnixSeconds(),
          chase.joinedTournamentEndDate.Value().ToUnixSeconds()};
}

// The bots stand still once the player has finished, wherever the clock is set afterwards.
TimeSpan ProgressedTime(const Record& chase, TimeSpan elapsed) {
  // A chase begun at 10:00 and finished at 12:00 gives two hours for good, however much time has
  // elapsed since.
  if (!chase.playerHasFinishedTournament) return elapsed;
  return chase.playerFinishedTournamentDate.Value() - chase.joinedTournamentStartDate.Value();
}

}  // namespace

class EpisodeChaseService final : public IEpisodeChaseService,
                                  public framework::StartingService,
                                  public kit::WeeklyEvent,
                                  private framework::ServiceWithPersistedData<Record> {
 public:
  EpisodeChaseService(framework::Persisted<Record> data, const EpisodeChaseSettings& settings,
                      const base::ITimeProvider& time)
      : WeeklyEvent(settings.scheduleConfig, time, kit::PastOccurrences(data)),
        ServiceWithPersistedData(data),
        settings(settings),
        progressed(
            time, [data] { return PeriodOf(data.Value()); },
            [data](TimeSpan elapsed) { return ProgressedTime(data.Value(), elapsed); }) {}

  bool FeatureEnabled() const override { return settings.featureEnabled; }
  base::Id EventId() const override { return Schedule().ToId(); }
  base::Id ChaseId() const override { return Data().joinedTournamentId; }
  bool Unlocked() const override;
  bool IsEventAvailable() const override { return Schedule().IsActiveNow() && Unlocked(); }
  EpisodeChaseStatus Status() const override;
  const framework::ITimedEvent& Time() const override { return Schedule(); }
  base::DateTime NextActivation() const override { return Schedule().NextActivation(); }
  base::DateTime NextDeactivation() const override { return Schedule().NextDeactivation(); }

  bool HasJoinedChase() const override { return ChaseId().IsValid() && !PlayerFinishedChase(); }
  bool PlayerFinishedChase() const override;
  CurrentEpisodeChaseData CurrentChase() const override;
  const kit::ITournamentParticipants& Participants() const override { return participants; }
  void JoinChase() override;
  void LeaveChase() override;

  void Tick() override;

 private:
  base::Routine Start() override;

  bool IsUnlocked() const override { return Unlocked(); }
  Participation Stored() const override { return {Data().joinedEventId.Value, Data().joinedEventId.IsValid()}; }
  bool ShouldEndEvent() const override { return HasRunOut() || !HasRoomForAChase(); }
  void StartEvent(int64_t eventId) override;
  void OweThePrizes() override;
  void EndEvent(int64_t rememberedId) override;

  bool HasRoomForAChase() const {
    // Wins use up the levels that are left, so their number is tested only before a chase: with 5
    // to win and 5 left, two wins leave 3, and the event must not lock or end under the running
    // chase.
    return ChaseId().IsValid() || NumLevelsLeftInProgression() >= settings.chaseLevelsCount;
  }
  bool HasLeftItsProgression() const;
  bool IsOfAnotherWeek() const;
  int32_t LevelsWon() const;
  void CountALevel(const session::GameEndEvent& end);
  void CarryIntoTheNextWeek();
  void NoteTheNextWeek();
  void NoteTheFinish();
  bool IsJoinDue() const { return SettingForceJoinEnabled && Status() == EpisodeChaseStatus::ChaseNeverJoined; }
  // An owed prize is due even when no event is available, for it outlives the chase that earned
  // it.
  bool IsPrizeDue() const { return Status() == EpisodeChaseStatus::ChaseWon || economy::FindOwed(owedPrize); }

  const EpisodeChaseSettings& settings;
  kit::BotsTime progressed;
  // The rivals are generated from the saved seed and not saved themselves. Members are initialized
  // in the order of their declaration, so bots and progressed stand before participants, which is
  // built from them.
  kit::GeneratedParticipantsProvider bots{[this] { return GenerateEntries(settings, Data().randomSeed.seed); },
                                          [this] { return Data().randomSeed.seed; }};
  kit::PlayerAndBotParticipants participants{bots, progressed, [this] { return LevelsWon(); }, kit::Offline::ShowBots};
  kit::HomeFlow forcedJoin{"EpisodeChaseStart", [this] { return IsJoinDue(); },
                           [] { return std::make_shared<EpisodeChaseForceJoinFlow>(); }};
  kit::HomeFlow celebration{"EpisodeChaseFinish", [this] { return IsPrizeDue(); },
                            [] { return std::make_shared<EpisodeChaseWonFlow>(); }};
  ChaseInThePlayPopup playPopup;
  framework::CompositeDisposable subscriptions;
};

namespace {

const framework::ServiceGroup services("chase", [](framework::Registration& game) {
  game.Add<IEpisodeChaseService, EpisodeChaseService>(game.Saved<Record>(), Settings::EpisodeChase(),
                                                      game.Get<base::ITimeProvider>());
});

}  // namespace

economy::RankReward IEpisodeChaseService::RewardByRank(int32_t rank) const {
  const auto* row =
      base::FindBy(Settings::Economy().episodeChaseRewardSettings, &economy::TournamentRewardSetting::position, rank);
  return {rank, row ? row->rewards : std::vector<economy::SingleReward>()};
}

base::Routine EpisodeChaseService::Start() {
  co_yield kit::WaitForThePlayer();
  framework::IEventBus& bus = Services::EventBus();
  subscriptions += bus.Listen<&EpisodeChaseService::CountALevel>(this);
  subscriptions += bus.Listen<end_of_content::EndOfContentTournamentRewardedEvent>([this] { CarryIntoTheNextWeek(); });
  subscriptions += bus.Listen<end_of_content::EndOfContentTournamentStartedEvent>([this] { NoteTheNextWeek(); });
}

void EpisodeChaseService::Tick() {
  if (!IsInitialized() || !kit::IsAtHome()) return;
  // The order matters: OweThePrizes compares the date of the finish, so it has to be noted before
  // the event can end. The celebration comes after, to see a prize that has just become owed, and
  // ahead of the offer of a new chase.
  NoteTheFinish();
  WeeklyEvent::Tick();
  celebration.Check();
  forcedJoin.Check();
}

bool EpisodeChaseService::Unlocked() const {
  const bool hasTheLevel = Services::LevelProgression().LevelOrdinal() >= settings.eventAvailableFromLevel;
  // Too few levels left lock the event again even after the required level has been reached; in
  // the rounds there is room once more.
  return settings.featureEnabled && hasTheLevel && HasRoomForAChase();
}

EpisodeChaseStatus EpisodeChaseService::Status() const {
  using enum EpisodeChaseStatus;
  // The first match wins, so a finished chase is reported as won only while its event is available
  // and running. StartEvent clears numChasesStarted, hence ChaseNeverJoined means not yet in this
  // event.
  if (!IsEventAvailable()) return EventNotAvailable;
  if (!IsRunning()) return EventNotJoined;
  if (Time().Remaining() == TimeSpan::Zero()) return EventOver;
  if (PlayerFinishedChase()) return ChaseWon;
  if (HasJoinedChase()) return ChaseOngoing;
  return Data().numChasesStarted != 0 ? ChaseNotJoined : ChaseNeverJoined;
}

void EpisodeChaseService::StartEvent(int64_t eventId) {
  LogPhase("JoinEvent");
  UpdatePersistedData(Record{.joinedEventId = {eventId}});
  TrackChaseEventJoined(Data());
  Services::EventBus().PublishToAll(EpisodeChaseUnlockedEvent{});
  Services::EventBus().PublishToAll(EpisodeChaseJoinedEvent{});
}

// What was finished in time is paid, however late the player comes for it.
void EpisodeChaseService::OweThePrizes() {
  // A finish noted after the end is not paid. An unfinished chase may pass this test, but
  // LeaveChase then does nothing.
  if (Data().playerFinishedTournamentDate.Value() <= Data().joinedTournamentEndDate.Value()) LeaveChase();
}

void EpisodeChaseService::EndEvent(int64_t /*rememberedId*/) {
  LogPhase("FinishEvent");
  // Tracking and IsRunning need the joined event, so the record is cleared after them. Listeners
  // to the stop already find it empty.
  TrackChaseEventFinished(Data());
  // If only the levels have run out, it begins anew with the rounds.
  if (IsRunning()) ForgetThisOne();
  UpdatePersistedData(Record{});
  Services::EventBus().PublishToAll(EpisodeChaseStoppedEvent{});
}

// Between two weeks of rounds there are none to play, but the chase goes on with the next.
bool EpisodeChaseService::HasLeftItsProgression() const {
  const bool isOfLevels = Data().joinedTournamentProgressionType == LevelProgressionType::Main;
  // Equality stands for two cases: a chase of levels when the content has ended, and one of rounds
  // when it has not. PlayerFinishedChase takes both as a finish, so a chase of levels is over with
  // the last level even if fewer wins than required were made.
  return isOfLevels == Services::LevelProgression().HasReachedEndOfContent();
}

// While a wrong date, or one that has been, shows other rounds than those that it counts.
bool EpisodeChaseService::IsOfAnotherWeek() const {
  const int64_t week = Data().weekOfTheRounds;
  return week != 0 && week != WeekOfTheRounds(LevelProgressionType::EndOfContent);
}

int32_t EpisodeChaseService::LevelsWon() const {
  if (!ChaseId().IsValid() || IsOfAnotherWeek()) return 0;
  const int64_t ordinal = LevelDisplayOrdinal(Data().joinedTournamentProgressionType);
  // With a start of 10 and 5 to win, ordinal 13 gives 3 and ordinal 17 gives 5, while one below
  // the start gives 0. The 64 bits keep the subtraction from overflowing when the start is
  // negative.
  return static_cast<int32_t>(
      std::max<int64_t>(std::min<int64_t>(ordinal - Data().startLevelOrdinal, settings.chaseLevelsCount), 0));
}

bool EpisodeChaseService::PlayerFinishedChase() const {
  return ChaseId().IsValid() && (LevelsWon() >= settings.chaseLevelsCount || HasLeftItsProgression());
}

CurrentEpisodeChaseData EpisodeChaseService::CurrentChase() const {
  const int32_t start = Data().startLevelOrdinal;
  return {start, start + settings.chaseLevelsCount - 1, Data().joinedTournamentProgressionType};
}

void EpisodeChaseService::JoinChase() {
  // A won chase passes this test and is settled by LeaveChase below.
  if (HasJoinedChase()) return;
  LogPhase("TournamentStartUp");
  const base::DateTime now = Services::TimeProvider().UtcNow();
  const LevelProgressionType progression = Services::CurrentLevelProgression().ProgressionType();
  // The owed prize, the new record and the emptied standings are saved together, so that they stay
  // in step. LeaveChase must go first, for it ranks the player by the old record and keeps the
  // event id and the count that the new one takes over.
  framework::SaveTogether([&] {
    LeaveChase();
    UpdatePersistedData(Record{.joinedEventId = Data().joinedEventId,
                               .numChasesStarted = Data().numChasesStarted + 1,
                               .joinedTournamentId = {Services::TimeProvider().GetUnixTimeInMilliseconds()},
                               .startLevelOrdinal = LevelDisplayOrdinal(progression),
                               .randomSeed = base::RandomSeed(),
                               .joinedTournamentStartDate = now,
                               .joinedTournamentEndDate = now + Time().Remaining(),
                               .joinedTournamentProgressionType = progression,
                               .weekOfTheRounds = WeekOfTheRounds(progression)});
    // Otherwise the balloons of the new chase would set out from the places last shown in the old
    // one.
    Services::PlayerData().GetPersistedData<EpisodeChasePopupUserData>().Update(EpisodeChasePopupUserData{});
  });
  TrackChaseStarted(Data());
  Services::EventBus().PublishToAll(EpisodeChaseTournamentStartedEvent{});
}

void EpisodeChaseService::LeaveChase() {
  // A running chase cannot be left. A repeated call does nothing either, because the reset below
  // clears the id.
  if (!PlayerFinishedChase()) return;
  const ChaseResult result{PlayerRank(), Data().joinedEventId.Value, ChaseId().Value};
  const auto prize = economy::RewardBundle::CreateItemBundle(economy::ToItemList(RewardByRank(result.rank).rewards));
  const auto context =
      economy::TransactionContext::CreateContext(economy::GameFeature::EpisodeChase, DetailsOf(result));
  economy::Owe({owedPrize, prize, context, base::ToJson(result)}, [&] {
    // The event and the count stay, so a running event goes back to ChaseNotJoined and the join is
    // not forced a second time.
    ModifyData([](Record& data) { data.ResetTournamentData(); });
    Services::EventBus().PublishToAll(EpisodeChaseTournamentFinishedEvent{result.rank});
  });
}

void EpisodeChaseService::CountALevel(const session::GameEndEvent& end) {
  const bool isWon = end.Data->Reason == levels::FinishedGameReasonType::Win;
  // Nothing is added up here, as LevelsWon works from the ordinal. Noting the finish now, and not
  // at the next Tick at home, stops the bots at the moment of the win.
  if (!isWon || !ChaseId().IsValid() || Data().playerHasFinishedTournament) return;
  TrackChaseGameEnd(Data());
  NoteTheFinish();
}

// Its rounds count from 1 again, so the chase began that much earlier.
void EpisodeChaseService::CarryIntoTheNextWeek() {
  const bool isOfLevels = Data().joinedTournamentProgressionType == LevelProgressionType::Main;
  if (!ChaseId().IsValid() || isOfLevels || IsOfAnotherWeek()) return;
  // With a start of 3 and the week ending at round 6, 3 rounds are won. The start drops by 5 to
  // -2, so round 1 of the next week again gives 3. The week of 0 keeps this progress from being
  // rejected until the next week is noted.
  const int32_t roundsWon = LevelDisplayOrdinal(LevelProgressionType::EndOfContent) - 1;
  ModifyData([roundsWon](Record& data) {
    data.startLevelOrdinal -= roundsWon;
    data.weekOfTheRounds = 0;
  });
}

void EpisodeChaseService::NoteTheNextWeek() {
  // Fills in only an unknown week and never replaces one; for a chase of levels it writes 0 again.
  if (!ChaseId().IsValid() || Data().weekOfTheRounds != 0) return;
  ModifyData([](Record& data) { data.weekOfTheRounds = WeekOfTheRounds(data.joinedTournamentProgressionType); });
}

void EpisodeChaseService::NoteTheFinish() {
  // The flag lets this run once per chase, so the date stays that of the first finish however
  // often Tick and CountALevel call it.
  if (Data().playerHasFinishedTournament || !PlayerFinishedChase()) return;
  LogPhase("TournamentFinish");
  ModifyData([](Record& data) {
    data.playerHasFinishedTournament = true;
    data.playerFinishedTournamentDate = Services::TimeProvider().UtcNow();
  });
  TrackChaseFinished(Data());
}

}  // namespace chase
