/*
 * Opens an event's scene and guards its routines: StartOrLeave wraps the steps in RunOr, which
 * logs a failure and calls GoHome, but lets a cancellation pass quietly.
 */
#include "kit/event_scene.h"

#include "engine/canvas/canvas.h"
#include "engine/core/registry.h"
#include "framework/logging.h"
#include "scenes/scene_manager.h"
#include "ui/header/collection_points.h"

namespace kit {
namespace {

base::Routine RunOr(base::Routine steps, void (*onFailure)()) {
  try {
    co_yield steps;
  } catch (const base::CancelledError&) {
    // The scene is going already.
  } catch (...) {
    framework::Log::Error(base::FullText(std::current_exception()));
    onFailure();
  }
}

}  // namespace

DESCRIBE(EventScene) {
  type.FIELD(screenCanvas).FIELD(header).FIELD(collectionPoint);
}

base::Task<> EventScene::Initialize(std::shared_ptr<NoSceneData> /*data*/, scenes::OstrelScene /*oldScene*/) {
  // Comes before OnOpened, so that the scene finds its header set up there.
  header->Init(Context());
  OnOpened();
  co_return;
}

engine::RoutineHandle EventScene::StartOrLeave(base::Routine steps) {
  return Start(RunOr(std::move(steps), &GoHome));
}

void EventScene::GoHome() {
  // A failing routine may have begun to leave already, and a second load must not start over the
  // first.
  if (!scenes::OSceneManager::I().IsLoadingInProgress()) scenes::OSceneManager::LoadMetaAsync();
}

}  // namespace kit
