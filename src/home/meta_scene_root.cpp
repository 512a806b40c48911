#include "home/meta_scene_root.h"

#include <fmt/core.h>

#include "contracts/audio/audio_events.h"
#include "contracts/audio/audio_service.h"
#include "contracts/economy/inventory_service.h"
#include "contracts/home/home_events.h"
#include "contracts/levels/level_progression_service.h"
#include "contracts/rewards/periodic_reward_service.h"
#include "contracts/session/level_events.h"
#include "contracts/session/level_session.h"
#include "contracts/tutorials/tutorial_service.h"
#include "economy/inventory/cache_service.h"
#include "economy/inventory/transaction_contexts.h"
#include "engine/canvas/canvas.h"
#include "engine/core/frames.h"
#include "engine/core/registry.h"
#include "home/meta_header.h"
#include "home/meta_ui_controller.h"
#include "home/next_level.h"
#include "levels/data/level_data.h"
#include "levels/data/starting_game_options.h"
#include "levels/ftue_service.h"
#include "rewards/coins/raised_header.h"
#include "rewards/level_end.h"
#include "rewards/play/play_popup_controller.h"
#include "rewards/win/level_win_popup_controller.h"
#include "rules/events/view_events.h"
#include "scenes/connecting_screen_controller.h"
#include "telemetry/gui_tracking.h"
#include "ui/controls/input_blocker.h"
#include "ui/popups/popup_manager.h"

namespace home {
namespace {

using audio::MusicTrackSelect;

constexpr float secondsBeforeQuitCoins = 0.5f;

base::Task<> LoadNextLevel() {
  try {
    co_await Services::LevelProgression().EnsureLevelDataLoaded();
  } catch (const base::Error&) {
    framework::Log::Error(std::current_exception());
  }
}

void PlayLandingOnMeta(bool playsNextMusicTrack) {
  audio::AudioEvents::LandedOnMetaAndReadyToUseEvent.Trigger();
  Services::Audio().PlayAreaAmbienceSound(true);
  if (IsNextLevelABonus()) {
    Services::Audio().PlayTrack(MusicTrackSelect::Bonus);
  } else if (playsNextMusicTrack) {
    Services::Audio().PlayTrack(MusicTrackSelect::Auto);
  }
}

void TrackGuiShownEvent() {
  const auto level = TryGetNextLevel();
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

base::Task<> MetaSceneRoot::Initialize(std::shared_ptr<session::EndGameData> levelJustLeft,
                                       scenes::OstrelScene oldScene) {
  framework::ConsoleLog::Info("Initializing MetaSceneRoot");
  data = std::move(levelJustLeft);
  state = State::InitializationFlow;

  Header()->Init(Context());
  metaUIController->Init();
  Own(Context().Listen<PlayButtonClicked>([this] { OnStartButtonClicked(); }));
  co_await LoadNextLevel().WithCancellation(Life());
  co_await engine::Frames::Next(Life());

  PlayLandingOnMeta(oldScene == scenes::OstrelScene::Boot || LevelWon());
  const base::TaskSource<> completion;
  Start(InitializationFlow(completion));
  co_await completion.GetTask().WithCancellation(Life());
}

base::Routine MetaSceneRoot::InitializationFlow(base::TaskSource<> completion) {
  if (LevelWon()) {
    co_yield GameWonFlow();
  } else {
    metaUIController->SetViewMode(ViewMode::Full);
    if (LevelQuit()) co_yield GameQuitFlow();
  }
  if (!LevelQuit()) Services::Tutorials().EnterTutorialState();

  metaUIController->SetViewMode(ViewMode::Full);
  audio::AudioEvents::MetaSceneShownEvent.Trigger();
  TrackGuiShownEvent();
  if (state == State::InitializationFlow) state = State::Idle;
  completion.TrySetResult();
}

base::Routine MetaSceneRoot::GameWonFlow() {
  const auto winPopup = ui::PopupManager::Instance().Find<rewards::LevelWinPopupController>();
  ui::InputBlocker blocker;
  blocker.WithTapToSpeedupHandler();
  const base::Subscription litCounters = rewards::RaiseHeader();
  Context().Publish(rules::EndGameSequenceLoadedMetaEvent{data->Stars()});
  metaUIController->SetViewMode(ViewMode::GivingRewards);

  // A restart may close the popup at any moment.
  if (winPopup) co_yield winPopup->HideCompletedInfo();
  if (winPopup) co_yield winPopup->PlayAnimationPart3([this] { PublishEndOfLevelRewardsGivenEvent(); });
  if (winPopup) ui::PopupManager::Instance().Close(winPopup->Owner());
}

base::Routine MetaSceneRoot::GameQuitFlow() {
  // Nothing may start another level while the last one's purse is still full.
  const ui::InputBlocker blocker;
  co_yield engine::Wait::Seconds(secondsBeforeQuitCoins);

  const int64_t inThePurse = Services::Cache().GetCache(rules::CurrencyType::Coins).Amount();
  const int64_t earned = data->LevelQuitCoins();
  if (inThePurse != earned) {
    framework::Log::Error(
        fmt::format("Deposited coins do not match cache: coins earned from cards: {0} != {1}", earned, inThePurse));
  }
  if (earned > 0) {
    Services::Inventory().GetCoins().Add(earned, rewards::BooksOf(*data).CreateQuitLevelCoinsRewardContext());
  }
  Services::Cache().ClearCaches();
  PublishEndOfLevelRewardsGivenEvent();
}

void MetaSceneRoot::PublishEndOfLevelRewardsGivenEvent() const {
  Context().Publish(session::EndOfLevelRewardsGivenEvent{data});
}

void MetaSceneRoot::OnStartButtonClicked() {
  if (Services::Ftue().Flags().SkipPlayLevelPopup) {
    StartTransitionToCore(std::make_shared<levels::StartingGameOptions>());
  } else if (IsWaitingForMoreLevels()) {
    Services::GetService<ILevelsCompletedPopup>().Open();
  } else {
    OpenPlayPopupController();
  }
}

void MetaSceneRoot::OpenPlayPopupController() {
  const engine::Ref<MetaSceneRoot> root = this;
  const auto popup = rewards::PlayPopupController::Open(Services::CurrentLevelProgression().LevelData()->Type);
  ui::WhenAccepted(popup, [root](const levels::StartingGameOptions& options) {
    if (root) root->StartTransitionToCore(std::make_shared<levels::StartingGameOptions>(options));
  });
  popup->Init(/*isRetry=*/false, true, true, true);
}

void MetaSceneRoot::StartTransitionToCore(Options options) {
  if (std::exchange(state, State::TransitioningToCore) == State::TransitioningToCore) return;
  metaUIController->DisableRightAndFooterPanels();
  audio::AudioEvents::TransitionFromMetaToCoreStartedEvent.Trigger();
  Start(TransitionToCoreFlow(std::move(options)));
}

base::Routine MetaSceneRoot::TransitionToCoreFlow(Options options) {
  scenes::ConnectingScreenController::Instance()->PlayTransitionAndWaitUntilAllowedToHide();
  metaUIController->SetViewMode(ViewMode::AvatarOnly);
  Services::Audio().StopAreaAmbienceSound();
  co_yield engine::Wait::Seconds(fadeOutDelay + connectingScreenAnimationDuration);
  Services::Tutorials().ExitTutorialState();
  Services::LevelSession().PlayNextLevel(options);
}

}  // namespace home
