#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "base/signal.h"
#include "engine/assets/assets.h"
#include "engine/core/component.h"
#include "ui/popups/popup_lifecycle.h"
#include "ui/popups/popup_settings.h"

namespace engine {
class Canvas;
}

namespace ui {

class PopupBase;
class PopupCanvasController;

struct PopupPriorities {
  // While a popup is open, a flow of this priority holds the action queue.
  static constexpr std::string_view PopupDisplay = "PopupDisplay";
};

// Where every popup comes into being and goes away. A popup is open until its hide animation has ended.
//
//   const auto popup = PopupManager::Instance().Open<QuitPopup>();   // from quit_popup.templet
//   co_await popup->HideCompletion();
class PopupManager final : public IPopupManager {
 public:
  static constexpr int defaultOrder = -1;

  static PopupManager& Instance();

  // With the root of each popup that opens.
  base::Signal<engine::SceneObject&> Opened;

  // `onShown` runs when the show animation has ended.
  template <class T>
  engine::Ref<T> Open(PopupSettings settings = {}, int orderInLayer = defaultOrder,
                      std::function<void()> onShown = {}) {
    return Open<T>(PathOf(base::NameOf<T>()), settings, orderInLayer, std::move(onShown));
  }
  template <class T>
  engine::Ref<T> Open(std::string_view path, PopupSettings settings = {}, int orderInLayer = defaultOrder,
                      std::function<void()> onShown = {}) {
    return Open(engine::AssetType::Of<T>(), path, settings, orderInLayer, std::move(onShown)).template As<T>();
  }
  engine::Ref<IUILifecycle> Open(std::shared_ptr<PopupModel> model) override;

  // These three pass by the popup's own `Close`: no `OnClosing`, no `Closing`, no sound. Any object inside a popup
  // names it. One that is already hiding is left to it.
  void Close(const engine::SceneObject& popup);
  template <class T>
  void Close() {
    if (const auto popup = Find<T>().template As<engine::Component>()) Close(popup->Owner());
  }
  void CloseAll();

  // The oldest.
  template <class T>
  engine::Ref<T> Find() const {
    for (const engine::Ref<engine::Component>& popup : ActivePopups()) {
      if (engine::Ref<T> found = popup.As<T>()) return found;
    }
    return {};
  }
  template <class T>
  bool HasPopupOfType() const {
    return static_cast<bool>(Find<T>());
  }
  bool HasPopup(const engine::Ref<engine::Component>& popupRoot) const;
  bool HasActivePopups() const { return !ActivePopups().empty(); }
  // In the order of opening.
  std::vector<engine::Ref<engine::Component>> ActivePopups() const;
  // The first in that order, which is the oldest, and the last.
  engine::Ref<engine::SceneObject> TopMostPopupRoot() const;
  engine::Ref<engine::SceneObject> BottomMostPopupRoot() const;

  // All of these make the canvas if there is none.
  int SortingOrder();
  void SetSortingOrder(int order);
  engine::Ref<engine::Canvas> GetPopupCanvas();
  void CreateCanvas();

 private:
  struct OpenPopup {
    engine::Ref<PopupBase> frame;
    engine::Ref<engine::Component> root;
    bool isHiding = false;
  };

  static std::string PathOf(std::string_view typeName);
  engine::Ref<engine::Component> Open(engine::AssetType type, std::string_view path, PopupSettings settings,
                                      int orderInLayer, std::function<void()> onShown);
  OpenPopup Build(engine::AssetType type, std::string_view path);
  void Show(const OpenPopup& popup, std::function<void()> onShown);
  void RestoreSortingOrder();
  void Remove(const engine::Ref<PopupBase>& frame);

  engine::Ref<PopupCanvasController> popupCanvasController;
  std::vector<OpenPopup> activePopups;
  int defaultOrderInLayer = 10;
  std::vector<int> prevOrderInLayer;
};

}  // namespace ui
