/*
 * Runs the tower's scene from loading to leaving. The scene data goes through the scene manager to
 * the root, which builds the content from the template named there, starts the climb on the
 * tableau and then hands it to the views. From then on the views follow the event of each
 * completed floor. The root takes the climb off the stage when another scene starts to load, and
 * again when it is itself destroyed.
 */
#include "features/tower/scene/scene_root.h"

#include "contracts/audio/audio_events.h"
#include "contracts/audio/audio_service.h"
#include "contracts/features/feature_events.h"
#include "engine/canvas/canvas.h"
#include "engine/core/registry.h"
#include "engine_support/resources/required_resource.h"
#include "features/tower/climb.h"
#include "features/tower/scene/loot_views.h"
#include "features/tower/scene/path_views.h"
#include "features/tower/scene/tableau.h"
#include "features/tower/tower_model.h"
#include "kit/achievements.h"
#include "scenes/scene_manager.h"
#include "ui/header/collection_points.h"

namespace tower {

using engine::Ref;
using scenes::OstrelScene;

void LoadDeredIrUravediAsync(DeredIrUravediSceneData data) {
  // The data moves into shared ownership, so the root can still read it after this call has
  // returned.
  scenes::OSceneManager::LoadScene(OstrelScene::DeredIrUravedi,
                                   std::make_shared<DeredIrUravediSceneData>(std::move(data)));
}

// Keeps the views in step with the floor.
class DeredIrUravediSceneUI final : public ui::UiControl {
 public:
  static void Describe(base::Describing<DeredIrUravediSceneUI>& type) {
    type.FIELD(lootPanel).FIELD(progressView).FIELD(camp).FIELD(background);
  }

  void Initialize(const std::shared_ptr<DeredIrUravediGameModel>& climb) {
    lootPanel->Initialize(climb);
    // The points must exist before the first `UpdateProgress` below.
    progressView->Initialize(climb->Tower().FloorTotal());
    // Events tell only of floors completed later, so the present one is shown directly. This way
    // it also unlocks nothing.
    UpdateProgress(climb->Floor());
    Listen<&DeredIrUravediSceneUI::OnFloorComplete>(this);
  }

 private:
  void OnFloorComplete(const DeredIrUravediFloorCompleteEvent& event) {
    // A floor above the last camp does not count, though the sign shows it as that camp.
    if (IsCamp(event.Floor)) kit::GooglePlayGamesAchievements::Unlock(kit::Achievement::Mountaineer);
    UpdateProgress(event.Floor);
  }

  void UpdateProgress(int32_t floor) {
    camp->Refresh(floor);
    background->Refresh(floor);
    progressView->UpdateProgress(floor);
  }

  Ref<DeredIrUravediGameLootPanel> lootPanel;
  Ref<DeredIrUravediProgressView> progressView;
  Ref<DeredIrUravediCampView> camp;
  Ref<DeredIrUravediBackgroundView> background;
};
COMPONENT(DeredIrUravediSceneUI);

// Gathers on one component what the root needs from the template's instance.
struct DeredIrUravediSceneContent final : engine::Component {
  static void Describe(base::Describing<DeredIrUravediSceneContent>& type) {
    type.FIELD(screenCanvas).FIELD(header).FIELD(collectionPoint).FIELD(tableau).FIELD(views);
  }

  Ref<engine::Canvas> screenCanvas;
  Ref<ui::HeaderController> header;
  Ref<ui::CollectionPointController> collectionPoint;
  Ref<DeredIrUravediGameTableau> tableau;
  Ref<DeredIrUravediSceneUI> views;
};
COMPONENT(DeredIrUravediSceneContent);

class DeredIrUravediSceneRoot final : public scenes::SceneRoot<DeredIrUravediSceneData> {
 public:
  OstrelScene Scene() const override { return OstrelScene::DeredIrUravedi; }
  // The content exists only once `Initialize` has made it. Until then this getter and the two
  // below give null, and callers must expect that.
  Ref<engine::Canvas> ScreenCanvas() const override { return content ? content->screenCanvas : nullptr; }
  Ref<ui::HeaderController> Header() const override { return content ? content->header : nullptr; }
  Ref<ui::CollectionPointController> CollectionPoint() const override {
    return content ? content->collectionPoint : nullptr;
  }

 private:
  base::Task<> Initialize(std::shared_ptr<DeredIrUravediSceneData> data, OstrelScene) override {
    // There is no climb to fall back on, so missing data stops the start before anything is built.
    if (!data) throw base::InvalidOperationError("The tower's scene needs a climb.");
    climb = data->Model;
    content = engine_support::InstantiateResource<DeredIrUravediSceneContent>(data->Content);
    // Comes after the content is made, so that its canvases are there to be fitted.
    engine::Canvas::FitAll();
    content->header->Init(Context());
    Own(Services::EventBus().Listen<scenes::SceneLoadingStartedEvent>([this] { OnLeaving(); }));
    Services::Audio().StopAreaAmbienceSound();
    audio::AudioEvents::DeredIrUravediPlayAmbience.Trigger();

    // Awaited, so neither the climb nor the views start until the player is through with the
    // rules.
    if (data->Tutorial) co_await climb->ShowInfoFlow(false);
    climb->Initialize(data->Type, content->tableau);
    content->views->Owner().SetActive(true);
    // Comes after the climb's own start, because the views read its floor and rewards at once.
    content->views->Initialize(climb);
  }

  void OnLeaving() {
    // `OnDestroyed` calls this again after an ordinary change of scene, so `LeaveTheStage` must
    // bear a second call.
    climb->LeaveTheStage();
    audio::AudioEvents::DeredIrUravediStopAmbience.Trigger();
  }

  void OnDestroyed() override {
    // The climb is still null if the root goes away before `Initialize` has received its data.
    if (climb) climb->LeaveTheStage();
    climb = nullptr;
  }

  std::shared_ptr<DeredIrUravediGameModel> climb;
  Ref<DeredIrUravediSceneContent> content;
};
COMPONENT(DeredIrUravediSceneRoot);

}  // namespace tower
