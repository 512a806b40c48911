/*
 * Runs the weekly star competition from its start to its prize. Scene changes call
 * StartTournament, which goes on with an earlier tournament if there is one and otherwise begins a
 * new one. UpdateTournament watches the clock and calls Finish, which fixes the rank, records the
 * prize as owed and closes the tournament. Tick then lets latePrizes check for prizes still owed.
 * The stored tournamentState drives it all, and the leagues competition keeps this one from
 * starting.
 */
#include "features/tournaments/star_tournament.h"

#include "base/lists.h"
#include "base/type.h"
#include "contracts/scenes/ostrel_scene.h"
#include "economy/inventory/transaction_contexts.h"
#include "economy/settings/economy_settings.h"
#include "engine/assets/assets.h"
#include "features/tournaments/leagues/leagues_tournament.h"
#include "features/tournaments/local_leaderboard.h"
#include "framework/persistence/save_together.h"
#include "kit/waits.h"
#include "rewards/popup/claim_and_show.h"

namespace tournaments {
namespace {

using economy::GameFeature;
using framework::Log;
using kit::TournamentState;

// Its details are the rank.
constexpr char owedReward[] = "StarTournament";

economy::RewardBundle ChestOf(int32_t rank) {
  return economy::RewardBundle::CreateBundle(kit::GetChestForPosition(rank),
                                             Settings::Economy().GetTournamentReward(rank));
}

}  // namespace

DESCRIBE(TournamentBotDataSettings) {
  type.FIELD(botDataFile).FIELD(predefinedEntries);
}

DESCRIBE(StarTournamentSettings) {
  type.FIELD(tournamentLengthSeconds).FIELD(botData).FIELD(chestSettings);
}
SETTINGS_SECTION(StarTournamentSettings);

DESCRIBE(StarTournamentUserData) {
  type.FIELD(tournamentId).FIELD(tournamentStartSecond).FIELD(tournamentLengthSeconds).FIELD(randomSeed);
  type.FIELD(tournamentState).FIELD(paidRank).FIELD(stars);
}

kit::BotEntries TournamentBotDataSettings::Entries() const {
  // Predefined entries win over the file. With neither, the empty list is returned and no asset is
  // loaded. The file is parsed anew on each call.
  if (!predefinedEntries.empty() || botDataFile.empty()) return predefinedEntries;
  return kit::ParseBotData(engine::Assets::Get<engine::TextAsset>(botDataFile)->Text());
}

StarTournament::StarTournament(framework::Persisted<StarTournamentUserData> data,
                               const StarTournamentSettings& settings, const base::ITimeProvider& clock)
    : ServiceWithPersistedData(data),
      settings(settings),
      clock(clock),
      past(data),
      time(clock,
           [this] {
             // Uses the stored length and not the one in the settings, so a changed setting leaves
             // a running tournament's end alone. A start of 1000 and a length of 600 end it at
             // 1600.
             const int64_t start = Data().tournamentStartSecond;
             return kit::StoredTimedEvent::Period{start, start + Data().tournamentLengthSeconds};
           }),
      bots([&settings] { return settings.botData.Entries(); }, [this] { return Data().randomSeed.seed; }),
      participants(bots, time, StarsOfThePlayer, kit::Offline::HideBots),
      latePrizes(
          owedReward,
          [](const economy::OwedReward& chest) { return rewards::ClaimAndShow(GameFeature::Tournament, chest); },
          finishPriority) {}

base::Routine StarTournament::Start() {
  // Listening begins only once the wait for the player is over, so no scene change before that can
  // start a tournament.
  co_yield kit::WaitForThePlayer();
  // Also on the way into a level, so that the next win counts.
  sceneChanges = Services::EventBus().Listen<scenes::SceneChangeEvent>([this] { StartTournament(); });
}

economy::RewardBundle StarTournament::GetRewardByRank(int32_t rank) const {
  const auto items = economy::ToItemList(Settings::Economy().GetTournamentReward(rank));
  // Checked before the chest is looked up, so a rank without items gives an empty bundle and not
  // an empty chest.
  if (items.empty()) return {};
  return economy::RewardBundle::CreateBundle(player_data::FindChest(settings.chestSettings, rank), items);
}

// The leagues block a start in three ways: while their feature is on, during their cooldown, and
// while one of their tournaments still runs after the feature went off.
bool StarTournament::CanStartTournament() const {
  const LeaguesTournamentService& leagues = Services::LeaguesTournament();
  if (leagues.IsFeatureEnabled()) return false;
  if (leagues.IsInTransitionCooldown()) {
    Log::Info("StarTournament: Blocked by WeeklyLeagues transition cooldown");
    return false;
  }
  return AreTournamentsUnlocked() && !IsTournamentStarted() && !leagues.IsTournamentStarted();
}

void StarTournament::StartTournament() {
  // It would keep the leagues away until the clock has caught up, or one that a wrong date has ended.
  const bool isInTheWay = time.IsFromAWrongDate() || (time.IsStillToCome() && OneToGoOnWith());
  if (IsTournamentStarted() && isInTheWay) {
    // The stars are stored before the tournament is put aside, because GoOnWith later begins from
    // the stored number. Without any stars there is nothing worth going back to, so it is dropped.
    Data().stars = StarsOfThePlayer();
    if (Data().stars > 0) past.PutAside(Id());
    StopTournament();
  }
  // Scene changes come often, and this makes them harmless while a tournament runs.
  if (!CanStartTournament()) return;
  const std::optional<int64_t> earlier = OneToGoOnWith();
  earlier ? GoOnWith(*earlier) : BeginAnew();
  Services::EventBus().PublishToAll(WeeklyLeaderboardStartedEvent{TournamentType::WeeklyChallenge});
}

void StarTournament::BeginAnew() {
  BeginWithStars(0, [this] {
    const int64_t now = clock.GetUnixTimeInSeconds();
    // The start second doubles as the id, which OneToGoOnWith relies on. Fields not named here
    // fall back to their defaults, so paidRank and stars return to 0.
    Data() = {.tournamentId = now,
              .tournamentStartSecond = now,
              .tournamentLengthSeconds = settings.tournamentLengthSeconds,
              .randomSeed = base::RandomSeed()};
    SetState(TournamentState::Ongoing);
  });
}

std::optional<int64_t> StarTournament::OneToGoOnWith() const {
  const int64_t now = clock.GetUnixTimeInSeconds();
  for (const kit::PastOccurrence& one : past.All()) {
    // The id is the start, and the end is exclusive. With an id of 1000 and a length of 600, it is
    // on from 1000 to 1599 and over at 1600.
    const bool isOn = one.id <= now && now < one.id + settings.tournamentLengthSeconds;
    if (isOn && past.MayGoOn(one.id)) return one.id;
  }
  return past.OneThatEndedUnseen();
}

void StarTournament::GoOnWith(int64_t start) {
  framework::SaveTogether([&] {
    // Has to come before the next line, which reads the stars from the stored data. Both changes
    // are saved together, so that neither is kept without the other.
    past.GoOn(start);
    BeginWithStars(Data().stars, [this] { SetState(TournamentState::Ongoing); });
  });
}

void StarTournament::UpdateTournament() {
  if (!AreTournamentsUnlocked() || !IsOnline()) return;
  // A stored Finished state has already been through the closing steps in Finish. It still counts
  // as started, so without this line the next one could finish it again.
  if (Data().tournamentState == TournamentState::Finished) StopTournament();
  if (IsTournamentStarted() && time.IsOver()) Finish();
  // Only an earlier tournament is picked up here. A brand-new one waits for a call to
  // StartTournament, such as the one on a scene change.
  if (!IsTournamentStarted() && OneToGoOnWith()) StartTournament();
}

// The rank that counts is the list's, which may have stood still for a day, as a closed laptop does.
void StarTournament::Finish() {
  Services::LocalLeaderboard().GenerateEntries(0);
  const int32_t rank = Services::LocalLeaderboard().GetPlayerRank();
  // A tournament that goes on may have paid before. If it paid for rank 3 and now ends at rank 1,
  // only what the better chest adds is owed.
  const economy::RewardBundle prize = kit::WhatIsLeftOf(ChestOf(rank), ChestOf(Data().paidRank));
  // The order matters: rank and stars are stored before past.End, and the result is published
  // while the state is still Finished, before the tournament counts as not started.
  const auto close = [this, rank] {
    Data().paidRank = rank;
    Data().stars = StarsOfThePlayer();
    past.End(Id());
    SetState(TournamentState::Finished);
    PublishTheResult();
    SetState(TournamentState::NotStarted);
  };
  // With nothing left to pay, closing is all there is to save. Otherwise close is handed to Owe
  // along with the prize.
  if (prize.Rewards.empty()) return framework::SaveTogether(close);
  const auto context = economy::TransactionContext::CreateContext(GameFeature::Tournament, {});
  economy::Owe({owedReward, prize, context, std::to_string(rank)}, close);
}

void StarTournament::PublishTheResult() const {
  WeeklyLeaderboardFinishedEvent result{.TournamentType = TournamentType::WeeklyChallenge,
                                        .TournamentId = Id(),
                                        .HasPlayerJoinedTournament = true,
                                        .FinalPlayerRank = PlayerRank()};
  for (const auto& participant : participants.OrderedByValue()) result.FinalStarCounts.push_back(participant.value);
  Services::EventBus().PublishToAll(result);
}

void StarTournament::SetState(TournamentState state) {
  ModifyData([state](StarTournamentUserData& data) { data.tournamentState = state; });
  Log::Info("Star Tournament set state " + base::TextOf(state));
}

}  // namespace tournaments
