/*
 * Runs at most one lesson at a time, stepping its script on update ticks while a flow holds the
 * action queue. An entry drops the booking and the running lesson, takes the first due row or else
 * a contextual reminder, and starts it. A script that ends by itself resolves the completion on
 * which the flow waits, and an exit cancels it. `current` marks the running lesson and may change
 * during a step, since a script can enter or exit lessons itself. Finished marks and counters live
 * in persisted data, which is saved when they change.
 */
#include "tutorials/tutorial_service.h"

#include <fmt/core.h>

#include "contracts/rewards/coin_refill_service.h"
#include "contracts/rewards/periodic_reward_service.h"
#include "contracts/session/level_session.h"
#include "engine_support/scriptor/engine_proxy.h"
#include "framework/flows/action_flow.h"
#include "framework/logging.h"
#include "levels/progression/level_progression_settings.h"
#include "player_data/settings/ftue_settings.h"
#include "player_data/sync/player_data_sync_service.h"
#include "rules/simulator/duvedodoz_simulator.h"
#include "scenes/scene_manager.h"
#include "tutorials/lesson.h"
#include "tutorials/postcard_hints.h"
#include "tutorials/tutorial.h"

namespace tutorials {
namespace {

using framework::Log;

// Stands in the action queue for as long as a lesson runs. The lesson does not wait for its turn.
class TutorialActionFlow final : public framework::ActionFlow {
 public:
  explicit TutorialActionFlow(base::Task<> task) : task(std::move(task)) {}

 private:
  // The flow only waits. The script is stepped by TickCoroutineRunner, so nothing here advances or
  // stops the lesson.
  base::Task<> Execute(base::CancelToken token) override { co_await task.WithCancellation(token); }

  base::Task<> task;
};

}  // namespace

// One run of a lesson. TickCoroutineRunner compares pointers to runs, so the same lesson started
// again counts as a different one.
struct TutorialService::Running {
  explicit Running(std::shared_ptr<Tutorial> lesson) : tutorial(lesson), runner(Tutorial::Run(lesson)) {}

  std::shared_ptr<Tutorial> tutorial;
  engine_support::CoroutineRunner runner;
  // Settled once per run: with a result when the script is done, cancelled when the lesson is
  // taken down.
  base::TaskSource<> completion;
};

TutorialService::TutorialService(framework::Persisted<PlayerTutorialData> data,
                                 std::span<const TutorialDefinition> table)
    : ServiceWithPersistedData(data), definitions(table.begin(), table.end()) {}

TutorialService::~TutorialService() = default;

base::Routine TutorialService::Initialize() {
  // A booking lasts until the next scene change at most, so one that nobody uses can't hold other
  // lessons back for good.
  sceneChanges = Services::EventBus().Listen<scenes::SceneChangedEvent>([this] { bookedTutorialId.reset(); });
  ticks = Services::BelgorProxy().UpdateTicked.Subscribe([this](float) { TickCoroutineRunner(); });
  co_yield engine_support::WaitForService<player_data::PlayerDataSyncService>();
  isInitialized = true;
}

void TutorialService::Dispose() {
  // The subscriptions go first, so that no tick reaches the lesson during its teardown, and with
  // the rows cleared none of them can be started by it.
  sceneChanges.Dispose();
  ticks.Dispose();
  definitions.clear();
  ExitTutorialState();
}

// Reserves the next entry for one id. Booking the same id twice is refused too, and the id isn't
// checked against the table.
bool TutorialService::TryBookTutorial(std::string_view id) {
  const auto refuse = [id](std::string_view reason) {
    Log::Warning(fmt::format("[TutorialService] Cannot book tutorial \"{}\" - {}", id, reason));
    return false;
  };
  if (current) return refuse("another tutorial is already running");
  if (bookedTutorialId) return refuse(fmt::format("tutorial \"{}\" is already booked", *bookedTutorialId));
  bookedTutorialId = id;
  return true;
}

// True means only that no lesson was running. With a booking, or with nothing due, no lesson
// starts and the answer is still true.
bool TutorialService::TryEnterTutorialState() {
  if (current) return false;
  EnterTutorialState();
  return true;
}

void TutorialService::ForceEnterTutorialState(std::string_view id) {
  // Copied first, because the view may point into the lesson that the exit releases.
  const std::string forced(id);
  ExitTutorialState();
  Enter(forced);
}

void TutorialService::Enter(const std::optional<std::string>& forcedTutorialId) {
  // An unforced entry has no id and so never equals a booking. With "A" booked, Enter({}) and a
  // forced "B" return here, and only a forced "A" goes on.
  if (bookedTutorialId && bookedTutorialId != forcedTutorialId) return;
  bookedTutorialId.reset();
  ExitTutorialState();
  // Comes after the old lesson's teardown and before the choice, so that conditions and the new
  // script run after the reset.
  Services::Ftue().ResetFlags();
  const auto tutorial = forcedTutorialId ? FindAndInstantiateTutorial(*forcedTutorialId) : ChooseTutorialToRun();
  if (tutorial) Start(tutorial);
}

// Table order is priority. A finished lesson's condition isn't evaluated, and a row that throws,
// in its condition or while its lesson is made, is logged and passed over.
std::shared_ptr<Tutorial> TutorialService::ChooseTutorialToRun() const {
  for (const TutorialDefinition& row : definitions) {
    // One feature's broken condition must not keep the scene from starting.
    try {
      if (!HasFinishedTutorial(row.TutorialId) && row.ShouldRun()) return row.Instantiate();
    } catch (const std::exception&) {
      Log::Error(std::current_exception());
    }
  }
  return ChooseContextualTutorial();
}

std::shared_ptr<Tutorial> TutorialService::ChooseContextualTutorial() const {
  if (!scenes::OSceneManager::IsInCore()) return nullptr;
  const auto* level = Services::LevelSession().RunningLevel();
  if (!level || !level->Simulator().LevelData().IsUndoAllowed()) return nullptr;
  const player_data::FtueSettings& settings = Settings::Ftue();
  const int32_t ordinal = Services::CurrentLevelProgression().LevelOrdinal();
  // Both ends belong to the range: with bounds of 20 and 30, level 30 still gets the reminder and
  // 31 doesn't.
  if (ordinal < settings.HoldSlotMissTutorialLevelMin || ordinal > settings.HoldSlotMissTutorialLevelMax)
    return nullptr;

  const bool isAlternative = Settings::Get<levels::LevelProgressionSettings>().IsAlternativeProgression();
  const std::string_view id = isAlternative ? undoAndHoldSlotTutorialId : holdSlotMissTutorialId;
  return HasFinishedTutorial(id) ? nullptr : LessonEntry::Find(id)->make(0);
}

// Ignores conditions and finished marks, which is what lets a forced entry repeat a lesson. An
// unknown id gives null, and nothing starts.
std::shared_ptr<Tutorial> TutorialService::FindAndInstantiateTutorial(std::string_view id) const {
  const auto row = std::ranges::find(definitions, id, &TutorialDefinition::TutorialId);
  return row == definitions.end() ? nullptr : row->Instantiate();
}

void TutorialService::Start(std::shared_ptr<Tutorial> tutorial) {
  Log::Info(fmt::format("Tutorial \"{}\" started.", tutorial->TutorialId()));
  // Set before the flow is queued, as the flow needs this run's completion.
  current = std::make_shared<Running>(std::move(tutorial));
  Services::GetService<framework::IActionQueue>().Execute(
      TutorialActionPriority::TutorialPriority, std::make_shared<TutorialActionFlow>(current->completion.GetTask()));
  // The first step is taken at once, so the lesson may already have ended or been replaced when
  // Start returns.
  TickCoroutineRunner();
}

void TutorialService::TickCoroutineRunner() {
  // The step may end the lesson, or put another in its place.
  const std::shared_ptr<Running> running = current;
  if (!running) return;
  running->runner.Tick();
  // If `current` has changed, the step itself left this run and ExitTutorialState has settled its
  // completion. The local pointer keeps the runner alive until Tick returns.
  if (running != current || !running->runner.IsDone()) return;
  // Cleared before the completion is set, so that whatever this wakes finds no lesson running.
  current = nullptr;
  Log::Info(fmt::format("Tutorial \"{}\" finished.", running->tutorial->TutorialId()));
  running->completion.TrySetResult();
}

void TutorialService::ExitTutorialState() {
  // Emptied first, so that another exit from within the teardown returns at once.
  const std::shared_ptr<Running> running = std::exchange(current, nullptr);
  if (!running) return;
  // Acts at the end of the scope, once runner and lesson are down, and also if one of them throws.
  // Otherwise the queue would stay held.
  const base::Subscription freeTheQueue([&running] { running->completion.TrySetCancelled(); });
  running->runner.Dispose();
  running->tutorial->Stop();
}

bool TutorialService::IsScriptedTutorialRunning() const {
  return current && TutorialDefinitions::GetTutorialDefinition(RunningTutorialId());
}

std::string TutorialService::RunningTutorialId() const {
  return current ? current->tutorial->TutorialId() : std::string();
}

// Only narrows the list: rows dropped earlier don't come back, and an empty list drops them all.
// The rows that stay keep their order.
void TutorialService::SetActiveTutorials(const std::vector<std::string>& ids) {
  std::erase_if(definitions, [&ids](const auto& row) { return std::ranges::count(ids, row.TutorialId) == 0; });
}

void TutorialService::SetActiveTutorials(std::span<const TutorialDefinition> table) {
  definitions.assign(table.begin(), table.end());
}

void TutorialService::MarkTutorialAsFinished(std::string_view id) {
  if (Data().MarkAsFinished(id)) SavePersistedData();
}

void TutorialService::UnmarkTutorialAsFinished(std::string_view id) {
  if (Data().UnmarkAsFinished(id)) SavePersistedData();
}

void TutorialService::ResetCompletedTutorials() {
  Data().CompletedTutorials.clear();
  SavePersistedData();
}

void TutorialService::Count(int32_t PlayerTutorialData::* counter) {
  ++(Data().*counter);
  SavePersistedData();
}

// With a maximum of 3, counts 0 to 2 pass and 3 doesn't. The other shown-counts are compared in
// the same way.
bool TutorialService::ShowPostcardTutorial() const {
  return Data().PostcardTutorialShownCount < Settings::Ftue().MaxPostcardTutorialShown;
}

void TutorialService::IncreasePostcardTutorialShownCount() {
  Count(&PlayerTutorialData::PostcardTutorialShownCount);
}

bool TutorialService::ShowOneTaskLeftPostcardTutorial() const {
  return Data().OneTaskLeftPostcardTutorialShownCount < Settings::Ftue().MaxOneTaskLeftPostcardTutorialShown;
}

void TutorialService::IncreaseOneTaskLeftPostcardTutorialShownCount() {
  Count(&PlayerTutorialData::OneTaskLeftPostcardTutorialShownCount);
}

bool TutorialService::ShowUndoTutorial() const {
  return Data().UndoTutorialShownCount < Settings::Ftue().MaxUndoTutorialShown;
}

void TutorialService::IncreaseUndoTutorialShownCount() {
  Count(&PlayerTutorialData::UndoTutorialShownCount);
}

bool TutorialService::ShowMissedHoldSlotTutorial() const {
  return Data().MissedHoldSlotTutorialShownCount < Settings::Ftue().MaxMissedHoldSlotTutorialShown;
}

void TutorialService::IncreaseMissedHoldSlotShownCount() {
  Count(&PlayerTutorialData::MissedHoldSlotTutorialShownCount);
}

bool TutorialService::ShowCoinRewardTutorial() const {
  if (Settings::CoinRefillServiceSettings().featureEnabled) return false;
  return Data().CoinRewardTutorialShownCount < Settings::Ftue().MaxCoinRewardTutorialShown;
}

void TutorialService::IncreaseCoinRewardTutorialShownCount() {
  Count(&PlayerTutorialData::CoinRewardTutorialShownCount);
}

bool TutorialService::CanShowMetaContextualTutorial() const {
  if (TutorialTarget::Find(TutorialTarget::ShopPopup)) return false;
  return IsPostcardHintDue() || (ShowCoinRewardTutorial() && Services::PeriodicReward().IsReady());
}

void TutorialService::SetDisplayedSeasonPassIntro(int64_t seasonId) {
  Data().LastDisplayedSeasonPassId = seasonId;
  SavePersistedData();
}

void TutorialService::SetFreeNewCardsReceived() {
  Data().FreeNewCardsReceived = true;
  SavePersistedData();
}

bool TutorialService::IsWildcardLessonDue() const {
  // The table must keep a row of this name, as the result is dereferenced directly.
  // SetActiveTutorials has no influence on this lookup.
  const TutorialDefinition& row = *TutorialDefinitions::GetTutorialDefinition("Level7CoreWildcardTutorial");
  return !HasFinishedTutorial(row.TutorialId) && row.ShouldRun();
}

}  // namespace tutorials
