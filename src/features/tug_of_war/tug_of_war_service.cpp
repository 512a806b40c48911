/*
 * Leads the player's war from its start through joining and scoring to its end and its prizes, all
 * on one persisted record. UpdateTournament moves it on: it may bring back a war whose end was
 * missed, finishes one that is over, settles the prizes and starts the war of the present days, in
 * that order. The state goes from NotStarted to Started, with joining to Ongoing, then to Finished
 * and back to NotStarted. The bots' scores aren't in the record: they come from its seed and the
 * time that has passed in it.
 */
#include <cmath>

#include "base/json.h"
#include "base/json_text.h"
#include "contracts/devtools/play_mode.h"
#include "contracts/levels/level_progression_service.h"
#include "economy/inventory/transaction_contexts.h"
#include "economy/payments/payments.h"
#include "economy/settings/economy_settings.h"
#include "features/tug_of_war/tug_of_war.h"
#include "features/tug_of_war/tug_of_war_bots.h"
#include "features/tug_of_war/tug_of_war_in_the_game.h"
#include "features/tug_of_war/tug_of_war_popups.h"
#include "features/tug_of_war/tug_of_war_record.h"
#include "framework/context/registration.h"
#include "framework/logging.h"
#include "framework/persistence/persisted.h"
#include "framework/persistence/save_together.h"
#include "kit/flows.h"
#include "kit/past_occurrences.h"
#include "kit/waits.h"
#include "kit/weekly_event.h"
#include "sdk/host/device_info_service.h"
#include "telemetry/generic_tracking.h"

namespace tug_of_war {
namespace {

using economy::ChestType;
using economy::RewardBundle;
using kit::TournamentState;
using Record = TugOfWarUserData;

int64_t SumOf(const kit::Standings& team) {
  int64_t sum = 0;
  for (const kit::TournamentParticipant& member : team) sum += member.value;
  return sum;
}

RewardBundle BundleOf(const std::vector<economy::SingleReward>& rewards, std::optional<ChestType> chest) {
  // Without rewards there is no chest either: the bundle stays a default one, whatever chest was
  // asked for.
  return rewards.empty() ? RewardBundle{} : RewardBundle::CreateBundle(chest, economy::ToItemList(rewards));
}

std::optional<ChestType> ChestOfThePlace(int32_t position) {
  constexpr int32_t lastWithAChest = 3;
  return position <= lastWithAChest ? std::optional(kit::GetChestForPosition(position)) : std::nullopt;
}

RewardBundle PrizeOfThePlace(int32_t position) {
  return BundleOf(Settings::Economy().GetTugOfWarReward(position), ChestOfThePlace(position));
}

// The winners are first, the others second.
RewardBundle PrizeOfTheTeam(int32_t place) {
  return BundleOf(Settings::Economy().GetTugOfWarTeamReward(place), place == 1 ? ChestOfThePlace(1) : std::nullopt);
}

void LogState(TournamentState state) {
  framework::Log::Info("TugOfWar set state " + base::TextOf(state));
}

// Both draws come from the war's own seed, so it must be set before this runs. The first team
// leaves the list before the second draw, so the two differ: once the queen is drawn, jack and
// king remain, and a 1 picks the king.
void ChooseTeams(Record& war) {
  base::Random random(war.randomSeed.seed);
  std::vector teams{TeamType::TeamJack, TeamType::TeamQueen, TeamType::TeamKing};
  war.team = teams[static_cast<size_t>(random.Next(3))];
  std::erase(teams, war.team);
  war.opponentTeam = teams[static_cast<size_t>(random.Next(2))];
}

}  // namespace

// The schedule tells of the days by the clock, the record of the war that is being played. The two
// may name different wars, so Id() must be compared with Data().tournamentId and not taken for it.
class TugOfWarService final : public ITugOfWarService,
                              public framework::StartingService,
                              private framework::ServiceWithPersistedData<Record> {
 public:
  TugOfWarService(framework::Persisted<Record> data, const TugOfWarSettings& settings, const base::ITimeProvider& time)
      : ServiceWithPersistedData(data),
        settings(settings),
        schedule(settings.scheduleConfig, time),
        past(data),
        progressed(time, [data] {
          // The period is the record's, not the schedule's, so the bots of an old war are still
          // measured by its own days once the next ones have begun.
          return kit::StoredTimedEvent::Period{data.Value().tournamentStartSecond, data.Value().tournamentEndSecond};
        }) {}

  int64_t Id() const override { return schedule.Id(); }
  const framework::ITimedEvent& Time() const override { return schedule; }
  bool IsTournamentStarted() const override { return State() != TournamentState::NotStarted; }
  const kit::ITournamentParticipants& Participants() const override { return ownTeam; }
  int32_t PlayerValue() const override { return static_cast<int32_t>(Data().playerScore); }
  void StartTournament() override;
  void StopTournament() override;
  void UpdateTournament() override;

  bool Unlocked() const override {
    return Services::LevelProgression().LevelOrdinal() >= settings.eventAvailableFromLevel;
  }
  bool IsEventAvailable() const override { return schedule.IsActiveNow() && Unlocked() && !IsClosedAlready(); }
  // Being Ongoing isn't enough: with the clock set back to before the war's first day, it takes no
  // points until its days come.
  bool IsBattleOngoing() const override { return State() == TournamentState::Ongoing && !progressed.IsStillToCome(); }
  base::DateTime NextActivation() const override { return schedule.NextActivation(); }
  base::DateTime NextDeactivation() const override { return schedule.NextDeactivation(); }
  // The clamp also keeps a damaged number away from TeamTargetCard, which throws for a team it
  // doesn't have.
  TeamType Team() const override { return std::clamp(Data().team, TeamType::TeamJack, TeamType::TeamKing); }
  WarStanding Standing() const override;
  bool IsPlayerTeamRank(rules::CardRank rank) const override { return rank == settings.TeamTargetCard(Team()); }
  void JoinTournament() override;
  void AddPlayerScore(int32_t points) override;
  bool InfoPopupShownOnce() const override { return Data().infoPopupShownOnce; }
  void SetInfoPopupShownOnce() override {
    // Writes the first time only, so further calls leave the record alone.
    if (!InfoPopupShownOnce()) ModifyData([](Record& data) { data.infoPopupShownOnce = true; });
  }

  // For a developer's preset, at any level.
  void StartInBattle(int32_t playerScore);

 private:
  base::Routine Start() override { co_yield kit::WaitForThePlayer(); }

  TournamentState State() const { return Data().tournamentState; }
  // A clock that is set back by a little doesn't bring a war round again.
  bool IsClosedAlready() const { return !past.MayBeOn(Id(), IsTournamentStarted() ? 0 : Data().tournamentId); }
  // A war that is still to come waits for its days, unless another comes first.
  bool IsInTheWay() const {
    // With war 100 stored, an Id() of 100 needs no second start. An Id() of 200 has to wait if 100
    // has begun and isn't settled yet, but may take over if 100 is still ahead.
    return IsTournamentStarted() && (Id() == Data().tournamentId || !progressed.IsStillToCome());
  }
  int32_t Seed() const { return Data().randomSeed.seed; }
  void SetState(TournamentState state);
  Record NewWar() const;
  void GoOnWithOneThatEndedUnseen();
  bool HasComeAfterALaterOne() const;
  void Finish();
  void OweThePrizes();
  telemetry::Generic Tracked(std::string_view trigger) const {
    return telemetry::Generic::OfTimedEvent("tug_war", trigger, Data().tournamentId);
  }

  // Held by reference, so the settings must outlive the service. The lambdas of the bots read them
  // later too.
  const TugOfWarSettings& settings;
  kit::WeeklySchedule schedule;
  kit::PastOccurrences past;
  kit::BotsTime progressed;
  // Teammates and opponents are the two halves of GenerateTeams on the same seed. The player is
  // added to the first half by ownTeam, which refers to teammates and progressed and so comes
  // after them.
  kit::GeneratedParticipantsProvider teammates{[this] { return GenerateTeams(settings, Seed()).teammates; },
                                               [this] { return Seed(); }};
  kit::GeneratedParticipantsProvider opponents{[this] { return GenerateTeams(settings, Seed()).opponents; },
                                               [this] { return Seed(); }};
  kit::PlayerAndBotParticipants ownTeam{teammates, progressed, [this] { return PlayerValue(); },
                                        kit::Offline::ShowBots};
  kit::TournamentTurn turn{kit::TournamentPlace::TugOfWar, *this};
  kit::HomeFlow results{"TugOfWarFinish", TugOfWarRewardFlow::IsDue,
                        [] { return std::make_shared<TugOfWarRewardFlow>(); }};
  TugOfWarInTheWinPopup winPopup;
  TugOfWarInTheLosePopup losePopup;
};

namespace {

const framework::ServiceGroup services("tug_of_war", [](framework::Registration& game) {
  game.Add<ITugOfWarService, TugOfWarService>(game.Saved<Record>(), Settings::TugOfWarSettings(),
                                              game.Get<base::ITimeProvider>());
});

const devtools::PlayModeStep preset(150, [](const devtools::CustomPlayModeSettings& wanted) {
  if (wanted.tugOfWarPoints >= 1)
    dynamic_cast<TugOfWarService&>(Services::TugOfWar()).StartInBattle(wanted.tugOfWarPoints);
});

}  // namespace

void TugOfWarService::UpdateTournament() {
  // Without internet no war is started, finished or paid from here.
  if (IsInitialized() && Services::DeviceInfoService().GetHasInternetAccess()) {
    if (!IsTournamentStarted()) GoOnWithOneThatEndedUnseen();
    // The schedule naming another id isn't enough. The stored war may just lie ahead of a clock
    // that was set back, and then it must not end.
    const bool isOver = Data().tournamentId != Id() && !progressed.IsStillToCome();
    if (IsTournamentStarted() && State() != TournamentState::Finished && isOver) Finish();
    // The state is read anew, as Finish may also have gone straight to NotStarted. A war that an
    // earlier run left Finished is settled here as well.
    if (State() == TournamentState::Finished) OweThePrizes();
    // Comes last, since a war that isn't settled yet is in the way of the next one.
    StartTournament();
  }
  // Stands outside the condition, so a result that is due is looked for even without internet.
  results.Check();
}

// A wrong date has hidden its end. Only those who had joined are paid then.
void TugOfWarService::GoOnWithOneThatEndedUnseen() {
  const std::optional<int64_t> war = past.OneThatEndedUnseen(Id());
  // GoOn makes the old war the current one again. If it was joined, it stays for UpdateTournament
  // to finish; if not, it's put away at once.
  if (war && past.GoOn(*war) && !IsBattleOngoing()) StopTournament();
}

void TugOfWarService::StartTournament() {
  if (IsInTheWay() || !IsEventAvailable()) return;
  // A started war that gets this far is one still to come, as IsInTheWay has stopped the others.
  // It's kept for its days.
  if (IsTournamentStarted()) past.PutAside(Data().tournamentId);
  // GoOn is tried first, so a war that was put aside keeps its teams, seed and points. A new one
  // is drawn only if there is nothing to go on with.
  if (!past.GoOn(Id())) UpdatePersistedData(NewWar());
  LogState(State());
  Services::EventBus().PublishToAll(TugOfWarStartedEvent{});
}

// If a wrong date has ended it, it goes on. Who has no points yet may join once more.
void TugOfWarService::StopTournament() {
  // Must be set before past.End, as this is the state in which the war may go on later. NotStarted
  // follows only after that.
  Data().tournamentState = Data().playerScore > 0 ? TournamentState::Ongoing : TournamentState::Started;
  past.End(Data().tournamentId);
  SetState(TournamentState::NotStarted);
}

// Replaces the stored war without putting it aside, and does nothing outside the event's days.
void TugOfWarService::StartInBattle(int32_t playerScore) {
  if (!schedule.IsActiveNow()) return;
  Record war = NewWar();
  war.playerScore = playerScore;
  war.tournamentState = TournamentState::Ongoing;
  UpdatePersistedData(war);
}

Record TugOfWarService::NewWar() const {
  // The id doubles as the start second. Elapsed and remaining time add up to the whole length at
  // any moment of the war: half a day gone and one and a half left make 172800 seconds. The paid
  // places stay 0, and OweThePrizes takes a paidTeamPlace of 0 for a war not paid yet.
  Record war{.tournamentId = Id(),
             .tournamentStartSecond = Id(),
             .tournamentEndSecond = Id() + std::llround((schedule.Elapsed() + schedule.Remaining()).TotalSeconds()),
             .randomSeed = base::RandomSeed(),
             .tournamentState = TournamentState::Started,
             .infoPopupShownOnce = InfoPopupShownOnce()};
  ChooseTeams(war);
  return war;
}

void TugOfWarService::SetState(TournamentState state) {
  ModifyData([state](Record& data) { data.tournamentState = state; });
  LogState(state);
}

void TugOfWarService::JoinTournament() {
  // A second call finds the war Ongoing and returns, so one joining is tracked once.
  if (State() != TournamentState::Started) return;
  SetState(TournamentState::Ongoing);
  Services::EventBus().PublishToAll(TugOfWarStartedEvent{});
  Tracked("war_start")
      .With({base::TextOf(schedule.Remaining()), Team(), Data().opponentTeam, ownTeam.Count()})
      .Track(Services::Tracking());
}

void TugOfWarService::AddPlayerScore(int32_t points) {
  // Points won before joining, or after the war is finished, are dropped.
  if (!IsBattleOngoing()) return;
  ModifyData([points](Record& data) { data.playerScore += points; });
  // Taken after the points are added, so the tracked scores and position include them.
  const WarStanding war = Standing();
  Tracked("war_addition")
      .With({base::TextOf(schedule.Remaining()), points, war.teamScore, war.opponentScore, war.position})
      .Track(Services::Tracking());
}

// The team's score includes the player's points, as ownTeam counts the player with the bots. The
// opponents are asked for the time elapsed in the stored war, not in the schedule's.
WarStanding TugOfWarService::Standing() const {
  return {.team = Team(),
          .opponentTeam = Data().opponentTeam,
          .teamScore = SumOf(ownTeam.Gather()),
          .opponentScore = SumOf(opponents.GetParticipantsAtTime(progressed.Elapsed())),
          .playerScore = Data().playerScore,
          .position = PlayerRank()};
}

// For war 100 with a past war 200, this holds once the clock is at 200 or later. At 150 it
// doesn't, since 200 itself is then ahead.
bool TugOfWarService::HasComeAfterALaterOne() const {
  const int64_t now = Services::TimeProvider().GetUnixTimeInSeconds();
  return std::ranges::any_of(
      past.All(), [&](const kit::PastOccurrence& war) { return Data().tournamentId < war.id && war.id <= now; });
}

void TugOfWarService::Finish() {
  // Must be asked before SetState, because a Finished war no longer counts as ongoing.
  const bool wasJoined = IsBattleOngoing();
  // Nobody wins a war that only a wrong date has brought.
  if (!wasJoined && HasComeAfterALaterOne()) return StopTournament();
  SetState(TournamentState::Finished);
  if (wasJoined) {
    const WarStanding war = Standing();
    Tracked("war_end").With({war.teamScore, war.opponentScore, war.position}).Track(Services::Tracking());
  }
  Services::EventBus().PublishToAll(TugOfWarFinishedEvent{});
}

void TugOfWarService::OweThePrizes() {
  // Taken once, so both debts carry the same standing and close notes the very places that were
  // paid.
  const WarStanding war = Standing();
  const std::string details = base::JsonObjectBuilder().Add("war_event_id", Data().tournamentId).ToString();
  const auto debt = [&](const char* kind, RewardBundle prize, const char* award) {
    const auto context = economy::TransactionContext::CreateContext(economy::GameFeature::TugOfWar, award, details);
    return economy::OwedReward{kind, std::move(prize), context, base::ToJson(war)};
  };
  const int32_t teamPlace = war.IsPlayerTeamFirst() ? 1 : 2;
  // If a former end of this war has paid, only the difference is owed: after a 5th place then and
  // a 2nd now, what the 2nd prize has beyond the 5th.
  const RewardBundle ofThePlace =
      kit::WhatIsLeftOf(PrizeOfThePlace(war.position), PrizeOfThePlace(Data().paidPosition));
  const RewardBundle ofTheTeam = kit::WhatIsLeftOf(PrizeOfTheTeam(teamPlace), PrizeOfTheTeam(Data().paidTeamPlace));
  // Handed to the innermost Owe, so the war is closed as the last link, after the place's debt and
  // the team's. The paid places are noted before StopTournament puts the record among the past
  // wars, or a war that goes on would be paid in full again.
  const auto close = [&] {
    Data().paidPosition = war.position;
    Data().paidTeamPlace = teamPlace;
    StopTournament();
  };
  const bool wasPaidBefore = Data().paidTeamPlace > 0;
  // Nothing is left to pay after a former end, so the war is just closed. A first end takes the
  // way below even if its prizes are empty.
  if (wasPaidBefore && ofThePlace.Rewards.empty() && ofTheTeam.Rewards.empty()) return framework::SaveTogether(close);
  // The books know the first award by its leading blank.
  economy::Owe(debt(owedPlacePrize, ofThePlace, " individual_award"),
               [&] { economy::Owe(debt(owedTeamPrize, ofTheTeam, "team_award"), close); });
}

}  // namespace tug_of_war
