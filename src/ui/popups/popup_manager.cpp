/*
 * Opens, stacks and closes all popups on one shared canvas. Open builds a frame with the popup's
 * template inside, records it in activePopups, announces it and starts the fade-in; Close starts
 * the fade-out, and Remove drops the entry and destroys the frame afterwards. The canvas has a
 * single sorting order, so each opening saves the current one on a stack and each closing takes
 * one back. A popup destroyed without Close is tidied up by a destroy callback, so the list, the
 * stack and the lifecycle tasks stay in step.
 */
#include "ui/popups/popup_manager.h"

#include <fmt/core.h>

#include <algorithm>

#include "contracts/services.h"
#include "contracts/settings.h"
#include "engine/canvas/canvas.h"
#include "engine/core/loop.h"
#include "engine/core/registry.h"
#include "engine/core/scenes.h"
#include "engine/drawing/camera.h"
#include "engine/templates/template.h"
#include "engine_support/resources/required_resource.h"
#include "framework/flows/action_flow.h"
#include "ui/popups/ostrel_popup_controller.h"
#include "ui/popups/popup_base.h"
#include "ui/popups/popup_canvas_controller.h"
#include "ui/popups/ui_definitions.h"

namespace ui {
namespace {

using engine::Ref;

constexpr std::string_view canvasPath = "Assets/AddressableResources/_Shared/Common/Templets/PopupCanvas.templet";

// On an engine reset the manager is overwritten with an empty one, so lists and canvas start
// afresh.
const engine::ResetHook forgetPopups([] { PopupManager::Instance() = {}; });

// Makes the action queue wait until a popup has gone.
class PopupDisplayFlow final : public framework::ActionFlow {
 public:
  // Keeps just the task, not the popup, so a waiting queue doesn't hold the popup itself.
  explicit PopupDisplayFlow(const IUILifecycle& lifecycle) : hideCompletion(lifecycle.HideCompletion()) {}

 private:
  base::Task<> Execute(base::CancelToken token) override { return hideCompletion.WithCancellation(token); }

  base::Task<> hideCompletion;
};

// Does nothing for a popup without a lifecycle, or where no action queue is registered.
void HoldActionQueue(const Ref<IUILifecycle>& lifecycle) {
  auto* queue = Services::TryGetService<framework::IActionQueue>();
  if (lifecycle && queue != nullptr) {
    queue->Execute(PopupPriorities::PopupDisplay, std::make_shared<PopupDisplayFlow>(*lifecycle));
  }
}

void LogStep(const engine::Object& popup, std::string_view step) {
  framework::Log::Info(fmt::format("{} popup: {} ({})", engine::Scenes::Active(), popup.Name(), step));
}

// It reaches a destroyed popup too.
void Signal(const Ref<engine::Component>& popup, void (IUILifecycleController::*moment)()) {
  // The cast gives null for a popup that doesn't take signals, and that one is skipped.
  if (auto* controller = dynamic_cast<IUILifecycleController*>(&*popup)) (controller->*moment)();
}

}  // namespace

DESCRIBE(PopupCanvasController) {
  type.FIELD(canvas).FIELD(popupBasePath);
}
COMPONENT(PopupCanvasController);

void PopupCanvasController::SetCamera(Ref<engine::Camera> camera, std::string_view sortingLayer) {
  const Ref<engine::Canvas> popups = PopupManager::Instance().GetPopupCanvas();
  popups->SetCamera(std::move(camera));
  popups->SetSortingLayer(sortingLayer);
}

PopupManager& PopupManager::Instance() {
  static PopupManager manager;
  return manager;
}

std::string PopupManager::PathOf(std::string_view typeName) {
  // Without a settings provider the path comes from default-constructed settings.
  const bool hasSettings = Services::TryGetService<framework::ISettingsProvider>() != nullptr;
  return (hasSettings ? Settings::Get<UIDefinitionProviderSettings>() : UIDefinitionProviderSettings())
      .Get(typeName)
      .assetPath;
}

void PopupManager::CreateCanvas() {
  if (popupCanvasController) return;
  popupCanvasController = engine_support::InstantiateResource<PopupCanvasController>(canvasPath);
  popupCanvasController->Owner().SurviveSceneLoads();
  // SortingOrder comes back into CreateCanvas, which returns at once because the controller is
  // already set. Reading the order before that would recurse without end.
  defaultOrderInLayer = SortingOrder();
}

Ref<engine::Canvas> PopupManager::GetPopupCanvas() {
  CreateCanvas();
  return popupCanvasController->Canvas();
}

int PopupManager::SortingOrder() {
  return GetPopupCanvas()->Order();
}

void PopupManager::SetSortingOrder(int order) {
  GetPopupCanvas()->SetOrder(order);
}

PopupManager::OpenPopup PopupManager::Build(engine::AssetType type, std::string_view path) {
  const auto asset = engine_support::RequireResource<engine::Template>(path);
  const auto frame = engine_support::InstantiateResource<PopupBase>(popupCanvasController->PopupBasePath(),
                                                                    &popupCanvasController->Owner());
  // The frame owns the template asset, so it stays held for as long as the popup's frame does.
  frame->Own(asset);
  // If instantiating throws or the component is missing, this destroys the half-built frame.
  // Detach calls it off once the root is found.
  base::Subscription undo([&] { frame->Owner().DestroyNow(); });
  const Ref<engine::SceneObject> instance = asset.LoadedAsset()->Instantiate(frame->PopupContentHolder());
  const auto& components = instance->Components();
  const auto root = std::ranges::find_if(components, [&](const auto& each) { return type.matches(*each); });
  if (root == components.end()) {
    throw base::InvalidOperationError(
        fmt::format("Component {} not found on templet {}", base::NameOf(type.key), path));
  }
  undo.Detach();
  return {frame, *root};
}

Ref<engine::Component> PopupManager::Open(engine::AssetType type, std::string_view path, PopupSettings settings,
                                          int orderInLayer, std::function<void()> onShown) {
  CreateCanvas();
  const OpenPopup popup = Build(type, path);
  LogStep(*popup.root, "Creating");
  popup.frame->SetPopupSettings(settings);
  // Say the canvas is at its default of 100. Opening with -1 saves 100 and stays at 100; opening
  // another with 200 saves 100 and moves to 200; closing that one takes 100 back.
  prevOrderInLayer.push_back(SortingOrder());
  SetSortingOrder(orderInLayer < 0 ? defaultOrderInLayer : orderInLayer);
  // Listed before Opened and Show, so listeners and the popup's own start already find it among
  // the active ones.
  activePopups.push_back(popup);
  // However the popup goes, nobody is left waiting for it and its frame blocks nothing.
  popup.root->Owner().OnDestroy([this, frame = popup.frame, root = popup.root] {
    // After a normal close the entry is already gone and this does nothing.
    Remove(frame);
    Signal(root, &IUILifecycleController::CancelLifecycle);
  });
  HoldActionQueue(popup.root.As<IUILifecycle>());
  Opened.Emit(popup.root->Owner());
  Show(popup, std::move(onShown));
  return popup.root;
}

void PopupManager::Show(const OpenPopup& popup, std::function<void()> onShown) {
  Signal(popup.root, &IUILifecycleController::SignalShowInitiation);
  // If the settings don't animate, this callback runs before Open has returned the popup to its
  // caller.
  popup.frame->Show([root = popup.root, onShown = std::move(onShown)] {
    Signal(root, &IUILifecycleController::SignalShowCompletion);
    if (onShown) onShown();
  });
}

Ref<IUILifecycle> PopupManager::Open(std::shared_ptr<PopupModel> model) {
  const Ref<OstrelPopupController> popup = Open<OstrelPopupController>(model->Templet);
  // Initialize comes after the popup has been announced and its showing has begun. A popup without
  // IPopupController opens all the same, but never gets the model.
  if (const auto controller = popup.As<IPopupController>()) controller->Initialize(std::move(model));
  return popup;
}

void PopupManager::Close(const engine::SceneObject& popup) {
  if (!popup.Exists()) return;
  const Ref<PopupBase> frame = popup.Above<PopupBase>();
  if (!frame) throw base::InvalidOperationError(popup.Name() + " is not part of a popup.");
  const auto entry = std::ranges::find(activePopups, frame, &OpenPopup::frame);
  // The exchange marks the entry as hiding and lets a second close fall through, so the sorting
  // order is taken back only once.
  if (entry == activePopups.end() || std::exchange(entry->isHiding, true)) return;

  // Copied out of the entry, because without an animation Hide removes that entry before it
  // returns.
  const Ref<engine::Component> root = entry->root;
  LogStep(popup, "Closing");
  RestoreSortingOrder();
  Signal(root, &IUILifecycleController::SignalHideInitiation);
  frame->Hide([this, frame, root] {
    Signal(root, &IUILifecycleController::SignalHideCompletion);
    Remove(frame);
  });
}

void PopupManager::CloseAll() {
  // Loops over a copy, since a popup that closes without animation is erased from activePopups
  // during the loop.
  for (const OpenPopup& popup : std::vector(activePopups)) Close(popup.frame->Owner());
}

void PopupManager::RestoreSortingOrder() {
  const int order = prevOrderInLayer.empty() ? defaultOrderInLayer : prevOrderInLayer.back();
  if (!prevOrderInLayer.empty()) prevOrderInLayer.pop_back();
  // Without this check SetSortingOrder would create a new canvas just to set its order.
  if (popupCanvasController) SetSortingOrder(order);
}

void PopupManager::Remove(const Ref<PopupBase>& frame) {
  // Compared by identity, because the destroy callback can come here with a frame that is already
  // gone.
  const auto entry =
      std::ranges::find(activePopups, frame.Identity(), [](const OpenPopup& each) { return each.frame.Identity(); });
  if (entry == activePopups.end()) return;
  // Close has already restored the order for a hiding popup; one destroyed while open still has
  // its saved order on the stack.
  if (!entry->isHiding) RestoreSortingOrder();
  // Erased before the frame is destroyed, so the destroy callback that follows finds no entry.
  activePopups.erase(entry);
  frame->Owner().Destroy();
}

// Returns a snapshot in order of opening, which still includes popups that are fading out.
std::vector<Ref<engine::Component>> PopupManager::ActivePopups() const {
  std::vector<Ref<engine::Component>> roots;
  for (const OpenPopup& popup : activePopups) roots.push_back(popup.root);
  return roots;
}

bool PopupManager::HasPopup(const Ref<engine::Component>& popupRoot) const {
  return popupRoot && std::ranges::find(activePopups, popupRoot, &OpenPopup::root) != activePopups.end();
}

// Takes the front of the list, which is the popup opened earliest, or null when none is open.
Ref<engine::SceneObject> PopupManager::TopMostPopupRoot() const {
  return activePopups.empty() ? nullptr : activePopups.front().frame->PopupContentRoot();
}

// Takes the back of the list, the popup opened last.
Ref<engine::SceneObject> PopupManager::BottomMostPopupRoot() const {
  return activePopups.empty() ? nullptr : activePopups.back().frame->PopupContentRoot();
}

}  // namespace ui
