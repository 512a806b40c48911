/*
 * Runs the level scene from its opening to the switch away from it. Initialize opens the level,
 * has it dealt, hands the logic to the views and announces the start; from then on the logic
 * reports each end through OnGameFinished. A win is booked once, in OnLateUpdate or
 * OnGameFinished, and celebrated when it is reported. Quit and retry ask the player first, then
 * book the abandoned level and leave. The logic's TryEnd lets a single ending through, while win
 * and isLeaving record what has already been done.
 */
#include "session/core_scene_root.h"

#include "board/mat/mat_cursor_controller.h"
#include "board/scenery/background_mat_controller.h"
#include "contracts/audio/audio_events.h"
#include "contracts/session/control_events.h"
#include "contracts/session/level_events.h"
#include "contracts/tutorials/tutorial_service.h"
#include "economy/inventory/cache_service.h"
#include "economy/recovery/bankruptcy_service.h"
#include "engine/animation/tween.h"
#include "engine/canvas/canvas.h"
#include "engine/core/frames.h"
#include "engine/core/registry.h"
#include "engine/platform/app.h"
#include "engine_support/highlights/lesson_behind.h"
#include "framework/persistence/save_together.h"
#include "levels/data/level_data.h"
#include "rewards/lose/lose_popup_controller.h"
#include "rewards/play/entry_payment.h"
#include "rewards/play/play_popup_controller.h"
#include "rules/simulator/duvedodoz_simulator.h"
#include "scenes/connecting_screen_controller.h"
#include "session/duvedodoz_logic.h"
#include "session/duvedodoz_logic_controller.h"
#include "session/level_feature.h"
#include "session/level_outcome.h"
#include "session/reward_flow.h"
#include "telemetry/gui_tracking.h"
#include "ui/header/collection_points.h"
#include "ui/popups/unasked.h"

namespace session {
namespace {

namespace AudioEvents = audio::AudioEvents;
using engine::Ref;
using engine::Which;
using scenes::ConnectingScreenController;
using scenes::OSceneManager;

void TellFeaturesOfTheEnd(const EndGameData& data) {
  LevelFeature::TellEach([&data](LevelFeature& feature) { feature.OnGameFinished(data); });
}

// In one step: what features make of the end, and the coins that the player keeps.
void BookTheAbandonedLevel(const std::shared_ptr<EndGameData>& data) {
  framework::SaveTogether([&data] {
    Services::EventBus().PublishToAll(GameEndTrackingEvent{data});
    Services::EventBus().PublishToAll(GameEndEvent{data});
    KeepCoinsOfAbandonedLevel(*data);
  });
}

base::Routine KillTweensAndSwitchScene(std::function<void()> load) {
  // In the next frame the callback that asked for the switch has returned. Tweens are killed
  // before the load, so that none goes on working on objects of the old scene.
  co_yield base::nextFrame;
  engine::Tweens::KillAll();
  load();
}

}  // namespace

DESCRIBE(CoreSceneRoot) {
  type.FIELD(duvedodozLogicController).FIELD(screenCanvas);
}
COMPONENT(CoreSceneRoot);

// The new root reads the level itself: if the file is broken, the scene manager knows the way home.
OSceneManager::Loading CoreSceneRoot::OpenCoreSceneAndPlayNextLevel(Options options) {
  // The null level makes OpenLevel take the one that the current progression points to.
  return OSceneManager::LoadCoreAsync(
      std::make_shared<CoreSceneLevelData>(CoreSceneLevelData{nullptr, std::move(options)}));
}

// Three cases give null: no scene manager is registered, the current root is of another type, or
// the controller holds no logic yet.
DuvedodozLogic* CoreSceneRoot::TryGetDuvedodozLogic() {
  if (!Services::TryGetService<OSceneManager>()) return nullptr;
  const Ref<CoreSceneRoot> root = OSceneManager::GetCurrentSceneRoot().As<CoreSceneRoot>();
  return root ? root->duvedodozLogicController->Logic() : nullptr;
}

Ref<engine::Canvas> CoreSceneRoot::ScreenCanvas() const {
  return screenCanvas;
}

Ref<ui::HeaderController> CoreSceneRoot::Header() const {
  return screenCanvas->Owner().FirstBelow<ui::HeaderController>(Which::All);
}

Ref<ui::CollectionPointController> CoreSceneRoot::CollectionPoint() const {
  return screenCanvas->Owner().FirstBelow<ui::CollectionPointController>(Which::All);
}

board::MatController& CoreSceneRoot::Mat() const {
  return duvedodozLogicController->Mat();
}

// For use after the deal. The window, popup and late update handlers may run before it, so they
// read the controller's pointer and test it.
DuvedodozLogic& CoreSceneRoot::Logic() const {
  return *duvedodozLogicController->Logic();
}

std::vector<Ref<ILevelView>> CoreSceneRoot::Views() const {
  return Owner().Below<ILevelView>(Which::All);
}

void CoreSceneRoot::OnCreated() {
  framework::IEventBus& bus = Services::EventBus();
  Own(bus.Listen<rules::SimulatorStartedEvent>([] { Services::Tutorials().EnterTutorialState(); }));
  Own(bus.Listen<LiveSolverStartedEvent>([this] { isLiveSolverPresent = true; }));
  Own(engine::App::WindowClosing.Subscribe([this](bool& isHeldOpen) { OnWindowClosing(isHeldOpen); }));
  Own(ui::PopupManager::Instance().Opened.Subscribe([this](engine::SceneObject& popup) { OnPopupOpened(popup); }));
  // Takes the flag of the latest state change, whatever the new state is; OnLateUpdate passes it
  // on with the win.
  Own(bus.Listen<rules::SimulatorStateChangedEvent>(
      [this](const rules::SimulatorStateChangedEvent& event) { isWinCheated = event.CausedByCheat; }));
}

// Whatever opens lies in front of the level's lesson. The play popup of a retry may have a lesson of its own.
void CoreSceneRoot::OnPopupOpened(engine::SceneObject& popup) const {
  const DuvedodozLogic* logic = duvedodozLogicController->Logic();
  if (!logic || !logic->HasEnded()) engine_support::HideTheLessonBehind(popup);
}

// The win counts in the frame of the winning move, even if the board is still showing what led to it.
void CoreSceneRoot::OnLateUpdate(float /*seconds*/) {
  DuvedodozLogic* logic = duvedodozLogicController->Logic();
  // Data in win means that the win is booked already, which keeps this to one run. With OnGameExit
  // set, whoever opened the level handles its end, and nothing is booked here.
  if (!logic || !logic->IsWon() || win.data || startupData->OnGameExit) return;
  // The mat may still hold back the state change that brought the win, so the listener in
  // OnCreated has not seen its cheat flag. It is read from the held events instead; if there are
  // several changes, the last one counts.
  const std::vector<framework::AnyEvent> heldBack = Mat().Stalling().HeldEvents();
  for (const framework::AnyEvent& event : heldBack) {
    if (const auto* change = event.As<rules::SimulatorStateChangedEvent>()) isWinCheated = change->CausedByCheat;
  }
  // Goes out before Book, so that whatever listeners still count from the held events comes before
  // the booking.
  Services::EventBus().PublishToAll(LastCallToCountEvent{heldBack});
  // WinData keeps what it builds here, so the later report of the win carries the same object and
  // the same cheat flag.
  Book(logic->WinData(isWinCheated));
}

base::Task<> CoreSceneRoot::Initialize(std::shared_ptr<CoreSceneLevelData> data, scenes::OstrelScene /*oldScene*/) {
  // The options are required, but the level is not: OpenLevel fills it in.
  if (!data || !data->StartingGameOptions) throw base::ArgumentNullError("startupData");
  startupData = std::move(data);
  try {
    co_await OpenLevel();
  } catch (const base::CancelledError&) {
    throw;
  } catch (...) {
    // Whatever else goes wrong while opening gives the entry back; the rethrow leaves the error
    // itself to the caller.
    rewards::RefundTheEntry();
    throw;
  }
  // Reached after a successful opening only, so a failed one does not uncover a half-built level.
  ConnectingScreenController::Instance()->AllowToHide();
  AudioEvents::CoreSceneLoadedEvent.Trigger();
  telemetry::TrackCoreGuiShown(Services::Tracking(), telemetry::GuiPlace::CoreScreen);
}

base::Task<> CoreSceneRoot::OpenLevel() {
  if (!startupData->LevelData) startupData->LevelData = Services::CurrentLevelProgression().LevelData();
  // A replay, or a level that was left for one, has never paid its purse out.
  Services::Cache().ClearCaches();
  if (const auto header = Header()) header->Init(Context());
  // Comes before the deal, which in turn asks the features whether a card pack is offered.
  LevelFeature::TellEach([this](LevelFeature& feature) { feature.OnLevelOpening(*startupData); });

  co_await StartGameFromLevelData();
}

base::Task<> CoreSceneRoot::StartGameFromLevelData() {
  const Options options = startupData->StartingGameOptions;
  // Must precede StartGame, because the logic reads the options from the level when it deals and
  // dereferences them unchecked.
  startupData->LevelData->StartingGameOptions = options;
  // An AsLevelOrdinal of 0 means that none was given. Ordinal 5 becomes index 4 and goes to
  // StartGame as 5 again; with 0, a progression index of 7 is played as ordinal 8.
  const int32_t levelIndex =
      options->AsLevelOrdinal != 0 ? options->AsLevelOrdinal - 1 : Services::LevelProgression().LevelIndex();
  SetBackgroundMat();
  co_await engine::Frames::Next(Life());

  DuvedodozLogic& logic =
      duvedodozLogicController->StartGame(startupData->LevelData, levelIndex + 1, options->GameRoundId());
  // The logic drops requests to end while no handler is set, so this is the point from which the
  // level can finish.
  logic.OnGameFinished = [this](const Outcome& data) { OnGameFinished(data); };
  for (const Ref<ILevelView>& view : Views()) view->OnLevelSetUp(logic);
  // The solver must have announced itself by now: the flag is set by LiveSolverStartedEvent and is
  // looked at just this once.
  if (isLiveSolverPresent && options->ShowSolverHint) {
    Services::EventBus().Publish(LiveSolverActivateEvent{});
  }
  AnnounceStart(levelIndex);
}

void CoreSceneRoot::SetBackgroundMat() const {
  // The service is optional; without it the mat is that of ordinary content.
  const auto* mode = Services::TryGetService<levels::IEndOfContentMode>();
  Mat().Find<board::BackgroundMatController>()->SetMatType(mode && mode->IsEndOfContent(), startupData->LevelData->Type,
                                                           Services::LevelProgression().UserFacingLevelDifficulty());
}

void CoreSceneRoot::AnnounceStart(int32_t levelIndex) const {
  // The entry is kept only now, with the level dealt and the views set up. A failure before this
  // point leads to the refund in Initialize.
  rewards::KeepTheEntry();
  const levels::StartingGameOptions& options = *startupData->StartingGameOptions;
  const rules::DuvedodozSimulator& simulator = Logic().Simulator();
  Services::EventBus().PublishToAll(
      GameStartEvent{.LevelID = Logic().LevelData().LevelId(),
                     .LevelIndex = levelIndex,
                     .Seed = simulator.LevelData().Seed,
                     .GameRoundId = Logic().GameRoundId(),
                     .Admittance = options.Admittance,
                     .CardsInStockPile = simulator.StockPile().Count(),
                     .CardsInTableau = simulator.Tableau().Count(),
                     .PregameBoosters = simulator.LevelData().BoosterOptions.PreGameBoosters,
                     .IsRetry = options.IsRetry,
                     .Multiplier = options.Multiplier});
}

void CoreSceneRoot::OnGameFinished(const Outcome& data) {
  // Whoever set OnGameExit takes over the end: no question, booking or celebration here. TryEnd
  // keeps the callback from running twice.
  if (startupData->OnGameExit) {
    if (Logic().TryEnd(data->Reason)) startupData->OnGameExit();
    return;
  }
  // The level is not ended yet. TryEnd waits for the player's answer, and each reason other than
  // Retry is handled as a quit.
  if (data->Reason != FinishedGameReasonType::Win) {
    const bool isRetry = data->Reason == FinishedGameReasonType::Retry;
    AskBeforeGivingUp(data, isRetry ? &CoreSceneRoot::Retry : &CoreSceneRoot::Quit);
    return;
  }
  // OnLateUpdate may have booked the win already; booking again would tell the features and pay
  // out twice.
  if (!win.data) Book(data);
  if (Logic().TryEnd(data->Reason)) Celebrate();
}

// The level goes on behind the question, and may be won before the answer comes.
Ref<rewards::LosePopupController> CoreSceneRoot::AskBeforeGivingUp(const Outcome& data,
                                                                   void (CoreSceneRoot::*giveUp)(const Outcome&)) {
  // Runs with each question, not with the answer. A feature can therefore hear of several ends in
  // one play: a quit that the player took back, and later the win.
  TellFeaturesOfTheEnd(*data);
  return rewards::LosePopupController::Show(data, [root = Ref<CoreSceneRoot>(this), data, giveUp] {
    // TryEnd refuses if the level was won or ended in the meantime. The answer is then dropped,
    // and input stays as it was.
    if (!root || !root->Logic().TryEnd(data->Reason)) return;
    root->Mat().Cursor().LockAllInput(true);
    Services::Tutorials().ExitTutorialState();
    ((*root).*giveUp)(data);
  });
}

// Who closes it again while the question is open has answered.
void CoreSceneRoot::OnWindowClosing(bool& isHeldOpen) {
  DuvedodozLogic* logic = duvedodozLogicController->Logic();
  // In these cases there is nothing to ask, and isHeldOpen is left as it came.
  if (!logic || logic->IsWon() || logic->HasEnded() || startupData->OnGameExit) return;
  const Outcome data = logic->BuildEndgameData(FinishedGameReasonType::Quit);
  // A second attempt with the question still open counts as a yes: the level is booked as quit and
  // the window is not held. A popup that is already closing does not count, so the question is
  // asked anew.
  if (farewell && !farewell->IsClosingInProgress()) {
    logic->TryEnd(data->Reason);
    return BookTheAbandonedLevel(data);
  }
  isHeldOpen = true;
  // A question left open by a quit or retry would lead elsewhere, so it makes way for one that
  // ends in CloseTheGame.
  ui::PopupManager::Instance().Close<rewards::LosePopupController>();
  farewell = AskBeforeGivingUp(data, &CoreSceneRoot::CloseTheGame);
}

void CoreSceneRoot::Book(const Outcome& data) {
  // Set before the features are told, so that the checks on win.data already see a booked win if
  // anything below leads back to them.
  win.data = data;
  framework::SaveTogether([&] {
    TellFeaturesOfTheEnd(*data);
    win = BookWin(data);
  });
}

void CoreSceneRoot::Celebrate() {
  // The shop, say, or the settings: they would lie behind the win popup, and cover home after it.
  ui::CloseWhatThePlayerHasOpened();
  Services::Tutorials().ExitTutorialState();
  for (const Ref<ILevelView>& view : Views()) view->OnLevelWon();
  Start(RewardFlow(win, &Mat(), Views()));
}

void CoreSceneRoot::Quit(const Outcome& data) {
  rewards::LosePopupController::ClearContinueAction();
  Services::EventBus().PublishToAll(RewardFlowStartedEvent{});
  // Booked before the transition, which takes this scene and its logic down.
  BookTheAbandonedLevel(data);
  StartTransitionToMeta(data);
}

void CoreSceneRoot::CloseTheGame(const Outcome& data) {
  // The level has already ended through TryEnd, so if quitting raises the closing event again,
  // OnWindowClosing lets it pass.
  BookTheAbandonedLevel(data);
  engine::App::Quit();
}

void CoreSceneRoot::Retry(const Outcome& data) {
  BookTheAbandonedLevel(data);
  // Nobody awaits the flow, so it has to deal with its own errors.
  RetryFlow(data).Forget();
}

// The level is over and its board is locked, so every way out of here must lead to another scene.
base::Task<> CoreSceneRoot::RetryFlow(Outcome data) {
  // Kept as a local, so that the waits below need not reach through this when the scene may be
  // going.
  const base::CancelToken life = Life();
  Ref<rewards::PlayPopupController> popup;
  try {
    EmptyThePurse();
    co_await Services::Bankruptcy().TryRecover().WithCancellation(life);
    popup = rewards::PlayPopupController::Open(Services::CurrentLevelProgression().LevelData()->Type);
    popup->Init({.isRetry = true,
                 .canShowDaradEvezsWidget = false,
                 .canShowStickerCollectionWidget = false,
                 .canShowCatchTheTrollWidget = false});
    popup->PopupClosed.AddListener(
        [root = Ref(this), data](ui::ConfirmationStatus status, const levels::StartingGameOptions& chosen) {
          // Accepting starts the level again with the chosen options, and any other status leads
          // home. The options are copied because the reference need not outlast the call, while
          // the scene switch happens a frame later.
          if (!root) return;
          if (status != ui::ConfirmationStatus::Accepted) return root->StartTransitionToMeta(data);
          root->StartTransitionToCore(std::make_shared<levels::StartingGameOptions>(chosen));
        });
    co_await popup->HideCompletion();
  } catch (const base::CancelledError&) {
    // The recovery was dropped, or the popup destroyed.
  } catch (...) {
    framework::Log::Error("The retry has failed", std::current_exception());
    if (popup) popup->Close();
  }
  // The scene may be going too.
  co_await engine::Frames::Next(life);
  // Catches each path without an answer: a dropped recovery, a failure, or a popup that went away.
  // If the listener above has already started a transition, isLeaving prevents a second one.
  if (!isLeaving) StartTransitionToMeta(data);
}

void CoreSceneRoot::StartTransitionToCore(Options options) {
  // Set at once, although the switch waits a frame, because RetryFlow may look at it in between.
  isLeaving = true;
  AudioEvents::CalloutsStop.Trigger();
  AudioEvents::TransitionFromMetaToCoreStartedEvent.Trigger();
  Start(KillTweensAndSwitchScene([options] { OpenCoreSceneAndPlayNextLevel(options); }));
}

void CoreSceneRoot::StartTransitionToMeta(Outcome data) {
  isLeaving = true;
  AudioEvents::CalloutsStop.Trigger();
  ConnectingScreenController::Instance()->PlayFastTransition();
  Start(KillTweensAndSwitchScene([data] { OSceneManager::LoadMetaAsync(data); }));
}

}  // namespace session
