/*
 * Takes the game from one scene to the next, one load at a time. A load announces itself, suspends
 * the action queue and locks the event system; once the scene is there, its root is found and
 * initialised with the data handed over, and at last the queue runs again. Each load has a
 * generation number, by which a coroutine that resumes late can tell that a newer load has taken
 * over. A failure leads back to Meta, but a failure during that recovery does not start another
 * one.
 */
#include "scenes/scene_manager.h"

#include <fmt/core.h>

#include "contracts/services.h"
#include "contracts/tutorials/tutorial_service.h"
#include "engine/core/frames.h"
#include "engine/core/scenes.h"
#include "engine_support/scriptor/event_system_controller.h"
#include "framework/flows/action_flow.h"
#include "framework/flows/game_scope_holder.h"
#include "scenes/connecting_screen_controller.h"
#include "scenes/downloadable_scenes.h"
#include "scenes/scene_names.h"
#include "ui/controls/input_blocker.h"
#include "ui/popups/popup_manager.h"

namespace scenes {
namespace {

using engine_support::EventSystemController;
using framework::IActionQueueExecutor;
using framework::IGameScopeHolder;
using framework::Log;

constexpr int framesToLookAround = 3;

// A null pointer becomes an empty std::any, so the receiver can test for data without unpacking a
// null pointer first.
template <class Data>
std::any HandOver(std::shared_ptr<Data> data) {
  return data ? std::any(std::move(data)) : std::any();
}

// A downloadable scene is loaded by its path, through the download service if one is registered
// and directly if not. Other scenes go by name.
engine::Ref<engine::SceneLoad> BeginToLoad(OstrelScene scene) {
  if (!IsDownloadable(scene)) return engine::Scenes::Load(GetSceneName(scene));
  auto* downloads = Services::TryGetService<IDownloadableScenes>();
  return downloads ? downloads->LoadSceneAsync(GetScenePath(scene), true) : engine::Scenes::Load(GetScenePath(scene));
}

// The first root object with an ISceneRoot wins. An empty result is allowed, and
// FinishSceneLoading deals with it.
engine::Ref<ISceneRoot> FindRoot() {
  for (const auto& object : engine::Scenes::Roots()) {
    if (const auto root = object->Get<ISceneRoot>()) return root;
  }
  return {};
}

// The player first sees where they are, and then what comes up there. A popup that opened at once would also wait for
// the scene's own pictures, and for all that is saved on arrival.
base::Task<> LookAround(OstrelScene oldScene, base::CancelToken life) {
  // After Boot the connecting screen may still cover the scene, and frames that pass behind it
  // would show the player nothing. So the count starts when it is gone.
  if (oldScene == OstrelScene::Boot) co_await ConnectingScreenController::Gone().WithCancellation(life);
  // Lives until the coroutine ends, so it spans the frames below but not the wait above.
  const ui::InputBlocker blocker;
  for (int frame = 0; frame < framesToLookAround; ++frame) co_await engine::Frames::Next(life);
}

}  // namespace

OSceneManager& OSceneManager::I() {
  return Services::GetService<OSceneManager>();
}

OSceneManager::Loading OSceneManager::LoadMetaAsync(std::shared_ptr<session::EndGameData> levelJustLeft) {
  return LoadScene(OstrelScene::Meta, HandOver(std::move(levelJustLeft)));
}

OSceneManager::Loading OSceneManager::LoadCoreAsync(std::shared_ptr<session::CoreSceneLevelData> level) {
  ui::PopupManager::Instance().CloseAll();
  return LoadScene(OstrelScene::Core, HandOver(std::move(level)));
}

OSceneManager::Loading OSceneManager::LoadScene(OstrelScene scene, std::any data) {
  return I().LoadSceneInternal(scene, std::move(data));
}

engine::Ref<ui::HeaderController> OSceneManager::GetHeaderController() {
  return GetCurrentSceneRoot()->Header();
}

engine::Ref<ui::CollectionPointController> OSceneManager::GetCollectionPointController() {
  return GetCurrentSceneRoot()->CollectionPoint();
}

bool OSceneManager::IsIn(OstrelScene scene) {
  // There may be no root, for instance during a load, and then the answer is false for each scene.
  const auto root = GetCurrentSceneRoot();
  return root && root->Scene() == scene;
}

bool OSceneManager::IsLoadingSceneInProgress() {
  // Meta counts as loading until its root is idle, although isLoading is cleared as soon as the
  // scene itself is there.
  return I().isLoading || (IsInMeta() && !GetCurrentSceneRoot()->IsInIdleState());
}

bool OSceneManager::IsInMetaWithoutPopups() {
  return IsInMeta() && !IsLoadingSceneInProgress() && !ui::PopupManager::Instance().HasActivePopups() &&
         !Services::Tutorials().IsAnyTutorialRunning();
}

// A call during a load fails at once and leaves the running load alone. Since isLoading does not
// cover the initialisation of the root, a new load may begin while that still runs; the generation
// keeps the two apart.
OSceneManager::Loading OSceneManager::LoadSceneInternal(OstrelScene newScene, std::any data) {
  if (isLoading) {
    Log::Error("Cannot load scene until previous scene has finished loading!");
    return framework::Async<engine::Ref<ISceneRoot>>::Failed();
  }
  LeaveCurrentScene(newScene);
  // currentScene is still the old scene here. Raising the generation before Load starts makes the
  // coroutines of earlier loads out of date from this point on.
  const Request request{currentScene, newScene, std::move(data), ++loadGeneration};
  Load(request).Forget();
  return request.result;
}

void OSceneManager::LeaveCurrentScene(OstrelScene newScene) {
  // currentScene changes in FinishSceneLoading, so here it still gives the scope and the event the
  // scene that is being left.
  context.GetService<IGameScopeHolder>().PrevScope = GetSceneName(currentScene);
  Log::Info("Started loading scene: " + GetSceneName(newScene));
  context.PublishToAll(SceneLoadingStartedEvent{currentScene, newScene});
  context.GetService<IActionQueueExecutor>().Suspend();
  EventSystemController::Reboot(GetSceneName(newScene));
  EventSystemController::Lock(GetSceneName(newScene));
  currentRoot = nullptr;
}

base::Task<> OSceneManager::Load(Request request) {
  const OstrelScene scene = request.newScene;
  isLoading = true;
  const auto load = BeginToLoad(scene);
  co_await load->Done().WithCancellation(life.Token());
  // This and the unlocking come before the check for failure. The recovery starts a load of its
  // own, which would be refused while isLoading is set, and the lock from LeaveCurrentScene must
  // be released in either case.
  isLoading = false;
  EventSystemController::Unlock(GetSceneName(scene));

  if (load->HasFailed()) {
    HandleInitializationFailure(request, "failed to load");
    request.result.Fail(std::make_exception_ptr(base::InvalidDataError(load->Error())));
    co_return;
  }
  // Not awaited, so the caller gets the root without waiting for its Initialize, the look around
  // or the queue.
  FinishSceneLoading(request).Forget();
  request.result.Finish(currentRoot);
}

base::Task<> OSceneManager::FinishSceneLoading(Request request) {
  currentScene = request.newScene;
  context.GetService<IGameScopeHolder>().CurrScope = GetSceneName(currentScene);
  context.GetService<IActionQueueExecutor>().Prepare();

  currentRoot = FindRoot();
  if (currentRoot) {
    context.PublishToAll(SceneChangeEvent{request.oldScene, request.newScene});
    const bool isReady = co_await InitializeRoot(request);
    // The failure has been dealt with in InitializeRoot, so neither the event nor the queue may
    // follow.
    if (!isReady) co_return;
  } else {
    // A scene without a root is not a failure: it skips the initialisation, and the event and the
    // queue follow as usual.
    Log::Warning("Cannot find root in scene: " + GetSceneName(currentScene));
  }
  // A scene that has come through ends the recovery, so that a later failure may return to Meta
  // again.
  isRecoveringFromFailure = false;
  context.PublishToAll(SceneChangedEvent{request.oldScene, request.newScene, request.data});
  co_await LookAround(request.oldScene, life.Token());
  // A newer load may have begun during the waits above. It has suspended the queue, and to run it
  // now would let actions loose in the middle of that load.
  if (request.generation == loadGeneration) context.GetService<IActionQueueExecutor>().Execute();
}

base::Task<bool> OSceneManager::InitializeRoot(Request request) {
  // A newer load empties currentRoot while Initialize may still be running, so the root is kept
  // here.
  const engine::Ref<ISceneRoot> root = currentRoot;
  try {
    co_await root->Initialize(context, request.data, request.oldScene).WithCancellation(life.Token());
    co_return true;
  } catch (const base::CancelledError&) {
    // The restart takes the scene away before the context, and leaves nowhere to return to.
    const bool isShuttingDown = life.IsCancelled() || (!root && request.generation == loadGeneration);
    // If a newer load caused the cancellation, the generations differ and the handler just logs a
    // warning.
    if (!isShuttingDown) HandleInitializationFailure(request, "Initialize() cancelled");
  } catch (...) {
    // The full text is logged here because the handler gets no more than a short reason.
    Log::Error(fmt::format("[OSceneManager] {0} Initialize() threw:\n{1}", GetSceneName(request.newScene),
                           base::FullText(std::current_exception())));
    HandleInitializationFailure(request, "Initialize() threw an exception");
  }
  co_return false;
}

// An outdated load leaves the recovery to the newer one. Otherwise the first failure loads Meta,
// and a failure on the way there stops, since trying Meta again could go round without end.
void OSceneManager::HandleInitializationFailure(const Request& request, std::string_view reason) {
  const std::string failure = fmt::format("[OSceneManager] {0} {1}", GetSceneName(request.newScene), reason);
  if (request.generation != loadGeneration) {
    Log::Warning(failure + " — new load handles recovery");
    return;
  }
  context.GetService<IActionQueueExecutor>().Suspend();
  // The cover may be waiting for this permission in ShowAndWait, and without it would stay over
  // the screen.
  if (const auto cover = ConnectingScreenController::Instance()) cover->AllowToHide();
  if (isRecoveringFromFailure) {
    Log::Error(failure + " during recovery — cannot recover further");
    return;
  }
  Log::Error(failure + " — suspending queue and returning to Meta");
  // Set before the load begins, so that a failure of Meta itself finds it and stops at the check
  // above.
  isRecoveringFromFailure = true;
  // Load calls this handler before it fails the result, so the flag is still set during that call
  // and is cleared here afterwards.
  LoadSceneInternal(OstrelScene::Meta, {}).OnFailure([this](const framework::IAsync<>& failed) {
    isRecoveringFromFailure = false;
    Log::Error(
        "[OSceneManager] Meta scene bundle load failed during recovery — game is irrecoverably stuck. "
        "Handle context: " +
        base::MessageOf(failed.Error()));
  });
}

}  // namespace scenes
