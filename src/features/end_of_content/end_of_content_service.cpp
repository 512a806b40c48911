/*
 * Runs a weekly tournament for players who have won all the levels. Tick moves it through its
 * phases at home: it waits for a week, starts or resumes one, ends it when its time is over or new
 * levels have come, and lets a reward flow close it. Won games add rounds and crowns to the saved
 * data, from which the period, the bots and the standings are worked out. Weeks that were left are
 * remembered, so that one can be taken up again after a wrong date or new levels.
 */
#include "features/end_of_content/end_of_content_service.h"

#include <cmath>

#include "base/errors.h"
#include "base/json.h"
#include "base/run_reporting.h"
#include "base/type.h"
#include "content/restart_flow.h"
#include "contracts/scenes/ostrel_scene.h"
#include "contracts/session/end_game_data.h"
#include "contracts/session/level_events.h"
#include "economy/inventory/transaction_contexts.h"
#include "economy/payments/payments.h"
#include "features/end_of_content/end_of_content_tracking.h"
#include "features/end_of_content/screens/end_of_content_flows.h"
#include "framework/logging.h"
#include "framework/persistence/save_together.h"
#include "kit/achievements.h"
#include "kit/home/next_level.h"
#include "kit/waits.h"
#include "sdk/host/device_info_service.h"

namespace end_of_content {
namespace {

using levels::FinishedGameReasonType;

void Enqueue(std::string_view priority, std::shared_ptr<framework::ActionFlow> flow) {
  Services::GetService<framework::IActionQueue>().Enqueue(priority, std::move(flow));
}

void LogPhase(const std::string& name) {
  framework::Log::Info("End Of Content begin phase EndOfContentPhase" + name);
}

bool IsAfterAWinOrTheStart(const scenes::SceneChangedEvent& change) {
  if (change.OldScene == scenes::OstrelScene::Boot) return true;
  // The pointer form of any_cast gives null where the change carries something else, and doesn't
  // throw.
  const auto* game = std::any_cast<std::shared_ptr<session::EndGameData>>(&change.Data);
  return game && *game && (*game)->Reason == FinishedGameReasonType::Win;
}

}  // namespace

DESCRIBE(WeekResult) {
  type.FIELD(eventId).FIELD(rank).FIELD(score);
}

// The helpers get functions and not values, so that they follow the saved data when one week
// replaces another. The participants are built from bots and time, so those two must be declared
// before them.
EndOfContentService::EndOfContentService(framework::Persisted<EndOfContentUserData> data,
                                         framework::Persisted<EndOfContentLevelProgressionData> place,
                                         EndOfContentSettings& settings, const base::ITimeProvider& clock)
    : ServiceWithPersistedData(data),
      settings(settings),
      clock(clock),
      past({data, place}),
      time(clock,
           [this] {
             return kit::StoredTimedEvent::Period{Data().endOfContentTournamentStartSecond,
                                                  Data().endOfContentTournamentEndSecond};
           }),
      bots([this] { return GenerateBots(); }, [this] { return Data().randomSeed.seed; }),
      participants(
          bots, time, [this] { return Data().crownsWon; }, kit::Offline::HideBots),
      rewardFlow(
          "EndOfContentReward", [this] { return IsRewardDue(); },
          [this] { return std::make_shared<EndOfContentRewardFlow>(*this); }) {}

base::Routine EndOfContentService::Start() {
  co_yield kit::WaitForThePlayer();
  // Without the feature nothing is listened to and the phase stays Void, which also stops Tick.
  if (!settings.featureEnabled) co_return;
  framework::IEventBus& bus = Services::EventBus();
  subscriptions += bus.Listen<&EndOfContentService::OnSceneChanged>(this);
  subscriptions +=
      bus.Listen<session::GameEndEvent>([this](const session::GameEndEvent& end) { OnGameEnd(*end.Data); });
  // A saved tournament starts as Ongoing even if it ended in the meantime. The first tick at home
  // corrects that.
  Begin(Data().HasTournament() ? Phase::Ongoing : Phase::NotStarted);
}

void EndOfContentService::Tick() {
  if (phase == Phase::Void || !kit::IsAtHome()) return;
  if (phase == Phase::NotStarted) {
    WaitForATournament();
  } else if (IsOfALaterWeek()) {
    PutAside();
  } else {
    // The date may be put right while the prize waits.
    const bool isOver = !time.IsStillToCome() && (time.IsOver() || !HasReachedEndOfContent());
    // Only a change begins a phase, so its events aren't sent with every tick. It also leads back:
    // an Ending tournament whose date is put right is Ongoing again.
    if (isOver != IsEndOfContentEnding()) Begin(isOver ? Phase::Ending : Phase::Ongoing);
  }
  rewardFlow.Check();
}

void EndOfContentService::Begin(Phase next) {
  phase = next;
  LogPhase(phase == Phase::Ongoing ? "Ongoing" : phase == Phase::Ending ? "Ending" : "NotStarted");
  framework::IEventBus& bus = Services::EventBus();
  if (phase == Phase::Ongoing) {
    kit::GooglePlayGamesAchievements::Unlock(kit::Achievement::AStarIsBorn);
    bus.PublishToAll(EndOfContentTournamentOngoingEvent{});
  }
  if (phase == Phase::Ending) bus.PublishToAll(EndOfContentTournamentEndedEvent{});
  bus.PublishToAll(kit::NextLevelChangedEvent{});
}

void EndOfContentService::WaitForATournament() {
  if (Data().HasTournament()) return Begin(Phase::Ongoing);
  if (!HasReachedEndOfContent()) return;
  RollTheSchedule();
  const EndOfContentTournamentConfig& week = settings.tournamentConfig;
  // Taken and cleared in one step, so one closed tournament leads to one question at most.
  const bool mayAskForARestart = std::exchange(checkToRestart, false);
  if (past.MayBeOn(week.id, Id()) && week.Contains(clock.GetUnixTimeInSeconds())) return StartUp();
  if (mayAskForARestart) Enqueue("EndOfContentRestart", std::make_shared<content::OstrelAddressableRestartFlow>());
}

void EndOfContentService::RollTheSchedule() {
  const int64_t now = clock.GetUnixTimeInSeconds();
  EndOfContentTournamentConfig& week = settings.tournamentConfig;
  if (settings.autoRollEnabled && week.MustRoll(now)) week.RollWeeklySchedule(now);
}

// The date is wrong now, or it was when that week began. A clock that goes back by a little leaves it alone, unless
// this week has been ended too early.
bool EndOfContentService::IsOfALaterWeek() {
  if (!time.IsStillToCome()) return false;
  RollTheSchedule();
  const EndOfContentTournamentConfig& week = settings.tournamentConfig;
  // A clock put back to a moment before the player joined, but within the same week, leaves the
  // tournament alone.
  const bool isThisWeeks = week.id == Id() && week.Contains(clock.GetUnixTimeInSeconds());
  return !isThisWeeks && (time.IsFromAWrongDate() || past.MayGoOn(week.id));
}

void EndOfContentService::PutAside() {
  // Both changes go into one save, so that the week isn't left without being remembered. It is put
  // aside first, while Id() still names it.
  framework::SaveTogether([this] {
    past.PutAside(Id());
    ModifyData([](EndOfContentUserData& data) { data.Leave(); });
  });
  Begin(Phase::NotStarted);
}

void EndOfContentService::StartUp() {
  LogPhase("Startup");
  framework::SaveTogether([this] {
    // A week that was put aside or interrupted goes on with its own data. Only otherwise is
    // everything reset.
    if (!past.GoOn(settings.tournamentConfig.id)) BeginNewWeek();
  });
  bots.GenerateParticipants();
  // Set ahead of Begin, so that listeners to the started event already find a tournament.
  phase = Phase::Ongoing;
  Services::EventBus().PublishToAll(EndOfContentTournamentStartedEvent{});
  Begin(Phase::Ongoing);
}

void EndOfContentService::BeginNewWeek() {
  // Read before the data is replaced below. It tells the congratulation that the player has been
  // in a tournament before.
  followsAnotherWeek = Data().hasSeenStartPopup;
  Services::EndOfContentLevelProgression().ResetProgression();
  // Whatever isn't named here starts from its default, such as crowns and won levels. The seen
  // congratulation and the last rank are carried over.
  UpdatePersistedData(EndOfContentUserData{.id = settings.tournamentConfig.id,
                                           .endOfContentTournamentStartSecond = StartSecond(),
                                           .endOfContentTournamentEndSecond = settings.tournamentConfig.till.Seconds(),
                                           .hasSeenLevelsCompletedPopup = Data().hasSeenLevelsCompletedPopup,
                                           .randomSeed = base::RandomSeed(),
                                           .rank = Data().rank});
}

int64_t EndOfContentService::StartSecond() const {
  const base::DateTime today = base::DateTime::FromUnixSeconds(clock.GetUnixTimeInSeconds()).Date();
  const bool isFirstDay = today == settings.tournamentConfig.from.ToDateTime().Date();
  // Who joins on Wednesday at noon gets Wednesday midnight with the head start, so the bots are 12
  // hours ahead. On the first day midnight would lie before the week's own start, so the present
  // moment is taken.
  return settings.botHeadStart && !isFirstDay ? today.ToUnixSeconds() : clock.GetUnixTimeInSeconds();
}

kit::BotEntries EndOfContentService::GenerateBots() const {
  const int32_t count = settings.numberOfTournamentPlayers - 1;
  if (settings.botSettings.empty() && count > 0) throw base::InvalidOperationError("There is no setting for the bots.");
  // From Wednesday midnight to Monday 06:59 are about 5.3 days, which makes 6 days of bots.
  const auto days = static_cast<int32_t>(std::ceil(time.Duration().TotalDays()));
  // The saved seed gives the same bots after each launch.
  base::Random random(Data().randomSeed.seed);
  return kit::GenerateDailyBots(settings.botSettings, count, days, kit::DailyShare::ByTheMinute, random);
}

void EndOfContentService::OnGameEnd(const session::EndGameData& game) {
  // An ending tournament counts the round as well; only its crowns may be 0.
  if (!IsEndOfContent() || game.Reason != FinishedGameReasonType::Win) return;
  ++Data().levelsWon;
  if (game.Crowns() > 0) TakeCrowns(game);
  SavePersistedData();
}

// The books are told the rank from before the win.
void EndOfContentService::TakeCrowns(const session::EndGameData& game) {
  base::RunReporting([&] { TrackCrownsWon(game); });
  Data().crownsWon += game.Crowns();
  // Comes after the crowns are added, so that the saved rank includes this win.
  base::RunReporting([this] { Data().rank = PlayerRank(); });
}

// Offline the player would be alone, and first.
bool EndOfContentService::IsRewardDue() const {
  // A reward still owed counts too: the tournament may be closed already and the game killed
  // before the prize was given.
  return (IsEndOfContentEnding() || economy::FindOwed(owedReward)) &&
         Services::DeviceInfoService().GetHasInternetAccess();
}

void EndOfContentService::CloseTournament() {
  if (!IsEndOfContentEnding()) return;
  // Taken before anything is closed, since id, rank and score are read from the data that the
  // closing changes.
  const WeekResult result{Id(), PlayerRank(), PlayerValue()};
  const auto context =
      economy::TransactionContext::CreateContext(economy::GameFeature::EndOfContent, RewardsPopupDetails(result));
  const economy::RewardBundle prize = WhatIsDueFor(result.rank);
  // This runs together with noting the debt, so that a killed game doesn't leave the week closed
  // and the prize unrecorded, or the other way round.
  const auto close = [&] {
    Services::EventBus().PublishToAll(EndOfContentTournamentRewardedEvent{});
    Data().rank = result.rank;
    if (!prize.Rewards.empty()) Data().paidRank = result.rank;
    RememberTheWeek();
    ModifyData([](EndOfContentUserData& data) {
      data.Leave();
      data.hasSeenLevelsCompletedPopup = false;
    });
    // The end of another may have been hidden by the same wrong date. That is closed next.
    if (const std::optional<int64_t> another = past.OneThatEndedUnseen()) past.GoOn(*another);
  };
  if (prize.Rewards.empty()) {
    framework::SaveTogether(close);
  } else {
    economy::Owe({owedReward, economy::RewardBundle::CreateItemBundle(prize.Rewards), context, base::ToJson(result)},
                 close);
  }
  checkToRestart = true;
  // A tournament is still in the data only if an older one was taken up above. It gets closed in
  // turn, until none is left.
  Begin(Data().HasTournament() ? Phase::Ending : Phase::NotStarted);
  if (IsEndOfContentEnding()) CloseTournament();
}

// An early end may have paid for a place already. Only a better one adds to that.
economy::RewardBundle EndOfContentService::WhatIsDueFor(int32_t rank) const {
  const int32_t paidRank = Data().paidRank;
  // Rank 1 is the best. After a payment for rank 20, rank 1 brings what its reward has beyond that
  // of 20, and rank 20 brings nothing more.
  if (paidRank == 0) return GetRewardByRank(rank);
  if (rank >= paidRank) return {};
  return kit::WhatIsLeftOf(GetRewardByRank(rank), GetRewardByRank(paidRank));
}

void EndOfContentService::RememberTheWeek() {
  if (time.IsOver()) return past.End(Id());
  // New levels have ended it. Whoever wins them all in time is congratulated once more, and goes on with it.
  Data().hasSeenLevelsCompletedPopup = false;
  past.Interrupt(Id(), time.EndSecond());
}

void EndOfContentService::OnSceneChanged(const scenes::SceneChangedEvent& change) {
  // These popups wait for a win or the launch, so a lost game doesn't bring them.
  if (change.NewScene != scenes::OstrelScene::Meta || !IsAfterAWinOrTheStart(change)) return;
  if (HasReachedEndOfContent() && !Data().hasSeenLevelsCompletedPopup) {
    Enqueue("EndOfContentFinish", std::make_shared<EndOfContentFinishFlow>([this] { followsAnotherWeek = false; }));
  }
  if (CanShowStartPopup()) Enqueue("EndOfContentStart", MakeStartFlow());
}

bool EndOfContentService::CanShowEndOfContentCompleted() const {
  if (phase == Phase::Void || !HasReachedEndOfContent()) return false;
  // A running tournament shows the congratulation only if it followed another one. In the other
  // phases it is enough that the player has seen a start.
  return phase == Phase::Ongoing ? followsAnotherWeek : Data().hasSeenStartPopup;
}

void EndOfContentService::MarkLevelsCompletedPopupAsSeen() {
  ModifyData([](EndOfContentUserData& data) { data.hasSeenLevelsCompletedPopup = true; });
}

void EndOfContentService::MarkStartPopupAsSeen() {
  ModifyData([](EndOfContentUserData& data) { data.hasSeenStartPopup = true; });
}

int32_t EndOfContentService::GetWinCrowns(FinishedGameReasonType reason) const {
  // In the Ending phase a win brings none. A round begun in time still finds the Ongoing phase,
  // since Tick waits for home.
  return phase == Phase::Ongoing && reason == FinishedGameReasonType::Win ? EndOfContentSettings::WinCrowns : 0;
}

int32_t EndOfContentService::GetQuitCrowns(FinishedGameReasonType reason) const {
  return phase == Phase::Ongoing && reason != FinishedGameReasonType::Win ? EndOfContentSettings::QuitCrowns : 0;
}

void EndOfContentService::CustomPlayModeInitialization(int32_t round) {
  RollTheSchedule();
  StartUp();
  ModifyData([round](EndOfContentUserData& data) {
    // Round 43 means 42 won levels, as CurrentRound adds one.
    data.levelsWon = round - 1;
    data.hasSeenLevelsCompletedPopup = true;
    data.hasSeenStartPopup = true;
  });
}

void EndOfContentService::CheatAddCrowns(int32_t crowns) {
  ModifyData([crowns](EndOfContentUserData& data) { data.crownsWon += crowns; });
}

void EndOfContentService::CheatEndTournament() {
  ModifyData(
      [this](EndOfContentUserData& data) { data.endOfContentTournamentEndSecond = clock.GetUnixTimeInSeconds() - 1; });
}

void EndOfContentService::CheatResetTournament() {
  past.Forget(Id());
  ModifyData([](EndOfContentUserData& data) {
    data.id = 0;
    data.hasSeenStartPopup = false;
  });
}

}  // namespace end_of_content
