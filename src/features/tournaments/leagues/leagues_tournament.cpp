/*
 * Runs the player's week in a league, from its start through counting stars to the result and the
 * move between leagues. The stored data goes from Ongoing to Finished and, once the prize is paid,
 * to NotStarted; the next week can't begin before that. Arrivals at home, star gains and
 * UpdateTournament drive these steps. A week's id is the second of its end, and LastWeeks keeps
 * what was played and paid under it. With that record a week that a wrong date has cut short can
 * be taken up again without a second full prize or a lost league.
 */
#include "features/tournaments/leagues/leagues_tournament.h"

#include <fmt/core.h>

#include "base/lists.h"
#include "base/type.h"
#include "contracts/economy/inventory_service.h"
#include "contracts/levels/level_progression_service.h"
#include "contracts/scenes/ostrel_scene.h"
#include "contracts/session/level_events.h"
#include "economy/inventory/transaction_contexts.h"
#include "economy/settings/economy_settings.h"
#include "engine_support/coroutines/waits.h"
#include "features/tournaments/leagues/league_bots.h"
#include "features/tournaments/leagues/leagues_reward_flow.h"
#include "features/tournaments/local_leaderboard.h"
#include "features/tournaments/star_tournament.h"
#include "framework/calendar/wait.h"
#include "framework/persistence/save_together.h"
#include "kit/last_ones.h"
#include "kit/waits.h"
#include "player_data/remote/settings_service.h"

namespace tournaments {
namespace {

using base::TextOf;
using economy::ChestType;
using framework::Log;
using kit::TournamentState;

void LogInfo(std::string_view message) {
  Log::Info(fmt::format("[LeaguesTournament] {}", message));
}

}  // namespace

DESCRIBE(SerializedBotStanding) {
  type.FIELD(Id).FIELD(Name).FIELD(Score);
}

DESCRIBE(PlayedWeek) {
  type.FIELD(Id).FIELD(League).FIELD(HasEndedInTime).FIELD(RandomSeed).FIELD(Stars).FIELD(PaidRank);
  type.FIELD(EndedAtSecond);
}

DESCRIBE(LeaguesTournamentUserData) {
  type.FIELD(Id).FIELD(StartSecond).FIELD(EndSecond).FIELD(RandomSeed).FIELD(TournamentState).FIELD(League);
  type.FIELD(CurrentPlayerRank).FIELD(CurrentPlayerScore).FIELD(FinalizedElapsedSeconds).FIELD(HasPendingRewards);
  type.FIELD(LastTournamentEndSecond).FIELD(FinalBotStandings).FIELD(LastWeeks);
  type.AfterRead<&LeaguesTournamentUserData::Check>();
}

// Runs after reading. The league is stored as a number, so one outside the tiers is refused before
// it is used to look anything up.
void LeaguesTournamentUserData::Check() {
  if (League < LeagueTier::Bronze || League > LeagueTier::Diamond) {
    throw base::InvalidDataError("There is no such league.");
  }
  // The id is the end of the week, so the stored end can't lie after it.
  if (Id > 0) EndSecond = std::min(EndSecond, Id);
}

// Reads the id, score and seed of the current week, so it must run before these are reset.
void LeaguesTournamentUserData::RememberWeek(bool hasEndedInTime, int32_t paidRank) {
  kit::Remember(LastWeeks,
                {Id, FirstLeague(), hasEndedInTime, RandomSeed, CurrentPlayerScore, paidRank, LastTournamentEndSecond},
                &PlayedWeek::Id);
}

// The league in which the week was first played. Its payment may have moved the player already: if
// rank 1 led from Silver to Gold and the same week ends again, this gives Silver, so the second
// result leads to Gold and not to Platinum.
LeagueTier LeaguesTournamentUserData::FirstLeague() const {
  const PlayedWeek* before = Find(Id);
  return before && before->PaidRank > 0 ? before->League : League;
}

const PlayedWeek* LeaguesTournamentUserData::Find(int64_t week) const {
  return base::FindBy(LastWeeks, &PlayedWeek::Id, week);
}

const PlayedWeek* LeaguesTournamentUserData::FindOneThatEndedUnseen(int64_t now) const {
  const auto hasEndedUnseen = [now](const PlayedWeek& week) {
    // Such a week was broken off with stars but no payment, and its end has passed by now.
    // StartTournament opens it again to give its result.
    return !week.HasEndedInTime && week.PaidRank == 0 && week.Stars > 0 && week.Id <= now;
  };
  const auto found = std::ranges::find_if(LastWeeks, hasEndedUnseen);
  return found == LastWeeks.end() ? nullptr : &*found;
}

// With 10 players and 3 slots each way, ranks 1 to 3 go up, 8 to 10 go down and 4 to 7 stay.
// Promotion is asked first and wins if the slots overlap. Diamond has no way up and Bronze none
// down.
LeagueTier CalculateNewLeagueTier(int32_t rank, LeagueTier tier, const LeaguesTournamentSettings& rules) {
  const auto moved = [tier](int steps) { return static_cast<LeagueTier>(static_cast<int>(tier) + steps); };
  if (tier < LeagueTier::Diamond && rank <= rules.promotionSlots) return moved(1);
  if (tier > LeagueTier::Bronze && rank > rules.playersPerLeague - rules.demotionSlots) return moved(-1);
  return tier;
}

// Ranks from 3 on share the third chest.
ChestType LeagueChestForPosition(int32_t rank) {
  if (rank == 1) return ChestType::LeaderboardFirstPlaceChest;
  return rank == 2 ? ChestType::LeaderboardSecondPlaceChest : ChestType::LeaderboardThirdPlaceChest;
}

// The timer and the bots get functions rather than values, so they read the stored bounds and seed
// when asked and follow a new week. The reward flow must also ask whether the week is over,
// because HasPendingRewards is set from its very start.
LeaguesTournamentService::LeaguesTournamentService(framework::Persisted<LeaguesTournamentUserData> data,
                                                   LeaguesTournamentSettings& settings,
                                                   const base::ITimeProvider& clock)
    : ServiceWithPersistedData(data),
      settings(settings),
      clock(clock),
      time(clock, [this] { return kit::StoredTimedEvent::Period{Data().StartSecond, Data().EndSecond}; }),
      bots([this] { return GenerateBots(); }, [this] { return Data().RandomSeed; }),
      participants(bots, time, StarsOfThePlayer, kit::Offline::HideBots),
      rewardFlow(
          finishPriority, [this] { return HasPendingRewards() && !IsOngoing(); },
          [this] {
            LogInfo(fmt::format("Enqueuing pending rewards flow (rank: {}, league: {})", GetFinalPlayerRank(),
                                TextOf(CurrentLeague())));
            return std::make_shared<LeaguesTournamentRewardFlow>();
          }) {}

base::Routine LeaguesTournamentService::Start() {
  co_yield kit::WaitForThePlayer();
  // The stored week is put right before events can count stars for it.
  InvalidateTournamentIfTimeTraveledBackward();
  framework::IEventBus& bus = Services::EventBus();
  subscriptions += bus.Listen<scenes::SceneChangedEvent>([this](const scenes::SceneChangedEvent& change) {
    if (change.NewScene == scenes::OstrelScene::Meta) return OnArrivalAtHome();
    // Who plays on right after a result wins the first stars of the next week.
    StartNextWeek();
  });
  // A win's stars are counted in the step that books it, so that no kill comes between the two.
  subscriptions +=
      bus.Listen<session::GameEndEvent>([this] { CountStars(economy::BalanceAfterPayments(rules::ItemType::Stars)); });
  const auto onStars = [this](uint32_t balance, int32_t delta, const rules::ItemTransactionContext*) {
    // Spent stars don't lower the score, and stars won outside the week don't count.
    if (delta <= 0 || !IsOngoing() || !IsWithinTournamentPeriod()) return;
    // Takes the whole balance, not the gain. If the end of the game has counted it already,
    // CountStars finds no difference and leaves it.
    CountStars(balance);
    Services::LocalLeaderboard().GenerateEntries(delta);
  };
  subscriptions += Services::Inventory().GetItem(rules::ItemType::Stars)->RealBalanceUpdated.Subscribe(onStars);
}

// The order matters: a week from a wrong date is dropped before it could be finished, and a
// finished one is paid before the next begins.
void LeaguesTournamentService::OnArrivalAtHome() {
  InvalidateTournamentIfTimeTraveledBackward();
  if (IsOngoing() && time.IsOver()) {
    Log::Info("LeaguesTournament: Tournament expired while app was closed, finishing now");
    Finish();
  }
  // Also returns here during a running week, whose rewards are marked from the start. The flow's
  // own condition then holds it back.
  if (HasPendingRewards()) return rewardFlow.Check();
  StartNextWeek();
}

void LeaguesTournamentService::StartNextWeek() {
  // FetchThenStart ends in StartTournament as well, so both ways lead to the same checks.
  if (IsInTransitionCooldown()) return FetchConfigAndStart();
  StartTournament();
}

// A clock that is set back by a little leaves the week alone, unless the one before, whose end is its start, may go
// on.
bool LeaguesTournamentService::IsFromAWrongDate() const {
  if (!IsOngoing() || !time.IsStillToCome()) return false;
  // A week's id is its end, so the one that ended where this one starts has this start as its id.
  const PlayedWeek* before = Data().Find(Data().StartSecond);
  if (!before) return time.IsFromAWrongDate();
  // An hour in the next day has ended it.
  const bool isADayEarlier = clock.GetUnixTimeInSeconds() < before->EndedAtSecond - kit::secondsOfAWrongDay;
  // With a record of the week before, two more cases count: that week didn't end in time, or the
  // clock is now more than the allowed span before the moment it was closed. In both it may go on,
  // so this one has to give way.
  return time.IsFromAWrongDate() || !before->HasEndedInTime || isADayEarlier;
}

void LeaguesTournamentService::InvalidateTournamentIfTimeTraveledBackward() {
  if (!IsFromAWrongDate()) return;
  LogInfo("Tournament invalidated: time-travel backward detected (current time before tournament start)");
  // Remembered first, since the next step wipes the id, stars and seed. The paid rank is passed on
  // so that an earlier payment isn't forgotten.
  Data().RememberWeek(false, PaidRank());
  // Fields not named here fall back to their defaults. The last end stays because the cooldown is
  // measured from it.
  UpdatePersistedData(LeaguesTournamentUserData{.League = CurrentLeague(),
                                                .LastTournamentEndSecond = Data().LastTournamentEndSecond,
                                                .LastWeeks = Data().LastWeeks});
}

bool LeaguesTournamentService::IsOngoing() const {
  return Data().TournamentState == TournamentState::Started || Data().TournamentState == TournamentState::Ongoing;
}

// Both bounds belong to the week.
bool LeaguesTournamentService::IsWithinTournamentPeriod() const {
  const int64_t now = clock.GetUnixTimeInSeconds();
  return Data().StartSecond <= now && now <= Data().EndSecond;
}

// No recorded end means no cooldown. The wait is given a way to store another moment as the end,
// so this question may change the saved data.
bool LeaguesTournamentService::IsInTransitionCooldown() const {
  const base::UnixTimestamp closed{Data().LastTournamentEndSecond};
  const auto length = base::TimeSpan::FromSeconds(settings.transitionCooldownSeconds);
  const auto save = [this](base::DateTime moment) {
    ModifyData([&](LeaguesTournamentUserData& data) { data.LastTournamentEndSecond = moment.ToUnixSeconds(); });
  };
  return closed.Seconds() != 0 && !framework::Wait(closed, length, clock.UtcNow(), save).IsOver();
}

bool LeaguesTournamentService::CanStartTournament() {
  if (!IsFeatureEnabled() || !AreTournamentsUnlocked()) return false;
  // The two tournaments exclude each other.
  if (IsTournamentStarted() || Services::StarTournament().IsTournamentStarted()) return false;
  if (HasPendingRewards()) {
    LogInfo("Cannot start new tournament - pending rewards from previous tournament");
    return false;
  }
  const int64_t now = clock.GetUnixTimeInSeconds();
  // Asking can thus move the schedule on to the current week.
  if (settings.scheduleConfig.MustRoll(now)) settings.RollWeeklySchedule(clock);
  const LeaguesTournamentScheduleConfig& week = settings.scheduleConfig;
  // A week that ended in time keeps its bounds in the data after payment, which stops it from
  // starting again. One that a wrong date ended has them set to zero and may go on.
  if (Data().EndSecond > 0 && Data().EndSecond == week.till.Seconds()) {
    Log::Info("Leagues Tournament: Cannot start - a tournament with this end time already started");
    return false;
  }
  return week.id != Id() && week.Contains(now);
}

void LeaguesTournamentService::StartTournament() {
  if (!CanStartTournament()) return;
  const int64_t length = settings.scheduleConfig.till.Seconds() - settings.scheduleConfig.from.Seconds();
  // An unseen week comes before the current one. It begins with its end already past, so the next
  // check finishes it and its prize can be claimed.
  const PlayedWeek* unpaid = Data().FindOneThatEndedUnseen(clock.GetUnixTimeInSeconds());
  const int64_t id = unpaid ? unpaid->Id : settings.scheduleConfig.till.Seconds();
  // A wrong date has ended or interrupted it. It goes on, and must not cost a league.
  const PlayedWeek* before = Data().Find(id);
  BeginWithStars(before ? before->Stars : 0, [&] {
    // The old values are read before they are overwritten. The same seed gives the bots the same
    // draws when a week goes on. The player begins last, at rank 10 with 9 bots, and the mark for
    // rewards is set now. An unpaid week takes over its stars here, because CountStars ignores a
    // week that is over.
    Data() = {.Id = id,
              .StartSecond = id - length,
              .EndSecond = id,
              .RandomSeed = before ? before->RandomSeed : base::RandomSeed().ToInt(),
              .League = before ? std::max(CurrentLeague(), before->League) : CurrentLeague(),
              .CurrentPlayerRank = settings.BotsPerLeague() + 1,
              .CurrentPlayerScore = unpaid ? unpaid->Stars : 0,
              .HasPendingRewards = true,
              .LastWeeks = Data().LastWeeks};
    SetState(TournamentState::Ongoing);
  });
  // Must follow the new data, as the bots depend on its league, bounds and seed.
  bots.GenerateParticipants();
  LogInfo("Initialized tournament progress");
  // Stars carried over into the week get their score and rank at once. With none, the last place
  // stands.
  CountStars(StarsOfThePlayer());
  Services::EventBus().PublishToAll(WeeklyLeaderboardStartedEvent{TournamentType::WeeklyLeagues});
}

// The balance is the player's total for the week. It is capped, since the score has 32 bits.
void LeaguesTournamentService::CountStars(int64_t balance) {
  if (!IsOngoing() || !IsWithinTournamentPeriod() || balance == Data().CurrentPlayerScore) return;
  const auto score = static_cast<int32_t>(std::min<int64_t>(balance, INT32_MAX));
  Data().CurrentPlayerRank = CalculateRankAgainstBots(score);
  Data().CurrentPlayerScore = score;
  SavePersistedData();
}

void LeaguesTournamentService::UpdateTournament() {
  if (!IsFeatureEnabled() || !AreTournamentsUnlocked() || !IsOnline()) return;
  // The way home drops the week and starts the right one.
  if (IsFromAWrongDate()) return OnArrivalAtHome();
  if (IsOngoing() && time.IsOver()) Finish();
  // A week finished just above is stopped in the same call, as Finish leaves the state Finished.
  if (Data().TournamentState == TournamentState::Finished) StopTournament();
}

void LeaguesTournamentService::Finish() {
  LeaguesTournamentUserData& week = Data();
  // Comes before the rank: from here on the bots are measured at this moment and no longer at the
  // week's full length.
  week.FinalizedElapsedSeconds = static_cast<int64_t>(time.Elapsed().TotalSeconds());
  const int32_t lastRank = std::exchange(week.CurrentPlayerRank, CalculateRankAgainstBots(week.CurrentPlayerScore));
  if (lastRank != week.CurrentPlayerRank) {
    Log::Info(fmt::format("LeaguesTournament: Recalculated final rank from {} to {} (player score: {})", lastRank,
                          week.CurrentPlayerRank, week.CurrentPlayerScore));
  }
  // The moment at which the end was noticed, which may be long after the planned one. The cooldown
  // runs from here.
  week.LastTournamentEndSecond = clock.GetUnixTimeInSeconds();
  // The bots' results are kept, so that the table shown later has the same stars as the result
  // sent now.
  week.FinalBotStandings.clear();
  for (const auto& [id, name, stars] : GetBotFinalParticipants()) week.FinalBotStandings.push_back({id, name, stars});

  WeeklyLeaderboardFinishedEvent result{.TournamentType = TournamentType::WeeklyLeagues,
                                        .TournamentId = week.Id,
                                        .HasPlayerJoinedTournament = true,
                                        .FinalPlayerRank = week.CurrentPlayerRank};
  // Uses the standings stored just above, with the player sorted in among them.
  for (const auto& participant : GetFinalStandings()) result.FinalStarCounts.push_back(participant.value);
  // What listeners store on hearing the result belongs with the new state, so both go into one
  // save.
  framework::SaveTogether([&] {
    SetState(TournamentState::Finished);
    Services::EventBus().PublishToAll(result);
  });
}

void LeaguesTournamentService::SetState(TournamentState state) {
  ModifyData([state](LeaguesTournamentUserData& data) { data.TournamentState = state; });
  LogInfo("Set state " + TextOf(state));
}

// League, length and seed decide the result, so the same three give the same bots again. With no
// configuration there are none, and the player ranks first.
kit::BotEntries LeaguesTournamentService::GenerateBots() const {
  const LeagueConfiguration* league = settings.GetConfigurationForTier(CurrentLeague());
  if (!league) {
    Log::Error("[LeaguesTournament] There are no bots for " + TextOf(CurrentLeague()));
    return {};
  }
  // Without stored bounds the duration is zero, for which no stars could be made, so a full week
  // is taken.
  const base::TimeSpan length = time.Duration() > base::TimeSpan{} ? time.Duration() : base::TimeSpan::FromDays(7);
  LogInfo(fmt::format("Regenerated participants with seed {}, league {}, duration {:.1f} days", Data().RandomSeed,
                      TextOf(CurrentLeague()), length.TotalDays()));
  return GenerateLeagueEntries(*league, length, Data().RandomSeed);
}

kit::Standings LeaguesTournamentService::GetBotFinalParticipants() const {
  const auto closed = static_cast<double>(Data().FinalizedElapsedSeconds);
  // While the week runs no closing time is stored, so the bots are taken with the stars they will
  // have at its end. The rank kept during the week is therefore measured against their final
  // results.
  return bots.GetParticipantsAtTime(closed > 0 ? base::TimeSpan::FromSeconds(closed) : time.Duration());
}

// Bots with equal stars don't count as ahead: against 30, 20 and 20 a player with 20 is second.
int32_t LeaguesTournamentService::CalculateRankAgainstBots(int32_t score) const {
  const auto isAhead = [score](const kit::TournamentParticipant& bot) { return bot.value > score; };
  return 1 + static_cast<int32_t>(std::ranges::count_if(GetBotFinalParticipants(), isAhead));
}

// The server doesn't keep the bots' results, but the seed gives them again.
kit::Standings LeaguesTournamentService::GetFinalStandings() const {
  kit::Standings standings;
  for (const auto& [id, name, score] : Data().FinalBotStandings) standings.push_back({id, name, score});
  if (standings.empty()) standings = GetBotFinalParticipants();
  if (standings.empty()) Log::Warning("[LeaguesTournament] No bot participants found for final standings");
  standings.push_back(participants.CurrentPlayerAsParticipant());
  // The balance may have changed since the end, so the stored score replaces it before sorting.
  standings.back().value = Data().CurrentPlayerScore;
  return kit::OrderedByValue(std::move(standings));
}

economy::RewardBundle LeaguesTournamentService::GetRewardByRank(int32_t rank) const {
  const LeagueRewardSettings* league = settings.GetRewardSettingsForTier(CurrentLeague());
  const economy::TournamentRewardSetting* row = league ? league->TryGetRewardByRank(rank) : nullptr;
  // The league's own row comes first, and the general rewards stand in when there is no row. A row
  // with nothing in it gives an empty bundle, not the general rewards.
  const auto rewards = row ? row->rewards : Settings::Economy().GetTournamentReward(rank);
  if (rewards.empty()) return {};
  return economy::RewardBundle::CreateBundle(LeagueChestForPosition(rank), rewards);
}

// Needs the rank and league of the finished week, so it must be built before ClearPendingRewards.
// In Gold at rank 2 the details read {"league":"gold","placement":2}; the doubled braces are how
// fmt writes single ones.
rules::ItemTransactionContext LeaguesTournamentService::CreateItemTransactionContext() const {
  const std::string league = base::ToLower(TextOf(CurrentLeague()));
  return economy::TransactionContext::For(economy::GameFeature::WeeklyLeagues)
      .FeatureDetails(fmt::format(R"({{"league":"{}","placement":{}}})", league, GetFinalPlayerRank()))
      .Details(fmt::format(R"({{"eventid":{}}})", Id()))
      .Progression(TextOf(Services::LevelProgression().LevelOrdinal()))
      .Build();
}

// Zero if this week hasn't been paid before.
int32_t LeaguesTournamentService::PaidRank() const {
  const PlayedWeek* before = Data().Find(Id());
  return before ? before->PaidRank : 0;
}

// If the week was paid at rank 3 and ends again at rank 2, what the first payment gave is taken
// off the second chest.
economy::RewardBundle LeaguesTournamentService::PendingReward() const {
  return kit::WhatIsLeftOf(GetRewardByRank(GetFinalPlayerRank()), GetRewardByRank(PaidRank()));
}

// A week that has begun twice, or after a later one, takes nobody down: the date was wrong then, or before. One that
// has ended twice takes nobody up twice.
LeagueTier LeaguesTournamentService::NextLeague(int32_t rank) const {
  const LeagueTier next = CalculateNewLeagueTier(rank, Data().FirstLeague(), settings);
  // A record with this id or a later one shows that the week is out of turn. Weeks in their proper
  // order find only smaller ids.
  const bool isOutOfTurn = std::ranges::any_of(Data().LastWeeks, [this](auto& week) { return week.Id >= Id(); });
  return isOutOfTurn ? std::max(next, CurrentLeague()) : next;
}

void LeaguesTournamentService::ClearPendingRewards() {
  // Makes a second call harmless, which the reward flow relies on after an error.
  if (!HasPendingRewards()) return;
  const int32_t rank = GetFinalPlayerRank();
  // Worked out before the week is remembered. Afterwards its own id would be in LastWeeks, each
  // week would seem out of turn and nobody could go down.
  const LeagueTierChangedEvent move{CurrentLeague(), NextLeague(rank), rank};
  const int64_t end = Data().LastTournamentEndSecond;
  // The date may have been put right before the result was seen.
  const bool isEndPast = end < clock.GetUnixTimeInSeconds() + kit::secondsOfAWrongDay;
  const bool hasEndedInTime = time.MayHaveEndedAt(end) && isEndPast;
  ModifyData([&](LeaguesTournamentUserData& data) {
    // Comes before the resets, which would leave it without stars and, after a wrong end, without
    // an id.
    data.RememberWeek(hasEndedInTime, rank);
    // After an end that a wrong date has brought about, that week may go on.
    if (!hasEndedInTime) data.Id = data.StartSecond = data.EndSecond = 0;
    data.TournamentState = TournamentState::NotStarted;
    data.League = move.NewTier;
    data.HasPendingRewards = false;
    data.CurrentPlayerRank = 0;
    data.CurrentPlayerScore = 0;
    data.FinalizedElapsedSeconds = 0;
    data.FinalBotStandings.clear();
  });
  // A player who stays in the league sends no event.
  if (move.NewTier != move.PreviousTier) {
    LogInfo(fmt::format("Player league changed from {} to {} (rank: {})", TextOf(move.PreviousTier),
                        TextOf(move.NewTier), rank));
    Services::EventBus().PublishToAll(move);
  }
  LogInfo("Cleared pending rewards");
  // By default the fetch comes after 90 seconds and so within the cooldown of 120, where it brings
  // a new configuration. After an end in a wrong week there is nothing to wait for.
  const float delay = hasEndedInTime ? static_cast<float>(settings.delayedConfigFetchSeconds) : 0;
  delayedFetch = Services::CoroutineRunner().StartCoroutine(FetchAfterADelay(delay));
}

void LeaguesTournamentService::FetchConfigAndStart() {
  // Arrivals and the delayed fetch can both ask during one cooldown, and a single fetch serves
  // them.
  if (isFetchingConfig) return LogInfo("Config fetch already in progress, skipping duplicate request");
  fetch = Services::CoroutineRunner().StartCoroutine(FetchThenStart());
}

base::Routine LeaguesTournamentService::FetchThenStart() {
  isFetchingConfig = true;
  LogInfo("Fetching remote config during transition cooldown");
  // Shared with the callback, which has its own hold on it and can set it while this routine is
  // suspended.
  const auto isUpdated = std::make_shared<bool>(false);
  const auto noteTheUpdate = [isUpdated] { *isUpdated = true; };
  co_yield Services::SettingsService().TryToOverrideConfigByName(settings.remoteConfigName, "payload", noteTheUpdate);
  isFetchingConfig = false;
  LogInfo(*isUpdated ? "Config updated, starting tournament with fresh config"
                     : "Config fetch failed or unchanged, trying with current config");
  if (*isUpdated) co_yield base::nextFrame;
  // Begins even if the fetch failed. CanStartTournament doesn't ask about the cooldown, so the
  // week needn't wait for its end.
  StartTournament();
}

// For a player who stays at home, or in one long level.
base::Routine LeaguesTournamentService::FetchAfterADelay(float seconds) {
  co_yield engine_support::WaitForTime(seconds);
  // An arrival at home may have started the week in the meantime.
  if (IsTournamentStarted()) co_return;
  if (IsInTransitionCooldown()) LogInfo("Delayed config fetch triggered");
  StartNextWeek();
}

}  // namespace tournaments
