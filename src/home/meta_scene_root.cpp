/*
 * Runs the home screen from arrival to the start of the next level. Initialize sets up header,
 * widgets and features, then waits for a flow that hands out what a won or quit level paid. A play
 * click leads through the features' turns and the play popup, or straight on, to the transition
 * into the level. The state field lets that transition begin once, and queueHold keeps queued
 * popups back between click and popup. View changes and widget lookups are passed on to
 * MetaUIController.
 */
#include "home/meta_scene_root.h"

#include <fmt/core.h>

#include <algorithm>

#include "contracts/audio/audio_events.h"
#include "contracts/audio/audio_service.h"
#include "contracts/economy/inventory_service.h"
#include "contracts/home/home_events.h"
#include "contracts/levels/level_progression_service.h"
#include "contracts/rewards/periodic_reward_service.h"
#include "contracts/session/level_events.h"
#include "contracts/session/level_session.h"
#include "contracts/tutorials/tutorial_service.h"
#include "device/full_disk_service.h"
#include "economy/inventory/cache_service.h"
#include "engine/canvas/canvas.h"
#include "engine/core/frames.h"
#include "engine/core/loop.h"
#include "engine/core/registry.h"
#include "engine/input/ui_events.h"
#include "engine/widgets/button.h"
#include "framework/flows/action_flow.h"
#include "home/meta_header.h"
#include "home/meta_ui_controller.h"
#include "home/widget_panel.h"
#include "kit/home/home_feature.h"
#include "kit/home/next_level.h"
#include "kit/home/play_button_controller.h"
#include "levels/data/level_data.h"
#include "levels/data/starting_game_options.h"
#include "levels/ftue_service.h"
#include "rewards/coins/raised_header.h"
#include "rewards/play/play_popup_controller.h"
#include "rewards/win/level_win_popup_controller.h"
#include "rules/events/view_events.h"
#include "scenes/connecting_screen_controller.h"
#include "session/level_outcome.h"
#include "telemetry/gui_tracking.h"
#include "ui/controls/input_blocker.h"
#include "ui/popups/popup_manager.h"

namespace home {
namespace {

using audio::MusicTrackSelect;
using kit::HomeFeature;

constexpr float secondsBeforeQuitCoins = 0.5f;

void TellFeatures(void (HomeFeature::*step)(HomeFeature::Home), const HomeFeature::Home& home) {
  for (HomeFeature* feature : HomeFeature::All()) engine::Guarded([&] { (feature->*step)(home); });
}

// Takes no frame for a feature that has nothing to do.
base::Routine RunFeatures(base::Routine (HomeFeature::*step)(HomeFeature::Home), HomeFeature::Home home) {
  // A turn can last many frames and a feature may leave the list meanwhile, so each pointer is
  // looked up in the current list before it is used. An exception is logged, and the loop goes on
  // with the next feature.
  for (HomeFeature* feature : HomeFeature::All()) {
    if (std::ranges::count(HomeFeature::All(), feature) == 0) continue;
    try {
      if (const base::Routine turn = (feature->*step)(home)) co_yield turn;
    } catch (const std::exception&) {
      framework::Log::Error(std::current_exception());
    }
  }
}

// A load error is logged here instead of passed on, so Initialize carries on and the home screen
// still opens.
base::Task<> LoadNextLevel() {
  try {
    co_await Services::LevelProgression().EnsureLevelDataLoaded();
  } catch (const base::Error&) {
    framework::Log::Error(std::current_exception());
  }
}

// Until the answer goes, nothing comes up by itself.
base::Subscription HoldTheActionQueue() {
  class Hold final : public framework::ActionFlow {
   public:
    explicit Hold(base::Task<> release) : release(std::move(release)) {}

   private:
    base::Task<> Execute(base::CancelToken token) override { return release.WithCancellation(token); }

    base::Task<> release;
  };
  // The queued action waits on this source's task, and the returned subscription completes it. The
  // lambda keeps a copy that shares the same task, so the hold can outlast this function.
  const base::TaskSource<> released;
  Services::GetService<framework::IActionQueue>().Execute(ui::PopupPriorities::PopupDisplay,
                                                          std::make_shared<Hold>(released.GetTask()));
  return base::Subscription([released] { released.TrySetResult(); });
}

// A bonus level's track wins over the flag. With a regular level next and the flag false, as after
// quitting a level, no track is requested and the music is left as it is.
void PlayLandingOnMeta(bool playsNextMusicTrack) {
  audio::AudioEvents::LandedOnMetaAndReadyToUseEvent.Trigger();
  Services::Audio().PlayAreaAmbienceSound(true);
  if (kit::IsNextLevelABonus()) {
    Services::Audio().PlayTrack(MusicTrackSelect::Bonus);
  } else if (playsNextMusicTrack) {
    Services::Audio().PlayTrack(MusicTrackSelect::Auto);
  }
}

void TrackGuiShownEvent() {
  const auto level = kit::TryGetNextLevel();
  if (!level) return;
  const base::TimeSpan untilCoins = Services::PeriodicReward().RemainingTime();
  base::JsonObjectBuilder details;
  details.Add("levelId", level->LevelId())
      .Add("levelOrdinal", Services::CurrentLevelProgression().LevelOrdinal())
      .Add("levelVersion", level->levelVersion)
      .Add("coins", Services::Inventory().GetCoinsRealBalance())
      .Add("stars", Services::Inventory().GetStarsRealBalance())
      .Add("secondsToCollect", telemetry::WholeSeconds(untilCoins));
  telemetry::TrackGuiShown(Services::Tracking(), telemetry::GuiPlace::MetaScreen, details.ToString());
}

}  // namespace

DESCRIBE(MetaSceneRoot) {
  type.FIELD(metaUIController).FIELD(screenCanvas).FIELD(fadeOutDelay).FIELD(connectingScreenAnimationDuration);
}
COMPONENT(MetaSceneRoot);

engine::Ref<ui::HeaderController> MetaSceneRoot::Header() const {
  return metaUIController->Header();
}

engine::Ref<ui::CollectionPointController> MetaSceneRoot::CollectionPoint() const {
  return metaUIController->CollectionPoint();
}

bool MetaSceneRoot::IsInitialUI() const {
  return metaUIController->IsInitialUI();
}

ViewMode MetaSceneRoot::View() const {
  return metaUIController->View();
}

void MetaSceneRoot::SetViewMode(ViewMode view) {
  metaUIController->SetViewMode(view);
}

void MetaSceneRoot::CanvasesEnabled(bool isEnabled) {
  metaUIController->CanvasesEnabled(isEnabled);
}

base::Subscription MetaSceneRoot::ClearButtonsAway() {
  return metaUIController->ClearButtonsAway();
}

engine::Ref<kit::PlayButtonController> MetaSceneRoot::PlayButton() const {
  return metaUIController->PlayButton();
}

engine::Ref<engine::UiTransform> MetaSceneRoot::CounterOf(rules::CurrencyType type) const {
  return Header()->GetTransformFor(type);
}

engine::Ref<engine::SceneObject> MetaSceneRoot::WidgetAt(kit::HomePlace place) const {
  return metaUIController->WidgetAt(place);
}

bool MetaSceneRoot::Shows(kit::HomePlace place) const {
  return WidgetPanel::IsShown(WidgetAt(place));
}

engine::Ref<engine::SceneObject> MetaSceneRoot::AddWidget(kit::HomePlace place, const std::string& templet) {
  return metaUIController->AddWidget(place, templet);
}

base::Task<> MetaSceneRoot::Initialize(std::shared_ptr<session::EndGameData> levelJustLeft,
                                       scenes::OstrelScene oldScene) {
  framework::ConsoleLog::Info("Initializing MetaSceneRoot");
  data = std::move(levelJustLeft);
  state = State::InitializationFlow;

  // The header is set up before the widgets, and features hear of the home screen once both stand,
  // so they can look up or add widgets in OnHomeCreated.
  Header()->Init(Context());
  metaUIController->Init();
  TellFeatures(&HomeFeature::OnHomeCreated, this);
  // The popup that holds the button closes on this event, and what waits behind it would come before the play popup.
  Own(Context().Listen<PlayButtonClicking>([this] { queueHold = HoldTheActionQueue(); }));
  Own(Context().Listen<PlayButtonClicked>([this] { OnStartButtonClicked(); }));
  co_await LoadNextLevel().WithCancellation(Life());
  co_await engine::Frames::Next(Life());
  metaUIController->SettleWidgets();

  PlayLandingOnMeta(oldScene == scenes::OstrelScene::Boot || LevelWon());
  // Initialize finishes when the flow sets this result, so its caller waits through the rewards
  // and the features' turns.
  const base::TaskSource<> completion;
  Start(InitializationFlow(completion));
  co_await completion.GetTask().WithCancellation(Life());
}

// A won level goes through GameWonFlow. Otherwise the full view comes up at once, a quit level
// pays out its coins, and then the features get OnArrivalWithoutWin, after a quit as well as on a
// plain start.
base::Routine MetaSceneRoot::InitializationFlow(base::TaskSource<> completion) {
  if (LevelWon()) {
    co_yield GameWonFlow();
  } else {
    SetViewMode(ViewMode::Full);
    if (LevelQuit()) co_yield GameQuitFlow();
    co_yield RunFeatures(&HomeFeature::OnArrivalWithoutWin, this);
  }
  if (!LevelQuit()) Services::Tutorials().EnterTutorialState();

  SetViewMode(ViewMode::Full);
  audio::AudioEvents::MetaSceneShownEvent.Trigger();
  TrackGuiShownEvent();
  TellFeatures(&HomeFeature::OnHomeShown, this);
  // The transition to a level may already have begun by now. Writing Idle over TransitioningToCore
  // would let StartTransitionToCore run a second time, so the state moves on only if it is still
  // the initial one.
  if (state == State::InitializationFlow) state = State::Idle;
  completion.TrySetResult();
}

// The blocker and the raised header last until this routine ends. Features take their turns before
// and after the popup's third animation part, which publishes the rewards event through its
// callback.
base::Routine MetaSceneRoot::GameWonFlow() {
  const auto winPopup = ui::PopupManager::Instance().Find<rewards::LevelWinPopupController>();
  ui::InputBlocker blocker;
  blocker.WithTapToSpeedupHandler();
  const base::Subscription litCounters = rewards::RaiseHeader();
  Context().PublishToAll(rules::EndGameSequenceLoadedMetaEvent{data->Stars()});
  SetViewMode(ViewMode::GivingRewards);

  // A restart may close the popup at any moment.
  if (winPopup) co_yield winPopup->HideCompletedInfo();
  co_yield RunFeatures(&HomeFeature::BeforeWinRewards, this);
  if (winPopup) co_yield winPopup->PlayAnimationPart3([this] { PublishEndOfLevelRewardsGivenEvent(); });
  co_yield RunFeatures(&HomeFeature::AfterWinRewards, this);
  if (winPopup) ui::PopupManager::Instance().Close(winPopup->Owner());
}

base::Routine MetaSceneRoot::GameQuitFlow() {
  // Nothing may start another level while the last one's purse is still full.
  const ui::InputBlocker blocker;
  co_yield engine::Wait::Seconds(secondsBeforeQuitCoins);

  // A mismatch is logged but stops nothing: with 120 coins earned and 100 in the purse, the
  // message ends in 120 != 100, and the purse is still emptied before the event goes out.
  const int64_t inThePurse = Services::Cache().GetCache(rules::CurrencyType::Coins).Amount();
  const int64_t earned = data->LevelQuitCoins();
  if (inThePurse != earned) {
    framework::Log::Error(
        fmt::format("Deposited coins do not match cache: coins earned from cards: {0} != {1}", earned, inThePurse));
  }
  session::EmptyThePurse();
  PublishEndOfLevelRewardsGivenEvent();
}

void MetaSceneRoot::PublishEndOfLevelRewardsGivenEvent() const {
  Context().PublishToAll(session::EndOfLevelRewardsGivenEvent{data});
}

// PlayButtonClicking has taken queueHold by now, so a branch that stays on the home screen has to
// give it back. When the popup is skipped the hold is kept, as the scene is about to be left;
// otherwise OpenPlayPopupAfterFeatures releases it when it ends.
void MetaSceneRoot::OnStartButtonClicked() {
  if (!device::HasRoomToBegin()) return queueHold.Dispose();
  if (Services::Ftue().Flags().SkipPlayLevelPopup) {
    StartTransitionToCore(std::make_shared<levels::StartingGameOptions>());
  } else if (kit::IsWaitingForMoreLevels()) {
    if (auto* congratulation = Services::TryGetService<kit::ILevelsCompletedPopup>()) congratulation->Open();
    queueHold.Dispose();
  } else {
    Start(OpenPlayPopupAfterFeatures());
  }
}

base::Routine MetaSceneRoot::OpenPlayPopupAfterFeatures() {
  // A click while the features still have their turns ends here; the routine already running opens
  // the popup and releases whichever hold is current.
  if (std::exchange(isOnTheWayToPlay, true)) co_return;
  co_yield RunFeatures(&HomeFeature::BeforePlayPopup, this);
  isOnTheWayToPlay = false;
  // Also if there is no popup, because the level's file is broken.
  const base::Subscription released = std::move(queueHold);
  OpenPlayPopupController();
}

void MetaSceneRoot::OpenPlayPopupController() {
  // The callback may run when this scene is gone, so it keeps a Ref and checks it. The options are
  // copied into shared ownership because the transition uses them seconds later, when the
  // reference may no longer be valid.
  const engine::Ref<MetaSceneRoot> root = this;
  const auto popup = rewards::PlayPopupController::Open(Services::CurrentLevelProgression().LevelData()->Type);
  ui::WhenAccepted(popup, [root](const levels::StartingGameOptions& options) {
    if (root) root->StartTransitionToCore(std::make_shared<levels::StartingGameOptions>(options));
  });
  popup->Init({});
  // The second of two clicks on Play is meant for the popup's own button.
  const engine::Ref<engine::SceneObject> pressed = engine::UiEvents::Selected();
  if (pressed && pressed->Above<kit::PlayButtonController>()) {
    engine::UiEvents::GoOnWith(&popup->PlayButton()->Owner());
  }
}

void MetaSceneRoot::StartTransitionToCore(Options options) {
  // The exchange tests and sets in one step: the first call goes on, a second finds
  // TransitioningToCore and returns. From here IsInIdleState is false.
  if (std::exchange(state, State::TransitioningToCore) == State::TransitioningToCore) return;
  metaUIController->DisableRightAndFooterPanels();
  audio::AudioEvents::TransitionFromMetaToCoreStartedEvent.Trigger();
  Start(TransitionToCoreFlow(std::move(options)));
}

base::Routine MetaSceneRoot::TransitionToCoreFlow(Options options) {
  scenes::ConnectingScreenController::Instance()->PlayTransitionAndWaitUntilAllowedToHide();
  SetViewMode(ViewMode::AvatarOnly);
  Services::Audio().StopAreaAmbienceSound();
  // With the default values this waits 1 + 1 = 2 seconds. Tutorials are left and the level starts
  // after that, so neither change happens before the cover has had its time.
  co_yield engine::Wait::Seconds(fadeOutDelay + connectingScreenAnimationDuration);
  Services::Tutorials().ExitTutorialState();
  Services::LevelSession().PlayNextLevel(options);
}

}  // namespace home
