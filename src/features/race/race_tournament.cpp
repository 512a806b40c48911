/*
 * Runs one race at a time from a single saved record. StartRace writes a new record with a seed
 * for the bots, CountALevel moves the streak after each level, and UpdateTournament or FinishIfWon
 * brings the rank up to date and calls Finish. That closes the race, owes the chest to a player in
 * first place, and leaves a result for the home flow to show. The bots' moves are not saved: seed
 * and tier recreate them, so both must stay unchanged while a race goes on.
 */
#include "contracts/features/feature_events.h"
#include "contracts/session/end_game_data.h"
#include "contracts/session/level_events.h"
#include "economy/inventory/transaction_contexts.h"
#include "economy/payments/payments.h"
#include "economy/settings/economy_settings.h"
#include "features/race/race.h"
#include "features/race/race_bots.h"
#include "features/race/race_in_the_game.h"
#include "features/race/race_popups.h"
#include "features/race/race_records.h"
#include "features/race/race_tracking.h"
#include "framework/context/registration.h"
#include "framework/logging.h"
#include "framework/persistence/save_together.h"
#include "kit/flows.h"
#include "kit/waits.h"
#include "player_data/saves/player_data_service.h"

namespace race {
namespace {

using base::TimeSpan;
using Record = EpisodeRaceTournamentUserData;

// The bots' time stops when the first of them has won, while the race's own goes on running out.
class EpisodeRaceTournamentTimedEvent final : public kit::BotsTime {
 public:
  // Both functions read the record anew on each call, so a new race needs no new clock.
  EpisodeRaceTournamentTimedEvent(const base::ITimeProvider& time, framework::Persisted<Record> record)
      : BotsTime(
            time,
            [record] {
              const int64_t start = record.Value().tournamentStartSecond;
              return Period{start, start + record.Value().tournamentLengthSeconds};
            },
            [record](TimeSpan elapsed) {
              // With a first win at second 600, an elapsed 900 counts as 600, and nobody moves
              // past the winner.
              return std::min(elapsed,
                              TimeSpan::FromSeconds(static_cast<double>(record.Value().firstBotWinningSecond)));
            }) {}
};

// A damaged record may name any tier.
const EpisodeRaceTierSettingsData& NearestTier(int32_t tier) {
  // Stands in when the settings have no fitting row. With one player there are no bots.
  static const EpisodeRaceTierSettingsData alone{.tier = 1, .levelsWinStreak = 3, .numPlayers = 1, .botSettings = {}};
  const EpisodeRaceTournamentSettings& settings = Settings::EpisodeRaceTournament();
  // With three tiers, 7 becomes 3 and 0 becomes 1. The lower bound comes last, so with no tiers at
  // all the result is 1, which finds no row and ends in the fallback.
  const auto* row = settings.GetSettingsForTier(std::max(std::min(tier, settings.NumberOfTiers()), 1));
  return row ? *row : alone;
}

}  // namespace

class EpisodeRaceTournament final : public IEpisodeRaceTournament,
                                    public framework::StartingService,
                                    private framework::ServiceWithPersistedData<Record> {
 public:
  EpisodeRaceTournament(framework::Persisted<Record> data, const base::ITimeProvider& now)
      : ServiceWithPersistedData(data), time(now, data) {}

  int64_t Id() const override { return Data().tournamentId; }
  const framework::ITimedEvent& Time() const override { return time; }
  bool IsTournamentStarted() const override { return Data().IsStarted(); }
  const kit::ITournamentParticipants& Participants() const override { return participants; }
  int32_t PlayerValue() const override { return Data().levelsWinStreak; }
  int32_t NumberOfTiers() const override { return Settings::EpisodeRaceTournament().NumberOfTiers(); }
  int32_t NumberOfRacesStarted() const override { return Data().racesStarted; }
  const EpisodeRaceTierSettingsData& TierSettings() const override { return NearestTier(Data().tier); }
  const EpisodeRaceTierSettingsData& NextOrLastTierSettings() const override {
    // NearestTier cuts the number back, so the last tier is followed by itself.
    return NearestTier(TierSettings().tier + 1);
  }

  // Another try at the same tier raises the count, while the next tier begins again at 1.
  void StartTournament() override { StartRace(TierSettings().tier, Data().racesStarted + 1); }
  void StartNextTier() override { StartRace(NextOrLastTierSettings().tier, 1); }
  void StopTournament() override;
  void ResetTier() override;
  void FinishIfWon() override;
  void UpdateTournament() override;

 private:
  base::Routine Start() override;

  void StartRace(int32_t tier, int32_t attempt);
  kit::BotEntries GenerateBots() const;
  void CountALevel(const session::GameEndEvent& end);
  void LogPhase() const { framework::Log::Info("Episode Race begin phase " + Data().tournamentPhase); }
  void UpdateRank();
  bool IsDecided() const;
  void Finish();
  // The flag lives in memory only. After a restart an owed chest still brings the result up, but a
  // lost race no longer does.
  bool HasResultToShow() const { return hasJustFinished || economy::FindOwed(owedChest); }
  std::shared_ptr<framework::ActionFlow> MakeResultFlow();

  // Stays above participants, which is built from both bots and time.
  EpisodeRaceTournamentTimedEvent time;
  kit::GeneratedParticipantsProvider bots{[this] { return GenerateBots(); }, [this] { return Data().randomSeed.seed; }};
  kit::PlayerAndBotParticipants participants{bots, time, [this] { return PlayerValue(); }, kit::Offline::ShowBots};
  kit::TournamentTurn turn{kit::TournamentPlace::Race, *this};
  bool hasJustFinished = false;
  kit::HomeFlow result{"EpisodeRaceFinish", [this] { return HasResultToShow(); }, [this] { return MakeResultFlow(); }};
  RaceInThePlayPopup playPopup;
  RaceInTheLosePopup losePopup;
  framework::CompositeDisposable subscriptions;
};

const framework::ServiceGroup services("race", [](framework::Registration& game) {
  game.Add<IEpisodeRaceTournament, EpisodeRaceTournament>(game.Saved<Record>(), game.Get<base::ITimeProvider>());
});

base::Routine EpisodeRaceTournament::Start() {
  // Levels are not counted until this wait is over.
  co_yield kit::WaitForThePlayer();
  subscriptions += Services::EventBus().Listen<&EpisodeRaceTournament::CountALevel>(this);
}

void EpisodeRaceTournament::StartRace(int32_t tier, int32_t attempt) {
  const int64_t now = Services::TimeProvider().GetUnixTimeInSeconds();
  // The fields left out take their defaults, so the streak begins at 0 and the rank at 1. The
  // start doubles as the id.
  Record race{
      .tournamentId = now,
      .tournamentStartSecond = now,
      .tournamentLengthSeconds = static_cast<int64_t>(Services::EpisodeRaceEvent().Time().Remaining().TotalSeconds()),
      .tournamentPhase = Record::ongoingPhase,
      .tier = tier,
      .racesStarted = attempt,
      .randomSeed = base::RandomSeed()};
  // GenerateBots later repeats this draw from the same seed and tier row. The two must stay alike,
  // or the bots would stop at a second that doesn't match their wins.
  base::Random random(race.randomSeed.seed);
  const EpisodeRaceTierSettingsData& row = NearestTier(tier);
  race.firstBotWinningSecond =
      FirstBotWinningSecond(GenerateEntries(row, random), row.levelsWinStreak, race.tournamentLengthSeconds);
  // One save for both, so a new race never meets the standings of the last one in its popup.
  framework::SaveTogether([&] {
    UpdatePersistedData(race);
    Services::PlayerData().GetPersistedData<EpisodeRacePopupUserData>().Update(EpisodeRacePopupUserData{});
  });
  LogPhase();
  // Must follow the save, since it reads seed and tier from the record. The event comes last, when
  // listeners can already see the new bots.
  bots.GenerateParticipants();
  Services::EventBus().PublishToAll(EpisodeRaceTournamentStartedEvent{this});
}

void EpisodeRaceTournament::StopTournament() {
  // Only the phase changes: tier, rank and streak stay for the result and for the next start.
  ModifyData([](Record& data) { data.tournamentPhase = Record::notStartedPhase; });
  LogPhase();
}

void EpisodeRaceTournament::ResetTier() {
  // The phase is left alone, so this doesn't end a race. The next StartTournament counts as
  // attempt 1.
  ModifyData([](Record& data) {
    data.tier = 1;
    data.racesStarted = 0;
    // The bots last until it changes, and a race that goes on after a wrong date needs its own.
    data.randomSeed = {};
  });
}

kit::BotEntries EpisodeRaceTournament::GenerateBots() const {
  base::Random random(Data().randomSeed.seed);
  return GenerateEntries(TierSettings(), random);
}

void EpisodeRaceTournament::CountALevel(const session::GameEndEvent& end) {
  // A full streak is locked in: at 3 of 3 a later loss is ignored. So is a win once the time is
  // up.
  if (!CanStreakChange(*this)) return;
  const bool isWon = end.Data->Reason == levels::FinishedGameReasonType::Win;
  ModifyData([isWon](Record& data) { data.levelsWinStreak = isWon ? data.levelsWinStreak + 1 : 0; });
  TrackEpisodeRaceGameEnd();
}

void EpisodeRaceTournament::UpdateTournament() {
  // One that comes back after its end, which a wrong date had hidden, has no result to show.
  if (IsTournamentStarted() && !time.IsOver() && Services::EpisodeRaceEvent().IsEventAvailable()) {
    // Comes before Finish, which takes the saved rank to decide about the chest.
    UpdateRank();
    if (IsDecided()) Finish();
  }
  // Runs even when no race is on, because a chest may still be owed from one that has closed.
  result.Check();
}

void EpisodeRaceTournament::FinishIfWon() {
  // Unlike UpdateTournament this doesn't ask for the time or the window, so a streak completed in
  // time wins even after the end.
  if (!IsTournamentStarted() || PlayerValue() < TierSettings().levelsWinStreak) return;
  UpdateRank();
  Finish();
}

void EpisodeRaceTournament::UpdateRank() {
  const EpisodeRacePlayerRankUpdatedEvent change{.OldRank = Data().playerRank, .NewRank = PlayerRank()};
  // An unchanged rank costs neither a save nor an event.
  if (change.OldRank == change.NewRank) return;
  ModifyData([&](Record& data) { data.playerRank = change.NewRank; });
  Services::EventBus().PublishToAll(change);
}

bool EpisodeRaceTournament::IsDecided() const {
  // The highest value comes first, whether it is the player's or a bot's, so either can decide the
  // race.
  const int32_t longestStreak = participants.OrderedByValue().front().value;
  return longestStreak >= TierSettings().levelsWinStreak;
}

void EpisodeRaceTournament::Finish() {
  // Taken down before the race closes, as a listener to the events may already start another.
  const EpisodeRaceTournamentFinishedEvent finish{.PlayerRank = Data().playerRank, .Tier = TierSettings().tier};
  const auto close = [&] {
    StopTournament();
    Services::EventBus().PublishToAll(finish);
  };
  if (finish.PlayerRank == 1) {
    const auto context = economy::TransactionContext::CreateContext(economy::GameFeature::EpisodeRaceTournament, {});
    // Owe gets the closing step to run itself, so that the debt and the end of the race belong
    // together. The race's id goes along with the debt.
    economy::Owe({owedChest, ChestOfTier(finish.Tier), context, std::to_string(Id())}, close);
  } else {
    close();
  }
  // Set after a loss too, which has no chest to bring its popup up.
  hasJustFinished = true;
}

std::shared_ptr<framework::ActionFlow> EpisodeRaceTournament::MakeResultFlow() {
  // Cleared as the flow is made, so the same result isn't offered twice. An unpaid chest keeps
  // asking by itself.
  hasJustFinished = false;
  return std::make_shared<EpisodeRaceResultFlow>();
}

EpisodeRacePopupStatus StatusOf(const IEpisodeRaceTournament& race) {
  using enum EpisodeRacePopupStatus;
  // Has to come first: during a race the rank is only provisional, and a new race starts with
  // everyone level.
  if (race.IsTournamentStarted()) return RaceOngoing;
  if (race.PlayerRank() != 1) return RaceLost;
  return race.TierSettings().tier >= race.NumberOfTiers() ? RaceWonLastTier : RaceWonNotLastTier;
}

bool CanStreakChange(const IEpisodeRaceTournament& race) {
  // The phase may still say ongoing after the time has run out, so both are asked.
  const bool isOn = race.IsTournamentStarted() && race.Time().Remaining() > TimeSpan::Zero();
  return isOn && race.PlayerValue() < race.TierSettings().levelsWinStreak;
}

// Any tier other than 1 and 2 gets the third chest.
economy::ChestType GetChestTypeForTier(int32_t tier) {
  using enum economy::ChestType;
  if (tier == 1) return EpisodeRaceTier1Chest;
  return tier == 2 ? EpisodeRaceTier2Chest : EpisodeRaceTier3Chest;
}

economy::RewardBundle ChestOfTier(int32_t tier) {
  const auto rewards = Settings::Economy().GetEpisodeRaceTournamentReward(tier, 1);
  // Without configured rewards the bundle is empty and carries no chest type.
  return rewards.empty() ? economy::RewardBundle{}
                         : economy::RewardBundle::CreateBundle(GetChestTypeForTier(tier), rewards);
}

}  // namespace race
