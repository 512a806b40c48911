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

class StarTournamentRewardFlow final : public framework::ActionFlow {
  base::Task<> Execute(base::CancelToken token) override {
    for (const economy::OwedReward& owed : economy::AllOwed(owedReward)) {
      const rewards::ShownReward chest = rewards::ClaimAndShow(GameFeature::Tournament, owed);
      co_await chest.Closed().WithCancellation(token);
    }
  }
};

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
  type.FIELD(tournamentState);
}

kit::BotEntries TournamentBotDataSettings::Entries() const {
  if (!predefinedEntries.empty() || botDataFile.empty()) return predefinedEntries;
  return kit::ParseBotData(engine::Assets::Get<engine::TextAsset>(botDataFile)->Text());
}

StarTournament::StarTournament(framework::Persisted<StarTournamentUserData> data,
                               const StarTournamentSettings& settings, const base::ITimeProvider& clock)
    : ServiceWithPersistedData(data),
      settings(settings),
      clock(clock),
      time(clock,
           [this] {
             const int64_t start = Data().tournamentStartSecond;
             return kit::StoredTimedEvent::Period{start, start + Data().tournamentLengthSeconds};
           }),
      bots([&settings] { return settings.botData.Entries(); }, [this] { return Data().randomSeed.seed; }),
      participants(bots, time, StarsOfThePlayer, kit::Offline::HideBots),
      rewardFlow(
          finishPriority, [] { return economy::FindOwed(owedReward).has_value(); },
          [] { return std::make_shared<StarTournamentRewardFlow>(); }) {}

base::Routine StarTournament::Start() {
  co_yield kit::WaitForThePlayer();
  // Also on the way into a level, so that the next win counts.
  sceneChanges = Services::EventBus().Listen<scenes::SceneChangeEvent>([this] { StartTournament(); });
}

economy::RewardBundle StarTournament::GetRewardByRank(int32_t rank) const {
  const auto items = economy::ToItemList(Settings::Economy().GetTournamentReward(rank));
  if (items.empty()) return {};
  return economy::RewardBundle::CreateBundle(player_data::FindChest(settings.chestSettings, rank), items);
}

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
  // It would keep the leagues away until the clock has caught up.
  if (IsTournamentStarted() && time.IsStillToCome()) StopTournament();
  if (!CanStartTournament()) return;
  BeginWithoutStars([this] {
    const int64_t now = clock.GetUnixTimeInSeconds();
    Data() = {.tournamentId = now,
              .tournamentStartSecond = now,
              .tournamentLengthSeconds = settings.tournamentLengthSeconds,
              .randomSeed = base::RandomSeed()};
    SetState(TournamentState::Ongoing);
  });
  Services::EventBus().PublishToAll(WeeklyLeaderboardStartedEvent{TournamentType::WeeklyChallenge});
}

void StarTournament::UpdateTournament() {
  if (!IsTournamentStarted() || !AreTournamentsUnlocked() || !IsOnline()) return;
  if (Data().tournamentState == TournamentState::Finished) return StopTournament();
  if (time.IsOver()) Finish();
}

// The rank that counts is the list's, which may have stood still for a day, as a closed laptop does.
void StarTournament::Finish() {
  Services::LocalLeaderboard().GenerateEntries(0);
  const int32_t rank = Services::LocalLeaderboard().GetPlayerRank();
  const auto prize = Settings::Economy().GetTournamentReward(rank);
  const auto close = [this] {
    SetState(TournamentState::Finished);
    PublishTheResult();
    SetState(TournamentState::NotStarted);
  };
  if (prize.empty()) return framework::SaveTogether(close);
  economy::Owe({owedReward, economy::RewardBundle::CreateBundle(kit::GetChestForPosition(rank), prize),
                economy::TransactionContext::CreateContext(GameFeature::Tournament, {}), std::to_string(rank)},
               close);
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
