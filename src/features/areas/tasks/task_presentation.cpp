/*
 * Completes a task in the progression service first and then plays its presentation, so the stored
 * state runs ahead of the screen until the closing events are published. Run spends the energy,
 * shows the new parts and then goes back to the popup or out to the home screen; an area's last
 * task adds AreaCompletionFlow. What must be known about the old area is read when
 * TaskPresentation is constructed, before the task completes. Popups and effects can vanish during
 * a wait, so many steps test them again. On an exception, Recover publishes the events that others
 * wait for.
 */
#include "features/areas/tasks/task_presentation.h"

#include <algorithm>

#include "contracts/audio/audio_events.h"
#include "contracts/audio/audio_service.h"
#include "contracts/economy/game_feature.h"
#include "engine/animation/tween.h"
#include "engine/canvas/ui_transform.h"
#include "engine/widgets/button.h"
#include "engine_support/resources/resources.h"
#include "features/areas/area_events.h"
#include "features/areas/area_progression_service.h"
#include "features/areas/carousel/area_transition_popup.h"
#include "features/areas/postcard/area_progression_controller.h"
#include "features/areas/postcard/area_view.h"
#include "features/areas/tasks/tasks_popup.h"
#include "kit/home/home_screen.h"
#include "kit/time_to_look.h"
#include "rewards/popup/area_completed_popup_controller.h"
#include "rewards/popup/claim_and_show.h"
#include "ui/animation/ui_animations_helper.h"
#include "ui/bursts/effect_manager.h"
#include "ui/controls/input_blocker.h"

namespace areas {
namespace {

namespace AudioEvents = audio::AudioEvents;
using engine::Ref;
using engine::SceneObject;
using engine::Wait;

constexpr float pauseSeconds = 0.5f;
// The finished picture stays on the card until the photograph's flash hides it.
constexpr float secondsUntilTheFlash = 0.35f;
constexpr float secondsOfTitle = 1;

engine::UiTransform& TasksButtonPlace() {
  return engine::UiTransform::Of(*kit::HomeScreen::Current()->WidgetAt(kit::HomePlace::Tasks));
}

base::Routine FlyRevealEffect(Ref<SceneObject> parent, engine::Vec3 end) {
  const AreaProgressionSettings& settings = Settings::AreaProgression();
  const auto templet = engine_support::LoadResource<SceneObject>(settings.areaPartRevealEffect);
  const Ref<SceneObject> effect = engine_support::InstantiateChild(*parent, templet.LoadedAsset());
  AudioEvents::FlyToPostcardProgressBar.Trigger();
  co_yield engine::Tweens::Move(effect->Place(), end, settings.areaPartRevealEffectAnimationTime).Done();
  // The shrinking is not awaited itself; the wait below lasts just as long, and then the effect is
  // destroyed. Each use after a wait tests whether it still exists.
  if (effect) engine::Tweens::Scale(effect->Place(), 0.f, settings.areaPartRevealEffectFadeOutTime);
  co_yield Wait::Seconds(settings.areaPartRevealEffectFadeOutTime);
  if (effect) effect->Destroy();
}

// Closes the popup when it goes, so that an error leaves none standing.
base::Subscription Holding(const Ref<ui::OstrelPopupController>& popup) {
  // The popup may have closed by other means before the subscription ends, hence the test.
  return base::Subscription([popup] {
    if (popup) popup->Close();
  });
}

class TaskPresentation {
 public:
  TaskPresentation(Ref<TasksPopup> popup, TaskId task) : popup(std::move(popup)), task(std::move(task)) {}

  base::Routine Run();
  void Recover();

 private:
  base::Routine AnimateEnergySpend(int64_t cost);
  base::Routine CompleteTaskInPopup();
  base::Routine CompleteTaskInMeta();
  base::Routine AreaCompletionFlow();
  base::Routine TakeThePhotograph(Ref<AreaView> view);
  base::Routine BringTheNextPostcard();
  // After an area's last task, the count has begun anew and the bar is shown full.
  int32_t NewProgress() const { return finishesArea ? areas.TotalTaskCount() : areas.CompletedTasksCount(); }

  // Declared ahead of areaIndex and finishesArea, whose initialisers read it.
  AreaProgressionService& areas = Services::AreaProgression();
  framework::IEventBus& bus = Services::EventBus();
  const Ref<AreaProgressionController> postcard = AreaProgressionController::AtHome();
  const Ref<TasksPopup> popup;
  const TaskId task;
  // The index from before completion. After an area's last task the service already answers with
  // the next area.
  const int32_t areaIndex = areas.AreaIndex();
  // The task at hand is not counted yet, hence the + 1: with 6 of 7 done this is the last one.
  // Read after CompleteTask, it would be wrong.
  const bool finishesArea = areas.CompletedTasksCount() + 1 >= areas.TotalTaskCount();
  ui::InputBlocker blocker;
};

base::Routine TaskPresentation::Run() {
  // Read before completion changes the progress.
  const int64_t cost = areas.GetCost(task).Amount();
  areas.CompleteTask(task);
  co_yield AnimateEnergySpend(cost);
  co_yield Wait::Seconds(pauseSeconds);

  if (popup) popup->FadeOut();
  Services::Audio().PlayAreaAddItemSound(task.Id, areaIndex);
  if (const auto view = postcard->CurrentArea()) co_yield view->PlayCompleteTaskAnimation(task);

  // The popup returns only if it still exists, the area has tasks left and at least one can be
  // paid now. Otherwise the player is taken to the home screen.
  const bool goesOn = popup && !finishesArea && !areas.TasksReadyForCompletion().empty();
  co_yield goesOn ? CompleteTaskInPopup() : CompleteTaskInMeta();
  if (finishesArea) co_yield AreaCompletionFlow();
}

base::Routine TaskPresentation::AnimateEnergySpend(int64_t cost) {
  const std::vector<Ref<TaskListItem>> items = popup->Items();
  const auto found = std::ranges::find(items, task.Id, [](const Ref<TaskListItem>& each) { return each->Data().id; });
  // Without a list item there is no target for the burst, and the show goes on without it.
  if (found == items.end()) co_return;
  const Ref<TaskListItem> item = *found;
  const ui::IBurst burst =
      ui::EffectManager::ShowEnergyBurstFromHeader(cost, item->GetEnergyCollectionPosition(), true);
  // The callbacks hold their own reference and test it, as the list may be gone by the time a
  // particle lands.
  burst.OnFirstParticleFinished([item] {
    if (item) item->ActivateVFX();
  });
  burst.OnParticleFinished([item] {
    if (!item) return;
    ui::UiAnimationsHelper::AnimateBounce(item->UpgradeButton()->Place())->OnFinished([item] {
      if (item) item->StopVFX();
    });
  });
  co_yield burst;
}

base::Routine TaskPresentation::CompleteTaskInPopup() {
  popup->FadeIn();
  co_yield FlyRevealEffect(&popup->EffectContainer(), popup->ProgressBarPosition());
  if (popup) popup->FillProgressBar(areas.AreaProgress());
  // The popup has filled its own bar, so the tasks button takes over the value without animation.
  bus.PublishToAll(TaskCompletedAnimationDoneEvent{NewProgress(), false});
}

base::Routine TaskPresentation::CompleteTaskInMeta() {
  if (popup) popup->Close();
  co_yield FlyRevealEffect(&postcard->Owner(), TasksButtonPlace().Position());
  // Here the button is in view and is where the effect lands, so its bar is animated.
  bus.PublishToAll(TaskCompletedAnimationDoneEvent{NewProgress(), true});
}

base::Routine TaskPresentation::AreaCompletionFlow() {
  // The player has to close the reward popup, so input is let through just for that and blocked
  // again afterwards.
  blocker.AllowInput();
  const std::optional<economy::OwedReward> owed = economy::FindOwed(owedAreaReward);
  if (owed) co_yield ui::WaitToBeClosed(ShowAreaReward(*owed).popup);
  blocker.BlockInput();
  co_yield Wait::Seconds(pauseSeconds);

  // This makes MetaTasksPopupController clear the buttons and play its timeline for a completed
  // area. It comes before the photograph.
  bus.PublishToAll(OnTaskCompleteAreaEvent{});
  if (const auto view = postcard->CurrentArea()) {
    co_yield TakeThePhotograph(view);
    // Needs the stored index, since the service has moved on to the next area.
    co_yield view->RevealAllParts(areaIndex);
    postcard->ShowTitle(true);
    co_yield base::ToRoutine(kit::TimeToLook());
  }
  co_yield BringTheNextPostcard();

  Services::Audio().PlayAreaAmbienceSound(true);
  // Sent once the new postcard is in place: the tasks button then switches to the new area, and
  // the home screen's buttons return.
  bus.PublishToAll(AreaCompletedAnimationDoneEvent{});
  co_yield Wait::Seconds(secondsOfTitle);
  postcard->ShowTitle(false);
}

base::Routine TaskPresentation::TakeThePhotograph(Ref<AreaView> view) {
  // The picture is held before the parts are hidden; in the other order the card could show them
  // missing.
  view->HoldPicture(secondsUntilTheFlash);
  view->HideAllParts();
  const auto cheer = rewards::AreaCompletedPopupController::Show();
  // Must be a named variable: a temporary would end at once and close the popup. This one lasts
  // until the intro is over, or until an error unwinds the routine.
  const base::Subscription shown = Holding(cheer);
  AudioEvents::PostcardsPictureTaken.Trigger();
  AudioEvents::PostcardCompleted.Trigger();
  co_yield cheer->PlayIntroAnimation();
}

base::Routine TaskPresentation::BringTheNextPostcard() {
  const auto transition = AreaTransitionPopup::Open();
  const base::Subscription shown = Holding(transition);
  AudioEvents::NewPostcardSlidesIn.Trigger();
  co_yield transition->AnimateIn();
  // The postcard is exchanged after the transition has come in; the popup closes when the routine
  // ends.
  postcard->InitFromArea(areas.AreaIndex(), true, true);
}

// Lessons and the tasks button wait for the last two events. Rewards that are still owed come at the next visit.
void TaskPresentation::Recover() {
  if (popup) popup->Close();
  // Uses the service's own count rather than NewProgress, so after a last task the bar starts over
  // instead of standing full.
  bus.PublishToAll(TaskCompletedAnimationDoneEvent{areas.CompletedTasksCount(), false});
  if (finishesArea) bus.PublishToAll(AreaCompletedAnimationDoneEvent{});
  if (postcard) postcard->Refresh(true);
}

}  // namespace

base::Routine CompleteAndPresentTask(Ref<TasksPopup> popup, TaskId task) {
  // Gets a copy of the popup reference, as EndTask below still needs it.
  TaskPresentation presentation(popup, std::move(task));
  try {
    co_yield presentation.Run();
  } catch (const std::exception&) {
    framework::Log::Error(std::current_exception());
    // A routine cannot yield inside a catch block, so Recover is a plain function that does all
    // its work at once.
    presentation.Recover();
  }
  if (popup) popup->EndTask();
}

rewards::ShownReward ShowAreaReward(const economy::OwedReward& owed) {
  const engine::Vec2 start = TasksButtonPlace().ScreenBox().Center();
  return rewards::ClaimAndShow(
      economy::GameFeature::Tasks, owed, economy::noMark,
      {.customTitleKey = "General.PostcardCompletedRewardsPopup.Title", .startPosition = {start.x, start.y}});
}

}  // namespace areas
