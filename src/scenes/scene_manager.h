#pragma once

#include <any>
#include <memory>
#include <string_view>

#include "base/cancellation.h"
#include "framework/async/async.h"
#include "scenes/scene_root.h"

namespace session {
struct CoreSceneLevelData;
struct EndGameData;
}  // namespace session

namespace scenes {

// Switches between the game's scenes. While a switch runs, input is locked and no flow starts. When a scene fails to
// load or to start, the game returns home, once.
class OSceneManager final : public virtual base::Object {
 public:
  // Succeeds with the new root, if the scene has one, as soon as its Initialize has begun.
  using Loading = framework::IAsync<engine::Ref<ISceneRoot>>;

  explicit OSceneManager(framework::IContext& context) : context(context) {}
  ~OSceneManager() override { life.Cancel(); }

  static OSceneManager& I();

  // A request is refused while another scene is loading.
  static Loading LoadMetaAsync(std::shared_ptr<session::EndGameData> levelJustLeft = {});
  // Closes every popup first.
  static Loading LoadCoreAsync(std::shared_ptr<session::CoreSceneLevelData> level);
  static Loading LoadScene(OstrelScene scene, std::any data = {});

  static OstrelScene GetCurrentScene() { return I().currentScene; }
  // Absent while a load runs.
  static engine::Ref<ISceneRoot> GetCurrentSceneRoot() { return I().currentRoot; }
  static engine::Ref<ui::HeaderController> GetHeaderController();
  static engine::Ref<ui::CollectionPointController> GetCollectionPointController();

  // All false while a load runs.
  static bool IsIn(OstrelScene scene);
  static bool IsInMeta() { return IsIn(OstrelScene::Meta); }
  static bool IsInCore() { return IsIn(OstrelScene::Core); }
  // Also while the home screen has not come to rest.
  static bool IsLoadingSceneInProgress();
  // At rest on the home screen, with no popup and no tutorial.
  static bool IsInMetaWithoutPopups();

  bool IsLoadingInProgress() const { return isLoading; }

 private:
  struct Request {
    OstrelScene oldScene;
    OstrelScene newScene;
    std::any data;
    int32_t generation;
    framework::Async<engine::Ref<ISceneRoot>> result = {};
  };

  Loading LoadSceneInternal(OstrelScene newScene, std::any data);
  void LeaveCurrentScene(OstrelScene newScene);
  base::Task<> Load(Request request);
  base::Task<> FinishSceneLoading(Request request);
  base::Task<bool> InitializeRoot(Request request);
  void HandleInitializationFailure(const Request& request, std::string_view reason);

  framework::IContext& context;
  base::CancelSource life;
  OstrelScene currentScene = OstrelScene::Boot;
  engine::Ref<ISceneRoot> currentRoot;
  int32_t loadGeneration = 0;
  bool isLoading = false;
  bool isRecoveringFromFailure = false;
};

}  // namespace scenes
